using System.Globalization;

namespace Mrvn;

// Releases skill buttons whose confirmation never arrived.
public partial class CsPanelSkill
{
    const float SkillClickStuckTime = 3;
    const float SkillCoolTimeStuckTime = 2;
    const float c_flNeverClicked = -4;

    sealed class SkillClickState
    {
        public float flClickedTime = c_flNeverClicked;
        public float flLastCoolTime;
        public float flLastCoolTimeChanged = Time.Now;
    }

    readonly Dictionary<CsHeroSkill, SkillClickState> m_dicSkillClickState = [];

    /// <summary>When a common skill or the rank skill was last clicked.</summary>
    float m_flOtherSkillClicked;

    /// <summary>The hero isn't using a skill, so no confirmation is on its way.</summary>
    static bool IsHeroFree => CsMyPlayer.Is(hero => hero.SkillStatus.IsStatusNo);

    void UpdateSkillClickWatchdog()
    {
        if (Data.MyHeroInfo == null || !IsHeroFree)
            return;
        foreach (var skill in Skills)
            if (IsSkillClickStuck(skill) || IsSkillCoolTimeStuck(skill))
                RecoverStuckSkill(skill);
        if (Time.Now - m_flOtherSkillClicked > SkillClickStuckTime)
            ReleaseOtherSkills();
    }

    /// <summary>They stay clicked while they cool down.</summary>
    void ReleaseOtherSkills()
    {
        foreach (var skill in Data.JobCommonSkillList)
            skill.IsClicked &= skill.RemainCoolTime > 0;
        m_bIsClickedRankActiveSkill &= MyHero.RankActiveSkillRemainingCoolTime > 0;
    }

    SkillClickState GetSkillClickState(CsHeroSkill skill)
    {
        if (!m_dicSkillClickState.TryGetValue(skill, out var state))
            m_dicSkillClickState.Add(skill, state = new() { flLastCoolTime = skill.RemainCoolTime });
        return state;
    }

    void MarkSkillClicked(CsHeroSkill skill)
    {
        skill.IsClicked = true;
        GetSkillClickState(skill).flClickedTime = Time.Now;
    }

    bool IsSkillClickStuck(CsHeroSkill skill) =>
        skill is { IsClicked: true, RemainCoolTime: <= 0 } && Time.Now - GetSkillClickState(skill).flClickedTime > SkillClickStuckTime;

    bool IsSkillCoolTimeStuck(CsHeroSkill skill)
    {
        if (skill.RemainCoolTime == 0)
            return false;
        var state = GetSkillClickState(skill);
        if (state.flLastCoolTime == skill.RemainCoolTime)
            return Time.Now - state.flLastCoolTimeChanged > SkillCoolTimeStuckTime;
        NoteCoolTime(skill);
        return false;
    }

    /// <summary>
    /// Also called for each new cooldown. It may be seen next where the previous one was last seen, but it hasn't stood still since then.
    /// </summary>
    void NoteCoolTime(CsHeroSkill skill)
    {
        var state = GetSkillClickState(skill);
        (state.flLastCoolTime, state.flLastCoolTimeChanged) = (skill.RemainCoolTime, Time.Now);
    }

    void RecoverStuckSkill(CsHeroSkill skill)
    {
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"RecoverStuckSkill : {skill.JobSkill!.SkillId}  coolTime : {skill.RemainCoolTime}  isClicked : {skill.IsClicked}"
            )
        );
        skill.Reset();
        DisplaySkillCoolTimeProgress(skill);
        var state = GetSkillClickState(skill);
        (state.flLastCoolTime, state.flClickedTime, state.flLastCoolTimeChanged) = (0, c_flNeverClicked, Time.Now);
    }
}
