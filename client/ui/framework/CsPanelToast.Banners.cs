/*
 * Shows three banners, each made from its own template and removed again by a delayed destroy.
 * Area names and level-ups go from their event to the banner, while a battle power change first
 * waits a moment so that changes close together share one. The first of these changes stores the
 * old power, and the counting routine compares it with the hero's power at the time it starts. A
 * newer area or battle power banner destroys the one before it.
 */
namespace Mrvn;

// Banners for a new area, a new level and a change in battle power.
public partial class CsPanelToast
{
    const string c_strBattleToast = "BattleChangeToast";
    const float c_flLevelUp = 2.5f, c_flFade = 1, c_flEndEffect = 1, c_flSameMoment = .1f;
    const int c_nCountFrames = 30;

    Routine? m_iEnumerator;
    Node? m_trAreaToast;

    /// <summary>The battle power before all changes that the next banner will show.</summary>
    long? m_lOldBattlePower;

    void OnEventToastChangeArea(EnToastType enToastType, string strName1, string strName2, bool bMyNation)
    {
        if (enToastType is EnToastType.ChangeAreaDungeon or EnToastType.ChangeAreaContinent)
            With("GUI/Toast/AreaEnterToast", template =>
                InitializeAreaToast(template, strName1, strName2, bMyNation || enToastType == EnToastType.ChangeAreaDungeon)
            );
    }

    void InitializeAreaToast(Template template, string strName1, string strName2, bool bMyNation)
    {
        if (m_trAreaToast != null)
            m_trAreaToast.DestroyNow(); // two names in one place can't be read
        var parent = UI.DungeonInNow == EnDungeon.StoryDungeon ? Node : Scenes.GetNode("Canvas/Popup");
        var toast = m_trAreaToast = Create(template, parent, "AreaToast");
        SetText(toast, "TextName1", strName1);
        SetText(toast, "TextName2", strName2);
        if (!bMyNation)
            toast.Get<Label>("TextName1").Color = toast.Get<Label>("TextName2").Color = UI.ColorRed;
        Run(CloseAreaToast(toast));
    }

    static IEnumerator<Wait> CloseAreaToast(Node toast)
    {
        // The fade is part of the display time: with a duration of 3 seconds, it waits 2 and fades
        // for 1.
        yield return Wait.Seconds(Config.LocationAreaToastDisplayDuration - c_flFade);
        // A newer area name may have destroyed this toast during the wait.
        if (toast == null)
            yield break;
        toast.Find<Animator>()?.Set("Fade", true);
        toast.Destroy(after: c_flFade);
    }

    void OnEventMyHeroLevelUp()
    {
        Hub.OnEventCloseAllPopup();
        With("GUI/Toast/LevelUpToast", template =>
        {
            UI.PlayUISound(EnUISoundType.CharacterLevelUp);
            Create(template, Node, "LevelUpToast").Destroy(after: c_flLevelUp);
        });
    }

    /// <summary>One thing may change the battle power several times in the same moment.</summary>
    void OpenChangeBattleToast(long lOldBattlePower)
    {
        // Only the first change stores its old value; later ones return here until the banner has
        // been made. Going from 1000 to 1200 to 1150 in that time gives one banner from 1000 to
        // 1150.
        if (m_lOldBattlePower != null)
            return;
        m_lOldBattlePower = lOldBattlePower;
        Run(OpenChangeBattleToast());
    }

    IEnumerator<Wait> OpenChangeBattleToast()
    {
        yield return Wait.Seconds(c_flSameMoment);
        yield return Wait.For(Load("GUI/Toast/" + c_strBattleToast, InitializeChangeBattleToast));
        // Cleared only after the load, because the callback reads the value. From here on, a
        // change opens a new banner.
        m_lOldBattlePower = null;
    }

    // A new change replaces the banner that is still counting.
    void InitializeChangeBattleToast(Template template)
    {
        // The old routine has to stop before its banner goes, as it writes to that banner's labels
        // every frame.
        Stop(m_iEnumerator);
        Find<Node>(c_strBattleToast)?.DestroyNow();
        m_iEnumerator = Run(BattleToastCountingRoutine(Create(template, Node, c_strBattleToast), m_lOldBattlePower!.Value));
    }

    static IEnumerator<Wait> BattleToastCountingRoutine(Node toast, long lOld)
    {
        var lNew = CsGameData.Instance.MyHeroInfo!.BattlePower;
        var background = toast.Get<Node>("ImageBackground");
        ShowChange(background, lNew - lOld);
        var flElapsed = 0f;
        for (var n = 1; n <= c_nCountFrames; n += Time.Beat)
        {
            flElapsed += Time.Delta;
            // At n = 15, a rise from 1000 to 1150 shows 1075.
            ShowBattlePower(background, float.Lerp(lOld, lNew, (float)n / c_nCountFrames));
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(MathF.Abs(Config.BattlePowerToastDisplayDuration - flElapsed));
        background.Active = false;
        toast.Get<Node>("FX_level up messege").Active = true;
        toast.Destroy(after: c_flEndEffect);
    }

    static void ShowBattlePower(Node background, float flValue) =>
        SetText(
            background,
            "TextBattlePower",
            CsConfiguration.Instance.GetString("INPUT_CP_TOAST", flValue.ToString("#,##0"))
        );

    static void ShowChange(Node background, long lChange)
    {
        // Changes that cancel out, such as +50 and -50, set no arrow, amount or up or down sound,
        // but the counting sound still plays.
        if (lChange != 0)
        {
            UI.SetImage(background.Get("ImageArrow"), lChange > 0 ? "GUI/Common/ico_up" : "GUI/Common/ico_down");
            SetText(background, "TextChangeValue", Math.Abs(lChange).ToString("#,##0"));
            background.Get<Label>("TextChangeValue").Color = background.Get<Image>("ImageArrow").Color =
                lChange > 0 ? UI.ColorGreen : UI.ColorRed;
            UI.PlayUISound(lChange > 0 ? EnUISoundType.BattlePowerUp : EnUISoundType.BattlePowerDown);
        }
        UI.PlayUISound(EnUISoundType.PowerCounting);
    }
}
