/*
 * Sends the requests that strengthen or equip the hero and his mounts, and brings the server's
 * answers and unasked notices into MyHero. Where an answer's handler needs the skill, mount,
 * potion attribute or loot grade that was asked for, it takes it from a field set along with the
 * command. It then applies the new values and raises an event on Hub. Mounting is more involved:
 * RecallMount and NoteSkill may change its flags before the answer comes, and OnEventResMountGetOn
 * decides by them whether the hero mounts, asks again or stays on foot.
 */
using ClientCommon;

namespace Mrvn;

// Experience, skills, mounts, stamina and attribute potions.
public partial class CsCommandEventManager
{
    int m_nSkillId;
    int m_nMountId;
    bool m_bSilentMount;
    /// <summary>
    /// True from the request until its answer or until RecallMount; an answer that finds it false
    /// doesn't put the hero on the mount.
    /// </summary>
    bool m_bMountIsComing;
    /// <summary>
    /// Set by NoteSkill and cleared by each new request, so at the answer it tells whether a skill
    /// began in between.
    /// </summary>
    bool m_bSkillBegins;
    int m_nPotionAttrId;
    int m_nLootingItemMinGrade;

    public void SendSkillLevelUp(int nSkillId) => Command(new SkillLevelUpCommandBody { skillId = nSkillId }, () => m_nSkillId = nSkillId);

    public void SendSkillLevelUpTotally(int nSkillId) =>
        Command(new SkillLevelUpTotallyCommandBody { skillId = nSkillId }, () => m_nSkillId = nSkillId);

    public void SendMountEquip(int nMountId) => MountCommand(nMountId, new MountEquipCommandBody { mountId = nMountId });

    public void SendMountLevelUp(int nMountId) => MountCommand(nMountId, new MountLevelUpCommandBody { mountId = nMountId });

    public void SendMountAwakeningLevelUp(int nMountId) =>
        MountCommand(nMountId, new MountAwakeningLevelUpCommandBody { mountId = nMountId });

    public void SendMountAttrPotionUse(int nMountId) => MountCommand(nMountId, new MountAttrPotionUseCommandBody { mountId = nMountId });

    /// <summary>
    /// One field serves four commands, so it names the right mount only while no second of them is
    /// sent before the first is answered.
    /// </summary>
    void MountCommand(int nMountId, CommandBody body) => Command(body, () => m_nMountId = nMountId);

    /// <param name="bSilent">The hero mounts automatically, so the player needn't be told why it can't.</param>
    public bool SendMountGetOn(bool bSilent = false) =>
        Command(new MountGetOnCommandBody(), () => (m_bSilentMount, m_bMountIsComing, m_bSkillBegins) = (bSilent, true, false));

    /// <summary>The hero has begun something else before the server's answer to his wish to mount.</summary>
    public void RecallMount()
    {
        // The server may grant the wish all the same, so it is told that the hero gets off.
        // Without a pending request, nothing is sent.
        if (m_bMountIsComing)
            Tell(new CEBMountGetOffEventBody());
        m_bMountIsComing = false;
    }

    /// <summary>
    /// The server makes the hero dismount for each skill. If one begins only after his wish to mount, he has to ask again.
    /// </summary>
    public void NoteSkill() => m_bSkillBegins = true;

    public void SendStaminaBuy() => Command(new StaminaBuyCommandBody());

    public void SendHeroAttrPotionUse(int nPotionAttrId) =>
        Command(new HeroAttrPotionUseCommandBody { potionAttrId = nPotionAttrId }, () => m_nPotionAttrId = nPotionAttrId);

    public void SendHeroAttrPotionUseAll() => Command(new HeroAttrPotionUseAllCommandBody());

    /// <summary>
    /// Waits through WhenFree until no other command is pending, unlike the other commands here.
    /// </summary>
    public void SendBattleSettingSet(int nLootingItemMinGrade) => WhenFree(() => Command(
        new BattleSettingSetCommandBody { lootingItemMinGrade = nLootingItemMinGrade },
        () => m_nLootingItemMinGrade = nLootingItemMinGrade
    ));

