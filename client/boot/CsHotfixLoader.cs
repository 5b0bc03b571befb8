/*
 * Takes the files tagged as metadata and as assemblies from the bound package, sorts them by layer
 * and loads them one after the other. LoadAsync drives this, and CsBoot calls it after binding the
 * package. Metadata images are only checked and counted; assemblies pass through Verify before
 * they enter the default load context. A file that fails is logged and skipped, so the rest still
 * gets its turn, and the counts and LastError in State feed Describe.
 */
using System.Reflection.PortableExecutable;
using System.Runtime.Loader;
using System.Security.Cryptography;
using System.Text;

namespace Mrvn;

/// <summary>
/// Loads code that comes with the asset package: first metadata images, then assemblies, layer by layer. An assembly is only loaded if the
/// signature beside it matches its name and bytes. The client also runs without any of this.
/// </summary>
public static class CsHotfixLoader
{
    public const string BuildinTag = "buildin";
    public const string HotUpdateGroupTag = "hotupdate";
    public const string HotUpdateDllTag = "hotupdate_dll";
    public const string AotMetadataTag = "hotupdate_aot";
    public const string CollectRoot = "Assets/Bundle/HotUpdate";
    public const string DllCollectPath = "Assets/Bundle/HotUpdate/Dlls";
    public const string AotCollectPath = "Assets/Bundle/HotUpdate/AotDlls";
    public const string HotUpdateGroupName = "HotUpdate";
    public const string BytesExtension = ".dll.bytes";
    /// <summary>
    /// Appended to the assembly's whole location, so "Game.Model.dll" has its signature in
    /// "Game.Model.dll.sig". TagsOf gives such a file no tags, so it isn't listed as an assembly
    /// itself.
    /// </summary>
    public const string SignatureExtension = ".sig";

    sealed class State
    {
        /// <summary>
        /// Means that LoadAsync has come to its end, not that every assembly was loaded.
        /// </summary>
        public bool Loaded;
        public int AvailableDllCount, AvailableAotCount, LoadedAssemblyCount, LoadedAotMetadataCount;
        public string? LastError;
    }

    static State Here => App.Single<State>();
    static CsLogScope s_Log => CsLog.WithTag("Hotfix");

    public static bool Loaded => Here.Loaded;
    public static int AvailableDllCount => Here.AvailableDllCount;
    public static int AvailableAotCount => Here.AvailableAotCount;
    public static int LoadedAssemblyCount => Here.LoadedAssemblyCount;
    public static int LoadedAotMetadataCount => Here.LoadedAotMetadataCount;
    public static string? LastError => Here.LastError;

    /// <summary>
    /// A run without a package also counts as OK, with 0/0 for both counts.
    /// </summary>
    public static string Describe() =>
        !Loaded ? "Hotfix=PENDING"
        : string.IsNullOrEmpty(LastError)
            ? $"Hotfix=OK(aot={LoadedAotMetadataCount}/{AvailableAotCount}, asm={LoadedAssemblyCount}/{AvailableDllCount})"
        : $"Hotfix=ERR({LastError})";

    /// <summary>The tags of a content file, the same for packages and loose content.</summary>
    public static IReadOnlyList<string> TagsOf(string strFile) =>
        !strFile.EndsWith(BytesExtension, StringComparison.OrdinalIgnoreCase) ? []
        : IsBelow(strFile, DllCollectPath) ? [HotUpdateGroupTag, HotUpdateDllTag]
        : IsBelow(strFile, AotCollectPath) ? [HotUpdateGroupTag, AotMetadataTag] : [];

    /// <summary>
    /// The added slash keeps a sibling such as "DllsOld" from counting as part of "Dlls". Files in
    /// deeper subfolders do match.
    /// </summary>
    static bool IsBelow(string strFile, string strFolder) => strFile.StartsWith(strFolder + "/", StringComparison.OrdinalIgnoreCase);

    public static async Task LoadAsync()
    {
        var here = Here;
        (here.Loaded, here.LastError) = (false, null);
        // Reset for each run, as a startup that is tried again would otherwise add to the old
        // counts.
        here.AvailableAotCount = here.AvailableDllCount = here.LoadedAotMetadataCount = here.LoadedAssemblyCount = 0;
        if (CsRes.Package is not { } package)
        {
            s_Log.W("Package 未就绪，没有热更资源清单，跳过热更（游戏按 AOT 代码继续）");
            here.Loaded = true;
            return;
        }
        // Both lists are taken before anything is loaded, so Describe can show how many files were
        // expected even if some fail.
        var (aot, dll) = (GetSortedAssetInfos(package, AotMetadataTag), GetSortedAssetInfos(package, HotUpdateDllTag));
        (here.AvailableAotCount, here.AvailableDllCount) = (aot.Length, dll.Length);
        await LoadAotMetadataAsync(aot);
        await LoadHotUpdateAssembliesAsync(dll);
        s_Log.I($"热更完成：AOT 元数据 {here.LoadedAotMetadataCount}/{aot.Length}，热更程序集 {here.LoadedAssemblyCount}/{dll.Length}");
        here.Loaded = true;
    }

    /// <summary>Models first, then their views, then the rules and their views, then everything else.</summary>
    public static int GetLoadRank(string? strAddress)
    {
        // The position in this list is the rank. "Game.ModelView" doesn't end with ".Model" and
        // gets 1, "Game.Hotfix" gets 2, and a name without a known ending gets 4, behind all
        // layers.
        string[] layers = [".Model", ".ModelView", ".Hotfix", ".HotfixView"];
        var nRank = Array.FindIndex(layers, strLayer => NameOf(strAddress).EndsWith(strLayer, StringComparison.OrdinalIgnoreCase));
        return nRank < 0 ? layers.Length : nRank;
    }

