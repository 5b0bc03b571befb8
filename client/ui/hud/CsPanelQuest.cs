namespace Mrvn;

/// <summary>
/// The quest board beside the hero's picture: what the main quest asks for, a tap to be led there, and the talks with its people.
/// The other kinds of quest get their entries with their managers.
/// </summary>
public class CsPanelQuest : CsUIView
{
    const string c_strMainQuest = "MainQuest";

    Node m_trContent;
    Button m_buttonAutoCancel;
    Toggle? m_toggleMainQuest;

    /// <summary>What the cancel button stops.</summary>
    EnAutoStateType m_enAutoStateType;

    static CsMainQuestManager MainQuest => CsMainQuestManager.Instance;
    static CsGameEventUIToUI ToUI => CsGameEventUIToUI.Instance;
    static CsUIData UI => CsUIData.Instance;

    protected override void Initialize()
    {
        m_trContent = Get<Node>("QuestPartyPanel/Quest/Scroll View/Viewport/Content");
        m_buttonAutoCancel = Get<Button>("ButtonAutoCancel");
        UI.SetButton(m_buttonAutoCancel.Node, OnClickAutoCancel);
        Subscribe();
        Run(LoadQuestPanel());
    }

    void Subscribe()
    {
        MainQuest.EventStartAutoPlay += OnEventStartAutoPlay;
        MainQuest.EventStopAutoPlay += OnEventStopAutoPlay;
        MainQuest.EventAcceptDialog += OpenMainQuestPopup;
        MainQuest.EventCompleteDialog += OpenMainQuestPopup;
        MainQuest.EventAccepted += OnEventAccepted;
        MainQuest.EventExecuteDataUpdated += OnEventExecuteDataUpdated;
        MainQuest.EventCompleted += OnEventCompleted;
        ToUI.EventOnClickPanelDialogAccept += OnClickAccept;
        ToUI.EventOnClickPanelDialogCancel += OnEventOnClickPanelDialogCancel;
        ToUI.EventQuestCompltedError += OnEventQuestCompltedError;
        ToUI.EventMyHeroLevelUp += UpdateQuestPanel;
        ToUI.EventAutoCancelButtonOpen += AutoCancelButtonOpen;
        CsGameEventToUI.Instance.EventAutoStop += OnEventAutoStop;
    }

    protected override void OnFinalize()
    {
        MainQuest.EventStartAutoPlay -= OnEventStartAutoPlay;
        MainQuest.EventStopAutoPlay -= OnEventStopAutoPlay;
        MainQuest.EventAcceptDialog -= OpenMainQuestPopup;
        MainQuest.EventCompleteDialog -= OpenMainQuestPopup;
        MainQuest.EventAccepted -= OnEventAccepted;
        MainQuest.EventExecuteDataUpdated -= OnEventExecuteDataUpdated;
        MainQuest.EventCompleted -= OnEventCompleted;
        ToUI.EventOnClickPanelDialogAccept -= OnClickAccept;
        ToUI.EventOnClickPanelDialogCancel -= OnEventOnClickPanelDialogCancel;
        ToUI.EventQuestCompltedError -= OnEventQuestCompltedError;
        ToUI.EventMyHeroLevelUp -= UpdateQuestPanel;
        ToUI.EventAutoCancelButtonOpen -= AutoCancelButtonOpen;
        CsGameEventToUI.Instance.EventAutoStop -= OnEventAutoStop;
    }

    // The entry

    IEnumerator<Wait> LoadQuestPanel()
    {
        var request = UI.LoadAssetAsync<Template>("GUI/MainUI/QuestPanel");
        yield return Wait.For(request);
        if (request.asset is not { } template)
            yield break;
        m_toggleMainQuest = template.Create<Toggle>(m_trContent, c_strMainQuest);
        m_toggleMainQuest.SetSilently(MainQuest.Auto);
        m_toggleMainQuest.Changed.Add(OnValueChangedMainQuest);
        UpdateQuestPanel();
    }

