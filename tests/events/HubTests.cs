/*
 * Checks the client's event hubs: what a query returns when several listeners or none answer, how
 * overlapping tutorials are counted, and whether LostListeners finds subscriptions of destroyed
 * components. The nested Listener gives the last test both a method and a lambda to subscribe.
 */
using Engine;
using Mrvn;
using Mrvn.Net;

namespace Tests.Events;

public class HubTests : ClientTest
{
    [Fact]
    public void A_query_returns_the_last_listeners_answer_and_a_default_without_listeners()
    {
        var world = CsGameEventToIngame.Instance;
        Assert.False(world.OnEventReturnScrollUseStart());
        world.EventReturnScrollUseStart += () => false;
        world.EventReturnScrollUseStart += () => true;
        Assert.True(world.OnEventReturnScrollUseStart());
        Assert.Null(CsGameEventToUI.Instance.OnEventCreateNpcHUD(1));
        Assert.Equal(Guid.Empty, CsGameEventUIToUI.Instance.OnEventGetSelectedCreature());
    }

    [Fact]
    public void Overlapping_tutorials_are_counted()
    {
        var world = CsGameEventToIngame.Instance;
        // The first false arrives while nothing is showing and must not push the count below zero.
        // Two trues and one false then leave one tutorial open; had the count started at -1, it
        // would already be back at zero.
        world.PushTutorialShowing(false);
        world.PushTutorialShowing(true);
        world.PushTutorialShowing(true);
        world.PushTutorialShowing(false);
        Assert.True(world.IsTutorialShowing);
        world.PushTutorialShowing(false);
        Assert.False(world.IsTutorialShowing);
    }

    [Fact]
    public void Destroyed_listeners_are_found()
    {
        var (tidy, lost) = (new Node("Tidy").Add<Listener>(), new Node("Lost").Add<Listener>());
        CsGameEventUIToUI.Instance.EventDateChanged += tidy.OnDateChanged;
        CsGameEventUIToUI.Instance.EventDateChanged += lost.OnDateChanged;
        lost.ListenByLambda();
        Assert.Empty(LostListeners.Find());
        lost.Node.DestroyNow();
        // Both hits belong to the lost component, one for its method and one for its lambda. The
        // tidy one still exists, so it is not reported although it never unsubscribes.
        Assert.Equal(2, LostListeners.Find().Count());
    }

    sealed class Listener : Component
    {
        int _days;

        public void OnDateChanged() => _days++;
        public void ListenByLambda() => CsMrvnSession.Instance.EventEvtNotice += _ => _days++;
    }
}
