namespace Mrvn;

/// <summary>
/// Tooltip with the name and the key of what is under the mouse. Pictures of items and currencies don't need a tip for that: they are known
/// wherever they are shown.
/// </summary>
public class CsPanelTip : CsUIView
{
    /// <summary>The mouse of somebody who plays with the keyboard may lie anywhere, so a tip goes away by itself.</summary>
    const float c_flRest = .35f, c_flWonder = 1, c_flRead = 8, c_flBeside = 16;

    Node? m_trPointed;

    /// <summary>What is under the mouse, and whether the player has pointed at it. A page may also open under a resting mouse.</summary>
    (Node? What, bool IsMeant) m_under;

    Sprite? m_picture;
    Cost? m_pictured;
    float m_flSince;
    Node m_trTip;

    protected override void Initialize() => m_trTip = Get<Node>("Tip");

    protected override void Update()
    {
        var (tip, trPointed) = (Input.Tip, Input.Pointed);
        m_under = (trPointed, Input.Delta != default || m_under.IsMeant && m_under.What == trPointed);
        var bTip = tip != null && tip.Text != "";
        if (bTip)
            trPointed = tip!.Node;
        var bPointsAgain = Input.Delta != default && Time.Real - m_flSince > c_flRead;
        if (trPointed != m_trPointed || bPointsAgain)
            (m_trPointed, m_flSince) = (trPointed, Time.Real);
        var bShow = trPointed != null && m_under.IsMeant && Time.Real - m_flSince is > c_flRest and < c_flRead && !CsPanelFade.IsDark;
        var strText = !bShow ? null
            : bTip ? tip!.Key is { } strKey ? $"{tip.Text}  ({strKey})" : tip.Text
            : In(trPointed!.Find<Image>()?.Sprite)?.Name;
        m_trTip.Active = strText != null;
        if (strText == null)
            return;
        m_trTip.Get<Label>("TextName").Text = strText;
        var more = m_trTip.Get<Label>("TextMore");
        more.Text = Time.Real <= m_flSince + c_flWonder ? "" : bTip ? tip!.More : m_pictured!.Value.Source;
        more.Node.Active = more.Text != "";
        // Opens towards the middle of the screen, where there is room.
        var (vt2, vt2Screen) = (Input.Position, App.Screen.Pixels);
        m_trTip.Rect.Pivot = new(vt2.X > vt2Screen.X / 2 ? 1 : 0, vt2.Y > vt2Screen.Y / 2 ? 1 : 0);
        m_trTip.Position = new(vt2 + (Vector2.One - 2 * m_trTip.Rect.Pivot) * c_flBeside * App.Screen.Scale, 0);
    }

    Cost? In(Sprite? picture)
    {
        if (picture != m_picture)
            (m_picture, m_pictured) = (picture, Cost.In(picture));
        return m_pictured;
    }
}
