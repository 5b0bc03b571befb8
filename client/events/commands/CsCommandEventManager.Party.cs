/*
 * Sends the player's party requests and applies the answers to MyHero.Party and to the hero's own
 * lists of invitations and applications. Values that a handler needs again, such as a member's id
 * or an application's number, are stored in fields by the callback given to Command. Some return
 * codes are expected refusals and get a toast of their own before Succeeded sees the rest. Invite
 * ties two requests together: without a party it sends a creation, whose handler then sends the
 * invitation.
 */
using ClientCommon;

namespace Mrvn;

// The party: the player's requests. The server decides who belongs to it.
public partial class CsCommandEventManager
{
    /// <summary>
    /// Shared by the requests to change the master, to banish and to invite. The first two read it
    /// back, as their handlers don't take the member from the response.
    /// </summary>
    Guid m_guidMemberId;
    /// <summary>
    /// The default value means that the party was created for its own sake and nobody is to be
    /// invited.
    /// </summary>
    Guid m_guidToInvite;
    /// <summary>
    /// Despite its name it also holds invitation numbers, because every accept or refuse request
    /// goes through AnswerCommand.
    /// </summary>
    long m_lApplicationNo;

    public void SendPartySurroundingHeroList() => WhenFree(() => Command(new PartySurroundingHeroListCommandBody()));

    public void SendPartySurroundingPartyList() => WhenFree(() => Command(new PartySurroundingPartyListCommandBody()));

    /// <summary>
    /// Passing the default id overwrites a hero remembered from an earlier creation, who would
    /// otherwise be invited to this party too.
    /// </summary>
    public void SendPartyCreate() => SendPartyCreate(default);

    /// <param name="guidToInvite">The hero to invite as soon as the party exists.</param>
    void SendPartyCreate(Guid guidToInvite) => Command(new PartyCreateCommandBody(), () => m_guidToInvite = guidToInvite);

    public void SendPartyExit() => Command(new PartyExitCommandBody());

    public void SendPartyMasterChange(Guid guidTargetId) =>
        MemberCommand(guidTargetId, new PartyMasterChangeCommandBody { targetMemberId = guidTargetId });

    public void SendPartyMemberBanish(Guid guidMemberId) =>
        MemberCommand(guidMemberId, new PartyMemberBanishCommandBody { targetMemberId = guidMemberId });

    public void SendPartyInvite(Guid guidHeroId) => MemberCommand(guidHeroId, new PartyInviteCommandBody { targetHeroId = guidHeroId });

    /// <summary>
    /// Invites a hero to the party, which is created first if there is none. Nobody is invited twice, or into a full party.
    /// </summary>
    public void Invite(Guid guidHeroId)
    {
        // The order decides which message the player sees. With a maximum of 4, a party of 4 gives
        // the first toast even if the hero is already invited; a party of 3 with an open
        // invitation to him gives the second; otherwise the request is sent. Open invitations
        // don't count towards the maximum.
        if (MyHero.Party is not { } party)
            SendPartyCreate(guidHeroId);
        else if (party.PartyMemberList.Count >= CsGameConfig.Instance.PartyMemberMaxCount)
            Toast("A36_TXT_04006");
        else if (party.PartyInvitationList.Any(invitation => invitation.TargetId == guidHeroId))
            Toast("A36_TXT_04007");
        else
            SendPartyInvite(guidHeroId);
    }

    /// <summary>
    /// For requests aimed at one hero: the id goes into the body for the server and into the field
    /// for the handler.
    /// </summary>
    void MemberCommand(Guid guidMemberId, CommandBody body) => Command(body, () => m_guidMemberId = guidMemberId);

    public void SendPartyCall() => Command(new PartyCallCommandBody());

    public void SendPartyDisband() => Command(new PartyDisbandCommandBody());

    public void SendPartyApply(Guid guidPartyId) => Command(new PartyApplyCommandBody { partyId = guidPartyId });

