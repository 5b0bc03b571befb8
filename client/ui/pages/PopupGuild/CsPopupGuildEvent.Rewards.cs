/*
 * Draws the daily reward steps and the weekly target, and runs the three windows for completed
 * members, target choice and reward details. InitializeWindows prepares the windows once;
 * DrawDailyReward and DrawWeeklyReward are called from Draw, which has made sure that there is a
 * guild. Both kinds of reward reduce their state to an EnGift, which picks the gift picture and
 * tells Take what a click does. Requests go to CsGuildManager, and its answers come back through
 * the OnEvent methods.
 */
namespace Mrvn;

// The steps of the day, the weekly target, and the windows with details.
public partial class CsPopupGuildEvent
{
    const string c_strMembers = "PopupCompletedMember", c_strTarget = "PopupRewardTarget", c_strReward = "PopupDailyReward";
    const string c_strWeek = "PanelLeft/WeeklyReward/";

    /// <summary>
    /// Null when the guild's objective id matches no entry. The weekly part then shows the choice
    /// of a target instead of the progress.
    /// </summary>
    static CsGuildWeeklyObjective? WeekGoal => Data.GetGuildWeeklyObjective(Guild?.WeeklyObjectiveId ?? 0);

    void InitializeWindows()
    {
        foreach (
            var (strWindow, strKey) in new[]
            {
                (c_strMembers, "A60_BTN_00002"),
                (c_strTarget, "A60_TXT_00009"),
                (c_strReward, "A60_TXT_00007"),
            }
        )
        {
            var window = InitializeWindow(strWindow);
            GetLabel(window, "ImageBackground/Text").Text = Text(strKey);
            // Each pass of the loop has its own window variable, so every exit button closes the
            // window it belongs to.
            Bind(window.Get<Button>("ButtonExit"), () => window.Active = false);
        }
        GetLabel(c_strWeek + "TextTime").Text = Text("A60_TXT_00004");
        Bind(c_strWeek + "ButtonRewardTarget", "A60_BTN_00004", OnClickRewardTargetPopupOpen);
        Bind(Get<Button>(c_strWeek + "ButtonReward"), OnClickWeeklyReward);
        // The targets come from the game data and not from the guild, so filling them once is
        // enough and Draw leaves them alone.
        Rows.Fill(
            Get<Node>(c_strTarget + "/ImageBackground"),
            "RewardTarget",
            Data.GuildWeeklyObjectiveList,
            goal => goal.ObjectiveId,
            DrawTarget
        );
    }

    protected override void Hidden()
    {
        base.Hidden();
        // The windows are closed along with the tab, otherwise one left open would be there again
        // on the next visit.
        foreach (var strWindow in new[] { c_strMembers, c_strTarget, c_strReward })
            Get<Node>(strWindow).Active = false;
    }

    void OnEventGuildDailyObjectiveCompletionMemberList(List<CsGuildDailyObjectiveCompletionMember> members)
    {
        Rows.Fill(
            Get<Node>(c_strMembers + "/ImageBackground/Scroll View/Viewport/Content"),
            m_goGuildCompletedMember,
            members,
            (row, member) => GetLabel(row, "TextName").Text = member.Name
        );
        Get<Node>(c_strMembers + "/ImageBackground/TextNobody").Active = members.Count == 0;
        Get<Node>(c_strMembers).Active = Node.ActiveInTree; // the player may have moved on to another tab
    }

    // Today

    static EnGift StateOf(CsGuildDailyObjectiveReward step) => step.RewardNo <= Manager.GuildDailyObjectiveRewardReceivedNo ? EnGift.Taken
        : step.RewardNo == Manager.GuildDailyObjectiveRewardReceivedNo + 1
        && Guild?.DailyObjectiveCompletionMemberCount >= step.CompletionMemberCount
            ? EnGift.Ready
        : EnGift.Later;

    static string PictureOf(EnGift enGift) => "GUI/Common/ico_gift0" + (enGift switch { EnGift.Taken => 3, EnGift.Ready => 2, _ => 1 });

    void DrawDailyReward()
    {
        var steps = Data.GuildDailyObjectiveRewardList;
        // The gauge is measured against the last step: 5 members done out of 20 for that step give
        // 0.25. The cast keeps the division from dropping the fraction, and an empty list must be
        // caught because it has no last step.
        Get<Slider>("PanelLeft/DailyReward/Slider").Value =
            steps.Count == 0 ? 0 : (float)Guild!.DailyObjectiveCompletionMemberCount / steps[^1].CompletionMemberCount;
        Rows.Fill(Get<Node>("PanelLeft/DailyReward/RewardButtonList"), "ButtonReward", steps, step => step.RewardNo, DrawStep);
    }

    /// <summary>
    /// Steps are taken strictly in order. If the last one received is 1, step 2 is ready once
    /// enough members are done, while step 3 has to wait even if its count is reached too.
    /// </summary>
    void DrawStep(Node button, CsGuildDailyObjectiveReward step)
    {
        UI.SetImage(button.Get("Image"), PictureOf(StateOf(step)));
        GetLabel(button, "Text").Text = $"{step.CompletionMemberCount}";
        // The state is worked out again at the click, so it counts what has changed since the
        // button was drawn.
        Bind(button.Get<Button>(), () =>
            Take(StateOf(step), Manager.SendGuildDailyObjectiveRewardReceive, step.ItemReward1, step.ItemReward2, step.ItemReward3)
        );
    }

