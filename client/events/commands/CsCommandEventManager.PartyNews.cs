/*
 * Applies what the server reports unasked about the party, its members, invitations and
 * applications. Two pairs of lists matter: MyHero holds the invitations he received and the
 * applications he sent, while MyHero.Party holds the invitations it sent and the applications it
 * received. Handlers change the right list or the party first and tell Hub afterwards. An arriving
 * invitation may be answered at once through the requests that the player would use, so their
 * response handlers finish the work.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// The party: news from the server. News about a party that the hero has already left changes nothing.
public partial class CsCommandEventManager
{
    /// <summary>
    /// Only a stored 1 counts as on; any other number is off.
    /// </summary>
    static bool IsOn(string strPlayerPrefsKey) => Settings.GetInt(strPlayerPrefsKey) == 1;

    /// <summary>
    /// Refuses or accepts at once if the player's options say so. While another command is pending, the player is asked instead of
    /// accepting.
    /// </summary>
    void OnEventEvtPartyInvitationArrived(SEBPartyInvitationArrivedEventBody eventBody)
    {
        var invitation = new CsPartyInvitation(eventBody.invitation);
        // Entered even if it is refused at once, because the handlers of the answer and of a
        // cancellation remove it from this list by its number.
        MyHero.AddPartyInvitation(invitation);
        // Blocking is checked first, so a player with both options on refuses. The refusal needs
        // no check of CanSend, since it waits through WhenFree until it can be sent.
        if (CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.BlockPartyInvitations) == 1)
            SendPartyInvitationRefuse(invitation.No);
        else if (CanSend && IsOn(CsConfiguration.Instance.PlayerPrefsKeyInvitationAutoAccept))
            SendPartyInvitationAccept(invitation.No);
        else
            Hub.OnEventPartyInvitationArrived(invitation);
    }

    void OnEventEvtPartyInvitationCanceled(SEBPartyInvitationCanceledEventBody eventBody)
    {
        // Another party has withdrawn its invitation, so it is on the hero's list and not on his
        // party's.
        MyHero.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationCanceled();
    }

    void OnEventEvtPartyInvitationAccepted(SEBPartyInvitationAcceptedEventBody eventBody)
    {
        // This is the inviting side: the answered invitation is one that the hero's party sent.
        // The new member isn't added here but by OnEventEvtPartyMemberEnter.
        MyHero.Party?.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationAccepted();
    }

    void OnEventEvtPartyInvitationRefused(SEBPartyInvitationRefusedEventBody eventBody)
    {
        MyHero.Party?.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationRefused();
    }

    /// <summary>Sent to both sides: the invitation is on one of the two lists.</summary>
    void OnEventEvtPartyInvitationLifetimeEnded(SEBPartyInvitationLifetimeEndedEventBody eventBody)
    {
        MyHero.RemovePartyInvitation(eventBody.invitationNo);
        MyHero.Party?.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationLifetimeEnded();
    }

    void OnEventEvtPartyApplicationArrived(SEBPartyApplicationArrivedEventBody eventBody)
    {
        // An application can only be shown to a hero with a party, so without one Hub isn't told
        // either.
        if (MyHero.Party is not { } party)
            return;
        var application = new CsPartyApplication(eventBody.app);
        party.AddPartyApplication(application);
        Hub.OnEventPartyApplicationArrived(application);
    }

    void OnEventEvtPartyApplicationCanceled(SEBPartyApplicationCanceledEventBody eventBody)
    {
        MyHero.Party?.RemovePartyApplication(eventBody.applicationNo);
        Hub.OnEventPartyApplicationCanceled();
    }

    void OnEventEvtPartyApplicationAccepted(SEBPartyApplicationAcceptedEventBody eventBody)
    {
        // The applicant's side: his application leaves his own list, and the event brings the
        // whole party he now belongs to, which replaces the value of MyHero.Party.
        MyHero.RemovePartyApplication(eventBody.applicationNo);
        MyHero.Party = new(eventBody.party);
        Hub.OnEventPartyApplicationAccepted();
    }

    void OnEventEvtPartyApplicationRefused(SEBPartyApplicationRefusedEventBody eventBody)
    {
        MyHero.RemovePartyApplication(eventBody.applicationNo);
        Hub.OnEventPartyApplicationRefused();
    }

    void OnEventEvtPartyApplicationLifetimeEnded(SEBPartyApplicationLifetimeEndedEventBody eventBody)
    {
        // The event doesn't say whether the hero applied or his party was applied to, so the
        // number is removed from both lists.
        MyHero.RemovePartyApplication(eventBody.applicationNo);
        MyHero.Party?.RemovePartyApplication(eventBody.applicationNo);
        Hub.OnEventPartyApplicationLifetimeEnded();
    }

    void OnEventEvtPartyMemberEnter(SEBPartyMemberEnterEventBody eventBody)
    {
        if (MyHero.Party is not { } party)
            return;
        var member = new CsPartyMember(eventBody.member);
        party.AddMember(member);
        Hub.OnEventPartyMemberEnter(member);
    }

    void OnEventEvtPartyMemberExit(SEBPartyMemberExitEventBody eventBody)
    {
        // Fetched before the removal because Hub gets the member himself, together with whether he
        // was banished. With no party, or an id that isn't in it, nothing happens.
        if (MyHero.Party?.GetMember(eventBody.memberId) is not { } member)
            return;
        MyHero.Party.RemoveMember(member.Id);
        Hub.OnEventPartyMemberExit(member, eventBody.banished);
    }

    void OnEventEvtPartyBanished(SEBPartyBanishedEventBody eventBody)
    {
        // Setting null needs no check for a party. From here on, the handlers that test
        // MyHero.Party ignore late news about the old one.
        MyHero.Party = null;
        Hub.OnEventPartyBanished();
    }

    void OnEventEvtPartyMasterChanged(SEBPartyMasterChangedEventBody eventBody)
    {
        if (MyHero.Party is not { } party)
            return;
        // The event carries only the id, so the new master must already be among the members for
        // GetMember to find him.
        party.Master = party.GetMember(eventBody.masterId);
        party.CallRemainingCoolTime = eventBody.callRemainingCoolTime;
        Hub.OnEventPartyMasterChanged();
    }

    /// <summary>
    /// The party leader is calling: the hero goes at once if the player's options say so; otherwise the player is asked. Between two places
    /// there is no hero who could go.
    /// </summary>
    void OnEventEvtPartyCall(SEBPartyCallEventBody eventBody)
    {
        // Translated once, before the choice, so that both ways out get the position in the
        // client's coordinates.
        var vtPosition = CsMrvnSession.Translate(eventBody.position);
        if (IsOn(CsConfiguration.Instance.PlayerPrefsKeyCallAutoAccept) && CsGameData.Instance.MyHeroTransform != null)
            ToIngame.OnEventPartyCalled(eventBody.continentId, eventBody.nationId, vtPosition);
        else
            Hub.OnEventPartyCalled(eventBody.continentId, eventBody.nationId, vtPosition);
    }

    void OnEventEvtPartyDisbanded(SEBPartyDisbandedEventBody eventBody)
    {
        MyHero.Party = null;
        Hub.OnEventPartyDisbanded();
    }

    void OnEventEvtPartyMembersUpdated(SEBPartyMembersUpdatedEventBody eventBody)
    {
        // The server's member data goes to the party as it is. Without a party each update is
        // skipped, but Hub is still told.
        foreach (var member in eventBody.members)
            MyHero.Party?.UpdateMember(member);
        Hub.OnEventPartyMembersUpdated();
    }
}
