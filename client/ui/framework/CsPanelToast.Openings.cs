/*
 * Shows a card for each newly opened skill or feature and starts tutorials when CsOpenToastManager
 * raises its events. Each event runs a coroutine that waits for a free main screen, and tutorials
 * also wait until nobody attacks the hero. A card reports its end through the finished callback,
 * while a skipped first tutorial is reported through the hub. Created and OnFinalize call the two
 * subscription methods, which must list the same handlers.
 */
namespace Mrvn;

// Announces new skills and features one at a time and starts their tutorials.
public partial class CsPanelToast
{
    const string c_strOpenToast = "GUI/Toast/ContentsOpenToast";
    const string c_strTutorial = "GUI/Tutorial/PopupTutorial", c_strTutorialNoBack = "GUI/Tutorial/PopupTutorialNoBack";
    const int c_nTodayMission = 191, c_nFirstLevel = 1;
    const float c_flCartTutorial = 5, c_flAttackers = 15;

    static CsOpenToastManager Openings => CsOpenToastManager.Instance;

    void SubscribeOpenings()
    {
        // StartAnew runs before the handlers are attached, so nothing it does reaches this panel
        // through these four events.
        Openings.StartAnew();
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

    void OnEventToastOpenSkill(int nSkillId)
    {
        var nJobId = CsGameData.Instance.MyHeroInfo!.JobId;
        // The skill's own job goes into the icon path, and the hero's job is only the fallback. If
        // the hero has job 3 and skill 5 isn't found, the path is GUI/Skills/skill_3_5 and the
        // name is empty.
        var skill = CsGameData.Instance.GetJobSkill(nJobId, nSkillId);
        Run(
            ShowOpenToast(
                "SkillOpenToast",
                $"GUI/Skills/skill_{skill?.JobId ?? nJobId}_{nSkillId}",
                skill?.Name ?? "",
                CsConfiguration.Instance.GetString("A04_TXT_00001"),
                Openings.OpenSkillAnimationFinished
            )
        );
    }

    void OnEventOpenContentAnimation(CsMenuContent csMenuContent) =>
        Run(
            ShowOpenToast(
                "ConTentsOpenToast",
                "GUI/Common/" + csMenuContent.ImageName,
                csMenuContent.Name,
                csMenuContent.Description,
                Openings.OpenContentAnimationFinished
            )
        );

    /// <summary>Several may follow each other. None closes the page that the player has opened meanwhile.</summary>
    IEnumerator<Wait> ShowOpenToast(string strName, string strIcon, string strContent, string strGuide, Action finished)
    {
        // Load calls the lambda only if there is a template. Without one no card appears, but the
        // routine still waits its time and calls finished.
        yield return Wait.For(Load(c_strOpenToast, template =>
        {
            var toast = Create(template, Node, strName);
            toast.Destroy(after: Config.ContentOpenToastDisplayDuration);
            var background = toast.Get<Node>("ImageBackground");
            UI.SetImage(background.Get("ImageIcon"), strIcon);
            SetText(background, "TextContent", strContent);
            SetText(background, "TextGuide", strGuide);
        }));
        // This wait begins after the card is created, so it ends about when the card is destroyed,
        // however long the template took to load.
        yield return Wait.Seconds(Config.ContentOpenToastDisplayDuration);
        finished();
    }

    void OnEventOpenTutorialAnimation(CsMenuContent csMenuContent) => Run(OpenTutorial(EnTutorialType.OpenContents, csMenuContent));
    void OnEventOpenTypeTutorialAnimation(EnTutorialType enTutorialType) => Run(OpenTutorial(enTutorialType, null));

    IEnumerator<Wait> OpenTutorial(EnTutorialType enTutorialType, CsMenuContent? csMenuContent)
    {
        yield return Wait.Until(() => IsTutorialWaitReady);
        // A hero at level 2 or above skips the first tutorial, which is reported as ended at once.
        // At level 1 it opens like an ordinary popup.
        if (enTutorialType == EnTutorialType.FirstStart && CsGameData.Instance.MyHeroInfo!.Level > c_nFirstLevel)
            Hub.OnEventTutorialEnd(); // the next one is waiting for it
        else if (enTutorialType == EnTutorialType.Cart)
            yield return Wait.For(OpenCartTutorial());
        else
            OpenPopupTutorial(enTutorialType, csMenuContent);
    }

    /// <summary>A dark screen would get a hero killed whom somebody attacks.</summary>
    internal static bool IsTutorialWaitReady => IsMainScreenFree && !IsAttacked;

    /// <summary>
    /// False if the panel is missing or has another type, so callers need no check of their own.
    /// Besides holding back cards and tutorials, it moves the texts aside and marks the time of the
    /// last talk.
    /// </summary>
    internal static bool IsTalking => CsUIManager.Instance.Get("CsPanelDialog") is CsPanelDialog { IsDialogShowing: true };

    /// <summary>Somebody near the hero attacks him, or is about to.</summary>
    internal static bool IsAttacked => CsMyPlayer.Is(player => player.FindAttacker(c_flAttackers) != null);

    IEnumerator<Wait> OpenCartTutorial()
    {
        Hub.OnEventCloseAllPopup();
        var tutorial = Popup.Open<CsPopupTutorialNoBack>(c_strTutorialNoBack, layer: Node)!;
        tutorial.SetTutorial(EnTutorialType.Cart);
        yield return Wait.Seconds(c_flCartTutorial);
        // The tutorial may be gone before its five seconds are over.
        if (tutorial != null)
            tutorial.CloseTutorial();
    }

    void OpenPopupTutorial(EnTutorialType enTutorialType, CsMenuContent? csMenuContent)
    {
        if (enTutorialType != EnTutorialType.MainGearEnchant) // which explains the open page
            Hub.OnEventCloseAllPopup();
        var tutorial = Popup.Open<CsPopupTutorial>(c_strTutorial, layer: Node)!;
        // A content comes only from OnEventOpenTutorialAnimation. Tutorials requested by type have
        // none.
        if (csMenuContent == null)
            tutorial.SetTutorial(enTutorialType, 1);
        else
            OpenContentsTutorial(tutorial, csMenuContent);
    }

    static void OpenContentsTutorial(CsPopupTutorial tutorial, CsMenuContent csMenuContent)
    {
        tutorial.SetTutorial(csMenuContent, 1);
        // The command is sent only for content 191, and only while the hero's flag is unset. The
        // flag is read here but not set.
        if (csMenuContent.ContentId != c_nTodayMission || CsGameData.Instance.MyHeroInfo!.TodayMissionTutorialStarted)
            return;
        CsCommandEventManager.Instance.SendTodayMissionTutorialStart();
        Log.Info(">>>OnEventTodayMissionTutorialStart<<<");
    }
}
