/*
 * Announces what happens in the world to any views that have subscribed, so that the world needs
 * no reference to them. Each event has a method that raises it, and the listeners run before that
 * method returns. Without listeners the plain events do nothing and the Create events return null.
 * Nothing is stored here except the subscriptions, so a view that subscribes late doesn't hear of
 * earlier events, and one that closes has to unsubscribe, or it stays referenced and is still
 * called.
 */
namespace Mrvn;

/// <summary>
/// Events from the world for the views: loaded scenes, hits, targets, deaths. Events with a return value create the element above a unit,
/// which the unit then keeps and moves.
/// </summary>
public class CsGameEventToUI
{
    public static CsGameEventToUI Instance => CsSingleton<CsGameEventToUI>.GetInstance();

    // Scenes

    /// <summary>
    /// The hero is leaving this place, by whatever route, and the place still exists. The next scene belongs to the next place.
    /// </summary>
    public event Delegate? EventPlaceLeft;
    public void OnEventPlaceLeft() => EventPlaceLeft?.Invoke();

    /// <summary>A film or a staged flight is about to begin.</summary>
    public event Delegate? EventFilmStart;
    public void OnEventFilmStart() => EventFilmStart?.Invoke();

    public event Delegate<bool>? EventSceneLoadComplete;
    /// <summary>
    /// The flag is passed on unchanged; listeners decide what it means for them.
    /// </summary>
    public void OnEventSceneLoadComplete(bool bChaegeScene) => EventSceneLoadComplete?.Invoke(bChaegeScene);
    public event Delegate<bool, bool>? EventFade;
    public void OnEventFade(bool bFadeStart, bool bFast)
    {
        // Logged before the event is raised, so the fade appears in the log even if nobody listens
        // or a listener throws.
        Log.Info($"#####     OnEventFade     ######     bFadeStart = {bFadeStart} // bFast = {bFast}");
        EventFade?.Invoke(bFadeStart, bFast);
    }

    // Skills

    public event Delegate<bool, int>? EventConfirmUseSkill;
    /// <summary>
    /// An event reaches all its listeners, so the skill id comes with the result to show which
    /// skill is meant.
    /// </summary>
    public void OnEventConfirmUseSkill(bool bReturn, int nSkillId) => EventConfirmUseSkill?.Invoke(bReturn, nSkillId);
    public event Delegate<bool, int>? EventConfirmUseCommonSkill;
    public void OnEventConfirmUseCommonSkill(bool bReturn, int nSkillId) => EventConfirmUseCommonSkill?.Invoke(bReturn, nSkillId);
    public event Delegate<bool, int>? EventConfirmUseRankActiveSkill;
    /// <summary>
    /// An int id doesn't say which kind of skill it belongs to; the choice of event does. An answer
    /// raised through the wrong method would reach the listeners of another kind.
    /// </summary>
    public void OnEventConfirmUseRankActiveSkill(bool bReturn, int nSkillId) => EventConfirmUseRankActiveSkill?.Invoke(bReturn, nSkillId);
    /// <summary>Nothing listens to this: the skill buttons of other forms don't wait for a confirmation.</summary>
    public event Delegate<bool, int>? EventConfirmUseTransformationSkill;
    public void OnEventConfirmUseTransformationSkill(bool bReturn, int nSkillId) =>
        EventConfirmUseTransformationSkill?.Invoke(bReturn, nSkillId);
    /// <summary>The player has tapped the marked enemy, which means the same as the button for the normal attack.</summary>
    public event Delegate? EventStrikeTarget;
    public void OnEventStrikeTarget() => EventStrikeTarget?.Invoke();
    public event Delegate<int>? EventUseAutoSkill;
    /// <summary>
    /// Passes only the id, so a listener has to find the skill itself.
    /// </summary>
    public void OnEventUseAutoSkill(int nSkillId) => EventUseAutoSkill?.Invoke(nSkillId);

    // Elements above units

