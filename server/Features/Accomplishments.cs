/*
 * Decides which lifetime goals a hero has reached and hands out their rewards once. Deeds, kept
 * per hero, holds the claimed ids and the monster kills; progress on the other goals is asked of
 * the hero's sheet, its story or other rules at the moment of a claim. Both claim commands filter
 * rows through IsWaiting and pass them to Reward, which records them and gives titles or items.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>Lifetime goals. The client automatically claims those that give a title, as soon as they are reached.</summary>
sealed class Accomplishments : Rules
{
    /// <summary>
    /// The numbers are compared with the type column of the accomplishment rows, counting up from 1
    /// to 15 for CardCollection. A new goal inserted in the middle would shift those after it and
    /// test rows against the wrong progress.
    /// </summary>
    enum Goal
    {
        Level = 1,
        BattlePower,
        Gold,
        MainQuest,
        MonsterKill,
        SoulCoveterPlay,
        EpicBait,
        LegendBait,
        NationWarWin,
        NationWarKill,
        NationWarCommanderKill,
        NationWarImmediateRevival, MainGearGrade, MainGearEnchantLevel, CardCollection,
    }

    const int BringsTitle = 1;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var deeds = hero.Peek<Deeds>();
        (login.rewardedAccomplishments, login.accMonsterKillCount) = (deeds.Rewarded.ToArray(), deeds.MonsterKills);
    }

    /// <summary>
    /// The count is raised before it is sent, so the client gets the total including this kill.
    /// </summary>
    public override void Killed(Hero hero, Monster monster) =>
        Tell(hero, new SEBAccMonsterKillCountUpdatedEventBody { count = ++hero.State<Deeds>().MonsterKills });

    AccomplishmentRewardReceiveResponseBody AccomplishmentRewardReceive(Hero hero, AccomplishmentRewardReceiveCommandBody command)
    {
        var row = Data.One(Data.Rows.accomplishments, row => row.accomplishmentId, command.accomplishmentId);
        // One refusal, 101, covers an unknown id, a goal not yet reached and a reward already
        // claimed.
        Require(row != null && IsWaiting(hero, row), 101);
        return new() { changedInventorySlots = Reward(hero, [row]) };
    }

    AccomplishmentRewardReceiveAllResponseBody AccomplishmentRewardReceiveAll(Hero hero)
    {
        // The array fixes the selection before Reward marks the rows as claimed. A lazy query
        // would run again afterwards and find none of them waiting.
        var waiting = (Data.Rows.accomplishments ?? []).Where(row => IsWaiting(hero, row)).ToArray();
        return new()
        {
            rewardedAccomplishments = waiting.Select(row => row.accomplishmentId).ToArray(),
            changedInventorySlots = Reward(hero, waiting),
        };
    }

    /// <summary>
    /// Doesn't check anything itself, so callers must pass only rows that IsWaiting accepts. The
    /// returned slots come from the item rewards; titles go to Titles and don't show up there.
    /// </summary>
    PDInventorySlot[] Reward(Hero hero, WPDAccomplishment[] earned)
    {
        hero.State<Deeds>().Rewarded.AddRange(earned.Select(row => row.accomplishmentId));
        foreach (var row in earned.Where(row => row.rewardType == BringsTitle))
            The<Titles>().Grant(hero, row.rewardTitleId);
        return The<Mails>().Hand(hero, earned.Where(row => row.rewardType != BringsTitle).Select(row => row.itemRewardId));
    }

    /// <summary>
    /// A claimed id stays claimed, even if the hero's value later falls below the goal and rises
    /// again.
    /// </summary>
    bool IsWaiting(Hero hero, WPDAccomplishment row) => !hero.Peek<Deeds>().Rewarded.Contains(row.accomplishmentId) && IsMet(hero, row);

    /// <summary>
    /// For the main quest, an unfinished one doesn't count: a story at No 5 has reached 4, and 5
    /// once it is completed. CardCollection hands the objective to CreatureCards instead of
    /// comparing it with a total. A type without a case here is never met, so its reward can't be
    /// claimed.
    /// </summary>
    bool IsMet(Hero hero, WPDAccomplishment row) => (Goal)row.type switch
    {
        Goal.Level => hero.Peek<HeroSheet>().Level >= row.objectiveValue,
        Goal.BattlePower => The<Growth>().HighestPowerOf(hero) >= row.objectiveValue,
        Goal.Gold => hero.Peek<HeroSheet>().MaxGold >= row.objectiveValue,
        Goal.MainQuest => hero.Peek<MainQuests.Story>() is var story && (story.IsCompleted ? story.No : story.No - 1) >= row.objectiveValue,
        Goal.MonsterKill => hero.Peek<Deeds>().MonsterKills >= row.objectiveValue,
        Goal.SoulCoveterPlay => The<SoulCoveter>().AllPlaysOf(hero) >= row.objectiveValue,
        Goal.EpicBait => The<Fishing>().BaitsOf(hero).Epic >= row.objectiveValue,
        Goal.LegendBait => The<Fishing>().BaitsOf(hero).Legend >= row.objectiveValue,
        Goal.NationWarWin => The<NationWars>().AllDeedsOf(hero).Wins >= row.objectiveValue,
        Goal.NationWarKill => The<NationWars>().AllDeedsOf(hero).Victories >= row.objectiveValue,
        Goal.NationWarCommanderKill => The<NationWars>().AllDeedsOf(hero).Commanders >= row.objectiveValue,
        Goal.NationWarImmediateRevival => The<NationWars>().AllDeedsOf(hero).Revivals >= row.objectiveValue,
        Goal.MainGearGrade => The<MainGears>().HighestGradeOf(hero) >= row.objectiveValue,
        Goal.MainGearEnchantLevel => The<MainGears>().HighestEnchantOf(hero) >= row.objectiveValue,
        Goal.CardCollection => The<CreatureCards>().HasAllSets(hero, (int)row.objectiveValue),
        _ => false,
    };

    sealed class Deeds
    {
        public List<int> Rewarded = [];
        public int MonsterKills;
    }
}
