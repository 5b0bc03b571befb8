/*
 * Shows the orders of the supply support quest as rows with toggles and sends the chosen one to
 * the quest manager. The choice lives in one field: a toggle writes it and asks for a redraw, and
 * drawing derives the ticked row and the accept button from it. Accepting only sends the request;
 * the popup closes when OnEventSupplySupportQuestAccept runs.
 */
namespace Mrvn;

/// <summary>Starts a supply run: the player chooses one of the hero's orders, and the cart is loaded.</summary>
public class CsPopupCart : Popup
{
    const string c_strBack = "ImageBackground/";

    /// <summary>0 for none.</summary>
    int m_nSupplySupportSelectItemIndex;

    static CsSupplySupportQuestManager Manager => CsSupplySupportQuestManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel(c_strBack + "TextTitle").Text = Text("A41_TXT_01001");
        GetLabel(c_strBack + "TextScript").Text = Text("A41_TXT_01002");
        GetLabel(c_strBack + "TextFlag").Text = Text("A41_TXT_01003");
        Bind(c_strBack + "ButtonAccept", "A41_BTN_00002", OnClickSupplySupportAccept);
    }

    [Hears("EventBagChanged")]
    protected override void Draw()
    {
        Rows.Fill(
            Get<Node>(c_strBack + "FlagList"),
            CsSupplySupportQuestManager.SupplySupportQuest?.SupplySupportQuestOrderList ?? [],
            DrawOrder
        );
        UI.DisplayButtonInteractable(Get<Button>(c_strBack + "ButtonAccept"), m_nSupplySupportSelectItemIndex > 0);
    }

    void DrawOrder(Node row, CsSupplySupportQuestOrder order)
    {
        var nHeld = MyHero.GetItemCount(order.OrderItem.ItemId);
        UI.SetImage(row.Get("ImageItem"), "GUI/Items/" + order.OrderItem.Image);
        GetLabel(row, "TextCount").Text = nHeld.ToString("#,##0");
        row.Get("ImageLock").Active = nHeld < 1;
        var toggle = row.Get<Toggle>();
        toggle.Interactable = nHeld > 0;
        // Changed redraws the rows, so a tick that raised it here would lead straight back into
        // drawing.
        toggle.SetSilently(order.OrderId == m_nSupplySupportSelectItemIndex);
        toggle.Changed.Set(bOn =>
        {
            // Stores the order's id, not its position in the list. Unticking the chosen row stores
            // 0, which turns the accept button off again.
            m_nSupplySupportSelectItemIndex = bOn ? order.OrderId : 0;
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            Redraw();
        });
    }

    void OnClickSupplySupportAccept()
    {
        if (m_nSupplySupportSelectItemIndex > 0)
            Manager.SendSupplySupportQuestAccept(m_nSupplySupportSelectItemIndex);
    }

    void OnEventSupplySupportQuestAccept() => Close();
}
