namespace Mrvn;

/// <summary>What wants to be called once a frame.</summary>
public interface IUpdateable
{
    /// <summary>Seconds of game time since the last frame.</summary>
    void OnUpdate(float flTime);
}

/// <summary>
/// Calls everything that has enrolled once a frame, shown or not. It stands in the first scene and survives all that
/// follow; one in a later scene takes itself away.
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

    // Views come and go during the walk: who enrols now is called now. One that fails doesn't hold up the others.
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