    public event DelegateR<Rect?, CsHeroBase, string?, int, int, int, bool, bool, EnNationWarPlayerState, int, int>? EventCreateHeroHUD;
    /// <summary>
    /// Returns the element the listener has made, or null if there is none, so the caller has to
    /// cope without one. With several listeners all of them run, but only the last result comes
    /// back. Many arguments are neighbouring ints or bools: the order must match the event's, since
    /// the compiler doesn't notice a swap.
    /// </summary>
    public Rect? OnEventCreateHeroHUD(
        CsHeroBase csHeroBase,
        string? strGuildName,
        int nGuildMemberGrade,
        int nPickedSecretLetterGrade,
        int nPickedMysteryBoxGrade,
        bool bDistorting,
        bool bSafeMode,
        EnNationWarPlayerState enNationWarPlayerState, int nNoblesseId, int nTileId) =>
        EventCreateHeroHUD?.Invoke(
            csHeroBase,
            strGuildName,
            nGuildMemberGrade,
            nPickedSecretLetterGrade,
            nPickedMysteryBoxGrade,
            bDistorting,
            bSafeMode,
            enNationWarPlayerState,
            nNoblesseId,
            nTileId
        );
    public event Delegate<Guid>? EventDeleteHeroHUD;
    /// <summary>
    /// The id is all that is passed, so whoever made the element has to be able to find it by the
    /// hero's id.
    /// </summary>
    public void OnEventDeleteHeroHUD(Guid guidHeroId) => EventDeleteHeroHUD?.Invoke(guidHeroId);
    public event DelegateR<Rect?, int>? EventCreateNpcHUD;
    /// <summary>
    /// NPCs are known by their NPC id, where monsters and carts are known by an instance id.
    /// </summary>
    public Rect? OnEventCreateNpcHUD(int nNpcId) => EventCreateNpcHUD?.Invoke(nNpcId);
    public event Delegate<int>? EventDeleteNpcHUD;
    public void OnEventDeleteNpcHUD(int nNpcId) => EventDeleteNpcHUD?.Invoke(nNpcId);
    // EventDeleteNpcHUD removes the plates of all NPCs, including those requested by the next two events.
    public event DelegateR<Rect?, int>? EventCreateGuildNpcHUD;
    /// <summary>
    /// Separate from the ordinary NPC request, so a listener can build a different plate from the
    /// same kind of id.
    /// </summary>
    public Rect? OnEventCreateGuildNpcHUD(int nNpcId) => EventCreateGuildNpcHUD?.Invoke(nNpcId);
    public event Delegate<int>? EventDeleteGuildNpcHUD;
    public void OnEventDeleteGuildNpcHUD(int nNpcId) => EventDeleteGuildNpcHUD?.Invoke(nNpcId);
    public event DelegateR<Rect?, int>? EventCreateNationWarNpcHUD;
    public Rect? OnEventCreateNationWarNpcHUD(int nNpcId) => EventCreateNationWarNpcHUD?.Invoke(nNpcId);
    public event Delegate<int>? EventDeleteNationWarNpcHUD;
    public void OnEventDeleteNationWarNpcHUD(int nNpcId) => EventDeleteNationWarNpcHUD?.Invoke(nNpcId);
    public event DelegateR<Rect?, long, CsMonsterInfo, string?, bool, int>? EventCreateMonsterHUD;
    /// <summary>
    /// The instance id tells apart monsters that share the same CsMonsterInfo. The hero name may be
    /// null, and nHp gives the health at the time of the call.
    /// </summary>
    public Rect? OnEventCreateMonsterHUD(long lInstanceId, CsMonsterInfo csMonsterInfo, string? strHeroName, bool bExclusive, int nHp) =>
        EventCreateMonsterHUD?.Invoke(lInstanceId, csMonsterInfo, strHeroName, bExclusive, nHp);
    public event Delegate<long>? EventDeleteMonsterHUD;
    /// <summary>
    /// Takes the same instance id as the creation; the CsMonsterInfo wouldn't say which monster is
    /// meant.
    /// </summary>
    public void OnEventDeleteMonsterHUD(long lInstanceId) => EventDeleteMonsterHUD?.Invoke(lInstanceId);
    /// <summary>Nothing listens to this: the plates show a monster's health when the monster itself is hit.</summary>
    public event Delegate<long>? EventMonsterAttackToMyHero;
    public void OnEventMonsterAttackToMyHero(long lInstanceId) => EventMonsterAttackToMyHero?.Invoke(lInstanceId);
    public event DelegateR<Rect?>? EventCreateTameMonster;
    /// <summary>
    /// Takes no id, and neither does the deletion, so the pair can only speak of one tame monster
    /// at a time.
    /// </summary>
    public Rect? OnEventCreateTameMonster() => EventCreateTameMonster?.Invoke();
    public event Delegate? EventDeleteTameMonster;
    public void OnEventDeleteTameMonster() => EventDeleteTameMonster?.Invoke();
    public event DelegateR<Rect?, long>? EventCreateCartHUD;
    /// <summary>
    /// Only the instance id is passed. A listener has to look up whatever else it shows about the
    /// cart.
    /// </summary>
    public Rect? OnEventCreateCartHUD(long lInstanceId) => EventCreateCartHUD?.Invoke(lInstanceId);
    public event Delegate<long>? EventDeleteCartHUD;
    public void OnEventDeleteCartHUD(long lInstanceId) => EventDeleteCartHUD?.Invoke(lInstanceId);

