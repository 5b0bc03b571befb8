using ClientCommon;

namespace Mrvn;

// Into the dungeons and out of them. The managers have told the server; here the place is changed.
public partial class CsSceneMainUI
{
    static CsGameData Data => CsGameData.Instance;
    static CsDungeonManager Dungeons => CsDungeonManager.Instance;

    void EnterDungeon(string? strSceneName)
    {
        LoadSceneByName(strSceneName);
        Hub.OnEventCloseAllPopup();
    }

    void OnEventContinentExitForStoryDungeonEnter() => EnterDungeon(Dungeons.StoryDungeon?.SceneName);
    void OnEventContinentExitForStoryDungeonEnter(string strSceneName) => LoadSceneByName(strSceneName);
    void OnEventContinentExitForExpDungeonEnter() => EnterDungeon(Data.ExpDungeon?.SceneName);
    void OnEventContinentExitForGoldDungeonEnter() => EnterDungeon(Data.GoldDungeon?.SceneName);
    void OnEventContinentExitForAncientRelicEnter() => EnterDungeon(Data.AncientRelic?.SceneName);
    void OnEventContinentExitForSoulCoveterEnter() => EnterDungeon(Data.SoulCoveter?.SceneName);
    void OnEventContinentExitForEliteDungeonEnter() => EnterDungeon(Data.EliteDungeon?.SceneName);
    void OnEventContinentExitForProofOfValorEnter() => EnterDungeon(Data.ProofOfValor?.SceneName);
    void OnEventContinentExitForWisdomTempleEnter() => EnterDungeon(Data.WisdomTemple?.SceneName);
    void OnEventContinentExitForRuinsReclaimEnter() => EnterDungeon(Data.RuinsReclaim?.SceneName);
    void OnEventContinentExitForFearAltarEnter() => EnterDungeon(Dungeons.FearAltarStage?.SceneName);
    void OnEventContinentExitForWarMemoryEnter() => EnterDungeon(Data.WarMemory?.SceneName);
    void OnEventContinentExitForOsirisRoomEnter() => EnterDungeon(Data.OsirisRoom?.SceneName);
    void OnEventContinentExitForDragonNestEnter() => EnterDungeon(Data.DragonNest?.SceneName);
    void OnEventContinentExitForTradeShipEnter() => EnterDungeon(Data.TradeShip?.SceneName);
    void OnEventContinentExitForAnkouTombEnter() => EnterDungeon(Data.AnkouTomb?.SceneName);
    void OnEventContinentExitForTeamBattlefieldEnter() => EnterDungeon(Data.TeamBattlefield?.SceneName);
    void OnEventContinentExitForFieldOfHonorChallenge() => EnterDungeon(Data.FieldOfHonor?.SceneName);

    /// <summary>Each floor is the same place once more.</summary>
    [Hears("EventContinentExitForArtifactRoomEnter", "EventArtifactRoomNextFloorChallenge", "EventArtifactRoomBanishedForNextFloorChallenge")]
    void OnArtifactRoomFloor() => EnterDungeon(Data.ArtifactRoom?.SceneName);

    void OnEventContinentExitForBiographyQuestDungeonEnter()
    {
        if (Dungeons.BiographyQuestDungeon is { } dungeon)
            EnterDungeon(dungeon.SceneName);
    }

    void OnEventContinentExitForUndergroundMazeEnter()
    {
        if (Data.UndergroundMaze is not { } maze)
        {
            Log.Error("[UndergroundMaze] CsGameData.UndergroundMaze 为 null（元数据未下发），无法加载迷宫场景");
            return;
        }
        Log.Info("[UndergroundMaze] 加载场景: " + maze.SceneName);
        EnterDungeon(maze.SceneName);
    }

    [Hears("EventUndergroundMazePortalEnter", "EventUndergroundMazeTransmission")]
    void OnUndergroundMazeFloor() => LoadSceneByName(Data.UndergroundMaze?.SceneName);

    void OnEventUndergroundMazeRevive()
    {
        Hub.OnEventVisibleMainUI(true);
        OnUndergroundMazeFloor();
    }

    void OnEventContinentExitForMainQuestDungeonEnter(bool bSceneLoading)
    {
        if (bSceneLoading)
            LoadMainQuestDungeonScene();
        Hub.OnEventCloseAllPopup();
    }

