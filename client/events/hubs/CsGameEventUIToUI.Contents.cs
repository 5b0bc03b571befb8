/*
 * Relays in-game happenings to whatever has subscribed, so the code that raises a signal needs no
 * reference to the code that reacts to it. C# lets only the declaring class invoke an event, so
 * outside code calls the matching OnEvent method, which passes its arguments on unchanged.
 * Subscribers run one after another on the caller's thread, in the order they were attached,
 * before the method returns. The state kept here is the subscriber lists. A raise without
 * subscribers does nothing and is not remembered, so a listener must attach before the call it
 * wants to hear.
 */
namespace Mrvn;

public partial class CsGameEventUIToUI
{
    // Stealing from a groggy monster

    public event Delegate? EventGroggyMonsterItemStealStart;
    /// <summary>
    /// The event field is null while nobody is subscribed, and the null-conditional call turns that
    /// case into a no-op. The delegate is read once, so a handler that unsubscribes while it is
    /// being called affects the next raise, not the one in progress.
    /// </summary>
    public void OnEventGroggyMonsterItemStealStart() => EventGroggyMonsterItemStealStart?.Invoke();
    public event Delegate? EventGroggyMonsterItemStealCancel;
    /// <summary>
    /// An exception thrown by one handler leaves this method at once: handlers later in the list
    /// are skipped and the caller receives the exception. The other OnEvent methods here behave the
    /// same way.
    /// </summary>
    public void OnEventGroggyMonsterItemStealCancel() => EventGroggyMonsterItemStealCancel?.Invoke();
    public event Delegate<CsItem, bool, int>? EventGroggyMonsterItemStealFinished;
    /// <summary>
    /// csItem is declared non-nullable and forwarded without a run-time check, so supplying a real
    /// item is up to the caller. bOwned and nCount are not compared with it or with each other.
    /// </summary>
    public void OnEventGroggyMonsterItemStealFinished(CsItem csItem, bool bOwned, int nCount) =>
        EventGroggyMonsterItemStealFinished?.Invoke(csItem, bOwned, nCount);

    // Event rewards and shops

    public event Delegate? EventNpcShopProductBuy;
    public void OnEventNpcShopProductBuy() => EventNpcShopProductBuy?.Invoke();
    public event Delegate? EventOpen7DayEventMissionRewardReceive;
    /// <summary>
    /// A signal without arguments says only that something happened. A handler that needs the new
    /// state reads it elsewhere, so the caller should update that state before raising.
    /// </summary>
    public void OnEventOpen7DayEventMissionRewardReceive() => EventOpen7DayEventMissionRewardReceive?.Invoke();
    public event Delegate? EventOpen7DayEventProductBuy;
    public void OnEventOpen7DayEventProductBuy() => EventOpen7DayEventProductBuy?.Invoke();
    public event Delegate? EventOpen7DayEventRewardReceive;
    public void OnEventOpen7DayEventRewardReceive() => EventOpen7DayEventRewardReceive?.Invoke();
    public event Delegate? EventOpen7DayEventProgressCountUpdated;
    /// <summary>
    /// Raised on its own: the product and reward methods above do not call it. A caller whose
    /// action also changes the progress count has to raise both signals if progress views are to
    /// react.
    /// </summary>
    public void OnEventOpen7DayEventProgressCountUpdated() => EventOpen7DayEventProgressCountUpdated?.Invoke();

    // Retrieval and task consignment

