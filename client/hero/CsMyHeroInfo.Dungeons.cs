/*
 * Copies the play counts, best results and clears from the login response into the dungeon records
 * of the shared CsGameData instance. Init calls SetDungeons as its last step, and SetDungeons
 * either fills a record itself or hands it to a helper when there is more to set. A dungeon for
 * which the game data has no record is skipped and its part of the response is dropped. The
 * methods are static because they touch none of the hero's own fields: whatever they write stays
 * in the game data until something overwrites it.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The dungeon records in the game data also hold how often and how far this hero has played them.</summary>
public partial class CsMyHeroInfo
{
    static void SetDungeons(HeroLoginResponseBody packet)
    {
        // The date comes from the response, not from the device's clock. Stored beside a daily
        // count, it tells which day that count belongs to, so the two are assigned together.
        var (data, dtDate) = (CsGameData.Instance, packet.date);
        SetStoryDungeons(data, packet);
        // The spread builds a new collection, so the record doesn't share the response's array,
        // and a null array becomes an empty list.
        if (data.ExpDungeon is { } exp)
            (exp.ExpDungeonPlayCountDate, exp.ExpDungeonDailyPlayCount, exp.ExpDungeonClearedDifficultyList) =
                (dtDate, packet.expDungeonDailyPlayCount, [.. packet.expDungeonClearedDifficulties ?? []]);
        if (data.GoldDungeon is { } gold)
            (gold.GoldDungeonPlayCountDate, gold.GoldDungeonDailyPlayCount, gold.GoldDungeonClearedDifficultyList) =
                (dtDate, packet.goldDungeonDailyPlayCount, [.. packet.goldDungeonClearedDifficulties ?? []]);
        if (data.UndergroundMaze is { } maze)
            (maze.UndergroundMazePlayTimeDate, maze.UndergroundMazeDailyPlayTime) = (dtDate, packet.undergroundMazeDailyPlayTime);
        if (data.ArtifactRoom is { } artifacts)
            SetArtifactRoom(artifacts, packet);
        if (data.AncientRelic is { } relic)
            (relic.AncientRelicDailyPlayCount, relic.AncientRelicPlayCountDate) = (packet.ancientRelicDailyPlayCount, dtDate);
        if (data.FieldOfHonor is { } field)
            SetFieldOfHonor(field, packet);
        if (data.ProofOfValor is { } proof)
            SetProofOfValor(proof, packet);
        // This count runs by the week, so it isn't stamped with the day's date.
        if (data.SoulCoveter is { } coveter)
            coveter.SoulCoveterWeeklyPlayCount = packet.weeklySoulCoveterPlayCount;
        if (data.WisdomTemple is { } temple)
            (temple.DailyWisdomTemplePlayCount, temple.WisdomTempleCleared) = (
                packet.dailyWisdomTemplePlayCount,
                packet.wisdomTempleCleared
            );
        if (data.RuinsReclaim is { } ruins)
            ruins.FreePlayCount = packet.dailyRuinsReclaimFreePlayCount;
        if (data.InfiniteWar is { } infinite)
            infinite.DailyPlayCount = packet.dailyInfiniteWarPlayCount;
        if (data.FearAltar is { } altar)
            altar.DailyFearAltarPlayCount = packet.dailyFearAltarPlayCount;
        if (data.WarMemory is { } memory)
            memory.FreePlayCount = packet.dailyWarMemoryFreePlayCount;
        if (data.OsirisRoom is { } room)
            room.DailyPlayCount = packet.dailyOsirisRoomPlayCount;
        if (data.TradeShip is { } ship)
            SetTradeShip(ship, packet);
        if (data.AnkouTomb is { } tomb)
            SetAnkouTomb(tomb, packet);
    }

    /// <summary>
    /// Clears all story dungeons first, then applies two independent lists from the response. A
    /// dungeon may be in one list and not in the other: with a clear entry of 3 and no play entry,
    /// it ends with ClearMaxDifficulty 3 and the play count that Reset left.
    /// </summary>
    static void SetStoryDungeons(CsGameData data, HeroLoginResponseBody packet)
    {
        // Without this pass, a dungeon that neither list mentions would keep what an earlier login
        // wrote into the shared record.
        foreach (var dungeon in data.StoryDungeonList)
        {
            dungeon.Reset(packet.date);
            dungeon.ClearMaxDifficulty = 0;
        }
        // Entries whose number the game data doesn't know are ignored. If a number occurs twice,
        // the later entry wins.
        foreach (var play in packet.storyDungeonPlays ?? [])
            if (data.GetStoryDungeon(play.dungeonNo) is { } dungeon)
                (dungeon.PlayDate, dungeon.PlayCount) = (packet.date, play.count);
        foreach (var clear in packet.storyDungeonClears ?? [])
            if (data.GetStoryDungeon(clear.dungeonNo) is { } dungeon)
                dungeon.ClearMaxDifficulty = clear.clearMaxDifficulty;
    }

    /// <summary>
    /// The count of inits is daily and gets the response's date with it; the floors and the sweep
    /// state are stored without a date.
    /// </summary>
    static void SetArtifactRoom(CsArtifactRoom room, HeroLoginResponseBody packet)
    {
        (room.ArtifactRoomBestFloor, room.ArtifactRoomCurrentFloor) = (packet.artifactRoomBestFloor, packet.artifactRoomCurrentFloor);
        (room.ArtifactRoomInitCountDate, room.ArtifactRoomDailyInitCount) = (packet.date, packet.artifactRoomDailyInitCount);
        (room.ArtifactRoomSweepProgressFloor, room.ArtifactRoomSweepRemainingTime) =
            (packet.artifactRoomSweepProgressFloor, packet.artifactRoomSweepRemainingTime);
    }

    static void SetFieldOfHonor(CsFieldOfHonor field, HeroLoginResponseBody packet)
    {
        field.RewardedDailyFieldOfHonorRankingNo = packet.rewardedDailyFieldOfHonorRankingNo;
        field.DailyFieldOfHonorRankingNo = packet.dailyFieldOfHonorRankingNo;
        field.DailyfieldOfHonorRanking = packet.dailyfieldOfHonorRanking;
        field.FieldOfHonorDailyPlayCount = packet.fieldOfHonorDailyPlayCount;
    }

    /// <summary>
    /// Without a current instance in the response, the boss arrangement and the creature card both
    /// go back to their default values, so those of an earlier instance don't linger.
    /// </summary>
    static void SetProofOfValor(CsProofOfValor proof, HeroLoginResponseBody packet)
    {
        (proof.DailyPlayCount, proof.DailyPlayCountDate, proof.ProofOfValorCleared) = (
            packet.dailyProofOfValorPlayCount,
            packet.date,
            packet.proofOfValorCleared
        );
        (proof.MyDailyFreeRefreshCount, proof.MyDailyPaidRefreshCount) = (
            packet.dailyProofOfValorFreeRefreshCount,
            packet.dailyProofOfValorPaidRefreshCount
        );
        // Separate from MyDailyPaidRefreshCount above: the two come from different fields of the
        // response and must not be swapped.
        proof.PaidRefreshCount = packet.poofOfValorPaidRefreshCount;
        (proof.BossMonsterArrangeId, proof.CreatureCardId) = packet.heroProofOfValorInstance is { } instance
            ? (instance.bossMonsterArrangeId, instance.creatureCardId)
            : default;
    }

    /// <summary>
    /// Both record lists are refilled in place, so the list objects stay the same across logins.
    /// The hero's own records and the server's records are wrapped in the same type and differ only
    /// in the list that holds them.
    /// </summary>
    static void SetTradeShip(CsTradeShip ship, HeroLoginResponseBody packet)
    {
        ship.PlayCount = packet.dailyTradeShipPlayCount;
        ship.MyHeroTradeShipBestRecordList.Refill(packet.myTradeShipBestRecords?.Select(record => new CsHeroTradeShipBestRecord(record)));
        ship.ServerHeroTradeShipBestRecordList.Refill(
            packet.serverTradeShipBestRecords?.Select(record => new CsHeroTradeShipBestRecord(record))
        );
    }

    /// <summary>
    /// Works like SetTradeShip, with the tomb's own record type.
    /// </summary>
    static void SetAnkouTomb(CsAnkouTomb tomb, HeroLoginResponseBody packet)
    {
        tomb.PlayCount = packet.dailyAnkouTombPlayCount;
        tomb.MyHeroAnkouTombBestRecordList.Refill(packet.myAnkouTombBestRecords?.Select(record => new CsHeroAnkouTombBestRecord(record)));
        tomb.ServerHeroAnkouTombBestRecordList.Refill(
            packet.serverAnkouTombBestRecords?.Select(record => new CsHeroAnkouTombBestRecord(record))
        );
    }
}
