namespace Engine;

/// <summary>Opens a bundle on the first read, and again after it has been closed.</summary>
sealed class BundleReader(PackageBundle bundle, string path, IBundleDecryption? decryption, Action fetch, Func<bool> repair)
{
    readonly object _gate = new();
    OpenedBundle? _open;

    public PackageBundle Bundle => bundle;
    public string Name => bundle.Name;
    public bool IsOpen => _open is not null;

    public byte[] Read(string file)
    {
        lock (_gate) return (_open ??= Open()).Bundle!.Read(file);
    }

    OpenedBundle Open()
    {
        fetch();
        var opened = OpenFile();
        if (opened.Bundle is null && repair()) opened = OpenFile();
        return opened.Bundle is not null ? opened : throw new InvalidDataException($"the bundle {bundle.Name} ({path}) cannot be opened");
    }

    OpenedBundle OpenFile() => bundle.Protected ? OpenProtected() : OpenPlain();

    OpenedBundle OpenProtected() => decryption?.LoadAssetBundle(new(bundle.Name, path, bundle.Crc)) ?? new();

    OpenedBundle OpenPlain()
    {
        var stream = File.OpenRead(path);
        var opened = AssetBundle.LoadFromStream(stream, bundle.Crc);
        if (opened is null) stream.Dispose();
        return new(opened, Stream: stream);
    }

    /// <summary>Never waits for a bundle that is still being downloaded: that one isn't open yet.</summary>
    public void Close()
    {
        if (!IsOpen) return;
        lock (_gate)
        {
            _open?.Bundle?.Dispose();
            _open?.Stream?.Dispose();
            _open = null;
        }
    }
}
