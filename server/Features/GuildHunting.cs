/*
 * Runs a hunting quest for single heroes and, beside it, a daily donation for the whole guild.
 * GuildHuntingQuestAccept picks an objective by level, ErrandsOf offers it as a target while it is
 * unfinished, Progress counts, and GuildHuntingQuestComplete clears it and hands over the reward.
 * Donations take an item and raise the count in the guild's Lodge, which unlocks a gift when it
 * reaches the configured maximum. The hero's side of both, quest and dates, is kept in Trail.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>A daily hunt that earns a trophy. When the guild has collected enough of them, every member gets a reward.</summary>
[StoredAs("GuildHunts")]
sealed class GuildHunting : Errands<WPDGuildHuntingQuestObjective>
{
    const int Hunt = 1;

    WPDGuildHuntingQuest Quest => Data.Rows.guildHuntingQuest ?? throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var trail = hero.Peek<Trail>();
        (login.guildHuntingQuest, login.dailyGuildHuntingQuestStartCount) = (Shown(trail)!, trail.Starts.On(Today));
        (login.guildHuntingDonationDate, login.guildHuntingDonationRewardReceivedDate) = (trail.DonationDate, trail.GiftDate);
    }

    public override void Describe(Guild guild, PDGuild record) =>
        (record.dailyHuntingDonationDate, record.dailyHuntingDonationCount) = (Today, guild.Peek<Lodge>().Trophies.On(Today));

    /// <summary>
    /// Only the objective is dropped. The day's start stays counted, so leaving and rejoining gives
    /// no extra hunt.
    /// </summary>
    public override void LeftGuild(Hero hero) => hero.State<Trail>().ObjectiveId = 0;

    /// <summary>
    /// True for a hunt carried over from an earlier day, and also for one started today that is
    /// already finished or abandoned.
    /// </summary>
    public bool HasBegun(Hero hero) => hero.Peek<Trail>() is var trail && (trail.ObjectiveId != 0 || trail.Starts.On(Today) > 0);

    GuildHuntingQuestAcceptResponseBody GuildHuntingQuestAccept(Hero hero)
    {
        var trail = hero.State<Trail>();
        Require(The<Guilds>().GuildOf(hero) != null, 101);
        Require(
            trail.ObjectiveId == 0
                && trail.Starts.On(Today) < Quest.limitCount
                && !The<TaskConsignments>().IsGivenAway(hero, TaskConsignmentFacts.GuildHunt),
            102
        );
        Require(IsBeside(hero, Quest.questNpcId), 103);
        // The row with the highest minimum level that the hero meets wins: with rows for 1, 20 and
        // 40, a hero of level 35 gets the one for 20. Without a match the request is refused
        // before a start is counted.
        var objective = (Data.Rows.guildHuntingQuestObjectives ?? [])
            .Where(row => row.minHeroLevel <= hero.Sheet.Level)
            .MaxBy(row => row.minHeroLevel)
            ?? throw Refuse(104);
        trail.Starts.Add(Today);
        (trail.Id, trail.ObjectiveId, trail.Progress) = (Guid.NewGuid(), objective.objectiveId, 0);
        return new() { date = Today, dailyGuildHuntingQuestStartCount = trail.Starts.On(Today), guildHuntingQuest = Shown(trail)! };
    }

    void GuildHuntingQuestAbandon(Hero hero)
    {
        Require(hero.Peek<Trail>().ObjectiveId > 0, 101);
        // Clearing the id is enough, since Shown and ObjectiveOf go by it. Id and Progress keep
        // old values until the next accept overwrites them.
        hero.State<Trail>().ObjectiveId = 0;
    }

    GuildHuntingQuestCompleteResponseBody GuildHuntingQuestComplete(Hero hero)
    {
        Require(ObjectiveOf(hero) is { } objective && hero.Peek<Trail>().Progress >= objective.targetCount, 101);
        Require(IsBeside(hero, Quest.questNpcId), 102);
        // Cleared before the reward is handed over, so a second request finds no objective and is
        // refused.
        hero.State<Trail>().ObjectiveId = 0;
        Count(hero, Deed.GuildHunting);
        return new() { changedInventorySlots = The<Mails>().Hand(hero, [Quest.itemRewardId]) };
    }

    GuildHuntingDonateResponseBody GuildHuntingDonate(Hero hero)
    {
        var (guild, trail) = (The<Guilds>().GuildOf(hero) ?? throw Refuse(101), hero.State<Trail>());
        var trophies = guild.State<Lodge>().Trophies;
        Require(trail.DonationDate != Today, 102);
        Require(trophies.On(Today) < Data.Config.guildHuntingDonationMaxCount, 103);
        // Taken after the checks on the hero's day and the guild's maximum, so being refused by
        // those costs no item.
        var slots = The<Inventory>().Take(hero, Data.Config.guildHuntingDonationItemId, 1, 104);
        trail.DonationDate = Today;
        trophies.Add(Today);
        Tell(
            InGuild(hero).Where(other => other != hero),
            new SEBGuildHuntingDonationCountUpdatedEventBody { donationCount = trophies.Count }
        );
        // The slots changed by the payment and by the reward both go into Current, so that one
        // answer covers the two steps.
        slots = The<Inventory>().Current(hero, slots, The<Mails>().Hand(hero, [Data.Config.guildHuntingDonationItemRewardId]));
        return new() { date = Today, changedInventorySlots = slots, guildHuntingDonationCount = trophies.Count };
    }

    GuildHuntingDonationRewardReceiveResponseBody GuildHuntingDonationRewardReceive(Hero hero)
    {
        var (guild, trail) = (The<Guilds>().GuildOf(hero) ?? throw Refuse(101), hero.State<Trail>());
        // The guild's count alone decides; the hero need not have donated.
        Require(guild.Peek<Lodge>().Trophies.On(Today) >= Data.Config.guildHuntingDonationMaxCount, 102);
        // The date is kept with the hero, so changing guilds does not bring a second gift on the
        // same day.
        Require(trail.GiftDate != Today, 103);
        trail.GiftDate = Today;
        return new()
        {
            date = Today,
            changedInventorySlots = The<Mails>().Hand(hero, [Data.Config.guildHuntingDonationCompletionItemRewardId]),
        };
    }

    /// <summary>
    /// With a target of 10 the errand is offered up to a progress of 9. At 10 the list is empty,
    /// and the hunt waits for GuildHuntingQuestComplete at the NPC.
    /// </summary>
    protected override IEnumerable<(WPDGuildHuntingQuestObjective, Errand)> ErrandsOf(Hero hero) =>
        ObjectiveOf(hero) is { } objective && hero.Peek<Trail>().Progress < objective.targetCount
            ?
            [
                (
                    objective,
                    objective.type == Hunt ? Errand.Kill(objective.targetMonsterId) : Errand.Touch(objective.targetContinentObjectId)
                ),
            ]
            : [];

    protected override void Progress(Hero hero, WPDGuildHuntingQuestObjective objective)
    {
        var trail = hero.State<Trail>();
        trail.Progress++;
        Tell(hero, new SEBGuildHuntingQuestUpdatedEventBody { progressCount = trail.Progress });
    }

    WPDGuildHuntingQuestObjective? ObjectiveOf(Hero hero) =>
        hero.Peek<Trail>().ObjectiveId is > 0 and var id
            ? Data.One(Data.Rows.guildHuntingQuestObjectives, row => row.objectiveId, id)
            : null;

    static PDHeroGuildHuntingQuest? Shown(Trail trail) =>
        trail.ObjectiveId == 0
            ? null
            : new()
            {
                id = trail.Id,
                objectiveId = trail.ObjectiveId,
                progressCount = trail.Progress,
            };

    sealed class Lodge
    {
        public DailyCount Trophies = new();
    }

    sealed class Trail
    {
        public DailyCount Starts = new();
        public Guid Id;
        /// <summary>
        /// An ObjectiveId of 0 means that no hunt is open.
        /// </summary>
        public int ObjectiveId, Progress;
        public DateTime DonationDate, GiftDate;
    }
}
