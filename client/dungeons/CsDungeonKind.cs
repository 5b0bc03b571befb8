namespace Mrvn;

/// <summary>A difficulty or a floor that the player chooses.</summary>
/// <param name="Lock">why it can't be chosen yet</param>
public sealed record CsDungeonStage(int Number, string Name, string? Lock = null, bool IsDone = false);

/// <summary>The best of the server and the hero's own best, with their points.</summary>
public sealed record CsDungeonRecords((string Name, int Point)? Server, (string Name, int Point)? Mine);

/// <summary>
/// A kind of dungeon, for everybody who shows, opens, plays or leaves dungeons: its place in the browser, what it asks for, what it brings, its
/// land. One class a kind, in the kind's folder, and it is found because it is there; nobody else has a list of them. What its manager can do has
/// the kind's name in it, such as SendExpDungeonAbandon, and is there as soon as the manager has it.
/// </summary>
/// <param name="nIndex">its card on the tab</param>
/// <param name="strCalledBy">its name in the manager, if that isn't the dungeon's</param>
public abstract partial class CsDungeonKind(EnDungeon enDungeon, EnSubMenu enTab = EnSubMenu.Default, int nIndex = 0, string? strCalledBy = null)
{
    public static readonly CsDungeonKind[] All =
    [
        .. App.Assemblies.SelectMany(assembly => assembly.GetTypes()).Where(type => type.IsSubclassOf(typeof(CsDungeonKind)) && !type.IsAbstract)
            .Select(type => (CsDungeonKind)Activator.CreateInstance(type, nonPublic: true)!).OrderBy(kind => kind.Tab).ThenBy(kind => kind.Index),
    ];

    public static CsDungeonKind? Of(EnDungeon enDungeon) => Array.Find(All, kind => kind.Dungeon == enDungeon);

    /// <summary>The one that is being played.</summary>
    public static CsDungeonKind? Now => Of(CsUIData.Instance.DungeonInNow);

    /// <summary>Where the hero wakes up who logged out in one; from all others he has been brought home.</summary>
    public static CsDungeonKind? Waking => Array.Find(All, kind => kind.IsWhereHeroWakes);

    protected static CsGameData Data => CsGameData.Instance;
    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    protected static CsDungeonManager Manager => CsDungeonManager.Instance;
    protected static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);
    protected static string Text(string strKey, params ReadOnlySpan<object?> arguments) => string.Format(Text(strKey), arguments);

    public EnDungeon Dungeon => enDungeon;
    public EnSubMenu Tab => enTab;
    public int Index => nIndex;

    /// <summary>The row of the game data.</summary>
    public abstract IDungeon? Row { get; }

    /// <summary>This world has such a dungeon: what it doesn't have arrives as an empty row.</summary>
    public bool Exists => Row is { Name: not (null or "") };

    protected IDungeonRun? Run => Row as IDungeonRun;

    /// <summary>Seconds that a run lasts.</summary>
    public virtual int? LimitTime() => Run?.LimitTime;

    /// <summary>Seconds until the run begins, when the hero arrives. Of a party's run the server has said it.</summary>
    public virtual float RemainingStartTime => Row is IDungeonForSeveral ? Manager.MultiDungeonRemainingStartTime : Run?.StartDelayTime ?? 0;

    /// <summary>The board says what is to be done. Some kinds have only a panel of their own.</summary>
    public virtual bool HasEntry => true;

    /// <summary>Seconds in which one can still look around.</summary>
    public int ExitDelayTime => Run?.ExitDelayTime ?? 0;

    /// <summary>Seconds before the fallen may get up; null where nobody does.</summary>
    public int? RevivalWaitingTime => (Row as IDungeonWithRevival)?.SafeRevivalWaitingTime;

    /// <summary>Where somebody falls who falls here. A kind needs no name for it of its own.</summary>
    public virtual EnReviveLocationType ReviveLocation =>
        Enum.TryParse<EnReviveLocationType>(Name, out var enType) ? enType
        : RevivalWaitingTime == null ? EnReviveLocationType.Continent
        : c_enUnnamed + (int)enDungeon;

    const EnReviveLocationType c_enUnnamed = (EnReviveLocationType)1000;

    /// <summary>The run is over when the hero falls.</summary>
    public bool EndsWithDeath => RevivalWaitingTime == null && !IsOpenAllDay;

    /// <summary>What the run asks of the hero now.</summary>
    public virtual IDungeonTarget? Target => Row as IDungeonTarget;

    /// <summary>Its cards in the browser. Stories have one each.</summary>
    public virtual IEnumerable<CsDungeonKind> Cards => Exists ? [this] : [];

    /// <summary>The card that fits the hero; none may.</summary>
    public virtual int? Card => Index;

    /// <summary>As it stands in the browser, when it is being played.</summary>
    public virtual CsDungeonKind Played => this;

    /// <summary>The cards of a tab, in their order.</summary>
    public static IEnumerable<CsDungeonKind> CardsOn(EnSubMenu enSubMenu) => All.Where(kind => kind.Tab == enSubMenu).SelectMany(kind => kind.Cards);

    /// <summary>The maze can be left and entered again; what one gives up elsewhere is lost.</summary>
    public virtual bool IsOpenAllDay => false;

    /// <summary>Heroes can buy blessings inside.</summary>
    public virtual bool HasMoneyBuffs => false;

    // What its manager does

    public virtual void Enter(int nStage) => Call($"ContinentExitFor{Name}Enter", nStage);
    public virtual void Sweep(int nStage) => Call(Name + "Sweep", nStage);
    public void ActivateMoneyBuff(int nBuffId) => Call(Name + "MoneyBuffActivate", nBuffId);
    public virtual void Revive() => Call(Name + "Revive");
    public void Exit() => Call(Name + "Exit");

    /// <summary>Asks the server to let the hero out before the end.</summary>
    public void Leave() => Call(Name + (IsOpenAllDay ? "Exit" : "Abandon"));

    string Name => strCalledBy ?? enDungeon.ToString();

    protected virtual object Sender => Manager;

    /// <summary>Sends a command, with the difficulty where it takes one.</summary>
    protected void Call(string strCommand, params object[] arguments)
    {
        if (Sender.GetType().GetMethods().FirstOrDefault(method => method.Name == "Send" + strCommand) is { } send)
            send.Invoke(Sender, arguments[..send.GetParameters().Length]);
        else
            Log.Error($"{Sender.GetType().Name} has no Send{strCommand}");
    }
}
