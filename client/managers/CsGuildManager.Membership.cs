/*
 * Handles how the hero joins and leaves a guild, and how members and applications are managed.
 * Creating a guild and accepting an invitation both end in Join; exiting goes through Leave, which
 * calls Reset and then, through it, ForgetWork. Several requests store their target or text in a
 * field, through the callback given to Command, because the reply handler needs it to update the
 * lists or the notice. Handlers change the state first and raise their event last. Member and
 * application lists are refilled as a whole from their replies.
 */
using ClientCommon;

namespace Mrvn;

// Joining, leaving and leading a guild.
public partial class CsGuildManager
{
    const int c_nMaster = 1;

    /// <summary>
    /// Holds the moment on the Time.Real clock when the wait ends, not a length of time;
    /// MustWaitToJoin subtracts the present time from it.
    /// </summary>
    [Deadline] float m_flGuildRejoinRemainingTime;
    [Daily] int m_nDailyGuildApplicationCount;
    [Daily] DateTime m_dtGuildApplicationCountDate;
    /// <summary>
    /// Set from the member tab reply and raised by one here after each successful banishment.
    /// </summary>
    [Daily] int m_nDailyBanishmentCount;
    [Daily] DateTime m_dtBanishmentCountDate;
    /// <summary>
    /// The hero's own applications to guilds, emptied on joining one. Those that others have sent
    /// to the hero's guild are in m_listCsGuildApplication, which is emptied on leaving.
    /// </summary>
    readonly List<CsHeroGuildApplication> m_listCsHeroGuildApplication = [];
    readonly List<CsHeroGuildInvitation> m_listCsHeroGuildInvitation = [];
    readonly List<CsGuildMember> m_listCsGuildMember = [];
    readonly List<CsGuildApplication> m_listCsGuildApplication = [];
    /// <summary>
    /// Shared by accepting and refusing an application, since both replies remove the entry with
    /// this id.
    /// </summary>
    Guid m_guidAppId;
    Guid m_guidBanishMemberId;
    Guid m_guidInvitationId;
    /// <summary>
    /// The notice as sent. It becomes the guild's notice only when the server has agreed, so a
    /// refused text never replaces the current one.
    /// </summary>
    string m_strNoticeTemp = "";

    /// <summary>The player has asked for the menu, when this many views had been opened.</summary>
    int? m_nMenuAsked;

    public event Delegate<List<CsSimpleGuild>>? EventGuildList;
    public event Delegate? EventGuildCreate;
    public event Delegate? EventGuildApply;
    public event Delegate? EventGuildMemberTabInfo;
    public event Delegate? EventGuildApplicationList;
    public event Delegate? EventGuildApplicationAccept;
    public event Delegate? EventGuildApplicationRefuse;
    public event Delegate<int>? EventGuildExit;
    public event Delegate? EventGuildMemberBanish;
    public event Delegate? EventGuildInvite;
    public event Delegate? EventGuildInvitationAccept;
    public event Delegate? EventGuildInvitationRefuse;
    public event Delegate? EventGuildNoticeSet;
    public event Delegate? EventGuildAppoint;
    public event Delegate? EventGuildMasterTransfer;

    /// <summary>Whether the hero must still wait before joining a guild, and how many whole minutes.</summary>
    public bool MustWaitToJoin(out int nMinutes)
    {
        // The cast drops the fraction: 150 seconds left give 2, and 59 give 0 although the hero
        // must still wait. Once the wait is over the number is zero or negative, so use it only
        // when the method returns true.
        nMinutes = (int)((m_flGuildRejoinRemainingTime - Time.Real) / 60);
        return m_flGuildRejoinRemainingTime >= Time.Real;
    }

    public void SendGuildList() => WhenFree(() => Command(new GuildListCommandBody()));
    public void SendGuildCreate(string strGuildName) => Command(new GuildCreateCommandBody { guildName = strGuildName });
    public void SendGuildApply(Guid guidId) => Command(new GuildApplyCommandBody { guildId = guidId });
    public void SendGuildMemberTabInfo() => WhenFree(() => Command(new GuildMemberTabInfoCommandBody()));
    public void SendGuildApplicationList() => WhenFree(() => Command(new GuildApplicationListCommandBody()));
    public void SendGuildExit() => Command(new GuildExitCommandBody());
    public void SendGuildInvite(Guid guidHeroId) => Command(new GuildInviteCommandBody { heroId = guidHeroId });
    public void SendGuildMasterTransfer(Guid guidTargetMemberId) =>
        Command(new GuildMasterTransferCommandBody { targetMemberId = guidTargetMemberId });

