using System.Net.Security;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Engine;

/// <summary>
/// How the game recognises a friend's server, for which no authority vouches: its address names its key, as in https://KEY@HOST:PORT/gate.
/// The game only talks to this host encrypted, and only if its certificate has this key. For other hosts, the system's authorities decide.
/// </summary>
public sealed class ServerKey
{
    const string Letters = "abcdefghijklmnopqrstuvwxyz234567";

    /// <summary>Letters of five bits each: enough that nobody can find another key that is written the same.</summary>
    const int Length = 26;

    volatile Uri? _server;

    /// <summary>The key of a certificate as it is written in addresses.</summary>
    public static string Of(X509Certificate2 certificate)
    {
        var hash = SHA256.HashData(certificate.PublicKey.ExportSubjectPublicKeyInfo());
        return string.Concat(Enumerable.Range(0, Length).Select(i => Letters[FiveBits(i * 5)]));

        int FiveBits(int from) => ((hash[from / 8] << 8 | hash[from / 8 + 1]) >> 11 - from % 8) & 31;
    }

    /// <summary>Takes the key from the address that the player was given. A publisher's address names none.</summary>
    public void ReadFrom(string address) =>
        _server = Uri.TryCreate(address, UriKind.Absolute, out var server) && server.UserInfo != "" ? server : null;

    /// <summary>The key that this host must have, or null if the authorities decide.</summary>
    public string? For(string host) =>
        _server is { } server && host.Equals(server.IdnHost, StringComparison.OrdinalIgnoreCase) ? server.UserInfo : null;

    // The dates don't matter: a friend's clock may be wrong.
    bool Accepts(object line, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors faults) =>
        For(((SslStream)line).TargetHostName) is { } key
            ? certificate is X509Certificate2 shown && key.Equals(Of(shown), StringComparison.OrdinalIgnoreCase)
            : faults == SslPolicyErrors.None;

    /// <summary>Begins an encrypted connection to a game server. Null without a key: publishers' game servers speak plain TCP.</summary>
    public Func<SslStream, CancellationToken, Task>? GreetingFor(string host) =>
        _server == null ? null : (line, cancel) =>
            line.AuthenticateAsClientAsync(new() { TargetHost = host, RemoteCertificateValidationCallback = Accepts }, cancel);

    /// <summary>For web requests that follow the same rules.</summary>
    public SocketsHttpHandler NewHandler() => new()
    {
        SslOptions = { RemoteCertificateValidationCallback = Accepts },
        PlaintextStreamFilter = (line, _) =>
            line.PlaintextStream is SslStream || For(line.InitialRequestMessage.RequestUri!.IdnHost) == null
                ? new(line.PlaintextStream)
                : throw new AuthenticationException("a server with a key is only asked over https"),
    };
}
