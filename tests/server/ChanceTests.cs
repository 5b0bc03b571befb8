/*
 * Checks that random results come as often as the data say. Most tests roll many times, through
 * Repeat or a loop of their own, and hand the outcomes with their expected chances to Compare. The
 * constructor gives Ayla money and lifts the limits that would end a long series early. The daily
 * quests are the exception: there only the order of the grades by frequency counts.
 */
using ClientCommon;
using SampleWorld;
using Server;

namespace Tests.Server;

/// <summary>What comes by chance comes as often as the data say. The dice always fall in the same way here.</summary>
public sealed class ChanceTests : BraveWorld
{
    /// <summary>
    /// Rates in the data are parts of ten thousand: 2500 stands for a chance of .25.
    /// </summary>
    const double Whole = 10_000;

    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] }, Luck = new() });

    readonly Player _ayla;

    Hero Hero => HeroOf(_ayla);

    public ChanceTests()
    {
        // Raised for every VIP level, since a series needs 1000 enchantments or 600 visits to the
        // shop without a refusal.
        foreach (var vip in Data.vipLevels)
            vip.mainGearEnchantMaxCount = vip.luckyShopPickMaxCount = int.MaxValue;
        _ayla = Veteran("Ayla", gold: 1_000_000_000, dia: 1_000_000_000);
    }

    [Fact]
    public void Monsters_drop_what_they_carry_and_what_any_monster_may_have()
    {
        const int kills = 2000;
        var hulk = Game.Data.Monster(Ids.Monster.IceHulk)!;
        Change(_ayla, hero =>
        {
            for (var i = 0; i < kills; i++)
            {
                hero.State<Inventory.Bag>().Slots.Clear(); // heroes with plenty of something find purses instead
                Game.The<Loot>().Killed(hero, new(500, hulk, hero.Place!, default));
            }
        });
        // An item has to be in one of the two lists only. Compare counts by item, so one that is
        // in both would come more often than either chance allows. The cast fails if anything but
        // an item drops.
        Compare(
            kills,
            _ayla.Heard<SEBDropObjectLootedEventBody>().SelectMany(news => news.lootedDropObjects).Select(drop => ((PDItemDropObject)drop).id),
            [
                .. Game.Wild.Drops.Where(drop => drop.MonsterId == hulk.monsterId).Select(drop => (drop.ItemId, drop.Rate / Whole)),
                .. Game.Luck.Finds.Where(find => find.FromLevel <= hulk.level).Select(find => (find.ItemId, find.Rate / Whole)),
            ]
        );
    }

    [Fact]
    public void Enchanting_succeeds_as_often_as_the_page_says()
    {
        const int tries = 1000, from = 7;
        var gear = Game.Run(() => Game.The<MainGears>().Give(Hero, 1101, owned: true, 0).Gear.id);
        Give(_ayla, (Ids.Item.Whetstone, tries));
        bool Succeeds()
        {
            // A success raises the level and with it the rate for the next try, so every try
            // starts from level 7 again.
            Change(_ayla, hero => Game.The<MainGears>().GearOf(hero, gear).enchantLevel = from);
            return _ayla.Ask<MainGearEnchantResponseBody>(new MainGearEnchantCommandBody { heroMainGearId = gear }).isSuccess;
        }
        var rate = Data.mainGearEnchantLevels.First(row => row.enchantLevel == from).nextSuccessRate / Whole;
        Compare(tries, Repeat(tries, Succeeds), [(true, rate), (false, 1 - rate)]);
    }

    [Fact]
    public void The_lucky_shop_gives_everything_as_often_as_it_weighs()
    {
        // One request draws five times, which makes 600 * 5 = 3000 rolls.
        const int draws = 600, each = 5;
        var things = Repeat(draws, () =>
        {
            Change(_ayla, hero => hero.State<Inventory.Bag>().Slots.Clear());
            return _ayla.Ask<ItemLuckyShop5TimePickResponseBody>(new ItemLuckyShop5TimePickCommandBody()).pickResults;
        });
        // A double, so that the shares below aren't cut to 0 by integer division: weight 1 of 4
        // gives .25.
        double whole = Game.Luck.Fortune.Sum(lot => lot.Weight);
        Compare(
            draws * each,
            things.SelectMany(results => results).Select(result => result.itemId),
            [.. Game.Luck.Fortune.Select(lot => (lot.ItemId, lot.Weight / whole))]
        );
    }

    [Fact]
    public void One_blow_in_ten_is_critical()
    {
        const int blows = 600;
        Change(_ayla, hero =>
            hero.Place!.Monsters[500] = new(500, Game.Data.Monster(Dungeons.RelicBearer)!, hero.Place, hero.Position, strength: 1000)
        );
        // All blows go to the same monster, which has to outlast them. Heard takes away what it
        // returns, so index 0 is the blow just struck.
        var hits = Repeat(blows, () =>
        {
            _ayla.Hit(500, skillId: 1);
            return _ayla.Heard<SEBMonsterHitEventBody>()[0].hitResult.isCritical;
        });
        Compare(blows, hits, [(true, .1), (false, .9)]);
    }

    [Fact]
    public void Monsters_use_their_skills_as_often_as_these_weigh()
    {
        const int blows = 1000;
        // With a single skill to choose from, the test would pass whatever the weights are.
        var soldier = Data.monsters.First(row => Game.Data.SkillsOf(row).Count(skill => skill.ssStartDelay == 0) > 1);
        var skills = Game.Data.SkillsOf(soldier).ToArray();
        Change(_ayla, hero =>
        {
            for (var i = 0; i < blows; i++)
            {
                // Restored before each blow, so that the hero survives all 1000.
                hero.Sheet.Hp = 1_000_000;
                Game.The<Battle>().Attack(new(500, soldier, hero.Place!, hero.Position), hero);
            }
        });
        double whole = skills.Sum(skill => skill.autoWeight);
        Compare(
            blows,
            _ayla.Heard<SEBHeroHitEventBody>().Select(news => news.hitResult.skillId),
            [.. skills.Select(skill => (skill.skillId, skill.autoWeight / whole))]
        );
    }

    [Theory]
    [InlineData(12), InlineData(17), InlineData(30)]
    public void The_better_a_daily_quest_the_rarer_it_is(int level)
    {
        Change(_ayla, hero => hero.Sheet.Level = level);
        _ayla.EnterWorld();
        var grades = Repeat(300, () => _ayla.Ask<DailyQuestRefreshResponseBody>(new DailyQuestRefreshCommandBody()).addedDailyQuests)
            .SelectMany(quests => quests)
            .CountBy(quest => Data.dailyQuestMissions.First(mission => mission.missionId == quest.missionId).grade)
            .OrderBy(grade => grade.Key)
            .ToArray();
        // The grades are in ascending order, and sorting them by falling count must change
        // nothing: 500, 300, 100 passes, 300, 500, 100 doesn't. The sort is stable, so equal
        // counts pass too.
        Assert.Equal(grades.OrderByDescending(grade => grade.Value), grades);
    }

    static T[] Repeat<T>(int times, Func<T> roll) => [.. Enumerable.Range(0, times).Select(_ => roll())];

    /// <summary>Whether nothing came that isn't expected, and everything else within five standard deviations.</summary>
    static void Compare<T>(int rolls, IEnumerable<T> came, (T What, double Chance)[] expected) where T : notnull
    {
        // For 600 rolls with a chance of .1 the mean is 60 and the deviation √54 ≈ 7.35, so 24 to
        // 96 hits pass. What never came counts as 0, which is fine only for rare things.
        var counts = came.CountBy(one => one).ToDictionary();
        Assert.Empty(counts.Keys.Except(expected.Select(one => one.What)));
        Assert.All(expected, one =>
        {
            var (mean, slack) = (rolls * one.Chance, 5 * Math.Sqrt(rolls * one.Chance * (1 - one.Chance)));
            Assert.InRange(counts.GetValueOrDefault(one.What), mean - slack, mean + slack);
        });
    }
}
