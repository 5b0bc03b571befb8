namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>What heroes and monsters can do.</summary>
    void LoadSkills()
    {
        LoadHeroSkills();
        LoadMonsterSkills();
        LoadAbnormalStates();
    }

    /// <summary>What heroes learn.</summary>
    void LoadHeroSkills()
    {
        Table(rows.jobSkillMasters, Store.JobSkillMasterList);
        Table(rows.jobSkills, Store.JobSkillList);
        Child(rows.jobSkillLevels, r => Store.GetJobSkill(r.jobId, r.skillId)?.JobSkillLevelList);
        Child(rows.jobSkillHits, r => Store.GetJobSkill(r.jobId, r.skillId)?.JobSkillHitList);
        Child(rows.jobChainSkills, r => Store.GetJobSkill(r.jobId, r.skillId)?.JobChainSkillList);
        Child(rows.jobChainSkillHits, r => Store.GetJobSkill(r.jobId, r.skillId)?.GetJobChainSkill(r.chainSkillId)?.JobChainSkillHitList);
        Child(rows.jobSkillLevelMasters, r => Store.GetJobSkillMaster(r.skillId)?.JobSkillLevelMasterList);
        Table(rows.jobCommonSkills, Store.JobCommonSkillList);
    }

    /// <summary>What monsters can do.</summary>
    void LoadMonsterSkills()
    {
        Table(rows.monsterSkills, Store.MonsterSkillList);
        Child(rows.monsterSkillHits, r => Store.GetMonsterSkill(r.skillId)?.MonsterSkillHitList);
        Child(rows.monsterOwnSkills, r => Store.GetMonsterInfo(r.monsterId)?.MonsterOwnSkillList);
    }

    /// <summary>What a blow leaves behind.</summary>
    void LoadAbnormalStates()
    {
        Table(rows.abnormalStates, Store.AbnormalStateList);
        Child(rows.abnormalStateLevels, r => Store.GetAbnormalState(r.abnormalStateId)?.AbnormalStateLevelList);
        Child(rows.abnormalStateRankSkillLevels, r => Store.GetAbnormalState(r.abnormalStateId)?.AbnormalStateRankSkillLevelList);
    }
}
