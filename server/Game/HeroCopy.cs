using ClientCommon;

namespace Server;

/// <summary>
/// The likeness of a hero whom nobody plays, such as a rival in the arena. It walks and fights on the client of its leader, which reports for it
/// under the copy's id. Who has no leader is led by the rules, and everybody's enemy.
/// </summary>
public sealed class HeroCopy(Hero? leader, PDHero seen, Attrs attrs)
{
    public Hero? Leader => leader;
    public Attrs Attrs => attrs;

    /// <summary>As clients are told of it. Health and position are kept here.</summary>
    public PDHero Seen => seen;

    /// <summary>For how many seconds it has been struck and hasn't struck back, and when it was struck last.</summary>
    internal double KeptOff { get; set; }
    internal DateTimeOffset StruckAt { get; set; }
}
