/*
 * Holds the client's copy of the hero's costumes, the id of the one worn, and the current costume
 * collection. Login fills it, and afterwards each command's reply handler checks the return code,
 * stores what the server sent and raises an event. Equip, effect and enchant replies are matched
 * to a costume by the id remembered with the request, and the costume is looked up again because
 * it may have gone in the meantime. Costume changes of other heroes are passed on as events and
 * not stored.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's costumes, the one being worn, and the selected costume collection.</summary>
[Properties]
public partial class CsCostumeManager : CsManager
{
    public static CsCostumeManager Instance => CsSingleton<CsCostumeManager>.GetInstance();

    readonly List<CsHeroCostume> m_listCsHeroCostume = [];
    /// <summary>
    /// Becomes -1 when the costume is taken off or expires, and otherwise holds the id the server
    /// gave. GetMyHeroCostumeId turns an id that matches no owned costume into 0, so ask that
    /// method whether something is worn.
    /// </summary>
    int m_nEquippedHeroCostumeId;
    int m_nCostumeCollectionId;
    bool m_bCostumeCollectionActivated;
    /// <summary>
    /// Costume of the latest equip, effect or enchant request. The three share this field, and
    /// their reply handlers act on it.
    /// </summary>
    [As(null)] int m_nHeroCostumeId;
    [As(null)] int m_nCostumeEffectId;

    public event Delegate? EventCostumeItemUse;
    public event Delegate<int, int>? EventCostumeEquip;
    public event Delegate? EventCostumeUnequip;
    public event Delegate<int>? EventCostumeEffectApply;
    public event Delegate<bool>? EventCostumeEnchant;
    public event Delegate? EventCostumeCollectionShuffle;
    public event Delegate? EventCostumeCollectionActivate;
    public event Delegate? EventCostumePeriodExpired;

    // Other heroes
    public event Delegate<Guid, int, int>? EventHeroCostumeEquipped;
    public event Delegate<Guid>? EventHeroCostumeUnequipped;
    public event Delegate<Guid, int>? EventHeroCostumeEffectApplied;

    public override void Login(HeroLoginResponseBody login) =>
        Init(
            costumes: login.costumes, nEquippedCostumeId: login.equippedCostumeId, nCostumeCollectionId: login.costumeCollectionId,
            bCostumeCollectionActivated: login.costumeCollectionActivated);

    public void Init(PDHeroCostume[]? costumes, int nEquippedCostumeId, int nCostumeCollectionId, bool bCostumeCollectionActivated)
    {
        Subscribe();
        // A null array counts as owning no costumes.
        m_listCsHeroCostume.Refill((costumes ?? []).Select(costume => new CsHeroCostume(costume)));
        (m_nEquippedHeroCostumeId, m_nCostumeCollectionId, m_bCostumeCollectionActivated) = (
            nEquippedCostumeId,
            nCostumeCollectionId,
            bCostumeCollectionActivated
        );
    }

    public CsHeroCostume? GetHeroCostume(int nCostumeId) => m_listCsHeroCostume.Find(nCostumeId, costume => costume.HeroCostumeId);

    /// <summary>
    /// Takes the costume off the list only. The worn id is left as it is, so a caller removing the
    /// worn costume has to reset it, as the expiry handler does.
    /// </summary>
    public void RemoveHeroCostume(int nCostumeId) => m_listCsHeroCostume.RemoveAll(costume => costume.HeroCostumeId == nCostumeId);

    /// <summary>The costume worn by the player's hero; 0 for none.</summary>
    public int GetMyHeroCostumeId() => GetHeroCostume(m_nEquippedHeroCostumeId)?.HeroCostumeId ?? 0;
    /// <summary>
    /// Gives 0 both when no costume is worn and when the worn one has no effect.
    /// </summary>
    public int GetMyHeroCostumeEffectId() => GetHeroCostume(m_nEquippedHeroCostumeId)?.CostumeEffect?.CostumeEffectId ?? 0;

    /// <summary>Whether the hero has enough material to enhance one of the costumes.</summary>
    public bool CheckCostumeEnchant()
    {
        var levels = CsGameData.Instance.CostumeEnchantLevelList;
        // Looks for one costume below the last level whose next step the hero can pay for. At
        // level 3 with 5 items required, holding 6 is enough; a costume on the last level is
        // passed over whatever its count. The list must be in rising order, as its last element is
        // taken for the top level. An empty list does no harm, since levels[^1] is read only after
        // a match. Each costume is compared with the whole stock, so true does not mean that all
        // can be enhanced.
        return m_listCsHeroCostume.Exists(costume => levels.Find(level => level.EnchantLevel == costume.EnchantLevel) is { } level
            && level.EnchantLevel != levels[^1].EnchantLevel
            && MyHero.GetItemCount(CsGameConfig.Instance.CostumeEnchantItemId) >= level.NextLevelRequiredItemCount
        );
    }

    // Commands

    public void SendCostumeItemUse(int nSlotIndex) => Command(new CostumeItemUseCommandBody { slotIndex = nSlotIndex });

    public void SendCostumeEquip(int nCostumeId) =>
        Command(new CostumeEquipCommandBody { costumeId = nCostumeId }, () => m_nHeroCostumeId = nCostumeId);

    /// <summary>
    /// Needs no remembered id, since only one costume is worn at a time.
    /// </summary>
    public void SendCostumeUnequip() => Command(new CostumeUnequipCommandBody());

    public void SendCostumeEffectApply(int nCostumeId, int nCostumeEffectId) => Command(
        new CostumeEffectApplyCommandBody { costumeId = nCostumeId, costumeEffectId = nCostumeEffectId },
        () => (m_nHeroCostumeId, m_nCostumeEffectId) = (nCostumeId, nCostumeEffectId)
    );

    public void SendCostumeEnchant(int nCostumeId) =>
        Command(new CostumeEnchantCommandBody { costumeId = nCostumeId }, () => m_nHeroCostumeId = nCostumeId);

    public void SendCostumeCollectionShuffle() => Command(new CostumeCollectionShuffleCommandBody());

    public void SendCostumeCollectionActivate() => Command(new CostumeCollectionActivateCommandBody());

    // Responses. A costume may have expired while its command was on the way; then there is nothing left to change.

    void OnEventResCostumeItemUse(int nReturnCode, CostumeItemUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // An item for a costume already owned renews its remaining time instead of adding a second
        // entry. The server's value replaces the old time and is not added to it.
        if (GetHeroCostume(responseBody.costumeId) is { } known)
            known.RemainingTime = responseBody.remainingTime;
        else
            m_listCsHeroCostume.Add(new(responseBody.costumeId, responseBody.remainingTime));
        MergeSlots([responseBody.changedInventorySlot]);
        // Called after the list has changed, so that the update can take the costume into account.
        MyHero.UpdateBattlePower(false);
        EventCostumeItemUse?.Invoke();
    }

    void OnEventResCostumeEquip(int nReturnCode, CostumeEquipResponseBody responseBody)
    {
        // If the costume is gone, the worn id keeps its former value and no event is raised.
        if (!SucceededOrGone(nReturnCode) || GetHeroCostume(m_nHeroCostumeId) is not { } costume)
            return;
        m_nEquippedHeroCostumeId = m_nHeroCostumeId;
        EventCostumeEquip?.Invoke(costume.HeroCostumeId, costume.CostumeEffect?.CostumeEffectId ?? 0);
    }

    void OnEventResCostumeUnequip(int nReturnCode, CostumeUnequipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        m_nEquippedHeroCostumeId = -1;
        EventCostumeUnequip?.Invoke();
    }

    void OnEventResCostumeEffectApply(int nReturnCode, CostumeEffectApplyResponseBody responseBody)
    {
        if (!SucceededOrGone(nReturnCode))
            return;
        // Merged before the lookup because the server has already changed the slot, even if the
        // costume has expired since. Below the early return, the shown inventory would fall out of
        // step.
        MergeSlots([responseBody.changedInventorySlot]);
        if (GetHeroCostume(m_nHeroCostumeId) is not { } costume)
            return;
        costume.EffectId = m_nCostumeEffectId;
        EventCostumeEffectApply?.Invoke(costume.EffectId);
    }

    void OnEventResCostumeEnchant(int nReturnCode, CostumeEnchantResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A146_ERROR_00501"))
            return;
        MergeSlots(responseBody.changedInventorySlots);
        var costume = GetHeroCostume(m_nHeroCostumeId);
        // Compared before the new level is stored, as afterwards the two would always be equal.
        // From level 3 to 4 the event gets true; if the level stays 3 and only the lucky value
        // moves, it gets false, as it does when the costume is gone.
        var bChanged = costume != null && costume.EnchantLevel != responseBody.enchantLevel;
        if (costume != null)
            (costume.EnchantLevel, costume.LuckyValue) = (responseBody.enchantLevel, responseBody.luckyValue);
        ApplyStrength(responseBody.maxHP);
        EventCostumeEnchant?.Invoke(bChanged);
    }

    /// <summary>
    /// A shuffle always leaves the collection inactive, even if the previous one was active, so it
    /// has to be activated anew.
    /// </summary>
    void OnEventResCostumeCollectionShuffle(int nReturnCode, CostumeCollectionShuffleResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A146_ERROR_00601"))
            return;
        (m_nCostumeCollectionId, m_bCostumeCollectionActivated) = (responseBody.collectionId, false);
        MergeSlots(responseBody.changedInventorySlots);
        // Passes the current HP as well as the maximum, unlike the enchant and activate handlers,
        // which pass only the maximum.
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        EventCostumeCollectionShuffle?.Invoke();
    }

    void OnEventResCostumeCollectionActivate(int nReturnCode, CostumeCollectionActivateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A146_ERROR_00701", "A146_ERROR_00702"))
            return;
        // The reply is not asked for a collection id: activation applies to the collection already
        // stored, and only the flag changes.
        m_bCostumeCollectionActivated = true;
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHP);
        EventCostumeCollectionActivate?.Invoke();
    }

    /// <summary>No message is needed if a costume or its effect is already gone: the page shows it.</summary>
    bool SucceededOrGone(int nReturnCode)
    {
        const int gone = 101;
        // The test for 101 stands first so that && skips Succeeded, and with it any message. Other
        // codes are judged by Succeeded as usual.
        return nReturnCode != gone && Succeeded(nReturnCode);
    }

    // Server events

    void OnEventEvtCostumePeriodExpired(SEBCostumePeriodExpiredEventBody eventBody)
    {
        // Only the expiry of the worn costume clears the worn id; losing another one leaves it
        // alone.
        if (m_nEquippedHeroCostumeId == eventBody.costumeId)
            m_nEquippedHeroCostumeId = -1;
        RemoveHeroCostume(eventBody.costumeId);
        MyHero.UpdateBattlePower(false);
        // EventCostumeUnequip is not raised even if the worn costume has expired, so listeners
        // here must check again what the hero is wearing.
        EventCostumePeriodExpired?.Invoke();
    }

    /// <summary>
    /// The hero id is not compared with the player's own, so a listener that cares about the
    /// difference has to check it.
    /// </summary>
    void OnEventEvtHeroCostumeEquipped(SEBHeroCostumeEquippedEventBody eventBody) =>
        EventHeroCostumeEquipped?.Invoke(eventBody.heroId, eventBody.costumeId, eventBody.costumeEffectId);

    void OnEventEvtHeroCostumeUnequipped(SEBHeroCostumeUnequippedEventBody eventBody) =>
        EventHeroCostumeUnequipped?.Invoke(eventBody.heroId);

    /// <summary>
    /// Carries no costume id, so listeners learn only which hero changed and the new effect.
    /// </summary>
    void OnEventEvtHeroCostumeEffectApplied(SEBHeroCostumeEffectAppliedEventBody eventBody) =>
        EventHeroCostumeEffectApplied?.Invoke(eventBody.heroId, eventBody.costumeEffectId);
}
