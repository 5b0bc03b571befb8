namespace Mrvn;

/// <summary>
/// Short notices that need no answer. They are requested through hub events, never by a direct call. Each kind has its own file: texts
/// here, then banners, system notices, and new features with their tutorials.
/// </summary>
public partial class CsPanelToast : CsUIView
{
    const int c_nMostTexts = 3;
    const float c_flBetweenTexts = .2f, c_flAside = 230, c_flBesideChat = 130;

    /// <param name="bAnswer">The player expects it, so it doesn't wait until he has read something else.</param>
    readonly record struct StructTextToast(EnToastType enToastType, string strMessage, bool bAnswer, Func<bool>? isTrue = null);

    readonly List<StructTextToast> m_listTextToast = [];

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsUIData UI => CsUIData.Instance;
    static CsGameConfig Config => CsGameConfig.Instance;

    protected override void Created()
    {
        m_trTextList = Get<Node>("TextList");
        Hub.EventToastMessage += OnEventToastMessage;
        Hub.EventToastMessageWhile += OnEventToastMessageWhile;
        Hub.EventToastChangeArea += OnEventToastChangeArea;
        Hub.EventToastChangeBattlePower += OpenChangeBattleToast;
        Hub.EventMyHeroLevelUp += OnEventMyHeroLevelUp;
        Hub.EventToastSystem += OpenSystemToast;
        Hub.EventNotice += OnEventNotice;
        SubscribeOpenings();
    }

    protected override void OnFinalize()
    {
        Hub.EventToastMessage -= OnEventToastMessage;
        Hub.EventToastMessageWhile -= OnEventToastMessageWhile;
        Hub.EventToastChangeArea -= OnEventToastChangeArea;
        Hub.EventToastChangeBattlePower -= OpenChangeBattleToast;
        Hub.EventMyHeroLevelUp -= OnEventMyHeroLevelUp;
        Hub.EventToastSystem -= OpenSystemToast;
        Hub.EventNotice -= OnEventNotice;
        UnsubscribeOpenings();
    }

    // Coroutines stop while the panel is hidden, so restart them.
    protected override void Shown()
    {
        (m_bLevelUpWaits, m_lSeenBattlePower) = (false, null);
        if (m_trBanner != null)
            m_trBanner.Destroy();
        foreach (var text in m_trTextList.Children.ToArray())
            text.Destroy();
        Run(CreateTextToastRoutine());
        ResumeSystemToast();
    }

    /// <summary>Creates the notice as soon as its template is loaded.</summary>
    void With(string strLocation, Action<Template> then) => Run(Load(strLocation, then));

    IEnumerator<Wait> Load(string strLocation, Action<Template> then)
    {
        var request = UI.LoadAssetAsync<Template>(strLocation);
        if (!request.PollDone())
            yield return Wait.For(request);
        if (request.asset is { } template)
            then(template);
    }

    // Notices never block clicks.
    static Node Create(Template template, Node parent, string? strName = null)
    {
        var toast = template.Create(parent, strName);
        toast.Add<CanvasGroup>().TakesInput = false;
        return toast;
    }

    static void SetText(Node node, string strLabel, string strText)
    {
        var label = node.Get<Label>(strLabel);
        UI.SetFont(label);
        label.Text = strText;
    }

    void OnEventToastMessage(EnToastType enToastType, string strMessage) =>
        m_listTextToast.Add(new(enToastType, strMessage, HasJustPressed));
    void OnEventToastMessageWhile(string strMessage, Func<bool> isTrue) =>
        m_listTextToast.Add(new(EnToastType.Normal, strMessage, true, isTrue));

    IEnumerator<Wait> CreateTextToastRoutine()
    {
        while (true)
        {
            yield return Wait.Until(() => m_listTextToast.Exists(IsTimeFor));
            var toast = m_listTextToast.Find(IsTimeFor);
            m_listTextToast.Remove(toast);
            if (toast.isTrue?.Invoke() == false)
                continue;
            if (toast.enToastType is EnToastType.Normal or EnToastType.Error)
                CreateTextToast($"GUI/Toast/{toast.enToastType}Toast", toast);
            yield return Wait.Seconds(c_flBetweenTexts);
        }
    }

    /// <summary>
    /// Ordinary notices wait until there is room, the place is visible, and quest dialogue and films are over. While the player is choosing
    /// a topic they appear at once, as they may be the answer. What has come up by itself also waits until banners and earlier texts have
    /// been read.
    /// </summary>
    bool IsTimeFor(StructTextToast toast) =>
        toast.enToastType != EnToastType.Normal
        || HasRoomForText
            && (toast.bAnswer || IsCrowded || !IsBannerFirst && !IsListUnread)
            && !CsPanelFade.IsDark
            && !CsIngameData.Instance.Directing
            && CsUIManager.Instance.Get("CsPanelDialog") is not CsPanelDialog { IsQuestTold: true };

    /// <summary>So much is going on that there is no time to read all of it.</summary>
    bool IsCrowded => m_listTextToast.Count > c_nMostTexts;

    /// <summary>The next text would push out one that hasn't been read.</summary>
    bool IsListUnread =>
        m_trTextList.Children is { Length: >= c_nMostTexts } texts && ReadingTime.IsNeededFor(texts[c_nMostTexts - 1]);

    // The newest text goes on top and pushes out the oldest.
    void CreateTextToast(string strLocation, StructTextToast text)
    {
        if (UI.LoadAsset<Template>(strLocation) is not { } template)
            return;
        if (m_trTextList.Children is { Length: >= c_nMostTexts } texts)
            texts[c_nMostTexts - 1].Destroy();
        m_trTextList.ToFront(); // a lesson darkens everything behind it
        var toast = Create(template, m_trTextList);
        toast.ToBack();
        SetText(toast, "Text", text.strMessage);
        if (text.isTrue == null)
            ReadingTime.Start(toast, Config.DefaultToastDisplayDuration, () => toast.Destroy());
        else
            Run(RemoveWhenUntrue(toast, text.isTrue));
    }

    /// <summary>It would cover part of a page, but beside the chat it can stay as long as it is true.</summary>
    static IEnumerator<Wait> RemoveWhenUntrue(Node toast, Func<bool> isTrue)
    {
        var flEnd = Time.Now + Config.DefaultToastDisplayDuration;
        yield return Wait.Until(() => toast == null || !isTrue() || Time.Now > flEnd && !CsPanelChat.IsWindowOpen);
        if (toast != null)
            toast.Destroy();
    }
}
