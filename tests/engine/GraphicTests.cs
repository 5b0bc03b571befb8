/*
 * Checks what graphics, mesh modifiers, textures, reference tables and template fields give to the
 * rest of the engine. Meshes are read by reflection, through the non-public Mesh property of Rect,
 * and reading it is what brings a changed mesh up to date. The components at the end are the test
 * subjects: templates attach them by class name, Stripe fills a mesh, Dusk recolours one, and
 * Authored receives field values.
 */
using System.Reflection;

namespace Engine.Tests;

public class GraphicTests
{
    // The mesh that the drawing side reads.
    static UiMesh? MeshOf(Node node) =>
        (UiMesh?)typeof(Rect).GetProperty("Mesh", BindingFlags.Instance | BindingFlags.NonPublic)!.GetValue(node.Rect);

    [Fact]
    public void A_custom_graphic_takes_presses_and_is_filled_again_after_a_change()
    {
        using var w = new World();
        var page = w.Create("box Page\n  box Veil at=fill class=Stripe");
        w.App.Do(() =>
        {
            var veil = page.Get("Veil");
            var mesh = MeshOf(veil)!;
            // Two quads give 2 * 4 = 8 vertices and 2 * 6 = 12 triangle indices. Bounds lie around
            // the centre of a 1280 x 720 page, hence the corner at -640, -360.
            Assert.Equal((8, 12, new Vector2(-640, -360)), (mesh.Vertices.Count, mesh.Triangles.Count, mesh.Vertices[0].Position));
            Assert.Equal(1, veil.Get<Stripe>().Fills);
            // Reading again without a change must not fill again, so the count stays at 1.
            MeshOf(veil);
            Assert.Equal(1, veil.Get<Stripe>().Fills);
            veil.Get<Stripe>().Color = new(1, 0, 0);
            // Vertex 7 is the last corner of the second band, so the new colour has reached the
            // whole mesh.
            Assert.Equal(new Color(1, 0, 0), MeshOf(veil)!.Vertices[7].Color);
            Assert.Same(veil, Ui.Hit(new(5, 5)));
            veil.Get<Stripe>().TakesInput = false;
            Assert.True(Ui.Hit(new(5, 5)) == null);
        });
    }

    [Fact]
    public void A_modifier_colours_the_text_on_its_node()
    {
        using var w = new World();
        var label = w.Create("box Page\n  label L at=top-left class=Dusk text=42").Get("L");
        w.App.Do(() =>
        {
            // Positions run downwards from 0 at the top of the label, so corners above -10 are the
            // upper ones, with red 1, and the others the lower ones, with red 0.
            var colors = MeshOf(label)!.Vertices.Select(v => (v.Position.Y > -10, v.Color.R)).Distinct().Order();
            Assert.Equal([(false, 0f), (true, 1f)], colors);
            // Without an active modifier the label offers no mesh at all.
            label.Get<Dusk>().Enabled = false;
            Assert.Null(MeshOf(label));
        });
    }

    [Fact]
    public void A_picture_can_be_copied_texel_by_texel_scratched_and_shown()
    {
        using var w = new World();
        var image = w.Create("picture Card at=top-left size=64 sprite=GUI/Card").Get<Image>();
        w.App.Do(() =>
        {
            var card = Assets.Get<Sprite>("GUI/Card").Texture;
            var copy = new Texture(card.Width, card.Height, "Copy");
            card.Texels.CopyTo(copy.Texels);
            image.Sprite = new Sprite(copy);
            copy[3, 2] = copy[3, 2] with { A = 0 };
            copy.Upload();
            // Texels are stored row by row: x 3, y 2 at a width of 64 is index 2 * 64 + 3 = 131.
            // The card keeps its opaque texel because only the copy was scratched, and one Upload
            // makes Version 1.
            Assert.Equal((new Texel(255, 255, 255, 0), new Texel(255, 255, 255), 1), (copy.Texels[2 * 64 + 3], card[3, 2], copy.Version));
            Assert.Equal("Copy", image.Sprite.Name);
        });
    }

    [Fact]
    public void A_reference_table_finds_groups_and_hidden_nodes()
    {
        using var w = new World();
        var view = w.Create("box View refs\n  box Inner hidden\n    box Group\n      label Text\n  label Text").Get<References>();
        Assert.Equal("Group", view["Group"]!.Name);
        // Two nodes are called Text; the one inside Group comes first in the tree and wins over
        // the direct child of View.
        Assert.Equal("Group", view["Text"]!.Parent!.Name);
        Assert.Null(view["None"]);
    }

    [Fact]
    public void Templates_set_points_colours_and_nodes_and_report_unknown_fields()
    {
        using var w = new World();
        var it = w.Create(
                "box Page class=Authored\n  fields m_from=-300,0 m_color=#FF000080 m_target=Inner m_button=Inner/B m_wrong=1\n  box Inner\n    button B"
            )
            .Get<Authored>();
        // The last two colour digits are alpha: 80 in hexadecimal is 128 of 255. A node path such
        // as Inner/B becomes the component of the field's type on that node.
        Assert.Equal(
            (new Vector2(-300, 0), new Color(1, 0, 0, 128 / 255f), "Inner/B"),
            (it.From, it.Color, $"{it.Target}/{it.Button.Node.Name}")
        );
        Assert.Contains("m_wrong", Assert.Single(w.Log).Text);
    }
}

public sealed class Stripe : Graphic
{
    public int Fills;

    protected override void Fill(UiMesh mesh)
    {
        Fills++;
        var (min, max) = Bounds;
        // The bands meet at x = 0, so this one covers the left half and the next the right half,
        // provided that Bounds reach across zero.
        Band(min, new(0, max.Y));
        Band(new(0, min.Y), max);

        void Band(Vector2 a, Vector2 b) => mesh.AddQuad(new(a, Color), new(new(a.X, b.Y), Color), new(b, Color), new(new(b.X, a.Y), Color));
    }
}

public sealed class Dusk : MeshModifier
{
    protected override void Modify(UiMesh mesh)
    {
        // The corners are read before Clear empties the mesh and are used again after it.
        var corners = mesh.GetTriangles();
        var (low, high) = (corners.Min(c => c.Position.Y), corners.Max(c => c.Position.Y));
        mesh.Clear();
        // Red rises in a straight line from 0 at the lowest corner to 1 at the highest. This needs
        // at least one corner and a mesh with some height, as the height is the divisor.
        mesh.AddTriangles(corners.ConvertAll(c => c with { Color = new((c.Position.Y - low) / (high - low), 0, 0) }));
    }
}

public sealed class Authored : Component
{
    Vector2 m_from = default;
    Color m_color = default;
    Rect m_target = null!;
    Button m_button = null!;

    public Vector2 From => m_from;
    public Color Color => m_color;
    /// <summary>
    /// Compares the two references, so the name appears only if m_target and the parent of m_button
    /// are the very same rectangle.
    /// </summary>
    public string Target => m_target == m_button.Node.Parent!.Rect ? "Inner" : "";
    public Button Button => m_button;
}
