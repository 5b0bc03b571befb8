namespace Mrvn;

/// <summary>The daily tasks, and below them the rewards for their points.</summary>
public class CsPopupTodayTask : MenuFrame
{
    protected override void InitializeUI()
    {
        base.InitializeUI();
        Bind(Get<Button>("PopupTodayTaskInfo/ImageBackground/ButtonClose"), HideInfo);
        EscapeKey.Closes(Get<Node>("PopupTodayTaskInfo"), HideInfo);
        GetLabel("PopupTodayTaskInfo/ImageBackground/TextAchievement").Text = Text("A50_TXT_00002");
        GetLabel("PopupTodayTaskInfo/ImageBackground/TextEventTime").Text = Text("A50_TXT_00004");
        GetLabel("PopupTodayTaskInfo/ImageBackground/TextEventReward").Text = Text("A50_TXT_00005");
        Bind("ButtonTodayTask", "A109_TXT_00001", OnClickTaskConsignment);
    }

    void HideInfo() => Get<Node>("PopupTodayTaskInfo").Active = false;

    /// <summary>Opens in this frame. In the list of popups it would cover the list of guilds, to which it leads.</summary>
    void OnClickTaskConsignment()
    {
        if (CsPopupTaskConsignment.IsAllowed)
            Popup.Open<CsPopupTaskConsignment>("GUI/PopupTaskConsignment/PopupTaskConsignment", this, layer: Node);
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("A109_TXT_00015", Config.TaskConsignmentRequiredVipLevel));
    }

    /// <summary>The two pages are one above the other, so there is no width to share.</summary>
    protected override void ShareRoom(Rect first, Rect second, Rect third) { }

    /// <summary>Shows the description and the possible rewards of a task.</summary>
    public void ShowInfo(DayTask task)
    {
        var window = Get<Node>("PopupTodayTaskInfo/ImageBackground");
        GetLabel(window, "TextPopupName").Text = task.Row.Name;
        UI.SetImage(window.Get("ImageTodayTaskIcon"), $"GUI/Common/todaytask_{task.Row.TaskId}");
        GetLabel(window, "TextDescription").Text = task.Row.Description;
        GetLabel(window, "TextAchievementCount").Text = task.Row.AchievementPoint.ToString("#,##0");
        GetLabel(window, "TextEventTimeInfo").Text = task.When;
        Rows.Fill(window.Get("Scroll View/Viewport/Content"), UI.LoadAsset<Template>("GUI/Common/ItemSlot")!,
            task.Row.TodayTaskAvailableRewardList, (slot, reward) => UI.DisplayItem(slot, reward.Item, false, 0));
        Get<Node>("PopupTodayTaskInfo").Active = true;
    }
}
