/*
 * Draws the chosen gear with its gains and costs for the next level, and sends the enchant
 * command. Draw calls DrawGear for the piece and DrawWork for the costs, which ends in DrawButtons
 * choosing between enchant and shop. A click either sends at once or first opens CsPopupProtect
 * with Enchant as its callback. m_guidShown holds the piece last drawn: Draw uses it to notice a
 * change of piece, and OnEventMainGearEnchant to ignore the result for another one.
 */
namespace Mrvn;

/// <summary>
/// Raises the selected gear by one enchant level. This costs material, can fail, and is limited to a number of times a day.
/// </summary>
public class CsMainGearEnchant : CsPopupSub
{
    const string c_strProtectPopup = "GUI/PopupMainGear/PopupProtect";

    Node m_trBack;
    Toggle m_toggleProtect;
    Guid m_guidShown;

    protected override void InitializeUI()
    {
        m_trBack = Get<Node>("ImageBack");
        m_toggleProtect = m_trBack.Get<Toggle>("ProtectDescription/ToggleProtect");
        // The toggle decides whether the protection item counts as a cost, and with it which
        // button is shown, so a change needs a redraw.
        m_toggleProtect.Changed.Set(_ => Redraw(), _ => UI.PlayUISound(EnUISoundType.Toggle));
        GetLabel(m_toggleProtect.Node, "Label").Text = Text("A06_TXT_00003");
        GetLabel(m_trBack, "TextMaxLevel").Text = Text("A06_TXT_00006");
        Bind("ImageBack/ButtonEnchant", "A06_BTN_00001", OnClickMainGearEnchant);
        Bind("ImageBack/ButtonShop", "A06_BTN_00002", CsPopupDiaShop.Open);
        Bind(m_trBack.Get<Button>("ButtonSetEquipment"), () => CsPopupSetInfo.Show(this, EnPopupSetInfoType.MainGear));
    }

    protected override void Shown()
    {
        base.Shown();
        if (MyHero.CheckNoticeMainGearEnchant() && CsConfiguration.Instance.GetTutorialKey(EnTutorialType.MainGearEnchant))
            Hub.OnEventReferenceTutorial(EnTutorialType.MainGearEnchant);
    }

    [Hears("EventMainGearSelected", "EventBagChanged", "EventMainGearEnchantLevelSetActivate", "EventDateChanged")]
    protected override void Draw()
    {
        m_trBack.Active = UI.ChosenMainGear != null;
        if (!ShowWork(m_trBack.Active))
            return;
        var gear = UI.ChosenMainGear!;
        // Only a change of piece resets the toggle. Redraws of the same piece, such as after a bag
        // change, keep the player's choice.
        if (m_guidShown != gear.Id)
        {
            m_toggleProtect.SetSilently(false);
            ForgetEffects(); // they belong to the piece that was selected before
        }
        m_guidShown = gear.Id;
        DrawGear(gear);
        // The highest level is recognised by the lack of data for the next one. A piece at level 4
        // with no entry for level 5 shows the label and hides the material, gains, success rate
        // and daily count.
        var bLast = Data.GetMainGearEnchantLevel(gear.EnchantLevel + 1) == null;
        m_trBack.Get("TextMaxLevel").Active = bLast;
        foreach (
            var strPart in (ReadOnlySpan<string>)
                ["ItemGrid/ImagePlus", "ItemGrid/ItemSlotMaterial", "AttrList", "TextSuccessivity", "TextEnchantCount"]
        )
            m_trBack.Get(strPart).Active = !bLast;
        DrawWork(gear.MainGearEnchantLevel!, bLast);
        m_trBack.Get("ButtonSetEquipment/ImageNotice").Active = MyHero.CheckMainGearEnchantLevelSet();
    }

    void DrawGear(CsHeroMainGear gear)
    {
        UI.DisplayItemSlot(m_trBack.Get("ItemGrid/ItemSlotMain"), gear);
        GetLabel(m_trBack, "ItemGrid/ItemSlotMain/TextName").Text = gear.MainGear.Name;
        UI.UpdateEnchantLevelIcon(m_trBack.Get("EnchantList"), gear.EnchantLevel);
        Rows.Fill(m_trBack.Get("AttrList"), gear.BaseAttrValueList, (row, attr) => DrawAttr(row, attr, gear));
    }

