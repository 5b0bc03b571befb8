using Engine.Art;

namespace Engine;

/// <summary>
/// What a <see cref="Timeline"/> plays, from a .film file with one line for each track: <c>clips 0:Clear 1.2:IdleBattle</c> for a figure,
/// <c>effects .3:appear</c> around one, <c>camera 0:1,1,2 2.2:0,1.3,3 look=0,1.2,0</c> for the path of a camera; with <c>to=</c>, its gaze
/// moves on to that point. A camera with several paths cuts from one to the next.
/// </summary>
public sealed class Film
{
    readonly List<Track> _tracks = [];

    internal abstract record Track(float End)
    {
        /// <summary>Called with each step; "from" is below 0 in the first one.</summary>
        public abstract void Play(Node node, float from, float to);
    }

    /// <summary>Seconds.</summary>
    public float Duration { get; }

    public int TrackCount => _tracks.Count;

    /// <summary>When the last event of a track is over.</summary>
    public float EndOf(int track) => _tracks[track].End;

    internal Film(AssetFile file)
    {
        foreach (var n in Statement.Read(file.Place, file.ReadText()))
        {
            var marks = n.Words.Select(w => (At: n.Number(w.Split(':')[0]), What: w[(w.IndexOf(':') + 1)..])).ToArray();
            switch (n.Verb)
            {
                case "time": Duration = n.Number(n.Word(0)); break;
                case "clips": _tracks.Add(new Clips(Duration, marks)); break;
                case "effects": _tracks.Add(new Effects(Duration, marks)); break;
                case "camera":
                    _tracks.Add(
                        new Way(
                            marks[^1].At,
                            [.. marks.Select(m => (m.At, n.Vector(m.What)))],
                            n.Vec("look", new(0, 1.2f, 0)),
                            n.Vec("to", n.Vec("look", new(0, 1.2f, 0)))
                        )
                    );
                    break;
                default: throw n.Fault($"unknown statement \"{n.Verb}\"");
            }
            n.Done();
        }
        if (Duration <= 0) throw new FormatException($"{file.Place}: the first line must give its length: time 2.4");
    }

    internal void Play(int track, Node node, float from, float to) => _tracks[track].Play(node, from, to);

    static bool Passed(float at, float from, float to) => at > from && at <= to;

    sealed record Clips(float End, (float At, string What)[] Marks) : Track(End)
    {
        public override void Play(Node node, float from, float to)
        {
            foreach (var (at, what) in Marks)
                if (Passed(at, from, to)) node.Own<Animator>()?.Play(what);
        }
    }

    sealed record Effects(float End, (float At, string What)[] Marks) : Track(End)
    {
        public override void Play(Node node, float from, float to)
        {
            foreach (var (at, what) in Marks)
                if (Passed(at, from, to)) Effect.Play(what, node.Position, node);
        }
    }

    sealed record Way(float End, (float At, Vector3 Place)[] Marks, Vector3 Look, Vector3 To) : Track(End)
    {
        public override void Play(Node node, float from, float to)
        {
            if (from > End || to < Marks[0].At) return;
            var next = Array.FindIndex(Marks, m => m.At > to);
            var (a, b) = (Marks[next < 0 ? ^1 : Math.Max(next - 1, 0)], Marks[next < 0 ? ^1 : next]);
            node.Position = Vector3.Lerp(a.Place, b.Place, b.At > a.At ? Maths.Smooth((to - a.At) / (b.At - a.At)) : 1);
            node.LookAt(Look == To ? Look : Vector3.Lerp(Look, To, Maths.Smooth((to - Marks[0].At) / (End - Marks[0].At))));
        }
    }
}