    void OnEventEvtLakAcquisition(SEBLakAcquisitionEventBody eventBody) => MyHero.Lak = eventBody.lak;

    void OnEventEvtExpAcquisition(SEBExpAcquisitionEventBody eventBody)
    {
        var bLevelUp = ApplyExp(eventBody.level, eventBody.exp, eventBody.maxHp, eventBody.hp);
        Hub.OnEventExpAcquisition(eventBody.acquiredExp, bLevelUp);
    }

    void OnEventEvtStaminaAutoRecovery(SEBStaminaAutoRecoveryEventBody eventBody)
    {
        // The first argument is true for automatic recovery only; scheduled recovery and purchases
        // pass false.
        MyHero.SetStamina(true, eventBody.stamina);
        Hub.OnEventStaminaAutoRecovery();
    }

    void OnEventEvtStaminaScheduleRecovery(SEBStaminaScheduleRecoveryEventBody eventBody)
    {
        MyHero.SetStamina(false, eventBody.stamina);
        Hub.OnEventStaminaScheduleRecovery();
    }

    void OnEventEvtServerMaxLevelUpdated(SEBServerMaxLevelUpdatedEventBody eventBody) => MyHero.ServerMaxLevel = eventBody.serverMaxLevel;

    void OnEventResSkillLevelUp(int nReturnCode, SkillLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A14_ERROR_001", 2))
            return;
        ApplySkillLevel(responseBody.skillLevel, responseBody.changedInventorySlots, responseBody.gold);
        Hub.OnEventSkillLevelUp(m_nSkillId);
    }

    void OnEventResSkillLevelUpTotally(int nReturnCode, SkillLevelUpTotallyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        ApplySkillLevel(responseBody.skillLevel, responseBody.changedInventorySlots, responseBody.gold);
        Hub.OnEventSkillLevelUpTotally(m_nSkillId);
    }

    /// <summary>
    /// Shared by both skill commands, with the skill taken from m_nSkillId. An unknown skill is
    /// skipped, yet slots and gold are still taken over. Battle power comes last, when the new
    /// level is set.
    /// </summary>
    void ApplySkillLevel(int nLevel, PDInventorySlot[] changedInventorySlots, long lGold)
    {
        if (MyHero.GetHeroSkill(m_nSkillId) is { } skill)
            skill.SkillLevel = nLevel;
        MergeSlots(changedInventorySlots);
        MyHero.Gold = lGold;
        MyHero.UpdateBattlePower(false);
    }

