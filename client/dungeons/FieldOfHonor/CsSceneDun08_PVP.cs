/*
 * Runs the arena scene, where the rival is a clone object driven on this side. SendEnter sends the
 * challenge; its answer places the player first and then creates the clone from the rival's data.
 * From then on m_csHeroClone is what start, fail and clear act on, and what hits, effects and hero
 * lookups are compared with by hero id. Ids that aren't the clone's go to the player or to the
 * base class.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// The arena. The rival is controlled by this client, so what the server says about heroes concerns either the rival or the player's hero.
/// </summary>
public class CsSceneDun08_PVP : CsSceneIngameDungeon
{
    /// <summary>
    /// Null until CreateHeroClone succeeds. Each use goes through Clone or IsClone, so events that
    /// come without a clone skip it.
    /// </summary>
    CsHeroClone? m_csHeroClone;

    protected override void SendEnter() => Dungeons.SendFieldOfHonorChallenge();
    protected override CsPlayThemeDungeon CreateTheme() => new CsPlayThemeDungeonFieldOfHonor();

    void OnEventFieldOfHonorChallenge(Guid guidPlaceInstanceId, PDVector3 position, float flRotationY, PDHero? targetHero)
    {
        EnterAt(CsDungeonManager.FieldOfHonor?.LocationId, position, flRotationY, guidPlaceInstanceId);
        CreateHeroClone(targetHero, guidPlaceInstanceId);
    }

    /// <summary>
    /// Leaves the field null if there is no player, or if the prefab can't be loaded or holds no
    /// CsHeroClone. The arena then goes on without a rival object.
    /// </summary>
    void CreateHeroClone(PDHero? targetHero, Guid guidPlaceInstanceId)
    {
        if (m_csPlayer == null)
            return;
        // Without data for the rival, a temporary hero is made one unit from the player along the
        // negative X axis.
        targetHero ??= CsHeroClone.TempMakePDHero(m_csPlayer.Node.Position - Vector3.UnitX);
        // Clone prefabs are chosen by parent job. A job with ParentJobId 2 loads the prefab of job
        // 2, while one with ParentJobId 0, or one missing from the data, uses its own id.
        var nJobId = Data.GetJob(targetHero.jobId) is { ParentJobId: not 0 } job ? job.ParentJobId : targetHero.jobId;
        if (
            Ingame.LoadAsset<Template>($"Prefab/Player/Clone/{(EnJob)nJobId}")?.Create(Node.Get("OtherPlayer")).Find<CsHeroClone>()
            is not CsHeroClone clone
        )
            return;
        m_csHeroClone = clone;
        clone.Init(targetHero, guidPlaceInstanceId);
    }

    void Clone(Action<CsHeroClone> tell)
    {
        if (m_csHeroClone != null)
            tell(m_csHeroClone);
    }

    /// <summary>
    /// False while there is no clone. This is what allows the callers to use m_csHeroClone! after a
    /// true result.
    /// </summary>
    bool IsClone(Guid guidHeroId) => m_csHeroClone != null && m_csHeroClone.HeroId == guidHeroId;

    void OnEventFieldOfHonorStart() => Clone(clone => clone.StartBattle());
    void OnEventFieldOfHonorFail(bool bLevelUp, long lExp, int nHonorPoint) => Clone(clone => clone.StopBattle());
    /// <summary>
    /// A cleared arena means that the rival lost, so the clone is put into its dead state here;
    /// after a fail it only stops fighting.
    /// </summary>
    void OnEventFieldOfHonorClear() => Clone(clone => clone.ChangeState(CsHero.EnState.Dead));

    public override Node? GetAttacker(PDAttacker? pDAttacker) =>
        pDAttacker is PDHeroAttacker hero && IsClone(hero.heroId) ? m_csHeroClone!.Node : base.GetAttacker(pDAttacker);

    public override CsHero? GetHero(Guid guidHeroId) => IsClone(guidHeroId) ? m_csHeroClone : base.GetHero(guidHeroId);

    /// <summary>
    /// One hit can concern both sides: the victim is told if it died, then the attacker gets the
    /// hit approved. Any victim other than the clone is taken to be the player.
    /// </summary>
    protected override void OnEventEvtHeroHit(SEBHeroHitEventBody e)
    {
        if (m_csPlayer == null)
            return;
        var hitResult = e.hitResult;
        // The node of the victim, which the attacker's approval needs, whichever side struck.
        var trHit = IsClone(e.heroId) ? m_csHeroClone!.Node : m_csPlayer.Node;
        if (hitResult.hp == 0 && IsClone(e.heroId))
            m_csHeroClone!.NetEventHeroDead(GetAttacker(hitResult.attacker), hitResult);
        else if (hitResult.hp == 0)
            m_csPlayer.NetEventHeroDead(GetAttacker(hitResult.attacker), hitResult);
        if (IsClone(GetHeroId(hitResult.attacker)))
            m_csHeroClone!.NetEventHitApprove(hitResult, trHit);
        else if (GetHeroId(hitResult.attacker) == m_csPlayer.HeroId)
            m_csPlayer.NetEventHitApprove(hitResult, trHit);
    }

    protected override void OnEventHeroAbnormalStateEffectStart(SEBHeroAbnormalStateEffectStartEventBody e) { } // in the arena, only the damage of such effects is shown

    protected override void OnEventHeroAbnormalStateEffectHit(SEBHeroAbnormalStateEffectHitEventBody e)
    {
        if (IsClone(e.heroId))
            m_csHeroClone!.NetEventHeroAbnormalStateEffectHit(
                e.hp,
                e.removedAbnormalStateEffects,
                e.abnormalStateEffectInstanceId,
                e.damage,
                e.hpDamage,
                GetAttacker(e.attacker)
            );
        else
            base.OnEventHeroAbnormalStateEffectHit(e);
    }

    protected override void EventHeroAbnormalStateEffectFinished(SEBHeroAbnormalStateEffectFinishedEventBody e)
    {
        if (IsClone(e.heroId))
            m_csHeroClone!.NetEventHeroAbnormalStateEffectFinished(e.abnormalStateEffectInstanceId);
        else
            base.EventHeroAbnormalStateEffectFinished(e);
    }
}
