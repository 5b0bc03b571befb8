/*
 * Lists the tasks that can be delegated and takes each through its cycle: start for a token, wait
 * or pay gold, then collect the reward. DrawTask derives a row's state from the hero's
 * consignment, and the click handlers look it up again before they send a request. The events on
 * Draw rebuild the rows, and so does EverySecond, which keeps time and price running down. The
 * maze takes a detour through a question and, if wanted, a window of experience scrolls, whose
 * choice goes along with the start request.
 */
namespace Mrvn;

/// <summary>
/// Delegates daily tasks to others, for players with a high enough VIP level. This costs a token and takes some time, or gold to finish at
/// once.
/// </summary>
public class CsPopupTaskConsignment : Popup
{
    /// <summary>
    /// Gold that PriceOf takes off for each whole interval that has passed. With a full price of
    /// 100,000, a duration of 3,600 seconds, an interval of 600 and 1,500 seconds left, 2,100 / 600
    /// gives 3, so 15,000 comes off and 85,000 remains. An interval of 0 is treated as 1 to avoid
    /// dividing by zero, and the price stops at 0.
    /// </summary>
    const int c_nReduceGold = 5000;

    Template m_goTaskConsignmentItem;
    /// <summary>
    /// The scroll window inside this popup, hidden until the hero chooses to use a scroll in the
    /// maze.
    /// </summary>
    Node m_trPopupUseExpItem;

    /// <summary>
    /// The first task's item represents the token in the header, while rows use their own
    /// RequiredItem. Indexing needs a list that isn't empty, which is part of IsAllowed, so test
    /// that before opening the popup.
    /// </summary>
    static CsItem Token => Data.TaskConsignmentList[0].RequiredItem;

