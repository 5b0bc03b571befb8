#pragma warning disable RS0030 // console output for whoever started the program

using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Engine;
using Server;

// The options that only the server has.
const string Help = """
    ./serve [options]
      --port N         port of the web API, 8080 if not given
      --game-port N    port of the game, the one after it if not given
      --data DIR       folder for accounts and heroes, data if not given
      --content DIR    folder with the texts and places, the one it came with if not given
      --assets DIR     serves this packed content, which clients load instead of their own
      --seed SEED      the seed that its protected bundles were packed with
      --war MINUTES    time from the start to the nations' war, 15 if not given
      --any            accepts connections from other computers
      --talk           sends what you type to all players
    """;

var options = new Dictionary<string, string>();
for (var i = 0; i < args.Length; i++)
    options[args[i]] = i + 1 < args.Length && !args[i + 1].StartsWith("--") ? args[++i] : "";
if (args is ["--help" or "-h"])
{
    Console.WriteLine(Help);
    return 0;
}
if (options.Keys.FirstOrDefault(option => !Help.Contains($"\n  {option} ")) is { } unknown)
{
    Console.Error.WriteLine($"{unknown}: no such option. --help lists all options.");
    return 2;
}

using var stop = new ManualResetEventSlim();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);

try
{
    var port = int.Parse(options.GetValueOrDefault("--port", "8080"));
    using var server = LocalServer.Start(new ServerOptions(options.GetValueOrDefault("--data", "data"))
    {
        Port = port,
        // Always the same port, so that players can reconnect after a restart and a firewall can let them through.
        GamePort = options.TryGetValue("--game-port", out var gamePort) ? int.Parse(gamePort) : port == 0 ? 0 : port + 1,
        Content = options.TryGetValue("--content", out var content) ? content : ContentFolder.Home,
        Assets = options.GetValueOrDefault("--assets"),
        AssetCryptoSeed = options.GetValueOrDefault("--seed", ""),
        WarIn = double.Parse(options.GetValueOrDefault("--war", "15"), CultureInfo.InvariantCulture),
        Address = options.ContainsKey("--any") ? IPAddress.Any : IPAddress.Loopback,
        Log = Console.WriteLine,
    });
    Console.WriteLine($"Gate: {server.GateUrl}");
    if (options.ContainsKey("--any"))
        Console.WriteLine($"From other computers: {new UriBuilder(server.GateUrl) { Host = Dns.GetHostName() }}");
    // Only on request: a server in the background would be suspended for reading from its terminal.
    if (options.ContainsKey("--talk"))
        _ = Task.Run(() =>
        {
            while (Console.ReadLine() is { } line)
                if (line.Trim() != "")
                    server.Announce(line);
        });
    stop.Wait();
    return 0;
}
catch (Exception fault)
    when (fault
            is IOException
                or UnauthorizedAccessException
                or FormatException
                or OverflowException
                or ArgumentOutOfRangeException
                or SocketException
    )
{
    // For example a port that is taken or invalid, or a data folder that is in use or can't be written.
    Console.Error.WriteLine($"The server can't start: {fault.Message}");
    return 1;
}

void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.Set();
}
