namespace Mrvn;

/// <summary>
/// Guides the player through a page: everything is dark except the control to press, and only that control accepts clicks. Each click on it
/// leads to the next step; a click elsewhere asks whether to skip the lesson.
/// </summary>
public class CsPopupTutorial : CsUIView, IHitFilter, IPointerDown
{
    // Keys of the parts in the template.
    const string KEY_TEXT_FRAME = "ImageFrmTuto", KEY_ARROW = "Arrow", KEY_EFFECT = "ImageEffect", KEY_IMAGE_BLOCK = "ImageBlock",
        KEY_TEXT = "Text", KEY_IMAGE_BG = "ImagBg";

    const float c_flBetweenSteps = .7f;

    /// <summary>The light follows its target when that has moved by more than this.</summary>
    const float c_flMoved = 2;

    Rect m_rtPopupTutorial;
    Rect m_rtrTextFrame;
    Rect m_rtrArrow;
    Rect m_rtrEffect;
    Node m_trImageBlock;
    CsTutorialHoleGraphic m_holeGraphic;
    Image m_imgEffect;
    Label m_textTutorial;
    CsMenuContent? m_csMenuContent;
    EnTutorialType m_enTutorialType;
    CsMainGearEnchant? m_csMainGearEnchant;
    TutorialPlaces m_places;
    int m_nStep = 1;
    /// <summary>The number of the question whether to skip the lesson.</summary>
    int m_nAsked;
    bool m_bCo;
    bool m_bPushedTutorialShowing;
    bool m_bClickCheck;

    static CsUIData UI => CsUIData.Instance;

    static CsPanelModal Modal => Scenes.GetNode("Canvas3").Get<CsPanelModal>("PanelModal");

    bool IsContent => m_csMenuContent is not null;

    /// <summary>The player is deciding whether to skip. Another message may have replaced the question.</summary>
    bool IsSkipAsked => m_nAsked != 0 && Modal.IsOpen && Modal.Asked == m_nAsked;

    protected override void Created()
    {
        CsGameEventToUI.Instance.EventHeroDead += OnEventHeroDead;
        App.Input.PressedByKey += OnPressedByKey;
        PushTutorialShowing(true);
        InitializeUI();
    }

    protected override void OnFinalize()
    {
        CsGameEventToUI.Instance.EventHeroDead -= OnEventHeroDead;
        App.Input.PressedByKey -= OnPressedByKey;
        PushTutorialShowing(false);
    }

    void PushTutorialShowing(bool bShowing)
    {
        if (m_bPushedTutorialShowing == bShowing)
            return;
        m_bPushedTutorialShowing = bShowing;
        CsGameEventToIngame.Instance.PushTutorialShowing(bShowing);
    }

    void InitializeUI()
    {
        m_rtPopupTutorial = Node.Rect;
        Get<Button>().Clicked.Set(OnClickButtonSkipTutorial, UI.PlayButtonSound);
        Get<Button>().Careful = true; // the player may just be about to click something that is dark now
        if (
            TutorialParts.Take(this, KEY_TEXT_FRAME, KEY_ARROW, KEY_EFFECT, KEY_IMAGE_BLOCK, KEY_TEXT, KEY_IMAGE_BG)
            is not [var frame, var arrow, var effect, var block, var text, var ground]
        )
            return;
        (m_rtrTextFrame, m_rtrArrow, m_rtrEffect, m_trImageBlock) = (frame.Rect, arrow.Rect, effect.Rect, block);
        (m_imgEffect, m_textTutorial, m_holeGraphic) = (effect.Get<Image>(), text.Get<Label>(), ground.Get<CsTutorialHoleGraphic>());
        m_imgEffect.TakesInput = false;
        UI.SetFont(m_textTutorial);
        m_trImageBlock.Active = false;
    }

    /// <summary>Starts the lesson for a feature that has just been unlocked.</summary>
    public void SetTutorial(CsMenuContent csMenuContent, int nStartStep)
    {
        m_csMenuContent = csMenuContent;
        Begin(nStartStep);
    }