    public void SendPartyApplicationAccept(long lApplicationNo) =>
        AnswerCommand(lApplicationNo, new PartyApplicationAcceptCommandBody { applicationNo = lApplicationNo });

    public void SendPartyApplicationRefuse(long lApplicationNo) =>
        AnswerCommand(lApplicationNo, new PartyApplicationRefuseCommandBody { applicationNo = lApplicationNo });

    public void SendPartyInvitationAccept(long lInvitationNo) =>
        AnswerCommand(lInvitationNo, new PartyInvitationAcceptCommandBody { invitationNo = lInvitationNo });

    public void SendPartyInvitationRefuse(long lInvitationNo) =>
        AnswerCommand(lInvitationNo, new PartyInvitationRefuseCommandBody { invitationNo = lInvitationNo });

    /// <summary>A reply to another hero must not be dropped: its dialog has already closed.</summary>
    void AnswerCommand(long lNo, CommandBody body) => WhenFree(() => Command(body, () => m_lApplicationNo = lNo));

    void OnEventResPartySurroundingHeroList(int nReturnCode, PartySurroundingHeroListResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventPartySurroundingHeroList([.. responseBody.heroes.Select(hero => new CsSimpleHero(hero))]);
    }

    void OnEventResPartySurroundingPartyList(int nReturnCode, PartySurroundingPartyListResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            Hub.OnEventPartySurroundingPartyList([.. responseBody.parties.Select(party => new CsSimpleParty(party))]);
    }

    void OnEventResPartyCreate(int nReturnCode, PartyCreateResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_001", 1))
            return;
        // The party must be set before the invitation below is sent, because the handler of that
        // invitation adds it to MyHero.Party and does nothing without one.
        MyHero.Party = new(responseBody.party);
        Hub.OnEventPartyCreate();
        // The second half of Invite for a hero without a party. The field isn't cleared here, but
        // each creation request writes it anew, so it can't carry over to the next party.
        if (m_guidToInvite != default)
            SendPartyInvite(m_guidToInvite);
    }

    void OnEventResPartyExit(int nReturnCode, PartyExitResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_002", 1))
            return;
        // Members, invitations to others and applications received hang on the party object and go
        // with it. The hero's own invitations and applications are on MyHero and stay.
        MyHero.Party = null;
        Hub.OnEventPartyExit();
    }

    void OnEventResPartyMemberBanish(int nReturnCode, PartyMemberBanishResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_003", 3))
            return;
        // If the party has gone in the meantime the removal is skipped, yet Hub is still told.
        MyHero.Party?.RemoveMember(m_guidMemberId);
        Hub.OnEventPartyMemberBanish(m_guidMemberId);
    }

    void OnEventResPartyCall(int nReturnCode, PartyCallResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_004", 4))
            return;
        // The wait starts from the configured time, not from the response, and is skipped without
        // a party. When the master changes, the server sends the remaining time instead.
        MyHero.Party?.CallRemainingCoolTime = CsGameConfig.Instance.PartyCallCoolTime;
        Hub.OnEventPartyCall();
    }

    void OnEventResPartyDisband(int nReturnCode, PartyDisbandResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_005", 2))
            return;
        MyHero.Party = null;
        Hub.OnEventPartyDisband();
    }

    void OnEventResPartyApply(int nReturnCode, PartyApplyResponseBody responseBody)
    {
        // These refusals mean that the list the player chose from is out of date.
        var strOutdated = nReturnCode switch
        {
            101 => "A36_TXT_04022",
            103 => "A36_TXT_04021",
            105 => "A36_TXT_04006",
            106 => "A36_TXT_04020",
            _ => null,
        };
        // These codes are taken out before Succeeded, so that they get their own toast and Hub is
        // told to have the list requested again. Code 105, for example, shows the same text as a
        // full party in Invite and stores no application. Codes outside the switch, 0 included,
        // give null and go on to Succeeded.
        if (strOutdated != null)
        {
            Toast(strOutdated);
            Hub.OnEventPartySurroundingPartyListRequest();
        }
        else if (Succeeded(nReturnCode, "A36_ERROR_006", 4))
        {
            var application = new CsPartyApplication(responseBody.app);
            // The hero's own applications are kept on MyHero, since he has no party to hold them.
            // Those that others send to his party are on the party.
            MyHero.AddPartyApplication(application);
            Hub.OnEventPartyApply(application);
        }
    }

