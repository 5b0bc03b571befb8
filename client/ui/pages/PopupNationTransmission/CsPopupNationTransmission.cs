/*
 * Lets the hero travel to another nation through an NPC. Open creates the popup and hands it the
 * NPC, whose id is kept until a button is clicked. Draw lists the nations around the hero's
 * present territory, and runs again on the alliance events named on it, since the marks beside the
 * names depend on the alliance. A click checks the hero's level, then sends the NPC id and the
 * chosen nation.
 */
namespace Mrvn;

/// <summary>Travel to other nations: one button for each nation except the one whose territory the hero is in.</summary>
public class CsPopupNationTransmission : Popup
{
    Template m_goButtonNationTransmission;
    int m_nNpcId;

    /// <summary>Opens the popup for the NPC who offers the journey.</summary>
    public static void Open(CsNpcInfo csNpcInfo)
    {
        var popup = Open<CsPopupNationTransmission>("GUI/PopupNationTransmission/PopupNationTransmission", Here);
        if (popup != null)
            popup.UpdatePopupNationTransmission(csNpcInfo);
    }

    public void UpdatePopupNationTransmission(CsNpcInfo csNpcInfo) => m_nNpcId = csNpcInfo.NpcId;

    protected override object[] Sources => [Hub, CsNationAllianceManager.Instance];

    protected override void InitializeUI() => GetLabel("ImageBackground/TextPopupName").Text = Text("A44_TXT_00001");

    [Hears(
        "EventNationAllianceApplicationAccept",
        "EventNationAllianceApplicationAccepted",
        "EventNationAllianceBreak",
        "EventNationAllianceBroken",
        "EventNationAllianceConcluded"
    )]
    protected override void Draw()
    {
        // The territory decides which nation is left out, so a hero abroad finds his own nation in
        // the list. If the parameter matches no nation, his own is taken as the present one.
        var nation = Data.GetNation(MyHero.InitEntranceLocationParam) ?? MyHero.Nation!;
        GetLabel("ImageBackground/TextCurrentNation").Text = Text("A44_TXT_00002", nation.Name);
        Rows.Fill(
            Get<Node>("ImageBackground/NationTransmissionList"),
            m_goButtonNationTransmission,
            Data.NationList.Where(other => other != nation).ToList(),
            DrawNation
        );
    }

    void DrawNation(Node button, CsNation csNation)
    {
        UI.SetImage(button.Get("ImageLand"), "GUI/Intro/img_nation_" + csNation.NationId);
        UI.SetImage(button.Get("ImageNation"), "GUI/Common/ico_nation" + csNation.NationId);
        GetLabel(button, "TextNation").Text = csNation.Name;
        GetLabel(button, "TextOwnNation").Text = MarkOf(csNation);
        Bind(button.Get<Button>(), () => OnClickNationTransmission(csNation.NationId));
    }

    static string MarkOf(CsNation csNation) =>
        csNation == MyHero.Nation ? $"<color=#7FD5F6>{Text("A44_TXT_00003")}</color>"
        : csNation.NationId == CsNationAllianceManager.Instance.GetNationAllianceId(MyHero.Nation!.NationId)
            ? $"<color=#FFD650>{Text("PUBLIC_ALLYDM")}</color>"
        : "";

    void OnClickNationTransmission(int nNationId)
    {
        var nLevel = Config.NationTransmissionRequiredHeroLevel;
        // A level equal to the requirement is enough: with 40 required, 39 gets the alert and 40
        // sends. The popup closes only if the send method returns true.
        if (MyHero.Level < nLevel)
            Hub.OnEventAlert(Text("A44_TXT_03001", nLevel));
        else if (CsCommandEventManager.Instance.SendNationTransmission(m_nNpcId, nNationId))
            Close();
    }
}
