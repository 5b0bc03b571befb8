namespace Mrvn;

/// <summary>A difficulty or a floor that the player can select.</summary>
/// <param name="Lock">why it isn't available yet</param>
public sealed record CsDungeonStage(int Number, string Name, string? Lock = null, bool IsDone = false);

/// <summary>The server's best result and the hero's own, with their points.</summary>
public sealed record CsDungeonRecords((string Name, int Point)? Server, (string Name, int Point)? Mine);

/// <summary>
/// A kind of dungeon, for everything that shows, opens, plays or leaves dungeons: its place in the browser, its requirements, rewards and
/// scenery. There is one class per kind, in the kind's folder. It is found automatically; there is no list to maintain. The manager's
/// methods for a kind contain the kind's name, such as SendExpDungeonAbandon, and are called by that name.
/// </summary>
/// <param name="nIndex">its card on the tab</param>
/// <param name="strCalledBy">its name in the manager's methods, if that isn't the dungeon's</param>
public abstract partial class CsDungeonKind(
    EnDungeon enDungeon,
    EnSubMenu enTab = EnSubMenu.Default,
    int nIndex = 0,
    string? strCalledBy = null
)
{
    public static readonly CsDungeonKind[] All =
    [
        .. App
            .Assemblies.SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(CsDungeonKind)) && !type.IsAbstract)
            .Select(type => (CsDungeonKind)Activator.CreateInstance(type, nonPublic: true)!)
            .OrderBy(kind => kind.Tab)
            .ThenBy(kind => kind.Index),
    ];

    public static CsDungeonKind? Of(EnDungeon enDungeon) => Array.Find(All, kind => kind.Dungeon == enDungeon);

    /// <summary>The one being played.</summary>
    public static CsDungeonKind? Now => Of(CsUIData.Instance.DungeonInNow);

    /// <summary>The kind whose heroes wake up inside if they logged out there; from all others they are brought home.</summary>
    public static CsDungeonKind? Waking => Array.Find(All, kind => kind.IsWhereHeroWakes);

    protected static CsGameData Data => CsGameData.Instance;
    protected static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;
    protected static CsDungeonManager Manager => CsDungeonManager.Instance;
    protected static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);
    protected static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);

    public EnDungeon Dungeon => enDungeon;
    public EnSubMenu Tab => enTab;
    public int Index => nIndex;

    /// <summary>Its row in the game data.</summary>
    public abstract IDungeon? Row { get; }

    /// <summary>This world has such a dungeon. If it doesn't, the row arrives empty.</summary>
    public bool Exists => Row is { Name: not (null or "") };

    protected IDungeonRun? Run => Row as IDungeonRun;

    /// <summary>How long a run lasts, in seconds.</summary>
    public virtual int? LimitTime() => Run?.LimitTime;

    /// <summary>Seconds from the hero's arrival to the start of the run. For party dungeons, the server sends them.</summary>
    public virtual float RemainingStartTime =>
        Row is IDungeonForSeveral ? Manager.MultiDungeonRemainingStartTime : Run?.StartDelayTime ?? 0;

    /// <summary>The board shows the objective. Some kinds only have a panel of their own.</summary>
    public virtual bool HasEntry => true;

    /// <summary>How long the hero can still look around after the end, in seconds.</summary>
    public int ExitDelayTime => Run?.ExitDelayTime ?? 0;

    /// <summary>Seconds until a dead hero may revive; null if nobody can.</summary>
    public int? RevivalWaitingTime => (Row as IDungeonWithRevival)?.SafeRevivalWaitingTime;

    /// <summary>The kind of place in which a hero dies here. Not every dungeon needs an enumeration value of its own.</summary>
    public virtual EnReviveLocationType ReviveLocation =>
        Enum.TryParse<EnReviveLocationType>(Name, out var enType) ? enType
        : RevivalWaitingTime == null ? EnReviveLocationType.Continent
        : c_enUnnamed + (int)enDungeon;

    const EnReviveLocationType c_enUnnamed = (EnReviveLocationType)1000;

    /// <summary>The run ends when the hero dies.</summary>
    public bool EndsWithDeath => RevivalWaitingTime == null && !IsOpenAllDay;

    /// <summary>The current objective of the run.</summary>
    public virtual IDungeonTarget? Target => Row as IDungeonTarget;

    /// <summary>Its cards in the browser. Each story has its own.</summary>
    public virtual IEnumerable<CsDungeonKind> Cards => Exists ? [this] : [];

    /// <summary>The card that fits the hero, or null.</summary>
    public virtual int? Card => Index;

    /// <summary>The dungeon being played, as it is listed in the browser.</summary>
    public virtual CsDungeonKind Played => this;

    /// <summary>The cards on a tab, in order.</summary>
    public static IEnumerable<CsDungeonKind> CardsOn(EnSubMenu enSubMenu) =>
        All.Where(kind => kind.Tab == enSubMenu).SelectMany(kind => kind.Cards);

    /// <summary>The maze can be left and entered again; leaving any other dungeon early ends the run.</summary>
    public virtual bool IsOpenAllDay => false;

    /// <summary>Heroes can buy blessings inside.</summary>
    public virtual bool HasMoneyBuffs => false;

    // Automatic play, in whatever dungeon the hero is

    public static void StartAutoPlay()
    {
        if (Now is { Dungeon: EnDungeon.MainQuestDungeon })
            CsMainQuestDungeonManager.Instance.StartAutoPlay();
        else
            Manager.StartAutoPlay();
    }

    public static void StopAutoPlay(object objCaller)
    {
        CsMainQuestDungeonManager.Instance.StopAutoPlay(objCaller);
        Manager.StopAutoPlay(objCaller);
    }

    // Commands of its manager

    public virtual void Enter(int nStage) => Call($"ContinentExitFor{Name}Enter", nStage);
    public virtual void Sweep(int nStage) => Call(Name + "Sweep", nStage);
    public void ActivateMoneyBuff(int nBuffId) => Call(Name + "MoneyBuffActivate", nBuffId);
    public virtual void Revive() => Call(Name + "Revive");
    public void Exit() => Call(Name + "Exit");

    /// <summary>Asks the server to let the hero out early.</summary>
    public void Leave() => Call(Name + (IsOpenAllDay ? "Exit" : "Abandon"));

    string Name => strCalledBy ?? enDungeon.ToString();

    protected virtual object Sender => Manager;

    /// <summary>Sends a command, with the difficulty if it takes one.</summary>
    protected void Call(string strCommand, params object[] arguments)
    {
        if (Sender.GetType().GetMethods().FirstOrDefault(method => method.Name == "Send" + strCommand) is { } send)
            send.Invoke(Sender, arguments[..send.GetParameters().Length]);
        else
            Log.Error($"{Sender.GetType().Name} has no Send{strCommand}");
    }
}
