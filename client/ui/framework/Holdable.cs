namespace Mrvn;

/// <summary>An element that does one thing when tapped and another when held for half a second.</summary>
public abstract class Holdable : Component, IPointerDown, IPointerUp, IPointerExit
{
    Routine? m_hold;
    bool m_bPressed;

    public Action? Tapped { get; set; }

    /// <summary>Started once the press counts as a hold, and stopped on release.</summary>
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

/// <summary>Food: holding it keeps feeding.</summary>
public class CsRearItem : Holdable;

/// <summary>One of a creature's own skills: holding it protects the skill.</summary>
public class CsProtectCreatureSkill : Holdable;
