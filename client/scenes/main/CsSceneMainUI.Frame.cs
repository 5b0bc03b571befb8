/*
 * Drives the main screen every frame: it services the connection, works out whether the screen is
 * visible, starts the once-per-second work and watches two idle deadlines. When they pass, sleep
 * mode lowers the frame rate, and safe mode is reported to the server if auto battle is on. Any
 * touch moves both deadlines forward and ends both modes.
 */
using Mrvn.Net;

namespace Mrvn;

// The frame update, and what happens when the player is inactive.
public partial class CsSceneMainUI
{
    const int c_nSleepFrameRate = 15;

    float m_flTime;
    float m_flDeltaTime;
    bool m_bSleepMode;
    /// <summary>
    /// Both timers hold the moment on the Time.Real clock when the mode begins, not the time left.
    /// </summary>
    float m_flSleepModeTimer;
    float m_flSafeModeTimer;
    bool m_bAutoHuntSafeMode;

    public override void OnUpdate(float flTime)
    {
        CheckVisibility(); // a key may have ended a conversation since the last frame, and the server's answer is already here
        CsMrvnSession.Instance.Service();
        // Handling the server's messages may have changed the canvas or the loading image, so the
        // result is worked out again.
        CheckVisibility();
        CsGameConfig.Instance.ScaleFactor = m_canvas == null ? 1 : m_canvas.Scale;
        // Moves a tenth of the way to the new value, so one slow frame hardly shows: from 0.020, a
        // frame of 0.030 gives 0.021.
        m_flDeltaTime += (flTime - m_flDeltaTime) * 0.1f;
        // The time is set to now rather than advanced by 1, so a pause of five seconds causes one
        // run, not five.
        if (Time.Now > m_flTime + 1)
        {
            m_flTime = Time.Now;
            if (CsGameData.Instance.MyHeroInfo != null)
                OncePerSecond();
        }
        if (!m_bSleepMode && m_flSleepModeTimer <= Time.Real)
            SetSleepMode(true);
        if (!m_bAutoHuntSafeMode && CsIngameData.Instance.AutoBattleMode != EnBattleMode.None && m_flSafeModeTimer <= Time.Real)
            SetAutoHuntSafeMode(true);
        if (Input.IsInUse)
            OnTouch();
    }

    void CheckVisibility() => IsMainUIVisible = m_canvas != null && m_canvas.TakesInput && !m_trLoadingImage.Active;

    void OnTouch()
    {
        m_flSafeModeTimer = Time.Real + c_flTouchless;
        if (m_bAutoHuntSafeMode)
            SetAutoHuntSafeMode(false);
        OnEventSleepModeReset();
    }

    void SetAutoHuntSafeMode(bool bOn)
    {
        m_bAutoHuntSafeMode = bOn;
        if (bOn)
            CsCommandEventManager.Instance.SendAutoHuntStart();
        else
            CsCommandEventManager.Instance.SendAutoHuntEnd();
    }

    void OnEventSleepModeReset()
    {
        m_flSleepModeTimer = Time.Real + SleepModeWaitingTime;
        if (m_bSleepMode)
            SetSleepMode(false);
    }

    void SetSleepMode(bool bOn)
    {
        // Must be set before SleepMode, which reads it to choose the frame rate.
        m_bSleepMode = bOn;
        SleepMode();
        ToIngame.OnEventSleepMode(bOn);
    }

    void SleepMode()
    {
        Log.Info(m_bSleepMode ? "省电模式开始" : "省电模式结束");
        Quality.FrameRate = m_bSleepMode ? c_nSleepFrameRate : ChosenFrameRate;
    }
}
