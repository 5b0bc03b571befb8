/*
 * Checks figures, the drawn bodies of heroes, monsters and mounts: their bones, outfits, faces,
 * colours, riders and errors. Most tests make an app from the real content, create a template, set
 * the status of its animator and step the app, then read positions of bones or the chosen model.
 * Some go below that and solve a Skeleton from a Posture directly, without any node. Errors are
 * collected in a log that belongs to the single test, since xUnit makes a new object for each.
 */
using Engine.Art;

namespace Tests.Figures;

public class FigureTests
{
    readonly List<LogLine> _log = [];

    [Fact]
    public void Children_named_like_bones_follow_them()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var hero = Assets.Get<Template>("Prefab/Player/My/Gaia").Create(at: new(10, 2, 5), rotation: Pose.Yaw(90));
        // An ordinary node found by its path; it must be the very node that the figure gives out
        // as its bone.
        var hand = hero.Get<Node>(
            "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 Spine1/Bip001 R Clavicle/Bip001 R UpperArm/Bip001 R Forearm/Bip001 R Hand"
        );
        app.Step();
        var figure = hero.Get<Figure>();
        Assert.Same(hand, figure.Bone("Bip001 R Hand"));
        Assert.Equal(2, hero.Get<Node>("pos_top").LocalPosition.Y);

        var before = hand.Position;
        Assert.InRange(before.Y, 2.5f, 4);
        Assert.True(before.Z < 5, "facing +x, the right hand is towards -z");
        hero.Position += new Vector3(3, 0, 0);
        // No step lies between the move and this check, so the bone must follow its hero at once.
        Assert.True(Vector3.Distance(hand.Position, before + new Vector3(3, 0, 0)) < .05f, $"{before} {hand.Position}");

