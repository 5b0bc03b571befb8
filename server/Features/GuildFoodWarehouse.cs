/*
 * Gathers food into a store shared by the guild and lets a hero claim one reward per round of
 * filling. GuildFoodWarehouseStock turns an item into exp on the guild's Shelves through Fill.
 * Once IsFull holds, GuildFoodWarehouseCollect resets the shelves and gives the round a new id,
 * which GuildFoodWarehouseRewardReceive checks against the hero's own Basket and the guild's list
 * of those already served.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The guild's pantry, to which members bring food. When it is full, an officer hands out the shares and it starts again from empty.
/// </summary>
[StoredAs("GuildPantry")]
sealed class GuildFoodWarehouse : Rules
{
    WPDGuildFoodWarehouse Pantry => Data.Rows.guildFoodWarehouse ?? throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        (login.dailyGuildFoodWarehouseStockCount, login.receivedGuildFoodWarehouseCollectionId) = (
            hero.Peek<Basket>().Deliveries.On(Today),
            hero.Peek<Basket>().Received
        );

    public override void Describe(Guild guild, PDGuild record) => record.foodWarehouseCollectionId = guild.Peek<Shelves>().SharedOut;

    GuildFoodWarehouseInfoResponseBody GuildFoodWarehouseInfo(Hero hero)
    {
        var shelves = GuildOf(hero).Peek<Shelves>();
        return new() { level = shelves.Level, exp = shelves.Exp };
    }

    GuildFoodWarehouseStockResponseBody GuildFoodWarehouseStock(Hero hero, GuildFoodWarehouseStockCommandBody command)
    {
        var (basket, shelves, sheet) = (hero.State<Basket>(), GuildOf(hero).State<Shelves>(), hero.Sheet);
        Require(basket.Deliveries.On(Today) < Pantry.limitCount && The<Guilds>().IsBesideIslander(hero, Pantry.guildTerritoryNpcId), 101);
        var food = Data.Item(command.itemId);
        // Fullness is tested before the item is taken, so no food is spent on a pantry that cannot
        // use it.
        Require(food != null && food.itemType == Pantry.levelUpRequiredItemType && !IsFull(shelves), 102);
        var slot = The<Inventory>().Take(hero, command.itemId, 1, 102)[0];
        basket.Deliveries.Add(Today);
        Fill(shelves, food.value1);
        var gained = The<Growth>().Gain(hero, GuildQuestFacts.DeliveryLesson(sheet.Level));
        Count(hero, Deed.GuildFoodWarehouse);
        return new()
        {
            addedFoodWarehouseExp = food.value1,
            foodWarehouseLevel = shelves.Level,
            foodWarehouseExp = shelves.Exp,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            changedInventorySlot = slot,
            date = Today,
            dailyStockCount = basket.Deliveries.On(Today),
        };
    }

    /// <summary>The surplus of one level goes into the next. The last level takes no more than fits.</summary>
    void Fill(Shelves shelves, int amount)
    {
        // If level 1 needs 100 exp, a pantry at 90 that gets 30 reaches 120 and ends at level 2
        // with 20. A level without a row has no room value, which stops the loop.
        shelves.Exp += amount;
        while (RoomOf(shelves.Level) is { } room && shelves.Exp >= room)
        {
            // At the last level Exp is cut to exactly the room, the value IsFull waits for. The
            // return is needed because the loop condition still holds.
            if (RoomOf(shelves.Level + 1) == null)
            {
                shelves.Exp = room;
                return;
            }
            shelves.Exp -= room;
            shelves.Level++;
        }
    }

    GuildFoodWarehouseCollectResponseBody GuildFoodWarehouseCollect(Hero hero)
    {
        var shelves = GuildOf(hero).State<Shelves>();
        Require(The<Guilds>().RightsOf(hero).guildFoodWarehouseRewardCollectionEnabled, 101);
        Require(IsFull(shelves), 102);
        (shelves.Level, shelves.Exp, shelves.SharedOut, shelves.Fed) = (1, 0, Guid.NewGuid(), []);
        // The officer learns the id from the response and is therefore left out of the event.
        Tell(InGuild(hero).Where(other => other != hero), new SEBGuildFoodWarehouseCollectedEventBody { collectionId = shelves.SharedOut });
        return new() { collectionId = shelves.SharedOut };
    }

    GuildFoodWarehouseRewardReceiveResponseBody GuildFoodWarehouseRewardReceive(Hero hero)
    {
        var (basket, shelves) = (hero.State<Basket>(), GuildOf(hero).State<Shelves>());
        var shared = shelves.SharedOut;
        // The id is still default until the first distribution, so there is nothing to claim yet.
        Require(shared != default, 102);
        // Received remembers a single id. A hero who takes a share in one guild, then another
        // share in a second guild, has the first id overwritten; back in the first guild, Fed
        // still shows the earlier share.
        Require(basket.Received != shared && !shelves.Fed.Contains(hero.Id), 103);
        shelves.Fed.Add(hero.Id);
        basket.Received = shared;
        return new() { receivedCollectionId = shared, changedInventorySlots = The<Mails>().Hand(hero, [Pantry.fullLevelItemRewardId]) };
    }

    Guild GuildOf(Hero hero) => The<Guilds>().GuildOf(hero) ?? throw Refuse(101);
    int? RoomOf(int level) => Data.One(Data.Rows.guildFoodWarehouseLevels, row => row.level, level)?.nextLevelUpRequiredExp;
    /// <summary>
    /// If the current level has no row, the comparison with null is false and the pantry does not
    /// count as full.
    /// </summary>
    bool IsFull(Shelves shelves) => RoomOf(shelves.Level + 1) == null && shelves.Exp >= RoomOf(shelves.Level);

    /// <summary>The state of the guild's pantry: how full it is, and the id of the last distribution.</summary>
    sealed class Shelves
    {
        /// <summary>
        /// Exp is the progress within the current level, not the sum over all levels.
        /// </summary>
        public int Level = 1, Exp;
        public Guid SharedOut;

        /// <summary>Who has received a share of it, including heroes who have left since and may come back.</summary>
        public List<Guid> Fed = [];
    }

    sealed class Basket
    {
        public DailyCount Deliveries = new();
        public Guid Received;
    }
}
