/*
 * Shows popups that open once and report when they are closed. UIMessageBox.Show creates a box
 * from its template, attaches the caller's handler, sets the text and opens it; the OK button then
 * closes it, which destroys the node and raises Closed.
 */
namespace Mrvn;

// A small self-contained kit for messages that must be read: all it needs from the game is a layer to appear on.

public abstract class UIComponent : Component
{
    /// <summary>For the caller's own use.</summary>
    public virtual object? stateData { get; set; }
}

public class UIButton : UIComponent
{
    public event EventHandler? Clicked;

    public Button button => Get<Button>();
    public Label? label => Node.FindBelow<Label>();

    protected override void Created() => button.Clicked.Add(() => Clicked?.Invoke(this, EventArgs.Empty));
}

/// <summary>Opens once; closing destroys it.</summary>
public abstract class UIPopup : UIComponent
{
    public const int kStatus_Init = 0;
    public const int kStatus_Opened = 1;
    public const int kStatus_Closed = 2;

    int m_nStatus;

    public event EventHandler? Closed;

    public virtual int status => m_nStatus;
    public virtual bool opened => status == kStatus_Opened;
    public virtual bool closed => status == kStatus_Closed;

    /// <summary>
    /// Opening an open popup does nothing, but a closed one throws, because its node has been
    /// destroyed.
    /// </summary>
    public virtual void Open()
    {
        if (opened)
            return;
        if (closed)
            throw new InvalidOperationException();
        Node.SetParent(Scenes.GetNode("RootCanvas/PopupLayer"), keepWorldPose: false);
        m_nStatus = kStatus_Opened;
    }

    /// <summary>
    /// Does nothing unless the popup is open, so one that was never opened is not destroyed here.
    /// The status changes before Closed is raised, so a handler that calls Close again returns at
    /// once and the event isn't repeated.
    /// </summary>
    public virtual void Close(bool bRaiseEvent)
    {
        if (!opened)
            return;
        m_nStatus = kStatus_Closed;
        Node.Destroy();
        if (bRaiseEvent)
            Closed?.Invoke(this, EventArgs.Empty);
    }

    public virtual void Close() => Close(true);
}

/// <summary>A message of any length with an OK button.</summary>
public class UIMessageBox : UIPopup
{
    ScrollView m_scrollRect;
    Label m_messageLabel;

    public ScrollView scrollRect => m_scrollRect;
    public Label messageLabel => m_messageLabel;

    /// <summary>
    /// The paths must match the UIMessageBox template. Show uses messageLabel right after Create,
    /// so this has to have run by then.
    /// </summary>
    protected override void Created()
    {
        m_scrollRect = Get<ScrollView>("Frame/Body/Scroll View");
        m_messageLabel = Get<Label>("Frame/Body/Scroll View/Viewport/Content/Text");
        Get<UIButton>("Frame/Body/OKButton").Clicked += (_, _) => Close();
    }

    public static UIMessageBox Create() => Util.Instantiate<UIMessageBox>(ResourceUtil.LoadTemplate("UIMessageBox")!)!;

    public static UIMessageBox Show(string sContent, EventHandler? closed)
    {
        var box = Create();
        box.Closed += closed;
        box.messageLabel.Text = sContent;
        box.Open();
        return box;
    }
}
