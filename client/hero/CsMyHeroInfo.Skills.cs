/*
 * Fills and searches the lists of skills and potion attributes that the marks read. AddHeroSkills
 * takes what the server sends, while UpdateRankSkill picks rank skills from the game data and
 * starts them at level 1. The finders return null for an unknown id; rank skills and potion
 * attributes are looked up first, so that none is added twice.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>Job skills, rank skills and attribute potions.</summary>
public partial class CsMyHeroInfo
{
    /// <summary>
    /// Appends without a duplicate check, so the same skills must not be passed twice. JobId must
    /// already be set.
    /// </summary>
    public void AddHeroSkills(PDHeroSkill[]? heroSkills) =>
        m_listCsHeroSkill.AddRange((heroSkills ?? []).Select(skill => new CsHeroSkill(JobId, skill)));

    public CsHeroSkill? GetHeroSkill(int nSkillId) => m_listCsHeroSkill.Find(nSkillId, skill => skill.JobSkill?.SkillId);

    public void ChangeJob(int nJobId)
    {
        JobId = nJobId;
        m_listCsHeroSkill.ForEach(skill => skill.ChangeJob(nJobId));
    }

    /// <summary>Adds the skills unlocked by a rank. The hero's first active one is selected automatically.</summary>
    public void UpdateRankSkill(int nRankNo)
    {
        // Matches this exact rank, so a skipped rank needs its own call.
        foreach (var skill in CsGameData.Instance.RankActiveSkillList
            .Where(skill => skill.RequiredRankNo == nRankNo && GetHeroRankActiveSkill(skill.SkillId) == null))
        {
            m_listCsHeroRankActiveSkill.Add(new(skill.SkillId, 1));
            // The count is 1 only if the list was empty before, so later skills leave the player's
            // selection alone.
            if (m_listCsHeroRankActiveSkill.Count > 1)
                continue;
            m_nSelectedRankActiveSkillId = skill.SkillId;
            CsGameEventUIToUI.Instance.OnEventRankActiveSkillSelect();
        }
        foreach (var skill in CsGameData.Instance.RankPassiveSkillList
            .Where(skill => skill.RequiredRankNo == nRankNo && GetHeroRankPassiveSkill(skill.SkillId) == null))
            m_listCsHeroRankPassiveSkill.Add(new(skill.SkillId, 1));
    }

    public CsHeroRankActiveSkill? GetHeroRankActiveSkill(int nSkillId) =>
        m_listCsHeroRankActiveSkill.Find(nSkillId, skill => skill.SkillId);
    public CsHeroRankPassiveSkill? GetHeroRankPassiveSkill(int nSkillId) =>
        m_listCsHeroRankPassiveSkill.Find(nSkillId, skill => skill.SkillId);

    public CsHeroPotionAttr? GetHeroPotionAttr(int nPotionAttrId) =>
        m_listCsHeroPotionAttr.Find(nPotionAttrId, potion => potion.PotionAttr?.PotionAttrId);

    public void AddHeroPotionAttr(int nPotionAttrId, int nCount)
    {
        // The new count replaces the old one; it is not added.
        if (GetHeroPotionAttr(nPotionAttrId) is { } potion)
            potion.Count = nCount;
        else
            m_listCsHeroPotionAttr.Add(new(nPotionAttrId, nCount));
    }
}
