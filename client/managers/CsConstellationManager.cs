/*
 * Keeps the client's copy of the hero's constellation progress and star essence, and works out the
 * bonuses for it. Login fills the copy through Init. After that, a Send method hands a command
 * body to Command, and the matching OnEventRes handler checks the return code, stores the server's
 * values and raises an event for listeners. The star and step handlers find their target through
 * the ids remembered with the request, not through the reply. The buff methods change nothing
 * here: they add to a dictionary that the caller owns.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's constellations: how far each step is lit, the bonuses it gives, and the essence for the next star.</summary>
[Properties]
public partial class CsConstellationManager : CsManager
{
    public static CsConstellationManager Instance => CsSingleton<CsConstellationManager>.GetInstance();

    readonly List<CsHeroConstellation> m_listCsHeroConstellation = [];
    /// <summary>
    /// The total as last reported by the server. Replies overwrite it instead of adding to it.
    /// </summary>
    int m_nStarEssense;
    [Daily] int m_nDailyStarEssenseItemUseCount;
    [Daily] DateTime m_dtStarEssenseItemUseCountDate;
    /// <summary>
    /// Target of the latest star or step-open request. Both commands share this pair, and their
    /// reply handlers look the step up with it.
    /// </summary>
    [As(null)] int m_nConstellationId;
    [As(null)] int m_nStep;

    public event Delegate<int>? EventStarEssenseItemUse;
    public event Delegate<int>? EventPremiumStarEssenseItemUse;
    public event Delegate<bool>? EventConstellationEntryActivate;
    public event Delegate<int>? EventConstellationStepOpen;
    public event Delegate? EventConstellationOpened;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            constellations: login.constellations,
            nStarEssense: login.starEssense,
            nDailyStarEssenseItemUseCount: login.dailyStarEssenseItemUseCount,
            dtDate: login.date);

    public void Init(PDHeroConstellation[]? constellations, int nStarEssense, int nDailyStarEssenseItemUseCount, DateTime dtDate)
    {
        Subscribe();
        // A null array counts as no constellations, so the list itself is never null.
        m_listCsHeroConstellation.Refill((constellations ?? []).Select(constellation => new CsHeroConstellation(constellation)));
        (m_nStarEssense, m_nDailyStarEssenseItemUseCount, m_dtStarEssenseItemUseCountDate) = (
            nStarEssense,
            nDailyStarEssenseItemUseCount,
            dtDate
        );
    }

    /// <summary>
    /// Gives null for a constellation the hero does not have, and the step lookup below passes that
    /// null on.
    /// </summary>
    public CsHeroConstellation? GetHeroConstellation(int nConstellationId) =>
        m_listCsHeroConstellation.Find(nConstellationId, constellation => constellation.Id);
    public CsHeroConstellationStep? GetHeroConstellationStep(int nConstellationId, int nStep) =>
        GetHeroConstellation(nConstellationId)?.GetHeroConstellationStep(nStep);

    // Bonuses

    /// <summary>Adds the bonus of the step's last completed cycle.</summary>
    public void GetCycleBuff(Dictionary<CsAttr, int> dicAttr, int nConstellationId, int nStep) =>
        Add(dicAttr, GetHeroConstellationStep(nConstellationId, nStep)?.FullCycle);

    /// <summary>Adds the bonus of the step's last lit star.</summary>
    public void GetEntryBuff(Dictionary<CsAttr, int> dicAttr, int nConstellationId, int nStep) =>
        Add(dicAttr, GetHeroConstellationStep(nConstellationId, nStep)?.LastEntry);

    /// <summary>Adds everything the step will give once the next star is lit.</summary>
    public void GetNextEntryCycleBuff(Dictionary<CsAttr, int> dicAttr, int nConstellationId, int nStep)
    {
        // The pattern turns away both a missing step and one that is already fully activated, so
        // the dictionary stays untouched in either case.
        if (GetHeroConstellationStep(nConstellationId, nStep) is not { Activated: false } step)
            return;
        Add(dicAttr, step.ConstellationEntry);
        // Lighting the last entry completes the cycle, so the current cycle's bonus counts; before
        // that it is still the last completed one. With an entry worth 10 and such a cycle worth
        // 50 of the same attribute, the dictionary rises by 60.
        Add(dicAttr, step.IsLastEntry ? step.ConstellationCycle : step.FullCycle);
    }

    /// <summary>
    /// Sums into what the dictionary already holds: 30 present plus a buff of 20 gives 50, and a
    /// missing attribute starts from 0. Several calls can therefore share one dictionary, but a
    /// caller wanting a fresh result must pass an empty one. A null cycle adds nothing.
    /// </summary>
    static void Add(Dictionary<CsAttr, int> dicAttr, CsConstellationCycle? cycle)
    {
        foreach (var buff in cycle?.ConstellationCycleBuffList ?? [])
            dicAttr[buff.Attr] = dicAttr.GetValueOrDefault(buff.Attr) + buff.AttrValue.Value;
    }

    static void Add(Dictionary<CsAttr, int> dicAttr, CsConstellationEntry? entry)
    {
        foreach (var buff in entry?.ConstellationEntryBuffList ?? [])
            dicAttr[buff.Attr] = dicAttr.GetValueOrDefault(buff.Attr) + buff.AttrValue.Value;
    }

    // Star essence

    public void SendStarEssenseItemUse(int nSlotIndex, int nCount) =>
        Command(new StarEssenseItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });
    public void SendPremiumStarEssenseItemUse(int nSlotIndex, int nCount) =>
        Command(new PremiumStarEssenseItemUseCommandBody { slotIndex = nSlotIndex, useCount = nCount });

    void OnEventResStarEssenseItemUse(int nReturnCode, StarEssenseItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_001401", "A91_ERROR_001402"))
            return;
        m_nDailyStarEssenseItemUseCount = responseBody.dailyStarEssenseItemUseCount;
        var nGained = Gain(responseBody.starEssesne, responseBody.changedInventorySlot);
        EventStarEssenseItemUse?.Invoke(nGained);
    }

    void OnEventResPremiumStarEssenseItemUse(int nReturnCode, PremiumStarEssenseItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A91_ERROR_001501"))
            return;
        // The premium item leaves the daily use count alone; only the total and the inventory slot
        // change.
        var nGained = Gain(responseBody.starEssesne, responseBody.changedInventorySlot);
        EventPremiumStarEssenseItemUse?.Invoke(nGained);
    }

    int Gain(int nStarEssense, PDInventorySlot changedInventorySlot)
    {
        // The reply carries the new total, so the gain has to be taken before the field is
        // overwritten: from 120 to 150 gives 30. With the two lines swapped it would come out as
        // 0.
        var nGained = nStarEssense - m_nStarEssense;
        m_nStarEssense = nStarEssense;
        MergeSlots([changedInventorySlot]);
        return nGained;
    }

    // Steps and stars

    public void SendConstellationEntryActivate(int nConstellationId, int nStep, int nCycle, int nEntryNo) => Command(
        new ConstellationEntryActivateCommandBody
        {
            constellationId = nConstellationId,
            step = nStep,
            cycle = nCycle,
            entryNo = nEntryNo,
        },
        () => (m_nConstellationId, m_nStep) = (nConstellationId, nStep)
    );

    public void SendConstellationStepOpen(int nConstellationId, int nStep) => Command(
        new ConstellationStepOpenCommandBody { constellationId = nConstellationId, step = nStep },
        () => (m_nConstellationId, m_nStep) = (nConstellationId, nStep)
    );

    void OnEventResConstellationEntryActivate(int nReturnCode, ConstellationEntryActivateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A163_ERROR_001", 4))
            return;
        // A good return code only means the attempt was carried out; responseBody.success tells
        // whether the star was lit. Essence and gold are therefore taken over for a failed attempt
        // too.
        m_nStarEssense = responseBody.starEssense;
        MyHero.Gold = responseBody.gold;
        if (GetHeroConstellationStep(m_nConstellationId, m_nStep) is { } step)
        {
            // Success clears the fail points, and a failure stores the server's count.
            step.FailPoint = responseBody.success ? 0 : responseBody.failPoint;
            if (responseBody.success)
                step.GoOn();
        }
        ApplyStrength(responseBody.maxHP);
        // Raised last, so listeners read values that are already updated, and raised with false
        // when the star stayed dark.
        EventConstellationEntryActivate?.Invoke(responseBody.success);
    }

    void OnEventResConstellationStepOpen(int nReturnCode, ConstellationStepOpenResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A163_ERROR_002", 1))
            return;
        // The new step is built from the remembered ids alone. If the constellation is not in the
        // list, nothing is added, but the balances and the event below still follow.
        GetHeroConstellation(m_nConstellationId)?.HeroConstellationStepList.Add(new(m_nConstellationId, m_nStep));
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        EventConstellationStepOpen?.Invoke(m_nStep);
    }

    void OnEventEvtConstellationOpened(SEBConstellationOpenedEventBody eventBody)
    {
        // Adds to the list without looking for ids already in it, so the event has to carry only
        // constellations that the hero does not have yet.
        m_listCsHeroConstellation.AddRange(eventBody.constellations.Select(constellation => new CsHeroConstellation(constellation)));
        EventConstellationOpened?.Invoke();
    }
}
