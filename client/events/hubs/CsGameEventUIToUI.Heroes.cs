/*
 * Carries signals about quests, wings, travel, the nation, rankings, tutorials and the device
 * between parts of the game that need not know each other. Listeners attach to an event, and
 * callers trigger it through the matching OnEvent method, because only the declaring class may
 * invoke it. Apart from OnEventReferenceTutorial, which first reports the tutorial to
 * CsConfiguration, these methods only forward their arguments. Handlers run synchronously in
 * subscription order, and a raise without listeners is lost. An event holds a reference to the
 * object behind each instance handler, so a view must unsubscribe when it goes away.
 */
namespace Mrvn;

public partial class CsGameEventUIToUI
{
    // Quest list and quest panel

    public event Delegate<EnQuestType, int, bool>? EventSelectQuest;
    /// <summary>
    /// The number comes before the flag here, while OnEventDisplayQuestPanel takes the flag first.
    /// A selection is sent as (type, 7, true) and a panel change as (type, true, 7), so one handler
    /// cannot serve both. C# does not convert between int and bool, so mixing up the order fails to
    /// compile.
    /// </summary>
    public void OnEventSelectQuest(EnQuestType enQuestType, int nParam, bool bReceivableSubQuest) =>
        EventSelectQuest?.Invoke(enQuestType, nParam, bReceivableSubQuest);
    public event Delegate<EnQuestType, bool, int>? EventDisplayQuestPanel;
    /// <summary>
    /// One event covers both states of the panel, so handlers must branch on bIsOn. nParam is
    /// passed on unread, which means caller and handler have to agree on its meaning for the given
    /// quest type.
    /// </summary>
    public void OnEventDisplayQuestPanel(EnQuestType enQuestType, bool bIsOn, int nParam) =>
        EventDisplayQuestPanel?.Invoke(enQuestType, bIsOn, nParam);
    public event Delegate<Guid>? EventOpenOneToOneChat;
    public void OnEventOpenOneToOneChat(Guid guid) => EventOpenOneToOneChat?.Invoke(guid);

    // Wings

    public event Delegate? EventWingEquip;
    public void OnEventWingEquip() => EventWingEquip?.Invoke();
    public event Delegate? EventWingEnchant;
    public void OnEventWingEnchant() => EventWingEnchant?.Invoke();
    public event Delegate? EventWingEnchantTotally;
    /// <summary>
    /// Independent of OnEventWingEnchant: neither raises the other. A view that shows enchant
    /// results needs to subscribe to both.
    /// </summary>
    public void OnEventWingEnchantTotally() => EventWingEnchantTotally?.Invoke();
    public event Delegate? EventWingAcquisition;
    public void OnEventWingAcquisition() => EventWingAcquisition?.Invoke();
    public event Delegate? EventWingMemoryPieceInstall;
    public void OnEventWingMemoryPieceInstall() => EventWingMemoryPieceInstall?.Invoke();

    // Dungeons and stamina

    public event Delegate? EventStaminaAutoRecovery;
    public void OnEventStaminaAutoRecovery() => EventStaminaAutoRecovery?.Invoke();
    public event Delegate? EventStaminaBuy;
    public void OnEventStaminaBuy() => EventStaminaBuy?.Invoke();
    public event Delegate? EventStaminaScheduleRecovery;
    /// <summary>
    /// The three stamina signals carry no amount, so a handler must read the current stamina
    /// elsewhere. The caller therefore has to update the value before raising, or the view redraws
    /// the old one.
    /// </summary>
    public void OnEventStaminaScheduleRecovery() => EventStaminaScheduleRecovery?.Invoke();

    // Other heroes, the map and travel

    public event Delegate<CsHeroInfo>? EventHeroInfo;
    public void OnEventHeroInfo(CsHeroInfo csHeroInfo) => EventHeroInfo?.Invoke(csHeroInfo);
    public event Delegate? EventGoBackDungeonCartegoryList;
    public void OnEventGoBackDungeonCartegoryList() => EventGoBackDungeonCartegoryList?.Invoke();
    public event Delegate<int>? EventMiniMapSelected;
    public void OnEventMiniMapSelected(int nLocationId) => EventMiniMapSelected?.Invoke(nLocationId);
    public event Delegate<string>? EventContinentTransmission;
    public void OnEventContinentTransmission(string strSceneName) => EventContinentTransmission?.Invoke(strSceneName);
    public event Delegate<string>? EventNationTransmission;
    /// <summary>
    /// Raising this loads no scene by itself; a subscriber has to act on strSceneName. It shares
    /// its signature with the continent event, but a handler attached to both cannot tell which
    /// kind of travel it was.
    /// </summary>
    public void OnEventNationTransmission(string strSceneName) => EventNationTransmission?.Invoke(strSceneName);

