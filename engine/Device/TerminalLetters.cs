#pragma warning disable RS0030 // for those who write to the console

using System.Text;

namespace Engine;

/// <summary>By default, a Windows terminal only knows the few letters of its old code page, and shows question marks for others.</summary>
public static class TerminalLetters
{
    /// <summary>Call it before anything is read or printed. Text from and into files stays as it is.</summary>
    public static void UseAll()
    {
        if (!OperatingSystem.IsWindows()) return;
        if (!Console.IsInputRedirected) Console.InputEncoding = Encoding.Unicode;
        if (!Console.IsOutputRedirected && !Console.IsErrorRedirected) Console.OutputEncoding = Encoding.Unicode;
    }
}
