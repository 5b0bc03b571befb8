/*
 * Handles invitations to parties and applications for them, from sending to the answer or the end
 * of their time. A request is open for as long as it is in its dictionary: answering it, the end
 * of its party and the sweep in ForgetOldRequests take it out, and only that sweep looks at Until.
 * When two heroes have asked each other, the second request is never stored and Join runs at once.
 * The callers of Join check beforehand that the party has room and the newcomer no company.
 */
using ClientCommon;

namespace Server;

/// <summary>Ways into a party: invitations and applications. Both expire after a while.</summary>
sealed partial class Parties
{
    readonly Dictionary<long, (PDPartyInvitation Paper, DateTimeOffset Until)> _invitations = [];
    readonly Dictionary<long, (PDPartyApplication Paper, DateTimeOffset Until)> _applications = [];

    /// <summary>
    /// Any member may invite, not just the master. The target must be another hero of the same
    /// nation (102), in play and not blocked (103), and without company (104).
    /// </summary>
    PartyInviteResponseBody PartyInvite(Hero hero, PartyInviteCommandBody command)
    {
        var party = PartyOf(hero) ?? throw Refuse(101);
        var target = The<Profiles>().Known(command.targetHeroId);
        Require(target != null && target != hero && target.Peek<HeroSheet>().NationId == hero.Sheet.NationId, 102);
        Require(target.Session != null && !Friends.HasBlocked(target, hero), 103);
        Require(!HasCompany(target), 104);
        // A party has at most one open invitation for a hero, whichever member sent it.
        Require(
            !IsFull(party) && !_invitations.Values.Any(open => open.Paper.partyId == party.Id && open.Paper.targetId == target.Id),
            105
        );
        var invitation = new PDPartyInvitation
        {
            no = Game.NewId(),
            partyId = party.Id,
            targetId = target.Id,
            targetName = target.Peek<HeroSheet>().Name,
            inviterId = hero.Id,
            inviterName = hero.Sheet.Name,
        };
        // The target's earlier request isn't removed here. It goes with the target's own party
        // when Join ends that, or in the next ForgetOldRequests, because its hero now has company.
        if (HasAsked(target, hero))
            Unite(hero, target, party, invitation);
        else
        {
            _invitations[invitation.no] = (invitation, Now.AddSeconds(Data.Config.partyInvitationLifetime));
            Tell(target, new SEBPartyInvitationArrivedEventBody { invitation = invitation });
        }
        return new() { invitation = invitation };
    }

    /// <summary>Two heroes who have asked each other needn't answer. The one who asked first joins, as if by an application.</summary>
    void Unite(Hero hero, Hero target, Party party, PDPartyInvitation invitation)
    {
        // Join comes first, so that the party shown to the target already lists it.
        Join(target, party);
        Tell(hero, new SEBPartyInvitationAcceptedEventBody { invitationNo = invitation.no });
        Tell(target, new SEBPartyApplicationAcceptedEventBody { party = Shown(party) });
    }

    /// <summary>Whether a hero wants to be in a party with another, in whichever of the two.</summary>
    bool HasAsked(Hero hero, Hero other) =>
        _invitations.Values.Any(open => open.Paper.inviterId == hero.Id && open.Paper.targetId == other.Id)
        || _applications.Values.Any(open => open.Paper.applicantId == hero.Id && PartyOf(open.Paper.partyId)?.Master == other.Id);

    PartyInvitationAcceptResponseBody PartyInvitationAccept(Hero hero, PartyInvitationAcceptCommandBody command)
    {
        Require(_invitations.TryGetValue(command.invitationNo, out var open) && open.Paper.targetId == hero.Id, 102);
        var party = PartyOf(open.Paper.partyId) ?? throw Refuse(101);
        Require(!HasCompany(hero), 102);
        Require(!IsFull(party), 103);
        // Left in, the invitation would be reported as expired by the next sweep, since the hero
        // now has company.
        _invitations.Remove(command.invitationNo);
        Join(hero, party);
        Answer(open.Paper, new SEBPartyInvitationAcceptedEventBody { invitationNo = command.invitationNo });
        return new() { party = Shown(party) };
    }

