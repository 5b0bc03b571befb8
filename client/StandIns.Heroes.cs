/*
 * Gives the rest of the client a type for the player's own hero. CsMyPlayer takes its identity
 * from CsGameData, and Init ties it to that data and has the play themes set up. Most other
 * members have empty bodies, so that managers and places can report events to the hero without
 * effect; the virtual ones leave room for a subclass to react.
 */
using ClientCommon;

namespace Mrvn;

// Heroes and what belongs to later managers, as far as the places need them. As in StandIns.cs, each gives way to the real one.

public interface IAutoPlay;

/// <summary>
/// Has no behaviour of its own, but lets the themes derived from it be passed wherever an IAutoPlay
/// is expected.
/// </summary>
public class CsPlayTheme : IAutoPlay;

/// <summary>The own hero.</summary>
public abstract class CsMyPlayer : CsHero
{
    public override bool IsMyHero => true;
    /// <summary>
    /// Read anew from MyHeroInfo at each call, not stored. It throws if asked before the own hero's
    /// data is there.
    /// </summary>
    public override Guid HeroId => CsGameData.Instance.MyHeroInfo!.HeroId;
    public override CsJob? Job => CsGameData.Instance.MyHeroInfo!.Job;
    /// <summary>
    /// Stays false whatever SetAutoPlay is given, as that method keeps nothing.
    /// </summary>
    public bool IsAutoPlaying => false;

    /// <summary>
    /// Needs CsGameData's hero to be loaded, since HeroId and Job read it.
    /// </summary>
    public void Init(Vector3 vtPos, float flRotationY, Guid guidPlaceInstanceId, bool bFirst)
    {
        (m_csHeroBase, m_guidPlaceInstanceId, m_flRotationY) = (m_csMyHeroInfo, guidPlaceInstanceId, flRotationY);
        // Comes after the assignments, so that this step and the themes' setup find the hero's
        // data, place and rotation already filled in.
        NavMeshSetting();
        // Without an IngameManagement, the themes are skipped and the hero is still initialized.
        CsIngameData.Instance.IngameManagement?.InitPlayThemes();
    }

    /// <summary>
    /// Doesn't call the base class, so the start of this animation sets off nothing for the own
    /// hero here.
    /// </summary>
    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey) { }
    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) { }
    protected virtual void OnEventMyHeroLevelUp() { }
    public virtual void OnAnimSkillMove(int nMoveCount) { }

    /// <summary>Blows of a skill have landed.</summary>
    protected virtual void DamgaeSound(int nSkill) { }
    /// <summary>
    /// Accepts null for the theme, and returns without remembering it.
    /// </summary>
    public void SetAutoPlay(IAutoPlay? itr, bool bNotify, bool bIdle) { }
    public void AddPlayTheme(CsPlayTheme csPlayTheme) { }
    public void UninitPlayThemes() { }
    public void ResetTarget() { }
    public void ResetBattleMode() { }
    public void DeadSetting(bool bDead, bool bEffect) { }
    public void MyHeroView(bool bView) { }
    public void TrasfomationAttackStart() { }
    public void TrasfomationAttackEnd() { }
    public void NetPortalEnter(int nPortarlId) { }
    public void NetEventRevive(float flTime) { }
    public void NetEventAccelerationStarted() { }
    public void NetEventHeroDead(Node? trKiller, PDHitResult pDHitResult) { }
    public void NetEventHitApprove(PDHitResult HitResult, Node trTarget) { }
    /// <summary>
    /// The removed effects and the attacker may be null, so an override or replacement has to allow
    /// for both.
    /// </summary>
    public void NetEventHeroAbnormalStateEffectHit(int nHp, long[]? alRemoved, long lId, int nDamage, int nHpDamage, Node? trAttacker) { }
    public void NetEventHeroMountGetOff() { }
    public void NetEventSafeModeStarted() { }
    public void NetEventSafeModeEnded() { }
    public void NetGroggyMonsterItemStealStart(bool bSuccess) { }
    public void NetGroggyMonsterItemStealFinished() { }
    public void NetEventCostumeEquip(int nCostumeId, int nCostumeEffectId) { }
    public void NetEventCostumeEffectApply(int nCostumeEffectId) { }
    public void NetEventCostumeUnequip() { }
    public void NetEventArtifactEquip() { }
    public void NetMyGuildHUDUpdate() { }
    public void NetEventNationWarChangeState() { }
    public void NetEventDisplayTitleChange() { }
    public void NetEventFishingStart(Node? trTarget) { }
    public void NetEventFishingStop() { }
    public void NetEventDistortionStart() { }
    public void NetEventDistortionFinish() { }
    /// <summary>
    /// Start, cancel and finish share no state, so here they may come in any order or without each
    /// other.
    /// </summary>
    public void ContinentObjectInteractionStart(int nObjectId) { }
    public void ContinentObjectInteractionCancel() { }
    public void ContinentObjectInteractionFinished() { }
}
