namespace Mrvn;

/// <summary>
/// A panel or popup of the intro. It looks up the parts of its layout by key when it is created, and its buttons call the controller.
/// </summary>
public abstract class CsIntroView : CsUIView
{
    /// <summary>Set right after the view has been created.</summary>
    internal CsSceneIntro m_intro;

    References? m_table;
    readonly List<string> m_listMissing = [];

    protected static CsUIData UI => CsUIData.Instance;

    public void Init(CsSceneIntro intro) => m_intro = intro;

    protected sealed override void Created()
    {
        m_table = Find<References>();
        if (m_table == null)
            s_UILog.E($"[{Label}] the template has no table of references");
        FindParts();
        if (m_table != null && m_listMissing.Count > 0)
            s_UILog.E($"[{Label}] the table of references lacks {string.Join(", ", m_listMissing)}");
    }

    /// <summary>Looks up the parts with <see cref="Part{T}"/> and sets texts that never change.</summary>
    protected virtual void FindParts() { }

    /// <summary>A part of the layout. If it is missing, an invisible replacement is returned, so that the rest still works.</summary>
    protected T Part<T>(string strKey) where T : Component, new()
    {
        var node = InTable(strKey);
        var part = node == null ? null : node.Find<T>();
        return part != null ? part : Spare(strKey).Add<T>();
    }

    protected Node Part(string strKey) => InTable(strKey) is var node && node != null ? node : Spare(strKey);

    Node? InTable(string strKey) => m_table == null ? null : m_table[strKey];

    Node Spare(string strKey)
    {
        m_listMissing.Add(strKey);
        return new(strKey, Node) { Active = false };
    }

    /// <summary>The view's name in the log.</summary>
    protected virtual string Label => ViewName[2..];

    /// <summary>Whether the controller has been set. Logs an error if not.</summary>
    protected bool HasIntro()
    {
        if (m_intro != null)
            return true;
        s_UILog.E($"[{Label}] Show 时 m_intro 为空");
        return false;
    }

    /// <summary>The button that the escape key triggers while nothing is on top of this view.</summary>
    protected virtual Button? Away => null;

    protected override void Update()
    {
        if (Away is var away && away != null && IsOnTop && Input.Take(Key.Escape))
            away.Click();
    }

    bool IsOnTop => !CsPanelModal.IsAsking && Node.Parent!.Children.Last(popup => popup.Active) == Node;

    protected static string Text(string strKey) => CsConfiguration.Instance.GetString(strKey);

    protected static string Text(string strKey, params ReadOnlySpan<object?> arguments) => string.Format(Text(strKey), arguments);

    protected static void SetText(Label label, string strKey) => Write(label, Text(strKey));

    protected static void Write(Label label, string strText)
    {
        UI.SetFont(label);
        label.Text = strText;
    }

    /// <summary>Scrolls a list to its top, and from there just far enough to show the given row.</summary>
    protected static void ScrollTo(Node trList, Node? row = null)
    {
        if (trList.FindAbove<ScrollView>() is not { } view)
            return;
        view.ToStart();
        if (row != null)
            view.Reveal(row);
    }

    /// <summary>
    /// Replaces the button's action, and plays the click sound afterwards. While a response is due that opens the next screen, nothing else
    /// happens.
    /// </summary>
    protected void BindButton(Button button, Action? action) => button.Clicked.Set(() =>
    {
        if (!m_intro.IsWaiting)
            action?.Invoke();
    }, UI.PlayButtonSound);

    protected override void OnFinalize() => m_intro = null!;
}
