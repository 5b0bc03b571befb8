using System.Globalization;

namespace Engine.Art;

/// <summary>
/// One statement of a data file: a verb, plain words and key=value settings. Indented lines below it are its rows. A setting that is never
/// read must be a spelling mistake, so <see cref="Done"/> reports it with file and line.
/// </summary>
public sealed class Statement
{
    public string Verb = "";
    public string Where = "";
    public readonly List<string> Words = [];
    public readonly List<Statement> Rows = [];
    readonly Dictionary<string, string> _keys = [];
    readonly HashSet<string> _asked = [];
    volatile bool _done; // once checked, a statement is only read, so models can be built on several threads

    public string Word(int i, string missing = "") => i < Words.Count ? Words[i] : missing;
    public bool Has(string key) { Ask(key); return _keys.ContainsKey(key); }
    public string Text(string key, string missing = "") { Ask(key); return _keys.GetValueOrDefault(key, missing); }
    void Ask(string key) { if (!_done) lock (_asked) _asked.Add(key); }
    bool Asked(string key) { lock (_asked) return _asked.Contains(key); }
    public float Num(string key, float missing = 0) => Has(key) ? Number(_keys[key]) : missing;
    public int Int(string key, int missing = 0) => (int)Num(key, missing);
    public Vector3 Vec(string key, Vector3 missing = default) => Has(key) ? Vector(_keys[key]) : missing;
    public float[] List(string key) => Has(key) ? _keys[key].Split(',').Select(Number).ToArray() : [];

    /// <summary>The numbers of a row such as "0.2 1 -.5"; words after them are ignored.</summary>
    public float[] Numbers()
    {
        var all = new List<float>();
        if (TryNumber(Verb, out var first)) all.Add(first);
        foreach (var w in Words) if (TryNumber(w, out var n)) all.Add(n);
        return [.. all];
    }

    public void Done()
    {
        if (_done) return;
        foreach (var k in _keys.Keys) if (!Asked(k)) throw Fault($"unknown setting \"{k}\" in {Verb}");
        foreach (var r in Rows)
            foreach (var k in r._keys.Keys)
                if (!r.Asked(k))
                    throw r.Fault($"unknown setting \"{k}\" in a row of {Verb}");
        _done = true;
    }

    public Exception Fault(string why) => new FormatException($"{Where}  {why}");

    public Vector3 Vector(string s)
    {
        var p = s.Split(',');
        if (p.Length == 1) return new Vector3(Number(p[0]));
        return new Vector3(Number(p[0]), Number(p[1]), p.Length > 2 ? Number(p[2]) : 0);
    }

    public float Number(string s) => TryNumber(s, out var f) ? f : throw Fault($"\"{s}\" is not a number");
    static bool TryNumber(string s, out float f) => float.TryParse(s, NumberStyles.Float, CultureInfo.InvariantCulture, out f);

    /// <summary>The statements of a file. A fault names <paramref name="place"/> and the line.</summary>
    public static List<Statement> Read(string place, string text)
    {
        var list = new List<Statement>();
        var lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            var line = lines[i].TrimEnd('\r');
            int hash = line.IndexOf('#');
            if (hash >= 0) line = line[..hash];
            if (string.IsNullOrWhiteSpace(line)) continue;
            var node = Parse(line, $"{place}:{i + 1}");
            if (!char.IsWhiteSpace(line[0])) list.Add(node);
            else if (list.Count > 0) list[^1].Rows.Add(node);
            else throw node.Fault("the first line must not be indented");
        }
        return list;
    }

    public static Statement Parse(string line, string where)
    {
        var n = new Statement { Where = where };
        foreach (var part in line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            int eq = part.IndexOf('=');
            if (eq > 0) n._keys[part[..eq]] = part[(eq + 1)..];
            else if (n.Verb == "") n.Verb = part;
            else n.Words.Add(part);
        }
        return n;
    }
}
