/*
 * Plays the sample world through one or two clients and checks that heroes travel, fight and
 * follow quests by themselves. The tests give an order through the client's event hubs or by a
 * tap, then poll with Until or let a number of Steps pass. The client's singletons are reached
 * inside client.Do or Ask, and the server's heroes are changed inside Game.Run. The long quest run
 * rests on Leads, which acts a little on each poll with the help of AnswerTalks, FightOn and
 * IsLed. TwoQuestsTests covers battle mode and auto-play when one quest follows another.
 */
using Mrvn;
using SampleWorld;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>Auto-play in the sample world, with all its monsters.</summary>
[Collection("Measured")]
public sealed class AutoPlayTests : SceneTest
{
    /// <summary>
    /// The var pattern only names the quest within the expression and matches whatever First
    /// returns, so default is not reached. With no such quest, First throws.
    /// </summary>
    Vector3 Slimes => Data.mainQuests.First(quest => quest.targetMonsterId == Ids.Monster.DewSlime) is var hunt
        ? new(hunt.targetXPosition, hunt.targetYPosition, hunt.targetZPosition) : default;

    /// <summary>
    /// Call this inside client.Do or Ask: Hunt relies on that to get the hero of the client it runs
    /// for.
    /// </summary>
    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    /// <summary>Taps the quest board until the hero sets off; at first, the loading screen may still cover it.</summary>
    internal static bool IsLed(CsQuestManager quests, string entry)
    {
        // Once auto-play is on, further calls leave the board alone, so this can be polled.
        if (!quests.Auto)
            App.Current.Input.Tap(Scenes.GetNode("Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/" + entry));
        return quests.Auto;
    }

    /// <summary>Simulates a player who skips through conversations and accepts everything.</summary>
    internal static void AnswerTalks()
    {
        if (Scenes.FindNode("Canvas2/PanelDialog") is not { } panel || !panel.Get<CsPanelDialog>().IsDialogShowing)
            return;
        // The order is a priority, and one call taps at most one button: if both accept and next
        // are active, the offer is accepted, and the next call looks at the dialog afresh.
        foreach (var button in (string[])["ButtonAccept", "ButtonSkip", "ButtonNext"])
            if (panel.Get("Frame/" + button).Active)
            {
                App.Current.Input.Tap(panel.Get("Frame/" + button));
                return;
            }
    }

    /// <summary>In a dungeon, the player has to tell the hero to fight.</summary>
    internal static void FightOn()
    {
        // The toggle has to be off, so repeated calls don't tap it again once it is on.
        if (
            Scenes.FindNode("PanelDungeonQuest/ToggleDungeonQuest")?.Get<Toggle>()
            is { On: false, Interactable: true, Node.ActiveInTree: true } fight
        )
            App.Current.Input.Tap(fight.Node);
    }

