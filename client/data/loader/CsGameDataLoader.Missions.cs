/*
 * Loads daily missions, mission series, daily tasks, accomplishments and titles from the rows into
 * the Store. LoadMissions runs three steps that don't look up each other's data. Within a step the
 * order matters: a reward, step or attribute row finds its parent by id or number in the Store, so
 * the parent's table is loaded first.
 */
namespace Mrvn;

public sealed partial class CsGameDataLoader
{
    /// <summary>Missions, tasks and accomplishments.</summary>
    void LoadMissions()
    {
        LoadDailyMissions();
        LoadDailyTasks();
        LoadAccomplishments();
    }

    /// <summary>Daily missions and mission series.</summary>
    void LoadDailyMissions()
    {
        Table(rows.todayMissions, Store.TodayMissionList);
        Child(rows.todayMissionRewards, r => Store.GetTodayMission(r.missionId)?.TodayMissionRewardList);
        Table(rows.seriesMissions, Store.SeriesMissionList);
        // No key is passed, so the order isn't decided here. The steps below look up their mission
        // by id, not by its place in the list.
        Sort(Store.SeriesMissionList);
        Child(rows.seriesMissionSteps, r => Store.GetSeriesMission(r.missionId)?.CsSeriesMissionStepList);
        // A row with missionId 3 and step 2 goes to step 2 of mission 3, so this has to follow the
        // loading of the steps. A missing mission or step gives null.
        Child(rows.seriesMissionStepRewards,
            r => Store.GetSeriesMission(r.missionId)?.GetSeriesMissionStep(r.step)?.SeriesMissionStepRewardList);
    }

    /// <summary>The daily tasks, and the rewards for completing many of them.</summary>
    void LoadDailyTasks()
    {
        Table(rows.todayTaskCategories, Store.TodayTaskCategoryList);
        Table(rows.todayTasks, Store.TodayTaskList);
        Sort(Store.TodayTaskList);
        Child(rows.todayTaskAvailableRewards, r => Store.GetTodayTask(r.taskId)?.TodayTaskAvailableRewardList);
        Table(rows.achievementRewards, Store.AchievementRewardList);
        // Entries are matched by rewardNo, the number of the achievement reward they belong to.
        Child(rows.achievementRewardEntries, r => Store.GetAchievementReward(r.rewardNo)?.AchievementRewardEntryList);
        Table(rows.taskConsignments, Store.TaskConsignmentList);
        Child(rows.taskConsignmentAvailableRewards, r => Store.GetTaskConsignment(r.consignmentId)?.TaskConsignmentAvailableRewardList);
        Child(rows.taskConsignmentExpRewards, r => Store.GetTaskConsignment(r.consignmentId)?.TaskConsignmentExpRewardList);
    }

    /// <summary>The hero's accomplishments and titles.</summary>
    void LoadAccomplishments()
    {
        Table(rows.attainmentEntries, Store.AttainmentEntryList);
        Child(rows.attainmentEntryRewards, r => Store.GetAttainmentEntry(r.entryNo)?.AttainmentEntryRewardList);
        Table(rows.titleCategories, Store.TitleCategoryList);
        Table(rows.titleTypes, Store.TitleTypeList);
        Table(rows.titleGrades, Store.TitleGradeList);
        Table(rows.titles, Store.TitleList);
        Sort(Store.TitleList);
        Child(rows.titleActiveAttrs, r => Store.GetTitle(r.titleId)?.TitleActiveAttrList);
        Child(rows.titlePassiveAttrs, r => Store.GetTitle(r.titleId)?.TitlePassiveAttrList);
        // Clearing drops whatever an earlier load left in the dictionary.
        Store.AccomplishmentPointRewardDictionary.Clear();
        Table(rows.accomplishmentCategories, Store.AccomplishmentCategoryList);
        Table(rows.accomplishments, Store.AccomplishmentList);
        Store.AccomplishmentLevelList.Clear();
    }
}
