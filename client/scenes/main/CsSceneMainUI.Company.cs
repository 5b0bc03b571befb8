/*
 * Turns requests from other players into questions and other social events into short messages.
 * PartyQuestions and FriendQuestions build the open requests from the current lists;
 * m_partyQuestions and m_friendQuestions present them. Event handlers update the matching queue,
 * and AskQuestions, which also runs once per second, refreshes both along with the guild's and
 * nation's questions. News that changes the party goes through TellOfParty, because the party
 * decides which requests apply.
 */
namespace Mrvn;

// Party and friends: requests by other players, and short messages about everything else that happens.
public partial class CsSceneMainUI
{
    /// <summary>
    /// Sorted so that the request that ends first comes first, whether it is an invitation or an
    /// application.
    /// </summary>
    readonly Questions m_partyQuestions = new(
        EnTimerModalType.PartyModal,
        () => PartyQuestions().OrderBy(question => question.End),
        bInterrupt: true
    );
    /// <summary>
    /// Friend requests are passed without a remaining time and keep the order of the received list.
    /// </summary>
    readonly Questions m_friendQuestions = new(EnTimerModalType.FriendModal, FriendQuestions, bInterrupt: false);

    static CsFriendManager Friends => CsFriendManager.Instance;

    /// <summary>
    /// The text is a format string. If it has more placeholders than there are arguments,
    /// string.Format throws, so a text and its calls must change together.
    /// </summary>
    static void Toast(string strKey, params ReadOnlySpan<object?> arguments) =>
        Hub.OnEventToastMessage(EnToastType.Normal, string.Format(Text(strKey), arguments));

    void AskQuestions()
    {
        // While a response is pending, a request the player has just accepted may still be listed,
        // and it isn't known yet whether it was refused.
        if (!CsCommandEventManager.Instance.WaitResponse)
            m_partyQuestions.AskAgain(); // whatever is still open was refused, for example because the party is full
        m_friendQuestions.Update();
        GuildQuestions.Update();
        NationQuestions.Update();
    }

    // Party

    /// <summary>Invitations are shown to a hero without a party or alone in one. A party leader is asked to accept applicants.</summary>
    static IEnumerable<Question> PartyQuestions()
    {
        // A hero alone in a party has a count of 1 and still sees invitations; with a second
        // member the count is 2 and none are shown.
        var invitations = MyHero.Party is { PartyMemberList.Count: > 1 } ? [] : MyHero.PartyInvitationList;
        return
        [
            .. invitations.Select(invitation => new Question(invitation, string.Format(Text("A36_TXT_03001"), invitation.InviterName),
                () => CsCommandEventManager.Instance.SendPartyInvitationAccept(invitation.No),
                () => CsCommandEventManager.Instance.SendPartyInvitationRefuse(invitation.No),
                invitation.RemainingTime
            )),
            .. (MyHero.Party?.PartyApplicationList ?? []).Select(application => new Question(
                application,
                string.Format(Text("A36_TXT_03001"), application.ApplicantName),
                () => CsCommandEventManager.Instance.SendPartyApplicationAccept(application.No),
                () => CsCommandEventManager.Instance.SendPartyApplicationRefuse(application.No),
                application.RemainingTime
            )),
        ];
    }

    /// <summary>
    /// Leaving or disbanding belongs here too: without a party there are no applications, and
    /// invitations are offered again.
    /// </summary>
    [Hears("EventPartyInvitationArrived", "EventPartyInvitationCanceled", "EventPartyInvitationRefuse", "EventPartyInvitationLifetimeEnded",
        "EventPartyApplicationArrived",
        "EventPartyApplicationCanceled",
        "EventPartyApplicationAccept",
        "EventPartyApplicationRefuse",
        "EventPartyApplicationLifetimeEnded",
        "EventPartyExit", "EventPartyDisband")]
    void AskPartyQuestions() => m_partyQuestions.Update();

    void OnEventPartyCreate() => TellOfParty("A36_TXT_04001");
    void OnEventPartyMemberEnter(CsPartyMember csPartyMember) => TellOfParty("A36_TXT_04002", csPartyMember.Name);
    void OnEventPartyMemberExit(CsPartyMember csPartyMember, bool bBanished) =>
        TellOfParty(bBanished ? "A36_TXT_04012" : "A36_TXT_04016", csPartyMember.Name);
    void OnEventPartyBanished() => TellOfParty("A36_TXT_04013");
    void OnEventPartyDisbanded() => TellOfParty("A36_TXT_04018");

    [Hears("EventPartyInvitationAccept", "EventPartyApplicationAccepted")]
    void OnPartyJoined() => TellOfParty("A36_TXT_04003");

