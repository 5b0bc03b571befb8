using Mrvn;
using Server;

namespace Tests.Views;

public sealed class MiniMapTests : PageTest
{
    protected override void Prepare(Hero hero) => hero.Sheet.Level = 12;

    Rect Map(string part) => Me.Do(() => Scenes.GetNode("PanelMiniMap").Get("ImageMask/" + part).Rect);

    /// <summary>Degrees between what the map shows above the hero and something else; the world as the camera sees it.</summary>
    static float Ahead(float x, float y) => MathF.Atan2(x, y) * 180 / MathF.PI;

    [Fact]
    public void The_arrow_on_the_rim_points_where_the_quest_goes_on()
    {
        Assert.False(Me.Shown("PanelMiniMap/ImageMask/ImageArrow"));        // the quest's person stands beside the hero
        Me.Walk(new(-1, 0, 30));
        Until(() => Me.Shown("PanelMiniMap/ImageMask/ImageArrow"));
        Picture("minimap");
        var (way, camera) = Me.Do(() => (CsMainQuestManager.Instance.MainQuest!.StartNpc.Position - CsGameData.Instance.MyHeroTransform!.Position, CsIngameData.Instance.InGameCamera!.Node));
        var (forward, right) = Me.Do(() => (camera.Forward, camera.Right));
        var arrow = Me.Do(() => Map("ImageArrow").Position);
        Assert.Equal(Ahead(Vector3.Dot(way, right), Vector3.Dot(way with { Y = 0 }, Vector3.Normalize(forward with { Y = 0 }))), Ahead(arrow.X, arrow.Y), 3f);
        Assert.Equal(Me.Do(() => CsGameData.Instance.ListNpcObjectInfo.Count), Me.Do(() => Map("ImageMinimap/NpcList").Node.Children.Length));
    }
}
