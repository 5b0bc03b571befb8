using System.Diagnostics.CodeAnalysis;
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// One feature of the game: its state, its commands and its checks in one file.
/// <para>A command is a method with the command's name. Its first parameter says who may give it: a <see cref="Hero"/>
/// in play, an <see cref="Account"/> that is logged in, or any <see cref="Session"/>; the second, where it needs one,
/// is the command body. It returns the response body, or nothing when that has no fields.</para>
/// <para>A client event is handled in the same way, by a method with the event's name.</para>
/// <para>A refusal (<see cref="Refuse"/>, <see cref="Require"/>) rolls back the method's changes to stored state and drops the events it
/// has told, and puts heroes back where they were. Still, check first and change afterwards: monsters and everything else in memory stay
/// changed.</para>
/// </summary>
public abstract class Rules
{
    public Game Game { get; internal set; } = null!;

    protected Tables Data => Game.Data;
    protected Random Random => Game.Random;
    protected DateTimeOffset Now => Game.Clock.GetLocalNow();
    protected DateTime Today => Now.Date;
    protected DateTime ThisMonday => Today.AddDays(-(((int)Today.DayOfWeek + 6) % 7));

    /// <summary>Another feature, for decisions that are its own.</summary>
    protected T The<T>() where T : Rules => Game.The<T>();

    // Hooks that a feature may override. All of them are called on the game's thread, inside a rule.

    /// <summary>Called once, when the server starts.</summary>
    public virtual void Start() { }

    /// <summary>A hero logs in: fill in the feature's fields. Arrays may stay null, they are sent empty.</summary>
    public virtual void Login(Hero hero, HeroLoginResponseBody login) { }

    /// <summary>A hero leaves the game, but is still in its place.</summary>
    public virtual void Logout(Hero hero) { }

    /// <summary>
    /// The server crashed while a hero was in play, so there was no logout. Called at the next start; the end is up to a minute too early.
    /// </summary>
    public virtual void Interrupted(Hero hero, DateTimeOffset since, DateTimeOffset until) { }

    /// <summary>Others are about to see the hero: fill in what the feature shows of it.</summary>
    public virtual void Describe(Hero hero, PDHero record) { }

    /// <summary>Members are sent their guild's record: fill in what the feature keeps for it.</summary>
    public virtual void Describe(Guild guild, PDGuild record) { }

    /// <summary>A hero has left its guild: end whatever it was doing for it.</summary>
    public virtual void LeftGuild(Hero hero) { }

    /// <summary>Adds what the feature gives to the hero's attributes.</summary>
    public virtual void Strengthen(Hero hero, Attrs attrs) { }

    /// <summary>
    /// The same for permanent potions, creatures, constellations, artifacts and costumes, whose attack doesn't also count as offense in the
    /// battle power. Effects inside dungeons don't count there at all: see <see cref="Attrs.Affect(Attr, float)"/>.
    /// </summary>
    public virtual void StrengthenBesides(Hero hero, Attrs attrs) { }

    /// <summary>A hero has come into a place.</summary>
    public virtual void Arrived(Hero hero, Place place) { }

    /// <summary>A hero has moved. Also called once a second while it stands still.</summary>
    public virtual void Moved(Hero hero) { }

    /// <summary>A hero has finished with an object of a continent.</summary>
    public virtual void Interacted(Hero hero, int objectId) { }

    /// <summary>A hero has killed a monster or helped to, whoever struck the last blow. Called once for each of them.</summary>
    public virtual void Killed(Hero hero, Monster monster) { }

    /// <summary>A monster has fallen. Called once, however many heroes helped.</summary>
    public virtual void Defeated(Monster monster, Hero by) { }

    /// <summary>A monster with a goal has reached it and is gone.</summary>
    public virtual void Escaped(Monster monster) { }

    /// <summary>Whether two heroes in one place may hurt each other. It is enough if one feature says so.</summary>
    public virtual bool AreFoes(Hero hero, Hero other) => false;

    /// <summary>A hero, or the copy of one, has fallen in a fight.</summary>
    public virtual void Fallen(Place place, Guid heroId, PDAttacker by) { }

