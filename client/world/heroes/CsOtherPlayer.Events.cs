/*
 * Applies server events to another player's hero by storing the new value and refreshing what
 * shows it. Gear, wing and costume go to m_csHeroCustomData, which must exist by then, and on to
 * SetHeroViewSetting; titles, ranks and standings end in CreateHeroHUD; activities go through
 * ChangeState. Interactions take two steps: a start event sets m_bAfterInteraction, and
 * BeginInteraction uses it up once the hero stands where it should, while EndInteraction cancels
 * it. The overrides for mounts and the cart hide a newly made form again when m_bView is false.
 */
using ClientCommon;

namespace Mrvn;

// Server events about the hero other than movement and fighting. Each event stores a value, then updates the model, the name plate or the
// hero's activity.
public partial class CsOtherPlayer
{
    /// <summary>
    /// Constants, because the switch on CategoryId below needs int case labels.
    /// </summary>
    const int c_nWeapon = (int)EnMainGearCategory.Weapon;
    const int c_nArmor = (int)EnMainGearCategory.Armor;

    /// <summary>The target that the hero is walking to before an interaction.</summary>
    Vector3? m_vtInteractionPos;
    /// <summary>
    /// True from a start event until the work begins or is ended, that is, while an interaction is
    /// pending.
    /// </summary>
    bool m_bAfterInteraction;

    // Gear and costume

    public void NetEventHeroMainGearEquip(Guid guidGearId, int nGearId, int nEnchantLevel)
    {
        // Gear that the game data doesn't know leaves the look unchanged.
        if (Data.GetMainGear(nGearId) is not { } gear)
            return;
        switch (gear.MainGearType?.MainGearCategory?.CategoryId)
        {
            case c_nWeapon: m_csHeroCustomData!.SetWeapon(guidGearId, nGearId, nEnchantLevel); break;
            case c_nArmor: m_csHeroCustomData!.SetArmor(guidGearId, nGearId, nEnchantLevel); break;
        }
        SetHeroViewSetting(true);
    }

    public void NetEventHeroMainGearUnequip(Guid guidGearId)
    {
        // The event names the piece, not the slot, so the Guid decides which slot is emptied; id 0
        // brings back the job's default gear.
        if (guidGearId == m_csHeroCustomData!.Weapon)
            m_csHeroCustomData.SetWeapon(default, 0, 0);
        else if (guidGearId == m_csHeroCustomData.Armor)
            m_csHeroCustomData.SetArmor(default, 0, 0);
        SetHeroViewSetting(true);
    }

    public void NetEventCostumeEquip(int nCostumeId, int nCostumeEffectId)
    {
        m_csHeroCustomData!.SetCostum(nCostumeId, nCostumeEffectId);
        SetHeroViewSetting(true);
    }

    /// <summary>
    /// Passes the current costume along, as both values are stored together.
    /// </summary>
    public void NetEventCostumeEffectApply(int nCostumeEffectId) => NetEventCostumeEquip(m_csHeroCustomData!.CostumeId, nCostumeEffectId);
    public void NetEventCostumeUnequip() => NetEventCostumeEquip(0, 0);

    public void NetEventHeroEquippedWingChanged(int nWingId)
    {
        m_csHeroCustomData!.WingId = nWingId;
        SetHeroViewSetting(true);
    }

    /// <summary>The hero wears it from the next time he appears.</summary>
    public void NetEventHeroEquippedArtifactChanged(int nEquippedArtifactNo) => m_pDHero!.equippedArtifactNo = nEquippedArtifactNo;

    // Mounts and transformations

