/*
 * Describes the hero's creatures, with their levels, attributes and skills, and the creature cards
 * and shop products. A level is held both as a number and as its game data record, and the Level
 * and InjectionLevel setters keep the two in step. ValueOf and GetCreatureGrade calculate from the
 * current fields at each call, so they need no refresh after a change. The Update methods apply
 * partial messages from the server: base attributes are changed in place, while additional
 * attributes and skills are replaced as a whole.
 */
using ClientCommon;

namespace Mrvn;

[Packet<PDHeroCreature>]
public partial class CsHeroCreature
{
    /// <summary>Creatures grow in proportion to their quality, in thousandths.</summary>
    const double c_dbQualityWhole = 1000;

    readonly CsCreature m_csCreature;
    [From("level"), As(null)] int m_nCreatureLevel;
    [From("level"), As(null)] CsCreatureLevel m_csCreatureLevel;
    int m_nAdditionalOpenSkillSlotCount;
    int m_nExp;
    [As(null)] int m_nInjectionLevel;
    [From("injectionLevel"), As(null)] CsCreatureInjectionLevel m_csCreatureInjectionLevel;
    int m_nInjectionExp;
    int m_nInjectionItemCount;
    /// <summary>
    /// ValueOf scales the growth by this, and the cast drops the fraction. With base value 50,
    /// quality 750, level 3 and an increase of 5 per level, it adds 0.75 * 15 = 11.25, cut to 11,
    /// and gives 61.
    /// </summary>
    int m_nQuality;
    bool m_bCheered;
    [From("baseAttrs")] readonly List<CsHeroCreatureBaseAttr> m_listCsHeroCreatureBaseAttr;
    /// <summary>
    /// Not readonly, because UpdateCreatureAdditionalAttrs puts a new list in its place.
    /// </summary>
    [From("additionalAttrIds"), As(null)] List<int> m_listAdditionalAttrId;
    [From("skills")] readonly List<CsHeroCreatureSkill> m_listCsHeroCreatureSkill;

    public CsCreatureLevel CreatureLevel => m_csCreatureLevel;
    public CsCreatureInjectionLevel CreatureInjectionLevel => m_csCreatureInjectionLevel;
    public List<int> AdditionalAttrIdList => m_listAdditionalAttrId;

    public int Level
    {
        get => m_nCreatureLevel;
        // The ! only silences the compiler: CreatureLevel is null if the game data has no such
        // level, while the number is still kept.
        set => (m_nCreatureLevel, m_csCreatureLevel) = (value, CsGameData.Instance.GetCreatureLevel(value)!);
    }

    public int InjectionLevel
    {
        get => m_nInjectionLevel;
        set => (m_nInjectionLevel, m_csCreatureInjectionLevel) = (value, CsGameData.Instance.GetCreatureInjectionLevel(value)!);
    }

    /// <summary>
    /// Null if the creature doesn't have this attribute.
    /// </summary>
    public CsHeroCreatureBaseAttr? GetHeroCreatureBaseAttr(int nAttrId) =>
        m_listCsHeroCreatureBaseAttr.Find(nAttrId, attr => attr.CreatureBaseAttr?.Attr?.AttrId);

    /// <summary>The creature's grade: the average of its base values, rounded down.</summary>
    public int GetCreatureGrade() =>
        m_listCsHeroCreatureBaseAttr.Count == 0
            ? 0
            : m_listCsHeroCreatureBaseAttr.Sum(attr => attr.BaseValue) / m_listCsHeroCreatureBaseAttr.Count;

    /// <summary>The current value of a main bonus.</summary>
    public long ValueOf(CsHeroCreatureBaseAttr attr) =>
        attr.BaseValue
        + (long)(
            m_nQuality
            / c_dbQualityWhole
            * ((long)m_nCreatureLevel * (m_csCreature?.GetCreatureBaseAttrValue(attr.CreatureBaseAttr.Attr.AttrId)?.IncAttrValue ?? 0))
        );

    public void UpdateCreatureBaseAttrs(PDHeroCreatureBaseAttr[] creatureBaseAttrs)
    {
        // An attribute that the creature doesn't have is skipped, and those not named in the
        // message keep their values.
        foreach (var changed in creatureBaseAttrs)
            if (GetHeroCreatureBaseAttr(changed.attrId) is { } attr)
                attr.BaseValue = changed.baseValue;
    }

    public void UpdateCreatureAdditionalAttrs(int[] additionalAttrIds)
    {
        // This empties the old list as well, so fetch AdditionalAttrIdList again after the call
        // instead of keeping a reference to it.
        m_listAdditionalAttrId.Clear();
        m_listAdditionalAttrId = [.. additionalAttrIds];
    }

    public void UpdateCreatureSkills(PDHeroCreatureSkill[] creatureSkills)
    {
        // The list itself stays the same and only its contents change, so references to it remain
        // valid. The array must not be null.
        m_listCsHeroCreatureSkill.Clear();
        m_listCsHeroCreatureSkill.AddRange(creatureSkills.Select(skill => new CsHeroCreatureSkill(skill)));
    }
}

[Packet<PDHeroCreatureBaseAttr>]
public partial class CsHeroCreatureBaseAttr
{
    [From("attrId")] readonly CsCreatureBaseAttr m_csCreatureBaseAttr;
    /// <summary>
    /// GetCreatureGrade averages these with integer division: 70, 80 and 85 add up to 235 and give
    /// grade 78.
    /// </summary>
    int m_nBaseValue;
}

[Packet<PDHeroCreatureSkill>]
public partial class CsHeroCreatureSkill
{
    [From("skillId")] readonly CsCreatureSkill m_csCreatureSkill;
    [From("grade")] readonly CsCreatureSkillGrade m_csCreatureSkillGrade;
}

[Packet<PDHeroCreatureCard>]
public partial class CsHeroCreatureCard
{
    readonly CsCreatureCard m_csCreatureCard;
    int m_nCount;
}

[Packet<PDHeroCreatureCardShopRandomProduct>]
public partial class CsHeroCreatureCardShopRandomProduct
{
    [From("productId")] readonly CsCreatureCardShopRandomProduct m_csCreatureCardShopRandomProduct;
    bool m_bPurchased;
}