    public event Delegate<bool, long>? EventRetrieveGold;
    /// <summary>
    /// The level-up flag comes from the caller and is not worked out from the amount. A call with
    /// false and 500 reaches handlers as 500 experience without a level-up, and an amount of 0 is
    /// still delivered.
    /// </summary>
    public void OnEventRetrieveGold(bool bLevelUp, long lExpAcq) => EventRetrieveGold?.Invoke(bLevelUp, lExpAcq);
    public event Delegate<bool, long>? EventRetrieveGoldAll;
    /// <summary>
    /// Does not pass through OnEventRetrieveGold, so a handler attached only to EventRetrieveGold
    /// hears nothing of a retrieve-all.
    /// </summary>
    public void OnEventRetrieveGoldAll(bool bLevelUp, long lExpAcq) => EventRetrieveGoldAll?.Invoke(bLevelUp, lExpAcq);
    public event Delegate<bool, long>? EventRetrieveDia;
    public void OnEventRetrieveDia(bool bLevelUp, long lExpAcq) => EventRetrieveDia?.Invoke(bLevelUp, lExpAcq);
    public event Delegate<bool, long>? EventRetrieveDiaAll;
    /// <summary>
    /// Gold, dia and their retrieve-all forms are four separate events. A view that must refresh
    /// after any of them needs four subscriptions, though one handler fits because the signatures
    /// match.
    /// </summary>
    public void OnEventRetrieveDiaAll(bool bLevelUp, long lExpAcq) => EventRetrieveDiaAll?.Invoke(bLevelUp, lExpAcq);
    /// <summary>Nothing listens to this: what is done today can only be missed tomorrow.</summary>
    public event Delegate? EventRetrievalProgressCountUpdated;
    public void OnEventRetrievalProgressCountUpdated() => EventRetrievalProgressCountUpdated?.Invoke();
    public event Delegate? EventTaskConsignmentStart;
    public void OnEventTaskConsignmentStart() => EventTaskConsignmentStart?.Invoke();
    public event Delegate<bool, long>? EventTaskConsignmentComplete;
    public void OnEventTaskConsignmentComplete(bool bLevelUp, long lExpAcq) => EventTaskConsignmentComplete?.Invoke(bLevelUp, lExpAcq);
    public event Delegate<bool, long>? EventTaskConsignmentImmediatelyComplete;
    /// <summary>
    /// Finishing immediately does not also raise EventTaskConsignmentComplete. Code that treats
    /// both endings alike can attach the same handler to both events.
    /// </summary>
    public void OnEventTaskConsignmentImmediatelyComplete(bool bLevelUp, long lExpAcq) =>
        EventTaskConsignmentImmediatelyComplete?.Invoke(bLevelUp, lExpAcq);

    // Seasonal gifts, warehouse and dia shop

    public event Delegate? EventLimitationGiftRewardReceive;
    public void OnEventLimitationGiftRewardReceive() => EventLimitationGiftRewardReceive?.Invoke();
    public event Delegate? EventWeekendRewardSelect;
    public void OnEventWeekendRewardSelect() => EventWeekendRewardSelect?.Invoke();
    public event Delegate? EventWeekendRewardReceive;
    public void OnEventWeekendRewardReceive() => EventWeekendRewardReceive?.Invoke();
    public event Delegate? EventWarehouseDeposit;
    public void OnEventWarehouseDeposit() => EventWarehouseDeposit?.Invoke();
    public event Delegate? EventWarehouseWithdraw;
    /// <summary>
    /// Deposit, withdrawal and slot extension share the same empty signature, so one handler
    /// attached to all three cannot tell which of them happened. Use separate handlers where the
    /// difference matters.
    /// </summary>
    public void OnEventWarehouseWithdraw() => EventWarehouseWithdraw?.Invoke();
    public event Delegate? EventWarehouseSlotExtend;
    public void OnEventWarehouseSlotExtend() => EventWarehouseSlotExtend?.Invoke();
    public event Delegate? EventDiaShopProductBuy;
    public void OnEventDiaShopProductBuy() => EventDiaShopProductBuy?.Invoke();

    // Halidoms, ordeals and biographies

