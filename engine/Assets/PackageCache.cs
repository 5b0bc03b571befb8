using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;

namespace Engine;

/// <summary>The two addresses of a package's file. The second one is tried when the first fails.</summary>
public interface IPackageAddresses
{
    string MainUrl(string file);
    string FallbackUrl(string file);
}

/// <summary>Limits of a download: the number of retries, and the seconds to wait without receiving anything.</summary>
public sealed record Patience(int Retries = 3, int Timeout = 60);

/// <summary>
/// The downloaded files of a package. A file appears under its name only when it is complete and has the right hash; an interrupted
/// download is kept beside it and resumed.
/// </summary>
sealed class PackageCache : IDisposable
{
    readonly string _folder;
    readonly IPackageAddresses _addresses;
    readonly HttpClient _http;
    readonly Dictionary<string, Task> _fetching = [];
    readonly CancellationTokenSource _end = new();

    public PackageCache(string folder, IPackageAddresses addresses, HttpClient http)
    {
        _folder = Directory.CreateDirectory(folder).FullName;
        (_addresses, _http) = (addresses, http);
        _http.MaxResponseContentBufferSize = 64 << 20;
    }

    public string PathOf(PackageBundle bundle) => Path.Combine(_folder, PackageManifest.CheckName(bundle.File));

    public bool Has(PackageBundle bundle) => new FileInfo(PathOf(bundle)) is { Exists: true } file && file.Length == bundle.Size;

    /// <summary>Removes files that the manifest no longer lists.</summary>
    public void Clear(PackageManifest manifest)
    {
        var wanted = manifest.Bundles.Select(b => b.File).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var file in Directory.GetFiles(_folder))
            if (!wanted.Contains(Path.GetFileName(file)) && !wanted.Contains(Path.GetFileNameWithoutExtension(file))) File.Delete(file);
    }

    /// <summary>Reads a small file without caching it. All attempts together must end within the timeout.</summary>
    public async Task<byte[]> Read(string file, bool fresh, Patience patience)
    {
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(patience.Timeout));
        return await Try(file, patience, url => _http.GetByteArrayAsync(fresh ? $"{url}?t={DateTime.UtcNow.Ticks}" : url, stop.Token))
            .ConfigureAwait(false);
    }

    /// <summary>A file kept by an earlier start, or null if it can't be read.</summary>
    public static async Task<byte[]?> ReadKept(string path)
    {
        try { return File.Exists(path) ? await File.ReadAllBytesAsync(path).ConfigureAwait(false) : null; }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return null; }
    }

    /// <summary>Keeps a file so that the next start needn't request it. If the disk is full, that start requests it again.</summary>
    public static async Task Keep(string path, byte[] bytes)
    {
        try { await File.WriteAllBytesAsync(path, bytes).ConfigureAwait(false); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"{path} cannot be kept: {e.Message}"); }
    }

    /// <summary>Downloads a bundle into the cache. Simultaneous requests for one bundle share the download.</summary>
    public Task Fetch(PackageBundle bundle, Patience patience, Action<long>? received = null)
    {
        if (Has(bundle)) return Task.CompletedTask;
        lock (_fetching)
        {
            if (_fetching.TryGetValue(bundle.File, out var running) && !running.IsCompleted) return running;
            return _fetching[bundle.File] = Task.Run(() => Try(bundle.File, patience, async url =>
            {
                await Continue(url, bundle, PathOf(bundle) + ".part", patience, received).ConfigureAwait(false);
                File.Move(PathOf(bundle) + ".part", PathOf(bundle), overwrite: true);
                return true;
            }));
        }
    }

    async Task<T> Try<T>(string file, Patience patience, Func<string, Task<T>> load)
    {
        for (var attempt = 0; ; attempt++)
            try { return await load(attempt % 2 == 0 ? _addresses.MainUrl(file) : _addresses.FallbackUrl(file)).ConfigureAwait(false); }
            catch (Exception e)
                when (!_end.IsCancellationRequested
                    && e is IOException or HttpRequestException or OperationCanceledException or InvalidDataException)
            {
                if (attempt >= patience.Retries)
                    throw new IOException(
                        $"{file} cannot be downloaded: {(e is OperationCanceledException ? $"no data for {patience.Timeout} s" : e.Message)}",
                        e
                    );
                await Task.Delay(TimeSpan.FromMilliseconds(100 << attempt)).ConfigureAwait(false);
            }
    }

    async Task Continue(string url, PackageBundle bundle, string part, Patience patience, Action<long>? received)
    {
        using var file = new FileStream(part, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read);
        if (file.Length > bundle.Size) file.SetLength(0);
        if (file.Length < bundle.Size) await Receive(url, bundle, file, patience, received).ConfigureAwait(false);
        file.Position = 0;
        if (IsWhole(file, bundle))
        {
            file.Flush(flushToDisk: true);
            return;
        }
        // An incomplete file can be resumed; one of full length with the wrong content has to start over.
        if (file.Length >= bundle.Size) file.SetLength(0);
        throw new InvalidDataException($"{bundle.File} has arrived damaged");
    }

    static bool IsWhole(Stream file, PackageBundle bundle) =>
        file.Length == bundle.Size && Convert.ToHexString(SHA256.HashData(file)).Equals(bundle.Hash, StringComparison.OrdinalIgnoreCase);

    /// <summary>Downloads a damaged bundle again. Returns false if its file is intact.</summary>
    public bool Repair(PackageBundle bundle)
    {
        using (var file = File.OpenRead(PathOf(bundle)))
            if (IsWhole(file, bundle)) return false;
        File.Delete(PathOf(bundle));
        Fetch(bundle, new()).GetAwaiter().GetResult();
        return true;
    }

    async Task Receive(string url, PackageBundle bundle, FileStream file, Patience patience, Action<long>? received)
    {
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        silence.CancelAfter(TimeSpan.FromSeconds(patience.Timeout));
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        if (file.Length > 0) request.Headers.Range = new RangeHeaderValue(file.Length, null);
        using var response = await _http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token).ConfigureAwait(false);
        if (response.StatusCode == HttpStatusCode.RequestedRangeNotSatisfiable) file.SetLength(0);
        response.EnsureSuccessStatusCode();
        if (response.StatusCode != HttpStatusCode.PartialContent || response.Content.Headers.ContentRange?.From != file.Length)
            file.SetLength(0);
        file.Position = file.Length;

        using var from = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        var buffer = new byte[1 << 16];
        while (await from.ReadAsync(buffer, silence.Token).ConfigureAwait(false) is > 0 and var count)
        {
            if (file.Length + count > bundle.Size) throw new InvalidDataException($"{bundle.File} is longer than its manifest says");
            await file.WriteAsync(buffer.AsMemory(0, count), silence.Token).ConfigureAwait(false);
            received?.Invoke(file.Position);
            silence.CancelAfter(TimeSpan.FromSeconds(patience.Timeout));
        }
    }

    /// <summary>Ends all downloads. Otherwise, they would go on into the same files as those of the next cache.</summary>
    public void Dispose()
    {
        _end.Cancel();
        _http.Dispose();
    }
}
