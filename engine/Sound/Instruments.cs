/*
 * Turns the name of an instrument and a written note into a Note that computes its samples.
 * SoundMaker first asks Has whether a row's verb is an instrument, then passes each written note
 * through Key and Pitch to Play. The table holds only settings; what changes while a note sounds
 * lives in the new Note from each Play, so notes can overlap.
 */
namespace Engine.Art;

/// <summary>All instruments, one per line.</summary>
static class Instruments
{
    /// <summary>
    /// The record type of an entry decides which Note class plays it. The longest ring among a
    /// Hollow's partials also sets how long the note lasts, so the silent partial of "shaker" gives
    /// its noise .12 seconds.
    /// </summary>
    static readonly Dictionary<string, object> s_all = new()
    {
        ["harp"] = new Strung(.34f, 3.4f, .45f, .22f, .30f),
        ["lute"] = new Strung(.40f, 1.8f, .30f, .08f, .50f),
        ["bass"] = new Strung(.40f, 2.4f, .80f, .30f, .15f),

        ["bell"] = new Hollow(.30f, [(1, 1, 2.8f), (2.01f, .4f, 1.9f), (2.76f, .35f, 1.3f), (5.4f, .16f, .6f)]),
        ["box"] = new Hollow(.42f, [(1, 1, 1.7f), (3.0f, .22f, .6f), (6.2f, .10f, .2f)], Stick: .02f),
        ["wood"] = new Hollow(.42f, [(1, 1, .42f), (3.93f, .28f, .12f), (9.2f, .08f, .05f)], Stick: .05f),
        ["steel"] = new Hollow(
            .30f,
            [(1, 1, .9f), (1.51f, .7f, .7f), (2.74f, .6f, .5f), (4.1f, .4f, .35f), (5.9f, .25f, .2f)],
            Stick: .25f
        ),
        ["drum"] = new Hollow(.62f, [(1, 1, .50f), (1.59f, .4f, .26f), (2.14f, .2f, .16f)], Stick: .30f, Bright: .25f, Falls: .5f),
        ["tap"] = new Hollow(.40f, [(1, .7f, .12f), (1.7f, .5f, .08f)], Stick: .9f, Bright: .6f, Falls: .15f),
        ["kettle"] = new Hollow(
            .75f,
            [(1, 1, 1.1f), (1.5f, .5f, .7f), (1.99f, .3f, .5f), (2.44f, .2f, .3f)],
            Stick: .35f,
            Bright: .14f,
            Falls: .35f
        ),
        ["shaker"] = new Hollow(.22f, [(1, 0, .12f)], Stick: 1.3f, Bright: 1),

        ["flute"] = new Breathed(.32f, .06f, .12f, 1.5f, Bloom: .8f, Air: .10f, Vibrato: .005f),
        ["fiddle"] = new Breathed(.32f, .09f, .16f, 4.5f, Bloom: 1.5f, Air: .03f, Vibrato: .006f, Body: [460, 1000, 2500]),
        ["strings"] = new Breathed(.13f, .40f, .80f, 2.6f, Players: 3, Vibrato: .0025f),
        ["bows"] = new Breathed(.17f, .03f, .10f, 4, Players: 3, Bloom: 2, Air: .04f, Vibrato: 0),
        ["horn"] = new Breathed(.24f, .08f, .20f, 1.4f, Players: 2, Bloom: 3.4f, Vibrato: .002f),
        ["choir"] = new Breathed(.17f, .50f, 1.0f, 7, Players: 3, Air: .05f, Vibrato: .004f, Body: [620, 1080, 2650]),
    };

    public static bool Has(string name) => s_all.ContainsKey(name);

    /// <summary>
    /// An unknown name throws in the lookup, so ask Has first. Only Breathed uses the length; the
    /// others end by their own ring time.
    /// </summary>
    public static Note Play(string name, float pitch, float length, float loud, Random random) => s_all[name] switch
    {
        Strung how => new Plucked(how, pitch, loud, random),
        Hollow how => new Struck(how, pitch, loud, random),
        Breathed how => new Sustained(how, pitch, length, loud, random),
        _ => throw new InvalidOperationException(name),
    };

    /// <summary>Semitones above c0: "a+3" and "bb3" lie between a3 and b3.</summary>
    public static int Key(string note, Statement where)
    {
        // The index in the string is the semitone, with spaces for the black keys: c is 0, e 4, f
        // 5, b 11.
        var key = note.Length < 2 ? -1 : "c d ef g a b".IndexOf(note[0]);
        // A negative key stops the test before note[1] is read. The octave is a single digit, so
        // "c10" fails.
        if (key < 0 || !char.IsDigit(note[^1]) || note.Length > 2 + (note[1] is '+' or 'b' ? 1 : 0))
            throw where.Fault($"\"{note}\" is not a note");
        // "a+3" gives 9 + 1 + 36 = 46, and so does "bb3" with 11 - 1 + 36.
        return key + (note[1] == '+' ? 1 : note[1] == 'b' ? -1 : 0) + 12 * (note[^1] - '0');
    }

    /// <summary>
    /// Key 57 is a4, at 440 Hz; 12 keys more double it.
    /// </summary>
    public static float Pitch(int key) => 440 * MathF.Pow(2, (key - 57) / 12f);
}
