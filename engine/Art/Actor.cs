namespace Engine.Art;

/// <summary>A living model: plays clips, raises their events, lets loose parts swing. Works without a window.</summary>
public sealed class Actor
{
    public readonly Model Model;
    public readonly Skeleton Skeleton;
    public Stand Stand;
    public Look? Look;
    /// <summary>Colours of a variant; the look of a hero goes before it.</summary>
    public Vector3[]? Palette;
    public Vector3 Tint = Vector3.One, Flash;
    public float Dissolve;
    /// <summary>Rise of the ground to the right and ahead, for the dark spot under the feet.</summary>
    public Vector2 Slope;
    public event Action<Actor, ClipEvent>? Happened;

    readonly Pose _pose, _old;
    Clip? _clip, _last;
    float _time, _lastTime, _fade, _fadeLength, _speed, _age;

    public Actor(Model model, Vector3 at, float yaw, string? variant = null)
    {
        Model = model;
        Skeleton = new Skeleton(model.Rig);
        _pose = new Pose(model.Rig.Bones.Count); _old = new Pose(model.Rig.Bones.Count);
        float scale = model.Scale;
        if (variant != null) (Palette, scale) = (model.Variants[variant].Palette, scale * model.Variants[variant].Scale);
        Stand = new Stand(at, yaw, scale);
        _age = (at.X * 7.3f + at.Z * 3.1f) % 5 + 5;   // neighbours should not breathe in step
    }

    public string Playing => _clip?.Name ?? "";
    public float Time => _time;
    public bool Ended => _clip is { Loop: false } && _time >= _clip.Length;

    public void Play(string name, float fade = .15f, float from = 0)
    {
        if (!Model.Moves.TryGetValue(name, out var clip)) throw new ArgumentException($"{Model.Name} has no clip \"{name}\"");
        (_last, _lastTime, _fade, _fadeLength) = (_clip, _time, fade, fade);
        (_clip, _time) = (clip, from);
        if (_last == null) _fade = 0;
    }

    /// <param name="speed">Ground speed; a walking clip then steps at the right pace and capes lift.</param>
    public void Update(float seconds, float speed = 0, Func<Vector3, float>? ground = null)
    {
        _age += seconds;
        _speed += (speed - _speed) * MathF.Min(1, seconds * 6);
        if (_clip != null)
        {
            float rate = speed > 0 && _clip.Speed > 0 ? speed / (_clip.Speed * Model.Rig.Stride * Stand.Scale) : 1, before = _time;
            _time += seconds * rate;
            foreach (var e in _clip.Events) if (e.Time >= before && e.Time < _time || _clip.Loop && e.Time + _clip.Length < _time) Happened?.Invoke(this, e);
            _time = _clip.Loop ? _time % _clip.Length : MathF.Min(_time, _clip.Length);
        }
        _fade -= seconds;
        Solve(ground);
    }

    /// <summary>Jumps to a moment of a clip, for pictures and checks.</summary>
    public Actor Show(string clip, float time, float speed = 0, Func<Vector3, float>? ground = null)
    {
        _clip = Model.Moves.GetValueOrDefault(clip); _time = time; _speed = speed; _fade = 0;
        Solve(ground);
        return this;
    }

    void Solve(Func<Vector3, float>? ground)
    {
        if (_clip != null) _clip.Sample(_time, _pose); else { _pose.Clear(); _pose.Planted = Model.Rig.Limbs.Count > 0 ? 1 : 0; }
        if (_fade > 0 && _last != null) { _last.Sample(_lastTime, _old); _pose.Blend(_old, Maths.Smooth(_fade / _fadeLength)); }
        float wind = Maths.Clamp01(_speed / 6);
        foreach (var b in Model.Rig.Bones)
            if (b.Drag > 0 || b.Swing > 0)
                _pose.Turn[b.Index] += new Vector3(b.Drag * wind + b.Swing * (1 + wind) * MathF.Sin(_age * 2 * MathF.PI / b.Period * (1 + wind * 2) - b.Index), 0, b.Swing * .5f * MathF.Sin(_age * 4.1f / b.Period - b.Index));
        Skeleton.Solve(_pose, Look, ground);
    }

    public Vector3 Point(string attach) => Model.Attach.TryGetValue(attach, out var a) ? Skeleton.Point(Stand, a.Bone, a.Offset) : Stand.Position + new Vector3(0, Model.Height * Stand.Scale / 2, 0);
}
