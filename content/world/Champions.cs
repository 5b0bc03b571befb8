namespace SampleWorld;

/// <summary>
/// A hero played by the server: a name in rankings, offices and wars, and a rival in the arena. Strength 1 is what a hero of that level is
/// expected to have.
/// </summary>
public sealed record Champion(int No, string Name, int JobId, int NationId, int Level, float Strength)
{
    public Guid Id { get; } = new(0x0c4a3b10, 0, 0, [0, 0, 0, 0, 0, 0, 0, (byte)No]);

    public long BattlePower => (long)(Strength * Numbers.Power(Level));
}

/// <summary>
/// Gives a lone player somebody to overtake: one champion every few levels, and enough in each nation to fill all offices.
/// </summary>
public static class Champions
{
    public static readonly IReadOnlyList<Champion> All =
    [
        .. new (string Name, int Job, int Nation, int Level, float Strength)[]
        {
            ("Halvard", Ids.Job.Warden, 1, 30, 1.15f),
            ("Sunniva", Ids.Job.Witch, 2, 30, 1.1f),
            ("Corvin", Ids.Job.Blade, 3, 29, 1.12f),
            ("Orsolya", Ids.Job.Archer, 1, 28, 1.05f),
            ("Birk", Ids.Job.Warden, 2, 27, 1.08f),
            ("Edda", Ids.Job.Witch, 3, 26, 1),
            ("Lysander", Ids.Job.Blade, 1, 24, 1.1f),
            ("Tove", Ids.Job.Archer, 2, 23, 1),
            ("Radomir", Ids.Job.Warden, 3, 21, 1.05f),
            ("Mirella", Ids.Job.Witch, 1, 20, .95f),
            ("Anselm", Ids.Job.Blade, 2, 18, 1.05f),
            ("Jorunn", Ids.Job.Archer, 3, 17, 1),
            ("Petrik", Ids.Job.Warden, 1, 15, .95f),
            ("Velika", Ids.Job.Witch, 2, 14, 1),
            ("Oswin", Ids.Job.Blade, 3, 12, .95f),
            ("Dagny", Ids.Job.Archer, 1, 11, 1),
            ("Tibald", Ids.Job.Warden, 2, 9, .9f),
            ("Ilka", Ids.Job.Witch, 3, 8, .95f),
            ("Rufus", Ids.Job.Blade, 1, 6, .9f),
            ("Wilmet", Ids.Job.Archer, 2, 4, .9f),
        }.Select((row, i) => new Champion(i + 1, row.Name, row.Job, row.Nation, row.Level, row.Strength)),
    ];
}
