namespace Mrvn;

/// <summary>Lies behind everything else and passes on touches that nothing else has handled to the game world.</summary>
public class CsPanelTouch : CsUIView, IPointerDown, IPointerUp, IWheel
{
    CsTouchInfo? m_csTouchInfo;
    bool m_bTurns;

    protected override void Initialize()
    {
        Node.ToBack();
        m_csTouchInfo = CsTouchInfo.Instance;
    }

    protected override void Update()
    {
        m_bTurns = Input.IsHeld(PointerButton.Right)
            && (Input.WasHit(PointerButton.Right) ? Ui.Hit(Input.PressedAt(PointerButton.Right)) == Node : m_bTurns);
        m_csTouchInfo?.Turn(m_bTurns);
        m_csTouchInfo?.Update();
    }

    void IPointerDown.PointerDown(Pointer pointer) => m_csTouchInfo?.OnPointerDown();
    void IPointerUp.PointerUp(Pointer pointer) => m_csTouchInfo?.OnPointerUp();
    void IWheel.Wheel(Pointer pointer, float steps) => m_csTouchInfo?.OnWheel(steps);
}
