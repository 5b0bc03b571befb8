namespace Mrvn;

public interface IDungeon
{
    string Name { get; }
}

/// <summary>What a step or a wave asks of the hero.</summary>
public interface IDungeonTarget
{
    string TargetTitle { get; }
    string TargetContent { get; }
}
