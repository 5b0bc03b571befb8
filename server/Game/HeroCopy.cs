using ClientCommon;

namespace Server;

/// <summary>
/// A copy of a hero that no player controls, such as a rival in the arena. It walks and fights on the client of its leader, which sends its
/// events under the copy's id. A copy without a leader is moved by the server and is everybody's enemy.
/// </summary>
public sealed class HeroCopy(Hero? leader, PDHero seen, Attrs attrs)
{
    public Hero? Leader => leader;
    public Attrs Attrs => attrs;

    /// <summary>The record that clients receive. The current health and position are kept here.</summary>
    public PDHero Seen => seen;

    public PDHeroAttacker Attacker => new()
    {
        heroId = seen.id,
        name = seen.name,
        nationId = seen.nationId,
    };

    /// <summary>How many seconds it has been hit without hitting back, and when it was last hit.</summary>
    internal double KeptOff { get; set; }
    internal DateTimeOffset StruckAt { get; set; }
}
