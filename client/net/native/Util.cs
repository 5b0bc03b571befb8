using System.Buffers.Binary;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;

namespace Mrvn;

public static class Util
{
    /// <summary>Name of the protected value that contains the pass phrase of <see cref="GetHashValue"/>: 13 ASCII characters.</summary>
    public const string HashPassPhrase = "HashPassPhrase";

    /// <summary>Decodes a downloaded text from Base64 and gzip.</summary>
    public static string UnZipFromBase64(string strText)
    {
        var packed = Convert.FromBase64String(strText);
        using var content = new MemoryStream();
        using (var gzip = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress))
            gzip.CopyTo(content);
        // Without this check, a truncated download would pass as a shorter text: gzip data ends with the length of its content.
        if (
            packed.Length > 0
            && (packed.Length < 4 || BinaryPrimitives.ReadUInt32LittleEndian(packed.AsSpan(^4..)) != (uint)content.Length)
        )
            throw new InvalidDataException("The compressed text is truncated.");
        return Encoding.UTF8.GetString(content.GetBuffer(), 0, (int)content.Length);
    }

    /// <summary>Encrypts a text to Base64 if the type is "E"; any other type decrypts one.</summary>
    public static string GetHashValue(string strMessage, string strType)
    {
        var strPhrase = Secrets.Get(HashPassPhrase)
            ?? throw new InvalidOperationException($"The protected value {HashPassPhrase} is not set.");
        var key = new byte[16];
        Encoding.UTF8.GetBytes(strPhrase).AsSpan(..Math.Min(key.Length, Encoding.UTF8.GetByteCount(strPhrase))).CopyTo(key);
        using var aes = Aes.Create();
        aes.Key = key;
        return strType == "E"
            ? Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(strMessage), key))
            : Encoding.UTF8.GetString(aes.DecryptCbc(Convert.FromBase64String(strMessage), key));
    }

    public static bool TryParseGuid(string? strText, out Guid guid) => Guid.TryParse(strText, out guid);

    /// <summary>An error with its stack trace and inner errors.</summary>
    public static string? ToString(Exception? error)
    {
        if (error == null)
            return null;
        var strText = string.Join(Environment.NewLine, $"[{error.GetType().FullName}: {error.Message}]", "# StackTrace", error.StackTrace);
        return error.InnerException == null ? strText : strText + Environment.NewLine + ToString(error.InnerException);
    }

    public static XElement LoadXml(string strText) => XDocument.Parse(strText).Root!;

    /// <summary>The root of an XML asset, or null if it is missing.</summary>
    internal static XElement? LoadXmlAsset(string strLocation) => Assets.Find<string>(strLocation) is { } strText ? LoadXml(strText) : null;

    public static void Log(string strMessage) => Engine.Log.Info(strMessage);
    public static void LogWarning(string strMessage) => Engine.Log.Warning(strMessage);
    public static void LogError(string strMessage) => Engine.Log.Error(strMessage);
    public static void LogException(Exception error) => Engine.Log.Failure(error, null);

    public static T CreateComponent<T>() where T : Component, new() => CreateComponent<T>(typeof(T).Name);

    /// <summary>Creates a top-level object with one component.</summary>
    public static T CreateComponent<T>(string strName) where T : Component, new() => new Node(strName).Add<T>();

    /// <summary>A copy of the template, or null if it lacks the component.</summary>
    public static T? Instantiate<T>(Template template) where T : Component => template.Create().Find<T>();

    sealed class Kept<T> where T : Component
    {
        public T? Component;
    }

    /// <summary>The app's only component of its class. It is recreated if its object was destroyed.</summary>
    internal static T One<T>() where T : Component, new()
    {
        var kept = App.Single<Kept<T>>();
        return kept.Component != null ? kept.Component : kept.Component = CreateComponent<T>();
    }
}

/// <summary>XML configurations and templates from a folder of their own.</summary>
public static class ResourceUtil
{
    public const string kFolder_Root = "WendleExample";

    public static XElement? LoadConfig(string strName) => LoadXml($"{kFolder_Root}/Config/{strName}");
    public static XElement? LoadXml(string strLocation) => Util.LoadXmlAsset(strLocation);
    public static Template? LoadTemplate(string strName) => Assets.Find<Template>($"{kFolder_Root}/Prefab/{strName}");
}
