/*
 * Reads typed members from JSON nodes and writes nodes as text for the bridge or for logs. The
 * typed getters all go through GetProperty, so a missing key throws KeyNotFoundException. A JSON
 * null comes back as null for texts, objects and arrays, but throws InvalidCastException for
 * numbers and booleans.
 */
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Mrvn;

/// <summary>How the bridge reads and writes JSON. A null value is JSON's null.</summary>
public static class JsonUtil
{
    static readonly JsonSerializerOptions s_compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    // Anyone with one of these values has access to the account.
    static readonly HashSet<string> s_secrets = ["userAccessToken", "solvarinePrivateKey", "googleUserId", "facebookUserId"];

    public static JsonObject CreateObject() => []; // to be filled
    public static JsonArray CreateArray() => []; // to be filled
    public static string? ToJson(JsonNode? jo) => jo?.ToJsonString(s_compact);

    /// <summary>The text for logs, with secrets masked.</summary>
    internal static string? ToShownJson(JsonNode? jo)
    {
        if (jo is not JsonObject)
            return ToJson(jo);
        // Masking works on a copy, so the node that the caller goes on using keeps its real
        // values. Only names at the top level are compared.
        var shown = (JsonObject)jo.DeepClone();
        foreach (var sName in s_secrets.Where(shown.ContainsKey))
            shown[sName] = "***";
        return ToJson(shown);
    }

    public static bool Contains(JsonNode? jo, string? sName)
    {
        ArgumentNullException.ThrowIfNull(jo);
        ArgumentNullException.ThrowIfNull(sName);
        // An array or plain value has no keys and gives false, so GetProperty reports it as a
        // missing key.
        return jo is JsonObject members && members.ContainsKey(sName);
    }

    public static JsonNode? GetProperty(JsonNode? jo, string sName) =>
        Contains(jo, sName) ? jo![sName] : throw new KeyNotFoundException($"JSON 对象里没有该键：{sName}");

    public static string? GetStringProperty(JsonNode? jo, string sName) => GetProperty(jo, sName) switch
    {
        null => null,
        JsonValue value => value.ToString(),
        _ => throw new InvalidCastException($"{sName} is not a plain value."),
    };

    public static bool GetBooleanProperty(JsonNode? jo, string sName) => Convert<bool>(jo, sName);
    public static int GetIntProperty(JsonNode? jo, string sName) => Convert<int>(jo, sName);
    public static long GetLongProperty(JsonNode? jo, string sName) => Convert<long>(jo, sName);
    public static double GetDoubleProperty(JsonNode? jo, string sName) => Convert<double>(jo, sName);

    /// <summary>
    /// Parses the value's text, so 12 and "12" both give 12 as an int, while 12.5 or null throws.
    /// The invariant culture keeps the result independent of the device's language.
    /// </summary>
    static T Convert<T>(JsonNode? jo, string sName) where T : IParsable<T> =>
        T.TryParse(GetStringProperty(jo, sName), CultureInfo.InvariantCulture, out var value)
            ? value : throw new InvalidCastException($"{sName} is not of type {typeof(T).Name}.");

    public static JsonObject? GetObjectProperty(JsonNode? jo, string sName) =>
        GetProperty(jo, sName) is var value && value is null or JsonObject
            ? (JsonObject?)value
            : throw new InvalidOperationException($"JSON 值不是对象格式：{sName}");

    public static JsonArray? GetArrayProperty(JsonNode? jo, string sName) =>
        GetProperty(jo, sName) is var value && value is null or JsonArray
            ? (JsonArray?)value
            : throw new InvalidOperationException($"JSON 值不是数组格式：{sName}");

    /// <summary>
    /// False means only that the key is missing. A key with JSON's null gives true and a null text,
    /// and an object or array still throws.
    /// </summary>
    public static bool TryGetStringProperty(JsonNode? jo, string sName, out string? sValue)
    {
        var isThere = Contains(jo, sName);
        sValue = isThere ? GetStringProperty(jo, sName) : null;
        return isThere;
    }
}