    /// <summary>
    /// Removes the folder and only the last extension: "a/Game.Model.dll" becomes "Game.Model".
    /// Null becomes an empty name.
    /// </summary>
    static string NameOf(string? strAddress) => Path.GetFileNameWithoutExtension(strAddress ?? "");

    /// <summary>
    /// Within a layer the location decides, compared by character codes, so the order is the same
    /// under every system language.
    /// </summary>
    public static int CompareAssetInfo(PackageAsset a, PackageAsset b) =>
        GetLoadRank(a.Location).CompareTo(GetLoadRank(b.Location)) is not 0 and var nOrder
            ? nOrder
            : string.CompareOrdinal(a.Location, b.Location);

    public static PackageAsset[] GetSortedAssetInfos(Package package, string strTag) =>
        [.. package.WithTag(strTag).Order(Comparer<PackageAsset>.Create(CompareAssetInfo))];

    static async Task LoadAotMetadataAsync(PackageAsset[] infos)
    {
        foreach (var info in infos)
            if (await LoadBytesAsync(info.Location) is { } bytes)
                if (HasMetadata(bytes)) Here.LoadedAotMetadataCount++;
                else s_Log.W($"AOT 元数据加载失败：{info.Location} -> BAD_IMAGE");
    }

    // This runtime compiles generic code itself, so the image only has to be valid.
    static bool HasMetadata(byte[] bytes)
    {
        try
        {
            // Bytes that aren't a valid image make the reader throw, which counts as having no
            // metadata.
            using var image = new PEReader(new MemoryStream(bytes));
            return image.HasMetadata;
        }
        catch (BadImageFormatException) { return false; }
    }

    static async Task LoadHotUpdateAssembliesAsync(PackageAsset[] infos)
    {
        // An assembly that is already loaded is skipped, for example when the startup runs again.
        // The loaded count then stays below the available one without an error.
        var names = AppDomain
            .CurrentDomain.GetAssemblies()
            .Select(assembly => assembly.GetName().Name)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        // One at a time and in sorted order, because an assembly may need those of earlier layers.
        foreach (var info in infos)
        {
            var strName = NameOf(info.Location);
            if (names.Contains(strName))
                s_Log.D("热更程序集已在域内，跳过：" + strName);
            else if (
                await LoadBytesAsync(info.Location) is { } bytes
                && await LoadAssemblyAsync(info.Location, strName, bytes) is { } strLoaded
            )
                names.Add(strLoaded);
        }
    }

    /// <summary>
    /// Returns the name the assembly gives itself, which may differ from its file name, or null
    /// after a failure. LastError keeps only the latest failure; the log has them all.
    /// </summary>
    static async Task<string?> LoadAssemblyAsync(string strAddress, string strName, byte[] bytes)
    {
        try
        {
            // Has to come before LoadFromStream, since it stops an unsigned or changed assembly by
            // throwing. If there is no signature file, null is passed on and Verify reports that
            // reason.
            Verify(
                strName,
                bytes,
                CsRes.Package!.Has(strAddress + SignatureExtension) ? await LoadBytesAsync(strAddress + SignatureExtension) : null
            );
            // Here, later layers find the earlier ones by name.
            var strLoaded = AssemblyLoadContext.Default.LoadFromStream(new MemoryStream(bytes)).GetName().Name;
            Here.LoadedAssemblyCount++;
            s_Log.I("加载热更程序集：" + strLoaded);
            return strLoaded;
        }
        catch (Exception e)
        {
            Here.LastError = $"{strName}: {e.Message}";
            s_Log.E($"加载热更程序集失败：{strName}\n{e}");
            return null;
        }
    }

    /// <summary>The bytes covered by an assembly's signature.</summary>
    public static byte[] SignedData(string strName, byte[] bytes) => [.. Encoding.UTF8.GetBytes(strName), 0, .. bytes];

    /// <summary>
    /// The signature covers the name, a zero byte and the assembly: "A" with the bytes 1, 2 is
    /// checked as 65, 0, 1, 2. An assembly stored under another name therefore fails, even with its
    /// own valid signature. Without a public key everything is refused.
    /// </summary>
    static void Verify(string strName, byte[] bytes, byte[]? signature)
    {
        if (string.IsNullOrEmpty(AssetCryptoConfig.Settings.CodePublicKey))
            throw new CryptographicException("no public key is set for downloaded code");
        if (signature == null)
            throw new CryptographicException("the assembly is not signed");
        using var key = ECDsa.Create();
        // The key is expected as Base64 of a SubjectPublicKeyInfo. VerifyData in this form takes
        // the signature as the plain r and s values side by side, not as DER, so a signing tool
        // has to write that format.
        key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(AssetCryptoConfig.Settings.CodePublicKey), out _);
        if (!key.VerifyData(SignedData(strName, bytes), signature, HashAlgorithmName.SHA256))
            throw new CryptographicException("the assembly's signature is wrong");
    }

    /// <summary>The bytes of one file of the package. If there are none, the log says why.</summary>
    public static async Task<byte[]?> LoadBytesAsync(string? strAddress)
    {
        if (string.IsNullOrEmpty(strAddress))
            return null;
        if (CsRes.Package is not { } package)
        {
            s_Log.W("热更资源加载失败（资源包未初始化）：" + strAddress);
            return null;
        }
        var handle = package.LoadAsync<byte[]>(strAddress);
        try
        {
            await handle.Ended;
            // An empty file is treated like a missing one: it is logged and gives null.
            if (handle.Asset is byte[] { Length: > 0 } bytes)
                return bytes;
            s_Log.W($"热更资源为空或类型不是 {typeof(byte[]).Name}：{strAddress}（状态 {handle.Status}，错误 {handle.LastError}）");
            return null;
        }
        finally { handle.Release(); }
    }
}
