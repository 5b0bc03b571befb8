#pragma warning disable RS0030 // what the program tells whoever started it

using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Server;

// All that the server alone understands.
const string Help = """
    ./serve [options]
      --port N         port of the web API, 8080 if not given
      --game-port N    port of the game, the one after it if not given
      --data DIR       folder for accounts and heroes, data if not given
      --content DIR    folder with the texts, content if not given
      --assets DIR     hands out this packed content; clients take theirs from here
      --seed SEED      what its protected bundles were packed with
      --war MINUTES    from the start to the nations' war, 15 if not given
      --any            also for other computers
      --talk           all players read what you type
    """;

var options = new Dictionary<string, string>();
for (var i = 0; i < args.Length; i++)
    options[args[i]] = i + 1 < args.Length && !args[i + 1].StartsWith("--") ? args[++i] : "";
if (options.Keys.Any(option => !Help.Contains($"\n  {option} ")))
{
    Console.Error.WriteLine(Help);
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
        // Always the same one: players come back to it after a restart, and a firewall can let them through.
        GamePort = options.TryGetValue("--game-port", out var gamePort) ? int.Parse(gamePort) : port == 0 ? 0 : port + 1,
        Content = options.GetValueOrDefault("--content", Directory.Exists("content") ? "content" : null!),
        Assets = options.GetValueOrDefault("--assets"),
        AssetCryptoSeed = options.GetValueOrDefault("--seed", ""),
        WarIn = double.Parse(options.GetValueOrDefault("--war", "15"), CultureInfo.InvariantCulture),
        Address = options.ContainsKey("--any") ? IPAddress.Any : IPAddress.Loopback,
        Log = Console.WriteLine,
    });
    Console.WriteLine($"Gate: {server.GateUrl}");
    if (options.ContainsKey("--any"))
        Console.WriteLine($"From other computers: {new UriBuilder(server.GateUrl) { Host = Dns.GetHostName() }}");
    // Only if it is wanted: a server in the background would be stopped by the terminal that it reads from.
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
catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or FormatException or OverflowException or ArgumentOutOfRangeException or SocketException)
{
    // A port that is taken or is none, a data folder that another server uses or nobody may write.
    Console.Error.WriteLine($"The server can't start: {fault.Message}");
    return 1;
}

void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.Set();
}
