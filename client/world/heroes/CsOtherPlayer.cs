/*
 * Builds another player's hero from the server's record and keeps the scene's lists and panels in
 * step with it. Init comes first: it creates m_csHeroBase, from which Hp, Name and NationId are
 * read, copies further values through TakeOver, and then lets the hero either lie dead or stand
 * up. GoOver adjusts requested states for fishing and turning, and OnStateChanged passes changed
 * values on to the party panel. Destroyed takes back the registration made by Init and drops both
 * records.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Another player's hero in the world. It decides nothing itself: the scene passes it the server's events by hero id, and it moves, fights,
/// changes clothes and dies accordingly.
/// </summary>
public partial class CsOtherPlayer : CsToldHero
{
    /// <summary>Other heroes are quieter than the player's.</summary>
    const float c_flVolume = 0.2f;

    PDHero? m_pDHero;
    int m_nEquippedArtifactNo;
    int m_nPickedSecretLetterGrade;
    int m_nPickedMysteryBoxGrade;
    bool m_bFishing;
    string? m_strGuildName;
    int m_nGuildMemberGrade;
    int m_nDisplayTitleId;
    /// <summary>
    /// A snapshot that SideOf takes in Init; the property's setter lets it be replaced when the war
    /// changes.
    /// </summary>
    EnNationWarPlayerState m_enNationWarPlayerState;

    public EnNationWarPlayerState NationWarPlayerState { get => m_enNationWarPlayerState; set => m_enNationWarPlayerState = value; }

    /// <summary>
    /// Sets the hero up as described by the server. bFirst means that it has just appeared; bRevivalEnter means that it has just been
    /// revived and is invincible for a while.
    /// </summary>
    public void Init(PDHero pDHero, bool bFirst, bool bRevivalEnter, float flRevivalInvincibilityRemainingTime)
    {
        m_pDHero = pDHero;
        // Until this is set, Hp and NationId return 0 and Name returns null. It must come before
        // the Hp check below, or a living hero would lie dead.
        m_csHeroBase = new(pDHero);
        // Sets m_flRotationY, which ChangeEulerAngles needs below, and the riding and fishing
        // flags that StandUp tests.
        TakeOver(pDHero);
        Node.Name = pDHero.name ?? "";
        Node.Position = CsMrvnSession.Translate(pDHero.position);
        ChangeEulerAngles(m_flRotationY);
        m_csHeroCustomData = new(pDHero);
        m_bView = false;
        SetHeroTagSetting();
        ViewHero(true);
        SetHeroViewSetting(false);
        ChangeBattleMode(pDHero.isBattleMode);
        NavMeshSetting();
        if (Hp == 0)
            LieDead();
        else
            StandUp(pDHero, bFirst, bRevivalEnter, flRevivalInvincibilityRemainingTime);
        // Effects already running on the hero start here with their remaining time. A null list
        // counts as empty.
        foreach (var effect in pDHero.abnormalStateEffects ?? [])
            NetEventHeroAbnormalStateEffectStart(effect.instanceId, effect.abnormalStateId, effect.sourceJobId, effect.level,
                effect.damageAbsorbShieldRemainingAbsorbAmount, effect.remainingTime, effect.damageAbsorbShieldRemainingAbsorbAmount, null);
        m_enNationWarPlayerState = SideOf(NationId);
        CreateHeroHUD();
        if (CsGameData.Instance.GetCreature(m_nCreatureId) is { } creature)
            CreateCreature(creature);
        SetAnimatorForPlayers();
        // Added before the update, so that the dungeon members are refreshed with this hero
        // already in the list.
        CsGameData.Instance.ListHeroObjectInfo.Add(this);
        CsDungeonManager.Instance.UpdateDungeonMember();
        MoveStopRange = 1;
        // Both positions start where the hero stands, so it has nowhere to walk yet.
        m_vtMovePos = m_vtSeenPos = Node.Position;
        // A dead hero must keep the state set by LieDead. For a fishing hero, GoOver replaces Idle
        // with Fishing, so this request doesn't end the fishing.
        if (!Dead)
            ChangeState(EnState.Idle);
    }

    void TakeOver(PDHero pDHero)
    {
        (m_nDisplayTitleId, m_nVipLevel, m_nCreatureId, m_flRotationY) = (
            pDHero.displayTitleId,
            pDHero.vipLevel,
            pDHero.participatedCreatureId,
            pDHero.rotationY
        );
        (m_strGuildName, m_nGuildMemberGrade) = (pDHero.guildName, pDHero.guildMemberGrade);
        (m_nMountId, m_nMountLevel, m_bRidingMount) = (pDHero.mountId, pDHero.mountLevel, pDHero.isRiding);
        (m_bDistortion, m_bSafeMode, m_bFishing) = (pDHero.isDistorting, pDHero.isSafeMode, pDHero.isFishing);
        (m_bWalk, m_bAcceleration) = (pDHero.isWalking, pDHero.accelerationMode);
        m_nEquippedArtifactNo = pDHero.equippedArtifactNo;
        (m_nPickedSecretLetterGrade, m_nPickedMysteryBoxGrade) = (pDHero.pickedSecretLetterGrade, pDHero.pickedMysteryBoxGrade);
    }

    /// <summary>
    /// The party panel follows the hero's own values: damage is shown later than it is reported, and healing isn't a hit at all.
    /// </summary>
    public override void OnStateChanged()
    {
        base.OnStateChanged();
        CsDungeonManager.Instance.UpdateDungeonMember();
    }

    void LieDead()
    {
        // Init tests this flag at its end and then leaves out the change to Idle.
        Dead = true;
        ChangeState(EnState.Dead);
        SetCollider(false);
    }

    void StandUp(PDHero pDHero, bool bFirst, bool bRevivalEnter, float flRevivalInvincibilityRemainingTime)
    {
        // Revival wins over a first appearance: if both flags are set, only the revival effect
        // plays.
        if (bRevivalEnter)
            Revive(flRevivalInvincibilityRemainingTime);
        else if (bFirst)
            EnterEffectStart();
        // The first match wins. A hero with isRiding set and a transformationMonsterId of 7
        // appears on its mount, not as the monster; a monster id of 0 means no transformation.
        if (m_bRidingMount)
            ChangeTransformationState(EnTransformationState.Mount, false, null);
        else if (m_bFishing)
            ChangeState(EnState.Fishing);
        else if (pDHero.transformationMonsterId != 0)
            ChangeTransformationState(
                EnTransformationState.Monster,
                false,
                CsGameData.Instance.GetMonsterInfo(pDHero.transformationMonsterId)
            );
    }

    void Revive(float flRevivalInvincibilityRemainingTime)
    {
        HeroReviveEffect();
        m_bInvincibility = true;
        RevivalInvincibility(flRevivalInvincibilityRemainingTime);
    }

    void SetCollider(bool bOn)
    {
        if (m_capsuleCollider != null)
            m_capsuleCollider.Enabled = bOn;
    }

    void SetAnimatorForPlayers()
    {
        if (m_animator == null)
            return;
        m_animator.Set(c_strAnimMove, 1f);
        m_animator.Set(c_strAnimJob, 0);
    }

    /// <summary>
    /// Finds the nation's side in a war whose status is Current; with no declaration or another
    /// status the result is None. For nation 2, a war whose NationId is 2 gives Offense, and one
    /// whose NationId is 1 gives Defense.
    /// </summary>
    static EnNationWarPlayerState SideOf(int nNationId)
    {
        if (CsNationWarManager.Instance.GetNationWarDeclaration(nNationId) is not { Status: (int)EnNationWarDeclaration.Current } war)
            return EnNationWarPlayerState.None;
        return war.NationId == nNationId ? EnNationWarPlayerState.Offense : EnNationWarPlayerState.Defense;
    }

    protected override void Started()
    {
        base.Started();
        foreach (var source in (ReadOnlySpan<SoundSource?>)[m_audioSource, m_audioSourceParent])
            if (source != null)
                source.Volume = c_flVolume;
    }

    protected override void Destroyed()
    {
        // When the application quits, the whole cleanup is skipped, including the base class's.
        if (m_bApplicationQuit)
            return;
        if (IsTarget)
            CsGameEventToUI.Instance.OnEventSelectHeroInfoStop();
        base.Destroyed();
        m_listHeroAttackInfo.Clear();
        // Removed before the update, so that the dungeon members are refreshed without this hero.
        CsGameData.Instance.ListHeroObjectInfo.Remove(this);
        CsDungeonManager.Instance.UpdateDungeonMember();
        (m_pDHero, m_csHeroBase) = (null, null);
    }

    /// <summary>While the hero is fishing, idle means standing with the rod.</summary>
    protected override bool GoOver(EnState enNewState)
    {
        if (m_enState == EnState.Fishing && enNewState != m_enState && m_csEquipment != null)
            m_csEquipment.RemoveFishStaff();
        // A pending turn survives only a change to Idle or MoveToPos.
        if (enNewState is not (EnState.Idle or EnState.MoveToPos))
            m_flNextRotationY = null; // it turns to its target
        return base.GoOver(enNewState == EnState.Idle && m_bFishing ? EnState.Fishing : enNewState);
    }
}
