/*
 * Turns the rows of a clip into sorted keys per joint and channel, and computes a posture from
 * them for any time. The constructor builds the first layer and then covers it with each further
 * one, built as a Movement of its own. ReadPose and Mirror collect keys in a dictionary, which
 * becomes the tracks at the end. Sample then evaluates each track through At and adds the swings;
 * it changes the posture it is given but nothing in the clip.
 */
namespace Engine.Art;

public enum Ease { Smooth, Linear, In, Out, Over, Hold, Curve }
enum Channel { Turn, Move, Size }

/// <summary>A clip fitted to one skeleton: keys per joint with swings on top.</summary>
public sealed class Movement
{
    /// <summary>
    /// Ease describes the way from the key before to this one, not the way onward.
    /// </summary>
    record struct Key(float Time, Vector3 Value, Ease Ease);
    /// <summary>
    /// Keys must be in ascending order of time, because At searches them from the front.
    /// </summary>
    sealed class Track { public int Bone; public Channel Channel; public Key[] Keys = []; }
    /// <summary>
    /// Cycles counts swings per clip length and Phase is a share of a full swing. A loop joins
    /// without a jump if Cycles is a whole number.
    /// </summary>
    record struct Sway(int Bone, Vector3 Angle, Vector3 Shift, float Cycles, float Phase);

    /// <summary>
    /// The length of the first layer; Cover stretches the others to it.
    /// </summary>
    readonly float _length;
    readonly bool _loop;
    float _planted = 1, _grip;
    Vector3 _gripAt;
    readonly List<Track> _tracks = [];
    readonly List<Sway> _sways = [];

    /// <summary>
    /// A clip without layers gives a movement without tracks. Later layers win over earlier ones.
    /// </summary>
    internal Movement(Clip clip, Rig rig) : this(clip.Layers.IsEmpty ? default : clip.Layers[0], clip.Loop, rig)
    {
        foreach (var layer in clip.Layers.Skip(1)) Cover(new Movement(layer, clip.Loop, rig));
    }

    /// <summary>
    /// Reads the rows in order, which matters for mirror: it copies the keys gathered so far, so
    /// rows below it stay on their side.
    /// </summary>
    Movement(Clip.Layer layer, bool loop, Rig rig)
    {
        (_length, _loop) = (layer.Length, loop);
        if (layer.Keys is not { } n) return;
        _planted = n.Num("planted", 1);
        if (n.Has("grip")) { _grip = 1; _gripAt = n.Vec("grip"); }
        var keys = new SortedDictionary<(int Bone, Channel Channel), List<Key>>();
        foreach (var r in n.Rows)
        {
            if (r.Verb == "event") continue;
            if (r.Verb == "sway")
                _sways.Add(new(rig.Require(r.Word(0), r), r.Vec("turn"), r.Vec("move"), r.Num("cycles", 1), r.Num("phase")));
            else if (r.Verb == "mirror") Mirror(keys, rig, _length);
            else
            {
                // In a row of keys the verb itself is the time.
                float time = r.Number(r.Verb);
                var ease = r.Has("ease") ? Enum.Parse<Ease>(r.Text("ease"), true) : loop ? Ease.Curve : Ease.Smooth;
                ReadPose(r.Words, r, time, ease, rig, layer.Poses, keys);
            }
        }
        foreach (var (id, list) in keys)
            _tracks.Add(
                new Track
                {
                    Bone = id.Bone,
                    Channel = id.Channel,
                    Keys = [.. list.OrderBy(k => k.Time)],
                }
            );
    }

    /// <summary>
    /// Fills the posture anew. It has to be cleared first, as joints without a track are not
    /// written below.
    /// </summary>
    public void Sample(float time, Posture pose)
    {
        pose.Clear();
        pose.Planted = _planted; pose.Grip = _grip; pose.GripAt = _gripAt;
        foreach (var t in _tracks)
        {
            var v = At(t.Keys, time);
            if (t.Channel == Channel.Turn)
                pose.Turn[t.Bone] = v;
            else if (t.Channel == Channel.Move)
                pose.Move[t.Bone] = v;
            else
                pose.Size[t.Bone] = v;
        }
        // Comes after the tracks, because those assign their value while swings are added on top.
        foreach (var s in _sways)
        {
            // With length 1.2, two cycles and phase .25, time .3 gives .25 * 2 + .25 = .75 of a
            // full swing, so wave is -1.
            float wave = MathF.Sin(2 * MathF.PI * (time / _length * s.Cycles + s.Phase));
            pose.Turn[s.Bone] += s.Angle * wave; pose.Move[s.Bone] += s.Shift * wave;
        }
    }

