/*
 * Keeps the list of titles the hero holds and the ids of the displayed and the activated one. The
 * Send methods pass the player's choice to the server, and the list and ids change only when a
 * response or event arrives, except that AddHeroTitle adds an earned title directly. Each change
 * is followed by an event for listeners. When a title's lifetime ends, it leaves the list and is
 * no longer displayed or active.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's titles: one is displayed with the name, another may be activated for its bonuses.</summary>
[Properties]
public partial class CsTitleManager : CsManager
{
    public static CsTitleManager Instance => CsSingleton<CsTitleManager>.GetInstance();

    readonly List<CsHeroTitle> m_listCsHeroTitle = [];
    /// <summary>
    /// 0 if no title is displayed; the same holds for the activated title below.
    /// </summary>
    int m_nDisplayTitleId;
    int m_nActivationTitleId;
    /// <summary>
    /// The title in the last set command, whether for activation or display; both response handlers
    /// take the new id from here.
    /// </summary>
    [As(null)] int m_nTitleId;

    public event Delegate? EventTitleItemUse;
    public event Delegate? EventActivationTitleSet;
    public event Delegate? EventDisplayTitleSet;
    public event Delegate<int>? EventTitleLifetimeEnded;
    public event Delegate<Guid, int>? EventHeroDisplayTitleChanged;

    public override void Login(HeroLoginResponseBody login) =>
        Init(titles: login.titles, nDisplayTitleId: login.displayTitleId, nActivationTitleId: login.activationTitleId);

    public void Init(PDHeroTitle[]? titles, int nDisplayTitleId, int nActivationTitleId)
    {
        Subscribe();
        m_listCsHeroTitle.Refill((titles ?? []).Select(title => new CsHeroTitle(title)));
        (m_nDisplayTitleId, m_nActivationTitleId) = (nDisplayTitleId, nActivationTitleId);
    }

    /// <summary>
    /// An entry whose Title is null has no id to compare, so it isn't found.
    /// </summary>
    public CsHeroTitle? GetHeroTitle(int nTitleId) => m_listCsHeroTitle.Find(nTitleId, title => title.Title?.TitleId);

    /// <summary>Adds a title earned through an accomplishment.</summary>
    public void AddHeroTitle(int nTitleId)
    {
        // A title that is already held, or that the game data doesn't know, is ignored without an
        // event, so a repeated call adds no second entry.
        if (GetHeroTitle(nTitleId) != null || CsGameData.Instance.GetTitle(nTitleId) is not { } title)
            return;
        m_listCsHeroTitle.Add(new(nTitleId, title.Lifetime));
        // The list must have changed by now, so that the new title is counted.
        MyHero.UpdateBattlePower(false);
        EventTitleItemUse?.Invoke();
    }

    public void SendTitleItemUse(int nSlotIndex) => Command(new TitleItemUseCommandBody { slotIndex = nSlotIndex });

    public void SendActivationTitleSet(int nTitleId) =>
        Command(new ActivationTitleSetCommandBody { titleId = nTitleId }, () => m_nTitleId = nTitleId);

    public void SendDisplayTitleSet(int nTitleId) =>
        Command(new DisplayTitleSetCommandBody { titleId = nTitleId }, () => m_nTitleId = nTitleId);

    /// <summary>Using an item for a title that the hero already has only extends it. A second entry would double its bonuses.</summary>
    void OnEventResTitleItemUse(int nReturnCode, TitleItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A83_ERROR_00101", "A83_ERROR_00102"))
            return;
        var title = new CsHeroTitle(responseBody.titleId, responseBody.remainingTime);
        // The new entry takes the old one's place in the list. Its time is the remaining time from
        // the server; nothing is added up here.
        if (GetHeroTitle(responseBody.titleId) is { } known)
            m_listCsHeroTitle[m_listCsHeroTitle.IndexOf(known)] = title;
        else
            m_listCsHeroTitle.Add(title);
        MergeSlots([responseBody.changedInventorySlot]);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventTitleItemUse?.Invoke();
    }

    void OnEventResActivationTitleSet(int nReturnCode, ActivationTitleSetResponseBody responseBody)
    {
        const int notYet = 102;
        // This code is passed over without a message, and the active title stays as it was. It is
        // tested first so that Succeeded doesn't get to handle it.
        if (nReturnCode == notYet || !Succeeded(nReturnCode, "A83_ERROR_00201"))
            return;
        m_nActivationTitleId = m_nTitleId;
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventActivationTitleSet?.Invoke();
    }

    void OnEventResDisplayTitleSet(int nReturnCode, DisplayTitleSetResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A83_ERROR_00301"))
            return;
        m_nDisplayTitleId = m_nTitleId;
        EventDisplayTitleSet?.Invoke();
    }

    void OnEventEvtTitleLifetimeEnded(SEBTitleLifetimeEndedEventBody eventBody)
    {
        if (GetHeroTitle(eventBody.titleId) is { } ended)
        {
            m_listCsHeroTitle.Remove(ended);
            // Each id is cleared only if it names the ended title: with 7 displayed and 3
            // activated, the end of title 7 leaves 0 and 3.
            m_nDisplayTitleId = m_nDisplayTitleId == eventBody.titleId ? 0 : m_nDisplayTitleId;
            m_nActivationTitleId = m_nActivationTitleId == eventBody.titleId ? 0 : m_nActivationTitleId;
            MyHero.UpdateBattlePower(false);
        }
        // Raised even if the title wasn't in the list.
        EventTitleLifetimeEnded?.Invoke(eventBody.titleId);
    }

    /// <summary>
    /// Only passes on which hero now shows which title; the ids kept here aren't changed.
    /// </summary>
    void OnEventEvtHeroDisplayTitleChanged(SEBHeroDisplayTitleChangedEventBody eventBody) =>
        EventHeroDisplayTitleChanged?.Invoke(eventBody.heroId, eventBody.titleId);
}
