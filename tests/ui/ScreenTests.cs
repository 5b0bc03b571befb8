/*
 * Sets the size of the screen or feeds fingers, mouse and keys into the app, then checks the
 * insets, the panels and the joystick state in CsGameData. Input takes effect with the next step,
 * so each group of inputs is followed by Steps before anything is read. Several tests are one long
 * gesture, in which every part depends on the finger or key still held from the part before.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Safe areas of screens, and the joystick.</summary>
public sealed class ScreenTests : UiTest
{
    // Without a device table, as on an unknown device.
    [Theory]
    [InlineData(2400, 1080, "fallback", 70, 27, 70, 0)]
    [InlineData(1080, 2400, "fallback", 0, 60, 0, 70)]
    [InlineData(2160, 1080, "fallback", 0, 27, 0, 0)]
    [InlineData(1920, 1080, "none", 0, 0, 0, 0)]
    public void Long_screens_get_insets(int width, int height, string source, int left, int bottom, int right, int top)
    {
        App.Screen.Pixels = new(width, height);
        // The order is left, bottom, right, top. At the bottom it is a fortieth of the height:
        // 1080 / 40 = 27 and 2400 / 40 = 60.
        Assert.Equal(new(left, bottom, right, top), CsSafeAreaInsets.Fallback());
        Assert.Equal(source == "none", CsSafeAreaInsets.Fallback().IsZero);
    }

    [Fact]
    public void Panels_stay_inside_the_safe_area()
    {
        var changes = 0;
        App.Do(() =>
        {
            CsSafeAreaManager.EventChanged += () => changes++;
            CsSafeAreaManager.Bootstrap();
            CsSafeAreaSetup.Apply(Scenes.GetNode("Canvas"));
        });
        Steps(4);
        Assert.Equal((1, "profile"), (changes, CsSafeAreaManager.Source));
        var stick = Scenes.GetNode("Canvas/PanelJoystick").Rect;
        App.Do(() => CsSafeAreaResolver.SetOverride(new(64, 36, 64, 0)));
        Steps(2);
        Assert.Equal((2, "override", new Vector2(64, 36)), (changes, CsSafeAreaManager.Source, stick.Position));
        var skills = Scenes.GetNode("Canvas/PanelSkill").Rect;
        // The left anchor stays 0 in spite of the left inset of 64: this panel gives way only at
        // the bottom and on the right.
        Assert.Equal((new Vector2(0, .05f), new Vector2(.95f, 1)), (skills.AnchorMin, skills.AnchorMax));
    }

    [Fact]
    public void The_joystick_follows_the_finger_until_the_game_takes_control()
    {
        var stick = Scenes.GetNode("Canvas/PanelJoystick/Joystick");
        var data = CsGameData.Instance;
        var rest = stick.Position;
        App.Input.Press(200, 150);
        Steps(1);
        Assert.Equal((true, false, new Vector3(200, 150, 0)), (data.JoystickDown, data.JoystickDragging, stick.Position));
        App.Input.Move(200, 170);
        Steps(1);
        Assert.Equal((false, true, true), (data.JoystickDown, data.JoystickDragging, data.JoysticWalk));
        // A second finger comes and goes while the first is down. It must neither take over the
        // stick nor end the drag.
        App.Input.Press(400, 200, finger: 1);
        App.Input.Release(400, 200, finger: 1);
        App.Input.Move(300, 150);
        Steps(1);
        // 100 to the right of where the finger went down is far enough to stop walking, unlike the
        // 20 before, and right is angle 0.
        Assert.Equal((false, 0f), (data.JoysticWalk, data.JoystickAngle));
        App.Do(CsGameEventToUI.Instance.OnEventJoystickReset);
        // The finger is still down, but after the reset its moves are ignored until it has been
        // lifted and pressed again.
        App.Input.Move(250, 250);
        Steps(1);
        Assert.Equal((false, rest), (data.JoystickDragging, stick.Position));
        App.Input.Release(250, 250);
        App.Input.Press(100, 100);
        Steps(1);
        Assert.True(data.JoystickDown);
    }

    [Fact]
    public void Keys_steer_while_the_mouse_is_held_even_if_it_has_used_the_joystick_before()
    {
        App.Input.IsMouse = true;
        Tap(Scenes.GetNode("Canvas/PanelJoystick/Joystick"));
        App.Input.Press(700, 400); // to look around
        App.Input.KeyDown(Key.W);
        Steps(2);
        Assert.True(CsGameData.Instance.JoystickDragging);
        // The mouse button is still held here, so this also shows that the mouse alone doesn't
        // steer.
        App.Input.KeyUp(Key.W);
        Steps(1);
        Assert.False(CsGameData.Instance.JoystickDragging);
    }
}
