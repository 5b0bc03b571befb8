/*
 * Shows how far the selected mount is awakened and spends awakening items on it. A click starts
 * the Awaken routine, and m_bLevelupIng turns further clicks away until the routine ends or Leave
 * stops it. Selecting another mount or hiding the page calls Leave. Draw repeats on the events it
 * hears, while Update watches that the necessary game data exists and closes the popups if it
 * doesn't.
 */
namespace Mrvn;

/// <summary>Awakens the selected mount: the higher its awakening level, the more it helps while another mount is being ridden.</summary>
public class CsMountAwakeningLevelUp : CsPopupSub
{
    Routine? m_awakening;
    bool m_bLevelupIng;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;
    static Cost Portion => Cost.Of(Data.GetItem(Config.MountAwakeningItemId));
    static int Material => (int)Portion.Have;
    static CsHeroMount? HeroMount => UI.ChosenMount is { } mount ? MyHero.GetHeroMount(mount.MountId) : null;
    /// <summary>
    /// The last row counts as the highest level, so the master list must be in ascending order. An
    /// empty list would throw here.
    /// </summary>
    static bool IsAwake(CsHeroMount mount) => mount.AwakeningLevel >= Data.MountAwakeningLevelMasterList[^1].AwakeningLevel;

    protected override void InitializeUI()
    {
        GetLabel("TextMaxLevel").Text = Text("A158_TXT_00003");
        Bind("ButtonAwakening", "A158_TXT_00006", OnClickAwakening);
    }

    /// <summary>
    /// A single master row isn't enough: its level would be the first and the last at once, and
    /// IsAwake would be true from the start.
    /// </summary>
    static bool IsPossible => Portion.Item != null && Data.MountAwakeningLevelMasterList.Count > 1
        && UI.ChosenMount?.GetMountAwakeningLevel(1) != null;

    // Close if the game data says nothing about awakening.
    protected override void Update()
    {
        base.Update();
        // IsPossible is also false when no mount is chosen, so that closes the popups as well.
        if (IsPossible)
            return;
        Log.Warning($"[Mount] 坐骑觉醒配置缺失（r_MountAwakeningLevel / mountAwakeningItemId），关闭面板 mountId={UI.ChosenMount?.MountId}");
        Hub.OnEventCloseAllPopup();
    }

    [Hears("EventMountAwakeningLevelUp", "EventMountItemUse", "EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        if (!ShowWork(IsPossible))
            return;
        var mount = HeroMount;
        // A mount the hero doesn't own is drawn at the level of the first master row, and never as
        // fully awakened.
        var (nLevel, bAwake) = (
            mount?.AwakeningLevel ?? Data.MountAwakeningLevelMasterList[0].AwakeningLevel,
            mount != null && IsAwake(mount)
        );
        GetLabel("AwakeningFrame/AwakeningLevel/TextCurrentLevel").Text = Text(bAwake ? "A158_TXT_00005" : "A158_TXT_00004", nLevel);
        GetLabel("AwakeningFrame/AwakeningLevel/TextNextLevel").Text = (nLevel + 1).ToString("#,##0");
        Get<Node>("AwakeningFrame/AwakeningLevel/TextNextLevel").Active = Get<Node>("AwakeningFrame/AwakeningLevel/Image").Active = !bAwake;

        // ChosenMount can't be null here, because IsPossible was checked at the top. A level
        // without a row needs 0 experience.
        var nNeed = UI.ChosenMount!.GetMountAwakeningLevel(nLevel)?.NextLevelUpRequiredAwakeningExp ?? 0;
        // At the highest level the bar reads need/need, whatever experience is stored. Below it,
        // 30 of 120 fills a quarter. A need of 0 gives a full bar instead of a division by zero.
        var nExp = bAwake ? nNeed : mount?.AwakeningExp ?? 0;
        Get<Slider>("AwakeningFrame/SliderAwakening").Value = nNeed > 0 ? (float)nExp / nNeed : 1;
        GetLabel("AwakeningFrame/SliderAwakening/Text").Text = Text("INPUT_SLASH", nExp, nNeed);

        Get<Node>("TextMaxLevel").Active = bAwake;
        Get<Node>("ButtonAwakening").Active = !bAwake;
        UI.SetImage(Get<Node>("ButtonAwakening/ImageItemIcon"), Portion.Icon);
        var count = GetLabel("ButtonAwakening/ImageItemIcon/TextValue");
        (count.Text, count.Color) = (Material.ToString("#,##0"), Material > 0 ? UI.ColorWhite : UI.ColorRed);
        // The first obstacle decides the reason shown: the mount isn't owned, the hero's level is
        // too low, or the item is lacking.
        UI.DisplayButtonInteractable(
            Get<Button>("ButtonAwakening"),
            mount == null ? Text("A19_TXT_00009")
                : MyHero.Level < Config.MountAwakeningRequiredHeroLevel ? Text("A02_TXT_01002", Config.MountAwakeningRequiredHeroLevel)
                : Cost.WhyNot(Portion)
        );
    }

    void OnClickAwakening()
    {
        if (m_bLevelupIng || HeroMount is not { } mount)
            return;
        m_bLevelupIng = true;
        m_awakening = Run(Awaken(mount, mount.AwakeningLevel));
    }

    /// <summary>
    /// nLevel is the level at the time of the click. If it was 3, the condition below turns false
    /// as soon as the mount reaches 4, so a click is meant for one level at most.
    /// </summary>
    IEnumerator<Wait> Awaken(CsHeroMount mount, int nLevel)
    {
        yield return Wait.For(
            Portions.Give(
                Commands,
                () => Material,
                () => mount.AwakeningLevel == nLevel && !IsAwake(mount),
                () => Commands.SendMountAwakeningLevelUp(mount.Mount.MountId)
            )
        );
        m_bLevelupIng = false;
    }

    void OnEventMountSelected(int nMountId) => Leave();

    protected override void Hidden()
    {
        base.Hidden();
        Leave();
    }

    void Leave()
    {
        // A stopped routine doesn't reach its own last line, so the flag must be cleared here too.
        // Otherwise the button would ignore later clicks.
        Stop(m_awakening);
        m_bLevelupIng = false;
    }
}
