using ClientCommon;
using WebCommon;

namespace Mrvn;

// Entering the game world with the selected hero.
public partial class CsSceneIntro
{
    /// <summary>Whether the hero has just been created.</summary>
    bool m_bIsCreateEnter;

    internal void OnClickGameStart()
    {
        var hero = m_csLobbyHeroSelected;
        if (hero == null)
            return;
        SetStartInteractable(false);
        if (hero.NamingTutorialCompleted && !string.IsNullOrEmpty(hero.Name))
        {
            m_bIsCreateEnter = false;
            SendHeroLogin();
            return;
        }
        ClosePopupSelectCharacter();
        if (hero.NamingTutorialCompleted)
            OpenPopupCreateName();
        else
            OpenPopupTutorial();
        SetStartInteractable(true);
    }

    void SetStartInteractable(bool bInteractable)
    {
        if (m_csPanelCharacterSelect != null)
            m_csPanelCharacterSelect.StartButton.Interactable = bInteractable;
    }

    void SendHeroLogin()
    {
        if (m_bIsProcess)
            return;
        var guidHero = m_csLobbyHeroSelected!.HeroId;
        SaveRecentHero(guidHero.ToString());
        SendCommand<HeroLoginResponseBody>(ClientCommandName.HeroLogin, new HeroLoginCommandBody { id = guidHero }, OnEventResHeroLogin);
    }

    void OnEventResHeroLogin(int nReturnCode, HeroLoginResponseBody responseBody)
    {
        if (nReturnCode != 0)
        {
            StartFadeIn();
            ShowRefusal("HeroLogin", nReturnCode, OnClickGameStartError, ("A01_ERROR_00601", "该英雄不存在。"), ("A01_ERROR_00602", "英雄创建尚未完成。"));
            SetStartInteractable(true);
            return;
        }
        // Only needed in the real game: screenshots of pages don't wait for it, and tests want a single client.
        if (App.Options.LoadInBackground)
            Rehearsal.Begin(responseBody, KeptGameData(Configuration.GameMetaDataSavePath));
        var hero = CsHeroHandOver.Run(responseBody, bEvent: true);
        StartTrackedTask(LoadSceneMainUIAsync);
        hero.IsCreateEnter = m_bIsCreateEnter;
    }

    static Func<WPDGameDatas> KeptGameData(string strPath) => () => Unpack(StringFile.Read(strPath));

    async Task LoadSceneMainUIAsync(CancellationToken token)
    {
        m_bIsProcess = true; // leaving for the title page now would only cut the new hero's connection
        Configuration.SendFirebaseLogEvent("game_enter");
        Log.Info($"[Boot] MainUI 加载开始 GC={GC.GetTotalMemory(false)}");
        GC.Collect();
        _ = CsRes.ReclaimUnusedAssets("MainUI 加载");
        Log.Info("[Boot] MainUI 卸载未用资源完成，开始 LoadSceneAsync");
        CsMemDiag.Begin("MainUI 加载");
        var operation = CsRes.LoadSceneAsync("MainUI");
        // This scene is destroyed as soon as the next one is active.
        await CsTaskHelper.Await(operation);
        if (!operation.SettledSuccess)
        {
            StartFadeIn();
            ShowFatal("MainUI : " + string.Format(Text("PUBLIC_ERROR_00101"), "MainUI"));
            return;
        }
        Log.Info("[Boot] MainUI 场景加载完成");
        // The map is already loading, and its measurements continue.
        CsMemDiag.Dump("end:MainUI 加载完成");
        LogMainUIAliveAsync().Forget();
    }

    static async Task LogMainUIAliveAsync()
    {
        for (var i = 1; i <= 5; i++)
        {
            await CsTimer.NextFrameAsync();
            Log.Info($"[Boot] MainUI 激活后第 {i} 帧");
        }
    }
}
