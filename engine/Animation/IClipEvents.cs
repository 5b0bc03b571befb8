namespace Engine;

/// <summary>Receives the events of clips by name, for a component that has a table of them instead of a method for each.</summary>
public interface IClipEvents
{
    /// <summary>False if the table doesn't know the name; then a method of that name is looked for.</summary>
    bool Hear(string method, int number);
}
