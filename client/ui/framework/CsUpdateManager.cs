namespace Mrvn;

/// <summary>An object to be called once a frame.</summary>
public interface IUpdateable
{
    /// <summary>Receives the seconds of game time since the last frame.</summary>
    void OnUpdate(float flTime);
}

/// <summary>
/// Calls all registered objects once a frame, visible or not. It is created in the first scene and survives scene changes; a second
/// instance in a later scene removes itself.
/// </summary>
public class CsUpdateManager : Component
{
    sealed class Current { public CsUpdateManager? Manager; }

    readonly List<IUpdateable> m_listIUpdateable = [];

    static CsUpdateManager? s_instance
    {
        get => App.Single<Current>().Manager;
        set => App.Single<Current>().Manager = value;
    }

    public static CsUpdateManager? Instance => s_instance;

    protected override void Created()
    {
        if (Instance != null)
        {
            Node.Destroy();
            return;
        }
        s_instance = this;
        Node.Parent = null;
        Node.Survive();
    }

    public void RegisterUpdateableObject(IUpdateable obj)
    {
        if (!m_listIUpdateable.Contains(obj))
            m_listIUpdateable.Add(obj);
    }

    public void DeregisterUpdateableObject(IUpdateable obj) => m_listIUpdateable.Remove(obj);

    // Views come and go during the loop, and new ones are called in the same frame. An exception in one of them doesn't stop the others.
    protected override void Update()
    {
        var flTime = Time.Delta;
        for (var i = 0; i < m_listIUpdateable.Count; i++)
        {
            var obj = m_listIUpdateable[i];
            try { obj.OnUpdate(flTime); }
            catch (Exception e) { Log.Failure(e, obj); }
        }
    }
}
