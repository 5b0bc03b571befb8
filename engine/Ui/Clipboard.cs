namespace Engine;

/// <summary>Holds the text copied last. The window replaces it with the system's clipboard.</summary>
public class Clipboard
{
    string _text = "";

    public virtual string Read() => _text;
    public virtual void Write(string text) => _text = text;
}
