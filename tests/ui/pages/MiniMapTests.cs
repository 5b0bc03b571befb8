/*
 * Walks the hero away from the quest's NPC and checks that the arrow on the round map points the
 * way that the 3D scene gives. Ahead turns both directions into degrees, so the arrow's distance
 * from the centre doesn't matter.
 */
using Mrvn;
using Server;

namespace Tests.Views;

public sealed class MiniMapTests : PageTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 12;

    Rect Map(string part) => Me.Do(() => Scenes.GetNode("PanelMiniMap").Get("ImageMask/" + part).Rect);

    /// <summary>The angle in degrees between the top of the map, which is the camera's direction, and a point.</summary>
    static float Ahead(float x, float y) => MathF.Atan2(x, y) * 180 / MathF.PI;

    [Fact]
    public void The_arrow_at_the_edge_points_to_the_next_step_of_the_main_quest()
    {
        Assert.False(Me.Shown("PanelMiniMap/ImageMask/ImageArrow")); // the quest's NPC is right beside the hero
        Me.Walk(new(-1, 0, 30));
        Until(() => Me.Shown("PanelMiniMap/ImageMask/ImageArrow"));
        Picture("minimap");
        // The way and the camera are taken in one call, so they belong to the same moment.
        var (way, camera) = Me.Do(() =>
            (
                CsMainQuestManager.Instance.MainQuest!.StartNpc.Position - CsGameData.Instance.MyHeroTransform!.Position,
                CsIngameData.Instance.InGameCamera!.Node
            )
        );
        var (forward, right) = Me.Do(() => (camera.Forward, camera.Right));
        var arrow = Me.Do(() => Map("ImageArrow").Position);
        // The camera's forward is flattened and made length 1 again, or its tilt would shorten
        // that part and turn the angle. Straight ahead gives 0 degrees, right gives 90.
        Assert.Equal(
            Ahead(Vector3.Dot(way, right), Vector3.Dot(way with { Y = 0 }, Vector3.Normalize(forward with { Y = 0 }))),
            Ahead(arrow.X, arrow.Y),
            3f
        );
        Assert.Equal(
            Me.Do(() => CsGameData.Instance.ListNpcObjectInfo.Count),
            Me.Do(() => Map("ImageMinimap/NpcList").Node.Children.Length)
        );
    }
}
