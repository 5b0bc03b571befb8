/*
 * Holds one appearance as plain numbers: shape values and colour indices in dictionaries keyed by
 * enums, plus a job and a hair number. Default fills in a value for each enum member, and the
 * getters depend on that, because they throw for a missing key. The setters store what they are
 * given without a range check, so callers have to keep values within limits.
 */
namespace Mrvn;

public enum EnCustomFreeSet { Hair = 1, Face, Body }

/// <summary>
/// CsCustomPresets uses the value minus 1 as an array index, so the numbers must run from 1 without
/// gaps, in the order of its tables. A new member needs a new entry in each face preset.
/// </summary>
public enum EnCustomFace
{
    JawHeight = 1,
    JawWidth,
    JawEndHeight,
    FaceWidth,
    EyebrowHeight,
    EyebrowRotation,
    EyesWidth,
    NoseHeight,
    NoseWidth,
    MouthHeight,
    MouthWidth,
}

public enum EnCustomBody { HeadSize = 1, ArmsLength, ArmsWidth, ChestSize, WaistWidth, HipsSize, PelvisWidth, LegsLength, LegsWidth }

public enum EnCustomColor { Skin = 1, Hair, EyeBrowAndLips, Eyes }

/// <summary>A complete appearance: the hair style, shape values from 0 to 200, and palette indices.</summary>
[Properties]
public partial class CsCustomBodyObject
{
    /// <summary>The value that leaves the model's own shape unchanged.</summary>
    public const int Neutral = 100;

    int m_nJobId = 1;
    [As("CustomPresetHair")] int m_nFreeSetHair;
    [As("CustomFace")] readonly Dictionary<EnCustomFace, int> m_dicCustomFace = [];
    [As("CustomBody")] readonly Dictionary<EnCustomBody, int> m_dicCustomBody = [];
    [As("CustomColor")] readonly Dictionary<EnCustomColor, int> m_dicCustomColor = [];

    /// <summary>The default appearance of a job.</summary>
    public static CsCustomBodyObject Default(int nJobId)
    {
        var body = new CsCustomBodyObject { JobId = nJobId };
        foreach (var enFace in Enum.GetValues<EnCustomFace>())
            body.SetCustomFace(enFace, Neutral);
        foreach (var enBody in Enum.GetValues<EnCustomBody>())
            body.SetCustomBody(enBody, Neutral);
        var (nHair, nBrows, nEyes) = ColorsOf(nJobId);
        body.SetCustomColor(EnCustomColor.Skin, 0);
        body.SetCustomColor(EnCustomColor.Hair, nHair);
        body.SetCustomColor(EnCustomColor.EyeBrowAndLips, nBrows);
        body.SetCustomColor(EnCustomColor.Eyes, nEyes);
        return body;
    }

    /// <summary>
    /// Indices into the feature palette, which has 34 entries, so Deva's 33 is the last one. An
    /// unknown job gets 0 for each part.
    /// </summary>
    internal static (int Hair, int Brows, int Eyes) ColorsOf(int nJobId) => (EnJob)nJobId switch
    {
        EnJob.Gaia => (2, 2, 4),
        EnJob.Asura => (12, 4, 30),
        EnJob.Deva => (33, 33, 27),
        EnJob.Witch => (31, 4, 4),
        _ => default,
    };

    public void SetCustomFace(EnCustomFace enCustomFace, int nValue) => m_dicCustomFace[enCustomFace] = nValue;
    public void SetCustomBody(EnCustomBody enCustomBody, int nValue) => m_dicCustomBody[enCustomBody] = nValue;
    public void SetCustomColor(EnCustomColor enColor, int nColorIndex) => m_dicCustomColor[enColor] = nColorIndex;
    public float GetCustomFace(EnCustomFace enCustomFace) => m_dicCustomFace[enCustomFace];
    public int GetCustomBody(EnCustomBody enCustomBody) => m_dicCustomBody[enCustomBody];
    public int GetCustomColor(EnCustomColor enColor) => m_dicCustomColor[enColor];
}
