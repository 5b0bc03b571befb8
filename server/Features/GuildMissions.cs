/*
 * Leads a hero through a chain of guild missions that is valid for one day.
 * GuildMissionQuestAccept opens the day in the hero's Book and Begin starts a mission. Kills and
 * touches arrive through ErrandsOf, talks through GuildMissionTargetNpcInteract, and summoned
 * monsters through EndHunt; they all meet in Progress, which calls Complete at the target count.
 * Complete pays, draws the next mission and begins it, while failing or abandoning leaves
 * MissionId at 0 until GuildMissionAccept is called.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// Missions for the guild, a few a day. The next one begins automatically; only after a failed or abandoned one does the hero have to ask.
/// </summary>
sealed class GuildMissions : Errands<WPDGuildMission>
{
    const int Talk = 1, Hunt = 2, Summoned = 3, Spirit = 4;

    WPDGuildMissionQuest Quest => Data.Rows.guildMissionQuest ?? throw Refuse(101);

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        if (MissionOf(hero) is { type: Summoned })
            hero.State<Book>().MissionId = 0; // after a crash, its monster is gone and nobody has told the hero
        login.guildMissionQuest = hero.Peek<Book>().Day == Today ? Shown(hero) : null!;
    }

    /// <summary>
    /// Day and Done are kept, so a hero who joins a guild again on the same day goes on with
    /// GuildMissionAccept and the old count.
    /// </summary>
    public override void LeftGuild(Hero hero)
    {
        The<Quarries>().CallBack(this, hero);
        hero.State<Book>().MissionId = 0;
    }

    /// <summary>
    /// Stays true for the rest of the day, even when the missions are done or abandoned, so the
    /// quest can be accepted once a day.
    /// </summary>
    public bool HasBegun(Hero hero) => hero.Peek<Book>().Day == Today;

    GuildMissionQuestAcceptResponseBody GuildMissionQuestAccept(Hero hero)
    {
        Require(The<Guilds>().GuildOf(hero) != null, 101);
        Require(!HasBegun(hero) && !The<TaskConsignments>().IsGivenAway(hero, TaskConsignmentFacts.GuildMissions), 102);
        Require(IsBeside(hero, Quest.startNpcId), 103);
        // The mission is drawn before the day is written. If none is open, the refusal leaves the
        // day unused and the hero can try again.
        var (book, first) = (hero.State<Book>(), NextOf(hero) ?? throw Refuse(Refusal.NotAllowed));
        (book.Day, book.Done) = (Today, 0);
        Begin(hero, first);
        return new() { date = Today, quest = Shown(hero) };
    }

    GuildMissionAcceptResponseBody GuildMissionAccept(Hero hero)
    {
        var book = hero.Peek<Book>();
        Require(The<Guilds>().GuildOf(hero) != null && book.Day == Today && book.Done < Quest.limitCount, 101);
        Require(book.MissionId == 0, 102);
        Require(IsBeside(hero, Quest.startNpcId), 103);
        return new() { mission = Begin(hero, NextOf(hero) ?? throw Refuse(Refusal.NotAllowed))! };
    }

    void GuildMissionAbandon(Hero hero)
    {
        The<Quarries>().CallBack(this, hero);
        hero.State<Book>().MissionId = 0;
    }

    void GuildMissionTargetNpcInteract(Hero hero)
    {
        var mission = MissionOf(hero);
        // The type pattern also fails for a missing mission, so targetNpcId is read only when
        // there is one.
        Require(mission is { type: Talk } && IsBeside(hero, mission.targetNpcId), 101);
        Progress(hero, mission);
    }

    /// <summary>
    /// Talk and Summoned yield no errand because their progress is reported by
    /// GuildMissionTargetNpcInteract and EndHunt.
    /// </summary>
    protected override IEnumerable<(WPDGuildMission, Errand)> ErrandsOf(Hero hero) => MissionOf(hero) switch
    {
        { type: Hunt } mission => [(mission, Errand.Kill(mission.targetMonsterId))],
        { type: Spirit } mission => [(mission, Errand.Touch(mission.targetContinentObjectId))],
        _ => [],
    };

    protected override void Progress(Hero hero, WPDGuildMission mission)
    {
        var book = hero.State<Book>();
        book.Progress++;
        Tell(hero, new SEBGuildMissionUpdatedEventBody { progressCount = book.Progress });
        if (book.Progress >= mission.targetCount)
            Complete(hero, book, mission);
    }

    void Complete(Hero hero, Book book, WPDGuildMission mission)
    {
        book.Done++;
        // Done already includes this mission: with a limit of 3, the third completion makes it 3,
        // which brings the completion reward and no further mission.
        var isLast = book.Done >= Quest.limitCount;
        var slots = isLast ? The<Mails>().Hand(hero, [Quest.completionItemRewardId]) : [];
        // The tuple is evaluated from left to right. The reward row is chosen by the level before
        // the gain, and the sheet is then read for the event.
        var (gained, sheet) = (
            The<Growth>()
                .Gain(
                    hero,
                    Data.ExpReward(Data.One(Data.Rows.guildMissionQuestRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0)
                ),
            hero.Sheet
        );
        // Must come before StateOf below, so that the event carries the totals with this reward
        // included.
        The<Guilds>()
            .Reward(
                hero,
                Data.Contribution(mission.guildContributionPointRewardId),
                Data.GuildFund(mission.guildFundRewardId),
                Data.BuildingPoints(mission.guildBuildingPointRewardId)
            );
        if (mission.type == Spirit)
            Announce(hero);
        // Drawn while MissionId still names the finished mission, because NextOf reads it to avoid
        // a repeat. Clearing it first would lose that.
        var next = isLast ? null : NextOf(hero);
        book.MissionId = 0;
        // Without an open mission MissionId stays 0, and the hero can ask again with
        // GuildMissionAccept if the limit is not reached.
        var (begun, state) = (next == null ? null : Begin(hero, next), The<Guilds>().StateOf(hero));
        Tell(hero, new SEBGuildMissionCompletedEventBody
        {
            date = Today,
            nextMission = begun!,
            completedMissionCount = book.Done,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            totalGuildContributionPoint = state.TotalContribution,
            guildContributionPoint = state.Contribution,
            changedInventorySlots = slots,
            giFund = state.Fund,
            giBuildingPoint = state.BuildingPoint,
        });
        Count(hero, Deed.GuildMission);
    }

    /// <summary>The whole nation sees the spirit's light, so that heroes without a guild may ask to join this one.</summary>
    void Announce(Hero hero)
    {
        // LeftGuild clears the mission, so a hero who completes one is expected to have a guild
        // here.
        var guild = The<Guilds>().GuildOf(hero)!;
        Tell(InNation(hero.Sheet.NationId), new SEBGuildSpiritAnnouncedEventBody
        {
            guildId = guild.Id,
            guildName = guild.Peek<GuildSheet>().Name,
            heroId = hero.Id,
            heroName = hero.Sheet.Name,
            continentId = hero.Sheet.ContinentId,
        });
    }

    /// <summary>
    /// A different mission than the last one, if possible, in a land that the hero may enter. Missions with a summoned monster only come up
    /// on the hero's current continent.
    /// </summary>
    WPDGuildMission? NextOf(Hero hero)
    {
        // This is 0 after a failed or abandoned mission, so that same mission may come up again.
        var last = hero.Peek<Book>().MissionId;
        // An unknown continent gives null, and the comparison is then false, which leaves its
        // missions out. In the same way a hero without a place gets no mission with a summoned
        // monster.
        var open = (Data.Rows.guildMissions ?? [])
            .Where(mission =>
                Data.Continent(mission.targetContinentId)?.requiredHeroLevel <= hero.Sheet.Level
            && (mission.type != Summoned || hero.Place?.ContinentId == mission.targetContinentId)).ToArray();
        return open.Length == 0 ? null : PickFresh(open, mission => mission.missionId != last);
    }

    /// <summary>
    /// The book's Day must already be today. Otherwise MissionOf ignores the new mission and the
    /// result is null.
    /// </summary>
    public PDHeroGuildMission? Begin(Hero hero, WPDGuildMission next)
    {
        var book = hero.State<Book>();
        (book.MissionId, book.Progress) = (next.missionId, 0);
        if (next.type == Summoned)
            The<Quarries>().Release(this, hero, Data.MonsterOf(next.targetSummonMonsterArrangeId),
                Random.Near(new(next.targetXPosition, next.targetYPosition, next.targetZPosition), next.targetSummonMonsterRadius),
                MonsterInstanceType.GuildMissionQuestMonster, next.targetSummonMonsterKillLimitTime, won => EndHunt(hero, next, won));
        // Built after the release, so that the record can include the monster just summoned.
        return MissionShown(hero);
    }

    void EndHunt(Hero hero, WPDGuildMission mission, bool won)
    {
        // The hunt may end after the hero has abandoned the mission, moved on to another or passed
        // into a new day. Such a late result must not count for or against the current mission.
        if (MissionOf(hero) != mission)
            return;
        if (won)
            Progress(hero, mission);
        else
            Fail(hero);
    }

    void Fail(Hero hero)
    {
        // Done is untouched, so a failure costs the mission but not the day's progress.
        hero.State<Book>().MissionId = 0;
        Tell(hero, new SEBGuildMissionFailedEventBody());
    }

    /// <summary>
    /// Nothing resets MissionId at midnight; the comparison of days makes yesterday's mission
    /// lapse.
    /// </summary>
    WPDGuildMission? MissionOf(Hero hero) =>
        hero.Peek<Book>() is var book && book.Day == Today && book.MissionId > 0
            ? Data.One(Data.Rows.guildMissions, row => row.missionId, book.MissionId)
            : null;

    PDHeroGuildMissionQuest Shown(Hero hero) => new()
    {
        date = Today,
        completedMissionCount = hero.Peek<Book>().Done,
        completed = hero.Peek<Book>().Done >= Quest.limitCount,
        currentMission = MissionShown(hero)!,
    };

    PDHeroGuildMission? MissionShown(Hero hero)
    {
        if (MissionOf(hero) is not { } mission)
            return null;
        var (record, quarry) = (
            new PDHeroGuildMission { missionId = mission.missionId, progressCount = hero.Peek<Book>().Progress },
            The<Quarries>().Of(this, hero)
        );
        // Without a summoned monster these fields keep their defaults.
        if (quarry != null)
            (record.monsterInstanceId, record.monsterSpawnedContinentId, record.monsterPosition, record.remainingMonsterLifetime) =
                (quarry.Monster.InstanceId, quarry.Monster.Place.ContinentId, quarry.Monster.Home, quarry.LifetimeLeft(Now));
        return record;
    }

    /// <summary>The missions of one day. The next day starts a new record.</summary>
    internal sealed class Book
    {
        public DateTime Day;
        /// <summary>
        /// Done counts the completed missions of Day, Progress the steps of the current mission
        /// alone. A MissionId of 0 means that none is running.
        /// </summary>
        public int Done, MissionId, Progress;
    }
}
