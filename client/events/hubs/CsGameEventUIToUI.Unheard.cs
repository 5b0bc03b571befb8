namespace Mrvn;

// What is told though nobody hears it now, or is heard though nobody tells it. Whoever comes to need one of them finds it ready.
public partial class CsGameEventUIToUI
{
    // The views hear EventBagChanged, which comes with each of these.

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

    // Whoever is asked knows itself what follows: the talk what it is accepted for, the lesson that it was shown.

    public event Delegate? EventOnClickPanelDialogAccept;
    public void OnEventOnClickPanelDialogAccept() => EventOnClickPanelDialogAccept?.Invoke();
    public event Delegate? EventTodayMissionTutorialStart;
    public void OnEventTodayMissionTutorialStart() => EventTodayMissionTutorialStart?.Invoke();

    // Pages read from CsUIData what is chosen, and from the hero what there is. A row that is held down feeds its own page.

    public event Delegate? EventAcceptableSubQuestEmpty;
    public void OnEventAcceptableSubQuestEmpty() => EventAcceptableSubQuestEmpty?.Invoke();
    public event Delegate<int>? EventSelectDungeonCartegory;
    public void OnEventSelectDungeonCartegory(int nDungeonIndex) => EventSelectDungeonCartegory?.Invoke(nDungeonIndex);
    public event Delegate? EventServerMaxLevelUpdated;
    public void OnEventServerMaxLevelUpdated() => EventServerMaxLevelUpdated?.Invoke();
    public event DelegateR<Guid>? EventGetSelectedCreature;
    public Guid OnEventGetSelectedCreature() => EventGetSelectedCreature?.Invoke() ?? CsUIData.Instance.ChosenCreature?.InstanceId ?? default;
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

    // Their managers tell the same under the same names, and the world tells of a scroll that was broken off.

    public event Delegate<string>? EventContinentExitForStoryDungeonEnter;
    public void OnEventContinentExitForStoryDungeonEnter(string strSceneName) => EventContinentExitForStoryDungeonEnter?.Invoke(strSceneName);
    public event Delegate<int>? EventStoryDungeonAbandon;
    public void OnEventStoryDungeonAbandon(int nContinentId) => EventStoryDungeonAbandon?.Invoke(nContinentId);
    public event Delegate<int>? EventStoryDungeonExit;
    public void OnEventStoryDungeonExit(int nContinentId) => EventStoryDungeonExit?.Invoke(nContinentId);
    public event Delegate<bool, long>? EventOrdealQuestSlotComplete;
    public void OnEventOrdealQuestSlotComplete(bool bLevelUp, long lAcquiredExp) => EventOrdealQuestSlotComplete?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate<bool, long>? EventOrdealQuestComplete;
    public void OnEventOrdealQuestComplete(bool bLevelUp, long lAcquiredExp) => EventOrdealQuestComplete?.Invoke(bLevelUp, lAcquiredExp);
    public event Delegate? EventOrdealQuestAccepted;
    public void OnEventOrdealQuestAccepted() => EventOrdealQuestAccepted?.Invoke();
    public event Delegate? EventOrdealQuestSlotProgressCountsUpdated;
    public void OnEventOrdealQuestSlotProgressCountsUpdated() => EventOrdealQuestSlotProgressCountsUpdated?.Invoke();
    public event Delegate? EventReturnScrollUseCancel;
    public void OnEventReturnScrollUseCancel() => EventReturnScrollUseCancel?.Invoke();

    // Heard, but nobody has to ask this way: settings reach the world, quests start and talk at their kinds, and the blessing opens after a talk.

    public event Delegate<EnPlayerPrefsKey, int>? EventPlayerPrefsKeySet;
    public void OnEventPlayerPrefsKeySet(EnPlayerPrefsKey enPlayerPrefsKey, int nValue) => EventPlayerPrefsKeySet?.Invoke(enPlayerPrefsKey, nValue);
    public event Delegate<EnQuestCategoryType, int>? EventStartQuestAutoPlay;
    public void OnEventStartQuestAutoPlay(EnQuestCategoryType enQuestCartegoryType, int nQuestIndex) => EventStartQuestAutoPlay?.Invoke(enQuestCartegoryType, nQuestIndex);
    public event Delegate? EventMainQuestNpcDialog;
    public void OnEventMainQuestNpcDialog() => EventMainQuestNpcDialog?.Invoke();
    public event Delegate<CsBiographyQuest>? EventBiographyNpcDialog;
    public void OnEventBiographyNpcDialog(CsBiographyQuest csBiographyQuest) => EventBiographyNpcDialog?.Invoke(csBiographyQuest);
    public event Delegate? EventOpenPopupGuildBlessing;
    public void OnEventOpenPopupGuildBlessing() => EventOpenPopupGuildBlessing?.Invoke();
}
