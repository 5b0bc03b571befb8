/*
 * Shows the quality, the stars and the satiety of the selected mount, and feeds it. A click stores
 * the mount and what it has eaten so far, then starts the Feed routine. EndMeal compares this with
 * the new total and reports the difference in one toast. It is reached from Feed when the meal is
 * over, or from Leave when the player selects another mount or hides the page.
 */
namespace Mrvn;

/// <summary>Feeds the selected mount. A single click feeds it portion by portion until it levels up or the food runs out.</summary>
public class CsMountLevelUp : CsPopupSub
{
    Routine? m_meal;
    /// <summary>
    /// Also serves as the sign that a meal is going on: while it is set, further clicks are
    /// ignored. m_nEatenBefore is only valid during that time.
    /// </summary>
    CsHeroMount? m_csEater;
    int m_nEatenBefore;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;
    static Cost Portion => Cost.Of(Data.GetItem(Config.MountLevelUpItemId));
    static int Food => (int)Portion.Have;
    static CsHeroMount? HeroMount => UI.ChosenMount is { } mount ? MyHero.GetHeroMount(mount.MountId) : null;
    /// <summary>
    /// Takes the last master row as the highest level, so the list must be in ascending order and
    /// not empty.
    /// </summary>
    static bool IsGrown(CsHeroMount mount) => mount.Level >= Data.MountLevelMasterList[^1].Level;

    protected override void InitializeUI()
    {
        GetLabel("TextMaxLevel").Text = Text("A158_TXT_00003");
        Bind("ButtonLevelUp", "A19_BTN_00002", OnClickLevelUp);
    }

    [Hears("EventMountLevelUp", "EventMountItemUse", "EventBagChanged")]
    protected override void Draw()
    {
        if (!ShowWork(UI.ChosenMount != null))
            return;
        // A mount that isn't owned is drawn at level 1 with no satiety.
        DrawQuality(UI.ChosenMount!.GetMountLevel(HeroMount?.Level ?? 1), HeroMount?.Satiety ?? 0);
        DrawFood(HeroMount);
    }

    void DrawQuality(CsMountLevel? level, int nSatiety)
    {
        if (level?.MountLevelMaster is not { } master)
            return;
        GetLabel("TextQuality").Text = Text(
            "A19_TXT_01002",
            master.MountQualityMaster?.ColorCode,
            master.MountQualityMaster?.Name,
            master.QualityLevel
        );
        // The stars start over with each quality. If a quality lasts 5 levels, level 5 gives 4,
        // level 6 gives 0 and level 7 gives 1. Math.Max prevents a division by zero when the
        // setting is 0.
        var nLit = (master.Level - 1) % Math.Max(1, Config.MountQualityUpRequiredLevelUpCount);
        foreach (var star in Get<Node>("TextQuality/StarList").Children)
            star.Get("ImageOn").Active = star.Order <= nLit;
        var nNeed = master.NextLevelUpRequiredSatiety;
        // A level that needs no food shows a full bar instead of dividing by zero.
        Get<Slider>("TextQuality/QualityGuage").Value = nNeed > 0 ? (float)nSatiety / nNeed : 1;
        GetLabel("TextQuality/QualityGuage/TextSatiety").Text = Text("INPUT_SLASH", nSatiety, nNeed);
    }

    void DrawFood(CsHeroMount? mount)
    {
        var bGrown = mount != null && IsGrown(mount);
        Get<Node>("TextMaxLevel").Active = bGrown;
        Get<Node>("ButtonLevelUp").Active = !bGrown;
        // The food only looks ready if the mount is owned and there is some left. The count has
        // three colors, because having no food is marked in red even if the mount isn't owned.
        var (icon, count, bReady) = (
            Get<Image>("ButtonLevelUp/ImageMaterial"),
            GetLabel("ButtonLevelUp/ImageMaterial/TextMaterial"),
            mount != null && Food > 0
        );
        UI.SetImage(icon.Node, Portion.Icon);
        icon.Color = bReady ? UI.ColorButtonOn : UI.ColorButtonOff;
        (count.Text, count.Color) = (Food.ToString("#,##0"), Food == 0 ? UI.ColorRed : bReady ? UI.ColorWhite : UI.ColorGray);
        UI.DisplayButtonInteractable(Get<Button>("ButtonLevelUp"), mount == null ? Text("A19_TXT_00009") : Cost.WhyNot(Portion));
    }

    void OnClickLevelUp()
    {
        if (m_csEater != null || HeroMount is not { } mount)
            return;
        (m_csEater, m_nEatenBefore) = (mount, EatenBy(mount));
        m_meal = Run(Feed(mount, mount.Level));
    }

    /// <summary>
    /// nLevel is the level before the meal. The condition below fails once the mount has risen
    /// above it, so the next level takes another click.
    /// </summary>
    IEnumerator<Wait> Feed(CsHeroMount mount, int nLevel)
    {
        yield return Wait.For(
            Portions.Give(
                Commands,
                () => Food,
                () => mount.Level == nLevel && !IsGrown(mount),
                () => Commands.SendMountLevelUp(mount.Mount.MountId)
            )
        );
        EndMeal();
    }

    /// <summary>Everything the mount has ever eaten. Needed because satiety starts from zero at each level.</summary>
    static int EatenBy(CsHeroMount mount) =>
        mount.Satiety + Data.MountLevelMasterList.Where(level => level.Level < mount.Level).Sum(level => level.NextLevelUpRequiredSatiety);

    void EndMeal()
    {
        if (m_csEater is not { } mount)
            return;
        // Cleared first, so a second call finds no meal and can't show the toast twice.
        m_csEater = null;
        // Say level 1 needs 100 and the mount starts at 80. After 50 more it is at level 2 with
        // 30. The totals are 80 and 130, so the toast says 50, while satiety alone would give -50.
        // Nothing eaten means no toast.
        if (EatenBy(mount) - m_nEatenBefore is > 0 and var nEaten)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A19_TXT_02001", nEaten));
    }

    void OnEventMountSelected(int nMountId) => Leave();

    protected override void Hidden()
    {
        base.Hidden();
        Leave();
    }

    void Leave()
    {
        // Stopping the routine keeps it from reaching its own EndMeal, so the meal is closed here.
        // What was eaten until then is still reported.
        Stop(m_meal);
        EndMeal();
    }
}
