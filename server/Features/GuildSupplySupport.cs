/*
 * Lets a guild start one timed cart run a day and rewards its driver and the members near the
 * goal. GuildSupplySupportQuestAccept uses up the guild's start in Depot, sets the deadline in the
 * hero's Run and hands over the cart. A deadline other than default means that a run is on. It
 * finishes through GuildSupplySupportQuestComplete, through Fail, or quietly at Login, and these
 * all use End to clear the deadline and take back the cart.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Once a day an officer drives a cart of supplies to the guild's friends, against the clock. Members who are there when it arrives share
/// the reward.
/// </summary>
[StoredAs("GuildSupply")]
sealed class GuildSupplySupport : Rules
{
    WPDGuildSupplySupportQuest Quest => Data.Rows.guildSupplySupportQuest ?? throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        if (hero.Peek<Run>().Until == default)
            return;
        // The cart is restored first because the check below relies on CartOf.
        The<Carts>().Restore(hero);
        // A run that expired while the hero was away ends without a fail event; the login answer
        // just carries no quest.
        if (CartOf(hero) is not { } cart || hero.Peek<Run>().Until <= Now)
        {
            End(hero);
            return;
        }
        var yard = hero.Peek<Carts.Yard>();
        login.guildSupplySupportQuestPlay = new()
        {
            cartInstanceId = cart.InstanceId,
            cartContinentId = yard.ContinentId,
            cartPosition = yard.Position,
            cartRotationY = yard.RotationY,
            remainingTime = LeftOf(hero),
        };
    }

    public override void Describe(Guild guild, PDGuild record) =>
        (record.dailyGuildSupplySupportQuestStartDate, record.dailyGuildSupplySupportQuestStartCount) = (
            Today,
            guild.Peek<Depot>().Starts.On(Today)
        );

    public override void LeftGuild(Hero hero) => Fail(hero);

    GuildSupplySupportQuestAcceptResponseBody GuildSupplySupportQuestAccept(Hero hero)
    {
        // The counter belongs to the guild, so one officer's start uses up the day for everybody.
        var starts = (The<Guilds>().GuildOf(hero) ?? throw Refuse(101)).State<Depot>().Starts;
        Require(The<Guilds>().RightsOf(hero).guildSupplySupportQuestEnabled, 101);
        Require(starts.On(Today) == 0, 102);
        Require(Data.Npc(Quest.startNpcId) is { } npc && Transmissions.IsBeside(hero, npc), 103);
        // Asks for a cart of any type, unlike the CartOf of this class, so a hero with another
        // quest's cart is refused as well.
        Require(The<Carts>().CartOf(hero) == null, 104);
        Require(hero.Sheet.Hp > 0 && !The<Battle>().IsFighting(hero), 105);
        // Counted at the start, so a failed run is not given back.
        starts.Add(Today);
        hero.State<Run>().Until = Now.AddSeconds(Quest.limitTime);
        var cart = (PDGuildSupplySupportQuestCartInstance)
            The<Carts>().HandOver(hero, Quest.cartId, PDCartInstance.kType_GuildSupplySupportQuest);
        Tell(
            InGuild(hero).Where(other => other != hero),
            new SEBGuildSupplySupportQuestStartedEventBody { date = Today, dailyGuildSupplySupportQuestStartCount = starts.Count }
        );
        return new() { cartInst = cart, remainingTime = LeftOf(hero), date = Today, dailyGuildSupplySupportQuestStartCount = starts.Count };
    }

    GuildSupplySupportQuestCompleteResponseBody GuildSupplySupportQuestComplete(Hero hero)
    {
        // Covers both a hero without a run, whose deadline is default, and one whose time is up
        // before Watch has noticed.
        Require(hero.Peek<Run>().Until > Now, 101);
        Require(Data.Npc(Quest.completionNpcId) is { } npc && Transmissions.IsBeside(hero, npc), 102);
        Require(CartOf(hero) is { IsDriven: true }, 103);
        // Ends the run before paying, so a repeated request is refused by the deadline check.
        End(hero);
        The<Guilds>()
            .Reward(
                hero,
                Data.Contribution(Quest.completionGuildContributionPointRewardId),
                Data.GuildFund(Quest.guildFundRewardId),
                Data.BuildingPoints(Quest.guildBuildingPointRewardId)
            );
        // The driver is left out, being paid separately. A member exactly at the radius still
        // counts, but must be in the same place.
        var company = InGuild(hero)
            .Where(other =>
                other != hero && other.Place == hero.Place && other.Position.DistanceTo(hero.Position) <= Quest.completionRewardableRadius
            )
            .ToArray();
        foreach (var member in company)
        {
            // Companions get contribution points only. Fund and building points are passed as 0
            // because the driver's reward already brought them to the guild.
            The<Guilds>().Reward(member, Data.Contribution(Quest.completionGuildContributionPointRewardId), 0, 0);
            Tell(member, Thank(member).CopyTo(new SEBGuildSupplySupportQuestCompletedEventBody()));
        }
        Count(hero, Deed.GuildSupplySupport);
        return Thank(hero);
    }

    /// <summary>
    /// Grants the exp as well as building the answer, so it must be called once per person, and
    /// after Reward so that the totals are current.
    /// </summary>
    GuildSupplySupportQuestCompleteResponseBody Thank(Hero hero)
    {
        var (gained, sheet, state) = (
            The<Growth>()
                .Gain(
                    hero,
                    Data.ExpReward(Data.One(Data.Rows.guildSupplySupportQuestRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0)
                ),
            hero.Sheet,
            The<Guilds>().StateOf(hero)
        );
        return new()
        {
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            guildContributionPoint = state.Contribution,
            totalGuildContributionPoint = state.TotalContribution,
            giFund = state.Fund,
            giBuildingPoint = state.BuildingPoint,
        };
    }

    /// <summary>The run fails if time is up, or if the hero now has another quest's cart.</summary>
    [Every(1)]
    void Watch(Hero hero)
    {
        // Default has to be excluded, since it lies before Now and would look like an expired run.
        if (hero.Peek<Run>().Until is var until && until != default && (until <= Now || CartOf(hero) == null))
            Fail(hero);
    }

    void Fail(Hero hero)
    {
        // LeftGuild calls this for heroes without a run too, and they must not get a fail event.
        if (hero.Peek<Run>().Until == default)
            return;
        End(hero);
        Tell(hero, new SEBGuildSupplySupportQuestFailEventBody());
    }

    void End(Hero hero)
    {
        hero.State<Run>().Until = default;
        // The type is checked so that a cart from another quest stays with the hero.
        if (hero.Peek<Carts.Yard>().Type == PDCartInstance.kType_GuildSupplySupportQuest)
            The<Carts>().TakeBack(hero);
    }

    Cart? CartOf(Hero hero) => The<Carts>().CartOf(hero) is { Type: PDCartInstance.kType_GuildSupplySupportQuest } cart ? cart : null;
    float LeftOf(Hero hero) => (float)(hero.Peek<Run>().Until - Now).TotalSeconds;

    sealed class Depot
    {
        public DailyCount Starts = new();
    }

    sealed class Run
    {
        public DateTimeOffset Until;
    }
}