    [Fact]
    public void Auto_play_takes_a_new_hero_through_the_first_quests()
    {
        var client = Play("Ayla");
        LeadTo(client, 3);
        // Auto-battle doesn't stop the hero from picking herbs.
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        LeadTo(client, 7);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));

        // A hero who has left the mill too early is asked to return and guard it.
        Until(() => Leads(client) && IsAtMill() && client.Do(() => CsIngameData.Instance.ActiveScene), seconds: 120);
        client.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => client.Do(() => !IsAtMill() && CsIngameData.Instance.ActiveScene));
        // Leads taps the quest board only while nothing is being asked, so the question stays open
        // for the tap that follows.
        Until(() => Leads(client) && client.Do(() => CsPanelModal.IsAsking), seconds: 60);
        client.Do(() => App.Current.Input.Tap(Scenes.GetNode("PanelModal/CommonModal/Buttons/Button1")));
        Until(() => client.Do(IsAtMill));
        // Outside, auto-play continues without another tap, and ends with the quest.
        Until(() => Leads(client, onlyTalks: true) && client.Do(() => Story.MainQuest!.GetMainQuestNo()) == 8, seconds: 900);
        Assert.False(client.Do(() => Story.Auto));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));

        bool IsAtMill() => client.Hero.LocationId == Ids.Location.MillNight;
    }

    /// <summary>Lets auto-play run until the hero reaches this quest, reviving the hero if necessary.</summary>
    void LeadTo(SceneClient client, int quest) =>
        Until(() => Leads(client) && client.Do(() => Story.MainQuest!.GetMainQuestNo()) == quest, seconds: 900);

    /// <summary>
    /// Returns true in each case, so that it can stand before the real condition in an Until and
    /// act once per poll. While no scene is active, it does no more than answer talks. The order of
    /// the checks counts: a dead hero is revived first, a hero in a dungeon is told to fight, and
    /// the quest board is tapped only outside, with no question or dialog open. With onlyTalks,
    /// that last step is left out, but reviving and fighting in dungeons remain.
    /// </summary>
    static bool Leads(SceneClient client, bool onlyTalks = false) => client.Do(() =>
    {
        AnswerTalks();
        if (!CsIngameData.Instance.ActiveScene)
            return true;
        if (Player.Dead)
            CsCommandEventManager.Instance.SendImmediateRevive();
        else if (CsUIData.Instance.DungeonInNow != EnDungeon.None)
            FightOn();
        else if (
            !onlyTalks
            && !CsPanelModal.IsAsking
            && Scenes.FindNode("Canvas2/PanelDialog") is { } panel
            && !panel.Get<CsPanelDialog>().IsDialogShowing
        )
            IsLed(Story, "MainQuest");
        return true;
    });

    [Fact]
    public void Auto_battle_finds_and_kills_monsters()
    {
        var client = Play("Ayla");
        var kills = 0;
        GoTo(client, Ids.Continent.Brookhollow, Slimes);
        // Kills are counted by gains of experience, so a kill that brings none would be missed.
        client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => kills++);
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Until(() => kills >= 3, seconds: 120);
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    [Fact]
    public void Going_to_an_NPC_ends_auto_battle()
    {
        var client = Play("Ayla");
        GoTo(client, Ids.Continent.Brookhollow, Slimes);
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Steps(30);
        var npc = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Marn)!);
        client.Do(() => CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.InitEntranceLocationParam, npc));
        Until(() => client.Do(() => !Player.IsAutoPlaying), seconds: 60);
        // Thirty steps make a second of game time, so auto-battle, if it were still on, would have
        // three seconds to draw the hero away from the NPC and fail the distance check.
        Steps(90);
        Assert.InRange(Vector3.Distance(client.Position, npc.Position), 0, npc.InteractionMaxRange + 1);
    }

    [Fact]
    public void Auto_battle_walks_to_monsters_out_of_sight()
    {
        const float outOfSight = 30;
        var client = Play("Ayla");
        // GoTo accepts a distance of up to 3 from its target, so the hero starts 27 to 33 away
        // from the slimes. To come within 15, he has to get at least 12 closer.
        GoTo(client, Ids.Continent.Brookhollow, Slimes - Vector3.UnitX * outOfSight);
        client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto));
        Until(() => Vector3.Distance(client.Position, Slimes) < outOfSight / 2, seconds: 15);
    }

    [Fact]
    public void Automatic_movement_continues_after_a_portal()
    {
        var client = Play("Ayla");
        var npc = client.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Kesh)!);
        Game.Run(() => Game.People.Hero(client.Hero.HeroId)!.Sheet.Level = 6); // beginners can't enter the gorge
        // The trip needs a portal only if the NPC is on another continent, so this is checked
        // first.
        Assert.NotEqual(client.Hero.LocationId, npc.ContinentId);
        var arrived = 0;
        client.Do(() =>
        {
            CsGameEventToUI.Instance.EventArrivalNpcByAuto += (id, _) => arrived = id;
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.InitEntranceLocationParam, npc);
        });
        Until(() => arrived != 0, seconds: 180);
        Assert.Equal((Ids.Npc.Kesh, npc.ContinentId), (arrived, client.Hero.LocationId));
        Assert.InRange(Vector3.Distance(client.Position, npc.Position), 0, npc.InteractionMaxRange);

        // The NPC may already be right next to the hero, but a conversation would close the page that the player has open, or begin
        // behind the question that somebody has asked him.
        var hub = client.Do(() => CsGameEventUIToUI.Instance);
        (Action Open, Action Close)[] busy =
        [
            (() => hub.OnEventConfirm("Go there now?", "Yes", null, "No", null, true), CsPanelModal.WithdrawQuestion),
            (() => hub.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null), hub.OnEventCloseAllPopup),
        ];
        foreach (var (open, close) in busy)
        {
            // This still holds the ID from the last arrival, so without the reset the checks below
            // would see an old value.
            arrived = 0;
            client.Do(() =>
            {
                // The page or question opens before the order and in the same call, so the hero
                // can't arrive in between. Two seconds without an arrival show that the talk is
                // held back; after closing, it has to come without a new order.
                open();
                CsGameEventToIngame.Instance.OnEventNpcAutoMove(client.Hero.InitEntranceLocationParam, npc);
            });
            Steps(60);
            Assert.Equal(0, arrived);
            client.Do(close);
            Until(() => arrived == Ids.Npc.Kesh, seconds: 5);
        }
        Assert.False(client.Do(() => Player.IsAutoPlaying));
        Assert.False(client.Errors.Any(), string.Join("\n", client.Errors));
    }

    [Fact]
    public void A_portal_retries_until_the_server_has_seen_the_hero_arrive()
    {
        var client = Play("Ayla");
        var hero = Game.People.Hero(client.HeroId)!;
        var portal = client.Do(() => CsGameData.Instance.GetPortal(Ids.Portal.BeaconHill)!);
        Game.Run(() => hero.Sheet.Level = 6);
        // Warp moves the hero on the client, while the server's position for him is set separately
        // below. Between the two, LatePortalId has to name this portal; once the server has him
        // there as well, the gorge has to load without further input.
        client.Do(() => Player.Node.Get<Agent>().Warp(portal.Position));
        Until(() => client.Do(() => CsCommandEventManager.Instance.LatePortalId) == portal.PortalId);
        Game.Run(() => hero.Position = new(portal.Position.X, portal.Position.Y, portal.Position.Z));
        Until(() => client.Do(() => CsIngameData.Instance.Scene?.Node.Name == "Area3_PalmirGorge") && client.Stands, 60);
    }

    /// <summary>Runs for a few minutes of game time; set HUNT_MINUTES=60 for an hour.</summary>
    [Fact]
    public void Two_heroes_hunt_unattended_without_leaking_memory()
    {
        // Memory is sampled at the start of each minute and compared from the second sample on.
        // The test therefore needs 2 minutes to have memory[1] and to reach the forced death at
        // second 60, and 3 to compare two different samples. With the default of 3, samples fall
        // in seconds 0, 60 and 120, the last may exceed the second by less than 1 MiB, and each
        // hero needs 9 kills.
        var minutes = int.Parse(Environment.GetEnvironmentVariable("HUNT_MINUTES") ?? "3");
        SceneClient[] hunters = [Play("Ayla"), Play("Brom", Ids.Job.Witch)];
        var (memory, kills, deaths) = (new List<long>(), new int[2], 0);
        foreach (var (i, hunter) in hunters.Index())
        {
            GoTo(hunter, Ids.Continent.Brookhollow, Slimes);
            hunter.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => kills[i]++);
        }
        for (var second = 0; second < minutes * 60; second++)
        {
            if (second == 60)
                Game.Run(() => Game.People.Hero(hunters[0].Hero.HeroId)!.Sheet.Hp = 1); // the next hit is fatal
            // Hunt runs once a second for each client, so a hero who is still dead a second later
            // is counted again. The test needs no more than a count above zero.
            foreach (var hunter in hunters)
                deaths += hunter.Do(Hunt);
            Steps(30);
            if (second % 60 == 0)
                memory.Add(Measure(hunters));
        }
        Assert.All(hunters, hunter => Assert.False(hunter.Errors.Any(), string.Join("\n", hunter.Errors.Take(5))));
        Assert.All(kills, count => Assert.True(count >= minutes * 3, $"{count} kills"));
        Assert.True(deaths > 0);
        Assert.True(
            memory[^1] - memory[1] < 1 << 20,
            "Kilobytes after each minute: " + string.Join(" ", memory.Select(bytes => bytes >> 10))
        );
    }

    /// <summary>Continues hunting or revives the hero. Returns 1 for a death.</summary>
    static int Hunt()
    {
        if (Player.Dead)
        {
            CsCommandEventManager.Instance.SendImmediateRevive();
            return 1;
        }
        if (CsIngameData.Instance.AutoBattleMode == EnBattleMode.None)
            CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto);
        return 0;
    }

    /// <summary>The total memory in use, without the log lines kept by the test itself.</summary>
    long Measure(SceneClient[] clients)
    {
        // The lines are dropped before the collection, or their growth would look like a leak.
        // Warnings and anything graver stay in the clients' logs.
        foreach (var client in clients)
            client.Log.RemoveAll(line => line.Level < LogLevel.Warning);
        Log.Clear();
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    void GoTo(SceneClient client, int continentId, Vector3 position)
    {
        Assert.True(
            client.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(continentId, client.Hero.InitEntranceLocationParam, position, 0))
        );
        // Auto-play being off doesn't prove that the hero got there, so the distance is checked as
        // well.
        Until(() => client.Do(() => !Player.IsAutoPlaying), seconds: 120);
        Assert.InRange(Vector3.Distance(client.Position, position), 0, 3);
    }
}

