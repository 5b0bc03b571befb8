/*
 * Brings a player who returns from the game back to the lobby or the character selection, and
 * prepares the download of missing files. BeginShortCut starts one of the shortcut tasks and
 * requests the game data; the task waits in LoadForShortCut until the models and the server list
 * have both reported through m_bIsEndLoading and m_bIsEndDataLoading. LoadingSliderAsync polls the
 * same two flags to move the progress bar. Separately, CheckAssetBundleVersionAsync waits for
 * CsBoot, has PrepareDownload fill the downloader and its totals, and then opens the
 * CsResourcesLoading screen with this controller.
 */
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// Returning from the game: no logo, trailer or terms, but a loading screen. Also the check for files to download, which only a cold start
// needs.
public partial class CsSceneIntro
{
    internal PackageDownloader? m_assetBundleDownloader;
    internal int m_nDownloadAssetBundleCount;
    internal long m_nDownloadAssetBundleBytes;
    internal CsResourcesLoading? m_csResourcesLoading;
    internal List<CsGameAssetBundle> m_listCsGameAssetBundle = [];
    Label m_textLoadingPercent;
    Slider m_sliderLoading;

    /// <summary>
    /// Called from FindCanvas, and only if the canvas has an ImageLoading node. LoadingSliderAsync
    /// needs both fields set.
    /// </summary>
    void InitializeLoadingUI(Node trLoading)
    {
        m_textLoadingPercent = trLoading.Get<Label>("TextPercent");
        CsUIData.Instance.SetFont(m_textLoadingPercent);
        m_sliderLoading = trLoading.Get<Slider>("Slider");
        m_sliderLoading.Max = 100;
        CsUIData.Instance.SetText(trLoading.Get("Text"), "A01_TXT_00053", true);
    }

    /// <summary>
    /// The shortcut runs up to its first real wait before RequestGameData is called, so the
    /// progress bar is already started when the first request goes out.
    /// </summary>
    void BeginShortCut(Func<CancellationToken, Task> shortCut)
    {
        Show(m_trCanvas!.Find("Logo"), false);
        Show(m_trLoading, true);
        StartTrackedTask(shortCut);
        RequestGameData();
    }

    async Task ShortCutLogOutAsync(CancellationToken token)
    {
        await LoadForShortCut(token);
        // Gives the bar time to fill. At 5 points per .05 even a bar at 0 needs 20 steps, which
        // add up to about 1.
        await CsTimer.Delay(1, token: token);
        StartFadeOut(() => EnterBootState(EnBootState.MainLobby));
    }

    async Task ShortCutCharacterSelectAsync(CancellationToken token)
    {
        await LoadForShortCut(token);
        Log.Info("ShortCutCharacterSelectAsync()");
        CheckLogin();
        m_csGameServerSelected = Configuration.GameServerSelected;
    }

    async Task LoadForShortCut(CancellationToken token)
    {
        LoadRuntimeAssets();
        // A task of its own, so that the bar moves while the models load.
        StartTrackedTask(LoadCharactersOrTell);
        StartLoadingImgae();
        // A failed server list sets m_bIsEndDataLoading too, so m_listCsGameServerRegion may still
        // be null after this wait.
        await Until(() => m_bIsEndLoading && m_bIsEndDataLoading, token);
    }

