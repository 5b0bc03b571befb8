namespace Mrvn;

/// <summary>
/// The small window "ButtonClose" that belongs to a button. A click on either of them closes it again, and so do Escape and a press
/// anywhere else.
/// </summary>
public class ButtonTip : Component
{
    Button m_opener;

    public static void Bind(Button opener)
    {
        var window = opener.Get<Node>("ButtonClose");
        (window.Add<ButtonTip>().m_opener, opener.Meaning) = (opener, window.Active);
        opener.Clicked.Set(() => window.Active = !window.Active, CsUIData.Instance.PlayButtonSound);
        window.Get<Button>().Clicked.Set(() => window.Active = false, CsUIData.Instance.PlayButtonSound);
        EscapeKey.Closes(window, () => window.Active = false);
    }

    // A double click must not close it at once.
    protected override void Shown() => m_opener.Meaning = true;
    protected override void Hidden() => m_opener.Meaning = false;

    protected override void Update()
    {
        if (Input.WasPressed && !Node.Rect.Contains(Input.Position) && !m_opener.Node.Rect.Contains(Input.Position))
            Node.Active = false;
    }
}
