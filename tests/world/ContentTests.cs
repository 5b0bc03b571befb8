/*
 * Loads the game's real content and checks that data, scenes, templates and outfits fit together.
 * The data checks run over the content folder and must report no faults; three tests feed the same
 * checks small made-up texts to prove that they do report faults. The rest creates apps, mostly
 * through NewApp, which share one library of models, and looks at the nodes and models that come
 * out. NewApp is also used by the figure tests.
 */
using Engine.Art;
using Shots.Check;
using Shots.World;

namespace Tests.Figures;

/// <summary>All units, things and map scenes of the game in content/.</summary>
public class ContentTests
{
    static readonly Library s_library = Library.OfContent();

    /// <summary>
    /// The caller owns the app and must dispose of it. Lines are added under a lock on the list
    /// itself, as they may come from several threads.
    /// </summary>
    internal static App NewApp(List<LogLine> log) =>
        new(
            new()
            {
                Sources = [new FolderSource(ContentFolder.Home)],
                Library = s_library,
                Log = line =>
                {
                    lock (log)
                        log.Add(line);
                },
            }
        );

    [Theory]
    [InlineData("units")]
    [InlineData("models")]
    [InlineData("texts")]
    [InlineData("use")]
    [InlineData("types")]
    public void The_data_check_finds_nothing(string name)
    {
        var report = new Report(ContentFolder.Home);
        // "texts" has no arm of its own and is handled by the last one, as any misspelt name would
        // be.
        IDataCheck check = name switch
        {
            "units" => new UnitCheck(),
            "models" => new ModelCheck(),
            "use" => new UseCheck(),
            "types" => new TypeCheck(),
            _ => new TextCheck(),
        };
        check.Run(report);
        // Comparing the joined text instead of a count puts the faults themselves into the message
        // of a failed test.
        Assert.Equal("", string.Join("\n", report.Faults));
    }

    [Fact]
    public void A_missing_text_is_reported()
    {
        var texts = new Dictionary<string, string> { ["A12_TXT_00001"] = "", ["A12_ERROR_00103"] = "" };
        // Only 00002 is missing. 00001 is known, "A12_TXT_" + i has no number that could be looked
        // up, and "FX_2" is no name of a text.
        Assert.Equal(
            ["A12_TXT_00002"],
            TextCheck.Missing("""Toast("A12_TXT_00002"); Toast("A12_TXT_00001"); Ask("A12_TXT_" + i); Play("FX_2");""", texts)
        );
        // The number is added to the name with two digits: 4 gives A12_ERROR_00104, which is
        // missing, and 3 gives A12_ERROR_00103, which is known.
        Assert.Equal(
            ["A12_ERROR_00104"],
            TextCheck.Missing("""Succeeded(nCode, "A12_ERROR_001", 4) || Succeeded(nCode, "A12_ERROR_001", 3)""", texts)
        );
    }

    [Fact]
    public void A_widely_used_type_in_a_file_of_another_name_is_reported()
    {
        // Each of the 11 users names four types in its code, but Candle only in a comment, which
        // does not count as use.
        var users = Enumerable.Range(0, 11).Select(i => ($"User{i}.cs", "Lamp Lantern LampPost Torch // Candle"));
        (string, string)[] files =
        [
            ("CsLamps.cs", "class Lamp;\nenum LampPost { Old }\nclass Lantern;\nrecord Candle;"),
            ("Torch.cs", "partial class Torch;"),
            ("Fire.cs", "partial class Torch;"),
            .. users,
        ];
        // Only Lantern is hidden. Lamp and LampPost are accepted in CsLamps.cs, and Torch has a
        // file of its own name besides its part in Fire.cs.
        Assert.Equal([("CsLamps.cs", "Lantern", 11)], TypeCheck.Hidden(files));
    }

    [Fact]
    public void A_unit_without_a_keyed_skill_is_reported()
    {
        // Three faults are built in: Skill01 has no key, no state takes status 1, and Dead has
        // nothing that raises OnAnimDeadEnd.
        var files = new TextSource
        {
            ["Prefab/MonsterObject/x.ui"] = "node X animator=X",
            ["X.animator"] = "state Idle key=0 when=status:0\nstate Skill01 when=status:3\nstate Dead when=status:7,dead once now",
        };
        using var app = new App(new() { Sources = [files], Log = _ => { } });
        // ToList runs the whole check inside Do. A lazy sequence would otherwise be walked only
        // after the app has been left.
        var faults = app.Do(() =>
            UnitCheck.Faults("Prefab/MonsterObject/x", Assets.Get<Template>("Prefab/MonsterObject/x").Create()).ToList()
        );
        Assert.Contains(faults, f => f.Contains("status 3 must be an attack"));
        Assert.Contains(faults, f => f.Contains("no state for status 1"));
        Assert.Contains(faults, f => f.Contains("Dead raises OnAnimDeadEnd"));
    }

