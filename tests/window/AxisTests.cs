/*
 * Checks how keys and the mouse become axes and hits, above all when a text field keeps keys to
 * itself. Input events are queued on App.Input, and they count from the next step on. The helper
 * Axis makes that step itself, so the order of calls in an assertion is also the order of frames.
 */
namespace Tests.OnScreen;

public class AxisTests() : ClientTest(new() { Sources = [new TextSource { ["Field.ui"] = "input Field at=top-left w=200 h=40" }] })
{
    float Axis(string name)
    {
        // Each call is one more frame. Use Input.Axis directly to read a second value of the same
        // frame.
        App.Step();
        return MathF.Round(Input.Axis(name), 3);
    }

    [Fact]
    public void KeysSteerUnlessThePlayerIsTyping()
    {
        App.Input.KeyDown(Key.W);
        App.Input.KeyUp(Key.W); // both within one long frame
        // The first call sees the short press, the second a frame later sees the key released.
        Assert.Equal((1, 0), (Axis("Vertical"), Axis("Vertical")));
        App.Input.KeyDown(Key.A);
        App.Input.KeyDown(Key.Up);
        Assert.Equal((-1, 1), (Axis("Horizontal"), Axis("Vertical")));
        App.Input.Tap(Assets.Get<Template>("Field").Create());
        Assert.Equal(0, Axis("Horizontal"));
        Assert.Throws<ArgumentException>(() => Axis("Sideways"));
    }

    [Fact]
    public void TheLastLetterOfAMessageNeitherSteersNorPressesAnything()
    {
        var field = Assets.Get<Template>("Field").Create();
        field.Get<TextField>().Submitted.Set(_ => field.Active = false);
        App.Input.Tap(field);
        App.Step();
        App.Input.KeyDown(Key.D);
        App.Input.KeyDown(Key.Enter);
        // D went into the field before Enter closed it. Although nobody is writing any more, the
        // key stays without effect until it is released and pressed again.
        Assert.Equal((0, false, false), (Axis("Horizontal"), Input.WasHit(Key.D), App.Input.IsWriting));
        Assert.Equal(0, Axis("Horizontal"));
        App.Input.KeyUp(Key.D);
        App.Input.KeyDown(Key.D);
        Assert.Equal(1, Axis("Horizontal"));
    }

    [Fact]
    public void APlayerWhoseFieldHasGoneSteersWithTheKeyThatHeHolds()
    {
        var field = Assets.Get<Template>("Field").Create();
        App.Input.Tap(field);
        App.Input.KeyDown(Key.A);
        App.Input.KeyUp(Key.A);
        App.Step();
        field.Active = false;
        App.Input.KeyDown(Key.D);
        Assert.Equal(0, Axis("Horizontal")); // he may still be typing
        // 1.2 seconds pass without typing. D was pressed after the field had gone, so it then
        // counts without a new press.
        for (var i = 0; i < 12; i++)
            App.Step(.1f);
        Assert.Equal(1, Axis("Horizontal"));
    }

    [Fact]
    public void TheMouseHasAxesAndButtons()
    {
        App.Input.Move(100, 100);
        App.Step();
        App.Input.Move(140, 90);
        App.Input.Wheel(-2);
        App.Input.SetButton(PointerButton.Right, true);
        // 40 to the right gives 2 and 10 down gives -.5, thus .05 for each pixel, and .1 for each
        // notch of the wheel. Only the first value steps.
        Assert.Equal((2, -.5f, -.2f), (Axis("Mouse X"), Input.Axis("Mouse Y"), Input.Axis("Mouse ScrollWheel")));
        Assert.Equal((true, true), (Input.IsHeld(PointerButton.Right), Input.WasHit(PointerButton.Right)));
        Assert.Equal(0, Axis("Mouse X"));
        Assert.Equal((true, false), (Input.IsHeld(PointerButton.Right), Input.WasHit(PointerButton.Right)));
        App.Input.Press(140, 90);
        App.Step();
        Assert.Equal((1, 0, true), (Input.Touches.Count, Input.Touches[0].Id, Input.WasHit(PointerButton.Left)));
    }
}
