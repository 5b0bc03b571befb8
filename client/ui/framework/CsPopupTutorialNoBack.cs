/*
 * Shows the first step of a client tutorial as a text, an arrow and a highlighted area. Created
 * collects the template parts, and SetTutorial then looks up the step and either places the parts
 * or closes the hint at once. From then on, Update compares each release of the pointer with the
 * area in m_places. However the hint closes, OnEventTutorialEnd is raised.
 */
namespace Mrvn;

/// <summary>A one-step hint that neither darkens nor blocks the screen. It closes when the player touches what it points at.</summary>
public class CsPopupTutorialNoBack : CsUIView
{
    const string KEY_TEXT_FRAME = "ImageFrmTuto", KEY_ARROW = "Arrow", KEY_IMAGE_TARGET = "ImageTarget", KEY_TEXT = "Text";

    Label m_textTutorial;
    Rect m_rtrTextFrame;
    Rect m_rtrArrow;
    Rect m_rtrimageTarget;
    EnTutorialType m_enTutorialType;
    TutorialPlaces m_places;

    static CsUIData UI => CsUIData.Instance;

    protected override void Created()
    {
        // Subscribed before the parts are checked, so the hero's death ends the hint even if the
        // template is incomplete.
        CsGameEventToUI.Instance.EventHeroDead += OnEventHeroDead;
        if (
            TutorialParts.Take(this, KEY_TEXT_FRAME, KEY_ARROW, KEY_IMAGE_TARGET, KEY_TEXT)
            is not [var frame, var arrow, var target, var text]
        )
            return;
        (m_rtrTextFrame, m_rtrArrow, m_rtrimageTarget, m_textTutorial) = (frame.Rect, arrow.Rect, target.Rect, text.Get<Label>());
        UI.SetFont(m_textTutorial);
        // They are in front of the button to press.
        foreach (var image in arrow.FindAll<Image>().Concat(target.FindAll<Image>()))
            image.TakesInput = false;
    }

    protected override void OnFinalize() => CsGameEventToUI.Instance.EventHeroDead -= OnEventHeroDead;

    public void SetTutorial(EnTutorialType enTutorialType)
    {
        m_enTutorialType = enTutorialType;
        // The label is still null if Created didn't find all parts. Then, or if the type has no
        // step 1, the hint ends here instead of staying without content.
        if (
            m_textTutorial != null
            && CsGameData.Instance.GetClientTutorialStepList((int)enTutorialType).Find(step => step.Step == 1) is { } step
        )
            UpdateTypeTutorial(step);
        else
        {
            UI.StopSound();
            CloseTutorial();
        }
    }

    void UpdateTypeTutorial(CsClientTutorialStep step)
    {
        // Computed relative to Node.Rect, so Update must convert the pointer's position with the
        // same rect.
        m_places = TutorialPlaces.Of(step, Node.Rect);
        // If there is no target, the player has to touch the highlight.
        if (!m_places.HasTarget)
            m_places = m_places with { Effect = m_places.Click, EffectSize = m_places.ClickSize };
        m_textTutorial.Text = step.Text;
        m_rtrTextFrame.Position = m_places.Text;
        (m_rtrArrow.Position, m_rtrArrow.Turn) = (m_places.Arrow, -step.ArrowAngle);
        (m_rtrimageTarget.Position, m_rtrimageTarget.Size) = (m_places.Effect, m_places.EffectSize);
        UI.SetImage(m_rtrimageTarget.Node, "GUI/Tutorial/" + step.EffectName);
        UI.PlayTutorialSound(m_enTutorialType, (int)m_enTutorialType, step.Step);
    }

    protected override void Update()
    {
        if (Input.WasReleased && m_places.IsClick(Node.Rect.FromScreen(Input.Position)))
            CloseTutorial();
    }

    public void OnClickNextTutorial() => CloseTutorial();

    public void CloseTutorial()
    {
        CsGameEventUIToUI.Instance.OnEventTutorialEnd();
        Node.Destroy();
    }

    /// <summary>The next lesson waits until this one ends.</summary>
    void OnEventHeroDead(string? strHeroName)
    {
        // Destroyed before the end is announced, so listeners no longer find this hint.
        // CloseTutorial announces first, while the node still exists.
        Node.DestroyNow();
        CsGameEventUIToUI.Instance.OnEventTutorialEnd();
    }
}