    /// <summary>Whether the hero may delegate tasks.</summary>
    public static bool IsAllowed =>
        MyHero.VipLevel.VipLevel >= CsGameConfig.Instance.TaskConsignmentRequiredVipLevel && Data.TaskConsignmentList.Count > 0;

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A109_TXT_00001");
        UI.SetImage(Get<Node>("ImageBackground/ImageConsignment/Image"), "GUI/Items/" + Token.Image);
        m_trPopupUseExpItem = Get<Node>("PopupUseExpScroll");
        m_trPopupUseExpItem.Active = false;
        EscapeKey.Closes(m_trPopupUseExpItem, OnClickPopupClose);
    }

    [Hears(
        "EventTaskConsignmentStart",
        "EventTaskConsignmentComplete",
        "EventTaskConsignmentImmediatelyComplete",
        "EventBagChanged",
        "EventMyHeroLevelUp",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        GetLabel("ImageBackground/ImageGold/Text").Text = MyHero.Gold.ToString("#,##0");
        GetLabel("ImageBackground/ImageConsignment/Text").Text = MyHero.GetItemCount(Token.ItemId).ToString("#,##0");
        Rows.Fill(
            Get<Node>("ImageBackground/Scroll View/Viewport/Content"),
            m_goTaskConsignmentItem,
            Data.TaskConsignmentList.Where(IsKnown),
            DrawTask
        );
    }

    protected override void EverySecond() => Redraw();

    /// <summary>The maze can only be delegated once the hero's level allows him to enter it.</summary>
    static bool IsKnown(CsTaskConsignment task) =>
        task.ConsignmentId != CsTaskConsignment.Maze
        || MyHero.Level >= Data.UndergroundMaze?.RequiredHeroLevel
        || MyHero.GetHeroTaskConsignment(CsTaskConsignment.Maze) != null || IsDone(task);

    /// <summary>
    /// A start on record is enough, whether or not the work has finished. DrawTask therefore looks
    /// at the consignment first.
    /// </summary>
    static bool IsDone(CsTaskConsignment task) => MyHero.GetHeroTaskConsignmentStartCount(task.ConsignmentId) != null;

    /// <summary>
    /// RemainingTime is a moment on the Time.Real clock, not a duration. The difference is the
    /// seconds left, and 0 means that the reward is ready.
    /// </summary>
    static float Left(CsHeroTaskConsignment sent) => Math.Max(0, sent.RemainingTime - Time.Real);

    /// <summary>Finishing early gets cheaper with time, except in the maze with an experience scroll.</summary>
    static long PriceOf(CsTaskConsignment task, CsHeroTaskConsignment sent) =>
        sent.ConsignmentId == CsTaskConsignment.Maze && sent.UsedExpItemId != 0
            ? task.ImmediateCompletionRequiredGold
        : Math.Max(
            0,
            task.ImmediateCompletionRequiredGold
                - (long)c_nReduceGold
                    * (
                        (task.CompletionRequiredTime - (int)Left(sent))
                        / Math.Max(1, task.ImmediateCompletionRequiredGoldReduceInterval)
                    )
        );

    /// <summary>
    /// Hours come from TotalHours, so 90,000 seconds read 25:00:00 and don't lose a day. The "is
    /// var" pattern matches any value and just gives it a name; the empty string is there to
    /// complete the expression.
    /// </summary>
    static string Clock(string strKey, double dSeconds) =>
        TimeSpan.FromSeconds(dSeconds) is var time
            ? Text(strKey, ((int)time.TotalHours).ToString("00"), time.Minutes.ToString("00"), time.Seconds.ToString("00"))
            : "";

    void DrawTask(Node row, CsTaskConsignment task)
    {
        var (sent, info) = (MyHero.GetHeroTaskConsignment(task.ConsignmentId), row.Get("TaskConsignmentInfo"));
        // A row is in one of three cases: no consignment, with both flags false; running; or ready
        // to collect.
        var (bRuns, bReady, flLeft) = (sent != null && Left(sent) > 0, sent != null && Left(sent) <= 0, sent == null ? 0 : Left(sent));
        // A guild task without a guild gets the button to apply for one. WhyNot is then skipped,
        // so no reason appears beside it.
        var bGuild =
            sent == null
            && !IsDone(task)
            && task.ConsignmentId is CsTaskConsignment.GuildHunting or CsTaskConsignment.GuildMission
            && CsGuildManager.Instance.Guild == null;
        var strState = sent != null || bGuild ? null : WhyNot(task);
        UI.SetImage(row.Get("Image"), $"GUI/Common/todaytask_{task.TodayTask.TaskId}");
        GetLabel(info, "TextName").Text = task.TodayTask.Name;
        var strProgress = sent == null ? Progress(task) : null;
        info.Get("TextProgressCount").Active = strProgress != null;
        GetLabel(info, "TextProgressCount").Text = strProgress ?? "";
        DrawImmediateInfo(info.Get("TaskConsignImmediateInfo"), task, sent);

        var slider = info.Get<Slider>("Slider");
        slider.Max = task.CompletionRequiredTime;
        slider.Value = sent == null ? 0 : task.CompletionRequiredTime - flLeft;
        // Without a consignment flLeft is 0, so a done task reads zero, while one that can still
        // be started shows its full duration.
        GetLabel(slider.Node, "Text").Text = Clock("INPUT_TIME_2", sent != null || IsDone(task) ? flLeft : task.CompletionRequiredTime);

        row.Get("TextState").Active = strState != null;
        (GetLabel(row, "TextState").Text, GetLabel(row, "TextState").Color) = (strState ?? "", IsDone(task) ? UI.ColorGreen : UI.ColorRed);
        row.Get("ButtonGuildApply").Active = bGuild;
        GetLabel(row, "ButtonGuildApply/Text").Text = Text("A50_BTN_00002");
        Bind(row.Get<Button>("ButtonGuildApply"), OnClickGuildApply);
        row.Get("ButtonReward").Active = bReady;
        GetLabel(row, "ButtonReward/Text").Text = Text("A109_TXT_00003");
        Bind(row.Get<Button>("ButtonReward"), () => OnClickReward(task.ConsignmentId));
        // While the task runs, this button finishes it for gold. With no consignment it starts
        // one, unless a guild is missing or there is a reason against it. Once the reward is ready
        // it gives way to ButtonReward.
        row.Get("ButtonTaskConsignment").Active = bRuns || sent == null && !bGuild && strState == null;
        DrawPrice(row.Get("ButtonTaskConsignment"), task, sent);
        var button = row.Get<Button>("ButtonTaskConsignment");
        button.Meaning = button.Careful = sent != null; // a second click must not spend gold
        // The same handler starts and finishes. The 0 stands for no scroll, the value PriceOf
        // tests UsedExpItemId against.
        Bind(button, () => OnClickTaskConsignment(task.ConsignmentId, 0));
    }

    /// <summary>What it would take to finish the task now. Whole hours aren't shown here.</summary>
    void DrawImmediateInfo(Node info, CsTaskConsignment task, CsHeroTaskConsignment? sent)
    {
        info.Active = sent != null;
        if (sent == null)
            return;
        var bRuns = Left(sent) > 0;
        // Counts the minute that has begun: 125 seconds left show as 3, the last 59 as 1.
        GetLabel(info, "Text").Text = bRuns ? $"{TimeSpan.FromSeconds(Left(sent)).Minutes + 1}" : "0";
        GetLabel(info, "ImageGold/TextValue").Text = bRuns ? PriceOf(task, sent).ToString("#,##0") : "0";
    }

    void DrawPrice(Node button, CsTaskConsignment task, CsHeroTaskConsignment? sent)
    {
        // With a consignment the button offers completion for gold, otherwise a start for tokens.
        UI.SetImage(button.Get("Image"), sent != null ? "GUI/Common/ico_goods03" : "GUI/Items/" + task.RequiredItem.Image);
        GetLabel(button, "TextValue").Text = (sent != null ? PriceOf(task, sent) : task.RequiredItemCount).ToString("#,##0");
        GetLabel(button, "Text").Text = Text(sent != null ? "A109_TXT_00005" : "A109_TXT_00004");
    }

    /// <summary>
    /// The first reason that applies wins, and null means that the task may be delegated. Without
    /// maze data the comparison with 0 is false, so it gives no reason.
    /// </summary>
    static string? WhyNot(CsTaskConsignment task) => IsDone(task) ? Text("A109_TXT_00005")
        : IsBegun(task) ? Text("A109_TXT_00014")
        : task.ConsignmentId == CsTaskConsignment.Maze && Data.UndergroundMaze?.UndergroundMazeDailyPlayTime > 0 ? Text("A109_TXT_00002")
        : null;

    /// <summary>Guild tasks that the hero has started himself can't be delegated.</summary>
    static bool IsBegun(CsTaskConsignment task) => task.ConsignmentId switch
    {
        CsTaskConsignment.GuildHunting => CsGuildManager.Instance.DailyGuildHuntingQuestStartCount != 0,
        CsTaskConsignment.GuildMission => CsGuildManager.Instance.GuildMissionState != EnGuildMissionState.None,
        _ => false,
    };

    static string? Progress(CsTaskConsignment task)
    {
        // UndergroundMaze can't be null where it is read. DrawTask asks for progress when there is
        // no consignment, and a maze that isn't done either is listed by IsKnown through the level
        // test alone, which fails without maze data.
        if (task.ConsignmentId == CsTaskConsignment.Maze)
            return Clock(
                "A50_TXT_01008",
                IsDone(task) ? 0 : Math.Max(0, Data.UndergroundMaze!.LimitTime - Data.UndergroundMaze.UndergroundMazeDailyPlayTime)
            );
        if (task.ConsignmentId is not (CsTaskConsignment.GuildHunting or CsTaskConsignment.GuildMission))
            return null;
        // For guild tasks a done one shows the full count, and a missing record of today's
        // progress counts as 0.
        task.TodayTask.Init();
        return Text(
            "A109_TXT_00006",
            IsDone(task) ? task.TodayTask.MaxCount : MyHero.GetHeroTodayTask(task.TodayTask.TaskId)?.ProgressCount ?? 0,
            task.TodayTask.MaxCount
        );
    }

    // Delegating, finishing early and claiming rewards

    void OnClickTaskConsignment(int nTaskConsignmentId, int nUseExpItemId)
    {
        if (Data.GetTaskConsignment(nTaskConsignmentId) is not { } task)
            return;
        // The consignment is looked up at the click, and its presence decides between finishing
        // and starting. The price is also worked out afresh, so it may be lower than the one last
        // drawn.
        if (MyHero.GetHeroTaskConsignment(nTaskConsignmentId) is { } sent)
        {
            if (MyHero.Gold < PriceOf(task, sent))
                Say("A109_TXT_00012");
            else if (!AvailableReward(sent))
                Say("A109_TXT_00013");
            else
                CsCommandEventManager.Instance.SendTaskConsignmentImmediatelyComplete(sent.InstanceId);
        }
        else if (MyHero.GetItemCount(task.RequiredItem.ItemId) < task.RequiredItemCount)
            Say("PUBLIC_PREPARING");
        else if (nTaskConsignmentId != CsTaskConsignment.Maze)
            CsCommandEventManager.Instance.SendTaskConsignmentStart(nTaskConsignmentId, nUseExpItemId);
        else
        {
            // Reached after the token check. "Yes" opens the scroll window, which sends its own
            // start request; "No" isn't a cancel but starts the maze with the id passed in, which
            // is 0 from the row's button.
            Hub.OnEventConfirm(Text("A109_TXT_00007"), Text("PUBLIC_BTN_YES"), OpenPopupUseExpScroll,
                Text("PUBLIC_BTN_NO"),
                () => CsCommandEventManager.Instance.SendTaskConsignmentStart(CsTaskConsignment.Maze, nUseExpItemId),
                true
            );
            // Since "No" would start the task and use the token, Escape must not count as that
            // answer. The call follows the one that opens the question.
            CsPanelModal.EscapeOnlyCloses();
        }
    }

    static void Say(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    /// <summary>Whether the bag has room for all possible rewards.</summary>
    static bool AvailableReward(CsHeroTaskConsignment sent) => Data.GetTaskConsignment(sent.ConsignmentId) is { } task
        && MyHero.InventorySlotList.Count
            + task.TaskConsignmentAvailableRewardList.Count(reward => MyHero.GetRemainingItemCount(reward.Item.ItemId, false) < 1)
            <= MyHero.InventorySlotCount;

    void OnClickReward(int nTaskConsignmentId)
    {
        if (MyHero.GetHeroTaskConsignment(nTaskConsignmentId) is not { } sent)
            return;
        // A possible reward needs a new slot when GetRemainingItemCount gives less than 1 for it.
        // With 50 slots, 47 in use and 3 such rewards pass; 48 in use don't.
        if (AvailableReward(sent))
            CsCommandEventManager.Instance.SendTaskConsignmentComplete(sent.InstanceId);
        else
            Say("A109_TXT_00013");
    }

    void OnClickGuildApply() => Hub.OnEventPopupOpen(EnMainMenu.Guild, EnSubMenu.GuildMember, null);

    // Experience scrolls

    void OpenPopupUseExpScroll()
    {
        if (this == null)
            return; // the page was closed while the question was open
        // Filled at each opening, because Draw doesn't touch this window and the scroll counts may
        // have changed since.
        InitializePopupUseExpScroll(m_trPopupUseExpItem.Get("ButtonClose"));
        m_trPopupUseExpItem.Active = true;
    }

    void InitializePopupUseExpScroll(Node window)
    {
        // The node passed in is both the closing button and the parent of the window's texts and
        // slots.
        Bind(window.Get<Button>(), OnClickPopupClose);
        GetLabel(window, "TextPopupName").Text = Text("A109_TXT_00008");
        GetLabel(window, "TextDescription").Text = Text("A109_TXT_00009");
        GetLabel(window, "TextClose").Text = Text("A109_TXT_00011");
        var candles = Data.ItemList.FindAll(item => item.EnItemType == EnItemType.ExpScroll);
        // Runs over the slots found in the layout until a number is missing. The assignment inside
        // the condition is intended: it hides slots without a scroll and keeps the index within
        // the list. With 4 slots and 3 scrolls the last slot is hidden; scrolls beyond the slots
        // aren't shown.
        for (var i = 0; window.Get("ImageExpItemList").Find($"ImageExpItemSlot{i}") is { } slot; i++)
            if (slot.Active = i < candles.Count)
                DrawCandle(slot, candles[i]);
    }

    /// <summary>
    /// A scroll the hero doesn't own is still listed, with its name in red and its button disabled.
    /// </summary>
    void DrawCandle(Node slot, CsItem candle)
    {
        var nCount = MyHero.GetItemCount(candle.ItemId);
        UI.DisplayItem(slot.Get("ItemSlot"), candle, false, nCount);
        (GetLabel(slot, "Text").Text, GetLabel(slot, "Text").Color) = (candle.Name, nCount > 0 ? UI.ColorWhite : UI.ColorRed);
        GetLabel(slot, "Button/Text").Text = Text("A109_TXT_00010");
        slot.Get<Button>("Button").Interactable = nCount > 0;
        Bind(slot.Get<Button>("Button"), () => OnClickExpScrollUse(candle.ItemId));
    }

    void OnClickExpScrollUse(int nItemId)
    {
        // The window closes when the call returns true; otherwise it stays open for another try.
        if (CsCommandEventManager.Instance.SendTaskConsignmentStart(CsTaskConsignment.Maze, nItemId))
            OnClickPopupClose();
    }

    /// <summary>
    /// Hides the scroll window and leaves the popup itself open.
    /// </summary>
    void OnClickPopupClose() => m_trPopupUseExpItem.Active = false;
}
