/*
 * Fills item slots with main gear, sub gear and mount gear, and works out the stars for an enchant
 * level. The overloads for a hero's own piece unpack it and call those for plain game data, which
 * run Begin and then set the icon, level text, grade frame and size. The arrow and the red mark
 * are set after that, because Begin loads the arrow sprites and hides the mark. All arrows go
 * through SetArrow, which looks only at the sign of the difference.
 */
namespace Mrvn;

// Slots that show gear, and the stars of its enchant level.
public partial class CsUIData
{
    const int c_nLevelsPerTier = 12, c_nLevelsPerStar = 2;

    public void DisplayItemSlot(Node trSlot, CsHeroMainGear csHeroMainGear, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium) =>
        DisplayItemSlot(
            trSlot,
            csHeroMainGear.MainGear,
            csHeroMainGear.EnchantLevel,
            csHeroMainGear.BattlePower,
            csHeroMainGear.Owned,
            itemSlotSize
        );

    public void DisplayItemSlot(
        Node trSlot,
        CsMainGear csMainGear,
        int nEnchantLevel,
        long lBattlePower,
        bool bOwned,
        EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium
    )
    {
        // Draws the slot as for another player, then adds what depends on the player's own hero:
        // the arrow against the worn piece, and the red mark if the level or job doesn't fit.
        DisplayItemSlotOtherUser(trSlot, csMainGear, nEnchantLevel, lBattlePower, bOwned, itemSlotSize);
        SetArrow(trSlot, lBattlePower - PowerWorn(csMainGear));
        Show(trSlot, "ImageRed", !IsForMyHero(csMainGear));
    }

    /// <summary>Gear that the player may earn. Bonuses will make it stronger, so it can't be marked as worse yet.</summary>
    public void DisplayReward(Node trSlot, CsMainGear csMainGear, bool bOwned)
    {
        DisplayItemSlot(trSlot, csMainGear, 0, csMainGear.BattlePower, bOwned);
        // Replaces the arrow just set by DisplayItemSlot, so it must come second. A reward of 900
        // against a worn 1000 gives 0 rather than -100 and shows no arrow.
        SetArrow(trSlot, Math.Max(0, csMainGear.BattlePower - PowerWorn(csMainGear)));
    }

    /// <summary>
    /// Looks for the worn piece of the same gear type. With none it returns 0, so gear with any
    /// battle power gets the up arrow.
    /// </summary>
    static long PowerWorn(CsMainGear csMainGear) =>
        MyHero
            .HeroMainGearEquippedList.Find(gear => gear?.MainGear?.MainGearType?.MainGearType == csMainGear?.MainGearType?.MainGearType)
            ?.BattlePower ?? 0;

    /// <summary>Another player's gear, which isn't compared with the player's own.</summary>
    public void DisplayItemSlotOtherUser(
        Node trSlot,
        CsMainGear csMainGear,
        int nEnchantLevel,
        long lBattlePower,
        bool bOwned,
        EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium
    )
    {
        Begin(trSlot, csMainGear?.Name, bIsGear: true, bOwned);
        SetIcon(trSlot, c_strItems + csMainGear?.Image);
        SetLabel(trSlot, "Gear/TextLevel", Text("INPUT_ENCHANTLEVEL", nEnchantLevel), s_colorEnchantLevel);
        // Missing gear or a missing grade gives 0, which selects the frame frm_rank00.
        SetGrade(trSlot, csMainGear?.MainGearGrade?.Grade ?? 0);
        SetSize(trSlot, itemSlotSize);
    }

    // After a job change the hero still wears gear of the original job.
    public bool IsForMyHero(CsMainGear csMainGear) => MyHero.Level >= (csMainGear?.MainGearTier?.RequiredHeroLevel ?? 0)
        && (csMainGear?.Job is not { } job || job.JobId == (MyHero.Job.ParentJobId != 0 ? MyHero.Job.ParentJobId : MyHero.Job.JobId));

    public void DisplayItemSlot(Node trSlot, CsHeroSubGear csHeroSubGear, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium)
    {
        DisplayItemSlot(
            trSlot,
            csHeroSubGear.SubGear,
            csHeroSubGear.SubGearLevel?.SubGearGrade?.Grade ?? 0,
            csHeroSubGear.Level,
            itemSlotSize
        );
        // Sub gear isn't compared by power: a piece that isn't equipped gets the up arrow, an
        // equipped one none.
        SetArrow(trSlot, csHeroSubGear.Equipped ? 0 : 1);
    }

