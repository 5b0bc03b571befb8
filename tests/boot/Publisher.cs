using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Mrvn;
using Pack;
using Server;

namespace Tests.Boot;

/// <summary>Packs small content packages and serves them over HTTP. On request, it aborts in the middle of a file.</summary>
public sealed class Publisher : IDisposable
{
    readonly TempFolder _content = new(), _files = new();
    readonly AssetHost _host;
    int _cut;
    string _client = "";

    public Publisher() => _host = AssetHost.Start(_files, web => web.Use(Serve)).GetAwaiter().GetResult();

    public string Url => _host.Url;

    /// <summary>The folder for clients of this platform.</summary>
    public string Files => Path.Combine(_files, "PC", "3");

    /// <summary>The requested files, with their byte ranges.</summary>
    public List<string> Requests { get; } = [];

    /// <summary>What a cache on the way returns for manifests unless the client bypasses it.</summary>
    public byte[]? OldManifest { get; set; }

    /// <summary>Sends only the first half of each bundle and then nothing more.</summary>
    public bool Stalls { get; set; }

    /// <summary>Whether a client is waiting for the other half.</summary>
    public bool IsAwaited { get; private set; }

    /// <summary>Aborts this many bundle downloads halfway, large ones only after the client has received something.</summary>
    public void CutOff(int times, string client) => (_cut, _client) = (times, client);

    public Publisher With(string file, string text) => With(file, System.Text.Encoding.UTF8.GetBytes(text));

    public Publisher With(string file, byte[] bytes)
    {
        var path = Path.Combine(_content, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, bytes);
        return this;
    }

    /// <summary>Must be called inside a client that has the seed.</summary>
    public PackageManifest Publish(string version, System.Security.Cryptography.ECDsa? key = null) =>
        new PackageWriter(_content, Files) { Version = version, IsProtected = name => name != "base", Key = key }.Write();

    async Task Serve(HttpContext http, RequestDelegate next)
    {
        var name = Path.GetFileName(http.Request.Path.Value!);
        lock (Requests) Requests.Add($"{name.Split('_')[0]} {http.Request.Headers.Range}".Trim());
        if (OldManifest != null && name.EndsWith(".json") && !http.Request.Query.ContainsKey("t"))
        {
            await http.Response.Body.WriteAsync(OldManifest);
            return;
        }
        if (!name.EndsWith(".bundle") || !Stalls && Interlocked.Decrement(ref _cut) < 0)
        {
            await next(http);
            return;
        }
        var bytes = await File.ReadAllBytesAsync(Path.Combine(Files, name));
        http.Response.ContentLength = bytes.Length;
        await http.Response.Body.WriteAsync(bytes.AsMemory(0, bytes.Length / 2));
        await http.Response.Body.FlushAsync();
        if (Stalls)
        {
            IsAwaited = true;
            await Task.Delay(Timeout.Infinite, http.RequestAborted);
        }
        var part = Path.Combine(_client, "Packages", "DefaultPackage", "bundles", name + ".part");
        while (bytes.Length > 1 << 18 && new FileInfo(part) is not { Exists: true, Length: > 0 }) await Task.Delay(1);
        http.Abort();
    }

    public void Dispose()
    {
        _host.DisposeAsync().AsTask().GetAwaiter().GetResult();
        _content.Dispose();
        _files.Dispose();
    }
}
