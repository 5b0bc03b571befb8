/*
 * Relays what happens to the party, chat, rewards, missions and mounts to the views that
 * subscribe. Party events come in two groups, one for the player's own requests and one for news
 * from the server, and their names often differ only by an ending, as with Accept and Accepted. No
 * event triggers another, so a view that follows both directions subscribes to both. Neither the
 * party nor the missions are kept here, and many events have no argument; whoever raises one must
 * first update the state that its listeners will read.
 */
namespace Mrvn;

public partial class CsGameEventUIToUI
{
    // The party: the player's requests

    public event Delegate<CsSimpleHero[]>? EventPartySurroundingHeroList;
    /// <summary>
    /// An empty array is still passed on, which lets a listener clear the heroes it showed before.
    /// The array is shared by the listeners, so they should treat it as read-only.
    /// </summary>
    public void OnEventPartySurroundingHeroList(CsSimpleHero[] simpleHeroes) => EventPartySurroundingHeroList?.Invoke(simpleHeroes);
    public event Delegate<CsSimpleParty[]>? EventPartySurroundingPartyList;
    public void OnEventPartySurroundingPartyList(CsSimpleParty[] simpleParties) => EventPartySurroundingPartyList?.Invoke(simpleParties);
    public event Delegate? EventPartyCreate;
    public void OnEventPartyCreate() => EventPartyCreate?.Invoke();
    public event Delegate? EventPartyExit;
    public void OnEventPartyExit() => EventPartyExit?.Invoke();
    public event Delegate<Guid>? EventPartyMemberBanish;
    /// <summary>
    /// The player's own banishment of a member names that member by id only. EventPartyMemberExit
    /// hands over the member object instead, and EventPartyBanished has no argument at all.
    /// </summary>
    public void OnEventPartyMemberBanish(Guid guidMemberId) => EventPartyMemberBanish?.Invoke(guidMemberId);
    public event Delegate? EventPartyCall;
    public void OnEventPartyCall() => EventPartyCall?.Invoke();
    public event Delegate? EventPartyDisband;
    public void OnEventPartyDisband() => EventPartyDisband?.Invoke();
    public event Delegate<CsPartyApplication>? EventPartyApply;
    /// <summary>
    /// Has the same signature as EventPartyApplicationArrived, but this one belongs to the player's
    /// own requests. A handler attached to the wrong one of the two compiles and reacts to the
    /// wrong direction.
    /// </summary>
    public void OnEventPartyApply(CsPartyApplication csPartyApplication) => EventPartyApply?.Invoke(csPartyApplication);
    public event Delegate<CsPartyMember>? EventPartyApplicationAccept;
    /// <summary>
    /// Passes the member, not the application that was accepted. A listener that shows applications
    /// has to find out by other means which row to drop.
    /// </summary>
    public void OnEventPartyApplicationAccept(CsPartyMember csPartyMember) => EventPartyApplicationAccept?.Invoke(csPartyMember);
    public event Delegate? EventPartyApplicationRefuse;
    public void OnEventPartyApplicationRefuse() => EventPartyApplicationRefuse?.Invoke();
    public event Delegate<CsPartyInvitation>? EventPartyInvite;
    public void OnEventPartyInvite(CsPartyInvitation partyInvitation) => EventPartyInvite?.Invoke(partyInvitation);
    public event Delegate? EventPartyInvitationAccept;
    /// <summary>
    /// The accepted invitation isn't passed, nor is the party. Listeners look the party up
    /// themselves, so it has to be in place before this is raised.
    /// </summary>
    public void OnEventPartyInvitationAccept() => EventPartyInvitationAccept?.Invoke();
    public event Delegate? EventPartyInvitationRefuse;
    public void OnEventPartyInvitationRefuse() => EventPartyInvitationRefuse?.Invoke();
    public event Delegate? EventPartyMasterChange;
    /// <summary>
    /// One letter separates this from EventPartyMasterChanged, and both take no argument, so a
    /// mix-up compiles. This one belongs to the player's request, the other to the server's news.
    /// </summary>
    public void OnEventPartyMasterChange() => EventPartyMasterChange?.Invoke();
    public event Delegate? EventHeroPosition;
    public void OnEventHeroPosition() => EventHeroPosition?.Invoke();

    // The party: news from the server

