/*
 * Lets the player pick a second piece as material, tick what to transfer and send the command. The
 * material is kept as an id in m_guidMaterial and the target last drawn in m_guidShown. The two
 * Refuse methods hold the rules for what can be transferred; the toggles, Draw and the battle
 * power display all ask them. Take is the one place that changes the material, and it clears both
 * ticks with it.
 */
namespace Mrvn;

/// <summary>
/// Transfers the enchantment or bonuses of another piece to the selected one. The two pieces swap values, so nothing is lost.
/// </summary>
public class CsMainGearTransit : CsPopupSub
{
    const string c_strSelect = "GUI/PopupMainGear/PopupSelectTransitMainGear";

    Toggle m_toggleEnchantLevel;
    Toggle m_toggleOptionAttr;
    Guid m_guidShown;
    Guid m_guidMaterial;

    /// <summary>
    /// Looked up anew at each use, so a piece the hero no longer has gives null, and Draw then
    /// drops its id.
    /// </summary>
    CsHeroMainGear? Material => MyHero.GetHeroMainGear(m_guidMaterial);

    protected override void InitializeUI()
    {
        Bind(Get<Button>("ItemGrid/ItemSlotMaterial"), OnClickOpenTargetMainGear);
        Bind(Get<Button>("ItemGrid/ItemSlotMaterial/ItemSlot"), OnClickOpenTargetMainGear);
        m_toggleEnchantLevel = Offer("ToggleEnchantLevel", RefuseEnchantLevel);
        m_toggleOptionAttr = Offer("ToggleAttr", RefuseOptionAttr);
        GetLabel("TextHelp").Text = Text("A08_TXT_00004");
        Bind("ButtonTransition", "A08_BTN_00001", OnClickMainGearTransit);
    }

    // What can be transferred

    /// <summary>If it can't be transferred, the toggle stays off and the player is told why.</summary>
    Toggle Offer(string strToggle, Func<string?> refuse)
    {
        var toggle = Get<Toggle>(strToggle);
        toggle.Changed.Set(bOn =>
        {
            // Only switching on can be refused. The reason is asked for at the time of the change,
            // because it depends on the two pieces selected then.
            if (bOn && refuse() is { } strReason)
            {
                toggle.SetSilently(false);
                Hub.OnEventToastMessage(EnToastType.Normal, Text(strReason));
            }
            Redraw();
        }, _ => UI.PlayUISound(EnUISoundType.Toggle));
        return toggle;
    }

    /// <summary>
    /// Returns the key of the reason, or null if the transfer is possible. Equal levels leave
    /// nothing to swap: 5 and 5 is refused, 5 and 7 is not.
    /// </summary>
    string? RefuseEnchantLevel() =>
        Material is not { } material ? "A08_TXT_02004"
        : material.EnchantLevel == UI.ChosenMainGear?.EnchantLevel ? "A08_TXT_02002"
        : null;

    /// <summary>
    /// The bonuses can be swapped only between pieces with the same number of them: 4 and 4 passes,
    /// 4 and 3 is refused.
    /// </summary>
    string? RefuseOptionAttr() =>
        Material is not { } material ? "A08_TXT_02004"
        : material.OptionAttrList.Count != UI.ChosenMainGear?.OptionAttrList.Count ? "A08_TXT_02003"
        : null;

    void OnClickOpenTargetMainGear()
    {
        // Asked beforehand so that the popup isn't opened with nothing to choose from.
        if (CsPopupSelectTransitMainGear.MaterialsFor(UI.ChosenMainGear!).Any())
            Popup.Open<CsPopupSelectTransitMainGear>(c_strSelect, this)!.Show(UI.ChosenMainGear!, OnClickSelectTargetMainGear);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A08_TXT_02005"));
    }

    void OnClickSelectTargetMainGear(CsHeroMainGear gear)
    {
        // Picking the same material again keeps the ticks; another one clears them.
        if (m_guidMaterial != gear.Id)
            Take(gear.Id);
        Redraw();
    }

    /// <summary>
    /// Sends the piece last drawn, not UI.ChosenMainGear, so the command matches the two pieces and
    /// ticks on display.
    /// </summary>
    void OnClickMainGearTransit() =>
        CsCommandEventManager.Instance.SendMainGearTransit(m_guidShown, m_guidMaterial, m_toggleEnchantLevel.On, m_toggleOptionAttr.On);

    /// <summary>
    /// The ticks were checked against the previous material and say nothing about a new one, so
    /// they are cleared together with it. Draw passes default to leave the slot empty.
    /// </summary>
    void Take(Guid guidMaterial)
    {
        m_guidMaterial = guidMaterial;
        m_toggleEnchantLevel.SetSilently(false);
        m_toggleOptionAttr.SetSilently(false);
    }

