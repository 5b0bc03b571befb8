namespace Mrvn;

// Announces new skills and features one at a time and starts their tutorials.
public partial class CsPanelToast
{
    const string c_strOpenToast = "GUI/Toast/ContentsOpenToast";
    const string c_strTutorial = "GUI/Tutorial/PopupTutorial", c_strTutorialNoBack = "GUI/Tutorial/PopupTutorialNoBack";
    const int c_nTodayMission = 191, c_nFirstLevel = 1;
    const float c_flCartTutorial = 5;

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
    void OnEventOpenTypeTutorialAnimation(EnTutorialType enTutorialType) => Run(OpenTutorial(enTutorialType, null));

    IEnumerator<Wait> OpenTutorial(EnTutorialType enTutorialType, CsMenuContent? csMenuContent)
    {
        yield return Wait.Until(() => IsTutorialWaitReady);
        if (enTutorialType == EnTutorialType.FirstStart && CsGameData.Instance.MyHeroInfo!.Level > c_nFirstLevel)
            Hub.OnEventTutorialEnd(); // the next one is waiting for it
        else if (enTutorialType == EnTutorialType.Cart)
            yield return Wait.For(OpenCartTutorial());
        else
            OpenPopupTutorial(enTutorialType, csMenuContent);
    }

    /// <summary>The main screen is in view, nobody is speaking, and nobody attacks the hero, whom a dark screen would get killed.</summary>
    internal static bool IsTutorialWaitReady => CsSceneMainUI.IsMainUIVisible && !IsTalking && !IsAttacked;

    internal static bool IsTalking => CsUIManager.Instance.Get("CsPanelDialog") is CsPanelDialog { IsDialogShowing: true };

    internal static bool IsFighting => CsMyPlayer.Is(player => player.BattleMode);

    /// <summary>Somebody near the hero attacks him, or is about to.</summary>
    internal static bool IsAttacked => CsMyPlayer.Is(player => player.FindAttacker(c_flAttackers) != null);

    /// <summary>Whether the player needs the keys and a free view. An automatic battle goes on behind a window.</summary>
    internal static bool IsPlayerFighting => CsMyPlayer.FightMode != EnBattleMode.Auto && (IsFighting || IsAttacked);

    /// <summary>Time for a window that the player hasn't asked for: nobody is talking or fighting, and nothing is open.</summary>
    internal static bool IsPlayerFree =>
        CsSceneMainUI.IsRoadInView && !IsTalking && !CsIngameData.Instance.Directing && !CsPanelFade.IsDark && !IsPlayerFighting;

    static bool IsOnContinent => UI.DungeonInNow == EnDungeon.None && CsIngameData.Instance.IngameManagement?.IsContinent() != false;

    IEnumerator<Wait> OpenCartTutorial()
    {
        Hub.OnEventCloseAllPopup();
        var tutorial = Popup.Open<CsPopupTutorialNoBack>(c_strTutorialNoBack, layer: Node)!;
        tutorial.SetTutorial(EnTutorialType.Cart);
        yield return Wait.Seconds(c_flCartTutorial);
        if (tutorial != null)
            tutorial.CloseTutorial();
    }

    void OpenPopupTutorial(EnTutorialType enTutorialType, CsMenuContent? csMenuContent)
    {
        if (enTutorialType != EnTutorialType.MainGearEnchant) // which explains the open page
            Hub.OnEventCloseAllPopup();
        var tutorial = Popup.Open<CsPopupTutorial>(c_strTutorial, layer: Node)!;
        if (csMenuContent == null)
            tutorial.SetTutorial(enTutorialType, 1);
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