    /// <summary>A hero has reached a new level.</summary>
    public virtual void LevelUp(Hero hero) { }

    /// <summary>A hero has finished a main quest.</summary>
    public virtual void StoryWentOn(Hero hero) { }

    /// <summary>A hero has done something that missions, daily tasks or events count.</summary>
    public virtual void Did(Hero hero, Deed deed, int count) { }

    /// <summary>Tells all features what a hero has done.</summary>
    protected void Count(Hero hero, Deed deed, int count = 1)
    {
        foreach (var feature in Game.Features)
            feature.Did(hero, deed, count);
    }

    /// <summary>What the hero's VIP level allows.</summary>
    protected WPDVipLevel VipOf(Hero hero) => Data.Vip(hero.Peek<HeroSheet>().VipPoint);

    /// <summary>The latest of these times of day that has passed, given in seconds; the default value if there are none.</summary>
    protected DateTime LastOf(IEnumerable<int> times)
    {
        var hours = times.Select(time => TimeSpan.FromSeconds(time)).Order().ToArray();
        return hours.Length == 0 ? default : Today + hours.LastOrDefault(hour => hour <= Now.TimeOfDay, hours[^1] - TimeSpan.FromDays(1));
    }

    /// <summary>Picks one at random, by weight.</summary>
    protected T Pick<T>(IReadOnlyCollection<T> all, Func<T, int> weight)
    {
        var point = Random.Next(all.Sum(weight));
        return all.First(one => (point -= weight(one)) < 0);
    }

    /// <summary>The same, but nothing that the hero already has, unless there is nothing else.</summary>
    protected T PickFresh<T>(IReadOnlyCollection<T> all, Func<T, bool> isFresh, Func<T, int>? weight = null) =>
        Pick(all.Where(isFresh).ToArray() is { Length: > 0 } fresh ? fresh : all, weight ?? (_ => 1));

    // Refusing.

    protected static Refusal Refuse(int code) => new(code);

    protected static void Require([DoesNotReturnIf(false)] bool condition, int codeIfNot)
    {
        if (!condition)
            throw new Refusal(codeIfNot);
    }

    // Sending events. They leave after the answer, and only if the rule succeeds.

    protected void Tell(Hero hero, Body news) => Game.Tell([hero], news);
    protected void Tell(IEnumerable<Hero> heroes, Body news) => Game.Tell(heroes, news);

    /// <summary>The other heroes who see this one.</summary>
    protected static IEnumerable<Hero> InView(Hero hero) => Place.Around(hero);

    /// <summary>The members of the hero's party who are in play, including the hero. Only the hero, if it has no party.</summary>
    protected IEnumerable<Hero> InParty(Hero hero) =>
        hero.Peek<HeroSheet>().PartyId is var party && party == default
            ? [hero]
            : Game.Heroes.Where(other => other.Peek<HeroSheet>().PartyId == party);

    /// <summary>The members of the hero's guild who are in play, including the hero. Only the hero, if it has no guild.</summary>
    protected IEnumerable<Hero> InGuild(Hero hero) =>
        hero.Peek<HeroSheet>().GuildId is var guild && guild == default
            ? [hero]
            : Game.Heroes.Where(other => other.Peek<HeroSheet>().GuildId == guild);

    protected IEnumerable<Hero> InNation(int nationId) => Game.Heroes.Where(hero => hero.Peek<HeroSheet>().NationId == nationId);

    /// <summary>Everybody in play.</summary>
    protected IEnumerable<Hero> All => Game.Heroes;
}

/// <summary>
/// A command shared by a family of features and written in their base class. The asterisk stands for the name of the feature: "*Exit".
/// Features without such a command are skipped, and a feature's own method takes precedence. The method may return any record: the fields
/// in common are copied to the answer. A second parameter of type <see cref="CommandBody"/> receives the body of the command.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/// <summary>A rule that runs at an interval: once for the world or, if its method takes a hero, for each hero in play.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EveryAttribute(double seconds) : Attribute
{
    public TimeSpan Interval => TimeSpan.FromSeconds(seconds);
}

/// <summary>A rule that runs when a new day has begun. If the server was off at midnight, it runs once after the start.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MidnightAttribute : Attribute;
