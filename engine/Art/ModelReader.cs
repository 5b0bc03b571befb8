/*
 * Runs the statements of a model file in order and collects a Model from them, and in a build also
 * the solids that MeshMaker turns into a mesh. Run gives the top file's lines to the rig first and
 * then hands them to Read, which calls itself through Use for each part that a file includes. A
 * Place carries down what depends on the nesting: frame, bone, renamed colors and depth. Colors,
 * choices and pieces are shared by the whole run instead, so a statement sees what earlier ones
 * left, even those inside a part.
 */
namespace Engine.Art;

/// <summary>Turns the statements of a model file into a model and, in a second run, into its mesh.</summary>
sealed class ModelReader(Library library, float detail, IEnumerable<(string Key, string Value)> choices)
{
    /// <summary>
    /// Bounds the nesting of parts by depth, without looking for an actual circle. The top file has
    /// depth 0, and a use at depth 13 is refused.
    /// </summary>
    const int Deepest = 12;

    /// <summary>
    /// The surroundings in which the lines of one file are read; this is not the class Place of the
    /// landscape. Frame leads from the part's coordinates to those around the bone, Bone serves
    /// statements that name none, and Paint maps a color name used in the part to the one to look
    /// up in _paints.
    /// </summary>
    record struct Place(Matrix4x4 Frame, string Bone, Dictionary<string, string> Paint, int Depth);
    /// <summary>
    /// Bones are indices into the rig. Name lets later decals and tints find the piece and is
    /// dropped when the mesh is made.
    /// </summary>
    record Piece(Solid Solid, int[] Bones, float Sway, int Layer, string Name);

    readonly Model _model = new();
    /// <summary>
    /// While this is false, Read passes over tints, decals and shapes, so Read(name) needs no
    /// geometry.
    /// </summary>
    bool _shapes;
    readonly List<Piece> _pieces = [];
    readonly Dictionary<string, Paint> _paints = [];
    /// <summary>
    /// A copy of its own, because set, default and map change it while the file is read.
    /// </summary>
    readonly Dictionary<string, string> _choices = choices.ToDictionary(c => c.Key, c => c.Value);
    /// <summary>
    /// The default of each part, remembered even if the caller chose something else, so that
    /// Translate can fall back on it.
    /// </summary>
    readonly Dictionary<string, string> _usual = [];

    /// <summary>Reads everything but the shapes.</summary>
    public Model Read(string name)
    {
        Run(name);
        return _model;
    }

    /// <summary>
    /// Goes through the same statements with the shapes switched on. The model is filled on the way
    /// as well, because shapes need its rig and colors.
    /// </summary>
    public Mesh Build(string name)
    {
        _shapes = true;
        Run(name);
        return MeshMaker.Make(_model, _pieces.Select(p => (p.Solid, p.Bones, p.Sway, p.Layer)).ToList());
    }

    void Run(string name)
    {
        _model.Name = name;
        var lines = library.Lines($"models/{name}.model");
        foreach (var n in lines) _model.Rig.Take(n, library); // bones first: every shape needs to know where its bone ends up
        // Must come before the statements are read, since shapes, decals and tints take their
        // position from Rest of a bone.
        _model.Rig.Settle();
        Read(lines, new Place(Matrix4x4.Identity, "", [], 0));
    }

    /// <summary>
    /// Puts choices into a file name: with armor chosen as 2, "body_{armor}" becomes "body_2". A
    /// placeholder without a choice stays as it is, and LinesOf then looks for a file with the
    /// braces in its name.
    /// </summary>
    string Fill(string s)
    {
        foreach (var (k, v) in _choices) s = s.Replace("{" + k + "}", v);
        return s;
    }

    List<Statement> LinesOf(Statement n, Place place)
    {
        if (place.Depth > Deepest) throw n.Fault("parts use each other in a circle");
        var file = $"models/{Fill(n.Word(0))}.model";
        return library.Has(file) ? library.Lines(file) : throw n.Fault($"there is no part {file}");
    }

