/*
 * Compiles small pieces of C# in memory, runs the analyzers DeadHandlers and CopiedFields over
 * them and checks what they report. Each theory wraps its row in source that suits one kind of
 * class and passes it to Expect. Expect puts shared event sources in front, insists that the whole
 * compiles, and then wants either no fault or exactly one that contains the given words. A row
 * must therefore be valid C#, or it fails before the analyzers have run.
 */
using Engine.Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Tests;

/// <summary>Handlers find their events by name, and copies find their fields. If they find nothing, the build fails.</summary>
public class HandlerAnalyzerTests
{
    /// <summary>
    /// The .NET host lists here the assemblies that the test process itself may load, which lets
    /// the snippets use the same libraries as the tests. Being static, the list is built once and
    /// not for each row.
    /// </summary>
    static readonly MetadataReference[] s_references =
        [
            .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
                .Split(Path.PathSeparator)
                .Select(p => MetadataReference.CreateFromFile(p)),
        ];

    /// <summary>
    /// Marks a row that must yield no fault; Expect compares with it to choose between a count of 0
    /// and 1.
    /// </summary>
    const string None = "";

    /// <summary>
    /// A handler may take fewer parameters than its event passes, but only from the front: (int)
    /// fits (int, string), (string) doesn't. Panel listens to Guilds and Quests, so EventWarEnd of
    /// Wars is out of reach, and EventStartAutoPlay is ambiguous because both have it. A bare
    /// [Hears], a subscription with += or an event of the same name in the class itself keeps a
    /// method from being reported. Two handlers of one event are a fault in the row with Leave, but
    /// not in the row where the second one overrides Draw.
    /// </summary>
    [Theory]
    [InlineData("void OnEventGuildExit(int id, string name) { }", None)]
    [InlineData("void OnEventGuildExit(int id) { }", None)]
    [InlineData("[Hears(\"EventGuildExit\", \"EventGuildJoin\")] void Leave() { }", None)]
    [InlineData("void OnEventGuildExti() { }", "no event source of Panel has EventGuildExti; did you mean EventGuildExit?")]
    [InlineData("[Hears(\"EventGuildExit\", \"EventGuldJoin\")] void Leave() { }", "did you mean EventGuildJoin?")]
    [InlineData("[Hears(\"EventGuldJoin\")] protected override void Draw() { }", "did you mean EventGuildJoin?")]
    [InlineData("[Hears(\"EventGuildJoin\")] protected override void Draw() { }", None)]
    [InlineData("[Hears(\"EventGuildJoin\")] protected override void EverySecond() { }", "only the method that it overrides is checked")]
    [InlineData("void OnEventGuildExit(string name) { }", "EventGuildExit passes (int, string)")]
    [InlineData("bool OnEventGuildExit() => true;", "EventGuildExit passes (int, string)")]
    [InlineData("static void OnEventGuildExit() { }", "it is static")]
    [InlineData("void OnEventWarEnd() { }", "no event source of Panel has EventWarEnd; Wars has it")]
    [InlineData("void OnEventStartAutoPlay() { }", "Guilds and Quests have EventStartAutoPlay")]
    [InlineData("public event Action? EventClose; public void OnEventClose() => EventClose?.Invoke();", None)]
    [InlineData("void OnEventOwn() { } void Begin(Wars wars) => wars.EventWarEnd += OnEventOwn;", None)]
    [InlineData("[Hears] void OnEventGuildExti() { }", None)]
    [InlineData(
        "void OnEventGuildExit(int id, string name) { } [Hears(\"EventGuildExit\")] void Leave() { }",
        "\"Leave\" is never called: OnEventGuildExit handles EventGuildExit already"
    )]
    [InlineData("void OnEventGuildExit() { } [Hears(\"EventGuildExit\")] protected override void Draw() { }", None)]
    public Task A_view_handles_the_events_of_its_sources(string line, string fault) =>
        Expect(fault, $"class Panel : Page {{ protected override object[] Sources => [Guilds.Instance, Quests.Instance]; {line} }}");

