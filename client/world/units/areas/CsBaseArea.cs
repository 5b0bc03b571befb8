namespace Mrvn;

/// <summary>An invisible volume that detects the player's hero. Derived classes override enter, stay and exit as needed.</summary>
public abstract class CsBaseArea : Component, ITriggerEnter, ITriggerStay, ITriggerExit
{
    /// <summary>Also while he drives his cart. A parked one is on his layer, too, but he may be far away.</summary>
    public static bool IsMyHero(Collider other) =>
        other.Node.Layer == other.App.Layer("Player") && other.Node.Find<CsCartObject>() is not { RidingCart: false };

    protected static int IgnoreRaycast => App.Current.Layer("Ignore Raycast");

    /// <summary>What the hero last entered with: his own collider, or that of the cart he drives.</summary>
    Collider? m_collider;

    /// <summary>Detects the hero slightly inside the edge.</summary>
    protected void SetRange(float flRadius)
    {
        var collider = Get<SphereCollider>();
        collider.Radius = flRadius - 0.5f;
        (collider.IsTrigger, collider.Enabled) = (true, true);
    }

    protected virtual void EnterAction(Collider other) { }
    protected virtual void EnterAction() { }
    protected virtual void StayAction() { }
    protected virtual void StayAction(Collider other) { }
    protected virtual void ExitAction() { }

    public virtual void TriggerEnter(Collider other)
    {
        if (!IsMyHero(other))
            return;
        m_collider = other;
        EnterAction(other);
        EnterAction();
    }

    public virtual void TriggerStay(Collider other)
    {
        if (IsMyHero(other))
        {
            StayAction(other);
            StayAction();
        }
        else if (other == m_collider)
            Leave(); // he has got off beside his cart and stands outside, or he would have entered on foot
    }

    public virtual void TriggerExit(Collider other)
    {
        if (IsMyHero(other))
            Leave();
    }

    void Leave()
    {
        m_collider = null;
        ExitAction();
    }
}
