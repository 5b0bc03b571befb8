using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>A new hero is led through its first steps.</summary>
public sealed class FirstLessonTests : SceneTest
{
    [Fact]
    public void What_was_begun_in_a_lesson_goes_on_after_it()
    {
        var ayla = Arrive("Ayla");
        ayla.Do(() => Settings.Set($"{ayla.HeroId}{EnTutorialType.FirstStart}", 1));
        ayla.Hero.IsCreateEnter = true;
        foreach (var target in (string[])["PanelJoystick/Joystick", "QuestPartyPanel/Quest/Scroll View/Viewport/Content/MainQuest", "PanelSkill/ButtonSkill0"])
        {
            Until(() => ayla.Shown("PopupTutorial(Clone)/ImageFrmTuto"));
            Steps(2);
            ayla.Tap(target);
            Steps(2);
        }
        Until(() => !ayla.Shown("PopupTutorial(Clone)"));
        Assert.True(ayla.Do(() => CsMainQuestManager.Instance.Auto));
        Until(() => ayla.Do(() => Scenes.GetNode("Canvas2/PanelDialog").Get<CsPanelDialog>().IsDialogShowing));
        Assert.Empty(ayla.Errors);
    }

    [Fact]
    public void Todays_missions_are_shown_to_whom_they_open()
    {
        var ayla = Arrive("Ayla");
        ayla.Do(() =>
        {
            foreach (var step in Data.menuContentTutorialSteps) CsGameData.Instance.GetMenuContent(step.contentId)!.MenuContentTutorialStepList.Add(new(step));
        });
        Game.Run(() => Game.The<Growth>().GainInBattle(Game.People.Hero(ayla.HeroId)!, Numbers.NextLevelExp(1) + Numbers.NextLevelExp(2)));
        foreach (var target in (string[])["MenuList/ButtonMenuTop0", "PopupMainMenu/ImageDim/ImageBackground/List/ButtonList5/Button23"])
        {
            Until(() => ayla.Shown("PopupTutorial(Clone)/ImageFrmTuto"), 600);
            Steps(4);
            Views.UiTest.Picture(ayla.App, "lesson-" + Path.GetFileName(target));
            ayla.Tap(target);
            Steps(2);
        }
        Until(() => !ayla.Shown("PopupTutorial(Clone)"));
        Until(() => ayla.Shown("TodayMission"));
        Assert.True(ayla.Hero.TodayMissionTutorialStarted);
        Assert.Empty(ayla.Errors);
    }
}