    public void DisplayItemSlot(
        Node trSlot,
        CsSubGear csSubGear,
        int nSubGearGrade,
        int nSubGearLevel,
        EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium
    )
    {
        Begin(trSlot, csSubGear?.GetSubGearName(nSubGearGrade)?.Name, bIsGear: true, bOwned: true);
        // The picture depends on the grade as well: id 3 at grade 2 uses sub_3_2.
        SetIcon(trSlot, $"{c_strItems}sub_{csSubGear?.SubGearId}_{nSubGearGrade}");
        SetLabel(trSlot, "Gear/TextLevel", Text("INPUT_TXT_LEVEL", nSubGearLevel), s_colorSubGearLevel);
        // Without a hero's piece there is nothing to compare; the overload for CsHeroSubGear sets
        // its own arrow after this.
        SetArrow(trSlot, 0);
        SetGrade(trSlot, nSubGearGrade);
        SetSize(trSlot, itemSlotSize);
    }

    public void DisplayItemSlot(Node trSlot, CsHeroMountGear csHeroMountGear, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium)
    {
        DisplayItemSlot(trSlot, csHeroMountGear.MountGear, csHeroMountGear.Owned, itemSlotSize);
        // The equipped list is resolved through GetHeroMountGear, and pieces are matched by the
        // slot index of their type.
        var worn = MyHero.EquippedMountGearList.Select(MyHero.GetHeroMountGear)
            .FirstOrDefault(gear => gear?.MountGear?.MountGearType?.SlotIndex == csHeroMountGear.MountGear?.MountGearType?.SlotIndex);
        // With nothing worn in that slot, 1 stands for "better" whatever the battle power.
        SetArrow(trSlot, worn is null ? 1 : csHeroMountGear.BattlePower - worn.BattlePower);
    }

    public void DisplayItemSlot(Node trSlot, CsMountGear csMountGear, bool bOwned, EnItemSlotSize itemSlotSize = EnItemSlotSize.Medium)
    {
        Begin(trSlot, csMountGear?.Name, bIsGear: true, bOwned);
        SetIcon(trSlot, c_strItems + csMountGear?.ImageName);
        // Mount gear shows no level, so text left by gear shown here before is cleared.
        SetLabel(trSlot, "Gear/TextLevel", "");
        SetArrow(trSlot, 0);
        SetGrade(trSlot, csMountGear?.MountGearGrade?.Grade ?? 0);
        // A hero without mounts gets no red mark. If the gear is null, the comparison with a null
        // level is false, so there is no mark either.
        Show(trSlot, "ImageRed", MyHero.HeroMountList.Count > 0 && MyHero.Level < csMountGear?.RequiredHeroLevel);
        SetSize(trSlot, itemSlotSize);
    }

    /// <summary>Twelve levels fill the row of six stars.</summary>
    public void UpdateEnchantLevelIcon(Node trEnchantLevelIconList, int nEnchantLevel)
    {
        // The child's position is its place in the row; a seventh child would stay dark, as no
        // level of a tier reaches it.
        foreach (var (i, star) in trEnchantLevelIconList.Children.Index())
        {
            var strStar = StarOf(nEnchantLevel, c_nLevelsPerTier, i);
            star.Active = strStar != null;
            if (strStar != null)
                SetImage(star, c_strCommon + strStar);
        }
    }

    /// <summary>
    /// The star at one place in a row, or null for none. A star stands for two levels and is half lit after the first. Once the row is
    /// full, the next level starts a new row with stars of the next tier.
    /// </summary>
    public static string? StarOf(int nLevel, int nLevelsPerTier, int nPlace)
    {
        // Division rounded up: level 12 gives 23 / 12 = 1 and level 13 gives 24 / 12 = 2. Level 0
        // would give tier 0, so Max raises it to 1.
        var nTier = Math.Max(1, (nLevel + nLevelsPerTier - 1) / nLevelsPerTier);
        // Levels left for this star after the earlier tiers and places. Level 15 with 12 per tier
        // is tier 2 with 3 left: place 0 gets 3 and is lit, place 1 gets 1 and is half lit, place
        // 2 gets -1 and has no star.
        return (nLevel - (nTier - 1) * nLevelsPerTier - nPlace * c_nLevelsPerStar) switch
        {
            >= c_nLevelsPerStar => $"ico_star{nTier}_equip_on",
            1 => $"ico_star{nTier}_equip_off",
            _ => null,
        };
    }
}