    public void SetTutorial(EnTutorialType enTutorialType, int nStartStep)
    {
        m_csMenuContent = null;
        m_enTutorialType = enTutorialType;
        if (enTutorialType == EnTutorialType.MainGearEnchant)
            m_csMainGearEnchant = Scenes.FindFirst<CsMainGearEnchant>();
        Begin(nStartStep);
    }

    void Begin(int nStartStep)
    {
        m_nStep = Math.Max(1, nStartStep);
        if (m_holeGraphic == null || FindStep() is not { } step || !CanShow(step))
        {
            CloseTutorial(); // never leave a dark screen with nothing to press
            return;
        }
        CsGameEventToIngame.Instance.OnEventStartTutorial();
        UpdateTutorial(step);
    }

    ICsTutorialStep? FindStep() => IsContent
        ? m_csMenuContent!.MenuContentTutorialStepList.Find(step => step.Step == m_nStep)
        : CsGameData.Instance.GetClientTutorialStepList((int)m_enTutorialType).Find(step => step.Step == m_nStep);

    void UpdateTutorial(ICsTutorialStep step)
    {
        m_trImageBlock.Active = false;
        Get<Button>().Meaning = m_nStep; // a press right after this was meant for what is dark now
        ShowParts(true);
        m_textTutorial.Text = step.Text;
        Place(step, TutorialPlaces.Of(step, m_rtPopupTutorial));
        if (IsContent)
            UI.PlayTutorialSound(EnTutorialType.OpenContents, m_csMenuContent!.ContentId, m_nStep);
        else
            UI.PlayTutorialSound(m_enTutorialType, (int)m_enTutorialType, m_nStep);
        m_bCo = false;
        if (!IsContent && m_enTutorialType is EnTutorialType.Dialog or EnTutorialType.Interaction)
            CsGameEventToUI.Instance.OnEventJoystickReset();
    }

    void Place(ICsTutorialStep step, TutorialPlaces places)
    {
        m_places = places;
        m_rtrTextFrame.Position = places.Text;
        (m_rtrArrow.Position, m_rtrArrow.Turn) = (places.Arrow, -step.ArrowAngle);
        (m_rtrEffect.Position, m_rtrEffect.Size) = (places.Effect, places.EffectSize);
        ApplyEffect(step.EffectName);
    }

    static bool IsTargetThere(ICsTutorialStep step) =>
        CsTutorialUtil.FindTarget(step.TargetTransformPath) is var target && target != null && target.ActiveInTree;

    /// <summary>A step can also have an area of its own to press.</summary>
    static bool CanShow(ICsTutorialStep step) => IsTargetThere(step) || step.ClickWidth > 0;

    /// <summary>The target may move, as on a board that gets longer.</summary>
    void KeepToTarget(ICsTutorialStep step)
    {
        var places = TutorialPlaces.Of(step, m_rtPopupTutorial);
        if (Vector2.Distance(places.Effect, m_places.Effect) + Vector2.Distance(places.EffectSize, m_places.EffectSize) > c_flMoved)
            Place(step, places);
    }

    void ShowParts(bool bShow) => m_rtrTextFrame.Node.Active = m_rtrArrow.Node.Active = m_rtrEffect.Node.Active = bShow;

    void ApplyEffect(string strEffectName)
    {
        m_imgEffect.Sprite = UI.LoadAsset<Sprite>("GUI/Tutorial/" + strEffectName);
        var bCircle = strEffectName?.Contains("circle", StringComparison.OrdinalIgnoreCase) == true;
        m_holeGraphic.OpenHoleAnimated(m_places.Effect, m_places.EffectSize, bCircle);
    }

    bool IsClick(Vector2 vtPixel) => m_places.IsClick(m_rtPopupTutorial.FromScreen(vtPixel));

    // Between two steps all clicks are blocked, but a control that is already pressed still receives its release.
    bool IHitFilter.Takes(Vector2 pixel) => m_bCo && !Input.IsDown || !IsClick(pixel);

    void IPointerDown.PointerDown(Pointer pointer) => m_bClickCheck = true;

