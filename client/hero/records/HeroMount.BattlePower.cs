/*
 * Works out a mount's battle power and the attributes behind it. Init turns the packet's level and
 * awakening level into game data records, with fallbacks for missing ones. The setters store their
 * value and then call UpdateBattlePower, which scales AttrValues by AttrFactor and stores the sum.
 * That factor also depends on which mount is equipped, which no setter here notices, so call
 * UpdateBattlePower on the mounts concerned after a change of mount.
 */
using ClientCommon;
using WebCommon;

namespace Mrvn;

public partial class CsHeroMount
{
    partial void Init(PDHeroMount packet)
    {
        // Levels are looked up in the mount, so nothing more can be done without it. The record
        // stays, with no level and a battle power of 0.
        if (m_csMount == null)
        {
            Log.Error($"[Mount] 元数据缺 r_Mount: mountId={packet.mountId}");
            return;
        }
        m_csMountLevel = m_csMount.GetMountLevel(packet.level);
        if (m_csMountLevel == null)
        {
            Log.Error($"[Mount] r_MountLevel 缺 mountId={packet.mountId} level={packet.level}");
            // Level is read from this record, so it then reports the level found here and not the
            // one in the packet.
            m_csMountLevel = m_csMount.GetMountLevel(1);
        }
        m_csMountAwakeningLevelMaster = CsGameData.Instance.GetMountAwakeningLevelMaster(packet.awakeningLevel);
        if (m_csMountAwakeningLevelMaster == null)
        {
            Log.Warning($"[Mount] r_MountAwakeningLevelMaster 缺 awakeningLevel={packet.awakeningLevel}");
            // The factor of 1 gives the mount its full attributes even while it isn't equipped.
            // With null here, AttrValues would be empty and the battle power 0.
            m_csMountAwakeningLevelMaster = new(
                new WPDMountAwakeningLevelMaster { awakeningLevel = packet.awakeningLevel, unequippedAttrFactor = 1 }
            );
        }
        UpdateBattlePower();
    }

    public int AwakeningLevel
    {
        get => m_nAwakeningLevel;
        set
        {
            m_nAwakeningLevel = value;
            m_csMountAwakeningLevelMaster = CsGameData.Instance.GetMountAwakeningLevelMaster(value);
            UpdateBattlePower();
        }
    }

    public int PotionAttrCount
    {
        get => m_nPotionAttrCount;
        set
        {
            // Store the count first: AttrValues uses it to select the potion bonuses that go into
            // the sum.
            m_nPotionAttrCount = value;
            UpdateBattlePower();
        }
    }

    /// <summary>The proportion of its attributes that the mount gives: all of them only while it is equipped.</summary>
    public float AttrFactor => CsGameData.Instance.MyHeroInfo?.EquippedMountId == m_csMount?.MountId
        ? 1
        : m_csMountAwakeningLevelMaster?.UnequippedAttrFactor ?? 0;

    /// <summary>The mount's attributes before the factor is applied.</summary>
    public IEnumerable<(int AttrId, int Value)> AttrValues =>
        m_csMountLevel == null || m_csMountAwakeningLevelMaster == null
            ? []
            :
            [
                ((int)EnAttr.MaxHp, m_csMountLevel.MaxHp),
                ((int)EnAttr.PhysicalOffense, m_csMountLevel.PhysicalOffense),
                ((int)EnAttr.MagicalOffense, m_csMountLevel.MagicalOffense),
                ((int)EnAttr.PhysicalDefense, m_csMountLevel.PhysicalDefense),
                ((int)EnAttr.MagicalDefense, m_csMountLevel.MagicalDefense),
                .. CsGameData.Instance.GetMountPotionAttrCountList(m_nPotionAttrCount)
                    .Where(potion => potion.Attr != null).Select(potion => (potion.Attr.AttrId, potion.AttrValue?.Value ?? 0)),
            ];

    /// <summary>Each attribute is rounded down separately.</summary>
    public void UpdateBattlePower()
    {
        // With a factor of 0.5, two attributes of value 105 and battle power factor 3 give 157.5
        // each. They are cut to 157 before adding, so the sum is 314 and not 315.
        var flFactor = AttrFactor;
        m_nBattlePower = AttrValues.Sum(attr =>
            (long)MathF.Floor((long)(CsGameData.Instance.GetAttr(attr.AttrId)?.BattlePowerFactor ?? 0) * attr.Value * flFactor));
    }
}
