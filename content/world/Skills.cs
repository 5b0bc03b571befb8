using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    const int Circle = 1, Box = 2, AtHero = 1, AtTarget = 2, Chain = 1, Normal = 2, Buff = 3;
    const int SkillLevels = 10;

    /// <summary>How hard each job hits, chosen so that monsters last equally long for all of them.</summary>
    static readonly float[] s_force = [1.2f, .88f, 1.3f, 1.25f];

    /// <summary>Five skills for each job. Skill 1 is the normal attack in three steps, skill 5 the special one on button 1.</summary>
    public void Skills()
    {
        // The quest that opens a skill when it is completed. The first two are there from the start.
        _data.jobSkillMasters += [Master(1, 0), Master(2, 0), Master(3, 5), Master(4, 8), Master(5, 10)];
        _data.jobSkillLevelMasters +=
        [
            .. from skill in _data.jobSkillMasters
            from level in Enumerable.Range(1, SkillLevels)
            select new WPDJobSkillLevelMaster
        {
            skillId = skill.skillId, level = level, nextLevelUpRequiredHeroLevel = level * 2, nextLevelUpGold = 120L * level * level,
            nextLevelUpItemId = Ids.Item.SkillPage, nextLevelUpItemCount = 1 + level / 3,
        }];

        Attack(Ids.Job.Warden, range: 2.2f, area: (3.4f, 70));
        Skill(Ids.Job.Warden, 2, cool: 6, range: 2.2f, hits: [1.1f, 1.3f], area: (3.4f, 360));
        Skill(Ids.Job.Warden, 3, cool: 18, range: 2.8f, hits: [1.4f], area: (4, 360));
        Skill(Ids.Job.Warden, 4, cool: 10, range: 7, hits: [1.9f], area: (3, 7.5f), ahead: true, dash: 5);
        Skill(Ids.Job.Warden, 5, cool: 1, range: 4, hits: [4.2f], area: (5.5f, 360));

        Attack(Ids.Job.Blade, range: 1.8f, area: (3, 70));
        Skill(Ids.Job.Blade, 2, cool: 5, range: 7, hits: [1.9f], area: (3, 7.5f), ahead: true, dash: 5);
        Skill(Ids.Job.Blade, 3, cool: 8, range: 2.4f, hits: [2.2f], area: (3.6f, 110));
        Skill(Ids.Job.Blade, 4, cool: 12, range: 2.2f, hits: [2.9f], area: (3.4f, 360));
        Skill(Ids.Job.Blade, 5, cool: 1, range: 3.8f, hits: [2.2f, 2.6f], area: (5, 360));

        Attack(Ids.Job.Archer, range: 12, area: (1.8f, 360), far: true);
        Skill(Ids.Job.Archer, 2, cool: 6, range: 13, hits: [2.1f], area: (2.4f, 360), far: true);
        Skill(Ids.Job.Archer, 3, cool: 11, range: 12, hits: [2.5f], area: (4, 360), far: true);
        Skill(Ids.Job.Archer, 4, cool: 9, range: 12, hits: [2.4f], area: (2.4f, 14), ahead: true);
        Skill(Ids.Job.Archer, 5, cool: 1, range: 13, hits: [4.6f], area: (5, 360), far: true);

        Attack(Ids.Job.Witch, range: 11, area: (2.2f, 360), far: true);
        Skill(Ids.Job.Witch, 2, cool: 6, range: 11, hits: [2.1f], area: (3, 360), far: true);
        Skill(Ids.Job.Witch, 3, cool: 12, range: 11, hits: [2.8f], area: (4.2f, 360), far: true);
        Skill(Ids.Job.Witch, 4, cool: 10, range: 4.8f, hits: [2.3f], area: (6, 360));
        Skill(Ids.Job.Witch, 5, cool: 1, range: 12, hits: [4.9f], area: (6, 360), far: true);
    }

    static WPDJobSkillMaster Master(int skill, int quest) => new() { skillId = skill, openRequiredMainQuestNo = quest };

    void Attack(int job, float range, (float Reach, float Angle) area, bool far = false)
    {
        Skill(job, 1, cool: 0, range, hits: [.9f], area, far, chain: true);
        for (var step = 1; step <= 3; step++)
        {
            _data.jobChainSkills += [new()
            {
                jobId = job, skillId = 1, chainSkillId = step, hitAreaType = Circle, hitAreaValue1 = area.Reach, hitAreaValue2 = area.Angle,
                hitAreaOffsetType = far ? AtTarget : AtHero, castConditionStartTime = step == 1 ? 0 : .3f, castConditionEndTIme = 1.4f,
            }];
            _data.jobChainSkillHits += [new()
            {
                jobId = job,
                skillId = 1,
                chainSkillId = step,
                hitId = 1,
                damageFactor = (.8f + .2f * step) * s_force[job - 1],
                acquireLak = 4,
            }];
        }
    }

    /// <param name="range">How near the hero goes to an enemy. Around himself he must reach 1.2 farther than that, or he strikes in vain at
    /// giants and at whoever stands higher, if they don't come nearer: the area is a ball around his feet.</param>
    /// <param name="ahead">It hits everybody on its way ahead. The area is then its width and length.</param>
    void Skill(int job, int skill, float cool, float range, float[] hits, (float Reach, float Angle) area, bool far = false,
        bool chain = false, bool ahead = false, float dash = 0)
    {
        _data.jobSkills += [new()
        {
            jobId = job, skillId = skill, nameKey = $"SKILL_NAME_{job}_{skill}", descriptionKey = $"SKILL_DESC_{job}_{skill}",
            type = 1, formType = chain ? Chain : Normal, isRequireTarget = true, castRange = range, hitRange = range + 1, coolTime = cool,
            heroHitType = 2, hitAreaType = ahead ? Box : Circle, hitAreaValue1 = area.Reach, hitAreaValue2 = area.Angle,
            hitAreaOffsetType = far ? AtTarget : AtHero, slotIndex = skill switch { 1 => 0, 5 => 1, _ => skill },
            castingMoveType = dash > 0 ? 1 : 0,
            castingMoveValue1 = (int)(dash * 100),
            castingMoveValue2 = dash > 0 ? 20 : 0,
            autoPriorityGroup = skill == 1 ? 2 : 1,
            autoWeight = 100,
            clientSkillIndex = skill,
        }];
        _data.jobSkillHits += [.. hits.Select((factor, i) => new WPDJobSkillHit
        {
            jobId = job, skillId = skill, hitId = i + 1, damageFactor = factor * s_force[job - 1], acquireLak = skill == 5 ? 0 : 6,
        })];
        var magical = job == Ids.Job.Witch;
        _data.jobSkillLevels += [.. Enumerable.Range(1, SkillLevels).Select(level => new WPDJobSkillLevel
        {
            jobId = job, skillId = skill, level = level, summaryKey = $"SKILL_SUMMARY_{level}", battlePower = 60L * level,
            physicalOffenseAmpAttrValueId = Value(magical ? 0 : 10000 + 800 * (level - 1)),
            magicalOffenseAmpAttrValueId = Value(magical ? 10000 + 800 * (level - 1) : 0),
            offensePointAttrValueId = Value(5 * (level - 1)),
        })];
    }
}
