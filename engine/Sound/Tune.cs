namespace Engine.Art;

/// <summary>
/// A score: chords, and rows of instruments over them. It is played live, so rows come and go with the time of day and with fights, and no
/// two rounds are alike.
/// </summary>
sealed class Tune
{
    readonly record struct Event(int Step, int Length, int[] Keys);
    readonly record struct Chord(int Root, int Bass, int[] Steps);

    sealed record Part(string[] Players, float Volume, float Pan, string When, List<Event>[] Steps);

    static readonly Dictionary<string, int[]> s_chords = new (string, int[])[]
    {
        ("", [0, 4, 7]), ("m", [0, 3, 7]), ("7", [0, 4, 7, 10]), ("m7", [0, 3, 7, 10]), ("M7", [0, 4, 7, 11]), ("6", [0, 4, 7, 9]),
        ("m6", [0, 3, 7, 9]), ("4", [0, 5, 7]), ("2", [0, 2, 7]), ("5", [0, 7]), ("dim", [0, 3, 6]), ("9", [0, 4, 7, 14]),
    }.ToDictionary();

    readonly int _bar;
    readonly string[] _form;
    readonly float[] _swell; // loudness of each step
    readonly Dictionary<string, List<Chord>> _chords = []; // one list per step
    readonly List<Part> _parts = [];

    public readonly float Step, Volume, Room;
    public int Steps { get; }
    public float Length => Steps * Step;

    public Tune(Statement text)
    {
        var form = text.Text("form", "A").Split(',').Select(s => s.Split(':')).ToArray();
        (_bar, _form) = (text.Int("bar", 8), [.. form.Select(s => s[0])]);
        (Step, Volume, Room) = (text.Num("step", .25f), text.Num("volume", .5f), text.Num("room", .25f));
        foreach (var row in text.Rows.Where(r => r.Verb == "chords"))
            foreach (var (section, words) in Sections(row)) _chords[section] = [.. words.SelectMany(word => Bar(word, row))];
        foreach (var section in _form.Where(s => !_chords.ContainsKey(s))) throw text.Fault($"section {section} has no chords");
        Steps = _form.Sum(s => _chords[s].Count);
        foreach (var rows in text.Rows.Where(r => r.Verb != "chords").GroupBy(r => r.Verb + r.Text("when"))) _parts.Add(Read([.. rows]));
        _swell = [.. form.SelectMany(s => Swell(_chords[s[0]].Count, s.Length > 1 ? text.Number(s[1]) : 1))];
        text.Done();
    }

    // Each half of a section swells towards its middle and subsides again.
    static IEnumerable<float> Swell(int steps, float loud) =>
        Enumerable.Range(0, steps).Select(i => loud * (.86f + .22f * MathF.Sin(MathF.PI * (i * 2 % steps) / steps)));

    // "A: G Em B: C D" are the words of two sections. Words before the first section belong to all of them.
    static IEnumerable<(string, List<string>)> Sections(Statement row)
    {
        var (section, words) = ("", new List<string>());
        foreach (var word in row.Words)
            if (!word.EndsWith(':')) words.Add(word);
            else
            {
                if (words.Count > 0) yield return (section, words);
                (section, words) = (word[..^1], []);
            }
        yield return (section, words);
    }

    // The chords of a bar, such as "Am" or "C,D/f+", one for each step.
    IEnumerable<Chord> Bar(string word, Statement row)
    {
        var chords = word.Split(',');
        for (var i = 0; i < _bar; i++) yield return ChordOf(chords[i * chords.Length / _bar], row);
    }

    static Chord ChordOf(string word, Statement row)
    {
        var (name, bass) = word.Split('/') is [var n, var b] ? (n, b) : (word, "");
        var mark = name.Length > 1 && name[1] is '+' or 'b' ? 2 : 1;
        if (!s_chords.TryGetValue(name[mark..], out var steps)) throw row.Fault($"\"{word}\" is not a chord");
        var root = Instruments.Key(name[..mark].ToLowerInvariant() + "0", row);
        return new(root, bass == "" ? root : Instruments.Key(bass + "0", row), steps);
    }

    Part Read(Statement[] rows)
    {
        var (first, steps) = (rows[0], new List<Event>[Steps]);
        var players = first.Verb.Split(',');
        foreach (var player in players.Where(p => p != "none" && !Instruments.Has(p)))
            throw first.Fault($"there is no instrument \"{player}\"");
        var low = Instruments.Key(first.Text("low", "g3"), first);
        var written = rows.SelectMany(row => Sections(row).Select(s => (s.Item1, s.Item2, row))).GroupBy(s => s.Item1)
            .ToDictionary(s => s.Key, s => (Words: s.SelectMany(p => p.Item2).ToList(), s.First().row));
        var at = 0;
        foreach (var section in _form)
        {
            var chords = _chords[section];
            if (written.TryGetValue(section, out var own)) Write(own.Words, own.row, chords, at, low, steps, once: true);
            else if (written.TryGetValue("", out var all)) Write(all.Words, all.row, chords, at, low, steps, once: false);
            at += chords.Count;
        }
        return new(players, first.Num("volume", .5f), first.Num("pan"), SoundMood.When(first), steps);
    }

