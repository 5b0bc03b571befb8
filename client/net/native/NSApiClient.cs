/*
 * Carries requests to the native client and brings each response back to its sender.
 * NativeApiCommand.Run calls Request, which files the handler under the token the native client
 * returns; OnResponse later finds the handler by that token and passes it the content. PKPubKit
 * reads from the configuration whether there is a native client at all. The remaining classes
 * forward to the client's own utilities.
 */
using System.Text.Json.Nodes;
using System.Xml.Linq;

namespace Mrvn;

/// <summary>The bridge to the native client. It keeps track of who is waiting for which response.</summary>
public sealed class NSApiClient : Component
{
    public delegate void ResponseHandler(string sContent);

    /// <summary>
    /// Holds the handlers still waiting, by token. It has no lock, so Request and OnResponse must
    /// run on the same thread.
    /// </summary>
    readonly Dictionary<long, ResponseHandler> m_responseHandlers = [];
    ApiClient? m_apiClient;

    /// <summary>It survives scene changes.</summary>
    public static NSApiClient instance => Util.One<NSApiClient>();

    protected override void Created()
    {
        Node.Survive();
        if (PKPubKit.instance.isNativeBuild)
            m_apiClient = ApiClient.getInstance();
    }

    /// <summary>
    /// In the two warning cases the handler is dropped without a call, so the command stays in
    /// kStatus_Running. Otherwise it is filed only after request has returned the token; a response
    /// delivered before that would find no handler.
    /// </summary>
    public void Request(string sContent, ResponseHandler handler)
    {
        if (!PKPubKit.instance.isNativeBuild)
            Log.Warning("此功能可在原生构建中使用。");
        else if (m_apiClient == null)
            Log.Warning("原生 ApiClient 未就绪。");
        else
            m_responseHandlers.Add(m_apiClient.request(sContent, OnResponse), handler);
    }

    /// <summary>Receives the envelope of a response, with its token and content.</summary>
    public void OnResponse(string sResponse)
    {
        var joResponse = JsonNode.Parse(sResponse);
        var lnToken = JsonUtil.GetLongProperty(joResponse, "asyncToken");
        // The content is itself JSON in a text, as in {"asyncToken":7,"content":"{\"result\":0}"},
        // and the response class parses it a second time.
        var sContent = JsonUtil.GetStringProperty(joResponse, "content");
        PopResponseHandler(lnToken)?.Invoke(sContent!);
    }

    /// <summary>
    /// Looks up and removes in one step, so a handler runs at most once per request. An unknown
    /// token gives null, and OnResponse then ignores the response.
    /// </summary>
    public ResponseHandler? PopResponseHandler(long lnToken) => m_responseHandlers.Remove(lnToken, out var handler) ? handler : null;
}

/// <summary>Tells whether this build has a native client.</summary>
public sealed class PKPubKit
{
    bool m_bIsNativeBuild;

    public PKPubKit() => Init();

    public static PKPubKit instance => App.Single<PKPubKit>();

    public bool isNativeBuild => m_bIsNativeBuild;

    /// <summary>
    /// Starts from false, so a missing configuration, or an absent or empty attribute, means there
    /// is no native client.
    /// </summary>
    public void Init()
    {
        m_bIsNativeBuild = false;
        LoadConfig();
    }

    void LoadConfig()
    {
        if (PKResourceUtil.LoadConfig("Config") is { } element)
            LoadConfig_Config(element);
    }

    void LoadConfig_Config(XElement element)
    {
        // Accepts true or false in any case; other text such as "1" throws, and the exception
        // leaves the constructor.
        if (element.Attribute("isNativeBuild")?.Value is { Length: > 0 } sValue)
            m_bIsNativeBuild = bool.Parse(sValue);
    }
}

public static class PKResourceUtil
{
    public const string kFolder_Root = "PubKit";

    public static XElement? LoadConfig(string sName) => LoadXml($"{kFolder_Root}/{sName}");
    public static XElement? LoadXml(string sLocation) => Util.LoadXmlAsset(sLocation);
}

// The bridge's own names for the client's utilities.

public static class PKUtil
{
    public static XElement LoadXml(string sText) => Util.LoadXml(sText);
    public static void Log(string sMessage) => Engine.Log.Info(sMessage);
    public static void LogWarning(string sMessage) => Engine.Log.Warning(sMessage);
    public static void LogError(string sMessage) => Engine.Log.Error(sMessage);
    public static void LogException(Exception error) => Engine.Log.Failure(error, null);
}

public static class NSUtil
{
    public static T CreateComponent<T>() where T : Component, new() => Util.CreateComponent<T>();
    public static T CreateComponent<T>(string sName) where T : Component, new() => Util.CreateComponent<T>(sName);
    public static string? ToString(Exception? error) => Util.ToString(error);
}
