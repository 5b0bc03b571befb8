/*
 * Runs the loading sequence from download to login while the background pictures rotate. Open
 * starts the rotation and the download unawaited and then requests the game data, so all three
 * overlap. Once the download has succeeded, or a counted progress bar has run in its place,
 * StartDataLoadingAsync clears old cache files, loads assets, fonts and scenes, and waits for two
 * flags in the intro before fading out. Frame waits, delays and scene loads share one cancellation
 * token, which Destroyed cancels. Other exceptions in the download and loading steps reach Fail,
 * which ends in the intro's ShowFatal.
 */
namespace Mrvn;

/// <summary>
/// The loading screen for the download, the scenes and the models. Its pictures change slowly, and its progress bar shows the actual
/// progress.
/// </summary>
public class CsResourcesLoading : Component
{
    const string KeySlider = "Slider";
    const string KeyTextVersion = "TextVersion";
    const string KeyTextState = "TextState";
    const string KeyLoadingImageList = "LoadingImageList";

    const float c_flPictureSeconds = 7, c_flSampleSeconds = .5f;

    /// <summary>The number of steps in the progress bar if there is nothing to download.</summary>
    const float c_flSteps = 200;

    CsSceneIntro m_intro;
    Slider m_slider;
    Label m_textVersion;
    Label m_textState;
    Node m_trImageList;
    readonly CancellationTokenSource m_csToken = new();

    static CsLogScope s_Log => CsLog.WithTag("Boot");

    protected override void Created()
    {
        var table = Get<References>();
        m_slider = table[KeySlider]!.Get<Slider>();
        (m_textVersion, m_textState) = (table[KeyTextVersion]!.Get<Label>(), table[KeyTextState]!.Get<Label>());
        m_trImageList = table[KeyLoadingImageList]!;
    }

    /// <summary>
    /// Pending waits then end with OperationCanceledException, which the loading tasks swallow as a
    /// normal end, so they stop using nodes that are gone.
    /// </summary>
    protected override void Destroyed() => m_csToken.Cancel();

    public void Open(CsSceneIntro intro)
    {
        m_intro = intro;
        // Cleared before any work starts, because a flag left true from an earlier run would end
        // the wait in StartDataLoadingAsync too soon.
        m_intro.m_bIsEndLoading = m_intro.m_bIsEndDataLoading = false;
        CsUIData.Instance.SetFont(m_textVersion);
        m_textVersion.Text = Text("A01_TXT_01002", CsConfiguration.Instance.ClientVersion);
        BackImageRotationAsync().Forget();
        StartDownloadAssetSliderAsync().Forget();
        m_intro.RequestGameData();
    }

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        string.Format(CsConfiguration.Instance.GetString(strKey), arguments);

    Task NextFrame() => CsTimer.NextFrameAsync(m_csToken.Token);

    async Task BackImageRotationAsync()
    {
        try
        {
            var nImages = m_trImageList.Children.Length;
            for (
                var nNowImageIndex = 1;
                nImages > 0 && m_trImageList.Parent is var view && view != null && view.Active;
                nNowImageIndex = nNowImageIndex % nImages + 1
            )
            {
                await ChangeImageAsync(Picture(nNowImageIndex), Picture(nNowImageIndex % nImages + 1));
                await NextFrame();
            }
        }
        catch (OperationCanceledException) { }
        catch (Exception e) { s_Log.E($"[ResourcesLoading] 背景轮播异常：{e}"); }
    }

    /// <summary>
    /// Looked up by name, because ToBack changes the order of the children. The nodes must be
    /// numbered from 1 without gaps.
    /// </summary>
    Rect Picture(int nNumber) => m_trImageList.Get<Node>("ImageBackground" + nNumber).Rect;

    async Task ChangeImageAsync(Rect now, Rect next)
    {
        // An earlier turn may have faded this picture out, so it is made opaque before the current
        // one starts to uncover it.
        next.Alpha = 1;
        await CsTimer.Delay(c_flPictureSeconds, token: m_csToken.Token);
        while (now.Alpha > 0)
        {
            // Subtracting the frame time takes an opaque picture to zero in about one second,
            // whatever the frame rate.
            now.Alpha -= Time.Delta;
            await NextFrame();
        }
        now.Node.ToBack();
    }

    async Task StartDownloadAssetSliderAsync()
    {
        try
        {
            m_intro.PlayBGM(EnSoundTypeIntro.Intro);
            if (m_intro.m_assetBundleDownloader is { TotalCount: > 0 } downloader)
            {
                await DownloadAssetBundlesRealAsync(downloader);
                // After a failed download the data loading is not started.
                if (!IsDownloaded(downloader))
                    return;
            }
            else
                await ShowProgressAsync();
            StartDataLoadingAsync().Forget();
        }
        catch (OperationCanceledException) { }
        catch (Exception e) { Fail("下载进度演出异常", e); }
    }

    bool IsDownloaded(PackageDownloader downloader)
    {
        if (downloader.Status == OperationStatus.Succeed)
        {
            s_Log.I($"[Boot] 资源下载完成：{downloader.DownloadedCount} 个文件 / {Megabytes(m_intro.m_nDownloadAssetBundleBytes):F1} MB");
            return true;
        }
        s_Log.E($"[Boot] AssetBundleDownload 失败：{downloader.Error}");
        if (CsBoot.Started) // otherwise, the player is already trying again, which has ended the download
            m_intro.ShowFatal("AssetBundleDownload : " + downloader.Error);
        return false;
    }

