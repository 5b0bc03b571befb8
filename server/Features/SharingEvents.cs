using WebCommon;

namespace Server;

/// <summary>Friends who join through a shared link. When they reach the event's level, both sides get rewards by mail.</summary>
sealed class SharingEvents : Rules
{
    const int Both = 1, SenderOnly = 2, ReceiverOnly = 3;

    /// <summary>
    /// An account can join through only one link, and only if its sender was here first. Returns whether this link counts.
    /// </summary>
    public bool Thank(Account newcomer, Guid heroId, Guid senderId, int eventId)
    {
        if (
            RunningEvent(eventId) is not { } sharing
            || Game.People.Hero(senderId) is not { } sender
            || Game.People.Account(sender.Peek<HeroSheet>().AccountId) is not { } host
            || newcomer.Peek<AccountSheet>() is not { SharingEventId: 0 } sheet || host.Peek<AccountSheet>().Created >= sheet.Created
            || !sheet.Heroes.Contains(heroId)
            || Game.People.Hero(heroId) is not { } hero
            || hero.Peek<HeroSheet>().Level < sharing.targetLevel
        )
            return false;
        newcomer.Sheet.SharingEventId = eventId;
        if (sharing.rewardRange is Both or ReceiverOnly)
            The<Mails>().Send(hero, "LETTER_TITLE_RECEIVER", "LETTER_TEXT_RECEIVER",
                Data.Many(Data.Rows.sharingEventReceiverRewards, row => row.eventId, eventId).Select(row => (row.itemId, row.itemCount)));
        var friends = host.State<Friends>().Came;
        friends[eventId] = friends.GetValueOrDefault(eventId) + 1;
        if (sharing.rewardRange is Both or SenderOnly && friends[eventId] <= sharing.senderRewardLimitCount)
            The<Mails>().Send(sender, "LETTER_TITLE_SENDER", "LETTER_TEXT_SENDER",
                Data.Many(Data.Rows.sharingEventSenderRewards, row => row.eventId, eventId).Select(row => (row.itemId, row.itemCount)));
        return true;
    }

    /// <summary>The event's start and end are read as local time, as in the clients.</summary>
    WPDSharingEvent? RunningEvent(int eventId) =>
        Data.One(Data.Rows.sharingEvents, row => row.eventId, eventId) is { } row
        && row.startTime.DateTime <= Now.DateTime
        && Now.DateTime < row.endTime.DateTime
            ? row
            : null;

    sealed class Friends
    {
        /// <summary>How many friends have joined, by event.</summary>
        public Dictionary<int, int> Came = [];
    }
}
