/*
 * Lets a dungeon, a banishment or a lesson cut into what the hero is doing and checks what remains
 * of it on the client. Talk, Fly and Travel begin such deeds, and Banish takes the hero away from
 * where he is. Arrival in a dungeon is recognised by two things together: the server's hero has a
 * place that isn't a continent, and the client stands. Standing alone would already be true before
 * he leaves. Where the moment matters, tests hook into EventDungeonSetOut, which the client raises
 * on departure.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// The player is doing something else while waiting for a party. When the dungeon begins, nothing may hold the hero back.
/// </summary>
public sealed class CalledAwayTests : SceneTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 30;

    static void Talk() => CsGameEventUIToUI.Instance.OnEventNpcTalk(new(Ids.Npc.Wren, "Wren", "So you want to know how it all began.", []));

    /// <summary>A cutscene as shown at the end of some quests.</summary>
    static void Fly() =>
        typeof(CsSceneIngameMainQuestDungeon)
            .GetMethod("Direct", System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!
        .Invoke(CsIngameData.Instance.Scene, ["Prefab/Cinema/MainQuest_10", false]);

    [Theory, InlineData(nameof(Talk)), InlineData(nameof(Fly))]
    public void A_dungeon_that_begins_ends_what_the_hero_was_doing(string deed)
    {
        var me = Play("Ayla");
        Steps(30);
        // The main canvas must both take input and be fully opaque. If only one were checked, a
        // screen that is visible but dead, or usable but faded, would pass.
        bool HasScreen() => me.Do(() => Scenes.GetNode("MainUI/Canvas").Get<Canvas>() is { TakesInput: true, Rect.Alpha: 1 });
        Assert.True(HasScreen());
        me.Do(() => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1));
        Steps(30);
        // The deed begins after the search but before the call. The screen has to be gone at
        // first, which proves that there was something for the dungeon to end.
        me.Do(deed == nameof(Talk) ? Talk : Fly);
        Steps(5);
        Assert.False(HasScreen());
        Until(() => Game.People.Hero(me.HeroId)!.Place is { IsContinent: false } && me.Stands, seconds: 90);
        Until(HasScreen);
        Assert.False(me.Shown("Canvas2/PanelDialog/Frame"));
        Assert.Empty(me.Errors);
    }

    static void Travel(SceneClient me) => me.Do(() =>
    {
        CsGameEventToIngame.Instance.OnEventNpcAutoMove(me.Hero.Nation!.NationId, CsGameData.Instance.GetNpcInfo(Ids.Npc.Kesh)!);
        GoTo.HasSetOut(EnAutoStateType.Move);
    });

    [Fact]
    public void A_dungeon_that_begins_also_ends_a_journey_to_another_land()
    {
        var me = Play("Ayla");
        me.Do(() => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1));
        Steps(150);
        // The search already runs for 150 steps, so the call comes while the hero is travelling. A
        // cancel button left at the end would mean that the journey outlived the change of place.
        Travel(me);
        Until(() => Game.People.Hero(me.HeroId)!.Place is { IsContinent: false } && me.Stands, seconds: 60);
        Steps(30);
        Assert.False(me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
    }

    [Fact]
    public void A_lesson_ends_a_journey()
    {
        var me = Play("Ayla");
        Travel(me);
        me.Do(() => CsGameEventToIngame.Instance.OnEventStartTutorial());
        // Taken once the lesson has begun. After its end the hero must stand on exactly this spot,
        // so even a single step of a resumed journey would be noticed.
        var start = me.Position;
        me.Do(() => CsGameEventToIngame.Instance.OnEventTutorialEnd());
        Steps(30);
        Assert.Equal((start, false), (me.Position, me.Shown("Canvas/PanelQuest/ButtonAutoCancel")));
    }

    /// <summary>Otherwise, spells at the guild's altar follow one another until it is full.</summary>
    [Fact]
    public void A_hero_called_from_the_altar_leaves_after_the_current_spell()
    {
        var me = Play("Ayla", equip: hero => hero.Sheet.OwnDia = 1000);
        me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(60);
        me.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
        // The guild's territory isn't a continent either, so the same condition serves here as for
        // a dungeon.
        Until(() => Game.People.Hero(me.HeroId)!.Place is { IsContinent: false } && me.Stands, seconds: 60);
        var altar = me.Do(() => CsGameData.Instance.GuildAltar!.GuildTerritoryNpc!.Position);
        // Puts the hero right at the altar instead of letting him walk there.
        me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<Agent>().Warp(altar));
        Steps(60);
        me.Do(() => CsGuildManager.Instance.SendGuildAltarSpellInjectionMissionStart());
        // The spell must really be under way before the hero is called to the pond, or there would
        // be nothing to finish first.
        Until(() => me.Do(() => CsOffers.Instance.Work is CsOfferGuildAltar));
        var pond = me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.GuildFishing));
        me.Do(() => pond.Start(0));
        // The pond's auto play is on at once, although the hero is still busy at the altar. The
        // wait that follows ends when it switches itself off.
        Assert.True(me.Do(() => pond.Auto));
        Until(() => me.Do(() => !pond.Auto), seconds: 90);
        // Another spell would have raised the points further. Exactly 20 shows that the current
        // one was completed and no other followed.
        Assert.Equal(20, me.Do(() => CsGuildManager.Instance.GuildMoralPoint));
    }

    /// <summary>The party is complete just as the screen fades out for a main quest dungeon.</summary>
    [Fact]
    public void A_hero_called_on_the_way_into_a_main_quest_dungeon_follows_the_call()
    {
        var me = Play("Ayla", equip: hero =>
            hero.State<MainQuests.Story>().No = Data.mainQuests.First(quest => quest.targetDungeonId > 0).mainQuestNo
        );
        me.Do(() =>
        {
            // The handler asks for the main quest's dungeon at the very moment of departure, so
            // that two ways out compete. It is attached before the search so that it can't miss
            // the call.
            CsDungeonManager.Instance.EventDungeonSetOut += CsMainQuestDungeonManager.Instance.ContinentExit;
            CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1);
        });
        Until(() => Game.People.Hero(me.HeroId)!.Place is { IsContinent: false } && me.Stands, seconds: 60);
        // Gives a belated second departure time to show itself before the place and the fade are
        // checked.
        Steps(90);
        Assert.Equal(EnDungeon.SoulCoveter, me.Do(() => CsUIData.Instance.DungeonInNow));
        Assert.False(me.Shown("PanelFade/Image"));
        Assert.Empty(me.Errors);
    }

    /// <summary>The party is complete just as the hero enters a chapter of a biography, which he can't any more.</summary>
    [Fact]
    public void A_hero_called_into_a_dungeon_stays_in_it_when_another_one_refuses_him()
    {
        var me = Play("Ayla");
        me.Do(() =>
        {
            // Asks for the biography's dungeon during the departure. The refusal must not reset
            // what the client knows about the dungeon it is entering, so both the current dungeon
            // and its exit button are checked.
            CsDungeonManager.Instance.EventDungeonSetOut += () => CsDungeonManager.Instance.ContinentExitForBiographyQuest(1);
            CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1);
        });
        Until(() => Game.People.Hero(me.HeroId)!.Place is { IsContinent: false } && me.Stands, seconds: 60);
        Assert.Equal(EnDungeon.SoulCoveter, me.Do(() => CsUIData.Instance.DungeonInNow));
        Assert.True(me.Shown("PanelMenuTop/ButtonList/ButtonExit"));
    }

    [Fact]
    public void A_hero_who_is_banished_arrives_on_foot_and_goes_on_with_the_story()
    {
        var me = Play("Ayla", equip: hero =>
        {
            hero.State<MainQuests.Story>().No = 30;
            Game.The<Mounts>().Give(hero, Ids.Mount.Stag);
        });
        me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Steps(10);
        me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        // He has to be riding when he is banished; otherwise arriving on foot would prove nothing.
        Until(() => me.Hero.IsRiding);
        Banish(me);
        // The story's own kind of auto play must be at work again, without the player having asked
        // for it anew.
        Until(() => me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().AutoPlay is CsPlayThemeQuestMain));
        Assert.Empty(me.Errors);
    }

    void Banish(SceneClient me)
    {
        // The server moves the hero first, then the client hears of it.
        Game.Run(() => Game.The<Continents>().SendToSafety(Game.People.Hero(me.HeroId)!));
        me.Hear(new SEBContinentBanishedEventBody { targetContinentId = Ids.Continent.Brookhollow, targetNationId = me.Hero.Nation!.NationId });
        // Waits for the departure before the arrival. The hero still stands when the event comes,
        // so waiting only for him to stand would end at once.
        Until(() => !me.Stands);
        Until(() => !me.Hero.IsRiding); // near the server, the next ride may begin right after the arrival
        Until(() => me.Stands);
    }

    [Fact]
    public void A_hero_called_away_from_his_work_can_begin_again()
    {
        const int herbs = 3;
        const string button = "PanelSkill/ButtonNpcInteraction";
        var me = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = herbs);
        void GoThere()
        {
            // The button alone isn't enough, as the hero may still be walking. Waiting until he is
            // idle also notices, on the second visit, work that was never ended by the banishment.
            me.Walk(me.Do(() => CsGameData.Instance.GetMainQuest(herbs)!.TargetPosition));
            Until(() => me.Shown(button) && me.Do(() => CsIngameData.Instance.IngameManagement!.IsHeroStateIdle()), seconds: 60);
        }
        GoThere();
        me.Tap(button);
        // Banished only after the work has really begun, so that there is something to break off.
        Until(() => me.Do(() => CsContinentObjectManager.Instance.Isinteracting));
        Banish(me);
        GoThere();
        Assert.Empty(me.Errors);
    }

    [Fact]
    public void People_can_be_heard_after_a_cutscene_was_cut_short()
    {
        var me = Play("Ayla");
        // Twenty steps into the cutscene the hero is banished, so its end is never reached. The
        // talk afterwards shows whether the dialog can still open.
        me.Do(Fly);
        Steps(20);
        Banish(me);
        me.Do(Talk);
        Until(() => me.Shown("Canvas2/PanelDialog/Frame"));
        Assert.Empty(me.Errors);
    }

    [Fact]
    public void Cancelling_the_search_too_late_still_leads_into_the_dungeon()
    {
        var me = Play("Ayla");
        var isCalled = false;
        me.Do(() =>
        {
            CsDungeonManager.Instance.EventDungeonSetOut += () => isCalled = true;
            CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1);
        });
        Steps(30);
        Lag = 60; // the dungeon has finished loading before the response arrives
        // The cancellation is sent only after the client has set out, which makes it too late for
        // certain. The lag begins after the search was sent, so it delays the answer to the
        // cancellation and not the start of the search.
        Until(() => isCalled, seconds: 60);
        me.Do(() => CsDungeonManager.Instance.SendSoulCoveterMatchingCancel());
        Until(() => Game.People.Hero(me.HeroId)!.Place is { IsContinent: false } && me.Stands, seconds: 60);
    }
}
