/*
 * Gathers the hero's attribute bonuses from gear, mounts, wings, rank, guild, collections,
 * creatures and growth. Each step walks one group of sources and passes pairs of attribute and
 * value through the helpers to AddAttrValue, which sums them by attribute id. UpdateBattlePower
 * clears the totals and calls the steps in a fixed order. It reads the percentages and the
 * element's total midway, before creatures and growth are added, so moving a source across that
 * point changes the result. The steps only add, so running one again without clearing counts its
 * sources twice.
 */
namespace Mrvn;

/// <summary>Where the attribute totals come from. A source missing from the game data adds nothing.</summary>
public partial class CsMyHeroInfo
{
    /// <summary>The guild building that limits the level of guild skills, and the skill levels allowed per level of it.</summary>
    const int kGuildBuilding_Laboratory = 2, kGuildSkillLevelsPerLaboratoryLevel = 10;

    /// <summary>
    /// For entries that refer to a separate value record, which valueOf picks out together with the
    /// attribute. A null list adds nothing, and a missing value record counts as 0.
    /// </summary>
    void AddAll<T>(IEnumerable<T>? attrs, Func<T, (CsAttr? Attr, CsAttrValueInfo? Value)> valueOf)
    {
        foreach (var (attr, value) in (attrs ?? []).Select(valueOf))
            Add(attr, value?.Value ?? 0);
    }

    /// <summary>
    /// For entries that hold their value directly. Unlike the overload above, it needs a list that
    /// isn't null.
    /// </summary>
    void AddAll(IEnumerable<CsAttrValue> attrs)
    {
        foreach (var attr in attrs)
            Add(attr.Attr, attr.Value);
    }

    /// <summary>
    /// Drops entries whose attribute is null, so callers can pass the result of a lookup unchecked.
    /// </summary>
    void Add(CsAttr? attr, long lValue)
    {
        if (attr != null)
            AddAttrValue(attr.AttrId, lValue);
    }

    void AddGear()
    {
        var data = CsGameData.Instance;
        AddAll(data.GetMainGearEnchantLevelSet(m_nMainGearEnchantLevelSetNo)?.MainGearEnchantLevelSetAttrList, attr =>
            (attr.Attr, attr.AttrValueInfo)
        );
        AddAll(data.GetSubGearSoulstoneLevelSet(m_nSubGearSoulstoneLevelSetNo)?.SubGearSoulstoneLevelSetAttrList, attr =>
            (attr.Attr, attr.AttrValueInfo)
        );
        // OfType drops null entries, so an empty gear slot is skipped.
        foreach (var gear in m_listCsHeroMainGearEquipped.OfType<CsHeroMainGear>())
        {
            AddAll(gear.BaseAttrValueList);
            foreach (var option in gear.OptionAttrList)
                Add(option.Attr, option.Value);
        }
        // The set bonus comes on top of the pieces' own attributes. It needs exactly two entries,
        // weapon first and armour second, both with a game data record.
        AddAll(GetMainGearSet()?.MainGearSetAttrList, attr => (attr.Attr, attr.AttrValueInfo));
        foreach (var gear in m_listCsHeroSubGear.Where(gear => gear.Equipped))
        {
            AddAll(gear.AttrValueList);
            // Soulstones and runes are handled alike, and OfType drops the empty sockets. An
            // item's Value1 is the id of the attribute, and its LongValue1 the id of the value
            // record.
            AddAll(
                gear.SoulstoneSocketList.Select(socket => socket.Item)
                    .Concat(gear.RuneSocketList.Select(socket => socket.Item))
                    .OfType<CsItem>(),
                item => (data.GetAttr(item.Value1), data.GetAttrValueInfo(item.LongValue1)));
        }
        foreach (var gear in EquippedMountGears)
        {
            AddMountGear(gear.MountGear);
            AddAll(gear.HeroMountGearOptionAttrList, option => (option.Attr, option.AttrValueInfo));
        }
    }

    /// <summary>A weapon and armour of the same tier, grade and quality form a set.</summary>
    public CsMainGearSet? GetMainGearSet() =>
        m_listCsHeroMainGearEquipped is [{ MainGear: { } weapon }, { MainGear: { } armor }] && KeyOf(weapon) == KeyOf(armor)
        ? CsGameData.Instance.GetMainGearSet(KeyOf(weapon).Tier, KeyOf(weapon).Grade, KeyOf(weapon).Quality)
        : null;

    /// <summary>
    /// A missing part counts as 0, so the keys compare without null checks: (3, 2, 1) matches (3,
    /// 2, 1) but not (3, 2, 2).
    /// </summary>
    static (int Tier, int Grade, int Quality) KeyOf(CsMainGear gear) =>
        (gear.MainGearTier?.Tier ?? 0, gear.MainGearGrade?.Grade ?? 0, gear.MainGearQuality?.Quality ?? 0);

