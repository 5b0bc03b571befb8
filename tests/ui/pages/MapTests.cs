using ClientCommon;
using Mrvn;
using Mrvn.MapFog;
using Server;

namespace Tests.Views;

/// <summary>The map of the land: where the hero was, where he wants to go, and the other lands and nations.</summary>
public sealed class MapTests : PageTest
{
    const string Map = "MapArea/PanelMap/ImageBackGround/ImageMap";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 30;

    void OpenMap()
    {
        Open(EnMainMenu.Minimap, EnSubMenu.MinimapArea);
        Until(() => Me.Shown("MapArea"));
        Steps(6);
    }

    bool Knows(float x, float z) => Me.Do(() => CsMapFogManager.Instance.IsExploredWorld(x, z));

    /// <summary>A press on the point of the map that shows this place of the world.</summary>
    void TapPlace(float x, float z)
    {
        Me.Do(() =>
        {
            var map = Scenes.GetNode(Map).Rect;
            var at = map.ToScreen(map.Local.Min + new Vector2(x + 100, z + 100) / 200 * map.Size);
            Me.App.Input.Tap(at.X, at.Y);
        });
        Steps(4);
    }

    [Fact]
    public void A_press_on_a_meadow_leads_there_along_dots()
    {
        OpenMap();
        Picture("map");
        TapPlace(0, 12);
        Until(() => Me.Do(() => Scenes.GetNode(Map + "/EnableMoveList").Children.Length) > 3);
        var dots = Me.Do(() => Scenes.GetNode(Map + "/EnableMoveList").Children.Length);
        Picture("map-way");
        Until(() => Vector2.Distance(new(Me.Position.X, Me.Position.Z), new(0, 12)) < 3, 60);
        Steps(30);
        Assert.Equal(0, Me.Do(() => Scenes.GetNode(Map + "/EnableMoveList").Children.Length));
        Assert.False(Me.Shown(Map + "/ImageLastPoint"));
        TapPlace(-99, 99);                                      // rock
        Assert.True(Me.Shown("PanelToast") || Me.Do(() => CsGameData.Instance.PathCornerByAutoMove) == null);

        Tap("MapArea/PanelList/ToggleList/ToggleMonster");
        Assert.StartsWith("Lv. ", Read("MapArea/PanelList/Scroll View/Viewport/Content/MapSlot0/Text"));
        Tap("MapArea/PanelList/Scroll View/Viewport/Content/MapSlot0/ButtonMove");
        Assert.NotNull(Me.Do(() => CsGameData.Instance.PathCornerByAutoMove));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_way_is_uncovered_although_nobody_looked_at_the_map()
    {
        Me.Walk(new(0, 1, 24));
        Until(() => Me.Position.Z > 22, 60);
        OpenMap();
        Until(() => Knows(0, -22));
        Steps(2);
        Assert.Contains(Me.Do(() => Scenes.GetNode(Map + "/IconList").Children), icon => Me.Shown($"{Map}/IconList/{icon.Name}/Text"));
        Assert.True(Knows(0, 0) && Knows(0, 24));
        Assert.False(Knows(80, 80));
        Picture("map-fog");

        // The device has forgotten it, the server hasn't.
        var folder = Me.Do(() => Path.Combine(Device.DataFolder, "Fog"));
        Assert.Single(Directory.GetFiles(folder));
        Directory.Delete(folder, recursive: true);
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Me.Do(() => CsMapFogManager.Instance.Shutdown());
        OpenMap();
        Until(() => Knows(0, -22));
        Assert.Single(Directory.GetFiles(folder));

        // News of a land that the map hasn't shown add to what its file knows.
        byte[] Seen(int from) => [.. Enumerable.Range(0, 128 * 128).Select(i => (byte)(i >= from && i < from + 128 ? 0 : 255))];
        Me.Hear(new SEBMapFogRevealedEventBody { locationId = 5, width = 128, height = 128, fog = Seen(0) });
        Me.Hear(new SEBMapFogRevealedEventBody { locationId = 5, width = 128, height = 128, fog = Seen(512) });
        Me.Do(() => Hub.OnEventMiniMapSelected(5));
        Steps(4);
        Assert.Equal(256 / (128f * 128), Me.Do(() => CsMapFogManager.Instance.ActiveSession!.Data.ExploredRatio), 3);
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_charts_lead_to_other_lands_and_abroad()
    {
        Open(EnMainMenu.Minimap, EnSubMenu.MinimapMap);
        Until(() => Me.Shown("MapContinent"));
        Steps(4);
        Picture("map-lands");
        Assert.True(Me.Shown("MapContinent/Button1/ImagePlayerPosition"));
        Tap("MapContinent/Button6");
        Until(() => Me.Shown("MapArea"));
        Steps(4);
        Assert.Equal("Gilder Wood", Me.Do(() => CsGameData.Instance.GetContinentByLocationId(CsMapFogManager.Instance.ActiveLocationId)!.Name));
        Assert.False(Me.Shown(Map + "/ImagePlayer"));

        Me.Do(() => CsUIManager.Instance.Get<CsPopupMain>()!.SetSubMenuTap(EnSubMenu.MinimapWorld));
        Until(() => Me.Shown("MapNation"));
        Steps(4);
        Picture("map-nations");
        Assert.True(Me.Shown("MapNation/PanelNation1/ImagePlayerNation"));
        Tap("MapNation/PanelNation2/ButtonNation");
        Assert.False(Me.Shown("MapNation"));
        Until(() => Me.Stands && Game.People.Hero(Me.HeroId)!.Place?.NationId == 2, 400);
        Assert.Empty(Me.Errors);
    }
}
