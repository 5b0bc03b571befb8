/*
 * Sends the commands that put on, take off and refine mount gear or open its pick boxes, and
 * applies the server's answers to MyHero. A Send method hands Command the request body and, where
 * the answer's handler needs to know which gear was meant, a callback that stores it in a field
 * for that handler to read back. Each handler checks the return code with Succeeded first and
 * leaves the hero unchanged on failure. Hub is told last, so its listeners find the hero already
 * updated.
 */
using ClientCommon;

namespace Mrvn;

// Gear for mounts: one piece per slot, shared by all mounts.
public partial class CsCommandEventManager
{
    /// <summary>
    /// Written by the equip, unequip and refine requests alike, so it belongs to the latest of
    /// them; the handlers take the gear's id from here, not from the response.
    /// </summary>
    Guid m_guidHeroMountGearId;
    int m_nOptionAttrIndex;

    public void SendMountGearEquip(Guid guidHeroMountGearId) =>
        Command(new MountGearEquipCommandBody { heroMountGearId = guidHeroMountGearId }, () => m_guidHeroMountGearId = guidHeroMountGearId);

    public void SendMountGearUnequip(Guid guidHeroMountGearId) => Command(
        new MountGearUnequipCommandBody { heroMountGearId = guidHeroMountGearId },
        () => m_guidHeroMountGearId = guidHeroMountGearId
    );

    /// <summary>
    /// One callback stores both values, so the handler can't pair the attribute index with the gear
    /// of another request.
    /// </summary>
    public void SendMountGearRefine(Guid guidHeroMountGearId, int nOptionAttrIndex) => Command(
        new MountGearRefineCommandBody { heroMountGearId = guidHeroMountGearId, optionAttrIndex = nOptionAttrIndex },
        () => (m_guidHeroMountGearId, m_nOptionAttrIndex) = (guidHeroMountGearId, nOptionAttrIndex)
    );

    public void SendMountGearPickBoxMake(int nMountGearPickBoxItemId) =>
        Command(new MountGearPickBoxMakeCommandBody { mountGearPickBoxItemId = nMountGearPickBoxItemId });

    public void SendMountGearPickBoxMakeTotally(int nMountGearPickBoxItemId) =>
        Command(new MountGearPickBoxMakeTotallyCommandBody { mountGearPickBoxItemId = nMountGearPickBoxItemId });

    void OnEventResMountGearEquip(int nReturnCode, MountGearEquipResponseBody responseBody)
    {
        // The gear is searched for in the bag by its remembered id. If no slot holds it, nothing
        // is changed and Hub isn't told, even though the server agreed.
        if (!Succeeded(nReturnCode)
            || MyHero.GetInventorySlotByHeroMountGearId(m_guidHeroMountGearId)
                is not { InventoryObjectMountGear.HeroMountGear: { } gear } slot
        )
            return;
        // Looked up before the new piece is added, while the worn piece is the only one for this
        // slot index.
        var previous = MyHero.GetEquippedMountGearBySlotIndex(gear.MountGear.MountGearType.SlotIndex);
        // The bag slot is emptied before the old piece goes back. If gear from slot 7 is put on
        // and the server returns the old piece to slot 7, the new slot 7 must not meet the old
        // one.
        MyHero.RemoveInventorySlot(slot, false);
        // Nothing goes back if the mount wore no piece here, and a negative index names no bag
        // slot.
        if (previous != null && responseBody.changedInventorySlotIndex >= 0)
            TakeOff(previous, responseBody.changedInventorySlotIndex);
        MyHero.AddEquippedMountGear(gear.Id);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventMountGearEquip(m_guidHeroMountGearId);
    }

    void OnEventResMountGearUnequip(int nReturnCode, MountGearUnequipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_017", 1) || MyHero.GetHeroMountGear(m_guidHeroMountGearId) is not { } gear)
            return;
        TakeOff(gear, responseBody.changedInventorySlotIndex);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventMountGearUnequip(m_guidHeroMountGearId);
    }

    /// <summary>
    /// Moves a piece from the worn gear into a new bag slot, both for a swap and for a plain
    /// removal. Strength and the news to Hub are left to the caller.
    /// </summary>
    static void TakeOff(CsHeroMountGear gear, int nInventorySlotIndex)
    {
        MyHero.RemoveEquippedMountGear(gear.Id);
        MyHero.AddInventorySlot(
            new CsInventorySlot(nInventorySlotIndex, new CsInventoryObjectMountGear((int)EnInventoryObjectType.MountGear, gear))
        );
    }

    void OnEventResMountGearRefine(int nReturnCode, MountGearRefineResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A20_ERROR_001", 1))
            return;
        (MyHero.MountGearRefinementDate, MyHero.MountGearRefinementDailyCount) = (
            responseBody.date,
            responseBody.mountGearRefinementDailyCount
        );
        MergeSlots(responseBody.changedInventorySlot);
        // Gear that is no longer known is skipped, but the day's count, the bag and the strength
        // from the response still apply.
        MyHero.GetHeroMountGear(m_guidHeroMountGearId)?.UpdateOptionAttr(m_nOptionAttrIndex, responseBody.changedHeroMountGearOptionAttr);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventMountGearRefine(m_guidHeroMountGearId);
    }

    void OnEventResMountGearPickBoxMake(int nReturnCode, MountGearPickBoxMakeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A21_ERROR_001", 6))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        // The server sends the resulting total, so it replaces the old value instead of being
        // subtracted from it.
        MyHero.Gold = responseBody.gold;
        Hub.OnEventMountGearPickBoxMake();
    }

    void OnEventResMountGearPickBoxMakeTotally(int nReturnCode, MountGearPickBoxMakeTotallyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        MyHero.Gold = responseBody.gold;
        Hub.OnEventMountGearPickBoxMakeTotally();
    }
}
