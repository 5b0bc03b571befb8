namespace SampleWorld;

/// <summary>
/// The looks chosen when a hero was created. The protocol's records have fields of the same names. Sizes go from 0 to 200, colours are
/// numbers of the palettes that the player chooses from.
/// </summary>
public sealed record HeroLooks
{
    /// <summary>The default face and body.</summary>
    public static HeroLooks Plain { get; } = new()
    {
        customFaceJawHeight = 100,
        customFaceJawWidth = 100,
        customFaceJawEndHeight = 100,
        customFaceWidth = 100,
        customFaceEyebrowHeight = 100,
        customFaceEyebrowRotation = 100,
        customFaceEyesWidth = 100,
        customFaceNoseHeight = 100,
        customFaceNoseWidth = 100,
        customFaceMouthHeight = 100,
        customFaceMouthWidth = 100,
        customBodyHeadSize = 100,
        customBodyArmsLength = 100,
        customBodyArmsWidth = 100,
        customBodyChestSize = 100,
        customBodyWaistWidth = 100,
        customBodyHipsSize = 100,
        customBodyPelvisWidth = 100,
        customBodyLegsLength = 100,
        customBodyLegsWidth = 100,
    };

    /// <summary>
    /// Whether every part has a size that players can choose. Anything else could show up as a giant on other players' screens.
    /// </summary>
    public bool IsPossible => Array.TrueForAll(typeof(HeroLooks).GetFields(),
        part => !part.Name.StartsWith("customFace") && !part.Name.StartsWith("customBody") || part.GetValue(this) is >= 0 and <= 200);

    public int customPresetHair, customFaceJawHeight, customFaceJawWidth, customFaceJawEndHeight, customFaceWidth,
        customFaceEyebrowHeight, customFaceEyebrowRotation, customFaceEyesWidth, customFaceNoseHeight,
        customFaceNoseWidth, customFaceMouthHeight, customFaceMouthWidth, customBodyHeadSize, customBodyArmsLength,
        customBodyArmsWidth, customBodyChestSize, customBodyWaistWidth, customBodyHipsSize, customBodyPelvisWidth,
        customBodyLegsLength, customBodyLegsWidth, customColorSkin, customColorEyes, customColorBeardAndEyebrow,
        customColorHair;
}