    // If the models can't be loaded, tell the player; otherwise the loading screen would stay forever.
    async Task LoadCharactersOrTell(CancellationToken token)
    {
        // A cancellation passes through to UntrackWhenDoneAsync, which swallows it, so leaving the
        // scene shows no error.
        try { await Load3DCharacterAsync(token); }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            s_BootFlowLog.E("[Boot] " + e);
            ShowFatal("Load3DCharacter : " + e.Message);
        }
    }

    /// <summary>Shows a random picture, and a progress bar that fills up when everything is ready.</summary>
    void StartLoadingImgae()
    {
        var images = m_trLoading!.Get("ImageList").Children;
        var nShown = Rand.Range(0, images.Length - 1);
        // The pictures are looked up by name, so they must be called Image0, Image1 and so on
        // without a gap.
        for (var i = 0; i < images.Length; i++)
            Show(m_trLoading.Find("ImageList/Image" + i), i == nShown);
        // Cancels a loop that is still running; otherwise two of them would move the same bar.
        var token = RestartToken(ref m_csLoadingToken);
        StartTrackedTask(token, LoadingSliderAsync(token.Token));
    }

    async Task LoadingSliderAsync(CancellationToken token)
    {
        m_textLoadingPercent.Text = string.Format(Text("A01_TXT_01003"), "0");
        (m_sliderLoading.Max, m_sliderLoading.Value) = (100, 0);
        while (m_sliderLoading.Value < 100)
        {
            // The bar shows time, not measured progress: it creeps up by 1 and stops at 90 until
            // both flags are set, then climbs by 5. If they are set at 37, it goes 42, 47 and so
            // on to 97, and Math.Min turns 102 into 100, which ends the loop.
            m_sliderLoading.Value =
                m_bIsEndLoading && m_bIsEndDataLoading ? Math.Min(m_sliderLoading.Value + 5, 100) : Math.Min(m_sliderLoading.Value + 1, 90);
            m_textLoadingPercent.Text = string.Format(Text("A01_TXT_01003"), m_sliderLoading.Value);
            await CsTimer.Delay(.05f, token: token);
        }
    }

    internal void RequestGameAssetBundles() => EnterBootState(EnBootState.ResourceDownload);

    /// <summary>The old way of listing downloads. Nothing requests it any more.</summary>
    internal void ResponseGameAssetBundles(GameAssetBundlesResponse response)
    {
        m_listCsGameAssetBundle = RestVoMapper.ToVo(response);
        EnterBootState(EnBootState.ResourceDownload);
    }

    async Task CheckAssetBundleVersionAsync()
    {
        try
        {
            CsBoot.EnsureStarted();
            await CsBoot.WaitReadyAsync();
            // This task has no token, so it isn't cancelled with the scene and has to check after
            // the wait.
            if (this == null)
                return;
            PrepareDownload();
            // With nothing to download the assets can be loaded right away. The screen opens in
            // either case.
            if (m_nDownloadAssetBundleCount == 0)
                LoadRuntimeAssets();
            OpenPopupDownloadAssetBundles();
        }
        catch (Exception e)
        {
            s_BootFlowLog.E("[Boot] CheckAssetBundleVersion 异常：" + e);
            ShowFatal("CheckAssetBundleVersion : " + e.Message);
        }
    }

    void PrepareDownload()
    {
        (m_assetBundleDownloader, m_nDownloadAssetBundleCount, m_nDownloadAssetBundleBytes) = (null, 0, 0);
        // The totals were reset above, so without a package the count stays 0 and the caller
        // carries on as if everything were built in.
        if (CsRes.Package is not { } package)
        {
            s_BootFlowLog.W("[Boot] PkgAssets 不可用，跳过资源下载判断（按全部内置处理）");
            return;
        }
        m_assetBundleDownloader = package.CreateDownloader(parallel: 10, retries: 3, timeout: 60);
        (m_nDownloadAssetBundleCount, m_nDownloadAssetBundleBytes) = (
            m_assetBundleDownloader.TotalCount,
            m_assetBundleDownloader.TotalBytes
        );
        // The cast keeps the fraction: 5767168 bytes divided by 1048576 are shown as 5.5 MB.
        s_BootFlowLog.I($"[Boot] 资源待下载统计：{m_nDownloadAssetBundleCount} 个文件 / {(float)m_nDownloadAssetBundleBytes / (1 << 20):F1} MB");
    }

    void OpenPopupDownloadAssetBundles()
    {
        Show(m_trCanvas!.Find("Terms"), false);
        // The screen is made once and reused. MakeLoadingScreen leaves it inactive, so it is
        // activated here before Open.
        if (m_csResourcesLoading == null && !MakeLoadingScreen())
            return;
        m_csResourcesLoading!.Node.Active = true;
        m_csResourcesLoading.Open(this);
    }

    // The loading screen is part of the program, because nothing has been downloaded yet.
    bool MakeLoadingScreen()
    {
        if (!Assets.Has<Template>("Prefab/UI/Intro/ResourcesLoading"))
        {
            ShowFatal("The loading screen is missing from the program files");
            return false;
        }
        var node = Assets.Get<Template>("Prefab/UI/Intro/ResourcesLoading").Create(m_trCanvas, "ResourcesLoad");
        node.Order = m_trFade!.Order;
        m_csResourcesLoading = node.Get<CsResourcesLoading>();
        node.Active = false;
        return true;
    }
}
