/*
 * Lets heroes send presents, become friends and kill each other, and checks the answers as well as
 * the news that the other side hears. The helpers at the end send a present, a friend request or a
 * deletion, and the tests combine them. Heard hands out a piece of news only once, so each check
 * sees what has come in since the last one of its kind. Several tests restart the server or log a
 * hero out, because relationships must hold for heroes who are away.
 */
using ClientCommon;
using Server;

namespace Tests.Server;

/// <summary>Relationships between heroes: friends and enemies, givers and receivers.</summary>
public sealed class EsteemTests : BraveWorld
{
    /// <summary>
    /// Follows two presents from the purchase to the weekly reward. The amounts build on each
    /// other, so changing one present changes the dia, the points and the rankings further down.
    /// </summary>
    [Fact]
    public void The_best_of_a_week_can_claim_one_reward_from_Monday_on()
    {
        var (ayla, bo) = (Veteran("Ayla", dia: 100), Veteran("Bo"));
        Give(ayla, bo, present: 3, code: 103);
        Give(Enter("Newborn"), bo, present: 1, code: 103);
        // The tuple is evaluated from left to right, so the present is sent before the dia is
        // read. It costs 40 of the 100 and brings 42 points.
        Assert.Equal((42, 60), (Give(ayla, bo, present: 2).weeklyPresentContributionPoint, HeroOf(ayla).Peek<HeroSheet>().OwnDia));
        Give(ayla, bo, present: 2);
        // After the second present 20 dia are left, which is less than the price of 40.
        Give(ayla, bo, present: 2, code: 104);
        Assert.Equal([42, 84], bo.Heard<SEBPresentReceivedEventBody>().Select(news => news.weeklyPresentPopularityPoint));

        // Two presents have arrived, so two replies succeed and a third finds nothing left to
        // answer.
        foreach (var code in (int[])[0, 0, 101])
            bo.Ask<PresentReplyResponseBody>(new PresentReplyCommandBody { targetHeroid = ayla.HeroId }, code);
        Assert.Equal(2, ayla.Heard<SEBPresentReplyReceivedEventBody>().Length);

        var week = bo.Ask<NationWeeklyPresentPopularityPointRankingResponseBody>(
            new NationWeeklyPresentPopularityPointRankingCommandBody()
        );
        Assert.Equal((1, 84, 1), (week.myRanking.ranking, week.myRanking.popularityPoint, week.rankings.Length));
        // The week is still running, so there is no finished ranking to be rewarded yet.
        bo.Ask<NationWeeklyPresentPopularityPointRankingRewardReceiveResponseBody>(
            new NationWeeklyPresentPopularityPointRankingRewardReceiveCommandBody(),
            code: 101
        );

        Clock.Pass(9 * 24 * 3600); // the server is off over Monday
        bo = AfterRestart(bo);
        // The new week starts without points, while the ranking of the whole server, checked next,
        // keeps the 84.
        Assert.Null(
            bo.Ask<NationWeeklyPresentPopularityPointRankingResponseBody>(
                new NationWeeklyPresentPopularityPointRankingCommandBody()
            ).myRanking
        );
        Assert.Equal(
            84,
            bo.Ask<ServerPresentPopularityPointRankingResponseBody>(
                new ServerPresentPopularityPointRankingCommandBody()
            ).myRanking.popularityPoint
        );
        Assert.NotEmpty(
            bo.Ask<NationWeeklyPresentPopularityPointRankingRewardReceiveResponseBody>(
                new NationWeeklyPresentPopularityPointRankingRewardReceiveCommandBody()
            ).changedInventorySlots
        );
        bo.Ask<NationWeeklyPresentPopularityPointRankingRewardReceiveResponseBody>(
            new NationWeeklyPresentPopularityPointRankingRewardReceiveCommandBody(),
            code: 102
        );
        // Bo has only received presents and given none, so he has no claim as a contributor.
        bo.Ask<NationWeeklyPresentContributionPointRankingRewardReceiveResponseBody>(
            new NationWeeklyPresentContributionPointRankingRewardReceiveCommandBody(),
            code: 101
        );
    }

