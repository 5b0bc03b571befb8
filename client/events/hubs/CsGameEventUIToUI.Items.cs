/*
 * Carries news about gear, mail, experience, skills, inventory, item use, revival and loot from
 * the code that causes it to the code that shows it. C# lets only the declaring class invoke an
 * event, so each event is paired with an OnEvent method that other code calls and that hands its
 * arguments on unchanged. Nothing is stored, checked or queued here: a listener that subscribes
 * after a raise hears nothing of it. A listener that throws stops the ones behind it, and the
 * exception surfaces in the code that raised the event.
 */
namespace Mrvn;

public partial class CsGameEventUIToUI
{
    // Main gear

    public event Delegate<Guid>? EventMainGearEquip;
    /// <summary>
    /// The event is null until someone subscribes and again after the last listener leaves, so `?.`
    /// turns a raise without listeners into a no-op. It reads the event once, and the listener list
    /// it then walks can't change: a listener removed during a raise is still called in that raise.
    /// </summary>
    public void OnEventMainGearEquip(Guid guidHeroGearId) => EventMainGearEquip?.Invoke(guidHeroGearId);
    public event Delegate<Guid>? EventMainGearUnequip;
    public void OnEventMainGearUnequip(Guid guidHeroGearId) => EventMainGearUnequip?.Invoke(guidHeroGearId);
    public event Delegate<bool, Guid>? EventMainGearEnchant;
    /// <summary>
    /// Failure travels through this event too: (false, id) reaches the same listeners as (true,
    /// id), so a handler has to test the flag before it shows a gain.
    /// </summary>
    public void OnEventMainGearEnchant(bool bSuccess, Guid guidHeroGearId) => EventMainGearEnchant?.Invoke(bSuccess, guidHeroGearId);
    public event Delegate<Guid, Guid>? EventMainGearTransit;
    /// <summary>
    /// Target first, material second. Both are Guids, so a swapped call or a swapped handler still
    /// compiles and shows the wrong piece.
    /// </summary>
    public void OnEventMainGearTransit(Guid guidTargetHeroGearId, Guid guidMaterialHeroGearId) =>
        EventMainGearTransit?.Invoke(guidTargetHeroGearId, guidMaterialHeroGearId);
    public event Delegate<Guid>? EventMainGearRefine;
    public void OnEventMainGearRefine(Guid guidHeroGearId) => EventMainGearRefine?.Invoke(guidHeroGearId);
    public event Delegate<Guid>? EventMainGearRefinementApply;
    public void OnEventMainGearRefinementApply(Guid guidHeroGearId) => EventMainGearRefinementApply?.Invoke(guidHeroGearId);
    public event Delegate<Guid>? EventMainGearSelected;
    public void OnEventMainGearSelected(Guid guidHeroGearId) => EventMainGearSelected?.Invoke(guidHeroGearId);
    public event Delegate? EventMainGearEnchantLevelSetActivate;
    /// <summary>
    /// No argument says which level set is meant. Listeners have to read it from the game's state,
    /// so that state must be up to date before this is called.
    /// </summary>
    public void OnEventMainGearEnchantLevelSetActivate() => EventMainGearEnchantLevelSetActivate?.Invoke();

    // Sub gear, soulstones and runes

    public event Delegate<int>? EventSubGearEquip;
    /// <summary>
    /// Sub gear is named by an int, main gear by a Guid. The compiler therefore keeps the two kinds
    /// of handler apart, but it can't tell a sub gear id from any other int, such as a skill id.
    /// </summary>
    public void OnEventSubGearEquip(int nSubGearId) => EventSubGearEquip?.Invoke(nSubGearId);
    public event Delegate<int>? EventSubGearUnequip;
    public void OnEventSubGearUnequip(int nSubGearId) => EventSubGearUnequip?.Invoke(nSubGearId);
    public event Delegate<int>? EventSoulstoneSocketMount;
    /// <summary>
    /// Only the sub gear is named, not the socket. A listener can't tell which socket was filled
    /// and has to redraw the sockets of that piece; the unmount event and both rune events have the
    /// same limit.
    /// </summary>
    public void OnEventSoulstoneSocketMount(int nSubGearId) => EventSoulstoneSocketMount?.Invoke(nSubGearId);
    public event Delegate<int>? EventSoulstoneSocketUnmount;
    public void OnEventSoulstoneSocketUnmount(int nSubGearId) => EventSoulstoneSocketUnmount?.Invoke(nSubGearId);
    public event Delegate<int>? EventRuneSocketMount;
    public void OnEventRuneSocketMount(int nSubGearId) => EventRuneSocketMount?.Invoke(nSubGearId);
    public event Delegate<int>? EventRuneSocketUnmount;
    public void OnEventRuneSocketUnmount(int nSubGearId) => EventRuneSocketUnmount?.Invoke(nSubGearId);
    public event Delegate<int>? EventSubGearLevelUp;
    public void OnEventSubGearLevelUp(int nSubGearId) => EventSubGearLevelUp?.Invoke(nSubGearId);
    public event Delegate<int>? EventSubGearLevelUpTotally;
    /// <summary>
    /// Separate from EventSubGearLevelUp: raising one doesn't raise the other, so a view that shows
    /// the level needs both subscriptions.
    /// </summary>
    public void OnEventSubGearLevelUpTotally(int nSubGearId) => EventSubGearLevelUpTotally?.Invoke(nSubGearId);
    public event Delegate<int>? EventSubGearGradeUp;
    public void OnEventSubGearGradeUp(int nSubGearId) => EventSubGearGradeUp?.Invoke(nSubGearId);
    public event Delegate<int>? EventSubGearQualityUp;
    public void OnEventSubGearQualityUp(int nSubGearId) => EventSubGearQualityUp?.Invoke(nSubGearId);
    public event Delegate<int, int>? EventMountedSoulstoneCompose;
    /// <summary>
    /// Here the socket is named as well, after the sub gear: (3, 1) means socket index 1 of sub
    /// gear 3. Both are ints, so the order is the only thing that tells them apart.
    /// </summary>
    public void OnEventMountedSoulstoneCompose(int nSubGearId, int nSocketIndex) =>
        EventMountedSoulstoneCompose?.Invoke(nSubGearId, nSocketIndex);
    public event Delegate<int>? EventSubGearSelected;
    public void OnEventSubGearSelected(int nSubGearId) => EventSubGearSelected?.Invoke(nSubGearId);
    public event Delegate? EventSubGearSoulstoneLevelSetActivate;
    public void OnEventSubGearSoulstoneLevelSetActivate() => EventSubGearSoulstoneLevelSetActivate?.Invoke();

