namespace Mrvn;

// Announces new skills and features one at a time and starts their tutorials.
public partial class CsPanelToast
{
    const string c_strOpenToast = "GUI/Toast/ContentsOpenToast";
    const string c_strTutorial = "GUI/Tutorial/PopupTutorial", c_strTutorialNoBack = "GUI/Tutorial/PopupTutorialNoBack";
    const int c_nTodayMission = 191, c_nFirstLevel = 1;
    const float c_flCartTutorial = 5;

    /// <summary>
    /// A player who moves the mouse is about to click on something, and a lesson in front of it would take the click. A hero who is being
    /// steered would stop in the middle of his way. So both must have rested for this long.
    /// </summary>
    const float c_flToClick = 1;

    const float c_flAttackers = 15;

    static CsOpenToastManager Openings => CsOpenToastManager.Instance;

    void SubscribeOpenings()
    {
        Openings.StartAnew();
        Openings.EventToastOpenSkill += OnEventToastOpenSkill;
        Openings.EventOpenContentAnimation += OnEventOpenContentAnimation;
        Openings.EventOpenTutorialAnimation += OnEventOpenTutorialAnimation;
        Openings.EventOpenTypeTutorialAnimation += OnEventOpenTypeTutorialAnimation;
        App.Input.PressedByKey += OnPressed;
    }

    void UnsubscribeOpenings()
    {
        Openings.EventToastOpenSkill -= OnEventToastOpenSkill;
        Openings.EventOpenContentAnimation -= OnEventOpenContentAnimation;
        Openings.EventOpenTutorialAnimation -= OnEventOpenTutorialAnimation;
        Openings.EventOpenTypeTutorialAnimation -= OnEventOpenTypeTutorialAnimation;
        App.Input.PressedByKey -= OnPressed;
        Openings.KeepTutorials();
    }

    void OnEventToastOpenSkill(int nSkillId) => Run(OpenSkill(nSkillId));
    void OnEventOpenContentAnimation(CsMenuContent csMenuContent) => Run(OpenMenuContent(csMenuContent));

    IEnumerator<Wait> OpenSkill(int nSkillId)
    {
        var nJobId = CsGameData.Instance.MyHeroInfo!.JobId;
        var skill = CsGameData.Instance.GetJobSkill(nJobId, nSkillId);
        yield return Wait.For(
            ShowOpenToast(
                "SkillOpenToast",
                $"GUI/Skills/skill_{skill?.JobId ?? nJobId}_{nSkillId}",
                skill?.Name ?? "",
                CsConfiguration.Instance.GetString("A04_TXT_00001")
            )
        );
        Openings.OpenSkillAnimationFinished();
    }

    IEnumerator<Wait> OpenMenuContent(CsMenuContent csMenuContent)
    {
        yield return Wait.For(
            ShowOpenToast("ConTentsOpenToast", "GUI/Common/" + csMenuContent.ImageName, csMenuContent.Name, csMenuContent.Description)
        );
        Openings.OpenContentAnimationFinished();
    }

    /// <summary>
    /// Announcements wait for other banners, for conversations, and for the player to close any open page or the chat. A new level comes
    /// first.
    /// </summary>
    bool IsScreenFree() => IsBannerPlaceFree && IsRoadFree;

    /// <summary>
    /// New features also wait until the hero is out of a dungeon, where he has no menu to look at them, and has read where he is now.
    /// </summary>
    bool IsTimeForAnnouncement => IsScreenFree() && (Openings.IsAnnouncingSkill || IsOutside && Time.Now >= m_flPlaceFirst);

    /// <summary>The maze counts, too: heroes stay there for an hour, and everything else would have to wait.</summary>
    static bool IsOutside =>
        !CsPanelFade.IsDark && (IsOnContinent || CsGuildManager.IsOnIsland || UI.DungeonInNow == EnDungeon.UndergroundMaze);

    bool IsRoadFree => !m_bLevelUpWaits && CsSceneMainUI.IsRoadInView && !CsPanelChat.IsWindowOpen && !IsTalking;

    /// <summary>The banner hides while it would cover something. If it hasn't been read yet, that time doesn't count.</summary>
    IEnumerator<Wait> ShowOpenToast(string strName, string strIcon, string strContent, string strGuide)
    {
        Template? template = null;
        yield return Wait.For(Load(c_strOpenToast, loaded => template = loaded));
        yield return Wait.Frame; // the same event may announce a new level, which comes first
        yield return Wait.Until(() => IsTimeForAnnouncement);
        Hub.OnEventCloseAllPopup();
        var toast = template == null ? null : CreateOpenToast(template, strName, strIcon, strContent, strGuide);
        if (toast != null)
            ReadingTime.Start(toast, Config.ContentOpenToastDisplayDuration, () => toast.Destroy());
        while (toast != null)
        {
            toast.Rect.Alpha = IsCovering ? 0 : 1;
            yield return Wait.Frame;
        }
    }

