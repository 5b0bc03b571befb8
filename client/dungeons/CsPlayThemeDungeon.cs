namespace Mrvn;

/// <summary>Base of the themes that play dungeons: how they walk and fight there.</summary>
public abstract class CsPlayThemeDungeon : CsPlayTheme
{
    protected const float c_flSearchRange = 100;

    protected static CsGameData Data => CsGameData.Instance;

    /// <summary>Performs one step of a fight around this place.</summary>
    protected void DugeonBattle(Vector3 vtPos, float flRadius = c_flSearchRange)
    {
        var player = m_csPlayer!;
        if (!player.IsTargetEnemy)
        {
            if (!player.ChangeTargetAutoToEnemy())
                player.SelectTargetEnemy(player.FindBestPrey(vtPos, player.Node.Position, flRadius), true);
        }
        else if (player.IsTransformationStateTame() && CsIngameData.Instance.TameMonster is CsTameMonster monster && monster != null)
            CsPlayThemeBattle.FightOnMonster(player, monster, player.Target!);
        else
            player.PlayBattle();
    }

    /// <summary>Returns whether the hero is there. If not, it sets out as soon as it is idle.</summary>
    protected bool MovePlayer(Vector3 vtPosition, float flRange)
    {
        var player = m_csPlayer!;
        var bThere = player.IsTargetInDistance(vtPosition, flRange);
        if (
            !bThere
            && player.IsStateIdle
            && !player.SkillStatus.IsStatusPlayAnim
            && CsIngameData.Instance.PlayerAutoMode == EnPlayerAutoMode.Auto
        )
            player.MoveToPos(vtPosition, flRange, false);
        return bThere;
    }

    protected void ExitDungeon()
    {
        m_csPlayer!.ResetBattleMode();
        if (IsThisAutoPlaying)
            m_csPlayer.SetAutoPlay(null);
    }
}

/// <summary>
/// Plays a kind of dungeon while the dungeon manager says so, starting with the first step or wave. A kind specifies its type and where to
/// fight.
/// </summary>
public abstract class CsPlayThemeDungeonKind : CsPlayThemeDungeon
{
    readonly Wiring m_wiring;
    protected bool m_bDungeonStart;

    protected CsPlayThemeDungeonKind() => m_wiring = new(this);

    protected static CsDungeonManager Manager => CsDungeonManager.Instance;

    protected abstract EnDungeonPlay Kind { get; }

    /// <summary>Where the hero looks for enemies.</summary>
    protected virtual Vector3 Centre => m_csPlayer!.Node.Position;

    /// <summary>Seconds between two steps; 0 means every frame.</summary>
    protected virtual float Interval => c_flInterval;

    /// <summary>Stops automatic play that was started for another kind. Most themes leave that to the theme in charge.</summary>
    protected virtual bool EndsOthers => false;

    [Hears("EventDungeonStepStarted", "EventDungeonRunStarted")]
    protected void Begin() => m_bDungeonStart = true;

    /// <summary>The other heroes had already begun when this one arrived.</summary>
    static bool IsLate =>
        CsDungeonKind.Now is { IsForSeveral: true } && Manager is { MultiDungeonRemainingStartTime: <= 0 } && Manager.DungeonStart();

    /// <summary>Performs one step, in a dungeon that has begun.</summary>
    protected virtual void Act() => DugeonBattle(Centre);

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        for (var type = ((object)this).GetType(); type != typeof(CsPlayThemeDungeon); type = type.BaseType!)
            m_wiring.Connect(type, Manager);
    }

    public override void Uninit()
    {
        m_wiring.Cut();
        base.Uninit();
    }

    void OnEventDungeonStartAutoPlay(EnDungeonPlay enKind)
    {
        if (enKind != Kind ? EndsOthers : m_csPlayer!.Dead)
            Manager.StopAutoPlay(this);
        else if (enKind == Kind && !IsThisAutoPlaying)
            m_csPlayer!.SetAutoPlay(this);
    }

    void OnEventDungeonStopAutoPlay(object objCaller, EnDungeonPlay enKind)
    {
        if (objCaller != this && IsThisAutoPlaying)
            m_csPlayer!.SetAutoPlay(null, bNotify: false);
    }

    void OnEventDungeonLeft() => ExitDungeon();

    protected override void StartAutoPlay() => m_timer.Init(Interval);

    protected override void StopAutoPlay(bool bNotify)
    {
        if (bNotify)
            Manager.StopAutoPlay(this);
    }

    protected override void UpdateAutoPlay()
    {
        if (CsIngameData.Instance.PlayerAutoMode == EnPlayerAutoMode.Auto && (m_bDungeonStart || IsLate))
            Act();
    }
}