    [Fact]
    public void Heroes_who_ask_each_other_are_friends_without_an_answer_and_after_a_restart()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var asked = Ask(ayla, bo);
        ayla.Ask<FriendApplyResponseBody>(new FriendApplyCommandBody { targetHeroId = bo.HeroId }, code: 102);
        // Bo doesn't accept the request but makes his own, and the game takes this as consent.
        // That's why both hear of an acceptance although nobody has sent one.
        bo.Ask<FriendApplyResponseBody>(new FriendApplyCommandBody { targetHeroId = ayla.HeroId });
        Assert.Equal("Bo", Assert.Single(ayla.Heard<SEBFriendApplicationAcceptedEventBody>()).newFriend.name);
        Assert.Equal("Ayla", Assert.Single(bo.Heard<SEBFriendApplicationAcceptedEventBody>()).newFriend.name);
        // The first request is settled by the friendship, so it's withdrawn from Bo's list, and
        // its number is no longer valid when he tries to accept it below.
        Assert.Equal(asked, Assert.Single(bo.Heard<SEBFriendApplicationCanceledEventBody>()).applicationNo);
        Assert.Empty(ayla.Heard<SEBFriendApplicationReceivedEventBody>());
        bo.Ask<FriendApplicationAcceptResponseBody>(new FriendApplicationAcceptCommandBody { applicationNo = asked }, code: 101);

        bo = AfterRestart(bo);
        var friend = Assert.Single(bo.Ask<FriendListResponseBody>(new FriendListCommandBody()).friends);
        // Only Bo has come back after the restart, hence Ayla is listed as a friend who isn't
        // logged in.
        Assert.Equal(("Ayla", false), (friend.name, friend.isLoggedIn));
    }

    [Fact]
    public void Deleting_a_hero_withdraws_its_friend_requests()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        var asked = Ask(ayla, bo);
        Delete(ayla);
        Assert.Equal(asked, Assert.Single(bo.Heard<SEBFriendApplicationCanceledEventBody>()).applicationNo);
    }

    /// <summary>So do their requests, or they could pile up by the thousands.</summary>
    [Fact]
    public void Deleted_heroes_disappear_from_the_lists_of_a_player_who_is_away()
    {
        // With room for a single friend, Ayla fills Bo's list, and Cai's request shows whether her
        // place has become free.
        Game.Data.Config.friendMaxCount = 1;
        var (ayla, bo, cai) = (Enter("Ayla"), Enter("Bo"), Enter("Cai"));
        Ask(ayla, bo);
        bo.Ask<FriendApplyResponseBody>(new FriendApplyCommandBody { targetHeroId = ayla.HeroId });
        bo.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        // It's the list of the absent Bo that is full, since Cai has no friends yet.
        cai.Ask<FriendApplyResponseBody>(new FriendApplyCommandBody { targetHeroId = bo.HeroId }, code: 104);
        Delete(ayla);
        cai.Ask<FriendApplyResponseBody>(new FriendApplyCommandBody { targetHeroId = bo.HeroId });
    }

    [Fact]
    public void A_killer_is_remembered_only_if_really_present()
    {
        var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
        // Reports the fall directly to the rule instead of staging a fight, so that the killer can
        // be named even when he is gone.
        Change(ayla, hero => Game.The<Friends>().Fallen(hero.Place!, hero.Id, new PDHeroAttacker { heroId = bo.HeroId }));
        Assert.Equal("Bo", Assert.Single(ayla.Heard<SEBDeadRecordAddedEventBody>()).record.name);
        bo.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        Change(ayla, hero => Game.The<Friends>().Fallen(hero.Place!, hero.Id, new PDHeroAttacker { heroId = bo.HeroId }));
        // The first record has already been taken out by the check above, so nothing may have come
        // in since.
        Assert.Empty(ayla.Heard<SEBDeadRecordAddedEventBody>());
    }

    static PresentSendResponseBody Give(Player from, Player to, int present, int code = 0) =>
        from.Ask<PresentSendResponseBody>(new PresentSendCommandBody { targetHeroid = to.HeroId, presentId = present }, code);

    /// <summary>
    /// The hero is logged out before it's deleted. The player is of no use to the test afterwards.
    /// </summary>
    static void Delete(Player player)
    {
        player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
        player.Ask<HeroDeleteResponseBody>(new HeroDeleteCommandBody { heroId = player.HeroId });
    }

    /// <summary>
    /// Returns the number of the request, which only the receiver's news contains. Fails if the
    /// receiver has other requests that haven't been read yet.
    /// </summary>
    static long Ask(Player from, Player to)
    {
        from.Ask<FriendApplyResponseBody>(new FriendApplyCommandBody { targetHeroId = to.HeroId });
        return Assert.Single(to.Heard<SEBFriendApplicationReceivedEventBody>()).app.no;
    }
}
