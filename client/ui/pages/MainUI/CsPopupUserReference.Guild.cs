/*
 * Adds the guild buttons to the popup: BindGuildDeeds wires them once from InitializeUI, and
 * DrawGuildDeeds ends each Draw by deciding which are visible. A click sends a request through
 * Guilds and leaves the popup open until one of the event handlers here closes it; only a
 * banishment over the daily limit closes it without a request. The buttons act on m_target, while
 * the rank checks need m_csGuildMember, which is set only when the hero was picked as a guild
 * member.
 */
namespace Mrvn;

// Inviting a hero to the guild, and what its officers can do with a member.
public partial class CsPopupUserReference
{
    /// <summary>
    /// A lower number is a higher rank, so "stands above" is written as a smaller-than test.
    /// </summary>
    const int c_nMaster = 1, c_nVice = 2, c_nOfficer = 3, c_nPlainMember = 4;

    CsGuildMember? m_csGuildMember;

    static CsGuildManager Guilds => CsGuildManager.Instance;

    void BindGuildDeeds()
    {
        BindDeed("ButtonGuildInvite", "A15_BTN_00006", OnClickGuildInvite);
        BindDeed("ButtonGuildMasterTransfer", "A15_BTN_00012", () => Guilds.SendGuildMasterTransfer(m_target.Id));
        BindDeed("ButtonGuildSubMasterAppoint", "A15_BTN_00013", () => Guilds.SendGuildAppoint(m_target.Id, c_nVice));
        BindDeed("ButtonGuildLoadAppoint", "A15_BTN_00014", () => Guilds.SendGuildAppoint(m_target.Id, c_nOfficer));
        BindDeed("ButtonGuildDismissAppointment", "A15_BTN_00015", () => Guilds.SendGuildAppoint(m_target.Id, c_nPlainMember));
        BindDeed("ButtonGuildMemberBanish", "A15_BTN_00016", OnClickGuildMemberBanish);
    }

    void DrawGuildDeeds()
    {
        Show(
            "ButtonGuildInvite",
            m_target.NationId != null
                && IsCompatriot
                && m_target.Level >= Config.GuildRequiredHeroLevel
                && Guilds is { Guild: not null, MyGuildMemberGrade.InvitationEnabled: true }
        );
        // The player falls back to the lowest rank and the target to 0, so nobody opened without a
        // guild member record passes any comparison below. An officer (3) viewing a plain member
        // (4) gets only the banish button; a vice (2) viewing an officer (3) gets dismissal and
        // banishment.
        var (nOwn, nTheirs) = (
            Guilds.MyGuildMemberGrade?.MemberGrade ?? c_nPlainMember,
            m_csGuildMember?.GuildMemberGrade?.MemberGrade ?? 0
        );
        var bAbove = nOwn < nTheirs;
        Show("ButtonGuildMasterTransfer", nOwn == c_nMaster && nTheirs == c_nVice);
        Show("ButtonGuildSubMasterAppoint", nOwn == c_nMaster && nTheirs > c_nVice);
        Show("ButtonGuildLoadAppoint", bAbove && nOwn <= c_nVice && nTheirs != c_nOfficer);
        Show("ButtonGuildDismissAppointment", bAbove && nOwn <= c_nVice && nTheirs < c_nPlainMember);
        Show("ButtonGuildMemberBanish", bAbove);
    }

    void OnClickGuildInvite() => Guilds.SendGuildInvite(m_target.Id);

    void OnClickGuildMemberBanish()
    {
        if (Guilds.DailyBanishmentCount < Config.GuildDailyBanishmentMaxCount)
        {
            Guilds.SendGuildMemberBanish(m_target.Id);
            return;
        }
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A58_TXT_02011"));
        Close();
    }

    void OnEventGuildInvite()
    {
        Hub.OnEventToastMessage(EnToastType.Normal, Text("公会邀请"));
        Close();
    }

    void OnEventGuildMemberExit(Guid guidMemberId)
    {
        // Opened any other way, the popup stays open, since its other buttons still apply.
        if (m_csGuildMember != null && guidMemberId == m_target.Id)
            Close();
    }

    [Hears("EventGuildMasterTransfer", "EventGuildAppoint", "EventGuildMemberBanish")]
    void OnGuildDeedDone() => Close();
}
