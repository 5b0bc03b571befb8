using System.Net;
using Mrvn.Rest.Contracts;

namespace Server;

/// <summary>How a local server runs. Only the data folder has to be given.</summary>
public sealed record ServerOptions(string DataFolder)
{
    /// <summary>Of the web API; 0 takes a free one.</summary>
    public int Port { get; init; }

    /// <summary>Of the game server; 0 takes a free one.</summary>
    public int GamePort { get; init; }

    /// <summary>Loopback lets in nobody from outside.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>The content folder, for the texts; null when there is none.</summary>
    public string? Content { get; init; }

    /// <summary>A folder with a published asset package. Without one clients use the assets that they came with.</summary>
    public string? Assets { get; init; }

    /// <summary>What the protected bundles of that package were packed with.</summary>
    public string AssetCryptoSeed { get; init; } = "";

    /// <summary>Clients with a lower build number are sent to <see cref="DownloadUrl"/>.</summary>
    public int OldestBuild { get; init; }
    public string DownloadUrl { get; init; } = "";

    /// <summary>
    /// Lets accounts of Google, Facebook and the publisher in. Their ids come without proof, so whoever knows one has
    /// the account: only for tests of those ways in.
    /// </summary>
    public bool TrustsOutsideIds { get; init; }

    /// <summary>So many minutes after the start the nations' war begins, so that every evening of play has one.</summary>
    public double WarIn { get; init; } = 15;

    /// <summary>What the client's notice list shows.</summary>
    public IReadOnlyList<AnnouncementsResponse.AnnouncementItem> Announcements { get; init; } = [];

    public TimeProvider Clock { get; init; } = TimeProvider.System;
    public Random Random { get; init; } = new();
    public Action<string> Log { get; init; } = _ => { };

    /// <summary>Hears, on the game's thread, each time that progress can't be saved.</summary>
    public Action Unsaved { get; init; } = () => { };
}