    // The nation

    public event Delegate<List<CsSearchHero>>? EventHeroSearch;
    /// <summary>
    /// Subscribers receive the same list instance, so one that sorts or clears it changes what
    /// later ones see. An empty list is still delivered, which lets a view clear the results of an
    /// earlier search.
    /// </summary>
    public void OnEventHeroSearch(List<CsSearchHero> list) => EventHeroSearch?.Invoke(list);
    public event Delegate<int>? EventNationDonate;
    public void OnEventNationDonate(int nAcquiredExploitPoint) => EventNationDonate?.Invoke(nAcquiredExploitPoint);
    public event Delegate? EventNationNoblesseAppoint;
    public void OnEventNationNoblesseAppoint() => EventNationNoblesseAppoint?.Invoke();
    public event Delegate? EventNationNoblesseDismiss;
    public void OnEventNationNoblesseDismiss() => EventNationNoblesseDismiss?.Invoke();
    public event Delegate<int, string>? EventNationNoblesseAppointed;
    /// <summary>
    /// Not the same signal as OnEventNationNoblesseAppoint, which carries no data. This one names
    /// the post and the hero, so a handler can build a message from the arguments alone.
    /// </summary>
    public void OnEventNationNoblesseAppointed(int nNoblesseId, string strHeroName) =>
        EventNationNoblesseAppointed?.Invoke(nNoblesseId, strHeroName);
    public event Delegate? EventNationNoblesseDismissed;
    /// <summary>
    /// Carries neither the post nor the hero, unlike its appointed counterpart, so a handler has to
    /// refresh from the nation's current state.
    /// </summary>
    public void OnEventNationNoblesseDismissed() => EventNationNoblesseDismissed?.Invoke();
    public event Delegate? EventNationFundChanged;
    public void OnEventNationFundChanged() => EventNationFundChanged?.Invoke();
    public event Delegate<int>? EventNationCallTransmission;
    public void OnEventNationCallTransmission(int nContinentId) => EventNationCallTransmission?.Invoke(nContinentId);
    public event Delegate<CsNationCall>? EventNationCalled;
    /// <summary>
    /// Hands over the whole call object, while OnEventNationCallTransmission passes only a
    /// continent id. The two are raised independently, so a listener interested in both steps
    /// subscribes twice.
    /// </summary>
    public void OnEventNationCalled(CsNationCall csNationCall) => EventNationCalled?.Invoke(csNationCall);

    // Achievements, tasks and matching

    public event Delegate? EventAutoMoveFishingZone;
    public void OnEventAutoMoveFishingZone() => EventAutoMoveFishingZone?.Invoke();
    public event Delegate? EventAchievementRewardReceive;
    public void OnEventAchievementRewardReceive() => EventAchievementRewardReceive?.Invoke();
    public event Delegate? EventTodayTaskUpdated;
    public void OnEventTodayTaskUpdated() => EventTodayTaskUpdated?.Invoke();
    public event Delegate? EventOpenPopupMatching;
    public void OnEventOpenPopupMatching() => EventOpenPopupMatching?.Invoke();
    public event Delegate? EventVipLevelRewardReceive;
    public void OnEventVipLevelRewardReceive() => EventVipLevelRewardReceive?.Invoke();

    // Ranks and the honor shop

    public event Delegate? EventRankAcquire;
    public void OnEventRankAcquire() => EventRankAcquire?.Invoke();
    public event Delegate? EventRankRewardReceive;
    public void OnEventRankRewardReceive() => EventRankRewardReceive?.Invoke();
    public event Delegate? EventRankActiveSkillLevelUp;
    public void OnEventRankActiveSkillLevelUp() => EventRankActiveSkillLevelUp?.Invoke();
    public event Delegate? EventRankActiveSkillSelect;
    public void OnEventRankActiveSkillSelect() => EventRankActiveSkillSelect?.Invoke();
    public event Delegate? EventRankPassiveSkillLevelUp;
    public void OnEventRankPassiveSkillLevelUp() => EventRankPassiveSkillLevelUp?.Invoke();
    public event Delegate? EventHonorShopProductBuy;
    public void OnEventHonorShopProductBuy() => EventHonorShopProductBuy?.Invoke();

    // Rankings. The player's own place comes first; null if there is none.

