/*
 * Plays duels of the arena from the client's side. Info opens the arena's page and thereby gives a
 * hero the next free place on the ladder, so the order of these calls decides who is first.
 * Challenge then brings the player to a copy of the rival, which has an id of its own and lies in
 * Copies of the place, and Beat strikes that copy until the victory is announced. Afterwards the
 * tests read ranks, histories and rewards, partly after a restart.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>The arena's ladder: who can be challenged, how ranks change, and what they are worth on the next day.</summary>
public sealed class FieldOfHonorTests : BraveWorld
{
    /// <summary>
    /// More than a query: a hero who has never asked isn't on the ladder and can't be challenged,
    /// so tests call it even where they ignore the answer.
    /// </summary>
    FieldOfHonorInfoResponseBody Info(Player player) => player.Ask<FieldOfHonorInfoResponseBody>(new FieldOfHonorInfoCommandBody());

    /// <summary>The player sets out, and waits until the fight begins.</summary>
    PDHero Challenge(Player player, int place)
    {
        player.Ask<ContinentExitForFieldOfHonorChallengeResponseBody>(
            new ContinentExitForFieldOfHonorChallengeCommandBody { targetRanking = place }
        );
        var entry = player.Ask<FieldOfHonorChallengeResponseBody>(new FieldOfHonorChallengeCommandBody());
        // Later messages of the player name this place, so it must be set before the first strike.
        player.PlaceId = entry.placeInstanceId;
        Pass(6);
        return entry.targetHero;
    }

    /// <summary>The player strikes until the rival falls.</summary>
    SEBFieldOfHonorClearEventBody Beat(Player player, PDHero rival)
    {
        // The rival may strike back, and the player must not fall first.
        Change(player, hero => hero.Sheet.Hp = 1_000_000);
        var won = player.Heard<SEBFieldOfHonorClearEventBody>().ToArray();
        // Heard yields the news only once, so the result is kept in a variable and the loop asks
        // again only after another strike. It ends only when the rival falls, so the strikes must
        // be able to reach him.
        for (; won.Length == 0; won = [.. player.Heard<SEBFieldOfHonorClearEventBody>()])
            player.Hit(1, new PDHeroHitTarget(rival.id));
        return won[0];
    }

    /// <summary>Otherwise his client would leave the rival alone.</summary>
    [Fact]
    public void Who_fights_automatically_at_night_fights_in_the_arena_too()
    {
        (Data.safeTimeEvent.requiredAutoDuration, Data.safeTimeEvent.startTime, Data.safeTimeEvent.endTime) = (0, 0, 24 * 3600);
        var (player, rival) = (Veteran("Ayla"), Veteran("Bo"));
        // Puts Bo on the first place, so that there is somebody to challenge.
        Info(rival);
        player.Tell(new CEBAutoHuntStartEventBody());
        Pass(2);
        // Safe time lasts all day here and needs no minimum of automatic fighting, so the hero is
        // protected before the duel. The second check shows that the arena alone ends this.
        Assert.True(Game.The<SafeTimes>().IsSafe(HeroOf(player)));
        Challenge(player, 1);
        Assert.False(Game.The<SafeTimes>().IsSafe(HeroOf(player)));
    }

    [Fact]
    public void Beating_a_higher_rival_takes_its_rank_and_both_sides_record_it()
    {
        var (first, second) = (Veteran("Ayla"), Veteran("Bo"));
        Assert.Equal([1, 2], new[] { first, second }.Select(player => Info(player).myRanking));
        var rival = Challenge(second, 1);
        Assert.NotEqual(first.HeroId, rival.id); // the original is in play at the same time
        Assert.Equal(1, Beat(second, rival).myRanking);
        second.Ask<FieldOfHonorExitResponseBody>(new FieldOfHonorExitCommandBody());

        // Ayla learns of it from her history after the restart: she didn't challenge, she lost,
        // and 2 is the rank she fell to.
        var beaten = Info(AfterRestart(first));
        Assert.Equal(
            (2, "Bo", false, false, 2),
            (
                beaten.myRanking,
                beaten.histories.Single().targetHeroName,
                beaten.histories[0].isChallenged,
                beaten.histories[0].isWin,
                beaten.histories[0].ranking
            )
        );
    }

    [Fact]
    public void The_rival_is_the_one_whom_the_page_shows_even_if_somebody_has_beaten_him_since()
    {
        var players = new[] { "Ayla", "Bo", "Cai" }.Select(name => Veteran(name)).ToArray();
        // The array is filled before the last page is picked, so all three are ranked in order,
        // and Cai's page is made while Ayla is still first.
        var shown = players.Select(Info).ToArray()[^1].matchedRankings[0];
        var rival = Challenge(players[1], 1);
        // One point of health is left to make the duel short.
        Game.Run(() => HeroOf(players[1]).Place!.Copies[rival.id].Seen.hp = 1);
        Beat(players[1], rival);
        // Bo has taken the first place in the meantime, yet the place shown to Cai still leads to
        // Ayla.
        Assert.Equal(("Ayla", "Ayla"), (shown.name, Challenge(players[2], shown.ranking).name));
    }

    /// <summary>
    /// The player's client normally leads the rival. Here it sends nothing for him, and the server
    /// has to take over.
    /// </summary>
    [Fact]
    public void A_rival_who_is_kept_still_fights_back_on_its_own()
    {
        Info(Veteran("Ayla"));
        var player = Veteran("Bo");
        Info(player);
        var rival = Challenge(player, 1);
        // The rival has to survive eight strikes.
        Game.Run(() => HeroOf(player).Place!.Copies[rival.id].Seen.hp = 1_000_000);
        int BlowsTaken(int given)
        {
            for (; given > 0; given--)
                player.Hit(1, new PDHeroHitTarget(rival.id));
            Pass(.1);
            // The player also hears the hits on the rival, so only those on the player count.
            // Reading them empties the list, and the next call starts from zero.
            return player.Heard<SEBHeroHitEventBody>().Count(hit => hit.heroId == player.HeroId);
        }
        // Four strikes without an answer are tolerated, but after eight in all the rival must have
        // hit back.
        Assert.Equal(0, BlowsTaken(given: 4));
        Assert.NotEqual(0, BlowsTaken(given: 4));
    }

    [Fact]
    public void In_a_duel_both_sides_burn_until_one_falls_but_nobody_is_held()
    {
        // The first two are skills of the witch, the last is the abnormal state that the fire
        // causes.
        const int fire = 2, chains = 4, burning = 4;
        Player Witch(string name)
        {
            var witch = Enter(name, Ids.Job.Witch);
            Change(witch, hero => (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (30, 30));
            Info(witch);
            return witch;
        }
        // Ayla is created first and therefore holds the first place, where Bo challenges her.
        var (_, player) = (Witch("Ayla"), Witch("Bo"));
        var rival = Challenge(player, 1);
        Change(player, hero => hero.Sheet.Hp = 1_000_000);
        foreach (var skill in new[] { chains, fire })
        {
            player.Hit(skill, new PDHeroHitTarget(rival.id));
            // The rival's attack is sent by the player's own client under the rival's id.
            player.Tell(
                new CEBSkillHitEventBody
                {
                    heroId = rival.id,
                    placeInstanceId = player.PlaceId,
                    skillId = skill,
                    hitId = 1,
                    targets = [new PDHeroHitTarget(player.HeroId)],
                }
            );
        }
        // Four hits, but only the two by fire leave a state behind. The chains start none on
        // either side. The rival comes first because the player strikes first.
        Assert.Equal(
            [(rival.id, burning), (player.HeroId, burning)],
            player.Heard<SEBHeroAbnormalStateEffectStartEventBody>().Select(start => (start.heroId, start.abnormalStateId))
        );
        Pass(1.5);
        // In a second and a half each side burns once, and the burn is credited to the opponent.
        Assert.Equal(
            [(rival.id, player.HeroId), (player.HeroId, rival.id)],
            player.Heard<SEBHeroAbnormalStateEffectHitEventBody>().Select(burn => (burn.heroId, ((PDHeroAttacker)burn.attacker).heroId))
        );

        Game.Run(() => HeroOf(player).Place!.Copies[rival.id].Seen.hp = 1);
        // Three seconds would be enough for further burns. Only the one that fells the rival is
        // heard, so the end of the duel also puts out the fire on the winner.
        Pass(3);
        Assert.Single(player.Heard<SEBFieldOfHonorClearEventBody>());
        Assert.Equal([rival.id], player.Heard<SEBHeroAbnormalStateEffectHitEventBody>().Select(burn => burn.heroId));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Giving_up_or_leaving_the_game_loses_the_duel_but_not_the_rank(bool leaves)
    {
        // Ayla's page is opened before Bo's, which makes her the first and him the second.
        var (_, second) = (Info(Veteran("Ayla")), Veteran("Bo"));
        Info(second);
        Challenge(second, 1);
        // Entering the world again, without leaving the arena first, counts as walking out of the
        // game.
        if (leaves)
            second.EnterWorld();
        else
            second.Ask<FieldOfHonorAbandonResponseBody>(new FieldOfHonorAbandonCommandBody());
        var info = Info(second);
        Assert.Equal((2, 1, false), (info.myRanking, info.playCount, info.histories.Single().isWin));
    }

    [Fact]
    public void The_rank_at_midnight_earns_one_reward_but_a_glance_at_the_list_none()
    {
        var (player, novice) = (Veteran("Ayla"), Enter("Bo"));
        Info(player);
        var list = novice.Ask<FieldOfHonorTopRankingListResponseBody>(new FieldOfHonorTopRankingListCommandBody());
        // Rank 0 means that the novice isn't on the ladder. Reading the list of the best doesn't
        // add a hero, unlike Info.
        Assert.Equal((0, "Ayla"), (list.myRanking, list.rankings.Single().name));
        Clock.Pass(24 * 3600);
        novice = AfterRestart(novice);
        // Having no rank at midnight (101) differs from having already taken the reward, which
        // gives 102 below.
        Assert.Equal(101, novice.CodeOf<FieldOfHonorRankingRewardReceiveResponseBody>(new FieldOfHonorRankingRewardReceiveCommandBody()));
        player = AfterRestart(player);
        Assert.Equal(
            2,
            player.Ask<FieldOfHonorRankingRewardReceiveResponseBody>(new FieldOfHonorRankingRewardReceiveCommandBody()).booties.Length
        );
        Assert.Equal(102, player.CodeOf<FieldOfHonorRankingRewardReceiveResponseBody>(new FieldOfHonorRankingRewardReceiveCommandBody()));
    }
}
