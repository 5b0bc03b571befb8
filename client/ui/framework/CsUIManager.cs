using System.Text;

namespace Mrvn;

/// <summary>
/// Knows all live views, shown or hidden. Queries that return a list all refill and return the same one, so copy it if you need to keep it.
/// </summary>
public partial class CsUIManager
{
    const int c_nCapacity = 192;

    public static CsUIManager Instance => CsSingleton<CsUIManager>.GetInstance();

    readonly List<CsUIView> m_listViews = new(c_nCapacity);
    readonly List<CsUIView> m_listQuery = new(c_nCapacity);
    readonly StringBuilder m_sb = new(256);

    static CsLogScope s_Log => CsLog.WithTag("UI");

    /// <summary>May include destroyed views that no query has pruned yet.</summary>
    public int Count => m_listViews.Count;

    internal void Register(CsUIView? view)
    {
        if (view != null && !m_listViews.Contains(view))
            m_listViews.Add(view);
    }

    internal void Unregister(CsUIView? view)
    {
        if (view != null)
            m_listViews.Remove(view);
    }

    void Prune()
    {
        for (var i = m_listViews.Count; --i >= 0;)
            if (m_listViews[i] == null)
                m_listViews.RemoveAt(i);
    }

    /// <summary>The first view with this name.</summary>
    public CsUIView? Get(string? sName, bool bOnlyOpen = false)
    {
        if (string.IsNullOrEmpty(sName))
            return null;
        Prune();
        foreach (var view in m_listViews)
            if (view.MatchName(sName) && (!bOnlyOpen || view.IsOpen))
                return view;
        return null;
    }

    public bool IsOpen(string? sName) => Get(sName, bOnlyOpen: true) != null;

    public List<CsUIView> GetViews(string? sName, bool bOnlyOpen = false)
    {
        m_listQuery.Clear();
        if (string.IsNullOrEmpty(sName))
            return m_listQuery;
        Prune();
        foreach (var view in m_listViews)
            if (view.MatchName(sName) && (!bOnlyOpen || view.IsOpen))
                m_listQuery.Add(view);
        return m_listQuery;
    }

    public List<CsUIView> GetAll(bool bOnlyOpen = false)
    {
        Prune();
        m_listQuery.Clear();
        foreach (var view in m_listViews)
            if (!bOnlyOpen || view.IsOpen)
                m_listQuery.Add(view);
        return m_listQuery;
    }

    public List<CsUIView> GetOpen() => GetAll(bOnlyOpen: true);

    public List<string> GetOpenNames() => [.. GetOpen().Select(view => view.ViewName)];

    public List<CsUIView> GetOpenByLayer(EnUIViewLayer enLayer)
    {
        Prune();
        m_listQuery.Clear();
        foreach (var view in m_listViews)
            if (view.IsOpen && view.ViewLayer == enLayer)
                m_listQuery.Add(view);
        return m_listQuery;
    }

    /// <summary>All open views in one line, for the log.</summary>
    public string Dump()
    {
        var listOpen = GetOpen();
        m_sb.Clear().Append("已打开界面(").Append(listOpen.Count).Append("): ");
        for (var i = 0; i < listOpen.Count; i++)
            Describe(m_sb.Append(i == 0 ? "" : ", "), listOpen[i]);
        return m_sb.ToString();
    }

    static void Describe(StringBuilder sb, CsUIView view)
    {
        sb.Append(view.ViewName);
        if (view.ResName is var strRes && strRes != "" && strRes != view.ViewName)
            sb.Append('(').Append(strRes).Append(')');
        sb.Append('[').Append(view.ViewLayer).Append(']');
    }

    /// <summary>Registers views that are in a scene but haven't started yet, and returns how many were added.</summary>
    public int Refresh()
    {
        Prune();
        var nBefore = m_listViews.Count;
        foreach (var view in Scenes.FindAll<CsUIView>(hidden: true))
            Register(view);
        return m_listViews.Count - nBefore;
    }
}
