namespace Engine;

/// <summary>Hears the events of clips by their names, for a component that keeps a table of them in place of a method for each.</summary>
public interface IClipEvents
{
    /// <summary>False if the table doesn't know the name; then a method of that name is looked for.</summary>
    bool Hear(string method, int number);
}
