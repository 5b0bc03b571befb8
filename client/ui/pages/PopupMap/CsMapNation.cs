/*
 * Lists the nations and walks the hero to the envoy when another nation is clicked. Draw fills one
 * panel for each nation, and each panel's button leads to OnClickNationMove. That method rules out
 * the marked nation, the island and a level that is too low, in this order, before it asks
 * ToIngame to start the walk.
 */
namespace Mrvn;

/// <summary>The nations, and which territory the hero is in. Clicking one sends him to the envoy, who takes him there.</summary>
public class CsMapNation : CsPopupSub
{
    protected override void Draw() => Rows.Fill(Node, "PanelNation", Data.NationList, nation => nation.NationId, DrawNation);

    void DrawNation(Node panel, CsNation nation)
    {
        UI.SetImage(panel.Get("ImageNationIcon"), "GUI/Common/ico_nation" + nation.NationId);
        Bind(panel.Get<Button>("ButtonNation"), () => OnClickNationMove(nation.NationId));
        GetLabel(panel, "ButtonNation/Text").Text = nation == MyHero.Nation ? $"<color=7FD5F6>{nation.Name}</color>" : nation.Name;
        // The same comparison opens OnClickNationMove, so the nation marked here is the one whose
        // button does nothing.
        panel.Get("ImagePlayerNation").Active = nation.NationId == MyHero.InitEntranceLocationParam;
    }

    /// <summary>Once he reaches the envoy, the journey starts automatically.</summary>
    void OnClickNationMove(int nNationId)
    {
        if (nNationId == MyHero.InitEntranceLocationParam)
            return;
        if (CsGuildManager.IsOnIsland)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A60_TXT_03001"));
        else if (MyHero.Level < Config.NationTransmissionRequiredHeroLevel)
            Hub.OnEventAlert(Text("A44_TXT_03001", Config.NationTransmissionRequiredHeroLevel));
        else if (
            Data.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.NationTransmission) is { } envoy
            && ToIngame.OnEventNpcAutoMove(nNationId, envoy)
        )
        {
            // Reached only if the envoy was found and OnEventNpcAutoMove returned true. Otherwise
            // the last toast appears and the map stays open.
            UI.AutoStateType = EnAutoStateType.Move;
            Hub.OnEventAutoCancelButtonOpen(EnAutoStateType.Move);
            Hub.OnEventCloseAllPopup();
        }
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A29_TXT_02001"));
    }
}
