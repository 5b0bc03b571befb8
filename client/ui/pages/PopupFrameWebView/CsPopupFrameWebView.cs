namespace Mrvn;

/// <summary>Shows the address of a web page. Clicking it opens the player's own browser.</summary>
public class CsPopupFrameWebView : Popup
{
    WebView? m_webView;

    public void LoadUrl(string? strUrl)
    {
        m_webView = Get<Node>("ImageBackground/WebView").Add<WebView>();
        m_webView.Finished += OnPageFinished;
        m_webView.Failed += OnLoadingErrorReceived;
        m_webView.ShouldClose += OnShouldClose;
        if (!string.IsNullOrEmpty(strUrl))
            m_webView.Load(strUrl);
    }

    void OnPageFinished(int nStatus, string strUrl) => m_webView!.IsShown = true;

    static void OnLoadingErrorReceived(int nCode, string strMessage) => Log.Error($"You Fail Load Webview : {nCode} {strMessage}");

    /// <summary>Closing the page also closes the popup.</summary>
    bool OnShouldClose()
    {
        Close();
        return false;
    }
}