    // Mail

    public event Delegate<Guid>? EventMailReceive;
    public void OnEventMailReceive(Guid guidMail) => EventMailReceive?.Invoke(guidMail);
    public event Delegate<Guid[]>? EventMailReceiveAll;
    /// <summary>
    /// Listeners all get the same array, not copies. One that sorts or overwrites it changes what
    /// the next listener sees.
    /// </summary>
    public void OnEventMailReceiveAll(Guid[] guidMails) => EventMailReceiveAll?.Invoke(guidMails);
    public event Delegate<Guid>? EventMailDelete;
    public void OnEventMailDelete(Guid guidMail) => EventMailDelete?.Invoke(guidMail);
    public event Delegate? EventMailDeleteAll;
    /// <summary>
    /// Unlike EventMailReceiveAll, this names no mails. A listener can't remove rows one by one and
    /// has to rebuild its list from the mails that are left.
    /// </summary>
    public void OnEventMailDeleteAll() => EventMailDeleteAll?.Invoke();
    public event Delegate<Guid>? EventNewMail;
    public void OnEventNewMail(Guid guidMail) => EventNewMail?.Invoke(guidMail);
    public event Delegate<Guid>? EventMailSelected;
    public void OnEventMailSelected(Guid guidMail) => EventMailSelected?.Invoke(guidMail);

    // Growth and skills

    public event Delegate? EventLakAcquisition;
    public void OnEventLakAcquisition() => EventLakAcquisition?.Invoke();
    public event Delegate<long, bool>? EventExpAcquisition;
    /// <summary>
    /// The amount comes first and the level-up flag second, the reverse of EventExpPotionUse and
    /// the rest reward events. A handler written for those doesn't fit here.
    /// </summary>
    public void OnEventExpAcquisition(long lExpAcq, bool bLevelUp) => EventExpAcquisition?.Invoke(lExpAcq, bLevelUp);
    public event Delegate<long>? EventExpAcuisitionText;
    /// <summary>
    /// Carries the amount alone and is independent of EventExpAcquisition. Code that wants
    /// listeners of both to react has to raise both.
    /// </summary>
    public void OnEventExpAcuisitionText(long lExpAcq) => EventExpAcuisitionText?.Invoke(lExpAcq);
    public event Delegate<int>? EventSkillLevelUp;
    public void OnEventSkillLevelUp(int nSkillId) => EventSkillLevelUp?.Invoke(nSkillId);
    public event Delegate<int>? EventSkillLevelUpTotally;
    public void OnEventSkillLevelUpTotally(int nSkillId) => EventSkillLevelUpTotally?.Invoke(nSkillId);
    public event Delegate<int>? EventSkillSelected;
    public void OnEventSkillSelected(int nSkillId) => EventSkillSelected?.Invoke(nSkillId);

    // Shop and inventory

    /// <summary>
    /// Anything the hero owns has changed: inventory slots, gold, gems or points. This may be raised many times a frame, so redraw later,
    /// as pages do.
    /// </summary>
    public event Delegate? EventBagChanged;
    /// <summary>
    /// Because no argument says what changed, a listener has to compare or reread everything it
    /// shows. Marking itself as outdated here and redrawing once keeps many raises in a frame
    /// cheap.
    /// </summary>
    public void OnEventBagChanged() => EventBagChanged?.Invoke();
    public event Delegate? EventInventorySlotExtend;
    public void OnEventInventorySlotExtend() => EventInventorySlotExtend?.Invoke();
    public event Delegate<CsHeroObject>? EventGearShare;
    public void OnEventGearShare(CsHeroObject csHeroObject) => EventGearShare?.Invoke(csHeroObject);

