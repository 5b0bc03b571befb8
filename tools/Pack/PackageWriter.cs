using System.Security.Cryptography;

namespace Pack;

/// <summary>Makes an asset package from a content folder: a bundle for each group of files, the manifest and the version file.</summary>
public sealed class PackageWriter(string content, string target)
{
    static readonly string[] s_left = [".cs", ".csproj"];

    public string Name { get; init; } = "DefaultPackage";
    public required string Version { get; init; }

    /// <summary>Bundles that are written as protected containers, by name.</summary>
    public Func<string, bool> IsProtected { get; init; } = _ => false;

    /// <summary>Signs the code assemblies among the files.</summary>
    public ECDsa? Key { get; init; }

    public PackageManifest Write()
    {
        PackageManifest.CheckName(Version);
        Directory.CreateDirectory(target);
        var manifest = new PackageManifest(
            Version,
            [.. Files().GroupBy(f => BundleOf(f.File)).Select(group => WriteBundle(group.Key, [.. group]))]
        );
        var json = manifest.Write();
        File.WriteAllBytes(Path.Combine(target, PackageManifest.FileOf(Name, Version)), json);
        // Last, because a client that sees the new version requests everything else.
        File.WriteAllText(
            Path.Combine(target, PackageManifest.VersionFile(Name)),
            $"{Version}\n{Convert.ToHexString(SHA256.HashData(json))}\n"
        );
        return manifest;
    }

    IEnumerable<(string File, byte[] Bytes)> Files()
    {
        var files = Directory
            .EnumerateFiles(content, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(content, path).Replace('\\', '/'));
        foreach (var file in files.Where(IsContent).Order(StringComparer.Ordinal))
        {
            var bytes = File.ReadAllBytes(Path.Combine(content, file));
            yield return (file, bytes);
            if (Key is not null && CsHotfixLoader.TagsOf(file).Contains(CsHotfixLoader.HotUpdateDllTag))
                yield return Sign(file, bytes, Key);
        }
    }

    static bool IsContent(string file) =>
        !s_left.Contains(Path.GetExtension(file)) && !file.Split('/').Any(part => part is "bin" or "obj" || part.StartsWith('.'));

    // Game.Model.dll.bytes is signed in Game.Model.dll.sig.bytes, under the name Game.Model.
    static (string, byte[]) Sign(string file, byte[] bytes, ECDsa key)
    {
        var address = file[..^".bytes".Length];
        return (
            address + CsHotfixLoader.SignatureExtension + ".bytes",
            key.SignData(CsHotfixLoader.SignedData(Path.GetFileNameWithoutExtension(address), bytes), HashAlgorithmName.SHA256)
        );
    }

    /// <summary>One for each folder, and one for each page of GUI.</summary>
    static string BundleOf(string file) => file.Split('/') switch
    {
        ["GUI", var page, _, ..] => "gui-" + page.ToLowerInvariant(),
        [var folder, _, ..] => folder.ToLowerInvariant(),
        _ => "base",
    };

    PackageBundle WriteBundle(string name, (string File, byte[] Bytes)[] files)
    {
        var plain = AssetBundle.Pack(files);
        var isProtected = IsProtected(name);
        var bytes = isProtected ? AssetCryptoTransform.Encrypt(plain, AssetCryptoTransform.MakeSalt(name)) : plain;
        var hash = Convert.ToHexString(SHA256.HashData(bytes)).ToLowerInvariant();
        var file = $"{name}_{hash[..16]}.bundle";
        File.WriteAllBytes(Path.Combine(target, file), bytes);
        return new(name, file, bytes.Length, hash, AssetBundle.Checksum(new MemoryStream(plain)), isProtected,
            [.. files.Select(f => new PackageAsset(f.File, CsHotfixLoader.TagsOf(f.File)))]);
    }
}
