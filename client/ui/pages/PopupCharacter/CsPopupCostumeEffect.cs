/*
 * Lists the costume effects and lets the player put one on the chosen costume in exchange for an
 * item. Draw fills a row for each effect through DrawEffect, which ties the row's button to
 * OnClickCostumeEffectItemUse. That method either leads to the gem shop or asks for confirmation
 * and then sends the request.
 */
namespace Mrvn;

/// <summary>Gives a costume a visual effect.</summary>
public class CsPopupCostumeEffect : CostumeWork
{
    Template m_goCostumeEffectItem;

    protected override void InitializeUI()
    {
        GetLabel("TextPopupName").Text = Text("A151_TXT_00010");
        GetLabel("ButtonClose/Text").Text = Text("A151_TXT_00025");
    }

    /// <summary>
    /// Only the costumes are redrawn each second, because DrawInfo shows the time left on them; the
    /// effect rows wait for the events named on Draw.
    /// </summary>
    protected override void EverySecond() => DrawCostumes();

    [Hears("EventCostumeEffectApply", "EventCostumePeriodExpired", "EventCostumeItemUse", "EventBagChanged")]
    protected override void Draw()
    {
        DrawCostumes();
        Rows.Fill(Get<Node>("CostumeEffectItemList/Viewport/Content"), m_goCostumeEffectItem, Data.CostumeEffectList, DrawEffect);
    }

    protected override void DrawInfo(Node info, CsHeroCostume costume)
    {
        GetLabel(info, "CostumeTime/TextTimer").Text = CsPopupCostume.LeftOf(costume);
        info.Get("CostumeTime").Active = true;
        info.Get("CostumeLevelList").Active = false;
    }

    void DrawEffect(Node row, CsCostumeEffect effect)
    {
        var cost = Cost.Of(effect.RequiredItem);
        UI.SetImage(row.Get("ImageItemSlot/ImageIcon"), cost.Icon);
        GetLabel(row, "TextName").Text = $"<color={effect.RequiredItem.ItemGrade.ColorCode}>{effect.Name}</color>";
        var button = row.Get<Button>("ButtonItemUse");
        UI.SetImage(button.Node, cost.IsCovered ? "GUI/Common/btn_01" : "GUI/Common/btn_03");
        GetLabel(button.Node, "Text").Text = Text(cost.IsCovered ? "A151_TXT_00019 " : "A151_TXT_00018");
        Bind(button, () => OnClickCostumeEffectItemUse(effect));
    }

    void OnClickCostumeEffectItemUse(CsCostumeEffect effect)
    {
        // The cost is worked out again at the click, as the bag may have changed since the row was
        // drawn. If the item is there but no costume is chosen, nothing happens.
        if (!Cost.Of(effect.RequiredItem).IsCovered)
        {
            CsPopupDiaShop.Open();
            Close();
        }
        else if (Chosen is { } costume)
            Hub.OnEventConfirm(Text("A151_TXT_00020", costume.Costume.Name, effect.Name), Text("PUBLIC_BTN_YES"),
                () => Costumes.SendCostumeEffectApply(costume.HeroCostumeId, effect.CostumeEffectId), Text("PUBLIC_BTN_NO"), null, true);
    }
}
