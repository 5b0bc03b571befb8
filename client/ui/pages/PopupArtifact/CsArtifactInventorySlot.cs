namespace Mrvn;

/// <summary>A cell whose thing can be looked at by holding it. What was held long enough is no click any more.</summary>
public class CsArtifactInventorySlot : Component, IPointerDown, IPointerUp, IPointerExit
{
    bool m_bIsPointerDown;
    bool m_bWasHeld;
    float m_flPointerDownTimer;

    /// <summary>The seconds that make a press a long one.</summary>
    public float DurationThreshold { get; set; } = 1;

    /// <summary>The place in the inventory of what lies here.</summary>
    public int Index { get; set; }

    /// <summary>Whether the press that ends now was a long one. Each press is asked for once.</summary>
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