    public event Delegate<CsRanking?, List<CsRanking>>? EventServerBattlePowerRanking;
    /// <summary>
    /// A null csRanking is a normal value and does not stop the raise. With null and a list of 50
    /// rows, handlers still get the 50 rows and must leave the player's own row blank instead of
    /// reading from it.
    /// </summary>
    public void OnEventServerBattlePowerRanking(CsRanking? csRanking, List<CsRanking> listCsRanking) =>
        EventServerBattlePowerRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate<CsRanking?, List<CsRanking>>? EventServerJobBattlePowerRanking;
    /// <summary>
    /// Shares its delegate type with the other CsRanking events, so the compiler accepts a handler
    /// attached to the wrong one. The arguments do not say which ranking they belong to; only the
    /// subscription does.
    /// </summary>
    public void OnEventServerJobBattlePowerRanking(CsRanking? csRanking, List<CsRanking> listCsRanking) =>
        EventServerJobBattlePowerRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate<CsRanking?, List<CsRanking>>? EventServerLevelRanking;
    public void OnEventServerLevelRanking(CsRanking? csRanking, List<CsRanking> listCsRanking) =>
        EventServerLevelRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate? EventServerLevelRankingRewardReceive;
    public void OnEventServerLevelRankingRewardReceive() => EventServerLevelRankingRewardReceive?.Invoke();
    public event Delegate<CsRanking?, List<CsRanking>>? EventNationBattlePowerRanking;
    public void OnEventNationBattlePowerRanking(CsRanking? csRanking, List<CsRanking> listCsRanking) =>
        EventNationBattlePowerRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate<CsRanking?, List<CsRanking>>? EventNationExploitPointRanking;
    public void OnEventNationExploitPointRanking(CsRanking? csRanking, List<CsRanking> listCsRanking) =>
        EventNationExploitPointRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate? EventDailyServerLevelRankingUpdated;
    /// <summary>
    /// Reports that the daily ranking changed without carrying any rows. A listener has to fetch
    /// the new ranking itself, unlike with the events that deliver a list.
    /// </summary>
    public void OnEventDailyServerLevelRankingUpdated() => EventDailyServerLevelRankingUpdated?.Invoke();
    public event Delegate<CsCreatureCardRanking?, List<CsCreatureCardRanking>>? EventServerCreatureCardRanking;
    /// <summary>
    /// Uses its own row type, so handlers written for CsRanking cannot be attached here. The rule
    /// for a null first argument stays the same.
    /// </summary>
    public void OnEventServerCreatureCardRanking(CsCreatureCardRanking? csRanking, List<CsCreatureCardRanking> listCsRanking) =>
        EventServerCreatureCardRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate<CsIllustratedBookRanking?, List<CsIllustratedBookRanking>>? EventServerIllustratedBookRanking;
    public void OnEventServerIllustratedBookRanking(CsIllustratedBookRanking? csRanking, List<CsIllustratedBookRanking> listCsRanking) =>
        EventServerIllustratedBookRanking?.Invoke(csRanking, listCsRanking);
    public event Delegate? EventDailyServerNationPowerRankingUpdated;
    public void OnEventDailyServerNationPowerRankingUpdated() => EventDailyServerNationPowerRankingUpdated?.Invoke();

    // Automatic quests, and tapping other players

    public event Delegate? EventAttainmentRewardReceive;
    public void OnEventAttainmentRewardReceive() => EventAttainmentRewardReceive?.Invoke();
    public event Delegate<EnAutoStateType, int>? EventAutoQuestStart;
    public void OnEventAutoQuestStart(EnAutoStateType enAutoStateType, int nParam) => EventAutoQuestStart?.Invoke(enAutoStateType, nParam);
    public event Delegate<CsHeroBase>? EventOpenUserReference;
    /// <summary>
    /// Users, friends, guild members and nation noblesse each have their own event with their own
    /// argument type. The caller picks the method by the object it holds, and none of the four
    /// forwards to another.
    /// </summary>
    public void OnEventOpenUserReference(CsHeroBase csHeroBase) => EventOpenUserReference?.Invoke(csHeroBase);
    public event Delegate<CsFriend>? EventOpenFriendRefernce;
    public void OnEventOpenFriendRefernce(CsFriend csFriend) => EventOpenFriendRefernce?.Invoke(csFriend);
    public event Delegate<CsGuildMember>? EventOpenGuildMemberReference;
    public void OnEventOpenGuildMemberReference(CsGuildMember csGuildMember) => EventOpenGuildMemberReference?.Invoke(csGuildMember);
    public event Delegate<CsNationNoblesseInstance>? EventOpenNationNoblesseReference;
    public void OnEventOpenNationNoblesseReference(CsNationNoblesseInstance csNationNoblesseInstance) =>
        EventOpenNationNoblesseReference?.Invoke(csNationNoblesseInstance);
    public event Delegate<int>? EventContinentBanished;
    public void OnEventContinentBanished(int nContinentId) => EventContinentBanished?.Invoke(nContinentId);

