using Raylib_cs;

namespace Engine.Art;

using Color = Raylib_cs.Color;

/// <summary>
/// A place to try things out: walk with W A S D, turn the camera with the right mouse button, zoom with the wheel, fight with the keys 1 to 7,
/// T changes the hour. Monsters wander and can be hit. With a number of frames it plays by itself and saves a picture.
/// </summary>
public sealed class Play
{
    static readonly string[] Skills = ["Skill01_01", "Skill02", "Skill03", "Skill04", "Skill05", "Interact", "Dead"];
    static readonly string[] Chain = ["Skill01_01", "Skill01_02", "Skill01_03"];

    readonly Place _place;
    readonly Renderer _renderer;
    readonly Scenery _scenery;
    readonly Actor _hero;
    readonly List<Actor> _all = [];
    readonly Dictionary<Actor, (Vector3 Goal, float Wait)> _monsters = [];
    readonly Random _random = new(3);
    readonly bool _sound;
    float _yaw, _pitch = 22, _distance = 9, _hour = 11, _time;
    int _chain;

    public static void Run(string place, string hero, int frames, string picture)
    {
        Raylib.SetConfigFlags(ConfigFlags.VSyncHint);
        Raylib.InitWindow(1280, 720, "World");
        Raylib.SetTargetFPS(60);
        var play = new Play(place, hero, frames == 0);
        for (int f = 0; !Raylib.WindowShouldClose() && (frames == 0 || f < frames); f++) play.Frame(frames == 0 ? Math.Min(Raylib.GetFrameTime(), .1f) : 1 / 30f, frames > 0, f);
        if (frames > 0) Studio.Shot(play._renderer, play.Eye(), Light.At(play._place.Day, play._hour), play._scenery, play._all, play._time, picture);
        Raylib.CloseWindow();
    }

    Play(string place, string hero, bool sound)
    {
        _place = new Place(place);
        _renderer = new Renderer(1280, 720, sound ? 1 : 2);
        _scenery = new Scenery(_place, _renderer);
        _renderer.Effects.Ground = _place.At;
        foreach (var t in _place.Things) if (t.Model == "portal") _renderer.Effects.Play("gate", () => t.At, t.Yaw);
        _hero = new Actor(Model.Load(hero, 1.4f), _place.Start, 0);
        _hero.Happened += (_, e) => Event(e);
        _hero.Play("Idle");
        _all.Add(_hero);
        var kinds = place == "gorge" ? new[] { "scarab", "vulture", "golem" } : ["slime", "boar"];
        for (int i = 0; i < 12; i++)
        {
            var at = Free(i < 3 ? _hero.Stand.Position + new Vector3(0, 0, 6) : default, i < 3 ? 5 : 70);
            var m = new Actor(Model.Load(kinds[i % kinds.Length]), at, _random.Next(360));
            m.Play("Idle");
            _all.Add(m); _monsters[m] = (at, (float)_random.NextDouble() * 4);
        }
        if (_sound = sound) Raylib.InitAudioDevice();
    }

    Vector3 Free(Vector3 near, float reach)
    {
        for (int i = 0; i < 200; i++)
        {
            float x = near.X + ((float)_random.NextDouble() * 2 - 1) * reach, z = near.Z + ((float)_random.NextDouble() * 2 - 1) * reach;
            if (_place.Walkable(x, z)) return _place.On(x, z);
        }
        return near;
    }

    CameraView Eye() => CameraView.Follow(_hero.Stand.Position, _yaw, _pitch, _distance);

    void Event(ClipEvent e)
    {
        var at = _hero.Stand.Position;
        var ahead = Vector3.Transform(Vector3.UnitZ, Maths.Turn(new(0, _hero.Stand.Yaw, 0)));
        if (e.Name.StartsWith("OnAnimAttackSkillEffect") && _hero.Model.Attach.ContainsKey("Tip")) _renderer.Effects.Trail(_hero, "Tip", "Edge", .22f, new(.3f, .65f, 1));
        if (e.Name.EndsWith("_Cast")) _renderer.Effects.Play("charge", () => _hero.Stand.Position);
        if (e.Name.EndsWith("Sound")) Say(e.Name.Contains("Run") ? "step-grass" : e.Name.StartsWith("OnAnimSkill") ? "slash" : "");
        if (e.Name != "OnAnimApplyDamage") return;
        foreach (var m in _monsters.Keys.ToList())
        {
            if ((m.Stand.Position - at - ahead * 1.4f).Length() > 2.2f || m.Playing == "Dead") continue;
            var spot = m.Stand.Position + new Vector3(0, m.Model.Height * m.Stand.Scale * .5f, 0);
            _renderer.Effects.Play("hit", () => spot);
            Say("hit");
            m.Flash = new(.5f, .45f, .4f);
            m.Play(_random.Next(4) == 0 ? "Dead" : "rundamage", .05f);
        }
    }

    readonly Dictionary<string, Sound> _sounds = [];
    unsafe void Say(string name)
    {
        if (!_sound || name == "") return;
        if (!_sounds.TryGetValue(name, out var s)) fixed (byte* p = Sounds.Wav(Sounds.Make(name))) fixed (byte* kind = ".wav\0"u8) _sounds[name] = s = Raylib.LoadSoundFromWave(Raylib.LoadWaveFromMemory((sbyte*)kind, p, 44 + Sounds.Make(name).Length * 2));
        Raylib.PlaySound(s);
    }

