/*
 * Counts hits in story dungeons and shows the total on a badge that disappears after a pause. Each
 * hit raises the count and restarts the one routine held in m_iEnumeratorFadeOut, which therefore
 * gets to its end only when no further hit arrives in time. That routine then resets the count and
 * starts the fade to invisible.
 */
namespace Mrvn;

// The badge that counts consecutive hits.
public partial class CsPanelDamageText
{
    const float c_flComboFade = 0.3f;

    Node m_trImageCombo;
    Label m_textComboCount;
    Routine? m_iEnumeratorFadeOut;
    int m_nComboCount;

    void InitializeCombo()
    {
        m_trImageCombo = Get<Node>("ImageCombo");
        m_textComboCount = m_trImageCombo.Get<Label>("TextCount");
        var text = m_trImageCombo.Get<Label>("TextCombo");
        text.Text = Text("A13_TXT_00007");
        UI.SetDungeonDamageFont(text);
        UI.SetDungeonDamageFont(m_textComboCount);
    }

    void OnEventHitCombo()
    {
        if (UI.DungeonInNow != EnDungeon.StoryDungeon)
            return;
        m_textComboCount.Text = (++m_nComboCount).ToString();
        StartFadeOut(c_flComboFade);
        m_trImageCombo.Get<Motion>().Play();
    }

    /// <summary>
    /// Stopping the running routine is what extends a combo: with a ComboDuration of 3 seconds and
    /// a visible badge, hits at 0 and 2 seconds keep the count until 5.
    /// </summary>
    void StartFadeOut(float flDuration)
    {
        m_iEnumeratorFadeOut?.Stop();
        m_iEnumeratorFadeOut = Run(FadeOutRoutine(flDuration));
    }

    /// <summary>Fades the badge in and keeps it until there have been no hits for a while.</summary>
    IEnumerator<Wait> FadeOutRoutine(float flDuration)
    {
        var badge = m_trImageCombo.Rect;
        // A badge that is already fully visible skips the fade, so quick hits don't make it
        // flicker.
        if (badge.Alpha < 1)
            for (var fl = 0f; fl <= flDuration; fl += Time.Delta)
            {
                badge.Alpha = fl / flDuration;
                yield return Wait.Frame;
            }
        // The loop can stop short of full alpha: in steps of 0.04 its last value is 0.28 / 0.3,
        // about 0.93. FadeInRoutine waits for exactly 1.
        badge.Alpha = 1;
        yield return Wait.Seconds(Dungeons.StoryDungeon?.ComboDuration ?? 0);
        m_nComboCount = 0;
        Run(FadeInRoutine(flDuration));
    }

    /// <summary>
    /// Despite its name this lowers the alpha, from 1 to 0, while FadeOutRoutine raises it.
    /// </summary>
    IEnumerator<Wait> FadeInRoutine(float flDuration)
    {
        var badge = m_trImageCombo.Rect;
        yield return Wait.Until(() => badge.Alpha == 1);
        for (var fl = 0f; fl <= flDuration; fl += Time.Delta)
        {
            badge.Alpha = 1 - fl / flDuration;
            yield return Wait.Frame;
        }
        badge.Alpha = 0;
    }
}