    Node CreateOpenToast(Template template, string strName, string strIcon, string strContent, string strGuide)
    {
        var toast = CreateBanner(template, Node, strName);
        var background = toast.Get<Node>("ImageBackground");
        UI.SetImage(background.Get("ImageIcon"), strIcon);
        SetText(background, "TextContent", strContent);
        SetText(background, "TextGuide", strGuide);
        return toast;
    }

    void OnEventOpenTutorialAnimation(CsMenuContent csMenuContent) => Run(OpenTutorial(EnTutorialType.OpenContents, csMenuContent));
    void OnEventOpenTypeTutorialAnimation(EnTutorialType enTutorialType) => Run(OpenTypeTutorial(enTutorialType));

    /// <summary>A requested lesson counts as seen. If the player leaves the game before it begins, it is still due.</summary>
    IEnumerator<Wait> OpenTypeTutorial(EnTutorialType enTutorialType)
    {
        var bWaits = true;
        try
        {
            yield return Wait.For(OpenTutorial(enTutorialType, null));
            bWaits = false;
        }
        finally
        {
            if (bWaits && FirstStepOf(enTutorialType, null) != null)
                CsConfiguration.Instance.TutorialMissed(enTutorialType);
        }
    }

    IEnumerator<Wait> OpenTutorial(EnTutorialType enTutorialType, CsMenuContent? csMenuContent)
    {
        // A new hero may look around first: the screen fades in, and the name of the place is shown.
        var flFrom = enTutorialType == EnTutorialType.FirstStart ? Time.Now + Config.LocationAreaToastDisplayDuration : 0;
        var bTalked = false;
        yield return Wait.Until(() =>
        {
            bTalked |= IsTalking;
            if (enTutorialType != EnTutorialType.Cart && (Input.Delta != default || Input.IsDown || CsGameData.Instance.JoystickDragging))
                flFrom = Math.Max(flFrom, Time.Now + c_flToClick);
            // A slow machine takes several steps before it notices the mouse again.
            return !App.IsBehind && Time.Now >= flFrom && IsTimeFor(enTutorialType);
        });
        var nFirst = FirstStepOf(enTutorialType, csMenuContent);
        // Somebody may also have talked to the hero, or he has talked by himself.
        if (nFirst == null || !CanStart(enTutorialType) || bTalked && enTutorialType == EnTutorialType.Dialog)
        {
            // Other lessons are offered again later. The first steps are only for new heroes.
            if (nFirst != null && enTutorialType != EnTutorialType.FirstStart)
                CsConfiguration.Instance.TutorialMissed(enTutorialType);
            // A skipped lesson never ends by itself, so report the end here: the next one is waiting for it.
            Hub.OnEventTutorialEnd();
            yield break;
        }
        if (csMenuContent == null)
            CsConfiguration.Instance.TutorialComplete(enTutorialType);
        if (enTutorialType == EnTutorialType.Cart)
            OpenCartTutorial();
        else
            OpenPopupTutorial(enTutorialType, csMenuContent, nFirst.Value);
    }

    /// <summary>The lesson explains the open page, so that page must stay open.</summary>
    static bool IsAboutPage(EnTutorialType enTutorialType) => enTutorialType == EnTutorialType.MainGearEnchant;

    internal static bool IsTalking => CsUIManager.Instance.Get("CsPanelDialog") is CsPanelDialog { IsDialogShowing: true };

    internal static bool IsFighting => CsMyPlayer.Is(player => player.BattleMode);

    /// <summary>Somebody near the hero attacks him, or is about to.</summary>
    internal static bool IsAttacked => CsMyPlayer.Is(player => player.FindAttacker(c_flAttackers) != null);

    /// <summary>Whether the player needs the keys and a free view. An automatic battle goes on behind a window.</summary>
    internal static bool IsPlayerFighting => CsMyPlayer.FightMode != EnBattleMode.Auto && (IsFighting || IsAttacked);

    /// <summary>Time for a window that the player hasn't asked for: nobody is talking or fighting, and nothing is open.</summary>
    internal static bool IsPlayerFree =>
        CsSceneMainUI.IsRoadInView && !IsTalking && !CsIngameData.Instance.Directing && !CsPanelFade.IsDark && !IsPlayerFighting;

