using SampleWorld;

namespace Server;

/// <summary>What the server knows about chests, bonuses and gifts beyond the game data.</summary>
public sealed record Luck
{
    public Purse Purse { get; init; } = Chances.Start;
    public IReadOnlyDictionary<int, Lot[]> Chests { get; init; } = Chances.Chests;
    public IReadOnlyList<Lot> Fortune { get; init; } = Chances.Fortune;
    public IReadOnlyList<Find> Finds { get; init; } = Chances.Finds;
    public IReadOnlyList<Bonus> Bonuses { get; init; } = Chances.Bonuses;
    public IReadOnlyList<Letter> Letters { get; init; } = Chances.Letters;
}
