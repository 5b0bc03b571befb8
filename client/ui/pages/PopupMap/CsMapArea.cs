namespace Mrvn;

/// <summary>
/// The map of an area: NPCs, monsters and portals, and the hero on his way. Clicking the map or a row sends him there. Opens with the
/// hero's own area; the overview map can select others.
/// </summary>
public partial class CsMapArea : CsPopupSub
{
    enum EnKind { Npc, Monster, Portal }

    /// <summary>A destination on the map.</summary>
    sealed record Goal(EnKind Kind, string Name, string Text, Vector3 Position, int ContinentId, int PortalId = 0);

    const string c_strMap = "PanelMap/ImageBackGround/ImageMap";

    const float c_flLetter = 7.5f, c_flLine = 17, c_flBelowIcon = 20, c_flAboveFoot = 12, c_flRim = 16;

    /// <summary>The icons and names on the map. A name that would cover one of them isn't shown.</summary>
    readonly List<(Vector2 Middle, Vector2 Size)> m_listTaken = [];

    Template m_goMinimapText;
    Template m_goMinimapSlot;
    Template m_goMinimapIcon;
    Rect m_rtrMap;
    Rect m_rtrPlayer;
    EnKind m_enKind;
    int m_nLocationId;

    /// <summary>Where the hero was last seen. A player may open the map while the hero is walking through a portal.</summary>
    int m_nHeroLocationId;

    public static int PlayerLocationId => Data.MyHeroInfo?.LocationId ?? 0;

    protected override object[] Sources => [Hub, ToUI, War];

    protected override void InitializeUI()
    {
        m_nLocationId = m_nHeroLocationId = PlayerLocationId;
        (m_rtrMap, m_rtrPlayer) = (Get<Node>(c_strMap).Rect, Get<Node>(c_strMap + "/ImagePlayer").Rect);
        m_rtrMap.Node.Get<CsMapLocation>().Clicked = OnClickMap;
        foreach (
            var (enKind, strToggle, strText) in new[]
            {
                (EnKind.Npc, "ToggleNPC", "A29_TXT_00001"),
                (EnKind.Monster, "ToggleMonster", "A29_TXT_00002"),
                (EnKind.Portal, "TogglePortal", "A29_TXT_00003"),
            }
        )
        {
            var toggle = Get<Toggle>("PanelList/ToggleList/" + strToggle);
            GetLabel(toggle.Node, "Text").Text = Text(strText);
            toggle.SetSilently(enKind == m_enKind);
            toggle.Changed.Set(bOn => OnValueChangedList(bOn, enKind));
        }
        GetLabel("PanelList/TextNobody/Text").Text = Text("A29_TXT_NOBODY");
        InitializeFog();
    }

    /// <summary>The next time, the map starts with the hero's own area again.</summary>
    protected override void Hidden()
    {
        base.Hidden();
        m_nLocationId = PlayerLocationId;
        ScrollToTop();
        AllPathClear();
    }

    void OnEventMiniMapSelected(int nLocationId) => Choose(nLocationId);

    public void Choose(int nLocationId)
    {
        m_nLocationId = nLocationId;
        ScrollToTop();
        Redraw();
    }

    /// <summary>The hero has left the area, so close the menu.</summary>
    void OnEventPortalEnter(int nPortalId) => Hub.OnEventCloseAllPopup();

    void OnValueChangedList(bool bOn, EnKind enKind)
    {
        if (!bOn || enKind == m_enKind)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        m_enKind = enKind;
        Redraw();
    }

    void ScrollToTop() => Get<ScrollView>("PanelList/Scroll View").ToStart();

    [Hears(
        "EventNationWarMonsterBattleModeStart",
        "EventNationWarMonsterBattleModeEnd",
        "EventNationWarMonsterDead",
        "EventNationWarMonsterSpawn",
        "EventNationWarStart",
        "EventNationWarFinished"
    )]
    protected override void Draw()
    {
        DisplayMap();
        DisplayList();
        DisplayWar();
    }

    // The area

