using Engine.Art;

namespace Engine;

/// <summary>
/// Shows a model at its node. Children that are named like a bone ("Bip001 R Hand") or an attach point ("Ride01") follow it. The pose is
/// only computed when it is needed: for drawing, or to read the position of such a child.
/// </summary>
public sealed class Figure : WorldPart
{
    // "Above" is the index of the follower that is the parent of the node, or -1.
    readonly record struct Follower(Node Node, int Above, int Bone, Vector3 Offset);

    readonly List<Follower> _followers = [];
    readonly List<Outfit> _worn = [];
    string _location = "", _choices = "", _variant = "";
    float _detail = 1, _scale = 1;
    Model? _model, _before;
    Skeleton? _skeleton;
    Posture _posture = null!, _scratch = null!, _other = null!;
    Func<Vector3, float>? _ground;
    Place? _place;
    (int Frame, int Version) _solved = (-1, -1), _placed = (-1, -1);
    bool _failed, _solving, _dressed;

    /// <summary>Location of the model, such as "models/gaia".</summary>
    public string Location { get => _location; set => Change(ref _location, value); }

    /// <summary>What fills the model's {placeholders}: "armor:2,hair:tail".</summary>
    public string Choices { get => _choices; set => Change(ref _choices, value); }

    /// <summary>Colours and size that the model file offers under a name.</summary>
    public string Variant { get => _variant; set => Change(ref _variant, value); }

    /// <summary>1 is world quality, 2 the close-up of previews and portraits.</summary>
    public float Detail { get => _detail; set { _detail = value; Forget(); } }

    /// <summary>The customised body, face and colours. Changing it is cheap, as nothing is rebuilt.</summary>
    public Look? Look { get; set; }

    /// <summary>
    /// The customised look, created if there was none: <c>figure.Customise().With("JawWidth", 120).Color(2, "c08040")</c>.
    /// </summary>
    public Look Customise() => Look ??= new(Model ?? throw new InvalidOperationException($"{Node} has no model to customise"), App.Library);

    public Material Material { get; } = new();

    /// <summary>False for figures that do not touch the ground.</summary>
    public bool OnGround { get; set; } = true;

    /// <summary>
    /// The node on which the figure sits, such as the "Ride01" of a mount. Its hips are placed there in any pose, while its own node stays
    /// where it is. Without a seat, or when the seat is gone, it stands by itself. It only sits down once the mount can be drawn.
    /// </summary>
    public Node? Seat { get; set; }

    /// <summary>Degrees by which the head is turned to the right and up from its pose. Neck and head share them.</summary>
    public Vector2 Gaze { get; set; }

    /// <summary>The current rotation in the world of the bone that carries neck and head.</summary>
    public Quaternion Shoulders
    {
        get
        {
            if (Skeleton is not { } skeleton || Model!.Rig is not { } rig || rig.Find("Head") is < 0) return Node.Rotation;
            var top = rig.Find("Neck") is >= 0 and var neck ? neck : rig.Find("Head");
            return Node.Rotation * (rig.Bones[top].Parent is >= 0 and var below ? skeleton.Turn(below) : Quaternion.Identity);
        }
    }

    /// <summary>Exchanges one part: armour, hair, face or weapon.</summary>
    public void Choose(string part, string value) => Choices = With(Choices, $"{part}:{value}");

    static string With(string choices, string choice) =>
        string.Join(
            ',',
            choices.Split(',', StringSplitOptions.RemoveEmptyEntries).Where(c => c.Split(':')[0] != choice.Split(':')[0]).Append(choice)
        );

    internal void Wear(Outfit outfit)
    {
        _worn.Remove(outfit);
        _worn.Add(outfit);
        _dressed |= outfit.Kind == "armor";
        Forget();
    }

    internal void TakeOff(Outfit outfit)
    {
        _worn.Remove(outfit);
        // Without an outfit of its kind, a part returns to its default. For armour there is none, see HasBody.
        if (outfit.Kind != "armor" && !_worn.Exists(o => o.Kind == outfit.Kind))
            Choose(outfit.Kind, outfit.Kind is "weapon" or "hair" ? "none" : "1");
        Forget();
    }

