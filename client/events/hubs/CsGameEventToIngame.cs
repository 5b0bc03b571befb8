/*
 * Carries requests to whatever part of the world has subscribed, so that the caller needs no
 * reference to it. Each request is an event with a method that raises it, and the subscribers run
 * before that method returns. Without a subscriber a plain request does nothing. Subscribers stay
 * referenced until they unsubscribe, so an object that goes away with its scene has to do so.
 * Apart from them, the only state is the count of open tutorials.
 */
namespace Mrvn;

/// <summary>
/// Requests from the views to the world: to the hero, automatic play, the scene and its camera. Without a world, every query returns false.
/// </summary>
public class CsGameEventToIngame
{
    public static CsGameEventToIngame Instance => CsSingleton<CsGameEventToIngame>.GetInstance();

    /// <summary>
    /// Kept at 0 or above. Two tutorials opening and one closing gives 1, 2, 1, so one still shows.
    /// A surplus close at 0 stays at 0; otherwise the next opening would only reach 0 and go
    /// unnoticed.
    /// </summary>
    int m_nTutorialShowingCount;

    public bool IsTutorialShowing => m_nTutorialShowingCount > 0;

    /// <summary>Tutorials may overlap: each one adds to the count when it opens and subtracts from it when it closes.</summary>
    public void PushTutorialShowing(bool bShowing) => m_nTutorialShowingCount = Math.Max(0, m_nTutorialShowingCount + (bShowing ? 1 : -1));

    // Gear and skills

    public event Delegate<EnMainGearCategory, CsHeroMainGear?>? EventMainGearChanged;
    /// <summary>
    /// The category is passed separately because the gear may be null, and then nothing else would
    /// say which kind has changed.
    /// </summary>
    public void OnEventMainGearChanged(EnMainGearCategory enMainGeartype, CsHeroMainGear? csHeroMainGear) =>
        EventMainGearChanged?.Invoke(enMainGeartype, csHeroMainGear);
    public event DelegateR<bool, CsHeroSkill>? EventUseSkill;
    /// <summary>
    /// Without a subscriber the call yields null, which becomes false, so the caller can't tell a
    /// missing world from a refusal. With several subscribers only the answer of the last one
    /// counts.
    /// </summary>
    public bool OnEventUseSkill(CsHeroSkill csHeroSkill) => EventUseSkill?.Invoke(csHeroSkill) ?? false;
    public event DelegateR<bool, CsJobCommonSkill>? EventUseCommonSkill;
    public bool OnEventUseCommonSkill(CsJobCommonSkill csJobCommonSkill) => EventUseCommonSkill?.Invoke(csJobCommonSkill) ?? false;
    public event DelegateR<bool, CsRankActiveSkill>? EventUseRankActiveSkill;
    /// <summary>
    /// Each kind of skill has its own event, because the argument types differ.
    /// </summary>
    public bool OnEventUseRankActiveSkill(CsRankActiveSkill csRankActiveSkill) =>
        EventUseRankActiveSkill?.Invoke(csRankActiveSkill) ?? false;
    public event DelegateR<bool, CsMonsterSkill>? EventUseTransformationMonsterSkillCast;
    public bool OnEventUseTransformationMonsterSkillCast(CsMonsterSkill csMonsterSkill) =>
        EventUseTransformationMonsterSkillCast?.Invoke(csMonsterSkill) ?? false;
    /// <summary>The hero answers this, but nothing asks at present.</summary>
    public event DelegateR<bool>? EventIsStateIdle;
    public bool OnEventIsStateIdle() => EventIsStateIdle?.Invoke() ?? false;

    // Items and revival

    public event DelegateR<bool>? EventReturnScrollUseStart;
    /// <summary>
    /// The answer is given at once. A later stop comes through OnEventReturnScrollUseCancel.
    /// </summary>
    public bool OnEventReturnScrollUseStart() => EventReturnScrollUseStart?.Invoke() ?? false;
    /// <summary>
    /// The server doesn't allow the return now, so a hero who has begun to read has to stop. Players cancel it by moving.
    /// </summary>
    public event Delegate? EventReturnScrollUseCancel;
    public void OnEventReturnScrollUseCancel() => EventReturnScrollUseCancel?.Invoke();
    public event Delegate? EventImmediateRevived;
    /// <summary>
    /// Raised by the response handler for immediate revival after the hero's data is updated and
    /// before the Hub is told.
    /// </summary>
    public void OnEventImmediateRevived() => EventImmediateRevived?.Invoke();
    public event Delegate? EventHpPotionUse;
    public void OnEventHpPotionUse() => EventHpPotionUse?.Invoke();

    // Automatic movement and fighting

