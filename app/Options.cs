/*
 * Turns the command line into one record of settings that the game is started with. Read begins
 * with the defaults in the property initializers and goes through the arguments once, replacing
 * the record by a changed copy at each option, so the last of two equal options wins. PlayOn and
 * ReadSize take apart the values that have a form of their own. A wrong value surfaces as an
 * exception, which Read turns into a message and null; the program then ends with exit code 2.
 */
using System.Globalization;

namespace Morvane;

/// <summary>The options of the command line.</summary>
sealed record Options
{
    /// <summary>
    /// Program prints this only if --help or -h is the sole argument; beside other options, Read
    /// refuses both words. The default numbers in the text are written by hand, so a changed
    /// initializer below has to be repeated here.
    /// </summary>
    public static string Help => $"""
        Morvane [options]
        Plays at once, without an account: choose "Play as a guest". In the game, F1 lists the keys.
          --data DIR       folder for heroes, settings, caches and the log, {Server.ServerOptions.Home} if not given
          --log            shows the whole log in the terminal, not only warnings and errors
          --gate URL       plays on this server, where you have another account; takes [KEY@]HOST:PORT or a friend's link too. If not
                           given, the program runs a server of its own, or joins the one that you run with the same folder
          --war N          minutes from the start to the nations' war, 15 if not given
          --scene NAME     starts with this scene instead of the game's first one
          --shot FILE      opens the window, saves a picture and ends; the exit code is 1 if the picture is empty or anything went wrong
          --frames N       frames before the picture, 60 if not given
          --do SCRIPT      what to do before the picture, such as "play Ayla; page Character-Inventory"; app/Script.cs lists all commands
          --hear FILE      records the sound into a WAV file
          --pace real      plays no faster than a player would, and prints the time at which each screen was reached
          --size 1280x720  size of the window
          --zoom 70        size of pages in percent
          --texts 130      size of texts in percent
        """;

    /// <summary>
    /// Script compares the scene with this name. "--scene Init" therefore still waits for the film,
    /// while another scene starts with an empty script unless --do gives one.
    /// </summary>
    const string FirstScene = "Init";

    /// <summary>
    /// A full path if given: Read resolves it at once, so a later change of the current folder
    /// doesn't move it.
    /// </summary>
    public string? Data { get; init; }
    public bool IsLogShown { get; init; }
    /// <summary>
    /// An absolute URI, made by PlayOn. HOST:PORT gets http in front and KEY@HOST:PORT gets https,
    /// and both end in /gate. An invitation link is also led to /gate, while another address with a
    /// path keeps that path.
    /// </summary>
    public string? Gate { get; init; }

    /// <summary>The hero whose invitation link the player has opened.</summary>
    public string? InvitedBy { get; init; }
    /// <summary>
    /// In minutes. ReadMinutes answers null for a text that it can't take, and Read makes that a
    /// fault like a bad number.
    /// </summary>
    public double WarIn { get; init; } = 15;
    public string Scene { get; init; } = FirstScene;
    public string? Shot { get; init; }
    public int Frames { get; init; } = 60;

    /// <summary>By default, the script waits until the opening film has begun, because nothing is visible before that.</summary>
    public string Script { get => field ?? (Scene == FirstScene ? "see Trailer/ButtonSkip" : ""); init; }
    public string? Hear { get; init; }
    /// <summary>
    /// Becomes true only through "--pace real"; another word after --pace is refused, not ignored.
    /// </summary>
    public bool IsInRealTime { get; init; }
    public (int Width, int Height) Size { get; init; } = (1280, 720);
    /// <summary>
    /// Whole percent without the sign: "70" is read, but "70%" and "0.7" are refused.
    /// </summary>
    public int Zoom { get; init; } = 100;
    public int Texts { get; init; } = 100;

    /// <summary>Null, after naming the fault, if the command line is wrong.</summary>
    public static Options? Read(string[] args)
    {
        // While i moves on to the value, read keeps the name of the option, so the message below
        // can name it. "--size 12" is reported as --size, and so is a --size at the very end,
        // where args[++i] runs past the array.
        var (options, read) = (new Options(), "");
        try
        {
            // The loop steps from option to option, and ++i in the switch consumes a value. A
            // value is thus not looked at as an option, even if it resembles one: "--do --log"
            // makes "--log" the script.
            for (var i = 0; i < args.Length; i++)
                options = (read = args[i]) switch
                {
                    "--log" => options with { IsLogShown = true },
                    "--data" => options with { Data = Path.GetFullPath(args[++i]) },
                    "--gate" => options.PlayOn(args[++i]),
                    "--war" => options with { WarIn = Server.ServerOptions.ReadMinutes(args[++i]) ?? throw new FormatException() },
                    "--scene" => options with { Scene = args[++i] },
                    "--shot" => options with { Shot = args[++i] },
                    "--frames" => options with { Frames = int.Parse(args[++i], CultureInfo.InvariantCulture) },
                    "--do" => options with { Script = args[++i] },
                    "--hear" => options with { Hear = args[++i] },
                    "--pace" => options with { IsInRealTime = args[++i] == "real" ? true : throw new FormatException() },
                    "--size" => options with { Size = ReadSize(args[++i]) },
                    "--zoom" => options with { Zoom = int.Parse(args[++i], CultureInfo.InvariantCulture) },
                    "--texts" => options with { Texts = int.Parse(args[++i], CultureInfo.InvariantCulture) },
                    _ => throw new FormatException(),
                };
            return options;
        }
        catch (Exception e) when (e is FormatException or IndexOutOfRangeException or OverflowException or ArgumentException)
        {
            // Reached for an unknown word or unreadable value (FormatException, which includes a
            // malformed URI), a missing value, a number too large for its type and a path that is
            // refused. Other exceptions pass through, as they don't come from a mistyped option.
            Terminal.Complain($"{read}: no such option, or its value is missing or wrong. --help lists all options.");
            return null;
        }
    }

    // A host name and port are enough, after the key if the server has one. A friend's link also says whose it is.
    Options PlayOn(string text)
    {
        var address = new Uri(text.Contains("://") ? text : (text.Contains('@') ? "https://" : "http://") + text);
        var friend = address.AbsolutePath.Split('/') is ["", "invitations", var hero, ..] ? hero : null;
        return this with
        {
            Gate = address.AbsolutePath == "/" || friend != null ? new Uri(address, "/gate").AbsoluteUri : address.AbsoluteUri,
            // A link that was cut off while copying still leads to the server.
            InvitedBy = Guid.TryParse(friend, out _) ? friend : null,
        };
    }

    /// <summary>
    /// "1280x720" gives (1280, 720). "1280" has one part and "1280x720x2" has three, so neither
    /// fits the pattern; "1280x" does, but int.Parse then refuses its empty second part.
    /// </summary>
    static (int, int) ReadSize(string text) =>
        text.Split('x') is [var w, var h]
            ? (int.Parse(w, CultureInfo.InvariantCulture), int.Parse(h, CultureInfo.InvariantCulture))
            : throw new FormatException();
}
