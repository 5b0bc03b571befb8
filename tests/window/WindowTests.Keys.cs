/*
 * Checks keyboard input with events that come from outside the game, through the X server on Linux
 * and the message queue on Windows. On other systems each test returns at once and passes.
 */
using System.Runtime.InteropServices;
using Engine.Window;
using Raylib_cs;
using PagePainter = Engine.Window.Pages;

namespace Tests.OnScreen;

public partial class WindowTests
{
    /// <summary>A French keyboard has its A where others have their Q.</summary>
    [OnScreenTheory]
    [InlineData(false), InlineData(true)]
    public void ControlWithALetterGoesByWhatIsPrintedOnTheKey(bool isFrench)
    {
        const string Title = nameof(ControlWithALetterGoesByWhatIsPrintedOnTheKey);
        if (!OperatingSystem.IsLinux()) return;
        // The swap acts outside this test's own objects, so the finally block exchanges the same
        // keys again, which restores them even after a failure.
        if (isFrench) InputOfX.Exchange('a', 'q');
        try
        {
            using var pages = new PagePainter(ContentFolder.Home);
            const string Page = "input Chat size=200x40 ready\n  label Text at=fill";
            var app = new App(new() { Sources = [new TextSource { ["Page.ui"] = Page }], Metrics = pages });
            using var window = new GameWindow(app, pages, new() { Title = Title, FixedStep = 1 / 60f, Sound = false });
            var field = app.Do(() => Assets.Get<Template>("Page").Create<TextField>());
            for (var i = 0; i < 3; i++) window.Frame();
            app.Do(() => field.Text = "abc");
            (char, int) Down(char key) => (key, InputOfX.Press);
            (char, int) Up(char key) => (key, InputOfX.Release);
            InputOfX.SendKeys(Title, Down(InputOfX.Control), Down('a'), Up('a'), Up(InputOfX.Control));
            for (var i = 0; i < 3; i++) window.Frame();
            // Control with A selects everything: for "abc" the selection runs from 0 to 3.
            Assert.Equal((0, field.Text.Length), field.Selection);
        }
        finally
        {
            if (isFrench) InputOfX.Exchange('a', 'q');
        }
    }

    /// <summary>Meanwhile, Windows keeps the thread, and the game only gets messages.</summary>
    [OnScreenFact]
    public void AKeyLetGoWhileTheWindowIsMovedIsUpAtOnce()
    {
        const uint KeyDown = 0x100, KeyUp = 0x101, TimerRang = 0x113, MoveBegan = 0x231, MoveEnded = 0x232;
        // Windows packs details of a key into one number: the repeat count 1 in the low bits, the
        // scan code 0x11 from bit 16, and in the top two bits that the key was down and is now
        // released.
        const nint W = 'W', Number = 0x11 << 16 | 1, WasDown = 0x3 << 30;
        if (!OperatingSystem.IsWindows()) return;
        using var pages = new PagePainter(ContentFolder.Home);
        var app = new App(new() { Sources = [new TextSource()], Metrics = pages });
        using var window = new GameWindow(app, pages, new() { Sound = false });
        var held = new List<bool>();
        app.Every(Phase.Update, () => held.Add(Input.IsHeld(Key.W)));
        void Post(uint message, nint what, nint more) => PostMessageW(Handle(), message, what, more);
        Post(KeyDown, W, Number);
        for (var i = 0; i < 3; i++) window.Frame();
        Assert.True(held[^1]);

        // Drops what was seen so far, so that the list holds only updates from the single Frame
        // below.
        held.Clear();
        // PostMessageW only queues, so all four messages wait, in this order, until Frame handles
        // them.
        Post(MoveBegan, 0, 0);
        Post(KeyUp, W, Number | WasDown);
        Post(TimerRang, 1, 0);
        Post(MoveEnded, 0, 0);
        window.Frame();
        // Distinct keeps the order of first appearance. One update must still see the key held and
        // a later one see it up, both within one Frame.
        Assert.Equal([true, false], held.Distinct());
    }

    static unsafe nint Handle() => (nint)Raylib.GetWindowHandle();

    [LibraryImport("user32")] private static partial int PostMessageW(nint window, uint message, nint what, nint more);
}
