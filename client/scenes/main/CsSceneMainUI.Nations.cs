namespace Mrvn;

// News of the player's nation, shown at any time.
public partial class CsSceneMainUI
{
    /// <summary>Other nations appoint officers too, but only those of the player's nation are announced.</summary>
    void OnEventNationNoblesseAppointed(int nNoblesseId, string strHeroName)
    {
        if (MyHero.GetNationNoblesseInstance(nNoblesseId)?.HeroName == strHeroName)
            Hub.OnEventToastMessage(
                EnToastType.Normal,
                string.Format(Text("A61_TXT_00020"), strHeroName, CsGameData.Instance.GetNationNoblesse(nNoblesseId)?.Name)
            );
    }

    [Hears("EventNationAllianceApplicationAccept", "EventNationAllianceConcluded")]
    void OnAllianceMade(CsNationAlliance csNationAlliance)
    {
        if (MyHero.Nation is { } own && csNationAlliance.Nations.Contains(own.NationId))
            Hub.OnEventToastMessage(EnToastType.Normal,
                string.Format(
                    Text("A156_TXT_00012"),
                    CsGameData.Instance.GetNation(csNationAlliance.Nations.LastOrDefault(nNationId => nNationId != own.NationId))?.Name
                )
            );
    }

    void OnEventNationWarStart(Guid guidDeclarationId)
    {
        if (CsNationWarManager.Instance.MyNationWarDeclaration?.DeclarationId == guidDeclarationId)
            Run(InviteToWar());
    }

    /// <summary>
    /// Comes at once, or when a talk or a film is over or a fallen hero has got up. Only heroes who can join the war immediately are asked;
    /// the others can use the menu next to the map.
    /// </summary>
    IEnumerator<Wait> InviteToWar()
    {
        yield return Wait.Until(() =>
            CsPanelToast.IsMainScreenFree && !CsIngameData.Instance.MyHeroDead || !CsNationWarManager.Instance.IsNaionWar()
        );
        if (
            CsNationWarManager.Instance.IsNaionWar()
            && IsOnContinent
            && MyHero.Level >= CsGameConfig.Instance.PvpMinHeroLevel
            && !CsNationWarManager.Instance.NationWarJoined
            && !CsCartManager.Instance.IsMyHeroRidingCart
        )
            OpenPopupNationWarAttend();
    }

    void OpenPopupNationWarAttend()
    {
        var popup = Popup.Open<CsPopupNationWarAttend>("GUI/MainUI/PopupNationWarAttend", layer: m_trPanelPopup);
        if (popup == null)
            return;
        m_trPopupNationWarAttend = popup.Node;
        popup.EventCloseNationWarAttend += OnEventCloseNationWarAttend;
    }
}
