using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Window;

/// <summary>
/// Calls for pictures while the player moves the window, resizes it or has its menu open. Windows keeps the thread until that is over, and
/// the game would stand still among its enemies. Meanwhile, the window only gets messages, such as those of a timer.
/// </summary>
sealed partial class MoveWatch : IDisposable
{
    const uint MenuOpened = 0x211, MenuClosed = 0x212, MoveBegan = 0x231, MoveEnded = 0x232, TimerRang = 0x113;
    const nint Timer = 1;

    /// <summary>The shortest that Windows knows, in milliseconds.</summary>
    const uint Pause = 10;

    readonly nint _window;
    readonly MessagesOfWindows _messages;
    readonly Action _draw;

    /// <summary>To be created on the window's thread when the window is open.</summary>
    /// <param name="draw">takes a step and shows its picture, but leaves the window's messages alone</param>
    public unsafe MoveWatch(Action draw) =>
        (_window, _draw, _messages) = ((nint)Raylib.GetWindowHandle(), draw, new(Hear));

    void Hear(uint message, nint what, nint _)
    {
        if (message is MenuOpened or MoveBegan) SetTimer(_window, Timer, Pause, 0);
        else if (message is MenuClosed or MoveEnded) KillTimer(_window, Timer);
        else if (message == TimerRang && what == Timer) _draw();
    }

    /// <summary>To be called before the window closes.</summary>
    public void Dispose() => _messages.Dispose();

    [LibraryImport("user32")] private static partial nint SetTimer(nint window, nint timer, uint pause, nint procedure);
    [LibraryImport("user32")] private static partial int KillTimer(nint window, nint timer);
}
