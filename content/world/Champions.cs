/*
 * Holds the fixed cast of heroes that the server plays. Champions.All turns each row of its table
 * into a Champion and numbers it by position. The record derives the rest: a stable Id from the
 * number, and the battle power from level and strength.
 */
namespace SampleWorld;

/// <summary>
/// A hero played by the server: a name in rankings, offices and wars, and a rival in the arena. Strength 1 is what a hero of that level is
/// expected to have.
/// </summary>
/// <param name="Costume">worn over the gear; 0 for none</param>
public sealed record Champion(int No, string Name, int JobId, int NationId, int Level, float Strength, int Costume, HeroLooks Looks)
{
    /// <summary>
    /// The number is the only part that differs between champions, so the same No gives the same Id
    /// on every start. It goes into one byte, so numbers must stay from 1 to 255: 257 would wrap to
    /// 1 and share an Id with the first champion. The Id is set on construction, and a copy made
    /// using with keeps the old one even if No is changed.
    /// </summary>
    public Guid Id { get; } = new(0x0c4a3b10, 0, 0, [0, 0, 0, 0, 0, 0, 0, (byte)No]);

    /// <summary>
    /// Worked out at each read, so it follows a changed Level or Strength. A strength of 1.1 means
    /// a tenth more than Numbers.Power gives for the level, and the cast drops the fraction.
    /// </summary>
    public long BattlePower => (long)(Strength * Numbers.Power(Level));
}