    // The player's hero

    public event Delegate? EventReturnScrollUseCancel;
    /// <summary>
    /// The opposite direction to the event of the same name in CsGameEventToIngame: there the hero
    /// is asked to stop, here the views learn of it.
    /// </summary>
    public void OnEventReturnScrollUseCancel() => EventReturnScrollUseCancel?.Invoke();
    public event Delegate? EventGroggyMonsterItemStealCancel;
    public void OnEventGroggyMonsterItemStealCancel() => EventGroggyMonsterItemStealCancel?.Invoke();
    public event Delegate<string?>? EventHeroDead;
    /// <summary>
    /// The name may be null, so a listener needs a text that does without it.
    /// </summary>
    public void OnEventHeroDead(string? strName) => EventHeroDead?.Invoke(strName);
    public event Delegate? EventMyHeroInfoUpdate;
    /// <summary>
    /// Says only that something has changed. Listeners read the hero again, so the data has to be
    /// written before the call.
    /// </summary>
    public void OnEventMyHeroInfoUpdate() => EventMyHeroInfoUpdate?.Invoke();
    public event Delegate<int>? EventPortalEnter;
    /// <summary>
    /// Carries the portal's id. The Hub's event of the same name has none and is raised only after
    /// the server has accepted the portal command.
    /// </summary>
    public void OnEventPortalEnter(int nPortalId) => EventPortalEnter?.Invoke(nPortalId);
    public event Delegate<EnAutoStateType>? EventAutoStop;
    /// <summary>
    /// Tells the views which automatic state ended. A listener shouldn't reply with the request of
    /// the same name in CsGameEventToIngame without a check, as the two could then call each other
    /// in a circle.
    /// </summary>
    public void OnEventAutoStop(EnAutoStateType enAutoStateType) => EventAutoStop?.Invoke(enAutoStateType);
    public event Delegate? EventPrevContinentEnter;
    public void OnEventPrevContinentEnter() => EventPrevContinentEnter?.Invoke();
    public event Delegate? EventMountGetOff;
    public void OnEventMountGetOff() => EventMountGetOff?.Invoke();
    public event Delegate<bool>? EventHideMainUI;
    /// <summary>
    /// One event serves both directions: the flag is true to hide and false to show again.
    /// </summary>
    public void OnEventHideMainUI(bool bHide) => EventHideMainUI?.Invoke(bHide);

    // Arrivals and damage

    public event Delegate<int>? EventArrivalNpcByTouch;
    public void OnEventArrivalNpcByTouch(int nNpcId) => EventArrivalNpcByTouch?.Invoke(nNpcId);
    public event Delegate<int, int>? EventArrivalNpcByAuto;
    /// <summary>
    /// Also carries the nation, which the arrival by touch leaves out.
    /// </summary>
    public void OnEventArrivalNpcByAuto(int nNpcId, int nNationId) => EventArrivalNpcByAuto?.Invoke(nNpcId, nNationId);
    public event Delegate<EnDamageTextType, int, Vector2, bool>? EventCreatDamageText;
    /// <summary>
    /// The position is two-dimensional, so a caller with a Vector3 from the world has to convert it
    /// first. The text is placed where it was at the time of the call and doesn't follow the unit
    /// by itself.
    /// </summary>
    public void OnEventCreatDamageText(EnDamageTextType enDamageTextType, int nDamgae, Vector2 vtPos, bool bHero) =>
        EventCreatDamageText?.Invoke(enDamageTextType, nDamgae, vtPos, bHero);

    // The chosen target

    public event Delegate? EventSelectInfoUpdate;
    /// <summary>
    /// Doesn't say what has changed, so a listener has to know the chosen target and read its
    /// values again.
    /// </summary>
    public void OnEventSelectInfoUpdate() => EventSelectInfoUpdate?.Invoke();
    public event Delegate<Guid>? EventSelectHeroInfo;
    /// <summary>
    /// Hero, monster and cart each have a pair of events for choosing and stopping. Choosing one
    /// kind doesn't raise the stop of another here; whoever changes the target has to do that.
    /// </summary>
    public void OnEventSelectHeroInfo(Guid guidHeroId) => EventSelectHeroInfo?.Invoke(guidHeroId);
    public event Delegate? EventSelectHeroInfoStop;
    /// <summary>
    /// Passes no id, so it ends the display of whichever hero is shown.
    /// </summary>
    public void OnEventSelectHeroInfoStop() => EventSelectHeroInfoStop?.Invoke();
    public event Delegate<long, int>? EventSelectMonsterInfo;
    /// <summary>
    /// The number of health lines comes along with the instance id, so the view needn't work it
    /// out.
    /// </summary>
    public void OnEventSelectMonsterInfo(long lInstanceId, int nHpLineCount) => EventSelectMonsterInfo?.Invoke(lInstanceId, nHpLineCount);
    public event Delegate? EventSelectMonsterInfoStop;
    public void OnEventSelectMonsterInfoStop() => EventSelectMonsterInfoStop?.Invoke();
    public event Delegate<long>? EventSelectCartInfo;
    public void OnEventSelectCartInfo(long lInstanceId) => EventSelectCartInfo?.Invoke(lInstanceId);
    public event Delegate? EventSelectCartInfoStop;
    public void OnEventSelectCartInfoStop() => EventSelectCartInfoStop?.Invoke();

