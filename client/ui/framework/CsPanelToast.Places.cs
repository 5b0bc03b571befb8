namespace Mrvn;

// Keeps the notices at the top of the screen apart. From top to bottom: boxes that stay for a while, up to three texts, and one banner at a
// time. Questions from other players take the place of the lower texts and the banner.
public partial class CsPanelToast
{
    /// <summary>
    /// Scrolling news would cover the buttons of a page, so there they move between its title and the gold. If only the chat is open, they
    /// have room between it and the skills.
    /// </summary>
    const float c_flNews = 140, c_flNewsOnPage = -40, c_flNewsBelowTop = 44, c_flNewsBesideChat = 192;

    // Names of places are higher than other banners, as they appear while the hero's name plate is below them.
    const float c_flTextsTop = 84, c_flQuestionsTop = 130, c_flPlacesTop = 196, c_flBannersTop = 222, c_flText = 52, c_flGap = 6;

    Node m_trTextList;

    /// <summary>The last banner. A destroyed node equals null.</summary>
    Node? m_trBanner;

    /// <summary>Whether a box or a text is shown below the target.</summary>
    public static bool IsTopTaken =>
        CsTopBox.IsAny || CsUIManager.Instance.Get<CsPanelToast>() is var panel && panel != null && panel.HasTexts;

    public bool IsBannerPlaceFree => m_trBanner == null && !CsPanelTimerModal.IsAsking && TextsEnd <= c_flBannersTop;

    /// <summary>Whether texts or a banner are shown, or a new level is about to be.</summary>
    public static bool IsTelling =>
        CsUIManager.Instance.Get<CsPanelToast>() is var panel
        && panel != null
        && (panel.HasTexts || panel.m_trBanner != null || panel.m_bLevelUpWaits);

    /// <summary>Null while there is none to be seen.</summary>
    internal static Node? Banner =>
        CsUIManager.Instance.Get<CsPanelToast>() is var panel && panel != null && panel.m_trBanner != null && panel.m_trBanner.Active
            ? panel.m_trBanner
            : null;

    /// <summary>Call this only while the place is free.</summary>
    public Node CreateBanner(Template template, Node parent, string strName) => m_trBanner = Create(template, parent, strName);

    /// <summary>
    /// A banner would cover a film, a speaker, a lesson, a question, a dungeon's result, a fallen hero's ways back to life or something
    /// that the player has opened. While the hero is on the way to another place, nobody would see it.
    /// </summary>
    internal static bool IsCovering => CsIngameData.Instance.Directing || IsCoveringName;

    /// <summary>The same for a banner that also reaches players who never close the chat, and is shown beside it.</summary>
    internal static bool IsCoveringBesideChat => CsIngameData.Instance.Directing || IsRoadCovered;

    /// <summary>The name of a place may appear while the hero is shown walking in.</summary>
    static bool IsCoveringName => EscapeKey.HasWork || IsRoadCovered;

    static bool IsRoadCovered =>
        IsTalking
        || CsIngameData.Instance.MyHeroDead
        || CsPanelFade.IsDark
        || EscapeKey.HidesRoad
        || CsGameEventToIngame.Instance.IsTutorialShowing
        || CsSceneMainUI.IsRunOver
        || CsPanelModal.IsAsking
        || CsPanelTimerModal.IsAsking;

    /// <summary>Whether the name of the hero's target is at the top. Menus cover the whole screen, other pages don't.</summary>
    static bool IsTargetInView =>
        CsUIManager.Instance.Get<CsPanelTargetGUI>() is var panel
        && panel != null
        && panel.IsShown
        && Scenes.FindFirst<MenuFrame>() == null;

    bool HasTexts => m_trTextList.Children.Length > 0;
    static float TextsTop => Math.Max(c_flTextsTop, CsTopBox.Bottom + c_flGap);
    float TextsEnd => HasTexts ? TextsTop + m_trTextList.Rect.Height : 0;

    /// <summary>Where the texts must end.</summary>
    float TextsLimit =>
        CsPanelTimerModal.IsAsking ? c_flQuestionsTop
        : m_trBanner != null && m_trBanner == m_trAreaToast ? c_flPlacesTop
        : m_trBanner != null || m_bLevelUpWaits ? c_flBannersTop
        : float.MaxValue;

    bool HasRoomForText => !HasTexts || TextsEnd + c_flText <= TextsLimit;

    protected override void AfterUpdate()
    {
        WatchPlayer();
        // Questions don't wait for the banner.
        if (m_trBanner != null)
            m_trBanner.Active = !CsPanelTimerModal.IsAsking;
        if (m_trSystemToast != null)
            m_trSystemToast.Rect.Position = EscapeKey.FillsScreen
                ? new(c_flNewsOnPage, App.Screen.Units.Y - c_flNewsBelowTop)
                : new(CsPanelChat.IsWindowOpen ? c_flNewsBesideChat : 0, c_flNews);
        if (!HasTexts)
            return;
        // Move the texts aside so that they don't cover the speaker's face or the chat.
        m_trTextList.Rect.Position = new(
            IsTalking ? c_flAside - App.Screen.Units.X / 2 : CsPanelChat.IsWindowOpen ? c_flBesideChat : 0,
            -TextsTop
        );
        // Neither questions nor errors wait for the texts.
        if (m_trTextList.Children is { Length: > 1 } texts && TextsEnd > TextsLimit)
            texts[^1].DestroyNow();
    }
}
