namespace Engine;

/// <summary>Hears the events of clips by their names, for a component that keeps a table of them in place of a method for each.</summary>
public interface IClipEvents
{
    /// <summary>False if the name means nothing to it. Methods of that name are called all the same.</summary>
    bool Hear(string method, int number);
}