    /// <summary>False for a hero whose armour is hidden: there is no body without it.</summary>
    public bool HasBody => !_dressed || _worn.Exists(o => o.Kind == "armor");

    /// <summary>The model; null, and one line in the log, if its file is missing or broken.</summary>
    public Model? Model
    {
        get
        {
            if (_model is not null || _failed || _location == "") return _model;
            var choices = _worn.Aggregate(_choices, (all, outfit) => With(all, outfit.Part));
            // A figure with an unknown part appears in its usual outfit.
            if (!Try(choices) && (choices == "" || !Try(""))) _failed = true;
            return _model;
        }
    }

    bool Try(string choices)
    {
        try { Take(App.Library.Model(_location, choices, _detail)); }
        catch (Exception e)
        {
            if (App.Store.Tell($"model {_location} {choices}")) App.Write(LogLevel.Error, $"{Node}: {e.Message}", this, e);
        }
        return _model is not null;
    }

    /// <summary>
    /// Starts building the shape on another thread before it is needed for drawing. Returns true if there is nothing left to build. Without
    /// a window, nothing is drawn.
    /// </summary>
    public bool Prepare() => !App.Options.LoadInBackground || Model is not { } model || model.IsReady();

    void Take(Model model)
    {
        _scale = model.Scale;
        if (_variant != "")
            _scale *= model.Variants.TryGetValue(_variant, out var variant)
                ? variant.Scale
                : throw new FormatException($"models/{model.Name}.model has no variant \"{_variant}\"");
        _model = model;
    }

    void Change(ref string field, string value)
    {
        if (field == value) return;
        field = value;
        Forget();
    }

    void Forget()
    {
        if (_model is { IsBuilt: true }) _before = _model;
        (_model, _skeleton, _failed, _solved) = (null, null, false, (-1, -1));
    }

    /// <summary>What it looked like before it last changed, to be drawn until the new mesh is built. Null if that has other bones.</summary>
    public Model? Before => _before is { } b && b.Name == Model?.Name && b.Rig.Bones.Count == Model.Rig.Bones.Count ? b : null;

    /// <summary>Metres from the feet to the top of the head.</summary>
    public float Height => Model is { } m ? m.Height * Size : 0;

    float Size => _scale * Node.Scale.Y;

    /// <summary>How transparent the figure is, 0 to 1. Set when it is drawn.</summary>
    internal float Pale { get; set; }

    internal Stand Stand => new(Node.Position, Node.Rotation, Size);
    /// <summary>The current colours of the slots: 1 skin, 2 hair, 3 brows and lips, 4 eyes, from 5 on clothes.</summary>
    public IReadOnlyList<Vector3> Palette
    {
        get
        {
            var own = _variant != "" && Model!.Variants.TryGetValue(_variant, out var variant) ? variant.Palette : Model!.Palette;
            return Look?.Paint(own) ?? own;
        }
    }

    /// <summary>Slope of the ground to the right and ahead, for the dark spot under the feet.</summary>
    internal Vector2 Slope { get; private set; }

    /// <summary>The current pose.</summary>
    internal Skeleton? Skeleton
    {
        get
        {
            Solve();
            return _skeleton;
        }
    }

