namespace Engine;

/// <summary>What was copied last. The window puts the system's clipboard in its place.</summary>
public class Clipboard
{
    string _text = "";

    public virtual string Read() => _text;
    public virtual void Write(string text) => _text = text;
}