    public event Delegate<bool>? EventOpenPopupHalidomCollection;
    /// <summary>
    /// The flag is a snapshot taken by the caller at the moment of the raise. If a reward is
    /// claimed later, handlers are not told through this event unless it is raised again.
    /// </summary>
    public void OnEventOpenPopupHalidomCollection(bool bRewardReceivable) => EventOpenPopupHalidomCollection?.Invoke(bRewardReceivable);
    public event Delegate? EventFearAltarHalidomElementalRewardReceive;
    public void OnEventFearAltarHalidomElementalRewardReceive() => EventFearAltarHalidomElementalRewardReceive?.Invoke();
    public event Delegate? EventFearAltarHalidomCollectionRewardReceive;
    public void OnEventFearAltarHalidomCollectionRewardReceive() => EventFearAltarHalidomCollectionRewardReceive?.Invoke();
    public event Delegate<int>? EventFearAltarHalidomAcquisition;
    public void OnEventFearAltarHalidomAcquisition(int nHalidomId) => EventFearAltarHalidomAcquisition?.Invoke(nHalidomId);
    public event Delegate? EventOpenPopupOrdealQuest;
    public void OnEventOpenPopupOrdealQuest() => EventOpenPopupOrdealQuest?.Invoke();
    public event Delegate<CsOrdealQuestMission>? EventStartOrdealQuestMission;
    public void OnEventStartOrdealQuestMission(CsOrdealQuestMission csOrdealQuestMission) =>
        EventStartOrdealQuestMission?.Invoke(csOrdealQuestMission);
    public event Delegate? EventClosePanelBiography;
    public void OnEventClosePanelBiography() => EventClosePanelBiography?.Invoke();
    public event Delegate<int>? EventOpenPanelBiographyComplete;
    /// <summary>
    /// Handlers learn which biography is meant only from this id. OnEventClosePanelBiography
    /// carries none, so a listener that needs the id when closing has to remember it itself.
    /// </summary>
    public void OnEventOpenPanelBiographyComplete(int nBiographyId) => EventOpenPanelBiographyComplete?.Invoke(nBiographyId);
    public event Delegate<int>? EventSelectToggleBiography;
    public void OnEventSelectToggleBiography(int nBiographyId) => EventSelectToggleBiography?.Invoke(nBiographyId);

    // Portals, duplicate logins, friends, dialogs and presents

    public event Delegate? EventPortalEnter;
    public void OnEventPortalEnter() => EventPortalEnter?.Invoke();
    public event Delegate? EventAccountLoginDuplicated;
    public void OnEventAccountLoginDuplicated() => EventAccountLoginDuplicated?.Invoke();
    public event Delegate<bool>? EventFriendAdd;
    /// <summary>
    /// Both values of bAdd go through this one event, and false is not filtered out. Handlers must
    /// branch on the flag instead of taking every raise as an added friend.
    /// </summary>
    public void OnEventFriendAdd(bool bAdd) => EventFriendAdd?.Invoke(bAdd);
    public event Delegate? EventSelectFriendDelete;
    public void OnEventSelectFriendDelete() => EventSelectFriendDelete?.Invoke();
    public event Delegate? EventSleepModeReset;
    public void OnEventSleepModeReset() => EventSleepModeReset?.Invoke();
    public event Delegate? EventContinueNextQuest;
    public void OnEventContinueNextQuest() => EventContinueNextQuest?.Invoke();
    public event Delegate? EventOnClickPanelDialogAccept;
    public void OnEventOnClickPanelDialogAccept() => EventOnClickPanelDialogAccept?.Invoke();
    public event Delegate? EventOnClickPanelDialogCancel;
    public void OnEventOnClickPanelDialogCancel() => EventOnClickPanelDialogCancel?.Invoke();
    public event Delegate<Guid>? EventOpenPopupPresent;
    /// <summary>
    /// Guid is a struct, so the argument cannot be null, and it is forwarded without a test that it
    /// belongs to a known hero.
    /// </summary>
    public void OnEventOpenPopupPresent(Guid guidHeroId) => EventOpenPopupPresent?.Invoke(guidHeroId);
    public event Delegate? EventCheckPresentButtonDisplay;
    public void OnEventCheckPresentButtonDisplay() => EventCheckPresentButtonDisplay?.Invoke();

