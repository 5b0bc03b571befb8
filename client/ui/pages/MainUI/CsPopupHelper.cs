namespace Mrvn;

/// <summary>
/// Everything the player can do right now; each line leads to the place for it. The list is filled once, when the popup opens.
/// </summary>
public class CsPopupHelper : Popup
{
    Template m_goButtonShortcut; // set by the template

    /// <summary>Several notices may share one line.</summary>
    static IEnumerable<Notice> Due =>
        Notice
            .All.Where(notice => notice.Hint != null && notice.IsDue)
            .DistinctBy(notice => notice.Hint!.Helper)
            .OrderBy(notice => notice.Hint!.Helper);

    public static bool HasAny => Due.Any();

    protected override void Draw() =>
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goButtonShortcut, Due, DrawShortcut);

    void DrawShortcut(Node button, Notice notice)
    {
        UI.SetImage(button.Get("ImageIcon"), $"GUI/Common/ico_menu_all_{notice.Hint!.Icon:00}");
        GetLabel(button, "Text").Text = Text($"A92_TXT_{notice.Hint.Text:00000}");
        Bind(button.Get<Button>(), () => OnClickHelperShortcut(notice));
    }

    void OnClickHelperShortcut(Notice notice)
    {
        if (notice.Hint!.Helper != EnHelper.OrdealQuest) // has a window of its own
            MenuButtons.Press(notice.Menu, notice.Tab);
        notice.Hint.Then?.Invoke();
        Close();
    }
}
