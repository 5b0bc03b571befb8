/*
 * Puts pieces on and off, enchants, transfers, refines and disassembles them, and applies the
 * results to the hero. For a single piece, the Send method stores its id through the callback
 * given to Command, and the response handler finds the piece again with that id, so only one such
 * command may be pending at a time. Where a response brings new HP values, ApplyStrength runs
 * after the gear itself is updated and before the Hub is told. Refining takes two rounds: the
 * first stores offers on the piece, the second applies attributes and clears the offers.
 */
using ClientCommon;

namespace Mrvn;

// Weapons and armour. A piece is either in an inventory slot or worn, never both.
public partial class CsCommandEventManager
{
    /// <summary>
    /// The piece that the pending command is about; for a transfer it is the target, and the field
    /// below holds the material.
    /// </summary>
    Guid m_guildHeroGearId;
    Guid m_guildMaterialHeroGearId;
    bool m_bIsOptionAttrTransit;
    int m_nMainGearSetNo;

    /// <summary>
    /// Looked up anew at each use and null if the hero has no such piece, so callers must allow for
    /// that.
    /// </summary>
    CsHeroMainGear? CommandedGear => MyHero.GetHeroMainGear(m_guildHeroGearId);

    public void SendMainGearEquip(Guid guidHeroMainGearId) =>
        GearCommand(guidHeroMainGearId, new MainGearEquipCommandBody { heroMainGearId = guidHeroMainGearId });

    public void SendMainGearUnequip(Guid guidHeroMainGearId) =>
        GearCommand(guidHeroMainGearId, new MainGearUnequipCommandBody { heroMainGearId = guidHeroMainGearId });

    public void SendMainGearEnchant(Guid guidHeroMainGearId, bool bUsePenaltyPreventItem) => GearCommand(guidHeroMainGearId,
        new MainGearEnchantCommandBody { heroMainGearId = guidHeroMainGearId, usePenaltyPreventItem = bUsePenaltyPreventItem });

    /// <summary>
    /// Stores three values at once, because the handler has to update both pieces and Update needs
    /// to know whether option attributes were moved.
    /// </summary>
    public void SendMainGearTransit(
        Guid guidTargetHeroMainGearId,
        Guid guidMaterialHeroMainGearId,
        bool bIsEnchantLevelTransit,
        bool bIsOptionAttrTransit
    ) => Command(
        new MainGearTransitCommandBody
        {
            targetHeroMainGearId = guidTargetHeroMainGearId,
            materialHeroMainGearId = guidMaterialHeroMainGearId,
            isEnchantLevelTransit = bIsEnchantLevelTransit,
            isOptionAttrTransit = bIsOptionAttrTransit,
        },
        () => (m_guildHeroGearId, m_guildMaterialHeroGearId, m_bIsOptionAttrTransit) = (
            guidTargetHeroMainGearId,
            guidMaterialHeroMainGearId,
            bIsOptionAttrTransit
        )
    );

    public void SendMainGearRefine(Guid guidHeroMainGearId, bool bSingleRefine, int[] anProtectedIndices) => GearCommand(guidHeroMainGearId,
        new MainGearRefineCommandBody
        {
            heroMainGearId = guidHeroMainGearId,
            isSingleRefinement = bSingleRefine,
            protectedIndices = anProtectedIndices,
        }
    );

    /// <summary>
    /// nTurn goes only to the server and isn't remembered, because the response brings the
    /// resulting attributes.
    /// </summary>
    public void SendMainGearRefinementApply(Guid guidHeroMainGearId, int nTurn) => GearCommand(guidHeroMainGearId,
        new MainGearRefinementApplyCommandBody { heroMainGearId = guidHeroMainGearId, turn = nTurn });

    public bool SendMainGearDisassemble(Guid[] aguids) => Command(new MainGearDisassembleCommandBody { targetHeroMainGearIds = aguids });

    /// <summary>
    /// The response is read only for maximum HP, so the set number is kept here until the server
    /// agrees.
    /// </summary>
    public void SendMainGearEnchantLevelSetActivate(int nSetNo) =>
        Command(new MainGearEnchantLevelSetActivateCommandBody { setNo = nSetNo }, () => m_nMainGearSetNo = nSetNo);

    void GearCommand(Guid guidHeroGearId, CommandBody body) => Command(body, () => m_guildHeroGearId = guidHeroGearId);

    void OnEventResMainGearEquip(int nReturnCode, MainGearEquipResponseBody responseBody)
    {
        // The piece must still lie in an inventory slot; otherwise nothing changes and the Hub
        // isn't told.
        if (!Succeeded(nReturnCode)
            || MyHero.GetInventorySlotByHeroMainGearId(m_guildHeroGearId) is not { InventoryObjectMainGear.HeroMainGear: { } gear } slot)
            return;
        var nIndex = gear.MainGear.MainGearType.EquippedIndex;
        // Read before the place is overwritten below, otherwise the piece worn until now would be
        // lost.
        var previous = MyHero.HeroMainGearEquippedList[nIndex];
        gear.Owned = responseBody.mainGearOwned;
        MyHero.HeroMainGearEquippedList[nIndex] = gear;
        CsAccomplishmentManager.Instance.MaxEquippedMainGearEnchantLevel = responseBody.maxEquippedMainGearEnchantLevel;
        // Frees the slot before the previous piece is put back, which may get the same index. If
        // the new piece lay in slot 7, the old one can then take slot 7.
        MyHero.RemoveInventorySlot(slot, false);
        // Only a piece that was worn needs a slot, and a negative index means that there is none
        // to fill.
        if (previous != null && responseBody.changedInventorySlotIndex >= 0)
            PutBack(responseBody.changedInventorySlotIndex, previous);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        ToIngame.OnEventMainGearChanged(CategoryOf(gear), gear);
        Hub.OnEventMainGearEquip(m_guildHeroGearId);
    }