    public void SendGuildAppoint(Guid guidTargetMemberId, int nTargetMemberGrade) =>
        Command(new GuildAppointCommandBody { targetMemberId = guidTargetMemberId, targetMemberGrade = nTargetMemberGrade });

    public void SendGuildApplicationAccept(Guid guidAppId) =>
        Command(new GuildApplicationAcceptCommandBody { applicationId = guidAppId }, () => m_guidAppId = guidAppId);

    public void SendGuildApplicationRefuse(Guid guidAppId) =>
        Command(new GuildApplicationRefuseCommandBody { applicationId = guidAppId }, () => m_guidAppId = guidAppId);

    public void SendGuildMemberBanish(Guid guidMemberId) =>
        Command(new GuildMemberBanishCommandBody { targetMemberId = guidMemberId }, () => m_guidBanishMemberId = guidMemberId);

    public void SendGuildInvitationAccept(Guid guidInvitationId) =>
        Answer(guidInvitationId, new GuildInvitationAcceptCommandBody { invitationId = guidInvitationId });

    public void SendGuildInvitationRefuse(Guid guidInvitationId) =>
        Answer(guidInvitationId, new GuildInvitationRefuseCommandBody { invitationId = guidInvitationId });

    /// <summary>
    /// Both answers remember the invitation, but only the refusal's reply looks it up; accepting
    /// empties the whole list in Join.
    /// </summary>
    void Answer(Guid guidInvitationId, CommandBody body) => Command(body, () => m_guidInvitationId = guidInvitationId);

    public void SendGuildNoticeSet(string strNotice) =>
        Command(new GuildNoticeSetCommandBody { notice = strNotice }, () => m_strNoticeTemp = strNotice);

    // The menu opens when the member list arrives, but only if the player asked for the menu and has opened nothing else since.

    public void AskForMenu()
    {
        // The number of opened views marks the moment of asking. If it is 7 now and another view
        // opens before the list arrives, it no longer matches and the menu stays closed.
        m_nMenuAsked = EscapeKey.Opened;
        SendGuildMemberTabInfo();
    }

    /// <summary>Returns whether the player is still waiting for the menu, and clears the request.</summary>
    public bool TakeMenuRequest()
    {
        // With no request pending this compares null with a number, which is false. Clearing the
        // field afterwards means that one request can open the menu once at most.
        var bAsked = m_nMenuAsked == EscapeKey.Opened;
        m_nMenuAsked = null;
        return bAsked;
    }

    /// <summary>Shows some of the refusals as a toast instead of a popup.</summary>
    bool SucceededOrToast(int nReturnCode, string strKey, int nKnown, params ReadOnlySpan<int> toasts)
    {
        // Codes that are not listed, including success, take the usual path through Succeeded.
        // Creating a guild lists 105 and 106, so these two become toasts and other failures are
        // reported as usual.
        if (!toasts.Contains(nReturnCode))
            return Succeeded(nReturnCode, strKey, nKnown);
        // The text is passed on as non-null, so list only codes for which FailureText has a
        // message.
        CsGameEventUIToUI.Instance.OnEventToastMessage(EnToastType.Normal, FailureText(nReturnCode, strKey, nKnown)!);
        return false;
    }

    /// <summary>The response to what pages ask by themselves. A player whose hero has just left the guild needn't be told.</summary>
    bool SucceededInGuild(int nReturnCode, string strKey, int nKnown) => m_csGuild != null && Succeeded(nReturnCode, strKey, nKnown);

