/*
 * Fills the store with the dungeons for a single hero and the money buffs. There are two patterns:
 * story and biography dungeons are lists whose rows name their dungeon, whereas each of the other
 * dungeons is one object held in a property of the store. In both, data is loaded from the outside
 * in, for example dungeon, difficulty, step and guide, because each lambda walks down through
 * records that earlier lines have added. The Load methods for the single dungeons each work on
 * their own object.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Dungeons for a single hero.</summary>
    void LoadDungeons()
    {
        LoadStoryDungeons();
        LoadExpDungeon();
        LoadGoldDungeon();
        LoadUndergroundMaze();
        LoadArtifactRoom();
        LoadFieldOfHonor();
        LoadProofOfValor();
        LoadWisdomTemple();
        LoadOsirisRoom();
        LoadMoneyBuffs();
    }

    /// <summary>Dungeons of the story and of biographies.</summary>
    void LoadStoryDungeons()
    {
        Table(rows.storyDungeons, Store.StoryDungeonList);
        Child(rows.storyDungeonDifficulties, r => Store.GetStoryDungeon(r.dungeonNo)?.StoryDungeonDifficultyList);
        Child(rows.storyDungeonObstacles, r => Store.GetStoryDungeon(r.dungeonNo)?.StoryDungeonObstacleList);
        // A difficulty number is looked up within its dungeon, so a row needs both values:
        // dungeonNo 2 with difficulty 3 goes to the third difficulty of dungeon 2 only, if the
        // difficulties are numbered from 1. Either lookup may give null, and the lambda then gives
        // null too.
        Child(rows.storyDungeonAvailableRewards,
            r => Store.GetStoryDungeon(r.dungeonNo)?.GetStoryDungeonDifficulty(r.difficulty)?.StoryDungeonAvailableRewardList);
        Child(rows.storyDungeonSteps,
            r => Store.GetStoryDungeon(r.dungeonNo)?.GetStoryDungeonDifficulty(r.difficulty)?.StoryDungeonStepList);
        // The deepest level here: dungeon, difficulty and step must all be present, so this has to
        // follow the steps above. Traps, in contrast, hang directly on the difficulty.
        Child(rows.storyDungeonGuides,
            r => Store.GetStoryDungeon(r.dungeonNo)?.GetStoryDungeonDifficulty(r.difficulty)
                ?.GetStoryDungeonStep(r.step)?.StoryDungeonGuideList);
        Child(rows.storyDungeonTraps,
            r => Store.GetStoryDungeon(r.dungeonNo)?.GetStoryDungeonDifficulty(r.difficulty)?.StoryDungeonTrapList);
        Table(rows.biographyQuestDungeons, Store.BiographyQuestDungeonList);
        Child(rows.biographyQuestDungeonWaves, r => Store.GetBiographyQuestDungeon(r.dungeonId)?.BiographyQuestDungeonWaveList);
    }

    void LoadExpDungeon()
    {
        // Assigned before any Child call, since the lambdas below read Store.ExpDungeon when they
        // run.
        Store.ExpDungeon = Content(() => new CsExpDungeon(rows.expDungeon));
        // The row is ignored because there is just one such dungeon, so all difficulties share its
        // list. The waves on the next line do use the row, to choose a difficulty.
        Child(rows.expDungeonDifficulties, _ => Store.ExpDungeon.ExpDungeonDifficultyList);
        Child(rows.expDungeonDifficultyWaves, r => Store.ExpDungeon.GetExpDungeonDifficulty(r.difficulty)?.ExpDungeonDifficultyWaveList);
    }

    void LoadGoldDungeon()
    {
        Store.GoldDungeon = Content(() => new CsGoldDungeon(rows.goldDungeon));
        Child(rows.goldDungeonDifficulties, _ => Store.GoldDungeon.GoldDungeonDifficultyList);
        Child(rows.goldDungeonSteps, r => Store.GoldDungeon.GetGoldDungeonDifficulty(r.difficulty)?.GoldDungeonStepList);
        // Waves and monster arrangements are siblings under the same step. Both need the
        // difficulties and steps from the lines above, but neither needs the other.
        Child(rows.goldDungeonStepWaves,
            r => Store.GoldDungeon.GetGoldDungeonDifficulty(r.difficulty)?.GetGoldDungeonStep(r.step)?.GoldDungeonStepWaveList);
        Child(rows.goldDungeonStepMonsterArranges,
            r => Store.GoldDungeon.GetGoldDungeonDifficulty(r.difficulty)?.GetGoldDungeonStep(r.step)?.GoldDungeonStepMonsterArrangeList);
    }

    void LoadUndergroundMaze()
    {
        Store.UndergroundMaze = Content(() => new CsUndergroundMaze(rows.undergroundMaze));
        Child(rows.undergroundMazeEntrances, _ => Store.UndergroundMaze.UndergroundMazeEntranceList);
        Child(rows.undergroundMazeFloors, _ => Store.UndergroundMaze.UndergroundMazeFloorList);
        // Portals, monsters and NPCs are attached by floor number, so the floors must be loaded
        // before them. Entrances belong to the maze as a whole.
        Child(rows.undergroundMazePortals, r => Store.UndergroundMaze.GetUndergroundMazeFloor(r.floor)?.UndergroundMazePortalList);
        Child(rows.undergroundMazeMapMonsters, r => Store.UndergroundMaze.GetUndergroundMazeFloor(r.floor)?.UndergroundMazeMapMonsterList);
        Child(rows.undergroundMazeNpcs, r => Store.UndergroundMaze.GetUndergroundMazeFloor(r.floor)?.UndergroundMazeNpcList);
        // Runs over the whole table once per floor, since the lookup uses only the NPC's ID. If
        // NPC 5 stands on floors 1 and 3, an entry for it is added on both; on floor 2 the lookup
        // gives null. The NPCs must already be on their floors, or no floor would match.
        Guard("block_7201 parse", () =>
        {
            // An entry belongs to its NPC on every floor where that NPC appears.
            foreach (var floor in Store.UndergroundMaze.UndergroundMazeFloorList)
                Child(rows.undergroundMazeNpcTransmissionEntries,
                    r => floor.GetUndergroundMazeNpc(r.npcId)?.UndergroundMazeNpcTransmissionEntryList);
        });
        Child(rows.undergroundMazeMonsterArranges,
            r => Store.UndergroundMaze.GetUndergroundMazeFloor(r.floor)?.UndergroundMazeMonsterArrangeList);
    }

    void LoadArtifactRoom()
    {
        Store.ArtifactRoom = new(rows.artifactRoom);
        Child(rows.artifactRoomFloors, _ => Store.ArtifactRoom.ArtifactRoomFloorList);
    }

    void LoadFieldOfHonor()
    {
        Store.FieldOfHonor = Content(() => new CsFieldOfHonor(rows.fieldOfHonor));
        Child(rows.fieldOfHonorRankingRewards, _ => Store.FieldOfHonor.FieldOfHonorRankingRewardList);
    }

    void LoadProofOfValor()
    {
        Store.ProofOfValor = new(rows.proofOfValor);
        Child(rows.proofOfValorBuffBoxs, _ => Store.ProofOfValor.ProofOfValorBuffBoxList);
        // Arrangements belong to a single buff box and need the boxes from the line above. The
        // remaining tables of this method belong to the dungeon itself, so their order among each
        // other doesn't matter.
        Child(rows.proofOfValorBuffBoxArranges,
            r => Store.ProofOfValor.GetProofOfValorBuffBox(r.buffBoxId)?.ProofOfValorBuffBoxArrangeList);
        Child(rows.proofOfValorBossMonsterArranges, _ => Store.ProofOfValor.ProofOfValorBossMonsterArrangeList);
        Child(rows.proofOfValorPaidRefreshs, _ => Store.ProofOfValor.ProofOfValorPaidRefreshList);
        Child(rows.proofOfValorRefreshSchedules, _ => Store.ProofOfValor.ProofOfValorRefreshScheduleList);
        Child(rows.proofOfValorRewards, _ => Store.ProofOfValor.ProofOfValorRewardList);
        Child(rows.proofOfValorClearGrades, _ => Store.ProofOfValor.ProofOfValorClearGradeList);
    }

    void LoadWisdomTemple()
    {
        Store.WisdomTemple = new(rows.wisdomTemple);
        Child(rows.wisdomTempleMonsterAttrFactors, _ => Store.WisdomTemple.WisdomTempleMonsterAttrFactorList);
        Child(rows.wisdomTempleColorMatchingObjects, _ => Store.WisdomTemple.WisdomTempleColorMatchingObjectList);
        Child(rows.wisdomTempleArrangePositions, _ => Store.WisdomTemple.WisdomTempleArrangePositionList);
        Child(rows.wisdomTempleSweepRewards, _ => Store.WisdomTemple.WisdomTempleSweepRewardList);
        Child(rows.wisdomTempleSteps, _ => Store.WisdomTemple.WisdomTempleStepList);
        // Quiz positions and quiz pool entries are placed in their step, so the steps must come
        // first. Puzzles and step rewards go into lists of the temple instead, even though the
        // rewards are named after steps.
        Child(rows.wisdomTempleQuizMonsterPositions,
            r => Store.WisdomTemple.GetWisdomTempleStep(r.stepNo)?.WisdomTempleQuizMonsterPositionList);
        Child(rows.wisdomTempleQuizPoolEntries, r => Store.WisdomTemple.GetWisdomTempleStep(r.stepNo)?.WisdomTempleQuizPoolEntryList);
        Child(rows.wisdomTemplePuzzles, _ => Store.WisdomTemple.WisdomTemplePuzzleList);
        Child(rows.wisdomTempleStepRewards, _ => Store.WisdomTemple.WisdomTempleStepRewardList);
    }

    void LoadOsirisRoom()
    {
        Store.OsirisRoom = new(rows.osirisRoom);
        Child(rows.osirisRoomAvailableRewards, _ => Store.OsirisRoom.OsirisRoomAvailableRewardList);
        Child(rows.osirisRoomDifficulties, _ => Store.OsirisRoom.OsirisRoomDifficultyList);
        // Waves are split up by difficulty, so the difficulties must be there already; the
        // available rewards are kept once for the whole room.
        Child(rows.osirisRoomDifficultyWaves, r => Store.OsirisRoom.GetOsirisRoomDifficulty(r.difficulty)?.OsirisRoomDifficultyWaveList);
    }

    void LoadMoneyBuffs()
    {
        Table(rows.moneyBuffs, Store.MoneyBuffList);
        // Finds the buff by buffId in the list filled on the line above.
        Child(rows.moneyBuffAttrs, r => Store.GetMoneyBuff(r.buffId)?.MoneyBuffAttrList);
    }
}
