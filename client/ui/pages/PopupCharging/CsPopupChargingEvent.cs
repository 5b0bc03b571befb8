/*
 * Shows the rewards for buying and spending gems, one tab for each kind that is open. Draw filters
 * s_aKind, picks the selected kind and asks CourseOf for its steps. A kind with a course goes to
 * UpdateEventDisplay, the two one-time rewards go to UpdateChargingDisplay. Claims from either
 * display pass through IfThereIsRoom before a request is sent. The page keeps only the chosen tab
 * itself; progress is read anew from Store and Data at each redraw, which the events named on Draw
 * set off.
 */
namespace Mrvn;

public enum EnChargingEventMenu
{
    /// <summary>
    /// Matches no entry of s_aKind. It is the value before the first click on a tab and makes
    /// CourseOf return null when no kind is open.
    /// </summary>
    None,
    FirstCharging,
    ReCharging,
    ChargingEvent,
    DailyChargingEvent,
    ConsumptionEvent,
    DailyConsumptionEvent,
}

/// <summary>Rewards for buying or spending gems. Each kind that is open to the hero has a tab; the first of them is selected.</summary>
public class CsPopupChargingEvent : Popup
{
    const string c_strCharging = "ImageBackground/DisplayChargingReward", c_strEvent = "ImageBackground/DisplayChargingEventReward";

    /// <summary>A kind of reward: its tab, when it is available, and whether there is something to claim.</summary>
    sealed record Kind(EnChargingEventMenu Menu, string Caption, Func<bool> IsOpen, Func<bool> IsDue);

    /// <summary>One step of an event; all four events use the same form.</summary>
    sealed record Step(int No, int Need, IEnumerable<CsItemReward> Rewards, Action Take);

    /// <summary>The player's progress in an event, and its steps.</summary>
    sealed record Course(
        string About,
        string SumKey,
        string GoalKey,
        int Sum,
        DateTime From,
        DateTime To,
        List<int> Taken,
        IEnumerable<Step> Steps
    );

    /// <summary>
    /// The tab the player clicked last, which may have closed since; Draw then falls back to
    /// another one without changing this field.
    /// </summary>
    EnChargingEventMenu m_enChargingEventMenu;

    static CsCashManager Store => CsCashManager.Instance;

    protected override object[] Sources => [Hub, Store];

