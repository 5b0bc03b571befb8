/*
 * Checks time-outs, cancellation, error reports and the state machine, with App.Step driving the
 * time. The table of waits feeds End, which starts a task, steps it to its end and turns the
 * outcome into a text to compare. The state machine test registers small states that write their
 * entries and exits to one shared log, so that the order of transitions can be read from it.
 */
using Mrvn;

namespace Tests.Boot;

public class TaskTests : ClientTest
{
    string End(Func<Task> start, int steps = 60)
    {
        var task = App.Do(start);
        // 60 steps of .1 s make 6 s, more than the longest wait in the table (2.5 s).
        for (var i = 0; i < steps && !task.IsCompleted; i++) App.Step(.1f);
        if (!task.IsCompleted) return "pending";
        // GetResult throws the task's own exception, not an AggregateException around it, so its
        // message can be compared directly.
        try { task.GetAwaiter().GetResult(); }
        catch (Exception e) { return e.Message; }
        return "ok";
    }

    static Task Never => new TaskCompletionSource().Task;
    static Task Bad => Task.FromException(new FormatException("bad"));

    /// <summary>
    /// The rows hold functions, not tasks, so that a wait starts inside End and not when this field
    /// is initialised.
    /// </summary>
    public static readonly TheoryData<string, Func<Task>, string> Waits = new()
    {
        { "time-out", () => Never.TimeoutAfter(2.5f, CsTimerClock.Scaled), "等待超时 2.5s（Scaled）" },
        { "tiny time-out", () => Never.TimeoutAfter(.0004f), "等待超时 0s（Realtime）" },
        { "in time", () => CsTimer.Delay(1).TimeoutAfter(2), "ok" },
        { "its own error", () => Bad.TimeoutAfter(2), "bad" },
        { "no cancellation", () => CsTimer.Delay(1).WithCancellation(default), "ok" },
        { "cancelled before", () => Never.WithCancellation(new(true)), "异步等待被取消" },
        { "a source's own time-out", () => { var source = new CsTaskSource(); source.TimeoutAfter(1); return source.Task; }, "异步等待被取消" },
        { "polled", () => CsTaskHelper.Await(CsTimer.Delay(1)), "ok" },
        { "polled with its error", () => CsTaskHelper.Await(Bad), "bad" },
    };

    [Theory, MemberData(nameof(Waits))]
    public void Awaited_tasks_end_with_the_expected_result(string what, Func<Task> start, string expected)
    {
        Assert.Equal((what, expected), (what, End(start)));
        // A wait must leave no timer behind: in the row "in time" the delay wins after 1 s, and
        // the 2 s limit must be gone as well.
        Assert.Equal(0, CsTimer.Count);
    }

    [Fact]
    public void A_task_source_completes_only_once()
    {
        var source = new CsTaskSource<int>();
        // The refused null must leave the source open, or the next call would return false.
        Assert.Throws<ArgumentNullException>(() => source.TrySetException(null!));
        Assert.True(source.TrySetResult(1));
        Assert.False(source.TrySetResult(2) || source.TrySetCanceled());
        Assert.Equal(1, source.Task.Now());
    }

    [Fact]
    public void A_forgotten_task_reports_its_error_once()
    {
        var lines = new List<string>();
        App.Logged += line => lines.Add(line.Text);
        App.Do(() => Bad.Forget());
        App.Do(() => Bad.Forget(e => lines.Add("told " + e.Message)));
        App.Do(() => Task.FromException(new OperationCanceledException()).Forget());
        // Without a handler the error is logged, with one it goes to the handler instead, and a
        // cancellation is not reported.
        Assert.Equal(["?: FormatException: bad", "told bad"], lines);
    }

    enum Step { None, A, B, C, Refuses, Fails }

    sealed class State(List<string> log, string name, float seconds = 1) : CsState<Step>
    {
        public override bool CanEnter(Step from) => name != "Refuses";

        public override async Task OnEnterAsync(Step from)
        {
            // Thrown before the first await, so the returned task has already failed and the test
            // can read the result without a step.
            if (name == "Fails") throw new FormatException();
            await CsTimer.Delay(seconds);
            log.Add($"+{name}");
        }

        public override Task OnExitAsync(Step to)
        {
            log.Add($"-{name}");
            return Task.CompletedTask;
        }
    }

    [Fact]
    public void A_state_machine_makes_one_transition_at_a_time_and_keeps_the_latest_request()
    {
        var log = new List<string>();
        var machine = new CsStateMachine<Step>("M");
        foreach (var step in Enum.GetValues<Step>()) machine.Register(step, new State(log, step.ToString()));
        Assert.Throws<InvalidOperationException>(() => machine.Register(Step.A, new State(log, "A")));
        Assert.Equal("M[None]", machine.ToString());

        // None starts at once and takes 1 s to enter. Meanwhile A waits, B displaces A and C
        // displaces B, so A and B end with false and C follows None.
        var results = App.Do(() => new[] { Step.None, Step.A, Step.B, Step.C }.Select(machine.ChangeAsync).ToList());
        Assert.Equal("M[None →]", machine.ToString());
        for (var i = 0; i < 30; i++) App.Step(.1f);
        Assert.Equal([true, false, false, true], results.Select(r => r.Now()));
        Assert.Equal("+None -None +C", string.Join(' ', log));

        // The calls run from left to right. C is already current, which counts as success. Refuses
        // is turned down by CanEnter and changes nothing. Fails throws on entry, but the machine
        // has left C by then and stays in Fails.
        Assert.Equal(
            (true, false, false),
            App.Do(() =>
                (machine.ChangeAsync(Step.C).Now(), machine.ChangeAsync(Step.Refuses).Now(), machine.ChangeAsync(Step.Fails).Now())
            )
        );
        Assert.Equal((Step.Fails, Step.C), (machine.CurrentKey, machine.PreviousKey));

        // A is still being entered when B is requested and the machine is stopped: A finishes, B
        // is dropped and A is left again.
        var last = App.Do(() => machine.ChangeAsync(Step.A));
        var dropped = App.Do(() => machine.ChangeAsync(Step.B));
        Assert.Equal("ok", End(machine.StopAsync));
        Assert.Equal((true, false, Step.None), (last.Now(), dropped.Now(), machine.CurrentKey));
        Assert.Equal("-A", log[^1]);
    }
}
