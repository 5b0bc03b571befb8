using ClientCommon;

namespace Mrvn;

// Server events about monsters.
public abstract partial class CsSceneIngame
{
    protected void Monster(long lInstanceId, Action<CsMonster> action)
    {
        if (m_dicMonsters.GetValueOrDefault(lInstanceId) is CsMonster monster && monster != null)
            action(monster);
        else
            m_monsterArrivals.Tell(lInstanceId, action);
    }

    void OnEventEvtMonsterOwnershipChange(SEBMonsterOwnershipChangeEventBody e)
    {
        m_dicMissingOwnership.Remove(e.instanceId);
        if (m_dicMonsters.TryGetValue(e.instanceId, out var monster))
            monster.NetEventChangeOwnership(e.ownerId, (CsMonster.EnOwnership)e.ownerType);
        else
            m_dicMissingOwnership.Add(e.instanceId, e);
    }

    // These events arrive by the hundred, so avoid allocations.
    void OnEventEvtMonsterMove(SEBMonsterMoveEventBody e)
    {
        if (m_dicMonsters.TryGetValue(e.instanceId, out var monster))
            monster.NetEventMonsterMove(At(e.position), e.rotationY);
        else if (m_monsterArrivals.IsExpected(e.instanceId))
            MoveOnArrival(e);
    }

    void MoveOnArrival(SEBMonsterMoveEventBody e) =>
        Monster(e.instanceId, monster => monster.NetEventMonsterMove(At(e.position), e.rotationY));

    void OnEventEvtMonsterSkillCast(SEBMonsterSkillCastEventBody e) =>
        Monster(e.monsterInstanceId, monster => monster.NetEventMonsterSkillCast(At(e.skillTargetPosition), e.skillId));
    void OnEventEvtMonsterReturnModeChanged(SEBMonsterReturnModeChangedEventBody e) =>
        Monster(e.instanceId, monster => monster.NetEventMonsterReturnToSpawnedPosition(e.isReturnMode));

    /// <summary>The session has no event of its own for this one. Unheard, the bar would show the old wounds until the next hit.</summary>
    void OnMonsterHpRestored(SEBMonsterHpRestoredEventBody e) =>
        Monster(e.monsterInstanceId, monster => monster.NetEventMonsterHpRestored(e.hp));

    /// <summary>What a blow of the player's hero has done to a monster isn't seen before the blow.</summary>
    void FollowHit(long lMonsterInstanceId, Action<CsMonster> aftermath) => Monster(lMonsterInstanceId, monster =>
    {
        if (m_csPlayer == null)
            aftermath(monster);
        else
            m_csPlayer.FollowHit(monster.Node, () => aftermath(monster));
    });

    void OnEventEvtMonsterAbnormalStateEffectStart(SEBMonsterAbnormalStateEffectStartEventBody e) =>
        FollowHit(e.monsterInstanceId, monster =>
            monster.NetEventMonsterAbnormalStateEffectStart(e.abnormalStateEffectInstanceId, e.abnormalStateId, e.sourceJobId, e.level,
                e.damageAbsorbShieldRemainingAbsorbAmount, e.remainingTime, e.removedAbnormalStateEffects));

    void OnEventEvtMonsterAbnormalStateEffectHit(SEBMonsterAbnormalStateEffectHitEventBody e)
    {
        if (m_dicMonsters.ContainsKey(e.monsterInstanceId))
            Monster(e.monsterInstanceId, monster =>
                monster.NetEventMonsterAbnormalStateEffectHit(
                    e.hp,
                    e.removedAbnormalStateEffects,
                    e.abnormalStateEffectInstanceId,
                    e.damage,
                    e.hpDamage,
                    e.attacker
                )
            );
        else
            HurtOnArrival(e.monsterInstanceId, e.hp);
    }

    void OnEventEvtMonsterAbnormalStateEffectFinished(SEBMonsterAbnormalStateEffectFinishedEventBody e) =>
        FollowHit(e.monsterInstanceId, monster => monster.NetEventMonsterAbnormalStateEffectFinished(e.abnormalStateEffectInstanceId));

    void OnEventEvtMonsterMentalHit(SEBMonsterMentalHitEventBody e) => Monster(e.monsterInstanceId, monster =>
    {
        Log.Info($"OnEventEvtMonsterMentalHit    monsterInstanceId = {e.monsterInstanceId}");
        monster.NetEventMonsterMentalHit(e.tamerId, e.mentalStrength, e.mentalStrengthDamage, e.removedAbnormalStateEffects);
    });

    protected virtual void OnEventEvtMonsterHit(SEBMonsterHitEventBody e)
    {
        if (!m_dicMonsters.TryGetValue(e.monsterInstanceId, out var monster))
        {
            HurtOnArrival(e.monsterInstanceId, e.hitResult.hp);
            return;
        }
        if (e.hitResult.hp == 0)
            monster.NetEventMonsterDead();
        ShowHit(monster.Node, e.hitResult);
    }

    // A hero's hit waits for his animation, or for that of the monster that he rides or has turned into. Hits by attackers who aren't in
    // view are shown at once.
    void ShowHit(Node trMonster, PDHitResult hitResult)
    {
        var striker = FindHero(GetHeroId(hitResult.attacker));
        if (striker is CsHero hero && hero.Form is CsMonsterForm form && form != null)
            form.NetEventHitApprove(hitResult, trMonster);
        else if (striker is CsOtherPlayer other)
            other.NetEventHitApprove(hitResult, trMonster);
        else if (striker is CsMyPlayer player)
            player.NetEventHitApprove(hitResult, trMonster);
        else
            AttackByHit(trMonster, hitResult, Time.Now, null, bMyHero: false, bKnockback: false);
    }

    public virtual void AttackByHit(
        Node trTarget,
        PDHitResult pDHitResult,
        float flHitTime,
        PDHitResult? pDAddHitResult,
        bool bMyHero,
        bool bKnockback
    )
    {
        if (trTarget != null && trTarget.Find<CsMoveUnit>() is { } unit)
            unit.AttackByHit(pDHitResult, flHitTime, pDAddHitResult, bMyHero, bKnockback);
    }

    /// <summary>The monster's model isn't ready, or a staged scene keeps it back. It appears with its wounds.</summary>
    void HurtOnArrival(long lMonsterInstanceId, int nHp)
    {
        if (nHp == 0)
            Run(MissingMonsterDead(lMonsterInstanceId));
        else
            Monster(lMonsterInstanceId, monster => monster.Hp = nHp);
    }

    /// <summary>
    /// The fatal hit was reported before the monster's model was ready. If the monster never appears, nothing needs to happen.
    /// </summary>
    IEnumerator<Wait> MissingMonsterDead(long lMonsterInstanceId)
    {
        Log.Info($"MissingMonsterDead   lMonsterInstanceId = {lMonsterInstanceId}");
        yield return Wait.Until(() => !m_monsterArrivals.IsExpected(lMonsterInstanceId));
        Monster(lMonsterInstanceId, monster => monster.NetEventMonsterDead());
    }
}