    static void Write(List<string> words, Statement row, List<Chord> chords, int start, int low, List<Event>[] steps, bool once)
    {
        var at = 0;
        for (var i = 0; at < chords.Count; i++)
        {
            if (i == words.Count && once) throw row.Fault($"{row.Verb} has {at} steps where the chords have {chords.Count}");
            var (word, length) = words[i % words.Count].Split(':') is [var w, var l]
                ? (w, (int)row.Number(l))
                : (words[i % words.Count], 1);
            if (word != ".") (steps[start + at] ??= []).Add(new(start + at, length, Keys(word, chords[at], low, row)));
            at += length;
        }
        if (once && (at > chords.Count || words.Count > 0 && Total(words, row) != chords.Count))
            throw row.Fault($"{row.Verb} has {Total(words, row)} steps where the chords have {chords.Count}");
    }

    static int Total(List<string> words, Statement row) => words.Sum(word => word.Split(':') is [_, var l] ? (int)row.Number(l) : 1);

    // A note; "0" for the bass; "1" to "9" for the tones of the chord from its root upwards; "*" for all of them, as close together as
    // possible, so that voices move little.
    static int[] Keys(string word, Chord chord, int low, Statement row)
    {
        if (word == "*") return [.. chord.Steps.Select(s => low + ((chord.Root + s - low) % 12 + 12) % 12)];
        if (word is not [>= '0' and <= '9']) return [Instruments.Key(word, row)];
        var (n, root) = (word[0] - '1', word == "0" ? chord.Bass : chord.Root);
        var bottom = low + ((root - low) % 12 + 12) % 12;
        return [n < 0 ? bottom : bottom + chord.Steps[n % chord.Steps.Length] + n / chord.Steps.Length * 12];
    }

    /// <summary>Plays the tune from its start, round after round.</summary>
    public sealed class Player(Tune tune, SoundMood mood)
    {
        readonly List<Note> _notes = [];
        readonly Random _random = new(5);
        long _at;
        int _next;

        /// <summary>True when all its notes have died away.</summary>
        public bool IsSilent => _notes.Count == 0;

        /// <summary>Adds the next samples. With <paramref name="goesOn"/> off, it stops at the end of the round.</summary>
        public void Read(Span<float> left, Span<float> right, bool goesOn = true)
        {
            var perStep = (double)tune.Step * Sounds.Rate;
            for (; _next * perStep < _at + left.Length && (goesOn || _next == 0 || _next % tune.Steps != 0); _next++)
                Begin(_next, (int)Math.Max(0, _next * perStep - _at));
            foreach (var note in _notes) Add(note, left, right);
            _notes.RemoveAll(static n => n.Over);
            _at += left.Length;
        }

        static void Add(Note note, Span<float> left, Span<float> right)
        {
            var i = Math.Min(note.Wait, left.Length);
            note.Wait -= i;
            for (; i < left.Length && !note.Over; i++)
            {
                var heard = note.Next();
                left[i] += heard * note.Left;
                right[i] += heard * note.Right;
            }
        }

        void Begin(int step, int wait)
        {
            var (round, at) = Math.DivRem(step, tune.Steps);
            foreach (var part in tune._parts)
            {
                if (part.Steps[at] is not { } events || part.Players[round % part.Players.Length] is var player && player == "none")
                    continue;
                var level = mood.Level(part.When);
                if (level < .03f) continue;
                foreach (var e in events)
                    foreach (var key in e.Keys) Begin(part, player, key, e.Length, level * tune._swell[at] * Accent(at), wait);
            }
        }

        // The first note of a bar is louder, notes between the beats are softer, and nobody plays like a machine.
        float Accent(int at) => (at % tune._bar == 0 ? 1.12f : at % 2 == 0 ? 1 : .86f) * (.92f + .16f * (float)_random.NextDouble());

        void Begin(Part part, string player, int key, int length, float loud, int wait)
        {
            var note = Instruments.Play(
                player,
                Instruments.Pitch(key),
                length * tune.Step * .97f,
                loud * part.Volume * tune.Volume,
                _random
            );
            note.Wait = wait + _random.Next(Sounds.Rate / 90);
            (note.Left, note.Right) = (Math.Min(1, 1 - part.Pan), Math.Min(1, 1 + part.Pan));
            _notes.Add(note);
        }
    }
}
