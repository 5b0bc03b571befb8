/*
 * Extends the table of template words with those for objects in the world. Each entry pairs a
 * reader, which turns the text after the word into a value, with a setter, which puts that value
 * on a component of the node. The setters reach the component through Have, so several words can
 * shape the same one, as "model" and "variant" do with a Figure.
 */
using Engine.Art;

namespace Engine;

/// <summary>Words of template lines for objects in the world.</summary>
static partial class Words
{
    /// <summary>
    /// Fills the dictionary it is given and returns that same one. Names must be new to it, since
    /// Add throws on a duplicate.
    /// </summary>
    static Dictionary<string, Entry> WithWorld(Dictionary<string, Entry> words)
    {
        void Of<T>(string name, string help, Func<string, T> read, Action<Node, T> set) => words.Add(name, Any(help, read, set));

        Of("model", "a model by its location: models/gaia", Same, (n, v) => Have<Figure>(n).Location = v);
        Of("choices", "what fills the model's placeholders: armor:2,hair:tail", Same, (n, v) => Have<Figure>(n).Choices = v);
        Of("variant", "colours and size that the model offers", Same, (n, v) => Have<Figure>(n).Variant = v);
        Of("detail", "of a model: 1 for the world, 2 for previews", Number, (n, x) => Have<Figure>(n).Detail = x);
        Of("aloft", "its feet don't follow the ground", Yes, (n, yes) => Have<Figure>(n).OnGround = !yes);
        Of("outfit", "a part of an outfit, worn by the figure above: armor:101", Same, (n, v) => Have<Outfit>(n).Part = v);
        Of("animator", "location of the animator", Same, (n, v) => Have<Animator>(n).Location = v);
        Of("place", "a landscape by its location, and the ground of its scene: places/village", Same, (n, v) =>
        {
            // Differs from "scenery" only in the Walkable, which is wanted for its presence, so
            // the result of that call is dropped.
            Have<Landscape>(n).Location = v;
            Have<Walkable>(n);
        });
        Of("scenery", "a landscape that is only looked at: nobody can walk there", Same, (n, v) => Have<Landscape>(n).Location = v);
        Of("hour", "hour of the day, which sets the air and the colour grading", Number, (n, x) => Have<Air>(n).Hour = x);
        Of("sun", "the light of the scene: that of its landscape, or one with its own colour and strength: ffe8c0,1.4", v => v, SetSun);
        // The text "30,50" becomes a pitch of 50 and a yaw of 210. A sun that isn't its own loses
        // this rotation when Sun.Main next takes a changed landscape light.
        Of(
            "aim",
            "where a sun stands: yaw and height in degrees",
            v => v.Split(',').Select(Number).ToArray(),
            (n, p) => n.LocalRotation = Pose.Rotation(new(p[1], p[0] + 180, 0))
        );
        Of("camera", "degrees from the lower to the upper edge", Number, (n, x) => Have<Camera>(n).FieldOfView = x);
        Of("lens", "of a camera: metres around the focus that are sharp", Number, (n, x) => Have<Camera>(n).Lens = x);
        Of("picture", "of a camera: name of the picture that a page shows", Same, (n, v) => Have<Camera>(n).Picture = v);
        Of("effect", "a name of effects.txt", Same, (n, v) => Have<Effect>(n).Name = v);
        // The size can't be left out: without a colon there is no second piece to index, and
        // reading throws.
        Of("decal", "a shape on the ground: ring, disc or sector, with its size: ring:1.5",
            v => (Word<Shape>(v.Split(':')[0]), Number(v.Split(':')[1])),
            (n, v) => (Have<Projector>(n).Shape, Have<Projector>(n).Size) = v
        );
        Of("glow", "colour of a decal: ffcc44 or ffcc44,.6", Glow, (n, c) => Have<Projector>(n).Color = c);
        return words;
    }

    /// <summary>
    /// Unless the text has exactly two pieces, the sun is merely present and goes on following the
    /// landscape. With two, each colour channel is raised to 2.2 because Sun.Color is linear, so .5
    /// becomes about .22, and IsOwn keeps Sun.Main from overwriting the result.
    /// </summary>
    static void SetSun(Node node, string v)
    {
        var sun = Have<Sun>(node);
        if (v.Split(',') is not [var color, var strength]) return;
        var c = Maths.Hex(color);
        (sun.Color, sun.Intensity, sun.IsOwn) = (
            new(MathF.Pow(c.X, 2.2f), MathF.Pow(c.Y, 2.2f), MathF.Pow(c.Z, 2.2f)),
            Number(strength),
            true
        );
    }

    /// <summary>
    /// The fourth component is the number after the comma, or .9 without one: "ffcc44,.6" gives .6.
    /// Unlike the sun's colour, this one isn't made linear here.
    /// </summary>
    static Vector4 Glow(string v) => new(Maths.Hex(v.Split(',')[0]), v.Contains(',') ? Number(v.Split(',')[1]) : .9f);
}
