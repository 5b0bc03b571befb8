namespace Tests.Ingame;

/// <summary>
/// Everything that a player can press, whatever his hero is doing: it happens at once, or when the hero is free, or the player is told why
/// not, or there is a reason why nothing happens. <see cref="PressAnswers"/> has all answers but the first.
/// </summary>
public abstract class PressTable : Meadow
{
    /// <summary>How long the hero may still be busy with something else, in seconds.</summary>
    const float Busy = 3;

    /// <summary>What a free hero needs to begin, and to run to whatever is far away.</summary>
    const float Start = 1.2f, Run = 3;

    /// <summary>All that can be pressed.</summary>
    static readonly string[] s_all =
    [
        "ground", "person", "monster", "herb", "button to use", "key to use", "button to attack", "key to attack", "skill",
        "great skill", "mending skill", "dazing skill", "rank skill", "mount", "potion", "scroll", "automatic fight", "quest", "map", "Tab",
        "wheel", "Escape", "Enter",
    ];

    /// <summary>The same for situations that begin with a login. The rest could only fail together with something on this list.</summary>
    static readonly string[] s_few =
        ["monster", "herb", "key to use", "key to attack", "skill", "mount", "scroll", "quest", "map", "Escape", "Enter"];

    /// <summary>Checks one row of the table, and reports all its faults together.</summary>
    /// <param name="quest">the main quest that the hero has accepted; the two after the third begin in the situation</param>
    protected void Check(string during, int quest, params string[] pressed)
    {
        EnterMeadow(quest);
        if (pressed.Length == 0)
            pressed = IsAfterLogin(during) ? s_few : s_all;
        var faults = string.Join('\n', pressed.Select(what => FaultOf(during, quest, what)).OfType<string>());
        Assert.True(faults == "", faults);
        AssertNoErrors();
    }

    string? FaultOf(string during, int quest, string pressed)
    {
        const int soon = 10, aWhile = 30;
        var (expected, why) = PressAnswers.Of(during, pressed);
        GoHome(during, quest);
        Bring(during);
        IsBlowDue = during is "begins a blow" or "ends a blow" && Used.Count == 0;
        Told.Clear();
        Used.Clear();
        var happened = Press(pressed);
        if (happened()) // he is just doing that
            return Lasts(happened, soon) ? null : $"{pressed}, while the hero {during}: interrupts that";
        var seconds = Start + (pressed is "ground" or "map" ? Run : 0) + (expected == Answer.WhenFree ? Busy : 0);
        var last = (int)(seconds / Frame) + 2 * (Lag + 2 * (Burst - 1));
        var frame = 0;
        do
        {
            Steps(1);
            if (frame == soon) LetGo();
        }
        while (!happened() && frame++ < last);
        var answer = frame <= last && Lasts(happened, aWhile) ? Answer.AtOnce : Told.Count > 0 ? Answer.Told : Answer.Nothing;
        return answer == expected || answer == Answer.AtOnce && expected == Answer.WhenFree ? null
            : $"{pressed}, while the hero {during}: {answer} {string.Join(", ", Told)}, instead of {expected} {why}";
    }

    bool Lasts(Func<bool> isGoingOn, int frames)
    {
        for (; frames > 0 && isGoingOn(); frames--)
            Steps(1);
        return frames == 0;
    }
}
