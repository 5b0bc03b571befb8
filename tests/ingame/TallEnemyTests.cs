/*
 * Checks where the camera stands and what it shows when the hero faces enemies, most of them the
 * tall LongShadow. Each test first creates a camera, lets some time run, adds a monster and looks
 * again. Seen turns a place in the world into a fraction of the picture, and IsInside decides
 * whether that lies far enough from the edges. FightBeforeRocks builds the terrain for the tests
 * with an obstacle behind the hero.
 */
using Mrvn;
using static Tests.Space.Yard;

namespace Tests.Ingame;

/// <summary>The camera shows the hero and the enemy completely, whatever the enemy's size.</summary>
public class TallEnemyTests : PlayerTest
{
    const int Width = 1280, Height = 720;

    CsInGameCamera Camera() => Camera<CsInGameCamera>();

    /// <summary>
    /// The screen gets the same size by which Seen divides, so the fractions are right. The
    /// engine's camera is added before T, on the same node, which carries the main camera's tag.
    /// </summary>
    T Camera<T>()
        where T : CsInGameCamera, new()
    {
        App.Screen.Pixels = new(Width, Height);
        var node = new Node("Main Camera") { Tag = "MainCamera" };
        node.Add<Camera>();
        return node.Add<T>();
    }

    /// <summary>
    /// Pixel (640, 360) becomes (.5, .5). A point that is not in front of the camera becomes (-1,
    /// -1), which IsInside rejects.
    /// </summary>
    static Vector2 Seen(Vector3 at) =>
        Engine.Camera.Main!.ToScreen(at) is { Z: > 0 } point ? new(point.X / Width, point.Y / Height) : new(-1);

    /// <summary>
    /// Leaves a margin of 5 % at the left and right, and of 12 % and 10 % at the two ends of the
    /// vertical axis.
    /// </summary>
    static bool IsInside(Vector2 at) => at is { X: > .05f and < .95f, Y: > .12f and < .9f };