    public event Delegate<CsPartyApplication>? EventPartyApplicationArrived;
    /// <summary>
    /// An application can end in four ways, each with its own event: canceled, accepted, refused or
    /// lifetime ended. A view that keeps one on screen needs all four to know when to remove it.
    /// </summary>
    public void OnEventPartyApplicationArrived(CsPartyApplication csPartyApplication) =>
        EventPartyApplicationArrived?.Invoke(csPartyApplication);
    public event Delegate? EventPartyApplicationCanceled;
    public void OnEventPartyApplicationCanceled() => EventPartyApplicationCanceled?.Invoke();
    public event Delegate? EventPartyApplicationAccepted;
    public void OnEventPartyApplicationAccepted() => EventPartyApplicationAccepted?.Invoke();
    public event Delegate? EventPartyApplicationRefused;
    public void OnEventPartyApplicationRefused() => EventPartyApplicationRefused?.Invoke();
    public event Delegate? EventPartyApplicationLifetimeEnded;
    /// <summary>
    /// No timer runs here; the raising code decides when the time is up. The event doesn't say
    /// which application ended, so listeners have to check those they show against the current
    /// state.
    /// </summary>
    public void OnEventPartyApplicationLifetimeEnded() => EventPartyApplicationLifetimeEnded?.Invoke();
    public event Delegate<CsPartyInvitation>? EventPartyInvitationArrived;
    /// <summary>
    /// Invitations follow the same pattern as applications: this event carries the object, while
    /// the four that end an invitation carry nothing.
    /// </summary>
    public void OnEventPartyInvitationArrived(CsPartyInvitation csPartyInvitation) =>
        EventPartyInvitationArrived?.Invoke(csPartyInvitation);
    public event Delegate? EventPartyInvitationCanceled;
    public void OnEventPartyInvitationCanceled() => EventPartyInvitationCanceled?.Invoke();
    public event Delegate? EventPartyInvitationAccepted;
    public void OnEventPartyInvitationAccepted() => EventPartyInvitationAccepted?.Invoke();
    public event Delegate? EventPartyInvitationRefused;
    public void OnEventPartyInvitationRefused() => EventPartyInvitationRefused?.Invoke();
    public event Delegate? EventPartyInvitationLifetimeEnded;
    public void OnEventPartyInvitationLifetimeEnded() => EventPartyInvitationLifetimeEnded?.Invoke();
    public event Delegate<CsPartyMember>? EventPartyMemberEnter;
    public void OnEventPartyMemberEnter(CsPartyMember csPartyMember) => EventPartyMemberEnter?.Invoke(csPartyMember);
    public event Delegate<CsPartyMember, bool>? EventPartyMemberExit;
    /// <summary>
    /// The flag separates the two ways out: (member, true) for one who was banished, (member,
    /// false) for one who went otherwise. Listeners that don't care can treat both alike.
    /// </summary>
    public void OnEventPartyMemberExit(CsPartyMember csPartyMember, bool bBanished) =>
        EventPartyMemberExit?.Invoke(csPartyMember, bBanished);
    public event Delegate? EventPartyBanished;
    public void OnEventPartyBanished() => EventPartyBanished?.Invoke();
    public event Delegate? EventPartyMasterChanged;
    public void OnEventPartyMasterChanged() => EventPartyMasterChanged?.Invoke();
    public event Delegate<int, int, Vector3>? EventPartyCalled;
    /// <summary>
    /// Continent first, then nation: (2, 1, p) means continent 2, nation 1 at position p. Both ids
    /// are ints, so swapping them compiles. The position is a struct, and each listener gets its
    /// own copy.
    /// </summary>
    public void OnEventPartyCalled(int nContinentId, int nNationId, Vector3 v3Position) =>
        EventPartyCalled?.Invoke(nContinentId, nNationId, v3Position);
    public event Delegate? EventPartyDisbanded;
    public void OnEventPartyDisbanded() => EventPartyDisbanded?.Invoke();
    public event Delegate? EventPartyMembersUpdated;
    public void OnEventPartyMembersUpdated() => EventPartyMembersUpdated?.Invoke();

    // Outdated lists of heroes and parties nearby

    public event Delegate? EventPartySurroundingHeroListRequest;
    /// <summary>
    /// Asks for a list and carries none. The heroes themselves travel through
    /// EventPartySurroundingHeroList, so a view that raises this also has to listen there.
    /// </summary>
    public void OnEventPartySurroundingHeroListRequest() => EventPartySurroundingHeroListRequest?.Invoke();
    public event Delegate? EventPartySurroundingPartyListRequest;
    public void OnEventPartySurroundingPartyListRequest() => EventPartySurroundingPartyListRequest?.Invoke();

    // Chat

    public event Delegate? EventChattingMessageSend;
    /// <summary>
    /// Only signals that a message was sent. The text isn't included; a listener that needs a
    /// message object finds one in EventChattingMessageReceived.
    /// </summary>
    public void OnEventChattingMessageSend() => EventChattingMessageSend?.Invoke();
    public event Delegate<CsChattingMessage>? EventChattingMessageReceived;
    public void OnEventChattingMessageReceived(CsChattingMessage csChattingMessage) =>
        EventChattingMessageReceived?.Invoke(csChattingMessage);

    // Rewards, missions and gifts

