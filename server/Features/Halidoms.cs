/*
 * Keeps each hero's relics of the current week and pays two kinds of reward for them: one for
 * completing an element's set, and a numbered series for the amount found. All access goes through
 * ShrineOf, which empties the record when a new week has begun, so no timer is needed. Find fills
 * the record, and the two commands check it and note what has been claimed.
 */
using ClientCommon;

namespace Server;

/// <summary>Relics from the altar of fear, collected from Monday to Sunday.</summary>
sealed class Halidoms : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // ShrineOf instead of a plain read, so that a hero who was away over Sunday isn't shown
        // last week's relics.
        var shrine = ShrineOf(hero);
        (login.weeklyFearAltarHalidoms, login.weeklyRewardReceivedFearAltarHalidomElementals) = (
            shrine.Found.ToArray(),
            shrine.Elements.ToArray()
        );
        login.weeklyFearAltarHalidomCollectionRewardNo = shrine.RewardNo;
    }

    /// <summary>A hero has found a relic. One that it already has doesn't count again.</summary>
    public void Find(Hero hero, int halidomId)
    {
        var shrine = ShrineOf(hero);
        // Keeps the ids in Found distinct, so Found.Count is the number of different relics that
        // the collection rewards ask for.
        if (shrine.Found.Contains(halidomId))
            return;
        shrine.Found.Add(halidomId);
        Tell(hero, new SEBFearAltarHalidomAcquisitionEventBody { weekDateTime = shrine.Monday, halidomId = halidomId });
    }

    FearAltarHalidomElementalRewardReceiveResponseBody FearAltarHalidomElementalRewardReceive(
        Hero hero,
        FearAltarHalidomElementalRewardReceiveCommandBody command
    )
    {
        var (shrine, element) = (
            ShrineOf(hero),
            Data.One(Data.Rows.fearAltarHalidomElementals, row => row.halidomElementalId, command.elementalId)
        );
        var needed = Data.Many(Data.Rows.fearAltarHalidoms, row => row.halidomElementalId, command.elementalId);
        // The test for Count is needed because All is true for an empty list: an element without
        // relics would otherwise be free. Each element pays once a week.
        Require(
            element != null
                && needed.Count > 0
                && !shrine.Elements.Contains(command.elementalId)
                && needed.All(halidom => shrine.Found.Contains(halidom.halidomId)),
            101
        );
        shrine.Elements.Add(command.elementalId);
        return new()
        {
            weekStartDate = shrine.Monday,
            booty = BootyOf(element.collectionItemRewardId),
            changedInventorySlots = The<Inventory>().Give(hero, [element.collectionItemRewardId], 102),
        };
    }

    FearAltarHalidomCollectionRewardReceiveResponseBody FearAltarHalidomCollectionRewardReceive(
        Hero hero,
        FearAltarHalidomCollectionRewardReceiveCommandBody command
    )
    {
        var (shrine, reward) = (
            ShrineOf(hero),
            Data.One(Data.Rows.fearAltarHalidomCollectionRewards, row => row.rewardNo, command.rewardNo)
        );
        // Rewards come strictly in order: with RewardNo 0 only number 1 can be claimed, then
        // number 2. Relics aren't used up, so each collectionCount is compared with the week's
        // whole find.
        Require(reward != null && reward.rewardNo == shrine.RewardNo + 1 && shrine.Found.Count >= reward.collectionCount, 101);
        shrine.RewardNo = reward.rewardNo;
        return new()
        {
            weekStartDate = shrine.Monday,
            booty = BootyOf(reward.itemRewardId),
            changedInventorySlots = The<Inventory>().Give(hero, [reward.itemRewardId], 102),
        };
    }

    /// <summary>
    /// Null if the data has no such reward.
    /// </summary>
    PDItemBooty? BootyOf(long itemRewardId) =>
        Data.ItemReward(itemRewardId) is { } reward
            ? new()
            {
                id = reward.itemId,
                count = reward.itemCount,
                owned = reward.itemOwned,
            }
            : null;

    Shrine ShrineOf(Hero hero)
    {
        var (shrine, monday) = (hero.State<Shrine>(), ThisMonday);
        // A new record has the default date and so is set up here too. Comparing for inequality
        // also covers a hero who stayed away for several weeks.
        if (shrine.Monday != monday)
            (shrine.Monday, shrine.Found, shrine.Elements, shrine.RewardNo) = (monday, [], [], 0);
        return shrine;
    }

    sealed class Shrine
    {
        public DateTime Monday;
        public List<int> Found = [], Elements = [];
        /// <summary>
        /// The last collection reward claimed this week, 0 for none.
        /// </summary>
        public int RewardNo;
    }
}