    // Creatures

    /// <summary>Never raised: a new creature is announced by EventGetHeroCreature.</summary>
    public event Delegate<Guid>? OpenPopupGetCreature { add { } remove { } }
    public event Delegate<Guid>? EventSelectCreatureToggle;
    /// <summary>
    /// Unlike OpenPopupGetCreature, whose empty accessors discard subscribers, this event stores
    /// them, so handlers attached to it do get called.
    /// </summary>
    public void OnEventSelectCreatureToggle(Guid guidCreatureInstanceId) => EventSelectCreatureToggle?.Invoke(guidCreatureInstanceId);
    public event Delegate? EventCreatureSubMenuChanged;
    public void OnEventCreatureSubMenuChanged() => EventCreatureSubMenuChanged?.Invoke();

    // Potions, chat lines and pages opened from elsewhere

    public event Delegate? EventHeroAttrPotionUse;
    public void OnEventHeroAttrPotionUse() => EventHeroAttrPotionUse?.Invoke();
    public event Delegate? EventHeroAttrPotionUseAll;
    public void OnEventHeroAttrPotionUseAll() => EventHeroAttrPotionUseAll?.Invoke();
    /// <summary>A message from an absent NPC, with a picture.</summary>
    public event Delegate<string, string>? EventNpcGuide;
    /// <summary>
    /// Both parameters are strings, so the compiler cannot catch a swap. The text goes first and
    /// the image name second, in the caller and in the handler.
    /// </summary>
    public void OnEventNpcGuide(string strText, string strImageName) => EventNpcGuide?.Invoke(strText, strImageName);
    public event Delegate<CsNpcTalk>? EventNpcTalk;
    public void OnEventNpcTalk(CsNpcTalk csNpcTalk) => EventNpcTalk?.Invoke(csNpcTalk);
    public event Delegate<CsQuestTalk>? EventQuestTalk;
    public void OnEventQuestTalk(CsQuestTalk csQuestTalk) => EventQuestTalk?.Invoke(csQuestTalk);
    public event Delegate<int>? EventInventoryLongClick;
    /// <summary>
    /// The index is passed on without a range check, so a handler that uses it to reach into a
    /// collection has to check the bounds itself.
    /// </summary>
    public void OnEventInventoryLongClick(int nIndex) => EventInventoryLongClick?.Invoke(nIndex);
    public event Delegate<CsSystemMessage>? EventSystemMessage;
    public void OnEventSystemMessage(CsSystemMessage csSystemMessage) => EventSystemMessage?.Invoke(csSystemMessage);
    public event Delegate? EventOpenPopupHeroPotionAttr;
    public void OnEventOpenPopupHeroPotionAttr() => EventOpenPopupHeroPotionAttr?.Invoke();
    public event Delegate? EventOpenPopupCostumeEffect;
    public void OnEventOpenPopupCostumeEffect() => EventOpenPopupCostumeEffect?.Invoke();
    public event Delegate? EventOpenPopupCostumeEnchant;
    public void OnEventOpenPopupCostumeEnchant() => EventOpenPopupCostumeEnchant?.Invoke();
    public event Delegate<string>? EventScheduleNotice;
    public void OnEventScheduleNotice(string strMessage) => EventScheduleNotice?.Invoke(strMessage);
    public event Delegate? EventHeroSkillReset;
    public void OnEventHeroSkillReset() => EventHeroSkillReset?.Invoke();
    public event Delegate<string>? EventOpenWebView;
    public void OnEventOpenWebView(string strUrl) => EventOpenWebView?.Invoke(strUrl);
    public event Delegate<EnBattleMode>? EventChangeAutoBattleMode;
    /// <summary>
    /// Announces a mode but stores nothing. A view that subscribes after the raise has to get the
    /// current mode from somewhere else.
    /// </summary>
    public void OnEventChangeAutoBattleMode(EnBattleMode enBattleMode) => EventChangeAutoBattleMode?.Invoke(enBattleMode);
}
