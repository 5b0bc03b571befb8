namespace Mrvn;

// Events that are raised although nothing listens, or listened to although nothing raises them. They are ready for anyone who needs them.
public partial class CsGameEventUIToUI
{
    // The views listen to EventBagChanged, which is raised with each of these.

    public event Delegate? EventNationCall;
    public void OnEventNationCall() => EventNationCall?.Invoke();
    public event Delegate? EventMainGearDisassemble;
    public void OnEventMainGearDisassemble() => EventMainGearDisassemble?.Invoke();
    public event Delegate? EventSimpleShopBuy;
    public void OnEventSimpleShopBuy() => EventSimpleShopBuy?.Invoke();
    public event Delegate? EventSimpleShopSell;
    public void OnEventSimpleShopSell() => EventSimpleShopSell?.Invoke();
    public event Delegate? EventItemCompose;
    public void OnEventItemCompose() => EventItemCompose?.Invoke();
    public event Delegate? EventItemComposeTotally;
    public void OnEventItemComposeTotally() => EventItemComposeTotally?.Invoke();
    public event Delegate? EventOwnDiaItemUse;
    public void OnEventOwnDiaItemUse() => EventOwnDiaItemUse?.Invoke();
    public event Delegate? EventHonorPointItemUse;
    public void OnEventHonorPointItemUse() => EventHonorPointItemUse?.Invoke();

    // Not needed: the tutorial itself knows that it was shown.

    public event Delegate? EventTodayMissionTutorialStart;
    public void OnEventTodayMissionTutorialStart() => EventTodayMissionTutorialStart?.Invoke();

    // Not needed: pages read the current selection from CsUIData and the rest from the hero, and a row that is held down feeds its own
    // page.

    public event Delegate? EventAcceptableSubQuestEmpty;
    public void OnEventAcceptableSubQuestEmpty() => EventAcceptableSubQuestEmpty?.Invoke();
    public event Delegate<int>? EventSelectDungeonCartegory;
    public void OnEventSelectDungeonCartegory(int nDungeonIndex) => EventSelectDungeonCartegory?.Invoke(nDungeonIndex);
    public event Delegate? EventServerMaxLevelUpdated;
    public void OnEventServerMaxLevelUpdated() => EventServerMaxLevelUpdated?.Invoke();
    public event DelegateR<Guid>? EventGetSelectedCreature;
    public Guid OnEventGetSelectedCreature() =>
        EventGetSelectedCreature?.Invoke() ?? CsUIData.Instance.ChosenCreature?.InstanceId ?? default;
    public event Delegate<int>? EventPointerDownCreatureFood;
    public void OnEventPointerDownCreatureFood(int nItemId) => EventPointerDownCreatureFood?.Invoke(nItemId);
    public event Delegate? EventPointerUpCreatureFood;
    public void OnEventPointerUpCreatureFood() => EventPointerUpCreatureFood?.Invoke();
    public event Delegate? EventPointerExitCreatureFood;
    public void OnEventPointerExitCreatureFood() => EventPointerExitCreatureFood?.Invoke();
    public event Delegate<int>? EventPointerDownCreatureSkill;
    public void OnEventPointerDownCreatureSkill(int nSlotId) => EventPointerDownCreatureSkill?.Invoke(nSlotId);
    public event Delegate? EventPointerUpCreatureSkill;
    public void OnEventPointerUpCreatureSkill() => EventPointerUpCreatureSkill?.Invoke();
    public event Delegate? EventPointerExitCreatureSkill;
    public void OnEventPointerExitCreatureSkill() => EventPointerExitCreatureSkill?.Invoke();

    // The managers in charge raise events of the same names, and the world reports a cancelled return scroll.

    public event Delegate<string>? EventContinentExitForStoryDungeonEnter;
    public void OnEventContinentExitForStoryDungeonEnter(string strSceneName) =>
        EventContinentExitForStoryDungeonEnter?.Invoke(strSceneName);
    public event Delegate<int>? EventStoryDungeonAbandon;
    public void OnEventStoryDungeonAbandon(int nContinentId) => EventStoryDungeonAbandon?.Invoke(nContinentId);
    public event Delegate<int>? EventStoryDungeonExit;
    public void OnEventStoryDungeonExit(int nContinentId) => EventStoryDungeonExit?.Invoke(nContinentId);
    public event Delegate<bool, long>? EventOrdealQuestSlotComplete;
    public void OnEventOrdealQuestSlotComplete(bool bLevelUp, long lAcquiredExp) =>
        EventOrdealQuestSlotComplete?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate<bool, long>? EventOrdealQuestComplete;
    public void OnEventOrdealQuestComplete(bool bLevelUp, long lAcquiredExp) => EventOrdealQuestComplete?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate? EventOrdealQuestAccepted;
    public void OnEventOrdealQuestAccepted() => EventOrdealQuestAccepted?.Invoke();
    public event Delegate? EventOrdealQuestSlotProgressCountsUpdated;
    public void OnEventOrdealQuestSlotProgressCountsUpdated() => EventOrdealQuestSlotProgressCountsUpdated?.Invoke();
    public event Delegate? EventReturnScrollUseCancel;
    public void OnEventReturnScrollUseCancel() => EventReturnScrollUseCancel?.Invoke();

    // Listened to, but never raised: settings reach the world directly, quests are started and discussed through their kinds, and the
    // blessing page opens after a conversation.

    public event Delegate<EnPlayerPrefsKey, int>? EventPlayerPrefsKeySet;
    public void OnEventPlayerPrefsKeySet(EnPlayerPrefsKey enPlayerPrefsKey, int nValue) =>
        EventPlayerPrefsKeySet?.Invoke(enPlayerPrefsKey, nValue);
    public event Delegate<EnQuestCategoryType, int>? EventStartQuestAutoPlay;
    public void OnEventStartQuestAutoPlay(EnQuestCategoryType enQuestCartegoryType, int nQuestIndex) =>
        EventStartQuestAutoPlay?.Invoke(enQuestCartegoryType, nQuestIndex);
    public event Delegate? EventMainQuestNpcDialog;
    public void OnEventMainQuestNpcDialog() => EventMainQuestNpcDialog?.Invoke();
    public event Delegate<CsBiographyQuest>? EventBiographyNpcDialog;
    public void OnEventBiographyNpcDialog(CsBiographyQuest csBiographyQuest) => EventBiographyNpcDialog?.Invoke(csBiographyQuest);
    public event Delegate? EventOpenPopupGuildBlessing;
    public void OnEventOpenPopupGuildBlessing() => EventOpenPopupGuildBlessing?.Invoke();
}