    /// <summary>
    /// Mount gear has its base attributes as separate properties and not as a list, so each is
    /// matched to its attribute id by hand.
    /// </summary>
    void AddMountGear(CsMountGear? gear)
    {
        if (gear == null)
            return;
        // UpdateBattlePower replaces the MaxHp total at the end, so this value doesn't reach the
        // battle power.
        AddAttrValue((int)EnAttr.MaxHp, gear.MaxHp);
        AddAttrValue((int)EnAttr.PhysicalOffense, gear.PhysicalOffense);
        AddAttrValue((int)EnAttr.MagicalOffense, gear.MagicalOffenseAttr);
        AddAttrValue((int)EnAttr.PhysicalDefense, gear.PhysicalDefense);
        AddAttrValue((int)EnAttr.MagicalDefense, gear.MagicalDefense);
    }

    void AddMountsAndWings()
    {
        // The loop takes each mount in the list, ridden or not. The fraction is cut off per
        // attribute, not on the sum: with a factor of 0.5, two values of 3 add 1 + 1 = 2.
        foreach (var mount in m_listCsHeroMount)
            foreach (var (nAttrId, nValue) in mount.AttrValues)
                AddAttrValue(nAttrId, (long)(mount.AttrFactor * nValue));
        foreach (var wing in m_listCsHeroWing.Where(wing => wing.Wing != null))
        {
            Add(wing.Wing.Attr, wing.Wing.AttrValueInfo?.Value ?? 0);
            // Slots open by step: at MemoryPieceStep 2, a slot with OpenStep 2 counts and one with
            // 3 doesn't. An open slot for which the wing has no record adds 0.
            foreach (var slot in wing.Wing.WingMemoryPieceSlotList.Where(slot => slot.OpenStep <= wing.MemoryPieceStep))
                Add(slot.Attr, wing.GetHeroWingMemoryPieceSlot(slot.SlotIndex)?.AccAttrValue ?? 0);
        }
        foreach (var part in m_listCsHeroWingPart.Where(part => part.HeroWingEnchantList.Count > 0))
            Add(CsGameData.Instance.GetWingPart(part.PartId)?.Attr, part.AttrValue);
    }

    void AddRankAndNation()
    {
        // Without a rank, the rank's passive skills are left out too, even if the list holds some.
        if (RankNo > 0)
        {
            AddAll(CsGameData.Instance.GetRank(RankNo)?.RankAttrList, attr => (attr.Attr, attr.AttrValueInfo));
            foreach (var skill in m_listCsHeroRankPassiveSkill)
                AddAll(skill.RankPassiveSkill?.GetRankPassiveSkillLevel(skill.Level)?.RankPassiveSkillAttrLevelList, attr =>
                    (attr.Attr, attr.AttrValue)
                );
        }
        if (CsGuildManager.Instance.Guild is { } guild)
        {
            // The laboratory caps what a skill gives: at building level 3 the limit is 30, so a
            // skill of level 35 counts as 30. Without the building the limit is 0.
            var nMaxLevel = kGuildSkillLevelsPerLaboratoryLevel * (guild.GetGuildBuildingInstance(kGuildBuilding_Laboratory)?.Level ?? 0);
            foreach (var skill in CsGuildManager.Instance.HeroGuildSkillList)
                AddAll(skill.GetGuildSkillLevelAttrValue(Math.Min(skill.Level, nMaxLevel)), value => (value?.Attr, value?.AttrValue));
        }
        AddAll(GetNationNoblesseInstanceByHeroId(HeroId)?.NationNoblesse?.NationNoblesseAttrList, attr => (attr.Attr, attr.AttrValueInfo));
    }

    /// <summary>The active title gives its active attributes, all others their passive ones.</summary>
    void AddCollections()
    {
        var (data, titles, books) = (CsGameData.Instance, CsTitleManager.Instance, CsIllustratedBookManager.Instance);
        // A title missing from the game data compares as null, so it passes this filter and then
        // adds nothing.
        foreach (var title in titles.HeroTitleList.Where(title => title.Title?.TitleId != titles.ActivationTitleId))
            AddAll(title.Title?.TitlePassiveAttrList, attr => (attr.Attr, attr.AttrValue));
        if (titles.ActivationTitleId > 0)
            AddAll(titles.GetHeroTitle(titles.ActivationTitleId)?.Title?.TitleActiveAttrList, attr => (attr.Attr, attr.AttrValue));
        // The steps add up: at step 4, each step numbered 4 or lower gives its attributes.
        foreach (var step in data.IllustratedBookExplorationStepList.Where(step => step.StepNo <= books.IllustratedBookExplorationStepNo))
            AddAll(step.IllustratedBookExplorationStepAttrList, attr => (attr.Attr, attr.AttrValue));
        foreach (var nBookId in books.ActivationIllustratedBookIdList)
            AddAll(data.GetIllustratedBook(nBookId)?.IllustratedBookAttrList, attr => (attr.Attr, attr.AttrValue));
        foreach (var kill in CsEliteManager.Instance.HeroEliteMonsterKillList)
            if (kill.GetEliteMonsterKillAttrValue() is { } value)
                Add(kill.EliteMonster.Attr, value.AttrValue?.Value ?? 0);
        foreach (var nCollectionId in CsCreatureCardManager.Instance.ActivatedCreatureCardCollectionList)
            AddAll(data.GetCreatureCardCollection(nCollectionId)?.CreatureCardCollectionAttrList, attr => (attr.Attr, attr.AttrValue));
    }

