namespace Mrvn;

/// <summary>Sells more slots in the bag or the warehouse for gems.</summary>
public class CsPopupInventoryExtend : Popup
{
    Action m_closed;

    /// <param name="closed">Called when the popup closes, whatever the answer, to remove the marks from the slots.</param>
    /// <returns>Whether the hero can pay and the question is open.</returns>
    public static bool Ask(Component owner, int nPlaces, int nDia, Func<int, bool> extend, Action closed)
    {
        var price = Cost.Gems(nDia);
        if (!price.IsCovered)
        {
            Hub.OnEventToastMessage(EnToastType.Error, Text("A02_TXT_02005", nDia));
            return false;
        }
        var popup = Open<CsPopupInventoryExtend>("GUI/PopupCharacter/PopupInventoryExtend", owner)!;
        popup.m_closed = closed;
        popup.GetLabel("ImageBackground/TextMessage").Text = Text("A02_TXT_01001", nDia, nPlaces);
        popup.Bind("ImageBackground/Buttons/Button1", "PUBLIC_BTN_YES", () =>
        {
            if (!price.IsCovered || extend(nPlaces))
                popup.Close();
        });
        return true;
    }

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextWarning").Text = Text("A02_TXT_00010");
        Bind("ImageBackground/Buttons/Button2", "PUBLIC_BTN_NO", Close);
    }

    /// <summary>The server has confirmed an earlier purchase, so the next slots have another price.</summary>
    [Hears("EventInventorySlotExtend", "EventWarehouseSlotExtend")]
    void OnExtended() => Close();

    protected override void OnFinalize()
    {
        base.OnFinalize();
        m_closed();
    }
}
