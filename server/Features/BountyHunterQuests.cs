/*
 * Gives a hero one hunting quest at a time in exchange for a scroll, with a limit on starts per
 * day. BountyHunterQuestScrollUse picks the quest and puts it on the hero's Board, Killed counts
 * suitable monsters, and BountyHunterQuestComplete clears the Board and pays experience. The grade
 * of the scroll is kept with the quest because the scroll itself is used up at the start and the
 * reward depends on it.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Bounty scrolls send heroes after monsters in some land. The better the scroll, the more experience the quest gives.</summary>
[StoredAs("Bounties")]
sealed class BountyHunterQuests : Rules
{
    const int BountyHunter = 13;

    /// <summary>A notice is about one of the strongest monsters that the hero can hunt.</summary>
    const int Choice = 3;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var board = hero.State<Board>();
        (login.bountyHunterQuest, login.bountyHunterDailyStartCount) = (board.Quest, board.Starts.On(Today));
    }

    /// <summary>
    /// Any monster of at least the minimum level counts, whatever its kind, provided the hero is on
    /// the quest's continent. Counting stops at the target, so no more updates are sent after that.
    /// </summary>
    public override void Killed(Hero hero, Monster monster)
    {
        if (hero.Peek<Board>().Quest is not { } quest || RowOf(quest) is not { } row || quest.progressCount >= row.targetCount
            || monster.Row.level < row.targetMonsterMinLevel || hero.Place?.ContinentId != row.targetContinentId)
            return;
        var count = ++hero.State<Board>().Quest!.progressCount;
        Tell(hero, new SEBBountyHunterQuestUpdatedEventBody { progressCount = count });
    }

    BountyHunterQuestScrollUseResponseBody BountyHunterQuestScrollUse(Hero hero, BountyHunterQuestScrollUseCommandBody command)
    {
        var (board, item, level) = (hero.State<Board>(), The<Inventory>().Usable(hero, command.slotIndex, BountyHunter), hero.Sheet.Level);
        // Keeps the quests whose monsters and continent suit the hero's level, hardest first. With
        // minimum levels 10, 20, 30, 40 and 60, a hero of level 50 draws from 40, 30 and 20. A
        // continent without a row sets no level limit.
        var open = (Data.Rows.bountyHunterQuests ?? [])
            .Where(row => row.targetMonsterMinLevel <= level && (Data.Continent(row.targetContinentId)?.requiredHeroLevel ?? 0) <= level)
            .OrderByDescending(row => row.targetMonsterMinLevel)
            .Take(Choice)
            .ToArray();
        Require(board.Quest == null && open.Length > 0 && level >= Data.Config.bountyHunterQuestRequiredHeroLevel, 101);
        Require(board.Starts.On(Today) < Data.Config.bountyHunterQuestMaxCount, 102);
        // Counted at the start and not at completion, so abandoning a quest doesn't give the
        // attempt back.
        board.Starts.Add(Today);
        // Equal weights give each of the remaining quests the same chance.
        board.Quest = new() { questId = Pick(open, _ => 1).questId, itemGrade = item.grade };
        return new()
        {
            quest = board.Quest,
            date = Today,
            bountyHunterQuestDailyStartCount = board.Starts.On(Today),
            changedInventorySlot = The<Inventory>().TakeFrom(hero, command.slotIndex),
        };
    }

    BountyHunterQuestCompleteResponseBody BountyHunterQuestComplete(Hero hero)
    {
        var (board, sheet) = (hero.State<Board>(), hero.Sheet);
        var quest = board.Quest;
        // If the quest's row is missing, the comparison with null is false and completion is
        // refused.
        Require(quest != null && quest.progressCount >= RowOf(quest)?.targetCount, Refusal.NotAllowed);
        board.Quest = null;
        // Looked up before the experience is added, so the reward follows the level at which the
        // quest is handed in, even if Gain raises it. Without a matching row the reward id is 0.
        var reward = Data.One(Data.Rows.bountyHunterQuestRewards, row => (row.questItemGrade, row.level), (quest.itemGrade, sheet.Level));
        var gained = The<Growth>().Gain(hero, Data.ExpReward(reward?.expRewardId ?? 0));
        Count(hero, Deed.BountyHunter);
        return new() { acquiredExp = gained, level = sheet.Level, exp = sheet.Exp, maxHp = The<Growth>().MaxHpOf(hero), hp = sheet.Hp };
    }

    /// <summary>
    /// Frees the Board for another scroll, which is still subject to the daily limit.
    /// </summary>
    void BountyHunterQuestAbandon(Hero hero)
    {
        Require(hero.State<Board>().Quest != null, Refusal.NotAllowed);
        hero.State<Board>().Quest = null;
    }

    WPDBountyHunterQuest? RowOf(PDHeroBountyHunterQuest quest) => Data.One(Data.Rows.bountyHunterQuests, row => row.questId, quest.questId);

    internal sealed class Board
    {
        /// <summary>
        /// Null while no quest is running, which is what allows the next scroll to be used.
        /// </summary>
        public PDHeroBountyHunterQuest? Quest;
        public DailyCount Starts = new();
    }
}
