/*
 * Plays a client up to shortly before midnight, uses up one of each daily allowance and lets the
 * date change while the client stays connected. The counts must be zero by the time the client
 * raises EventDateChanged, and a new login afterwards must bring no differing data. The steps
 * depend on the clock: everything before the change has to fit into the last seconds of the day.
 */
using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Events;

/// <summary>A client that is running at midnight ends up with the same data as one that logs in on the new day.</summary>
public class MidnightTests : Playground
{
    // The tests start on a Monday: the first midnight also starts a new weekend reward, the seventh a new week. A computer that sleeps
    // for two more days misses both.
    [Theory]
    [InlineData(1, 0)]
    [InlineData(7, 0)]
    [InlineData(7, 2)]
    public void Daily_counts_are_reset_without_a_new_login(int days, int daysAsleep)
    {
        // For one day this is 43,190 seconds, which ends 10 seconds before midnight when the clock
        // starts at noon. Each Settle takes another 4 × .05 = .2 seconds, so commands added below
        // use up that margin.
        Clock.Pass((days - .5) * 24 * 3600 - 10);
        var client = Play("Ayla", hero =>
        {
            (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (16, 1_000_000, 1000);
            foreach (
                var item in new[]
                {
                    Ids.Item.WeaponBox,
                    Ids.Item.WhetstoneShard,
                    Ids.Item.RefiningSalt,
                    Ids.Item.ExpPotion,
                    Ids.Item.ExpScroll,
                    Ids.Item.MistScroll,
                    Ids.Item.Bait,
                    Ids.Item.BountyNotice,
                }
            )
                Game.The<Inventory>().Give(hero, item, 10, owned: true, 0);
            Game.The<Halidoms>().Find(hero, 1);
        });
        // Looks the slot up at each use, since earlier commands may have changed the bag. It
        // throws if the item is not there.
        int Slot(int itemId) => client.Hero.GetInventorySlotByItemId(itemId)!.Index;
        client.Do(commands => commands.SendItemUse(Slot(Ids.Item.WeaponBox), 1));
        // The gear from the box just opened is the last in the list.
        var gear = client.Hero.HeroMainGearList[^1].Id;
        client.Do(commands => commands.SendMainGearEnchant(gear, false));
        client.Do(commands => commands.SendMainGearRefine(gear, true, []));
        client.Do(commands => commands.SendItemUse(Slot(Ids.Item.ExpPotion), 1));
        client.Do(commands => commands.SendItemUse(Slot(Ids.Item.ExpScroll), 1));
        client.Do(commands => commands.SendItemUse(Slot(Ids.Item.MistScroll), 1));
        client.Do(commands => commands.SendStaminaBuy());
        client.Do(commands => commands.SendNationDonate(1));
        client.Do(commands => commands.SendDiaShopProductBuy(Game.Data.Rows.diaShopProducts[0].productId, 1));
        client.Do(commands => commands.SendItemUse(Slot(Ids.Item.Bait), 1));
        client.Do(commands => commands.SendItemUse(Slot(Ids.Item.BountyNotice), 1));
        client.Do(_ => CsDailyQuestManager.Instance.SendDailyQuestAccept(CsDailyQuestManager.Instance.HeroDailyQuestList[0].Id));
        client.Do(_ => CsDailyQuestManager.Instance.SendDailyQuestRefresh());
        // Performs the deeds directly on the server, once each, so the client does not have to
        // play them.
        Game.Run(() => Array.ForEach(Enum.GetValues<Deed>(), deed => Game.The<Missions>().Did(HeroOf(client), deed, 1)));
        client.Misunderstandings(); // logs in again: the first donation has made her the nation's ruler, and hit points are only sent in the world

        int[] Counts() =>
            [
                client.Hero.MainGearEnchantDailyCount,
                client.Hero.MainGearRefineDailyCount,
                client.Hero.ExpPotionDailyUseCount,
                client.Hero.ExpScrollDailyUseCount,
            client.Hero.DistortionScrollDailyUseCount,
            client.Hero.DailyStaminaBuyCount,
            client.Hero.DailyNationDonationCount,
            client.Hero.HeroDiaShopProductBuyCountList.Count,
            .. Errands()];
        // The managers belong to this client's app, so they are read inside Now and the result is
        // carried out through the local variable. Now does not settle, so the counts can also be
        // read from within an event without stepping the clock.
        int[] Errands()
        {
            int[] counts = [];
            client.Now(_ =>
                counts = [
                    CsFishingQuestManager.Instance.FishingQuestDailyStartCount,
                    CsBountyHunterQuestManager.Instance.BountyHunterQuestDailyStartCount,
                    CsDailyQuestManager.Instance.DailyQuestAcceptionCount,
                    CsDailyQuestManager.Instance.DailyQuestFreeRefreshCount,
                ]
            );
            return counts;
        }
        CsStoryDungeon? dungeon = null;
        // This dungeon is added on the client alone, with one play already counted, to check that
        // the client resets the play count by itself.
        client.Do(_ => CsGameData.Instance.StoryDungeonList.Add(dungeon = new(new WPDStoryDungeon()) { PlayCount = 1 }));
        Assert.All(Counts(), count => Assert.Equal(1, count));

        // Starts at -1 so that the test also fails if the event is never raised. The sum is taken
        // inside the handler, because listeners must already see the reset counts.
        var shown = -1;
        client.Events.EventDateChanged += () => shown = Counts().Sum() + dungeon!.PlayCount;
        // Two days asleep are 172,800 seconds, handed over in one correction before the last 10
        // seconds run. The client thus meets a date several days on, not just the next one.
        Clock.Correct(daysAsleep * 24 * 3600);
        Clock.Pass(10);
        Settle();
        Assert.Equal(0, shown);
        var differences = client.Misunderstandings();
        Assert.True(differences.Length == 0, string.Join("\n", differences));
    }
}