    // Tutorials, fights and the joystick

    public event Delegate? EventStartTutorial;
    /// <summary>
    /// The notice from the world to the views. The request in the other direction has the same name
    /// in CsGameEventToIngame.
    /// </summary>
    public void OnEventStartTutorial() => EventStartTutorial?.Invoke();
    public event Delegate? EventContinentSaftySceneLoad;
    public void OnEventContinentSaftySceneLoad() => EventContinentSaftySceneLoad?.Invoke();
    /// <summary>The server won't let the hero in: the player is told why and returns to the hero selection.</summary>
    public event Delegate<string>? EventEnterRefused;
    public void OnEventEnterRefused(string strMessage) => EventEnterRefused?.Invoke(strMessage);
    public event Delegate? EventHitCombo;
    /// <summary>
    /// Raised without a number, so a listener that shows a count has to get it elsewhere or keep
    /// its own.
    /// </summary>
    public void OnEventHitCombo() => EventHitCombo?.Invoke();
    public event Delegate<string, bool>? EventBossAppear;
    /// <summary>
    /// Appearance and end share this event, told apart by bActive.
    /// </summary>
    public void OnEventBossAppear(string strName, bool bActive) => EventBossAppear?.Invoke(strName, bActive);
    public event Delegate<EnDungeonPlay>? EventClearDirectionFinish;
    public void OnEventClearDirectionFinish(EnDungeonPlay enDungeonPlay) => EventClearDirectionFinish?.Invoke(enDungeonPlay);
    public event Delegate<long, CsMonsterInfo, int>? EventCreateBossMonster;
    /// <summary>
    /// Unlike the events for plates this returns nothing, so the caller gets no element to move.
    /// </summary>
    public void OnEventCreateBossMonster(long lInstanceId, CsMonsterInfo csMonsterInfo, int nHpLineCount) =>
        EventCreateBossMonster?.Invoke(lInstanceId, csMonsterInfo, nHpLineCount);
    public event Delegate? EventJoystickReset;
    public void OnEventJoystickReset() => EventJoystickReset?.Invoke();
    public event Delegate? EventJoystickStartAutoMove;
    public void OnEventJoystickStartAutoMove() => EventJoystickStartAutoMove?.Invoke();
    public event Delegate<bool>? EventTameButton;
    /// <summary>
    /// The flag is named for hiding, so true takes the button away.
    /// </summary>
    public void OnEventTameButton(bool bHide) => EventTameButton?.Invoke(bHide);
    /// <summary>Not needed: the same event without "MyHero" is raised when the hero stops.</summary>
    public event Delegate? EventMyHeoGroggyMonsterItemStealCancel;
    /// <summary>
    /// The name lacks the usual "OnEvent" prefix, so a search for that prefix doesn't find it.
    /// </summary>
    public void OnMyHeoGroggyMonsterItemStealCancel() => EventMyHeoGroggyMonsterItemStealCancel?.Invoke();
    public event Delegate<EnBattleMode>? EventChangeAutoBattleMode;
    public void OnEventChangeAutoBattleMode(EnBattleMode enBattleMode) => EventChangeAutoBattleMode?.Invoke(enBattleMode);
    public event Delegate<bool, int>? EventNpcInteractionArea;
    /// <summary>
    /// Entering and leaving share one event. The id is passed in both cases, so that with two areas
    /// close together a listener can ignore the leaving of one when it already shows the other.
    /// </summary>
    public void OnEventNpcInteractionArea(bool bEnter, int nNpcId) => EventNpcInteractionArea?.Invoke(bEnter, nNpcId);
    /// <summary>Nothing listens to this: the joystick measures the screen at every touch.</summary>
    public event Delegate? EventChangeResolution;
    public void OnEventChangeResolution() => EventChangeResolution?.Invoke();
}
