/*
 * Runs the client from its Init scene and operates it by taps, keys and typed text. Until steps
 * the app frame by frame and underlies the other waits. Click and Press go through Reach, which
 * holds back the input until the target can take it, and then step one more frame. EnterLobby,
 * PlayAsGuest and MakeHero chain these into longer routes, so each has to be called when its first
 * screen is due.
 */
using System.Diagnostics;
using Mrvn;

namespace Tests.Intro;

/// <summary>A player at the machine: the program's first scene with all content, a server, and a mouse.</summary>
sealed class Visitor : IDisposable
{
    const float Frame = 1 / 30f;

    readonly IDisposable _stay;

    public readonly App App;
    public readonly List<string> Log = [], Pages = [];

    /// <summary>
    /// The order matters: the app is entered before the static calls to ClientStart and Scenes, and
    /// the hotfix switch and the gate address are set before Init loads. The given sources are
    /// listed ahead of the content folder.
    /// </summary>
    public Visitor(string folder, string gate, params IAssetSource[] sources)
    {
        App = new(new()
        {
            Sources = [.. sources, new FolderSource(ContentFolder.Home)],
            Library = Ingame.SceneTest.Library,
            DataFolder = folder,
            Translate = key => CsConfiguration.Instance.GetString(key),
            Log = line => { lock (Log) Log.Add(line.ToString()); },
        });
        _stay = App.Enter();
        App.Input.OpenPage = Pages.Add;
        ClientStart.Run();
        CsBoot.EnableHotfix = false;
        CsConfiguration.Instance.GateServerApiUrl = gate;
        Scenes.Load("Init");
    }

    public CsSceneIntro Intro => Scenes.FindFirst<CsSceneIntro>()!;

    public string Message => Scenes.FindNode("PanelModal/CommonModal/TextMessage") is { } node ? node.Get<Label>().Text : "";

    /// <summary>Steps frame by frame until something has happened.</summary>
    public void Until(Func<bool> happened, string what) =>
        Patience.Until(happened, Step, () => $"Message: \"{Message}\"\n{string.Join('\n', Log.TakeLast(25))}", what);

    /// <summary>The time spent on work, and not on waiting for animations that the player is meant to see.</summary>
    public TimeSpan Worked { get; private set; }

    /// <summary>
    /// Frames stepped while waiting count towards Worked; the single frames that Click, Type and
    /// Press step themselves do not.
    /// </summary>
    void Step()
    {
        var start = Stopwatch.GetTimestamp();
        App.Step(Frame);
        Worked += Stopwatch.GetElapsedTime(start);
    }

    public void See(string path) => Until(() => Scenes.FindNode(path) is not null, path);

    public void Click(params string[] paths)
    {
        foreach (var path in paths)
        {
            Reach(path);
            App.Input.Tap(Scenes.GetNode(path));
            App.Step(Frame);
        }
    }

    /// <summary>
    /// A node without a Control passes too, but one with a Control has to be interactable. Waiting
    /// until nothing covers the node keeps a tap from landing on a dialog in front of it.
    /// </summary>
    void Reach(string path) => Until(
        () => Scenes.FindNode(path) is { } node && node.Find<Control>() is not { Interactable: false } && IsOnTop(node),
        "click " + path
    );

    /// <summary>Reads the message on the screen and presses its button.</summary>
    public string Answer(int button = 1)
    {
        // The text is read before the click, because the click may close the dialog and take the
        // text with it.
        Until(() => Message != "", "a message");
        var message = Message;
        Click($"PanelModal/CommonModal/Buttons/Button{button}");
        return message;
    }

    public void Type(string text)
    {
        App.Input.Type(text);
        App.Step(Frame);
    }

    /// <summary>Goes to the title page, past everything shown before it.</summary>
    public void EnterLobby(bool firstVisit)
    {
        Click("Trailer/ButtonSkip");
        if (firstVisit)
        {
            Press(Key.Enter, "ButtonAllSelect");
            Press(Key.Enter, "ButtonNext");
        }
        See("Lobby/ButtonLoginServer");
    }

    public void PlayAsGuest()
    {
        Press(Key.Enter, "ButtonLoginServer");
        Click("ButtonGuest");
        Answer();
        Press(Key.Enter, "ButtonTouch");
        Click("ServerListContent/1");
        Press(Key.Enter, "ButtonTouch");
    }

    /// <summary>Presses the key of a button.</summary>
    public void Press(Key key, string path)
    {
        Reach(path);
        App.Input.LookUp();
        App.Input.KeyDown(key);
        App.Input.KeyUp(key);
        App.Step(Frame);
    }

    public void MakeHero(string name)
    {
        Click(
            "CharacterCreate/ButtonNext",
            "CharacterCustomizing/PopupCustomizing/ButtonNext",
            "ButtonNation1",
            "ButtonCreateCharacter",
            "Tutorial/ButtonSkip",
            "TextGridInput/InputField"
        );
        Type(name);
        Click("PopupCheck/ButtonOk");
        Answer();
    }

    /// <summary>
    /// Walks up from whatever is hit at the middle of the node, so a label inside a button counts
    /// as the button, while a cover from another branch does not.
    /// </summary>
    static bool IsOnTop(Node node)
    {
        for (var top = Ui.Hit(InputFeed.Middle(node)); top != null; top = top.Parent)
            if (top == node) return true;
        return false;
    }

    public void Dispose()
    {
        // Undoes the constructor in reverse: leaves the app first, then disposes of it.
        _stay.Dispose();
        App.Dispose();
    }
}
