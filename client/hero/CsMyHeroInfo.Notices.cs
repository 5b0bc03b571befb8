/*
 * Answers yes-or-no questions about gear, soulstones, runes, skills, mounts, wings, mail and the
 * ordeal quest by comparing the hero's fields with records from CsGameData. Checks for worn gear
 * walk EquippedMainGears or EquippedSubGears and let a helper or overload decide for a single
 * piece. Many limits are read through null-conditional calls: a comparison with null is false in
 * C#, so a missing limit turns the mark off without a separate test. No answer is cached; each is
 * worked out again from the current lists and counters.
 */
namespace Mrvn;

/// <summary>
/// The marks that point out something worth doing. They are queried once a second and change nothing. A record missing from the game data
/// only leaves out its own item.
/// </summary>
public partial class CsMyHeroInfo
{
    static CsGameData Data => CsGameData.Instance;

    static bool IsOpen(EnMenuId enMenuId) => CsUIData.Instance.MenuOpen((int)enMenuId);
    static bool IsOpen(EnMenuContentId enContentId) => CsUIData.Instance.MenuContentOpen((int)enContentId);

    /// <summary>
    /// The list holds a null for a slot with nothing worn. OfType drops those, so users of this
    /// sequence need no null test.
    /// </summary>
    IEnumerable<CsHeroMainGear> EquippedMainGears => m_listCsHeroMainGearEquipped.OfType<CsHeroMainGear>();
    public IEnumerable<CsHeroSubGear> EquippedSubGears => m_listCsHeroSubGear.Where(gear => gear.Equipped);

    /// <summary>
    /// A null item gives false even for a count of 0, which is why HasAll sorts out null items
    /// before it calls this.
    /// </summary>
    bool Has(CsItem? item, int nCount = 1) => item != null && GetItemCount(item.ItemId) >= nCount;

    public bool CheckNoticeMainGearEnchant() => EquippedMainGears.Any(CheckNoticeMainGearEnchant);

    /// <summary>
    /// Gear at enchant level 4 needs a record for level 5, one piece of the next material and a
    /// daily count below the VIP maximum. Without a VIP level the result is false.
    /// </summary>
    public bool CheckNoticeMainGearEnchant(CsHeroMainGear gear) => IsOpen(EnMenuContentId.MainGearEnchant)
        && m_nMainGearEnchantDailyCount < VipLevel?.MainGearEnchantMaxCount && Data.GetMainGearEnchantLevel(gear.EnchantLevel + 1) != null
        && Has(gear.MainGearEnchantLevel?.MainGearEnchantStep?.NextEnchantMaterialItem);

    /// <summary>The total enchantment level of all worn gear.</summary>
    public int EnchantLevelSum => EquippedMainGears.Sum(gear => gear.EnchantLevel);

    /// <summary>The total soulstone level of all worn accessories.</summary>
    public long EquippedSoulstoneLevelSum => EquippedSubGears.Sum(SoulstoneLevelSumOf);

    /// <summary>
    /// The set found for the level sum must have a higher number than the one stored for the hero:
    /// 3 against 2 gives true, 2 against 2 or no set gives false.
    /// </summary>
    public bool CheckMainGearEnchantLevelSet() => IsOpen(EnMenuContentId.MainGearEnchant)
        && Data.GetMainGearEnchantLevelSetByEnchantLevel(EnchantLevelSum)?.SetNo > m_nMainGearEnchantLevelSetNo;

    public bool CheckSubGearSoulstoneLevelSet() => IsOpen(EnMenuContentId.SubGearSoulstone)
        && Data.GetSubGearSoulstoneLevelSetByLevel((int)EquippedSoulstoneLevelSum)?.SetNo > m_nSubGearSoulstoneLevelSetNo;

    public bool CheckNoticeSubGearLevelUp() => IsOpen(EnMenuContentId.SubGearLevelUp) && EquippedSubGears.Any(CanGrow);

    /// <summary>Sub gear never grows past the hero's level. Only a quality step that takes a single material may do so.</summary>
    public bool CanGrow(CsHeroSubGear gear)
    {
        if (gear.SubGearLevel is not { } level)
            return false;
        // Strict comparison: gear at level 30 passes for a hero at level 31, but not at level 30.
        var isBelowHero = level.Level < Level;
        switch (gear.NextStep)
        {
            case EnNextStep.Grade:
                return isBelowHero
                    && HasAll((level.NextGradeUpItem1, level.NextGradeUpItem1Count), (level.NextGradeUpItem2, level.NextGradeUpItem2Count));
            case EnNextStep.Level:
                return isBelowHero && m_lGold >= level.NextLevelUpRequiredGold;
            case EnNextStep.Quality when level.GetSubGearLevelQuality(gear.Quality) is { } quality:
                // With gear and hero both at level 40, a step with one material passes this line
                // and a step with two does not. If both items are null, HasAll rejects the step.
                return (isBelowHero || quality.NextQualityUpItem1 == null || quality.NextQualityUpItem2 == null)
                    && HasAll(
                        (quality.NextQualityUpItem1, quality.NextQualityUpItem1Count),
                        (quality.NextQualityUpItem2, quality.NextQualityUpItem2Count)
                    );
            default:
                return false;
        }
    }

