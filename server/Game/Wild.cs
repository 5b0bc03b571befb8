using SampleWorld;

namespace Server;

/// <summary>What the server knows about monsters beyond the game data; by default, that of the sample world.</summary>
public sealed record Wild
{
    public IReadOnlyList<Herd> Herds { get; init; } = Wildlife.Herds;
    public IReadOnlyList<Wave> Waves { get; init; } = Wildlife.Waves;
    public IReadOnlyList<Drop> Drops { get; init; } = Wildlife.Drops;
    public Func<int, long> ExpOf { get; init; } = Numbers.KillExp;
}
