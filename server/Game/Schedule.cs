using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Calls the timed rules when they are due.</summary>
sealed class Schedule(Game game, RuleBook book)
{
    readonly long[] _last = book.Timed.Select(_ => game.Clock.GetTimestamp()).ToArray();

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

    public void BeginDay()
    {
        var (day, today) = (game.World.Peek<Calendar>().Day, game.Clock.GetLocalNow().Date);
        if (day == today)
            return;
        game.Try("Calendar", () => game.World.State<Calendar>().Day = today);
        // A new world can't have missed a midnight.
        if (day != default)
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