    void OnEventResGuildList(int nReturnCode, GuildListResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "", 0))
            EventGuildList?.Invoke([.. responseBody.guilds.Select(guild => new CsSimpleGuild(guild))]);
    }

    // Joining

    void Join(PDGuild guild, int nMemberGrade, int nMaxHp)
    {
        // Applications and invitations still open have no use once a guild has taken the hero in.
        m_listCsHeroGuildApplication.Clear();
        m_listCsHeroGuildInvitation.Clear();
        m_csGuild = new(guild);
        m_csGuildMemberGrade = CsGameData.Instance.GetGuildMemberGrade(nMemberGrade);
        // Comes after the guild and the grade are set, so that whatever reacts to the new strength
        // finds the hero already a member.
        ApplyStrength(nMaxHp);
    }

    void OnEventResGuildCreate(int nReturnCode, GuildCreateResponseBody responseBody)
    {
        if (!SucceededOrToast(nReturnCode, "A58_ERROR_002", 6, 105, 106))
            return;
        (MyHero.OwnDia, MyHero.UnOwnDia) = (responseBody.ownDia, responseBody.unOnwDia);
        Join(responseBody.guild, responseBody.guildMemberGrade, responseBody.maxHP);
        EventGuildCreate?.Invoke();
    }

    /// <summary>Who applies to all guilds may have been taken in by one of them meanwhile.</summary>
    void OnEventResGuildApply(int nReturnCode, GuildApplyResponseBody responseBody)
    {
        // The guild check comes first, so a late reply is dropped without any message, whether it
        // succeeded or failed. Otherwise it would put an application back into the list that Join
        // has just emptied.
        if (m_csGuild != null || !SucceededOrToast(nReturnCode, "A58_ERROR_003", 8, 102, 106, 107))
            return;
        m_listCsHeroGuildApplication.Add(new(responseBody.application));
        (m_nDailyGuildApplicationCount, m_dtGuildApplicationCountDate) = (responseBody.dailyApplicationCount, responseBody.date);
        EventGuildApply?.Invoke();
    }

    void OnEventResGuildInvitationAccept(int nReturnCode, GuildInvitationAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_011", 3))
            return;
        Join(responseBody.guild, responseBody.memberGrade, responseBody.maxHp);
        EventGuildInvitationAccept?.Invoke();
    }

    void OnEventResGuildInvitationRefuse(int nReturnCode, GuildInvitationRefuseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_012", 1))
            return;
        // The reply handler reads no id from the response, so the entry is found by the one
        // remembered in Answer.
        m_listCsHeroGuildInvitation.RemoveAll(invitation => invitation.Id == m_guidInvitationId);
        EventGuildInvitationRefuse?.Invoke();
    }

    void OnEventResGuildInvite(int nReturnCode, GuildInviteResponseBody responseBody)
    {
        // Nothing is stored for an invitation sent to someone else; the event only tells listeners
        // that it went out.
        if (SucceededOrToast(nReturnCode, "A58_ERROR_010", 8, 104, 106, 107, 108))
            EventGuildInvite?.Invoke();
    }

    // Leaving

    /// <summary>Ends everything the hero was doing for the guild. Joining another one requires a waiting time.</summary>
    void Leave(int nMaxHp, int nHp, int nPreviousNationId)
    {
        // Must come before Reset, which discards the guild and the quests that auto play was
        // working on.
        StopAutoPlay(null, m_enGuildPlayAutoState);
        GuildRejoinRemainingTime = CsGameConfig.Instance.GuildRejoinIntervalTime;
        Reset();
        // A hero on the island is set to enter the previous continent next. The nation is set in
        // either case, and the continent's id reaches listeners through EventGuildExit.
        if (IsOnIsland)
            MyHero.MyHeroEnterType = EnMyHeroEnterType.PrevContinent;
        MyHero.InitEntranceLocationParam = nPreviousNationId;
        // Applied last, when the guild and its grade are gone, with the values that the server
        // worked out for a hero without a guild.
        ApplyStrength(nMaxHp, nHp);
    }

    public void Reset()
    {
        (m_csGuild, m_csGuildMemberGrade) = (null, null);
        // Today's donation count is cleared together with the contribution points. The counts for
        // applications, banishments and hunting starts are left alone.
        m_nDailyGuildDonationCount = m_nTotalGuildContributionPoint = m_nGuildContributionPoint = m_nGuldPoint = 0;
        // The guild is already null at this point, so the update calls inside run for a hero
        // without one.
        ForgetWork();
        m_listCsGuildMember.Clear();
        m_listCsGuildApplication.Clear();
    }

    /// <summary>Discards the guild quests in progress. The daily limits already used up stay used up.</summary>
    void ForgetWork()
    {
        (m_csHeroGuildFarmQuest, m_bInteraction, m_bSpellInjection, m_bGuildDefense) = (null, false, false, false);
        (m_csGuildMission, m_nMissionProgressCount, m_csGuildMissionMonster, m_csHeroGuildHuntingQuest) = (null, 0, null, null);
        // These calls come after the fields are cleared, so that they announce the final state.
        // The farm quest and the mission were cleared above and pass false; nothing above clears
        // the supply support, so its call passes true.
        UpdateGuildSupplySupportState(true);
        UpdateGuildFarmQuestState(false);
        UpdateGuildMission(false);
    }

    void OnEventResGuildExit(int nReturnCode, GuildExitResponseBody responseBody)
    {
        // This code is dropped before Succeeded sees it, so the player gets no message and the
        // hero stays in the guild.
        const int nUntold = 103;
        if (nReturnCode == nUntold || !Succeeded(nReturnCode, "A58_ERROR_008", 2))
            return;
        Leave(responseBody.maxHp, responseBody.hp, responseBody.previousNationId);
        // Raised after Leave, so listeners find no guild, and need the continent from the
        // argument.
        EventGuildExit?.Invoke(responseBody.previousContinentId);
    }

    // Leading

    void OnEventResGuildMemberTabInfo(int nReturnCode, GuildMemberTabInfoResponseBody responseBody)
    {
        if (!SucceededInGuild(nReturnCode, "A58_ERROR_004", 1))
        {
            // Withdraws the request when the list is refused or the hero has no guild. Left in
            // place, it could open the menu when a later reply arrives that the player did not ask
            // for.
            m_nMenuAsked = null;
            return;
        }
        // Replaces the earlier list, so members who have left since the last reply disappear.
        m_listCsGuildMember.Refill(responseBody.members.Select(member => new CsGuildMember(member)));
        (m_nDailyBanishmentCount, m_dtBanishmentCountDate) = (responseBody.dailyBanishmentCount, responseBody.date);
        EventGuildMemberTabInfo?.Invoke();
    }

    void OnEventResGuildApplicationList(int nReturnCode, GuildApplicationListResponseBody responseBody)
    {
        if (!SucceededInGuild(nReturnCode, "A58_ERROR_005", 2))
            return;
        m_listCsGuildApplication.Refill(responseBody.applications.Select(application => new CsGuildApplication(application)));
        EventGuildApplicationList?.Invoke();
    }

    void OnEventResGuildApplicationAccept(int nReturnCode, GuildApplicationAcceptResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_006", 5))
            return;
        // Only the application is removed; the accepted hero is not added to the member list here,
        // which is refilled by the next member tab reply.
        m_listCsGuildApplication.RemoveAll(application => application.Id == m_guidAppId);
        EventGuildApplicationAccept?.Invoke();
    }

    void OnEventResGuildApplicationRefuse(int nReturnCode, GuildApplicationRefuseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_007", 3))
            return;
        m_listCsGuildApplication.RemoveAll(application => application.Id == m_guidAppId);
        EventGuildApplicationRefuse?.Invoke();
    }

    void OnEventResGuildMemberBanish(int nReturnCode, GuildMemberBanishResponseBody responseBody)
    {
        // The meaning of a code depends on the command: 105 is silent here but becomes a toast
        // when creating a guild, and exiting is silent on 103.
        const int nUntold = 105;
        if (nReturnCode == nUntold || !Succeeded(nReturnCode, "A58_ERROR_009", 4))
            return;
        // The handler takes no count from this reply, so it adds one itself; the next member tab
        // reply overwrites the result with the server's number.
        m_nDailyBanishmentCount++;
        m_listCsGuildMember.RemoveAll(member => member.Id == m_guidBanishMemberId);
        EventGuildMemberBanish?.Invoke();
    }

    void OnEventResGuildNoticeSet(int nReturnCode, GuildNoticeSetResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0013", 3))
            return;
        // Skipped if the hero no longer has a guild; the event follows regardless.
        m_csGuild?.Notice = m_strNoticeTemp;
        EventGuildNoticeSet?.Invoke();
    }

    void OnEventResGuildAppoint(int nReturnCode, GuildAppointResponseBody responseBody)
    {
        // No grade is changed here, so the member list keeps the old one until it is refilled.
        if (Succeeded(nReturnCode, "A58_ERROR_0014", 6))
            EventGuildAppoint?.Invoke();
    }

    void OnEventResGuildMasterTransfer(int nReturnCode, GuildMasterTransferResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A58_ERROR_0015", 3))
            return;
        // The hero's own grade changes with the transfer, and the reply says which one it is now.
        // The entries in the member list are not touched.
        m_csGuildMemberGrade = CsGameData.Instance.GetGuildMemberGrade(responseBody.memberGrade);
        EventGuildMasterTransfer?.Invoke();
    }
}
