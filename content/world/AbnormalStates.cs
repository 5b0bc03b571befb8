/*
 * Fills three tables: the states themselves and, for each row of one skill list, the state's
 * duration and strength for that job and the hit that causes it. The skills' hits must already be
 * in the data, because the last one is found by counting them.
 */
using WebCommon;

namespace SampleWorld;

sealed partial class WorldBuilder
{
    /// <summary>
    /// The after-effects of some skills, caused by their last hit: targets are stunned, can't walk, or burn. Several fires add up.
    /// </summary>
    [Feature]
    void OpenAbnormalStates()
    {
        const int stun = 1, hold = 2, burn = 4;
        // A hit of 1000 burns for 80 per second, so 240 over three seconds.
        const int fire = 800; // damage per second, in ten-thousandths of the hit
        (int Job, int Skill, int State, int Seconds)[] skills =
            [
                (Ids.Job.Warden, 3, stun, 2),
                (Ids.Job.Blade, 5, stun, 2),
                (Ids.Job.Archer, 5, stun, 2),
                (Ids.Job.Witch, 2, burn, 3),
                (Ids.Job.Witch, 4, hold, 3),
            ];

        _data.abnormalStates +=
        [
            .. new[] { stun, hold, burn }.Select(state => new WPDAbnormalState
            {
                abnormalStateId = state,
                nameKey = $"STATE_NAME_{state}",
                descriptionKey = $"STATE_DESC_{state}",
                isOverlap = state == burn,
            }),
        ];
        foreach (var (job, skill, state, seconds) in skills)
        {
            // The skill isn't part of this row, so a second stun for the same job would repeat its
            // state, job and level.
            _data.abnormalStateLevels +=
            [
                new()
                {
                    abnormalStateId = state,
                    jobId = job,
                    level = 1,
                    duration = seconds,
                    value1 = state == burn ? fire : 0,
                },
            ];
            // The count equals the last hit's id only while ids run from 1 without gaps.
            _data.jobSkillHitAbnormalStates +=
            [
                new()
                {
                    jobId = job,
                    skillId = skill,
                    hitId = _data.jobSkillHits.Count(hit => (hit.jobId, hit.skillId) == (job, skill)),
                    abnormalStateId = state,
                },
            ];
        }
    }
}
