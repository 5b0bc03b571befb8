namespace Mrvn;

/// <summary>A cell that reacts to being held. A long press doesn't count as a click.</summary>
public class CsArtifactInventorySlot : Component, IPointerDown, IPointerUp, IPointerExit
{
    bool m_bIsPointerDown;
    bool m_bWasHeld;
    float m_flPointerDownTimer;

    /// <summary>Seconds after which a press counts as held.</summary>
    public float DurationThreshold { get; set; } = 1;

    /// <summary>The inventory index of what is in this cell.</summary>
    public int Index { get; set; }

    /// <summary>Whether the press that has just ended was a long one. Resets the answer, so ask once for each press.</summary>
    public bool TakeHeld()
    {
        var bHeld = m_bWasHeld;
        m_bWasHeld = false;
        return bHeld;
    }

    void IPointerDown.PointerDown(Pointer pointer)
    {
        ResetTimer();
        (m_bIsPointerDown, m_bWasHeld) = (true, false);
    }

    void IPointerUp.PointerUp(Pointer pointer) => ResetTimer();
    void IPointerExit.PointerExit(Pointer pointer) => ResetTimer();

    public void ResetTimer() => (m_bIsPointerDown, m_flPointerDownTimer) = (false, 0);

    protected override void Update()
    {
        if (!m_bIsPointerDown || (m_flPointerDownTimer += Time.Delta) < DurationThreshold)
            return;
        ResetTimer();
        m_bWasHeld = true;
        CsGameEventUIToUI.Instance.OnEventInventoryLongClick(Index);
    }
}
