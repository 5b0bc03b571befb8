using Engine.Art;

namespace Engine;

/// <summary>
/// An .animator file has one line for each state, starting with the resting one: <c>state Skill01 when=status:3 key=1 tag=skill once</c>.
/// "when" names a parameter and its value, or just a trigger or bool; "now" may interrupt a "once" state; "between" marks a flourish that
/// gives way to any new state; "clip" names the clip if it isn't called like the state; <c>mix=move:Walk,Run</c> fades between clips;
/// <c>clears=jobchange</c> resets a bool when the state ends. The clips are those of the figure on the same node, or of <c>clips
/// Clips/human</c>. With <c>silent</c>, the events of the clips are ignored.
/// </summary>
public sealed class AnimatorPlan
{
    readonly AnimatorState[] _states;

    public ReadOnlySpan<AnimatorState> States => _states;

    internal ClipSet? Clips { get; }

    /// <summary>The clips are only for show: their events are ignored.</summary>
    internal bool IsSilent { get; }

    internal AnimatorPlan(AssetFile file, App app)
    {
        var states = new List<AnimatorState>();
        foreach (var line in Line.Read(file.Place, file.ReadText()))
            if (line.Kind == "clips") Clips = app.Store.Get<ClipSet>(line.Name ?? throw line.Error("clips of which location?"));
            else if (line.Kind == "silent") IsSilent = true;
            else if (line.Kind == "state") states.Add(Read(line));
            else throw line.Error($"unknown '{line.Kind}'");
        _states = states.Count > 0 ? [.. states] : throw new FormatException($"{file.Place}: there is no state");
    }

    static AnimatorState Read(Line line)
    {
        // A name in lower case, such as "damage", is read as a flag.
        var name = line.Name
            ?? line.Values.Keys.FirstOrDefault(k => line[k] == "yes" && k is not ("once" or "now" or "between"))
            ?? throw line.Error("a state needs a name");
        var state = new AnimatorState { Name = name, Clips = [line["clip"] ?? name] };
        foreach (var (key, value) in line.Values)
            if (key != name)
                try { Set(state, key, value, line); }
                catch (Exception e) when (e is FormatException or IndexOutOfRangeException && !e.Message.StartsWith(line.Place))
                {
                    throw line.Error($"'{value}' does not fit '{key}'");
                }
        return state;
    }

    static void Set(AnimatorState state, string key, string value, Line line)
    {
        switch (key)
        {
            case "when":
                foreach (var part in value.Split(','))
                    state.When.Add(part.Split(':') is [var parameter, var number] ? (parameter, int.Parse(number)) : (part, null));
                break;
            case "key": state.Key = int.Parse(value); break;
            case "tag": state.Tag = value; break;
            case "once": state.Once = true; break;
            case "now": state.Now = true; break;
            case "between": state.Between = state.Once = true; break;
            case "fade": state.Fade = float.Parse(value, System.Globalization.CultureInfo.InvariantCulture); break;
            case "clears": state.Clears = value; break;
            case "mix": (state.Mix, state.Clips) = (value.Split(':')[0], value.Split(':')[1].Split(',')); break;
            case "clip": break;
            default: throw line.Error($"unknown '{key}'");
        }
    }
}
