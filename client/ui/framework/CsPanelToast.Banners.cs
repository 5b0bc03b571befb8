namespace Mrvn;

// Banners for a new area, a new level and a change in battle power.
public partial class CsPanelToast
{
    const string c_strBattleToast = "BattleChangeToast";
    const float c_flLevelUp = 2.5f, c_flFade = 1, c_flEndEffect = 1, c_flUnread = .1f, c_flPlaceIsNew = 60, c_flPlaceComes = .5f;
    const int c_nCountFrames = 30;

    Routine? m_iEnumerator;
    Routine? m_iEnumeratorArea;
    Node? m_trAreaToast;
    Node? m_trPower;
    (float Since, long Before) m_power; // of that banner
    bool m_bLevelUpWaits;
    bool m_bAreaMissed;

    /// <summary>Until then, the name of a new place is about to appear.</summary>
    float m_flPlaceFirst;

    /// <summary>The name of a new place is shown, or waits for its turn.</summary>
    internal static bool IsNamingPlace =>
        CsUIManager.Instance.Get<CsPanelToast>() is var panel
        && panel != null
        && (Time.Now < panel.m_flPlaceFirst || panel.m_iEnumeratorArea is { IsDone: false });

    /// <summary>The battle power the player last saw, while a change waits for a conversation, deed or journey to end.</summary>
    long? m_lSeenBattlePower;

    void OnEventToastChangeArea(EnToastType enToastType, string strName1, string strName2, bool bMyNation)
    {
        if (enToastType == EnToastType.ChangeAreaDungeon)
            OpenAreaToast("Dungeon", strName1, strName2, true);
        else if (enToastType == EnToastType.ChangeAreaContinent)
            OpenAreaToast("Area", strName1, strName2, bMyNation);
    }

    // The hero has left the place that was announced before.
    void OpenAreaToast(string strKind, string strName1, string strName2, bool bMyNation)
    {
        m_flPlaceFirst = Time.Now + c_flPlaceComes;
        With($"GUI/Toast/{strKind}EnterToast", template =>
        {
            Stop(m_iEnumeratorArea);
            if (m_trAreaToast != null)
                m_trAreaToast.DestroyNow();
            m_iEnumeratorArea = Run(AreaToastRoutine(template, strName1, strName2, bMyNation));
        });
    }

    static (int, EnDungeon) HeroPlace => (CsGameData.Instance.MyHeroInfo!.LocationId, UI.DungeonInNow);

    // Often somebody speaks to the hero as soon as he arrives. Then he learns afterwards where he is, unless he has gone on or knows it.
    IEnumerator<Wait> AreaToastRoutine(Template template, string strName1, string strName2, bool bMyNation)
    {
        var (place, flKnown) = (HeroPlace, Time.Now + c_flPlaceIsNew);
        bool IsNew() => HeroPlace == place && Time.Now < flKnown;
        do
        {
            yield return Wait.Until(() => IsBannerPlaceFree && TextsEnd <= c_flPlacesTop && !IsCoveringName || !IsNew());
            if (IsNew())
                yield return Wait.For(ShowAreaToast(template, strName1, strName2, bMyNation));
        } while (m_bAreaMissed && IsNew());
    }

    // In the story dungeon the main screen's canvas is hidden, so this panel holds the banner.
    IEnumerator<Wait> ShowAreaToast(Template template, string strName1, string strName2, bool bMyNation)
    {
        var popup = Scenes.FindNode("Canvas/Popup");
        var toast = CreateBanner(template, popup == null || UI.DungeonInNow == EnDungeon.StoryDungeon ? Node : popup, "AreaToast");
        m_trAreaToast = toast;
        SetText(toast, "TextName1", strName1);
        SetText(toast, "TextName2", strName2);
        if (!bMyNation)
            toast.Get<Label>("TextName1").Color = toast.Get<Label>("TextName2").Color = UI.ColorRed;
        var time = toast.Get<ReadingTime>();
        yield return Wait.For(CloseAreaToast(toast));
        m_bAreaMissed = IsCoveringName && !time.IsRead;
    }

