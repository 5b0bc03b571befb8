using System.Collections.Concurrent;
using System.Reflection;

namespace Mrvn;

/// <summary>
/// Adds handlers to the events of one type, and takes them away. Reflection can do so, too, but compiles a method for each event on the way: a
/// page that hears forty of them would open noticeably late.
/// </summary>
abstract class EventDoor
{
    static readonly ConcurrentDictionary<Type, EventDoor> s_all = [];

    public static EventDoor To(EventInfo news) =>
        s_all.GetOrAdd(news.EventHandlerType!, static type => (EventDoor)Activator.CreateInstance(typeof(Of<>).MakeGenericType(type))!);

    /// <param name="accessor">What adds, or what takes away.</param>
    public abstract void Pass(MethodInfo accessor, object source, System.Delegate handler);

    sealed class Of<T> : EventDoor where T : System.Delegate
    {
        public override void Pass(MethodInfo accessor, object source, System.Delegate handler) => accessor.CreateDelegate<Action<T>>(source)((T)handler);
    }
}
