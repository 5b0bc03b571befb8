namespace Mrvn;

/// <summary>The overview map of all continents, with the hero's position. Clicking a continent opens its map.</summary>
public class CsMapContinent : CsPopupSub
{
    static readonly Vector2 s_vtAbove = new(0, 60);

    Node m_trPlayerPosition;

    protected override object[] Sources => [ToUI];

    protected override void InitializeUI()
    {
        m_trPlayerPosition = Get<Node>("ImagePlayerPosition");
        Rows.Fill(Node, "Button", Data.ContinentList, continent => continent.ContinentId, InitializeLand);
    }

    void InitializeLand(Node button, CsContinent continent)
    {
        Bind(button.Get<Button>(), () => OnClickArea(continent.LocationId));
        GetLabel(button, "Text").Text = continent.Name;
    }

    /// <summary>The frame switches to the map page, which may still have to be created.</summary>
    void OnClickArea(int nLocationId)
    {
        Hub.OnEventMiniMapSelected(nLocationId);
        ((MenuFrame)m_iPopupMain).Then<CsMapArea>(map => map.Choose(nLocationId));
    }

    /// <summary>On an automatic journey, the hero goes on to other continents while the map is open.</summary>
    [Hears("EventSceneLoadComplete")]
    protected override void Draw()
    {
        UI.SetImage(Get<Node>("PanelNation/ImageNation"), "GUI/Common/ico_nation" + MyHero.Nation?.NationId);
        var nation = MyHero.IsOnNeutralGround ? null : Data.GetNation(MyHero.InitEntranceLocationParam);
        GetLabel("PanelNation/TextNation").Text = nation?.Name ?? Text("UI_MAP_NEUTRAL");
        DisplayPlayer();
    }

    /// <summary>The marker is above the hero's current continent. It is hidden while he is in a dungeon.</summary>
    void DisplayPlayer()
    {
        var land = Data.GetContinentByLocationId(MyHero.LocationId) is { } continent ? Node.Find("Button" + continent.ContinentId) : null;
        m_trPlayerPosition.Active = land != null;
        if (land == null)
            return;
        m_trPlayerPosition.SetParent(land, false);
        m_trPlayerPosition.Rect.Anchor(.5f, .5f);
        m_trPlayerPosition.Rect.Position = s_vtAbove;
    }
}
