/*
 * Adds the change of class to the world data: the item and the level that it asks for, four new
 * classes grown out of existing jobs, two monsters, and three trials in a row. OpenJobChanges
 * directs it all. Calling copies a parent job and its level rows, so the basic jobs must already
 * be in _data, and Trial appends one quest row per call. The third trial is then completed by
 * hand, because its fight has two possible places and its reward differs from that of the others.
 */
using WebCommon;

namespace SampleWorld;

/// <summary>
/// Changing to another class: three trials set by Ysolde, the last of them a fight against oneself, and the oath that they earn.
/// </summary>
public static class JobChangeFacts
{
    /// <summary>
    /// These numbers become the type of a trial's quest row. They are not the numbers of Lives,
    /// where Hunt is 2 and Touch is 3, so the two sets can't be exchanged.
    /// </summary>
    public const int Hunt = 1, Touch = 2, Beast = 3;

    /// <summary>The difficulties of the last trial: with the support of the guild, or alone.</summary>
    public const int OnIsland = 1, Alone = 2;

    public const int Oath = 3696;
    /// <summary>
    /// Each number serves twice, as the id of the monster and as the id of its arrangement in the
    /// last trial.
    /// </summary>
    public const int Echo = 423, FaintEcho = 424;
}

sealed partial class WorldBuilder
{
    [Feature]
    void OpenJobChanges()
    {
        // Only the requirement for the change reads this level; the two echoes below state their
        // 20 themselves and don't follow it.
        const int level = 20;
        Item(JobChangeFacts.Oath, 36, grade: 5, price: 0);
        (_data.gameConfig.jobChangeRequiredHeroLevel, _data.gameConfig.jobChangeRequiredItemId) = (level, JobChangeFacts.Oath);
        // The order of these four calls matters: each new class takes the next free job id, and
        // its text keys are built from that id, so swapping two lines swaps their ids and names.
        Calling(Ids.Job.Warden, element: 3);
        Calling(Ids.Job.Blade, element: 2);
        Calling(Ids.Job.Archer, element: 1);
        Calling(Ids.Job.Witch, element: 4);

        // The stronger echo waits in GilderWood with two attacks; the faint one, with Slam alone,
        // takes its place when the trial is held in the guild's territory.
        Monster(JobChangeFacts.Echo, "echo", level: 20, scale: 1.1f, height: 3, radius: 1, [Slam, Quake], tough: 7, alert: 12, slow: true);
        Monster(JobChangeFacts.FaintEcho, "echo", level: 20, scale: .9f, height: 3, radius: 1, [Slam], tough: Elite, alert: 12, slow: true);
        Trial(1, JobChangeFacts.Hunt, count: 12, monster: Ids.Monster.HornedGrub);
        Trial(2, JobChangeFacts.Touch, count: 3, thing: Ids.Object.PathLamp);
        // With neither monster nor thing given, GoalOf has only Ysolde to go by; the target it
        // returns is replaced just below.
        Trial(3, JobChangeFacts.Beast, count: 1);
        // Takes the row that the call above has just appended. Another Trial added in between
        // would receive the fight, the time limit and the oath instead.
        var last = _data.jobChangeQuests[^1];
        (last.targetContinentId, last.targetMonsterId, last.targetMonsterArrangeId, last.limitTime) = (
            Ids.Continent.GilderWood,
            JobChangeFacts.Echo,
            JobChangeFacts.Echo,
            240
        );
        (last.targetXPosition, last.targetYPosition, last.targetZPosition, last.targetRadius) = (-28, 8.47f, 33, 10);
        (
            last.targetGuildTerritoryYPosition,
            last.targetGuildTerritoryZPosition,
            last.targetGuildTerritoryRadius,
            last.targetGuildMonsterArrangeId
        ) = (1.4f, -8, 10, JobChangeFacts.FaintEcho);
        // Overwrites the two gold pouches that Trial gives. The oath is also
        // jobChangeRequiredItemId, so finishing the last trial hands over what the change of class
        // demands.
        last.completionItemRewardId = Reward(JobChangeFacts.Oath, 1);
        // Both rows belong to the same quest and differ in the flag: where it is set, the
        // targetGuild fields filled above apply, and where it stays false, the ordinary target
        // does.
        _data.jobChangeQuestDifficulties +=
        [
            new()
            {
                questNo = last.questNo,
                difficulty = JobChangeFacts.OnIsland,
                nameKey = "TRIAL_EASY",
                isTargetPlaceGuildTerritory = true,
            },
            new() { questNo = last.questNo, difficulty = JobChangeFacts.Alone, nameKey = "TRIAL_HARD" },
        ];
    }

    /// <summary>A class that another one develops into: a little better in everything, with an element of its own.</summary>
    void Calling(int from, int element)
    {
        const float better = 1.06f;
        // The id is one past the length of the table, so it stays unique only while job ids run
        // from 1 without gaps: after four jobs the next is 5. First throws if the parent is
        // missing.
        var (id, parent) = (_data.jobs.Length + 1, _data.jobs.First(job => job.jobId == from));
        _data.jobs += [new()
        {
            jobId = id,
            nameKey = $"JOB_NAME_{id}",
            descriptionKey = $"JOB_DESC_{id}",
            moveSpeed = parent.moveSpeed,
            walkMoveSpeed = parent.walkMoveSpeed,
            offenseType = parent.offenseType,
            elementalId = element, radius = parent.radius, parentJobId = from,
        }];
        // One row per level of the parent, read in full before the table is replaced. An
        // attrValueId of 1000 makes Value receive about 1060. A parent without level rows would
        // leave the new class without any, and no error would tell.
        _data.jobLevels += [.. _data.jobLevels.Where(row => row.jobId == from).Select(row => new WPDJobLevel
        {
            jobId = id,
            level = row.level,
            maxHpAttrValueId = Value(row.maxHpAttrValueId * better),
            physicalOffenseAttrValueId = Value(row.physicalOffenseAttrValueId * better),
            magicalOffenseAttrValueId = Value(row.magicalOffenseAttrValueId * better),
            physicalDefenseAttrValueId = Value(row.physicalDefenseAttrValueId * better),
            magicalDefenseAttrValueId = Value(row.magicalDefenseAttrValueId * better),
        })];
    }

    void Trial(int no, int type, int count, int monster = 0, int thing = 0)
    {
        // A zero for monster or thing means that the trial has no such goal. GoalOf turns the ids
        // into a continent, a spot and a radius, so a trial needs no coordinates of its own.
        var (continent, target, radius) = GoalOf(Ids.Npc.Ysolde, monster, thing);
        _data.jobChangeQuests += [new()
        {
            questNo = no,
            titleKey = $"TRIAL_NAME_{no}",
            targetTitleKey = $"TRIAL_NAME_{no}",
            targetContentKey = $"TRIAL_GOAL_{no}",
            questNpcId = Ids.Npc.Ysolde,
            startDialogueKey = $"TRIAL_ASK_{no}",
            completionDialogueKey = $"TRIAL_THANKS_{no}",
            type = type,
            isTargetOwnNation = true,
            targetContinentId = continent,
            targetXPosition = target.X,
            targetYPosition = target.Y,
            targetZPosition = target.Z,
            targetRadius = radius,
            targetMonsterId = monster,
            targetContinentObjectId = thing,
            targetCount = count,
            completionItemRewardId = Reward(Ids.Item.GoldPouch, 2),
        }];
    }
}
