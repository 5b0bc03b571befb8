/*
 * Takes a hero through one farm job: accept it from the quest NPC, tend the beds at the target
 * NPC, and return for the reward. The hero's Work holds the progress, and each command checks it
 * before moving on. The tending runs in TimedWork, which reports back through Finish or BreakOff.
 * Abandoning the job or leaving the guild drops it at any point.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Work in the guild's field: an NPC there gives it, tending the beds takes a moment, and it can be done a few times a day.
/// </summary>
sealed class GuildFarm : Rules
{
    WPDGuildFarmQuest Quest => Data.Rows.guildFarmQuest ?? throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var work = hero.Peek<Work>();
        login.dailyGuildFarmQuestStartCount = work.Starts.On(Today);
        // Null when the hero holds no job.
        login.guildFarmQuest = work.IsHeld ? new() { isObjectiveCompleted = work.IsDone } : null!;
    }

    public override void LeftGuild(Hero hero)
    {
        The<TimedWork>().BreakOff(this, hero);
        hero.State<Work>().IsHeld = false;
    }

    GuildFarmQuestAcceptResponseBody GuildFarmQuestAccept(Hero hero)
    {
        // The opening hours are compared as seconds since midnight, both ends included: a
        // startTime of 36000 opens at 10:00. So startTime must not be later than endTime.
        var (work, second) = (hero.State<Work>(), Now.TimeOfDay.TotalSeconds);
        Require(work.Starts.On(Today) < Quest.limitCount && second >= Quest.startTime && second <= Quest.endTime, 101);
        Require(!work.IsHeld && The<Guilds>().IsBesideIslander(hero, Quest.questGuildTerritoryNpcId), 102);
        // The start is counted on accepting, so a job that is abandoned still uses up one of the
        // day's tries. IsDone has to be cleared because it stays true from the last completed job.
        work.Starts.Add(Today);
        (work.IsHeld, work.IsDone) = (true, false);
        return new() { quest = new(), date = Today, dailyStartCount = work.Starts.On(Today) };
    }

    void GuildFarmQuestInteractionStart(Hero hero)
    {
        // A finished job can't be tended again; it only waits to be handed in.
        Require(hero.Peek<Work>() is { IsHeld: true, IsDone: false }, 101);
        Require(The<Guilds>().IsBesideIslander(hero, Quest.targetGuildTerritoryNpcId), 102);
        Require(hero.Sheet.Hp > 0, 103);
        The<TimedWork>().Begin(this, hero, Quest.interactionDuration, () => Finish(hero), () => BreakOff(hero));
        Tell(InView(hero), new SEBHeroGuildFarmQuestInteractionStartedEventBody { heroId = hero.Id });
    }

    void GuildFarmQuestInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    void Finish(Hero hero)
    {
        // Only marks the work as done. The reward waits until the hero is back at the quest NPC.
        hero.State<Work>().IsDone = true;
        Tell(hero, new SEBGuildFarmQuestInteractionCompletedEventBody());
        Tell(InView(hero), new SEBHeroGuildFarmQuestInteractionCompletedEventBody { heroId = hero.Id });
    }

    /// <summary>
    /// The job stays held and not done, so the hero can start tending again without using another
    /// of the day's tries.
    /// </summary>
    void BreakOff(Hero hero)
    {
        Tell(hero, new SEBGuildFarmQuestInteractionCanceledEventBody());
        Tell(InView(hero), new SEBHeroGuildFarmQuestInteractionCanceledEventBody { heroId = hero.Id });
    }

    GuildFarmQuestCompleteResponseBody GuildFarmQuestComplete(Hero hero)
    {
        var (work, sheet) = (hero.State<Work>(), hero.Sheet);
        Require(work is { IsHeld: true, IsDone: true }, 101);
        Require(The<Guilds>().IsBesideIslander(hero, Quest.questGuildTerritoryNpcId), 102);
        // Given up before the rewards are handed out, so a repeated request is refused with 101
        // instead of paying twice.
        work.IsHeld = false;
        var slots = The<Mails>().Hand(hero, [Quest.completionItemRewardId]);
        // The reward row is chosen by the level before the gain, while the response below reports
        // the level after it. Without a row for the level, the reward id is 0.
        var gained = The<Growth>()
            .Gain(hero, Data.ExpReward(Data.One(Data.Rows.guildFarmQuestRewards, row => row.level, sheet.Level)?.expRewardId ?? 0));
        The<Guilds>()
            .Reward(
                hero,
                Data.Contribution(Quest.completionGuildContributionPointRewardId),
                0,
                Data.BuildingPoints(Quest.completionGuildBuildingPointRewardId)
            );
        Count(hero, Deed.GuildFarm);
        // Read after Reward, so the response carries the new totals.
        var state = The<Guilds>().StateOf(hero);
        return new()
        {
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            guildContributionPoint = state.Contribution,
            totalGuildContributionPoint = state.TotalContribution,
            giBuildingPoint = state.BuildingPoint,
            changedInventorySlots = slots,
        };
    }

    void GuildFarmQuestAbandon(Hero hero)
    {
        Require(hero.Peek<Work>().IsHeld, 101);
        // Stops tending that is still running, so that Finish can't mark a job the hero no longer
        // holds.
        The<TimedWork>().BreakOff(this, hero);
        hero.State<Work>().IsHeld = false;
    }

    sealed class Work
    {
        public DailyCount Starts = new();
        /// <summary>
        /// IsDone has a meaning only while IsHeld is true.
        /// </summary>
        public bool IsHeld, IsDone;
    }
}
