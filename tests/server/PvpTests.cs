/*
 * Lets heroes of two nations strike at each other in a game whose time the tests move with Pass,
 * and checks who is hurt, who is protected and what a victory brings. Fighter and Rival place
 * their heroes on the same spot and wait until the protection after appearing is over. A test then
 * changes the circumstances and asks Hurts or StrikeDown for the outcome. Heard takes the events
 * of one type out of what a player has received, so events of an earlier blow have to be fetched
 * before a new one is judged.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>Heroes of different nations, outside of wars: who can attack whom, and what a victory is worth.</summary>
public sealed class PvpTests : BraveWorld
{
    const int Own = 1, Foreign = 2;

    /// <summary>Whoever appears before a rival can't be attacked at once.</summary>
    const double Peace = 6;

    /// <summary>
    /// Fighters share one spot, so distance doesn't decide whether a blow lands unless a test moves
    /// somebody. The second spot is for the cases where people talk.
    /// </summary>
    static readonly PDVector3 s_field = new(0, .8f, -60), s_besideWren = new(3, .8f, -19);

    /// <summary>A hero in the field, far from anybody to talk to.</summary>
    Player Fighter(string name, int level = 30, int nationId = Own)
    {
        // The wait comes after the change, so the hero is open to attack on return. Making a
        // second fighter passes the same time for the first one, too.
        var player = Veteran(name, level);
        Change(player, hero => (hero.Sheet.NationId, hero.Position) = (nationId, s_field));
        Pass(Peace);
        return player;
    }

    Player Rival(string name, int level = 30) => Fighter(name, level, Foreign);

    static PDHitTarget At(Player player) => new PDHeroHitTarget(player.HeroId);

    /// <summary>
    /// A blow counts if the victim hears of a hit on himself that isn't marked as immortal; no
    /// event at all means unhurt as well. Hits that the victim has heard but nobody has fetched
    /// would count, too, so fetch them first if there was a fight before.
    /// </summary>
    bool Hurts(Player one, Player other)
    {
        one.Hit(1, At(other));
        return other.Heard<SEBHeroHitEventBody>().Any(hit => hit.heroId == other.HeroId && !hit.hitResult.isImmortal);
    }

    /// <summary>
    /// With 1 health left, a single blow is enough, whatever the levels. The fallen must not be
    /// protected, or the check at the end fails. His hit event stays unread, which matters to a
    /// later Hurts.
    /// </summary>
    void StrikeDown(Player victor, Player fallen)
    {
        Change(fallen, hero => hero.Sheet.Hp = 1);
        victor.Hit(1, At(fallen));
        Assert.Equal(0, HeroOf(fallen).Sheet.Hp);
    }

    void Hide(Player player)
    {
        Give(player, (Ids.Item.MistScroll, 1));
        player.Ask<DistortionScrollUseResponseBody>(
            new DistortionScrollUseCommandBody { slotIndex = SlotOf(player, Ids.Item.MistScroll) }
        );
    }

    /// <summary>The first donations make both heroes rulers. The strongest nation can only propose an alliance.</summary>
    void Ally(Player one, Player other)
    {
        foreach (var ruler in new[] { one, other })
            for (var i = 0; i < 5; i++)
                ruler.Ask<NationDonateResponseBody>(new NationDonateCommandBody { entryId = 3 });
        // Only the local names change places, so the one who proposes is not of the strongest
        // nation. The caller's players stay as they were.
        if (HeroOf(other).Sheet.NationId == Game.The<Nations>().Strongest)
            (one, other) = (other, one);
        var proposal = new NationAllianceApplyCommandBody { targetNationId = HeroOf(other).Sheet.NationId };
        var id = one.Ask<NationAllianceApplyResponseBody>(proposal).application.id;
        other.Ask<NationAllianceApplicationAcceptResponseBody>(new NationAllianceApplicationAcceptCommandBody { applicationId = id });
    }

    /// <summary>Both go into the same place, which is no part of a continent.</summary>
    void Meet(Player one, Player other, Func<Player, Guid> enter)
    {
        (one.PlaceId, other.PlaceId) = (enter(one), enter(other));
        // Arriving somewhere counts as appearing, so both are protected until this time has
        // passed.
        Pass(Peace);
    }

    /// <summary>
    /// Takes two commands, one to leave the continent and one to arrive in the maze. Meet stores
    /// the returned id as the player's PlaceId; whoever calls this directly keeps the old one.
    /// </summary>
    static Guid EnterMaze(Player player)
    {
        player.Ask<ContinentExitForUndergroundMazeEnterResponseBody>(new ContinentExitForUndergroundMazeEnterCommandBody { floor = 1 });
        return player.Ask<UndergroundMazeEnterResponseBody>(new UndergroundMazeEnterCommandBody()).placeInstanceId;
    }

    /// <summary>
    /// The words of a case choose the steps below, partly by what they contain: "stealing where
    /// others talk" runs the steps for "talk" and for "stealing". Rewording a case can therefore
    /// drop a step without an error. "a stranger" matches none and shows that a blow does hurt when
    /// nothing is in the way.
    /// </summary>
    [Theory]
    [InlineData("a stranger", true)]
    [InlineData("a compatriot", false)]
    [InlineData("an ally", false)]
    [InlineData("a beginner", false)]
    [InlineData("hidden in the mist", false)]
    [InlineData("asleep in safe mode", false)]
    [InlineData("talking", false)]
    [InlineData("fighting where others talk", true)]
    [InlineData("stealing where others talk", true)]
    [InlineData("driving a cart", false)]
    [InlineData("in the maze", true)]
    [InlineData("in the maze, hidden in the mist", false)]
    [InlineData("in a dungeon", false)]
    public void Heroes_of_other_nations_can_be_attacked_unless_something_protects_them(string who, bool isHurt)
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        if (who == "a compatriot")
            Change(bo, hero => hero.Sheet.NationId = Own);
        if (who == "an ally")
            Ally(ayla, bo);
        // One level below the minimum is the highest that is still protected.
        if (who == "a beginner")
            Change(bo, hero => hero.Sheet.Level = Data.gameConfig.pvpMinHeroLevel - 1);
        if (who.Contains("hidden"))
            Hide(bo);
        // Safe mode is made available around the clock and without a minimum time of automatic
        // hunting, so two seconds after he starts hunting are enough.
        if (who == "asleep in safe mode")
        {
            (Data.safeTimeEvent.requiredAutoDuration, Data.safeTimeEvent.startTime, Data.safeTimeEvent.endTime) = (0, 0, 24 * 3600);
            bo.Tell(new CEBAutoHuntStartEventBody());
            Pass(2);
            Assert.False(Hurts(bo, ayla)); // nor does he attack anybody
        }
        // Bo stands at the talking place and Ayla 9 to the side and 3 further back, about 9.5
        // away. The two seconds let the game take notice of where they are.
        if (who.Contains("talk"))
        {
            Change(bo, hero => hero.Position = s_besideWren);
            Change(ayla, hero => hero.Position = new(12, .8f, -22));
            Pass(2);
        }
        // Bo strikes first, and by this he gives up the protection of the place.
        if (who.Contains("fighting"))
            Assert.True(Hurts(bo, ayla));
        // The work takes 10 seconds and just 1 passes, so he is still stealing when Ayla strikes.
        if (who.Contains("stealing"))
        {
            Game.Run(() => Game.The<TimedWork>().Begin(Game.The<MysteryBox>(), HeroOf(bo), 10, () => { }));
            Pass(1);
        }
        if (who == "driving a cart")
            Game.Run(() => Game.The<Carts>().HandOver(HeroOf(bo), Ids.Cart.Supper, PDCartInstance.kType_MainQuest));
        // This comes after hiding, so in the combined case the mist has to last through the way
        // into the maze and the wait there.
        if (who.Contains("maze"))
            Meet(ayla, bo, EnterMaze);
        // A bare place that is neither a continent nor the maze stands for a dungeon. A hero has
        // to leave the continent before he enters it.
        if (who == "in a dungeon")
        {
            var dungeon = new Place(Game);
            Meet(ayla, bo, player => Game.Run(() =>
            {
                Game.The<Continents>().Leave(HeroOf(player));
                return Game.The<Continents>().Enter(HeroOf(player), dungeon, default, 0).placeInstanceId;
            }));
        }
        Assert.Equal(isHurt, Hurts(ayla, bo));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Whoever_gets_up_before_a_rivals_eyes_has_a_moment_to_leave(bool isInMaze)
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        if (isInMaze)
            Meet(ayla, bo, EnterMaze);
        StrikeDown(ayla, bo);
        // The maze has its own way to get up, in two commands: revive, then enter again.
        if (isInMaze)
        {
            bo.Ask<UndergroundMazeReviveResponseBody>(new UndergroundMazeReviveCommandBody());
            bo.Ask<UndergroundMazeEnterForUndergroundMazeReviveResponseBody>(new UndergroundMazeEnterForUndergroundMazeReviveCommandBody());
        }
        else
            bo.Ask<ImmediateReviveResponseBody>(new ImmediateReviveCommandBody());
        // Fetches the hit that struck Bo down. Otherwise Hurts would find it and report true.
        bo.Heard<SEBHeroHitEventBody>();
        Assert.False(Hurts(ayla, bo));
        Pass(5);
        Assert.True(Hurts(ayla, bo));
    }

    [Fact]
    public void Nobody_escapes_by_going_to_and_fro_through_a_portal()
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        Meet(ayla, bo, EnterMaze);
        // The wait puts some time between entering the maze and the first passage, which may then
        // protect Bo. The second and third follow at once and don't, hence false, true, true.
        Pass(30);
        var gate = Data.undergroundMazePortals[0];
        // A portal that leads to itself lets Bo go through the same one again and again.
        gate.linkedPortalId = gate.portalId;
        foreach (var isHurt in new[] { false, true, true })
        {
            Change(bo, hero => hero.Position = new(gate.xPosition, gate.yPosition, gate.zPosition));
            bo.Ask<UndergroundMazePortalEnterResponseBody>(new UndergroundMazePortalEnterCommandBody { portalId = gate.portalId });
            bo.Ask<UndergroundMazePortalExitResponseBody>(new UndergroundMazePortalExitCommandBody());
            // Bo comes out somewhere near the portal, so Ayla is put right beside him; a miss
            // because of distance would look like protection.
            Change(ayla, hero => hero.Position = HeroOf(bo).Position);
            bo.Heard<SEBHeroHitEventBody>();
            Assert.Equal(isHurt, Hurts(ayla, bo));
        }
    }

    [Fact]
    public void Logging_out_in_the_maze_does_not_revive_a_hero_on_the_spot()
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        Meet(ayla, bo, EnterMaze);
        // Both stand away from the entrance, so the last check can tell whether Bo was moved
        // there.
        foreach (var player in new[] { ayla, bo })
            Change(player, hero => hero.Position = s_field);
        StrikeDown(ayla, bo);
        bo.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        Change(bo, hero => hero.Sheet.Hp = 0); // as after a crash of the server, which logs nobody out
        // The health is taken from the login's answer, before he enters. It must be at least 1,
        // though he was at 0, and not more than what he has afterwards.
        var health = bo.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = bo.HeroId }).hp;
        bo.Ask<HeroInitEnterResponseBody>(new HeroInitEnterCommandBody());
        Assert.InRange(health, 1, HeroOf(bo).Sheet.Hp);
        var maze = Data.undergroundMaze;
        var start = new PDVector3(maze.startXPosition, maze.startYPosition, maze.startZPosition);
        // He returns to the same maze in which Ayla still is, but at its start and not where he
        // fell.
        Assert.Equal(HeroOf(ayla).Place, HeroOf(bo).Place);
        Assert.InRange(HeroOf(bo).Position.DistanceTo(start), 0, maze.startRadius);
    }

    [Fact]
    public void Whoever_is_struck_down_twice_is_left_alone_unless_he_robs_and_until_he_strikes_back()
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        // Bo gets up and outlives the usual protection each time, so what protects him afterwards
        // comes from the two defeats.
        for (var i = 0; i < 2; i++)
        {
            StrikeDown(ayla, bo);
            bo.Ask<ImmediateReviveResponseBody>(new ImmediateReviveCommandBody());
            Pass(Peace);
        }
        bo.Heard<SEBHeroHitEventBody>();
        // Two defeats make one start of safe mode. Bo hears of his own through one event, Ayla of
        // his through another.
        Assert.Single(bo.Heard<SEBSafeModeStartedEventBody>());
        Assert.Single(ayla.Heard<SEBHeroSafeModeStartedEventBody>());
        Assert.False(Hurts(ayla, bo));
        // The robbery takes 2 seconds. After the first he can be hurt, and after 2 more it is over
        // and he is left alone again, as the blow after Cai's shows.
        Game.Run(() => Game.The<TimedWork>().Begin(Game.The<MysteryBox>(), HeroOf(bo), 2, () => { }));
        Pass(1);
        Assert.True(Hurts(ayla, bo));
        Pass(2);
        Assert.Single(bo.Heard<SEBSafeModeEndedEventBody>());
        // Cai is of Bo's own nation. This strike does no harm and must not end the safe mode,
        // unlike the one at Ayla below.
        Assert.False(Hurts(bo, Rival("Cai"))); // no rival of his, like an opponent in the arena
        Assert.False(Hurts(ayla, bo));
        Assert.True(Hurts(bo, ayla));
        Assert.Single(bo.Heard<SEBSafeModeEndedEventBody>());
        Assert.True(Hurts(ayla, bo));
    }

    [Fact]
    public void Whoever_strikes_at_a_rivals_cart_is_no_longer_left_alone()
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        Game.Run(() => Game.The<Carts>().HandOver(HeroOf(bo), Ids.Cart.Supper, PDCartInstance.kType_MainQuest));
        // The defeats are reported directly, without a fight: Ayla is the one who loses, Bo the
        // one who wins.
        for (var defeats = 0; defeats < 2; defeats++)
            Change(ayla, hero => Game.The<Pvp>().Lose(hero, HeroOf(bo)));
        Pass(2);
        Assert.Single(ayla.Heard<SEBSafeModeStartedEventBody>());
        var cart = HeroOf(bo).Position;
        // No hit is sent, just the cast of a skill that aims at the cart from 3 away. Aiming at it
        // is enough to end her safe mode.
        ayla.Tell(new CEBSkillCastEventBody
        {
            heroId = ayla.HeroId,
            placeInstanceId = ayla.PlaceId,
            skillId = 1,
            heroTargetPosition = new(cart.x + 3, cart.y, cart.z),
            skillTargetPosition = cart,
        });
        Pass(1);
        Assert.Single(ayla.Heard<SEBSafeModeEndedEventBody>());
    }

    [Fact]
    public void A_cart_can_be_robbed_while_its_owner_is_hidden_or_away_but_not_from_afar_or_three_times()
    {
        var (ayla, bo) = (Fighter("Ayla"), Rival("Bo"));
        var cart = Game.Run(() => Game.The<Carts>().HandOver(HeroOf(bo), Ids.Cart.Supper, PDCartInstance.kType_MainQuest));
        // Makes Bo appear anew, which protects his cart along with him until Peace is over.
        Change(bo, hero => Game.The<Pvp>().Appeared(hero, isRevived: false));
        Assert.False(IsHit());
        Pass(Peace);
        Assert.True(IsHit());
        // From here on the cart stands alone. Neither the mist around its owner nor his absence
        // protects it.
        bo.Ask<CartGetOffResponseBody>(new CartGetOffCommandBody());
        Pass(10);
        Hide(bo);
        Assert.True(IsHit());
        EnterMaze(bo);
        Assert.True(IsHit());
        // 30 away is out of reach. She goes back afterwards, or the checks below would fail
        // because of distance.
        Change(ayla, hero => hero.Position = new(hero.Position.x + 30, hero.Position.y, hero.Position.z));
        Assert.False(IsHit());
        Change(ayla, hero => hero.Position = new(hero.Position.x - 30, hero.Position.y, hero.Position.z));
        // The cart is brought down to 1 health and beaten twice. It is still Bo's after the first
        // time, or CartOf would give null, and after the second it can't be hurt any more.
        for (var i = 0; i < 2; i++)
        {
            Game.Run(() => Game.The<Carts>().CartOf(HeroOf(bo))!.Hp = 1);
            Assert.True(IsHit());
        }
        Assert.False(IsHit());
        Assert.Empty(bo.Heard<SEBCartEnterEventBody>()); // it stands there mended, not where he is

        // A hit marked as immortal doesn't count. Fetching the events here keeps one blow from
        // being counted for the next.
        bool IsHit()
        {
            ayla.Hit(1, new PDCartHitTarget(cart.instanceId));
            return ayla.Heard<SEBCartHitEventBody>().Any(hit => !hit.hitResult.isImmortal);
        }
    }

    [Fact]
    public void Striking_a_rival_down_is_worth_merit_once_an_hour()
    {
        var (ayla, friend, helper, latecomer, bo) = (Fighter("Ayla"), Fighter("Cai"), Fighter("Dag"), Fighter("Eve"), Rival("Bo"));
        var party = Guid.NewGuid();
        // The friend never strikes and gets his share through the party; the helper is in no party
        // and gets his through his blow.
        foreach (var member in new[] { ayla, friend })
            Change(member, hero => hero.Sheet.PartyId = party);
        // Enough health that the blows of the two others don't kill him before Ayla does.
        Change(bo, hero => hero.Sheet.Hp = 1_000_000);
        latecomer.Hit(1, At(bo));
        Clock.Pass(10); // by then, the blow no longer counts
        helper.Hit(1, At(bo));
        StrikeDown(ayla, bo);

        var won = Assert.Single(ayla.Heard<SEBPvpKillEventBody>());
        Assert.Equal((1, 10, 10), (won.killCount, won.exploitPoint, won.dailyExploitPoint));
        foreach (var other in new[] { friend, helper })
        {
            var helped = Assert.Single(other.Heard<SEBPvpAssistEventBody>());
            Assert.Equal((1, 5, 5), (helped.assistCount, helped.exploitPoint, helped.dailyExploitPoint));
        }
        Assert.Empty(latecomer.Heard<SEBPvpAssistEventBody>());

        // Bo is struck down again within the hour, without getting up: StrikeDown gives him 1
        // health itself.
        StrikeDown(ayla, bo);
        StrikeDown(ayla, Rival("Finn", level: 19)); // too weak to be worth anything
        Assert.Empty(ayla.Heard<SEBPvpKillEventBody>());
        Clock.Pass(3600);
        (ayla, bo) = (LogInAgain(ayla), LogInAgain(bo));
        StrikeDown(ayla, bo);
        // The count is 2 and the merit 10 + 10 = 20, so both outlast the new login, and the two
        // worthless victories in between weren't counted.
        won = Assert.Single(ayla.Heard<SEBPvpKillEventBody>());
        Assert.Equal((2, 20), (won.killCount, won.exploitPoint));

        // Returns a new player for the same hero. The variables have to be replaced by it, because
        // the game now talks to the new connection.
        Player LogInAgain(Player player)
        {
            var again = Join(player.Token);
            again.LogIn();
            again.EnterWorld(player.HeroId);
            Pass(Peace);
            return again;
        }
    }
}
