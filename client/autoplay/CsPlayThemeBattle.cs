using System.Globalization;

namespace Mrvn;

/// <summary>
/// Hunts: picks a target around a starting point, goes there and attacks, and returns when nothing is left. A hero with unlimited range
/// stays where he is instead. It runs alongside whatever else the hero is doing, and only acts while the battle mode is on.
/// </summary>
public class CsPlayThemeBattle : CsPlayTheme
{
    const float c_flWideRange = 100;
    const float c_flAtStart = 0.3f;
    const float c_flDefenceRange = 10;

    /// <summary>How long a hero who has beaten somebody waits for others to attack him, in seconds.</summary>
    const float c_flPatience = 3;

    /// <summary>If the path has more corners than this, the target is behind something and out of reach.</summary>
    const int c_nMaxCorners = 19;

    // How far the player lets the hero look for targets; any other value means "as far as possible".
    const int c_nNearRange = 0, c_nStandingRange = 1;

    /// <summary>Centre of the hunting ground.</summary>
    Vector3 m_vtAutoStartPos;

    /// <summary>The player has just called the hero to a fight, and wants to see him go.</summary>
    bool m_bCalled;

    /// <summary>Since when nobody has attacked him; 0 while somebody does.</summary>
    float m_flAlone;

    static CsIngameData Ingame => CsIngameData.Instance;

    public override void Init(CsMyPlayer csPlayer)
    {
        base.Init(csPlayer);
        CsGameEventToIngame.Instance.EventAutoBattleStart += OnEventAutoBattleChangeState;
        m_bUpdateOnMove = true;
        csPlayer.SetAutoBattlePlay(this);
        Log.Info("CsPlayThemeBattle.Init()");
    }

    public override void Uninit()
    {
        CsGameEventToIngame.Instance.EventAutoBattleStart -= OnEventAutoBattleChangeState;
        base.Uninit();
    }

    protected override void StartAutoPlay() => m_timer.Init(c_flInterval);

    protected override void StopAutoPlay(bool bNotify)
    {
        if (bNotify && IsThisAutoPlaying)
            m_csPlayer!.ResetBattleMode();
    }

    public override bool IsRequiredLoakAtTarget() => true; // it faces its target

    public override float GetTargetRange() => Ingame.CombatRange switch
    {
        c_nNearRange => CsGameConfig.Instance.ShortDistanceBattleRange,
        c_nStandingRange => CsGameConfig.Instance.StandingBattleRange,
        _ => c_flWideRange,
    };

    public override void ArrivalMoveToPos() => m_csPlayer!.ChangeState(CsHero.EnState.Idle);

    protected override void UpdateAutoPlay()
    {
        var player = m_csPlayer!;
        var bCalled = m_bCalled;
        m_bCalled = false;
        m_timer.Init(c_flInterval);
        if (!IsFighting())
            return;
        var bSteered = player.State == CsHero.EnState.MoveByJoystic;
        if (bSteered || player.IsAutoPlaying)
            m_vtAutoStartPos = player.Node.Position; // the hunting ground moves along with a hero who is steered or sent somewhere
        if (bSteered || player.SkillStatus.IsStatusPlayAnim && !player.SkillStatus.IsCurrentChainable)
            return;
        if (IsLed(player) && !IsDefence(player))
            TurnToAttacker(player);
        else if (player.IsTargetEnemy)
        {
            m_flAlone = 0;
            Fight(player, player.Target!);
        }
        else if (player.IsStateIdle)
        {
            Hunt(player);
            if (bCalled && player.IsTargetEnemy)
                Fight(player, player.Target!);
        }
    }

    static bool IsFighting() => Ingame.AutoBattleMode == EnBattleMode.Manual
        || (Ingame.AutoBattleMode == EnBattleMode.Auto && Ingame.PlayerAutoMode == EnPlayerAutoMode.Auto);

    // While a quest leads the hero, the quest decides what to hunt. Between its steps the hero only defends itself, or it would run back
    // and forth. In the holy war it first brings down the enemy hero that it is fighting.
    static bool IsLed(CsMyPlayer player) => (Ingame.AutoBattleMode == EnBattleMode.Auto || Ingame.Fight.IsForQuest) && player.IsAutoPlaying
        && !(player.AutoPlay is CsPlayThemeQuestHolyWar && player.IsTargetEnemy && player.Target!.Tag == "EnemyHero");

    /// <summary>Whether the hero is already fighting off somebody. Rivals are more dangerous than monsters.</summary>
    static bool IsDefence(CsMyPlayer player)
    {
        if (!CsMyPlayer.IsAttacker(player.TargetEnemy))
            return false;
        var attacker = player.FindAttacker(c_flDefenceRange);
        return attacker == null || attacker.Tag == player.TargetEnemy!.Tag;
    }

    /// <summary>The friends of the fallen may still be on their way to the hero.</summary>
    void GoOnOnlyAgainstAttackers(CsMyPlayer player)
    {
        var attacker = player.FindAttacker(c_flDefenceRange);
        if (attacker != null)
        {
            m_flAlone = 0;
            player.SelectTargetEnemy(attacker, true);
        }
        else if (Ingame.Fight.Foes == EnFoes.ThisOne ? HasWaited() : !player.BattleMode)
            player.ResetBattleMode();
    }

