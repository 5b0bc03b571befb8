using ClientCommon;

namespace Mrvn;

// Whom the player means when he uses a skill with a key. The buttons on the screen always mean the marked enemy.
public partial class CsMyPlayer
{
    /// <summary>Enemies this close are meant even if the camera doesn't show them.</summary>
    const float c_flAtHand = 6;

    /// <summary>How many times the health of his helpers a boss has.</summary>
    const int c_nBoss = 3;

    /// <summary>How much farther away a marked enemy may get.</summary>
    const float c_flStillMarked = 5;

    /// <summary>The player has chosen the target himself. Otherwise, a skill has picked it because it was near.</summary>
    bool m_bMarked;

    /// <summary>How far away it was then.</summary>
    float m_flMarkedFrom;

    /// <summary>The player has led the hero somewhere since the last blow.</summary>
    bool m_bLedAway;

    static bool IsByKey => World.Fight.Starter == EnFightStarter.Key;

    public bool HasMarkedEnemy => m_bMarked && IsTargetEnemy;

    void Mark(Node? tr)
    {
        SelectTargetEnemy(tr, true);
        (m_bMarked, m_flMarkedFrom) = (true, tr == null ? 0 : GetDistanceFormTarget(tr.Position));
    }

    /// <summary>
    /// How far away the target may be. The player can mark somebody beyond that, and take his time before he strikes. If he then leads the
    /// hero away instead, he no longer means him.
    /// </summary>
    float TargetReach => Math.Max(
        Ingame?.IsContinent() == true ? c_flContinentReach : c_flDungeonReach,
        m_bMarked ? m_flMarkedFrom + c_flStillMarked : 0
    );

    /// <summary>No key sends the hero off to somebody whom the player doesn't know of.</summary>
    bool IsMeant(Node? tr) => !IsByKey || IsKnown(tr);

    /// <summary>
    /// Nobody is marked, nor struck with a key, who is neither near nor in the picture, or across the next bridge, or not worth the way.
    /// Attackers always are.
    /// </summary>
    bool IsKnown(Node? tr) => IsAttacker(tr)
        || tr != null && (IsTargetInDistance(tr.Position, c_flAtHand) || IsInPicture(tr) && IsWorthIt(tr)) && !IsFarRound(tr.Position);

    /// <summary>In a war, the hero doesn't leave his post for weak wildlife.</summary>
    public bool IsWorthIt(Node tr) => !CsNationWarManager.Instance.IsAroundMyHero || IsAttacker(tr)
        || tr.Find<CsMonster>() is not { } monster
        || monster.InstanceType == MonsterInstanceType.NationWarMonster
        || monster.MonsterInfo!.Level >= Level - CsPlayThemeBattle.c_nLevelsBelow;

    static bool IsInPicture(Node tr) => Camera.Main is var camera && (camera == null || camera.Covers(tr.Position + Vector3.UnitY));

    /// <summary>Decides whom the player means with a skill.</summary>
    void Aim(float flCastRange)
    {
        if (IsTargetEnemy)
            TurnToNearer(flCastRange);
        else
            FindEnemyToStrike();
    }

    /// <summary>
    /// The player has led the hero away from an enemy whom he hasn't marked himself, and is much nearer to another one now. So he means
    /// that one.
    /// </summary>
    void TurnToNearer(float flCastRange)
    {
        if (!IsByKey || !m_bLedAway || m_bMarked || !IsTargetEnemy || m_trTarget!.Tag != "Monster"
            || m_csSkillStatus.IsStatusPlayAnim || m_enState == EnState.MoveForSkill)
            return;
        var tr = FindBestPrey(Node.Position, Node.Position, GetDistanceFormTarget(m_trTarget.Position) / 2, IsKnown);
        if (tr != null && tr != m_trTarget && !IsStillMeant(tr, flCastRange))
            SelectTargetEnemy(tr, true);
    }

    /// <summary>
    /// In the middle of a fight, a boss isn't left for his helpers. Nor is an attacker whom the hero can strike from here, or one for whom
    /// he has just made way; there, the other may only happen to be near.
    /// </summary>
    bool IsStillMeant(Node trOther, float flCastRange) =>
        m_trTarget!.Find<CsMonster>() is { OwnerType: CsMonster.EnOwnership.Target } foe
        && (trOther.Find<CsMonster>() is { } other && foe.GetMaxHp() >= c_nBoss * other.GetMaxHp()
            || foe.IsAfterMyHero
                && (IsTargetInDistance(GetAttackCastRange(m_trTarget, flCastRange)) || !IsAttacker(trOther) && !IsAhead(trOther)));

    bool IsAhead(Node tr) => Vector3.Dot(Flat(Node.Forward), Flat(tr.Position - Node.Position)) >= c_flTowardsEnemy;
}
