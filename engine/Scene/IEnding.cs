namespace Engine;

/// <summary>Something that ends: a routine, an asset or a scene that is loading.</summary>
public interface IEnding
{
    bool IsDone { get; }
}
