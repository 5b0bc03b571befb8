/*
 * Gives three kinds of hero record one read-only view of hair, face, body and colors, so that the
 * same code can read the look from any of them; a property added here must also be implemented by
 * CsHeroInfo, CsMyHeroInfo and CsLobbyHero.
 */
namespace Mrvn;

/// <summary>The appearance that a player has chosen for a hero, as stored in every hero record. Hair presets count from 0.</summary>
public interface IHeroLook
{
    /// <summary>
    /// 0 is the first preset, so it can't be used to mean that none was chosen.
    /// </summary>
    int CustomPresetHair { get; }
    int CustomFaceJawHeight { get; }
    int CustomFaceJawWidth { get; }
    int CustomFaceJawEndHeight { get; }
    int CustomFaceWidth { get; }
    int CustomFaceEyebrowHeight { get; }
    int CustomFaceEyebrowRotation { get; }
    int CustomFaceEyesWidth { get; }
    int CustomFaceNoseHeight { get; }
    int CustomFaceNoseWidth { get; }
    int CustomFaceMouthHeight { get; }
    int CustomFaceMouthWidth { get; }
    int CustomBodyHeadSize { get; }
    int CustomBodyArmsLength { get; }
    int CustomBodyArmsWidth { get; }
    int CustomBodyChestSize { get; }
    int CustomBodyHipsSize { get; }
    int CustomBodyWaistWidth { get; }
    int CustomBodyPelvisWidth { get; }
    int CustomBodyLegsLength { get; }
    int CustomBodyLegsWidth { get; }
    int CustomColorSkin { get; }
    int CustomColorEyes { get; }
    int CustomColorBeardAndEyebrow { get; }
    int CustomColorHair { get; }
}

public partial class CsHeroInfo : IHeroLook;
public partial class CsMyHeroInfo : IHeroLook;
public partial class CsLobbyHero : IHeroLook;
