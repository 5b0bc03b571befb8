using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>The events that a handler hears, where its name does not say so.</summary>
[AttributeUsage(AttributeTargets.Method)]
public class HearsAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/// <summary>
/// Lets a scene or panel hear hubs, managers and the session by names: <c>EventGuildExit</c> of any of them reaches its
/// <c>OnEventGuildExit</c>. So with hundreds of events none is subscribed and forgotten at the end.
/// </summary>
public sealed class Wiring(object _listener)
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    // What classes declare never changes, and looking it up takes longest when a page opens.
    static readonly ConcurrentDictionary<Type, (string Event, MethodInfo[] Overloads)[]> s_handlers = [];
    static readonly ConcurrentDictionary<(Type Source, string Event), EventInfo?> s_events = [];
    static readonly ConcurrentDictionary<(MethodInfo Method, Type Event), ShortHandler?> s_shortened = [];

    readonly List<(EventInfo Event, object Source, System.Delegate Handler)> _heard = [];

    /// <summary>Connects the handlers that one class declares. What derived classes override is called there.</summary>
    public void Connect(Type level, params ReadOnlySpan<object> sources)
    {
        foreach (var (strEvent, overloads) in s_handlers.GetOrAdd(level, HandlersOf))
            Connect(strEvent, overloads, sources);
    }

    static (string, MethodInfo[])[] HandlersOf(Type level) =>
    [
        .. from method in level.GetMethods(Declared)
           where method.GetBaseDefinition() == method
           from strEvent in EventsOf(method)
           group method by strEvent into heard
           select (heard.Key, heard.ToArray()),
    ];

    /// <summary>Does this as well after every event that is heard already, and after others besides.</summary>
    public void Follow(Action action, string[] others, params ReadOnlySpan<object> sources)
    {
        foreach (var strEvent in _heard.Select(heard => heard.Event.Name).Concat(others).Distinct().ToArray())
            Connect(strEvent, [action.Method], sources);
    }

    static string[] EventsOf(MethodInfo method) =>
        method.GetCustomAttribute<HearsAttribute>()?.Names ?? (method.Name.StartsWith("OnEvent", StringComparison.Ordinal) ? [method.Name["On".Length..]] : []);

    // Two sources may have events of one name with different arguments: each finds its own overload.
    void Connect(string strEvent, MethodInfo[] overloads, ReadOnlySpan<object> sources)
    {
        var (bKnown, nBefore) = (false, _heard.Count);
        foreach (var source in sources)
        {
            if (s_events.GetOrAdd((source.GetType(), strEvent), static key => key.Source.GetEvent(key.Event)) is not { } news)
                continue;
            bKnown = true;
            if (Fit(overloads, news.EventHandlerType!) is { } handler)
            {
                EventDoor.To(news).Pass(news.AddMethod!, source, handler);
                _heard.Add((news, source, handler));
            }
        }
        // A handler that only happens to be called like one may belong to something that it hears by itself.
        if (!bKnown && overloads[0].Name != $"On{strEvent}")
            Log.Error($"{_listener.GetType().Name} waits for {strEvent}, which nobody tells");
        else if (bKnown && _heard.Count == nBefore)
            Log.Error($"{_listener.GetType().Name} does not take what {strEvent} gives");
    }

    System.Delegate? Fit(MethodInfo[] overloads, Type type) =>
        overloads.Select(method => System.Delegate.CreateDelegate(type, _listener, method, throwOnBindFailure: false)).FirstOrDefault(fit => fit != null)
        ?? overloads.Select(method => s_shortened.GetOrAdd((method, type), static key => ShortHandler.For(key.Method, key.Event))?.Fit(_listener)).FirstOrDefault(fit => fit != null);

    public void Cut()
    {
        foreach (var (news, source, handler) in _heard)
            EventDoor.To(news).Pass(news.RemoveMethod!, source, handler);
        _heard.Clear();
    }
}
