/*
 * Remembers the selected hero, cart or monster and draws its name, level and hit points. Select
 * events find the target by id in the lists in Data, fill the matching frame and show it; the stop
 * events for heroes and carts clear the target and hide their frame. Heroes and carts share one
 * frame, so each selection sets its emblem and whether it can be pressed. OnEventSelectInfoUpdate
 * refreshes the values of a stored target without changing which frames are visible.
 */
namespace Mrvn;

/// <summary>The hero's current target: one frame for heroes and carts, another for monsters.</summary>
public partial class CsPanelTargetGUI : HudPanel
{
    const string c_strEmblem = "GUI/Common/ico_small_emblem_off_";
    const int c_nJobs = 12;
    static readonly Vector2 s_vtCart = new(64), s_vtJob = new(56);

    Node m_trButtonTargetGUI;
    Node m_trMonsterTargetGUI;
    Label m_textLevelInfo;
    Label m_textSlier;
    Button m_buttonHeroInfo;
    CsHeroBase? m_csHeroBase;
    IMonsterObjectInfo? m_iMonsterObjectInfo;
    ICartObjectInfo? m_iCartObjectInfo;
    /// <summary>
    /// Goes back to 1, not 0, when the monster is forgotten, because the maximum hit points are
    /// divided by it.
    /// </summary>
    int m_nMonsterHpLineCount = 1;

    protected override object[] Sources => [ToUI, Hub, Dungeons, CsJobChangeManager.Instance];

    /// <summary>
    /// Asks the frames rather than the stored targets, since a monster can stay stored while its
    /// frame is hidden.
    /// </summary>
    public bool IsShown => m_trButtonTargetGUI.Active || m_trMonsterTargetGUI.Active;

    protected override void InitializeUI()
    {
        (m_trButtonTargetGUI, m_trMonsterTargetGUI) = (Get<Node>("ButtonTargetGUI"), Get<Node>("ImageMonsterTargetGUI"));
        m_buttonHeroInfo = m_trButtonTargetGUI.Get<Button>();
        Bind(m_buttonHeroInfo, OnClickTargetGUI);
        (m_textLevelInfo, m_textSlier) = (GetLabel(m_trButtonTargetGUI, "TextLevelName"), GetLabel(m_trButtonTargetGUI, "Slider/Text"));
    }

    // Heroes and carts

    void UpdateTargetGUI(int nJobId, int nLevel, string strName, int nHp, int nMaxHp, bool bCart)
    {
        var emblem = m_trButtonTargetGUI.Get("ImageJob");
        emblem.Rect.Size = bCart ? s_vtCart : s_vtJob;
        // For a job id outside 1 to 12 the previous image stays.
        if (bCart || nJobId is >= 1 and <= c_nJobs)
            UI.SetImage(emblem, bCart ? "GUI/Common/ico_cart03" : c_strEmblem + nJobId);
        UpdateLevelHp(nLevel, strName, nHp, nMaxHp);
    }

    void UpdateLevelHp(int nLevel, string strName, int nHp, int nMaxHp)
    {
        m_textLevelInfo.Text = Text("INPUT_LEVEL_NAME", nLevel, strName);
        // The cast prevents integer division, which would give 0 for anything below full. 450 of
        // 600 gives 75; 1 of 600 is rounded to 0.
        m_textSlier.Text = Text("PUBLIC_TXT_PER", ((float)nHp / nMaxHp * 100).ToString("0"));
        var slider = m_trButtonTargetGUI.Get<Slider>("Slider");
        (slider.Max, slider.Value) = (nMaxHp, nHp);
    }

    void ShowTarget(bool bInteractable)
    {
        (m_buttonHeroInfo.ShowsPress, m_buttonHeroInfo.Interactable) = (bInteractable, bInteractable);
        m_trButtonTargetGUI.Active = true;
    }

    void OnEventSelectHeroInfo(Guid guidHeroId)
    {
        var selected = Data.ListHeroObjectInfo.Find(info => info.GetHeroId() == guidHeroId);
        if (!EngineObject.Exists(selected))
            return;
        // Later updates read this object directly, without looking up the hero in the list again.
        // If the lookup above fails, the previous hero stays stored and drawn.
        m_csHeroBase = selected.GetHeroBase();
        UpdateTargetGUI(m_csHeroBase);
        ShowTarget(true);
    }

    void UpdateTargetGUI(CsHeroBase hero) => UpdateTargetGUI(hero.Job.JobId, hero.Level, hero.Name, hero.Hp, hero.MaxHp, false);

    void OnEventSelectHeroInfoStop()
    {
        m_csHeroBase = null;
        m_trButtonTargetGUI.Active = false;
    }

    void OnEventSelectCartInfo(long lInstanceId)
    {
        m_iCartObjectInfo = Data.ListCartObjectInfo.Find(info => info.GetInstanceId() == lInstanceId);
        if (!EngineObject.Exists(m_iCartObjectInfo))
            return;
        var cart = m_iCartObjectInfo.GetCartObject();
        // The job id 0 has no effect, because the cart flag selects the icon.
        UpdateTargetGUI(0, cart.Level, GetCartName(cart), cart.Hp, cart.MaxHp, true);
        ShowTarget(false);
    }

    void UpdateCart(CsCartObject cart) => UpdateLevelHp(cart.Level, GetCartName(cart), cart.Hp, cart.MaxHp);

    void OnEventSelectCartInfoStop()
    {
        m_iCartObjectInfo = null;
        m_trButtonTargetGUI.Active = false;
    }

    void OnClickTargetGUI()
    {
        if (m_csHeroBase != null)
            Hub.OnEventOpenUserReference(m_csHeroBase);
    }

    void OnEventHeroJobChanged(Guid guidHeroId, int nJobId)
    {
        // Redraws everything, as UpdateLevelHp would leave the old emblem. With no hero selected
        // the comparison is false.
        if (m_csHeroBase?.HeroId == guidHeroId)
            UpdateTargetGUI(m_csHeroBase);
    }

    // The target has changed

    void OnEventSelectInfoUpdate()
    {
        // A stored hero takes precedence over a cart, and a monster is refreshed only if neither
        // is there.
        if (m_csHeroBase is { } hero)
            UpdateLevelHp(hero.Level, hero.Name, hero.Hp, hero.MaxHp);
        else if (EngineObject.Exists(m_iCartObjectInfo))
            UpdateCart(m_iCartObjectInfo.GetCartObject());
        else if (EngineObject.Exists(m_iMonsterObjectInfo))
            UpdateMonster(m_iMonsterObjectInfo);
    }
}
