/*
 * Lets the player choose a piece of mount gear and one of its bonuses, and sends the order to
 * reroll that bonus. The gear is remembered in UI.MountGearId, outside this page, and the bonus in
 * m_nAttrSelected. Draw builds the list, settles which piece is chosen and passes it to DrawGear,
 * which corrects both values if they no longer fit. OnClickRefine relies on this, as it sends the
 * two values as they stand. Equipping or removing gear clears both.
 */
namespace Mrvn;

/// <summary>Rerolls one bonus of the selected mount gear. The new bonus replaces the old one immediately.</summary>
public class CsMountGearRefine : CsPopupSub
{
    Template m_goToggleMountGear;
    Toggle m_toggleAll;
    Node m_trRefinePanel;
    /// <summary>
    /// The Index of the chosen bonus, not its position in the list. DrawGear replaces it if the
    /// gear on display has no such bonus.
    /// </summary>
    int m_nAttrSelected;

    static Cost Material => Cost.Of(Data.GetItem(Config.MountGearRefinementItemId)!);
    /// <summary>
    /// Rerolls left today. A maximum of 10 with 7 used leaves 3. The maximum comes from the VIP
    /// level, and Draw hears the change of date because the count is a daily one.
    /// </summary>
    static int Left => MyHero.VipLevel.MountGearRefinementMaxCount - MyHero.MountGearRefinementDailyCount;

    protected override void InitializeUI()
    {
        m_trRefinePanel = Get<Node>("RefinePanel");
        m_toggleAll = Get<Toggle>("MountGearListPanel/ToggleMountGearAll");
        m_toggleAll.Changed.Set(_ => Redraw(), _ => UI.PlayUISound(EnUISoundType.Toggle));
        GetLabel(m_toggleAll.Node, "TextAll").Text = Text("A20_TXT_00001");
        GetLabel("MountGearListPanel/TextNoGearMount").Text = Text("A19_TXT_00008");
        GetLabel(m_trRefinePanel, "TextGearBattlePoint").Text = Text("A20_TXT_00002");
        GetLabel(m_trRefinePanel, "TextSelect").Text = Text("A20_TXT_00003");
        Bind("RefinePanel/ButtonRefine", "A20_BTN_00001", OnClickRefine);
        Bind(m_trRefinePanel.Get<Button>("ItemGrid/ItemSlotMaterial"), () => CsPopupItemInfo.Show(this, Material.Item!));
    }

    // The next time, equipped gear is selected.
    protected override void OnFinalize()
    {
        base.OnFinalize();
        UI.MountGearId = default;
    }

    /// <summary>Equipped gear, followed by the gear in the bag: all of it, or only the selected piece.</summary>
    List<CsHeroMountGear> GetGears()
    {
        var listWorn = MyHero.HeroMountGearList.Where(IsWorn).OrderBy(gear => gear.MountGear.MountGearType.Type);
        // Gear in the bag is listed only if it has an inventory slot. Grade outranks quality:
        // grade 3 with quality 1 stands above grade 2 with quality 5, and the type only settles
        // ties.
        var listInBag = MyHero
            .HeroMountGearList.Where(gear =>
                !IsWorn(gear) && (m_toggleAll.On || gear.Id == UI.MountGearId) && MyHero.GetInventorySlotByHeroMountGearId(gear.Id) != null
            )
            .OrderByDescending(gear => gear.MountGear.MountGearGrade.Grade)
            .ThenByDescending(gear => gear.MountGear.MountGearQuality.Quality)
            .ThenBy(gear => gear.MountGear.MountGearType.Type);
        return [.. listWorn, .. listInBag];
    }

    static bool IsWorn(CsHeroMountGear gear) => MyHero.EquippedMountGearList.Contains(gear.Id);

    [Hears("EventMountGearRefine", "EventBagChanged", "EventDateChanged")]
    protected override void Draw()
    {
        var listGear = GetGears();
        // If the remembered piece isn't listed, the first one is taken, which is equipped gear
        // whenever the hero wears any.
        var chosen = listGear.Find(gear => gear.Id == UI.MountGearId) ?? listGear.FirstOrDefault();
        Rows.Fill(
            Get<Node>("MountGearListPanel/ImageBackground/Scroll View/Viewport/Content"),
            m_goToggleMountGear,
            listGear,
            DrawEntry,
            chosen,
            Choose
        );
        Get<Node>("MountGearListPanel/TextNoGearMount").Active = chosen == null;
        m_trRefinePanel.Active = chosen != null;
        if (chosen != null)
            DrawGear(chosen);
    }

