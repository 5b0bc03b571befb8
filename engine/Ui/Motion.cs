namespace Engine;

/// <summary>
/// Small movements of a UI node, defined in its template: <c>motion='alpha 0:0 .2:1 .8:1 1:0, y 0:0 1:60'</c> is one clip with two tracks
/// of times and values. Several clips are separated by "|" and may have names: <c>Fade: alpha ...</c>. x and y are relative to the node's
/// place (y upwards); the other values are absolute. A clip without a name starts when the node is shown; others wait to be played. A clip
/// named like a state of the animator on the same node plays whenever that state is entered.
/// </summary>
public sealed class Motion : Widget
{
    sealed record Clip(string Name, List<(string What, (float Time, float Value)[] Keys)> Tracks)
    {
        public readonly float Length = Tracks.Max(t => t.Keys[^1].Time);
    }

    static readonly string[] Known = ["alpha", "scale", "turn", "x", "y"];

    List<Clip> _clips = [];
    Clip? _clip;
    double _time;

    public int ClipCount => _clips.Count;

    /// <summary>Plays a clip from the beginning; without a name, the first one.</summary>
    public void Play(string name = "")
    {
        if (_clips.Find(c => name == "" || c.Name == name) is not { } clip) return;
        (_clip, _time) = (clip, 0);
        Apply();
    }

    protected internal override void Created()
    {
        if (Node.Own<Animator>() is { } animator) animator.Changed.Add(state => Play(state.Name));
    }

    protected internal override void Shown()
    {
        if (_clips is [{ Name: "" }, ..]) Play();
    }

    protected internal override void Update()
    {
        // Code that switches the animator off wants to move the node itself.
        if (_clip is null || Node.Own<Animator>() is { Enabled: false }) return;
        _time += App.Delta;
        Apply();
        if (_time >= _clip.Length) _clip = null;
    }

    void Apply()
    {
        foreach (var (what, keys) in _clip!.Tracks)
        {
            var value = At(keys, (float)_time);
            switch (what)
            {
                case "alpha": Rect.Alpha = value; break;
                case "scale": Rect.Scale = value; break;
                case "turn": Rect.Turn = value; break;
                case "x": Sway(new(value, Rect.Sway.Y)); break;
                case "y": Sway(new(Rect.Sway.X, value)); break;
            }
        }
    }

    void Sway(Vector2 way)
    {
        if (Rect.Sway == way) return;
        Rect.Sway = way;
        Rect.Shift();
    }

    static float At((float Time, float Value)[] keys, float time)
    {
        var next = Array.FindIndex(keys, k => k.Time > time);
        if (next == 0) return keys[0].Value;
        if (next < 0) return keys[^1].Value;
        var (from, to) = (keys[next - 1], keys[next]);
        var t = (time - from.Time) / (to.Time - from.Time);
        return from.Value + (to.Value - from.Value) * t * t * (3 - 2 * t);
    }

    // Read once for all copies of a template.
    internal static Action<Motion> Read(string text)
    {
        var clips = text.Split('|').Select(ReadClip).ToList();
        return motion => motion._clips = clips;
    }

    static Clip ReadClip(string text)
    {
        var name = text.Split(':', 2)[0].Trim();
        if (name.Contains(' ') || name == "") name = "";
        else text = text[(text.IndexOf(':') + 1)..];
        return new(name, text.Split(',').Select(ReadTrack).ToList());
    }

    static (string, (float, float)[]) ReadTrack(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (!Known.Contains(words[0])) throw new FormatException();
        return (
            words[0],
            words[1..]
                .Select(k => k.Split(':') is [var time, var value] ? (Rect.Number(time), Rect.Number(value)) : throw new FormatException())
                .ToArray()
        );
    }

    internal override void CopyFrom(Component source, Func<object?, object?> own)
    {
        base.CopyFrom(source, own);
        _clips = ((Motion)source)._clips;
    }
}
