/*
 * Holds the state of the hero's mounts and mount gear, each with a stored battle power that has to
 * be refreshed after a change. A mount keeps no separate level number: Level is read from its
 * level record, and setting it looks up another record and recalculates. Gear adds its own value
 * to that of its option attributes. UpdateOptionAttr changes one option in place and then
 * recalculates, so use it instead of calling Update on the option directly.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>
/// One of the hero's mounts. Records missing from the game data are logged and replaced, so that the other mounts can still be shown.
/// </summary>
[Packet<PDHeroMount>(Without = ["level"])]
public partial class CsHeroMount
{
    /// <summary>
    /// Can be null in spite of its type if the game data lacks the mount, hence the null checks
    /// around it.
    /// </summary>
    readonly CsMount m_csMount;
    [As(null)] CsMountLevel? m_csMountLevel;
    int m_nSatiety;
    [As(null)] long m_nBattlePower;
    int m_nAwakeningLevel;
    [As(null)] CsMountAwakeningLevelMaster? m_csMountAwakeningLevelMaster;
    int m_nAwakeningExp;
    int m_nPotionAttrCount;

    public CsMountLevel? MountLevel => m_csMountLevel;
    public CsMountAwakeningLevelMaster? MountAwakeningLevelMaster => m_csMountAwakeningLevelMaster;
    public long BattlePower => m_nBattlePower;
    /// <summary>
    /// The level determines the quality, and the mount has its own template for that quality.
    /// m_csMount needs no check here, because a level record is only ever found through a mount.
    /// </summary>
    public string? TemplateName => m_csMountLevel?.MountLevelMaster?.MountQualityMaster is { } quality
        ? m_csMount.GetMountQuality(quality.Quality)?.TemplateName
        : null;

    public int Level
    {
        // Reads 0 while there is no level record.
        get => m_csMountLevel?.MountLevelMaster?.Level ?? 0;
        set
        {
            // Unlike Init, this has no fallback to level 1: an unknown level leaves null, so Level
            // and the battle power become 0.
            m_csMountLevel = m_csMount?.GetMountLevel(value);
            UpdateBattlePower();
        }
    }
}

/// <summary>One of the hero's pieces of mount gear.</summary>
[Packet<PDHeroMountGear>]
public partial class CsHeroMountGear : CsHeroObject
{
    [From("id"), As("Id")] readonly Guid m_guid;
    readonly CsMountGear m_csMountGear;
    [From("optionAttrs")] readonly List<CsHeroMountGearOptionAttr> m_listCsHeroMountGearOptionAttr;
    [As(null)] long m_nBattlePower;

    partial void Init(PDHeroMountGear packet) => UpdateBattlePower();

    public override EnHeroObjectType HeroObjectType => EnHeroObjectType.MountGear;
    public long BattlePower => m_nBattlePower;

    public CsHeroMountGearOptionAttr? GetHeroMountGearOptionAttr(int nIndex) =>
        m_listCsHeroMountGearOptionAttr.Find(nIndex, attr => attr.Index);

    public void UpdateOptionAttr(int nIndex, PDHeroMountGearOptionAttr optionAttr)
    {
        // An index that the gear doesn't have is ignored, and the battle power then comes out
        // unchanged.
        GetHeroMountGearOptionAttr(nIndex)?.Update(optionAttr);
        UpdateBattlePower();
    }

    /// <summary>
    /// Gear worth 300 with options worth 20 and 30 gives 350. Gear missing from the game data
    /// counts as 0, but its options still count.
    /// </summary>
    public void UpdateBattlePower() =>
        m_nBattlePower = (m_csMountGear?.BattlePowerValue ?? 0) + m_listCsHeroMountGearOptionAttr.Sum(attr => attr.BattlePowerValue);
}

[Packet<PDHeroMountGearOptionAttr>]
public partial class CsHeroMountGearOptionAttr
{
    /// <summary>
    /// These three fields aren't readonly, because Update replaces them while the option object
    /// stays in its list.
    /// </summary>
    [From("grade"), As(null)] CsMountGearOptionAttrGrade m_csMountGearOptionAttrGrade;
    [As(null)] CsAttr m_csAttr;
    [From("attrValueId"), As(null)] CsAttrValueInfo m_csAttrValueInfo;

    public CsMountGearOptionAttrGrade MountGearOptionAttrGrade => m_csMountGearOptionAttrGrade;
    public CsAttr Attr => m_csAttr;
    public CsAttrValueInfo AttrValueInfo => m_csAttrValueInfo;
    public long BattlePowerValue => CsAttr.BattlePower(m_csAttr, m_csAttrValueInfo);

    public void Update(PDHeroMountGearOptionAttr packet)
    {
        // An option never changes its index, so a packet for another one must not overwrite it.
        if (packet.index != m_nIndex)
            return;
        // A temporary record does the lookups just as at construction. Its results are then copied
        // together, so grade, attribute and value always come from the same packet.
        var changed = new CsHeroMountGearOptionAttr(packet);
        (m_csMountGearOptionAttrGrade, m_csAttr, m_csAttrValueInfo) = (
            changed.m_csMountGearOptionAttrGrade,
            changed.m_csAttr,
            changed.m_csAttrValueInfo
        );
    }
}
