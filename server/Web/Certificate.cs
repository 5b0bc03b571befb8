using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Engine;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Server;

/// <summary>
/// Encrypts the connections of a server that is open to other computers. Its address names its key, so the key is kept with the heroes and
/// never changes. The certificate around it is made anew at each start, and none of them expires.
/// </summary>
sealed class Certificate : IDisposable
{
    readonly X509Certificate2 _certificate;
    readonly SslServerAuthenticationOptions _options;

    public Certificate(string dataFolder)
    {
        using var key = KeyIn(Path.Combine(dataFolder, "key.pem"));
        using var made = new CertificateRequest("CN=Morvane", key, HashAlgorithmName.SHA256).CreateSelfSigned(
            DateTimeOffset.UnixEpoch,
            DateTimeOffset.MaxValue
        );
        // Windows only serves with a key from its own store. Loading puts it there, until it is disposed.
        _certificate = X509CertificateLoader.LoadPkcs12(made.Export(X509ContentType.Pkcs12), null);
        _options = new() { ServerCertificateContext = SslStreamCertificateContext.Create(_certificate, null, offline: true) };
        Key = ServerKey.Of(_certificate);
    }

    /// <summary>As the server's address names it.</summary>
    public string Key { get; }

    /// <summary>Encrypts a port of the web server.</summary>
    public void Encrypt(ListenOptions port) => port.UseHttps(_certificate);

    /// <summary>Begins an encrypted connection to the game.</summary>
    public Task Greet(SslStream line, CancellationToken cancel) => line.AuthenticateAsServerAsync(_options, cancel);

    public void Dispose() => _certificate.Dispose();

    static ECDsa KeyIn(string file)
    {
        if (!File.Exists(file))
            Make(file);
        var key = ECDsa.Create();
        try
        {
            key.ImportFromPem(File.ReadAllText(file));
            return key;
        }
        catch (Exception fault) when (fault is ArgumentException or CryptographicException)
        {
            throw new IOException($"{file} is damaged. Replace it with a copy, or delete it and give your friends the new address.", fault);
        }
    }

    static void Make(string file)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using (var next = new FileStream($"{file}.new", options))
        {
            next.Write(Encoding.ASCII.GetBytes(key.ExportPkcs8PrivateKeyPem()));
            next.Flush(flushToDisk: true);
        }
        File.Move($"{file}.new", file);
    }
}
