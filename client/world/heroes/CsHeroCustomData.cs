namespace Mrvn;

/// <summary>
/// What decides how a hero's model looks. Gear ids: 0 is the plain gear of the job, -1 the festive one of a hero that is
/// being made. The hair preset is one above that of the hero's own records.
/// </summary>
[Properties]
public partial class CsHeroCustomData
{
    int m_nJobId = 1;
    int m_nWingId;
    [As("Weapon")] Guid m_guidWeapon;
    int m_nWeaponId;
    int m_nWeaponEnchantLevel;
    [As("Armor")] Guid m_guidArmor;
    int m_nArmorId;
    int m_nArmorEnchantLevel;
    int m_nCostumeId;
    int m_nCostumeEffectId;
    readonly int m_nArtifactNo;
    readonly int m_nCustomPresetHair;
    readonly int m_nCustomFaceJawHeight, m_nCustomFaceJawWidth, m_nCustomFaceJawEndHeight, m_nCustomFaceWidth, m_nCustomFaceEyebrowHeight,
        m_nCustomFaceEyebrowRotation, m_nCustomFaceEyesWidth, m_nCustomFaceNoseHeight, m_nCustomFaceNoseWidth, m_nCustomFaceMouthHeight,
        m_nCustomFaceMouthWidth;
    readonly int m_nCustomBodyHeadSize, m_nCustomBodyArmsLength, m_nCustomBodyArmsWidth, m_nCustomBodyChestSize, m_nCustomBodyHipsSize,
        m_nCustomBodyWaistWidth, m_nCustomBodyPelvisWidth, m_nCustomBodyLegsLength, m_nCustomBodyLegsWidth;
    readonly int m_nCustomColorSkin, m_nCustomColorEyes, m_nCustomColorBeardAndEyebrow, m_nCustomColorHair;

    /// <summary>A hero who has just been thought of.</summary>
    public CsHeroCustomData(int nJobId, bool Create)
    {
        m_nJobId = BaseJobOf(nJobId);
        m_nWeaponId = m_nArmorId = Create ? -1 : 0;
        m_nCustomFaceJawHeight = m_nCustomFaceJawWidth = m_nCustomFaceJawEndHeight = m_nCustomFaceWidth = m_nCustomFaceEyebrowHeight
            = m_nCustomFaceEyebrowRotation = m_nCustomFaceEyesWidth = m_nCustomFaceNoseHeight = m_nCustomFaceNoseWidth
            = m_nCustomFaceMouthHeight = m_nCustomFaceMouthWidth = CsCustomBodyObject.Neutral;
        m_nCustomBodyHeadSize = m_nCustomBodyArmsLength = m_nCustomBodyArmsWidth = m_nCustomBodyChestSize = m_nCustomBodyHipsSize
            = m_nCustomBodyWaistWidth = m_nCustomBodyPelvisWidth = m_nCustomBodyLegsLength = m_nCustomBodyLegsWidth = CsCustomBodyObject.Neutral;
        (m_nCustomColorHair, m_nCustomColorBeardAndEyebrow, m_nCustomColorEyes) = CsCustomBodyObject.ColorsOf(nJobId);
    }

    public CsHeroCustomData(CsLobbyHero hero)
    {
        m_nJobId = BaseJobOf(hero.JobId);
        m_nWingId = hero.EquippedWingId;
        (m_nWeaponId, m_nWeaponEnchantLevel) = (hero.EquippedWeaponGearId, hero.EquippedWeaponEnchantLevel);
        (m_nArmorId, m_nArmorEnchantLevel) = (hero.EquippedArmorGearId, hero.EquippedArmorEnchantLevel);
        (m_nCostumeId, m_nCostumeEffectId) = (hero.EquippedCostumeId, hero.AppliedCostumeEffectId);
        m_nCustomPresetHair = hero.CustomPresetHair + 1;
        m_nCustomFaceJawHeight = hero.CustomFaceJawHeight;
        m_nCustomFaceJawWidth = hero.CustomFaceJawWidth;
        m_nCustomFaceJawEndHeight = hero.CustomFaceJawEndHeight;
        m_nCustomFaceWidth = hero.CustomFaceWidth;
        m_nCustomFaceEyebrowHeight = hero.CustomFaceEyebrowHeight;
        m_nCustomFaceEyebrowRotation = hero.CustomFaceEyebrowRotation;
        m_nCustomFaceEyesWidth = hero.CustomFaceEyesWidth;
        m_nCustomFaceNoseHeight = hero.CustomFaceNoseHeight;
        m_nCustomFaceNoseWidth = hero.CustomFaceNoseWidth;
        m_nCustomFaceMouthHeight = hero.CustomFaceMouthHeight;
        m_nCustomFaceMouthWidth = hero.CustomFaceMouthWidth;
        m_nCustomBodyHeadSize = hero.CustomBodyHeadSize;
        m_nCustomBodyArmsLength = hero.CustomBodyArmsLength;
        m_nCustomBodyArmsWidth = hero.CustomBodyArmsWidth;
        m_nCustomBodyChestSize = hero.CustomBodyChestSize;
        m_nCustomBodyHipsSize = hero.CustomBodyHipsSize;
        m_nCustomBodyWaistWidth = hero.CustomBodyWaistWidth;
        m_nCustomBodyPelvisWidth = hero.CustomBodyPelvisWidth;
        m_nCustomBodyLegsLength = hero.CustomBodyLegsLength;
        m_nCustomBodyLegsWidth = hero.CustomBodyLegsWidth;
        m_nCustomColorSkin = hero.CustomColorSkin;
        m_nCustomColorEyes = hero.CustomColorEyes;
        m_nCustomColorBeardAndEyebrow = hero.CustomColorBeardAndEyebrow;
        m_nCustomColorHair = hero.CustomColorHair;
    }

    static int BaseJobOf(int nJobId) => CsGameData.Instance.GetJob(nJobId) is { ParentJobId: not 0 } job ? job.ParentJobId : nJobId;

    public void SetWeapon(Guid guidWeapon, int nWeaponId, int nEnchantLevel) =>
        (m_guidWeapon, m_nWeaponId, m_nWeaponEnchantLevel) = (guidWeapon, nWeaponId, nEnchantLevel);

    public void SetArmor(Guid guidArmor, int nArmorId, int nEnchantLevel) =>
        (m_guidArmor, m_nArmorId, m_nArmorEnchantLevel) = (guidArmor, nArmorId, nEnchantLevel);

    public void SetCostum(int nCostumeId, int nCostumeEffectId) => (m_nCostumeId, m_nCostumeEffectId) = (nCostumeId, nCostumeEffectId);
}
