namespace Mrvn;

// New skills and contents, which are announced one at a time, and the tutorials that go with them.
public partial class CsPanelToast
{
    const string c_strOpenToast = "GUI/Toast/ContentsOpenToast";
    const string c_strTutorial = "GUI/Tutorial/PopupTutorial", c_strTutorialNoBack = "GUI/Tutorial/PopupTutorialNoBack";
    const int c_nTodayMission = 191, c_nFirstLevel = 1;
    const float c_flCartTutorial = 5;

    /// <summary>The first steps begin with walking. Who has found out for himself goes on with the next.</summary>
    const int c_nBehindWalking = 2;

    /// <summary>A new hero looks around before anybody explains anything: the screen clears, and the place tells its name.</summary>
    const float c_flUntilPlaceIsSeen = 1;

    static CsOpenToastManager Openings => CsOpenToastManager.Instance;

    void SubscribeOpenings()
    {
        Openings.EventToastOpenSkill += OnEventToastOpenSkill;
        Openings.EventOpenContentAnimation += OnEventOpenContentAnimation;
        Openings.EventOpenTutorialAnimation += OnEventOpenTutorialAnimation;
        Openings.EventOpenTypeTutorialAnimation += OnEventOpenTypeTutorialAnimation;
    }

    void UnsubscribeOpenings()
    {
        Openings.EventToastOpenSkill -= OnEventToastOpenSkill;
        Openings.EventOpenContentAnimation -= OnEventOpenContentAnimation;
        Openings.EventOpenTutorialAnimation -= OnEventOpenTutorialAnimation;
        Openings.EventOpenTypeTutorialAnimation -= OnEventOpenTypeTutorialAnimation;
    }

    void OnEventToastOpenSkill(int nSkillId) => Run(OpenSkill(nSkillId));
    void OnEventOpenContentAnimation(CsMenuContent csMenuContent) => Run(OpenMenuContent(csMenuContent));

    IEnumerator<Wait> OpenSkill(int nSkillId)
    {
        yield return Wait.Until(IsScreenFree);
        Hub.OnEventCloseAllPopup();
        var nJobId = CsGameData.Instance.MyHeroInfo!.JobId;
        var skill = CsGameData.Instance.GetJobSkill(nJobId, nSkillId);
        yield return Wait.For(ShowOpenToast("SkillOpenToast", $"GUI/Skills/skill_{skill?.JobId ?? nJobId}_{nSkillId}", skill?.Name ?? "", CsConfiguration.Instance.GetString("A04_TXT_00001")));
        Openings.OpenSkillAnimationFinished();
    }

    IEnumerator<Wait> OpenMenuContent(CsMenuContent csMenuContent)
    {
        yield return Wait.Until(IsScreenFree);
        Hub.OnEventCloseAllPopup();
        yield return Wait.For(ShowOpenToast("ConTentsOpenToast", "GUI/Common/" + csMenuContent.ImageName, csMenuContent.Name, csMenuContent.Description));
        Openings.OpenContentAnimationFinished();
    }

    /// <summary>News waits: for the banner of a new level, which stands in the same place, for a speaker, and until the player has closed what he looks at.</summary>
    bool IsScreenFree() => !m_bLevelUpWaits && Time.Now >= m_flLevelUpEnd && CsSceneMainUI.IsRoadInView && !IsTalking;

    /// <summary>Neither what the player opens meanwhile is covered nor who begins to speak, and that doesn't count as time to read.</summary>
    IEnumerator<Wait> ShowOpenToast(string strName, string strIcon, string strContent, string strGuide)
    {
        Node? toast = null;
        yield return Wait.For(Load(c_strOpenToast, template => toast = CreateOpenToast(template, strName, strIcon, strContent, strGuide)));
        for (float flLeft = Config.ContentOpenToastDisplayDuration; flLeft > 0 && toast != null; flLeft -= toast.Rect.Alpha * Time.Delta)
        {
            toast.Rect.Alpha = EscapeKey.HasWork || IsTalking ? 0 : 1;
            yield return Wait.Frame;
        }
        if (toast != null)
            toast.Destroy();
    }

