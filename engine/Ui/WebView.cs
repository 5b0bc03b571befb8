namespace Engine;

/// <summary>
/// A placeholder for a web page. The game draws no web pages: the address is shown on the node, and a press on it opens the player's own
/// browser.
/// </summary>
public sealed class WebView : Widget, IPointerClick
{
    string _address = "";
    bool _isShown;

    /// <summary>The address that was loaded last.</summary>
    public string Address { get => _address; private set => Set(ref _address, value); }

    /// <summary>Whether the page is visible. Loading does not show it.</summary>
    public bool IsShown { get => _isShown; set => Set(ref _isShown, value); }

    /// <summary>Pixels of the screen from the upper left. Null fills the node.</summary>
    public Area? Frame { get; set; }

    /// <summary>Raised with the status and the address.</summary>
    public event Action<int, string>? Finished;

    /// <summary>Raised with an error code and its meaning.</summary>
    public event Action<int, string>? Failed;

    /// <summary>Asked before the page closes itself; false keeps it open.</summary>
    public event Func<bool>? ShouldClose;

    /// <summary>The answer comes in a later step.</summary>
    public void Load(string address)
    {
        Address = address;
        App.Post(() =>
        {
            if (Gone || Address != address) return;
            if (address == "about:blank" || IsWebPage(address)) Finished?.Invoke(200, address);
            else Failed?.Invoke(400, "not a web address");
        });
    }

    /// <summary>What the page itself or the back key would do.</summary>
    public void AskToClose()
    {
        if (ShouldClose?.Invoke() != false) IsShown = false;
    }

    void IPointerClick.PointerClick(Pointer pointer)
    {
        if (IsShown && IsWebPage(Address)) App.Input.OpenPage?.Invoke(Address);
    }

    static bool IsWebPage(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";
}
