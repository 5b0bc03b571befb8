using Mrvn.Boot;

namespace Mrvn;

// The place the hero is in. The server decides every move; this only changes the scene, and the new scene asks the server to enter.
public partial class CsSceneMainUI
{
    string? m_strNextMap;
    EnMyHeroEnterType m_enNextEnterType;
    Routine? m_corLoad;
    int m_nPortalId;

    /// <summary>
    /// The hero has been sent on while a place was still loading. That place must not ask the server to enter, because the way of entering
    /// belongs to the next one, even if that is only known after another login.
    /// </summary>
    public static bool IsNextPlaceWanted => State.IsNextPlaceWanted || State.IsHeroAway;

    /// <summary>Loads the first place after a login: a continent, the underground maze or the guild's island.</summary>
    void LoadInGameScene()
    {
        if (CsGameData.Instance.MyHeroInfo is not { } hero)
            return;
        var (data, nLocationId) = (CsGameData.Instance, hero.InitEntranceLocationId);
        LoadSceneByName(data.GetContinentByLocationId(nLocationId)?.SceneName
            ?? (data.UndergroundMaze?.LocationId == nLocationId ? data.UndergroundMaze.SceneName : data.GuildTerritory?.SceneName));
    }

    void LoadContinentScene(int nContinentId)
    {
        if (CsGameData.Instance.GetContinent(nContinentId) is { } continent)
            LoadSceneByName(continent.SceneName);
    }

    void LoadMainQuestDungeonScene()
    {
        if (CsMainQuestDungeonManager.Instance.MainQuestDungeon != null)
            LoadSceneByName(CsMainQuestManager.Instance.MainQuest?.MainQuestDungeonTarget?.SceneName);
    }

    /// <summary>Loads one scene at a time. If several are requested while one is loading, the last one is loaded next.</summary>
    public void LoadSceneByName(string? strSceneName)
    {
        if (string.IsNullOrEmpty(strSceneName))
            return;
        (m_strNextMap, m_enNextEnterType, State.IsNextPlaceWanted) = (strSceneName, MyHero.MyHeroEnterType, true);
        if (m_corLoad is null or { IsDone: true })
            m_corLoad = Run(LoadWantedMaps());
    }

    IEnumerator<Wait> LoadWantedMaps()
    {
        while (m_strNextMap != null)
        {
            SetLoadingImage(true);
            yield return Wait.Frame; // the old place, the hero included, is only told of the journey after this scene
            if (OtherScenes.Any())
                yield return Wait.For(LeaveMap(m_strNextMap));
            (var strSceneName, m_strNextMap, State.IsNextPlaceWanted, MyHero.MyHeroEnterType) = (
                m_strNextMap,
                null,
                false,
                m_enNextEnterType
            );
            yield return Wait.For(LoadSceneMainUIRoutine(strSceneName));
        }
    }

    /// <summary>The map and anything it has loaded in addition, but not the main scene.</summary>
    IEnumerable<Scene> OtherScenes => Scenes.All.Where(scene => scene != Node.Scene && scene.Nodes.Count > 0);

    /// <summary>Ends whatever was hiding the main screen in the old place, such as a conversation, a staged scene or the hero's death.</summary>
    IEnumerator<Wait> LeaveMap(string strSceneName)
    {
        CsGameEventToUI.Instance.OnEventPlaceLeft();
        CsGameEventToUI.Instance.OnEventHideMainUI(false);
        ToggleMainUI(!IsRunOver); // also for a hero who only gets up there
        foreach (var scene in OtherScenes.ToArray())
            yield return Wait.For(CsRes.UnloadSceneAsync(scene.Name));
        CsIngameData.Instance.ActiveScene = false;
        CsIngameData.ClearRuntimeAssets(false, "切换地图 " + strSceneName);
        _ = CsRes.ReclaimUnusedAssets("切换地图 " + strSceneName);
        Device.ReturnMemory();
    }

    IEnumerator<Wait> LoadSceneMainUIRoutine(string strSceneName)
    {
        m_csUIJoyStick.Reset();
        CsMemDiag.Begin("加载地图 " + strSceneName);
        var operation = CsRes.LoadSceneAsync(strSceneName, EnLoadSceneMode.Additive);
        yield return Wait.For(operation);
        CsMemDiag.End($"地图加载完成 {strSceneName} success={operation.IsSuccess}");
        if (!operation.IsSuccess)
        {
            // Nothing else would ever close the loading screen.
            OnEventEnterRefused(string.Format(Text("PUBLIC_ERROR_00101"), strSceneName));
            yield break;
        }
        operation.ActivateScene();
        CsMemDiag.End("地图激活完成 " + strSceneName);
    }

    void SetLoadingImage(bool bShow) => m_trLoadingImage.Active = bShow;

    // Portals

    void OnEventPortalEnter(int nPortalId)
    {
        m_nPortalId = nPortalId;
        CsCommandEventManager.Instance.SendPortalEnter(nPortalId);
    }

    void OnEventPortalEnter() => LoadBehindPortal(m_nPortalId);
    void OnEventCartPortalEnter(int nPortalId) => LoadBehindPortal(nPortalId);

    void LoadBehindPortal(int nPortalId)
    {
        var data = CsGameData.Instance;
        if (data.GetPortal(nPortalId) is not { } portal || data.GetPortal(portal.LinkedPortalId) is not { } exit)
            return;
        if (data.GetContinent(exit.ContinentId) is { IsNationTerritory: false })
            MyHero.InitEntranceLocationParam = MyHero.Nation?.NationId ?? 0; // in neutral territory everyone counts as being at home
        LoadContinentScene(exit.ContinentId);
    }

    // Travel and calls

    void OnEventContinentTransmission(string strSceneName) => LoadSceneByName(strSceneName);
    void OnEventNationTransmission(string strSceneName) => LoadSceneByName(strSceneName);
    void OnEventContinentBanished(int nContinentId) => LoadContinentScene(nContinentId);
    void OnEventNationCallTransmission(int nContinentId) => LoadBattleground(nContinentId);
    void OnEventGuildCallTransmission(int nContinentId) => LoadBattleground(nContinentId);

    void OnEventNationWarJoin(int nContinentId)
    {
        Log.Info($"nContinentId : {nContinentId}");
        LoadBattleground(nContinentId);
    }

    void OnEventNationWarTransmission(int nContinentId) => LoadBattleground(nContinentId);
    void OnEventNationWarCallTransmission(int nContinentId) => LoadBattleground(nContinentId);

    /// <summary>Closes whatever page the player was reading, so that the hero doesn't arrive in a battle behind it.</summary>
    void LoadBattleground(int nContinentId)
    {
        CloseMenus();
        LoadContinentScene(nContinentId);
    }

    void OnEventNationWarNpcTransmission(int nContinentId) => LoadContinentScene(nContinentId);

    void OnEventNationWarRevive(int nContinentId)
    {
        Hub.OnEventVisibleMainUI(true);
        LoadContinentScene(nContinentId);
    }

    void OnEventContinentSaftySceneLoad() => LoadContinentScene(CsGameConfig.Instance.SaftyRevivalContinentId);

    // Guild island

    void OnEventContinentExitForGuildTerritoryEnter(string strSceneName) => LoadSceneByName(strSceneName);
    void OnEventGuildTerritoryRevive() => LoadSceneByName(CsGameData.Instance.GuildTerritory?.SceneName);
    void OnEventGuildTerritoryExit(int nContinentId) => LoadContinentScene(nContinentId);
}