    public event Delegate<int, int, Vector3>? EventPartyCalled;
    /// <summary>
    /// OnEventResHeroPosition raises this with a location id and its parameter as the first two
    /// arguments, and with a position already translated to client coordinates.
    /// </summary>
    public void OnEventPartyCalled(int nContinentId, int nNationId, Vector3 vtPosition) =>
        EventPartyCalled?.Invoke(nContinentId, nNationId, vtPosition);
    public event DelegateR<bool, int, int, Vector3, int>? EventMapMove;
    /// <summary>
    /// Continent and nation are both plain ints, so the compiler doesn't notice if they are
    /// swapped.
    /// </summary>
    public bool OnEventMapMove(int nContinentId, int nNationId, Vector3 vtPosition, int nPortalId) =>
        EventMapMove?.Invoke(nContinentId, nNationId, vtPosition, nPortalId) ?? false;
    public event DelegateR<bool, int, CsNpcInfo>? EventNpcAutoMove;
    /// <summary>
    /// Here the nation comes first, and the NPC's data object follows in place of a position.
    /// </summary>
    public bool OnEventNpcAutoMove(int nNationId, CsNpcInfo csNpcInfo) => EventNpcAutoMove?.Invoke(nNationId, csNpcInfo) ?? false;
    public event Delegate<EnBattleMode>? EventAutoBattleStart;
    public void OnEventAutoBattleStart(EnBattleMode enBattleMode) => EventAutoBattleStart?.Invoke(enBattleMode);
    public event Delegate<EnAutoStateType>? EventAutoStop;
    /// <summary>
    /// CsGameEventToUI has an event of the same name for the other direction. This one asks the
    /// world to stop; that one tells the views.
    /// </summary>
    public void OnEventAutoStop(EnAutoStateType enAutoStateType) => EventAutoStop?.Invoke(enAutoStateType);
    public event Delegate? EventTab;
    public void OnEventTab() => EventTab?.Invoke();

    // Level, mounts and wings

    public event Delegate? EventMyHeroLevelUp;
    /// <summary>
    /// Carries no level, so a subscriber has to read it from the hero, who must be updated before
    /// the call.
    /// </summary>
    public void OnEventMyHeroLevelUp() => EventMyHeroLevelUp?.Invoke();
    public event Delegate<CsHeroMount>? EventHeroMountEquipped;
    public void OnEventHeroMountEquipped(CsHeroMount csHeroMount) => EventHeroMountEquipped?.Invoke(csHeroMount);
    public event Delegate? EventMountGetOn;
    public void OnEventMountGetOn() => EventMountGetOn?.Invoke();
    public event Delegate? EventMountGetOff;
    /// <summary>
    /// The request from the views. The event of the same name in CsGameEventToUI is the world's own
    /// notice.
    /// </summary>
    public void OnEventMountGetOff() => EventMountGetOff?.Invoke();
    public event Delegate? EventWingEquip;
    /// <summary>
    /// Passes no wing: subscribers read MyHero.EquippedWingId, which the wing handler sets first.
    /// </summary>
    public void OnEventWingEquip() => EventWingEquip?.Invoke();

    // Settings, loading and tutorials

    public event Delegate<EnPlayerPrefsKey, int>? EventPlayerPrefsKeySet;
    /// <summary>
    /// The new value travels with the key, so a subscriber needn't read the stored setting again.
    /// </summary>
    public void OnEventPlayerPrefsKeySet(EnPlayerPrefsKey enPlayerPrefsKey, int nValue) =>
        EventPlayerPrefsKeySet?.Invoke(enPlayerPrefsKey, nValue);
    public event Delegate? EventLoadingUIComplete;
    public void OnEventLoadingUIComplete() => EventLoadingUIComplete?.Invoke();
    public event Delegate? EventStartTutorial;
    /// <summary>
    /// Doesn't change the tutorial count; only PushTutorialShowing does.
    /// </summary>
    public void OnEventStartTutorial() => EventStartTutorial?.Invoke();
    public event Delegate? EventTutorialEnd;
    public void OnEventTutorialEnd() => EventTutorialEnd?.Invoke();

    // Dungeons, quests and the camera

    public event Delegate? EventDungeonEnter;
    public void OnEventDungeonEnter() => EventDungeonEnter?.Invoke();
    public event Delegate? EventBossAppearSkip;
    public void OnEventBossAppearSkip() => EventBossAppearSkip?.Invoke();
    public event DelegateR<bool>? EventTameMonsterUseSkill;
    /// <summary>
    /// Gives false if nobody is subscribed, like the other skill requests.
    /// </summary>
    public bool OnEventTameMonsterUseSkill() => EventTameMonsterUseSkill?.Invoke() ?? false;
    public event Delegate? EventQuestCompltedError;
    public void OnEventQuestCompltedError() => EventQuestCompltedError?.Invoke();
    public event Delegate<EnCameraMode>? EventChangeCameraState;
    public void OnEventChangeCameraState(EnCameraMode enCameraMode) => EventChangeCameraState?.Invoke(enCameraMode);
    public event Delegate<bool>? EventSleepMode;
    public void OnEventSleepMode(bool bIson) => EventSleepMode?.Invoke(bIson);
    public event Delegate? EventGroggyMonsterItemStealStart;
    /// <summary>
    /// Not raised by the handler of the server's response, which notifies the Hub through a method
    /// of the same name.
    /// </summary>
    public void OnEventGroggyMonsterItemStealStart() => EventGroggyMonsterItemStealStart?.Invoke();
    public event Delegate? EventRequestNpcDialog;
    public void OnEventRequestNpcDialog() => EventRequestNpcDialog?.Invoke();
    public event DelegateR<bool>? EventCheckQuestAreaInHero;
    /// <summary>
    /// A question and not an order: the caller gets the answer as the return value, and false
    /// without a world.
    /// </summary>
    public bool OnEventCheckQuestAreaInHero() => EventCheckQuestAreaInHero?.Invoke() ?? false;
    public event Delegate<bool>? EventOtherHeroView;
    public void OnEventOtherHeroView(bool bView) => EventOtherHeroView?.Invoke(bView);
}
