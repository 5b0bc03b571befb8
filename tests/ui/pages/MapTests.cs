/*
 * Drives the map pages of a running client and compares what they show with the client's fog and
 * game data and with the server's hero. Each test opens a page through the menu, taps nodes or raw
 * screen points, and then polls with Until, because walking, travelling and the server's answers
 * take many steps. Client state is read inside Me.Do, while the server's hero is moved inside
 * Game.Run. OpenMap must come before TapPlace, Dots or a path that starts with Map, since these
 * look up nodes of the open area page.
 */
using ClientCommon;
using Mrvn;
using Mrvn.MapFog;
using Server;

namespace Tests.Views;

/// <summary>The maps: explored areas, walking to a place, and travel to other continents and nations.</summary>
public sealed class MapTests : PageTest
{
    /// <summary>
    /// The picture's Rect is also the area to which TapPlace scales world positions, so markers and
    /// taps share one frame of reference.
    /// </summary>
    const string Map = "MapArea/PanelMap/ImageBackGround/ImageMap";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 30;

    void OpenMap()
    {
        Open(EnMainMenu.Minimap, EnSubMenu.MinimapArea);
        Until(() => Me.Shown("MapArea"));
        Steps(6);
    }

    /// <summary>
    /// Counts the nodes below the route's parent, so 0 means that the dots have been taken away and
    /// no route is left.
    /// </summary>
    int Dots => Me.Do(() => Scenes.GetNode(Map + "/EnableMoveList").Children.Length);

    bool Knows(float x, float z) => Me.Do(() => CsMapFogManager.Instance.IsExploredWorld(x, z));

    /// <summary>Taps the point on the map that stands for this place in the world.</summary>
    /// <param name="dragged">how far the map is dragged by it, in pixels</param>
    void TapPlace(float x, float z, float dragged = 0)
    {
        Me.Do(() =>
        {
            // The world reaches from -100 to 100 on both axes, so adding 100 and dividing by 200
            // gives a fraction of the picture. The place (0, 9) becomes (0.5, 0.545) of its size,
            // counted from Local.Min and then turned into screen pixels.
            var map = Scenes.GetNode(Map).Rect;
            var at = map.ToScreen(map.Local.Min + new Vector2(x + 100, z + 100) / 200 * map.Size);
            Me.App.Input.Press(at.X, at.Y);
            // With dragged = 0 this move stays on the spot and the release counts as a tap. With
            // 40 the finger has slid, and the first test expects that no path comes of it.
            Me.App.Input.Move(at.X + dragged, at.Y);
            Me.App.Input.Release(at.X + dragged, at.Y);
        });
        Steps(4);
    }

