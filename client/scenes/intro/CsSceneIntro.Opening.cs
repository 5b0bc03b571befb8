/*
 * Leads a cold start from the logo through the trailer to the terms or straight to the resource
 * download, and also plays the lobby's background video. Each stage starts the next:
 * SetTimeLogoShowAsync fades out into OpenPopupTrailer, whose tracked tasks prepare, play and
 * watch the video until CheckAgreement chooses the way on. The skip button takes a shortcut to
 * CheckAgreement, and m_bClickSkipButton, which the tasks share with it, keeps them from
 * continuing as well. InitializeUI has to run before, as it fills in the texts, connects the
 * buttons of the terms and hides the later screens.
 */
using Mrvn.Rest;

namespace Mrvn;

// What is shown on a cold start: the logo, the trailer and, if nobody has logged in on this device yet, the terms of service.
public partial class CsSceneIntro
{
    /// <summary>Seconds for the logo to fade in and out.</summary>
    const float c_flLogoFade = 1.5f;

    /// <summary>If the trailer hasn't started after this many seconds, it is skipped.</summary>
    const float c_flTrailerPatience = 10;

    /// <summary>The maximum length of a text that fits into a message box.</summary>
    const int c_nShortText = 900;

    /// <summary>
    /// Reset when the trailer opens and set by the first click. The waiting tasks read it to stop
    /// without calling CheckAgreement a second time.
    /// </summary>
    bool m_bClickSkipButton;

    /// <summary>How many of the two agreements have been accepted.</summary>
    int m_nTemp;
    /// <summary>
    /// Looked up by the first StartLobbyVideo that finds the lobby, then kept for later visits.
    /// </summary>
    Video? m_videoPlayerLobby;

    void InitializeUI()
    {
        var (canvas, data) = (m_trCanvas!, CsUIData.Instance);
        Show(canvas.Find("Logo"), true);
        data.SetText(canvas.Get("Logo/ImageLogo/TextMotto"), "UI_LOGO_MOTTO", true);
        data.SetText(canvas.Get("Trailer/ButtonSkip/Text"), "A01_BTN_00001", true);
        data.SetText(canvas.Get("Tutorial/ButtonSkip/Text"), "A01_BTN_00009", true);
        data.SetText(canvas.Get("Tutorial/TextTitle"), "INTRO_TUTORIAL_TITLE", true);
        data.SetText(canvas.Get("Tutorial/TextStory"), "INTRO_TUTORIAL_TEXT", true);
        InitializeTerms(canvas.Get("Terms/ImageBackground"));
        foreach (var strScreen in (ReadOnlySpan<string>)["Trailer", "Terms", "ResourcesLoad", "Tutorial"])
            Show(canvas.Find(strScreen), false);
    }

    void InitializeTerms(Node trBackground)
    {
        var data = CsUIData.Instance;
        data.SetText(trBackground.Get("TextPopupName"), "A01_TXT_00046", true);
        var toggle1 = InitializeAgreement(trBackground, 1);
        var toggle2 = InitializeAgreement(trBackground, 2);
        trBackground.Get<Button>("ButtonAllSelect").Clicked.Set(() => OnClickAllSelect(toggle1, toggle2), data.PlayButtonSound);
        data.SetText(trBackground.Get("ButtonAllSelect/Text"), "A01_BTN_00026", true);
        var buttonNext = trBackground.Get<Button>("ButtonNext");
        buttonNext.Clicked.Set(OnClickNext, data.PlayButtonSound);
        buttonNext.Interactable = false;
        data.SetText(trBackground.Get("ButtonNext/Text"), "A01_BTN_00009", true);
    }

    Toggle InitializeAgreement(Node trBackground, int nAgreement)
    {
        var data = CsUIData.Instance;
        var toggle = trBackground.Get<Toggle>("Toggle" + nAgreement);
        // The old handlers go before the toggle is switched off. Otherwise the reset could reach
        // OnValueChangedAgree and lower m_nTemp for an agreement that was never counted.
        toggle.Changed.Clear();
        toggle.On = false;
        toggle.Changed.Set(_ => OnValueChangedAgree(toggle, nAgreement), _ => data.PlayUISound(EnUISoundType.Toggle));
        data.SetText(toggle.Get<Node>("Label"), $"A01_NAME_0000{nAgreement}", true);
        data.SetText(toggle.Get<Node>("ButtonView/Text"), "INTRO_TERMS_READ", true);
        // Without a web address there is nothing to read, so the button is hidden. OnClickView
        // relies on this when it treats the address as not null.
        Show(toggle.Get<Node>("ButtonView"), IsWebPage(AgreementUrl(nAgreement)));
        toggle.Get<Button>("ButtonView").Clicked.Set(() => OnClickView(nAgreement), data.PlayButtonSound);
        return toggle;
    }