    /// <summary>The invitation may have expired while the answer was on its way. Then there is nothing left to decline.</summary>
    void PartyInvitationRefuse(Hero hero, PartyInvitationRefuseCommandBody command)
    {
        if (!_invitations.TryGetValue(command.invitationNo, out var open) || open.Paper.targetId != hero.Id)
            return;
        _invitations.Remove(command.invitationNo);
        Answer(open.Paper, new SEBPartyInvitationRefusedEventBody { invitationNo = command.invitationNo });
    }

    PartyApplyResponseBody PartyApply(Hero hero, PartyApplyCommandBody command)
    {
        var party = PartyOf(command.partyId) ?? throw Refuse(101);
        var master = Game.People.Hero(party.Master) ?? throw Refuse(101);
        // A hero alone in its own party has no company and passes the first check; the second
        // keeps it from applying to that very party.
        Require(!HasCompany(hero) && party.Master != hero.Id, 102);
        Require(master.Peek<HeroSheet>().NationId == hero.Sheet.NationId, 103);
        Require(!_applications.Values.Any(open => open.Paper.partyId == party.Id && open.Paper.applicantId == hero.Id), 104);
        Require(!IsFull(party), 105);
        // An application is only taken while the master is in play; when the master logs out,
        // LetRequestsEnd lets it expire.
        Require(master.Session != null, 106);
        var application = new PDPartyApplication
        {
            no = Game.NewId(),
            partyId = party.Id,
            applicantId = hero.Id,
            applicantName = hero.Sheet.Name,
        };
        // The master has invited this hero, or has applied to the party this hero leads. The
        // number in the event then belongs to an application that was never stored, and the reply
        // carries the same one.
        if (HasAsked(master, hero))
        {
            Join(hero, party);
            Tell(hero, new SEBPartyApplicationAcceptedEventBody { applicationNo = application.no, party = Shown(party) });
        }
        else
        {
            _applications[application.no] = (application, Now.AddSeconds(Data.Config.partyApplicationLifetime));
            Tell(master, new SEBPartyApplicationArrivedEventBody { app = application });
        }
        return new() { app = application };
    }

    PartyApplicationAcceptResponseBody PartyApplicationAccept(Hero hero, PartyApplicationAcceptCommandBody command)
    {
        // Led runs first, so a hero who doesn't lead a party is refused before the application is
        // looked up.
        var (party, applicant) = (Led(hero), ApplicantOf(hero, command.applicationNo));
        Require(applicant?.Session != null && !HasCompany(applicant), 103);
        Require(!IsFull(party), 104);
        _applications.Remove(command.applicationNo);
        // The master is left out of the news, because the reply describes the new member.
        Join(applicant, party, except: hero);
        Tell(applicant, new SEBPartyApplicationAcceptedEventBody { applicationNo = command.applicationNo, party = Shown(party) });
        return new() { acceptedMember = Described(applicant.Id) };
    }

    void PartyApplicationRefuse(Hero hero, PartyApplicationRefuseCommandBody command)
    {
        Led(hero);
        // An applicant who is no longer known gets no news, but the application is removed all the
        // same.
        if (ApplicantOf(hero, command.applicationNo) is { } applicant)
            Tell(applicant, new SEBPartyApplicationRefusedEventBody { applicationNo = command.applicationNo });
        _applications.Remove(command.applicationNo);
    }