    void OnEventResMainGearUnequip(int nReturnCode, MainGearUnequipResponseBody responseBody)
    {
        // Searches the worn pieces, because a worn piece has no inventory slot to find it by.
        if (!Succeeded(nReturnCode, "A02_ERROR_001", 1) || MyHero.GetHeroMainGearEquipped(m_guildHeroGearId) is not { } gear)
            return;
        MyHero.HeroMainGearEquippedList[gear.MainGear.MainGearType.EquippedIndex] = null;
        PutBack(responseBody.changedInventorySlotIndex, gear);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        ToIngame.OnEventMainGearChanged(CategoryOf(gear), null);
        Hub.OnEventMainGearUnequip(m_guildHeroGearId);
    }

    /// <summary>
    /// The inventory object gets only the id of the piece, so the slot names the piece instead of
    /// carrying its values.
    /// </summary>
    static void PutBack(int nInventorySlotIndex, CsHeroMainGear gear) => MyHero.AddInventorySlot(
        new CsInventorySlot(nInventorySlotIndex, new CsInventoryObjectMainGear((int)EnInventoryObjectType.MainGear, gear.Id)));

    static EnMainGearCategory CategoryOf(CsHeroMainGear gear) => gear.MainGear.MainGearType.MainGearCategory.EnMainGearCategory;

    /// <summary>A failed enchantment is a normal response: it costs its materials and may cost a level.</summary>
    void OnEventResMainGearEnchant(int nReturnCode, MainGearEnchantResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_007", 3))
            return;
        (MyHero.MainGearEnchantDate, MyHero.MainGearEnchantDailyCount) = (responseBody.date, responseBody.enchantDailyCount);
        // The level is taken from the response instead of being counted up, because a failed try
        // may lower it, for instance from 7 to 6.
        if (CommandedGear is { } gear)
            gear.EnchantLevel = responseBody.enchantLevel;
        CsAccomplishmentManager.Instance.MaxEquippedMainGearEnchantLevel = responseBody.maxEquippedMainGearEnchantLevel;
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventMainGearEnchant(responseBody.isSuccess, m_guildHeroGearId);
    }

    void OnEventResMainGearTransit(int nReturnCode, MainGearTransitResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        Update(CommandedGear, responseBody.targetOwned, responseBody.targetEnchantLevel, responseBody.targetOptionAttrs);
        // The material isn't removed: it stays with the hero and gets its own new values.
        Update(
            MyHero.GetHeroMainGear(m_guildMaterialHeroGearId),
            responseBody.materialOwned,
            responseBody.materialEnchantLevel,
            responseBody.materialOptionAttrs
        );
        // The response doesn't contain the best enchantment so far.
        var accomplishments = CsAccomplishmentManager.Instance;
        // Empty places count as 0. With a stored best of 9, worn levels of 5 and 12 raise it to
        // 12, while 5 and 8 leave it at 9.
        accomplishments.MaxEquippedMainGearEnchantLevel = Math.Max(
            accomplishments.MaxEquippedMainGearEnchantLevel,
            MyHero.HeroMainGearEquippedList.Max(gear => gear?.EnchantLevel ?? 0)
        );
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventMainGearTransit(m_guildHeroGearId, m_guildMaterialHeroGearId);
    }

    void Update(CsHeroMainGear? gear, bool bOwned, int nEnchantLevel, PDHeroMainGearOptionAttr[] optionAttrs)
    {
        if (gear == null)
            return;
        (gear.Owned, gear.EnchantLevel) = (bOwned, nEnchantLevel);
        gear.AddOptionAttributes(optionAttrs);
        if (m_bIsOptionAttrTransit)
            gear.ClearHeroMainGearRefinements(); // the server discards the refinements it offered for the old attributes
    }

    /// <summary>This only offers attributes; they take effect when the player applies them.</summary>
    void OnEventResMainGearRefine(int nReturnCode, MainGearRefineResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_0019", 3))
            return;
        // ApplyStrength isn't called in this handler, because offers don't change the attributes
        // in effect.
        CommandedGear?.AddHeroMainGearRefinements(responseBody.refinements);
        (MyHero.MainGearRefineDate, MyHero.MainGearRefineDailyCount) = (responseBody.date, responseBody.refinementDailyCount);
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventMainGearRefine(m_guildHeroGearId);
    }

    void OnEventResMainGearRefinementApply(int nReturnCode, MainGearRefinementApplyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // The new attributes are set first, then the offers go, since they were made for the
        // attributes just replaced.
        CommandedGear?.AddOptionAttributes(responseBody.optionAttrs);
        CommandedGear?.ClearHeroMainGearRefinements();
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventMainGearRefinementApply(m_guildHeroGearId);
    }

    void OnEventResMainGearDisassemble(int nReturnCode, MainGearDisassembleResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        Hub.OnEventMainGearDisassemble();
    }

    void OnEventResMainGearEnchantLevelSetActivate(int nReturnCode, MainGearEnchantLevelSetActivateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MyHero.MainGearEnchantLevelSetNo = m_nMainGearSetNo;
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventMainGearEnchantLevelSetActivate();
    }
}