    [Fact]
    public void Tapping_the_map_sends_the_hero_there_along_a_dotted_route()
    {
        OpenMap();
        Picture("map");
        TapPlace(0, 12, dragged: 40);
        Assert.Null(Me.Do(() => CsGameData.Instance.PathCornerByAutoMove));
        TapPlace(0, 9);
        Until(() => Dots > 3);
        Picture("map-way");
        // The dots go as the hero walks along the route, so the count falls to 0 shortly before he
        // arrives. The longer limit of 60 covers the walk.
        Until(() => Dots == 0, 60);
        Steps(1);
        Assert.Equal(0, Dots); // the route isn't drawn again for the last steps
        // Only X and Z are compared, as the tapped place has no height.
        Until(() => Vector2.Distance(new(Me.Position.X, Me.Position.Z), new(0, 9)) < 3, 60);
        Steps(30);
        Assert.Equal(0, Dots);
        Assert.False(Me.Shown(Map + "/ImageLastPoint"));
        // Either a message or a missing path is accepted here, since both mean that the hero
        // doesn't set off for a place he can't reach.
        TapPlace(-99, 99); // solid rock
        Assert.True(Me.Shown("PanelToast") || Me.Do(() => CsGameData.Instance.PathCornerByAutoMove) == null);

        Tap("MapArea/PanelList/ToggleList/ToggleMonster");
        Assert.StartsWith("Lv. ", Read("MapArea/PanelList/Scroll View/Viewport/Content/MapSlot0/Text"));
        // A row of the monster list starts the same automatic walk as a tap on the picture, so the
        // path must exist again.
        Tap("MapArea/PanelList/Scroll View/Viewport/Content/MapSlot0/ButtonMove");
        Assert.NotNull(Me.Do(() => CsGameData.Instance.PathCornerByAutoMove));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_dotted_route_leads_to_where_the_hero_is_going_now()
    {
        OpenMap();
        TapPlace(0, 9);
        Until(() => Dots > 3);
        // The party leader calls, and the player has chosen to follow at once.
        Me.Do(() =>
            CsGameEventToIngame.Instance.OnEventPartyCalled(Me.Hero.LocationId, Me.Hero.InitEntranceLocationParam, new(0, 1, 24))
        );
        Steps(4);
        // The call leads to (0, 24), which is (0.5, 0.62) of the picture. The place tapped before,
        // (0, 9), would be at 0.545, so a marker left there would be off by 0.075 of the height.
        var goal = Me.Do(() => new Vector2(100, 124) / 200 * Scenes.GetNode(Map).Rect.Size);
        Assert.InRange(Vector2.Distance(goal, Me.Do(() => Scenes.GetNode(Map + "/ImageLastPoint").Rect.Position)), 0, 17);
    }

    [Fact]
    public void The_map_is_uncovered_along_the_heros_way_even_while_it_is_closed()
    {
        // The walk ends before the page is opened for the first time, so what is known at (0, 0)
        // and (0, 24) was uncovered without it.
        Me.Walk(new(0, 1, 24));
        Until(() => Me.Position.Z > 22, 60);
        OpenMap();
        Until(() => Knows(0, -22));
        Steps(2);
        Assert.Contains(Me.Do(() => Scenes.GetNode(Map + "/IconList").Children), icon => Me.Shown($"{Map}/IconList/{icon.Name}/Text"));
        Assert.True(Knows(0, 0) && Knows(0, 24));
        // A place far from the way must stay covered, or a map that is simply open everywhere
        // would pass too.
        Assert.False(Knows(80, 80));
        Picture("map-fog");

        // The device has lost its copy, but the server still has one.
        var folder = Me.Do(() => Path.Combine(Device.DataFolder, "Fog"));
        Assert.Single(Directory.GetFiles(folder));
        Directory.Delete(folder, recursive: true);
        // The folder is deleted first, then Shutdown drops what the manager holds in memory. Only
        // after both can the explored places come from nowhere but the server, and the single file
        // found afterwards shows that the copy was written again.
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Me.Do(() => CsMapFogManager.Instance.Shutdown());
        OpenMap();
        Until(() => Knows(0, -22));
        Assert.Single(Directory.GetFiles(folder));

        // Updates for an area that hasn't been shown yet are added to its file.
        byte[] Seen(int from) => [.. Enumerable.Range(0, 128 * 128).Select(i => (byte)(i >= from && i < from + 128 ? 0 : 255))];
        // In the fog bytes 0 is explored and 255 is covered. Each call uncovers 128 cells, one
        // row: Seen(0) the cells 0 to 127, and Seen(512) the row that starts at 4 * 128.
        Me.Hear(new SEBMapFogRevealedEventBody { locationId = 5, width = 128, height = 128, fog = Seen(0) });
        Me.Hear(new SEBMapFogRevealedEventBody { locationId = 5, width = 128, height = 128, fog = Seen(512) });
        Me.Do(() => Hub.OnEventMiniMapSelected(5));
        Steps(4);
        // Two rows of 128 cells out of 16,384 make 0.0156. If the second update had replaced the
        // first, the ratio would be 0.0078, which differs at three decimals.
        Assert.Equal(256 / (128f * 128), Me.Do(() => CsMapFogManager.Instance.ActiveSession!.Data.ExploredRatio), 3);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_map_opened_in_a_portal_shows_the_place_behind_it()
    {
        var portal = Data.portals.First(portal => portal.continentId == 1);
        // The server's hero is put on the portal before the client reports entering it, so both
        // sides agree on where he is.
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Position = new(portal.xPosition, portal.yPosition, portal.zPosition));
        Me.Do(() => CsGameEventToUI.Instance.OnEventPortalEnter(portal.portalId));
        Open(EnMainMenu.Minimap, EnSubMenu.MinimapArea);
        // The hero still stands in the old place for a moment. Without waiting for him to leave,
        // the next condition could be met before the journey has begun.
        Until(() => !Me.Stands);
        Until(() => Me.Stands && Me.Shown("MapArea"));
        Steps(4);
        Assert.Equal(Me.Hero.LocationId, Me.Do(() => CsMapFogManager.Instance.ActiveLocationId));
    }

    [Fact]
    public void The_overview_maps_lead_to_other_continents_and_nations()
    {
        Open(EnMainMenu.Minimap, EnSubMenu.MinimapMap);
        Until(() => Me.Shown("MapContinent"));
        Steps(4);
        Picture("map-lands");
        Assert.True(Me.Shown("MapContinent/Button1/ImagePlayerPosition"));
        var portal = Data.portals.First(portal => portal.continentId == 1);
        Game.Run(() => Game.People.Hero(Me.HeroId)!.Position = new(portal.xPosition, portal.yPosition, portal.zPosition));
        Me.Do(() => CsGameEventToUI.Instance.OnEventPortalEnter(portal.portalId));
        Until(() => !Me.Stands);
        Until(() => Me.Stands);
        Steps(4);
        // The marker belongs to the land where the hero is, so it must leave the first button once
        // he has gone through the portal.
        Assert.False(Me.Shown("MapContinent/Button1/ImagePlayerPosition"));
        string[] signs = ["MapContinent/PanelNation/TextNation", "PanelMiniMap/ImageName/TextNation"];
        Assert.All(signs, sign => Assert.Equal("Neutral ground", Me.Do(() => Scenes.GetNode(sign).Get<Label>().Text)));
        // The area page now shows a land in which the hero isn't, which is why no player marker
        // may appear on it below.
        Tap("MapContinent/Button6");
        Until(() => Me.Shown("MapArea"));
        Steps(4);
        Assert.Equal(
            "Gilder Wood",
            Me.Do(() => CsGameData.Instance.GetContinentByLocationId(CsMapFogManager.Instance.ActiveLocationId)!.Name)
        );
        Assert.False(Me.Shown(Map + "/ImagePlayer"));

        Me.Do(() => CsUIManager.Instance.Get<CsPopupMain>()!.SetSubMenuTap(EnSubMenu.MinimapWorld));
        Until(() => Me.Shown("MapNation"));
        Steps(4);
        Picture("map-nations");
        Assert.True(Me.Shown("MapNation/PanelNation1/ImagePlayerNation"));
        Tap("MapNation/PanelNation2/ButtonNation");
        Assert.False(Me.Shown("MapNation"));
        // Standing alone proves nothing, as he also stands before he leaves. The server's NationId
        // shows that he has arrived, and the limit is long because the tap only starts the
        // journey.
        Until(() => Me.Stands && Game.People.Hero(Me.HeroId)!.Place?.NationId == 2, 400);
        Assert.Empty(Me.Errors);
    }
}
