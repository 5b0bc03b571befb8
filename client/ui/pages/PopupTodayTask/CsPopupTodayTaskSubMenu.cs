namespace Mrvn;

/// <summary>The tasks of a tab, starting with those that can be done now.</summary>
public class CsPopupTodayTaskSubMenu : CsPopupSub
{
    static readonly Color s_colorOpen = new(255, 214, 80);

    Template m_goToggleTodayTaskSubMenuItem;
    Toggle m_toggleDisplayRecommend;

    CsPopupTodayTask Frame => (CsPopupTodayTask)m_iPopupMain;

    protected override void InitializeUI()
    {
        m_toggleDisplayRecommend = Get<Toggle>("ToggleDisplayRecommend");
        GetLabel(m_toggleDisplayRecommend.Node, "Text").Text = Text("A50_TXT_00003");
        m_toggleDisplayRecommend.Changed.Set(_ => Redraw(), _ => UI.PlayUISound(EnUISoundType.Toggle));
    }

    /// <summary>At midnight all tasks are reset. Levelling up closes the page anyway.</summary>
    [Hears("EventDateChanged")]
    void ShowFromTop()
    {
        Get<ScrollView>("Scroll View").ToStart();
        Redraw();
    }

    [Hears("EventTodayTaskUpdated")]
    protected override void Draw()
    {
        List<DayTask> listTask =
            [.. DayTask.Of(Tab).Where(IsWanted).OrderByDescending(task => task.IsStillToday).ThenBy(task => task.Row.SortNo)];
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goToggleTodayTaskSubMenuItem, listTask, DrawTask);
        Get<Node>("TextNobody").Active = listTask.Count == 0 && m_toggleDisplayRecommend.On;
        GetLabel("TextNobody/Text").Text = Text("A50_TXT_NOTHING");
    }

    /// <summary>"Recommended" shows recommended tasks that can still be done today, and on the tab of timed tasks all that can.</summary>
    bool IsWanted(DayTask task) =>
        !task.IsHidden && (!m_toggleDisplayRecommend.On || task.IsStillToday && (task.Row.IsRecommend || Tab == EnSubMenu.TodayTaskLimit));

    /// <summary>Tasks open and close at certain hours.</summary>
    protected override void EverySecond() => Redraw();

    void DrawTask(Node row, DayTask task)
    {
        var (strLock, bDone, bTime) = (task.Lock, task.IsDone, task.IsTime);
        Bind(row.Get<Button>("ButtonTodayTask"), () => Frame.ShowInfo(task));
        UI.SetImage(row.Get("ImageIcon"), $"GUI/Common/todaytask_{task.Row.TaskId}");
        row.Get<Image>("ImageIcon").Color = Color.White with { A = task.IsOpen ? 1 : .7f };
        var info = row.Get("SubMenuItemInfo");
        GetLabel(info, "TextName").Text = task.Row.Name;
        info.Get<Label>("TextName").Color = task.IsOpen ? s_colorOpen : UI.ColorGray;
        GetLabel(info, "TextDescriptionInfo").Text = task.Row.LockTextKey;
        info.Get("TextDescriptionInfo").Active = strLock != null;
        GetLabel(info, "TextRewardInfo").Text = task.Row.RewardText;
        info.Get("TextRewardInfo").Active = strLock == null && Tab != EnSubMenu.TodayTaskExp;
        info.Get("LevelList").Active = strLock == null && Tab == EnSubMenu.TodayTaskExp;
        foreach (var (i, star) in info.Get("LevelList").Children.Index())
            star.Active = i < task.Row.Rank;
        info.Get("ProgressInfo").Active = strLock == null;
        GetLabel(info, "ProgressInfo/TextDailyProgressCount").Text = task.Progress;
        GetLabel(info, "ProgressInfo/TextAchievementPoint").Text = Text("A50_TXT_01002", task.Row.AchievementPoint);
        row.Get("ImageLock").Active = strLock != null;
        GetLabel(row, "ImageLock/Text").Text = strLock ?? "";
        row.Get("TextComplete").Active = strLock == null && bDone;
        (GetLabel(row, "TextComplete").Text, GetLabel(row, "TextComplete").Color) = task.IsMissed
            ? (Text("A50_TXT_00006"), UI.ColorRed)
            : (Text("A50_TXT_00001"), UI.ColorGreen);
        row.Get("AttendTimeInfo").Active = strLock == null && !bDone && (!bTime || task.IsEvent);
        GetLabel(row, "AttendTimeInfo/TextAttendTime").Text = task.Window ?? "";
        row.Get("ButtonAttend").Active = task.IsOpen && GoTo.HasWay(task.Row.TodayTaskType);
        UI.DisplayButtonInteractable(row.Get<Button>("ButtonAttend"), task.IsAllowed);
        GetLabel(row, "ButtonAttend/Text").Text = Text(task.WantsGuild ? "A50_BTN_00002" : "A50_BTN_00001");
        Bind(row.Get<Button>("ButtonAttend"), () => OnClickAttendButton(task));
    }

    /// <summary>
    /// The tasks close even if the hero can't set off now: the reason is shown on the main screen. Only for a bounty they stay, unless it
    /// begins in the bag.
    /// </summary>
    void OnClickAttendButton(DayTask task) => Frame.Leave(() =>
    {
        var bFound = GoTo.Go(task.Row.TodayTaskType);
        return task.Row.TodayTaskType != EnTodayTaskType.BountyHunterQuest
            || bFound && CsBountyHunterQuestManager.Instance.BountyHunterQuest == null;
    });
}
