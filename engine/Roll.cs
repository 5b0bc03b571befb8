using System.Diagnostics;

namespace Engine;

/// <summary>Components that get the same hook in each frame, in the order in which they joined.</summary>
sealed class Roll
{
    readonly List<Component> _all = [];

    public void Add(Component component) => _all.Add(component);

    public void Run(Hook hook, FrameTimes times)
    {
        var (gone, before) = (false, Stopwatch.GetTimestamp());
        // Components that join meanwhile run from the next frame on.
        for (int i = 0, count = _all.Count; i < count; i++)
        {
            var c = _all[i];
            if (c.Gone) gone = true;
            else if (c.IsRunning)
            {
                c.Call(hook);
                var now = Stopwatch.GetTimestamp();
                times.Note(c, now - before);
                before = now;
            }
        }
        if (gone) _all.RemoveAll(static c => c.Gone);
    }
}
