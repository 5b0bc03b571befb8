namespace Mrvn;

/// <summary>The place of a dungeon.</summary>
public interface IDungeonPlace : IMapPlace
{
    string SceneName { get; }
}