    Node CreateOpenToast(Template template, string strName, string strIcon, string strContent, string strGuide)
    {
        var toast = Create(template, Node, strName);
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
        var flFrom = enTutorialType == EnTutorialType.FirstStart ? Time.Now + c_flUntilPlaceIsSeen + Config.LocationAreaToastDisplayDuration : 0;
        var (bTalked, bWalked) = (false, false);
        yield return Wait.Until(() =>
        {
            (bTalked, bWalked) = (bTalked || IsTalking, bWalked || CsGameData.Instance.JoystickDragging);
            return Time.Now >= flFrom && IsTimeFor(enTutorialType);
        });
        // Who was quicker than the lesson on talking doesn't need it any more.
        if (!CanStart(enTutorialType) || bTalked && enTutorialType == EnTutorialType.Dialog)
        {
            // Somebody else asks for it later. The first steps are for new heroes only.
            if (enTutorialType != EnTutorialType.FirstStart)
                CsConfiguration.Instance.TutorialMissed(enTutorialType);
            // Nothing will end that has not begun, and the next in line is waiting for that.
            Hub.OnEventTutorialEnd();
            yield break;
        }
        if (csMenuContent == null)
            CsConfiguration.Instance.TutorialComplete(enTutorialType);
        if (enTutorialType == EnTutorialType.Cart)
            OpenCartTutorial();
        else
            OpenPopupTutorial(enTutorialType, csMenuContent, enTutorialType == EnTutorialType.FirstStart && bWalked ? c_nBehindWalking : 1);
    }

    /// <summary>It explains the page that is open, and would never begin if that closed.</summary>
    static bool IsAboutPage(EnTutorialType enTutorialType) => enTutorialType == EnTutorialType.MainGearEnchant;

    internal static bool IsTalking => CsUIManager.Instance.Get("CsPanelDialog") is CsPanelDialog { IsDialogShowing: true };

    internal static bool IsFighting => IsHero(player => player.BattleMode);

    static bool IsHero(Predicate<CsMyPlayer> what) => CsGameData.Instance.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>() is { } player && what(player);

    /// <summary>
    /// A lesson darkens the screen and holds the hero still. Like news it waits until the player looks at the road, unless it is about the page that he looks at; and until
    /// nobody strikes at the hero or asks something, nothing is staged, the player hasn't just sent him to somebody, and he is in no dungeon and on no way there or back.
    /// </summary>
    bool IsTimeFor(EnTutorialType enTutorialType) =>
        (IsAboutPage(enTutorialType) ? CsSceneMainUI.IsMainUIVisible && !IsTalking : IsScreenFree())
        && !IsFighting && !IsHero(player => player.IsSent) && !CsPanelModal.IsAsking && !CsIngameData.Instance.Directing && !CsPanelFade.IsDark && IsOnContinent && !IsStoryGoingOn;

    static bool IsOnContinent => UI.DungeonInNow == EnDungeon.None && CsIngameData.Instance.IngameManagement?.IsContinent() != false;

    /// <summary>What the hero has answered leads him on in a moment, or somebody waits to thank him for what he did in the story's dungeon.</summary>
    static bool IsStoryGoingOn => CsMainQuestManager.Instance is { ResponseReady: true } or { IsExecuted: true, MainQuest.MainQuestType: EnMainQuestType.Dungeon };

    /// <summary>While a lesson waited the hero may have gone on, or have closed the page that it is about.</summary>
    static bool CanStart(EnTutorialType enTutorialType) => enTutorialType switch
    {
        EnTutorialType.OpenContents or EnTutorialType.Cart => true,
        EnTutorialType.FirstStart => CsGameData.Instance.MyHeroInfo!.Level <= c_nFirstLevel && CsConfiguration.Instance.GetTutorialKey(enTutorialType),
        // One button is for both, and says which by what the hero stands at.
        EnTutorialType.Dialog => CsOffers.Instance.Offer is CsOfferNpcDialog && IsTargetShown(enTutorialType),
        EnTutorialType.Interaction => CsOffers.Instance.Offer is CsOfferContinentObject && IsTargetShown(enTutorialType),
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

    static IEnumerator<Wait> CloseCartTutorial(CsPopupTutorialNoBack tutorial)
    {
        yield return Wait.Seconds(c_flCartTutorial);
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
