namespace Mrvn;

/// <summary>One line of a conversation.</summary>
/// <param name="NpcId">The speaker; 0 for the player's hero.</param>
public readonly record struct StDialog(int NpcId, string Dialog);

/// <summary>
/// Conversations: the lines that start or end a quest, followed by the rewards and the player's answer. The rest of the main screen is
/// hidden meanwhile.
/// </summary>
public partial class CsPanelDialog : CsUIView
{
    readonly Wiring m_wiring;
    readonly CancellationTokenSource m_csLifetime = new();
    readonly List<StDialog> m_listDialog = [];
    CsQuestTalk? m_csQuestTalk;
    PendingAnswer m_answer;

    /// <summary>Something else has the whole screen to itself for now.</summary>
    bool m_bHidePanel;

    /// <summary>Set while the panel itself shows or hides the main screen, so that it ignores the resulting event.</summary>
    bool m_bOnEventVisibleMainUICallBySelf;

    References? m_rc;
    Node? m_trFrame;
    Button? m_buttonNext;
    Node? m_trButtonSkip;
    Node? m_trButtonAccept;
    Node? m_trButtonCancel;
    Label? m_textAccept;
    Label? m_textQuestName;

    public CsPanelDialog() => m_wiring = new(this);

    public bool IsDialogShowing => m_csQuestTalk != null || m_csNpcTalk != null;

    static CsUIData UI => CsUIData.Instance;

    protected override void Created()
    {
        if ((m_rc = Find<References>()) == null)
            s_UILog.E("[PanelDialog] the template has no table of references");
        m_wiring.Connect(typeof(CsPanelDialog), CsGameEventUIToUI.Instance, CsGameEventToUI.Instance);
        InitializeUI();
    }

    protected override void OnFinalize()
    {
        m_csLifetime.Cancel();
        m_wiring.Cut();
    }

    void InitializeUI()
    {
        m_trFrame = GetRef("Frame");
        m_answer = Node.Add<PendingAnswer>();
        BindSpeakers();
        BindRewards();
        (m_textAccept, m_textQuestName) = (GetLabel("TextAccept"), GetLabel("TextQuestName"));
        m_trButtonSkip = Bind("ButtonSkip", OnClickButtonSkip);
        m_trButtonAccept = Bind("ButtonAccept", OnClickButtonAccept);
        m_trButtonCancel = Bind("ButtonCancel", OnClickButtonCancel);
        m_buttonNext = Part<Button>("ButtonNext");
        if (m_buttonNext != null)
            m_buttonNext.Clicked.Set(OnClickButtonNext);
        SetCaption("TextSkip", "PUBLIC_SKIP");
        SetCaption("TextCancel", "PUBLIC_BTN_NO");
        SetCaption("TextReward", "PUBLIC_REWARD");
    }

    Node? GetRef(string strKey)
    {
        if (m_rc == null)
            return null;
        var node = m_rc[strKey];
        if (node == null)
            s_UILog.E("[PanelDialog] the table of references lacks " + strKey);
        return node;
    }

    T? Part<T>(string strKey) where T : class => GetRef(strKey) is var node && node != null ? node.Find<T>() : null;

    Label? GetLabel(string strKey)
    {
        var label = Part<Label>(strKey);
        if (label != null)
            UI.SetFont(label);
        return label;
    }

    Node? Bind(string strKey, Action action)
    {
        var button = GetRef(strKey);
        if (button != null)
            UI.SetButton(button, action);
        return button;
    }

    void SetCaption(string strKey, string strText)
    {
        var label = GetRef(strKey);
        if (label != null)
            UI.SetText(label, strText, true);
    }

    static void Show(Component? part, bool bShow)
    {
        if (part != null)
            part.Node.Active = bShow;
    }

    static void Show(Node? node, bool bShow)
    {
        if (node != null)
            node.Active = bShow;
    }

    // Opening

    void OnEventQuestTalk(CsQuestTalk csQuestTalk)
    {
        if (csQuestTalk.Lines.Count == 0)
            csQuestTalk.Accept(); // without lines there is nothing to answer
        else
            Begin(csQuestTalk.Lines, csQuestTalk, null);
    }

    void Begin(IEnumerable<StDialog> lines, CsQuestTalk? csQuestTalk, CsNpcTalk? csNpcTalk)
    {
        HideEnd();
        m_answer.Forget();
        (m_csQuestTalk, m_csNpcTalk) = (csQuestTalk, csNpcTalk);
        SetName(m_textQuestName, TitleOf(csQuestTalk));
        m_listDialog.Refill(lines);
        ShowNextLine();
        ShowMainUI(false);
        ShowNames(false);
        Show(m_trFrame, !m_bHidePanel);
    }