    /// <summary>At the highest level there is nothing to pay, and not every level can be protected.</summary>
    void DrawWork(CsMainGearEnchantLevel level, bool bLast)
    {
        var (step, bProtectable) = (level.MainGearEnchantStep, level.PenaltyPreventEnabled && !bLast);
        // At the highest level DrawCost is skipped and bCovered is false. That has no effect on
        // the buttons, since DrawButtons then hides both.
        var bCovered = !bLast && DrawCost("ItemGrid/ItemSlotMaterial", step?.NextEnchantMaterialItem);
        // DrawCost stands first, and &= doesn't short-circuit, so the slot is drawn whatever the
        // toggle or the material says. A missing protection item counts only if it is wanted: with
        // the material covered and no protection owned, toggle off gives true and toggle on gives
        // false, which leads to the shop.
        if (bProtectable)
            bCovered &=
                DrawCost("ItemGrid/ItemSlotProtect", step?.NextEnchantPenaltyPreventItem, m_toggleProtect.On) || !m_toggleProtect.On;
        m_trBack.Get("ItemGrid/ItemSlotProtect").Active = m_trBack.Get("ProtectDescription").Active = bProtectable;
        GetLabel(m_trBack, "TextSuccessivity").Text = Text("A06_TXT_01001", level.NextSuccessRatePercentage);
        DrawButtons(!bLast, bCovered);
    }

    /// <summary>
    /// Null if no gear is chosen or any link of the chain is missing. The click handler then
    /// enchants without asking.
    /// </summary>
    static CsItem? Protection => UI.ChosenMainGear?.MainGearEnchantLevel?.MainGearEnchantStep?.NextEnchantPenaltyPreventItem;

    bool DrawCost(string strSlot, CsItem? item, bool bWanted = true)
    {
        var cost = Cost.Of(item);
        cost.Draw(m_trBack.Get(strSlot), bWanted);
        return cost.IsCovered;
    }

    /// <summary>
    /// Enchant and shop are never shown together, and bOpen false hides both. The daily limit
    /// doesn't hide the enchant button but only makes it not interactable: 10 of 10 used gives
    /// nLeft 0.
    /// </summary>
    void DrawButtons(bool bOpen, bool bCovered)
    {
        var nMost = MyHero.VipLevel.MainGearEnchantMaxCount;
        var nLeft = nMost - MyHero.MainGearEnchantDailyCount;
        GetLabel(m_trBack, "TextEnchantCount").Text = Text("A06_TXT_01002", nLeft, nMost);
        m_trBack.Get("ButtonEnchant").Active = bOpen && bCovered;
        m_trBack.Get("ButtonShop").Active = bOpen && !bCovered;
        UI.DisplayButtonInteractable(m_trBack.Get<Button>("ButtonEnchant"), nLeft > 0);
    }

    static void DrawAttr(Node row, CsAttrValue attr, CsHeroMainGear gear)
    {
        // A missing attribute or next level leaves next null, and the gain becomes 0. With 120 now
        // and 150 at the next level the label reads 30; without a next level it reads 0 and is
        // transparent.
        var next = gear.MainGear.GetMainGearBaseAttr(attr.Attr?.AttrId ?? 0)?.GetMainGearBaseAttrEnchantLevel(gear.EnchantLevel + 1);
        GetLabel(row, "TextName").Text = attr.Attr?.Name ?? "";
        GetLabel(row, "TextValue").Text = attr.Value.ToString("#,##0");
        var nGain = (next?.Value ?? attr.Value) - attr.Value;
        GetLabel(row, "TextChangeValue").Text = nGain.ToString("#,##0");
        row.Get("TextChangeValue").Rect.Alpha = nGain > 0 ? 1 : 0; // keeps the values in one column
    }

    /// <summary>
    /// A player who owns protection but doesn't use it has decided that himself. One without any is asked before he risks losing the level.
    /// </summary>
    void OnClickMainGearEnchant()
    {
        var level = UI.ChosenMainGear!.MainGearEnchantLevel!;
        // Any one of these is enough to go ahead without asking. The second also binds protection,
        // which the third and the else branch use, so it has to stay before them.
        if (
            !level.PenaltyPreventEnabled
            || Protection is not { } protection
            || Cost.Of(protection).IsCovered
            || m_toggleProtect.On
            || CsPopupProtect.IsAnswered
        )
            Enchant();
        else
            Popup.Open<CsPopupProtect>(c_strProtectPopup, this)!.Ask(protection, Enchant);
    }

    /// <summary>
    /// Also runs as the callback of CsPopupProtect after that popup has closed, so the piece and
    /// the toggle are read at that time, not when the question was asked.
    /// </summary>
    void Enchant() => CsCommandEventManager.Instance.SendMainGearEnchant(UI.ChosenMainGear!.Id, m_toggleProtect.On);

    void OnEventMainGearEnchant(bool bSuccess, Guid guidHeroGearId)
    {
        // The player may have moved on to another piece before the result arrives, and the effect
        // would then play on the wrong one.
        if (guidHeroGearId == m_guidShown)
            Play(m_trBack.Get("ItemGrid/MainGear_Enchant_Result"), bSuccess);
    }
}