    /// <summary>From the maze, the areas above ground can be viewed as well.</summary>
    static bool IsMaze(int nLocationId) => UI.DungeonInNow == EnDungeon.UndergroundMaze && nLocationId == PlayerLocationId;

    static IMapPlace? PlaceOf(int nLocationId) =>
        IsMaze(nLocationId) ? Data.UndergroundMaze
        : nLocationId == Data.GuildTerritory?.LocationId ? Data.GuildTerritory
        : Data.GetContinentByLocationId(nLocationId);

    // Not stored: the route is drawn before the page itself when another area is selected.
    IMapPlace? Place => PlaceOf(m_nLocationId);
    float Magnification => Data.GetLocation(m_nLocationId)?.MinimapMagnification ?? 1;

    void DisplayMap()
    {
        var location = Data.GetLocation(m_nLocationId);
        UI.SetImage(m_rtrMap.Node, "GUI/PopupMap/img_minimap_" + m_nLocationId);
        if (Place is { } place)
            m_rtrMap.Size = new Vector2(place.XSize, place.ZSize) * Magnification;
        DisplayFog();
        m_listTaken.Refill([.. Marked.Select(goal => (ToMap(goal.Position), new Vector2(14, 12)))]);
        Rows.Fill(
            m_rtrMap.Node.Get("AreaList"),
            m_goMinimapText,
            IsMaze(m_nLocationId) || location == null ? [] : location.LocationAreaList,
            DisplayLocation
        );
        m_rtrPlayer.Node.Active = m_nLocationId == PlayerLocationId;
    }

    void DisplayLocation(Node label, CsLocationArea area)
    {
        label.Rect.Position = new(area.MinimapX + Inwards(area.MinimapX, area.Name), area.MinimapY);
        // The name moves up until it is above the icons.
        for (var i = 0; !(label.Active = HasRoom(label.Rect.Position + new Vector2(0, c_flAboveFoot), area.Name)) && i < 3; i++)
            label.Rect.Position += new Vector2(0, c_flLine);
        GetLabel(label, "Text").Text = $"<color={area.MinimapTextColorCode}>{area.Name}</color>";
    }

    /// <summary>How far a name has to be shifted to stay inside the map.</summary>
    float Inwards(float flMiddle, string strName)
    {
        var flLeast = strName.Length * c_flLetter / 2 + c_flRim;
        return flLeast * 2 > m_rtrMap.Size.X ? 0 : Math.Clamp(flMiddle, flLeast, m_rtrMap.Size.X - flLeast) - flMiddle;
    }

    bool HasRoom(Vector2 vtMiddle, string strName)
    {
        var vtSize = new Vector2(strName.Length * c_flLetter, c_flLine);
        // A name must not stick out of the fog halfway.
        if (
            Fog.IsFogEnabled
            && !(IsExplored(vtMiddle with { X = vtMiddle.X - vtSize.X / 2 }) && IsExplored(vtMiddle with { X = vtMiddle.X + vtSize.X / 2 }))
        )
            return false;
        if (
            m_listTaken.Exists(other =>
                Math.Abs(other.Middle.X - vtMiddle.X) * 2 < other.Size.X + vtSize.X
                && Math.Abs(other.Middle.Y - vtMiddle.Y) * 2 < other.Size.Y + vtSize.Y
            )
        )
            return false;
        m_listTaken.Add((vtMiddle, vtSize));
        return true;
    }

    /// <summary>Converts a world position to the map, measured from its lower left corner: x to the right, z upwards.</summary>
    Vector2 ToMap(Vector3 vtPos) =>
        Place is { } place ? new Vector2(vtPos.X - place.X, vtPos.Z - place.Z) * Magnification : default;

    bool IsExplored(Vector2 vtMap) =>
        Place is { } place && Fog.IsExploredWorld(vtMap.X / Magnification + place.X, vtMap.Y / Magnification + place.Z);

    // NPCs, monsters and portals

    /// <summary>Portals are always marked on the map, NPCs and monsters only while they are listed.</summary>
    IEnumerable<Goal> Marked => m_enKind == EnKind.Portal ? GoalsOf(m_enKind) : [.. GoalsOf(EnKind.Portal), .. GoalsOf(m_enKind)];

