/*
 * Lists the hero's daily quests and lets him accept, finish early, collect or replace them. Each
 * row's button depends on two flags, accepted and completed, and the click handler reads these
 * again from the manager before it sends anything. Do is the common gate: it sends the request if
 * a condition holds and otherwise shows a toast with the reason. The search for a best-grade quest
 * is a flag that EverySecond acts on, one refresh per tick, until such a quest appears, the means
 * run out, a quest is accepted or the page is hidden.
 */
namespace Mrvn;

/// <summary>The daily quest board. Quests are accepted, finished early for gold, and rewarded here.</summary>
public class CsPopupDailyQuest : CsPopupSub
{
    static readonly Color s_colorRunning = Color.Of(35, 216, 128);
    static readonly Color s_colorInk = Color.Of(35, 24, 10);

    /// <summary>Keep replacing quests until one of the best grade appears.</summary>
    bool m_bRefreshMaxGrade;

    static CsDailyQuestManager Manager => CsDailyQuestManager.Instance;
    /// <summary>
    /// Taken as present wherever it is used, so this page needs the daily quest data to be loaded.
    /// </summary>
    static CsDailyQuest Rule => Data.DailyQuest!;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        Bind("ImageTopBackground/ButtonSearch", "A101_BTN_00001", () => Hub.OnEventPopupOpen(EnMainMenu.Vip, EnSubMenu.VipInfo, null));
        Bind("ButtonRefreshMaxGrade", "A101_BTN_00002", OnClickRefreshMaxGrade);
        Bind(Get<Button>("ButtonRefresh"), OnClickRefresh);
    }

    [Hears(
        "EventDateChanged",
        "EventDailyQuestRefresh",
        "EventDailyQuestComplete",
        "EventDailyQuestMissionImmediatlyComplete",
        "EventDailyQuestAbandon",
        "EventHeroDailyQuestCreated",
        "EventHeroDailyQuestProgressCountUpdated", "EventBagChanged")]
    protected override void Draw()
    {
        CsVipInfo.DrawRoad(Get<Node>("ImageTopBackground/VipInfo"));
        Get<Node>("ImageTopBackground/ButtonSearch").Active = MenuButtons.IsOffered(EnMainMenu.Vip, EnSubMenu.VipInfo);
        Rows.Fill(Get<Node>("QuestList"), Manager.HeroDailyQuestList, DrawQuest);
        // Shows what is left against the whole: a play count of 10 with 3 accepted gives 7 and 10.
        GetLabel("TextDailyQuestAcceptCount").Text = Text(
            "A101_TXT_01001",
            Rule.PlayCount - Manager.DailyQuestAcceptionCount,
            Rule.PlayCount
        );
        DrawRefresh(Get<Button>("ButtonRefresh"));
        UI.DisplayButtonInteractable(Get<Button>("ButtonRefreshMaxGrade"), Manager.IsRefreshable);
    }

    protected override void EverySecond()
    {
        // The search takes its step before the redraw. The redraw itself is needed each second for
        // the minutes left and the falling price.
        if (m_bRefreshMaxGrade)
            RefreshMaxGrade();
        Redraw();
    }

    void DrawRefresh(Button button)
    {
        // The free and the paid frame lie on the same button, and the number of free refreshes
        // left decides which one shows.
        var nFree = Manager.FreeRefreshLeft;
        button.Get<Node>("RefreshFreeFrame").Active = nFree > 0;
        button.Get<Node>("RefreshChargeFrame").Active = nFree == 0;
        GetLabel(button.Node, "RefreshFreeFrame/Text").Text = Text("A101_BTN_00003", nFree, Rule.FreeRefreshCount);
        GetLabel(button.Node, "RefreshChargeFrame/TextValue").Text = Rule.RefreshRequiredGold.ToString("#,##0");
        GetLabel(button.Node, "RefreshChargeFrame/Text").Text = Text("A101_BTN_00004");
        // A quick player must not pay for a draw that was meant to be free, or pass over quests.
        button.Careful = nFree == 0;
        // The pair changes when the free refreshes run out or when another quest becomes the first
        // one not accepted. Both refresh buttons share it, since both replace the same quests.
        Get<Button>("ButtonRefreshMaxGrade").Meaning = button.Meaning =
            (nFree > 0, Manager.HeroDailyQuestList.Find(quest => !quest.IsAccepted)?.Id);
        button.Interactable = Manager.IsRefreshable;
    }

    // One quest

    void DrawQuest(Node row, CsHeroDailyQuest quest)
    {
        if (quest.DailyQuestMission is not { } mission)
        {
            row.Active = false; // the server hasn't provided a quest for this place yet
            return;
        }
        // The grade supplies the frame, both rewards, the time and the price, so the rest of the
        // row is drawn from it.
        var grade = mission.DailyQuestGrade;
        UI.SetImage(row.Get("ImageRank"), $"GUI/Common/frm_achievement_rank0{grade.Grade}");
        GetLabel(row, "TextTitle").Text = mission.Title;
        // The finished text needs both flags; in any other state the row shows what the quest asks
        // for.
        GetLabel(row, "ImageTarget/Text").Text = quest is { IsAccepted: true, Completed: true }
            ? Text("A101_TXT_00001")
            : CsQuestKindDaily.TargetOf(quest);
        GetLabel(row, "TextReward").Text = Text("A101_BTN_00005");
        DrawGift(row.Get("RewardList/ItemSlot01"), grade.AvailableItemReward1);
        DrawGift(row.Get("RewardList/ItemSlot02"), grade.AvailableItemReward2);
        DrawTime(row, quest, grade);
        DrawButton(row.Get<Button>("Button"), quest);
    }

    /// <summary>
    /// A grade may have fewer than two rewards, and the slot without one is hidden.
    /// </summary>
    static void DrawGift(Node slot, CsItemReward? reward)
    {
        slot.Active = reward != null;
        if (reward != null)
            UI.DisplayItem(slot, reward);
    }

    static void DrawTime(Node row, CsHeroDailyQuest quest, CsDailyQuestGrade grade)
    {
        // Hidden only for a quest that is both accepted and completed, as there is nothing left to
        // wait for.
        row.Get("ImageTimerback").Active = !quest.IsAccepted || !quest.Completed;
        var time = GetLabel(row, "ImageTimerback/Text");
        // An accepted quest shows the minutes left, while one still on offer shows the whole time
        // it would take.
        time.Text = quest.IsAccepted
            ? Text("A101_TXT_00003", StartedMinutesOf(quest))
            : Text("A101_TXT_00002", grade.AutoCompletionRequiredTime);
        time.Color = quest.IsAccepted ? s_colorRunning : UI.ColorWhite;
    }

    void DrawButton(Button button, CsHeroDailyQuest quest)
    {
        var bRunning = quest is { IsAccepted: true, Completed: false };
        // Three states share this button: image 3 to accept, 1 while running, 2 to collect the
        // reward.
        UI.SetImage(button.Node, $"GUI/Common/btn_0{(!quest.IsAccepted ? 3 : bRunning ? 1 : 2)}");
        button.Get<Node>("Text").Active = !bRunning;
        var caption = GetLabel(button.Node, "Text");
        (caption.Text, caption.Color) = quest.IsAccepted ? (Text("A101_BTN_00008"), s_colorInk) : (Text("A101_BTN_00006"), UI.ColorWhite);
        // While the quest runs, this frame with the gold price takes the place of the plain
        // caption.
        button.Get<Node>("ImmediateCompleteFrame").Active = bRunning;
        GetLabel(button.Node, "ImmediateCompleteFrame/Text").Text = Text("A101_BTN_00007");
        // The price is the share of the time left. For 6000 gold over 30 minutes with 3 started
        // minutes left, it is 6000 * 3 / 30 = 600, rounded down. The product is computed as long,
        // so a large gold value can't overflow, and a required time of 0 is divided as 1.
        GetLabel(button.Node, "ImmediateCompleteFrame/TextValue").Text = PriceOf(quest, StartedMinutesOf(quest)).ToString("#,##0");
        button.Meaning = button.Careful = bRunning; // a second click on "Accept" must not spend gold
        // Only the id is kept, so that the click works on the quest's state at that moment and not
        // on the one drawn.
        Bind(button, () => OnClickDailyQuest(quest.Id));
    }

    /// <summary>
    /// The stored value is a point on the Time.Real clock, so the difference is the seconds left.
    /// The cast drops the fraction: 150 seconds give 2 here and 3 in StartedMinutesOf. A 30-minute
    /// quest just accepted would come to 31 there and is held at 30.
    /// </summary>
    static int MinutesOf(CsHeroDailyQuest quest) => (int)((quest.AutoCompletionRemainingTime - Time.Real) / 60);

    /// <summary>The minute that has begun counts in full, but a quest just accepted has no more than its whole time.</summary>
    static int StartedMinutesOf(CsHeroDailyQuest quest) =>
        Math.Min(MinutesOf(quest) + 1, quest.DailyQuestMission!.DailyQuestGrade.AutoCompletionRequiredTime);

    /// <summary>The price of finishing now, which falls with the time left.</summary>
    static long PriceOf(CsHeroDailyQuest quest, int nMinutes) =>
        quest.DailyQuestMission!.DailyQuestGrade is var grade
            ? (long)grade.ImmediateCompletionRequiredGold * nMinutes / Math.Max(1, grade.AutoCompletionRequiredTime)
            : 0;

    static void OnClickDailyQuest(Guid guidQuestId)
    {
        // The quest may have been replaced since its row was drawn; the click then does nothing.
        if (Manager.GetHeroDailyQuest(guidQuestId) is not { } quest)
            return;
        // From here the steps follow the quest's life: accept, then collect if completed,
        // otherwise finish early for gold. Collecting also needs room in the bag if there is an
        // item reward.
        if (!quest.IsAccepted)
            Do(Manager.IsAcceptable, () => Manager.SendDailyQuestAccept(guidQuestId), "A101_TXT_03002");
        else if (quest.Completed)
            Do(
                quest.DailyQuestMission!.DailyQuestGrade.ItemReward is not { } reward || MyHero.CheckAddItemAvailable([reward]),
                () => Manager.SendDailyQuestComplete(guidQuestId),
                "A12_TXT_02008",
                EnToastType.Error
            );
        else
            Do(
                MyHero.Gold >= PriceOf(quest, MinutesOf(quest)),
                () => Manager.SendDailyQuestMissionImmediatlyComplete(guidQuestId),
                "A101_TXT_03001"
            );
    }

    /// <summary>
    /// Sends or explains, never both. The text key is used only in the second case.
    /// </summary>
    static void Do(bool bPossible, Action send, string strWhyNot, EnToastType enType = EnToastType.Normal)
    {
        if (bPossible)
            send();
        else
            Hub.OnEventToastMessage(enType, Text(strWhyNot));
    }

    // Replacing quests

    static bool IsMaxGradeOffered =>
        Manager.HeroDailyQuestList.Exists(quest =>
            quest is { IsAccepted: false, DailyQuestMission.DailyQuestGrade: var grade } && grade.Grade == Data.DailyQuestGradeList.Count
        );

    /// <summary>Whether new quests could include one of the best grade: for the hero's level, and not on the board yet.</summary>
    static bool IsMaxGradeLeft =>
        Rule.DailyQuestMissionList.Exists(mission =>
            mission.DailyQuestGrade.Grade == Data.DailyQuestGradeList.Count
            && mission.RequiredHeroLevel <= MyHero.Level
            && !Manager.HeroDailyQuestList.Exists(quest => quest.DailyQuestMission == mission)
        );

    /// <summary>
    /// A free refresh is enough by itself; gold matters only once none is left.
    /// </summary>
    static bool CanPay => Manager.FreeRefreshLeft > 0 || MyHero.Gold >= Rule.RefreshRequiredGold;

    static void OnClickRefresh()
    {
        // The best grade is the one whose number equals the count of grades, so with five grades
        // it is 5. The question comes up only if the refresh could really happen; otherwise
        // Refresh just shows the reason.
        if (IsMaxGradeOffered && CanPay)
            AskToLoseBest();
        else
            Refresh();
    }

    static void AskToLoseBest() =>
        Hub.OnEventConfirm(Text("A101_TXT_00004"), Text("PUBLIC_BTN_YES"), Refresh, Text("PUBLIC_BTN_NO"), null, true);

    /// <summary>
    /// Checks the means again, because the call may come from the confirmation some time after the
    /// click.
    /// </summary>
    static void Refresh() => Do(CanPay, Manager.SendDailyQuestRefresh, "A101_TXT_03001");

    /// <summary>This may use up all the hero's gold, but never for nothing.</summary>
    void OnClickRefreshMaxGrade()
    {
        // With a best-grade quest on offer, this asks first, and a yes makes a single refresh
        // without starting the search. The search begins only if the hero can pay and a best-grade
        // quest could still come.
        if (IsMaxGradeOffered)
            AskToLoseBest();
        else if (!CanPay)
            Refresh(); // tells why not
        else
            Do(IsMaxGradeLeft, RefreshMaxGrade, "A101_TXT_BEST_GONE");
    }

    /// <summary>Tries once a second, so that the player can stop it.</summary>
    void RefreshMaxGrade()
    {
        // Set before the refresh, so it tells whether to go on at the next tick. When the means
        // have run out it turns false, and the Refresh below shows the reason one last time. When
        // a best-grade quest is on offer it turns false and nothing is sent.
        m_bRefreshMaxGrade = !IsMaxGradeOffered && CanPay;
        if (!IsMaxGradeOffered)
            Refresh();
    }

    /// <summary>
    /// Taking a quest ends the search, so the board isn't replaced any further.
    /// </summary>
    void OnEventDailyQuestAccept() => m_bRefreshMaxGrade = false;

    /// <summary>
    /// Without this the search would still be switched on after the page is hidden, and could go on
    /// spending gold.
    /// </summary>
    protected override void Hidden() => m_bRefreshMaxGrade = false;
}
