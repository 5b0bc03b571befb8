namespace Mrvn;

/// <summary>Offers more places for gems, in the bag or the warehouse.</summary>
public class CsPopupInventoryExtend : Popup
{
    Action m_closed;

    /// <param name="closed">Takes the marks from the places, whatever the answer was.</param>
    /// <returns>Whether the hero can pay and is asked.</returns>
    public static bool Ask(Component owner, int nPlaces, int nDia, Action<int> extend, Action closed)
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
            popup.Close();
            if (price.IsCovered)
                extend(nPlaces);
        });
        return true;
    }

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextWarning").Text = Text("A02_TXT_00010");
        Bind("ImageBackground/Buttons/Button2", "PUBLIC_BTN_NO", Close);
    }

    protected override void OnFinalize()
    {
        base.OnFinalize();
        m_closed();
    }
}