    /// <summary>Only the equipped mount gives its full attributes, so both mounts are recalculated.</summary>
    void OnEventResMountEquip(int nReturnCode, MountEquipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode) || MyHero.GetHeroMount(m_nMountId) is not { } mount)
            return;
        // Read before the ID is overwritten, or the former mount would be lost; null if there was
        // none. With mount 3 equipped and 7 chosen, this is 3, and both are recalculated only once
        // the ID is 7.
        var previous = MyHero.GetHeroMount(MyHero.EquippedMountId);
        MyHero.EquippedMountId = m_nMountId;
        previous?.UpdateBattlePower();
        mount.UpdateBattlePower();
        MyHero.IsRiding = responseBody.isRiding;
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        ToIngame.OnEventHeroMountEquipped(mount);
        Hub.OnEventMountEquip();
    }

    void OnEventResMountLevelUp(int nReturnCode, MountLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A19_ERROR_001", 1) || MyHero.GetHeroMount(m_nMountId) is not { } mount)
            return;
        MergeSlots(responseBody.changedInventorySlot);
        // Kept to tell a new level from mere satiety: 4 to 5 gives true below, while 4 to 4 with
        // more satiety gives false and leaves the looks alone.
        var nOldLevel = mount.Level;
        (mount.Level, mount.Satiety) = (responseBody.mountLevel, responseBody.mountSatiety);
        ApplyStrength(responseBody.maxHp);
        // Its looks improve with its level, even while it is being ridden.
        if (mount.Level != nOldLevel && m_nMountId == MyHero.EquippedMountId)
            ToIngame.OnEventHeroMountEquipped(mount);
        Hub.OnEventMountLevelUp(mount.Level != nOldLevel);
    }

    void OnEventResMountGetOn(int nReturnCode, MountGetOnResponseBody responseBody)
    {
        // A success counts only if the wish wasn't recalled meanwhile; a recalled one is just
        // logged and turns the toggle off.
        var bMounts = nReturnCode == 0 && m_bMountIsComing;
        // Cleared before a possible second request, which sets it again; cleared afterwards, the
        // next answer would look recalled.
        m_bMountIsComing = false;
        // The skill has undone this mounting, so the hero asks once more, just as silently. The
        // toggle then shows whether that request could be sent, and its answer sets it again.
        if (bMounts && m_bSkillBegins)
            bMounts = SendMountGetOn(m_bSilentMount);
        else if (bMounts)
            ToIngame.OnEventMountGetOn();
        else if (nReturnCode == 0)
            Log.Info("The hero stays on foot");
        else if (!m_bSilentMount)
            Succeeded(nReturnCode, "A04_ERROR_001", 3);
        // Reached on every path, even after a silent refusal, so the toggle doesn't keep showing a
        // mount that didn't come.
        Hub.OnEventDisplayMountToggleIsOn(bMounts);
    }

    void OnEventResMountAwakeningLevelUp(int nReturnCode, MountAwakeningLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A158_ERROR_001", 3))
            return;
        // Unlike when equipping or levelling up, an unknown mount doesn't end the handler: slots
        // and strength are still applied.
        if (MyHero.GetHeroMount(m_nMountId) is { } mount)
            (mount.AwakeningLevel, mount.AwakeningExp) = (responseBody.awakningLevel, responseBody.awakningExp);
        MergeSlots(responseBody.changedInvetorySlot);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventMountAwakeningLevelUp();
    }

    void OnEventResMountAttrPotionUse(int nReturnCode, MountAttrPotionUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A158_ERROR_002", 2))
            return;
        if (MyHero.GetHeroMount(m_nMountId) is { } mount)
            mount.PotionAttrCount = responseBody.potionAttrCount;
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventMountAttrPotionUse();
    }

    void OnEventResMountItemUse(int nReturnCode, MountItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A146_ERROR_008", 2))
            return;
        if (responseBody.addedMount is { } added)
            MyHero.AddHeroMounts([added], false);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventMountItemUse();
    }

    void OnEventResStaminaBuy(int nReturnCode, StaminaBuyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A90_ERROR_001", 2))
            return;
        (MyHero.StaminaBuyCountDate, MyHero.DailyStaminaBuyCount) = (responseBody.date, responseBody.dailyBuyCount);
        MyHero.SetStamina(false, responseBody.stamina);
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOwnDia);
        Hub.OnEventStaminaBuy();
    }

    void OnEventResHeroAttrPotionUse(int nReturnCode, HeroAttrPotionUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A155_ERROR_001", 2))
            return;
        MyHero.AddHeroPotionAttr(m_nPotionAttrId, responseBody.potionAttrCount);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventHeroAttrPotionUse();
    }

    void OnEventResHeroAttrPotionUseAll(int nReturnCode, HeroAttrPotionUseAllResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Each entry names its own attribute, so no remembered ID is needed as for a single
        // potion.
        foreach (var potion in responseBody.changedPotionAttrs)
            MyHero.AddHeroPotionAttr(potion.potionAttrId, potion.count);
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHP);
        Hub.OnEventHeroAttrPotionUseAll();
    }

    void OnEventResBattleSettingSet(int nReturnCode, BattleSettingSetResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Taken from the request once the server has agreed; a refused choice leaves the old grade
        // in place.
        MyHero.LootingItemMinGrade = m_nLootingItemMinGrade;
        Hub.OnEventBattleSettingSet();
    }
}
