using System.Collections;
using System.Reflection;

namespace Tests.Events;

/// <summary>
/// Finds destroyed views and units that still listen to a hub, a manager or the session: they would run once more for every scene that was
/// played. Whatever subscribes when it starts must unsubscribe when it ends.
/// </summary>
public static class LostListeners
{
    const BindingFlags Fields = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public;

    public static IEnumerable<string> Find() =>
        from holder in App.Singles.SelectMany(single =>
            ValuesOf(single).OfType<IDictionary>().SelectMany(table => table.Values.OfType<object>()).Prepend(single)
        )
        from heard in ValuesOf(holder).OfType<System.Delegate>()
        from listener in heard.GetInvocationList()
        where IsGone(listener.Target)
        select $"{listener.Method.DeclaringType}.{listener.Method.Name} to {holder.GetType()}";

    static IEnumerable<object?> ValuesOf(object holder)
    {
        for (var type = holder.GetType(); type != null && type.Namespace?.StartsWith(nameof(Mrvn)) == true; type = type.BaseType)
            foreach (var field in type.GetFields(Fields | BindingFlags.DeclaredOnly).Where(field => !field.FieldType.IsValueType))
                yield return field.GetValue(holder);
    }

    /// <summary>A lambda listens on behalf of the object it was written in.</summary>
    static bool IsGone(object? target) => target switch
    {
        EngineObject listener => listener == null,
        { } closure when closure.GetType().Name.StartsWith('<') => closure.GetType().GetFields(Fields)
            .Any(field => field.Name.EndsWith("this") && field.GetValue(closure) is EngineObject owner && owner == null),
        _ => false,
    };
}
