/*
 * Describes a hero by plain ids and numbers, without looking anything up in the game data. It is
 * created in one of two ways: from a job alone, for a hero still to be made, or from a lobby
 * packet, which first runs the job constructor and then copies everything else. Job, equipment and
 * costume are fixed at construction, while identity, level and looks can be changed afterwards.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// A hero on the selection screen, or one being created. Face and body shapes range from 0 to 200, with 100 as the average; colours are
/// indices into the palettes.
/// </summary>
[Properties]
public partial class CsLobbyHero
{
    /// <summary>
    /// Stays Guid.Empty for a hero that has only a job.
    /// </summary>
    [As("HeroId")] Guid m_guidHero;
    /// <summary>
    /// Never null after construction: it starts empty, and the packet constructor turns a null name
    /// into an empty one.
    /// </summary>
    string m_strName = "";
    int m_nLevel;
    int m_nNationId;
    long m_lBattlePower;
    bool m_bNamingTutorialCompleted;
    /// <summary>
    /// Set by the job constructor alone, to which the packet constructor delegates.
    /// </summary>
    readonly int m_nJobId;
    /// <summary>
    /// Gear id and enchant level are set as a pair by GearOf; both are 0 when nothing is equipped.
    /// </summary>
    readonly int m_nEquippedWeaponGearId;
    readonly int m_nEquippedWeaponEnchantLevel;
    readonly int m_nEquippedArmorGearId;
    readonly int m_nEquippedArmorEnchantLevel;
    readonly int m_nEquippedWingId;
    /// <summary>
    /// The looks from here to the hair colour are writable so that they can be edited during
    /// creation. The job constructor leaves them at 0, which for a shape is the lowest value and
    /// not the average of 100, so whoever creates a hero has to fill them in.
    /// </summary>
    int m_nCustomPresetHair;
    int m_nCustomFaceJawHeight;
    int m_nCustomFaceJawWidth;
    int m_nCustomFaceJawEndHeight;
    int m_nCustomFaceWidth;
    int m_nCustomFaceEyebrowHeight;
    int m_nCustomFaceEyebrowRotation;
    int m_nCustomFaceEyesWidth;
    int m_nCustomFaceNoseHeight;
    int m_nCustomFaceNoseWidth;
    int m_nCustomFaceMouthHeight;
    int m_nCustomFaceMouthWidth;
    int m_nCustomBodyHeadSize;
    int m_nCustomBodyArmsLength;
    int m_nCustomBodyArmsWidth;
    int m_nCustomBodyChestSize;
    int m_nCustomBodyWaistWidth;
    int m_nCustomBodyHipsSize;
    int m_nCustomBodyPelvisWidth;
    int m_nCustomBodyLegsLength;
    int m_nCustomBodyLegsWidth;
    /// <summary>
    /// The four colours are palette indices, so the range of 0 to 200 doesn't apply to them.
    /// </summary>
    int m_nCustomColorSkin;
    int m_nCustomColorEyes;
    int m_nCustomColorBeardAndEyebrow;
    int m_nCustomColorHair;
    readonly int m_nEquippedCostumeId;
    readonly int m_nAppliedCostumeEffectId;

    /// <summary>A hero not yet created: it only has a job.</summary>
    public CsLobbyHero(int nJobId) => m_nJobId = nJobId;

    /// <summary>
    /// Needs a packet that isn't null, since its job id is read before the body runs.
    /// </summary>
    public CsLobbyHero(PDLobbyHero pDLobbyHero) : this(pDLobbyHero.jobId)
    {
        m_guidHero = pDLobbyHero.id;
        m_strName = pDLobbyHero.name ?? "";
        m_nLevel = pDLobbyHero.level;
        m_nNationId = pDLobbyHero.nationId;
        m_lBattlePower = pDLobbyHero.battlePower;
        m_bNamingTutorialCompleted = pDLobbyHero.namingTutorialCompleted;
        (m_nEquippedWeaponGearId, m_nEquippedWeaponEnchantLevel) = GearOf(pDLobbyHero.equippedWeapon);
        (m_nEquippedArmorGearId, m_nEquippedArmorEnchantLevel) = GearOf(pDLobbyHero.equippedArmor);
        m_nEquippedWingId = pDLobbyHero.equippedWingId;
        // The looks are copied one by one and unchecked. A new one needs a field above and a line
        // here; without the line it would stay 0 for every hero from the server.
        m_nCustomPresetHair = pDLobbyHero.customPresetHair;
        m_nCustomFaceJawHeight = pDLobbyHero.customFaceJawHeight;
        m_nCustomFaceJawWidth = pDLobbyHero.customFaceJawWidth;
        m_nCustomFaceJawEndHeight = pDLobbyHero.customFaceJawEndHeight;
        m_nCustomFaceWidth = pDLobbyHero.customFaceWidth;
        m_nCustomFaceEyebrowHeight = pDLobbyHero.customFaceEyebrowHeight;
        m_nCustomFaceEyebrowRotation = pDLobbyHero.customFaceEyebrowRotation;
        m_nCustomFaceEyesWidth = pDLobbyHero.customFaceEyesWidth;
        m_nCustomFaceNoseHeight = pDLobbyHero.customFaceNoseHeight;
        m_nCustomFaceNoseWidth = pDLobbyHero.customFaceNoseWidth;
        m_nCustomFaceMouthHeight = pDLobbyHero.customFaceMouthHeight;
        m_nCustomFaceMouthWidth = pDLobbyHero.customFaceMouthWidth;
        m_nCustomBodyHeadSize = pDLobbyHero.customBodyHeadSize;
        m_nCustomBodyArmsLength = pDLobbyHero.customBodyArmsLength;
        m_nCustomBodyArmsWidth = pDLobbyHero.customBodyArmsWidth;
        m_nCustomBodyChestSize = pDLobbyHero.customBodyChestSize;
        m_nCustomBodyWaistWidth = pDLobbyHero.customBodyWaistWidth;
        m_nCustomBodyHipsSize = pDLobbyHero.customBodyHipsSize;
        m_nCustomBodyPelvisWidth = pDLobbyHero.customBodyPelvisWidth;
        m_nCustomBodyLegsLength = pDLobbyHero.customBodyLegsLength;
        m_nCustomBodyLegsWidth = pDLobbyHero.customBodyLegsWidth;
        m_nCustomColorSkin = pDLobbyHero.customColorSkin;
        m_nCustomColorEyes = pDLobbyHero.customColorEyes;
        m_nCustomColorBeardAndEyebrow = pDLobbyHero.customColorBeardAndEyebrow;
        m_nCustomColorHair = pDLobbyHero.customColorHair;
        // The costume and its effect arrive as plain ids, so they are copied directly instead of
        // going through GearOf.
        m_nEquippedCostumeId = pDLobbyHero.equippedCostumeId;
        m_nAppliedCostumeEffectId = pDLobbyHero.appliedCostumeEffectId;
    }

    /// <summary>
    /// Null gear gives (0, 0), so callers need no null check; gear 12 with enchant level 5 gives
    /// (12, 5).
    /// </summary>
    static (int, int) GearOf(PDHeroMainGear? gear) => gear == null ? default : (gear.mainGearId, gear.enchantLevel);
}