    protected override void Update()
    {
        if (
            !IsContent
            && m_enTutorialType == EnTutorialType.MainGearEnchant
            && (m_csMainGearEnchant == null || !m_csMainGearEnchant.Node.ActiveInTree)
        )
            CloseTutorial();
        else if (HasClicked)
            GoOnFrom(Input.Position);
        else if (!m_bCo && !Input.IsDown && FindStep() is { } step)
            Watch(step);
    }

    /// <summary>A dark screen would get a hero killed whom somebody attacks, and is of no use without its target.</summary>
    void Watch(ICsTutorialStep step)
    {
        if (!CsPanelToast.IsTutorialWaitReady || m_places.HasTarget && !IsTargetThere(step))
            CloseTutorial();
        else if (m_places.HasTarget)
            KeepToTarget(step);
    }

    void OnPressedByKey(Node node) => GoOnFrom(InputFeed.Middle(node));

    void GoOnFrom(Vector2 vtPixel)
    {
        if (!m_bCo && !IsSkipAsked && IsClick(vtPixel))
            Run(CoUpdateTutorial());
    }

    /// <summary>The attack button reacts as soon as it is pressed, all others on release.</summary>
    bool IsPressed => !IsContent && m_enTutorialType == EnTutorialType.FirstStart && m_nStep == 2 ? Input.WasPressed : Input.WasReleased;

    // A press that starts outside the target doesn't count, wherever it ends.
    bool HasClicked
    {
        get
        {
            if (!IsPressed)
                return false;
            var bBeside = m_bClickCheck;
            m_bClickCheck = false;
            return !bBeside;
        }
    }

    IEnumerator<Wait> CoUpdateTutorial()
    {
        m_bCo = true;
        m_nStep++;
        ShowParts(false);
        if (FindStep() is not { } step)
        {
            UI.StopSound();
            CloseTutorial();
            yield break;
        }
        yield return Wait.Until(() => !Input.IsDown);
        m_trImageBlock.Active = true;
        yield return Wait.Seconds(c_flBetweenSteps);
        if (CanShow(step))
            UpdateTutorial(step);
        else
            CloseTutorial();
    }

    void OnClickButtonSkipTutorial()
    {
        var texts = CsConfiguration.Instance;
        CsGameEventUIToUI.Instance.OnEventConfirm(texts.GetString("A69_TXT_00001"),
            texts.GetString("PUBLIC_BTN_YES"), CloseTutorial, texts.GetString("PUBLIC_BTN_NO"), TutorialSkipCancel, true);
        m_nAsked = Modal.Asked;
    }

    // The click on "no" must not count as a click on the target below. Answering with a key isn't a click at all.
    void TutorialSkipCancel() => m_bClickCheck = IsPressed;

    public void CloseTutorial()
    {
        if (!m_bPushedTutorialShowing)
            return; // it stays until the end of the frame, and must not end twice, or two lessons would follow at once
        m_bCo = true;
        TakeQuestionBack();
        PushTutorialShowing(false);
        CsGameEventUIToUI.Instance.OnEventTutorialEnd();
        CsGameEventToIngame.Instance.OnEventTutorialEnd();
        Node.Destroy();
    }

    // Otherwise a "yes" would end the next lesson.
    void TakeQuestionBack()
    {
        if (IsSkipAsked)
            CsGameEventUIToUI.Instance.OnEventCommonModalClose();
    }

    void OnEventHeroDead(string? strHeroName) => CloseTutorial();
}

/// <summary>Finds the template parts that both tutorial overlays need.</summary>
static class TutorialParts
{
    static CsLogScope s_Log => CsLog.WithTag("UI");

    /// <summary>One node for each key, or null and an error in the log if any is missing.</summary>
    public static Node[]? Take(CsUIView view, params string[] keys)
    {
        if (view.Find<References>() is not { } table)
        {
            s_Log.E($"[UI] the template of {view.ViewName} has no table of references");
            return null;
        }
        var parts = keys.Select(key => table[key]).ToArray();
        if (!parts.Contains(null))
            return parts!;
        s_Log.E($"[UI] the table of references of {view.ViewName} lacks one of {string.Join(", ", keys)}");
        return null;
    }
}
