using System.Reflection;

namespace Mrvn;

/// <summary>The events that a handler hears, where its name does not say so.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class HearsAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/// <summary>
/// Lets a scene hear hubs, managers and the session by names: <c>EventGuildExit</c> of any of them reaches the scene's
/// <c>OnEventGuildExit</c>. So with hundreds of events none is subscribed and forgotten at the end.
/// </summary>
public sealed class Wiring(object _listener)
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    readonly List<(EventInfo Event, object Source, System.Delegate Handler)> _heard = [];

    /// <summary>Handlers whose event none of the sources has (yet).</summary>
    public List<string> Deaf { get; } = [];

    /// <summary>Connects the handlers that one class declares. What derived classes override is called there.</summary>
    public void Connect(Type level, params ReadOnlySpan<object> sources)
    {
        foreach (var method in level.GetMethods(Declared))
            if (method.GetBaseDefinition() == method)
                foreach (var strEvent in EventsOf(method))
                    Connect(method, strEvent, sources);
    }

    static string[] EventsOf(MethodInfo method) =>
        method.GetCustomAttribute<HearsAttribute>()?.Names ?? (method.Name.StartsWith("OnEvent", StringComparison.Ordinal) ? [method.Name["On".Length..]] : []);

    void Connect(MethodInfo method, string strEvent, ReadOnlySpan<object> sources)
    {
        var (bKnown, nBefore) = (false, _heard.Count);
        foreach (var source in sources)
        {
            if (source.GetType().GetEvent(strEvent) is not { } news)
                continue;
            bKnown = true;
            // Two sources may have events of one name with different arguments: each finds its own overload.
            if (System.Delegate.CreateDelegate(news.EventHandlerType!, _listener, method, throwOnBindFailure: false) is not { } handler)
                continue;
            news.AddEventHandler(source, handler);
            _heard.Add((news, source, handler));
        }
        if (!bKnown)
            Deaf.Add(strEvent);
        else if (_heard.Count == nBefore)
            Log.Error($"{method.DeclaringType!.Name}.{method.Name} does not take what {strEvent} gives");
    }

    public void Cut()
    {
        foreach (var (news, source, handler) in _heard)
            news.RemoveEventHandler(source, handler);
        _heard.Clear();
    }
}
