using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>The events that a handler listens to, if its name doesn't say so.</summary>
[AttributeUsage(AttributeTargets.Method)]
public class HearsAttribute(params string[] names) : Attribute
{
    public string[] Names => names;
}

/// <summary>
/// Connects a scene or panel to hubs, managers and the session by name: <c>EventGuildExit</c> of any of them calls its
/// <c>OnEventGuildExit</c>. This way, none of hundreds of subscriptions is forgotten at the end.
/// </summary>
public sealed class Wiring(object _listener)
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    // Declarations never change, and looking them up is the slowest part of opening a page.
    static readonly ConcurrentDictionary<Type, (string Event, MethodInfo[] Overloads)[]> s_handlers = [];
    static readonly ConcurrentDictionary<(Type Source, string Event), EventInfo?> s_events = [];
    static readonly ConcurrentDictionary<(MethodInfo Method, Type Event), ShortHandler?> s_shortened = [];

    readonly List<(EventInfo Event, object Source, System.Delegate Handler)> _heard = [];

    /// <summary>Connects the handlers declared by one class. Overrides in derived classes are called through them.</summary>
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

    /// <summary>Also runs an action after every event connected so far, and after some others.</summary>
    public void Follow(Action action, string[] others, params ReadOnlySpan<object> sources)
    {
        foreach (var strEvent in _heard.Select(heard => heard.Event.Name).Concat(others).Distinct().ToArray())
            Connect(strEvent, [action.Method], sources);
    }

    static string[] EventsOf(MethodInfo method) =>
        method.GetCustomAttribute<HearsAttribute>()?.Names
        ?? (method.Name.StartsWith("OnEvent", StringComparison.Ordinal) ? [method.Name["On".Length..]] : []);

    // Two sources may have events of the same name with different arguments: each gets the matching overload.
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
        // A method that is only named like a handler may be subscribed to something else by hand, so it isn't reported.
        if (!bKnown && overloads[0].Name != $"On{strEvent}")
            Log.Error($"{_listener.GetType().Name} listens to {strEvent}, which none of its sources raises");
        else if (bKnown && _heard.Count == nBefore)
            Log.Error($"{_listener.GetType().Name} has no handler that takes the arguments of {strEvent}");
    }

    System.Delegate? Fit(MethodInfo[] overloads, Type type) =>
        overloads
            .Select(method => System.Delegate.CreateDelegate(type, _listener, method, throwOnBindFailure: false))
            .FirstOrDefault(fit => fit != null)
        ?? overloads
            .Select(method => s_shortened.GetOrAdd((method, type), static key => ShortHandler.For(key.Method, key.Event))?.Fit(_listener))
            .FirstOrDefault(fit => fit != null);

    public void Cut()
    {
        foreach (var (news, source, handler) in _heard)
            EventDoor.To(news).Pass(news.RemoveMethod!, source, handler);
        _heard.Clear();
    }
}
