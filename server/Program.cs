/*
 * Runs the game server as a program of its own. Arguments become a dictionary of options, Read
 * turns that into ServerOptions, and LocalServer runs with them while the main thread waits for a
 * signal. Two signals tie the shutdown together: End sets stop to wake the main thread, then waits
 * for stopped, which is completed once the server is disposed. The exit code is 0 after a normal
 * stop or --help, 2 for bad options and 1 if the server fails.
 */
#pragma warning disable RS0030 // console output for whoever started the program

using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Engine;
using Server;

// The options that only the server has.
var help = $"""
    Server [options]
      --port N         port of the web API, 8080 if not given
      --game-port N    port of the game, the one after it if not given
      --data DIR       folder of the game whose heroes play here, {ServerOptions.Home} if not given
      --content DIR    folder with the texts and places, the one it came with if not given
      --assets DIR     serves this packed content, which clients load instead of their own
      --seed SEED      the seed that its protected bundles were packed with
      --war MINUTES    time from the start to the nations' war, 15 if not given
      --any            accepts encrypted connections from other computers
      --talk           sends what you type to all players
    """;

TerminalLetters.UseAll();
var options = new Dictionary<string, string>();
// An option takes the next argument as its value unless that begins with "--": "--port 9000 --any"
// gives "9000" and "". If an option is repeated, the last one counts.
for (var i = 0; i < args.Length; i++)
    options[args[i]] = i + 1 < args.Length && !args[i + 1].StartsWith("--") ? args[++i] : "";
if (args is ["--help" or "-h"])
{
    Console.WriteLine(help);
    return 0;
}
// The help text doubles as the list of valid options, so a new option must have its own line
// there, indented by two spaces and followed by a space, or it is refused here.
if (options.Keys.FirstOrDefault(option => !help.Contains($"\n  {option} ")) is { } unknown)
{
    Console.Error.WriteLine($"{unknown}: no such option. --help lists all options.");
    return 2;
}

using var log = new TerminalLog(Console.WriteLine);
ServerOptions settings;
try
{
    settings = Read();
}
catch (FormatException fault)
{
    Console.Error.WriteLine($"{fault.Message} --help lists all options.");
    return 2;
}

using var stop = new ManualResetEventSlim();
var stopped = new TaskCompletionSource();
// Registered before the server starts, so a signal during the start isn't lost: stop is then
// already set and the wait below returns at once.
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
using var closed = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End);

try
{
    using var server = LocalServer.Start(settings);
    Console.WriteLine($"All heroes are kept in {settings.DataFolder}");
    Console.WriteLine($"Gate: {server.GateUrl}");
    if (options.ContainsKey("--any"))
        foreach (var host in Networks.Hosts())
            Console.WriteLine($"From other computers: {new UriBuilder(server.GateUrl) { Host = host }}");
    // Only on request: a server in the background would be suspended for reading from its terminal.
    if (options.ContainsKey("--talk"))
        _ = Task.Run(() =>
        {
            while (Console.ReadLine() is { } line)
                if (line.Trim() != "")
                    server.Announce(line);
        });
    // Returning from here disposes the server first and only then runs the finally block, so
    // stopped means that the server has really ended.
    stop.Wait();
    return 0;
}
catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or SocketException or CryptographicException)
{
    // For example a port that is taken, or a data folder that is in use or can't be written.
    Console.Error.WriteLine($"The server can't start: {fault.Message}");
}
finally
{
    stopped.SetResult();
}

// After a double click on Windows, the terminal would close before anybody can read this.
if (OperatingSystem.IsWindows() && Environment.UserInteractive && GetConsoleProcessList(new int[1], 1) == 1)
    Console.ReadLine();
return 1;

void End(PosixSignalContext signal)
{
    // Without this, the default handling would end the process before the main thread could
    // dispose the server.
    signal.Cancel = true;
    stop.Set();
    stopped.Task.Wait(); // when its terminal is closed, Windows ends the program as soon as this returns
}

// Returns how many processes share the console, even if the array is too small for them. A result
// of 1 means that no shell is attached, so the window belongs to this program alone.
[DllImport("kernel32")]
static extern int GetConsoleProcessList(int[] processes, int most);

ServerOptions Read()
{
    var port = Port("--port", 8080);
    // A --data without a folder is stored as "" and refused, while leaving the option out gives
    // the default.
    var home = options.GetValueOrDefault("--data", ServerOptions.Home) is { Length: > 0 } data ? data : throw Wrong("--data", "a folder");
    return ServerOptions.In(Path.GetFullPath(home)) with
    {
        IsAlone = true,
        Port = port,
        // Always the same port, so that players can reconnect after a restart and a firewall can let them through.
        GamePort = Port("--game-port", port == 0 ? 0 : port + 1),
        Content = Folder("--content") ?? ContentFolder.Home,
        Assets = Folder("--assets"),
        AssetCryptoSeed = options.GetValueOrDefault("--seed", ""),
        WarIn = ServerOptions.ReadMinutes(options.GetValueOrDefault("--war", "15")) ?? throw Wrong("--war", "a number of minutes in a day"),
        Address = options.ContainsKey("--any") ? IPAddress.Any : IPAddress.Loopback,
        Log = log.Add,
    };
}

// The default takes the same path as typed text, so it must fit a port too: with --port 65535 it
// would be 65536, and --game-port has to be given.
int Port(string option, int otherwise) =>
    ushort.TryParse(options.GetValueOrDefault(option, $"{otherwise}"), out var port) ? port : throw Wrong(option, "a port");

// Null if the option is absent. If it is present, the folder must already exist, as nothing
// creates it here.
string? Folder(string option) =>
    !options.TryGetValue(option, out var folder) || Directory.Exists(folder) ? folder : throw Wrong(option, "a folder");

FormatException Wrong(string option, string wanted) => new($"{option} \"{options.GetValueOrDefault(option)}\": this is not {wanted}.");
