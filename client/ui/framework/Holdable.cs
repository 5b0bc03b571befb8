namespace Mrvn;

/// <summary>Something on a page that does one thing when it is tapped, and another when it is held for half a second.</summary>
public abstract class Holdable : Component, IPointerDown, IPointerUp, IPointerExit
{
    Routine? m_hold;
    bool m_bPressed;

    public Action? Tapped { get; set; }

    /// <summary>Begins when the press has become a hold, and ends with it.</summary>
    public Func<IEnumerator<Wait>>? Held { get; set; }

    void IPointerDown.PointerDown(Pointer pointer)
    {
        Release();
        m_bPressed = true;
        m_hold = Run(Hold());
    }

    void IPointerUp.PointerUp(Pointer pointer)
    {
        var bTap = m_bPressed;
        Release();
        if (bTap)
            Tapped?.Invoke();
    }

    void IPointerExit.PointerExit(Pointer pointer) => Release();

    void Release()
    {
        Stop(m_hold);
        m_bPressed = false;
    }

    IEnumerator<Wait> Hold()
    {
        yield return Wait.Seconds(CsCreatureManager.Instance.CreatureFeedStartDelayTime);
        m_bPressed = false;
        if (Held != null)
            yield return Wait.For(Held());
    }
}

/// <summary>Food: who holds it feeds on and on.</summary>
public class CsRearItem : Holdable;

/// <summary>A skill of the creature that stays: who holds it protects it.</summary>
public class CsProtectCreatureSkill : Holdable;