    [Theory]
    [InlineData("Area1_Zarivoz")]
    [InlineData("Area2_Alliance")]
    [InlineData("Area3_PalmirGorge")]
    [InlineData("Area5_Sirag")]
    [InlineData("Area6_Rondo")]
    [InlineData("Area7_Valmore")]
    public void A_map_scene_has_the_layout_that_its_controller_expects(string name)
    {
        var log = new List<LogLine>();
        using var app = NewApp(log);
        // The scene is added and then gets two steps before its nodes are looked up.
        app.Do(() => Scenes.Add(name));
        app.Step();
        app.Step();
        using var _ = app.Enter();
        var root = Scenes.GetNode(name);
        // Comparing the parent makes sure that each of these is directly below the root and not
        // deeper in the scene.
        foreach (var child in new[] { "Player", "OtherPlayer", "Monster", "Npc", "Object", "Portal", "Area" })
            Assert.Equal(root, root.Get<Node>(child).Parent);
        Assert.Equal(root.Get<Camera>("Camera/Main Camera"), Camera.Main);
        // Forward is the direction of the light, so it must point clearly downwards.
        Assert.True(Sun.Main!.Node.Forward.Y < -.2f, "the sun shines from below");
        Assert.Equal("NavMesh", root.Get<Landscape>("Ground").Node.Tag);
        Assert.DoesNotContain(log, l => l.Level == LogLevel.Error);
    }

    [Fact]
    public void Templates_that_differ_only_in_their_name_share_one_file()
    {
        using var app = NewApp([]);
        using var _ = app.Enter();
        var hero = Assets.Get<Template>("Prefab/Player/Other/Asura").Create();
        var figure = hero.Get<Figure>();
        var plain = figure.Model;
        // Creating the armour below the hero is enough to change the hero's model; nothing is
        // called on the figure itself.
        var armor = Assets.Get<Template>("Prefab/HeroArmor/2/102").Create(hero, "102");
        Assert.NotSame(plain, figure.Model);
        Assert.Same(app.Library.Model("asura", "armor:102"), figure.Model);
        Assert.True(figure.HasBody);
        // The armour brings the body with it, so switching its node off leaves the figure without
        // one.
        armor.Active = false;
        Assert.False(figure.HasBody);
        // Find answers null for a name without a template.
        Assert.Null(Assets.Find<Template>("Prefab/Nothing/1"));
    }

    /// <summary>Gear covers the forearm in pieces. Between elbow and wrist, some surface must cross every height.</summary>
    [Fact]
    public void No_outfit_leaves_a_gap_in_the_arm()
    {
        var library = Library.OfContent();
        foreach (var hero in (string[])["gaia", "asura", "deva", "witch"])
            foreach (var armor in (string[])["1", "2", "3", "4", "captain"])
            {
                var model = library.Model(hero, "armor:" + armor);
                var (mesh, rig) = (model.Mesh, model.Rig);
                int[] arm = [rig.Find("R_UpperArm"), rig.Find("R_Forearm"), rig.Find("R_Hand")];
                // Takes the triangles whose three corners all hang on the arm, by the bone in the
                // lowest byte of Bones, and keeps the lowest and highest point of each. A height
                // is covered if it lies within the span of at least one triangle.
                var heights = mesh
                    .Indices.Chunk(3)
                    .Select(triangle => triangle.Select(i => mesh.Vertices[i]).ToArray())
                    .Where(corners => corners.All(c => arm.Contains((int)(c.Bones & 255))))
                    .Select(corners => (Low: corners.Min(c => c.Position.Y), High: corners.Max(c => c.Position.Y)))
                    .ToArray();
                for (var along = 0f; along <= 1; along += .1f)
                {
                    // The forearm bone rests at the elbow and the hand bone at the wrist, so this
                    // walks down between them in tenths.
                    var height = float.Lerp(rig.Bones[arm[1]].Rest.Y, rig.Bones[arm[2]].Rest.Y, along);
                    Assert.True(
                        heights.Any(h => h.Low <= height && h.High >= height),
                        $"{hero} in armor {armor} has a gap {along:0%} below the elbow"
                    );
                }
            }
    }

    [Fact]
    public void Several_apps_on_several_threads_share_one_library()
    {
        var library = Library.OfContent();
        // Even numbers load the hero and odd ones the boar, so threads ask for the same model as
        // well as for different ones at the same time. Each app stays on the thread that made it,
        // and only the library is shared.
        Parallel.For(0, 16, i =>
        {
            using var app = new App(new() { Library = library, Sources = [new FolderSource(ContentFolder.Home)], Log = _ => { } });
            app.Do(() =>
                Assets
                    .Get<Template>(i % 2 == 0 ? "Prefab/Player/My/Gaia" : "Prefab/MonsterObject/boar")
                    .Create()
                    .Get<Animator>()
                    .Set("status", 3)
            );
            for (var f = 0; f < 60; f++) app.Step();
            // A model with more than 500 vertices shows that the whole mesh was built.
            Assert.True(app.Do(() => Scenes.FindFirst<Figure>()!.Model!.Mesh.Vertices.Length) > 500);
        });
    }
}
