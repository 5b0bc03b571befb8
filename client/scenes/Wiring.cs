using System.Linq.Expressions;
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

    readonly List<(EventInfo Event, object Source, System.Delegate Handler)> _heard = [];

    /// <summary>Events that none of the sources has (yet).</summary>
    public List<string> Missing { get; } = [];

    /// <summary>Connects the handlers that one class declares. What derived classes override is called there.</summary>
    public void Connect(Type level, params ReadOnlySpan<object> sources)
    {
        var handlers = from method in level.GetMethods(Declared)
                       where method.GetBaseDefinition() == method
                       from strEvent in EventsOf(method)
                       group method by strEvent;
        foreach (var heard in handlers)
            Connect(heard.Key, [.. heard], sources);
    }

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
            if (source.GetType().GetEvent(strEvent) is not { } news)
                continue;
            bKnown = true;
            if (Fit(overloads, news.EventHandlerType!) is { } handler)
            {
                news.AddEventHandler(source, handler);
                _heard.Add((news, source, handler));
            }
        }
        if (!bKnown)
            Missing.Add(strEvent);
        else if (_heard.Count == nBefore)
            Log.Error($"{_listener.GetType().Name} does not take what {strEvent} gives");
    }

    System.Delegate? Fit(MethodInfo[] overloads, Type type) =>
        overloads.Select(method => System.Delegate.CreateDelegate(type, _listener, method, throwOnBindFailure: false)).FirstOrDefault(fit => fit != null)
        ?? overloads.Select(method => Shorten(method, type)).FirstOrDefault(fit => fit != null);

    /// <summary>A handler may take only the first things that an event brings, or none.</summary>
    System.Delegate? Shorten(MethodInfo method, Type type)
    {
        var invoke = type.GetMethod("Invoke")!;
        ParameterExpression[] given = [.. invoke.GetParameters().Select(parameter => Expression.Parameter(parameter.ParameterType))];
        Type[] taken = [.. method.GetParameters().Select(parameter => parameter.ParameterType)];
        return invoke.ReturnType == method.ReturnType && taken.Length < given.Length && taken.SequenceEqual(given.Take(taken.Length).Select(parameter => parameter.Type))
            ? Expression.Lambda(type, Expression.Call(Expression.Constant(_listener), method, given[..taken.Length]), given).Compile(preferInterpretation: true)
            : null;
    }

    public void Cut()
    {
        foreach (var (news, source, handler) in _heard)
            news.RemoveEventHandler(source, handler);
        _heard.Clear();
    }
}