    static void DrawEntry(Node entry, CsHeroMountGear gear)
    {
        UI.DisplayItemSlot(entry.Get("ItemSlot"), gear);
        GetLabel(entry, "TextName").Text = gear.MountGear.Name;
        GetLabel(entry, "TextEquip").Text = Text("A20_TXT_00004");
        entry.Get("TextEquip").Active = IsWorn(gear);
    }

    void Choose(CsHeroMountGear gear)
    {
        // GetGears keeps the piece with this id even when the toggle for all gear is off, so gear
        // chosen from the bag doesn't vanish from the list.
        UI.MountGearId = gear.Id;
        Redraw();
    }

    void DrawGear(CsHeroMountGear gear)
    {
        // Draw may have fallen back to the first piece. Storing its id makes sure that a click
        // rerolls the gear on display.
        UI.MountGearId = gear.Id;
        var slot = m_trRefinePanel.Get("ItemGrid/ItemSlotMountGear");
        UI.DisplayItemSlot(slot, gear);
        GetLabel(slot, "TextName").Text = gear.MountGear.Name;
        GetLabel(m_trRefinePanel, "TextGearBattlePointValue").Text = gear.BattlePower.ToString("#,##0");
        List<CsHeroMountGearOptionAttr> listAttr = [.. gear.HeroMountGearOptionAttrList.OrderBy(attr => attr.Index)];
        // After a reroll the same index stays selected, so the player can go on with one bonus. If
        // the gear has the indices 1, 2 and 4 and 3 was selected, 1 takes its place. Without
        // bonuses it becomes 0.
        if (!listAttr.Exists(attr => attr.Index == m_nAttrSelected))
            m_nAttrSelected = listAttr.FirstOrDefault()?.Index ?? 0;
        Rows.Fill(m_trRefinePanel.Get("MountGearAttrList"), listAttr, DrawAttr);
        Material.Draw(m_trRefinePanel.Get("ItemGrid/ItemSlotMaterial"));
        GetLabel(m_trRefinePanel, "TextDayCount").Text = Text("A20_TXT_01001", Left, MyHero.VipLevel.MountGearRefinementMaxCount);
        var button = m_trRefinePanel.Get<Button>("ButtonRefine");
        button.Meaning = Left; // a quick player must not pass over a good bonus
        // The material is only looked at when there is a bonus to reroll and a turn left today.
        UI.DisplayButtonInteractable(button, listAttr.Count > 0 && Left > 0 ? Cost.WhyNot(Material) : "");
    }

    void DrawAttr(Node row, CsHeroMountGearOptionAttr attr)
    {
        GetLabel(row, "TextAttrName").Text = $"<color={attr.MountGearOptionAttrGrade.ColorCode}>{attr.Attr.Name}</color>";
        GetLabel(row, "TextAttrValue").Text = attr.AttrValueInfo.Value.ToString("#,##0");
        var toggle = row.Get<Toggle>();
        toggle.SetSilently(attr.Index == m_nAttrSelected);
        toggle.Changed.Set(bOn =>
        {
            // The toggle that goes off reports a change too. Without this check it could write its
            // own index over the new choice.
            if (!bOn)
                return;
            m_nAttrSelected = attr.Index;
            UI.PlayUISound(EnUISoundType.ToggleGroup);
        });
    }

    void OnClickRefine()
    {
        // The button shows the state of the last redraw, so material and turns are checked again
        // at the click.
        if (Material.IsCovered && Left > 0)
            CsCommandEventManager.Instance.SendMountGearRefine(UI.MountGearId, m_nAttrSelected);
    }

    void OnEventMountGearRefine(Guid guidHeroMountGearId) => Hub.OnEventToastMessage(EnToastType.Normal, Text("A20_TXT_02001"));

    // The list starts again with the equipped gear.

    [Hears("EventMountGearEquip", "EventMountGearUnequip")]
    void OnGearChanged()
    {
        (UI.MountGearId, m_nAttrSelected) = (default, 0);
        // Both values are cleared before the redraw, because the index only has a meaning together
        // with its gear.
        Redraw();
    }
}
