namespace Mrvn;

/// <summary>
/// Short notices that need no answer. They are requested through hub events, never by a direct call. Each kind has its own file: texts
/// here, then banners, system notices, and new features with their tutorials. Each has its fixed place, in its template.
/// </summary>
public partial class CsPanelToast : CsUIView
{
    const int c_nMostTexts = 3;
    const float c_flBetweenTexts = .2f;

    readonly record struct StructTextToast(EnToastType enToastType, string strMessage);

    readonly List<StructTextToast> m_listTextToast = [];
    Node m_trTextList;

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;
    static CsUIData UI => CsUIData.Instance;
    static CsGameConfig Config => CsGameConfig.Instance;

    protected override void Created()
    {
        m_trTextList = Get<Node>("TextList");
        Hub.EventToastMessage += OnEventToastMessage;
        Hub.EventToastChangeArea += OnEventToastChangeArea;
        Hub.EventToastChangeBattlePower += OpenChangeBattleToast;
        Hub.EventMyHeroLevelUp += OnEventMyHeroLevelUp;
        Hub.EventToastSystem += OpenSystemToast;
        Hub.EventNotice += OnEventNotice;
        SubscribeOpenings();
    }

    protected override void Shown() => Run(CreateTextToastRoutine());

    protected override void OnFinalize()
    {
        Hub.EventToastMessage -= OnEventToastMessage;
        Hub.EventToastChangeArea -= OnEventToastChangeArea;
        Hub.EventToastChangeBattlePower -= OpenChangeBattleToast;
        Hub.EventMyHeroLevelUp -= OnEventMyHeroLevelUp;
        Hub.EventToastSystem -= OpenSystemToast;
        Hub.EventNotice -= OnEventNotice;
        UnsubscribeOpenings();
    }

    /// <summary>Creates a banner as soon as its template is loaded and the player can look at it.</summary>
    void With(string strLocation, Action<Template> then) => Run(Load(strLocation, then));

    IEnumerator<Wait> Load(string strLocation, Action<Template> then)
    {
        var request = UI.LoadAssetAsync<Template>(strLocation);
        if (!request.PollDone())
            yield return Wait.For(request);
        yield return Wait.Until(() => IsMainScreenFree);
        if (request.asset is { } template)
            then(template);
    }

    /// <summary>The main screen is shown, and nobody is speaking.</summary>
    internal static bool IsMainScreenFree => CsSceneMainUI.IsMainUIVisible && !CsPanelFade.IsDark && !IsTalking;

    // Notices never block clicks.
    internal static Node Create(Template template, Node parent, string? strName = null)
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

    void OnEventToastMessage(EnToastType enToastType, string strMessage) => m_listTextToast.Add(new(enToastType, strMessage));

    /// <summary>Texts may answer a press in a talk or on a dungeon's result, so only the dark keeps them waiting.</summary>
    IEnumerator<Wait> CreateTextToastRoutine()
    {
        while (true)
        {
            yield return Wait.Until(() => m_listTextToast.Count > 0 && !CsPanelFade.IsDark);
            var toast = m_listTextToast[0];
            m_listTextToast.RemoveAt(0);
            if (toast.enToastType is EnToastType.Normal or EnToastType.Error)
                CreateTextToast($"GUI/Toast/{toast.enToastType}Toast", toast.strMessage);
            yield return Wait.Seconds(c_flBetweenTexts);
        }
    }

    // The newest text goes on top and pushes out the oldest.
    void CreateTextToast(string strLocation, string strMessage)
    {
        if (UI.LoadAsset<Template>(strLocation) is not { } template)
            return;
        if (m_trTextList.Children is { Length: >= c_nMostTexts } texts)
            texts[c_nMostTexts - 1].Destroy();
        m_trTextList.ToFront(); // a lesson darkens everything behind it
        var toast = Create(template, m_trTextList);
        toast.ToBack();
        SetText(toast, "Text", strMessage);
        toast.Destroy(after: Config.DefaultToastDisplayDuration);
    }
}
