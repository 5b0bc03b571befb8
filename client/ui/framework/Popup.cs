namespace Mrvn;

/// <summary>
/// Base of what opens over a page or the main screen. There is one of a kind, and it goes with the page that opened it, if one did. A
/// button named "ButtonClose" closes it, and so does Escape.
/// </summary>
public abstract class Popup : Page
{
    Component m_owner;
    bool m_bOwned;

    /// <summary>
    /// Opens a popup in place of the last one of its kind, or of its name. Fill it at once: it is drawn at the end of this frame.
    /// </summary>
    public static T? Open<T>(string strTemplate, Component owner, string? strName = null) where T : Popup
    {
        var list = Scenes.GetNode("Canvas2/PopupList");
        strName ??= Path.GetFileName(strTemplate);
        list.Find(strName)?.DestroyNow();
        if (UI.LoadAsset<Template>(strTemplate) is not { } template)
            return null;
        var popup = template.Create<T>(list, strName);
        (popup.m_owner, popup.m_bOwned) = (owner, true);
        return popup;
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
