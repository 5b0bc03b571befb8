namespace Mrvn;

/// <summary>
/// Base class of all views and of the main scene's controller. Derived classes put their work into the three hooks; starting and ending are
/// handled here, so that no view is left behind in the lists of live views.
/// </summary>
public abstract class CsUpdateableBehaviour : Component, IUpdateable
{
    /// <summary>Called once a frame after the start, even while the view is hidden.</summary>
    public virtual void OnUpdate(float flTime) { }

    /// <summary>Called once, when the view is first shown.</summary>
    protected virtual void Initialize() { }

    /// <summary>Called once, when the view is destroyed.</summary>
    protected virtual void OnFinalize() { }

    protected sealed override void Started()
    {
        var manager = CsUpdateManager.Instance;
        if (manager != null)
            manager.RegisterUpdateableObject(this);
        CsUIView.Register(this);
        Initialize();
    }

    protected sealed override void Destroyed()
    {
        var manager = CsUpdateManager.Instance;
        if (manager != null)
            manager.DeregisterUpdateableObject(this);
        CsUIView.Unregister(this);
        OnFinalize();
    }
}
