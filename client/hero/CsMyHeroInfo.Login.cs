using ClientCommon;

namespace Mrvn;

/// <summary>
/// The hero at login. The fields take their values from the response automatically; this adds what the response doesn't contain.
/// </summary>
public partial class CsMyHeroInfo
{
    partial void Init(HeroLoginResponseBody packet)
    {
        TimeOffset = packet.time;
        VipPoint = packet.vipPoint;
        DailyAccessTime = packet.dailyAccessTime;
        m_nRestTime = Math.Min(packet.restTime, CsGameData.Instance.RestRewardTimeList.LastOrDefault()?.RestTime ?? 0);
        m_csParty = packet.party == null ? null : new(packet.party);
        AddHeroTodayMissions(packet.todayMissions, packet.date);
        m_listCsHeroTodayTask.AddRange((packet.todayTasks ?? []).Select(task => new CsHeroTodayTask(task, packet.date)));
        if (GetNationInstance(packet.nationId) is { } nation)
            (m_csNationInstance, m_lNationFund, m_listCsNationNoblesseInstance) = (nation, nation.Fund, nation.NationNoblesseInstanceList);
        // Until the first choice, the server may have no record of it.
        if (packet.weekendReward == null)
            (m_csHeroWeekendReward = new(new PDHeroWeekendReward())).Reset(packet.date);
        SetDungeons(packet);
    }

    /// <summary>Takes over everything the hero owns. Gear must come before the slots that refer to it.</summary>
    public void AddBelongings(HeroLoginResponseBody packet, bool bEvent)
    {
        AddHeroMainGears(packet.mainGears, bClearAll: true, bEvent, bShowRewardAcquire: false);
        SetHeroMainGearEquipped(packet.equippedWeaponId);
        SetHeroMainGearEquipped(packet.equippedArmorId);
        AddHeroSubGears(packet.subGears, true, bEvent);
        AddHeroSkills(packet.skills);
        AddMails(packet.mails);
        AddHeroMounts(packet.mounts, true);
        AddHeroMountGears(packet.mountGears, true);
        AddEquippedMountGears(packet.equippedMountGears, true);
        AddInventorySlots(packet.placedInventorySlots, bClearAll: true, bEvent, bRemove: true, bShowRewardAcquire: false);
        AddWarehouseSlots(packet.placedWarehouseSlots, true);
    }
}
