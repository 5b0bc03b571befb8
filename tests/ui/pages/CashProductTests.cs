/*
 * Buys gem packs through the charging popup and checks the outcome in Purse, in the alerts and in
 * the hero's sheet on the server. OpenStore shows the packs, Buy pays and confirms the result, and
 * Order stops before that confirmation, for payments that are still waiting. PayAt replaces the
 * store client with a Moody one, which can give a chosen answer or hold answers back; it has to
 * run before the purchase it is meant to affect. Further tests follow the VIP page, the charging
 * rewards and a shop opened while the hero is fallen.
 */
using System.Reflection;
using System.Text.Json.Nodes;
using ClientCommon;
using Mrvn;
using Mrvn.Net;
using Server;

namespace Tests.Views;

/// <summary>Gems for play coins: bought once, credited once, and rewarded.</summary>
public sealed class CashProductTests : PageTest
{
    /// <summary>
    /// Pack and Steps3 end where an index belongs: Pack + 2 + "/ButtonCharging" is the buy button
    /// of the third pack.
    /// </summary>
    const string Pack = "PopupCharging/ImageBackground/Scroll View/Viewport/Content/ChargingItem",
        Question = "PopupCharging/ImageBackground/PopupConfirm",
        Thanks = "PopupChargingEvent/ImageBackground/",
        Steps3 = Thanks + "DisplayChargingEventReward/Scroll View/Viewport/Content/ChargingEventMission";

    /// <summary>A store whose answers the test can choose.</summary>
    sealed class Moody : ApiClient
    {
        /// <summary>
        /// JSON text that replaces the usual answer to StoreKitPurchase. It must be a JSON object,
        /// as AsObject throws on other values; null brings the usual answers back.
        /// </summary>
        public string? Purchase;

        /// <summary>If set, the player takes his time to pay: the answers wait here.</summary>
        public Queue<Action>? Unpaid;

        /// <summary>
        /// The base client handles the request in either case; only the delivery of a purchase
        /// answer is put off. Each queued action delivers one answer when it is run, so the length
        /// of the queue tells how many payments are waiting. Other requests are answered without
        /// delay even while Unpaid is set.
        /// </summary>
        public override long request(string sContent, Action<string> onResponse) => base.request(sContent, answer =>
        {
            if (Unpaid != null && sContent.Contains("StoreKitPurchase"))
                Unpaid.Enqueue(() => onResponse(answer));
            else
                onResponse(answer);
        });

        protected override JsonObject Answer(string sCommand, JsonObject request) =>
            sCommand == "StoreKitPurchase" && Purchase != null ? JsonNode.Parse(Purchase)!.AsObject() : base.Answer(sCommand, request);
    }

    readonly List<string> _alerts = [];