    async Task SetTimeLogoShowAsync(CancellationToken token)
    {
        var logo = m_trCanvas!.Get("Logo/ImageLogo").Rect;
        // While the logo is shown, prepare the trailer's landscapes, starting with the one needed last.
        CsTrailerFilm.Prepare(1);
        // Each frame adds its share of the fade time. At 60 frames per second that is 1/60/1.5,
        // about 0.011, so the logo is opaque after some 90 frames. With the second of rest and the
        // fade out, the logo takes about four seconds.
        for (; logo.Alpha < 1; logo.Alpha += Time.Delta / c_flLogoFade)
            await CsTimer.NextFrameAsync(token);
        CsTrailerFilm.Prepare(0);
        await CsTimer.Delay(1, token: token);
        for (; logo.Alpha > 0; logo.Alpha -= Time.Delta / c_flLogoFade)
            await CsTimer.NextFrameAsync(token);
        StartFadeOut(OpenPopupTrailer);
    }

    void OpenPopupTrailer()
    {
        // Must be cleared before PlayVideoAsync starts, because its first wait would end at once
        // on an old click.
        m_bClickSkipButton = false;
        Log.Info("OpenPopupTrailer()");
        StartFadeIn();
        Show(m_trCanvas!.Find("Logo"), false);
        Configuration.SendFirebaseLogEvent("intro_finish");
        var trTrailer = m_trCanvas.Get("Trailer");
        trTrailer.Active = true;
        trTrailer.Get<SoundSource>("Camera").Enabled = Configuration.GetSettingKey(EnPlayerPrefsKey.BGM) == 1;
        Configuration.SendFirebaseLogEvent("movie_start");
        var video = trTrailer.Get<Video>("Camera");
        StartTrackedTask(token => PlayVideoAsync(video, token));
        trTrailer.Get<Button>("ButtonSkip").Clicked.Set(() => OnClickSkipButton(video), CsUIData.Instance.PlayButtonSound);
    }

    async Task PlayVideoAsync(Video video, CancellationToken token)
    {
        video.Prepare();
        // A click while the video is still loading ends the wait too. OnClickSkipButton has
        // already moved on by then, so the video must not start any more.
        await Until(() => video.IsPrepared || m_bClickSkipButton, token);
        if (m_bClickSkipButton)
            return;
        video.Play();
        // The trailer's own sound.
        video.Get<SoundSource>().Play();
        StartTrackedTask(other => TrailerVideoEndCheckAsync(video, other));
    }

    async Task TrailerVideoEndCheckAsync(Video video, CancellationToken token)
    {
        var dStart = Time.ExactReal;
        // Playback may begin some frames after Play, so first wait for the start, then for the
        // end; the second wait alone could take the delay for the end. If nothing plays after 10
        // seconds, the first wait gives up, the second is fulfilled at once and the trailer counts
        // as finished.
        await Until(() => video.IsPlaying || m_bClickSkipButton || Time.ExactReal - dStart > c_flTrailerPatience, token);
        await Until(() => !video.IsPlaying || m_bClickSkipButton, token);
        if (!m_bClickSkipButton)
            CheckAgreement();
    }

    /// <summary>Checks once per frame, in real time.</summary>
    static async Task Until(Func<bool> isTrue, CancellationToken token)
    {
        // A condition that already holds returns without waiting for a frame. Cancelling the token
        // ends the loop through NextFrameAsync.
        while (!isTrue())
            await CsTimer.NextFrameAsync(token);
    }

    void OnClickSkipButton(Video video)
    {
        // A second click would run CheckAgreement again and enter the next boot state twice.
        if (m_bClickSkipButton)
            return;
        // Set before the video stops; otherwise TrailerVideoEndCheckAsync could take the stop for
        // the natural end and call CheckAgreement as well.
        m_bClickSkipButton = true;
        if (video.IsPlaying)
            video.Stop();
        CheckAgreement();
    }

    void CheckAgreement()
    {
        Configuration.SendFirebaseLogEvent("movie_finish");
        Show(m_trCanvas!.Find("Trailer"), false);
        // On a first visit the boot process halts here until the terms are accepted; OnClickNext
        // then enters the same state as the other branch.
        if (m_bIsFirstVisit)
            OpenPopupAgreement();
        else
            EnterBootState(EnBootState.ResourceDownload);
    }

