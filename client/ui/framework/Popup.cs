namespace Mrvn;

/// <summary>
/// Base class of everything that opens over a page or the main screen. There is only one of each kind, and it closes together with the page
/// that opened it. A button named "ButtonClose" or Escape closes it.
/// </summary>
public abstract class Popup : Page
{
    Component m_owner;
    bool m_bOwned;

    /// <summary>Popups that were requested but aren't implemented yet.</summary>
    sealed class Missing
    {
        public readonly HashSet<string> Names = [];
    }

    /// <summary>The owner of popups about somebody or something in this place: they close when the hero leaves it.</summary>
    public static Component? Here => CsIngameData.Instance.Scene;

    /// <summary>Somebody in this place is waiting for the player's choice, and only deals with heroes who stay nearby.</summary>
    public static bool IsOpenHere => Here is var here && here != null && HasOpen(popup => popup.m_owner == here);

    static bool HasOpen(Predicate<Popup> which) =>
        Scenes.FindNode("Canvas2/PopupList") is { } list && list.Children.Any(node => node.Find<Popup>() is { } popup && which(popup));

    /// <summary>
    /// Opens a popup and replaces any open one with the same name. Fill it immediately: it is drawn at the end of this frame.
    /// </summary>
    /// <param name="owner">The page with which it closes; without an owner it stays until it is closed.</param>
    /// <param name="layer">Its parent, if not the usual list of popups.</param>
    public static T? Open<T>(string strTemplate, Component? owner = null, string? strName = null, Node? layer = null) where T : CsUIView
    {
        var node = Open(strTemplate, strName, layer);
        var view = node == null ? null : node.Find<T>();
        if (owner != null && view is Popup popup)
            (popup.m_owner, popup.m_bOwned) = (owner, true);
        return view;
    }

    /// <summary>The same for a window without a class. If it isn't implemented yet, nothing opens and the log mentions it once.</summary>
    public static Node? Open(string strTemplate, string? strName = null, Node? layer = null)
    {
        strName ??= Path.GetFileName(strTemplate);
        if (!CsUIData.HasPage(strTemplate))
        {
            TellMissing(strName);
            return null;
        }
        if (layer == null)
            layer = Scenes.GetNode("Canvas2/PopupList");
        layer.Find(strName)?.DestroyNow();
        layer.Active = true;
        return UI.LoadAsset<Template>(strTemplate)!.Create(layer, strName);
    }

    internal static void TellMissing(string strName)
    {
        if (App.Single<Missing>().Names.Add(strName))
            Log.Warning($"[UI] there is nothing to show for {strName}");
    }

    /// <summary>The player has used bait or a notice here. Once the server has agreed, the hero leaves and needs a free view.</summary>
    public bool CallsAway { get; set; }

    /// <summary>Set by small windows at the edge for which nobody waits. They close when somebody starts to speak.</summary>
    protected virtual bool IsCard => false;

    IEnumerable<Button> CloseButtons => Node.FindAll<Button>().Where(button => button.Node.Name == "ButtonClose");

    protected override void Created()
    {
        base.Created();
        if (IsCard)
            EscapeKey.ClosesCard(Node, Close, () => true);
        else
            EscapeKey.Closes(Node, Close);
        foreach (var button in CloseButtons)
            Bind(button, Close);
    }

    protected override void AfterUpdate()
    {
        if (m_bOwned && (m_owner == null || !m_owner.Node.ActiveInTree))
            Close();
    }

    [Hears("EventCloseAllPopup")]
    public void Close() => Node.DestroyNow();

    /// <summary>A window that belongs to the main screen would stay in front of the menu.</summary>
    void OnEventPopupOpen()
    {
        if (m_owner is HudPanel or CsPanelMenuTop)
            Close();
    }

    /// <summary>Closes it because nothing is left to do here, while the player may just be reaching for its close button.</summary>
    protected void CloseWhenDone()
    {
        foreach (var button in CloseButtons)
            App.Input.Finish(button.Node, Key.Escape);
        Close();
    }
}