    /// <summary>The creature at the hero's side counts in full, cheering creatures only in part.</summary>
    void AddCreatures()
    {
        // The order of the tests matters: a creature at the hero's side that is also marked as
        // cheering is counted once, in full.
        foreach (var creature in CsCreatureManager.Instance.HeroCreatureList)
            if (creature.InstanceId == CsCreatureManager.Instance.ParticipatedCreatureId)
                AddCreature(creature, 1);
            else if (creature.Cheered)
                AddCreature(creature, CsGameConfig.Instance.CreatureCheerAttrFactor);
    }

    void AddCreature(CsHeroCreature creature, float flFactor)
    {
        // Each product is cut to a whole number before it is added. With a factor of 0.3, a value
        // of 99 adds 29.
        foreach (var attr in creature.HeroCreatureBaseAttrList.Where(attr => attr.CreatureBaseAttr?.Attr != null))
            Add(attr.CreatureBaseAttr.Attr, (long)(flFactor * creature.ValueOf(attr)));
        foreach (var nAttrId in creature.AdditionalAttrIdList)
            if (CsGameData.Instance.GetCreatureAdditionalAttr(nAttrId) is { } attr)
                Add(attr.Attr, (long)(flFactor * (attr.GetCreatureAdditionalAttrValue(creature.InjectionLevel)?.AttrValue?.Value ?? 0)));
        foreach (var skill in creature.HeroCreatureSkillList.Where(skill => skill.CreatureSkill != null))
        {
            // A skill without a grade record is looked up as grade 0, and a lookup that finds
            // nothing adds 0.
            var value = skill.CreatureSkill.GetCreatureSkillAttr(skill.CreatureSkillGrade?.SkillGrade ?? 0)?.AttrValue;
            Add(skill.CreatureSkill.Attr, (long)(flFactor * (value?.Value ?? 0)));
        }
    }

    /// <summary>Potions, constellations, artifacts, costumes and accomplishments.</summary>
    void AddGrowth()
    {
        var (data, costumes) = (CsGameData.Instance, CsCostumeManager.Instance);
        // The count is widened before the multiplication, so the product is calculated in 64 bits.
        foreach (var potion in m_listCsHeroPotionAttr.Where(potion => potion.PotionAttr != null))
            Add(potion.PotionAttr.Attr, (long)potion.Count * (potion.PotionAttr.AttrValueInc?.Value ?? 0));
        foreach (
            var step in CsConstellationManager.Instance.HeroConstellationList.SelectMany(constellation =>
                constellation.HeroConstellationStepList
            )
        )
        {
            // A step gives two separate sets of buffs, and either may be missing.
            AddAll(step.FullCycle?.ConstellationCycleBuffList, buff => (buff.Attr, buff.AttrValue));
            AddAll(step.LastEntry?.ConstellationEntryBuffList, buff => (buff.Attr, buff.AttrValue));
        }
        AddArtifacts();
        // Each costume in the list gives the attributes of its enchantment level; which one is
        // worn isn't checked.
        foreach (var costume in costumes.HeroCostumeList)
            AddAll(data.GetCostumeEnchantLevelAttrList(costume.HeroCostumeId, costume.EnchantLevel), attr => (attr.Attr, attr.AttrValue));
        if (costumes.CostumeCollectionActivated)
            AddAll(data.GetCostumeCollection(costumes.CostumeCollectionId)?.CostumeCollectionAttrList, attr => (attr.Attr, attr.AttrValue));
        if (CsAccomplishmentManager.Instance.AccomplishmentLevel is > 0 and var nLevel)
            AddAll(data.GetAccomplishmentLevel(nLevel)?.AccomplishmentLevelAttrList, attr => (attr.Attr, attr.AttrValue));
    }

    /// <summary>The artifacts before the current one are at their highest level.</summary>
    void AddArtifacts()
    {
        var artifacts = CsArtifactManager.Instance;
        var nNo = 0;
        // Relies on the list being in the order of the artifact numbers. An ArtifactNo of 0 takes
        // none.
        foreach (var artifact in CsGameData.Instance.ArtifactList.Take(artifacts.ArtifactNo))
        {
            // The counter starts at 1 for the first artifact. With ArtifactNo 3, the first and
            // second use the last entry of their level lists, which must therefore be the highest
            // level, and the third uses ArtifactLevel.
            var level =
                ++nNo == artifacts.ArtifactNo
                    ? artifact.GetArtifactLevel(artifacts.ArtifactLevel)
                    : artifact.ArtifactLevelList.LastOrDefault();
            AddAll(level?.ArtifactLevelAttrList, attr => (attr.Attr, attr.AttrValue));
        }
    }
}
