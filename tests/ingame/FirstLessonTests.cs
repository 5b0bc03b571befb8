/*
 * Leads new heroes through tutorials and checks when a lesson appears, what closes it and what it
 * must not interrupt. Lessons are started by the hero's first entry, by raising a tutorial event
 * or by the progress of a quest. The tests then wait for the popup on the client, act on the
 * control it points to and wait for the next lesson or for the popup to go. ThinkOfSkipping, Hold
 * and Click imitate the player's input and leave the lesson open unless that input completes it.
 * Some tests also change the hero or the monsters on the server to reach the right moment.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>The tutorials that guide a new hero.</summary>
public sealed class FirstLessonTests : SceneTest
{
    /// <summary>
    /// The same three lessons are passed once with keys and once with the pointer. The last one has
    /// no key, so it is clicked in both runs.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void The_first_steps_lead_to_the_first_quest(bool byKeys)
    {
        var ayla = Arrive("Ayla");
        ayla.Hero.IsCreateEnter = true;
        foreach (
            var (target, key) in ((string, Key)[])
                [("PanelJoystick/Joystick", Key.W), ("PanelSkill/ButtonSkill0", Key.Space), ("Viewport/Content/MainQuest", Key.None)]
        )
        {
            Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
            Steps(2);
            if (byKeys) ThinkOfSkipping(ayla);
            var from = Place(ayla);
            if (byKeys && key != Key.None) Hold(ayla, key);
            else Click(ayla, target);
            // Only holding W may move the hero by more than .5. Clicking the joystick or striking
            // passes the lesson but leaves him where he is.
            Assert.Equal(byKeys && key == Key.W, Vector3.Distance(from, Place(ayla)) > .5f);
            // The blow that the second lesson asks for must not leave him in a semi-automatic
            // fight, which would go on into the next lesson.
            Assert.NotEqual(EnBattleMode.Manual, ayla.Do(() => CsIngameData.Instance.AutoBattleMode));
        }
        Until(() => !ayla.Shown("PopupTutorial"));
        Assert.True(ayla.Do(() => CsMainQuestManager.Instance.Auto));
        Until(() => ayla.Do(() => Scenes.GetNode("Canvas2/PanelDialog").Get<CsPanelDialog>().IsDialogShowing));

        // The conversation continues even if the hero was fighting before.
        HearOut(ayla);
        // The end of a fight is reported while the dialog is open, and 30 steps later the dialog
        // must still be there.
        ayla.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().NetEventBattleModeEnd());
        Steps(30);
        Assert.True(ayla.Shown("PanelDialog/Frame/ButtonCancel"));
        Assert.Empty(ayla.Errors);
    }

    // Escape asks whether to skip the tutorial; pressing it again answers no.
    void ThinkOfSkipping(SceneClient client)
    {
        client.App.Input.LookUp();
        // The first press must bring up the question and the second must take it away. Waiting
        // after each press keeps the two from being handled as one, and on return the lesson goes
        // on.
        foreach (var asked in (bool[])[true, false])
        {
            client.App.Input.KeyDown(Key.Escape);
            client.App.Input.KeyUp(Key.Escape);
            Until(() => client.Shown("PanelModal/CommonModal") == asked);
        }
    }

    static Vector3 Place(SceneClient client) => client.Do(() => CsGameData.Instance.MyHeroTransform!.Position);

    void Hold(SceneClient client, Key key)
    {
        client.App.Input.KeyDown(key);
        Steps(15);
        client.App.Input.KeyUp(key);
        Steps(1);
    }

    // A real click has a moment between press and release.
    void Click(SceneClient client, string target)
    {
        // The middle is looked up just before the press, so the click lands where the control is
        // now.
        var at = client.Do(() => InputFeed.Middle(Scenes.GetNode(target)));
        client.App.Input.LookUp();
        client.App.Input.Press(at.X, at.Y);
        Steps(2);
        client.App.Input.Release(at.X, at.Y);
        Steps(2);
    }

    [Fact]
    public void A_conversation_that_starts_during_a_lesson_ends_it()
    {
        var ayla = Play("Ayla");
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventMainQuestNpcDialog());
        HearOut(ayla);
        Assert.False(ayla.Shown("PopupTutorial"));
    }

    /// <summary>Nobody could defend himself on a dark screen.</summary>
    [Fact]
    public void No_lesson_is_given_while_somebody_attacks_the_hero()
    {
        var ayla = Play("Ayla");
        var herd = Wildlife.Herds.First(herd => herd.MonsterId == Ids.Monster.DewSlime).Center;
        ayla.Walk(new(herd.X, herd.Y, herd.Z));
        Until(() => Vector3.Distance(ayla.Position, new(herd.X, herd.Y, herd.Z)) < 2, seconds: 60);
        // This first lesson is given while nobody attacks. It proves that the same call works
        // here, so that its absence later can only be due to the fight.
        Teach();
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        var hero = Game.People.Hero(ayla.HeroId)!;
        var slime = hero.Place!.Monsters.Values.MinBy(monster => monster.Position.DistanceTo(hero.Position))!;
        Game.Run(() =>
        {
            // Copied into a list first, because Remove changes the collection that is being walked
            // through.
            foreach (var other in hero.Place.Monsters.Values.Where(other => other != slime).ToList()) // they would help it
                Game.The<global::Server.Monsters>().Remove(other);
            Game.The<global::Server.Monsters>().Hurt(slime, hero, 1);
        });
        Until(() => !ayla.Shown("PopupTutorial"));
        Teach();
        // The second request comes during the fight and must show nothing for 60 steps. It isn't
        // lost, though: once the slime is removed, the lesson appears without a third request.
        Steps(60);
        Assert.False(ayla.Shown("PopupTutorial"));
        Game.Run(() => Game.The<global::Server.Monsters>().Remove(slime));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));

        void Teach() => ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
    }

    [Fact]
    public void A_hero_who_gathers_by_himself_is_not_stopped_to_learn_it()
    {
        var gather = Data.mainQuests.First(quest => quest.type == (int)EnMainQuestType.Interaction);
        var ayla = Play("Ayla", equip: hero =>
        {
            // With the quest before it completed and the required level reached, the gathering
            // quest is the next one that automatic play takes up.
            hero.Sheet.Level = gather.requiredHeroLevel;
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (gather.mainQuestNo - 1, true);
        });
        ayla.Do(() =>
        {
            // The key joins the hero's id and the tutorial's name, so the setting belongs to this
            // hero alone. It is written before automatic play starts and is thus in place when the
            // quest reaches its object.
            Settings.Set($"{ayla.HeroId}{EnTutorialType.Interaction}", 1);
            CsMainQuestManager.Instance.StartAutoPlay();
        });
        Until(() =>
        {
            ayla.Do(AutoPlayTests.AnswerTalks);
            return ayla.Do(() => CsMainQuestManager.Instance.MainQuestState == EnMainQuestState.Executed);
        }, seconds: 60);
        Assert.True(ayla.Do(() => CsMainQuestManager.Instance.Auto));
    }

    // The next lesson closes whatever is open.
    [Fact]
    public void The_lesson_on_goals_lasts_until_the_first_reward_is_taken()
    {
        var ayla = Play("Ayla", equip: hero => (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (4, 6));
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        // The lesson has two stages, the menu button and then the button that takes the reward.
        // Tapping the first opens the panel that holds the second, so the order matters.
        foreach (var target in (string[])["MenuList/ButtonMenuTop5", "PanelAttainment/Attainment/ButtonCheck"])
        {
            Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
            Steps(4);
            // Only the last part of the path is used, which gives "lesson-ButtonMenuTop5" for the
            // first target.
            Views.UiTest.Picture(ayla.App, "lesson-" + Path.GetFileName(target));
            ayla.Tap(target);
            Steps(2);
        }
        Until(() => !ayla.Shown("PopupTutorial") && ayla.Hero.RewardedAttainmentEntryNo == 1);
    }

    /// <summary>
    /// Both buttons must close the hint, but they differ in what follows. Hurrying the cart leaves
    /// the quest in charge, while getting off ends automatic play.
    /// </summary>
    [Theory, InlineData("Accelerate"), InlineData("GetOff")]
    public void A_hero_on_his_first_cart_learns_to_hurry_it(string button)
    {
        var drive = Data.mainQuests.First(quest => quest.type == (int)EnMainQuestType.Cart);
        var ayla = Play("Ayla", equip: hero =>
        {
            hero.Sheet.Level = drive.requiredHeroLevel;
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (drive.mainQuestNo - 1, true);
        });
        ayla.Do(() =>
        {
            Settings.Set($"{ayla.HeroId}{EnTutorialType.Cart}", 1);
            CsMainQuestManager.Instance.StartAutoPlay();
        });
        Until(() =>
        {
            ayla.Do(AutoPlayTests.AnswerTalks);
            return ayla.Shown("PopupTutorialNoBack");
        }, seconds: 60);
        Steps(30); // the player has just clicked his way through a conversation, and at the same place
        ayla.Tap("PanelSkill/ButtonCart" + button); // the hint is in front of one of them
        Until(() => !ayla.Shown("PopupTutorialNoBack"), seconds: 6);
        Until(() => ayla.Do(() => CsCartManager.Instance.MyHeroAccelerate) == (button == "Accelerate"));
        Assert.Equal(button == "Accelerate", ayla.Do(() => CsMainQuestManager.Instance.Auto)); // the quest still drives the cart
        Assert.Empty(ayla.Errors);
    }

    [Fact]
    public void Todays_missions_are_explained_when_they_are_unlocked()
    {
        var ayla = Arrive("Ayla");
        // The steps are added to the client's menu data before the hero gains his levels, so that
        // they are there when the menu is unlocked.
        ayla.Do(() =>
        {
            foreach (var step in Data.menuContentTutorialSteps)
                CsGameData.Instance.GetMenuContent(step.contentId)!.MenuContentTutorialStepList.Add(new(step));
        });
        // The sum of what levels 1 and 2 need takes a hero from level 1 to level 3 in one go.
        Game.Run(() => Game.The<Growth>().GainInBattle(Game.People.Hero(ayla.HeroId)!, Numbers.NextLevelExp(1) + Numbers.NextLevelExp(2)));
        foreach (var target in (string[])["MenuList/ButtonMenuTop0", "PopupMainMenu/ImageDim/ImageBackground/List/ButtonList5/Button23"])
        {
            Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"), 600);
            Steps(4);
            Views.UiTest.Picture(ayla.App, "lesson-" + Path.GetFileName(target));
            // Asking to skip and then declining must leave each stage in place, so the tap that
            // follows still counts.
            ThinkOfSkipping(ayla);
            ayla.Tap(target);
            Steps(2);
        }
        Until(() => !ayla.Shown("PopupTutorial"));
        Until(() => ayla.Shown("TodayMission") && ayla.Hero.TodayMissionTutorialStarted);
        Assert.Empty(ayla.Errors);
    }
}