    void OnEventResPartyApplicationAccept(int nReturnCode, PartyApplicationAcceptResponseBody responseBody)
    {
        const int nPartyFull = 104;
        // A full party is an expected refusal: the player gets a toast, and the application stays
        // on the list.
        if (nReturnCode == nPartyFull)
            Toast("A36_TXT_04006");
        else if (Succeeded(nReturnCode, "A36_ERROR_007", 3) && MyHero.Party is { } party)
        {
            var member = new CsPartyMember(responseBody.acceptedMember);
            party.AddMember(member);
            // The response brings the new member, but the application is found by the number
            // remembered when the answer was sent. If the hero has left the party by now, this
            // whole branch is skipped and Hub isn't told.
            party.RemovePartyApplication(m_lApplicationNo);
            Hub.OnEventPartyApplicationAccept(member);
        }
    }

    void OnEventResPartyApplicationRefuse(int nReturnCode, PartyApplicationRefuseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_008", 3))
            return;
        MyHero.Party?.RemovePartyApplication(m_lApplicationNo);
        Hub.OnEventPartyApplicationRefuse();
    }

    void OnEventResPartyMasterChange(int nReturnCode, PartyMasterChangeResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_012", 4))
            return;
        // Without a party the right side isn't evaluated either, so the second use of Party can't
        // fail on null.
        MyHero.Party?.Master = MyHero.Party.GetMember(m_guidMemberId);
        Hub.OnEventPartyMasterChange();
    }

    void OnEventResPartyInvite(int nReturnCode, PartyInviteResponseBody responseBody)
    {
        const int nBlocked = 103;
        // Return codes have a meaning per command: 103 is a block here but an outdated list in
        // OnEventResPartyApply, and 104 is an outdated list here but a full party in
        // OnEventResPartyApplicationAccept. Don't share these tables.
        var strOutdated = nReturnCode switch { 102 => "A36_TXT_04023", 104 => "A36_TXT_04005", _ => null };
        if (strOutdated != null)
        {
            Toast(strOutdated);
            Hub.OnEventPartySurroundingHeroListRequest();
        }
        else if (nReturnCode == nBlocked)
            Toast("A15_TXT_02001");
        else if (Succeeded(nReturnCode, "A36_ERROR_009", 5) && MyHero.Party is { } party)
        {
            var invitation = new CsPartyInvitation(responseBody.invitation);
            party.AddPartyInvitation(invitation);
            Hub.OnEventPartyInvite(invitation);
        }
    }

    void OnEventResPartyInvitationAccept(int nReturnCode, PartyInvitationAcceptResponseBody responseBody)
    {
        // The texts are those of OnEventResPartyApply, but the numbers differ: the text for 103
        // here belongs to 105 there.
        var strToast = nReturnCode switch { 101 => "A36_TXT_04022", 103 => "A36_TXT_04006", _ => null };
        if (strToast != null)
            Toast(strToast);
        else if (Succeeded(nReturnCode, "A36_ERROR_010", 2))
        {
            MyHero.Party = new(responseBody.party);
            // The field holds an invitation number here, and the list is the hero's own, not the
            // one of the party just joined.
            MyHero.RemovePartyInvitation(m_lApplicationNo);
            Hub.OnEventPartyInvitationAccept();
        }
    }

    void OnEventResPartyInvitationRefuse(int nReturnCode, PartyInvitationRefuseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A36_ERROR_011", 1))
            return;
        MyHero.RemovePartyInvitation(m_lApplicationNo);
        Hub.OnEventPartyInvitationRefuse();
    }
}
