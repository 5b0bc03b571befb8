namespace Mrvn;

/// <summary>How the camera looks at a run.</summary>
public enum EnDungeonView
{
    /// <summary>As on the road.</summary>
    Road,

    /// <summary>The same, but entrance and end are staged.</summary>
    Staged,

    /// <summary>Along the way that leads through the dungeon; the player can't turn it.</summary>
    Along,

    /// <summary>The same, directed from the first step to the last.</summary>
    Directed,
}

// What the main screen and the world ask while the hero is there. A kind says only what is special about it.
public abstract partial class CsDungeonKind
{
    /// <summary>Where it is played, with its map.</summary>
    public virtual IDungeonPlace? Place => Row as IDungeonPlace;

    public virtual string? SceneName => Place?.SceneName;

    /// <summary>What the small map calls it.</summary>
    public virtual string PlaceName => Place?.Name ?? "";

    /// <summary>What the player reads on his arrival: the kind of place, and its name.</summary>
    public virtual (string? Kind, string? Name) Area => (Title, "");

    protected static string WithLevel(string? strName, int? nLevel) => Text("PUBLIC_TXT_DUNLV", strName, nLevel);

    /// <summary>Heroes who log out there wake up there.</summary>
    public virtual bool IsWhereHeroWakes => false;

    /// <summary>What the board says of a step or a wave. Kinds that count on it have their numbers there.</summary>
    public virtual (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) => (target.TargetTitle, target.TargetContent);

    /// <summary>What the board says of a hero who plays by himself.</summary>
    public virtual string AutoText => Text("UI_DUNGEON_AUTO");

    public virtual EnDungeonView View => EnDungeonView.Road;

    /// <summary>The direction of the way that leads through it.</summary>
    public virtual float StartYaw => 0;

    /// <summary>Large enough for a mount.</summary>
    public virtual bool MayRide => false;

    /// <summary>The heroes who meet there are each other's enemies.</summary>
    public virtual bool IsAgainstHeroes => false;

    /// <summary>The heroes who meet there fight side by side.</summary>
    public virtual bool IsWithFriends => IsForSeveral && !IsAgainstHeroes;

    /// <summary>Nobody may act before the run begins.</summary>
    public virtual bool WaitsForStart => false;

    /// <summary>Potions and scrolls would decide a duel.</summary>
    public virtual bool AllowsHelp => true;

    /// <summary>Boxes lie there that make a hero stronger until he falls.</summary>
    public virtual bool HasBuffBoxes => false;

    /// <summary>Who was brought together there sees the others on a page of their own, and leaves their parties alone.</summary>
    public virtual bool ListsCompanions => false;

    /// <summary>What the gauge says while the hero is at work on a thing.</summary>
    public virtual string? WorkText => null;

    /// <summary>He breaks it off.</summary>
    public virtual void StopWork() { }

    /// <summary>While it is open, a button on the road leads there.</summary>
    public virtual bool CallsWhenOpen => false;

    /// <summary>Seconds that are left for who has just arrived; null where the clock starts with the run.</summary>
    public virtual float? TimeLeft => IsForSeveral && Manager.MultiDungeonRemainingStartTime <= 0 ? Manager.MultiDungeonRemainingLimitTime : null;
}
