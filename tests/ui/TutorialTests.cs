/*
 * Plays lessons from the first hint to their end. CsTutorialUtil.FindTarget turns a path into a
 * node, and CsPopupTutorial shows a text for each step and waits until that node is pressed. Most
 * tests build a short lesson with Lesson and Step, create the popup from its template, start it
 * with SetTutorial and then count presses and EventTutorialEnd. The lesson has to be running for
 * some steps before it takes a tap, so the waits between the taps matter.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>Lessons find their targets, and only the target can be pressed.</summary>
public sealed class TutorialTests : UiTest
{
    [Theory]
    [InlineData("Canvas2/PanelToast/TextList", "TextList")]
    [InlineData("PanelModal/CommonModal", "CommonModal")]
    [InlineData("PanelToast:", "PanelToast")]
    [InlineData("CsPanelToast:PanelToast/TextList", "TextList")]
    [InlineData("PanelJoystick/Joystick", "Joystick")]
    [InlineData("Stand:Slot*[0]", "Slot01")]
    [InlineData("Stand:Slot*[1]", "Slot2")]
    [InlineData("Stand:Slot*[5]", null)]
    [InlineData("Stand:slota", "SlotA")]
    [InlineData("Nowhere/ButtonOk", null)]
    public void Targets_are_found_by_their_path(string path, string? name)
    {
        // The part before the colon names a panel, found here without its "Cs" and "(Clone)". The
        // star stands for digits: of these children only Slot01 and Slot2 match, as [0] and [1],
        // while Slot and SlotA don't. An index beyond the matches gives null, and "slota" finds
        // SlotA because case is ignored.
        var stand = new Node("CsStand(Clone)");
        foreach (var child in (string[])["Slot", "Slot01", "SlotA", "Slot2"]) _ = new Node(child, stand);
        Assert.Equal(name, CsTutorialUtil.FindTarget(path)?.Name);
    }

    [Fact]
    public void A_lesson_continues_when_its_target_is_pressed()
    {
        var (ended, pressed) = (0, 0);
        var modal = Scenes.GetNode("Canvas3").Get<CsPanelModal>("PanelModal");
        Hub.EventTutorialEnd += () => ended++;
        var target = Scenes.GetNode("Canvas/PanelMenuTop").FindAll<Button>()[0];
        // The handler only counts, so that pressed tells whether a tap got through the lesson to
        // the button.
        target.Clicked.Set(() => pressed++);
        var content = Lesson(target.Node.Name, "circle_01", "Your bag. Everything that you find lands in here.", "Press it again.");
        Steps(1);
        var lesson = App.Do(() =>
            Assets.Get<Template>("GUI/Tutorial/PopupTutorial").Create<CsPopupTutorial>(Scenes.GetNode("Canvas2/PanelToast"))
        );
        App.Do(() => lesson.SetTutorial(content, 1));
        Steps(6);
        // Six steps are too few: this early the tap must not bring up the question whether to
        // skip.
        TapTooSoon(lesson.Get<Node>("ImageFrmTuto"));
        Assert.False(modal.IsOpen);
        Steps(6);
        Picture("lesson-live");
        Assert.True(CsGameEventToIngame.Instance.IsTutorialShowing);

        // A tap beside the target asks whether to skip the lesson. The second button declines, and
        // the lesson stays at the same step without the target having been pressed.
        Tap(lesson.Get<Node>("ImageFrmTuto"));
        Assert.True(modal.IsOpen);
        Tap(modal.Node.Get("CommonModal/Buttons/Button2"));
        Assert.Equal((false, 0, true), (modal.IsOpen, pressed, lesson.Get<Node>("ImageFrmTuto").Active));

        Tap(target.Node);
        Assert.Equal((1, false), (pressed, lesson.Get<Node>("ImageFrmTuto").Active));
        Tap(target.Node); // between two steps all clicks are blocked
        Assert.Equal(1, pressed);
        Steps(8);
        Assert.Equal("Press it again.", lesson.Get<Label>("ImageFrmTuto/Text").Text);
        Tap(target.Node);
        Steps(1);
        // The variable still holds the popup; it equals null because the object has been
        // destroyed.
        Assert.Equal((2, 1, true, false), (pressed, ended, lesson == null, CsGameEventToIngame.Instance.IsTutorialShowing));
    }

    [Fact]
    public void The_question_whether_to_skip_closes_with_the_lesson()
    {
        var ended = 0;
        var modal = Scenes.GetNode("Canvas3").Get<CsPanelModal>("PanelModal");
        // Connects the request to close with the modal. Without it, the end of the lesson would be
        // raised on the hub but the question would stay open.
        Hub.EventCommonModalClose += modal.CloseCommonModal;
        Hub.EventTutorialEnd += () => ended++;
        var content = Lesson(Scenes.GetNode("Canvas/PanelMenuTop").FindAll<Button>()[0].Node.Name, "circle_01", "Your bag.");
        var lesson = App.Do(() =>
            Assets.Get<Template>("GUI/Tutorial/PopupTutorial").Create<CsPopupTutorial>(Scenes.GetNode("Canvas2/PanelToast"))
        );
        App.Do(() => lesson.SetTutorial(content, 1));
        Steps(10);
        Tap(lesson.Get<Node>("ImageFrmTuto"));
        Assert.True(modal.IsOpen);
        // The hero's death ends the lesson while the question is still waiting for an answer.
        App.Do(() => CsGameEventToUI.Instance.OnEventHeroDead(null));
        Steps(1);
        Assert.Equal((false, 1, true), (modal.IsOpen, ended, lesson == null));
    }

    [Fact]
    public void A_lesson_ends_when_the_page_that_it_explains_has_been_closed()
    {
        var goals = App.Do(() => CsUIManager.Instance.Get<CsPanelAttainment>())!;
        var opener = Scenes.GetNode("Canvas/PanelMenuTop").FindAll<Button>()[0];
        opener.Clicked.Set(goals.OpenPanelAttainment);
        var content = Lesson(opener.Node.Name, "frame", "Your goals are here.", "This is the next one.");
        // Lesson gives all steps the same target, so the second one is replaced to point into the
        // page that the first one opens.
        content.MenuContentTutorialStepList[1] = Step(2, "PanelAttainment/Attainment", "frame", "This is the next one.");
        var lesson = App.Do(() =>
            Assets.Get<Template>("GUI/Tutorial/PopupTutorial").Create<CsPopupTutorial>(Scenes.GetNode("Canvas2/PanelToast"))
        );
        App.Do(() => lesson.SetTutorial(content, 1));
        Steps(12);
        App.Do(() => App.Screen.Pixels = new(1600, 900)); // the light follows
        Steps(3);
        Tap(opener.Node);
        Steps(12);
        Assert.Equal("This is the next one.", lesson.Get<Label>("ImageFrmTuto/Text").Text);
        // The target of the current step disappears with its page. Nobody could press it any more,
        // so the lesson must end by itself.
        App.Do(goals.ClosePanelAttainment);
        Steps(2);
        Assert.True(lesson == null);
    }

    // All steps of our first lesson point at something and can be completed.
    [Fact]
    public void The_first_lesson_can_be_finished()
    {
        var ended = 0;
        Hub.EventTutorialEnd += () => ended++;
        App.Do(() => CsGameEventToUI.Instance.OnEventStartTutorial());
        Hero.Level = 1;
        Steps(60);
        // The steps come from the game data, so a step added there is tested too. Each tap must
        // lead to the next text within twelve steps, and the last one must end the lesson.
        foreach (var step in CsGameData.Instance.GetClientTutorialStepList((int)EnTutorialType.FirstStart))
        {
            Picture("lesson-" + step.Step);
            Assert.Equal(step.Text, Scenes.GetNode("PopupTutorial").Get<Label>("ImageFrmTuto/Text").Text);
            Tap(CsTutorialUtil.FindTarget(step.TargetTransformPath)!);
            Steps(12);
        }
        Assert.Equal((1, true), (ended, Scenes.FindNode("PopupTutorial") == null));
    }

    [Fact]
    public void A_lesson_on_talking_ends_when_nobody_is_nearby_any_more()
    {
        var (ended, npc) = (0, CsGameData.Instance.NpcInfoList[^1].NpcId);
        Hub.EventTutorialEnd += () => ended++;
        // The NPC has to be near before the lesson starts, so that its end can be put down to the
        // NPC going away.
        App.Do(() => CsGameEventToUI.Instance.OnEventNpcInteractionArea(true, npc));
        var lesson = App.Do(() =>
            Assets.Get<Template>("GUI/Tutorial/PopupTutorial").Create<CsPopupTutorial>(Scenes.GetNode("Canvas2/PanelToast"))
        );
        App.Do(() => lesson.SetTutorial(EnTutorialType.Dialog, 1));
        Steps(3);
        Assert.Equal((0, false), (ended, lesson == null));
        App.Do(() => CsGameEventToUI.Instance.OnEventNpcInteractionArea(false, npc));
        Steps(2);
        Assert.Equal((1, true), (ended, lesson == null));
    }

    [Fact]
    public void A_lesson_whose_template_lacks_parts_ends_at_once()
    {
        var ended = 0;
        Hub.EventTutorialEnd += () => ended++;
        var page = App.Do(() => new Node("PopupTutorial", Scenes.GetNode("Canvas2/PanelToast")));
        // The page gets a button but none of the children, such as ImageFrmTuto, that the real
        // template has. The lesson must still report its end, once, and clear the flag that says
        // it is showing.
        page.Add<Button>();
        App.Do(() => page.Add<CsPopupTutorial>().SetTutorial(EnTutorialType.Attainment, 1));
        Steps(1);
        Assert.Equal((1, true, false), (ended, page == null, CsGameEventToIngame.Instance.IsTutorialShowing));
    }

    /// <summary>
    /// Adds one step for each text to menu content 12 in the shared game data. The steps are
    /// appended and numbered from 1, so the list has to be empty before, and a second call in the
    /// same test would repeat the numbers.
    /// </summary>
    static CsMenuContent Lesson(string target, string effect, params string[] texts)
    {
        var content = CsGameData.Instance.GetMenuContent(12)!;
        foreach (var (i, text) in texts.Index())
            content.MenuContentTutorialStepList.Add(Step(i + 1, target, effect, text));
        return content;
    }

    /// <summary>
    /// The text itself serves as the key and is shown as it stands, which is why tests can compare
    /// the label with it. The content id must be that of the content used in Lesson.
    /// </summary>
    static CsMenuContentTutorialStep Step(int number, string target, string effect, string text) =>
        new(new WebCommon.WPDMenuContentTutorialStep
        {
            contentId = 12,
            step = number,
            textKey = text,
            textXPosition = 60,
            textYPosition = 60,
            effectName = effect,
            effectWidth = 8,
            effectHeight = 8,
            clickWidth = 4,
            clickHeight = 4,
            targetTransformPath = target,
        });
}
