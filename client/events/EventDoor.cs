using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>
/// Adds handlers to events of one type, and removes them. Reflection can do this too, but compiles a method for each event: a page that
/// listens to forty of them would open noticeably late.
/// </summary>
abstract class EventDoor
{
    static readonly ConcurrentDictionary<Type, EventDoor> s_all = [];

    public static EventDoor To(EventInfo news) =>
        s_all.GetOrAdd(news.EventHandlerType!, static type => (EventDoor)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type))!);

    /// <param name="accessor">The event's method for adding or removing handlers.</param>
    public abstract void Pass(MethodInfo accessor, object source, System.Delegate handler);

    sealed class Of<T> : EventDoor where T : System.Delegate
    {
        public override void Pass(MethodInfo accessor, object source, System.Delegate handler) =>
            accessor.CreateDelegate<Action<T>>(source)((T)handler);
    }
}