    void OpenPopupAgreement() => Show(m_trCanvas!.Find("Terms"), true);

    void OnValueChangedAgree(Toggle toggle, int nAgreement)
    {
        // Counts changes instead of reading both toggles, so it has to be called once per change.
        // Ticking both gives 0, 1, 2 and enables the next button; unticking one gives 1 and
        // disables it again.
        m_nTemp += toggle.On ? 1 : -1;
        var bAll = m_nTemp == 2;
        m_trCanvas!.Get<Button>("Terms/ImageBackground/ButtonNext").Interactable = bAll;
        m_trCanvas!.Get<Button>("Terms/ImageBackground/ButtonAllSelect").Interactable = !bAll; // leaves Enter to the other button
        s_UILog.D($"[Intro] {nAgreement}: {toggle.On}");
    }

    static string? AgreementUrl(int nAgreement) =>
        nAgreement == 1 ? Configuration.SystemSetting?.TermsOfServiceUrl : Configuration.SystemSetting?.PrivacyPolicyUrl;

    void OnClickView(int nAgreement)
    {
        // If the page can't be opened outside the game, the text is fetched and shown in a message
        // box.
        if (!OpenPage(AgreementUrl(nAgreement)))
            StartTrackedTask(token => ReadHereAsync(AgreementUrl(nAgreement)!, token));
    }

    /// <summary>Shows a short text without a browser. For anything else, shows the player its address.</summary>
    async Task ReadHereAsync(string strUrl, CancellationToken token)
    {
        var strText = "";
        try { strText = await App.Single<RestHttp>().Client.GetStringAsync(strUrl, token); }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException && !token.IsCancellationRequested) { }
        // The line breaks are made for a wide window, but the paragraphs are intended.
        Tell(strText.Length is 0 or > c_nShortText || strText.StartsWith('<') ? Text("INTRO_NO_BROWSER") + "\n\n" + strUrl
            : string.Join("\n\n", strText.Split("\n\n").Select(strParagraph => strParagraph.ReplaceLineEndings(" ").Trim())));
    }

    /// <summary>
    /// Only sets the toggles. The count and the buttons follow through their Changed handlers.
    /// </summary>
    static void OnClickAllSelect(Toggle toggle1, Toggle toggle2) => toggle1.On = toggle2.On = true;

    /// <summary>
    /// Needs no check of its own, since the button can't be used until OnValueChangedAgree has
    /// counted both agreements.
    /// </summary>
    void OnClickNext()
    {
        Configuration.SendFirebaseLogEvent("agreement_submit");
        EnterBootState(EnBootState.ResourceDownload);
    }

    // For layouts that show both terms side by side, each with a toggle instead of a button.
    public void SetLeftAgreementToggle(bool bOn) => AgreeWith(bOn, "Terms/RightDisplay/ToggleRight");
    public void SetRightAgreementToggle(bool bOn) => AgreeWith(bOn, "Terms/LeftDisplay/ToggleLeft");

    /// <summary>
    /// Each toggle asks for the state of the opposite one, so whichever is switched on second
    /// continues the start. Switching one off does nothing.
    /// </summary>
    void AgreeWith(bool bOn, string strOther)
    {
        if (bOn && m_trCanvas!.Get<Toggle>(strOther).On)
            EnterBootState(EnBootState.ResourceDownload);
    }

    void StartLobbyVideo()
    {
        if (m_videoPlayerLobby == null && m_trIntroRobby != null)
            m_videoPlayerLobby = m_trIntroRobby.Find<Video>("LobbyVideo");
        if (m_videoPlayerLobby == null)
            s_UILog.W("[Intro] LoginLobby/LobbyVideo 缺失，背景视频不播放");
        else
            StartTrackedTask(PlayLobbyVideoAsync);
    }

    async Task PlayLobbyVideoAsync(CancellationToken token)
    {
        var video = m_videoPlayerLobby!;
        if (!video.IsPrepared)
        {
            video.Prepare();
            // The video may be destroyed while it is being prepared. The null check ends the wait,
            // which otherwise would touch a dead object.
            await Until(() => video == null || video.IsPrepared, token);
        }
        // The lobby may have been closed in the meantime, and a hidden video shouldn't start. One
        // that is already playing isn't restarted.
        if (video != null && video.Node.ActiveInTree && !video.IsPlaying)
            video.Play();
    }

    void StopLobbyVideo()
    {
        if (m_videoPlayerLobby != null && m_videoPlayerLobby.IsPlaying)
            m_videoPlayerLobby.Stop();
    }
}
