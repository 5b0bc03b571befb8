using ClientCommon;

namespace Mrvn;

// Into the dungeons and out of them. The managers have told the server; here the place is changed.
public partial class CsSceneMainUI
{
    static CsGameData Data => CsGameData.Instance;
    static CsDungeonManager Dungeons => CsDungeonManager.Instance;

    void EnterDungeon()
    {
        LoadSceneByName(CsDungeonKind.Now?.SceneName);
        Hub.OnEventCloseAllPopup();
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

    /// <summary>Nobody may act yet, whatever shows the main screen again meanwhile.</summary>
    static bool IsWaitingForStart => CsDungeonKind.Now is { WaitsForStart: true } && !Dungeons.DungeonStart();

    void OnEventDungeonRunStarted() => m_canvas.TakesInput = true;

    void OnEventDungeonNextFloor()
    {
        Hub.OnEventVisibleMainUI(true);     // who has fallen gets up there
        EnterDungeon();
    }

    void OnEventContinentExitForStoryDungeonEnter(string strSceneName) => LoadSceneByName(strSceneName);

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

    /// <summary>Back to the continent that the server names. Whoever was asked whether to leave needs no answer any more.</summary>
    void OnEventDungeonLeft(int nContinentId, bool bChangeScene)
    {
        m_canvas.TakesInput = true;     // who leaves a war before it begins may act again
        OnEventCommonModalClose();
        if (bChangeScene)
            LoadContinentScene(nContinentId);
    }
}
