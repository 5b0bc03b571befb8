/*
 * Models a piece of main gear with its enchantment, option attributes and refinement offers, and
 * keeps its battle power up to date. The constructors lead to the packet constructor, whose Init
 * calls Update, and Update passes each part to the member that owns it. The EnchantLevel setter
 * rebuilds the base attributes and their sum, and AddOptionAttributes does the same for the
 * options. BattlePower only adds the two stored sums, so changes must go through these members and
 * not directly into the lists.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>One of the hero's weapons or pieces of armour.</summary>
[Packet<PDFullHeroMainGear>]
public partial class CsHeroMainGear : CsHeroObject
{
    [From("id"), As("Id")] readonly Guid m_guid;
    readonly CsMainGear m_csMainGear;
    int m_nEnchantLevel;
    bool m_bOwned;
    [As("OptionAttributesBattlePower")] long m_nOptionAttributesBattlePower;
    [As("BaseAttributesBattlePower")] long m_nBaseAttributesBattlePower;
    CsMainGearEnchantLevel? m_csMainGearEnchantLevel;
    [As("BaseAttrValueList")] readonly List<CsAttrValue> m_listCsAttrValueBase = [];
    [As("OptionAttrList")] readonly List<CsHeroMainGearOptionAttr> m_listCsHeroMainGearOptionAttr = [];
    /// <summary>
    /// Not readonly, because a constructor can put the caller's list here. That list is not copied,
    /// so clearing the refinements later empties it for the caller too.
    /// </summary>
    List<CsHeroMainGearRefinement> m_listCsHeroMainGearRefinement = [];

    partial void Init(PDFullHeroMainGear packet) => Update(packet);

    /// <summary>Applies a new description from the server. Slots and equipped positions keep referring to this record.</summary>
    public void Update(PDFullHeroMainGear packet)
    {
        // The id and the main gear are readonly and not touched here, so the packet must describe
        // the same piece.
        m_bOwned = packet.owned;
        EnchantLevel = packet.enchantLevel;
        AddOptionAttributes(packet.optionAttrs);
        AddHeroMainGearRefinements(packet.refinements);
    }

    /// <summary>
    /// The packet carries no refinements, so Init leaves that list empty, and it is replaced
    /// afterwards only if the caller gives one.
    /// </summary>
    public CsHeroMainGear(Guid guid, int nMainGearId, int nEnchantLevel, bool bOwned, PDHeroMainGearOptionAttr[] optionAttrs,
        List<CsHeroMainGearRefinement>? refinements = null)
        : this(
            new PDFullHeroMainGear
            {
                id = guid,
                mainGearId = nMainGearId,
                enchantLevel = nEnchantLevel,
                owned = bOwned,
                optionAttrs = optionAttrs,
            }
        ) => m_listCsHeroMainGearRefinement = refinements ?? m_listCsHeroMainGearRefinement;

    /// <summary>
    /// The typed empty array selects the other constructor, as a bare [] would fit both parameter
    /// types. The real options are added once that constructor has finished.
    /// </summary>
    public CsHeroMainGear(Guid guid, int nMainGearId, int nEnchantLevel, bool bOwned, List<CsHeroMainGearOptionAttr> optionAttrs,
        List<CsHeroMainGearRefinement>? refinements = null)
        : this(guid, nMainGearId, nEnchantLevel, bOwned, Array.Empty<PDHeroMainGearOptionAttr>(), refinements) =>
        AddOptionAttributes(optionAttrs);

    public override EnHeroObjectType HeroObjectType => EnHeroObjectType.MainGear;
    public CsMainGearEnchantLevel? MainGearEnchantLevel => m_csMainGearEnchantLevel;
    public List<CsHeroMainGearRefinement> HeroMainGearRefinementList => m_listCsHeroMainGearRefinement;

    /// <summary>Attributes offered by refinements don't count until they are applied.</summary>
    public long BattlePower => m_nOptionAttributesBattlePower + m_nBaseAttributesBattlePower;

    public int EnchantLevel
    {
        get => m_nEnchantLevel;
        set
        {
            m_nEnchantLevel = value;
            // Null if the game data has no such level. The number is kept all the same, and base
            // attributes without a value for the level count as 0.
            m_csMainGearEnchantLevel = CsGameData.Instance.GetMainGearEnchantLevel(value);
            // The same list is refilled, so whoever holds it sees the new values. Without clearing
            // it, each change of level would add the base attributes again.
            m_listCsAttrValueBase.Clear();
            foreach (var attr in m_csMainGear?.MainGearBaseAttrList ?? [])
                m_listCsAttrValueBase.Add(new(attr.Attr, attr.GetMainGearBaseAttrEnchantLevel(value)?.Value ?? 0));
            // Must come after the loop, since it adds up the fresh list: attributes worth 120 and
            // 80 give 200.
            m_nBaseAttributesBattlePower = m_listCsAttrValueBase.Sum(attr => attr.BattlePowerValue);
        }
    }

    /// <summary>
    /// Null counts as no attributes, so the piece ends up with none and not with its old ones.
    /// </summary>
    public void AddOptionAttributes(PDHeroMainGearOptionAttr[]? optionAttrs) =>
        AddOptionAttributes([.. (optionAttrs ?? []).Select(attr => new CsHeroMainGearOptionAttr(attr))]);

    public void AddOptionAttributes(List<CsHeroMainGearOptionAttr> optionAttrs)
    {
        // Replaces the options in spite of the method's name. Don't pass this gear's own list, as
        // it would be emptied before it is read.
        m_listCsHeroMainGearOptionAttr.Clear();
        m_listCsHeroMainGearOptionAttr.AddRange(optionAttrs);
        m_nOptionAttributesBattlePower = optionAttrs.Sum(attr => attr.BattlePowerValue);
    }

    public void AddHeroMainGearRefinements(PDHeroMainGearRefinement[]? refinements)
    {
        // Offers are replaced, not collected: three old ones and two new ones leave two. Null
        // leaves none.
        ClearHeroMainGearRefinements();
        m_listCsHeroMainGearRefinement.AddRange((refinements ?? []).Select(refinement => new CsHeroMainGearRefinement(refinement)));
    }

    public void ClearHeroMainGearRefinements() => m_listCsHeroMainGearRefinement.Clear();
}

[Packet<PDHeroMainGearOptionAttr>]
public partial class CsHeroMainGearOptionAttr
{
    [From("grade")] readonly CsMainGearOptionAttrGrade m_csMainGearOptionAttrGrade;
    readonly CsAttr m_csAttr;
    [From("attrValueId"), As(null)] readonly CsAttrValueInfo m_csAttrValueInfo;

    /// <summary>
    /// Value and id fall back to 0 when the game data has no record for the attribute value.
    /// </summary>
    public int Value => m_csAttrValueInfo?.Value ?? 0;
    public long AttrValueId => m_csAttrValueInfo?.AttrValueId ?? 0;
    public long BattlePowerValue => CsAttr.BattlePower(m_csAttr, m_csAttrValueInfo);
}

/// <summary>A set of option attributes that a refinement offers.</summary>
[Packet<PDHeroMainGearRefinement>]
public partial class CsHeroMainGearRefinement
{
    [From("attrs")] readonly List<CsHeroMainGearRefinementAttr> m_listCsHeroMainGearRefinementAttr;
    [As(null)] long m_nBattlePower;

    /// <summary>
    /// Added up once, from the list that the packet has already filled. The list is readonly and
    /// nothing here changes it later.
    /// </summary>
    partial void Init(PDHeroMainGearRefinement packet) => m_nBattlePower = m_listCsHeroMainGearRefinementAttr.Sum(attr => attr.BattlePower);

    public long OptionAttributesBattlePower => m_nBattlePower;
}

[Packet<PDHeroMainGearRefinementAttr>]
public partial class CsHeroMainGearRefinementAttr
{
    [From("grade"), As("Grade")] readonly CsMainGearOptionAttrGrade m_nGrade;
    readonly CsAttr m_csAttr;
    [From("attrValueId"), As(null)] readonly CsAttrValueInfo m_csAttrValueInfo;

    public int Value => m_csAttrValueInfo?.Value ?? 0;
    public long BattlePower => CsAttr.BattlePower(m_csAttr, m_csAttrValueInfo);
}