    /// <summary>The banner disappears at once when the player opens something.</summary>
    static IEnumerator<Wait> CloseAreaToast(Node toast)
    {
        var flFade = Time.Now + Config.LocationAreaToastDisplayDuration - c_flFade;
        yield return Wait.Until(() => toast == null || IsCoveringName || Time.Now >= flFade);
        if (toast != null && !IsCoveringName)
        {
            toast.Find<Animator>()?.Set("Fade", true);
            toast.Destroy(after: c_flFade);
            yield return Wait.Until(() => toast == null || IsCoveringName);
        }
        if (toast != null)
            toast.Destroy();
    }

    void OnEventMyHeroLevelUp()
    {
        Hub.OnEventCloseAllPopup();
        m_bLevelUpWaits = true;
        Run(OpenLevelUpToast());
    }

    // Waits until conversations and lessons are over and no page is open: a hero often levels up while the quest giver is still talking.
    IEnumerator<Wait> OpenLevelUpToast()
    {
        Template? template = null;
        yield return Wait.For(Load("GUI/Toast/LevelUpToast", loaded => template = loaded));
        yield return Wait.Until(() => !IsCovering && IsBannerPlaceFree);
        m_bLevelUpWaits = false;
        if (template == null)
            yield break;
        UI.PlayUISound(EnUISoundType.CharacterLevelUp);
        var toast = CreateBanner(template, Node, "LevelUpToast");
        toast.Destroy(after: c_flLevelUp);
        yield return Wait.Until(() => toast == null || IsCovering);
        if (toast != null)
            toast.Destroy();
    }

    static bool IsPowerHidden => IsTalking || CsPanelFade.IsDark || CsIngameData.Instance.Directing;

    void OpenChangeBattleToast(long lOldBattlePower)
    {
        if (m_lSeenBattlePower != null)
            return; // the waiting banner will include this change
        if (IsPowerHidden || CsOffers.IsDeed)
            Run(OpenChangeBattleToastLater(lOldBattlePower));
        else
            With("GUI/Toast/" + c_strBattleToast, template => InitializeChangeBattleToast(template, lOldBattlePower));
    }

    IEnumerator<Wait> OpenChangeBattleToastLater(long lOldBattlePower)
    {
        m_lSeenBattlePower = lOldBattlePower;
        yield return Wait.Until(() => !IsPowerHidden && !CsOffers.IsDeed);
        m_lSeenBattlePower = null;
        OpenChangeBattleToast(lOldBattlePower);
    }

    // A new change replaces the banner that is still counting, and includes its change if nobody can have read it yet.
    void InitializeChangeBattleToast(Template template, long lOldBattlePower)
    {
        if (m_trPower != null)
        {
            if (Time.Now - m_power.Since < c_flUnread)
                lOldBattlePower = m_power.Before;
            m_trPower.DestroyNow();
            Stop(m_iEnumerator);
        }
        m_power = (Time.Now, lOldBattlePower);
        var toast = m_trPower = Create(template, Node, c_strBattleToast);
        toast.Rect.Position = PlaceForPower;
        m_iEnumerator = Run(BattleToastCountingRoutine(toast, lOldBattlePower));
    }

    IEnumerator<Wait> BattleToastCountingRoutine(Node toast, long lOld)
    {
        var lNew = CsGameData.Instance.MyHeroInfo!.BattlePower;
        var background = toast.Get<Node>("ImageBackground");
        ShowChange(background, lNew - lOld);
        var flElapsed = 0f;
        for (var n = 1; n <= c_nCountFrames && !IsPowerHidden; n += Time.Beat)
        {
            flElapsed += Time.Delta;
            ShowBattlePower(background, float.Lerp(lOld, lNew, (float)n / c_nCountFrames));
            yield return Wait.Frame;
        }
        var flEnd = Time.Now + MathF.Abs(Config.BattlePowerToastDisplayDuration - flElapsed);
        yield return Wait.Until(() => IsPowerHidden || Time.Now >= flEnd);
        if (IsPowerHidden)
        {
            toast.DestroyNow();
            OpenChangeBattleToast(lOld); // when the conversation or journey is over
            yield break;
        }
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
