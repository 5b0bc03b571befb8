/*
 * Tracks an ordeal quest, whose slots each hold a mission, its progress and a time limit. Init
 * builds the slots once the quest's game data is known, since each slot finds its mission through
 * the quest. Progress comes from the stored count or from the hero's present state, depending on
 * the mission type. Receivable combines it with the time limit to tell whether the slot's mission
 * can be handed in.
 */
using ClientCommon;

namespace Mrvn;

[Packet<PDHeroOrdealQuest>]
public partial class CsHeroOrdealQuest
{
    [From("questNo")] readonly CsOrdealQuest m_csOrdealQuest;
    bool m_bCompleted;
    [As("HeroOrdealQuestSlotList")] readonly List<CsHeroOrdealQuestSlot> m_listCsHeroOrdealQuestSlot = [];

    partial void Init(PDHeroOrdealQuest packet) =>
        m_listCsHeroOrdealQuestSlot.AddRange((packet.slots ?? []).Select(slot => new CsHeroOrdealQuestSlot(m_csOrdealQuest, slot)));

    public CsHeroOrdealQuestSlot? GetHeroOrdealQuestSlot(int nIndex) => m_listCsHeroOrdealQuestSlot.Find(nIndex, slot => slot.Index);
}

/// <summary>One of several missions that run in parallel. A slot without a mission is completed.</summary>
[Properties]
public partial class CsHeroOrdealQuestSlot
{
    readonly int m_nIndex;
    CsOrdealQuestMission? m_csOrdealQuestMission;
    [As(null)] int m_nProgressCount;
    /// <summary>
    /// A moment on the Time.Real clock, not a duration, so use the property for the seconds left.
    /// </summary>
    [As(null)] float m_flRemainingTime;

    public CsHeroOrdealQuestSlot(CsOrdealQuest? csOrdealQuest, PDHeroOrdealQuestSlot slot)
    {
        (m_nIndex, m_nProgressCount, RemainingTime) = (slot.index, slot.progressCount, slot.remainingTime);
        // Null if no mission is found, which IsCompleted takes as completed.
        m_csOrdealQuestMission = csOrdealQuest?.GetOrdealQuestMission(slot.index, slot.missionNo);
    }

    public bool IsCompleted => m_csOrdealQuestMission == null;

    public float RemainingTime
    {
        get => Math.Max(0, m_flRemainingTime - Time.Real);
        // 60 seconds set at 100 are stored as 160: the getter gives 30 at 130, and 0 from 160 on.
        // Zero stays 0, a moment already past.
        set => m_flRemainingTime = value == 0 ? 0 : Time.Real + value;
    }

    /// <summary>Some missions depend on the hero's current state, without any message from the server.</summary>
    public int ProgressCount
    {
        get
        {
            var hero = CsGameData.Instance.MyHeroInfo;
            // Without a mission the type is null and the stored count is returned. While no hero
            // is loaded, values taken from the hero are 0. For creatures the highest level counts,
            // so levels 4, 9 and 7 give 9, and no creatures give 0.
            return (EnOrdealQuestMissionType?)m_csOrdealQuestMission?.Type switch
            {
                EnOrdealQuestMissionType.SoulStoneLevel => (int)(hero?.SoulstoneLevelSum ?? 0),
                EnOrdealQuestMissionType.MountLevel => hero?.GetHeroMount(hero.EquippedMountId)?.Level ?? 0,
                EnOrdealQuestMissionType.CreatureLevel => CsCreatureManager
                    .Instance.HeroCreatureList.Select(creature => creature.Level)
                    .DefaultIfEmpty()
                    .Max(),
                EnOrdealQuestMissionType.WingLevel => hero?.WingLevel ?? 0,
                EnOrdealQuestMissionType.Rank => hero?.RankNo ?? 0,
                EnOrdealQuestMissionType.AchievePoint => 0,
                _ => m_nProgressCount,
            };
        }
        // Only has an effect for mission types that read the stored count.
        set => m_nProgressCount = value;
    }

    /// <summary>
    /// Either condition is enough: an auto-completable mission whose time is up, or a count that
    /// reaches the target. A completed slot has no mission and is never receivable.
    /// </summary>
    public bool Receivable => m_csOrdealQuestMission is { } mission
        && (mission.AutoCompletable && m_flRemainingTime <= Time.Real || ProgressCount >= mission.TargetCount);
}
