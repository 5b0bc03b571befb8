using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Calls the timed rules when they are due.</summary>
sealed class Schedule(Game game, RuleBook book)
{
    /// <summary>How long a new day waits that couldn't be saved, as on a full disk.</summary>
    static readonly TimeSpan s_nextTry = TimeSpan.FromSeconds(10);

    readonly long[] _last = book.Timed.Select(_ => game.Clock.GetTimestamp()).ToArray();
    long? _failedAt;
    IEnumerator<Rule>? _round;

    /// <summary>
    /// Runs the rules that are due. With thousands of heroes this takes longer than a player may wait for an answer, so the rest follows in
    /// the next steps. Rules get as much time as the players had in this step, or a flood of messages would stop the world.
    /// </summary>
    public void RunDue(long stepBegan)
    {
        var turn = game.Clock.GetTimestamp();
        var longest = TimeSpan.FromTicks(Math.Max(Session.LongestTurn.Ticks, game.Clock.GetElapsedTime(stepBegan, turn).Ticks));
        _round ??= Round().GetEnumerator();
        while (_round.MoveNext())
            if (game.Clock.GetElapsedTime(turn) >= longest)
            {
                game.Wake();
                return;
            }
        _round = null;
    }

    /// <summary>Pauses after each hero.</summary>
    IEnumerable<Rule> Round()
    {
        for (var i = 0; i < _last.Length; i++)
        {
            if (game.Clock.GetElapsedTime(_last[i]) < book.Timed[i].Interval)
                continue;
            _last[i] = game.Clock.GetTimestamp();
            foreach (var rule in Runs(book.Timed[i].Rule))
                yield return rule;
        }
    }

    /// <summary>A day only begins once it is saved. Otherwise it would begin again with every step.</summary>
    public void BeginDay()
    {
        var (day, today) = (game.World.Peek<Calendar>().Day, game.Clock.GetLocalNow().Date);
        if (day == today || _failedAt is { } failed && game.Clock.GetElapsedTime(failed) < s_nextTry)
            return;
        game.Try("Calendar", () => game.World.State<Calendar>().Day = today);
        _failedAt = game.World.Peek<Calendar>().Day == today ? null : game.Clock.GetTimestamp();
        // A new world can't have missed a midnight.
        if (_failedAt == null && day != default)
            foreach (var rule in book.Daily)
                if (!rule.IsForHeroes || !RunsForAll(rule))
                    _ = Runs(rule).Count();
    }

    /// <summary>
    /// Saves all heroes at once, because a full server would stand still for seconds if it saved each of them. False if one of them fails,
    /// and then nothing has changed for the others either.
    /// </summary>
    bool RunsForAll(Rule rule)
    {
        try
        {
            game.Run(() => Array.ForEach([.. game.Heroes], hero => rule.Run(hero, null)));
            return true;
        }
        catch (Exception fault) when (fault is not OutOfMemoryException)
        {
            return false;
        }
    }

    IEnumerable<Rule> Runs(Rule rule)
    {
        // Neighbours follow each other, because they look at the same things, which are then still in the processor's cache.
        Hero?[] actors = rule.IsForHeroes ? [.. game.Heroes.GroupBy(hero => hero.Place).SelectMany(neighbours => neighbours)] : [null];
        Hero? actor = null;
        var run = () => rule.Run(actor, null); // shared, because a full server gets here 150,000 times a second
        foreach (var hero in actors)
        {
            if (hero is { Session: null })
                continue; // it has left meanwhile
            actor = hero;
            game.Try(rule.Name, run);
            yield return rule;
        }
    }

    sealed class Calendar
    {
        public DateTime Day;
    }
}
