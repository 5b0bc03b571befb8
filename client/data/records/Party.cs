/*
 * Keeps the state of the hero's party: members, master, call cooldown, and the open applications
 * and invitations. The constructor fills it from a packet, and later events change it through the
 * add, remove and update methods. Members are found by Guid, applications and invitations by
 * number. The lists don't check for duplicates, so callers must not add the same entry twice.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The hero's party.</summary>
[Properties]
public partial class CsParty
{
    [As("Id")] readonly Guid m_guid;
    /// <summary>
    /// Refers to an object in the member list, not to a copy, so UpdateMember changes the master's
    /// values too.
    /// </summary>
    [As("Master")] CsPartyMember? m_csPartyMemberMaster;
    [Deadline] float m_flCallRemainingCoolTime;
    readonly List<CsPartyMember> m_listCsPartyMember = [];
    readonly List<CsPartyApplication> m_listCsPartyApplication = [];
    readonly List<CsPartyInvitation> m_listCsPartyInvitation = [];

    /// <summary>
    /// The order matters: the master is looked up among the members, so they have to be added
    /// first. A master id that isn't among them leaves Master null. The cooldown is assigned
    /// through its property and not its field, because the field is a deadline.
    /// </summary>
    public CsParty(PDParty party)
    {
        (m_guid, CallRemainingCoolTime) = (party.id, party.callRemainingCoolTime);
        AddMembers(party.members);
        m_csPartyMemberMaster = GetMember(party.masterId);
    }

    /// <summary>
    /// Replaces the whole list instead of adding to it; null empties it. The members are new
    /// objects, so on an existing party Master and other references have to be looked up again
    /// afterwards.
    /// </summary>
    public void AddMembers(PDPartyMember[]? members)
    {
        m_listCsPartyMember.Clear();
        m_listCsPartyMember.AddRange((members ?? []).Select(member => new CsPartyMember(member)));
    }

    public CsPartyMember? GetMember(Guid guidMemberId) => m_listCsPartyMember.Find(guidMemberId, member => member.Id);
    public void AddMember(CsPartyMember csPartyMember) => m_listCsPartyMember.Add(csPartyMember);
    /// <summary>
    /// Removes the first member with this id and leaves Master as it is, so a change of master has
    /// to be set separately.
    /// </summary>
    public void RemoveMember(Guid guidMemberId) => m_listCsPartyMember.RemoveFirst(guidMemberId, member => member.Id);
    /// <summary>
    /// Changes the existing object, so references to it stay valid. A member who isn't in the list
    /// is ignored.
    /// </summary>
    public void UpdateMember(PDPartyMember member) => GetMember(member.id)?.UpdatePartyMember(member);

    public CsPartyApplication? GetPartyApplication(long lNo) => m_listCsPartyApplication.Find(lNo, application => application.No);
    public void AddPartyApplication(CsPartyApplication csPartyApplication) => m_listCsPartyApplication.Add(csPartyApplication);
    /// <summary>
    /// Only takes the application off the list; a hero who was accepted has to be added with
    /// AddMember.
    /// </summary>
    public void RemovePartyApplication(long lNo) => m_listCsPartyApplication.RemoveFirst(lNo, application => application.No);

    public CsPartyInvitation? GetPartyInvitation(long lNo) => m_listCsPartyInvitation.Find(lNo, invitation => invitation.No);
    public void AddPartyInvitation(CsPartyInvitation csPartyInvitation) => m_listCsPartyInvitation.Add(csPartyInvitation);
    public void RemovePartyInvitation(long lNo) => m_listCsPartyInvitation.RemoveFirst(lNo, invitation => invitation.No);
}

[Packet<PDPartyMember>]
public partial class CsPartyMember
{
    [From("id"), As("Id")] readonly Guid m_guid;
    /// <summary>
    /// Not readonly, because UpdatePartyMember looks the job up again.
    /// </summary>
    [As(null)] CsJob m_csJob;
    int m_nLevel;
    long m_lBattlePower;
    int m_nMaxHp;
    int m_nHp;
    bool m_bIsLoggedIn;

    public CsJob Job => m_csJob;

    /// <summary>
    /// Overwrites everything that can change, but not the id, by which GetMember has found this
    /// object.
    /// </summary>
    public void UpdatePartyMember(PDPartyMember member)
    {
        m_csJob = CsGameData.Instance.GetJob(member.jobId)!;
        (m_nLevel, m_lBattlePower, m_nMaxHp, m_nHp, m_bIsLoggedIn) = (
            member.level,
            member.battlePower,
            member.maxHP,
            member.hp,
            member.isLoggedIn
        );
    }
}

[Packet<PDPartyApplication>]
public partial class CsPartyApplication
{
    /// <summary>The server doesn't send this: the lifetime of an application is one of the game's constants.</summary>
    readonly float m_flRemainingTime = Time.Real + CsGameConfig.Instance.PartyApplicationLifetime;
}

[Packet<PDPartyInvitation>]
public partial class CsPartyInvitation
{
    /// <summary>The server doesn't send this: the lifetime of an invitation is one of the game's constants.</summary>
    readonly float m_flRemainingTime = Time.Real + CsGameConfig.Instance.PartyInvitationLifetime;
}

/// <summary>A party nearby that the hero could join.</summary>
[Packet<PDSimpleParty>]
public partial class CsSimpleParty
{
    [From("id"), As("Id")] readonly Guid m_guid;
    /// <summary>
    /// A simple hero rather than a CsPartyMember, because this party is described without a member
    /// list.
    /// </summary>
    [From("master"), As("Master")] readonly CsSimpleHero m_csSimpleHeroMaster;
}