    async Task ShowProgressAsync()
    {
        // One step per frame from 1 to 200; step 50 fills a quarter of the bar. The test comes
        // after drawing, so the last step is shown too.
        for (var flNowValue = 1f; ; flNowValue++)
        {
            m_slider.Value = flNowValue / c_flSteps * m_slider.Max;
            m_textState.Text = Text("A01_TXT_01004", flNowValue, c_flSteps);
            if (flNowValue >= c_flSteps)
                break;
            await NextFrame();
        }
        // Leaves the full bar visible for a moment.
        await CsTimer.Delay(.2f, token: m_csToken.Token);
    }

    async Task DownloadAssetBundlesRealAsync(PackageDownloader downloader)
    {
        downloader.Begin();
        var (nLastBytes, flLastTime, flSpeed) = (0L, CsTimer.Now(CsTimerClock.Realtime), 0f);
        while (!downloader.IsDone)
        {
            // Uses bytes if their total is known, otherwise files. TotalCount can't be zero,
            // because the caller checks it, and the casts prevent integer division.
            m_slider.Value = m_slider.Max * (downloader.TotalBytes > 0 ? (float)downloader.DownloadedBytes / downloader.TotalBytes
                : (float)downloader.DownloadedCount / downloader.TotalCount);
            var flNow = CsTimer.Now(CsTimerClock.Realtime);
            // The speed is averaged over at least half a second and kept until the next sample: 3
            // MB in 0.6 seconds gives 5. Until the first sample it reads 0.
            if (flNow - flLastTime >= c_flSampleSeconds)
            {
                // A file that arrived damaged starts over.
                flSpeed = Megabytes(Math.Max(0, downloader.DownloadedBytes - nLastBytes)) / (float)(flNow - flLastTime);
                (flLastTime, nLastBytes) = (flNow, downloader.DownloadedBytes);
            }
            m_textState.Text = Text("A01_TXT_01006", Megabytes(downloader.DownloadedBytes), Megabytes(downloader.TotalBytes), flSpeed);
            await NextFrame();
        }
    }

    /// <summary>
    /// A megabyte is 1 &lt;&lt; 20 bytes here, so 5242880 bytes give 5.
    /// </summary>
    static float Megabytes(long lBytes) => (float)lBytes / (1 << 20);

    /// <summary>
    /// Without a package there is nothing to clear, and a failed operation is only logged, so the
    /// loading goes on.
    /// </summary>
    async Task ClearUnusedCacheAsync()
    {
        if (CsRes.Package is not { } package)
            return;
        var operation = package.ClearUnusedFiles();
        while (!operation.IsDone)
            await NextFrame();
        if (operation.Status == OperationStatus.Succeed)
            s_Log.I("[ResourcesLoading] 旧版本缓存清理完成");
        else
            s_Log.W($"[ResourcesLoading] 旧版本缓存清理失败：{operation.Error}");
    }

    async Task StartDataLoadingAsync()
    {
        try
        {
            await ClearUnusedCacheAsync();
            m_intro.LoadRuntimeAssets();
            m_intro.PlayBGM(EnSoundTypeIntro.Intro);
            LoadFonts();
            if (CsEffectPoolManager.Instance != null)
                CsEffectPoolManager.Instance.Init();
            await LoadScenesAsync();
            // This class only resets and reads these flags; both must be set by the intro's own
            // work before the screen can finish.
            while (!m_intro.m_bIsEndLoading || !m_intro.m_bIsEndDataLoading)
                await NextFrame();
            ShowLoaded(m_slider.Max, m_slider.Max);
            m_intro.StartFadeOut(m_intro.CheckLogin);
        }
        catch (OperationCanceledException) { }
        catch (Exception e) { Fail("数据加载演出异常", e); }
    }

    static void LoadFonts()
    {
        var font = Font("PingFangSCRegular");
        CsUIData.Instance.LoadFont(font);
        CsUIData.Instance.LoadDamageFont(font);
        CsUIData.Instance.LoadDungeonDamageFont(Font("WCManoNegraBta"));
    }

    // If the publisher provides no fonts, labels keep those of the theme.
    static string? Font(string strName) => CsRes.Has("Fonts/" + strName) ? strName : null;

    async Task LoadScenesAsync()
    {
        // With a maximum of 100, the value reads as a percentage, and each of the two scenes
        // covers 50.
        m_slider.Max = 100;
        await LoadSceneAsync("IntroCharacter", 0);
        await LoadSceneAsync("LoginLobby", 50);
        m_intro.FindCharacterScenes();
        CsSceneIntro.KeepSingleEventSystem();
        m_intro.CreateCharacterModel();
    }

    Task LoadSceneAsync(string strScene, float flFrom) =>
        CsTaskHelper.Await(
            CsRes.LoadSceneAsync(strScene, EnLoadSceneMode.Additive),
            progress => ShowLoaded(flFrom + progress * 50, m_slider.Max),
            m_csToken.Token
        );

    void ShowLoaded(float flValue, float flMax)
    {
        m_slider.Value = flValue;
        // The text is rounded to whole numbers, so 74.6 reads 75, while the bar keeps the
        // fraction.
        m_textState.Text = Text("A01_TXT_01004", flValue.ToString("0"), flMax);
    }

    /// <summary>
    /// The log gets the whole exception with its stack trace, but ShowFatal only its message.
    /// </summary>
    void Fail(string strWhat, Exception e)
    {
        s_Log.E($"[ResourcesLoading] {strWhat}：{e}");
        m_intro.ShowFatal("ResourcesLoading : " + e.Message);
    }
}