    public event Delegate<List<CsHeroObject>>? EventHeroObjectGot;
    /// <summary>
    /// One list object goes to every listener. A listener that keeps it for later, for instance to
    /// show the objects one after another, should copy it in case another one changes it.
    /// </summary>
    public void OnEventHeroObjectGot(List<CsHeroObject> list) => EventHeroObjectGot?.Invoke(list);
    public event Delegate? EventLevelUpRewardReceive;
    public void OnEventLevelUpRewardReceive() => EventLevelUpRewardReceive?.Invoke();
    public event Delegate? EventDailyAccessTimeRewardReceive;
    public void OnEventDailyAccessTimeRewardReceive() => EventDailyAccessTimeRewardReceive?.Invoke();
    public event Delegate? EventAttendRewardReceive;
    public void OnEventAttendRewardReceive() => EventAttendRewardReceive?.Invoke();
    public event Delegate<CsHeroSeriesMission?>? EventSeriesMissionRewardReceive;
    /// <summary>
    /// Null is a permitted argument and is still passed on, unlike in EventSeriesMissionUpdated,
    /// whose type rules it out. Handlers have to test for it before they read the mission.
    /// </summary>
    public void OnEventSeriesMissionRewardReceive(CsHeroSeriesMission? csHeroSeriesMission) =>
        EventSeriesMissionRewardReceive?.Invoke(csHeroSeriesMission);
    public event Delegate<CsHeroTodayMission>? EventTodayMissionRewardReceive;
    public void OnEventTodayMissionRewardReceive(CsHeroTodayMission csHeroTodayMission) =>
        EventTodayMissionRewardReceive?.Invoke(csHeroTodayMission);
    public event Delegate<CsHeroSeriesMission>? EventSeriesMissionUpdated;
    public void OnEventSeriesMissionUpdated(CsHeroSeriesMission csHeroSeriesMission) =>
        EventSeriesMissionUpdated?.Invoke(csHeroSeriesMission);
    public event Delegate? EventTodayMissionListChanged;
    /// <summary>
    /// Says that the set of missions is different, so rows have to be rebuilt.
    /// EventTodayMissionUpdated names a single mission, for which refreshing one row is enough.
    /// </summary>
    public void OnEventTodayMissionListChanged() => EventTodayMissionListChanged?.Invoke();
    public event Delegate<CsHeroTodayMission>? EventTodayMissionUpdated;
    public void OnEventTodayMissionUpdated(CsHeroTodayMission csHeroTodayMission) => EventTodayMissionUpdated?.Invoke(csHeroTodayMission);
    public event Delegate? EventRookieGiftReceive;
    public void OnEventRookieGiftReceive() => EventRookieGiftReceive?.Invoke();
    public event Delegate<int>? EventOpenGiftReceive;
    public void OnEventOpenGiftReceive(int nDay) => EventOpenGiftReceive?.Invoke(nDay);

    // Mounts and their gear

    public event Delegate? EventMountEquip;
    public void OnEventMountEquip() => EventMountEquip?.Invoke();
    public event Delegate<bool>? EventMountLevelUp;
    /// <summary>
    /// Despite the event's name, the flag may be false. A handler should celebrate a new level only
    /// on true and otherwise just refresh what it shows.
    /// </summary>
    public void OnEventMountLevelUp(bool bLevelUp) => EventMountLevelUp?.Invoke(bLevelUp);
    public event Delegate<bool>? EventDisplayMountToggleIsOn;
    public void OnEventDisplayMountToggleIsOn(bool bIsOn) => EventDisplayMountToggleIsOn?.Invoke(bIsOn);
    public event Delegate? EventMountAwakeningLevelUp;
    public void OnEventMountAwakeningLevelUp() => EventMountAwakeningLevelUp?.Invoke();
    public event Delegate? EventMountAttrPotionUse;
    public void OnEventMountAttrPotionUse() => EventMountAttrPotionUse?.Invoke();
    public event Delegate? EventMountItemUse;
    public void OnEventMountItemUse() => EventMountItemUse?.Invoke();
    public event Delegate<int>? EventMountSelected;
    /// <summary>
    /// Mounts are named by int ids, mount gear by Guids. This event and
    /// EventOpenPopupMountAttrPotion have the same signature, so selecting a mount and opening its
    /// potion popup are told apart by the event alone.
    /// </summary>
    public void OnEventMountSelected(int nMountId) => EventMountSelected?.Invoke(nMountId);
    public event Delegate<int>? EventOpenPopupMountAttrPotion;
    public void OnEventOpenPopupMountAttrPotion(int nMountId) => EventOpenPopupMountAttrPotion?.Invoke(nMountId);
    public event Delegate<Guid>? EventMountGearEquip;
    public void OnEventMountGearEquip(Guid guidHeroMountGearId) => EventMountGearEquip?.Invoke(guidHeroMountGearId);
    public event Delegate<Guid>? EventMountGearUnequip;
    public void OnEventMountGearUnequip(Guid guidHeroMountGearId) => EventMountGearUnequip?.Invoke(guidHeroMountGearId);
    public event Delegate<Guid>? EventMountGearRefine;
    public void OnEventMountGearRefine(Guid guidHeroMountGearId) => EventMountGearRefine?.Invoke(guidHeroMountGearId);
    public event Delegate? EventMountGearPickBoxMake;
    public void OnEventMountGearPickBoxMake() => EventMountGearPickBoxMake?.Invoke();
    public event Delegate? EventMountGearPickBoxMakeTotally;
    /// <summary>
    /// Independent of EventMountGearPickBoxMake: making many boxes at once doesn't raise the single
    /// event, and neither says how many were made.
    /// </summary>
    public void OnEventMountGearPickBoxMakeTotally() => EventMountGearPickBoxMakeTotally?.Invoke();
}
