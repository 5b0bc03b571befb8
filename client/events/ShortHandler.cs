/*
 * Lets a method that takes fewer arguments than an event serve as its handler. For compares the
 * two signatures and, if they fit, works out the chain of Less methods and delegate types; Fit
 * then binds that chain to a listener. A raised event enters the outermost Less, each link passes
 * on all but its last argument, and the innermost delegate calls the handler. An instance holds no
 * listener, so Wiring can keep one for each pair of method and event type.
 */
using System.Reflection;

namespace Mrvn;

/// <summary>
/// Adapts a handler that takes only the first arguments of an event, or none. Each omitted argument is dropped by one of the small methods
/// below. These are precompiled, while code generated on the fly would delay every page that opens.
/// </summary>
sealed class ShortHandler
{
    /// <summary>
    /// Sorted so that the index equals the number of arguments passed on: s_less[0] calls a
    /// delegate without arguments, s_less[2] one with two. A gap in the argument counts would shift
    /// the later entries.
    /// </summary>
    static readonly MethodInfo[] s_less = [.. typeof(ShortHandler).GetMethods(BindingFlags.Static | BindingFlags.NonPublic)
        .Where(method => method.Name == nameof(Less)).OrderBy(method => method.GetGenericArguments().Length)];

    readonly MethodInfo m_handler;
    readonly MethodInfo[] m_aLess;
    readonly Type[] m_aType;

    ShortHandler(MethodInfo handler, int nTaken, Type[] aGiven, Type type)
    {
        m_handler = handler;
        // If the handler takes only the int of (int, string, bool), the range 1..3 picks the links
        // for (int, string) and (int, string, bool).
        m_aLess = [.. s_less[nTaken..aGiven.Length].Select(less => less.MakeGenericMethod(aGiven[..less.GetGenericArguments().Length]))];
        // One more type than links: in the same example, delegates of one and two arguments, which
        // the links expect as first parameter, then the event's own type.
        m_aType = [.. m_aLess.Select(less => less.GetParameters()[0].ParameterType), type];
    }

    /// <summary>Null if the handler's parameters aren't the first ones of the event.</summary>
    public static ShortHandler? For(MethodInfo handler, Type type)
    {
        var invoke = type.GetMethod("Invoke")!;
        Type[] aGiven = [.. invoke.GetParameters().Select(parameter => parameter.ParameterType)],
            aTaken = [.. handler.GetParameters().Select(parameter => parameter.ParameterType)];
        // Types must be equal, not merely convertible. An equal number of arguments gives null
        // too, as Wiring binds such handlers directly.
        return
            invoke.ReturnType == typeof(void)
            && handler.ReturnType == typeof(void)
            && aTaken.Length < aGiven.Length
            && aTaken.SequenceEqual(aGiven.Take(aTaken.Length))
            ? new(handler, aTaken.Length, aGiven, type) : null;
    }

    public System.Delegate Fit(object listener)
    {
        // Built from the inside out: the handler is bound to the listener, then each delegate
        // becomes the bound first argument of the next link.
        var fit = System.Delegate.CreateDelegate(m_aType[0], listener, m_handler);
        for (var i = 0; i < m_aLess.Length; i++)
            fit = System.Delegate.CreateDelegate(m_aType[i + 1], fit, m_aLess[i]);
        return fit;
    }

    static void Less<T1>(Delegate act, T1 t1) => act();
    static void Less<T1, T2>(Delegate<T1> act, T1 t1, T2 t2) => act(t1);
    static void Less<T1, T2, T3>(Delegate<T1, T2> act, T1 t1, T2 t2, T3 t3) => act(t1, t2);
    static void Less<T1, T2, T3, T4>(Delegate<T1, T2, T3> act, T1 t1, T2 t2, T3 t3, T4 t4) => act(t1, t2, t3);
    static void Less<T1, T2, T3, T4, T5>(Delegate<T1, T2, T3, T4> act, T1 t1, T2 t2, T3 t3, T4 t4, T5 t5) => act(t1, t2, t3, t4);
    static void Less<T1, T2, T3, T4, T5, T6>(Delegate<T1, T2, T3, T4, T5> act, T1 t1, T2 t2, T3 t3, T4 t4, T5 t5, T6 t6) =>
        act(t1, t2, t3, t4, t5);
    static void Less<T1, T2, T3, T4, T5, T6, T7>(Delegate<T1, T2, T3, T4, T5, T6> act, T1 t1, T2 t2, T3 t3, T4 t4, T5 t5, T6 t6, T7 t7) =>
        act(t1, t2, t3, t4, t5, t6);
    static void Less<T1, T2, T3, T4, T5, T6, T7, T8>(
        Delegate<T1, T2, T3, T4, T5, T6, T7> act,
        T1 t1,
        T2 t2,
        T3 t3,
        T4 t4,
        T5 t5,
        T6 t6,
        T7 t7,
        T8 t8
    ) => act(t1, t2, t3, t4, t5, t6, t7);
    static void Less<T1, T2, T3, T4, T5, T6, T7, T8, T9>(
        Delegate<T1, T2, T3, T4, T5, T6, T7, T8> act,
        T1 t1,
        T2 t2,
        T3 t3,
        T4 t4,
        T5 t5,
        T6 t6,
        T7 t7,
        T8 t8,
        T9 t9
    ) => act(t1, t2, t3, t4, t5, t6, t7, t8);
    static void Less<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10>(Delegate<T1, T2, T3, T4, T5, T6, T7, T8, T9> act, T1 t1, T2 t2,
        T3 t3, T4 t4, T5 t5, T6 t6, T7 t7, T8 t8, T9 t9, T10 t10) => act(t1, t2, t3, t4, t5, t6, t7, t8, t9);
    static void Less<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10, T11>(Delegate<T1, T2, T3, T4, T5, T6, T7, T8, T9, T10> act, T1 t1, T2 t2,
        T3 t3, T4 t4, T5 t5, T6 t6, T7 t7, T8 t8, T9 t9, T10 t10, T11 t11) => act(t1, t2, t3, t4, t5, t6, t7, t8, t9, t10);
}
