/*
 * Raises the events of the playing clip. Hear finds those passed between two phases and hands each
 * to Send, which plays a sound or calls every component on the node that handles the name. Method
 * resolves names by reflection, caching methods per type for all animators and bound delegates per
 * animator.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Engine.Art;

namespace Engine;

// While clips play, their events call methods of the components on the same node by name.
public sealed partial class Animator
{
    // May be static because types never change.
    static readonly ConcurrentDictionary<(Type Type, string Name), MethodInfo?> s_methods = new();
    /// <summary>
    /// Null is stored too, so a failed search isn't repeated.
    /// </summary>
    readonly Dictionary<(Component, string), Delegate?> _calls = [];

    /// <summary>
    /// Phases count play-throughs, and from is exclusive. With a looping clip, going from .9 to 1.3
    /// raises an event at a quarter of the clip in round 1, at 1.25. An event at time 0 is let in
    /// when from is 0, or the first one would be lost.
    /// </summary>
    void Hear(double from, double to)
    {
        var (state, clip) = (State, _now.Main);
        for (var round = clip.Loop ? Math.Floor(from) : 0; round <= to; round++)
        {
            for (var i = 0; i < clip.Events.Count; i++)
                if (round + clip.Events[i].Time / clip.Length is var at && at <= to && (at > from || from == 0 && at == 0))
                {
                    Send(clip.Events[i]);
                    // A handler may have destroyed the animator or changed its state; the
                    // remaining events belong to the old clip.
                    if (Gone || !ReferenceEquals(State, state)) return;
                }
            if (!clip.Loop) return;
        }
    }

    void Send(ClipEvent call)
    {
        if (_plan is { IsSilent: true }) return;
        if (call.IsSound)
        {
            if (Audio.Effects > 0) Node.Own<SoundSource>()?.PlayOnce(Assets.Find<Sound>(call.Method));
            return;
        }
        var heard = false;
        foreach (var c in Node.Components)
        {
            // An earlier handler in this loop may have destroyed this component.
            if (c.Gone) continue;
            try
            {
                if (c is IClipEvents table && table.Hear(call.Method, call.Number ?? 0))
                {
                    heard = true;
                    continue;
                }
                if (Method(c, call.Method) is not { } method) continue;
                // Set before the call, so a method that throws is logged as an error but not also
                // reported as missing.
                heard = true;
                if (method is Action<int> withNumber) withNumber(call.Number ?? 0);
                else ((Action)method)();
            }
            catch (Exception e) { App.Fail(e, c); }
        }
        if (!heard && App.Store.Tell($"{_location} {call.Method}"))
            App.Write(LogLevel.Warning, $"{Node}: nothing handles {call.Method} of clip {_now.Main.Name}", this);
    }

    Delegate? Method(Component component, string name)
    {
        if (_calls.TryGetValue((component, name), out var known)) return known;
        var method = s_methods.GetOrAdd((component.GetType(), name), static key => Method(key.Type, key.Name));
        return _calls[(component, name)] = method?.CreateDelegate(
            method.GetParameters().Length == 0 ? typeof(Action) : typeof(Action<int>),
            component
        );
    }

    /// <summary>The method of a class or of its bases that a clip may call: without parameters, or with an int.</summary>
    static MethodInfo? Method(Type? type, string name)
    {
        // Searching class by class from the most derived one finds private methods of bases too,
        // and lets the nearest match win.
        for (; type is not null && type != typeof(Component); type = type.BaseType)
            foreach (
                var method in type.GetMethods(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
                if (method.Name == name && method.ReturnType == typeof(void) && IsCallable(method.GetParameters()))
                    return method;
        return null;
    }

    static bool IsCallable(ParameterInfo[] parameters) =>
        parameters.Length == 0 || parameters.Length == 1 && parameters[0].ParameterType == typeof(int);
}