    void UpdateQuestPanel()
    {
        if (m_toggleMainQuest == null || CsGameData.Instance.MyHeroInfo == null)
            return;
        var entry = m_toggleMainQuest.Node;
        var quest = MainQuest.MainQuestState == EnMainQuestState.Completed ? null : MainQuest.MainQuest;
        UI.SetText(entry.Get("TextTitle"), quest == null ? Text("A12_TXT_00002") : string.Format(Text("A12_TXT_01001"), quest.Title), false);
        UI.SetText(entry.Get("TextTarget"), MainQuest.ObjectiveMessage, false);
        entry.Get("ImageComplete").Active = quest == null || MainQuest.IsExecuted;
        entry.Get("QuestRenewal").Active = quest != null && MainQuest.IsExecuted;
    }

    static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    void OnValueChangedMainQuest(bool bOn)
    {
        if (!bOn)
        {
            MainQuest.StopAutoPlay(this);
            return;
        }
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        if (MainQuest.MainQuest != null && MainQuest.IsMainQuestLevelAvailable && MainQuest.MainQuestState != EnMainQuestState.Completed)
            MainQuest.StartAutoPlay();
        else
        {
            ToUI.OnEventPopupOpen(EnMainMenu.TodayTask, EnSubMenu.TodayTaskExp, null);     // how to grow in the meantime
            SwitchEntry(false);
        }
    }

    void SwitchEntry(bool bOn)
    {
        if (m_toggleMainQuest != null)
            m_toggleMainQuest.SetSilently(bOn);
    }

    // Playing by itself

    void OnEventStartAutoPlay()
    {
        SwitchEntry(true);
        AutoCancelButtonOpen(EnAutoStateType.MainQuest);
    }

    void OnEventStopAutoPlay(object objCaller)
    {
        DisplayOffAutoCancel();
        SwitchEntry(false);
    }

    void AutoCancelButtonOpen(EnAutoStateType enAutoStateType)
    {
        m_enAutoStateType = enAutoStateType;
        m_buttonAutoCancel.Node.Active = true;
        UI.SetText(m_buttonAutoCancel.Get<Node>("Text"), "PUBLIC_AUTO_1", true);
    }

    void DisplayOffAutoCancel()
    {
        m_enAutoStateType = EnAutoStateType.None;
        m_buttonAutoCancel.Node.Active = false;
    }

    void OnEventAutoStop(EnAutoStateType enAutoStateType)
    {
        if (enAutoStateType == m_enAutoStateType)
            DisplayOffAutoCancel();
    }

    void OnClickAutoCancel()
    {
        if (m_enAutoStateType == EnAutoStateType.MainQuest)
            MainQuest.StopAutoPlay(this);
        else
            CsGameEventToIngame.Instance.OnEventAutoStop(EnAutoStateType.Move);
        DisplayOffAutoCancel();
    }

    // The talks

    void OpenMainQuestPopup(int nNpcId)
    {
        Log.Info($"npcId : {nNpcId}");
        if (MainQuest.MainQuestState != EnMainQuestState.Accepted)
            ToUI.OnEventMainQuestNpcDialog();
    }

    static void OnClickAccept()
    {
        if (MainQuest.IsAccepted)
            MainQuest.Complete();
        else
            MainQuest.Accept();
    }

    void OnEventOnClickPanelDialogCancel()
    {
        SwitchEntry(false);
        MainQuest.StopAutoPlay(this);
    }

    void OnEventAccepted(int nTransformationMonsterId, long[] alRemovedAbnormalStateEffects) => UpdateQuestPanel();
    void OnEventExecuteDataUpdated(int nProgressCount) => UpdateQuestPanel();

    void OnEventCompleted(CsMainQuest csMainQuest, bool bLevelUp, long lAcquiredExp)
    {
        UpdateQuestPanel();
        UI.PlayUISound(EnUISoundType.QuestComplete);
        if (!MainQuest.IsMainQuestLevelAvailable)
            MainQuest.StopAutoPlay(this);
    }

    static void OnEventQuestCompltedError(string strErrorMessage)
    {
        CsGameEventToIngame.Instance.OnEventQuestCompltedError();
        ToUI.OnEventToastMessage(EnToastType.Error, strErrorMessage);
    }
}
