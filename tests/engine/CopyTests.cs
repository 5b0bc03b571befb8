/*
 * Checks that copying a node gives a whole tree of its own, with the values that code has changed
 * since the template was read. Each test builds nodes in a World, acts on them inside App.Do and
 * compares the copy with its model. RowOf is the probe: a template fills its fields, and its
 * Created hook writes to World.Heard, so that Take shows when a copy comes to life.
 */
namespace Engine.Tests;

public class CopyTests
{
    const string List = """
        box Page
          column List group=one
            toggle Row hidden h=20 class=RowOf
              fields m_text=Text m_size=3
              row
                label Text at=top-left
                picture Icon sprite=GUI/Items/7 fill=right
        """;

    [Fact]
    public void A_copy_of_a_hidden_row_has_its_current_state_and_is_independent()
    {
        using var w = new World();
        var list = w.Create(List).Get("List");
        w.App.Do(() =>
        {
            var row = list.Get("Row");
            row.Get<Label>("Text").Text = "Now";
            row.Get<Label>("Text").Font = "Title";
            row.Get("Text").Rect.Position += new Vector2(5, 0);
            // The list lies outside the row, so the copy must keep this reference, while m_text,
            // which points inside, must change to the copy's own label.
            row.Get<RowOf>().m_public = list;
            // Listeners added by code are not copied: the copy is turned on below and nothing is
            // heard.
            row.Get<Toggle>().Changed.Add(_ => w.Heard.Add("the row's own listener"));

            var copy = row.Copy(list, "7");
            // The copy of a hidden row is hidden too, so Created has not run yet; it runs once
            // Active is set.
            Assert.Equal((false, "", "7"), (copy.Active, w.Take(), list.Children[^1].Name));
            copy.Active = true;
            Assert.Equal("created:Now", w.Take());
            Assert.Equal(
                ("Now", "Title", 5f, "GUI/Items/7"),
                (
                    copy.Get<Label>("Text").Text,
                    copy.Get<Label>("Text").Font,
                    copy.Get("Text").Rect.Position.X,
                    copy.Get<Image>("Icon").Sprite!.Location
                )
            );

            // References to nodes inside point to those of the copy; all others stay the same.
            var fields = copy.Get<RowOf>();
            Assert.Equal((copy.Get("Text"), list, 3, 0), (fields.Text, fields.m_public, fields.Size, fields.Private));
            copy.Get<Label>("Text").Text = "Later";
            Assert.Equal("Now", row.Get<Label>("Text").Text);

            copy.Get<Toggle>().On = true;
            Assert.Same(list.Get<ToggleGroup>(), copy.Get<Toggle>().Group);
            Assert.Equal("", w.Take());
            Assert.Equal("7(Clone)", copy.Copy(null).Name);
            Assert.Equal(20, copy.Rect.Height);
        });
    }

    [Fact]
    public void Copies_of_copies_and_of_nodes_made_by_code_are_complete()
    {
        using var w = new World();
        w.App.Do(() =>
        {
            var made = new Node("Made", w.Create("box Page"));
            made.Rect.Anchor(0, 1);
            made.Rect.Size = new(30, 40);
            made.Add<Slider>().Max = 9;
            made.Get<Slider>().Value = 4;
            made.Get<Slider>().Fill = new Node("Fill", made).Rect;
            // Copying twice shows that a copy is itself a full model. Fill must end up as the
            // child of the last copy, not of an earlier one.
            var copy = made.Copy(made.Parent).Copy(made.Parent, "Twice");
            Assert.Equal(
                (new Vector2(30, 40), new Vector2(0, 1), 4f, copy.Get("Fill").Rect),
                (copy.Rect.Size, copy.Rect.AnchorMin, copy.Get<Slider>().Value, copy.Get<Slider>().Fill)
            );
        });
    }
}

public sealed class RowOf : Component
{
    Node m_text = null!;
    float m_size = 1;
    int m_private;
    public Node? m_public;

    public Node Text => m_text;
    public float Size => m_size;
    public int Private => m_private;

    protected override void Created()
    {
        // Zero stays zero here, so Private is 0 in the test only if the field held nothing else
        // before.
        m_private = 5 * m_private;
        App.Single<WorldBox>().World.Heard.Add($"created:{m_text.Get<Label>().Text}");
    }
}