    /// <summary>Who has left the dungeon before its end is asked by the one who sent the hero there.</summary>
    void OnEventContinentExitForMainQuestDungeonReEnter()
    {
        if (CsMainQuestManager.Instance.MainQuest is { } quest)
            Hub.OnEventConfirm(quest.StartText, Text("A13_BTN_00005"), CsMainQuestDungeonManager.Instance.ContinentExit,
                Text("PUBLIC_BTN_NO"), () => CsMainQuestManager.Instance.StopAutoPlay(this), true);
    }

    // Nobody may act before the war begins.

    void OnEventContinentExitForInfiniteWarEnter()
    {
        EnterDungeon(Data.InfiniteWar?.SceneName);
        m_canvas.TakesInput = false;
    }

    void OnEventInfiniteWarEnter(Guid guidPlaceInstanceId, PDVector3 pDVector3, float flRotationY, PDHero[] heroes, PDMonsterInstance[] monsters, PDInfiniteWarBuffBoxInstance[] buffBoxes)
    {
        if (Dungeons.MultiDungeonRemainingStartTime <= 0)
            OnEventInfiniteWarStart();
    }

    void OnEventInfiniteWarStart() => m_canvas.TakesInput = true;

    // Back to the continent that the server names

    [Hears(
        "EventStoryDungeonExit", "EventStoryDungeonAbandon", "EventStoryDungeonBanished",
        "EventExpDungeonExit", "EventExpDungeonAbandon", "EventExpDungeonBanished",
        "EventGoldDungeonExit", "EventGoldDungeonAbandon", "EventGoldDungeonBanished",
        "EventArtifactRoomExit", "EventArtifactRoomAbandon", "EventArtifactRoomBanished",
        "EventAncientRelicExit", "EventAncientRelicAbandon", "EventAncientRelicBanished",
        "EventFieldOfHonorExit", "EventFieldOfHonorAbandon", "EventFieldOfHonorBanished",
        "EventSoulCoveterExit", "EventSoulCoveterAbandon", "EventSoulCoveterBanished",
        "EventWisdomTempleExit", "EventWisdomTempleAbandon", "EventWisdomTempleBanished",
        "EventEliteDungeonExit", "EventEliteDungeonAbandon", "EventEliteDungeonBanished",
        "EventRuinsReclaimExit", "EventRuinsReclaimAbandon", "EventRuinsReclaimBanished",
        "EventInfiniteWarExit", "EventInfiniteWarAbandon", "EventInfiniteWarBanished",
        "EventFearAltarExit", "EventFearAltarAbandon", "EventFearAltarBanished",
        "EventWarMemoryExit", "EventWarMemoryAbandon", "EventWarMemoryBanished",
        "EventOsirisRoomExit", "EventOsirisRoomAbandon", "EventOsirisRoomBanished",
        "EventBiographyQuestDungeonExit", "EventBiographyQuestDungeonAbandon", "EventBiographyQuestDungeonBanished",
        "EventProofOfValorExit", "EventProofOfValorAbandon", "EventProofOfValorBanished",
        "EventDragonNestExit", "EventDragonNestAbandon", "EventDragonNestBanished",
        "EventTradeShipAbandon", "EventAnkouTombAbandon", "EventTeamBattlefieldExit", "EventTeamBattlefieldBanished", "EventUndergroundMazeExit", "EventUndergroundMazeBanished", "EventDungeonEnterFail")]
    void OnLeftDungeon(int nContinentId)
    {
        m_canvas.TakesInput = true;     // who leaves a war before it begins may act again
        LoadContinentScene(nContinentId);
    }

    [Hears("EventTradeShipExit", "EventTradeShipBanished", "EventAnkouTombExit", "EventAnkouTombBanished")]
    void OnLeftWithQuestion(int nContinentId)
    {
        m_csPanelModal.CloseCommonModal();
        LoadContinentScene(nContinentId);
    }

    void OnEventTeamBattlefieldAbandon(bool bLevelUp, long lAcquiredExp, int nContinentId) => LoadContinentScene(nContinentId);

    [Hears("EventMainQuestDungeonExit", "EventMainQuestDungeonAbandon", "EventMainQuestDungeonBanished")]
    void OnLeftMainQuestDungeon(int nContinentId, bool bChangeScene)
    {
        if (bChangeScene)
            LoadContinentScene(nContinentId);
    }
}
