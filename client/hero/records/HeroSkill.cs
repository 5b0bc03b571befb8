using ClientCommon;

namespace Mrvn;

/// <summary>A skill with a cool-down after each use.</summary>
public interface ICoolingSkill
{
    int SkillId { get; }

    /// <summary>The cool-down after each use, in seconds.</summary>
    float CoolTime { get; }
    float RemainCoolTime { get; set; }

    /// <summary>Ends the cool-down.</summary>
    void Reset();
}

/// <summary>One of the hero's job skills with its level and cool-down.</summary>
[Properties]
public partial class CsHeroSkill(int nJobId, PDHeroSkill skill) : ICoolingSkill
{
    [As(null)] CsJobSkill? m_csJobSkill = CsGameData.Instance.GetJobSkill(nJobId, skill.skillId);
    [As(null)] CsJobSkillLevel? m_csJobSkillLevel = CsGameData.Instance.GetJobSkill(nJobId, skill.skillId)?.GetJobSkillLevel(skill.level);
    readonly CsJobSkillMaster? m_csJobSkillMaster = CsGameData.Instance.GetJobSkillMaster(skill.skillId);
    [As(null)] float m_flRemainCoolTime;
    [As("IsClicked")] bool m_bIsClicked;
    int m_nChainSkillSelectedIndex;

    public CsJobSkill JobSkill => m_csJobSkill!;
    public CsJobSkillLevel? JobSkillLevel => m_csJobSkillLevel;
    public int SkillLevel { set => m_csJobSkillLevel = m_csJobSkill?.GetJobSkillLevel(value); }
    public string? Summary => m_csJobSkillLevel?.Summary;
    public int FormType => m_csJobSkill?.FormType ?? 0;

    /// <summary>Whether the skill can be levelled up now: unlocked by the main quest, below its highest level and affordable.</summary>
    public bool IsLevelUp =>
        IsOpen
        && m_csJobSkillLevel is { } current && m_csJobSkillMaster is { } master
        && !master.IsMaxLevel(current.Level) && master.GetJobSkillLevelMaster(current.Level) is { } costs
        && CsGameData.Instance.MyHeroInfo is { } hero
        && hero.Level >= costs.NextLevelUpRequiredHeroLevel
        && hero.Gold >= costs.NextLevelUpGold
        && (costs.NextLevelUpItem == null || hero.GetItemCount(costs.NextLevelUpItem.ItemId) >= costs.NextLevelUpItemCount);

    /// <summary>The main quest that unlocks the skill is completed. Once there are no more main quests, all skills are unlocked.</summary>
    public bool IsOpen =>
        CsMainQuestManager.Instance.MainQuest is not { } quest || m_csJobSkillMaster?.OpenRequiredMainQuestNo < quest.MainQuestNo;

    /// <summary>A job may have data of its own for a skill that its heroes had before.</summary>
    public void ChangeJob(int nJobId)
    {
        var nLevel = m_csJobSkillLevel?.Level ?? 0;
        m_csJobSkill = CsGameData.Instance.GetJobSkill(nJobId, m_csJobSkill?.SkillId ?? 0);
        SkillLevel = nLevel;
    }

    int ICoolingSkill.SkillId => m_csJobSkill?.SkillId ?? 0;
    float ICoolingSkill.CoolTime => m_csJobSkill?.CoolTime ?? 0;
    public float RemainCoolTime { get => m_flRemainCoolTime; set => m_flRemainCoolTime = Math.Max(0, value); }

    public CsJobChainSkill? CurrentJobChainSkill => m_csJobSkill?.JobChainSkillList.ElementAtOrDefault(m_nChainSkillSelectedIndex);

    /// <summary>1 right after use, falling to 0.</summary>
    public float CoolTimeProgress => Progress(m_csJobSkill?.CoolTime);
    public float ChainSkillCoolTimeProgress => Progress(CurrentJobChainSkill?.CastConditionStartTime);

    float Progress(float? flWhole) => flWhole is > 0 ? m_flRemainCoolTime / flWhole.Value : 0;

    public void StartUseSkill(bool bChainSkill) =>
        m_flRemainCoolTime = (bChainSkill ? CurrentJobChainSkill?.CastConditionStartTime : m_csJobSkill?.CoolTime) ?? 0;

    public void Reset() => (m_nChainSkillSelectedIndex, m_bIsClicked, m_flRemainCoolTime) = (0, false, 0);
}

[Packet<PDHeroRankActiveSkill>]
public partial class CsHeroRankActiveSkill
{
    int m_nLevel;

    public CsHeroRankActiveSkill(int nSkillId, int nLevel) : this(new PDHeroRankActiveSkill { skillId = nSkillId, level = nLevel }) { }
}

[Packet<PDHeroRankPassiveSkill>]
public partial class CsHeroRankPassiveSkill
{
    [From("skillId")] readonly int m_nSkillId;
    int m_nLevel;
    [From("skillId")] readonly CsRankPassiveSkill m_csRankPassiveSkill;

    public CsHeroRankPassiveSkill(int nSkillId, int nLevel) : this(new PDHeroRankPassiveSkill { skillId = nSkillId, level = nLevel }) { }
}

[Packet<PDHeroGuildSkill>(Without = ["id"])]
public partial class CsHeroGuildSkill
{
    [From("id")] readonly CsGuildSkill m_csGuildSkill;
    int m_nLevel;

    public CsHeroGuildSkill(int nId, int nLevel) : this(new PDHeroGuildSkill { id = nId, level = nLevel }) { }

    public int Id => m_csGuildSkill?.GuildSkillId ?? 0;

    public List<CsGuildSkillLevelAttrValue?> GetGuildSkillLevelAttrValue(int nLevel) =>
        m_csGuildSkill?.GetGuildSkillLevelAttrValue(nLevel) ?? [];

    public long GetBattlePower(int nLevel) => GetGuildSkillLevelAttrValue(nLevel).Sum(value => value?.BattlePower ?? 0);
}
