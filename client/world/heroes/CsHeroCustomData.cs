/*
 * Holds the look of a hero's model as plain numbers, whichever source they come from. The
 * constructors for existing heroes share a private one that copies face, body and colours, and
 * then add wing, gear and costume in their own way; a new hero starts with neutral measures. For a
 * packet, the fields are copied first and Init then corrects what can't be taken as it is. Later
 * changes of gear and costume go through the Set methods.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// Everything that determines the look of a hero's model. Gear ids: 0 is the job's default gear, -1 the showcase gear of a hero being
/// created. The hair preset is one higher than in the hero's records.
/// </summary>
[Packet<PDHero>(OnlyDeclared = true)]
public partial class CsHeroCustomData
{
    int m_nJobId = 1;
    /// <summary>
    /// From names the packet field to read where it differs from this field's own name.
    /// </summary>
    [From("equippedWingId")] int m_nWingId;
    [As("Weapon")] Guid m_guidWeapon;
    int m_nWeaponId;
    int m_nWeaponEnchantLevel;
    [As("Armor")] Guid m_guidArmor;
    int m_nArmorId;
    int m_nArmorEnchantLevel;
    [From("equippedCostumeId")] int m_nCostumeId;
    [From("appliedCostumeEffectId")] int m_nCostumeEffectId;
    /// <summary>
    /// The constructors below don't set this, so a look that isn't made from a packet has 0.
    /// </summary>
    [From("equippedArtifactNo")] readonly int m_nArtifactNo;
    /// <summary>
    /// Stays 0 for a new hero, while a record's 0 becomes 1.
    /// </summary>
    [As(null)] int m_nCustomPresetHair;
    readonly int m_nCustomFaceJawHeight, m_nCustomFaceJawWidth, m_nCustomFaceJawEndHeight, m_nCustomFaceWidth, m_nCustomFaceEyebrowHeight,
        m_nCustomFaceEyebrowRotation, m_nCustomFaceEyesWidth, m_nCustomFaceNoseHeight, m_nCustomFaceNoseWidth, m_nCustomFaceMouthHeight,
        m_nCustomFaceMouthWidth;
    readonly int m_nCustomBodyHeadSize, m_nCustomBodyArmsLength, m_nCustomBodyArmsWidth, m_nCustomBodyChestSize, m_nCustomBodyHipsSize,
        m_nCustomBodyWaistWidth, m_nCustomBodyPelvisWidth, m_nCustomBodyLegsLength, m_nCustomBodyLegsWidth;
    /// <summary>
    /// A new hero gets the other three colours from ColorsOf; the skin stays 0.
    /// </summary>
    readonly int m_nCustomColorSkin, m_nCustomColorEyes, m_nCustomColorBeardAndEyebrow, m_nCustomColorHair;

    /// <summary>Creates the look of a new hero.</summary>
    public CsHeroCustomData(int nJobId, bool Create)
    {
        // An unknown job id is kept here, where BaseJobOf would give 1.
        m_nJobId = CsGameData.Instance.GetJob(nJobId) is { ParentJobId: not 0 } job ? job.ParentJobId : nJobId;
        m_nWeaponId = m_nArmorId = Create ? -1 : 0;
        m_nCustomFaceJawHeight = m_nCustomFaceJawWidth = m_nCustomFaceJawEndHeight = m_nCustomFaceWidth = m_nCustomFaceEyebrowHeight
            = m_nCustomFaceEyebrowRotation = m_nCustomFaceEyesWidth = m_nCustomFaceNoseHeight = m_nCustomFaceNoseWidth
            = m_nCustomFaceMouthHeight = m_nCustomFaceMouthWidth = CsCustomBodyObject.Neutral;
        m_nCustomBodyHeadSize =
            m_nCustomBodyArmsLength =
            m_nCustomBodyArmsWidth =
            m_nCustomBodyChestSize =
            m_nCustomBodyHipsSize =
            m_nCustomBodyWaistWidth =
            m_nCustomBodyPelvisWidth =
            m_nCustomBodyLegsLength =
            m_nCustomBodyLegsWidth =
                CsCustomBodyObject.Neutral;
        (m_nCustomColorHair, m_nCustomColorBeardAndEyebrow, m_nCustomColorEyes) = CsCustomBodyObject.ColorsOf(nJobId);
    }

    /// <summary>
    /// Sets gear ids but no Guids, so m_guidWeapon and m_guidArmor stay empty. The shared
    /// constructor has already run when the body starts.
    /// </summary>
    public CsHeroCustomData(CsLobbyHero hero) : this(hero, CsGameData.Instance.GetJob(hero.JobId))
    {
        m_nWingId = hero.EquippedWingId;
        (m_nWeaponId, m_nWeaponEnchantLevel) = (hero.EquippedWeaponGearId, hero.EquippedWeaponEnchantLevel);
        (m_nArmorId, m_nArmorEnchantLevel) = (hero.EquippedArmorGearId, hero.EquippedArmorEnchantLevel);
        (m_nCostumeId, m_nCostumeEffectId) = (hero.EquippedCostumeId, hero.AppliedCostumeEffectId);
    }

    public CsHeroCustomData(CsHeroInfo hero) : this(hero, hero.Job)
    {
        m_nWingId = hero.EquippedWingId;
        (m_nCostumeId, m_nCostumeEffectId) = (hero.EquippedCostumeId, hero.AppliedCostumeEffectId);
        // Either slot may be empty; Equip ignores null.
        foreach (var gear in (ReadOnlySpan<CsHeroMainGear?>)[hero.HeroMainGearEquippedWeapon, hero.HeroMainGearEquippedArmor])
            Equip(gear);
    }

    /// <summary>
    /// The costume comes from CsCostumeManager, not from the hero's own record.
    /// </summary>
    public CsHeroCustomData(CsMyHeroInfo hero) : this(hero, hero.Job)
    {
        m_nWingId = hero.EquippedWingId;
        (m_nCostumeId, m_nCostumeEffectId) = (
            CsCostumeManager.Instance.GetMyHeroCostumeId(),
            CsCostumeManager.Instance.GetMyHeroCostumeEffectId()
        );
        foreach (var gear in hero.HeroMainGearEquippedList)
            Equip(gear);
    }

    /// <summary>
    /// Readonly fields can be assigned here but not in an ordinary method, so the common part has
    /// to stay a constructor. A measure added to the class needs a line here too.
    /// </summary>
    CsHeroCustomData(IHeroLook look, CsJob? csJob)
    {
        m_nJobId = BaseJobOf(csJob);
        m_nCustomPresetHair = look.CustomPresetHair + 1;
        m_nCustomFaceJawHeight = look.CustomFaceJawHeight;
        m_nCustomFaceJawWidth = look.CustomFaceJawWidth;
        m_nCustomFaceJawEndHeight = look.CustomFaceJawEndHeight;
        m_nCustomFaceWidth = look.CustomFaceWidth;
        m_nCustomFaceEyebrowHeight = look.CustomFaceEyebrowHeight;
        m_nCustomFaceEyebrowRotation = look.CustomFaceEyebrowRotation;
        m_nCustomFaceEyesWidth = look.CustomFaceEyesWidth;
        m_nCustomFaceNoseHeight = look.CustomFaceNoseHeight;
        m_nCustomFaceNoseWidth = look.CustomFaceNoseWidth;
        m_nCustomFaceMouthHeight = look.CustomFaceMouthHeight;
        m_nCustomFaceMouthWidth = look.CustomFaceMouthWidth;
        m_nCustomBodyHeadSize = look.CustomBodyHeadSize;
        m_nCustomBodyArmsLength = look.CustomBodyArmsLength;
        m_nCustomBodyArmsWidth = look.CustomBodyArmsWidth;
        m_nCustomBodyChestSize = look.CustomBodyChestSize;
        m_nCustomBodyHipsSize = look.CustomBodyHipsSize;
        m_nCustomBodyWaistWidth = look.CustomBodyWaistWidth;
        m_nCustomBodyPelvisWidth = look.CustomBodyPelvisWidth;
        m_nCustomBodyLegsLength = look.CustomBodyLegsLength;
        m_nCustomBodyLegsWidth = look.CustomBodyLegsWidth;
        m_nCustomColorSkin = look.CustomColorSkin;
        m_nCustomColorEyes = look.CustomColorEyes;
        m_nCustomColorBeardAndEyebrow = look.CustomColorBeardAndEyebrow;
        m_nCustomColorHair = look.CustomColorHair;
    }

    // Fields that the packet has under the same name are already set.
    partial void Init(PDHero packet)
    {
        // Sets the base job in place of the packet's id; an id that GetJob doesn't know gives job
        // 1.
        m_nJobId = BaseJobOf(CsGameData.Instance.GetJob(packet.jobId));
        // Raises the value just copied from the packet, so this must run once and after the copy:
        // 0 becomes 1, 4 becomes 5.
        m_nCustomPresetHair++;
        // Missing gear leaves id 0, the job's default.
        if (packet.equippedWeapon is { } weapon)
            SetWeapon(weapon.id, weapon.mainGearId, weapon.enchantLevel);
        if (packet.equippedArmor is { } armor)
            SetArmor(armor.id, armor.mainGearId, armor.enchantLevel);
    }

    void Equip(CsHeroMainGear? gear)
    {
        // A null anywhere on the way makes the category null, which matches no case, so the look
        // stays as it was. Inside a case, gear can't be null.
        switch ((EnMainGearCategory?)gear?.MainGear?.MainGearType?.MainGearCategory?.CategoryId)
        {
            case EnMainGearCategory.Weapon: SetWeapon(gear!.Id, gear.MainGear.MainGearId, gear.EnchantLevel); break;
            case EnMainGearCategory.Armor: SetArmor(gear!.Id, gear.MainGear.MainGearId, gear.EnchantLevel); break;
        }
    }

    public int CustomPresetHair => m_nCustomPresetHair;

    /// <summary>
    /// No job gives 1; a job 12 with parent 3 gives 3; a job 3 without a parent gives 3.
    /// </summary>
    static int BaseJobOf(CsJob? csJob) => csJob == null ? 1 : csJob.ParentJobId != 0 ? csJob.ParentJobId : csJob.JobId;

    /// <summary>
    /// Guid, id and enchant level change together, since unequipping finds the slot by its Guid.
    /// Passing default, 0 and 0 returns to the job's default weapon.
    /// </summary>
    public void SetWeapon(Guid guidWeapon, int nWeaponId, int nEnchantLevel) =>
        (m_guidWeapon, m_nWeaponId, m_nWeaponEnchantLevel) = (guidWeapon, nWeaponId, nEnchantLevel);

    public void SetArmor(Guid guidArmor, int nArmorId, int nEnchantLevel) =>
        (m_guidArmor, m_nArmorId, m_nArmorEnchantLevel) = (guidArmor, nArmorId, nEnchantLevel);

    public void SetCostum(int nCostumeId, int nCostumeEffectId) => (m_nCostumeId, m_nCostumeEffectId) = (nCostumeId, nCostumeEffectId);
}
