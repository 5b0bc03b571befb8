using Engine.Art;

namespace Tests.Figures;

/// <summary>All units, things and map scenes of the game as they lie in content/.</summary>
public class ContentTests
{
    static readonly Library s_library = Library.OfContent();

    internal static App NewApp(List<LogLine> log) => new(new() { Sources = [new FolderSource(ContentFolder.Home)], Library = s_library, Log = line => { lock (log) log.Add(line); } });

    static IEnumerable<string> Templates(string folder) => Directory.EnumerateFiles(Path.Combine(ContentFolder.Home, folder), "*.ui", SearchOption.AllDirectories)
        .Select(f => Path.ChangeExtension(Path.GetRelativePath(ContentFolder.Home, f), null).Replace('\\', '/')).Where(f => !f.EndsWith("/any"));

    [Fact]
    public void Every_template_can_be_made_and_has_what_its_kind_needs()
    {
        var log = new List<LogLine>();
        using var app = NewApp(log);
        using var _ = app.Enter();
        var faults = new List<string>();
        var count = 0;
        foreach (var location in Templates("Prefab").Where(f => !f.StartsWith("Prefab/Scene/") && f is not ("Prefab/Player/Hero" or "Prefab/Player/Bones")))
        {
            var node = Assets.Get<Template>(location).Create();
            faults.AddRange(UnitCheck.Faults(location, node));
            faults.AddRange(node.FindAll<Figure>().Where(f => f.Model is null).Select(f => $"{location}: the model {f.Location} cannot be read"));
            faults.AddRange(node.FindAll<Effect>().Where(e => !app.Library.Effects.ContainsKey(e.Name)).Select(e => $"{location}: there is no effect {e.Name}"));
            count++;
        }
        faults.AddRange(log.Where(l => l.Level == LogLevel.Error).Select(l => l.Text));
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Assert.True(count > 40);
    }

    [Theory]
    [InlineData("Area1_Zarivoz")]
    [InlineData("Area3_PalmirGorge")]
    public void A_map_scene_has_the_layout_that_its_controller_expects(string name)
    {
        var log = new List<LogLine>();
        using var app = NewApp(log);
        app.Do(() => Scenes.Add(name));
        app.Step();
        app.Step();
        using var _ = app.Enter();
        var root = Scenes.GetNode(name);
        foreach (var child in new[] { "Player", "OtherPlayer", "Monster", "Npc", "Object", "Portal", "Area" }) Assert.Equal(root, root.Get<Node>(child).Parent);
        Assert.Equal(root.Get<Camera>("Camera/Main Camera"), Camera.Main);
        Assert.True(Sun.Main!.Node.Forward.Y < -.2f, "the sun shines from below");
        Assert.Equal("NavMesh", root.Get<Landscape>("Ground").Node.Tag);
        Assert.DoesNotContain(log, l => l.Level == LogLevel.Error);
    }

    [Fact]
    public void What_differs_only_in_its_name_shares_one_file()
    {
        using var app = NewApp([]);
        using var _ = app.Enter();
        var hero = Assets.Get<Template>("Prefab/Player/Other/Asura").Create();
        var figure = hero.Get<Figure>();
        var plain = figure.Model;
        var armor = Assets.Get<Template>("Prefab/HeroArmor/2/102").Create(hero, "102");
        Assert.NotSame(plain, figure.Model);
        Assert.Same(app.Library.Model("asura", "armor:102"), figure.Model);
        Assert.True(figure.HasBody);
        armor.Active = false;
        Assert.False(figure.HasBody);
        Assert.Null(Assets.Find<Template>("Prefab/Nothing/1"));
    }

    [Fact]
    public void Several_apps_on_several_threads_share_one_library()
    {
        var library = Library.OfContent();
        Parallel.For(0, 16, i =>
        {
            using var app = new App(new() { Library = library, Sources = [new FolderSource(ContentFolder.Home)], Log = _ => { } });
            app.Do(() => Assets.Get<Template>(i % 2 == 0 ? "Prefab/Player/My/Gaia" : "Prefab/MonsterObject/boar").Create().Get<Animator>().Set("status", 3));
            for (var f = 0; f < 60; f++) app.Step();
            Assert.True(app.Do(() => Scenes.FindFirst<Figure>()!.Model!.Mesh.Vertices.Length) > 500);
        });
    }
}
