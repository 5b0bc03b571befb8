/*
 * Opens encrypted asset bundles and reads protected files as bytes or text. The two stream loaders
 * share Open, which wraps the file in an AssetCryptoStream and passes that stream on inside the
 * OpenedBundle. The fallback and the read methods decrypt the whole file in memory through
 * TryReadWholeFile instead. Exceptions caught on the way go to Report, and the caller gets
 * FailedResult or null.
 */
using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace Mrvn;

/// <summary>Opens the protected bundles of the asset package. Failures are logged here and give an empty result.</summary>
public sealed class MrvnDecryptionServices : IBundleDecryption
{
    public OpenedBundle LoadAssetBundle(BundleFile file) => Open(file, "同步解密加载失败", stream =>
    {
        var bundle = AssetBundle.LoadFromStream(stream, file.Crc);
        // Null makes Open dispose the stream. A loaded bundle leaves together with its stream,
        // which therefore stays open.
        return bundle == null ? null : new(bundle, Stream: stream);
    });

    /// <summary>
    /// Open gets its result as soon as the task is queued, so the outcome of the load itself is
    /// found in Request.
    /// </summary>
    public OpenedBundle LoadAssetBundleAsync(BundleFile file) => Open(file, "异步解密加载失败", stream =>
        new(Request: Task.Run(() => AssetBundle.LoadFromStream(stream, file.Crc)), Stream: stream));

    static OpenedBundle Open(BundleFile file, string strFailure, Func<AssetCryptoStream, OpenedBundle?> load)
    {
        AssetCryptoStream? stream = null;
        try
        {
            stream = OpenStream(file.Path);
            // On success the stream belongs to the result, so this return must come before the
            // Dispose below.
            if (load(stream) is { } opened)
                return opened;
        }
        catch (Exception e) { Report(strFailure, e.Message); }
        stream?.Dispose();
        return FailedResult;
    }

    public OpenedBundle LoadAssetBundleFallback(BundleFile file)
    {
        if (!TryReadWholeFile(file.Path, out var plain, out var strError))
        {
            Report("后备解密加载失败", strError);
            return FailedResult;
        }
        try { return new(AssetBundle.LoadFromMemory(plain, file.Crc)); }
        catch (Exception e)
        {
            Report("后备解密加载异常", e.Message);
            return FailedResult;
        }
    }

    public byte[]? ReadFileData(BundleFile file)
    {
        if (TryReadWholeFile(file.Path, out var plain, out var strError))
            return plain;
        Report("读取解密文件失败", strError);
        return null;
    }

    public string? ReadFileText(BundleFile file) => ReadFileData(file) is { } plain ? Encoding.UTF8.GetString(plain) : null;

    static OpenedBundle FailedResult => new();

    static void Report(string strWhat, string strError) => Log.Error($"[AssetCrypto] {strWhat}: {strError}");

    static AssetCryptoStream OpenStream(string strPath)
    {
        var file = new FileStream(strPath, FileMode.Open, FileAccess.Read, FileShare.Read);
        try { return new(file); }
        catch
        {
            // Without a wrapper nobody else owns the file handle, so it is closed before the
            // exception goes on to Open.
            file.Dispose();
            throw;
        }
    }

    static bool TryReadWholeFile(string strPath, [NotNullWhen(true)] out byte[]? plain, out string strError)
    {
        try { return AssetCryptoTransform.TryDecrypt(File.ReadAllBytes(strPath), out plain, out strError); }
        catch (Exception e)
        {
            (plain, strError) = (null, e.Message);
            return false;
        }
    }
}
