using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// The party: what the server tells. News about a party that the hero has left in the meantime change nothing.
public partial class CsCommandEventManager
{
    static bool IsOn(string strPlayerPrefsKey) => Settings.GetInt(strPlayerPrefsKey) == 1;

    /// <summary>Refused or accepted at once if the player wants it so. While another command waits the player is asked after all.</summary>
    void OnEventEvtPartyInvitationArrived(SEBPartyInvitationArrivedEventBody eventBody)
    {
        var invitation = new CsPartyInvitation(eventBody.invitation);
        MyHero.AddPartyInvitation(invitation);
        if (CsConfiguration.Instance.GetSettingKey(EnPlayerPrefsKey.BlockPartyInvitations) == 1)
            WhenFree(() => SendPartyInvitationRefuse(invitation.No));
        else if (CanSend && IsOn(CsConfiguration.Instance.PlayerPrefsKeyInvitationAutoAccept))
            SendPartyInvitationAccept(invitation.No);
        else
            Hub.OnEventPartyInvitationArrived(invitation);
    }

    void OnEventEvtPartyInvitationCanceled(SEBPartyInvitationCanceledEventBody eventBody)
    {
        MyHero.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationCanceled();
    }

    void OnEventEvtPartyInvitationAccepted(SEBPartyInvitationAcceptedEventBody eventBody)
    {
        MyHero.Party?.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationAccepted();
    }

    void OnEventEvtPartyInvitationRefused(SEBPartyInvitationRefusedEventBody eventBody)
    {
        MyHero.Party?.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationRefused();
    }

    /// <summary>Both sides hear the same: the number is on one of the two lists.</summary>
    void OnEventEvtPartyInvitationLifetimeEnded(SEBPartyInvitationLifetimeEndedEventBody eventBody)
    {
        MyHero.RemovePartyInvitation(eventBody.invitationNo);
        MyHero.Party?.RemovePartyInvitation(eventBody.invitationNo);
        Hub.OnEventPartyInvitationLifetimeEnded();
    }

    void OnEventEvtPartyApplicationArrived(SEBPartyApplicationArrivedEventBody eventBody)
    {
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
        if (MyHero.Party?.GetMember(eventBody.memberId) is not { } member)
            return;
        MyHero.Party.RemoveMember(member.Id);
        Hub.OnEventPartyMemberExit(member, eventBody.banished);
    }

    void OnEventEvtPartyBanished(SEBPartyBanishedEventBody eventBody)
    {
        MyHero.Party = null;
        Hub.OnEventPartyBanished();
    }

    void OnEventEvtPartyMasterChanged(SEBPartyMasterChangedEventBody eventBody)
    {
        if (MyHero.Party is not { } party)
            return;
        party.Master = party.GetMember(eventBody.masterId);
        party.CallRemainingCoolTime = eventBody.callRemainingCoolTime;
        Hub.OnEventPartyMasterChanged();
    }

    /// <summary>The master calls: the hero goes at once if the player wants it so, else the player is asked.</summary>
    void OnEventEvtPartyCall(SEBPartyCallEventBody eventBody)
    {
        var vtPosition = CsMrvnSession.Translate(eventBody.position);
        if (IsOn(CsConfiguration.Instance.PlayerPrefsKeyCallAutoAccept))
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
        foreach (var member in eventBody.members)
        {
            // Whoever fights beside somebody has to know that he is gone.
            if (MyHero.Party?.GetMember(member.id) is { } known && known.IsLoggedIn != member.isLoggedIn)
                Hub.OnEventToastMessage(EnToastType.Normal, string.Format(Text(member.isLoggedIn ? "A36_TXT_BACK" : "A36_TXT_AWAY"), member.name));
            MyHero.Party?.UpdateMember(member);
        }
        Hub.OnEventPartyMembersUpdated();
    }
}
