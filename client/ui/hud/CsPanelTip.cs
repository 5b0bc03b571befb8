namespace Mrvn;

/// <summary>
/// Tooltip with the name and the key of what is under the mouse. Pictures of items and currencies don't need a tip for that: they are known
/// wherever they are shown.
/// </summary>
public class CsPanelTip : CsUIView
{
    /// <summary>The mouse of somebody who plays with the keyboard may lie anywhere, so a tip goes away by itself.</summary>
    const float c_flRest = .35f, c_flRead = 8, c_flBeside = 16;

    /// <summary>What the player has pointed at, and since when. Something that appears under a resting mouse doesn't count.</summary>
    Node? m_trPointed;
    float m_flSince;

    Sprite? m_picture;
    Cost? m_pictured;
    Node m_trTip;

    protected override void Initialize() => m_trTip = Get<Node>("Tip");

    protected override void Update()
    {
        var tip = Input.Tip;
        var bTip = tip != null && tip.Text != "";
        // Whoever presses something that is locked learns the reason afterwards.
        if (!Input.IsDown)
            Follow(bTip ? tip!.Node : Input.Pointed);
        var bShow = m_trPointed != null && !Input.IsDown && Time.Real - m_flSince is > c_flRest and < c_flRead && !CsPanelFade.IsDark;
        var strText = !bShow ? null
            : !bTip ? In(m_trPointed!.Find<Image>()?.Sprite)?.Name
            : tip!.Key is { } strKey ? $"{tip.Text}  ({strKey})" : tip.Text;
        m_trTip.Active = strText != null;
        if (strText == null)
            return;
        m_trTip.Get<Label>("TextName").Text = strText;
        // Opens towards the middle of the screen, where there is room.
        var (vt2, vt2Screen) = (Input.Position, App.Screen.Pixels);
        m_trTip.Rect.Pivot = new(vt2.X > vt2Screen.X / 2 ? 1 : 0, vt2.Y > vt2Screen.Y / 2 ? 1 : 0);
        m_trTip.Position = new(vt2 + (Vector2.One - 2 * m_trTip.Rect.Pivot) * c_flBeside * App.Screen.Scale, 0);
    }

    void Follow(Node? trUnder)
    {
        if (Input.Delta == default)
            m_trPointed = trUnder == m_trPointed ? trUnder : null;
        else if (trUnder != m_trPointed || Time.Real - m_flSince > c_flRead)
            (m_trPointed, m_flSince) = (trUnder, Time.Real);
    }

    Cost? In(Sprite? picture)
    {
        if (picture != m_picture)
            (m_picture, m_pictured) = (picture, Cost.In(picture));
        return m_pictured;
    }
}