    bool HasWaited()
    {
        if (m_flAlone == 0)
            m_flAlone = Time.Now;
        return Time.Now - m_flAlone >= c_flPatience;
    }

    static void TurnToAttacker(CsMyPlayer player)
    {
        if (!player.IsStateIdle)
            return;
        var attacker = player.FindAttacker(c_flDefenceRange);
        if (attacker != null)
            player.SelectTargetEnemy(attacker, true);
    }

    static void Fight(CsMyPlayer player, Node trTarget)
    {
        if (player.NavMeshCornerCount(trTarget.Position) > c_nMaxCorners)
            return;
        if (player.IsTransformationStateTame() && Ingame.TameMonster != null)
            FightOnMonster(player, Ingame.TameMonster, trTarget);
        else
            player.PlayBattle();
    }

    internal static void FightOnMonster(CsMyPlayer player, CsTameMonster monster, Node trTarget)
    {
        if (monster.IsAttack)
        {
            if (!player.IsStateIdle)
                player.ChangeState(CsHero.EnState.Idle);
        }
        else if (player.IsTargetInDistance(trTarget.Position, monster.GetCastRange()))
        {
            player.LookAtPosition(trTarget.Position);
            monster.PlayBattle(trTarget);
        }
        else
            player.MoveToPosNear(trTarget.Position, monster.GetCastRange());
    }

    void Hunt(CsMyPlayer player)
    {
        if (Ingame.Fight.IsDefence)
        {
            GoOnOnlyAgainstAttackers(player);
            return;
        }
        player.SelectTargetEnemy(FindPrey(player), true);
        if (!player.IsTransformationStateTame() && !player.IsTargetEnemy && !player.IsTargetInDistance(m_vtAutoStartPos, c_flAtStart))
            player.MoveToPosNear(m_vtAutoStartPos, c_flAtStart);
    }

    Node? FindPrey(CsMyPlayer player)
    {
        if (Ingame.CombatRange == c_nStandingRange)
            return NearAutoTypeFindTarget();
        if (Ingame.CombatRange != c_nNearRange)
            m_vtAutoStartPos = player.Node.Position;
        return player.FindBestPrey(m_vtAutoStartPos, m_vtAutoStartPos, GetTargetRange());
    }

    /// <summary>The monster nearest to the hero on the hunting ground, unless no way leads to it.</summary>
    public Node? NearAutoTypeFindTarget() => CsMyPlayer.FindTarget(
        m_vtAutoStartPos,
        m_csPlayer!.Node.Position,
        "Monster",
        CsGameConfig.Instance.StandingBattleRange,
        tr => tr.Tag == "Monster" && m_csPlayer.CanComeNear(tr.Position)
    );

    public void OnEventAutoBattleChangeState(EnBattleMode enBattleMode)
    {
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"CsPlayThemeBattle.OnEventAutoBattleChangeState()  {enBattleMode}"));
        if (m_csPlayer == null)
            return;
        if (m_csPlayer.Dead)
        {
            m_csPlayer.ResetBattleMode();
            return;
        }
        if (enBattleMode != EnBattleMode.None && m_csPlayer.AutoPlay.GetType() == (int)EnAutoMode.Move)
            StopWalk(m_csPlayer);
        if (
            enBattleMode != EnBattleMode.None
            && (m_csPlayer.State is CsHero.EnState.Fishing or CsHero.EnState.MoveByTouch || IsCalledFromWork(m_csPlayer))
        )
            m_csPlayer.ChangeState(CsHero.EnState.Idle); // he would only begin once his bait is gone or his way is over
        if (enBattleMode != EnBattleMode.None && !m_csPlayer.IsAutoPlaying)
            CsCommandEventManager.Instance.RecallMount(); // mounting would end the hunt that the player has just begun
        if (enBattleMode != EnBattleMode.Manual || !m_csPlayer.IsTargetEnemy)
            m_csPlayer.ResetTarget(); // otherwise the player has chosen whom to fight
        m_flAlone = 0;
        Ingame.AutoBattleMode = enBattleMode;
        if (!Ingame.Directing)
            m_vtAutoStartPos = m_csPlayer.Node.Position;
        if (enBattleMode == EnBattleMode.None || Ingame.Fight.IsForQuest)
            return;
        m_bCalled = true;
        m_timer.Init(0); // in the next frame
    }

    /// <summary>The player wants to strike while the hero uses something or reads a scroll. Other fights can wait for that.</summary>
    static bool IsCalledFromWork(CsMyPlayer player) => Ingame.Fight.Starter == EnFightStarter.Hand
        && player.State is CsHero.EnState.Interaction or CsHero.EnState.ReturnScroll or CsHero.EnState.ItemSteal;

    static void StopWalk(CsMyPlayer player)
    {
        (Ingame.AutoPlayKey, Ingame.AutoPlaySub) = (0, 0);
        player.SetAutoPlay(null);
    }
}