    /// <summary>The main quest has no title here: its conversations are scenes of one story.</summary>
    static string? TitleOf(CsQuestTalk? talk) =>
        talk is { Kind.Type: EnQuestType.MainQuest } ? null
        : talk is { Done: true } and not
        {
            Kind.Type: EnQuestType.HolyWar or EnQuestType.SupplySupport
                or EnQuestType.SecretLetter or EnQuestType.MysteryBox or EnQuestType.DimensionRaid
                or EnQuestType.GuildSupplySupport or EnQuestType.GuildHunting,
        } ? CsConfiguration.Instance.GetString("A12_TXT_03002")
        : talk?.Title;

    void Close(bool bShowMainUI)
    {
        m_answer.Forget();
        StopTypewriter();
        ShowNames(true);
        (m_csQuestTalk, m_csNpcTalk, m_trSpeaker, m_bHidePanel, m_bTypeEndButtonsPending) = (null, null, null, false, false);
        if (bShowMainUI)
            ShowMainUI(true);
        m_listDialog.Clear();
        RemoveModels();
        Show(m_trFrame, false);
    }

    /// <summary>The player has pressed his way through to the end.</summary>
    void Finish()
    {
        if (CsGameData.Instance.MyHeroTransform is var hero && hero != null)
            hero.Find<CsMyPlayer>()?.HasHeard();
        Close(bShowMainUI: true);
    }

    void ShowMainUI(bool bShow)
    {
        m_bOnEventVisibleMainUICallBySelf = true;
        CsGameEventUIToUI.Instance.OnEventVisibleMainUI(bShow);
        m_bOnEventVisibleMainUICallBySelf = false;
    }

    // Advancing

    void ShowNextLine()
    {
        if (m_listDialog.Count == 0)
            return;
        var line = m_listDialog[0];
        m_listDialog.RemoveAt(0);
        Show(m_trButtonSkip, m_listDialog.Count > 0);
        m_bTypeEndButtonsPending = m_listDialog.Count == 0;
        if (line.NpcId != 0)
            Face(line.NpcId);
        UpdateDialogText(line);
        if (m_bTypeEndButtonsPending && !IsTyping)
            OnTypewriterFinished();
    }

    void OnClickButtonNext()
    {
        if (IsTyping)
            CompleteTypewriter();
        else if (IsSaid)
            Finish();
        else
            ShowNextLine();
    }

    /// <summary>On the last line there is nothing to skip, so Escape completes the text instead.</summary>
    protected override void Update()
    {
        if (IsTyping && m_listDialog.Count == 0 && m_buttonNext != null && Ui.CanBePressed(m_buttonNext.Node) && Input.Take(Key.Escape))
            CompleteTypewriter();
        if (IsDialogShowing && HasWalkedOff)
            Close(bShowMainUI: true);
        Listen(bStop: false);
    }

    void OnClickButtonSkip()
    {
        StopTypewriter();
        m_bTypeEndButtonsPending = false;
        if (m_listDialog.Count > 1)
            m_listDialog.RemoveRange(0, m_listDialog.Count - 1);
        ShowNextLine();
    }

    void OnClickButtonAccept() => m_answer.Give(Accept);

    void Accept()
    {
        var talk = m_csQuestTalk;
        Finish();
        CsGameEventUIToUI.Instance.OnEventOnClickPanelDialogAccept();
        talk?.Accept();
    }

    void OnClickButtonCancel()
    {
        var (bQuest, declined) = (m_csQuestTalk != null, m_csQuestTalk?.Kind ?? m_csNpcTalk?.Kind);
        Finish();
        if (declined is { Auto: true })
            declined.Stop(this);
        if (bQuest || declined != null)
            CsGameEventUIToUI.Instance.OnEventOnClickPanelDialogCancel();
    }

    // When something else needs the screen

    /// <summary>
    /// Ends the conversation without an answer; whatever interrupted it decides about the main screen. EventStartTutorial is only raised
    /// for a new hero's first lesson. Later lessons wait for their turn and must not end a conversation, or its quest would never get an
    /// answer.
    /// </summary>
    [Hears("EventStartTutorial", "EventHeroDead", "EventPlaceLeft", "EventFilmStart")]
    void BreakOff()
    {
        if (IsDialogShowing)
            Close(bShowMainUI: false);
    }

    void OnEventHideMainUI(bool bHide) => Hide(bHide);

    void OnEventVisibleMainUI(bool bIsOn)
    {
        if (IsDialogShowing && !m_bOnEventVisibleMainUICallBySelf)
            Hide(!bIsOn);
    }

    void Hide(bool bHide)
    {
        m_bHidePanel = bHide;
        if (bHide)
            HidePanelAsync(m_csLifetime.Token).Forget();
    }

    async Task HidePanelAsync(CancellationToken token)
    {
        Show(m_trFrame, false);
        while (m_bHidePanel)
            await CsTimer.NextFrameAsync(token);
        if (!IsDialogShowing)
            return;
        Show(m_trFrame, true);
        ShowMainUI(true);
    }
}
