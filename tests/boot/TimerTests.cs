/*
 * Checks the order, clocks, cancellation and ownership of CsTimer callbacks. Note makes a callback
 * that adds a name to a shared list, and Steps clears that list, moves time on and returns the
 * names that ran, so each expected text covers just the steps of its own call. The defaults are
 * one step of .05 s.
 */
using Mrvn;

namespace Tests.Boot;

public class TimerTests : ClientTest
{
    readonly List<string> _ran = [];

    Action Note(string name) => () => _ran.Add(name);

    string Steps(int count, float seconds = .05f)
    {
        _ran.Clear();
        for (var i = 0; i < count; i++) App.Step(seconds);
        return string.Join(' ', _ran);
    }

    [Fact]
    public void Timers_run_in_order_and_never_before_the_call_returns()
    {
        CsTimer.Once(.12f, Note("late"));
        CsTimer.Once(.04f, Note("a"));
        CsTimer.Once(.04f, Note("b"));
        // A timer set inside a callback must wait for the next step, even if it is due at once.
        CsTimer.Once(0, () => { Note("now")(); CsTimer.NextFrame(Note("after")); });
        Assert.Empty(_ran);
        // After .05 s three timers are due, and they run by due time, then in the order of their
        // creation. "late" was set first but is due at .12 s, so it runs in the third step.
        Assert.Equal("now a b", Steps(1));
        Assert.Equal("after late", Steps(2));
        Assert.Equal(0, CsTimer.Count);
    }

    [Fact]
    public void A_scaled_timer_waits_while_the_game_is_paused()
    {
        CsTimer.Repeat(0, Note("s"));
        CsTimer.Repeat(0, Note("r"), CsTimerClock.Realtime);
        // Scale 0 stops the scaled clock, the default for Repeat, but not the realtime one. An
        // interval of 0 means one call per step.
        Time.Scale = 0;
        Assert.Equal("r r", Steps(2));
        Time.Scale = 1;
        Assert.Equal("s r", Steps(1));
    }

    [Fact]
    public void A_callback_can_cancel_another_due_timer_even_if_its_entry_is_reused()
    {
        long b = 0;
        // Both timers are due in the same step. This one cancels b before its turn and sets a new
        // timer, which may take over b's entry but must not run in b's place. Cancel also sets the
        // number to 0, so cancelling again returns false.
        CsTimer.Once(.01f, () => { Assert.True(CsTimer.Cancel(ref b)); CsTimer.Once(0, Note("new")); });
        b = CsTimer.Once(.01f, Note("b"));
        Assert.Equal("", Steps(1));
        Assert.Equal("new", Steps(1));
        Assert.Equal(0, b);
        Assert.False(CsTimer.Cancel(ref b));
    }

    [Fact]
    public void Timers_end_with_their_owner_and_a_failing_callback_stops_no_other_timer()
    {
        var owner = new Node("owner");
        var errors = 0;
        App.Logged += line => errors += line.Level == LogLevel.Error ? 1 : 0;
        CsTimer.Once(.01f, Note("once"), owner: owner);
        CsTimer.Repeat(.01f, Note("again"), owner: owner);
        CsTimer.Repeat(.01f, () => throw new FormatException());
        CsTimer.Repeat(.01f, Note("other"), owner: "x");
        owner.DestroyNow();
        // The step of .05 s spans five intervals of .01 s, yet a repeating timer runs once per
        // step.
        Assert.Equal("other other other", Steps(3));
        // The throwing timer is due in three steps but reports a single error.
        Assert.Equal(1, errors);
        Assert.Equal(1, CsTimer.CancelAll("x"));
        CsTimer.ClearAll();
        Assert.Equal(0, CsTimer.Count);
    }

    [Fact]
    public void Cancelling_a_delay_ends_the_wait()
    {
        using var cancel = new CancellationTokenSource();
        var pending = CsTimer.Delay(5, token: cancel.Token);
        Assert.True(CsTimer.Delay(0).IsCompletedSuccessfully);
        cancel.Cancel();
        Assert.Equal("等待被取消", Assert.Throws<OperationCanceledException>(pending.GetAwaiter().GetResult).Message);
        Assert.Equal(
            "等待被取消",
            Assert.Throws<OperationCanceledException>(CsTimer.NextFrameAsync(cancel.Token).GetAwaiter().GetResult).Message
        );
        Assert.Equal(0, CsTimer.Count);
    }

    [Fact]
    public void Timers_survive_the_loss_of_their_runner()
    {
        CsTimer.Once(.01f, Note("a"));
        Scenes.GetNode("[CsTimer]").DestroyNow();
        // With its runner gone a timer stays in the list but doesn't run until EnsureStarted is
        // called.
        Assert.Equal("", Steps(1));
        CsTimer.EnsureStarted();
        Assert.Equal("a", Steps(1));
    }
}
