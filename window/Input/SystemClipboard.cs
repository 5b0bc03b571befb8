using Raylib_cs;

namespace Engine.Window;

/// <summary>The clipboard that the player shares with other programs.</summary>
sealed class SystemClipboard : Clipboard
{
    public override string Read() => Raylib.GetClipboardText_() ?? "";
    public override void Write(string text) => Raylib.SetClipboardText(text);
}
