/*
 * Holds the hero's mounts, all of his mount gear, and the IDs of the pieces that are equipped.
 * AddBelongings fills the three lists at login. Equipped gear is stored only as IDs and matched
 * with the gear list at each read, so it shows the current records.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Mounts and their gear.</summary>
public partial class CsMyHeroInfo
{
    public void AddHeroMounts(PDHeroMount[]? mounts, bool bClearAll)
    {
        // Null means no news and leaves the list alone, even with bClearAll; an empty array with
        // bClearAll empties it.
        if (mounts == null)
            return;
        if (bClearAll)
            m_listCsHeroMount.Clear();
        // A mount that the game data doesn't know is logged and left out, and the rest are still
        // added.
        foreach (var mount in mounts)
            if (CsGameData.Instance.GetMount(mount.mountId) == null)
                Log.Error($"[Mount] 登录包里的坐骑在 r_Mount 中不存在: mountId={mount.mountId}");
            else
                m_listCsHeroMount.Add(new(mount));
    }

    public CsHeroMount? GetHeroMount(int nMoundId) => m_listCsHeroMount.Find(nMoundId, mount => mount.Mount?.MountId);

    public void AddHeroMountGears(PDHeroMountGear[]? mountGears, bool bClearAll)
    {
        if (mountGears == null)
            return;
        if (bClearAll)
            m_listCsHeroMountGear.Clear();
        m_listCsHeroMountGear.AddRange(mountGears.Select(gear => new CsHeroMountGear(gear)));
    }

    public CsHeroMountGear? GetHeroMountGear(Guid guid) => m_listCsHeroMountGear.Find(guid, gear => gear.Id);

    public void AddEquippedMountGears(Guid[]? equippedMountGears, bool bClearAll)
    {
        if (equippedMountGears == null)
            return;
        if (bClearAll)
            m_listEquippedMountGear.Clear();
        m_listEquippedMountGear.AddRange(equippedMountGears);
    }

    /// <summary>
    /// Changes only the list of IDs; the gear record itself must come from AddHeroMountGears to be
    /// found as equipped.
    /// </summary>
    public void AddEquippedMountGear(Guid guidHeroMountGearId) => m_listEquippedMountGear.Add(guidHeroMountGearId);
    public void RemoveEquippedMountGear(Guid guidHeroMountGearId) => m_listEquippedMountGear.Remove(guidHeroMountGearId);

    /// <summary>The equipped mount gear, without IDs for which the hero has no gear.</summary>
    IEnumerable<CsHeroMountGear> EquippedMountGears => m_listEquippedMountGear.Select(GetHeroMountGear).OfType<CsHeroMountGear>();

    /// <summary>
    /// Null when the slot is empty or when the equipped ID has no gear record.
    /// </summary>
    public CsHeroMountGear? GetEquippedMountGearBySlotIndex(int nSlotIndex) =>
        EquippedMountGears.FirstOrDefault(gear => gear.MountGear?.MountGearType?.SlotIndex == nSlotIndex);
}
