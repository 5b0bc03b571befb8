/*
 * Lists nearby parties with a button to apply to each. Showing the page sends a request, and the
 * answer arrives later in OnEventPartySurroundingPartyList, which keeps it in m_simpleParties for
 * Draw. An application is checked against that list and the hero's open applications before it is
 * sent.
 */
namespace Mrvn;

/// <summary>Nearby parties that the hero can apply to join.</summary>
public class CsPartySurroundingParty : CsPopupSub
{
    Template m_goSurroundingParty;

    /// <summary>Null until the server has answered.</summary>
    CsSimpleParty[]? m_simpleParties;

    protected override void InitializeUI() => GetLabel("TextNoParty/Text").Text = Text("A36_TXT_00008");

    protected override void Shown()
    {
        base.Shown();
        AskWhoIsNear();
    }

    [Hears("EventPartySurroundingPartyListRequest")]
    void AskWhoIsNear() => CsCommandEventManager.Instance.SendPartySurroundingPartyList();

    /// <summary>
    /// The previous list stays visible until this replaces it.
    /// </summary>
    void OnEventPartySurroundingPartyList(CsSimpleParty[] simpleParties) => m_simpleParties = simpleParties;

    protected override void Draw()
    {
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goSurroundingParty, m_simpleParties ?? [], DrawParty);
        // Stays hidden while the first answer is awaited, because null doesn't match the empty
        // pattern.
        Get<Node>("TextNoParty").Active = m_simpleParties is [];
    }

    static void DrawParty(Node row, CsSimpleParty party)
    {
        GetLabel(row, "TextLeaderInfo").Text = Text("A36_TXT_01002");
        GetLabel(row, "TextName").Text = Text("A36_TXT_01001", party.Master.Level, party.Master.Name, party.Master.BattlePower);
        GetLabel(row, "TextPartyPersonnel").Text = Text("A36_TXT_01003");
        GetLabel(row, "TextPersonnel").Text = Text("A36_TXT_01004", party.MemberCount, Config.PartyMemberMaxCount);
        GetLabel(row, "ButtonPartyApply/Text").Text = Text("A36_BTN_00005");
        row.Get<Button>("ButtonPartyApply").Clicked.Set(() => OnClickPartyApply(party)); // silent, unlike most buttons
    }

    static void OnClickPartyApply(CsSimpleParty party)
    {
        // The member count is the one from the last answer, not a live value. With a maximum of 4,
        // a party listed with 4 members gets a message and no command.
        if (party.MemberCount >= Config.PartyMemberMaxCount)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A36_TXT_04006"));
        else if (MyHero.PartyApplicationList.Exists(application => application.PartyId == party.Id))
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A36_TXT_04007"));
        else
            CsCommandEventManager.Instance.SendPartyApply(party.Id);
    }
}
