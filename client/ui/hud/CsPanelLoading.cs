/*
 * Shown resets the state and starts LoadingSliderRoutine, which moves the bar in small steps.
 * OnEventSceneLoadComplete only sets a flag that the routine reads at its next step. When the bar
 * is full, the routine calls Finish, which hides the screen, tells the others and may start the
 * tutorial.
 */
namespace Mrvn;

/// <summary>
/// The loading screen between two places. It doesn't know the actual progress: the bar creeps up to 90 until the new place has loaded, then
/// runs to the end. Others show it; it hides itself.
/// </summary>
public class CsPanelLoading : HudPanel
{
    const int c_nFull = 100, c_nWaiting = 90, c_nStep = 5, c_nPictures = 4;
    const float c_flStep = 0.05f;

    bool m_bLoadingComplete;
    /// <summary>
    /// Lets the tutorial start once per login: Finish clears it, and the next login sets it again.
    /// </summary>
    bool m_bTutorialStart = true;
    Label m_textLoadingPercent;
    Slider m_sliderLoading;
    Routine? m_IEnumeratorLoad;

    protected override object[] Sources => [ToUI, Hub];

    protected override void InitializeUI()
    {
        m_textLoadingPercent = GetLabel("TextPercent");
        m_sliderLoading = Get<Slider>("Slider");
        m_sliderLoading.Max = c_nFull;
        GetLabel("Text");
    }

    protected override void Shown()
    {
        Get<Label>("Text").Text = Text(UI.FirstLoading ? "A01_TXT_00052" : "A01_TXT_00053");
        UI.FirstLoading = false;
        UI.SetImage(Get<Node>("ImageLoading"), $"GUI/MainUI/img_loadingimg{Rand.Range(1, c_nPictures + 1):00}");
        // If the screen is shown again while it is still running, the old routine must stop, or
        // two would move the same bar.
        m_IEnumeratorLoad?.Stop();
        m_bLoadingComplete = false;
        m_IEnumeratorLoad = Run(LoadingSliderRoutine());
        Hub.OnEventSleepModeReset();
    }

    void OnEventSceneLoadComplete() => m_bLoadingComplete = true;
    void OnEventHeroLogin() => m_bTutorialStart = true;

    IEnumerator<Wait> LoadingSliderRoutine()
    {
        m_sliderLoading.Value = 0;
        while (m_sliderLoading.Value < c_nFull)
        {
            // Waiting adds 1 per step, so 90 is reached after about 4.5 seconds and held. Once
            // loaded, each step adds 5: from 90 it takes two steps to reach 100.
            m_sliderLoading.Value = m_bLoadingComplete ? m_sliderLoading.Value + c_nStep : Math.Min(m_sliderLoading.Value + 1, c_nWaiting);
            m_textLoadingPercent.Text = Text("A01_TXT_01003", m_sliderLoading.Value);
            yield return Wait.Seconds(c_flStep);
        }
        yield return Wait.Seconds(1);
        Finish();
    }

    void Finish()
    {
        // Releases the picture before unused assets are reclaimed below; while it is referenced,
        // it would count as used.
        Get<Image>("ImageLoading").Sprite = null;
        Node.Active = false;
        Hub.OnEventLoadingSliderComplete();
        ToIngame.OnEventLoadingUIComplete();
        if (m_bTutorialStart && MyHero.IsCreateEnter)
        {
            m_bTutorialStart = false;
            ToUI.OnEventStartTutorial();
        }
        CsRes.ReclaimUnusedAssets("loaded");
        m_bLoadingComplete = false;
        CsHelpshiftManager.Instance.DisplayHelpshift(EnHelpshiftType.FirstAccessNotice);
    }
}
