namespace Mrvn;

// The hero's guild: invitations, ranks, and leaving it.
public partial class CsSceneMainUI
{
    const int c_nMaster = 1, c_nPlainMember = 4;

    static CsGuildManager Guilds => CsGuildManager.Instance;

    static string? OfficeOf(int nGrade) => CsGameData.Instance.GetGuildMemberGrade(nGrade)?.Name;

    // Heroes without a guild receive invitations; members receive calls.

    Questions GuildQuestions =>
        field ??= new(EnTimerModalType.GuildModal, () => Guilds.Guild == null ? Invitations : GuildCalls, bInterrupt: false);

    static IEnumerable<Question> Invitations =>
        Guilds.HeroGuildInvitationList.Select(invitation => new Question(
            invitation.Id,
            string.Format(Text("A58_TXT_02016"), invitation.InviterName, invitation.GuildName),
        () => Guilds.SendGuildInvitationAccept(invitation.Id),
        () => Guilds.SendGuildInvitationRefuse(invitation.Id),
        invitation.RemainingTime
    ));

    [Hears("EventGuildInvitationArrived", "EventGuildInvitationAccept", "EventGuildInvitationRefuse", "EventGuildCreate")]
    void AskGuildQuestions() => GuildQuestions.Update();

    void OnEventGuildInvitationRefused(Guid guidTargetId, string strTargetName) => Toast("A58_TXT_02008", strTargetName);

    /// <summary>
    /// Both sides are notified: the invited hero moves on to the next invitation, and the inviter is told that nobody accepted.
    /// </summary>
    void OnEventGuildInvitationLifetimeEnded(Guid guidInvitationId, Guid guidTargetId, string strTargetName)
    {
        if (guidTargetId == MyHero.HeroId)
            AskGuildQuestions();
        else
            Toast("A58_TXT_02008", strTargetName);
    }

    /// <summary>Tells the player at once what others have decided.</summary>
    void Alert(string strKey, params ReadOnlySpan<object?> arguments) => Run(AlertMember(string.Format(Text(strKey), arguments)));

    /// <summary>While the player answers a question, the hero may leave the guild, and then it is no news any more.</summary>
    IEnumerator<Wait> AlertMember(string strMessage)
    {
        var guidGuild = Guilds.GuildId;
        while (m_csPanelModal.IsQuestion)
            yield return Wait.Frame;
        if (Guilds.GuildId == guidGuild)
            Hub.OnEventAlert(strMessage);
    }

    // Applications

    void OnEventGuildApply()
    {
        if (m_trPopupGuildApply == null)
            Toast("A58_TXT_02004");
    }

    void OnEventGuildApplicationAccepted()
    {
        AskGuildQuestions();
        Alert("A58_TXT_01008", Guilds.GuildName);
    }

    void OnEventGuildApplicationRefused(string strGuildName) => Alert("A58_TXT_01009", strGuildName);

    // Ranks

    void OnEventGuildAppointed(
        Guid guidAppointerId,
        string strAppointerName,
        int nAppointerGrade,
        Guid guidAppointeeId,
        string strAppointeeName,
        int nAppointeeGrade
    )
    {
        if (guidAppointeeId != MyHero.HeroId)
            return;
        if (nAppointeeGrade == c_nPlainMember)
            Alert("A58_TXT_01007", strAppointerName, OfficeOf(nAppointerGrade));
        else
            Alert("A58_TXT_01006", strAppointerName, OfficeOf(nAppointerGrade), OfficeOf(nAppointeeGrade));
    }

    void OnEventGuildMasterTransferred(Guid guidTransfererId, string strTransfererName, Guid guidTransfereeId, string strTransfereeName)
    {
        if (guidTransfereeId == MyHero.HeroId)
            Alert("A58_TXT_01006", strTransfererName, OfficeOf(c_nMaster), OfficeOf(c_nMaster));
    }

    void OnEventOpenPopupGuildBlessing() => Popup.Open<CsPopupGuildBlessing>("GUI/MainUI/PopupGuildBlessing", this);

    // The guild menu, and leaving the guild

    void OnEventGuildMemberTabInfo()
    {
        if (Guilds.TakeMenuRequest() && m_csPopupMain == null)
            Hub.OnEventPopupOpen(EnMainMenu.Guild, EnSubMenu.GuildMember, null);
    }

    void OnEventGuildBanished(int nPreviousContinentId)
    {
        Alert("A58_TXT_01010");
        LeaveGuild(nPreviousContinentId);
    }

    void OnEventGuildExit(int nPreviousContinentId) => LeaveGuild(nPreviousContinentId);

    /// <summary>The guild's calls no longer concern the hero, whichever guild he joins next. He may already be on his way home.</summary>
    void LeaveGuild(int nPreviousContinentId)
    {
        m_listCsGuildCall.Clear();
        AskGuildQuestions();
        if (CsGuildManager.IsOnIsland && CsIngameData.Instance.Scene is not CsSceneIngameContinent)
            LoadContinentScene(nPreviousContinentId);
    }
}
