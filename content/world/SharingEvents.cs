/*
 * Sets up one invitation event and two gift lists, one for the player who invites and one for the
 * friend who accepts. The rows of both lists carry the event's id, and their order gives the
 * reward numbers.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>Rewards for players who bring friends, and for the friends.</summary>
    [Feature]
    void SharingEvents()
    {
        const int textKey = 2, both = 1;
        // The offset of zero fixes the start and end to UTC, whatever the time zone of the server.
        // The id 1 is repeated by hand in both reward tables and must change in all three places
        // together.
        _data.sharingEvents += [new()
        {
            eventId = 1,
            contentType = textKey,
            content = "SHARING_INVITATION",
            rewardRange = both,
            senderRewardLimitCount = 5,
            targetLevel = 5,
            startTime = new(2020, 1, 1, 0, 0, 0, TimeSpan.Zero),
            endTime = new(2050, 1, 1, 0, 0, 0, TimeSpan.Zero),
            imageName = "",
            descriptionKey1 = "SHARING_TITLE",
            descriptionKey2 = "SHARING_DESC",
        }];
        (int Item, int Count)[] sender = [(Ids.Item.SupplyBox, 3), (Ids.Item.DiaPouch, 5)],
            receiver = [(Ids.Item.SupplyBox, 2), (Ids.Item.SmallExpPotion, 3)];
        // Reward numbers start at 1 here and again in the receiver table, so a number identifies a
        // gift only together with its table.
        _data.sharingEventSenderRewards +=
        [
            .. sender.Select(
                (gift, i) =>
                    new WPDSharingEventSenderReward
                    {
                        eventId = 1,
                        rewardNo = i + 1,
                        itemId = gift.Item,
                        itemOwned = true,
                        itemCount = gift.Count,
                    }
            ),
        ];
        _data.sharingEventReceiverRewards +=
        [
            .. receiver.Select(
                (gift, i) =>
                    new WPDSharingEventReceiverReward
                    {
                        eventId = 1,
                        rewardNo = i + 1,
                        itemId = gift.Item,
                        itemOwned = true,
                        itemCount = gift.Count,
                    }
            ),
        ];
    }
}
