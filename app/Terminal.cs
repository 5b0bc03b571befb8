using System.Runtime.InteropServices;

namespace Morvane;

/// <summary>
/// Windows gives a program with a window no terminal, so its messages go to the one that it was started from. After a double click there
/// is none.
/// </summary>
static partial class Terminal
{
    // The process that started this one; the error that there is a terminal already, that of "dotnet Morvane.dll"; the sign of a box.
    const int OfParent = -1, HasOne = 5, ErrorSign = 0x10;

    static readonly bool s_isThere = !OperatingSystem.IsWindows()
        || AttachConsole(OfParent)
        || Marshal.GetLastPInvokeError() == HasOne;

    /// <summary>Call it before anything is printed.</summary>
    public static void Open()
    {
        if (s_isThere)
        {
            TerminalLetters.UseAll();
            return;
        }
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Show(((Exception)e.ExceptionObject).GetBaseException().Message);
    }

    /// <summary>Tells why the game can't start. Without a terminal, the player sees it in a box.</summary>
    public static void Complain(string fault)
    {
        Console.Error.WriteLine(fault);
        if (!s_isThere) Show(fault);
    }

    static void Show(string fault) => _ = MessageBox(0, fault, "Morvane", ErrorSign);

    [LibraryImport("kernel32.dll", SetLastError = true)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int process);

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, int kind);
}
