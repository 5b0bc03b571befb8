namespace Mrvn;

/// <summary>How the camera shows a run.</summary>
public enum EnDungeonView
{
    /// <summary>As on the continent.</summary>
    Road,

    /// <summary>The same, but with staged scenes at the entrance and at the end.</summary>
    Staged,

    /// <summary>Along the path through the dungeon; the player can't turn it.</summary>
    Along,

    /// <summary>The same, but directed from the first step to the last.</summary>
    Directed,
}

// What the main screen and the world need to know while the hero is inside. A kind only overrides what is special about it.
public abstract partial class CsDungeonKind
{
    /// <summary>Where it takes place, with its map.</summary>
    public virtual IDungeonPlace? Place => Row as IDungeonPlace;

    public virtual string? SceneName => Place?.SceneName;

    /// <summary>Its name on the minimap.</summary>
    public virtual string PlaceName => Place?.Name ?? "";

    /// <summary>What the player reads on arrival: the kind of place, and its name.</summary>
    public virtual (string? Kind, string? Name) Area => (Title, "");

    protected static string WithLevel(string? strName, int? nLevel) => Text("PUBLIC_TXT_DUNLV", strName, nLevel);

    /// <summary>A hero who logs out inside wakes up inside.</summary>
    public virtual bool IsWhereHeroWakes => false;

    /// <summary>The board's text for a step or a wave. Kinds that count something insert their numbers here.</summary>
    public virtual (string Title, string Text) WordsOn(CsPanelDungeonQuest board, IDungeonTarget target) =>
        (target.TargetTitle, target.TargetContent);

    /// <summary>The board's text during automatic play.</summary>
    public virtual string AutoText => Text("UI_DUNGEON_AUTO");

    public virtual EnDungeonView View => EnDungeonView.Road;

    /// <summary>The direction of the path through it.</summary>
    public virtual float StartYaw => 0;

    /// <summary>There is enough room for a mount.</summary>
    public virtual bool MayRide => false;

    /// <summary>The heroes inside are enemies of each other.</summary>
    public virtual bool IsAgainstHeroes => false;

    /// <summary>The heroes inside fight side by side.</summary>
    public virtual bool IsWithFriends => IsForSeveral && !IsAgainstHeroes;

    /// <summary>Nobody may act before the run begins.</summary>
    public virtual bool WaitsForStart => false;

    /// <summary>Whether potions and scrolls are allowed. They would decide a duel.</summary>
    public virtual bool AllowsHelp => true;

    /// <summary>There are boxes that make a hero stronger until death.</summary>
    public virtual bool HasBuffBoxes => false;

    /// <summary>Matched heroes see each other on a page of their own, and don't manage their parties meanwhile.</summary>
    public virtual bool ListsCompanions => false;

    /// <summary>The gauge's text while the hero uses an object.</summary>
    public virtual string? WorkText => null;

    /// <summary>The hero stops using the object.</summary>
    public virtual void StopWork() { }

    /// <summary>A tap on the dungeon's entry on the board starts automatic play.</summary>
    public virtual bool PlaysByTap => true;

    /// <summary>While it is open, a button on the main screen leads there.</summary>
    public virtual bool CallsWhenOpen => false;

    /// <summary>The seconds left for a hero who has just arrived; null if the clock starts with the run.</summary>
    public virtual float? TimeLeft =>
        IsForSeveral && Manager.MultiDungeonRemainingStartTime <= 0 ? Manager.MultiDungeonRemainingLimitTime : null;
}