    /// <summary>
    /// Runs the lines in order. Whatever is passed over leaves by continue and so doesn't reach
    /// Done at the end of the loop.
    /// </summary>
    void Read(List<Statement> lines, Place place)
    {
        foreach (var n in lines)
        {
            // A detail of exactly 1.5 still counts as far.
            if (n.Has("only") && n.Text("only") != (detail > 1.5f ? "near" : "far")) continue;
            // Judged by the choices at this moment, so a set, default or map further up the file
            // takes part in the decision.
            if (n.Has("if") && !Chosen(n.Text("if")) || n.Has("unless") && Chosen(n.Text("unless"))) continue;
            switch (n.Verb)
            {
                // Run has already offered these to the rig.
                case "rig": case "bone": case "limb": continue;
                case "color": ReadColor(n); break;
                // Overrides the caller's choice, whereas default below yields to it.
                case "set": foreach (var w in n.Words) { var p = w.Split(':'); _choices[p[0]] = p[1]; } break;
                case "default":
                    foreach (var w in n.Words)
                    {
                        var p = w.Split(':');
                        // The inner assignment takes place even if TryAdd changes nothing. With
                        // hair chosen as 5, "default hair:3" leaves the choice at 5 but records 3
                        // as the usual one.
                        _choices.TryAdd(p[0], _usual[p[0]] = p[1]);
                    }
                    break;
                case "map": Translate(n); break;
                case "size": ReadSize(n); break;
                case "wall": ReadWall(n); break;
                case "clips": _model.Promise(() => library.Clips("clips/" + n.Word(0))); break;
                case "variant": ReadVariant(n); break;
                case "attach": ReadAttach(n, place); break;
                case "use": Use(n, place); break;
                default:
                    // In a run without shapes an unknown verb is passed over too; in a build it
                    // goes to AddShape like the name of a shape.
                    if (!_shapes) continue;
                    if (n.Verb == "tint") Tint(n);
                    else if (n.Verb == "decal") AddDecal(n, place);
                    else AddShape(n, place);
                    break;
            }
            n.Done();
        }
    }

    // A condition such as "armor:1,2" means that one of these values was chosen.
    bool Chosen(string condition) =>
        condition.Split(':') is [var part, var values] && values.Split(',').Contains(_choices.GetValueOrDefault(part, ""));

    // "map armor 101:1 102:2" translates the game's names for parts to those of the model. An unknown number means the usual part: players
    // choose these numbers, and nobody may become invisible by that.
    void Translate(Statement n)
    {
        var part = n.Word(0);
        if (!_choices.TryGetValue(part, out var choice)) return;
        var names = n.Words.Skip(1).Select(w => w.Split(':')).Where(pair => pair.Length == 2).ToArray();
        // With the example above, choice 102 becomes 2. Choice 1 matches no game number but is
        // already a name of the model, so it stays. Choice 777 is neither and falls back to the
        // usual part, or stays if there is no default. A choice that isn't a number is left alone.
        if (Array.Find(names, pair => pair[0] == choice) is { } name) _choices[part] = name[1];
        else if (int.TryParse(choice, out _) && !Array.Exists(names, pair => pair[1] == choice))
            _choices[part] = _usual.GetValueOrDefault(part, choice);
    }

    /// <summary>
    /// An omitted argument writes its default, so a second size statement replaces the first one
    /// completely instead of amending it. That also goes for one in a part.
    /// </summary>
    void ReadSize(Statement n)
    {
        _model.Scale = n.Num("scale", 1); _model.Height = n.Num("height"); _model.Shadow = n.Num("shadow", .55f);
        _model.Block = n.Num("block");
        _model.Shade = n.Num("shade", 1);
        _model.Far = n.Num("far", 9999);
        _model.Effect = n.Text("effect");
        _model.Through = n.Int("through") > 0;
        _model.HasFoot = n.Int("foot") > 0;
    }

    /// <summary>
    /// Joins neighbouring corners: a b c gives the walls a-b and b-c. The line isn't closed, so a
    /// ring must repeat its first corner. Corners go in as written, without the frame of a use.
    /// </summary>
    void ReadWall(Statement n)
    {
        Vector2[] corners = [.. n.Words.Select(n.Vector).Select(at => new Vector2(at.X, at.Y))];
        if (!_shapes) _model.Walls.AddRange(corners.Zip(corners.Skip(1)));
    }

    /// <summary>
    /// For slots 1 to 7 the color itself goes to the palette and the paint keeps a mere factor:
    /// "slot=3" sets Palette[3] and leaves white, while "slot=3 shade=.7" leaves the palette alone
    /// and stores a grey of .7. Other slots keep the color in the paint.
    /// </summary>
    void ReadColor(Statement n)
    {
        var rgb = Maths.Hex(n.Word(1));
        byte slot = (byte)n.Int("slot"), gloss = (byte)(n.Num("gloss") * 255), glow = (byte)(n.Num("glow") * 255);
        var shaded = n.Has("shade");
        if (n.Has("soft") && _paints.ContainsKey(n.Word(0))) return; // a default that the including file has already replaced
        if (slot is > 0 and < 8 && !shaded) { _model.Palette[slot] = rgb; rgb = Vector3.One; }
        else if (slot is > 0 and < 8) rgb = new Vector3(n.Num("shade"));
        _paints[n.Word(0)] = new Paint(rgb, slot, gloss, glow);
    }

