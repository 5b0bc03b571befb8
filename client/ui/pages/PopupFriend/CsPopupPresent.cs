/*
 * Shows the presents on offer and sends the chosen one to the hero whose id was handed over
 * through GiveTo. Clicking an item stores its id and redraws, and both the details and the
 * purchase read the choice back through Chosen. The present button checks VIP level and price,
 * then asks for confirmation before CsPresentManager gets the request.
 */
namespace Mrvn;

/// <summary>Lets the player choose a present for somebody. Several can be sent one after another.</summary>
public class CsPopupPresent : Popup
{
    Template m_goTogglePresentItemSlot;
    Guid m_guidTargetHeroId;
    int m_nPresentId;

    protected override object[] Sources => [Hub, CsPresentManager.Instance];

    /// <summary>
    /// Falls back to the first present as long as no present has the stored id, so the window opens
    /// with a choice already made. Null only when the list is empty.
    /// </summary>
    CsPresent? Chosen => Data.GetPresent(m_nPresentId) ?? Data.PresentList.FirstOrDefault();

    public void GiveTo(Guid guidTargetHeroId) => m_guidTargetHeroId = guidTargetHeroId;

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A108_NAME_00005");
        Bind("ImageBackground/ButtonPresent", "A108_BTN_01001", OnClickPresent);
    }

    [Hears("EventPresentSend", "EventBagChanged")]
    protected override void Draw()
    {
        GetLabel("ImageBackground/ImageGoods/Text").Text = MyHero.Dia.ToString("#,##0");
        Rows.Fill(Get<Node>("ImageBackground/ImageItemList"), m_goTogglePresentItemSlot, Data.PresentList,
            (slot, present) => UI.SetImage(slot.Get("ImageIcon"), PictureOf(present)), Chosen, UpdatePopupPresent);
        if (Chosen is not { } chosen)
            return;
        UI.SetImage(Get<Node>("ImageBackground/ItemSlot/ImageIcon"), PictureOf(chosen));
        GetLabel("ImageBackground/TextItemName").Text = chosen.Name;
        GetLabel("ImageBackground/TextItemDescription").Text = chosen.Description;
        GetLabel("ImageBackground/TextPresentPopularity").Text = Text("A108_TXT_01012", chosen.PopularityPoint);
        GetLabel("ImageBackground/ButtonPresent/TextValue").Text = chosen.RequiredDia.ToString("#,##0");
    }

    static string PictureOf(CsPresent csPresent) => $"GUI/PopupFriend/ico_present_item_{csPresent.PresentId}";

    void UpdatePopupPresent(CsPresent csPresent)
    {
        m_nPresentId = csPresent.PresentId;
        Redraw();
    }

    void OnClickPresent()
    {
        if (Chosen is not { } chosen)
            return;
        // The VIP level is tested first, so a player who is short of both reads only about that.
        // The exact price is enough: 50 Dia buy a present for 50. The question and the request
        // both use the present chosen at the click.
        if (MyHero.VipLevel.VipLevel < chosen.RequiredVipLevel)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A108_TXT_03001", chosen.RequiredVipLevel));
        else if (MyHero.Dia < chosen.RequiredDia)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_DIAERROR"));
        else
            Hub.OnEventConfirm(Text("A108_TXT_01037", chosen.RequiredDia, chosen.DisplayCount, chosen.Name), Text("PUBLIC_BTN_YES"),
                () => CsPresentManager.Instance.SendPresentSend(m_guidTargetHeroId, chosen.PresentId), Text("PUBLIC_BTN_NO"), null, true);
    }
}