    /// <summary>
    /// A refusal leaves the hero's party as it was, so the questions aren't updated here.
    /// </summary>
    [Hears("EventPartyInvitationRefused", "EventPartyApplicationRefused")]
    void OnPartyRefused() => Toast("A36_TXT_04004");

    [Hears("EventPartyInvite", "EventPartyApply")]
    void OnPartyAsked() => Toast("A36_TXT_04019");

    void OnEventPartyMasterChanged()
    {
        // Without a party or a master there is nobody to announce.
        if (MyHero.Party?.Master is not { } master)
            return;
        if (master.Id == MyHero.HeroId)
            TellOfParty("A36_TXT_04008");
        else
            TellOfParty("A36_TXT_04009", master.Name);
    }

    /// <summary>Shows a message and updates the open questions, which depend on the party.</summary>
    void TellOfParty(string strKey, params ReadOnlySpan<object?> arguments)
    {
        Toast(strKey, arguments);
        AskPartyQuestions();
    }

    // Friends

    static IEnumerable<Question> FriendQuestions() =>
        Friends.FriendApplicationReceivedList.Select(application => new Question(
            application.No,
            string.Format(Text("A108_TXT_01023"), application.ApplicationName),
        () => Friends.SendFriendApplicationAccept(application.No), () => Friends.SendFriendApplicationRefuse(application.No)));

    /// <summary>A request from someone who is already a friend is accepted automatically.</summary>
    void OnEventFriendApplicationReceived()
    {
        // The last entry is taken for the one that has just arrived. If its sender is already a
        // friend, no question is asked for it here; the accept event then leads to OnFriendGained.
        // An empty list only causes an update.
        Log.Info("OnEventFriendApplicationReceived");
        if (
            Friends.FriendApplicationReceivedList.LastOrDefault() is { } application
            && Friends.GetFriend(application.ApplicationId) != null
        )
            Friends.SendFriendApplicationAccept(application.No);
        else
            m_friendQuestions.Update();
    }

    [Hears("EventFriendApplicationCanceled", "EventFriendApplicationRefuse")]
    void AskFriendQuestions() => m_friendQuestions.Update();

    /// <summary>The list may have been full when the player accepted somebody.</summary>
    void OnEventFriendDelete() => m_friendQuestions.AskAgain();

    /// <summary>
    /// The new friend is expected at the end of the list. If the list is empty, the message is left
    /// out, but the questions are still updated.
    /// </summary>
    [Hears("EventFriendApplicationAccept", "EventFriendApplicationAccepted")]
    void OnFriendGained()
    {
        if (Friends.FriendList.LastOrDefault() is { } friend)
            Toast("A108_TXT_02004", friend.Name);
        AskFriendQuestions();
    }

    void OnEventFriendApplicationRefused() => Toast("A108_TXT_02008");

    void OnEventBlacklistEntryAdd()
    {
        if (Friends.BlacklistEntryList.LastOrDefault() is { } entry)
            Toast("A108_TXT_02009", entry.Name);
    }

    void OnEventBlacklistEntryDelete() => Toast("A108_TXT_02010");

    // Presents

    void OnEventHeroPresent(
        Guid guidSenderId,
        string strSenderName,
        int nSenderNationId,
        Guid guidTargetId,
        string strTargetName,
        int nTargetNationId,
        CsPresent? csPresent
    )
    {
        // Shown only if the present is flagged for it and both nations are found. In the message,
        // placeholders 0 and 1 are the sender's nation and name, 2 and 3 the receiver's.
        if (
            csPresent is { IsMessageSend: true }
            && CsGameData.Instance.GetNation(nSenderNationId) is { } from
            && CsGameData.Instance.GetNation(nTargetNationId) is { } to
        )
            Hub.OnEventToastSystem(string.Format(csPresent.MessageText, from.Name, strSenderName, to.Name, strTargetName));
    }

    void OnEventPresentReceived()
    {
        // If the entry has no present, the message still appears: string.Format writes a null name
        // as empty text.
        if (CsPresentManager.Instance.CsHeroReceivedPresentList.LastOrDefault() is { } present)
            Toast("A108_TXT_01038", present.SenderName, present.Present?.Name);
    }

    void OnEventPresentReplyReceived(Guid guidSenderId, string strSenderName) => Toast("A108_TXT_THANKS", strSenderName);

    void OnEventPresentSend(int nPresentId)
    {
        // An unknown present has no price to show, so both messages are dropped.
        if (CsGameData.Instance.GetPresent(nPresentId) is not { } present)
            return;
        Toast("A108_TXT_06001", present.RequiredDia);
        Toast("A108_TXT_06002");
    }
}