    /// <summary>
    /// Starts from a copy of the palette as it is now, so the colors must be stated before the
    /// variant, and the model's own palette stays unchanged.
    /// </summary>
    void ReadVariant(Statement n)
    {
        var palette = (Vector3[])_model.Palette.Clone();
        foreach (var w in n.Words.Skip(1))
        {
            var p = w.Split(':');
            if (!_paints.TryGetValue(p[0], out var paint) || paint.Slot == 0)
                throw n.Fault($"\"{p[0]}\" has no slot, so variants cannot change it");
            palette[paint.Slot] = Maths.Hex(p[1]);
        }
        _model.Variants[n.Word(0)] = (n.Num("scale", 1), palette);
    }

    /// <summary>
    /// Resolves the names at once, so a later color statement doesn't affect a ramp already made.
    /// "skin*.8" darkens a color, and a replacement from the place may carry such a factor too.
    /// </summary>
    Shapes.Ramp PaintOf(string names, Statement n, Place place)
    {
        var list = names.Split(',').Select(s =>
        {
            var part = place.Paint.GetValueOrDefault(s, s).Split('*');
            if (!_paints.TryGetValue(part[0], out var p)) throw n.Fault($"there is no color \"{part[0]}\"");
            return part.Length > 1 ? p.Shade(n.Number(part[1])) : p;
        }).ToArray();
        if (list.Length == 1) return _ => list[0];
        return t =>
        {
            float at = t * (list.Length - 1);
            // The limit keeps i + 1 inside the list at t = 1. With three colors, t = .75 gives at
            // = 1.5, halfway between the second and third; t = 1 gives i = 1 and a full share of
            // the third.
            int i = Math.Min((int)at, list.Length - 2);
            return Paint.Mix(list[i], list[i + 1], at - i);
        };
    }

    /// <summary>
    /// Vectors are multiplied from the left, so the scale acts first, along the shape's own axes,
    /// then the turn, then the shift, which is neither scaled nor turned.
    /// </summary>
    static Matrix4x4 FrameOf(Statement n)
    {
        var scale = n.Vec("scale", Vector3.One);
        return Matrix4x4.CreateScale(scale)
            * Matrix4x4.CreateFromQuaternion(Maths.Turn(n.Vec("rot")))
            * Matrix4x4.CreateTranslation(n.Vec("at"));
    }

    /// <summary>
    /// Reads another file as a part of this one, with its frame inside the current one.
    /// </summary>
    void Use(Statement n, Place place)
    {
        var paint = new Dictionary<string, string>(place.Paint);
        foreach (var p in n.Text("paint").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var kv = p.Split(':');
            // Looks the new name up in the outer place, not in the dictionary being filled, so
            // that names pass through several levels: if the outer place maps skin to green,
            // "cloth:skin" in here maps cloth to green.
            paint[kv[0]] = place.Paint.GetValueOrDefault(kv[1], kv[1]);
        }
        string bone = n.Text("bone", place.Bone);
        var lines = LinesOf(n, place);
        Read(lines, new Place(FrameOf(n) * place.Frame, bone, paint, place.Depth + 1));
        // Reads the part again for the other side. The flip of x comes last, after all outer
        // frames, so it mirrors the part's position as well as its form.
        if (n.Has("mirror"))
            Read(lines, new Place(FrameOf(n) * place.Frame * Matrix4x4.CreateScale(-1, 1, 1), Rig.Other(bone), paint, place.Depth + 1));
    }

    void ReadAttach(Statement n, Place place)
    {
        int bone = BonesOf(n, 1, place)[0];
        string side = place.Bone.StartsWith("L_") ? "L_" : ""; // a weapon in the left hand has points of its own
        _model.Attach[side + n.Word(0)] = new(bone, Vector3.Transform(n.Vec("at"), place.Frame));
    }

    /// <summary>
    /// Falls back on the bone of the place if the statement names none, and on bone 0 if there is
    /// none either, as in a top file.
    /// </summary>
    int[] BonesOf(Statement n, int word, Place place)
    {
        string names = n.Word(word, place.Bone);
        if (names == "") return [0];
        return names.Split(',').Select(b => _model.Rig.Require(b, n)).ToArray();
    }

    /// <summary>
    /// Keeps the order, so the first bone of the twin is the partner of the first bone here.
    /// </summary>
    int[] Others(int[] bones) => bones.Select(b => _model.Rig.Find(Rig.Other(_model.Rig.Bones[b].Name))).ToArray();

