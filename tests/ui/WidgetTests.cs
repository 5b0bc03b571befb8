/*
 * Checks small components by building each from a line or two of template text or directly on a
 * node, and then acting on it as a player or the page would. Make writes the text into a source
 * that the constructor adds to the running app, loads it as a template and creates it under
 * Canvas1. Frames only pass through Steps, so positions and angles can be compared exactly.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Small components used by templates.</summary>
public sealed class WidgetTests : UiTest
{
    static Node Home => Scenes.GetNode("Canvas1");

    Node Make(string template) =>
        App.Do(() =>
        {
            _files["GUI/It.ui"] = template;
            App.Input.LookUp();
            // The asset name is the same for each template, so a copy loaded earlier has to go
            // before Get can read the new text.
            Assets.Release("GUI/It");
            return Assets.Get<Template>("GUI/It").Create(Home);
        });

    readonly TextSource _files = new();

    /// <summary>
    /// The cast relies on UiTest passing its sources as a List.
    /// </summary>
    public WidgetTests() => ((List<IAssetSource>)App.Options.Sources).Add(_files);

    [Fact]
    public void A_scratch_card_can_be_rubbed_away()
    {
        var card = Make("box It size=500x300 class=CsScratchImage anchor=.5,.5 pivot=.5,0 pos=0,0\n").Get<CsScratchImage>();
        card.Node.Add<Image>();
        App.Do(card.Reset);
        var (finished, threshold) = (0, Ui.DragThreshold);
        card.EventScratchFinish += () => finished++;
        Assert.Equal(0, card.GetPercent());
        // With the pivot at .5,0 this is the middle of the lower edge, so y + 150 is the centre of
        // the card and x ± 250 are its sides.
        var (x, y) = (card.Node.Position.X, card.Node.Position.Y);
        App.Input.Press(x, y + 150);
        Steps(1);
        Picture("scratch");
        // That is 3.14 * 80 * 80 = 20,106 of 150,000, or 13.4 %.
        Assert.InRange(card.GetPercent(), 13, 14); // a disc with a radius of 80 on 500 x 300
        // A fast finger is only sampled at the edges.
        for (var row = 20; row < 320; row += 60)
            for (var column = -250; column <= 250; column += 500) App.Input.Move(x + column, y + row);
        // The rows from 20 to 260 are 60 apart and a stroke is 160 wide, so the strokes overlap,
        // provided that the card joins distant samples to lines.
        App.Input.Release(x, y);
        Steps(1);
        Assert.True(finished > 0);
        // Rubbing must leave the global threshold for dragging as it was.
        Assert.Equal(threshold, Ui.DragThreshold);
        App.Do(() => { card.Node.Active = false; card.Node.Active = true; });
        Assert.Equal(0, card.GetPercent());
    }

    [Fact]
    public void An_element_always_slides_in_from_its_start_position()
    {
        var slide = Make(
                "box It size=50 class=CsUiAnimation anchor=0,0 pivot=0,0 pos=0,0\n  fields m_enUIAnimationType=MoveOn m_v2MoveStartPos=0,100 m_v2MoveEndPos=200,100 m_flMoveSpeed=5\n"
            )
            .Get<CsUiAnimation>();
        Assert.Equal(new Vector2(0, 100), slide.Node.Rect.Position);
        App.Do(slide.StartAinmation);
        // Halfway from 0 to 200, as one tick of .1 seconds at a speed of 5 gives.
        Assert.Equal(100, slide.Node.Rect.Position.X);
        Steps(12);
        Assert.Equal(new Vector2(200, 100), slide.Node.Rect.Position);
        App.Do(slide.StartAinmation);
        // If it started from where it had stopped, this would be 200.
        Assert.Equal(100, slide.Node.Rect.Position.X);
    }

    [Theory]
    [InlineData(CsGradient.Type.Vertical, 0, 0, 1)]
    [InlineData(CsGradient.Type.Vertical, .5f, 0, .5f)]
    [InlineData(CsGradient.Type.Horizontal, 0, 1, 0)]
    public void A_gradient_runs_from_end_to_end(CsGradient.Type type, float offset, float first, float last)
    {
        var gradient = App.Do(() => new Node("Bar", Home).Add<CsGradient>());
        (gradient.GradientType, gradient.Offset) = (type, offset);
        var corners = new List<Vertex> { new(new(0, 0), default), new(new(10, 10), default) };
        gradient.ModifyVertices(corners);
        Assert.Equal((first, last), (corners[0].Color.R, corners[1].Color.R));
    }

    // The hero is on a stage in the right half of the page, and the camera image fills that stage.
    [Fact]
    public void A_hero_shown_on_a_page_can_be_turned_by_dragging()
    {
        var page = Make(
            "stage It anchor=.5,0..1,1\n  node Camera camera=40 pos=0,1,0\n  node Hero class=CsUICharcterRotate capsule=.5x2 pos=0,0,6\n"
        );
        var hero = page.Get<CsUICharcterRotate>("Hero");
        hero.UICamera = page.Get<Camera>("Camera");
        Steps(1);
        // Here the hero would be if the camera image filled the whole page; in fact he is in the
        // middle of its right half, at 960.
        Assert.Equal(0, Drag(640, 360));
        Assert.NotEqual(0, Drag(960, 360));

        float Drag(float x, float y)
        {
            var before = hero.Node.Angles.Y;
            App.Input.Press(x, y);
            Steps(1);
            App.Input.Move(x + 40, y);
            Steps(1);
            App.Input.Release(x + 40, y);
            Steps(1);
            return hero.Node.Angles.Y - before;
        }
    }
}
