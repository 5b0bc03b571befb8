/*
 * Draws the map as a picture that slides and turns behind the hero, who stays in the middle.
 * DisPlayMiniMap decides whether the place has changed, and MinimapChange then loads its picture,
 * size, name and portals. Update runs each frame and moves the map, the units and the quest arrow.
 * They share ConvertPosition, which depends on m_place and m_flMinimapMagnification, so handlers
 * that also refresh the quest mark call DisPlayMiniMap before UpdatePathPos.
 */
namespace Mrvn;

/// <summary>
/// The map, centred on the hero, with nearby units, portals and the next step of the main quest. Map positions are measured from the map's
/// lower left corner.
/// </summary>
public partial class CsPanelMiniMap : HudPanel
{
    const string c_strMap = "ImageMask/ImageMinimap";
    const string c_strCamera = "GUI/MainUI/ico_camera_";

    static readonly Color s_colorHome = Color.Of(206, 170, 139, 255), s_colorNeutral = Color.Of(245, 205, 75);

    Rect m_rtrMap;
    Rect m_rtrPlayer;
    Toggle m_toggleMinimapRotation;
    EnCameraMode m_enCameraMode;

    /// <summary>The place on display, and the number of map units per metre.</summary>
    IMapPlace? m_place;
    float m_flMinimapMagnification = 1;
    /// <summary>
    /// Together with m_strFloor, these two identify what is on display; DisPlayMiniMap compares
    /// them to skip needless reloads.
    /// </summary>
    int m_nLocationId;
    int m_nLocationParam;

    /// <summary>The floors of a tower are the same place with different names.</summary>
    string? m_strFloor;
    (int X, int Z)? m_spot;

    protected override object[] Sources => [Hub, ToUI, MainQuests, Dungeons];

    protected override void InitializeUI()
    {
        (m_rtrMap, m_rtrPlayer) = (Get<Node>(c_strMap).Rect, Get<Node>("ImageMask/ImagePlayer").Rect);
        m_rtrMap.Anchor(.5f, .5f);
        // Both steps must precede DisPlayMiniMap and UpdatePathPos below, which use the icon lists
        // and quest marks found here.
        InitializeIcons();
        InitializeQuest();
        var front = Get<Button>("ImageFront");
        front.Enabled = MenuButtons.IsOffered(EnMainMenu.Minimap, EnSubMenu.MinimapArea);
        Bind(front, OnClickOpenMap);
        front.Get<Shortcut>().Uncover = () => MenuFrame.MakeWay(EnMainMenu.Minimap);
        m_enCameraMode = CsIngameData.Instance.CameraMode;
        Bind(Get<Button>("ButtonCamera"), OnClickCameraModeChange);
        DisplayCameraMode();
        // Needs no callback, because Update reads the state of this toggle every frame.
        m_toggleMinimapRotation = InitializeToggle("ToggleMinimapRotation", true, null);
        InitializeToggle("ToggleOtherUserView", CsIngameData.Instance.OtherHeroView, ToIngame.OnEventOtherHeroView);
        DisPlayMiniMap(false);
        UpdatePathPos();
    }

    // The place

    [Hears("EventPrevContinentEnter", "EventSceneLoadComplete", "EventAccepted", "EventExecuteDataUpdated", "EventCompleted")]
    void OnPlaceOrQuestChanged()
    {
        DisPlayMiniMap(false);
        UpdatePathPos();
    }

    void OnEventNationTransmission() => DisPlayMiniMap(true);

    void OnEventDungeonNextFloor()
    {
        DisPlayMiniMap(true);
        UpdatePathPos();
    }

    /// <summary>
    /// Does nothing while location, entrance parameter and floor name are unchanged, unless bReset
    /// forces a reload.
    /// </summary>
    void DisPlayMiniMap(bool bReset)
    {
        var dungeon = CsDungeonKind.Now ?? CsDungeonKind.Waking;
        if (
            !bReset
            && (m_nLocationId, m_nLocationParam, m_strFloor) == (MyHero.LocationId, MyHero.InitEntranceLocationParam, dungeon?.PlaceName)
        )
            return;
        (m_nLocationId, m_nLocationParam, m_strFloor) = (MyHero.LocationId, MyHero.InitEntranceLocationParam, dungeon?.PlaceName);
        // The pattern also matches when dungeon is null, so the button stays visible outside
        // dungeons.
        Get<Node>("ButtonCamera").Active = dungeon is not { View: EnDungeonView.Along };
        // Keep the last map if the place is unknown.
        IMapPlace? outside =
            m_nLocationId == Data.GuildTerritory?.LocationId ? Data.GuildTerritory : Data.GetContinentByLocationId(m_nLocationId);
        // The guild territory or a continent wins over the dungeon's place. The identifying values
        // are already stored, so an unknown place is looked up again only when one of them changes
        // or bReset is set.
        if ((outside ?? dungeon?.Place) is { } place)
            MinimapChange(place);
    }

