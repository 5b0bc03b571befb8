namespace Engine.Window;

/// <summary>Nodes with a picture that another thread is still painting. They are drawn again as soon as it is ready.</summary>
sealed class Latecomers
{
    readonly List<(Task Work, Rect Shown)> _waiting = [];

    public void Add(Task work, Rect shown) => _waiting.Add((work, shown));

    /// <summary>Called before each picture of the screen.</summary>
    public void Refresh()
    {
        if (_waiting.Count == 0) return;
        foreach (var (work, shown) in _waiting)
            if (work.IsCompleted && !shown.Gone) shown.Redraw();
        _waiting.RemoveAll(static w => w.Work.IsCompleted);
    }
}
