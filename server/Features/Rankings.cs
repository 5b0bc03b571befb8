/*
 * Ranks heroes and champions together, either live or from a daily snapshot. The ranking commands
 * go through List, which sorts afresh on each request, finds the hero's own row and cuts the rest
 * to the display limit. Post runs at midnight, raises the board's number and stores the level
 * places in Board, kept with the world. Login and the reward command read that stored board, so
 * climbing during the day changes nothing there until the next midnight. Prizes holds, for each
 * hero, the number of the board last claimed.
 */
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>Rankings by battle power, by experience and by merit.</summary>
sealed class Rankings : Rules
{
    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var board = Game.World.Peek<Board>();
        (login.dailyServerLevelRakingNo, login.dailyServerLevelRanking) = (board.No, board.Places.GetValueOrDefault(hero.Id));
        login.rewardedDailyServerLevelRankingNo = hero.State<Prizes>().RewardedNo;
    }

    ServerBattlePowerRankingResponseBody ServerBattlePowerRanking(Hero hero) =>
        List(hero, _ => true, row => row.battlePower).CopyTo(new ServerBattlePowerRankingResponseBody());

    ServerLevelRankingResponseBody ServerLevelRanking(Hero hero) =>
        List(hero, _ => true, row => row.level, row => row.exp).CopyTo(new ServerLevelRankingResponseBody());

    /// <summary>
    /// Both job ids are reduced to their base job before they are compared, so heroes of different
    /// jobs with the same base share one list.
    /// </summary>
    ServerJobBattlePowerRankingResponseBody ServerJobBattlePowerRanking(Hero hero, ServerJobBattlePowerRankingCommandBody command) =>
        List(hero, row => Data.BaseJob(row.jobId) == Data.BaseJob(command.jobId), row => row.battlePower)
            .CopyTo(new ServerJobBattlePowerRankingResponseBody());

    NationBattlePowerRankingResponseBody NationBattlePowerRanking(Hero hero) =>
        List(hero, row => row.nationId == hero.Peek<HeroSheet>().NationId, row => row.battlePower)
            .CopyTo(new NationBattlePowerRankingResponseBody());

    NationExploitPointRankingResponseBody NationExploitPointRanking(Hero hero) =>
        List(hero, row => row.nationId == hero.Peek<HeroSheet>().NationId && row.exploitPoint > 0, row => row.exploitPoint)
            .CopyTo(new NationExploitPointRankingResponseBody());

    ServerCreatureCardRankingResponseBody ServerCreatureCardRanking(Hero hero)
    {
        // List returns battle power rows whatever the sort key, so each row has to be copied into
        // the type that this response needs.
        var list = List(hero, row => row.collectionFamePoint > 0, row => row.collectionFamePoint);
        return new()
        {
            myRanking = list.myRanking?.CopyTo(new PDCreatureCardRanking()),
            rankings = list.rankings.Select(row => row.CopyTo(new PDCreatureCardRanking())).ToArray(),
        };
    }

    ServerIllustratedBookRankingResponseBody ServerIllustratedBookRanking(Hero hero)
    {
        var list = List(hero, row => row.explorationPoint > 0, row => row.explorationPoint);
        return new()
        {
            myRanking = list.myRanking?.CopyTo(new PDIllustratedBookRanking()),
            rankings = list.rankings.Select(row => row.CopyTo(new PDIllustratedBookRanking())).ToArray(),
        };
    }

    ServerLevelRankingRewardReceiveResponseBody ServerLevelRankingRewardReceive(Hero hero)
    {
        var (board, prizes) = (Game.World.Peek<Board>(), hero.State<Prizes>());
        // A hero who isn't on the board gets place 0, which the check below refuses.
        var place = board.Places.GetValueOrDefault(hero.Id);
        var reward = (Data.Rows.levelRankingRewards ?? []).FirstOrDefault(row => place >= row.highRanking && place <= row.lowRanking);
        // Only the current board counts: a reward left unclaimed is gone once the next one is
        // posted. Before the first posting both numbers are 0, so nothing can be claimed.
        Require(place > 0 && reward != null && prizes.RewardedNo != board.No, Refusal.NotAllowed);
        prizes.RewardedNo = board.No;
        return new() { rewardedRankingNo = board.No, changedInventorySlots = The<Mails>().Hand(hero, [reward.itemRewardId]) };
    }

    /// <summary>Once a day the level ranking is fixed, and the best can claim a reward.</summary>
    [Midnight]
    void Post()
    {
        // The lowest place that still earns a reward, or 0 if there are no reward rows.
        var (board, last) = (
            Game.World.State<Board>(),
            (Data.Rows.levelRankingRewards ?? []).Select(row => row.lowRanking).DefaultIfEmpty().Max()
        );
        board.No++;
        // Keeps enough places for both rewards and display: with rewards down to place 100 and 50
        // rows shown, 100 are stored. Ids must be unique across heroes and champions, or building
        // the dictionary throws.
        board.Places = Sorted(_ => true, row => row.level, row => row.exp)
            .Take(Math.Max(last, MostShown))
            .ToDictionary(row => row.heroId, row => row.ranking);
        foreach (var hero in All)
            Tell(
                hero,
                new SEBDailyServerLevelRankingUpdatedEventBody { rankingNo = board.No, ranking = board.Places.GetValueOrDefault(hero.Id) }
            );
    }

    ServerBattlePowerRankingResponseBody List(Hero hero, Func<PDRanking, bool> takesPart, params Func<PDRanking, long>[] keys)
    {
        var sorted = Sorted(takesPart, keys);
        // The own row is sought before the list is cut, so a hero in place 400 still sees it. It
        // is null if the filter leaves the hero out.
        return new() { myRanking = sorted.Find(row => row.heroId == hero.Id), rankings = sorted.Take(MostShown).ToArray() };
    }

    int MostShown => Math.Max(1, Data.Config.rankingDisplayMaxCount);

    /// <summary>The highest values first; ties are in alphabetical order.</summary>
    List<PDRanking> Sorted(Func<PDRanking, bool> takesPart, params Func<PDRanking, long>[] keys)
    {
        // The first key starts the ordering, so callers must pass at least one.
        var sorted = Game
            .People.Heroes.Where(hero => hero.Peek<HeroSheet>().Name != null)
            .Select(RowOf)
            .Concat(Game.Champions.Select(RowOf))
            .Where(takesPart)
            .OrderByDescending(keys[0]);
        // Each further key only decides between rows that are equal so far: at level 50, 200
        // experience comes before 100.
        var rows = keys.Skip(1)
            .Aggregate(sorted, (rows, key) => rows.ThenByDescending(key))
            .ThenBy(row => row.name, StringComparer.Ordinal)
            .ToList();
        // Equal rows still get different places, such as 1 and 2, because the name has already put
        // them in order.
        for (var i = 0; i < rows.Count; i++)
            rows[i].ranking = i + 1;
        return rows;
    }

    PDRanking RowOf(Hero hero)
    {
        var sheet = hero.Peek<HeroSheet>();
        return new()
        {
            heroId = hero.Id,
            nationId = sheet.NationId,
            jobId = sheet.JobId,
            name = sheet.Name,
            level = sheet.Level,
            exp = sheet.Exp,
            battlePower = The<Growth>().BattlePowerOf(hero),
            exploitPoint = sheet.ExploitPoint,
            collectionFamePoint = sheet.CollectionFame,
            explorationPoint = sheet.ExplorationPoint,
        };
    }

    /// <summary>
    /// Experience, merit and the collection values stay 0. Champions are therefore missing from
    /// rankings that ask for more than 0, and follow heroes of their level who have experience.
    /// </summary>
    static PDRanking RowOf(Champion champion) => new()
    {
        heroId = champion.Id,
        nationId = champion.NationId,
        jobId = champion.JobId,
        name = champion.Name,
        level = champion.Level,
        battlePower = champion.BattlePower,
    };

    sealed class Board
    {
        public int No;
        /// <summary>
        /// Places start at 1, by hero id.
        /// </summary>
        public Dictionary<Guid, int> Places = [];
    }

    sealed class Prizes
    {
        public int RewardedNo;
    }
}
