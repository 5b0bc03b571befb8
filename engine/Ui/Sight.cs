namespace Engine;

/// <summary>
/// What the player has seen of the pages in the last second. A press means what was there when he decided to press. If that is still there,
/// it gets the press, even if it has moved; if it has gone or stands for something else now, nobody does.
/// </summary>
sealed partial class Sight(App app)
{
    /// <summary>Seconds that a player needs to see something new and hold back a press that was meant for what was there before.</summary>
    public const float Reaction = .3f;

    /// <summary>The same if something has only gone. Longer, because a press that hits the ground instead sends the hero away.</summary>
    const float ReactionToNothing = .5f;

    /// <summary>
    /// The same for a player whose hand is already on its way, who goes on pressing the same place or key, or who would pay now.
    /// </summary>
    public const float Noticed = 1;

    /// <summary>What changes so soon after a press is its effect.</summary>
    const float Effect = .1f;

    /// <summary>The same in pictures, because a new page may take two or three and they can be slow.</summary>
    const int EffectPictures = 3;

    double _expects = double.NegativeInfinity, _answered = double.NegativeInfinity, _isAnswered = double.NegativeInfinity;
    int _expectsUntil, _isAnsweredUntil;

    /// <summary>The player has just done something, and expects what it changes.</summary>
    public void Expect() => (_expects, _expectsUntil) = (app.Real + Effect, _pictures + EffectPictures);

    /// <summary>The same for the answer to what he has done. But if it closes a page, he may have wanted to go on there.</summary>
    public void ExpectAnswer()
    {
        if (app.Real > _isAnswered) _answered = app.Real - BetweenLooks;
        (_isAnswered, _isAnsweredUntil) = (app.Real + Effect, _pictures + EffectPictures);
    }

    /// <summary>Whether the player means what he would press now. If not, it may be something that has <paramref name="moved"/>.</summary>
    public bool IsMeant(Node? target, Vector2 pixel, Rhythm hand, out Node? moved)
    {
        var (unit, look) = (app.Screen.ToUnits(pixel), TakeLook());
        var now = look.At(unit, pixel);
        moved = null;
        // What hangs in the world moves all the time, and isn't remembered.
        if (now.Node != target || FindMissed(now, past => past.At(unit, pixel), hand) is not { } meant) return true;
        if (hand.Count == 1) moved = look.Find(meant, except: now.Node);
        return false;
    }

    /// <summary>
    /// The same for a key. If it presses nothing on the pages, it is meant for the world. If it did nothing before, the player may have waited
    /// for what it presses now, such as an offer that the hero has just reached, but not for a page that has just opened by itself.
    /// </summary>
    public bool IsMeant(Key key, Rhythm hand)
    {
        var now = TakeLook().With(key);
        return FindMissed(now, past => past.With(key), hand) is not { } before
            || (before.Reacts
                ? !now.Reacts && (hand.Count == 1 || before.Node is { Live: true })
                : !now.HasOpenedSince(app.Input.CameSince - Noticed));
    }

    /// <summary>What was there before, if the player can't have noticed yet that it has changed.</summary>
    Thing? FindMissed(Thing now, Func<Look, Thing> find, Rhythm hand)
    {
        for (var i = _looks.Count - 1; --i >= 0;)
        {
            var (before, changed) = (find(_looks[i]), _looks[i + 1]);
            // On a slow machine, a picture may take longer than a double click.
            var ago = _pictures <= changed.Picture ? 0 : app.Input.CameSince - changed.Time;
            if (ago >= Noticed || changed.Time < hand.Meant) break;
            if (ago < TimeToNotice(before, now, changed.Time, hand)
                && !IsSame(before, now, changed.Time, hand)
                && !IsExpected(before, now, changed.Time, hand)
            )
                return before;
        }
        return null;
    }

    static bool IsSame(in Thing before, in Thing now, double changed, Rhythm hand) =>
        before.Reacts ? before.IsLike(now) && (before.Careful || !now.Careful)
        : now.Reacts ? before.Node is not null && now.Since <= before.Since // only a surface was in front of it
        : before.Node is null or { Live: true } || hand.Came > changed;

    /// <summary>
    /// A quick player clicks through pages that he knows. But the second half of a double click isn't meant for the next page, and he may
    /// already be about to press the next row of a list when it moves up, or the next button of a page that the answer closes.
    /// </summary>
    bool IsExpected(in Thing before, in Thing now, double changed, Rhythm hand) =>
        hand.Count == 1
        && (changed <= _expects || changed <= _isAnswered && (now.Reacts || !before.Reacts))
        && !(now.Node == before.Node && _looks[^1].Find(before, except: now.Node) is not null);

    float TimeToNotice(in Thing before, in Thing now, double changed, Rhythm hand)
    {
        var isUncovered = !now.Reacts || now.Node != before.Node && now.Since <= before.Since;
        var isUnderWay = !now.Reacts && hand.Came > changed && changed > _isAnswered;
        // Whoever has raised something once wants to do so again, and not what the button offers after the last time.
        var isRepeated = hand.Count > 1 && changed >= _answered && changed <= _isAnswered && !now.SaysTheSame(before);
        return now.Careful || isUncovered && hand.Count > 2 || isUnderWay || isRepeated ? Noticed
            : now.Reacts && !isUncovered ? Reaction
            : ReactionToNothing;
    }
}

/// <summary>Presses at the same place, or of keys for the same thing, without a pause.</summary>
/// <param name="Count">This press included.</param>
/// <param name="Came">When the pointer came near the place.</param>
readonly record struct Rhythm(double Since, double Last, int Count, double Came = 0)
{
    public static readonly Rhythm None = new(0, double.NegativeInfinity, 0);

    /// <summary>The last of them that was meant for what was there. The player knows what had changed by then.</summary>
    public double Meant { get; init; }

    /// <param name="came">The earliest time at which the player may have pressed.</param>
    public Rhythm Next(double now, double came, bool isSame) =>
        isSame && came < Last + Sight.Noticed ? this with { Last = now, Count = Count + 1 } : new(now, now, 1, Came);
}
