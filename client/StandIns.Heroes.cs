using ClientCommon;

namespace Mrvn;

// Heroes and what belongs to later managers, as far as the places need them. As in StandIns.cs, each gives way to the real one.

public interface IAutoPlay;

public class CsPlayTheme : IAutoPlay;

public class CsMyPlayer : CsHero
{
    public override bool IsMyHero => true;
    public override Guid HeroId => CsGameData.Instance.MyHeroInfo!.HeroId;
    public override CsJob? Job => CsGameData.Instance.MyHeroInfo!.Job;
    public bool IsAutoPlaying => false;

    public void Init(Vector3 vtPos, float flRotationY, Guid guidPlaceInstanceId, bool bFirst)
    {
        (m_csHeroBase, m_guidPlaceInstanceId, m_flRotationY) = (m_csMyHeroInfo, guidPlaceInstanceId, flRotationY);
        NavMeshSetting();
        CsIngameData.Instance.IngameManagement?.InitPlayThemes();
    }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey) { }
    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) { }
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
    public void ContinentObjectInteractionStart(int nObjectId) { }
    public void ContinentObjectInteractionCancel() { }
    public void ContinentObjectInteractionFinished() { }
}

public class CsPlayerGaia : CsMyPlayer;
public class CsPlayerAsura : CsMyPlayer;
public class CsPlayerDeva : CsMyPlayer;
public class CsPlayerWitch : CsMyPlayer;

public class CsOtherPlayer : CsHero
{
    public void Init(PDHero pDHero, bool bFirst, bool bRevivalEnter, float flRevivalInvincibilityRemainingTime)
    {
        m_csHeroBase = new(pDHero);
        Node.Position = Net.CsMrvnSession.Translate(pDHero.position);
    }

    protected override void OnEventAnimStartIdle(AnimatorState animatorState, int nKey) { }
    protected override void OnEventAnimStartAttack(AnimatorState animatorState, int nKey) { }
    public void ChangeViewHero(bool bView) { }
    public void SelectHero(bool bSelect) { }
    public void OnEventHideOptionChange() { }
    public void NetStartTrap() { }
    public void NetEventHeroMove(Vector3 vtPos, float flRotationY) => Node.Position = vtPos;
    public void NetEventCartMove(Vector3 vtPos, float flRotationY) { }
    public void NetEventHeroMoveModeChanged(bool bWalk) { }
    public void NetEventHeroAccelerationStarted() { }
    public void NetEventHeroAccelerationEnded() { }
    public void NetEventHeroSkillCast(int nSkillId, int nChainSkillId, Vector3 vtHeroPos, Vector3 vtTargetPos) { }
    public void NetEventHeroJobCommonSkillCast(int nSkillId, Vector3 vtTargetPos) { }
    public void NetEventHeroRankActiveSkillCast(int nSkillId, Vector3 vtTargetPos) { }
    public void NetEventTransformationMonsterSkillCast(int nSkillId, Vector3 vtTargetPos) { }
    public void NetEventEvtHeroBattleMode(bool bBattleMode) { }
    public void NetEventTargetHeroDead(Node trTarget) { }
    public void NetEventHitApprove(PDHitResult HitResult, Node trTarget) { }
    public void NetEventHeroDead(PDHitResult pDHitResult) { }
    public void NetEventEvtHeroHpRestored(int nHp) { }
    public void NetEventHeroLevelUp(int nLevel, int nMaxHp, int nHp) { }
    public void NetEventHeroAbnormalStateEffectHit(int nHp, long[]? alRemoved, long lId, int nDamage, int nHpDamage, Node? trAttacker) { }
    public void NetEventHeroMountGetOn(int nMountId, int nMountLevel) { }
    public void NetEventHeroMountGetOff() { }
    public void NetEventHeroMountLevelUp(int nMountId, int nMountLevel) { }
    public void NetEventSafeModeStarted() { }
    public void NetEventSafeModeEnded() { }
    public void NetGroggyMonsterItemStealStart() { }
    public void NetGroggyMonsterItemStealFinished() { }
    public void NetEventHeroReturnScrollCastStart() { }
    public void NetEventHeroReturnScrollCastEnd() { }
    public void NetEventHeroDisplayRank(int nRankNo) { }
    public void NetEventHeroMainGearEquip(Guid guidGearId, int nGearId, int nEnchantLevel) { }
    public void NetEventHeroMainGearUnequip(Guid guidGearId) { }
    public void NetEventCostumeEquip(int nCostumeId, int nCostumeEffectId) { }
    public void NetEventCostumeEffectApply(int nCostumeEffectId) { }
    public void NetEventCostumeUnequip() { }
    public void NetEventHeroEquippedArtifactChanged(int nEquippedArtifactNo) { }
    public void NetHeroGuildInfoUpdated(Guid guidGuildId, string strGuildName, int nGuildMemberGrade) { }
    public void NetEventNationWarChangeState() { }
    public void NetEventHeroDisplayTitleChange(int nTitleId) { }
    public void NetEventFishingStart(Node? trTarget) { }
    public void NetEventFishingStop() { }
    public void NetEventNationAllianceConcluded() { }
    public void NetEventNationAllianceBroken() { }
    public void NetEventHeroJobChanged(int nJobId) { }
    public void NetEventDistortionStart() { }
    public void NetEventDistortionFinish() { }
    public void NetEventInteractionStart(Vector3 vtTargetPos, float flInteractionMaxRange) { }
    public void NetEventInteractionStart() { }
    public void NetEventInteractionCancel() { }
    public void NetEventInteractionFinished() { }
    public void NetEventMysteryBoxPickStart() { }
    public void NetEventMysteryBoxPickCancel() { }
    public void NetEventMysteryBoxPick(int nGrade) { }
    public void NetEventSecretLetterPickStart() { }
    public void NetEventSecretLetterPickCancel() { }
    public void NetEventSecretLetterPick(int nGrade) { }
    public void NetEventDimensionRaidInteractionStart() { }
    public void NetEventDimensionRaidInteractionCancel() { }
}

public class CsOtherPlayerGaia : CsOtherPlayer;
public class CsOtherPlayerAsura : CsOtherPlayer;
public class CsOtherPlayerDeva : CsOtherPlayer;
public class CsOtherPlayerWitch : CsOtherPlayer;