    /// <summary>
    /// The order here is the order of the tabs and decides which one is selected at first. The
    /// conditions are functions, so they are evaluated at each redraw and not when the array is
    /// built. The first two kinds exclude each other, as the second opens only once the first
    /// reward has been claimed. For the daily kinds, a missing event makes the comparison with null
    /// false, so the tab stays away and CourseOf may rely on the event being there.
    /// </summary>
    static readonly Kind[] s_aKind =
    [
        new(
            EnChargingEventMenu.FirstCharging,
            "A125_BTN_00001",
            () => !Store.FirstChargeEventRewarded,
            () => Store.CheckFirstChargingEvent()
        ),
        new(
            EnChargingEventMenu.ReCharging,
            "A125_BTN_00003",
            () => Store.FirstChargeEventRewarded && !Store.RechargeEventRewarded,
            () => Store.CheckReChargingEvent()
        ),
        new(
            EnChargingEventMenu.ChargingEvent,
            "A125_BTN_00004",
            () => MyHero.Level >= Config.ChargeEventRequiredHeroLevel && Data.GetCurrentChargeEvent() != null,
            () => Store.CheckChargingEvent()
        ),
        new(
            EnChargingEventMenu.DailyChargingEvent,
            "A125_BTN_00007",
            () => MyHero.Level >= Data.DailyChargeEvent?.RequiredHeroLevel,
            () => Store.CheckDailyChargingEvent()
        ),
        new(
            EnChargingEventMenu.ConsumptionEvent,
            "A125_BTN_00008",
            () => MyHero.Level >= Config.ConsumeEventRequiredHeroLevel && Data.GetCurrentConsumeEvent() != null,
            () => Store.CheckConsumptionEvent()
        ),
        new(
            EnChargingEventMenu.DailyConsumptionEvent,
            "A125_BTN_00010",
            () => MyHero.Level >= Data.DailyConsumeEvent?.RequiredHeroLevel,
            () => Store.CheckDailyConsumptionEvent()
        ),
    ];

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A125_NAME_00001");
        GetLabel(c_strCharging + "/ButtonCharging/TextCharging").Text = Text("A125_BTN_00002");
        GetLabel(c_strCharging + "/ButtonReceipt/TextReceipt").Text = Text("A125_BTN_00006");
        GetLabel(c_strEvent + "/ImageFrameInfo/ButtonShop/TextShop").Text = Text("A125_BTN_00009");
        GetLabel(c_strEvent + "/ImageFrameInfo/ButtonCharging/TextCharging").Text = Text("A125_BTN_00005");
        Bind(Get<Button>(c_strCharging + "/ButtonCharging"), OnClickButtonCharging);
        Bind(Get<Button>(c_strCharging + "/ButtonReceipt"), OnClickButtonReceipt);
        Bind(Get<Button>(c_strEvent + "/ImageFrameInfo/ButtonCharging"), OnClickButtonCharging);
        Bind(Get<Button>(c_strEvent + "/ImageFrameInfo/ButtonShop"), OnClickButtonShop);
    }

    [Hears(
        "EventDateChanged",
        "EventMyHeroLevelUp",
        "EventFirstChargeEventObjectiveCompleted",
        "EventFirstChargeEventRewardReceive",
        "EventRechargeEventProgress",
        "EventRechargeEventRewardReceive",
        "EventChargeEventProgress",
        "EventChargeEventMissionRewardReceive",
        "EventDailyChargeEventProgress",
        "EventDailyChargeEventMissionRewardReceive",
        "EventConsumeEventProgress",
        "EventConsumeEventMissionRewardReceive",
        "EventDailyConsumeEventProgress",
        "EventDailyConsumeEventMissionRewardReceive")]
    protected override void Draw()
    {
        // The list is built once per redraw, so the tabs and the selection below rest on the same
        // answers.
        var kinds = s_aKind.Where(kind => kind.IsOpen()).ToList();
        // Falls back to the first open kind if the clicked one is gone. After the first-purchase
        // reward is claimed, for example, its tab disappears and the recharge tab, which now opens
        // and stands first, is selected.
        var chosen = kinds.Find(kind => kind.Menu == m_enChargingEventMenu) ?? kinds.FirstOrDefault();
        Rows.Fill(
            Get<Node>("ImageBackground/FrameToggles"),
            UI.LoadAsset<Template>("GUI/PopupCharging/ToggleChargingEvent")!,
            kinds,
            DrawToggle,
            chosen,
            Choose
        );
        // With no open kind the result is null as well, and the next two lines then hide both
        // displays.
        var course = CourseOf(chosen?.Menu ?? EnChargingEventMenu.None);
        Get<Node>(c_strCharging).Active = chosen != null && course == null;
        Get<Node>(c_strEvent).Active = course != null;
        // A course exists only for a chosen kind, since None yields null; that is why chosen
        // cannot be null here.
        if (course != null)
            UpdateEventDisplay(course, chosen!.Menu is EnChargingEventMenu.ConsumptionEvent or EnChargingEventMenu.DailyConsumptionEvent);
        else if (chosen != null)
            UpdateChargingDisplay(chosen.Menu == EnChargingEventMenu.FirstCharging);
    }

    static void DrawToggle(Node toggle, Kind kind)
    {
        GetLabel(toggle, "Text").Text = Text(kind.Caption);
        toggle.Get("ImageNotice").Active = kind.IsDue();
    }

    /// <summary>
    /// Only the field is set; the redraw does the rest, so a click and a server event lead to the
    /// page by the same path.
    /// </summary>
    void Choose(Kind kind)
    {
        m_enChargingEventMenu = kind.Menu;
        Redraw();
    }

    // One-time rewards

    static List<CsItemReward> OnceRewards(bool bFirst) => bFirst
        ? [.. Data.FirstChargeEvent!.FirstChargeEventRewardList.Select(reward => reward.ItemReward)]
        : [.. Data.RechargeEvent!.RechargeEventRewardList.Select(reward => reward.ItemReward)];

    /// <summary>
    /// Draws one of the two one-time rewards; they share the buttons but have separate frames. The
    /// recharge event's data must exist even for the first purchase, because the missing amount is
    /// worked out in both cases.
    /// </summary>
    void UpdateChargingDisplay(bool bFirst)
    {
        var (nMissing, bReady) = (
            Data.RechargeEvent!.RequiredUnOwnDia - Store.RechargeEventAccUnOwnDia,
            bFirst ? Store.CheckFirstChargingEvent() : Store.CheckReChargingEvent()
        );
        Get<Node>(c_strCharging + "/FrameFirstCharging").Active = bFirst;
        Get<Node>(c_strCharging + "/FrameReCharging").Active = !bFirst;
        var frame = Get<Node>(c_strCharging + (bFirst ? "/FrameFirstCharging" : "/FrameReCharging"));
        GetLabel(frame, "ImageTitle/TextTitle").Text = Text(bFirst ? "A125_TXT_00001" : "A125_TXT_00003");
        // Only the recharge text names an amount: with 1,000 gems required and 400 bought it shows
        // 600. Past the goal the difference is negative, so it is held at 0.
        GetLabel(frame, bFirst ? "TextDescription" : "ImageFrameDescription0/TextDescription").Text = bFirst
            ? Text("A125_TXT_00002")
            : Text("A125_TXT_01001", Math.Max(0, nMissing).ToString("#,##0"));
        // The two buttons take turns: the player is sent to buy gems until the reward is ready,
        // then he can claim it.
        Get<Node>(c_strCharging + "/ButtonCharging").Active = !bReady;
        Get<Node>(c_strCharging + "/ButtonReceipt").Active = bReady;
        var (wings, things) = (
            UI.LoadAsset<Template>("GUI/PopupCharging/ChargingRewardWing")!,
            UI.LoadAsset<Template>("GUI/PopupCharging/ChargingRewardItem")!
        );
        // Wings have a card template of their own, so the rewards are split by type. A reward that
        // is null or has no item falls into the false group. A lookup gives an empty sequence for
        // a missing key, so a set without wings needs no special case.
        var rewards = OnceRewards(bFirst).ToLookup(reward => reward?.Item?.EnItemType == EnItemType.Wing);
        Rows.Fill(frame.Get("FrameReward"), wings, rewards[true], DrawReward);
        Rows.Fill(frame.Get("FrameReward"), things, rewards[false], DrawReward);
    }

    /// <summary>
    /// Accepts a reward that is null or has no item and leaves the name empty in that case.
    /// </summary>
    static void DrawReward(Node card, CsItemReward reward)
    {
        UI.DisplayItem(card.Get("ItemSlot"), reward);
        GetLabel(card, "TextValueName").Text = reward?.Item?.Name ?? "";
    }

    void OnClickButtonReceipt()
    {
        // Both kinds share this button, so the claim is told apart by the state in Store and not
        // by the tab. This agrees with the tab shown, because each of the two is open only on its
        // own side of this flag. If the conditions in s_aKind change, this line has to follow.
        var bFirst = !Store.FirstChargeEventRewarded;
        IfThereIsRoom(OnceRewards(bFirst), bFirst ? Store.SendFirstChargeEventRewardReceive : Store.SendRechargeEventRewardReceive);
    }

    /// <summary>
    /// Checks the bag for the whole set of rewards before the request. If the check fails, nothing
    /// is sent and the player gets a message, so he can make room and try again.
    /// </summary>
    static void IfThereIsRoom(IEnumerable<CsItemReward> rewards, Action take)
    {
        if (MyHero.CheckAddItemAvailable(rewards))
            take();
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A125_TXT_02001"));
    }

    // Events with steps

    static Course? CourseOf(EnChargingEventMenu enMenu)
    {
        // The daily events carry no period of their own, so the current day is used: 24 * 60 - 1
        // is 1,439 minutes after midnight, which gives 00:00 to 23:59.
        var (today, tonight) = (MyHero.CurrentDateTime.Date, MyHero.CurrentDateTime.Date.AddMinutes(24 * 60 - 1));
        switch (enMenu)
        {
            // The guard looks up the current event and names it in one step. If none is running,
            // the case does not match and the switch ends in default with null.
            case EnChargingEventMenu.ChargingEvent when Data.GetCurrentChargeEvent() is { } now:
                // Progress is looked up by the event's id, and each step's request carries the
                // same id, so sum, steps and claims all belong to one event.
                var charged = Store.ChargeProgress(now.EventId);
                return new(
                    "A125_TXT_00017",
                    "A125_TXT_01003",
                    "A125_TXT_01005",
                    charged.AccUnOwnDia,
                    now.StartTime,
                    now.EndTime,
                    charged.RewardedMissionList,
                    now.ChargeEventMissionList.Select(mission => new Step(
                        mission.MissionNo,
                        mission.RequiredUnOwnDia,
                        mission.ChargeEventMissionRewardList.Select(reward => reward.ItemReward),
                        () => Store.SendChargeEventMissionRewardReceive(now.EventId, mission.MissionNo)
                    ))
                );
            // Built like the case above, but it counts the gems spent (AccDia against RequiredDia)
            // instead of those bought.
            case EnChargingEventMenu.ConsumptionEvent when Data.GetCurrentConsumeEvent() is { } now:
                var spent = Store.ConsumeProgress(now.EventId);
                return new(
                    "A125_TXT_00018",
                    "A125_TXT_01007",
                    "A125_TXT_01008",
                    spent.AccDia,
                    now.StartTime,
                    now.EndTime,
                    spent.RewardedMissionList,
                    now.ConsumeEventMissionList.Select(mission => new Step(
                        mission.MissionNo,
                        mission.RequiredDia,
                        mission.ConsumeEventMissionRewardList.Select(reward => reward.ItemReward),
                        () => Store.SendConsumeEventMissionRewardReceive(now.EventId, mission.MissionNo)
                    ))
                );
            // Needs no guard with a lookup, but the event must exist. Draw asks only for open
            // kinds, and this one is open only when its event is there. The requests carry just
            // the number of the step.
            case EnChargingEventMenu.DailyChargingEvent:
                return new(
                    "A125_TXT_00004",
                    "A125_TXT_01006",
                    "A125_TXT_01005",
                    Store.DailyChargeEventAccUnOwnDia,
                    today,
                    tonight,
                    Store.RewardedDailyChargeEventMissionList,
                    Data.DailyChargeEvent!.DailyChargeEventMissionList.Select(mission => new Step(
                        mission.MissionNo,
                        mission.RequiredUnOwnDia,
                        mission.DailyChargeEventMissionRewardList.Select(reward => reward.ItemReward),
                        () => Store.SendDailyChargeEventMissionRewardReceive(mission.MissionNo)
                    ))
                );
            // Has the same precondition as the daily purchase event: the kind has to be open, or
            // the event may be null.
            case EnChargingEventMenu.DailyConsumptionEvent:
                return new(
                    "A125_TXT_00006",
                    "A125_TXT_01009",
                    "A125_TXT_01008",
                    Store.DailyConsumeEventAccDia,
                    today,
                    tonight,
                    Store.RewardedDailyConsumeEventMissionList,
                    Data.DailyConsumeEvent!.DailyConsumeEventMissionList.Select(mission => new Step(
                        mission.MissionNo,
                        mission.RequiredDia,
                        mission.DailyConsumeEventMissionRewardList.Select(reward => reward.ItemReward),
                        () => Store.SendDailyConsumeEventMissionRewardReceive(mission.MissionNo)
                    ))
                );
            // Reached for the two one-time rewards, for None, and for a timed event that is not
            // running; null tells Draw that there are no steps to show.
            default:
                return null;
        }
    }

    /// <summary>
    /// Draws any of the four events from its course alone; bSpending only decides whether the
    /// button to the shop appears.
    /// </summary>
    void UpdateEventDisplay(Course course, bool bSpending)
    {
        GetLabel(c_strEvent + "/TextDescription").Text = Text(course.About);
        GetLabel(c_strEvent + "/ImageFrameInfo/TextAccumulatedDia").Text = Text(course.SumKey, course.Sum.ToString("#,##0"));
        // The text takes ten values: year, month, day, hour and minute of the start, then the same
        // five of the end. Their order has to match the placeholders of the text.
        GetLabel(c_strEvent + "/ImageFrameInfo/TextValueEventTime").Text = Text(
            "A125_TXT_01004",
            [.. Moment(course.From), .. Moment(course.To)]
        );
        Get<Node>(c_strEvent + "/ImageFrameInfo/ButtonShop").Active = bSpending;
        Rows.Fill(
            Get<Node>(c_strEvent + "/Scroll View/Viewport/Content"),
            UI.LoadAsset<Template>("GUI/PopupCharging/ChargingEventMission")!,
            course.Steps,
            (row, step) =>
        {
            // Taken is tested first, since a claimed step also meets its goal and would otherwise
            // look ready again. With a sum of 500, an unclaimed step at 300 is Ready and one at
            // 1,000 is Later.
            var enGift = course.Taken.Contains(step.No) ? EnGift.Taken : course.Sum >= step.Need ? EnGift.Ready : EnGift.Later;
            // The claim goes through IfThereIsRoom with this step's own rewards, so a full bag is
            // noticed before Take sends anything.
            Gift.Draw(row, Text(course.GoalKey, step.Need.ToString("#,##0")), course.Sum, step.Need, step.Rewards, enGift, () =>
                IfThereIsRoom(step.Rewards, step.Take)
            );
        });
    }

    /// <summary>
    /// Hour and minute are padded to two digits, so five past seven gives 07 and 05; month and day
    /// stay plain numbers.
    /// </summary>
    static object?[] Moment(DateTime time) => [$"{time.Year}", time.Month, time.Day, time.Hour.ToString("00"), time.Minute.ToString("00")];

    // Buttons to buy and to spend gems

    static void OnClickButtonCharging() => Hub.OnEventOpenPopupCharging(false);

    /// <summary>
    /// The open popups are closed before the shop is opened; in the reverse order the call to close
    /// them all would come after the shop was asked for.
    /// </summary>
    static void OnClickButtonShop()
    {
        Hub.OnEventCloseAllPopup();
        Hub.OnEventPopupOpen(EnMainMenu.DiaShop, EnSubMenu.DiaShop, null);
    }
}
