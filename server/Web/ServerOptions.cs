using System.Globalization;
using System.Net;
using Engine;
using Engine.Art;
using Mrvn.Rest.Contracts;

namespace Server;

/// <summary>How a local server runs. Only the data folder is required.</summary>
public sealed record ServerOptions(string DataFolder)
{
    /// <summary>The program's folder, unless the player chooses another. The game and a server that runs alone share it.</summary>
    public static string Home => Device.UserFolder("Morvane");

    /// <summary>For the heroes in a program's folder. Servers once kept theirs in the folder itself.</summary>
    public static ServerOptions In(string home) =>
        new(File.Exists(Path.Combine(home, "game.db")) ? home : Path.Combine(home, "server"));

    /// <summary>
    /// Set for a server that isn't part of the game. The game on this computer can't open the same heroes again, so it plays there too.
    /// </summary>
    public bool IsAlone { get; init; }

    /// <summary>The port of the web API; 0 picks a free one.</summary>
    public int Port { get; init; }

    /// <summary>The port of the game server; 0 picks a free one.</summary>
    public int GamePort { get; init; }

    /// <summary>With loopback, no other computer can connect. With any other address, connections are encrypted.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>The content folder, for the texts and the ground; null when there is none.</summary>
    public string? Content { get; init; }

    /// <summary>The places of a client in the same process, so that their ground isn't worked out twice.</summary>
    public Library? Places { get; init; }

    /// <summary>A folder with a published asset package. Without one, clients use the assets that they came with.</summary>
    public string? Assets { get; init; }

    /// <summary>The seed that the protected bundles of that package were packed with.</summary>
    public string AssetCryptoSeed { get; init; } = "";

    /// <summary>Clients with a lower build number are sent to <see cref="DownloadUrl"/>.</summary>
    public int OldestBuild { get; init; }
    public string DownloadUrl { get; init; } = "";

    /// <summary>
    /// Accepts accounts of Google, Facebook and the publisher. Their ids come without proof, so anybody who knows an id has the account:
    /// only for testing these logins.
    /// </summary>
    public bool TrustsOutsideIds { get; init; }

    /// <summary>The nations' war begins this many minutes after the start, so that every evening of play has one.</summary>
    public double WarIn { get; init; } = 15;

    /// <summary>Null unless the text is a number of minutes within a day, as <see cref="WarIn"/> needs it.</summary>
    public static double? ReadMinutes(string text) =>
        double.TryParse(text, CultureInfo.InvariantCulture, out var minutes) && minutes is >= 0 and <= 24 * 60 ? minutes : null;

    /// <summary>What the client's notice list shows.</summary>
    public IReadOnlyList<AnnouncementsResponse.AnnouncementItem> Announcements { get; init; } = [];

    public TimeProvider Clock { get; init; } = TimeProvider.System;
    public Random Random { get; init; } = new();
    public Action<string> Log { get; init; } = _ => { };

    /// <summary>Called on the game's thread each time progress can't be saved, with whether a player waits for the answer.</summary>
    public Action<bool> Unsaved { get; init; } = _ => { };
}