    /// <summary>
    /// A lesson darkens the screen and stops the hero. It therefore waits like other announcements, or, if it explains the open page, until
    /// that page is visible. It also waits until everything has been read, the hero is not fighting, not on the way to somebody, not using
    /// anything and not in a dungeon, and no question, cutscene or story event is in progress. The hint about the cart stops nobody, and is
    /// only of use during the drive.
    /// </summary>
    bool IsTimeFor(EnTutorialType enTutorialType) =>
        (IsAboutPage(enTutorialType) ? CsSceneMainUI.IsMainUIVisible && !IsTalking : IsRoadFree && !CsPanelTimerModal.IsAsking)
        && m_listTextToast.Count == 0
        && !m_trTextList.Children.Prepend(m_trBanner).Any(ReadingTime.IsNeededFor)
        && !IsFighting
        && !IsAttacked
        && (enTutorialType == EnTutorialType.Cart || !CsMyPlayer.Is(player => player.IsSent || player.IsInteracting))
        && !CsPanelModal.IsAsking
        && !CsIngameData.Instance.Directing
        && !CsPanelFade.IsDark
        && IsOnContinent
        && !IsStoryGoingOn;

    static bool IsOnContinent => UI.DungeonInNow == EnDungeon.None && CsIngameData.Instance.IngameManagement?.IsContinent() != false;

    /// <summary>
    /// The story is about to continue: the hero has just answered, or somebody is waiting to thank him for clearing the story dungeon.
    /// </summary>
    static bool IsStoryGoingOn =>
        CsMainQuestManager.Instance is { ResponseReady: true } or { IsExecuted: true, MainQuest.MainQuestType: EnMainQuestType.Dungeon };

    /// <summary>While the lesson waited, the hero may have moved on, or the player may have closed the page it explains.</summary>
    static bool CanStart(EnTutorialType enTutorialType) => enTutorialType switch
    {
        EnTutorialType.OpenContents => true,
        EnTutorialType.Cart => CsMyPlayer.Is(player => player.IsTransformationStateCart()),
        EnTutorialType.FirstStart => CsGameData.Instance.MyHeroInfo!.Level <= c_nFirstLevel
            && CsConfiguration.Instance.GetTutorialKey(enTutorialType),
        EnTutorialType.Dialog or EnTutorialType.Interaction => CsPopupTutorial.IsOffered(enTutorialType) && IsTargetShown(enTutorialType),
        _ => IsTargetShown(enTutorialType),
    };

    static bool IsTargetShown(EnTutorialType enTutorialType) =>
        CsGameData.Instance.GetClientTutorialStepList((int)enTutorialType).FirstOrDefault() is { } step
        && CsTutorialUtil.FindTarget(step.TargetTransformPath) is var target && target != null && target.ActiveInTree;

    void OpenCartTutorial()
    {
        Hub.OnEventCloseAllPopup();
        var tutorial = Popup.Open<CsPopupTutorialNoBack>(c_strTutorialNoBack, layer: Node)!;
        tutorial.SetTutorial(EnTutorialType.Cart);
        Run(CloseCartTutorial(tutorial));
    }

    /// <summary>It closes earlier if its button disappears, because the driver gets off or opens something.</summary>
    static IEnumerator<Wait> CloseCartTutorial(CsPopupTutorialNoBack tutorial)
    {
        var flEnd = Time.Now + c_flCartTutorial;
        yield return Wait.Until(() => tutorial == null || Time.Now >= flEnd || IsCovering || !CanStart(EnTutorialType.Cart));
        if (tutorial != null)
            tutorial.CloseTutorial();
    }

    void OpenPopupTutorial(EnTutorialType enTutorialType, CsMenuContent? csMenuContent, int nStep)
    {
        if (!IsAboutPage(enTutorialType))
            Hub.OnEventCloseAllPopup();
        if (enTutorialType is not (EnTutorialType.Dialog or EnTutorialType.Interaction))
            CsGameEventToIngame.Instance.OnEventStartTutorial();
        var tutorial = Popup.Open<CsPopupTutorial>(c_strTutorial, layer: Node)!;
        if (csMenuContent == null)
            tutorial.SetTutorial(enTutorialType, nStep);
        else
            OpenContentsTutorial(tutorial, csMenuContent);
    }

    static void OpenContentsTutorial(CsPopupTutorial tutorial, CsMenuContent csMenuContent)
    {
        tutorial.SetTutorial(csMenuContent, 1);
        if (csMenuContent.ContentId != c_nTodayMission || CsGameData.Instance.MyHeroInfo!.TodayMissionTutorialStarted)
            return;
        CsCommandEventManager.Instance.SendTodayMissionTutorialStart();
        Log.Info(">>>OnEventTodayMissionTutorialStart<<<");
    }
}