    /// <summary>
    /// Only a ready reward is requested. One that is still out of reach opens the window showing
    /// what it contains.
    /// </summary>
    void Take(EnGift enGift, Action take, params CsItemReward?[] rewards)
    {
        if (enGift == EnGift.Ready)
            take();
        else if (enGift == EnGift.Taken)
            Toast("已领取过该奖励。");
        else
            DisplayDailyRewardItem(rewards);
    }

    void DisplayDailyRewardItem(CsItemReward?[] rewards)
    {
        foreach (var (i, reward) in rewards.Index())
        {
            // Node names count from 1 and the index from 0, so the first reward goes to
            // RewardItem1. The place of a missing reward is hidden.
            var item = Get<Node>($"{c_strReward}/ImageBackground/ItemRewardList/RewardItem{i + 1}");
            item.Active = reward != null;
            if (reward == null)
                continue;
            UI.DisplayItem(item.Get("ItemSlot"), reward, EnItemSlotSize.Medium);
            GetLabel(item, "TextName").Text = reward.Item.Name;
        }
        Get<Node>(c_strReward).Active = true;
    }

    // The week

    static EnGift StateOfWeek => WeekGoal is not { } goal ? EnGift.Later
        : Manager.GuildWeeklyObjectiveRewardReceivedDate.Date == Guild!.WeeklyObjectiveDate.Date ? EnGift.Taken
        : Guild.WeeklyObjectiveCompletionMemberCount < goal.CompletionMemberCount ? EnGift.Later : EnGift.Ready;

    void DrawWeeklyReward()
    {
        var goal = WeekGoal;
        // Without a target the button for choosing one appears on Mondays only. The explaining
        // text is there on the other days as well.
        var bMonday = MyHero.CurrentDateTime.DayOfWeek == DayOfWeek.Monday;
        (Get<Node>(c_strWeek + "Slider").Active, Get<Node>(c_strWeek + "ButtonReward").Active) = (goal != null, goal != null);
        (Get<Node>(c_strWeek + "TextTime").Active, Get<Node>(c_strWeek + "ButtonRewardTarget").Active) = (
            goal == null,
            goal == null && bMonday
        );
        Get<Node>(c_strWeek + "ButtonRewardTarget/ImageNotice").Active = Manager.CheckWeeklyObjectiveSettingEnabled();
        if (goal == null)
            return;
        // The weekly reward counts as taken when the date it was last received equals the date of
        // the guild's current target. A new target with another date therefore makes it available
        // again.
        UI.SetImage(Get<Node>(c_strWeek + "ButtonReward/Image"), PictureOf(StateOfWeek));
        GetLabel(c_strWeek + "ButtonReward/Text").Text = $"{goal.CompletionMemberCount}";
        Get<Slider>(c_strWeek + "Slider").Value = (float)Guild!.WeeklyObjectiveCompletionMemberCount / goal.CompletionMemberCount;
    }

    void OnClickWeeklyReward()
    {
        // Without a target there is nothing to take, so the click is ignored.
        if (WeekGoal is { } goal)
            Take(StateOfWeek, Manager.SendGuildWeeklyObjectiveRewardReceive, goal.ItemReward1, goal.ItemReward2, goal.ItemReward3);
    }

    void OnClickRewardTargetPopupOpen()
    {
        // Every member sees the button on a Monday, but only a grade with the right to set the
        // target gets the window. Others get a message.
        if (Manager.MyGuildMemberGrade is { WeeklyObjectiveSettingEnabled: true })
            Get<Node>(c_strTarget).Active = true;
        else
            Toast("A58_TXT_02021");
    }

    void DrawTarget(Node item, CsGuildWeeklyObjective goal)
    {
        GetLabel(item, "TextName").Text = goal.Name;
        GetLabel(item, "TextNumber").Text = goal.Description;
        foreach (var (i, reward) in new[] { goal.ItemReward1, goal.ItemReward2, goal.ItemReward3 }.Index())
            if (reward != null)
                UI.DisplayItem(item.Get($"ItemSlot{i + 1}"), reward, EnItemSlotSize.Medium);
        var button = item.Get<Button>("ButtonSelect");
        GetLabel(button.Node, "Text").Text = Text("A60_BTN_00006");
        Bind(button, () =>
        {
            // Choosing only asks and sends. The window stays open until
            // OnEventGuildWeeklyObjectiveSetEvent closes it, so declining leads back to the
            // targets.
            Hub.OnEventConfirm(
                Text("A60_TXT_00010"),
                Text("PUBLIC_BTN_YES"),
                () => Manager.SendGuildWeeklyObjectiveSet(goal.ObjectiveId),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
            CsPanelModal.AskOnlyWhile(Manager.CheckWeeklyObjectiveSettingEnabled); // another officer may be faster
        });
    }

    /// <summary>An officer has set the target, not necessarily this player.</summary>
    void OnEventGuildWeeklyObjectiveSetEvent() => Get<Node>(c_strTarget).Active = false;
}
