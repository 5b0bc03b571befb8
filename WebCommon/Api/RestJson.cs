/*
 * Turns request payloads into JSON and JSON answers into records, with one shared set of options
 * for both directions.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Mrvn.Rest;

/// <summary>The JSON format of the whole web API: public fields in camel case, without null values.</summary>
public static class RestJson
{
    public static readonly JsonSerializerOptions kSerializeSettings = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static readonly JsonSerializerOptions kDeserializeSettings = kSerializeSettings;

    /// <summary>
    /// GetType needs an object, so BuildBody checks for null before it calls this.
    /// </summary>
    public static string Serialize(object value) => JsonSerializer.Serialize(value, value.GetType(), kSerializeSettings);

    /// <summary>
    /// The JSON text "null" parses without an error, so it is turned into a JsonException here.
    /// </summary>
    public static T Deserialize<T>(string json) =>
        JsonSerializer.Deserialize<T>(json, kDeserializeSettings) ?? throw new JsonException($"null is no {typeof(T).Name}");
}
