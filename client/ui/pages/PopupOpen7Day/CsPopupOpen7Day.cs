/*
 * Shows a tab for each listed day, the chosen day's missions and offers, and a costume that is
 * paid for with badges. InitializeUI sets the fixed texts and selects the first listed day. Draw
 * then rebuilds the page from MyHero, Data and m_nSelectDay, both when a tab is chosen and on the
 * events it hears. StateOf decides a mission's place in the list, its button and the marker on its
 * tab, so these agree. Claims and purchases only send a command from here; the event that follows
 * brings the page back to Draw.
 */
namespace Mrvn;

/// <summary>
/// The event of a hero's first seven days. Each day unlocks missions and a special offer; the badges from the missions pay for a costume.
/// </summary>
public class CsPopupOpen7Day : Popup
{
    Template m_goOpen7DayMissionItem;

    /// <summary>The selected day.</summary>
    int m_nSelectDay;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    /// <summary>
    /// The day of registration is day 1. Both times are cut to their dates, so a hero registered at
    /// 23:50 is on day 2 ten minutes later.
    /// </summary>
    static int Today => (MyHero.CurrentDateTime.Date - MyHero.RegDate.Date).Days + 1;

    /// <summary>
    /// The comparison is strict: a hero who is still on the required quest doesn't pass. Without a
    /// main quest the left side is null, which makes the result false.
    /// </summary>
    static bool IsStoryFarEnough => MainQuests.MainQuest?.MainQuestNo > Config.Open7DayEventRequiredMainQuestNo;

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A97_NAME_00001");
        GetLabel("ImageBackground/TopFrame/Text").Text = Text("A97_TXT_00001");
        Bind("ImageBackground/TopFrame/ButtonReceive", "A97_BTN_00001", OnClickCostumeReward);
        // With an empty day list this is 0, and Draw then finds no day and leaves the missions and
        // offers empty.
        m_nSelectDay = Data.Open7DayEventDayList.FirstOrDefault()?.Day ?? 0;
    }

    void Choose(CsOpen7DayEventDay day)
    {
        m_nSelectDay = day.Day;
        Redraw();
    }

    [Hears(
        "EventOpen7DayEventMissionRewardReceive", "EventOpen7DayEventProductBuy", "EventOpen7DayEventProgressCountUpdated",
        "EventOpen7DayEventRewardReceive", "EventDateChanged", "EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        DrawBadges();
        Rows.Fill(Get<Node>("ImageBackground/ToggleList"), "Toggle", Data.Open7DayEventDayList, day => day.Day, DrawDay);
        var chosen = Data.Open7DayEventDayList.Find(day => day.Day == m_nSelectDay);
        // Missions are sorted by the numeric order of EnGift, so reordering that enum reorders
        // this list. MissionId keeps missions of the same state in a fixed order.
        Rows.Fill(
            Get<Node>("ImageBackground/Scroll View/Viewport/Content"),
            m_goOpen7DayMissionItem,
            (chosen?.Open7DayEventMissionList ?? []).OrderBy(StateOf).ThenBy(mission => mission.MissionId),
            DrawMission
        );
        // DrawProduct reads the item's image and name, so offers without an item must be left out
        // here.
        Rows.Fill(
            Get<Node>("ImageBackground/Open7DayProduct"),
            (chosen?.Open7DayEventProductList ?? []).Where(product => product.Item != null),
            DrawProduct
        );
    }

    /// <summary>
    /// On day 3 the tabs up to day 3 can be pressed, and later ones are dimmed and locked.
    /// </summary>
    void DrawDay(Node tab, CsOpen7DayEventDay day)
    {
        var (toggle, bOpen) = (tab.Get<Toggle>(), day.Day <= Today);
        Rows.Offer(toggle, day, day.Day == m_nSelectDay, Choose);
        toggle.Interactable = bOpen;
        tab.Get("ImageDim").Active = !bOpen;
        // The story condition matches the one on the claim button in DrawMission. Without it the
        // marker would point to rewards that can't be claimed yet.
        tab.Get("ImageNew").Active =
            bOpen && IsStoryFarEnough && day.Open7DayEventMissionList.Exists(mission => StateOf(mission) == EnGift.Ready);
        var label = GetLabel(tab, "Text");
        (label.Text, label.Color) = (Text("A97_BTN_01001", day.Day), day.Day == m_nSelectDay ? UI.ColorWhite : UI.ColorGray);
    }

    // The costume

    static Cost Badges =>
        Cost.Of(Data.GetItem(Config.Open7DayEventCostumeRewardRequiredItemId)!, Config.Open7DayEventCostumeRewardRequiredItemCount);

    void DrawBadges()
    {
        // Taken once for the whole method, because each use of the property looks up the item and
        // builds the cost again.
        var badges = Badges;
        GetLabel("ImageBackground/TopFrame/ImageItemIcon/Text").Text = Text("A97_TXT_01001", badges.Have, badges.Need);
        var slider = Get<Slider>("ImageBackground/TopFrame/Slider");
        slider.Max = badges.Need;
        // The bar stops at its end while the label keeps the real count: 70 badges of a needed 50
        // fill the bar but are still written as 70.
        slider.Value = Math.Min(badges.Have, badges.Need);
        UI.DisplayButtonInteractable(
            Get<Button>("ImageBackground/TopFrame/ButtonReceive"),
            badges.IsCovered && !MyHero.Open7DayEventRewarded
        );
    }

    static void OnClickCostumeReward()
    {
        // The conditions are tested again at the click. A reward id that isn't in the data ends
        // the click without a message.
        if (
            MyHero.Open7DayEventRewarded
            || !Badges.IsCovered
            || Data.GetItemReward(Config.Open7DayEventCostumeItemRewardId) is not { } reward
        )
            return;
        if (MyHero.CheckAddItemAvailable([reward]))
            Commands.SendOpen7DayEventRewardReceive();
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_NOINVEN"));
    }

    // Missions

    static EnGift StateOf(CsOpen7DayEventMission mission) =>
        MyHero.RewardedOpen7DayEventMissionList.Contains(mission.MissionId) ? EnGift.Taken
        : MyHero.GetOpen7DayMissionProgressCount(mission) >= mission.TargetValue ? EnGift.Ready : EnGift.Later;

    void DrawMission(Node row, CsOpen7DayEventMission mission)
    {
        var (enGift, lDone) = (StateOf(mission), MyHero.GetOpen7DayMissionProgressCount(mission));
        // Finished missions show the target, not the raw count: 14 of 10 is written as 10 of 10,
        // while 4 of 10 stays 4.
        lDone = enGift == EnGift.Later ? lDone : mission.TargetValue;
        // The text key comes from the mission type: type 3 gives A106_TXT_01003. A new type needs
        // a text under its number.
        GetLabel(row, "Text").Text = Text($"A106_TXT_{1000 + mission.Type:00000}", mission.TargetValue);
        var slider = row.Get<Slider>("Slider");
        (slider.Max, slider.Value) = (mission.TargetValue, lDone);
        GetLabel(slider.Node, "Text").Text = Text("A97_TXT_01003", lDone.ToString("#,##0"), mission.TargetValue.ToString("#,##0"));
        // The loop follows the slots of the layout, not the rewards, and ends at the first missing
        // slot number. The condition assigns on purpose: it hides surplus slots and draws only
        // those that have a reward. Rewards beyond the last slot aren't shown.
        for (var i = 0; row.Find($"RewardItemSlot{i}") is { } slot; i++)
            if (slot.Active = i < mission.Open7DayEventMissionRewardList.Count)
                DrawReward(slot, mission.Open7DayEventMissionRewardList[i].ItemReward);
        GetLabel(row, "TextComplete").Text = Text("A97_TXT_00002");
        row.Get("TextComplete").Active = enGift == EnGift.Taken;
        var button = row.Get<Button>("ButtonReceive");
        button.Node.Active = enGift != EnGift.Taken;
        GetLabel(button.Node, "Text").Text = Text(enGift == EnGift.Ready ? "A97_BTN_00002" : "A97_BTN_00003");
        // An unfinished mission keeps its button enabled, since it leads to the place of the
        // mission. Only a finished one has to wait for the story.
        UI.DisplayButtonInteractable(button, enGift != EnGift.Ready || IsStoryFarEnough);
        UI.SetImage(button.Node, enGift == EnGift.Ready ? "GUI/Common/btn_01" : "GUI/Common/btn_03");
        // The click acts on the state at the time of this draw. A progress event draws the row
        // again and binds the button to the new state.
        Bind(button, () => OnClickMission(mission, enGift == EnGift.Ready));
    }

    static void DrawReward(Node slot, CsItemReward reward) => UI.DisplayItem(slot, reward, EnItemSlotSize.Small);

    /// <summary>Claims the reward, or leads to where the mission is done.</summary>
    void OnClickMission(CsOpen7DayEventMission mission, bool bReceive)
    {
        if (!bReceive)
        {
            // Below the required level for bounty hunting, GoTo.Go is still called but this page
            // stays open. Other missions close it.
            var bTooEarly = mission.Type == (int)EnOpen7DayMissionType.BountyHunter
                && MyHero.Level < Config.BountyHunterQuestRequiredHeroLevel;
            GoTo.Go((EnOpen7DayMissionType)mission.Type);
            if (!bTooEarly)
                Close();
        }
        else if (MyHero.CheckAddItemAvailable(mission.Open7DayEventMissionRewardList.Select(reward => reward.ItemReward)))
            Commands.SendOpen7DayEventMissionRewardReceive(mission.MissionId);
        else
            Hub.OnEventToastMessage(EnToastType.Error, Text("A97_TXT_03001"));
    }

    // The day's special offer, which can be bought once

    void DrawProduct(Node card, CsOpen7DayEventProduct product)
    {
        var bBought = MyHero.PurchasedOpen7DayEventProductList.Contains(product.ProductId);
        UI.SetImage(card.Get("ImageItemIcon"), "GUI/Items/" + product.Item.Image);
        GetLabel(card, "TextProductName").Text = CsPopupCalculator.NameOf(product.Item, product.ItemCount);
        GetLabel(card, "ButtonBuyProduct/Text").Text = product.RequiredDia.ToString("#,##0");
        // The first number is what is left to buy: 1 before the purchase and 0 after it.
        GetLabel(card, "TextBuyCount").Text = Text("INPUT_SLASH", bBought ? 0 : 1, 1);
        GetLabel(card, "ImageLock/Text").Text = Text("A106_TXT_00001");
        card.Get("ImageLock").Active = bBought;
        Bind(card.Get<Button>("ButtonBuyProduct"), () =>
            CsPopupCalculator.Buy(
                this,
                product.Item,
                product.ItemOwned,
                new Cost(EnResourceType.UnOwnDia, product.RequiredDia),
                nCount => BuyProduct(product, nCount),
                nPack: product.ItemCount
            )
        );
    }

    /// <summary>
    /// A count of 1 is sent and returns the command's own result. Any other count sends nothing,
    /// shows an error and returns true.
    /// </summary>
    static bool BuyProduct(CsOpen7DayEventProduct product, int nCount)
    {
        if (nCount == 1)
            return Commands.SendOpen7DayEventProductBuy(product.ProductId);
        Hub.OnEventToastMessage(EnToastType.Error, Text("A106_TXT_00002"));
        return true;
    }
}