    public void NetEventHeroMountGetOn(int nMountId, int nMountLevel)
    {
        (m_nMountId, m_nMountLevel) = (nMountId, nMountLevel);
        // A hero already on a mount swaps it in place; otherwise the state change puts him on one.
        // Id and level are stored before either.
        if (IsTransformationStateMount())
            ChangeMount();
        else
            ChangeTransformationState(EnTransformationState.Mount, false, null);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetEventHeroMountGetOff()
    {
        IsRidingMount = false;
        ChangeTransformationState(EnTransformationState.None, false, null);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetEventHeroMountLevelUp(int nMountId, int nMountLevel)
    {
        (m_nMountId, m_nMountLevel) = (nMountId, nMountLevel);
        ChangeMount();
    }

    // A mount is hidden together with its rider.
    void HideForm()
    {
        // The overrides call this after the base has put the form in place, since hiding before
        // that would miss it.
        if (!m_bView)
            HideLooks();
    }

    protected override void MountGetOn()
    {
        base.MountGetOn();
        HideForm();
    }

    protected override void ChangeMount()
    {
        base.ChangeMount();
        HideForm();
    }

    protected override void MountGetOff(bool bSend)
    {
        base.MountGetOff(bSend);
        SetHeroViewSetting(false);
    }

    // The cart has its own name plate.
    protected override void CartGetOn()
    {
        if (m_rtfHUD != null)
        {
            // The field is cleared first, so from here on the hero counts as having no plate;
            // CartGetOff asks for a new one.
            m_rtfHUD = null;
            CsGameEventToUI.Instance.OnEventDeleteHeroHUD(HeroId);
        }
        base.CartGetOn();
        HideForm();
        ResetTarget(); // from now on, only the cart can be hit
    }

    protected override void CartGetOff(bool bSend)
    {
        base.CartGetOff(bSend);
        SetCollider(!Dead); // a hero who has died on the cart can't be attacked any more
        CreateHeroHUD();
        SetHeroViewSetting(false);
    }

    protected override void TransformationMonsterGetOff()
    {
        base.TransformationMonsterGetOff();
        SetHeroViewSetting(false);
    }

    // Activities

    public void NetEventHeroReturnScrollCastStart() => ChangeState(EnState.ReturnScroll);
    public void NetEventHeroReturnScrollCastEnd() => ChangeState(EnState.Idle);

    /// <summary>
    /// The picks name no target position, so BeginInteraction turns the hero as last reported.
    /// </summary>
    public void NetEventMysteryBoxPickStart() => NetEventInteractionStart();
    public void NetEventMysteryBoxPickCancel() => EndInteraction();

    public void NetEventMysteryBoxPick(int nGrade)
    {
        m_nPickedMysteryBoxGrade = nGrade;
        EndInteraction();
    }

    public void NetEventSecretLetterPickStart() => NetEventInteractionStart();
    public void NetEventSecretLetterPickCancel() => EndInteraction();

    public void NetEventSecretLetterPick(int nGrade)
    {
        m_nPickedSecretLetterGrade = nGrade;
        EndInteraction();
    }

    public void NetEventDimensionRaidInteractionStart() => NetEventInteractionStart();
    public void NetEventDimensionRaidInteractionCancel() => EndInteraction();

    public void NetGroggyMonsterItemStealStart()
    {
        // A repeated start doesn't enter the state again.
        if (m_enState != EnState.ItemSteal)
            ChangeState(EnState.ItemSteal);
    }

    public void NetGroggyMonsterItemStealFinished() => ChangeState(EnState.Idle);

    public void NetEventFishingStart(Node? trTarget)
    {
        // Without a target the hero isn't turned.
        if (trTarget != null)
            LookAtPosition(trTarget.Position);
        m_bFishing = true;
        ChangeState(EnState.Fishing);
    }

    public void NetEventFishingStop()
    {
        m_bFishing = false;
        ChangeState(EnState.Idle);
    }

    public void OnAnimFishingStart()
    {
        if (m_bView && m_csEquipment != null)
            m_csEquipment.CreateFishStaff(BaseJobId);
    }

    // Interactions with objects

    /// <summary>The hero works where the server has last seen it. Here it may still be on the way there.</summary>
    public void NetEventInteractionStart()
    {
        (m_vtInteractionPos, m_bAfterInteraction) = (null, true);
        // While a walk is under way the flag stays set, and BeginInteraction is left for the
        // arrival.
        if (m_enState != EnState.MoveToPos || IsAtGoal)
            BeginInteraction();
    }

    public void NetEventInteractionStart(Vector3 vtTargetPos, float flInteractionMaxRange)
    {
        m_vtInteractionPos = vtTargetPos;
        m_bAfterInteraction = true;
        // With a range of 2, a hero 1.5 away begins at once, and one 5 away is sent walking with 2
        // as its stopping range.
        if (IsTargetInDistance(vtTargetPos, flInteractionMaxRange))
            BeginInteraction();
        else
            MoveToPos(m_vtMovePos = vtTargetPos, flInteractionMaxRange);
    }

    void BeginInteraction()
    {
        // Lets one start event lead to one beginning: the first call clears the flag and later
        // calls return here.
        if (!m_bAfterInteraction)
            return;
        m_bAfterInteraction = false;
        if (m_vtInteractionPos is { } vtPos)
            LookAtPosition(vtPos);
        else
            LookAsReported();
        ChangeState(EnState.Interaction);
    }

    public void NetEventInteractionCancel() => EndInteraction();
    public void NetEventInteractionFinished() => EndInteraction();

    void EndInteraction()
    {
        ChangeState(EnState.Idle);
        // Also drops an interaction whose walk hasn't ended, so a late arrival doesn't start it.
        m_bAfterInteraction = false;
    }

    public void NetEventRuinsReclaimInteractionFinished()
    {
        // Leaves the transformation instead of changing to Idle, and then clears the flag as
        // EndInteraction does.
        ChangeTransformationState(EnTransformationState.None, false, null);
        m_bAfterInteraction = false;
    }

    public void NetWarMemoryTransformationObjectInteractionFinished(CsMonsterInfo? csMonsterInfo)
    {
        // The interaction is closed before the hero turns into the monster, so the change to Idle
        // still belongs to the old form.
        EndInteraction();
        ChangeTransformationState(EnTransformationState.Monster, false, csMonsterInfo);
    }

    public void NetEventWarMemoryMonsterTransformationFinished(int nMaxHp, int nHp, long[]? alRemovedAbnormalStateEffects)
    {
        ChangeTransformationState(EnTransformationState.None, false, null);
        // The maximum goes first, so that ChangeHp runs with the one that belongs to the new HP.
        MaxHp = nMaxHp;
        ChangeHp(nHp);
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
    }

    // Name plate and tag

    public void NetHeroGuildInfoUpdated(Guid guidGuildId, string? strGuildName, int nGuildMemberGrade)
    {
        (m_strGuildName, m_nGuildMemberGrade) = (strGuildName, nGuildMemberGrade);
        CreateHeroHUD();
    }

    /// <summary>
    /// This event and the next bring no value, so there is nothing to store before the plate is
    /// made again.
    /// </summary>
    public void NetEventNationWarChangeState() => CreateHeroHUD();
    public void NetEventNationNoblesseChanged() => CreateHeroHUD();

    public void NetEventHeroDisplayTitleChange(int nTitleId)
    {
        m_nDisplayTitleId = nTitleId;
        CreateHeroHUD();
    }

    public void NetEventHeroDisplayRank(int nRankNo)
    {
        m_csHeroBase!.RankNo = nRankNo;
        CreateHeroHUD();
    }

    public void NetEventDistortionStart() => ChangeStanding(ref m_bDistortion, true);
    public void NetEventDistortionFinish() => ChangeStanding(ref m_bDistortion, false);
    public void NetEventSafeModeStarted() => ChangeStanding(ref m_bSafeMode, true);
    public void NetEventSafeModeEnded() => ChangeStanding(ref m_bSafeMode, false);
    public void NetEventNationAllianceConcluded() => ShowStanding();
    public void NetEventNationAllianceBroken() => ShowStanding();
    public void NetEventHeroTeamBattlefieldSetting() => ShowStanding();

    /// <summary>
    /// The flag is passed by ref so that one method serves both fields; it must be written before
    /// ShowStanding, which refreshes the tag and the plate.
    /// </summary>
    void ChangeStanding(ref bool bStanding, bool bNew)
    {
        bStanding = bNew;
        ShowStanding();
    }

    void ShowStanding()
    {
        SetHeroTagSetting();
        CreateHeroHUD();
    }

    // Walking mode, battle mode, level and job

    public void NetEventHeroMoveModeChanged(bool bWalk) => ChangeGait(bWalk, m_bAcceleration);
    public void NetEventHeroAccelerationStarted() => ChangeGait(bWalk: false, bAcceleration: true);
    /// <summary>
    /// The start has cleared m_bWalk, so a walking hero who accelerates doesn't go back to walking
    /// by himself. Walk and acceleration go from (true, false) to (false, true) to (false, false),
    /// until a move mode event changes them.
    /// </summary>
    public void NetEventHeroAccelerationEnded() => ChangeGait(m_bWalk, false);

    void ChangeGait(bool bWalk, bool bAcceleration)
    {
        (m_bWalk, m_bAcceleration) = (bWalk, bAcceleration);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    public void NetEventEvtHeroBattleMode(bool bBattleMode)
    {
        if (m_animator != null)
            m_animator.Set(c_strAnimBattle, bBattleMode ? 1f : 0f);
    }

    public virtual void NetEventHeroLevelUp(int nLevel, int nMaxHp, int nHp)
    {
        (Level, MaxHp) = (nLevel, nMaxHp);
        ChangeHp(nHp);
        var pool = CsEffectPoolManager.Instance;
        // The visual effect needs the pool and the option All; the sound below plays regardless.
        if (pool != null && CsIngameData.Instance.EffectEnum == EnOptionEffect.All)
            pool.PlayEffect(false, Node, Node.Position, "LevelUP", 3);
        CsEffectHero.PlaySoundLevelUp(m_audioSource);
    }

    /// <summary>Revives the same hero object. The scene may create a new one instead.</summary>
    public void NetEventHeroRevived(int nHp, Vector3 vtPos, float flRotationY, float flRevivalInvincibilityRemainingTime)
    {
        Dead = false;
        ChangeHp(nHp);
        SetCollider(true);
        ChangeState(EnState.Idle);
        // The portal handler is reused to put the hero at the revival point.
        NetEventPortalEnter(vtPos, flRotationY);
        Revive(flRevivalInvincibilityRemainingTime);
        var pool = CsEffectPoolManager.Instance;
        // The effect is given the length of the invincibility; with 0 seconds none is played.
        if (pool != null && CsIngameData.Instance.EffectEnum == EnOptionEffect.All && flRevivalInvincibilityRemainingTime != 0)
            pool.PlayEffect(true, Node, Node.Position, "Abnormal_9", flRevivalInvincibilityRemainingTime);
    }

    /// <summary>
    /// Changes the stored id; the model isn't rebuilt here.
    /// </summary>
    public void NetEventHeroJobChanged(int nJobId) => m_csHeroBase!.JobId = nJobId;
}