    [Fact]
    public void The_camera_shows_every_monsters_head_and_the_heros_feet()
    {
        Camera();
        // Failures are collected, so that one run names every monster that doesn't fit.
        var missing = new List<string>();
        foreach (var info in Data.MonsterInfoList)
        {
            Hero.Node.Position = At(0, 0);
            var foe = Monster(info.MonsterId, At(info.AttackStopRange, 0));
            Hero.Node.LookAt(foe.Node.Position);
            Hero.SelectTargetEnemy(foe.Node, true);
            Run(3);
            var (head, feet) = (Seen(foe.Node.Position + Vector3.UnitY * foe.Find<Figure>()!.Height), Seen(Place));
            if (!IsInside(head) || !IsInside(feet)) missing.Add($"{info.Name} ({info.MonsterId}): head {head}, hero {feet}");
            // The target is released and the monster destroyed at once, so the next one is judged
            // alone.
            Hero.ResetTarget();
            foe.Node.DestroyNow();
        }
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    [Fact]
    public void The_players_view_returns_after_the_fight()
    {
        var camera = Camera();
        camera.CameraMode = EnCameraMode.Camera3D;
        (camera.Zoom, camera.UpAndDown, camera.RightAndLeft) = (1.2f, .1f, 1.5f);
        Run(2);
        // The offset is relative to the hero, so it can be compared again after the fight.
        var (own, turn) = (camera.Node.Position - Place, camera.Node.Rotation);
        // The forward direction is flattened but not normalized, so the monster stands at most 5
        // away, and nearer the steeper the camera looks down.
        var foe = Monster(SampleWorld.FieldBossFacts.LongShadow, Place + camera.Node.Forward with { Y = 0 } * 5);
        Hero.SelectTargetEnemy(foe.Node, true);
        Run(3);
        Assert.True((camera.Node.Position - Place).Length() > own.Length() + 1);
        foe.Dead = true;
        Run(5);
        Assert.Equal((1.2f, .1f, 1.5f), (camera.Zoom, camera.UpAndDown, camera.RightAndLeft));
        Assert.True(Vector3.Distance(own, camera.Node.Position - Place) < .05f, $"{own} {camera.Node.Position - Place}");
        // A quaternion and its negative describe the same rotation, hence the absolute value.
        Assert.True(MathF.Abs(Quaternion.Dot(turn, camera.Node.Rotation)) > .9999f);
    }

    [Fact]
    public void The_camera_keeps_its_distance_when_the_hero_leaps_past_the_enemy()
    {
        var camera = Camera();
        Run(2);
        var way = camera.Node.Forward with { Y = 0 } * 5;
        var foe = Monster(SampleWorld.FieldBossFacts.LongShadow, Place + way);
        Hero.SelectTargetEnemy(foe.Node, true);
        Run(4);
        var back = Vector3.Distance(camera.Node.Position, Place);
        // The enemy stands at one times way, so this puts the hero as far beyond it as he was in
        // front.
        Hero.Node.Position += way * 2;
        Hero.Node.LookAt(foe.Node.Position);
        // One second is checked frame by frame, because a short jump of the camera would be missed
        // by a look at the end.
        for (var frame = 0; frame < 60; frame++)
        {
            App.Step(1 / 60f);
            Assert.InRange(Vector3.Distance(camera.Node.Position, Place), back - .6f, back + 2);
        }
    }

    [Fact]
    public void In_a_dungeon_a_tall_monster_is_shown_before_it_is_targeted()
    {
        var camera = Camera();
        Run(2);
        var own = Vector3.Distance(camera.Node.Position, Place);
        Monster(SampleWorld.FieldBossFacts.LongShadow, Place + camera.Node.Forward with { Y = 0 } * 21.5f);
        Run(3);
        // Outside a dungeon the untargeted monster must not move the camera; the same scene is
        // measured again after DungeonInNow changes.
        Assert.InRange(Vector3.Distance(camera.Node.Position, Place), own - .2f, own + .2f);
        CsUIData.Instance.DungeonInNow = EnDungeon.EliteDungeon;
        Run(3);
        Assert.True(Vector3.Distance(camera.Node.Position, Place) > own + 1);
    }

    [Fact]
    public void The_camera_does_not_move_back_into_rocks()
    {
        var camera = Camera();
        var behind = FightBeforeRocks(camera, 10);
        // The dot product measures only the distance towards the rocks, which begin at 10. The
        // camera must use most of that room without entering them.
        Assert.InRange(Vector3.Dot(camera.Node.Position - Place, behind), 7, 10);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void The_hero_stays_in_the_picture_with_his_back_to_the_rocks(bool story)
    {
        if (story) CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.Story;
        FightBeforeRocks(story ? Camera<CsInGameDungeonCamera>() : Camera(), 2);
        Assert.True(IsInside(Seen(Place)), $"{Seen(Place)}");
    }

    /// <summary>In old tales, the view always follows the path.</summary>
    [Theory]
    [InlineData(0), InlineData(90), InlineData(180), InlineData(270)]
    public void A_view_that_nobody_turns_shows_a_tall_enemy_on_every_side_of_the_hero(float degrees)
    {
        CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.Story;
        Camera<CsInGameDungeonCamera>();
        Run(1);
        // The yaw turns a point 5 ahead on the Z axis around the hero, so the four cases put the
        // enemy on four sides.
        var foe = Monster(SampleWorld.FieldBossFacts.LongShadow, Place + Vector3.Transform(Vector3.UnitZ * 5, Pose.Yaw(degrees)));
        Hero.SelectTargetEnemy(foe.Node, true);
        Run(4);
        var (head, feet) = (Seen(foe.Node.Position + Vector3.UnitY * foe.Find<Figure>()!.Height), Seen(Place));
        Assert.True(IsInside(head) && IsInside(feet), $"head {head}, hero {feet}");
    }

    /// <summary>A fight with a tall monster, and rocks some metres behind the hero. Returns the direction of the rocks.</summary>
    Vector3 FightBeforeRocks(CsInGameCamera camera, float metres)
    {
        // The camera needs a moment to take its place, because the direction of the rocks is
        // derived from it.
        Run(1);
        var behind = Vector3.Normalize((camera.Node.Position - Place) with { Y = 0 });
        // Index i runs over a grid of 61 by 61 points centred on the hero. Index 1860 gives column
        // 30 and row 30, thus offset (0, 0) and height -1; points further than metres in the
        // direction behind rise to 12.
        float Height(int i) => Vector3.Dot(new(i % 61 - 30, 0, i / 61 - 30), behind) > metres ? 12 : -1;
        new Node("Rocks") { Layer = App.Layer("Terrain") }
            .Add<GroundCollider>()
            .Terrain = new([.. Enumerable.Range(0, 61 * 61).Select(Height)], 61, 1, new(Place.X - 30, Place.Z - 30));
        Hero.SelectTargetEnemy(Monster(SampleWorld.FieldBossFacts.LongShadow, Place - behind * 5).Node, true);
        Run(4);
        return behind;
    }
}