        // The weapon's tip is drawn where it is reported, even after the animation has advanced.
        hero.Get<Animator>().Set("status", 3);
        var highest = 0f;
        for (var i = 0; i < 40; i++)
        {
            // The distance from hand to tip is checked after each of the 40 steps. If one of them
            // came from an older pose, the two would drift apart during the blow.
            app.Step();
            highest = Math.Max(highest, Vector3.Distance(hand.Position, hero.Position));
            Assert.InRange(Vector3.Distance(figure.Point("Tip"), hand.Position), .8f, 3);
        }
        // The hero has moved since, so the old distance is taken from the place where it was
        // created.
        Assert.True(highest > Vector3.Distance(before, new(10, 2, 5)) + .1f, "the arm never rose");
    }

    [Fact]
    public void A_figure_remembers_its_old_outfit_until_the_new_one_is_built()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var figure = Assets.Get<Template>("Prefab/Player/My/Gaia").Create().Get<Figure>();
        var old = figure.Model!;
        Assert.NotEmpty(old.Mesh.Indices);
        figure.Choose("hair", "none"); // taken off and put on, as when a player chooses another
        // Reading the model here makes the figure choose the one without hair, which must still
        // not take the place of the old outfit.
        Assert.NotNull(figure.Model);
        figure.Choose("hair", "twin");
        Assert.NotSame(old, figure.Model);
        Assert.Same(old, figure.Before);
        figure.Location = "models/wolf";
        // Another location is another figure altogether, so the old outfit is no longer of use.
        Assert.Null(figure.Before);
    }

    /// <summary>
    /// At 5 m every one of the 60 frames has its own pose. At 30 m a pose lasts two frames, 60 / 2
    /// = 30, and at 80 m three, 60 / 3 = 20.
    /// </summary>
    [Theory]
    [InlineData(5, 60)]
    [InlineData(30, 30)]
    [InlineData(80, 20)]
    public void A_distant_figure_keeps_its_pose_for_two_or_three_frames(float metres, int poses)
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var hero = Assets.Get<Template>("Prefab/Player/My/Gaia").Create();
        hero.Get<Animator>().Set("status", 2); // runs
        for (var i = 0; i < 10; i++) app.Step();
        var figure = hero.Get<Figure>();
        var seen = new List<Vector3>();
        for (var i = 0; i < 60; i++)
        {
            app.Step();
            var skeleton = figure.SkeletonFrom(metres)!;
            // The sum of all joints stands for the whole pose: it stays exactly equal while the
            // pose is kept and changes as soon as the run goes on.
            seen.Add(Enumerable.Range(0, skeleton.Rig.Bones.Count).Select(skeleton.Joint).Aggregate(Vector3.Add));
        }
        // One more or less is allowed, as the 60 frames may begin in the middle of a kept pose.
        Assert.InRange(seen.Distinct().Count(), poses - 1, poses + 1);
    }

    [Fact]
    public void A_scaled_bone_makes_its_limb_longer()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var hero = Assets.Get<Template>("Prefab/Player/Other/Deva").Create();
        var figure = hero.Get<Figure>();
        var (arm, hand) = (figure.Bone("Bip001 L UpperArm")!, figure.Bone("Bip001 L Hand")!);
        var reach = Vector3.Distance(arm.Position, hand.Position);
        arm.LocalScale = new(1.4f);
        // The new scale reaches the bones below only with the next step.
        app.Step();
        Assert.True(Vector3.Distance(arm.Position, hand.Position) > reach * 1.1f);
        // An unknown bone gives null and no exception.
        Assert.Null(figure.Bone("Bip001 Wheel"));
    }

    /// <summary>The sliders change the shape of the skin, but the mouth is painted on a joint of its own.</summary>
    [Theory]
    [InlineData("gaia"), InlineData("asura"), InlineData("deva")]
    public void No_face_hides_its_mouth(string job)
    {
        using var app = ContentTests.NewApp(_log);
        var model = app.Library.Model("models/" + job, "hair:none,weapon:none", 2);
        var (mouth, posture, skeleton) = (model.Rig.Find("Mouth"), new Posture(model.Rig.Bones.Count), new Skeleton(model.Rig));
        posture.Clear();
        bool IsNear(ushort vertex) => Vector3.Distance(model.Mesh.Vertices[vertex].Position, model.Rig.Bones[mouth].Rest) < .15f;
        // Keeps only triangles that lie wholly within .15 of the mouth, so that the search below
        // need not go through the whole body for each point and each look.
        ushort[] around = [.. model.Mesh.Indices.Chunk(3).Where(corners => corners.All(IsNear)).SelectMany(corners => corners)];
        string[] sliders = ["JawHeight", "JawWidth", "JawEndHeight", "FaceWidth", "MouthHeight", "MouthWidth"];
        // Each bit of ends sets one slider to its low or high end, which makes 1 << 6 = 64 faces.
        // For example, 5 is binary 000101: JawHeight and JawEndHeight are at 200 and the other
        // four at 0.
        for (var ends = 0; ends < 1 << sliders.Length; ends++)
        {
            var look = new Look(model, app.Library);
            foreach (var (i, slider) in sliders.Index()) look.With(slider, (ends >> i & 1) * 200);
            skeleton.Solve(posture, look);
            // Write fills three rows for each bone.
            var rows = new Vector4[model.Rig.Bones.Count * 3];
            skeleton.Write(new(default, Quaternion.Identity), rows);
            // Only the indices are replaced. They still point into the full list of vertices,
            // which therefore must stay as it is.
            var face = model.Mesh.Pose(rows) with { Indices = around };
            // Bones equals the mouth only if the vertex names no other bone in its higher bytes.
            // Together with the slot this picks the painted lips and leaves out the skin around
            // them.
            var lips = face.Vertices.Where(v => v.Bones == mouth && v.Slot >> 4 == 1).Select(v => v.Position).Distinct().ToArray();
            // Looks forwards from each point for skin in front of it. The start is .004 ahead of
            // the point, so that the lips do not hide themselves.
            var hidden = lips.Count(at => face.Crosses(at + new Vector3(0, 0, .004f), new(0, 0, .2f)));
            var high = sliders.Where((_, i) => (ends >> i & 1) > 0);
            // Without any lips this reads 0 < 0 and fails as well, so a mouth that is not found
            // cannot pass.
            Assert.True(hidden < lips.Length / 2, $"{hidden} of {lips.Length} points are hidden at {string.Join(", ", high)}");
        }
    }

    [Theory]
    [InlineData("hermit"), InlineData("oldwood"), InlineData("jarl"), InlineData("drake")]
    public void A_boss_makes_an_entrance_and_announces_its_first_blow(string name)
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var animator = Assets.Get<Template>("Prefab/MonsterObject/" + name).Create().Get<Animator>();
        app.Step();
        animator.Trigger("appear");
        app.Step();
        Assert.Equal("Appear", animator.Clip!.Name);
        // The attack is asked for while the entrance still plays.
        animator.Set("status", 3);
        // Waits at most 90 / 30 = 3 s for the entrance to end. If it takes longer, the check for
        // Skill01 below fails.
        for (var i = 0; i < 90 && animator.Clip.Name == "Appear"; i++) app.Step(1 / 30f);
        app.Step();
        Assert.Equal("Skill01", animator.Clip.Name);
        // The first damage of either blow must come more than 1 s after its start, to give players
        // time to see it. A clip without that event makes First throw.
        foreach (var blow in new[] { "Skill01", "Skill02" })
            Assert.True(
                animator.Node.Get<Figure>().Model!.Clips[blow]!.Events.First(e => e.Method == "OnAnimApplyDamage").Time > 1,
                $"{name} strikes at once with {blow}"
            );
    }

    [Fact]
    public void A_rider_stays_in_the_saddle_and_stands_up_after_dismounting()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var (mount, hero) = (
            Assets.Get<Template>("Prefab/MonsterObject/boar").Create(),
            Assets.Get<Template>("Prefab/Player/Other/Gaia").Create()
        );
        var (rider, saddle) = (hero.Get<Figure>(), mount.Get<Figure>().Bone("Ride01")!);
        var hips = rider.Bone("Bip001 Pelvis")!;
        app.Step();
        // The hero stands at height 0 here, so this is also the height of the hips above the
        // ground, which the end of the test relies on.
        var standing = hips.Position;
        rider.Seat = saddle;
        hero.Get<Animator>().Set("status", 12);
        // Mount and rider are put to the same place and turned alike, by 0, 80 and 180 degrees. A
        // seat that ignored the rotation would miss the saddle at the later ones.
        foreach (var at in new Vector3[] { new(0, 0, 0), new(4, 1, 2), new(9, 0, -3) })
        {
            (mount.Position, mount.Rotation, hero.Position, hero.Rotation) = (at, Pose.Yaw(at.X * 20), at, Pose.Yaw(at.X * 20));
            for (var i = 0; i < 20; i++) app.Step();
            Assert.InRange(Vector3.Distance(hips.Position, saddle.Position), 0, .12f);
        }
        // The seat is not cleared by hand: it refers to a bone of a mount that is gone, and the
        // rider must stand up all the same.
        mount.DestroyNow();
        hero.Get<Animator>().Set("status", 0);
        for (var i = 0; i < 40; i++) app.Step();
        // The hero is still at the last place of the ride, so its own height is taken off.
        Assert.Equal(standing.Y, hips.Position.Y - hero.Position.Y, .05f);
    }

    [Fact]
    public void The_wheels_of_a_cart_follow_the_ground_and_not_the_steps_of_its_horse()
    {
        using var app = ContentTests.NewApp(_log);
        var model = app.Library.Model("models/cart", "", 1);
        var (skeleton, posture, cart) = (new Skeleton(model.Rig), new Posture(model.Rig.Bones.Count), model.Rig.Find("Cart"));
        var rest = model.Rig.Bones[cart].Rest;
        posture.Clear();
        skeleton.Solve(posture, null, point => -.2f * point.Z); // downhill, the horse is far below
        // The ground falls by .2 for each unit of z, so the cart must stand at the height of the
        // ground below its own joint.
        Assert.Equal(rest.Y - .2f * rest.Z, skeleton.Joint(cart).Y, .001f);
        // A longer step of the horse lowers its body, but the cart must keep its height at rest.
        posture.Move[model.Rig.Find("R_Hoof")].Z = .5f; // the body comes down for a long step
        skeleton.Solve(posture, null);
        Assert.Equal(rest.Y, skeleton.Joint(cart).Y, .001f);
    }

    [Fact]
    public void A_rider_stands_until_the_mount_can_be_drawn()
    {
        // Loading in the background leaves the mount without a model for some frames, which the
        // shared NewApp does not ask for.
        using var app = new App(new() { Sources = [new FolderSource(ContentFolder.Home)], LoadInBackground = true });
        using var _ = app.Enter();
        var (mount, hero) = (
            Assets.Get<Template>("Prefab/MountObject/stag").Create().Get<Figure>(),
            Assets.Get<Template>("Prefab/Player/Other/Gaia").Create()
        );
        var (hips, saddle) = (hero.Get<Figure>().Bone("Bip001 Pelvis")!, mount.Bone("Ride01")!);
        app.Step();
        var standing = hips.Position;
        hero.Get<Figure>().Seat = saddle;
        hero.Get<Animator>().Set("status", 12);
        // The counter i moves only once the mount is ready, so the loop waits as long as loading
        // takes and then gives the rider a few more frames to sit down.
        for (var (i, isReady) = (0, false); !isReady || i < 5; i += isReady ? 1 : 0)
        {
            app.Step();
            // Read before Prepare is asked, since the position belongs to the step just taken and
            // the mount may become ready in between.
            var at = hips.Position;
            isReady = mount.Prepare();
            if (!isReady) Assert.Equal(standing, at);
        }
        Assert.InRange(Vector3.Distance(hips.Position, saddle.Position), 0, .12f);
    }

    [Fact]
    public void Changing_armour_keeps_the_hair_colour()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var figure = Assets.Get<Template>("Prefab/Player/Other/Gaia").Create().Get<Figure>();
        figure.Customise().Color(2, "204060").With("LegsLength", 160);
        // Colour 5 belongs to the armour and must change with it, while colour 2, the hair, was
        // chosen by the player and must stay.
        var cloth = figure.Palette[5];
        figure.Choose("armor", "103");
        Assert.Equal(Maths.Hex("204060"), figure.Palette[2]);
        Assert.NotEqual(cloth, figure.Palette[5]);
    }

    /// <summary>A modified client may send any number, and others must see its hero nevertheless.</summary>
    [Fact]
    public void A_hero_with_an_unknown_hair_style_or_armour_has_the_usual_one()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var figure = Assets.Get<Template>("Prefab/Player/Other/Gaia").Create().Get<Figure>();
        // The number of vertices serves as the mark of an outfit, as different hair or armour
        // gives a different mesh.
        int Size(string hair, string armor)
        {
            figure.Choose("hair", hair);
            figure.Choose("armor", armor);
            return figure.Model!.Mesh.Vertices.Length;
        }
        // Unknown hair falls back to style 1 and unknown armour to 102. The second pair shows that
        // a known style, 3, is kept even beside an unknown armour.
        Assert.Equal((Size("1", "102"), Size("3", "102")), (Size("-2147483648", "999"), Size("3", "999")));
        // Without this, the comparison above would also hold if the hair never changed anything.
        Assert.NotEqual(Size("1", "102"), Size("3", "102"));
        Assert.DoesNotContain(_log, line => line.Level == LogLevel.Error);
    }

    /// <summary>
    /// The tested line is the second of its file, hence the :2 in the messages. "use bad" makes the
    /// model use itself, the shortest possible circle.
    /// </summary>
    [Theory]
    [InlineData("box color=x", "models/bad.model:2  there is no color \"x\"")]
    [InlineData("ball size=1 shine=4", "models/bad.model:2  unknown setting \"shine\" in ball")]
    [InlineData("use bad", "parts use each other in a circle")]
    [InlineData("use wheel", "there is no part models/wheel.model")]
    public void A_broken_model_gives_one_clear_error_and_stops_nothing_else(string line, string expected)
    {
        var files = new TextSource
        {
            ["models/bad.model"] = $"color body ffffff\n{line}",
            ["models/good.model"] = "color body ffffff\nball size=1",
        };
        using var app = new App(new() { Sources = [files], Log = _log.Add });
        using var _ = app.Enter();
        var (bad, good) = (new Node("Bad").Add<Figure>(), new Node("Good").Add<Figure>());
        (bad.Location, good.Location) = ("models/bad", "models/good");
        string? error = null;
        // Asks three times, because a broken model must not report its error anew in each frame.
        for (var i = 0; i < 3; i++)
        {
            app.Step();
            try { Assert.Null(bad.Model?.Mesh); }
            catch (FormatException e) { error = e.Message; }
        }
        // The error may arrive in the log or as an exception. Both are put together, and Single
        // demands that there is one in all, not one of each.
        var told = _log.Where(l => l.Level == LogLevel.Error).Select(l => l.Text).Append(error).Where(t => t is not null).ToArray();
        Assert.Contains(expected, Assert.Single(told));
        Assert.NotEmpty(good.Model!.Mesh.Vertices);
    }

    [Fact]
    public void Each_figure_has_its_own_material()
    {
        using var app = ContentTests.NewApp(_log);
        using var _ = app.Enter();
        var (a, b) = (new Node("A").Add<Figure>().Material, new Node("B").Add<Figure>().Material);
        a.Set("_DissolveAmount", .5f);
        // The other figure still has 0, so setting a value on one material does not reach the
        // other.
        Assert.Equal((.5f, 0), (a.GetFloat("_DissolveAmount"), b.GetFloat("_DissolveAmount")));
    }
}
