/*
 * Shows the guild's daily objective and weekly target on the left and a row for each guild
 * activity on the right. Draw rebuilds both sides from CsGuildManager and the game data whenever
 * something they depend on changes. ProgressOf turns the different kinds of activity into one
 * form, done out of most, from which DrawContent chooses between a button and a closing text. The
 * button leads through OnClickGuildEvent, which sends the hero on his way and closes the popups if
 * he may leave.
 */
namespace Mrvn;

/// <summary>The guild's targets for today and this week with their rewards, and all guild activities.</summary>
public partial class CsPopupGuildEvent : CsPopupSub
{
    Template m_goGuildEventItem;
    Template m_goGuildCompletedMember;

    static CsGuildManager Manager => CsGuildManager.Instance;
    /// <summary>
    /// Null without a guild. Draw returns early in that case, which is what lets the drawing
    /// methods use Guild without testing it.
    /// </summary>
    static CsGuild? Guild => Manager.Guild;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("PanelLeft/DailyMission/Text").Text = Text("A60_TXT_00001");
        GetLabel("PanelLeft/DailyReward/Text").Text = Text("A60_TXT_00002");
        GetLabel("PanelLeft/WeeklyReward/Text").Text = Text("A60_TXT_00003");
        Bind("PanelLeft/DailyMission/ButtonNotice", "A60_BTN_00001", OnClickGuildNotice);
        // This only requests the list. The window opens when the answer reaches
        // OnEventGuildDailyObjectiveCompletionMemberList.
        Bind("PanelLeft/DailyMission/ButtonProgress", "A60_BTN_00002", Manager.SendGuildDailyObjectiveCompletionMemberList);
        InitializeWindows();
    }

    /// <summary>
    /// Appointments and a change of master are included because the member's grade decides whether
    /// the supply button is usable. The date matters because a weekly target is chosen on Mondays.
    /// </summary>
    [Hears(
        "EventGuildDailyObjectiveSet",
        "EventGuildDailyObjectiveCompletionMemberCountUpdated",
        "EventGuildDailyObjectiveRewardReceive",
        "EventGuildWeeklyObjectiveSetEvent",
        "EventGuildWeeklyObjectiveRewardReceive",
        "EventGuildWeeklyObjectiveCompletionMemberCountUpdated",
        "EventGuildMissionComplete",
        "EventGuildSupplySupportQuestStarted",
        "EventGuildSupplySupportQuestFail",
        "EventGuildSupplySupportQuestCompleted",
        "EventGuildAppointed",
        "EventGuildMasterTransferred",
        "EventTodayTaskUpdated",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        if (Guild == null)
            return;
        // Comes before the rows, which read their progress from the today tasks.
        Data.TodayTaskList.ForEach(task => task.Init());
        GetLabel("PanelLeft/DailyMission/TextMission").Text = Data.GetGuildContent(Guild.DailyObjectiveContentId)?.Name ?? "";
        DrawDailyReward();
        DrawWeeklyReward();
        Rows.Fill(Get<Node>("PanelRight/Scroll View/Viewport/Content"), m_goGuildEventItem, Data.GuildContentList, DrawContent);
    }

    void OnClickGuildNotice()
    {
        // Despite its name the value is compared with the clock, so it is the moment the wait
        // ends. With 500 stored, a click at 480 gets the message and one at 501 sends the notice.
        if (Manager.GuildDailyObjectiveNoticeRemainingCoolTime < Time.Real)
            Manager.SendGuildDailyObjectiveNotice();
        else
            Toast("A58_TXT_02022");
    }

    /// <summary>
    /// Takes the key of a text, not the text itself, and shows it as an error unless told
    /// otherwise.
    /// </summary>
    static void Toast(string strKey, EnToastType enType = EnToastType.Error) => Hub.OnEventToastMessage(enType, Text(strKey));

    // Guild activities

    void DrawContent(Node row, CsGuildContent content)
    {
        UI.SetImage(row.Get("Image"), "GUI/PopupGuild/guildtask_" + content.GuildContentId);
        GetLabel(row, "TextEventName").Text = content.Name;
        GetLabel(row, "TextDescription").Text = content.RewardText;
        var (nDone, nMost, bFailed) = ProgressOf(content);
        GetLabel(row, "TextProgressCount").Text = Text("A50_TXT_01001", nDone, nMost);
        // Button and closing text exclude each other. An activity whose maximum is 0 counts as
        // over, since 0 of 0 is reached.
        var (bOver, button, complete) = (nDone >= nMost, row.Get<Button>("ButtonMove"), GetLabel(row, "TextComplete"));
        (button.Node.Active, complete.Node.Active) = (!bOver, bOver);
        (complete.Text, complete.Color) = bFailed ? (Text("A60_TXT_00012"), UI.ColorRed) : (Text("A60_TXT_00011"), UI.ColorGreen);
        GetLabel(button.Node, "Text").Text = Text("A60_BTN_00003");
        // Only the supply run asks for a right of the member's grade. The other activities are
        // open to everybody.
        UI.DisplayButtonInteractable(
            button,
            (EnGuildContentType)content.GuildContentId != EnGuildContentType.GuildSupply
                || Manager.MyGuildMemberGrade is { GuildSupplySupportQuestEnabled: true }
        );
        Bind(button, () => OnClickGuildEvent(content));
    }

    /// <summary>
    /// The third value marks a failure. It is returned together with a full count, so that the row
    /// counts as over and shows the red text instead of the button.
    /// </summary>
    static (int Done, int Most, bool Failed) ProgressOf(CsGuildContent content)
    {
        // Donating is a plain yes or no, so it is counted as 0 or 1 of 1 without looking at a
        // today task.
        if ((EnGuildContentType)content.GuildContentId == EnGuildContentType.GuildHuntingDonate)
            return (Manager.HasDonatedTrophy ? 1 : 0, 1, false);
        var (nDone, nMost) = (
            MyHero.GetHeroTodayTask(content.TaskId)?.ProgressCount ?? 0,
            Data.GetTodayTask(content.TaskId)?.MaxCount ?? 0
        );
        if ((EnGuildContentType)content.GuildContentId == EnGuildContentType.GuildHunting)
        {
            // Quests started today minus the one still running are those that are over: 3 started
            // with one running give 2. The larger of this and the task's own count is used, so a
            // quest that ended without adding to the task still uses up a try.
            var nOver = Manager.DailyGuildHuntingQuestStartCount - (Manager.GuildHuntingQuestObjective == null ? 0 : 1);
            return (Math.Max(nDone, nOver), CsGuildManager.GuildHuntingQuest?.LimitCount ?? 0, false);
        }
        // The guild's supply run has already been used today, by another member.
        return
            (EnGuildContentType)content.GuildContentId == EnGuildContentType.GuildSupply
            && nDone == 0
            && Manager.GuildSupplySupportState == EnGuildSupplySupportState.None
            && Guild?.DailyGuildSupplySupportQuestStartCount > 0
            ? (nMost, nMost, true) : (nDone, nMost, false);
    }

    /// <summary>Activities out in the world have to be started there, those of the guild island on the island.</summary>
    void OnClickGuildEvent(CsGuildContent content)
    {
        var enContent = (EnGuildContentType)content.GuildContentId;
        // None means that the activity doesn't belong to the guild island. The other values can be
        // compared directly with what the hero is doing on his own.
        var enOnIsland = enContent switch
        {
            EnGuildContentType.GuildAltar => EnGuildPlayState.Altar,
            EnGuildContentType.GuildFoodWarehouse => EnGuildPlayState.FoodWareHouse,
            EnGuildContentType.GuildFarmQuest => EnGuildPlayState.FarmQuest,
            _ => EnGuildPlayState.None,
        };
        var bOfIsland = enOnIsland != EnGuildPlayState.None;
        var enTask = enContent == EnGuildContentType.GuildHunting ? EnTodayTaskType.GuildHunting : (EnTodayTaskType)content.TaskId;
        if (bOfIsland && Manager.GuildPlayAutoState == enOnIsland)
            return; // the hero is already on his way
        // On the island, activities elsewhere are refused with a message. Away from it, an island
        // activity still goes to GoTo.Go, but the popups stay open whatever that returns.
        if (CsGuildManager.IsOnIsland && !bOfIsland)
            Toast("A60_TXT_03001", EnToastType.Normal);
        else if (enContent == EnGuildContentType.GuildHuntingDonate)
            GoToLodge();
        else if (GoTo.Go(enTask) && (CsGuildManager.IsOnIsland || !bOfIsland))
            Hub.OnEventCloseAllPopup();
    }

    static void GoToLodge()
    {
        if (!GoTo.CanSetOff())
            return;
        // Without a quest the id falls back to 0. If no NPC is found, the hero isn't sent anywhere
        // and only the popups close.
        if (Data.GetNpcInfo(CsGuildManager.GuildHuntingQuest?.QuestNpcId ?? 0) is { } npc)
        {
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(MyHero.Nation!.NationId, npc);
            // Can only be asked after the move has been ordered. If the hero hasn't set out, the
            // popups stay open.
            if (!GoTo.HasSetOut(EnAutoStateType.Move))
                return;
        }
        Hub.OnEventCloseAllPopup();
    }
}
