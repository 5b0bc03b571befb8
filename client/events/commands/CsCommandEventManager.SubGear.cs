/*
 * Sends the commands for sub gear and its sockets and applies the responses to MyHero. The methods
 * for a single piece go through SubGearCommand, which keeps the piece, socket and item in fields
 * shared by all of them; the matching OnEventRes handler reads them back, because it doesn't take
 * these ids from the response. Each handler leaves on a failed return code, then changes the
 * hero's data, applies the new strength and tells the Hub last, so that listeners read the
 * finished state.
 */
using ClientCommon;

namespace Mrvn;

// Sub gear with the soulstones and runes in its sockets. The hero has one piece of each kind, worn or in the inventory.
public partial class CsCommandEventManager
{
    /// <summary>
    /// The piece of the last command sent through SubGearCommand. The level set command doesn't
    /// touch it and uses m_nSubGearSetNo instead.
    /// </summary>
    int m_nSubGearId;
    /// <summary>
    /// Written only by commands that name a socket. The others leave the old index here, so only
    /// the handlers of socket commands may read it.
    /// </summary>
    int m_nSocketIndex;
    /// <summary>
    /// Written only by the two mount commands. After an unmount it still holds the item of an
    /// earlier mount.
    /// </summary>
    int m_nItemId;
    int m_nSubGearSetNo;

    /// <summary>
    /// Looked up again at every read, so it follows m_nSubGearId. It can be null, which is why the
    /// handlers use it with "?." or a pattern.
    /// </summary>
    CsHeroSubGear? CommandedSubGear => MyHero.GetHeroSubGear(m_nSubGearId);

    public void SendSubGearEquip(int nSubGearId) => SubGearCommand(nSubGearId, new SubGearEquipCommandBody { subGearId = nSubGearId });

    public void SendSubGearUnequip(int nSubGearId) => SubGearCommand(nSubGearId, new SubGearUnequipCommandBody { subGearId = nSubGearId });

    public void SendSubGearLevelUp(int nSubGearId) => SubGearCommand(nSubGearId, new SubGearLevelUpCommandBody { subGearId = nSubGearId });

    public void SendSubGearLevelUpTotally(int nSubGearId) =>
        SubGearCommand(nSubGearId, new SubGearLevelUpTotallyCommandBody { subGearId = nSubGearId });

    public void SendSubGearGradeUp(int nSubGearId) => SubGearCommand(nSubGearId, new SubGearGradeUpCommandBody { subGearId = nSubGearId });

    public void SendSubGearQualityUp(int nSubGearId) =>
        SubGearCommand(nSubGearId, new SubGearQualityUpCommandBody { subGearId = nSubGearId });

    /// <summary>
    /// The item id is kept as well as sent, because the handler needs it to fill the socket.
    /// </summary>
    public bool SendSoulstoneSocketMount(int nSubGearId, int nSocketIndex, int nItemId) => SubGearCommand(nSubGearId,
        new SoulstoneSocketMountCommandBody
        {
            subGearId = nSubGearId,
            socketIndex = nSocketIndex,
            itemId = nItemId,
        },
        nSocketIndex,
        nItemId
    );

    public bool SendSoulstoneSocketUnmount(int nSubGearId, int nSocketIndex) => SubGearCommand(nSubGearId,
        new SoulstoneSocketUnmountCommandBody { subGearId = nSubGearId, socketIndex = nSocketIndex }, nSocketIndex);

    public bool SendRuneSocketMount(int nSubGearId, int nSocketIndex, int nItemId) => SubGearCommand(nSubGearId,
        new RuneSocketMountCommandBody { subGearId = nSubGearId, socketIndex = nSocketIndex, itemId = nItemId }, nSocketIndex, nItemId);

    /// <param name="nItemId">Not sent, because the server knows what is in the socket.</param>
    public bool SendRuneSocketUnmount(int nSubGearId, int nSocketIndex, int nItemId) => SubGearCommand(nSubGearId,
        new RuneSocketUnmountCommandBody { subGearId = nSubGearId, socketIndex = nSocketIndex }, nSocketIndex);

    /// <summary>
    /// The body calls the index slotIndex, but it is the same socket index that the handler uses to
    /// find the soulstone.
    /// </summary>
    public void SendMountedSoulstoneCompose(int nSubGearId, int nSocketIndex) => SubGearCommand(nSubGearId,
        new MountedSoulstoneComposeCommandBody { subGearId = nSubGearId, slotIndex = nSocketIndex }, nSocketIndex);

    /// <summary>
    /// Concerns no single piece, so it goes straight to Command and keeps only the set number.
    /// </summary>
    public void SendSubGearSoulstoneLevelSetActivate(int nSetNo) =>
        Command(new SubGearSoulstoneLevelSetActivateCommandBody { setNo = nSetNo }, () => m_nSubGearSetNo = nSetNo);

    /// <summary>
    /// The fields are set in the callback and not before the call: a command that isn't sent
    /// because another is pending must not overwrite the ids which the pending response still
    /// needs. An omitted socket or item keeps its old value: after a mount in socket 1, a level-up
    /// passes null and m_nSocketIndex stays 1.
    /// </summary>
    bool SubGearCommand(int nSubGearId, CommandBody body, int? nSocketIndex = null, int? nItemId = null) => Command(
        body,
        () => (m_nSubGearId, m_nSocketIndex, m_nItemId) = (nSubGearId, nSocketIndex ?? m_nSocketIndex, nItemId ?? m_nItemId)
    );

    void OnEventResSubGearEquip(int nReturnCode, SubGearEquipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // A worn piece takes no inventory slot, so its slot is removed. If none holds the piece,
        // only the equipped mark changes.
        if (MyHero.GetInventorySlotBySubGearId(m_nSubGearId) is { } slot)
            MyHero.RemoveInventorySlot(slot, false);
        MyHero.UpdateHeroSubGearEquipped(m_nSubGearId, true);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSubGearEquip(m_nSubGearId);
    }

