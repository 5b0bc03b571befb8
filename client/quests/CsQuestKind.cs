namespace Mrvn;

/// <summary>
/// One kind of quest, for everything that shows or plays quests: the board, the marks above NPCs, lists, conversations and automatic play.
/// It reads its manager and stores nothing. <see cref="CsQuestKinds"/> finds all kinds automatically.
/// </summary>
public abstract class CsQuestKind(EnQuestType enType, EnAutoStateType enAutoState, Color color)
{
    public EnQuestType Type => enType;

    /// <summary>The automatic state of a hero who plays this kind.</summary>
    public EnAutoStateType AutoState => enAutoState;

    /// <summary>Colour of the titles on the board.</summary>
    public Color Color => color;

    /// <summary>Colour of the remaining time, where it has a special meaning.</summary>
    public virtual Color? TimeColor => null;

    /// <summary>For quests that fail when the time runs out.</summary>
    protected static Color Hurries => Color.Of(225, 150, 150);

    /// <summary>For quests that are completed when the time runs out.</summary>
    protected static Color Waits => Color.Of(161, 245, 141);

    protected static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    /// <summary>The hero isn't in another nation's territory.</summary>
    protected static bool IsAtHome =>
        CsGameData.Instance.MyHeroInfo is { } hero && hero.InitEntranceLocationParam == hero.Nation?.NationId;

    /// <summary>For the event with which a quest is completed. Nobody cheers when it is given up or its time is over.</summary>
    protected static void CheerUp() => CsUIData.Instance.PlayUISound(EnUISoundType.QuestComplete);
    protected static void CheerUp(bool bLevelUp, long lAcquiredExp) => CheerUp();
    protected static void CheerUp(bool bLevelUp, long lAcquiredExp, int nOther) => CheerUp();

    protected static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);

    /// <summary>
    /// The game data contains this quest. If it doesn't, the kind is left out everywhere and nothing else here is called.
    /// </summary>
    public virtual bool Exists => true;

    // Quests and NPCs

    /// <summary>The hero's current quests.</summary>
    public abstract IEnumerable<CsQuestEntry> Running { get; }

    /// <summary>The guild island has quests of its own. There the hero sees only those, plus the job change quest.</summary>
    public virtual bool IsOfPlace => Type == EnQuestType.JobChange || !CsGuildManager.IsOnIsland;

    /// <summary>An NPC with a role talks about the quest when the hero comes.</summary>
    public virtual EnQuestRole RoleOf(int nNpcId) => EnQuestRole.None;

    /// <summary>The role shown by the mark above the head, for the kinds that have marks.</summary>
    public virtual EnQuestRole MarkOf(int nNpcId) => RoleOf(nNpcId);

    /// <summary>What an NPC with a role says.</summary>
    protected virtual CsQuestTalk? TalkWith(int nNpcId) => null;

    /// <summary>The caption of the quest when an NPC has several to choose from.</summary>
    public virtual string TitleWith(int nNpcId) => TalkWith(nNpcId)?.Title ?? "";

    /// <summary>A response from the server is pending; until then the player couldn't agree to anything.</summary>
    public virtual bool IsWaiting => false;

    /// <summary>The hero has walked up to an NPC.</summary>
    public virtual void Talk(int nNpcId)
    {
        if (!IsWaiting && TalkWith(nNpcId) is { } talk)
            Hub.OnEventQuestTalk(talk with { Kind = this });
    }

    public virtual void Abandon(int nParam) { }

    // Automatic play

    public abstract bool Auto { get; }

    public virtual bool IsPlayed(int nParam) => Auto;

    /// <summary>Why the hero can't start now, such as missing bait, as a text for the player.</summary>
    public virtual string? WhyNot => null;

    public abstract void Start(int nParam);
    public abstract void Stop(object objCaller);

    /// <summary>
    /// For kinds of which the hero can have several at a time: stops another one before this one starts, or he would first go all the way
    /// to where that one leads.
    /// </summary>
    protected void TurnFromOther(int nParam)
    {
        if (Auto && !IsWaiting && !IsPlayed(nParam))
            Stop(this);
    }

    public event Delegate? EventStartAutoPlay;
    public event Delegate<object>? EventStopAutoPlay;

    /// <summary>Any of the above may have changed.</summary>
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

/// <summary>A kind with a manager of its own, whose events are all that it needs.</summary>
public abstract class CsQuestKind<TManager> : CsQuestKind where TManager : CsQuestManager, new()
{
    protected static TManager Manager => CsSingleton<TManager>.GetInstance();

    protected CsQuestKind(EnQuestType enType, EnAutoStateType enAutoState, Color color) : base(enType, enAutoState, color)
    {
        Manager.EventStartAutoPlay += OnStart;
        Manager.EventStopAutoPlay += OnStop;
        Manager.EventChanged += OnChange;
    }

    public override bool IsWaiting => Manager.WaitResponse;

    public override bool Auto => Manager.Auto;
    public override void Start(int nParam) => Manager.StartAutoPlay();
    public override void Stop(object objCaller) => Manager.StopAutoPlay(objCaller);
}
