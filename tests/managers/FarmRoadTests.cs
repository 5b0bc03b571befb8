/*
 * Plays two farm quests made of several missions, starting from today's task list. Follow leads
 * the hero to the quest giver and on through the missions until a condition on the manager holds,
 * and Return in between checks that the state is kept. The first test also covers an abandoned
 * mission, one that runs out of time, and the start of a new day.
 */
using Mrvn;
using Server;

namespace Tests.Managers;

/// <summary>A day's work at home, from the list of today's tasks to the reward. Halfway through, the game crashes.</summary>
public sealed class FarmRoadTests : ErrandRoad
{
    static CsThreatOfFarmQuestManager Watch => CsThreatOfFarmQuestManager.Instance;
    static CsCreatureFarmQuestManager Farm => CsCreatureFarmQuestManager.Instance;

    [Fact]
    public void The_missions_of_the_farm_threat_are_played_one_after_another()
    {
        const EnQuestType kind = EnQuestType.ThreatOfFarm;
        const EnTodayTaskType task = EnTodayTaskType.ThreatOfFarmQuest;
        // The limit is shortened before the hero begins, so that the wait of 60 seconds further
        // down is long enough for a mission to expire.
        Game.Data.Rows.treatOfFarmQuest.monsterKillLimitTime = 40;
        BeginAmongTheDrowsy();
        Follow(task, kind, () => Watch.Monster != null);
        Until(() => Ask(() => Scenes.GetNode(Board + "ThreatOfFarm/TextTarget").Get<Label>().Text.StartsWith("Drive off")));
        Assert.True(_me.Shown(Board + "ThreatOfFarm/TextTime"));
        _me.Do(() => CsQuestKinds.Instance.Get(kind).Abandon(0));
        Until(() => Ask(() => !Watch.IsMissionExist));
        Steps(2);
        Assert.Equal((false, false), (Ask(() => Watch.Auto), _me.Shown(Board + "ThreatOfFarm")));

        Follow(task, kind, () => Watch.ProgressCount == 1 && Watch.Monster != null); // the next mission must be requested first
        _me.Do(() => Watch.StopAutoPlay(this)); // the player has no time for it
        Until(() => Ask(() => !Watch.IsMissionExist), seconds: 60);
        // The expired mission adds nothing to the progress, and the quest remains accepted, so the
        // next Follow can carry on from 1 to 2.
        Assert.Equal((1, EnQuestState.Accepted), Ask(() => (Watch.ProgressCount, Watch.QuestState)));
        Follow(task, kind, () => Watch.ProgressCount == 2);
        _me = Return(_me);
        Follow(task, kind, () => Watch.IsComplete);
        Steps(2);
        // Go returns false when the task leads nowhere, which is expected once the quest is
        // complete.
        Assert.False(Ask(() => Watch.Auto || GoTo.Go(task))); // no more today
        Assert.False(_me.Shown(Board + "ThreatOfFarm"));
        _me = Return(_me);
        Assert.True(Ask(() => Watch.IsComplete));
        // A new day clears the completed state, which had survived the return just before.
        _me.Do(() => CsNewDay.Begin(_me.Hero.CurrentDateTime.Date.AddDays(1)));
        Assert.Equal(EnQuestState.None, Ask(() => Watch.QuestState));
        AssertNoErrors();
    }

    [Fact]
    public void The_missions_of_the_creature_farm_are_played_one_after_another()
    {
        const EnQuestType kind = EnQuestType.CreatureFarm;
        const EnTodayTaskType task = EnTodayTaskType.CreatureFarm;
        BeginAmongTheDrowsy();
        Follow(task, kind, () => Farm.HeroCreatureFarmQuest is { MissionNo: 2, ProgressCount: 1 });
        _me = Return(_me);
        Assert.Equal(1, Ask(() => Farm.HeroCreatureFarmQuest!.ProgressCount));
        // A positive instance id means that a monster of the hero's own is present, so this return
        // happens in the middle of a fight mission.
        Follow(task, kind, () => Farm.HeroCreatureFarmQuest is { MonsterInstanceId: > 0 });
        _me = Return(_me);
        Follow(task, kind, () => Farm.CreatureFarmQuestState == EnCreatureFarmQuestState.Completed);
        Steps(2);
        Assert.False(Ask(() => Farm.Auto || GoTo.Go(task)));
        Assert.True(_me.Hero.GetItemCount(SampleWorld.CreatureFacts.HoneyCake) > 0);
        AssertNoErrors();
    }
}
