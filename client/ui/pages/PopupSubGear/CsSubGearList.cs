/*
 * Fills one row per equipped accessory and answers finished work on the neighbouring pages with a
 * toast, a sound or a new selection. Draw hands the rows to DrawGear, which consults Tab to decide
 * on the quality hint, the strip of sockets and the notice. The selection is shared through
 * UI.SubGearId: Choose writes it and raises EventSubGearSelected, on which both this list and the
 * socket pages draw themselves again.
 */
namespace Mrvn;

/// <summary>The equipped accessories, beside the pages that work on one of them. What else a row shows depends on the tab.</summary>
public class CsSubGearList : CsPopupSub
{
    Template m_goToggleSubGear;

    protected override void InitializeUI() => GetLabel("ImageBackground/TextNoGear").Text = Text("A09_TXT_00003");

    // The next time, an accessory that can be upgraded is selected.
    protected override void OnFinalize()
    {
        base.OnFinalize();
        UI.SubGearId = 0;
    }

    [Hears("EventSubGearSelected", "EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        Rows.Fill(
            Get<Node>("ImageBackground/Scroll View/Viewport/Content"),
            m_goToggleSubGear,
            MyHero.EquippedSubGears,
            DrawGear,
            UI.ChosenSubGear,
            Choose
        );
        Get<Node>("ImageBackground/TextNoGear").Active = !MyHero.EquippedSubGears.Any();
    }

    void DrawGear(Node row, CsHeroSubGear gear)
    {
        UI.DisplayItemSlot(row.Get("ItemSlot"), gear);
        GetLabel(row, "SubGearInfo/TextType").Text = gear.SubGear.Name;
        GetLabel(row, "SubGearInfo/TextName").Text = gear.Name;
        // The hint needs both the level-up tab and a quality upgrade as the next step. If only one
        // of two materials is covered, A09_TXT_00001 shows; an empty cost list counts as covered.
        GetLabel(row, "TextQualityUp").Text = Tab != EnSubMenu.SubGearLevelUp || gear.NextStep != EnNextStep.Quality ? ""
            : Text(SubGearStep.CostsOf(gear).All(cost => cost.IsCovered) ? "A09_TXT_00002" : "A09_TXT_00001");
        DrawStones(row.Get("SubGearInfo/SocketList"), EnSubMenu.SubGearSoulstone, SubGearSocket.ForSoulstones(gear));
        DrawStones(row.Get("SubGearInfo/RuneList"), EnSubMenu.SubGearRune, SubGearSocket.ForRunes(gear));
        row.Get("ImageNotice").Active = Tab switch
        {
            EnSubMenu.SubGearSoulstone => MyHero.CheckNoticeSubGearSoulstone(gear),
            EnSubMenu.SubGearRune => MyHero.CheckNoticeSubGearRune(gear),
            _ => MyHero.CanGrow(gear),
        };
    }

    /// <summary>The unlocked sockets and their contents.</summary>
    void DrawStones(Node list, EnSubMenu enSubMenu, List<SubGearSocket> listSocket)
    {
        // Both strips are handled for each row, but Tab can match only one of them, so the other
        // is hidden. An accessory whose sockets are all locked keeps an active strip without rows.
        list.Active = Tab == enSubMenu && listSocket.Count > 0;
        if (list.Active)
            Rows.Fill(list, listSocket.Where(socket => !socket.IsLocked), (place, socket) =>
            {
                UI.SetImage(place, "GUI/Common/" + socket.MiniFrame);
                ShowImage(place.Get("ImageIcon"), socket.Stone == null ? null : "GUI/Items/" + socket.Stone.Image);
            });
    }

    /// <summary>
    /// The assignment runs before the call, so listeners already find the new id in UI.SubGearId.
    /// </summary>
    static void Choose(CsHeroSubGear gear) => Hub.OnEventSubGearSelected(UI.SubGearId = gear.SubGear.SubGearId);

    // Results of the work on the neighbouring pages

    void OnEventSubGearLevelUp(int nSubGearId) => TellGrowth("A09_TXT_02001", nSubGearId);
    void OnEventSubGearLevelUpTotally(int nSubGearId) => TellGrowth("A09_TXT_02002", nSubGearId);
    void OnEventSubGearGradeUp(int nSubGearId) => TellGrowth("A09_TXT_02003", nSubGearId);
    void OnEventSubGearQualityUp(int nSubGearId) => TellGrowth("A09_TXT_02004", nSubGearId);

    /// <summary>
    /// If the accessory can't be upgraded any further, selects the next one that can, unless the player has selected another one since.
    /// </summary>
    static void TellGrowth(string strKey, int nSubGearId)
    {
        Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));
        // The answer may come late: if accessory 3 was upgraded but 5 is selected by now, the ids
        // differ and the selection stays. The search for the next one starts at the top of the
        // equipped list, so it may pick a row above the current one.
        if (
            UI.ChosenSubGear is not { } gear
            || gear.SubGear.SubGearId != nSubGearId
            || MyHero.CanGrow(gear)
            || MyHero.EquippedSubGears.FirstOrDefault(MyHero.CanGrow) is not { } next
        )
            return;
        Choose(next);
        UI.PlayUISound(EnUISoundType.ToggleGroup);
    }

    void OnEventSoulstoneSocketMount() => UI.PlayUISound(EnUISoundType.SubgearSoulstoneEquip);
    void OnEventSoulstoneSocketUnmount() => UI.PlayUISound(EnUISoundType.SubgearSoulstoneUnEquip);
    void OnEventRuneSocketMount() => UI.PlayUISound(EnUISoundType.SubgearRuneEquip);
    void OnEventRuneSocketUnmount() => UI.PlayUISound(EnUISoundType.SubgearRuneUnEquip);
    void OnEventMountedSoulstoneCompose() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A10_BTN_00001"));
}