    /// <summary>
    /// The hero starts without bought gems, so the first number in Purse is exactly what the
    /// purchases have brought.
    /// </summary>
    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.UnOwnDia, hero.State<MainQuests.Story>().No) = (30, 0, 18);

    void OpenStore()
    {
        Me.Do(() => Hub.OnEventOpenPopupCharging(false));
        Steps(10);
    }

    /// <summary>
    /// Expects the store to be open and the purchase to end with a message, which Read confirms.
    /// Use Order when no message is due yet.
    /// </summary>
    void Buy(int pack)
    {
        Tap(Pack + pack + "/ButtonCharging");
        Tap(Question + "/ImageBackground/ButtonBuy");
        Read();
    }

    /// <summary>The player is told how the purchase ended and has to confirm that.</summary>
    void Read()
    {
        Steps(10);
        Tap("Canvas3/PanelModal/CommonModal/Buttons/Button1");
    }

    (int Gems, int Points) Purse => (Me.Hero.UnOwnDia, Me.Hero.VipPoint);

    [Fact]
    public void Buying_gems_earns_VIP_points()
    {
        // Subscribed before the first purchase, so that the alerts can be compared in full and in
        // order at the end.
        Me.Do(() => Hub.EventAlert += _alerts.Add);
        OpenStore();
        Picture("store");
        Assert.Equal(
            ("100 gems", "300 play coins", true),
            (Read(Pack + "2/TextValueDia"), Read(Pack + "2/ButtonCharging/TextValue"), Me.Shown(Pack + "2/TextFirstBuy"))
        );
        // The pack lists 100 gems and carries the first-purchase mark; the question announces the
        // 200 that are credited below. Cancelling must leave the purse at zero.
        Tap(Pack + "2/ButtonCharging");
        Picture("store-question");
        Assert.Equal("200", Read(Question + "/ImageBackground/ImageFrameAcquiredDia/TextDia"));
        Tap(Question + "/ImageBackground/ButtonCancel");
        Assert.Equal(((0, 0), false), (Purse, Me.Shown(Question)));

        Buy(2);
        // VIP points are half of the gems credited here: 200 / 2 = 100.
        Assert.Equal((200, 100), Purse);
        Assert.Equal((false, false), (Me.Shown("PopupCharging/ImageDim"), Me.Shown(Pack + "2/TextFirstBuy")));
        Buy(2); // this product can only be bought once a day
        Assert.Equal(((200, 100), false), (Purse, Me.Shown("PopupCharging/ImageDim")));
        // One alert for the purchase that succeeded, then one for the one that was refused.
        Assert.Equal(
            [
                Me.Do(() => CsConfiguration.Instance.GetString("A125_TXT_00019")),
                Me.Do(() => CsConfiguration.Instance.GetString("A159_ERROR_00101")),
            ],
            _alerts
        );

        Tap(Pack + "0/ButtonCharging"); // small packs arrive by mail
        Picture("store-small");
        Tap("PopupSmallAmountCharging/ImageBackground/ImageFrameContent/Scroll View/Viewport/Content/SmallAmountChargingItem0/ButtonBuy");
        Read();
        // The small pack adds 10 points to the 100 from before. Its goods are looked for in the
        // mail, not in the purse.
        Assert.Equal(110, Purse.Points);
        Assert.Contains(Me.Hero.MailList, mail =>
            mail.MailAttachmentList.Exists(gift => gift.Item.ItemId == SampleWorld.Ids.Item.SupplyBox && gift.Count == 3)
        );

        Tap("PopupSmallAmountCharging/ImageBackground/FrameVip/ButtonVip");
        Steps(4);
        Picture("vip");
        Assert.True(Me.Shown("VipInfo/ImageLeftBackground/Scroll View/Viewport/Content/ToggleVip1/ImageNotice"));
        Tap("VipInfo/ImageRightBackground/ButtonReceive");
        Assert.Equal(
            (false, true),
            (Me.Shown("VipInfo/ImageRightBackground/ButtonReceive"), Me.Shown("VipInfo/ImageRightBackground/TextReceived"))
        );
        // Single also fails if the reward was entered twice.
        Assert.Equal(1, Me.Hero.ReceivedVipLevelRewardList.Single());
        Assert.Empty(Me.Errors);
    }

    [Theory, InlineData(EnMainMenu.Vip), InlineData(EnMainMenu.DailyQuest)]
    public void No_more_points_are_asked_for_at_the_highest_vip_level(EnMainMenu page)
    {
        // Set before the page opens, so that the page is built with these points.
        Me.Do(() => Me.Hero.VipPoint = 1_000_000);
        Open(page);
        const string road = "ImageTopBackground/VipInfo/";
        Assert.Equal((true, false), (Me.Shown(road + "TextVip"), Me.Shown(road + "ImageDia")));
    }

    /// <summary>
    /// The store is created inside Me.Do, in the context of the client that will use it, and is
    /// returned so that the test can change Purchase or run the actions in Unpaid later.
    /// </summary>
    Moody PayAt(Func<Moody> open) => Me.Do(() =>
    {
        var store = open();
        App.SetSingle<ApiClient>(store);
        NSApiClient.instance.Node.DestroyNow(); // so that the next request goes to this store
        return store;
    });

    /// <summary>
    /// Result 101 has a text of its own. Another failing result, and an answer that lacks errMsg,
    /// share the second text.
    /// </summary>
    [Theory]
    [InlineData("""{"result":101,"errMsg":null}""", "A125_TXT_00020")]
    [InlineData("""{"result":7,"errMsg":"no"}""", "A125_TXT_00021")]
    [InlineData("""{"result":0}""", "A125_TXT_00021")] // not a valid answer
    public void A_failed_purchase_is_reported_and_can_be_repeated(string answer, string told)
    {
        var store = PayAt(() => new() { Purchase = answer });
        Me.Do(() => Hub.EventAlert += _alerts.Add);
        OpenStore();
        Buy(1);
        Assert.Equal([Me.Do(() => CsConfiguration.Instance.GetString(told))], _alerts);
        // No gems, and the dimmed layer is gone, so the same pack can be tried again at once.
        Assert.Equal(((0, 0), false), (Purse, Me.Shown("PopupCharging/ImageDim")));
        store.Purchase = null;
        Buy(1);
        // The failed attempt has not used up the first purchase: the pack of 30 still brings 60
        // gems.
        Assert.Equal((60, 30), Purse);
    }

    [Fact]
    public void Products_unknown_to_the_store_cannot_be_bought()
    {
        // The field is private and found by its name. If it is renamed, GetField returns null and
        // the SetValue below throws.
        var known = typeof(CsCashProduct).GetField("m_csInAppProduct", BindingFlags.Instance | BindingFlags.NonPublic)!;
        Me.Do(() => known.SetValue(CsGameData.Instance.CashProductList.Find(product => product.UnOwnDia == 30), null));
        OpenStore();
        Assert.Equal("", Read(Pack + "1/ButtonCharging/TextValue"));
        Tap(Pack + "1/ButtonCharging");
        Tap(Question + "/ImageBackground/ButtonBuy");
        Steps(10);
        Assert.False(Me.Shown("PopupCharging/ImageDim"));
        // The purchase that led nowhere must not block the next one.
        Buy(2);
        Assert.Equal((200, 100), Purse);
    }

    [Fact]
    public void An_interrupted_purchase_is_credited_once()
    {
        OpenStore();
        var seen = false;
        // Marks the moment when the answer to the start of the purchase has reached the client.
        // The connection is cut only after that, so the order is known but its gems are not yet
        // credited.
        Me.Do(() =>
            CsMrvnSession.Instance.AddDelegate<CashProductPurchaseStartResponseBody>(ClientCommandName.CashProductPurchaseStart, (_, _) =>
                seen = true
            )
        );
        Tap(Pack + "3/ButtonCharging");
        Me.Tap(Question + "/ImageBackground/ButtonBuy");
        Until(() => seen);
        Me.Pull(); // paid in the next frame, while the client is disconnected
        // Complete means here that the payment went through while the credit is still missing; the
        // server's sheet shows 0 gems until the login.
        Until(() => Me.Do(() => CsCashManager.Instance.PurchaseState) == EnPurchaseState.Complete);
        Assert.Equal(0, Game.Run(() => Game.People.Hero(Me.HeroId)!.Peek<HeroSheet>().UnOwnDia));
        Steps(10);
        Me.LogIn(() => Steps(1));
        Until(() => Me.Do(() => CsCashManager.Instance.PurchaseState) == EnPurchaseState.None);
        // Client and server must agree on 400. A second credit after the login would show in
        // either number.
        Assert.Equal((400, 200), Purse);
        Assert.Equal(400, Game.Run(() => Game.People.Hero(Me.HeroId)!.Peek<HeroSheet>().UnOwnDia));
    }

    /// <summary>
    /// Opens the store and orders, but leaves out Read, because with a silent store there is no
    /// result to confirm.
    /// </summary>
    void Order(int pack)
    {
        OpenStore();
        Tap(Pack + pack + "/ButtonCharging");
        Tap(Question + "/ImageBackground/ButtonBuy");
        Steps(10);
    }

    [Fact]
    public void While_the_store_is_silent_the_player_can_go_on_and_does_not_pay_twice()
    {
        // An empty queue, unlike null, makes the store hold back its purchase answers.
        var store = PayAt(() => new() { Unpaid = [] });
        Order(3);
        Steps(60);
        Picture("store-waiting");
        Tap("PopupCharging/ImageDim/ButtonClose");
        Assert.False(Me.Shown("PopupCharging"));
        Order(3);
        // The second order must not reach the store: one payment is still waiting, and the player
        // gets a message instead.
        Assert.Equal((1, false), (store.Unpaid!.Count, Me.Shown("PopupCharging/ImageDim")));
        Assert.StartsWith("The store hasn't confirmed", Read("PanelModal/CommonModal/TextMessage"));
        Read();
        Me.Do(() => Hub.OnEventCloseAllPopup());
        // Delivers the late answer to the first order. By now the popups are closed, so the 400
        // gems have to arrive without the shop's help.
        Me.Do(store.Unpaid.Dequeue());
        Settle(9);
        Assert.Equal((false, (400, 200)), (Me.Shown("PanelModal/CommonModal"), Purse)); // only the store tells how it ended
        Assert.Empty(Me.Errors);
    }

    /// <param name="next">What the player buys after the new login. If it is the same, he must not pay for it again.</param>
    [Theory]
    [InlineData(2, 2, 600)]
    [InlineData(3, 1, 400)]
    public void A_payment_that_outlasts_the_connection_counts_for_what_was_paid(int next, int payments, int gems)
    {
        // Pack 3 brings 400 gems and pack 2 brings 200. Ordering 3 and then 2 leaves two payments
        // waiting and ends with 600; ordering 3 twice leaves one and ends with 400.
        var store = PayAt(() => new() { Unpaid = [] });
        Order(3);
        Me.Pull();
        Steps(10);
        Me.LogIn(() => Steps(1));
        Until(() => Me.Stands);
        Order(next);
        Assert.Equal(payments, store.Unpaid!.Count);
        // Answers are delivered in the order of the payments, and each one brings a message that
        // has to be confirmed before the next.
        while (store.Unpaid.TryDequeue(out var pay))
        {
            Me.Do(pay);
            Read();
        }
        Assert.Equal((gems, gems / 2), Purse);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void Buying_and_spending_gems_earns_daily_and_yearly_rewards()
    {
        Me.Do(() => Hub.OnEventSinglePopupOpen(EnMenuId.ChargingEvent));
        Steps(4);
        Picture("thanks-first");
        Assert.Equal(
            (true, false, "Gem collector"),
            (
                Me.Shown(Thanks + "DisplayChargingReward/ButtonCharging"),
                Me.Shown(Thanks + "DisplayChargingReward/ButtonReceipt"),
                Read(Thanks + "FrameToggles/ToggleChargingEvent1/Text") // the second gift comes after the first
            )
        );
        Tap(Thanks + "DisplayChargingReward/ButtonCharging");
        Steps(10);
        Buy(2);
        Me.Do(() => Scenes.GetNode("PopupCharging").Get<CsPopupCharging>().Close());
        Steps(2);
        Tap(Thanks + "DisplayChargingReward/ButtonReceipt");
        Picture("thanks-second");
        Assert.Equal(
            "1,000 more gems for the gift",
            Read(Thanks + "DisplayChargingReward/FrameReCharging/ImageFrameDescription0/TextDescription")
        );

        Tap(Thanks + "FrameToggles/ToggleChargingEvent2"); // today's event: 200 gems complete two steps
        Picture("thanks-today");
        // Step 1 is claimed while step 0 is still open, to show that each completed step has its
        // own reward. Step 2 is not ready with 200 gems.
        Tap(Steps3 + "1/ButtonReceive");
        Assert.Equal(
            (true, false, false),
            (Me.Shown(Steps3 + "1/TextReceiveComplete"), Me.Shown(Steps3 + "0/TextReceiveComplete"), IsReady(Steps3 + "2/ButtonReceive"))
        );

        // Spent directly on the server; the steps that follow give the client time to learn of it
        // before the page is read.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.PayDia(40));
        Steps(45);
        Tap(Thanks + "FrameToggles/ToggleChargingEvent4");
        Picture("thanks-spent");
        Assert.Equal("40 gems", Read(Thanks + "DisplayChargingEventReward/ImageFrameInfo/TextAccumulatedDia"));
        Tap(Steps3 + "1/ButtonReceive");
        Assert.True(Me.Shown(Steps3 + "1/TextReceiveComplete"));

        Assert.Empty(Me.Errors);

        // Thirteen hours later the daily sums are back at zero, while the sums of the account and
        // the first reward are kept. The returned client is the one to ask from here on.
        var tomorrow = Return(Me, 13 * 3600);
        var store = tomorrow.Do(() => CsCashManager.Instance);
        Assert.Equal(
            (0, 0, 0),
            (store.DailyChargeEventAccUnOwnDia, store.DailyConsumeEventAccDia, store.RewardedDailyChargeEventMissionList.Count)
        );
        Assert.Equal(
            (200, 40, true),
            (store.AccountChargeEvent!.AccUnOwnDia, store.AccountConsumeEvent!.AccDia, store.FirstChargeEventRewarded)
        );
    }

    [Fact]
    public void The_shop_stays_open_while_a_fallen_hero_is_taken_to_a_safe_place()
    {
        // This changes only the server's sheet. The hit event below is what makes the client
        // notice the fall.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Sheet.Hp = 0);
        Me.Hear(new SEBHeroHitEventBody { heroId = Me.HeroId, hitResult = new() { attacker = new PDMonsterAttacker() } });
        Until(() => Me.Shown("PopupRevive"));
        Me.Do(() => Hub.OnEventOpenPopupCharging(false));
        Until(() => !Me.Shown("PopupRevive"), 60);
        // The shop is checked only once the hero stands again, so that the whole move is covered.
        Until(() => Me.Stands);
        Assert.True(Me.Shown("PopupCharging"));
    }
}