/// <summary>Tests that measure the whole process run alone.</summary>
[CollectionDefinition("Measured", DisableParallelization = true)]
public sealed class Measured;

/// <summary>
/// Checks what becomes of battle mode and auto-play when one quest is started over another, and
/// what taps on the stop button leave. Doing pairs the two because either can be on without the
/// other: a fight begun by hand is (Manual, false).
/// </summary>
public sealed class TwoQuestsTests : QuestRoad
{
    const string Stop = "Canvas/PanelQuest/ButtonAutoCancel";
    const string Attack = "PanelSkill/ButtonSkill0";

    (EnBattleMode, bool) Doing => Ask(() => (CsIngameData.Instance.AutoBattleMode, Player.IsAutoPlaying));

    string Mode => Ask(() => Scenes.GetNode("PanelConsumItemMenu/ButtonBattle/Text").Get<Label>().Text);

    /// <summary>
    /// The sub-quest gets half a second to start before the given action runs, and the main quest
    /// gets another half before the test looks. At least one sub-quest must have been accepted, or
    /// First throws.
    /// </summary>
    void PlayTwo(Action? between = null)
    {
        Begin(level: 20);
        Steps(30);
        Me.Do(() =>
            CsQuestAutoPlayDispatcher.StartAutoPlay(
                EnQuestType.SubQuest,
                CsSubQuestManager.Instance.GetAcceptionSubQuestList().First().SubQuest.QuestId,
                false
            )
        );
        Steps(15);
        between?.Invoke();
        Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false));
        Steps(15);
    }

    [Fact]
    public void Auto_battle_started_by_one_quest_ends_with_the_next()
    {
        PlayTwo();
        Tap(Stop);
        Assert.Equal((EnBattleMode.None, false), Doing);
    }

    /// <summary>Otherwise he would play on without skills and without stepping out of red rings.</summary>
    [Fact]
    public void A_quest_takes_over_from_a_fight_begun_with_the_attack_button()
    {
        // Stop ends the sub-quest first, so the attack button begins a fight with no quest behind
        // it. The main quest then has to turn Manual into Auto, and a single stop clears
        // everything.
        PlayTwo(between: () =>
        {
            Tap(Stop);
            Tap(Attack);
            Assert.Equal((EnBattleMode.Manual, false), Doing);
        });
        Assert.Equal((EnBattleMode.Auto, true), Doing);
        Tap(Stop);
        Assert.Equal(((EnBattleMode.None, false), false), (Doing, Me.Shown(Stop)));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_hero_on_the_way_to_one_errand_turns_at_once_to_the_next_that_the_player_chooses(bool onBoard)
    {
        Begin();
        Steps(30);
        // Needs at least two accepted sub-quests whose destinations lie apart, since the change of
        // course is recognised by a MovePos that isn't near the earlier one.
        int[] errands = Ask(() => CsSubQuestManager.Instance.GetAcceptionSubQuestList().Select(held => held.SubQuest.QuestId).ToArray());
        Choose(errands[0]);
        Until(() => Ask(() => Player.State == CsHero.EnState.MoveToPos));
        var way = Ask(() => Player.MovePos);
        Choose(errands[1]);
        Until(() => Ask(() => Player.State == CsHero.EnState.MoveToPos && !Player.MovePos.Near(way)), 2);
        Assert.Equal(errands[1], Ask(() => CsSubQuestManager.Instance.AutoHeroSubQuest?.SubQuest.QuestId));

        void Choose(int errand)
        {
            if (onBoard)
                Tap($"Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/SubQuest{errand}");
            else
                Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, errand, false));
        }
    }

    [Fact]
    public void A_hero_who_plays_automatically_still_does_after_a_talk_or_a_ride()
    {
        PlayTwo();
        // The reset must not end auto-battle while a quest is playing: the button still reads
        // "Auto", and a tap on attack doesn't switch to Manual.
        Me.Do(() => Player.ResetBattleMode());
        Steps(1);
        Assert.Equal("Auto", Mode);
        Tap(Attack);
        Assert.NotEqual(EnBattleMode.Manual, Doing.Item1);
        Tap(Stop);
        Assert.Equal("Off", Mode);
    }

    [Fact]
    public void A_fight_that_the_player_has_chosen_goes_on_after_the_quest_until_it_is_stopped_too()
    {
        // Unlike a fight begun with the attack button, one chosen with the battle button outlives
        // the quest: the first stop ends auto-play and leaves Manual, and the second ends the
        // fight and hides the stop button.
        PlayTwo(between: () => Tap("Canvas/PanelConsumItemMenu/ButtonBattle"));
        Tap(Stop);
        Assert.Equal((EnBattleMode.Manual, false), Doing);
        Tap(Stop);
        Assert.Equal(((EnBattleMode.None, false), false), (Doing, Me.Shown(Stop)));
    }
}
