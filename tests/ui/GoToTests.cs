/*
 * Calls GoTo.Go with daily tasks and opening missions and checks its result together with the last
 * thing it caused. The constructor subscribes to three hub events that write opened popups,
 * started quests and toasts as strings into one list, so one comparison tells where a call led.
 * The tests prepare the hero's level, nation or dungeon first and then call Go inside App.Do.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>"Go" on a task or mission leads to where it is done.</summary>
public sealed class GoToTests : UiTest
{
    /// <summary>
    /// A single named box per popup will do, as the tests look at the events and not at the popups'
    /// contents.
    /// </summary>
    static readonly TextSource s_own = new()
    {
        ["GUI/PopupSubGear/SubGearList.ui"] = "box SubGearList",
        ["GUI/PopupSubGear/SubGearLevelUp.ui"] = "box SubGearLevelUp",
        ["GUI/PopupDungeon/PopupDungeonCategory.ui"] = "box PopupDungeonCategory",
        ["GUI/PopupDailyQuest/DailyQuest.ui"] = "box DailyQuest",
    };

    readonly List<string> _led = [];

    public GoToTests() : base(s_own)
    {
        Hub.EventPopupOpen += (menu, tab, _) => _led.Add($"{menu} {tab}");
        Hub.EventAutoQuestStart += (state, _) => _led.Add($"plays {state}");
        Hub.EventToastMessage += (_, text) => _led.Add(text);
        // Go refuses a dungeon when this differs from the hero's nation, so the dungeon cases need
        // the two to be equal.
        Hero.InitEntranceLocationParam = Hero.Nation!.NationId;
    }

    [Theory]
    [InlineData(EnTodayTaskType.DailyQuest, 30, "DailyQuest DailyQuest")]
    [InlineData(EnTodayTaskType.ExpDungeon, 30, "Dungeon IndividualDungeon")]
    [InlineData(EnTodayTaskType.AnkouTomb, 30, "Dungeon TimeLimitDungeon")]
    [InlineData(EnTodayTaskType.SafeTimeEvent, 30, "")]
    public void Tasks_lead_to_their_place(EnTodayTaskType task, int level, string where)
    {
        Hero.Level = level;
        // The tuple runs Go before it reads the list. An empty place stands for a refusal: false,
        // and nothing recorded.
        Assert.Equal((where != "", where), (App.Do(() => GoTo.Go(task)), _led.LastOrDefault("")));
    }

    [Fact]
    public void Heroes_below_the_level_continue_the_story()
    {
        Hero.Level = 1;
        Assert.True(App.Do(() => GoTo.Go(EnTodayTaskType.FishingQuest)));
        Assert.Equal("plays MainQuest", _led.LastOrDefault(""));
    }

    [Theory]
    [InlineData(EnOpen7DayMissionType.Level, "plays MainQuest")]
    [InlineData(EnOpen7DayMissionType.SubGearLevel, "SubGear SubGearLevelUp")]
    [InlineData(EnOpen7DayMissionType.Rank, "Class Class")]
    public void Missions_lead_to_their_place(EnOpen7DayMissionType mission, string where) =>
        Assert.Equal((true, where), (App.Do(() => GoTo.Go(mission)), _led.LastOrDefault("")));

    [Fact]
    public void Dungeons_are_closed_in_foreign_nations()
    {
        Hero.InitEntranceLocationParam++;
        Assert.Equal(
            (false, "You can only enter dungeons from your own nation."),
            (App.Do(() => GoTo.Go(EnTodayTaskType.ExpDungeon)), _led.LastOrDefault(""))
        );
    }

    [Theory]
    [InlineData(EnTodayTaskType.SoulCoveter)]
    [InlineData(EnTodayTaskType.FishingQuest)]
    public void A_hero_in_a_dungeon_has_to_finish_it_first(EnTodayTaskType task)
    {
        Hero.Level = 30;
        App.Do(() => CsUIData.Instance.DungeonInNow = EnDungeon.GoldDungeon);
        Assert.False(App.Do(() => GoTo.Go(task)));
        // Comparing the whole list also rules out a popup opened beside the toast.
        Assert.Equal(["Finish the dungeon first."], _led);
    }
}
