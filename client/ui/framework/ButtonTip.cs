namespace Mrvn;

/// <summary>
/// A small window that belongs to a button, usually the "ButtonClose" inside it. A click on either of them closes it again, and so do
/// Escape and a press anywhere else.
/// </summary>
public class ButtonTip : Component
{
    Button m_opener;

    public static void Bind(Button opener) => Bind(opener, opener.Get<Button>("ButtonClose"));

    public static void Bind(Button opener, Button close)
    {
        var window = close.Node;
        (window.Add<ButtonTip>().m_opener, opener.Meaning) = (opener, window.Active);
        opener.Clicked.Set(() => window.Active = !window.Active, CsUIData.Instance.PlayButtonSound);
        close.Clicked.Set(() => window.Active = false, CsUIData.Instance.PlayButtonSound);
        EscapeKey.ClosesCard(window, () => window.Active = false, () => true);
    }

    // A double click must not close it at once.
    protected override void Shown() => m_opener.Meaning = true;
    protected override void Hidden() => m_opener.Meaning = false;

    protected override void Update()
    {
        if (!Input.WasPressed || Node.Rect.Contains(Input.Position) || m_opener.Node.Rect.Contains(Input.Position))
            return;
        Node.Active = false;
        CsTouchInfo.Instance.TouchEnd(); // like other windows that close so, it doesn't send the hero there as well
    }
}
