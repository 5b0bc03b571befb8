/*
 * Applies what the server reports about guild membership: applications, invitations, ranks,
 * banishment and the notice. A handler first updates the guild, rank or list concerned, then
 * raises its event, so listeners read the new state. News that touches no state held here, such as
 * a member entering or leaving, is passed straight on. Changes to the guild object are skipped
 * when the hero has none, though the event still goes out.
 */
using ClientCommon;

namespace Mrvn;

// What other members do in the guild or with the hero. News of a guild that the hero has since left changes nothing.
public partial class CsGuildManager
{
    public event Delegate? EventGuildApplicationAccepted;
    public event Delegate<string>? EventGuildApplicationRefused;
    public event Delegate? EventGuildApplicationCountUpdated;
    public event Delegate<Guid, string>? EventGuildMemberEnter;
    /// <summary>
    /// The bool tells whether the member was banished or left otherwise.
    /// </summary>
    public event Delegate<Guid, string, bool>? EventGuildMemberExit;
    /// <summary>
    /// Carries the id of the continent the hero was on before, for the return there.
    /// </summary>
    public event Delegate<int>? EventGuildBanished;
    public event Delegate<Guid, Guid, string, int>? EventHeroGuildInfoUpdated;
    public event Delegate<CsHeroGuildInvitation>? EventGuildInvitationArrived;
    public event Delegate<Guid, string>? EventGuildInvitationRefused;
    public event Delegate<Guid, Guid, string>? EventGuildInvitationLifetimeEnded;
    /// <summary>
    /// The appointer's id, name and grade come first, then the appointee's; both halves have the
    /// same types, so a swap would compile.
    /// </summary>
    public event Delegate<Guid, string, int, Guid, string, int>? EventGuildAppointed;
    public event Delegate<Guid, string, Guid, string>? EventGuildMasterTransferred;
    public event Delegate? EventGuildNoticeChanged;

    void OnEventEvtGuildApplicationAccepted(SEBGuildApplicationAcceptedEventBody eventBody)
    {
        // Join runs before the event so that listeners already find the hero in the guild.
        Join(eventBody.guild, eventBody.memberGrade, eventBody.maxHp);
        EventGuildApplicationAccepted?.Invoke();
    }

    void OnEventEvtGuildApplicationRefused(SEBGuildApplicationRefusedEventBody eventBody)
    {
        // The message has just an id, so the guild's name is taken from the stored application. An
        // id that isn't in the list is ignored, without an event.
        if (m_listCsHeroGuildApplication.Find(application => application.Id == eventBody.applicationId) is not { } refused)
            return;
        m_listCsHeroGuildApplication.Remove(refused);
        EventGuildApplicationRefused?.Invoke(refused.GuildName);
    }

    void OnEventEvtGuildApplicationCountUpdated(SEBGuildApplicationCountUpdatedEventBody eventBody)
    {
        // With no guild the assignment is skipped, but the event below is still raised.
        m_csGuild?.ApplicationCount = eventBody.count;
        EventGuildApplicationCountUpdated?.Invoke();
    }

    void OnEventEvtGuildMemberEnter(SEBGuildMemberEnterEventBody eventBody) =>
        EventGuildMemberEnter?.Invoke(eventBody.heroId, eventBody.name);
    void OnEventEvtGuildMemberExit(SEBGuildMemberExitEventBody eventBody) =>
        EventGuildMemberExit?.Invoke(eventBody.heroId, eventBody.name, eventBody.isBanished);

    void OnEventEvtGuildBanished(SEBGuildBanishedEventBody eventBody)
    {
        // Membership is cleared before the event, so listeners that move the hero no longer see
        // him as a member.
        Leave(eventBody.maxHp, eventBody.hp, eventBody.previousNationId);
        EventGuildBanished?.Invoke(eventBody.previousContinentId);
    }

    void OnEventEvtHeroGuildInfoUpdated(SEBHeroGuildInfoUpdatedEventBody eventBody) =>
        EventHeroGuildInfoUpdated?.Invoke(eventBody.heroId, eventBody.guildId, eventBody.guildName, eventBody.guildMemberGrade);

    void OnEventEvtGuildInvitationArrived(SEBGuildInvitationArrivedEventBody eventBody)
    {
        // With no listener the invitation is not stored either, so the list holds just those that
        // were announced. The check also lets the event be called directly below.
        if (EventGuildInvitationArrived == null)
            return;
        m_listCsHeroGuildInvitation.Add(new(eventBody.invitation));
        // Passes the entry just added, so listeners hold the same object as the list and can find
        // it there again.
        EventGuildInvitationArrived(m_listCsHeroGuildInvitation[^1]);
    }

    void OnEventEvtGuildInvitationRefused(SEBGuildInvitationRefusedEventBody eventBody) =>
        EventGuildInvitationRefused?.Invoke(eventBody.targetId, eventBody.targetName);

    void OnEventEvtGuildInvitationLifetimeEnded(SEBGuildInvitationLifetimeEndedEventBody eventBody)
    {
        // The invited hero may be someone else, in which case the local list is left alone.
        // RemoveAll also copes with an id that is no longer in the list.
        if (eventBody.targetId == MyHero.HeroId)
            m_listCsHeroGuildInvitation.RemoveAll(invitation => invitation.Id == eventBody.invitationId);
        EventGuildInvitationLifetimeEnded?.Invoke(eventBody.invitationId, eventBody.targetId, eventBody.targetName);
    }

    void OnEventEvtGuildAppointed(SEBGuildAppointedEventBody eventBody)
    {
        // Appointments of other members reach this handler too; the hero's own rank changes just
        // when he is the appointee, while the event is raised in both cases.
        if (eventBody.appointeeId == MyHero.HeroId)
            m_csGuildMemberGrade = CsGameData.Instance.GetGuildMemberGrade(eventBody.appointeeGrade);
        EventGuildAppointed?.Invoke(
            eventBody.appointerId,
            eventBody.appointerName,
            eventBody.appointerGrade,
            eventBody.appointeeId,
            eventBody.appointeeName,
            eventBody.appointeeGrade
        );
    }

    void OnEventEvtGuildMasterTransferred(SEBGuildMasterTransferredEventBody eventBody)
    {
        // The message has no grade, so the new master's rank is looked up from the constant
        // c_nMaster.
        if (eventBody.transfereeId == MyHero.HeroId)
            m_csGuildMemberGrade = CsGameData.Instance.GetGuildMemberGrade(c_nMaster);
        EventGuildMasterTransferred?.Invoke(
            eventBody.transfererId,
            eventBody.transfererName,
            eventBody.transfereeId,
            eventBody.transfereeName
        );
    }

    void OnEventEvtGuildNoticeChanged(SEBGuildNoticeChangedEventBody eventBody)
    {
        m_csGuild?.Notice = eventBody.notice;
        EventGuildNoticeChanged?.Invoke();
    }
}
