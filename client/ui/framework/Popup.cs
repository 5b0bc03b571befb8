namespace Mrvn;

/// <summary>
/// Base of what opens over a page or the main screen. There is one of a kind, and it goes with the page that opened it, if one did. A
/// button named "ButtonClose" closes it, and so does Escape.
/// </summary>
public abstract class Popup : Page
{
    Component m_owner;
    bool m_bOwned;

    /// <summary>What has been asked for and isn't written yet.</summary>
    sealed class Missing
    {
        public readonly HashSet<string> Names = [];
    }

    /// <summary>
    /// Opens a popup in place of the last one of its kind, or of its name. Fill it at once: it is drawn at the end of this frame.
    /// </summary>
    /// <param name="owner">the page that it goes with; without one it stays until somebody closes it</param>
    /// <param name="layer">where it stands, if not among the others</param>
    public static T? Open<T>(string strTemplate, Component? owner = null, string? strName = null, Node? layer = null) where T : CsUIView
    {
        var node = Open(strTemplate, strName, layer);
        var view = node == null ? null : node.Find<T>();
        if (owner != null && view is Popup popup)
            (popup.m_owner, popup.m_bOwned) = (owner, true);
        return view;
    }

    /// <summary>The same for a window without a class. Of what nobody has written yet the player sees nothing, and the log tells once.</summary>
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

    protected override void Created()
    {
        base.Created();
        EscapeKey.Closes(Node, Close);
        foreach (var button in Node.FindAll<Button>().Where(button => button.Node.Name == "ButtonClose"))
            Bind(button, Close);
    }

    protected override void AfterUpdate()
    {
        if (m_bOwned && (m_owner == null || !m_owner.Node.ActiveInTree))
            Close();
    }

    [Hears("EventCloseAllPopup")]
    public void Close() => Node.DestroyNow();
}
