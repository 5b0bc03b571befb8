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
/// <para>A client's event is a method with the event's name, and takes its body in the same way.</para>
/// <para>A refusal (<see cref="Refuse"/>, <see cref="Require"/>) undoes everything that the method did to stored state
/// and told to others. Still, check first and change then: places, monsters and the rest that lives in memory stay changed.</para>
/// </summary>
public abstract class Rules
{
    public Game Game { get; internal set; } = null!;

    protected Tables Data => Game.Data;
    protected Random Random => Game.Random;
    protected DateTimeOffset Now => Game.Clock.GetLocalNow();
    protected DateTime Today => Now.Date;
    protected DateTime ThisMonday => Today.AddDays(-(((int)Today.DayOfWeek + 6) % 7));

    /// <summary>Another feature, for what only it may decide.</summary>
    protected T The<T>() where T : Rules => Game.The<T>();

    // What a feature may take part in. Everything is called on the game's thread, inside a rule.

    /// <summary>Once, when the server starts.</summary>
    public virtual void Start() { }

    /// <summary>A hero logs in: fill in the feature's members. Arrays may stay absent, they are sent empty.</summary>
    public virtual void Login(Hero hero, HeroLoginResponseBody login) { }

    /// <summary>A hero leaves the game; it is still in its place.</summary>
    public virtual void Logout(Hero hero) { }

    /// <summary>Others come to see the hero: fill in what the feature shows of it.</summary>
    public virtual void Describe(Hero hero, PDHero record) { }

    /// <summary>Members are told about their guild: fill in what the feature keeps for it.</summary>
    public virtual void Describe(Guild guild, PDGuild record) { }

    /// <summary>A hero belongs to its guild no longer; whatever it was doing for it is over.</summary>
    public virtual void LeftGuild(Hero hero) { }

    /// <summary>Adds what the feature gives to the hero's attributes.</summary>
    public virtual void Strengthen(Hero hero, Attrs attrs) { }

    /// <summary>
    /// The same for potions for good, creatures, constellations, artifacts and costumes: the attack that they give counts
    /// for battle power only once.
    /// </summary>
    public virtual void StrengthenBesides(Hero hero, Attrs attrs) { }

    /// <summary>A hero has come into a place.</summary>
    public virtual void Arrived(Hero hero, Place place) { }

    /// <summary>A hero has moved.</summary>
    public virtual void Moved(Hero hero) { }

    /// <summary>A hero has finished with an object of a continent.</summary>
    public virtual void Interacted(Hero hero, int objectId) { }

    /// <summary>A hero has killed a monster, or was there when its party did.</summary>
    public virtual void Killed(Hero hero, Monster monster) { }

    /// <summary>A monster has fallen; said once, however many heroes have helped.</summary>
    public virtual void Defeated(Monster monster, Hero by) { }

    /// <summary>A monster with a goal has got there, and is gone.</summary>
    public virtual void Escaped(Monster monster) { }

    /// <summary>Whether two heroes in one place may hurt each other; it is enough that one feature wants it.</summary>
    public virtual bool AreFoes(Hero hero, Hero other) => false;

    /// <summary>A hero or the copy of one has fallen in a fight.</summary>
    public virtual void Fallen(Place place, Guid heroId, PDAttacker by) { }

    /// <summary>A hero has reached a new level.</summary>
    public virtual void LevelUp(Hero hero) { }

    /// <summary>A hero has finished a quest of the story.</summary>
    public virtual void StoryWentOn(Hero hero) { }

    /// <summary>A hero has done something that missions, daily tasks or events count.</summary>
    public virtual void Did(Hero hero, Deed deed, int count) { }

    /// <summary>Lets all features know what a hero has done.</summary>
    protected void Count(Hero hero, Deed deed, int count = 1)
    {
        foreach (var feature in Game.Features)
            feature.Did(hero, deed, count);
    }

    /// <summary>What the hero's VIP level allows.</summary>
    protected WPDVipLevel VipOf(Hero hero) => Data.Vip(hero.Peek<HeroSheet>().VipPoint);

    /// <summary>When it was last one of these times of day, given in seconds; never, if there are none.</summary>
    protected DateTime LastOf(IEnumerable<int> times)
    {
        var hours = times.Select(time => TimeSpan.FromSeconds(time)).Order().ToArray();
        return hours.Length == 0 ? default : Today + hours.LastOrDefault(hour => hour <= Now.TimeOfDay, hours[^1] - TimeSpan.FromDays(1));
    }

    /// <summary>One of them at random, each as likely as its weight says.</summary>
    protected T Pick<T>(IReadOnlyCollection<T> all, Func<T, int> weight)
    {
        var point = Random.Next(all.Sum(weight));
        return all.First(one => (point -= weight(one)) < 0);
    }

    // How a rule refuses.

    protected static Refusal Refuse(int code) => new(code);

    protected static void Require([DoesNotReturnIf(false)] bool condition, int codeIfNot)
    {
        if (!condition)
            throw new Refusal(codeIfNot);
    }

    // Whom a rule tells. What is told leaves after the answer, and only if the rule succeeds.

    protected void Tell(Hero hero, Body news) => Game.Tell([hero], news);
    protected void Tell(IEnumerable<Hero> heroes, Body news) => Game.Tell(heroes, news);

    /// <summary>The others who see the hero.</summary>
    protected static IEnumerable<Hero> InView(Hero hero) => hero.Place?.Around(hero) ?? [];

    /// <summary>The hero's party in play, the hero too; the hero alone when it has none.</summary>
    protected IEnumerable<Hero> InParty(Hero hero) =>
        hero.Peek<HeroSheet>().PartyId is var party && party == default ? [hero] : Game.Heroes.Where(other => other.Peek<HeroSheet>().PartyId == party);

    /// <summary>The hero's guild in play, the hero too; the hero alone when it has none.</summary>
    protected IEnumerable<Hero> InGuild(Hero hero) =>
        hero.Peek<HeroSheet>().GuildId is var guild && guild == default ? [hero] : Game.Heroes.Where(other => other.Peek<HeroSheet>().GuildId == guild);

    protected IEnumerable<Hero> InNation(int nationId) => Game.Heroes.Where(hero => hero.Peek<HeroSheet>().NationId == nationId);

    /// <summary>Everybody in play.</summary>
    protected IEnumerable<Hero> All => Game.Heroes;
}

/// <summary>
/// A command of a whole family of features, written in their base class. The asterisk stands for the name of the feature: "*Exit". Who has no such
/// command does without, and who has a method of its own for it keeps that. It may return any record: the answer takes over what it has in common with it.
/// A second parameter, a <see cref="CommandBody"/>, is the body of the command that was given.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class CommandAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/// <summary>A rule that runs by itself: for the world, or for each hero in play when its method takes a hero.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EveryAttribute(double seconds) : Attribute
{
    public TimeSpan Interval => TimeSpan.FromSeconds(seconds);
}

/// <summary>A rule that runs when a day has begun; after a start, once for a midnight that the server missed.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class MidnightAttribute : Attribute;
