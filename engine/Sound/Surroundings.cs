using Engine.Art;

namespace Engine;

/// <summary>
/// The ambient sounds of a place: the brook near its water, birds by day, the forge from afar. They are defined by the lines "air" of
/// sounds.txt. It also knows from where a sound is heard, and on what somebody is standing.
/// </summary>
sealed class Surroundings(SoundWorld world, App app)
{
    /// <summary>Seconds between two updates.</summary>
    const float Pause = .2f;

    /// <summary>Metres from the camera within which everything is equally loud. The player's hero is always nearer.</summary>
    const float Close = 19;

    sealed class Layer(Statement row, Sound[] sounds, Place place)
    {
        public readonly Sound[] Sounds = sounds;
        public readonly Vector2[] Spots = [.. Where(row, place)];
        public readonly bool Loops = row.Verb == "loop";
        public readonly string Near = row.Text("near"), When = SoundMood.When(row);
        public readonly float Reach = row.Num("reach", 25), Volume = row.Num("volume", .3f);
        public readonly float[] Every = row.Has("every") ? row.List("every") : [5, 15];
        public Voice? Voice;
        public double Next = -1;

        static IEnumerable<Vector2> Where(Statement row, Place place) => row.Text("near") switch
        {
            "" => [],
            "water" => Water(place),
            var near when near.Contains(',') => [new(row.Vec("near").X, row.Vec("near").Y)],
            var near => place.Things.Where(t => t.Model.Name == near).Select(t => new Vector2(t.At.X, t.At.Z)),
        };

        static IEnumerable<Vector2> Water(Place place)
        {
            for (var z = 2 - place.Size / 2; z < place.Size / 2; z += 4)
                for (var x = 2 - place.Size / 2; x < place.Size / 2; x += 4)
                    if (place.At(x, z) < place.WaterLevel) yield return new(x, z);
        }
    }

    List<Layer> _layers = [];
    Place? _place;
    string _ground = "sand";
    Vector3 _eye, _focus, _right;
    bool _placed;
    double _next;

    /// <summary>The strength of the echo in this place.</summary>
    public float Room { get; private set; }

    public void Tick()
    {
        if (app.Real < _next) return;
        _next = app.Real + Pause;
        _placed = Camera.Main is not null;
        if (Camera.Main is { } camera)
            (_eye, _focus, _right) = (camera.Node.Position, camera.View.Focus, Vector3.Transform(Vector3.UnitX, camera.Node.Rotation));
        world.Mood.Day = Air.Main is { } air ? Maths.Step(5, 7, air.Hour) * Maths.Step(21, 19, air.Hour) : 1;
        if (App.Single<WorldParts>().First<Landscape>()?.PlaceIfReady is var place && place != _place) Enter(place);
        foreach (var layer in _layers) Tick(layer);
    }

    void Enter(Place? place)
    {
        foreach (var layer in _layers) layer.Voice?.Fade(0, 2);
        (_place, _layers, Room, _ground) = (place, [], 0, "sand");
        if (
            place is null
            || app.Library.Sounds.Airs.FirstOrDefault(a => a.Word(0) == "*" || a.Word(0).Split(',').Contains(place.Name)) is not { } air
        )
            return;
        (Room, _ground) = (air.Num("room", .08f), air.Text("ground", "sand"));
        _layers = [.. air.Rows.Select(row => new Layer(row, [.. row.Word(0).Split(',').Select(app.Library.Sounds.At)], place))];
        air.Done();
    }

    void Tick(Layer layer)
    {
        var (loud, pan) = Find(layer);
        loud *= layer.Volume * world.Mood.Level(layer.When);
        if (layer.Loops) Keep(layer, loud, pan);
        else if (layer.Next < 0) layer.Next = app.Real + Between(layer) * Random.Shared.NextSingle();
        else if (app.Real >= layer.Next)
        {
            layer.Next = app.Real + Between(layer);
            // A sound without a position may come from anywhere.
            if (loud > .01f) Start(layer, loud, layer.Near == "" ? Random.Shared.NextSingle() * 1.4f - .7f : pan, loop: false);
        }
    }

    static float Between(Layer layer) => Maths.Lerp(layer.Every[0], layer.Every[^1], Random.Shared.NextSingle());

    void Keep(Layer layer, float loud, float pan)
    {
        if (layer.Voice is { IsOver: false } voice)
        {
            // Changes gradually, since the next update is some time away.
            voice.Place = (Maths.Lerp(voice.Place.Loud, loud, .25f), Maths.Lerp(voice.Place.Pan, pan, .25f));
            if (loud == 0 && voice.Place.Loud < .005f) voice.Fade(0, .5f);
        }
        else if (loud > .01f) Start(layer, loud, pan, loop: true);
    }

    void Start(Layer layer, float loud, float pan, bool loop) =>
        layer.Voice = world.Start(
            new(null, layer.Sounds[Random.Shared.Next(layer.Sounds.Length)], 1, loop, loop ? 2 : 0) { Place = (loud, pan) }
        );

    (float Loud, float Pan) Find(Layer layer)
    {
        if (layer.Near == "") return (1, 0);
        var (best, at, here) = (float.MaxValue, Vector2.Zero, new Vector2(_focus.X, _focus.Z));
        foreach (var spot in layer.Spots.Concat(Creatures(layer.Near)))
            if (Vector2.DistanceSquared(spot, here) is var far && far < best) (best, at) = (far, spot);
        return (MathF.Pow(Maths.Clamp01(1 - MathF.Sqrt(best) / layer.Reach), 1.6f), Side(new(at.X, _focus.Y, at.Y)));
    }

    static IEnumerable<Vector2> Creatures(string model) =>
        App.Single<WorldParts>()
            .All<Figure>()
            .Where(f => f.Location.EndsWith("/" + model, StringComparison.Ordinal))
            .Select(f => new Vector2(f.Node.Position.X, f.Node.Position.Z));

    // Both ears hear everything, so nothing is ever completely on one side.
    float Side(Vector3 at)
    {
        var way = at - _eye;
        return Vector3.Dot(way, _right) / MathF.Max(way.Length(), 8) * .8f;
    }

    /// <summary>How loud something at this point is heard, and from which side.</summary>
    public (float Loud, float Pan) Hear(Vector3 at) =>
        _placed ? (MathF.Pow(MathF.Min(1, Close / MathF.Max(Vector3.Distance(at, _eye), 1)), 1.7f), Side(at)) : (1, 0);

    /// <summary>"ground" is grass, sand, stone, wood or water below the node; "body" is the model that is hit.</summary>
    public string Ask(string what, Node node) => what == "body" ? node.Find<Figure>()?.Model?.Name ?? "" : Ground(node.Position);

    string Ground(Vector3 at)
    {
        if (_place is not { } place) return "grass";
        if (place.At(at.X, at.Z) < place.WaterLevel)
            return at.Y > place.WaterLevel + .3f ? "wood" : "water"; // above the water: on a bridge
        int x = Math.Clamp((int)(at.X + place.Size / 2f + .5f), 0, place.Size),
            z = Math.Clamp((int)(at.Z + place.Size / 2f + .5f), 0, place.Size);
        var paint = place.Paint[z * (place.Size + 1) + x];
        var c =
            place.Paints[0] * (1 - paint.X - paint.Y - paint.Z)
            + place.Paints[2] * paint.X
            + place.Paints[4] * paint.Y
            + place.Paints[6] * paint.Z;
        return c.Y > c.X ? "grass" : c.Z > c.X * .49f ? "stone" : _ground;
    }
}
