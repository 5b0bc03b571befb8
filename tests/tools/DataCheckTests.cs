/*
 * Builds a small content folder on disk, plants faults in it and compares the sorted reports of
 * the checks with what is expected. The constructor lays down what the checks start from, tests
 * add templates with Write and then call Check or compare class lookups, and Dispose removes the
 * folder. The two leftover tests pass their names and texts straight to LeftoverCheck. Asking, at
 * the end, supplies the compiled lookups that the test of class names reads from this very
 * assembly.
 */
using Shots.Check;

namespace Tests.Pages;

/// <summary>The data check reports every fault at once, each with its file and line.</summary>
public sealed class DataCheckTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so a fault written by one case can't turn
    /// up in the report of another.
    /// </summary>
    readonly string _home = Directory.CreateTempSubdirectory("morvane-check-").FullName;

    public DataCheckTests()
    {
        // The expected suggestions 'title', 'brass' and 'item-sword' are defined in none of the
        // files that the tests write, so renaming them in the real content can break the tests.
        File.Copy(Path.Combine(ContentFolder.Home, "theme.ui"), Path.Combine(_home, "theme.ui"));
        foreach (var folder in new[] { "GUI/parts", "texts/en", "pictures" }) Directory.CreateDirectory(Path.Combine(_home, folder));
        foreach (var file in Directory.GetFiles(Path.Combine(ContentFolder.Home, "pictures")))
            File.Copy(file, Path.Combine(_home, "pictures", Path.GetFileName(file))); // Windows only lets administrators make links
        File.WriteAllText(Path.Combine(_home, "texts/en/texts.tsv"), "A1_TXT_00001\tHello\n");
        File.WriteAllText(Path.Combine(_home, "shots.ui"), "");
    }

    public void Dispose() => Directory.Delete(_home, recursive: true);

    [Fact]
    public void All_faults_of_a_template_are_reported()
    {
        Write("GUI/parts/mark.ui", "with look= \npicture style=$look");
        Write("GUI/Bad.ui", """
            box Bad
              fields m_goRow=Some/Row
              label widht=3 "one"
              label w=wide "two"
                  label "too far"
              label style=titlee text=A1_TXT_00001
              label color=brasss text=A1_TXT_00002
              picture icon=item-swrod
              lable "three"
              mark look=nowhere
              label text="Every day"
              @Nobody hidden
              picture sprite=GUI/Common/ico_nowhere
            """);
        var faults = Check(new Templates());
        string[] expected =
        [
            "GUI/Bad.ui:11  'Every day' is not a text key: add the text to texts/",
            "GUI/Bad.ui:12  there is no 'Nobody' in Bad",
            "GUI/Bad.ui:13  nothing is drawn for 'GUI/Common/ico_nowhere': name its drawing in pictures/locations.ui",
            "GUI/Bad.ui:2  m_goRow: there is neither a template nor a node 'Some/Row'",
            "GUI/Bad.ui:3  unknown 'widht'",
            "GUI/Bad.ui:4  'wide' does not fit 'w': width",
            "GUI/Bad.ui:5  indented too far",
            "GUI/Bad.ui:6  unknown style 'titlee' (did you mean 'title'?)",
            "GUI/Bad.ui:7  there is no text 'A1_TXT_00002'",
            "GUI/Bad.ui:7  unknown colour 'brasss' (did you mean 'brass'?)",
            "GUI/Bad.ui:8  unknown drawing 'item-swrod' (did you mean 'item-sword'?)",
            "GUI/Bad.ui:9  unknown 'lable' (did you mean 'label'?)",
            "GUI/parts/mark.ui:2  unknown style 'nowhere'",
        ];
        Assert.Equal(string.Join('\n', expected), string.Join('\n', faults));
    }

    [Fact]
    public void Screens_are_inspected()
    {
        Write("shots.ui", """
            box name=crowded size=1280x720 style=ground
              label at=top-left w=40 "much too long for this"
              label at=center "one text"
              label at=center x=4 "another"
              label at=bottom color=dusk "dark on dark"
              button at=left size=80 style=plain
              button at=left x=20 size=80 style=plain
              box at=top-right x=-30 size=60 style=card
            """);
        // Nothing in shots.ui mentions this template, and its label must be inspected all the
        // same.
        Write("GUI/Lonely.ui", "box\n  label w=20 \"on no screen yet\"");
        var faults = Check(new PageInspection());
        Assert.Contains(faults, f => f.StartsWith("GUI/Lonely.ui:2  text is cut"));
        foreach (
            var fault in new[]
            {
                ":2  text is cut",
                ":4  'another' overlaps 'one text'",
                ":5  'dark on dark' is hard to read",
                ":7  lies on",
                ":8  leaves its surface or the screen by 30",
            }
        )
            Assert.Contains(faults, f => f.StartsWith("shots.ui" + fault));
    }

    [Fact]
    public void Nodes_that_a_class_looks_up_must_be_in_its_template()
    {
        Write("GUI/Page.ui", "box Page class=Asking\n  label TextTitle\n  label ButtonOk\n  box class=Askign");
        using var reader = new LookupReader(typeof(Asking).Assembly.Location);
        var report = new Report(_home);
        CodeNames.Compare(report, reader.Bases(), reader.Lookups().ToLookup(w => w.Class));
        Assert.Equal(
        [
            "GUI/Page.ui:1  Asking asks for Button \"ButtonOk\": GUI/Page.ui:3 is none",
            "GUI/Page.ui:1  Asking asks for Label \"TextTitel\": there is no such node (did you mean 'TextTitle'?)",
            "GUI/Page.ui:1  Asking asks for Node \"List\": there is no such node",
            "GUI/Page.ui:4  there is no class Askign (did you mean 'Asking'?)",
        ], report.Faults.Order());
    }

    /// <summary>
    /// A placeholder matches any piece of a name, as crest-$1 does crest-1, and case doesn't
    /// matter. In the last row wolf-night and wolves don't count as wolf, nor does the file's own
    /// text, which is its own name.
    /// </summary>
    [Theory]
    [InlineData("crest-1.svg", "icon=crest-$1", true)]
    [InlineData("hair-bob.model", "use hair-{hair}", true)]
    [InlineData("GaiaTimeline.film", "\"TimeLine/{job}Timeline\"", true)]
    [InlineData("Wolf.ui", "Prefab/MonsterObject/wolf", true)]
    [InlineData("wolf.ui", "models/wolf-night wolves", false)]
    public void Files_that_nothing_mentions_are_leftovers(string thing, string text, bool isNamed) =>
        Assert.Equal(
            isNamed ? [] : [thing],
            LeftoverCheck.Unnamed([thing], [(thing, Path.GetFileNameWithoutExtension(thing)), ("other", text)])
        );

    /// <summary>
    /// CHANNEL_ covers CHANNEL_1 as the beginning of a key, but TIME covers only itself, so TIME2
    /// is left over.
    /// </summary>
    [Fact]
    public void Texts_that_nothing_reads_are_leftovers() =>
        Assert.Equal(
            ["A1_TXT_2", "TIME2"],
            LeftoverCheck.Unread(["A1_TXT_1", "A1_TXT_2", "CHANNEL_1", "TIME", "TIME2"], ["A1_TXT_1", "CHANNEL_", "TIME"])
        );

    /// <summary>
    /// Cuts each fault off before ": a child", so expected lines leave out that explanation. Faults
    /// without these words stay whole.
    /// </summary>
    string[] Check(IDataCheck check)
    {
        var report = new Report(_home);
        check.Run(report);
        return [.. report.Faults.Order().Select(f => f.Split(": a child")[0])];
    }

    void Write(string file, string text) => File.WriteAllText(Path.Combine(_home, file), text);
}

/// <summary>Only read, never run: the names that it looks up are in a method that nothing calls.</summary>
public sealed class Asking : Component
{
    public void Fill()
    {
        Get<Label>("TextTitle").Text = "";
        // The misspelling is the point: the test expects the suggestion 'TextTitle' for it.
        Get<Label>("TextTitel").Text = "";
        Action later = () => Get<Button>("ButtonOk").Click();
        later();
        Run(Wait());
    }

    /// <summary>
    /// C# compiles the body of an iterator into a nested type, yet the lookup of "List" must be
    /// reported under Asking.
    /// </summary>
    IEnumerator<Wait> Wait()
    {
        yield return Engine.Wait.Frame;
        Node.Get("List").Destroy();
    }
}