    void OnEventResSubGearUnequip(int nReturnCode, SubGearUnequipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_002", 1))
            return;
        MyHero.UpdateHeroSubGearEquipped(m_nSubGearId, false);
        // The server chooses the slot that the piece returns to, so the index comes from the
        // response.
        MyHero.AddInventorySlot(new CsInventorySlot(responseBody.changedInventorySlotIndex,
            new CsInventoryObjectSubGear((int)EnInventoryObjectType.SubGear, m_nSubGearId)));
        // Responses to taking something off also carry the current hp; those to mounting or
        // equipping give only the maximum.
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventSubGearUnequip(m_nSubGearId);
    }

    void OnEventResSoulstoneSocketMount(int nReturnCode, SoulstoneSocketMountResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_003", 2))
            return;
        // Socket and item come from the command. If the hero lacks the piece, this step is
        // skipped, but the slots, the strength and the notice still follow.
        CommandedSubGear?.AddSoulstoneSocket(m_nSocketIndex, m_nItemId);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSoulstoneSocketMount(m_nSubGearId);
    }

    void OnEventResSoulstoneSocketUnmount(int nReturnCode, SoulstoneSocketUnmountResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_004", 1))
            return;
        // The index alone is enough to empty the socket. The change to the inventory comes
        // separately in changedInventorySlot.
        CommandedSubGear?.RemoveSoulstoneSocket(m_nSocketIndex);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventSoulstoneSocketUnmount(m_nSubGearId);
    }

    void OnEventResRuneSocketMount(int nReturnCode, RuneSocketMountResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_005", 2))
            return;
        CommandedSubGear?.AddRuneSocket(m_nSocketIndex, m_nItemId);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventRuneSocketMount(m_nSubGearId);
    }

    void OnEventResRuneSocketUnmount(int nReturnCode, RuneSocketUnmountResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_006", 1))
            return;
        // Works like the soulstone handler, but on the rune sockets, which have their own methods
        // for adding and removing.
        CommandedSubGear?.RemoveRuneSocket(m_nSocketIndex);
        MergeSlots(responseBody.changedInventorySlot);
        ApplyStrength(responseBody.maxHp, responseBody.hp);
        Hub.OnEventRuneSocketUnmount(m_nSubGearId);
    }

    void OnEventResSubGearLevelUp(int nReturnCode, SubGearLevelUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A09_ERROR_001", 4))
            return;
        // The response holds the level and quality reached, not the increase, so they replace the
        // old values.
        GrowSubGear(responseBody.subGearLevel, responseBody.subGearQuality);
        MyHero.Gold = responseBody.gold;
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSubGearLevelUp(m_nSubGearId);
    }

    void OnEventResSubGearLevelUpTotally(int nReturnCode, SubGearLevelUpTotallyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // However many levels were gained, one assignment is enough, because the response gives
        // the final level.
        GrowSubGear(responseBody.subGearLevel, responseBody.subGearQuality);
        MyHero.Gold = responseBody.gold;
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSubGearLevelUpTotally(m_nSubGearId);
    }

    void OnEventResSubGearGradeUp(int nReturnCode, SubGearGradeUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A09_ERROR_003", 4))
            return;
        GrowSubGear(responseBody.subGearLevel, responseBody.subGearQuality);
        // Grade and quality responses bring changed inventory slots where the level-up responses
        // bring gold.
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSubGearGradeUp(m_nSubGearId);
    }

    void OnEventResSubGearQualityUp(int nReturnCode, SubGearQualityUpResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A09_ERROR_004", 2))
            return;
        // The response is read for quality only; null keeps the level.
        GrowSubGear(null, responseBody.subGearQuality);
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSubGearQualityUp(m_nSubGearId);
    }

    /// <summary>
    /// Writes to the commanded piece, or does nothing if the hero doesn't have it. A null level
    /// means unchanged: a piece at level 12 and quality 2 that gets (null, 3) ends at level 12 and
    /// quality 3.
    /// </summary>
    void GrowSubGear(int? nLevel, int nQuality)
    {
        if (CommandedSubGear is not { } gear)
            return;
        gear.Level = nLevel ?? gear.Level;
        gear.Quality = nQuality;
    }

    /// <summary>The response doesn't name the new soulstone; the recipe in the game data does.</summary>
    void OnEventResMountedSoulstoneCompose(int nReturnCode, MountedSoulstoneComposeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A10_ERROR_001", 2))
            return;
        // The mounted soulstone has to be read before it is replaced, since its item id leads to
        // the recipe and the recipe to the result. With an empty socket or no recipe the socket
        // stays as it is, while slots, gold and strength are still applied.
        if (CommandedSubGear?.GetHeroSubGearSoulstoneSocket(m_nSocketIndex)?.Item is { } item
            && CsGameData.Instance.GetItemCompositionRecipe(item.ItemId)?.Item is { } result)
            CommandedSubGear.ReplaceSoulstone(m_nSocketIndex, result);
        MergeSlots(responseBody.changedInventorySlots);
        MyHero.Gold = responseBody.gold;
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventMountedSoulstoneCompose(m_nSubGearId, m_nSocketIndex);
    }

    void OnEventResSubGearSoulstoneLevelSetActivate(int nReturnCode, SubGearSoulstoneLevelSetActivateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // The number is the one remembered when the command was sent; only maxHp is read from the
        // response.
        MyHero.SubGearSoulstoneLevelSetNo = m_nSubGearSetNo;
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventSubGearSoulstoneLevelSetActivate();
    }
}
