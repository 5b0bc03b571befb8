/*
 * Keeps the colour palettes as text and the ready-made shapes as tables, and turns both into
 * values for CsCustomizingManager. The palettes are parsed afresh on each enumeration, so the
 * manager keeps the results in its own lists. Face and Body both go through Fill, which overwrites
 * the caller's dictionary in place. Heroes store colours as positions in these palettes, so moving
 * an entry changes how existing heroes look.
 */
using System.Globalization;

namespace Mrvn;

/// <summary>The palettes, and the shapes of face and body that each job offers.</summary>
static class CsCustomPresets
{
    /// <summary>
    /// The space at the end of the first part matters: without it, two colours would join into
    /// twelve digits, which overflow int in Color.
    /// </summary>
    const string c_strSkin =
        "FFFFFF EFCBCD EFBABD FFA2A5 F79A9B E7C7A5 F7C794 F7B673 E7AA63 DE9642 DEA9DD CEEBAD DB6449 B1674B A590BC 975877 94A6BD " +
        "739AD6 3F71D0 3571F0 5DDD6D A6CE50 AFBA59 B88967 9A736A 8B6158 6D433A F7DBDE DEC7BD F7DBBD E7C3DE A5AEF7 C68A7B 453737";

    const string c_strFeatures =
        "291400 291400 A12C1B 946118 DE6D6B DF8A6B FF8E00 FF0000 FF00AD DE6DBD A500FF 4A0063 320940 002452 005163 21A6BD 746DDE " +
        "6BA2DE 6BD3DE 00CBFF 00FFDE 003C00 4A4108 5A6100 6B9E18 299E21 73DB6B A5DB6B B5FF00 FFCF00 DECF6B FFFFFF 737573 000000";

    // Two presets per job, in the order of EnCustomFace. The first choice of every job is the neutral shape.
    static readonly int[,][] s_faces = new[,]
    {
        { new[] { 200, 150, 150, 200, 100, 100, 100, 150, 200, 0, 200 }, [200, 200, 200, 200, 0, 0, 0, 0, 200, 100, 0] },
        { [160, 140, 40, 200, 80, 200, 100, 200, 120, 100, 100], [0, 100, 140, 200, 80, 100, 100, 0, 100, 100, 80] },
        { [25, 140, 30, 60, 80, 100, 100, 30, 30, 100, 60], [70, 55, 135, 50, 170, 100, 100, 200, 130, 90, 140] },
        { [30, 65, 50, 20, 35, 45, 100, 0, 50, 120, 100], [140, 130, 50, 100, 20, 80, 100, 200, 70, 120, 140] },
    };

    // In the order of EnCustomBody.
    static readonly int[,][] s_bodies = new[,]
    {
        { new[] { 115, 170, 170, 100, 100, 100, 100, 170, 170 }, [125, 40, 120, 100, 100, 100, 100, 40, 120] },
        { [115, 170, 100, 100, 100, 100, 100, 170, 70], [100, 40, 140, 100, 100, 100, 100, 40, 120] },
        { [115, 185, 140, 1, 100, 100, 1, 185, 160], [70, 40, 40, 100, 100, 100, 100, 40, 120] },
        { [90, 200, 200, 100, 100, 100, 100, 200, 50], [50, 30, 50, 100, 100, 100, 100, 30, 30] },
    };

    /// <summary>White stands for the skin that the model comes with.</summary>
    public static readonly Texel OwnSkin = new(255, 255, 255);

    public static IEnumerable<Texel> SkinColors => c_strSkin.Split(' ').Select(Color);
    public static IEnumerable<Texel> FeatureColors => c_strFeatures.Split(' ').Select(Color);

    static Texel Color(string strHex)
    {
        // Six hex digits are red, green and blue: EFCBCD becomes 239, 203, 205, as each cast to
        // byte keeps just the lowest eight bits.
        var n = int.Parse(strHex, NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return new((byte)(n >> 16), (byte)(n >> 8), (byte)n);
    }

    public static void Face(int nJobId, int nPreset, Dictionary<EnCustomFace, int> values) => Fill(s_faces, nJobId, nPreset, values);
    public static void Body(int nJobId, int nPreset, Dictionary<EnCustomBody, int> values) => Fill(s_bodies, nJobId, nPreset, values);

    static void Fill<T>(int[,][] presets, int nJobId, int nPreset, Dictionary<T, int> values) where T : struct, Enum
    {
        // Preset 0 works for any job number, since it needs no table. Presets 1 and 2 need a job
        // from 1 to 4; otherwise the dictionary stays as it was.
        if (nPreset is < 0 or > 2 || nPreset > 0 && nJobId is < 1 or > 4)
            return;
        // Job 2, preset 1 and JawWidth, which is 2, read s_faces[1, 0][1], so the value is 140.
        foreach (var en in Enum.GetValues<T>())
            values[en] =
                nPreset == 0
                    ? CsCustomBodyObject.Neutral
                    : presets[nJobId - 1, nPreset - 1][Convert.ToInt32(en, CultureInfo.InvariantCulture) - 1];
    }
}
