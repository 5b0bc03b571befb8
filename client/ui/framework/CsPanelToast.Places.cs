namespace Mrvn;

// Keeps what comes up by itself apart from each other and from what the player may want to press. From top to bottom: boxes that stay for a
// while, up to three texts, and one banner at a time. Questions from other players take the place of the lower texts and the banner. If the
// screen is full, there is only room at its upper edge: on a page, between the title and the gold.
public partial class CsPanelToast
{
    const float c_flEdge = 8, c_flBesideGold = -40;

    /// <summary>Scrolling news are wide. If the chat is open, they have room between it and the skills.</summary>
    const float c_flNews = 140, c_flNewsHeight = 36, c_flNewsBesideChat = 192;

    /// <summary>The change of battle power is beside the hero's feet, but never on the skills.</summary>
    const float c_flPower = 184, c_flPowerBesideHero = 180, c_flPowerAndSkills = 385;

    // Names of places are higher than other banners, as they appear while the hero's name plate is below them.
    const float c_flTextsTop = 84, c_flQuestionsTop = 150, c_flPlacesTop = 196, c_flBannersTop = 222, c_flText = 52, c_flGap = 6;

    /// <summary>Where small cards end.</summary>
    const float c_flCards = 300;

    const float c_flPatience = 6;

    Node m_trTextList;
    float m_flNoBanner;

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

    /// <summary>Call this only while the place is free.</summary>
    public Node CreateBanner(Template template, Node parent, string strName)
    {
        m_trBanner = Create(template, parent, strName);
        ReadingTime.Start(m_trBanner);
        return m_trBanner;
    }

    /// <summary>A banner is being read, or is about to appear. Texts wait for that, but not for long.</summary>
    bool IsBannerFirst => IsBannerDue && Time.Now < m_flNoBanner + c_flPatience;

    bool IsBannerDue =>
        m_trBanner != null ? ReadingTime.IsNeededFor(m_trBanner)
        : m_bLevelUpWaits ? !IsCovering
        : Openings.IsAnnouncing && IsTimeForAnnouncement;

    /// <summary>
    /// A banner would cover a film, a speaker, a lesson, a question, a dungeon's result, a fallen hero's ways back to life or something
    /// that the player has opened. While the hero is on the way to another place, nobody would see it.
    /// </summary>
    internal static bool IsCovering => CsIngameData.Instance.Directing || IsCoveringName;

    /// <summary>The same for a banner that also reaches players who never close the chat, and is shown beside it.</summary>
    internal static bool IsCoveringBesideChat => CsIngameData.Instance.Directing || IsRoadCovered;

    /// <summary>The name of a place may appear while the hero is shown walking in.</summary>
    static bool IsCoveringName => EscapeKey.HasWork || IsRoadCovered;

    static bool IsRoadCovered => IsPlayerBusy || EscapeKey.HidesRoad || CsPanelTimerModal.IsAsking;

    /// <summary>No time for questions that come up by themselves.</summary>
    internal static bool IsPlayerBusy => IsScreenTaken || CsPanelModal.IsAsking;

    static bool IsScreenTaken =>
        IsTalking
        || CsIngameData.Instance.MyHeroDead
        || CsPanelFade.IsDark
        || CsGameEventToIngame.Instance.IsTutorialShowing
        || CsSceneMainUI.IsRunOver;

    static bool IsScreenFull => IsScreenTaken || EscapeKey.FillsScreen;

    /// <summary>Whether the name of the hero's target is at the top. Menus cover the whole screen, other pages don't.</summary>
    static bool IsTargetInView =>
        CsUIManager.Instance.Get<CsPanelTargetGUI>() is var panel
        && panel != null
        && panel.IsShown
        && CsSceneMainUI.IsMainUIVisible
        && !CsGameEventToIngame.Instance.IsTutorialShowing
        && Scenes.FindFirst<MenuFrame>() == null;

    /// <summary>Where the first notice begins.</summary>
    static float Top => IsScreenFull && !IsTargetInView ? c_flEdge : c_flTextsTop;

    internal static Vector2 PlaceForQuestions =>
        IsScreenFull ? new(c_flBesideGold, -Top)
        : new(CsPanelChat.IsWindowOpen ? c_flNewsBesideChat : 0, EscapeKey.HasWork ? -c_flCards : -c_flQuestionsTop);

    static float TopForPower => Math.Max(Top, CsPanelTimerModal.Bottom + c_flGap);

    Vector2 PlaceForPower =>
        IsScreenFull
            ? new(0, App.Screen.Units.Y - TopForPower - m_trPower!.Rect.Height)
            : new(Math.Min(c_flPowerBesideHero, App.Screen.Units.X / 2 - c_flPowerAndSkills), c_flPower);

    Vector2 PlaceForNews =>
        IsScreenFull
            ? new(c_flBesideGold, App.Screen.Units.Y - Top - c_flNewsHeight)
            : new(CsPanelChat.IsWindowOpen ? c_flNewsBesideChat : 0, c_flNews);

    bool HasTexts => m_trTextList.Children.Length > 0;
    float TextsTop =>
        !IsScreenFull ? Math.Max(Top, CsTopBox.Bottom + c_flGap)
        : m_trPower == null ? TopForPower
        : TopForPower + m_trPower.Rect.Height + c_flGap;
    float TextsEnd => HasTexts ? TextsTop + m_trTextList.Rect.Height : 0;

    /// <summary>Where the texts must end.</summary>
    float TextsLimit =>
        IsScreenFull ? float.MaxValue
        : CsPanelTimerModal.IsAsking ? c_flQuestionsTop
        : m_trBanner != null && m_trBanner == m_trAreaToast ? c_flPlacesTop
        : m_trBanner != null || m_bLevelUpWaits ? c_flBannersTop
        : float.MaxValue;

    bool HasRoomForText => !HasTexts || TextsEnd + c_flText <= TextsLimit;

    protected override void AfterUpdate()
    {
        WatchPlayer();
        if (!IsBannerDue)
            m_flNoBanner = Time.Now;
        // Questions don't wait for the banner.
        if (m_trBanner != null)
            m_trBanner.Active = !CsPanelTimerModal.IsAsking;
        if (m_trPower != null)
            m_trPower.Rect.Position = PlaceForPower;
        if (m_trSystemToast != null)
            m_trSystemToast.Rect.Position = PlaceForNews;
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