    // Tutorials and menu buttons

    public event Delegate? EventTutorialEnd;
    public void OnEventTutorialEnd() => EventTutorialEnd?.Invoke();
    public event Delegate<EnTutorialType>? EventReferenceTutorial;
    /// <summary>As soon as any view shows the tutorial, it counts as seen.</summary>
    public void OnEventReferenceTutorial(EnTutorialType enTutorialType)
    {
        // Without a subscriber nothing could show the tutorial, so the method stops before marking
        // it. The same tutorial can then be raised again later, once a view is listening.
        if (EventReferenceTutorial == null)
            return;
        // Runs before the handlers, so the tutorial has already been reported as complete when
        // they start. An exception in a handler does not undo this call.
        CsConfiguration.Instance.TutorialComplete(enTutorialType);
        // The field is read again here, after TutorialComplete has run. If the last subscriber was
        // removed in between, the null-conditional call does nothing instead of throwing.
        EventReferenceTutorial?.Invoke(enTutorialType);
    }

    public event Delegate<int, int, bool>? EventMainButtonUpdate;
    /// <summary>
    /// Group number and menu id are both ints, so swapping them compiles without complaint. For
    /// menu 3 in group 1 the call is (1, 3, true), and (3, 1, true) would address another button.
    /// </summary>
    public void OnEventMainButtonUpdate(int nGroupNo, int nMenuId, bool bVisible) =>
        EventMainButtonUpdate?.Invoke(nGroupNo, nMenuId, bVisible);
    public event Delegate<bool>? EventMenuOpenButtonNoticeUpdate;
    public void OnEventMenuOpenButtonNoticeUpdate(bool bVisible) => EventMenuOpenButtonNoticeUpdate?.Invoke(bVisible);
    public event Delegate<bool>? EventLeftTopMenuOpenButtonNoticeUpdate;
    /// <summary>
    /// Separate from the notice on the other menu button: setting one leaves the other as it was.
    /// Passing false is a real update too, since that is how handlers learn to hide the notice.
    /// </summary>
    public void OnEventLeftTopMenuOpenButtonNoticeUpdate(bool bVisible) => EventLeftTopMenuOpenButtonNoticeUpdate?.Invoke(bVisible);
    public event Delegate? EventOpenPopupNationWarResult;
    public void OnEventOpenPopupNationWarResult() => EventOpenPopupNationWarResult?.Invoke();

    // Notices, new creatures and the device

    public event Delegate? EventBattleSettingSet;
    public void OnEventBattleSettingSet() => EventBattleSettingSet?.Invoke();
    public event Delegate<string>? EventNotice;
    public void OnEventNotice(string strContent) => EventNotice?.Invoke(strContent);
    public event Delegate<List<CsHeroCreatureCard>>? EventGetHeroCreatureCard;
    /// <summary>
    /// One raise can report several cards, so handlers should loop over the list and allow for an
    /// empty one, which is not filtered out here.
    /// </summary>
    public void OnEventGetHeroCreatureCard(List<CsHeroCreatureCard> list) => EventGetHeroCreatureCard?.Invoke(list);
    public event Delegate<List<CsHeroCreature>>? EventGetHeroCreature;
    public void OnEventGetHeroCreature(List<CsHeroCreature> list) => EventGetHeroCreature?.Invoke(list);
    public event Delegate<string, string>? EventNetworkStatus;
    /// <summary>
    /// Both values are plain strings and are not parsed or checked. Type comes first and strength
    /// second; a swap would compile and show up only in the view.
    /// </summary>
    public void OnEventNetworkStatus(string strNetworkType, string strSignalStrength) =>
        EventNetworkStatus?.Invoke(strNetworkType, strSignalStrength);
    public event Delegate<string, string>? EventBatteryStatus;
    /// <summary>
    /// Has the same delegate type as the network event, so a handler attached to the wrong one
    /// still compiles. The battery status goes first and the charge type second.
    /// </summary>
    public void OnEventBatteryStatus(string strBatteryStatus, string strChargeType) =>
        EventBatteryStatus?.Invoke(strBatteryStatus, strChargeType);
}
