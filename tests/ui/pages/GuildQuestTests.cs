/*
 * Drives a client through guild missions, hunts, supply carts and the guild page, and compares the
 * outcome with what the client's managers hold and its controls show. Each test starts with Found
 * and then sets a quest going through Play or reports deeds and kills directly to the server's
 * features. Code in Do runs against a client and code in Game.Run against the server, so a change
 * made on one side must be given time with Steps or Until before the other is checked. Waits and
 * their order therefore matter as much as the calls between them.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>Guild quests outside the island, and the page that counts them.</summary>
public sealed class GuildQuestTests : PageTest
{
    /// <summary>
    /// Each prefix ends with a slash, so a control's name can be appended directly.
    /// </summary>
    const string Talk = "PanelDialog/Frame/",
        Accept = Talk + "ButtonAccept",
        Lodge = "Canvas2/PopupList/PopupGuildHunting/ImageBackground/",
        Events = "GuildEvent/";

    /// <summary>
    /// A test can hold more than one client, and this static property doesn't say which is meant.
    /// Use it inside the Do of the client whose state is wanted.
    /// </summary>
    static CsGuildManager Manager => CsGuildManager.Instance;

    /// <summary>
    /// Writes level, nation and money straight into the server's sheet, so no test has to earn them
    /// by playing.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia, hero.Sheet.Gold) = (30, 1, 1000, 50_000);
        hero.Sheet.Position = new(0, 1.2f, -14);
    }

    /// <summary>
    /// The server's object for the hero, found by id on each access. The mission test relies on
    /// this: it goes on with a new client in `again` while Me stays as it was, and Set still
    /// reaches the hero through Me.HeroId.
    /// </summary>
    Hero My => Game.People.Hero(Me.HeroId)!;

    /// <summary>
    /// Sends the request from the client and then lets the game run, because the guild exists for
    /// the client only after the server has answered. Tests that read Manager.Guild! would fail
    /// without that wait.
    /// </summary>
    void Found()
    {
        Me.Do(() => Manager.SendGuildCreate("Beacon"));
        Steps(6);
    }

    /// <summary>Replaces the randomly drawn mission with a certain one.</summary>
    void Set(int mission) =>
        Game.Run(() => Game.The<GuildMissions>().Begin(My, Game.Data.Rows.guildMissions.Single(row => row.missionId == mission)));

    /// <summary>
    /// Single makes this a check as well: it throws unless exactly one guild mission is running.
    /// </summary>
    static string Description => CsQuestKinds.Instance.Get(EnQuestType.GuildMission).Running.Single().Description;

    /// <summary>
    /// Takes one hero through missions 1, 10 and 8, with the completed count going 1, 2, 3. Each
    /// stage builds on the one before, so they can't be reordered without changing the expected
    /// counts.
    /// </summary>
    [Fact]
    public void Missions_of_all_kinds_follow_each_other()
    {
        // With the same text key for each mission, the descriptions below differ only in the name
        // filled in: Pim for mission 1, Brookhollow for mission 10. This comes before the guild
        // and its first mission exist.
        foreach (var row in Game.Data.Rows.guildMissions)
            row.targetDescriptionKey = "MISSION_TALK";
        Found();
        Play(EnAutoStateType.GuildMission);
        Answer(Talk + "Button0");
        Steps(6);
        Set(1); // talk to the miller on his hill
        // Set changes the mission on the server alone. A client that logs in again has to learn
        // its quests from the server, so the description read next belongs to the new mission and
        // not to the one drawn before.
        var again = Return(Me);
        Assert.Equal("Speak with Pim", again.Do(() => Description));
        // Raises the start event inside `again`, as Play(state) has no parameter for choosing a
        // client.
        again.Do(() => Hub.OnEventAutoQuestStart(EnAutoStateType.GuildMission, 0));
        Until(() => again.Do(() => Manager.MissionCompletedCount) == 1, 90);
        // What one mission brings to a new guild: 10 contribution points, a fund of 100 and 10
        // building points. The last value checks that automatic play is still on after the mission
        // is done.
        Assert.Equal(
            (10, 100L, 10, true),
            again.Do(() => (Manager.GuildContributionPoint, Manager.Fund, Manager.BuildingPoint, Manager.Auto))
        );

        Set(10); // the spirit's lamp: the player has to walk there and press the button himself
        again = Return(again);
        Assert.Equal("Speak with Brookhollow", again.Do(() => Description));
        again.Walk(again.Do(() => Manager.GuildMission!.TargetPosition));
        Until(() => again.Do(() => CsOffers.Instance.Offer is CsOfferGuildMission), 120);
        Steps(90); // wait until she has stopped
        again.Do(() => CsOffers.Instance.Accept());
        Until(() => again.Do(() => Manager.MissionCompletedCount) == 2, 120);

        Set(8); // a monster that appears only for this hero
        Game.Run(() =>
        {
            // No fight takes place. The mission's monster for this hero is looked up, and each
            // feature is told that he killed it. If there is none, the lookup fails here instead
            // of letting the Until below run out.
            var tusker = Game.The<Quarries>().Of(Game.The<GuildMissions>(), My)!.Monster;
            Game.Features.ToList().ForEach(feature => feature.Killed(My, tusker));
        });
        Until(() => again.Do(() => Manager.MissionCompletedCount) == 3);
        again.Do(() => Manager.SendGuildMissionAbandon());
        Steps(6);
        // ToArray copies the list while still inside Do, so the assertion doesn't walk through the
        // client's live collection from outside.
        Assert.Empty(again.Do(() => CsQuestKinds.Instance.Get(EnQuestType.GuildMission).Running.ToArray()));
        Assert.Empty(again.Errors);
    }

    /// <summary>The hero continues to work automatically behind the page.</summary>
    [Fact]
    public void An_open_page_immediately_shows_what_a_mission_has_earned()
    {
        const string page = "GuildBuilding/";
        Found();
        Play(EnAutoStateType.GuildMission);
        Answer(Talk + "Button0");
        Steps(6);
        Set(8);
        // The page has to be open before the kill is reported. Opened afterwards, it would read
        // the new values anyway, and the test would say nothing about refreshing.
        Open(EnMainMenu.Guild, EnSubMenu.GuildBuilding);
        Tap(page + "PanelBuildingList/GuildContentList/ButtonGuildContent1");
        Steps(4);
        Game.Run(() =>
        {
            var tusker = Game.The<Quarries>().Of(Game.The<GuildMissions>(), My)!.Monster;
            Game.Features.ToList().ForEach(feature => feature.Killed(My, tusker));
        });
        Steps(6);
        Assert.Equal(
            ("100", "10"),
            (Read(page + "PanelLobby/ImageGuildFund/TextValue"), Read(page + "PanelLobby/ImageBuildingPoint/TextValue"))
        );
    }

    /// <summary>
    /// Completes an accepted hunt from the server's side. Call it after the hunt was accepted in
    /// the lodge; the callers then wait until the dialog's accept button appears.
    /// </summary>
    void FinishHunt()
    {
        Steps(200); // until he is out of the village
        Game.Run(() =>
        {
            // Twelve kills, the same total as the 5 and 7 of the restart test. Each is a new boar
            // at the hero's own place and position, and only GuildHunting is told.
            for (var i = 0; i < 12; i++)
                Game.The<GuildHunting>().Killed(My, new(1, Game.Data.Monster(Ids.Monster.SnowBoar)!, My.Place!, My.Position));
        });
    }

    /// <summary>
    /// Reaches the lodge twice, closing it the first time and accepting the hunt the second, then
    /// hands the hunt in and donates the trophy.
    /// </summary>
    [Fact]
    public void A_hunt_yields_a_trophy_and_donating_it_rewards_the_whole_guild()
    {
        Found();
        Play(EnAutoStateType.GuildHunting);
        Until(() => Me.Shown(Lodge + "ButtonGuildHunting"), 60);
        Picture("guild-hunt");
        Tap(Lodge + "ButtonClose");
        Assert.False(Me.Do(() => Manager.Auto)); // a player who closed the lodge isn't led back to it
        Play(EnAutoStateType.GuildHunting);
        Until(() => Me.Shown(Lodge + "ButtonGuildHunting"), 60);
        // Tries to donate before the hunt has yielded a trophy. The hunt must still be accepted
        // normally by the next tap.
        Tap(Lodge + "ButtonDonate");
        Tap(Lodge + "ButtonGuildHunting");
        Assert.Equal((EnGuildHuntingState.Accepted, true), Me.Do(() => (Manager.GuildHuntingState, Manager.Auto)));
        FinishHunt();
        Until(() => Me.Shown(Accept), 90);
        Lag = 1; // the local server answers before the next frame
        Me.App.Input.LookUp();
        // Confirms the dialog with the space bar instead of a tap. Key down and key up come
        // without a step between them, so the client has to cope with both arriving together.
        Me.App.Input.KeyDown(Key.Space);
        Me.App.Input.KeyUp(Key.Space);
        Steps(9);
        Assert.Equal("Hunts today 1 / 1", Read(Lodge + "TextCount"));
        Tap(Lodge + "ButtonDonate");
        // Donating uses the trophy up, so the button must not be ready a second time.
        Assert.False(IsReady(Lodge + "ButtonDonate"));
        Assert.True(Me.Do(() => Manager.HasGift(EnHelper.GuildHunting)));
        Assert.Empty(Me.Errors);
    }

    /// <summary>
    /// Covers a late answer: the player hands in the hunt and opens the settings before the server
    /// has replied. The reply must not put the lodge on top of them.
    /// </summary>
    [Fact]
    public void After_a_hunt_the_lodge_does_not_open_over_what_the_player_has_gone_on_to()
    {
        Found();
        Play(EnAutoStateType.GuildHunting);
        Answer(Lodge + "ButtonGuildHunting");
        FinishHunt();
        Until(() => Me.Shown(Accept), 90);
        // The long lag holds the answer back until the settings page is open. It is set only now,
        // so the steps before aren't slowed down.
        Lag = 30;
        TapQuickly(Accept);
        Open(EnMainMenu.Setting, EnSubMenu.BattleSetting);
        // Waiting for this state proves that the answer has arrived. Only then, and after a few
        // more steps, does a lodge that isn't shown mean that it stays closed rather than that it
        // is late.
        Until(() => Me.Do(() => Manager.GuildHuntingState) == EnGuildHuntingState.Competed);
        Steps(6);
        Assert.False(Me.Shown(Lodge + "TextCount"));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_supply_cart_that_arrives_in_time_rewards_the_guild()
    {
        Found();
        Play(EnAutoStateType.GuildSupplySupport);
        Answer(Accept);
        // Either condition will do: the hero sits in the cart, or his player object has taken on
        // the cart state.
        Until(() =>
            Me.Do(() =>
                CsCartManager.Instance.IsMyHeroRidingCart
                || CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsTransformationStateCart()
            )
        );
        Picture("guild-supplies");
        // The ride needs its own start once the hero has the cart. The larger limit in the next
        // call leaves time for the journey to the dialog at its end.
        Play(EnAutoStateType.GuildSupplySupport);
        Answer(Accept, 300);
        // The state is back at None while the day's start count stays 1, so a finished delivery
        // still counts as today's.
        Assert.Equal(
            (40, 500L, 20, EnGuildSupplySupportState.None, 1),
            Me.Do(() =>
                (
                    Manager.GuildContributionPoint,
                    Manager.Fund,
                    Manager.BuildingPoint,
                    Manager.GuildSupplySupportState,
                    Manager.Guild!.DailyGuildSupplySupportQuestStartCount
                )
            )
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_guild_page_counts_daily_and_weekly_targets()
    {
        Found();
        // Reads which content is today's target instead of assuming one, so the test works for
        // each of the five entries in `works`.
        var content = Me.Do(() => Manager.Guild!.DailyObjectiveContentId);
        Open(EnMainMenu.Guild, EnSubMenu.GuildEvent);
        Picture("guild-events");
        Assert.Equal(Me.Do(() => CsGameData.Instance.GetGuildContent(content)!.Name), Read(Events + "PanelLeft/DailyMission/TextMission"));
        Tap(Events + "PanelLeft/DailyMission/ButtonNotice");
        Assert.True(Me.Do(() => Manager.GuildDailyObjectiveNoticeRemainingCoolTime > Time.Real));
        // The order must follow the content ids, which start at 1 while the array starts at 0.
        // Content 2, for example, takes works[1], which is GuildHunting. An id above 5 would
        // throw.
        Deed[] works = [Deed.GuildMission, Deed.GuildHunting, Deed.GuildAltar, Deed.GuildFoodWarehouse, Deed.GuildFarm];
        Game.Run(() => Game.Features.ToList().ForEach(feature => feature.Did(My, works[content - 1], 1)));
        Steps(6);
        Tap(Events + "PanelLeft/DailyReward/RewardButtonList/ButtonReward1");
        // One member has reached the target, so the first reward is received and both the daily
        // and the weekly count stand at 1.
        Assert.Equal(
            (1, 1, 1),
            Me.Do(() =>
                (
                    Manager.GuildDailyObjectiveRewardReceivedNo,
                    Manager.Guild!.DailyObjectiveCompletionMemberCount,
                    Manager.Guild.WeeklyObjectiveCompletionMemberCount
                )
            )
        );
        Tap(Events + "PanelLeft/DailyReward/RewardButtonList/ButtonReward2");
        Assert.Equal("Rewards", Read(Events + "PopupDailyReward/ImageBackground/Text"));
        Picture("guild-events-reward");
        // Escape must close only the reward popup and leave the page beneath it open.
        Me.App.Input.KeyDown(Key.Escape);
        Steps(3);
        Assert.Equal((false, true), (Me.Shown(Events + "PopupDailyReward"), Me.Shown(Events + "PanelLeft")));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_reminder_leads_back_to_a_daily_target_that_is_only_partly_done()
    {
        const int missions = 1;
        const string talk = "PopupChat/ImageBackGround/ScrollViewChat/Viewport/Content";
        Found();
        // Reports a single mission, which leaves the daily target begun but not reached. It has to
        // come before the reminder, whose content id stands for the same target.
        Game.Run(() => Game.Features.ToList().ForEach(feature => feature.Did(My, Deed.GuildMission, 1)));
        // Hear hands the event to the client directly. The hero's short profile comes from the
        // server's data, so it is built inside Game.Run.
        Me.Hear(new SEBGuildDailyObjectiveNoticeEventBody { contentId = missions, hero = Game.Run(() => Game.The<Profiles>().Short(My)) });
        Tap("PopupMiniChat");
        // [^1] takes the last chat entry, where the reminder is expected. Tapping it must switch
        // automatic play on, which the next line waits for.
        Me.Do(() => Me.App.Input.Tap(Scenes.GetNode(talk).Children[^1].Get("TextArea")));
        Until(() => Me.Do(() => Manager.Auto));
        Assert.Empty(Me.Errors);
    }
}
