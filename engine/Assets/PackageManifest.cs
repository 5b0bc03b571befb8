using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>The contents of one version of a package.</summary>
public sealed partial record PackageManifest(string Version, IReadOnlyList<PackageBundle> Bundles)
{
    static readonly JsonSerializerOptions s_json = new(JsonSerializerDefaults.Web)
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    public static string VersionFile(string package) => package + ".version";
    public static string FileOf(string package, string version) => $"{package}_{version}.json";

    /// <summary>Throws if the manifest is damaged or if its files would end up outside their folder.</summary>
    public static PackageManifest Read(byte[] json)
    {
        PackageManifest manifest;
        try
        {
            manifest = JsonSerializer.Deserialize<PackageManifest>(json, s_json)
                ?? throw new FormatException("the package's manifest is empty");
        }
        catch (JsonException e) { throw new FormatException("the package's manifest is damaged: " + e.Message, e); }
        CheckName(manifest.Version);
        foreach (var bundle in manifest.Bundles) CheckName(bundle.File);
        return manifest;
    }

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, s_json);

    /// <summary>
    /// Names from the server become file names, so only letters, digits, '-', '_' and '.' are allowed, and no leading '.'.
    /// </summary>
    public static string CheckName(string name) =>
        Plain().IsMatch(name) ? name : throw new FormatException($"\"{name}\" in the package's manifest is no plain file name");

    [GeneratedRegex(@"^[A-Za-z0-9_-][A-Za-z0-9_.-]{0,199}\z")]
    private static partial Regex Plain();
}

/// <summary>A file such as "GUI/Toast/NormalToast.ui", and the tags by which groups of assets are found.</summary>
public sealed record PackageAsset(string File, IReadOnlyList<string> Tags)
{
    /// <summary>The file without its extension, as the code refers to it.</summary>
    [JsonIgnore]
    public string Location => Path.ChangeExtension(File, null);
}