    /// <summary>Every required material is there, and at least one is required.</summary>
    bool HasAll(params (CsItem? Item, int Count)[] materials) =>
        materials.Any(material => material.Item != null)
        && materials.All(material => material.Item == null || Has(material.Item, material.Count));

    public bool CheckNoticeSubGearSoulstone() => IsOpen(EnMenuContentId.SubGearSoulstone)
        && EquippedSubGears.Any(CheckNoticeSubGearSoulstone);

    /// <summary>
    /// The first search covers the sockets defined for this kind of gear, including empty ones. The
    /// second covers the hero's own sockets: a recipe for 3 stones needs only 2 more in the
    /// inventory.
    /// </summary>
    public bool CheckNoticeSubGearSoulstone(CsHeroSubGear gear) =>
        (gear.SubGear?.SubGearSoulstoneSocketList ?? []).Exists(socket => HasBetterSoulstone(gear, socket))
        || gear.SoulstoneSocketList.Exists(CanComposeSoulstone);

    /// <summary>
    /// The gear's grade must reach the one the socket requires. A filled socket asks for the same
    /// type at a higher level, so level 4 beats a mounted level 3 but another level 3 does not; an
    /// empty socket accepts any item of its type.
    /// </summary>
    bool HasBetterSoulstone(CsHeroSubGear gear, CsSubGearSoulstoneSocket socket) =>
        socket.RequiredSubGearGrade?.Grade <= gear.SubGearLevel?.SubGearGrade?.Grade
        && (gear.GetHeroSubGearSoulstoneSocket(socket.SocketIndex)?.Item is { } stone
            ? Stacks.Any(stack => stack.Item.ItemType == stone.ItemType && stack.Item.Level > stone.Level)
            : GetItemCountByItemType(socket.ItemType) > 0);

    /// <summary>The mounted soulstone counts as one of the materials.</summary>
    bool CanComposeSoulstone(CsHeroSubGearSoulstoneSocket socket) => socket.Item != null
        && Data.GetItemCompositionRecipe(socket.Item.ItemId) is { } recipe
        && Has(socket.Item, recipe.MaterialItemCount - 1)
        && m_lGold >= recipe.Gold;

    public bool CheckNoticeSubGearRune() => IsOpen(EnMenuContentId.SubGearRune) && EquippedSubGears.Any(CheckNoticeSubGearRune);

    public bool CheckNoticeSubGearRune(CsHeroSubGear gear) =>
        (gear.SubGear?.SubGearRuneSocketList ?? []).Exists(socket => HasFittingRune(gear, socket));

    /// <summary>
    /// Only an empty socket counts, and one held item of any accepted type is enough.
    /// </summary>
    bool HasFittingRune(CsHeroSubGear gear, CsSubGearRuneSocket socket) =>
        socket.RequiredSubGearLevel <= gear.Level && gear.GetHeroSubGearRuneSocket(socket.SocketIndex) == null
        && socket.SubGearRuneSocketAvailableItemTypeList.Exists(type => GetItemCountByItemType(type.ItemType) > 0);

    /// <summary>
    /// A potion without an entry counts as used 0 times, so holding one is enough for a mark if the
    /// maximum is above 0.
    /// </summary>
    public bool CheckPotionAttr() => Data.PotionAttrList.Any(potion =>
        Has(potion.ItemRequired) && (GetHeroPotionAttr(potion.PotionAttrId)?.Count ?? 0) < JobLevel?.LevelMaster?.PotionAttrMaxCount);

    public bool CheckNoticeSkill() => m_listCsHeroSkill.Any(skill => skill.IsLevelUp);

    public bool CheckRankSkillLevelUp() => m_listCsHeroRankActiveSkill.Any(CanLevelUp) || m_listCsHeroRankPassiveSkill.Any(CanLevelUp);

