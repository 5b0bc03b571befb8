namespace Mrvn;

/// <summary>
/// One kind of quest, for all who show quests or play them: the board, the marks over people's heads, the lists, the talks and the
/// hero who plays by itself. It reads its manager and keeps nothing. <see cref="CsQuestKinds"/> finds every kind by itself.
/// </summary>
public abstract class CsQuestKind(EnQuestType enType, EnAutoStateType enAutoState, Color color)
{
    public EnQuestType Type => enType;

    /// <summary>What the hero is busy with while it plays this kind.</summary>
    public EnAutoStateType AutoState => enAutoState;

    /// <summary>Of the titles on the board.</summary>
    public Color Color => color;

    /// <summary>Of the time that is left, where it means more than usual.</summary>
    public virtual Color? TimeColor => null;

    /// <summary>The quest is lost with its time.</summary>
    protected static Color Hurries => Color.Of(225, 150, 150);

    /// <summary>Time alone finishes it.</summary>
    protected static Color Waits => Color.Of(161, 245, 141);

    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    /// <summary>For what nobody takes back: the board, which has a sound for the others, never sees it done.</summary>
    protected static void CheerUp(bool bLevelUp, long lAcquiredExp) => CsUIData.Instance.PlayUISound(EnUISoundType.QuestComplete);

    protected static string Text(string strKey, params ReadOnlySpan<object?> arguments) => string.Format(CsConfiguration.Instance.GetString(strKey), arguments);

    /// <summary>The game data has the quest. Of a kind that a world lacks nobody is told, and nothing else here is asked.</summary>
    public virtual bool Exists => true;

    // What there is to do

    /// <summary>The quests that the hero is on now.</summary>
    public abstract IEnumerable<CsQuestEntry> Running { get; }

    /// <summary>Guilds have an island of their own, with its own work. Whoever is there sees that, and nothing of the lands but the class trial.</summary>
    public virtual bool IsOfPlace => Type == EnQuestType.JobChange || !CsGuildManager.IsOnIsland;

    /// <summary>Somebody with a role has a mark overhead, and talks about the quest when the hero comes.</summary>
    public virtual EnQuestRole RoleOf(int nNpcId) => EnQuestRole.None;

    /// <summary>The same for the mark overhead, which calls nobody to what can't begin yet.</summary>
    public virtual EnQuestRole MarkOf(int nNpcId) => RoleOf(nNpcId);

    /// <summary>What is said by who has a role.</summary>
    protected virtual CsQuestTalk? TalkWith(int nNpcId) => null;

    /// <summary>What the talk is about, where somebody has several quests.</summary>
    public virtual string TitleWith(int nNpcId) => TalkWith(nNpcId)?.Title ?? "";

    /// <summary>The server has yet to answer; until then nobody could agree to anything.</summary>
    protected virtual bool IsWaiting => false;

    /// <summary>The hero stands before somebody.</summary>
    public virtual void Talk(int nNpcId)
    {
        if (!IsWaiting && TalkWith(nNpcId) is { } talk)
            Hub.OnEventQuestTalk(talk);
    }

    public virtual void Abandon(int nParam) { }

    // Playing by itself

    public abstract bool Auto { get; }

    public virtual bool IsPlayed(int nParam) => Auto;

    /// <summary>What keeps the hero from beginning now, such as missing bait, in the player's words.</summary>
    public virtual string? WhyNot => null;

    public abstract void Start(int nParam);
    public abstract void Stop(object objCaller);

    public event Delegate? EventStartAutoPlay;
    public event Delegate<object>? EventStopAutoPlay;

    /// <summary>Anything above may have changed.</summary>
    public event Delegate? EventChanged;

    protected void OnStart()
    {
        EventStartAutoPlay?.Invoke();
        OnChange();
    }

    protected void OnStop(object objCaller)
    {
        EventStopAutoPlay?.Invoke(objCaller);
        OnChange();
    }

    protected internal void OnChange() => EventChanged?.Invoke();
}

/// <summary>A kind with a manager of its own, which is all that it has to listen to.</summary>
public abstract class CsQuestKind<TManager> : CsQuestKind where TManager : CsQuestManager, new()
{
    protected static TManager Manager => CsSingleton<TManager>.GetInstance();

    protected CsQuestKind(EnQuestType enType, EnAutoStateType enAutoState, Color color) : base(enType, enAutoState, color)
    {
        Manager.EventStartAutoPlay += OnStart;
        Manager.EventStopAutoPlay += OnStop;
        Manager.EventChanged += OnChange;
    }

    protected override bool IsWaiting => Manager.WaitResponse;

    public override bool Auto => Manager.Auto;
    public override void Start(int nParam) => Manager.StartAutoPlay();
    public override void Stop(object objCaller) => Manager.StopAutoPlay(objCaller);
}
