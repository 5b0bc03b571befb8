namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Skills of heroes and monsters.</summary>
    void LoadSkills()
    {
        LoadHeroSkills();
        LoadMonsterSkills();
        LoadAbnormalStates();
    }

    /// <summary>Skills of heroes.</summary>
    void LoadHeroSkills()
    {
        Table(rows.jobSkillMasters, Store.JobSkillMasterList);
        Table(rows.jobSkills, Store.JobSkillList);
        Child(rows.jobSkillLevels, r => OwnSkill(r.jobId, r.skillId)?.JobSkillLevelList);
        Child(rows.jobSkillHits, r => OwnSkill(r.jobId, r.skillId)?.JobSkillHitList);
        Child(rows.jobChainSkills, r => OwnSkill(r.jobId, r.skillId)?.JobChainSkillList);
        Child(rows.jobChainSkillHits, r => OwnSkill(r.jobId, r.skillId)?.GetJobChainSkill(r.chainSkillId)?.JobChainSkillHitList);
        Child(rows.jobSkillLevelMasters, r => Store.GetJobSkillMaster(r.skillId)?.JobSkillLevelMasterList);
        Table(rows.jobCommonSkills, Store.JobCommonSkillList);
    }

    /// <summary>
    /// A skill of exactly this job. Data for an advanced job must not change a skill that it inherits from its predecessor.
    /// </summary>
    static CsJobSkill? OwnSkill(int nJobId, int nSkillId) =>
        Store.JobSkillList.Find((nJobId, nSkillId), skill => (skill.JobId, skill.SkillId));

    /// <summary>Skills of monsters.</summary>
    void LoadMonsterSkills()
    {
        Table(rows.monsterSkills, Store.MonsterSkillList);
        Child(rows.monsterSkillHits, r => Store.GetMonsterSkill(r.skillId)?.MonsterSkillHitList);
        Child(rows.monsterOwnSkills, r => Store.GetMonsterInfo(r.monsterId)?.MonsterOwnSkillList);
    }

    /// <summary>Lasting effects of attacks.</summary>
    void LoadAbnormalStates()
    {
        Table(rows.abnormalStates, Store.AbnormalStateList);
        Child(rows.abnormalStateLevels, r => Store.GetAbnormalState(r.abnormalStateId)?.AbnormalStateLevelList);
        Child(rows.abnormalStateRankSkillLevels, r => Store.GetAbnormalState(r.abnormalStateId)?.AbnormalStateRankSkillLevelList);
    }
}
