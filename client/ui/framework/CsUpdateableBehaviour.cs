namespace Mrvn;

/// <summary>
/// Base of all views and of the main scene's controller. A class puts its work into the three hooks; starting and ending
/// stay here, so that nothing is left behind in the lists of live views.
/// </summary>
public abstract class CsUpdateableBehaviour : Component, IUpdateable
{
    /// <summary>Once a frame from the start on, also while the view is hidden.</summary>
    public virtual void OnUpdate(float flTime) { }

    /// <summary>Once, when the view is seen for the first time.</summary>
    protected virtual void Initialize() { }

    /// <summary>Once, when the view is destroyed.</summary>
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
