/*
 * Finds the insets of a known device in a JSON table that is kept once per application. TryMatch
 * makes sure the table is loaded, scores the rows by brand, model and resolution, and accepts the
 * best one only if its score is above zero. A field that disagrees rules its row out, while a
 * wildcard adds nothing. Until the table can be read without a download there are no rows, and
 * each later call tries again.
 */
using System.Text.Json;

namespace Mrvn;

/// <summary>A device identified by brand, model and resolution, with its insets in pixels. Empty or "*" matches anything.</summary>
public sealed record CsSafeAreaProfileEntry(
    string? Brand,
    string? Model,
    string? Res,
    int Left,
    int Bottom,
    int Right,
    int Top,
    string? Note
);

/// <summary>
/// JSON can hold null for the list or for a row. Read turns a null list into an empty one, and
/// TryMatch skips null rows.
/// </summary>
public sealed record CsSafeAreaProfileTable(int Version, List<CsSafeAreaProfileEntry?>? Profiles);

/// <summary>The table of known devices that ships with the content.</summary>
public static class CsSafeAreaProfile
{
    public const string RES_PATH = "SafeAreaProfiles";

    /// <summary>
    /// Brand and model together score 6 and beat model and resolution with 4. A brand alone also
    /// scores 4, so there the order of the rows decides.
    /// </summary>
    const int c_nBrandScore = 4, c_nModelScore = 2, c_nResScore = 2, c_nNoMatch = -1;

    /// <summary>
    /// The web defaults also ignore the case of property names and accept numbers written as
    /// strings.
    /// </summary>
    static readonly JsonSerializerOptions s_json = new(JsonSerializerDefaults.Web) { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    sealed class State
    {
        public List<CsSafeAreaProfileEntry?> Rows = [];
        public bool Loaded;
    }

    static State Here => App.Single<State>();

    public static int Count
    {
        get
        {
            EnsureLoaded();
            return Here.Rows.Count;
        }
    }

    /// <summary>
    /// The old rows go first, so the table stays empty if it can't be read yet.
    /// </summary>
    public static void Reload()
    {
        (Here.Rows, Here.Loaded) = ([], false);
        EnsureLoaded();
    }

    /// <summary>Reads the table once, as soon as it is available without a download.</summary>
    public static void EnsureLoaded()
    {
        // Loaded stays false here, which lets the next call try again.
        if (Here.Loaded || CsRes.Package is not { } package || package.NeedsDownload(CsRes.Normalize(RES_PATH)))
            return;
        // Set before reading, so a missing or malformed table isn't read again on every call, only
        // after Reload.
        Here.Loaded = true;
        if (CsRes.Load<string>(RES_PATH) is { } strText)
            Here.Rows = Read(strText);
    }

    static List<CsSafeAreaProfileEntry?> Read(string strText)
    {
        try { return JsonSerializer.Deserialize<CsSafeAreaProfileTable>(strText, s_json)?.Profiles ?? []; }
        catch (JsonException e)
        {
            Log.Warning($"[SafeArea] 机型表解析失败，按空表处理: {e.Message}");
            return [];
        }
    }

    /// <summary>Picks the most specific row for the device; if several are equally specific, the first.</summary>
    public static bool TryMatch(string sBrand, string sModel, string sRes, out CsSafeAreaInsets insets)
    {
        EnsureLoaded();
        // MaxBy gives null when there are no rows.
        var best = Here.Rows.OfType<CsSafeAreaProfileEntry>().MaxBy(entry => ScoreEntry(entry, sBrand, sModel, sRes));
        // The best row may still be a mismatch with -1, or consist of wildcards only with 0.
        // Neither identifies a device.
        var bFound = best is not null && ScoreEntry(best, sBrand, sModel, sRes) > 0;
        insets = bFound ? new(best!.Left, best.Bottom, best.Right, best.Top) : default;
        return bFound;
    }

    static int ScoreEntry(CsSafeAreaProfileEntry entry, string sBrand, string sModel, string sRes)
    {
        var nBrand = Score(entry.Brand, IsSameText(entry.Brand, sBrand), c_nBrandScore);
        var nModel = Score(entry.Model, IsSameText(entry.Model, sModel), c_nModelScore);
        var nRes = Score(entry.Res, IsResMatch(entry.Res, sRes), c_nResScore);
        // One mismatch outweighs everything else: the right brand and model with another
        // resolution give -1, not 6.
        return nBrand < 0 || nModel < 0 || nRes < 0 ? c_nNoMatch : nBrand + nModel + nRes;
    }

    static int Score(string? sWanted, bool bMatches, int nScore) => IsWildcard(sWanted) ? 0 : bMatches ? nScore : c_nNoMatch;

    static bool IsWildcard(string? sText) => sText is null or "" or "*";

    static bool IsSameText(string? sA, string? sB) =>
        sA is not null && sB is not null && sA.Trim().Equals(sB.Trim(), StringComparison.OrdinalIgnoreCase);

    // Also matches the same device rotated.
    static bool IsResMatch(string? sPattern, string sRes) =>
        IsSameText(sPattern, sRes) || sRes.Split('x') is [var sWidth, var sHeight] && IsSameText(sPattern, $"{sHeight}x{sWidth}");
}
