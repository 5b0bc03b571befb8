namespace Mrvn;

/// <summary>Tooltip with the name and the key of the icon under the mouse.</summary>
public class CsPanelTip : CsUIView
{
    const float c_flRest = .35f, c_flBeside = 16;

    Tip? m_tip;
    float m_flSince;
    Node m_trTip;

    protected override void Initialize() => m_trTip = Get<Node>("Tip");

    protected override void Update()
    {
        if (Input.Tip != m_tip)
            (m_tip, m_flSince) = (Input.Tip, Time.Real);
        m_trTip.Active = m_tip != null && m_tip.Text != "" && Time.Real > m_flSince + c_flRest && !CsPanelFade.IsDark;
        if (!m_trTip.Active)
            return;
        m_trTip.Get<Label>().Text = m_tip!.Key is { } strKey ? $"{m_tip.Text}  ({strKey})" : m_tip.Text;
        // Opens towards the middle of the screen, where there is room.
        var (vt2, vt2Screen) = (Input.Position, App.Screen.Pixels);
        m_trTip.Rect.Pivot = new(vt2.X > vt2Screen.X / 2 ? 1 : 0, vt2.Y > vt2Screen.Y / 2 ? 1 : 0);
        m_trTip.Position = new(vt2 + (Vector2.One - 2 * m_trTip.Rect.Pivot) * c_flBeside * App.Screen.Scale, 0);
    }
}
