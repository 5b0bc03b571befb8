namespace Mrvn;

/// <summary>
/// Fades the screen to black before the hero changes places and back in afterwards, then shows the name of the new place. Also covers the
/// screen in power-saving mode. "Out" means towards black.
/// </summary>
public partial class CsPanelFade : HudPanel
{
    const float c_flFade = 0.6f, c_flBossFade = 0.5f, c_flBlack = 0.5f;

    Node m_trFadeImage;
    Node m_trSleepImage;
    CanvasGroup m_CanvasGroup;
    Routine? m_iEnumeratorFadeIn;
    Routine? m_iEnumeratorFadeOut;

    /// <summary>The player can't see the place: the screen is black, fading, or shows the loading screen.</summary>
    public static bool IsDark =>
        CsUIManager.Instance.Get<CsPanelFade>() is var panel && panel != null && panel.m_trFadeImage.Active
        || CsUIManager.Instance.Get<CsPanelLoading>() is var loading && loading != null && loading.Node.Active;

    protected override object[] Sources => [CsMainQuestDungeonManager.Instance, Dungeons, Hub, ToUI, ToIngame];

    protected override void InitializeUI()
    {
        (m_trFadeImage, m_trSleepImage) = (Get<Node>("Image"), Get<Node>("ImageSleep"));
        m_CanvasGroup = m_trFadeImage.Get<CanvasGroup>();
        m_CanvasGroup.TakesInput = false; // players can already act while the screen fades in
        GetLabel(m_trSleepImage, "Text").Text = Text("A04_TXT_00006");
        m_trFadeImage.Active = false;
    }

    void StopFades()
    {
        m_iEnumeratorFadeIn?.Stop();
        m_iEnumeratorFadeOut?.Stop();
        (m_iEnumeratorFadeIn, m_iEnumeratorFadeOut) = (null, null);
        m_trFadeImage.Active = true;
    }

    public void StartFadeIn(float flDuration, Action? engineAction = null)
    {
        StopFades();
        m_CanvasGroup.Alpha = 1;
        m_iEnumeratorFadeIn = Run(FadeInRoutine(flDuration, engineAction));
    }

    public void StartFadeOut(float flDuration, Action? engineAction = null)
    {
        StopFades();
        m_iEnumeratorFadeOut = Run(FadeOutRoutine(flDuration, engineAction));
    }

    IEnumerator<Wait> FadeOutRoutine(float flDuration, Action? engineAction)
    {
        for (var fl = 0f; fl <= flDuration; fl += Time.Delta)
        {
            m_CanvasGroup.Alpha = fl / flDuration;
            yield return Wait.Frame;
        }
        m_CanvasGroup.Alpha = 1;
        engineAction?.Invoke();
    }

    IEnumerator<Wait> FadeInRoutine(float flDuration, Action? engineAction)
    {
        yield return Wait.Until(() => m_CanvasGroup.Alpha == 1);
        yield return Wait.Seconds(c_flBlack);
        for (var fl = 0f; fl <= flDuration; fl += Time.Delta)
        {
            m_CanvasGroup.Alpha = 1 - fl / flDuration;
            yield return Wait.Frame;
        }
        m_trFadeImage.Active = false;
        Hub.OnEventHeroSkillReset();
        engineAction?.Invoke();
    }

    // Events that fade out and in

    // After some dungeons, a film shows the way home.
    void OnEventDungeonLeft(int nContinentId, bool bChangeScene)
    {
        if (!bChangeScene && !CsIngameData.Instance.Directing)
            StartFadeOut(c_flFade);
    }

    /// <summary>The hero leaves once the screen is black.</summary>
    void OnEventContinentExit(Action engineAction) => StartFadeOut(c_flFade, engineAction);

    void OnEventLoadingSliderComplete() => StartFadeIn(c_flFade, AreaToast);

    void OnEventSceneLoadComplete(bool bChangeScene)
    {
        if (!bChangeScene)
            StartFadeIn(c_flFade, AreaToast);
        // If the hero is dead on arrival, the player first chooses how to revive.
        if (UI.DungeonInNow == EnDungeon.None && !CsIngameData.Instance.MyHeroDead)
            Hub.OnEventVisibleMainUI(true);
    }

    void OnEventFade(bool bFadeStart, bool bFast)
    {
        if (bFast)
            (m_CanvasGroup.Alpha, m_trFadeImage.Active) = (bFadeStart ? 1 : 0, bFadeStart);
        else if (bFadeStart)
            StartFadeOut(c_flFade);
        else
        {
            Log.Info("调亮");
            StartFadeIn(c_flFade);
        }
    }

    void OnEventBossAppear(string strName, bool bAppear)
    {
        if (bAppear)
            StartFadeIn(c_flBossFade);
    }

    void OnEventSleepMode(bool bIson) => m_trSleepImage.Active = bIson;
    void OnEventSleepModeReset() => m_trSleepImage.Active = false;
}
