namespace Engine;

/// <summary>Something that a routine can wait for: another routine, or an asset or scene that is loading.</summary>
public interface IEnding
{
    bool IsDone { get; }
}
