using Mrvn;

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
}