/// <summary>
/// Gives a lone player somebody to overtake: one champion every few levels, and enough in each nation to fill all offices. Each has a look
/// of their own, so that players recognise them wherever they meet, in the arena or in a war. Half of them show their gear, the others wear
/// a costume.
/// </summary>
public static class Champions
{
    /// <summary>
    /// Position decides No and so the Id: a row inserted or removed in the middle gives a new
    /// identity to all after it, while one added at the end changes nobody. Levels fall from 30 to
    /// 4. The job repeats every four rows and the nation every three, so any twelve rows in
    /// sequence hold each pairing of job and nation once. Twenty rows give nations 1 and 2 seven
    /// champions each and nation 3 six; a new row should keep this rhythm to stay even.
    /// </summary>
    public static readonly IReadOnlyList<Champion> All =
    [
        .. new (string Name, int Job, int Nation, int Level, float Strength, int Costume, HeroLooks Looks)[]
        {
            ("Halvard", Ids.Job.Warden, 1, 30, 1.15f, 0,
                Looks(hair: 2, color: 31, brows: 31, eyes: 17, skin: 32) with { customFaceJawWidth = 170, customBodyChestSize = 180 }),
            ("Sunniva", Ids.Job.Witch, 2, 30, 1.1f, CostumeFacts.FiveLands,
                Looks(hair: 1, color: 30, brows: 4, eyes: 19, skin: 0) with { customFaceEyesWidth = 130, customBodyLegsLength = 130 }),
            ("Corvin", Ids.Job.Blade, 3, 29, 1.12f, 0,
                Looks(hair: 2, color: 33, brows: 33, eyes: 7, skin: 27) with { customFaceNoseHeight = 190, customBodyLegsLength = 150 }),
            ("Orsolya", Ids.Job.Archer, 1, 28, 1.05f, CostumeFacts.Winter,
                Looks(hair: 0, color: 2, brows: 2, eyes: 25, skin: 13) with { customFaceWidth = 160, customBodyArmsWidth = 150 }),
            ("Birk", Ids.Job.Warden, 2, 27, 1.08f, 0,
                Looks(hair: 0, color: 23, brows: 22, eyes: 25, skin: 29) with { customFaceNoseHeight = 170, customBodyLegsLength = 170 }),
            ("Edda", Ids.Job.Witch, 3, 26, 1, CostumeFacts.Star,
                Looks(hair: 0, color: 32, brows: 32, eyes: 16, skin: 28) with { customFaceNoseWidth = 160, customBodyLegsLength = 40 }),
            ("Lysander", Ids.Job.Blade, 1, 24, 1.1f, CostumeFacts.Festival,
                Looks(hair: 1, color: 17, brows: 13, eyes: 18, skin: 1) with { customFaceEyesWidth = 150, customBodyWaistWidth = 40 }),
            ("Tove", Ids.Job.Archer, 2, 23, 1, 0,
                Looks(hair: 1, color: 30, brows: 3, eyes: 15, skin: 6) with { customFaceMouthWidth = 170, customFaceWidth = 130 }),
            ("Radomir", Ids.Job.Warden, 3, 21, 1.05f, CostumeFacts.Captain,
                Looks(hair: 1, color: 33, brows: 33, eyes: 29, skin: 25) with { customFaceJawWidth = 180, customBodyWaistWidth = 170 }),
            ("Mirella", Ids.Job.Witch, 1, 20, .95f, 0,
                Looks(hair: 2, color: 9, brows: 8, eyes: 26, skin: 0) with { customFaceEyesWidth = 170, customFaceMouthWidth = 60 }),
            ("Anselm", Ids.Job.Blade, 2, 18, 1.05f, CostumeFacts.Winter,
                Looks(hair: 0, color: 3, brows: 0, eyes: 24, skin: 5) with { customFaceJawWidth = 150, customBodyHeadSize = 120 }),
            ("Jorunn", Ids.Job.Archer, 3, 17, 1, 0,
                Looks(hair: 2, color: 31, brows: 32, eyes: 17, skin: 24) with { customBodyLegsLength = 160 }),
            ("Petrik", Ids.Job.Warden, 1, 15, .95f, 0,
                Looks(hair: 1, color: 6, brows: 2, eyes: 15, skin: 2) with { customFaceWidth = 190, customBodyWaistWidth = 200 }),
            ("Velika", Ids.Job.Witch, 2, 14, 1, CostumeFacts.Star,
                Looks(hair: 1, color: 16, brows: 11, eyes: 28, skin: 26) with { customFaceMouthWidth = 160, customBodyChestSize = 130 }),
            ("Oswin", Ids.Job.Blade, 3, 12, .95f, 0,
                Looks(hair: 2, color: 32, brows: 33, eyes: 6, skin: 23) with { customFaceNoseWidth = 180, customBodyLegsLength = 40 }),
            ("Dagny", Ids.Job.Archer, 1, 11, 1, 0,
                Looks(hair: 0, color: 14, brows: 14, eyes: 29, skin: 26) with { customFaceJawWidth = 70, customBodyArmsLength = 130 }),
            ("Tibald", Ids.Job.Warden, 2, 9, .9f, CostumeFacts.Festival,
                Looks(hair: 0, color: 5, brows: 2, eyes: 25, skin: 5) with { customFaceNoseWidth = 190, customBodyHeadSize = 140 }),
            ("Ilka", Ids.Job.Witch, 3, 8, .95f, 0,
                Looks(hair: 0, color: 33, brows: 33, eyes: 10, skin: 29) with { customFaceEyebrowHeight = 40, customBodyHeadSize = 140 }),
            ("Rufus", Ids.Job.Blade, 1, 6, .9f, 0,
                Looks(hair: 0, color: 2, brows: 2, eyes: 26, skin: 1) with { customFaceEyesWidth = 160, customBodyArmsWidth = 40 }),
            ("Wilmet", Ids.Job.Archer, 2, 4, .9f, CostumeFacts.Captain,
                Looks(hair: 0, color: 4, brows: 2, eyes: 17, skin: 5) with { customFaceEyesWidth = 180, customBodyHeadSize = 160 }),
        }.Select((row, i) => new Champion(i + 1, row.Name, row.Job, row.Nation, row.Level, row.Strength, row.Costume, row.Looks)),
    ];

    /// <summary>
    /// Starts from HeroLooks.Plain, so what is not named here keeps its plain value, and with makes
    /// a copy that leaves Plain itself unchanged. The rows then apply a second with for the face
    /// and body, which is how two champions with similar hair still differ in shape.
    /// </summary>
    static HeroLooks Looks(int hair, int color, int brows, int eyes, int skin) => HeroLooks.Plain with
    {
        customPresetHair = hair,
        customColorHair = color,
        customColorBeardAndEyebrow = brows,
        customColorEyes = eyes,
        customColorSkin = skin,
    };
}
