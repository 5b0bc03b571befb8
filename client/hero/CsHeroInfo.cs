/*
 * Holds another hero's equipment, wings and attribute values, built from a server response. Both
 * constructors below go through the one that takes only a HeroInfoResponseBody; the one for the
 * field of honor first copies its record into such a response, so a single path fills the object.
 * Init turns the response's arrays into records in the lists. It uses the public Add methods,
 * which share one helper and can also append to a list later.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Full details of another hero, as of the moment when the page requested them.</summary>
[Packet<HeroInfoResponseBody>(Without = ["name", "nationId", "jobId", "level", "rankNo"])]
public partial class CsHeroInfo : CsHeroBase
{
    [From("isLoggedIn"), As("isLoggedIn")] readonly bool m_bisLoggedIn;
    [From("wings")] readonly List<int> m_listWing;
    [From("equippedWeapon"), As("HeroMainGearEquippedWeapon")] readonly CsHeroMainGear? m_csHeroMainGearEquippedWeapon;
    [From("equippedArmor"), As("HeroMainGearEquippedArmor")] readonly CsHeroMainGear? m_csHeroMainGearEquippedArmor;
    readonly List<CsHeroSubGear> m_listEquippedHeroSubGears = [];
    readonly List<CsHeroWingPart> m_listHeroWingParts = [];
    /// <summary>
    /// AddRealAttrValues keeps this list in ascending order of attribute id.
    /// </summary>
    readonly List<CsAttrValue> m_listRealAttrValues = [];

    /// <summary>
    /// The lists exist by now, because field initializers run before the constructor body. Passing
    /// true makes each call replace the contents of its list.
    /// </summary>
    partial void Init(HeroInfoResponseBody packet)
    {
        AddEquippedHeroSubGears(packet.equippedHeroSubGears, true);
        AddHeroWingPart(packet.heroWingParts, true);
        AddRealAttrValues(packet.realAttrValues, true);
    }

    /// <summary>
    /// The base constructor for this response leaves the id empty, so the caller's id is stored
    /// once the chained constructor is done.
    /// </summary>
    public CsHeroInfo(Guid guidHeroId, HeroInfoResponseBody hero) : this(hero) => m_guidHeroId = guidHeroId;

    /// <summary>A hero in the field of honor. The server doesn't say who it is.</summary>
    public CsHeroInfo(PDFieldOfHonorHero hero) : this(new HeroInfoResponseBody
    {
        name = hero.name,
        nationId = hero.nationId,
        jobId = hero.jobId,
        level = hero.level,
        rankNo = hero.rankNo,
        battlePower = hero.battlePower,
        mainGearEnchantLevelSetNo = hero.mainGearEnchantLevelSetNo,
        subGearSoulstoneLevelSetNo = hero.subGearSoulstoneLevelSetNo,
        equippedWeapon = hero.equippedWeapon,
        equippedArmor = hero.equippedArmor,
        equippedHeroSubGears = hero.equippedSubGears,
        wingStep = hero.wingStep,
        wingLevel = hero.wingLevel,
        equippedWingId = hero.equippedWingId,
        wings = hero.wings,
        heroWingParts = hero.wingParts,
        realAttrValues = hero.realAttrs,
        guildId = hero.guildId,
        guildName = hero.guildName,
        guildMemberGrade = hero.guildMemberGrade,
        displayTitleId = hero.displayTitleId,
        equippedCostumeId = hero.equippedCostumeId,
        appliedCostumeEffectId = hero.appliedCostumeEffectId,
        customPresetHair = hero.customPresetHair,
        customFaceJawHeight = hero.customFaceJawHeight,
        customFaceJawWidth = hero.customFaceJawWidth,
        customFaceJawEndHeight = hero.customFaceJawEndHeight,
        customFaceWidth = hero.customFaceWidth,
        customFaceEyebrowHeight = hero.customFaceEyebrowHeight,
        customFaceEyebrowRotation = hero.customFaceEyebrowRotation,
        customFaceEyesWidth = hero.customFaceEyesWidth,
        customFaceNoseHeight = hero.customFaceNoseHeight,
        customFaceNoseWidth = hero.customFaceNoseWidth,
        customFaceMouthHeight = hero.customFaceMouthHeight,
        customFaceMouthWidth = hero.customFaceMouthWidth,
        customBodyHeadSize = hero.customBodyHeadSize,
        customBodyArmsLength = hero.customBodyArmsLength,
        customBodyArmsWidth = hero.customBodyArmsWidth,
        customBodyChestSize = hero.customBodyChestSize,
        customBodyWaistWidth = hero.customBodyWaistWidth,
        customBodyHipsSize = hero.customBodyHipsSize,
        customBodyPelvisWidth = hero.customBodyPelvisWidth,
        customBodyLegsLength = hero.customBodyLegsLength,
        customBodyLegsWidth = hero.customBodyLegsWidth,
        customColorSkin = hero.customColorSkin,
        customColorEyes = hero.customColorEyes,
        customColorBeardAndEyebrow = hero.customColorBeardAndEyebrow,
        customColorHair = hero.customColorHair,
    })
    {
    }

    public void AddEquippedHeroSubGears(PDFullHeroSubGear[]? equippedHeroSubGears, bool bClearAll) =>
        Add(m_listEquippedHeroSubGears, equippedHeroSubGears?.Select(gear => new CsHeroSubGear(gear)), bClearAll);

    public void AddHeroWingPart(PDHeroWingPart[]? heroWingPart, bool bClearAll) =>
        Add(m_listHeroWingParts, heroWingPart?.Select(part => new CsHeroWingPart(part)), bClearAll);

    public void AddRealAttrValues(PDAttrValuePair[]? realAttrValues, bool bClearAll)
    {
        // The packet carries only attribute ids, so each one is resolved to its game data record
        // here, which the sort below then reads.
        Add(
            m_listRealAttrValues,
            realAttrValues?.Select(attr => new CsAttrValue(CsGameData.Instance.GetAttr(attr.id), attr.value)),
            bClearAll
        );
        // Sorts the whole list and not just the new part, so values appended without clearing end
        // up in order too.
        m_listRealAttrValues.Sort(SortToId);
    }

    /// <summary>
    /// A value without an attribute has a null id, which sorts before the others: ids 3, null and 1
    /// become null, 1 and 3.
    /// </summary>
    public static int SortToId(CsAttrValue a, CsAttrValue b) => Comparer<int?>.Default.Compare(a.Attr?.AttrId, b.Attr?.AttrId);

    static void Add<T>(List<T> list, IEnumerable<T>? records, bool bClearAll)
    {
        // Null leaves the list untouched, even with bClearAll, because the return comes before the
        // clearing. An empty array with bClearAll does empty the list.
        if (records == null)
            return;
        if (bClearAll)
            list.Clear();
        // The records are a lazy query, so the new objects are only created here, after the list
        // has been cleared.
        list.AddRange(records);
    }
}
