/*
 * Lets a hero fish with a bait, cast by cast, and pays experience for each cast. Two per-hero
 * objects carry the state: Basket holds the bait and its casts, Rod the spot and the time of the
 * next cast. FishingBaitUse has to fill the basket before FishingStart can set the rod, and Cast
 * then pays until the bait is used up. Moved, FishingCancel and Cast itself can end the fishing
 * earlier through Stop, which leaves the basket alone, so that FishingStart can go on with the
 * same bait.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Fishing: bait lasts for a few casts, and every cast gives experience, more of it in company.</summary>
sealed class Fishing : Rules
{
    const int FishingBait = 14, EpicGrade = 4, LegendGrade = 5;

    /// <summary>How far a hero may move without ending the fishing.</summary>
    const float Elbowroom = 3;

    /// <summary>How many epic and legendary baits the hero has ever used.</summary>
    public (int Epic, int Legend) BaitsOf(Hero hero) => (hero.Peek<Basket>().EpicBaits, hero.Peek<Basket>().LegendBaits);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var basket = hero.State<Basket>();
        login.fishingQuest = basket.BaitItemId > 0 ? new() { baitItemId = basket.BaitItemId, castingCount = basket.Casts } : null;
        (login.fishingQuestDailyStartCount, login.accEpicBaitItemUseCount, login.accLegendBaitItemUseCount) = (
            basket.Starts.On(Today),
            basket.EpicBaits,
            basket.LegendBaits
        );
    }

    public override void Describe(Hero hero, PDHero record) => record.isFishing = IsFishing(hero);

    public override void Moved(Hero hero)
    {
        // The distance is measured from where the fishing began, not from the last position, so
        // many small steps add up.
        if (IsFishing(hero) && hero.Position.DistanceTo(hero.Moment<Rod>().Spot) > Elbowroom)
            Stop(hero, isOwnWish: false);
    }

    FishingBaitUseResponseBody FishingBaitUse(Hero hero, FishingBaitUseCommandBody command)
    {
        var (basket, quest, item) = (
            hero.State<Basket>(),
            Data.Rows.fishingQuest,
            The<Inventory>().Usable(hero, command.slotIndex, FishingBait)
        );
        // With no quest row the level comparison is against null and so false. The command is
        // refused here, and the next lines can use quest without a check.
        Require(basket.BaitItemId == 0 && hero.Sheet.Level >= quest?.requiredHeroLevel, 101);
        Require(basket.Starts.On(Today) < quest.limitCount, 102);
        basket.Starts.Add(Today);
        (basket.BaitItemId, basket.Casts) = (item.itemId, 0);
        (basket.EpicBaits, basket.LegendBaits) = (
            basket.EpicBaits + (item.grade == EpicGrade ? 1 : 0),
            basket.LegendBaits + (item.grade == LegendGrade ? 1 : 0)
        );
        return new()
        {
            quest = new() { baitItemId = item.itemId },
            date = Today,
            fishingQuestDailyStartCount = basket.Starts.On(Today),
            accEpicBaitItemUseCount = basket.EpicBaits,
            accLegendBaitItemUseCount = basket.LegendBaits,
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex),
        };
    }

    void FishingStart(Hero hero, FishingStartCommandBody command)
    {
        Require(IsByWater(hero), 101);
        // Starting doesn't use up the bait. After an interruption basket.Casts is still there, and
        // only the remaining casts are paid.
        Require(hero.Peek<Basket>().BaitItemId > 0, 103);
        Require(hero.Sheet.Hp > 0 && !The<Battle>().IsFighting(hero), 104);
        The<Transformations>().End(hero, isOver: false); // its client shows it fishing as itself
        (hero.Moment<Rod>().Spot, hero.Moment<Rod>().NextCast) = (hero.Position, Now + Interval);
        Tell(InView(hero), new SEBHeroFishingStartedEventBody { heroId = hero.Id });
    }

    /// <summary>The fishing spots: some on the continents, and the pond of every guild.</summary>
    bool IsByWater(Hero hero) => The<GuildTerritory>().IsInside(hero)
        ? (Data.Rows.fishingQuestGuildTerritorySpots ?? []).Any(spot => IsNear(hero, spot.xPosition, spot.zPosition, spot.radius))
        : hero.Place is { IsContinent: true } place
        && (Data.Rows.fishingQuestSpots ?? []).Any(spot =>
            spot.continentId == place.ContinentId && IsNear(hero, spot.xPosition, spot.zPosition, spot.radius)
        );

    /// <summary>
    /// The hero's own height is put into the target point, so only the horizontal distance counts.
    /// A spot with radius 5 reaches 8 units, Elbowroom included.
    /// </summary>
    static bool IsNear(Hero hero, float x, float z, float radius) =>
        hero.Position.DistanceTo(new(x, hero.Position.y, z)) <= radius + Elbowroom;

    void FishingCancel(Hero hero) => Stop(hero, isOwnWish: true);

    [Every(0.5)]
    void Cast(Hero hero)
    {
        if (!IsFishing(hero) || hero.Moment<Rod>().NextCast > Now)
            return;
        // Both conditions held at the start but can change between casts, so they are checked
        // again before anything is paid.
        if (!IsByWater(hero) || hero.Peek<HeroSheet>().Hp <= 0)
        {
            Stop(hero, isOwnWish: false);
            return;
        }
        var (basket, sheet, quest) = (hero.State<Basket>(), hero.Sheet, Data.Rows.fishingQuest!);
        // Experience is added before the message is built, so that the level and experience in it
        // are read after the gain.
        var gained = The<Growth>().Gain(hero, LessonOf(hero, basket.BaitItemId));
        basket.Casts++;
        Tell(
            hero,
            new SEBFishingCastingCompletedEventBody
            {
                castingCount = basket.Casts,
                acquiredExp = gained,
                level = sheet.Level,
                exp = sheet.Exp,
                maxHp = The<Growth>().MaxHpOf(hero),
                hp = sheet.Hp,
            }
        );
        // With a castingCount of 3, the first two casts set a new time and the third sets default,
        // which IsFishing reads as not fishing.
        hero.Moment<Rod>().NextCast = basket.Casts < quest.castingCount ? Now + Interval : default;
        if (IsFishing(hero))
            return;
        // FishingBaitUse refuses while this is above zero, so clearing it makes room for the next
        // bait.
        basket.BaitItemId = 0;
        Tell(InView(hero), new SEBHeroFishingCompletedEventBody { heroId = hero.Id });
        Count(hero, Deed.Fishing);
    }

    /// <summary>A cast is worth a few kills, more with better bait, with party members who fish nearby, and at the guild's pond.</summary>
    long LessonOf(Hero hero, int baitItemId)
    {
        var quest = Data.Rows.fishingQuest!;
        var isInCompany = InParty(hero)
            .Any(other =>
                other != hero
                && other.Place == hero.Place
                && IsFishing(other)
                && other.Position.DistanceTo(hero.Position) <= quest.partyRadius
            );
        // If ExpOf gives 100, value1 is 2, company adds 0.5 and the hero is outside the guild
        // territory, the result is 100 * 3 * 1.5 = 450. An unknown item counts as value 0, and the
        // cast to long cuts off fractions.
        return (long)(
            Game.Wild.ExpOf(hero.Sheet.Level)
            * (1 + (Data.Item(baitItemId)?.value1 ?? 0))
            * (isInCompany ? 1 + quest.partyExpRewardFactor : 1)
            * (The<GuildTerritory>().IsInside(hero) ? 1 + quest.guildExpRewardFactor : 1)
        );
    }

    /// <summary>
    /// Does nothing for a hero who isn't fishing, so callers needn't check. Only an unwanted end is
    /// also told to the hero directly.
    /// </summary>
    void Stop(Hero hero, bool isOwnWish)
    {
        if (!IsFishing(hero))
            return;
        hero.Moment<Rod>().NextCast = default;
        if (!isOwnWish)
            Tell(hero, new SEBFishingCanceledEventBody());
        Tell(InView(hero), new SEBHeroFishingCanceledEventBody { heroId = hero.Id });
    }

    static bool IsFishing(Hero hero) => hero.Moment<Rod>().NextCast != default;

    /// <summary>
    /// At least one second, even without a quest row, so that NextCast lies ahead of Now after each
    /// paid cast.
    /// </summary>
    TimeSpan Interval => TimeSpan.FromSeconds(Math.Max(1, Data.Rows.fishingQuest?.castingInterval ?? 0));

    internal sealed class Basket
    {
        /// <summary>
        /// BaitItemId is 0 without a bait. Casts belongs to the current bait, while the other two
        /// only grow.
        /// </summary>
        public int BaitItemId, Casts, EpicBaits, LegendBaits;
        public DailyCount Starts = new();
    }

    sealed class Rod
    {
        /// <summary>
        /// Both the schedule and the sign of fishing: default means that the hero isn't fishing.
        /// </summary>
        public DateTimeOffset NextCast;
        public PDVector3 Spot;
    }
}
