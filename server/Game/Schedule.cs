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

    public void RunDue()
    {
        for (var i = 0; i < _last.Length; i++)
        {
            if (game.Clock.GetElapsedTime(_last[i]) < book.Timed[i].Interval)
                continue;
            _last[i] = game.Clock.GetTimestamp();
            Run(book.Timed[i].Rule);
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
            book.Daily.ForEach(Run);
    }

    void Run(Rule rule)
    {
        if (!rule.IsForHeroes)
            game.Try(rule.Name, () => rule.Run(null, null));
        else
            foreach (var hero in game.Heroes.ToArray())
                game.Try(rule.Name, () => rule.Run(hero, null));
    }

    sealed class Calendar
    {
        public DateTime Day;
    }
}