    // Item use

    public event Delegate<int>? EventHpPotionUse;
    public void OnEventHpPotionUse(int nRecoveryHp) => EventHpPotionUse?.Invoke(nRecoveryHp);
    public event Delegate<int>? EventReturnScrollUseFinished;
    public void OnEventReturnScrollUseFinished(int nContinentId) => EventReturnScrollUseFinished?.Invoke(nContinentId);
    public event Delegate<bool>? EventPickBoxUse;
    /// <summary>
    /// Listeners learn the flag only, not which box was used or what came out of it.
    /// </summary>
    public void OnEventPickBoxUse(bool bFull) => EventPickBoxUse?.Invoke(bFull);
    public event Delegate<bool>? EventMainGearBoxUse;
    public void OnEventMainGearBoxUse(bool bFull) => EventMainGearBoxUse?.Invoke(bFull);
    public event Delegate<bool, long>? EventExpPotionUse;
    public void OnEventExpPotionUse(bool bLevelUp, long lAcquiredExp) => EventExpPotionUse?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate? EventExpScrollUse;
    public void OnEventExpScrollUse() => EventExpScrollUse?.Invoke();
    public event Delegate? EventBountyHunterQuestScrollUse;
    public void OnEventBountyHunterQuestScrollUse() => EventBountyHunterQuestScrollUse?.Invoke();
    public event Delegate? EventFishingBaitUse;
    public void OnEventFishingBaitUse() => EventFishingBaitUse?.Invoke();
    public event Delegate? EventDistortionScrollUse;
    public void OnEventDistortionScrollUse() => EventDistortionScrollUse?.Invoke();
    public event Delegate? EventDistortionCanceled;
    public void OnEventDistortionCanceled() => EventDistortionCanceled?.Invoke();
    public event Delegate? EventGoldItemUse;
    public void OnEventGoldItemUse() => EventGoldItemUse?.Invoke();
    public event Delegate? EventExploitPointItemUse;
    public void OnEventExploitPointItemUse() => EventExploitPointItemUse?.Invoke();
    public event Delegate? EventWingItemUse;
    public void OnEventWingItemUse() => EventWingItemUse?.Invoke();
    public event Delegate<int>? EventSpiritStoneItemUse;
    /// <summary>
    /// By its name the number is a change, not a new total. A handler that adds it up counts it
    /// twice if it is subscribed twice.
    /// </summary>
    public void OnEventSpiritStoneItemUse(int nDifference) => EventSpiritStoneItemUse?.Invoke(nDifference);

    // Rest rewards, revival and loot

    public event Delegate<bool, long>? EventRestRewardReceiveFree;
    /// <summary>
    /// The free, gold and dia events share one signature, so a single handler can serve the three.
    /// It then can't tell which of them was raised; a view that cares needs separate handlers.
    /// </summary>
    public void OnEventRestRewardReceiveFree(bool bLevelUp, long lAcquiredExp) =>
        EventRestRewardReceiveFree?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate<bool, long>? EventRestRewardReceiveGold;
    public void OnEventRestRewardReceiveGold(bool bLevelUp, long lAcquiredExp) =>
        EventRestRewardReceiveGold?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate<bool, long>? EventRestRewardReceiveDia;
    public void OnEventRestRewardReceiveDia(bool bLevelUp, long lAcquiredExp) => EventRestRewardReceiveDia?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate? EventImmediateRevive;
    public void OnEventImmediateRevive() => EventImmediateRevive?.Invoke();
    public event Delegate<int>? EventContinentSaftyRevive;
    public void OnEventContinentSaftyRevive(int nContitnentId) => EventContinentSaftyRevive?.Invoke(nContitnentId);
    public event Delegate? EventReturnScrollUseStart;
    /// <summary>
    /// Start, EventReturnScrollUseFinished and EventReturnScrollUseCancel are independent events.
    /// Nothing here enforces their order or pairs them up, so whoever raises them has to keep the
    /// sequence right.
    /// </summary>
    public void OnEventReturnScrollUseStart() => EventReturnScrollUseStart?.Invoke();
    public event Delegate<List<CsDropObject>, List<CsDropObject>>? EventDropObjectLooted;
    /// <summary>
    /// Looted objects come first, the ones left behind second. Both lists have the same type, so a
    /// swap compiles unnoticed. The event is raised even if one or both lists are empty, and
    /// listeners share the two list objects.
    /// </summary>
    public void OnEventDropObjectLooted(List<CsDropObject> listLooted, List<CsDropObject> listNotLooted) =>
        EventDropObjectLooted?.Invoke(listLooted, listNotLooted);
}