    /// <summary>Requests also expire when the hero has found company.</summary>
    [Every(1)]
    void ForgetOldRequests()
    {
        foreach (var (no, open) in _invitations.Where(open => open.Value.Until <= Now || HasCompany(open.Value.Paper.targetId)).ToArray())
        {
            _invitations.Remove(no);
            Tell(Known(open.Paper.targetId, open.Paper.inviterId), new SEBPartyInvitationLifetimeEndedEventBody { invitationNo = no });
        }
        foreach (
            var (no, open) in _applications.Where(open => open.Value.Until <= Now || HasCompany(open.Value.Paper.applicantId)).ToArray()
        )
        {
            _applications.Remove(no);
            // The master is looked up now and not when the application was made, so after a change
            // the new master is told.
            Tell(
                Known(open.Paper.applicantId, PartyOf(open.Paper.partyId)?.Master ?? default),
                new SEBPartyApplicationLifetimeEndedEventBody { applicationNo = no }
            );
        }
    }

    /// <summary>A hero who comes back doesn't see earlier requests, so they expire now and can be sent again.</summary>
    void LetRequestsEnd(Hero hero)
    {
        // Only requests this hero would have to answer end here. Moving Until instead of removing
        // them leaves it to the next ForgetOldRequests to tell both sides.
        foreach (var (no, open) in _invitations.Where(open => open.Value.Paper.targetId == hero.Id).ToArray())
            _invitations[no] = open with { Until = Now };
        foreach (var (no, open) in _applications.Where(open => PartyOf(open.Value.Paper.partyId)?.Master == hero.Id).ToArray())
            _applications[no] = open with { Until = Now };
    }

    /// <summary>
    /// A hero who isn't known counts as having no company, so its requests stay until their time is
    /// up.
    /// </summary>
    bool HasCompany(Guid heroId) => Game.People.Hero(heroId) is { } hero && HasCompany(hero);

    /// <summary>The party is over, so nobody has to answer its requests any more.</summary>
    void ForgetRequestsOf(Party party)
    {
        foreach (var (no, open) in _invitations.Where(open => open.Value.Paper.partyId == party.Id).ToArray())
        {
            _invitations.Remove(no);
            Tell(Known(open.Paper.targetId), new SEBPartyInvitationCanceledEventBody { invitationNo = no });
        }
        foreach (var (no, open) in _applications.Where(open => open.Value.Paper.partyId == party.Id).ToArray())
        {
            _applications.Remove(no);
            Tell(Known(open.Paper.applicantId), new SEBPartyApplicationRefusedEventBody { applicationNo = no });
        }
    }

    /// <summary>Shows the open applications to the party's new master, and no longer to the previous one.</summary>
    void AskNewMaster(Party party, Hero? before = null)
    {
        // party.Master must already be the new one. The applications keep their numbers and their
        // remaining time.
        foreach (var (no, open) in _applications.Where(open => open.Value.Paper.partyId == party.Id))
        {
            if (before != null)
                Tell(before, new SEBPartyApplicationCanceledEventBody { applicationNo = no });
            Tell(Known(party.Master), new SEBPartyApplicationArrivedEventBody { app = open.Paper });
        }
    }

    Hero? ApplicantOf(Hero master, long applicationNo)
    {
        // The comparison of parties keeps a master from answering applications to somebody else's
        // party. The result is null when the applicant isn't known.
        Require(_applications.TryGetValue(applicationNo, out var open) && open.Paper.partyId == master.Peek<HeroSheet>().PartyId, 101);
        return Game.People.Hero(open.Paper.applicantId);
    }

    /// <summary>Only an inviter who is still in the party has a list with this invitation.</summary>
    void Answer(PDPartyInvitation invitation, SEBServerEventBody news) =>
        Tell(Known(invitation.inviterId).Where(inviter => inviter.Peek<HeroSheet>().PartyId == invitation.partyId), news);

    /// <summary>
    /// Drops ids without a hero and lists each hero once. Unlike Present, it keeps heroes who have
    /// no session.
    /// </summary>
    IEnumerable<Hero> Known(params Guid[] ids) => ids.Select(Game.People.Hero).OfType<Hero>().Distinct();
}
