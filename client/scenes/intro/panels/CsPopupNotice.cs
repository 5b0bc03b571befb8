/*
 * Lists announcements as toggles and loads the page of the one switched on into a web view.
 * CsPopupNotice.Show resets the toggles, binds one per announcement and switches on the first,
 * whose change event runs OnToggle and then ShowNotice. ShowNotice passes the address to
 * CsNoticeWebView, which sets up its WebView on first use and blanks it on Close. FindParts must
 * run before Show or Hide, because both use the nodes it looks up.
 */
namespace Mrvn;

/// <summary>Service announcements: titles on one side, the selected page on the other.</summary>
public class CsPopupNotice : CsIntroView
{
    const string KeyTextPopupName = "TextPopupName";
    const string KeyButtonClose = "ButtonClose";
    const string KeyToggleList = "ToggleList";
    const string KeyToggleTemplate = "ToggleTemplate";
    const string KeyContent = "Content";

    CsNoticeWebView? m_noticeWebView;
    List<CsAnnouncement>? m_listAnnouncement;
    Label m_textPopupName;
    Button m_buttonClose;
    Node m_trToggleList;
    Toggle m_toggleTemplate;
    Node m_trContent;

    protected override Button? Away => m_buttonClose;

    protected override void FindParts()
    {
        (m_textPopupName, m_buttonClose) = (Part<Label>(KeyTextPopupName), Part<Button>(KeyButtonClose));
        (m_trToggleList, m_toggleTemplate) = (Part(KeyToggleList), Part<Toggle>(KeyToggleTemplate));
        m_trContent = Part(KeyContent);
        SetText(m_textPopupName, "A93_TXT_00001");
        m_noticeWebView = m_trContent.Find<CsNoticeWebView>();
        if (m_noticeWebView == null)
            s_UILog.E("[PopupNotice] Content 上缺少 CsNoticeWebView");
    }

    public void Show(List<CsAnnouncement>? listAnnouncement)
    {
        if (!HasIntro())
            return;
        m_listAnnouncement = listAnnouncement;
        BindButton(m_buttonClose, m_intro.OnClickClosePopupNotice);
        foreach (var child in m_trToggleList.Children)
        {
            // Handlers go first, so that none from an earlier list can react. The toggles are then
            // put off silently, so switching on the first one below is a real change and raises
            // its event.
            child.Get<Toggle>().Changed.Clear();
            child.Get<Toggle>().SetSilently(false);
            child.Active = false;
        }
        if (listAnnouncement is not { Count: > 0 })
            return;
        for (var i = 0; i < listAnnouncement.Count; i++)
            SetToggle(i, listAnnouncement[i]);
        m_trToggleList.Children[0].Get<Toggle>().On = true;
        ScrollTo(m_trToggleList);
    }

    void SetToggle(int nIndex, CsAnnouncement announcement)
    {
        // Existing children are used before the template is copied: with two children and three
        // announcements, indexes 0 and 1 take the existing nodes and index 2 gets a copy.
        var node = nIndex < m_trToggleList.Children.Length ? m_trToggleList.Children[nIndex] : m_toggleTemplate.Node.Copy(m_trToggleList);
        node.Name = "ToggleNotice" + nIndex;
        Write(node.Get<Label>("Text"), announcement.Title);
        var toggle = node.Get<Toggle>();
        // The handler captures the parameter, not the caller's loop variable, so each toggle keeps
        // its own index.
        toggle.Changed.Set(_ => OnToggle(toggle, nIndex));
        node.Active = true;
    }

    void OnToggle(Toggle toggle, int nIndex)
    {
        if (!toggle.On)
            return;
        ShowNotice(nIndex);
        if (m_intro != null && !m_intro.m_bMute)
            UI.PlayUISound(EnUISoundType.Toggle);
    }

    void ShowNotice(int nIndex)
    {
        // As a uint, -1 becomes 4294967295, so one comparison rejects negative indexes as well as
        // those past the end.
        if (m_listAnnouncement == null || (uint)nIndex >= m_listAnnouncement.Count)
            return;
        // Activated first, because the web view sets its frame only while its node is active in
        // the tree.
        m_trContent.Active = true;
        if (m_noticeWebView != null)
            m_noticeWebView.Show(m_listAnnouncement[nIndex].ContentUrl, 0, 0);
    }

    public void Hide()
    {
        if (m_noticeWebView != null)
            m_noticeWebView.Close();
        m_trContent.Active = false;
    }
}

/// <summary>Shows a web page in the area of its node.</summary>
public class CsNoticeWebView : Component
{
    WebView? m_webView;
    bool m_bInit;
    /// <summary>
    /// Stays false while Show is called on an inactive node, which leaves the frame to a later
    /// call.
    /// </summary>
    bool m_bFrameApplied;

    public void Init()
    {
        m_webView = Find<WebView>() ?? Node.Add<WebView>();
        m_webView.Failed += OnFailed;
        m_webView.ShouldClose += OnShouldClose;
        // Keeps Show from running Init again and attaching the handlers twice.
        m_bInit = true;
    }

    /// <summary>The page fills the node's area, regardless of the size requested.</summary>
    public void Show(string? strAddress, int nWidth, int nHeight)
    {
        if (!m_bInit)
            Init();
        if (!m_bFrameApplied && Node.ActiveInTree)
        {
            m_webView!.Frame = null;
            m_bFrameApplied = true;
        }
        if (string.IsNullOrEmpty(strAddress))
        {
            Close(); // the page of another announcement
            return;
        }
        // Only spaces are escaped: "a b" becomes "a%20b", and the rest of the address is passed on
        // as it is.
        m_webView!.Load(strAddress.Replace(" ", "%20"));
        m_webView.IsShown = true;
    }

    public void Close()
    {
        if (m_webView == null)
            return;
        m_webView.IsShown = false;
        // Hiding the view would leave the page loaded, so an empty one replaces it.
        m_webView.Load("about:blank");
    }

    void OnFailed(int nCode, string strMessage) => Log.Info($"You Fail Load Notice Webview : {nCode} {strMessage}");

    /// <summary>The back key is handled by the popup.</summary>
    static bool OnShouldClose() => false;

    protected override void Destroyed()
    {
        if (m_webView == null)
            return;
        m_webView.Failed -= OnFailed;
        m_webView.ShouldClose -= OnShouldClose;
    }
}