    /// <summary>
    /// The last entry of the level list is taken as the maximum, so the list must be in ascending
    /// order. The cost comes from the record of the current level, not the next; a null item means
    /// that gold alone is needed.
    /// </summary>
    bool CanLevelUp(CsHeroRankActiveSkill skill) => Data.GetRankActiveSkill(skill.SkillId) is { } record
        && skill.Level < record.RankActiveSkillLevelList.LastOrDefault()?.Level && record.GetRankActiveSkillLevel(skill.Level) is { } level
        && m_lGold >= level.NextLevelUpRequiredGold
        && (level.NextLevelUpRequiredItem == null || Has(level.NextLevelUpRequiredItem, level.NextLevelUpRequiredItemCount));

    bool CanLevelUp(CsHeroRankPassiveSkill skill) => skill.RankPassiveSkill is { } record
        && skill.Level < record.RankPassiveSkillLevelList.LastOrDefault()?.Level
        && record.GetRankPassiveSkillLevel(skill.Level) is { } level
        && m_lGold >= level.NextLevelUpRequiredGold && m_nSpiritStone >= level.NextLevelUpRequiredSpiritStone;

    public bool CheckMountLevelUp() => IsOpen(EnMenuContentId.MountLevelUp) && m_nEquippedMountId > 0
        && GetItemCount(CsGameConfig.Instance.MountLevelUpItemId) > 0
        && m_listCsHeroMount.Any(mount => mount.Level < Data.MountLevelMasterList.LastOrDefault()?.Level);

    public bool CheckMountAwakeningLevelUp() => Data.GetMainMenu((int)EnMainMenu.Mount)?.GetSubMenu((int)EnSubMenu.MountAwakening) != null
        && GetItemCount(CsGameConfig.Instance.MountAwakeningItemId) > 0 && Level >= CsGameConfig.Instance.MountAwakeningRequiredHeroLevel
        && m_listCsHeroMount.Any(mount => mount.AwakeningLevel < Data.MountAwakeningLevelMasterList.LastOrDefault()?.AwakeningLevel);

    public bool CheckMountPotionAttr() => GetItemCount(CsGameConfig.Instance.MountPotionAttrItemId) > 0
        && m_listCsHeroMount.Any(mount => mount.MountLevel?.MountLevelMaster?.MountQualityMaster is { } quality
            && mount.PotionAttrCount < mount.Mount.GetMountQuality(quality.Quality)?.PotionAttrMaxCount);

    /// <summary>
    /// The wing level counts within the present step: at the last level of that step the result is
    /// false, whatever material is held.
    /// </summary>
    public bool CheckWingEnchant() => m_listCsHeroWing.Count > 0 && Data.GetWingStep(m_nWingStep) is { } step
        && GetItemCount(CsGameConfig.Instance.WingEnchantItemId) >= step.EnchantMaterialItemCount
        && m_nWingLevel < step.WingStepLevelList.LastOrDefault()?.Level;

    /// <summary>
    /// The same wing must have both a slot below the maximum for its current step and a record for
    /// that step. Amounts of different piece types are not added up; a single type must cover the
    /// need.
    /// </summary>
    public bool CheckWingInstall() => m_listCsHeroWing.Any(wing => wing.Wing is { MemoryPieceInstallationEnabled: true }
        && wing.HeroWingMemoryPieceSlotList.Any(slot => slot.AccAttrValue <
            wing.Wing.GetWingMemoryPieceSlot(slot.Index)?.GetWingMemoryPieceSlotStep(wing.MemoryPieceStep)?.AttrMaxValue)
        && wing.Wing.WingMemoryPieceStepList.Find(wing.MemoryPieceStep, step => step.Step) is { } step
        && Data.WingMemoryPieceTypeList.Any(type => Has(type.RequiredItem, step.RequiredMemoryPieceCount)));

    public bool CheckNoticeMail() => m_listCsMail.Any(mail => mail.HasGifts);

    /// <summary>Whether at least one of the mails can be received completely.</summary>
    public bool CanReceiveAnyMail(List<CsMail?>? csMails)
    {
        var nFree = InventorySlotCount - m_listCsInventorySlot.Count;
        // Each mail is measured alone against all free slots: with 2 free, two mails that need 2
        // each still give true, though both together may not fit. Attachments without an item are
        // not counted.
        return (csMails ?? []).OfType<CsMail>().Any(mail => mail.HasGifts && nFree >= SlotsNeeded(
            mail.MailAttachmentList.Where(attachment => attachment.Item != null)
                .Select(attachment => (attachment.Item, attachment.Owned, attachment.Count))
        )
);
    }

    public bool CheckOrdealQuest() => CsOrdealQuestManager.Instance.RewardReceivable
        || CsOrdealQuestManager.Instance.CsHeroOrdealQuest?.HeroOrdealQuestSlotList.Any(slot => slot.Receivable) == true;
}
