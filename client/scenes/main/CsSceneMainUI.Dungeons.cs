using ClientCommon;

namespace Mrvn;

// Entering and leaving dungeons. The managers have already told the server; this changes the scene.
public partial class CsSceneMainUI
{
    static CsGameData Data => CsGameData.Instance;
    static CsDungeonManager Dungeons => CsDungeonManager.Instance;

    void EnterDungeon()
    {
        LoadSceneByName(CsDungeonKind.Now?.SceneName);
        CloseMenus();
    }

    void OnEventDungeonSetOut()
    {
        EnterDungeon();
        m_canvas.TakesInput = !IsWaitingForStart;
    }

    void OnEventDungeonArrived()
    {
        if (Dungeons.MultiDungeonRemainingStartTime <= 0)
            m_canvas.TakesInput = true;
    }

    /// <summary>The dungeon hasn't started yet, so the player can't act, even if the main screen is shown again in the meantime.</summary>
    static bool IsWaitingForStart => CsDungeonKind.Now is { WaitsForStart: true } && !Dungeons.DungeonStart();

    void OnEventDungeonRunStarted() => m_canvas.TakesInput = true;

    void OnEventDungeonNextFloor()
    {
        Hub.OnEventVisibleMainUI(true); // a dead hero is revived there
        EnterDungeon();
    }

    void OnEventContinentExitForStoryDungeonEnter(string strSceneName) => LoadSceneByName(strSceneName);

    void OnEventContinentExitForMainQuestDungeonEnter(bool bSceneLoading)
    {
        if (bSceneLoading)
            LoadMainQuestDungeonScene();
        Hub.OnEventCloseAllPopup();
    }

    /// <summary>A hero who left the dungeon before its end is asked by the quest's NPC whether to return.</summary>
    void OnEventContinentExitForMainQuestDungeonReEnter()
    {
        if (CsMainQuestManager.Instance.MainQuest is { } quest)
            Hub.OnEventConfirm(quest.StartText, Text("A13_BTN_00005"), CsMainQuestDungeonManager.Instance.ContinentExit,
                Text("PUBLIC_BTN_NO"), () => CsMainQuestManager.Instance.StopAutoPlay(this), true);
    }

    /// <summary>Returns to the continent named by the server. A question about leaving the dungeon no longer needs an answer.</summary>
    void OnEventDungeonLeft(int nContinentId, bool bChangeScene)
    {
        m_canvas.TakesInput = true; // a player who leaves a war before it begins can act again
        CsPanelModal.WithdrawQuestion();
        if (bChangeScene)
            LoadContinentScene(nContinentId);
    }
}