    /// <summary>
    /// Finds the keys around a time and blends them. Outside its keys, a clip that doesn't loop
    /// holds the first or last value. For a loop, time must already lie within 0 and the length, as
    /// the length is added at most once.
    /// </summary>
    Vector3 At(Key[] k, float time)
    {
        if (k.Length == 1) return k[0].Value;
        if (!_loop && time <= k[0].Time) return k[0].Value;
        if (!_loop && time >= k[^1].Time) return k[^1].Value;
        int i = 0;
        while (i < k.Length && k[i].Time <= time) i++;
        // In a loop the last key is followed by the first. With length 1 and keys at .2 and .8,
        // time .9 gives a = 1 and b = 0; the span of -.6 becomes .4, gone is .1 and t is .25. At
        // time .1, gone is -.7, which becomes .3, and t is .75.
        int a = (i + k.Length - 1) % k.Length, b = i % k.Length;
        float span = k[b].Time - k[a].Time, gone = time - k[a].Time;
        if (span <= 0) span += _length;
        if (gone < 0) gone += _length;
        float t = span <= 0 ? 0 : gone / span;
        if (k[b].Ease == Ease.Curve)
        {
            // A smooth curve through the keys, whose slope at each one is half the difference
            // between its neighbours' values. With just two keys in the track both slopes are
            // zero, so the joint comes to rest at either end.
            Vector3 p = k[(a + k.Length - 1) % k.Length].Value,
                n = k[(b + 1) % k.Length].Value,
                ta = (k[b].Value - p) / 2,
                tb = (n - k[a].Value) / 2;
            float t2 = t * t, t3 = t2 * t;
            return k[a].Value * (2 * t3 - 3 * t2 + 1) + ta * (t3 - 2 * t2 + t) + k[b].Value * (3 * t2 - 2 * t3) + tb * (t3 - t2);
        }
        // Over shoots past the target and returns: t = .5 gives about 1.09. Hold stays at the old
        // value until the time of the next key is reached.
        t = k[b].Ease switch
        {
            Ease.Linear => t,
            Ease.In => t * t,
            Ease.Out => 1 - (1 - t) * (1 - t) * (1 - t),
            Ease.Over => 1 + 2.7f * (t - 1) * (t - 1) * (t - 1) + 1.7f * (t - 1) * (t - 1),
            Ease.Hold => 0,
            _ => Maths.Smooth(t),
        };
        return k[a].Value + (k[b].Value - k[a].Value) * t;
    }

    /// <summary>Takes over every joint that the other clip moves, for example to combine the common run with the arms of a job.</summary>
    void Cover(Movement other)
    {
        foreach (var t in other._tracks)
        {
            _tracks.RemoveAll(o => o.Bone == t.Bone && o.Channel == t.Channel);
            // Fits the other layer into this length: with 1 here and .5 there, a key at .25 moves
            // to .5.
            float k = _length / other._length;
            _tracks.Add(
                new Track
                {
                    Bone = t.Bone,
                    Channel = t.Channel,
                    Keys = t.Keys.Select(x => x with { Time = x.Time * k }).ToArray(),
                }
            );
        }
        // A swing gives way, with its shift too, where the other layer turns the joint. The swings
        // taken over need no stretching, since they count in cycles per length.
        _sways.RemoveAll(s => other._tracks.Any(t => t.Bone == s.Bone && t.Channel == Channel.Turn));
        _sways.AddRange(other._sways);
        if (other._grip > 0) { _grip = other._grip; _gripAt = other._gripAt; }
    }

    // "Spine 10,0,0  R_Hand @0,.1,0  Head *1.1": an angle, a shift, a size. A name without side means both sides.
    static void ReadPose(
        List<string> words,
        Statement n,
        float time,
        Ease ease,
        Rig rig,
        IReadOnlyDictionary<string, Statement> poses,
        SortedDictionary<(int, Channel), List<Key>> keys
    )
    {
        for (int i = 0; i < words.Count; i++)
        {
            string name = words[i];
            // Poses are looked up before joints, so a pose hides a joint of the same name. A pose
            // may contain further poses.
            if (poses.TryGetValue(name, out var pose))
            {
                ReadPose(
                    pose.Words.Skip(1).Concat(pose.Rows.SelectMany(r => r.Words.Prepend(r.Verb))).ToList(),
                    pose,
                    time,
                    ease,
                    rig,
                    poses,
                    keys
                );
                continue;
            }
            // Steps on to the value, so the loop goes on after the pair.
            if (++i >= words.Count) throw n.Fault($"\"{name}\" is not a pose and has no value");
            var channel = words[i][0] switch { '@' => Channel.Move, '*' => Channel.Size, _ => Channel.Turn };
            string text = channel == Channel.Turn ? words[i] : words[i][1..];
            // A lone number is an angle around x: "10" means 10,0,0.
            var value = channel == Channel.Turn && !text.Contains(',') ? new Vector3(n.Number(text), 0, 0) : n.Vector(text);
            var bones = rig.Find(name) >= 0 ? [name] : new[] { "R_" + name, "L_" + name };
            foreach (var b in bones)
            {
                var id = (rig.Require(b, n), channel);
                if (!keys.TryGetValue(id, out var list)) keys[id] = list = [];
                // The later value for a time wins, so a row can name a pose and then correct
                // single joints of it.
                list.RemoveAll(k => k.Time == time);
                // Values are reflected even if the row names the left joint itself: they are
                // written as for the right side throughout.
                list.Add(new(time, b.StartsWith("L_") ? Reflect(value, channel) : value, ease));
            }
        }
    }

    // Angles are written for the right side: z out, y outwards. They are mirrored for the left side.
    static Vector3 Reflect(Vector3 v, Channel c) =>
        c switch
        {
            Channel.Turn => new(v.X, -v.Y, -v.Z),
            Channel.Move => new(-v.X, v.Y, v.Z),
            _ => v,
        };

    /// <summary>
    /// Gives each joint's keys to its partner half a clip later, so that a walk needs one step
    /// written out. With length 1.2, a right key at .9 becomes a left key at .3.
    /// </summary>
    static void Mirror(SortedDictionary<(int Bone, Channel Channel), List<Key>> keys, Rig rig, float length)
    {
        // Copies the lists, because the loop adds to those in keys; otherwise keys just mirrored
        // would be mirrored back.
        var old = keys.ToDictionary(k => k.Key, k => k.Value.ToList());
        foreach (var (id, list) in old)
        {
            int other = rig.Find(Rig.Other(rig.Bones[id.Bone].Name));
            if (!keys.TryGetValue((other, id.Channel), out var target)) keys[(other, id.Channel)] = target = [];
            foreach (var k in list) target.Add(k with { Time = (k.Time + length / 2) % length, Value = Reflect(k.Value, id.Channel) });
        }
    }
}