    void MinimapChange(IMapPlace place)
    {
        m_place = place;
        m_flMinimapMagnification = Data.GetLocation(m_nLocationId)?.MinimapMagnification ?? 1;
        UI.SetImage(Get<Node>(c_strMap), "GUI/PopupMap/img_minimap_" + m_nLocationId);
        // A place of 500 by 300 metres at magnification 0.5 gives a map of 250 by 150.
        m_rtrMap.Size = new Vector2(place.XSize, place.ZSize) * m_flMinimapMagnification;
        GetLabel("ImageName/TextName").Text = place is IDungeonPlace && m_strFloor != null ? m_strFloor : place.Name;
        DisplayNation(place is CsContinent);
        // For anything but a continent the list is empty, which still clears the portals of the
        // previous place.
        DrawPortals(place is CsContinent continent ? Data.GetPortalList(continent.ContinentId) : []);
    }

    void DisplayNation(bool bLand)
    {
        var label = GetLabel("ImageName/TextNation");
        // If the entrance parameter matches no nation, the hero's own nation is used. Neutral
        // ground overrides both below.
        var nation = Data.GetNation(m_nLocationParam) ?? MyHero.Nation;
        label.Node.Active = bLand && (nation != null || MyHero.IsOnNeutralGround);
        (label.Text, label.Color) =
            MyHero.IsOnNeutralGround ? (Text("UI_MAP_NEUTRAL"), s_colorNeutral)
            : (nation?.Name ?? "", nation == MyHero.Nation ? s_colorHome : UI.ColorRed);
    }

    /// <summary>Converts a world position to a map position.</summary>
    Vector2 ConvertPosition(Vector3 vtPos) =>
        m_place == null ? default : new Vector2(vtPos.X - m_place.X, vtPos.Z - m_place.Z) * m_flMinimapMagnification;

    // Each frame the map is centred on the hero. With rotation on, the camera's direction is up.

    protected override void Update()
    {
        if (Data.MyHeroTransform is var hero && hero == null || m_place == null)
            return;
        var camera = CsIngameData.Instance.InGameCamera;
        var flTurn = m_toggleMinimapRotation.On && camera != null ? camera.Node.Angles.Y : 0;
        // The cast cuts off the fraction, so the text is rebuilt only when a whole metre changes.
        var spot = ((int)hero.Position.X, (int)hero.Position.Z);
        if (m_spot != spot)
        {
            m_spot = spot;
            GetLabel("TextLocation").Text = $"{spot.Item1},{spot.Item2}";
        }
        // The pivot is a fraction of the map size. A hero 100 metres from the place's X at
        // magnification 2 is at 200, which on a map 800 wide gives 0.25. As the map is anchored at
        // the centre of its parent, this puts the hero there and makes the map turn around the
        // hero.
        m_rtrMap.Pivot = ConvertPosition(hero.Position) / m_rtrMap.Size;
        m_rtrMap.Turn = -flTurn;
        // The marker is not a child of the map, so it has to subtract the camera's turn itself:
        // hero at 120 degrees and camera at 90 gives 30.
        m_rtrPlayer.Turn = hero.Angles.Y - flTurn;
        DrawUnits(flTurn);
        QuestArrow(ConvertPosition(hero.Position), flTurn);
    }

    // Buttons

    Toggle InitializeToggle(string strToggle, bool bNow, Action<bool>? change)
    {
        var toggle = Get<Toggle>(strToggle);
        var background = toggle.Get<Node>("Background").Rect;
        // The background is the "off" look, so it is transparent while the toggle is on.
        background.Alpha = bNow ? 0 : 1;
        // The state is set before the handler is attached, so building the panel neither calls
        // change nor plays the sound.
        toggle.SetSilently(bNow);
        toggle.Changed.Set(bOn =>
        {
            change?.Invoke(bOn);
            UI.PlayUISound(EnUISoundType.Toggle);
            background.Alpha = bOn ? 0 : 1;
        });
        return toggle;
    }

    void OnClickOpenMap()
    {
        if (GoTo.CanSetOff())
            Hub.OnEventPopupOpen(EnMainMenu.Minimap, EnSubMenu.MinimapArea, null);
    }

    void OnClickCameraModeChange()
    {
        // Steps to the next enum value and returns from Camera2D to CameraAuto, so the modes in
        // this cycle need consecutive values with Camera2D last.
        m_enCameraMode = m_enCameraMode == EnCameraMode.Camera2D ? EnCameraMode.CameraAuto : m_enCameraMode + 1;
        DisplayCameraMode();
        ToIngame.OnEventChangeCameraState(m_enCameraMode);
    }

    /// <summary>
    /// The number of the mode is part of the image name, so a new mode needs an image with its
    /// number.
    /// </summary>
    void DisplayCameraMode() => UI.SetImage(Get<Node>("ButtonCamera/Image"), c_strCamera + (int)m_enCameraMode);
}
