/*
 * Keeps a per-day count of what each hero did and sells the unused part of yesterday's plays back
 * as experience and items. Did adds today's deeds to the hero's Diary; a day later LeftOf
 * subtracts them, and what was already retrieved, from the limit MostOf gives. The four Retrieve
 * commands share one order: check what is open, take the payment, then let CatchUp book the
 * retrieval and hand out the rewards. The Diary is reached through DiaryOf, which rolls it over to
 * the current day before anyone reads or changes it.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>What a hero missed yesterday can be made up for today, for gold or, with a larger reward, for diamonds.</summary>
sealed class Retrievals : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // DiaryOf rolls the day over first, so on the first login of a day Retrieved is sent empty
        // and Done holds yesterday and today at most.
        var diary = DiaryOf(hero);
        login.retrievals = diary.Retrieved.Select(Shown).ToArray();
        login.retrievalProgressCounts = diary
            .Done.SelectMany(day =>
                day.Value.Select(count => new PDHeroRetrievalProgressCount
                {
                    date = day.Key,
                    retrievalId = count.Key,
                    prorgressCount = count.Value,
                })
            )
            .ToArray();
    }

    public override void Did(Hero hero, Deed deed, int count)
    {
        // Deeds whose table entry has no positive retrieval id can't be made up for and leave the
        // diary alone.
        if (DeedTable.Of(deed).Retrieval is not (> 0 and var id))
            return;
        // The rollover has to come before the write: it empties Retrieved and drops old days when
        // this is the first deed after midnight.
        var diary = DiaryOf(hero);
        if (!diary.Done.TryGetValue(Today, out var done))
            diary.Done[Today] = done = [];
        // Counts add up within the day: 2 already done and a count of 1 make 3, and the event
        // below sends that total, not the increase.
        done[id] = done.GetValueOrDefault(id) + count;
        Tell(
            hero,
            new SEBRetrievalProgressCountUpdatedEventBody
            {
                progressCount = new()
                {
                    date = Today,
                    retrievalId = id,
                    prorgressCount = done[id],
                },
            }
        );
    }

    RetrieveGoldResponseBody RetrieveGold(Hero hero, RetrieveGoldCommandBody command)
    {
        // Open throws when nothing is left, so the hero hasn't paid yet when the request is
        // refused.
        var row = Open(hero, command.retrievalId);
        hero.Sheet.PayGold(row.goldRetrievalRequiredGold, 102);
        var answer = CatchUp(hero, [(row, 1)], forDia: false).CopyTo(new RetrieveGoldResponseBody());
        // CatchUp has just written this entry, so the lookup by key can't fail.
        answer.retrievalCount = DiaryOf(hero).Retrieved[row.retrievalId];
        return answer;
    }

    RetrieveGoldAllResponseBody RetrieveGoldAll(Hero hero)
    {
        var rows = OpenRows(hero);
        // Each row costs its price times the plays left. Two rows at 100 gold with 3 left and 50
        // gold with 1 left cost 350.
        hero.Sheet.PayGold(rows.Sum(open => open.Row.goldRetrievalRequiredGold * open.Count), 101);
        return CatchUp(hero, rows, forDia: false);
    }

    RetrieveDiaResponseBody RetrieveDia(Hero hero, RetrieveDiaCommandBody command)
    {
        var row = Open(hero, command.retrievalId);
        hero.Sheet.PayDia(row.diaRetrievalRequiredDia, 102);
        // Must follow PayDia, as the diamonds in the answer are read from the sheet afterwards.
        var answer = CatchUp(hero, [(row, 1)], forDia: true).CopyTo(new RetrieveDiaResponseBody());
        (answer.retrievalCount, answer.ownDia, answer.unOwnDia) = (
            DiaryOf(hero).Retrieved[row.retrievalId],
            hero.Sheet.OwnDia,
            hero.Sheet.UnOwnDia
        );
        return answer;
    }

    RetrieveDiaAllResponseBody RetrieveDiaAll(Hero hero)
    {
        var rows = OpenRows(hero);
        hero.Sheet.PayDia(rows.Sum(open => open.Row.diaRetrievalRequiredDia * open.Count), 101);
        var answer = CatchUp(hero, rows, forDia: true).CopyTo(new RetrieveDiaAllResponseBody());
        (answer.ownDia, answer.unOwnDia) = (hero.Sheet.OwnDia, hero.Sheet.UnOwnDia);
        return answer;
    }

    /// <summary>
    /// Books the retrievals and grants their rewards; the callers have already checked and charged.
    /// The result has the shape of the answer for all with gold, and the other commands copy it
    /// into their own.
    /// </summary>
    RetrieveGoldAllResponseBody CatchUp(Hero hero, (WPDRetrieval Row, int Count)[] rows, bool forDia)
    {
        var (sheet, diary, exp, gifts) = (hero.Sheet, DiaryOf(hero), 0L, new List<long>());
        foreach (var (row, count) in rows)
        {
            // Booked before the reward is looked up, so a retrieval counts as used even if the
            // table has no reward for the hero's level.
            diary.Retrieved[row.retrievalId] = diary.Retrieved.GetValueOrDefault(row.retrievalId) + count;
            if (
                Data.One(Data.Rows.retrievalRewards, reward => (reward.retrievalId, reward.level), (row.retrievalId, sheet.Level))
                is not { } reward
            )
                continue;
            // Rewards are chosen by the level before the gain, because the experience is only
            // summed here and granted once after the loop. All rows therefore use the same level.
            exp += count * Data.ExpReward(forDia ? reward.diaExpRewardId : reward.goldExpRewardId);
            // One entry for each play made up for: a count of 3 adds the same item reward three
            // times.
            gifts.AddRange(Enumerable.Repeat(forDia ? reward.diaItemRewardId : reward.goldItemRewardId, count));
        }
        var gained = The<Growth>().Gain(hero, exp);
        return new()
        {
            date = Today,
            retrievals = diary.Retrieved.Select(Shown).ToArray(),
            gold = sheet.Gold,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            changedInventorySlots = The<Mails>().Hand(hero, gifts),
        };
    }

    /// <summary>
    /// Finds the retrieval a command names. An unknown id and one with nothing left are refused
    /// with the same code.
    /// </summary>
    WPDRetrieval Open(Hero hero, int retrievalId)
    {
        var row = Data.One(Data.Rows.retrievals, row => row.retrievalId, retrievalId);
        Require(row != null && LeftOf(hero, row) > 0, 101);
        return row;
    }

    (WPDRetrieval Row, int Count)[] OpenRows(Hero hero)
    {
        // LeftOf can drop below zero, for example when the limit is now lower than what was done
        // yesterday, so only positive counts pass.
        var rows = (Data.Rows.retrievals ?? []).Select(row => (row, LeftOf(hero, row))).Where(open => open.Item2 > 0).ToArray();
        Require(rows.Length > 0, Refusal.NotAllowed);
        return rows;
    }

    /// <summary>
    /// How often yesterday's content could still have been played, minus what was made up for already. New heroes have missed nothing.
    /// </summary>
    int LeftOf(Hero hero, WPDRetrieval row)
    {
        var diary = DiaryOf(hero);
        // A day or a retrieval without an entry means that nothing was done, so the whole limit is
        // left.
        var done = diary.Done.GetValueOrDefault(Today.AddDays(-1))?.GetValueOrDefault(row.retrievalId) ?? 0;
        const int experience = 1;
        // With a limit of 5, 2 done yesterday and 1 already made up for, 2 are left. Retrievals
        // shown as experience are closed while the hero can't gain any.
        return hero.Sheet.Created >= Today || row.rewardDisplayType == experience && !The<Growth>().CanLearn(hero)
            ? 0
            : MostOf(hero, row.retrievalId) - done - diary.Retrieved.GetValueOrDefault(row.retrievalId);
    }

    /// <summary>
    /// The daily limit of a retrieval, judged by the hero's present level, quests and VIP row
    /// rather than yesterday's. Content that is locked, absent from the data or unknown by id gives
    /// 0, which closes the retrieval.
    /// </summary>
    int MostOf(Hero hero, int retrievalId)
    {
        var (data, vip, config) = (Data.Rows, VipOf(hero), Data.Config);
        // The first three limits depend on the VIP row, the others on fixed counts. If the data
        // for 1 to 3 is missing, the guard fails and the case falls through to 0.
        return retrievalId switch
        {
            1 when data.expDungeonDifficulties is [var row, ..] => IsOpen(
                hero,
                row.requiredConditionType,
                row.requiredHeroLevel,
                row.requiredMainQuestNo
            )
                ? vip.expDungeonEnterCount
                : 0,
            2 when data.fieldOfHonor is { } row => IsOpen(hero, row.requiredConditionType, row.requiredHeroLevel, row.requiredMainQuestNo)
                ? vip.fieldOfHonorEnterCount
                : 0,
            3 when data.fearAltar is { } row => IsOpen(hero, row.requiredConditionType, row.requiredHeroLevel, row.requiredMainQuestNo)
                ? vip.fearAltarEnterCount
                : 0,
            4 => Limit(hero, config.bountyHunterQuestRequiredHeroLevel, config.bountyHunterQuestMaxCount),
            5 => Limit(hero, data.dimensionRaidQuest?.requiredHeroLevel, data.dimensionRaidQuest?.limitCount),
            6 => Limit(hero, data.supplySupportQuest?.requiredHeroLevel, data.supplySupportQuest?.limitCount),
            7 => Limit(hero, data.fishingQuest?.requiredHeroLevel, data.fishingQuest?.limitCount),
            8 => Limit(hero, data.mysteryBoxQuest?.requiredHeroLevel, data.mysteryBoxQuest?.limitCount),
            9 => Limit(hero, data.secretLetterQuest?.requiredHeroLevel, data.secretLetterQuest?.limitCount),
            10 => Limit(hero, data.treatOfFarmQuest?.requiredHeroLevel, data.treatOfFarmQuest?.limitCount),
            _ => 0,
        };
    }

    /// <summary>
    /// A missing quest row makes requiredLevel null, and a comparison with null is false, so the
    /// limit becomes 0.
    /// </summary>
    static int Limit(Hero hero, int? requiredLevel, int? count) => hero.Peek<HeroSheet>().Level >= requiredLevel ? count ?? 0 : 0;

    bool IsOpen(Hero hero, int condition, int level, int questNo)
    {
        const int byLevel = 1, afterQuest = 2, fromQuest = 3;
        // For quest 10, afterQuest asks whether the hero has reached quest 11, while fromQuest is
        // content with 10 itself. An unknown condition keeps the content closed.
        return condition switch
        {
            byLevel => hero.Sheet.Level >= level,
            afterQuest => The<MainQuests>().HasReached(hero, questNo + 1),
            fromQuest => The<MainQuests>().HasReached(hero, questNo),
            _ => false,
        };
    }

    /// <summary>The hero's record, in which only yesterday and today matter.</summary>
    Diary DiaryOf(Hero hero)
    {
        var diary = hero.State<Diary>();
        if (diary.Day == Today)
            return diary;
        (diary.Day, diary.Retrieved) = (Today, []);
        // On the 10th this keeps the 9th and the 10th. The keys are copied first because the loop
        // removes entries from the same dictionary.
        foreach (var old in diary.Done.Keys.Where(day => day < Today.AddDays(-1)).ToArray())
            diary.Done.Remove(old);
        return diary;
    }

    static PDHeroRetrieval Shown(KeyValuePair<int, int> count) => new() { retrievalId = count.Key, count = count.Value };

    sealed class Diary
    {
        /// <summary>
        /// The day to which Retrieved belongs. It starts at the default date, so the first access
        /// through DiaryOf goes through the rollover.
        /// </summary>
        public DateTime Day;
        /// <summary>
        /// Plays made up for today, by retrieval id.
        /// </summary>
        public Dictionary<int, int> Retrieved = [];
        /// <summary>
        /// Plays done, by day and then by retrieval id.
        /// </summary>
        public Dictionary<DateTime, Dictionary<int, int>> Done = [];
    }
}