    void DisplayList()
    {
        var goals = GoalsOf(m_enKind).ToList();
        Get<Node>("PanelList/TextNobody").Active = goals.Count == 0;
        Rows.Fill(Get<Node>("PanelList/Scroll View/Viewport/Content"), m_goMinimapSlot, goals, CreateSlot);
        Rows.Fill(m_rtrMap.Node.Get("IconList"), m_goMinimapIcon, Marked, CreateIcon);
    }

    IEnumerable<Goal> GoalsOf(EnKind enKind) =>
        m_nLocationId == Data.GuildTerritory?.LocationId ? enKind == EnKind.Npc ? PeopleOfGuild : []
        : Data.GetContinentByLocationId(m_nLocationId) is not { } continent ? []
        : enKind switch
        {
            EnKind.Portal => Data.GetPortalList(continent.ContinentId)
                .Select(portal => new Goal(
                    enKind,
                    portal.Name,
                    portal.Name,
                    portal.Position,
                    continent.ContinentId,
                    portal.PortalId
                )),
            EnKind.Monster => continent.ContinentMapMonsterList.Where(monster => monster.MonsterInfo != null).Select(monster => new Goal(
                enKind,
                monster.MonsterInfo.Name,
                Text("A29_TXT_01001", monster.MonsterInfo.Level, monster.MonsterInfo.Name),
                new(monster.XPosition, monster.YPosition, monster.ZPosition), continent.ContinentId)),
            _ => Data.NpcInfoList.Where(npc => npc.ContinentId == continent.ContinentId)
                .Select(npc => new Goal(
                    enKind,
                    npc.Name,
                    Text("A29_TXT_01002", npc.Nick, npc.Name),
                    npc.Position,
                    continent.ContinentId
                )),
        };

    IEnumerable<Goal> PeopleOfGuild =>
        Data.GuildTerritory?.GuildTerritoryNpcList.Select(npc => new Goal(EnKind.Npc, npc.Name, npc.Name, npc.Position, m_nLocationId))
        ?? [];

    static string PictureOf(Goal goal) =>
        "GUI/PopupMap/ico_map_"
        + goal.Kind switch
        {
            EnKind.Portal => "portal",
            EnKind.Monster => "monster",
            _ => "npc",
        };

    void CreateSlot(Node slot, Goal goal)
    {
        UI.SetImage(slot.Get("Image"), PictureOf(goal));
        GetLabel(slot, "Text").Text = goal.Text;
        GetLabel(slot, "ButtonMove/Text").Text = Text("A29_BTN_00001");
        Bind(slot.Get<Button>("ButtonMove"), () => OnClickMapMove(goal));
    }

    void CreateIcon(Node icon, Goal goal)
    {
        icon.Rect.Position = ToMap(goal.Position);
        UI.SetImage(icon.Get("ImageIcon"), PictureOf(goal));
        var label = GetLabel(icon, "Text");
        var flAside = Inwards(icon.Rect.Position.X, goal.Name);
        label.Rect.Position = label.Rect.Position with { X = flAside };
        var vtName = icon.Rect.Position + new Vector2(flAside, -c_flBelowIcon);
        (label.Text, label.Node.Active) = (goal.Name, HasRoom(vtName, goal.Name));
    }

    // Updated every frame

    void FollowHero()
    {
        if (m_nHeroLocationId == PlayerLocationId)
            return;
        if (m_nLocationId == m_nHeroLocationId)
            Choose(PlayerLocationId);
        m_nHeroLocationId = PlayerLocationId;
    }

    protected override void Update()
    {
        base.Update();
        FollowHero();
        SetupFogForHeroMap();
        if (Data.MyHeroTransform is var hero && hero != null)
        {
            m_rtrPlayer.Position = ToMap(hero.Position);
            m_rtrPlayer.Turn = hero.Angles.Y;
            UpdatePathPos();
            Fog.Tick(hero.Position.X, hero.Position.Z, PlayerLocationId);
        }
        m_fogOverlay?.RefreshIfNeeded();
    }
}