    /// <summary>
    /// The pose for drawing the figure from this distance. Far away, nobody can tell a pose from that of the frame before, so it is only
    /// computed in every second or third frame, in which neighbours take turns; the figure itself moves in each. Reading the position of a
    /// bone always gives the current one.
    /// </summary>
    public Skeleton? SkeletonFrom(float metres)
    {
        const float far = 25, farther = 50;
        var rest = Seat is { Gone: false } || metres < far ? 0 : metres < farther ? 1 : 2;
        var age = App.Frame - _solved.Frame;
        if (
            _skeleton is null
            || age > rest
            || age > 0 && (App.Frame + System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this)) % (rest + 1) == 0
        )
            Solve();
        return _skeleton;
    }

    /// <summary>Where an attach point of the model is in the world, such as the "Tip" of a weapon; the middle of the body if there is none.</summary>
    public Vector3 Point(string attach)
    {
        if (Model is not { } model) return Node.Position;
        return model.Attach.TryGetValue(attach, out var at)
            ? Skeleton!.Point(Stand, at.Bone, at.Offset)
            : Node.Position + new Vector3(0, Height / 2, 0);
    }

    /// <summary>Whether any of these rays hits the figure in its current pose, up to a distance.</summary>
    public bool IsHit(ReadOnlySpan<Ray> rays, float distance)
    {
        if (Model is not { Shape: { } mesh } model) return false;
        var bones = new Vector4[model.Rig.Bones.Count * 3];
        Skeleton!.Write(Stand, bones);
        var shape = mesh.Pose(bones);
        foreach (var ray in rays)
            if (shape.Crosses(ray.Origin, ray.Direction * distance)) return true;
        return false;
    }

    /// <summary>
    /// The node that follows a bone or attach point, created below this one on first use. Null if the model has none of this name.
    /// </summary>
    public Node? Bone(string name)
    {
        foreach (var f in _followers)
            if (!f.Node.Gone && f.Node.Name == name) return f.Node;
        if (Find(name) is not { } bone) return null;
        var node = new Node(name, Node);
        Follow(node, -1, bone);
        return node;
    }

    AttachPoint? Find(string name)
    {
        if (Model is not { } model) return null;
        if (model.Attach.TryGetValue(name, out var at)) return at;
        return model.Rig.FindFull(name) is >= 0 and var bone ? new(bone, default) : null;
    }

    protected internal override void Created()
    {
        base.Created();
        if (Node.InnerCount > 0) Bind(Node, -1);
    }

    void Bind(Node under, int above)
    {
        foreach (var child in under.Children)
        {
            if (child.IsUi || child.Own<Figure>() is not null) continue;
            var bone = Find(child.Name);
            if (bone is { } found) Follow(child, above, found);
            Bind(child, bone is null ? above : _followers.Count - 1);
        }
    }

    void Follow(Node node, int above, AttachPoint at)
    {
        _followers.Add(new(node, above, at.Bone, at.Offset));
        node.Settle = PlaceFollowers;
        _placed = (-1, -1);
    }

    void Solve()
    {
        var animator = Node.Own<Animator>();
        var now = (App.Frame, animator?.Version ?? 0);
        if (_solving || _solved == now || Model is not { } model) return;
        var seat = Seat is { Gone: false } taken ? taken : null;
        if (seat?.FindAbove<Figure>() is { } mount && !mount.Prepare())
        {
            // Without the mount, the rider would sit in the air.
            if (_skeleton is not null) return;
            (seat, animator) = (null, null);
        }
        (_solving, _solved) = (true, now);
        try { Solve(model, animator, seat); }
        finally { _solving = false; }
    }

    void Solve(Model model, Animator? animator, Node? seat)
    {
        if (_skeleton is null)
        {
            var bones = model.Rig.Bones.Count;
            (_skeleton, _posture, _scratch, _other) = (new(model.Rig), new(bones), new(bones), new(bones));
        }
        if (animator is null || !Move(model, animator))
        {
            _posture.Clear();
            _posture.Planted = model.Rig.Limbs.Count > 0 ? 1 : 0;
        }
        if (seat is not null && model.Rig.Bones.Count > 1) Sit(model, seat);
        TurnHead(model);
        Sway(model, animator?.Pace ?? 0);
        foreach (var f in _followers)
            if (f.Offset == default && f.Node.LocalScale is var scale && scale != Vector3.One) _posture.Size[f.Bone] *= scale;
        // A look made for another skeleton does not fit.
        _skeleton.Solve(_posture, Look?.Size.Length == model.Rig.Bones.Count ? Look : null, FindGround(model));
    }

    // A figure with a broken clip stands still, and everybody else goes on.
    bool Move(Model model, Animator animator)
    {
        try { return animator.Sample(model, _posture, _scratch, _other); }
        catch (Exception e)
        {
            if (App.Store.Tell($"movement of {model.Name}: {e.Message}")) App.Fail(e, this);
            return false;
        }
    }

    // A saddle is a little below the joints of the hips.
    void Sit(Model model, Node seat)
    {
        const float thickness = .04f;
        _posture.Move[0] +=
            Vector3.Transform(seat.Position - Node.Position, Quaternion.Inverse(Node.Rotation)) / Size
            - new Vector3(0, model.Rig.Bones[1].Rest.Y - thickness, 0);
    }

    void TurnHead(Model model)
    {
        if (Gaze == default) return;
        var (neck, head) = (model.Rig.Find("Neck"), model.Rig.Find("Head"));
        var turn = new Vector3(-Gaze.Y, Gaze.X, 0) / (neck >= 0 && head >= 0 ? 2 : 1);
        if (neck >= 0) _posture.Turn[neck] += turn;
        if (head >= 0) _posture.Turn[head] += turn;
    }

    void PlaceFollowers()
    {
        Solve();
        if (_solving || _skeleton is null || _placed == _solved) return;
        _placed = _solved;
        foreach (var f in _followers) Place(f);
    }

    // Capes, tails and hair trail behind and swing, out of step with those of neighbours.
    void Sway(Model model, float pace)
    {
        var at = Node.Position;
        float wind = Maths.Clamp01(pace / 6), age = (float)(App.Now % 3600) + MathF.Abs(at.X * 7.3f + at.Z * 3.1f) % 5;
        if (pace > .1f) age = (float)(App.Now % 3600);
        foreach (var b in model.Rig.Bones)
            if (b.Drag > 0 || b.Swing > 0)
                _posture.Turn[b.Index] += new Vector3(
                    b.Drag * wind + b.Swing * (1 + wind) * MathF.Sin(age * 2 * MathF.PI / b.Period * (1 + wind * 2) - b.Index),
                    0, b.Swing * .5f * MathF.Sin(age * 4.1f / b.Period - b.Index));
    }

    // Feet follow the ground of the place, but only where the unit stands on it.
    Func<Vector3, float>? FindGround(Model model)
    {
        var at = Node.Position;
        Slope = default;
        if (!OnGround || Seat is { Gone: false } || model.Rig.Limbs.Count == 0 && model.Shadow <= 0) return null;
        _place = Parts.First<Landscape>()?.PlaceIfReady;
        if (_place is null || MathF.Abs(_place.At(at.X, at.Z) - at.Y) > .3f) return null;
        var up = _place.Normal(at.X, at.Z);
        Slope = new(-up.X / up.Y, -up.Z / up.Y);
        return _ground ??= GroundUnder;
    }

    float GroundUnder(Vector3 point)
    {
        var (at, turn, size) = Stand;
        // A cart leans with the slope, and its horse has already risen with it.
        var world = at + Vector3.Transform(point with { Y = 0 } * size, turn);
        return Math.Clamp((_place!.At(world.X, world.Z) - world.Y) / size, -.4f, .4f);
    }

    void Place(Follower f)
    {
        if (f.Node.Gone) return;
        var (at, turn) = PoseOf(f.Bone, f.Offset);
        if (f.Above >= 0)
        {
            var above = _followers[f.Above];
            var (from, facing) = PoseOf(above.Bone, above.Offset);
            var back = Quaternion.Inverse(facing);
            (at, turn) = (Vector3.Transform(at - from, back) / above.Node.LocalScale, back * turn);
        }
        f.Node.Put(at, turn);
    }

    (Vector3 At, Quaternion Turn) PoseOf(int bone, Vector3 offset) =>
        ((_skeleton!.Joint(bone) + Vector3.Transform(offset, _skeleton.Turn(bone))) * _scale, _skeleton.Turn(bone));

    private protected override void Join(WorldParts parts) => parts.All<Figure>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Figure>().Remove(this);
}