    [Hears("EventMainGearSelected", "EventBagChanged", "EventMainGearTransit")]
    protected override void Draw()
    {
        if (!ShowWork(UI.ChosenMainGear != null))
            return;
        var gear = UI.ChosenMainGear!;
        // A new target or a vanished material empties the slot. This has to come before the
        // toggles are checked and the areas drawn, since all of these read Material.
        if (m_guidShown != gear.Id || Material == null)
            Take(default);
        m_guidShown = gear.Id;
        // Other pages may have changed either piece in the meantime.
        m_toggleEnchantLevel.SetSilently(m_toggleEnchantLevel.On && RefuseEnchantLevel() == null);
        m_toggleOptionAttr.SetSilently(m_toggleOptionAttr.On && RefuseOptionAttr() == null);

        UI.DisplayItemSlot(Get<Node>("ItemGrid/ItemSlotMain"), gear);
        GetLabel("ItemGrid/ItemSlotMain/TextName").Text = gear.MainGear.Name;
        UpdateSlotMaterialGear(Get<Node>("ItemGrid/ItemSlotMaterial"));
        DrawGear("MainGear", gear);
        DrawGear("MaterialGear", Material);
        UpdateMainGearOptionBattlePower(Get<Node>("MainGear/ImageAttr/Attr"), gear);
        GetLabel("MaterialGear/ImageAttr/TextNoMaterial").Text = Text("A08_TXT_00003");
        Get<Node>("MaterialGear/ImageAttr/TextNoMaterial").Active = Material == null;
        // The third argument is the reason why the button can't be used, or null if at least one
        // toggle is on. Without a material the reason asks about that first, as neither toggle can
        // be on then.
        UI.DisplayButtonInteractable(
            Get<Button>("ButtonTransition"),
            m_toggleEnchantLevel.On || m_toggleOptionAttr.On ? null : Text(Material == null ? "A08_TXT_02004" : "A08_TXT_WHAT")
        );
    }

    /// <summary>
    /// Shows either the placeholder image with a grey text or the item slot with the name in white,
    /// depending on Material.
    /// </summary>
    void UpdateSlotMaterialGear(Node slot)
    {
        slot.Get("Image").Active = Material == null;
        slot.Get("ItemSlot").Active = Material != null;
        var name = GetLabel(slot, "TextName");
        (name.Text, name.Color) = (Material?.MainGear.Name ?? Text("A08_TXT_00001"), Material != null ? UI.ColorWhite : UI.ColorGray);
        if (Material is { } material)
            UI.DisplayItemSlot(slot.Get("ItemSlot"), material);
    }

    /// <summary>The values of one of the two pieces, with a tick on those that will be transferred.</summary>
    void DrawGear(string strArea, CsHeroMainGear? gear)
    {
        var (level, attr) = (Get<Node>(strArea + "/ImageLevel"), Get<Node>(strArea + "/ImageAttr"));
        // The values are hidden without a piece, but the ticks below are still set before the
        // early return, so old ones don't stay visible.
        level.Get("EnchantLevel").Active = attr.Get("Attr").Active = gear != null;
        level.Get("ImageCheck").Active = m_toggleEnchantLevel.On;
        attr.Get("ImageCheck").Active = m_toggleOptionAttr.On;
        if (gear == null)
            return;
        UI.UpdateEnchantLevelIcon(level.Get("EnchantLevel"), gear.EnchantLevel);
        GearBonus.Draw(attr.Get("Attr/AttrList"), GearBonus.Of(gear));
    }

    void UpdateMainGearOptionBattlePower(Node area, CsHeroMainGear gear)
    {
        // RefuseOptionAttr refuses first of all if there is no material, so bAlike also guarantees
        // that Material isn't null in the next line.
        var bAlike = RefuseOptionAttr() == null;
        // What the chosen piece would gain. Material 1200 against 1500 gives -300: the label shows
        // 300 without the sign, and the arrow gets the signed value.
        var lDifference = bAlike ? Material!.OptionAttributesBattlePower - gear.OptionAttributesBattlePower : 0;
        area.Get("TextBattlePower").Active = area.Get("TextBattlePowerValue").Active = bAlike;
        GetLabel(area, "TextBattlePower").Text = Text("A08_TXT_00002");
        GetLabel(area, "TextBattlePowerValue").Text = Math.Abs(lDifference).ToString("#,##0");
        GearBonus.DrawArrow(area.Get("ImageArrow"), lDifference);
    }
}