    void Frame(float dt, bool alone, int frame)
    {
        _time += dt;
        Move(dt, alone, frame);
        foreach (var m in _monsters.Keys.ToList()) Wander(m, dt);
        _renderer.Effects.Update(dt);
        Raylib.BeginDrawing();
        _renderer.Draw(Eye(), Light.At(_place.Day, _hour), _scenery, _all, _time);
        if (!alone) Raylib.DrawText($"{Raylib.GetFPS()} fps  {_renderer.DrawCalls} draw calls  {_hour:0.0} h", 12, 12, 20, Color.White);
        Raylib.EndDrawing();
    }

    void Move(float dt, bool alone, int frame)
    {
        static float Axis(KeyboardKey plus, KeyboardKey minus) => (Raylib.IsKeyDown(plus) ? 1 : 0) - (Raylib.IsKeyDown(minus) ? 1 : 0);
        var wish = alone ? new Vector3(0, 0, frame < 40 ? 1 : 0) : new Vector3(Axis(KeyboardKey.D, KeyboardKey.A), 0, Axis(KeyboardKey.W, KeyboardKey.S));
        if (Raylib.IsMouseButtonDown(MouseButton.Right)) { var d = Raylib.GetMouseDelta(); _yaw += d.X * .3f; _pitch = Math.Clamp(_pitch + d.Y * .3f, 3, 75); }
        _distance = Math.Clamp(_distance - Raylib.GetMouseWheelMove(), 3, 18);
        if (Raylib.IsKeyDown(KeyboardKey.T)) _hour = (_hour + dt * 2) % 24;
        bool busy = _hero.Playing is not ("Idle" or "Run") && !_hero.Ended && _hero.Playing != "Interact";
        for (int i = 0; i < Skills.Length && !busy; i++)
            if (Raylib.IsKeyPressed((KeyboardKey)((int)KeyboardKey.One + i)) || alone && i == 0 && frame is 42 or 70) { _hero.Play(i == 0 ? Chain[_chain++ % 3] : Skills[i], .1f); busy = true; }
        float speed = 0;
        if (!busy && wish != default)
        {
            var way = Vector3.Normalize(Vector3.Transform(wish, Maths.Turn(new(0, _yaw, 0))));
            float turn = (MathF.Atan2(way.X, way.Z) / Maths.Rad - _hero.Stand.Yaw + 540) % 360 - 180;
            var to = _hero.Stand.Position + way * 5.5f * dt;
            if (_place.Walkable(to.X, to.Z)) _hero.Stand = _hero.Stand with { Position = _place.On(to.X, to.Z) };
            _hero.Stand = _hero.Stand with { Yaw = _hero.Stand.Yaw + turn * MathF.Min(1, dt * 12) };
            speed = 5.5f;
            if (_hero.Playing != "Run") _hero.Play("Run");
        }
        else if (!busy && _hero.Playing is not ("Idle" or "Interact")) _hero.Play("Idle", .2f);
        _hero.Update(dt, speed, GroundUnder(_hero));
    }

    Func<Vector3, float> GroundUnder(Actor a)
    {
        var (at, yaw, scale) = (a.Stand.Position, Maths.Turn(new(0, a.Stand.Yaw, 0)), a.Stand.Scale);
        var up = _place.Normal(at.X, at.Z);
        a.Slope = new(-up.X / up.Y, -up.Z / up.Y);
        return p => { var q = at + Vector3.Transform(p * scale, yaw); return (_place.At(q.X, q.Z) - at.Y) / scale; };
    }

    void Wander(Actor m, float dt)
    {
        m.Flash *= MathF.Max(0, 1 - dt * 9);
        var (goal, wait) = _monsters[m];
        float speed = 0;
        if (m.Playing == "Dead") { if (m.Ended) m.Dissolve += dt * .8f; if (m.Dissolve > 1) { m.Dissolve = 0; m.Stand = m.Stand with { Position = Free(default, 60) }; m.Play("Idle"); } }
        else if (m.Playing == "rundamage") { if (m.Ended) m.Play("Idle"); }
        else if ((goal - m.Stand.Position).Length() < .4f)
        {
            if (m.Playing != "Idle") m.Play("Idle", .25f);
            if ((wait -= dt) < 0) { goal = Free(m.Stand.Position, 7); wait = 2 + (float)_random.NextDouble() * 4; }
        }
        else
        {
            if (m.Playing != "Walk") m.Play("Walk", .25f);
            var way = Vector3.Normalize((goal - m.Stand.Position) with { Y = 0 });
            var to = m.Stand.Position + way * 1.3f * dt;
            if (_place.Walkable(to.X, to.Z)) m.Stand = m.Stand with { Position = _place.On(to.X, to.Z), Yaw = MathF.Atan2(way.X, way.Z) / Maths.Rad }; else goal = m.Stand.Position;
            speed = 1.3f;
        }
        _monsters[m] = (goal, wait);
        m.Update(dt, speed, GroundUnder(m));
    }
}
