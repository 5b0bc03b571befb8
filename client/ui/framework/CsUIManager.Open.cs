/*
 * Looks up, shows, hides and creates views by class, using the manager's list of live views as the
 * record of what exists. OpenAsync first tries Reuse, then loads the template, tries Reuse again
 * and only then lets Make build and register an instance. Lookups prune the list first, and a
 * failure reaches the caller as null.
 */
namespace Mrvn;

// Views by class: created once with OpenAsync, then shown and hidden with Open and Close.
public partial class CsUIManager
{
    /// <summary>
    /// Hidden views and subclasses of T count too; the earliest registered match wins. Pruning must
    /// come first, because the type test would still accept a destroyed view.
    /// </summary>
    public T? Get<T>() where T : CsUIView
    {
        Prune();
        foreach (var view in m_listViews)
            if (view is T found)
                return found;
        return null;
    }

    public T? GetOpen<T>() where T : CsUIView
    {
        Prune();
        foreach (var view in m_listViews)
            if (view is T { IsOpen: true } found)
                return found;
        return null;
    }

    public bool IsOpen<T>() where T : CsUIView => GetOpen<T>() != null;

    /// <summary>
    /// Switches on the view's own node only, so IsOpen stays false while a parent is inactive or
    /// the component is disabled.
    /// </summary>
    public T? Open<T>() where T : CsUIView
    {
        var view = Get<T>();
        if (view == null)
            s_Log.E($"[UI] Open<{typeof(T).Name}> 没有已创建的实例（应先 OpenAsync 预建）");
        else
            view.Node.Active = true;
        return view;
    }

    public void Close<T>() where T : CsUIView
    {
        var view = Get<T>();
        if (view != null)
            view.Node.Active = false;
    }

    /// <summary>
    /// Returns the view of this class and creates it from its template if necessary. If that fails, logs the reason and returns null.
    /// </summary>
    public async Task<T?> OpenAsync<T>(string sLocation, Node? trParent = null, bool bActivate = true) where T : CsUIView
    {
        if (Reuse<T>(bActivate) is var known && known != null)
            return known;
        if (await LoadTemplateAsync(sLocation) is not { } template)
            return null;
        // Another caller may have created it while the template was loading.
        known = Reuse<T>(bActivate);
        return known != null ? known : Make<T>(template, sLocation, trParent, bActivate);
    }

    /// <summary>
    /// With bActivate false, a view that is already shown stays shown.
    /// </summary>
    T? Reuse<T>(bool bActivate) where T : CsUIView
    {
        var view = Get<T>();
        if (view != null && bActivate)
            view.Node.Active = true;
        return view;
    }

    static T? Make<T>(Template template, string sLocation, Node? trParent, bool bActivate) where T : CsUIView
    {
        // A destroyed parent compares equal to null, so this passes a real null instead of the
        // dead node.
        var node = template.Create(trParent != null ? trParent : null, template.Name);
        if (node.Find<T>() is not { } view)
        {
            s_Log.E($"[UI] OpenAsync<{typeof(T).Name}> template({sLocation}) 上没有 {typeof(T).Name} 组件，销毁实例");
            node.Destroy();
            return null;
        }
        // Registering here makes a view findable even if it is created inactive; Register ignores
        // duplicates.
        CsUIView.Register(view);
        node.Active = bActivate;
        s_Log.I($"[UI] OpenAsync<{typeof(T).Name}> 创建完成（{sLocation}，active={bActivate}）");
        return view;
    }

    static async Task<Template?> LoadTemplateAsync(string sLocation)
    {
        if (string.IsNullOrEmpty(sLocation))
        {
            s_Log.E("[UI] OpenAsync location 为空");
            return null;
        }
        // Exceptions while loading end here as a log entry and null, so callers of OpenAsync
        // needn't catch them.
        try
        {
            var template = await CsTaskHelper.Await(CsRes.LoadAsync<Template>(sLocation));
            if (template == null)
                s_Log.E($"[UI] OpenAsync({sLocation}) template 加载失败");
            return template;
        }
        catch (Exception e)
        {
            s_Log.E($"[UI] OpenAsync({sLocation}) 加载异常：{e}");
            return null;
        }
    }
}