    /// <summary>
    /// Sources that override without base.Sources lose those of Hall, so Room no longer hears
    /// Guilds in the second row. Plain names no sources and still hears EventBagChanged. With
    /// Connect(GetType(), ...) the handlers of the derived Inner are checked too. Deaf has two
    /// unconnected methods but may cause only one fault, since Expect allows no second.
    /// </summary>
    [Theory]
    [InlineData(
        "class Room : Hall { void OnEventWarEnd() { } void OnEventGuildExit() { } protected override object[] Sources => [.. base.Sources, Wars.Instance]; }",
        None
    )]
    [InlineData(
        "class Room : Hall { void OnEventGuildExit() { } protected override object[] Sources => [Wars.Instance]; }",
        "no event source of Room has EventGuildExit"
    )]
    [InlineData("class Plain : Page { void OnEventBagChanged() { } void OnEventBagChangde() { } }", "did you mean EventBagChanged?")]
    [InlineData(
        "class Scene { public Scene() => new Wiring(this).Connect(typeof(Scene), Guilds.Instance); void OnEventGuildExti() { } }",
        "did you mean EventGuildExit?"
    )]
    [InlineData(
        "class Scene { public Scene() => new Wiring(this).Connect(GetType(), Guilds.Instance); } class Inner : Scene { void OnEventGuildExti() { } }",
        "did you mean EventGuildExit?"
    )]
    [InlineData(
        "class Stroll() : CsWork(Wars.Instance) { void OnEventWarEnd() { } void OnEventGuildExit() { } }",
        "EventGuildExit; Guilds has it"
    )]
    [InlineData(
        "class Deaf { [Hears(\"EventWarEnd\")] void End() { } void OnEventWarEnd() { } }",
        "Deaf is not connected to any event source"
    )]
    public Task Every_kind_of_class_names_its_event_sources_in_its_own_way(string source, string fault) =>
        Expect(fault, $"class Hall : HudPanel {{ protected override object[] Sources => [Guilds.Instance]; }} {source}");

    /// <summary>
    /// The type of the body leads to the right name when the method's name is wrong. A response is
    /// taken with its int code in front, an event with the body alone. Passing the method to
    /// ForeignResponse frees it from the naming rule, as OnEventMine shows.
    /// </summary>
    [Theory]
    [InlineData("void OnEventResMailReceive(int code, MailReceiveResponseBody body) { }", None)]
    [InlineData("void OnEventEvtNewMail(SEBNewMailEventBody body) { }", None)]
    [InlineData(
        "void OnEventResMialReceive(int code, MailReceiveResponseBody body) { }",
        "MailReceiveResponseBody is passed to OnEventResMailReceive"
    )]
    [InlineData("void OnEventNewMail(SEBNewMailEventBody body) { }", "SEBNewMailEventBody is passed to OnEventEvtNewMail")]
    [InlineData("void OnEventResMailReceive(MailReceiveResponseBody body) { }", "it must take (int, MailReceiveResponseBody)")]
    [InlineData("static void OnEventEvtNewMail(SEBNewMailEventBody body) { }", "it is static")]
    [InlineData("void OnEventEvtNewMail() { }", "it has no parameter for an event of the server")]
    [InlineData(
        "void OnEventMine(int code, MailReceiveResponseBody body) { } protected override void Handlers() => ForeignResponse<MailReceiveResponseBody>(OnEventMine);",
        None
    )]
    public Task A_manager_handles_the_messages_of_the_server(string line, string fault) =>
        Expect(fault, $"class Mails : CsManager {{ {line} }}");

    /// <summary>
    /// Login inherits hair from Looks, so the first pair shares a field. Both Login and Prize have
    /// a field called when, but one is long and the other int, which doesn't count as common. A
    /// variable of type object tells nothing about its fields, so no fault is expected.
    /// </summary>
    [Theory]
    [InlineData("new Looks().CopyTo(new Login());", None)]
    [InlineData("new Login().CopyTo(new Prize());", "Login and Prize have no field in common")]
    [InlineData("object any = new Login(); any.CopyTo(new Prize());", None)]
    public Task A_copy_needs_a_common_field(string line, string fault) => Expect(fault, $$"""
        class Looks { public int hair; } class Login : Looks { public long when; } class Prize { public int when; }
        class Test { void Run() { {{line}} } }
        """);

    static async Task Expect(string fault, string source)
    {
        // With $$ only double braces insert a value, so the C# inside can keep its single ones.
        // The classes written here are part of each compilation: a fault in one of them would add
        // to the count of every row.
        var compilation = CSharpCompilation.Create("Tests", [CSharpSyntaxTree.ParseText($$"""
            #nullable enable
            using System; using ClientCommon; using Mrvn; using static Server.Bodies;
            class Guilds : CsManager { public static Guilds Instance = new(); public event Action<int, string>? EventGuildExit; public event Action? EventGuildJoin, EventStartAutoPlay; }
            class Quests : CsManager { public static Quests Instance = new(); public event Action? EventStartAutoPlay; }
            class Wars { public static Wars Instance = new(); public event Action? EventWarEnd; }
            class Front : HudPanel { protected override object[] Sources => [Wars.Instance, Guilds.Instance]; }
            {{source}}
            """)], s_references, new(OutputKind.DynamicallyLinkedLibrary));
        // Only errors matter here, because events that are declared but never raised give
        // warnings.
        Assert.DoesNotContain(compilation.GetDiagnostics(), d => d.Severity == DiagnosticSeverity.Error);
        var faults = await compilation.WithAnalyzers([new DeadHandlers(), new CopiedFields()]).GetAnalyzerDiagnosticsAsync();
        Assert.Equal(fault == None ? 0 : 1, faults.Length);
        // For a row without a fault the list is empty, and Assert.All then has nothing to check.
        Assert.All(faults, found => Assert.Contains(fault, found.GetMessage()));
    }
}