    void AddShape(Statement n, Place place)
    {
        var bones = BonesOf(n, 0, place);
        var solid = Shapes.Make(n, names => PaintOf(names, n, place), detail);
        var frame = FrameOf(n);
        string name = n.Text("name");
        float sway = n.Num("sway");
        var shade = n.List("shade") is { Length: 2 } s ? s : [.86f, 1.05f];
        var repeat = n.Has("repeat") ? n.List("repeat") : [1]; // count, the turn around y and the step between copies
        // Missing values become 0: "repeat=3,120" makes three copies at 0, 120 and 240 degrees
        // without any step.
        Array.Resize(ref repeat, 5);
        for (int i = 0; i < repeat[0]; i++)
        {
            var step =
                Matrix4x4.CreateRotationY(repeat[1] * i * Maths.Rad)
                * Matrix4x4.CreateTranslation(repeat[2] * i, repeat[3] * i, repeat[4] * i);
            // The shape's own frame comes first, then the repetition around the origin of the
            // part, then the place. For i = 0 the step changes nothing, so the first copy stands
            // where a single shape would.
            var all = frame * step * place.Frame;
            // Move and the shading change a solid in place, so each repetition needs a fresh copy.
            var copy = solid.Copy();
            // Shapes are written relative to their first bone; Rest takes them to the model's
            // coordinates.
            copy.Move(p => Vector3.Transform(p, all) + _model.Rig.Bones[bones[0]].Rest);
            copy.ShadeByHeight(shade[0], shade[1]);
            copy.Finish();
            _pieces.Add(new Piece(copy, bones, sway, 0, name));
            if (n.Has("mirror")) _pieces.Add(new Piece(copy.Twin(), Others(bones), sway, 0, name));
        }
    }

    /// <summary>decal: an outline painted onto an earlier shape: eyes, mouths, emblems.</summary>
    void AddDecal(Statement n, Place place)
    {
        var bones = BonesOf(n, 0, place);
        // Finds pieces made before this statement, including all repeated and mirrored ones of
        // that name.
        var under = _pieces.Where(p => p.Name == n.Text("on", "skull")).ToList();
        if (under.Count == 0) throw n.Fault($"no earlier shape is named \"{n.Text("on", "skull")}\"");
        var decal = new Decal(
            under.Select(p => p.Solid).ToList(),
            _model.Rig.Bones[bones[0]].Rest + Vector3.Transform(n.Vec("at"), place.Frame),
            Vector3.Normalize(n.Vec("from", Vector3.UnitZ)), n.Int("layer", 1));
        var outline = Shapes.OutlineOf(n, detail);
        var turn = Matrix3x2.CreateRotation(n.Num("turn") * Maths.Rad);
        var solid = decal.Paint(outline.Select(p => Vector2.Transform(p, turn)).ToList(), PaintOf(n.Text("color"), n, place));
        // The mirrored half goes through Keep separately, with swapped bones, and so may end up on
        // other bones than the first half.
        Keep(solid, bones);
        if (n.Has("mirror")) Keep(solid.Twin(), Others(bones));

        void Keep(Solid s, int[] own)
        {
            if (under[0].Bones.Contains(own[0])) own = under[0].Bones; // bends together with what it is painted on
            _pieces.Add(new Piece(s, own, 0, n.Int("layer", 1), n.Text("name")));
        }
    }

    /// <summary>tint: a soft spot of colour on everything painted so far near a point: cheeks, muzzles, bellies.</summary>
    void Tint(Statement n)
    {
        var at = _model.Rig.Bones[_model.Rig.Require(n.Word(0), n)].Rest + n.Vec("at");
        var color = Maths.Hex(n.Text("color"));
        // Radii along the three axes: the division below turns this ellipsoid into a ball of
        // radius 1.
        var size = n.Vec("r", new Vector3(.1f));
        float amount = n.Num("amount", .5f);
        string on = n.Text("on");
        foreach (var p in _pieces)
        {
            if (on != "" && p.Name != on) continue;
            for (int i = 0; i < p.Solid.Corners.Count; i++)
            {
                var (point, paint) = p.Solid.Corners[i];
                var q = p.Solid.Points[point];
                float d = ((q - at) / size).Length();
                // Taking the nearer of the two spots, instead of tinting twice, avoids a darker
                // patch where they overlap at the middle.
                if (n.Has("mirror")) d = MathF.Min(d, ((Rig.Flip(q) - at) / size).Length());
                // The color is multiplied in, so white changes nothing, and the paint keeps its
                // slot, gloss and glow.
                if (d < 1)
                    p.Solid.Corners[i] = (
                        point,
                        paint with
                        {
                            Rgb = paint.Rgb * Vector3.Lerp(Vector3.One, color, amount * Maths.Smooth(1 - d)),
                        }
                    );
            }
        }
    }
}
