using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>The tutorials that guide a new hero.</summary>
public sealed class FirstLessonTests : SceneTest
{
    [Theory]
    [InlineData(true), InlineData(false)]
    public void The_first_steps_lead_to_the_first_quest(bool byKeys)
    {
        var ayla = Arrive("Ayla");
        ayla.Do(() => Settings.Set($"{ayla.HeroId}{EnTutorialType.FirstStart}", 1));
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
            Assert.Equal(byKeys && key == Key.W, Vector3.Distance(from, Place(ayla)) > .5f);
            Assert.NotEqual(EnBattleMode.Manual, ayla.Do(() => CsIngameData.Instance.AutoBattleMode));
        }
        Until(() => !ayla.Shown("PopupTutorial"));
        Assert.True(ayla.Do(() => CsMainQuestManager.Instance.Auto));
        Until(() => ayla.Do(() => Scenes.GetNode("Canvas2/PanelDialog").Get<CsPanelDialog>().IsDialogShowing));

        // The conversation continues even if the hero was fighting before.
        HearOut(ayla);
        ayla.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().NetEventBattleModeEnd());
        Steps(30);
        Assert.True(ayla.Shown("PanelDialog/Frame/ButtonCancel"));
        Assert.Empty(ayla.Errors);
    }

    [Fact]
    public void Lessons_lost_with_the_connection_are_given_again()
    {
        var ayla = Arrive("Ayla");
        ayla.Do(() => Settings.Set($"{ayla.HeroId}{EnTutorialType.FirstStart}", 1));
        ayla.Hero.IsCreateEnter = true;
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Dialog)); // has to wait
        ayla.Pull();
        Until(() => ayla.Shown("PanelModal/CommonModal/Buttons/Button1"));
        Assert.True(ayla.Do(() => CsConfiguration.Instance.GetTutorialKey(EnTutorialType.Dialog)));
    }

    [Fact]
    public void Lessons_that_were_still_waiting_when_the_player_left_are_given_again()
    {
        var ayla = Play("Ayla");
        EnTutorialType[] lessons = [EnTutorialType.Attainment, EnTutorialType.Cart];
        ayla.Do(() =>
        {
            CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().BattleMode = true;
            Array.ForEach(lessons, CsGameEventUIToUI.Instance.OnEventReferenceTutorial);
        });
        Steps(5);
        Assert.DoesNotContain(true, Due());
        ayla.Do(() => CsSceneMainUI.ReturnToIntro(EnIntroShortCutType.CharacterSelect, "test"));
        Until(() => ayla.Do(() => Scenes.Find("MainUI")) == null);
        Assert.DoesNotContain(false, Due());

        bool[] Due() => ayla.Do(() => Array.ConvertAll(lessons, CsConfiguration.Instance.GetTutorialKey));
    }

    [Fact]
    public void A_player_who_has_already_walked_is_not_taught_how()
    {
        var ayla = Arrive("Ayla");
        ayla.Do(() => Settings.Set($"{ayla.HeroId}{EnTutorialType.FirstStart}", 1));
        ayla.Hero.IsCreateEnter = true;
        Until(() => ayla.Stands);
        Hold(ayla, Key.W);
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        ayla.Do(() =>
            Assert.Equal(
                CsGameData.Instance.GetClientTutorialStepList((int)EnTutorialType.FirstStart)[1].Text,
                Scenes.GetNode("PopupTutorial/ImageFrmTuto/Text").Get<Label>().Text
            )
        );
    }

    // Escape asks whether to skip the tutorial; pressing it again answers no.
    void ThinkOfSkipping(SceneClient client)
    {
        client.App.Input.LookUp();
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
        var at = client.Do(() => InputFeed.Middle(Scenes.GetNode(target)));
        client.App.Input.LookUp();
        client.App.Input.Press(at.X, at.Y);
        Steps(2);
        client.App.Input.Release(at.X, at.Y);
        Steps(2);
    }

    [Fact]
    public void A_conversation_that_starts_during_a_tutorial_is_finished_first()
    {
        var ayla = Play("Ayla");
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventMainQuestNpcDialog());
        HearOut(ayla);
        Assert.Equal(0, ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha));
        ayla.Tap("PanelDialog/Frame/ButtonCancel");
        Until(() => ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha) == 1);
        ayla.App.Input.Tap(640, 200); // the player is about to click on somebody else
        Steps(3);
        Assert.False(ayla.Shown("PanelModal/CommonModal"));
    }

    [Fact]
    public void The_key_to_talk_works_during_a_lesson()
    {
        var bram = Data.npcs.First(npc => npc.npcId == Ids.Npc.Bram);
        var ayla = Play("Ayla", equip: hero => (hero.Sheet.ContinentId, hero.Sheet.Position) =
            (bram.continentId, new(bram.xPosition + 1, bram.yPosition, bram.zPosition + 1)));
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        Steps(40);
        Hold(ayla, Key.E);
        HearOut(ayla);
        Assert.Equal(0, ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha));
        ayla.Tap("PanelDialog/Frame/ButtonCancel");
        Until(() => ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha) == 1);
    }

    [Fact]
    public void A_player_who_uses_keys_goes_on_playing_during_a_lesson()
    {
        var ayla = Play("Ayla");
        ayla.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Steps(5);
        ayla.Do(() => Popup.Open<CsPopupTutorial>("GUI/Tutorial/PopupTutorial", layer: Scenes.GetNode("PanelToast"))!
            .SetTutorial(EnTutorialType.Attainment, 1));
        Steps(40);
        var from = Place(ayla);
        Hold(ayla, Key.W);
        Assert.True(Vector3.Distance(from, Place(ayla)) > .5f);
        Steps(30);
        ayla.App.Input.KeyDown(Key.Space);
        Until(() => ayla.Do(() => CsMyPlayer.Is(hero => hero.SkillStatus.IsStatusPlay)), seconds: 3);
        ayla.App.Input.KeyUp(Key.Space);
        Assert.True(IsReadable());
        Hold(ayla, Key.M);
        Steps(40);
        Assert.Equal((true, false), (ayla.Shown("MapArea"), IsReadable()));
        Hold(ayla, Key.Escape);
        Until(IsReadable);
        Steps(40);
        Click(ayla, "MenuList/ButtonMenuTop5");
        Until(() => !ayla.Shown("PopupTutorial"));
        Assert.False(ayla.Do(() => CsMainQuestManager.Instance.Auto)); // he has taken over

        bool IsReadable() => ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha) == 1;
    }

    [Fact]
    public void A_lesson_steps_aside_while_the_hero_is_attacked()
    {
        var ayla = Play("Ayla");
        var herd = Wildlife.Herds.First(herd => herd.MonsterId == Ids.Monster.DewSlime).Center;
        ayla.Walk(new(herd.X, herd.Y, herd.Z));
        Until(() => Vector3.Distance(ayla.Position, new(herd.X, herd.Y, herd.Z)) < 2, seconds: 60);
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        var hero = Game.People.Hero(ayla.HeroId)!;
        var slime = hero.Place!.Monsters.Values.MinBy(monster => monster.Position.DistanceTo(hero.Position))!;
        Game.Run(() =>
        {
            foreach (var other in hero.Place.Monsters.Values.Where(other => other != slime).ToList()) // a blow could hit them, too
                Game.The<global::Server.Monsters>().Remove(other);
            Game.The<global::Server.Monsters>().Hurt(slime, hero, slime.Hp - 1); // it falls before the others are back
        });
        Until(() => ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha) == 0);
        Assert.False(ayla.Do(() => CsGameEventToIngame.Instance.IsTutorialShowing));
        for (var blows = 0; ayla.Do(() => Scenes.GetNode("PopupTutorial").Rect.Alpha) == 0; blows++)
        {
            Assert.True(blows < 30, $"The slime has {slime.Hp} health left.");
            if (slime.Hp > 0)
                Hold(ayla, Key.Space);
            Steps(45);
        }
        Assert.Equal(0, slime.Hp);
    }

    [Fact]
    public void A_lesson_does_not_get_in_the_way_of_a_click()
    {
        var ayla = Play("Ayla");
        var quest = ayla.Do(() => InputFeed.Middle(Scenes.GetNode("Viewport/Content/MainQuest")));
        ayla.App.Input.Move(quest.X + 300, quest.Y);
        Steps(1);
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        for (var way = 300; way >= 0; way -= 5)
        {
            ayla.App.Input.Move(quest.X + way, quest.Y);
            Steps(1);
            for (var i = 0; i < 6 && way % 50 == 25; i++)
                ayla.App.Step(LongFrame, draws: false); // a slow machine catches up without looking at the mouse
        }
        Steps(8);
        Click(ayla, "Viewport/Content/MainQuest");
        Assert.True(ayla.Do(() => CsMainQuestManager.Instance.Auto));
        ayla.Do(() => CsMainQuestManager.Instance.StopAutoPlay(this));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
    }

    [Fact]
    public void A_lesson_does_not_stop_a_hero_who_is_being_steered()
    {
        var ayla = Play("Ayla");
        ayla.App.Input.KeyDown(Key.W);
        Steps(2);
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        Steps(90);
        Assert.False(ayla.Shown("PopupTutorial"));
        ayla.App.Input.KeyUp(Key.W);
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
    }

    /// <summary>Another lesson was in progress, so that the one on talking had to wait.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Whoever_has_talked_to_somebody_is_not_taught_how(bool byHimself)
    {
        var ayla = Play("Ayla");
        var marn = ayla.Do(() => CsGameData.Instance.GetNpcInfo(Ids.Npc.Marn)!);
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment));
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        ayla.Do(() =>
        {
            CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Dialog);
            if (byHimself)
                CsGameEventUIToUI.Instance.OnEventNpcTalk(new(marn.NpcId, marn.Name, "Sit down, this takes a while.", []));
        });
        Steps(30);
        if (byHimself)
        {
            HearOut(ayla);
            ayla.Tap("PanelDialog/Frame/ButtonCancel");
        }
        ayla.Do(() => CsGameEventToUI.Instance.OnEventNpcInteractionArea(true, marn.NpcId));
        Steps(30);
        Click(ayla, "MenuList/ButtonMenuTop5");
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventCloseAllPopup());
        Steps(90);
        Assert.Equal(!byHimself, ayla.Shown("PopupTutorial"));
    }

    /// <summary>The NPC beside the hero has thanked him, and has the next quest for him.</summary>
    [Fact]
    public void The_story_waits_while_the_player_takes_his_first_reward()
    {
        var goal = Data.attainmentEntries[0].requiredMainQuestNo;
        var done = Data.mainQuests.First(quest =>
            quest.mainQuestNo >= goal
            && quest.completionNpcId > 0
            && Data.mainQuests.Any(next => next.mainQuestNo == quest.mainQuestNo + 1 && next.startNpcId == quest.completionNpcId)
        );
        var npc = Data.npcs.First(npc => npc.npcId == done.completionNpcId);
        var ayla = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId) = (10, npc.continentId);
            hero.Sheet.Position = new(npc.xPosition + 1, npc.yPosition, npc.zPosition + 1);
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (done.mainQuestNo, true);
        });
        ayla.Do(() =>
        {
            CsGameEventUIToUI.Instance.OnEventOnClickPanelDialogAccept();
            CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment);
        });
        Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"));
        Steps(40);
        Click(ayla, "MenuList/ButtonMenuTop5");
        Steps(60);
        Assert.Equal((true, false), (ayla.Shown("PanelAttainment/Attainment"), ayla.Shown("PanelDialog/Frame")));
        ayla.Do(() => CsGameEventUIToUI.Instance.OnEventCloseAllPopup());
        Until(() => ayla.Shown("PanelDialog/Frame"));
    }

    [Fact]
    public void A_hero_about_to_use_something_is_not_taught_how()
    {
        var errand = Data.mainQuests.First(quest => quest.type == (int)EnMainQuestType.Interaction);
        var ayla = Play("Ayla", equip: hero => hero.State<MainQuests.Story>().No = errand.mainQuestNo);
        ayla.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => ayla.Do(() => CsOffers.Instance.Offer is CsOfferContinentObject));
        ayla.Do(() => CsMainQuestManager.Instance.StopAutoPlay(this));
        Steps(150); // the quest's texts would hold up the lesson
        ayla.Do(() =>
        {
            CsOffers.Instance.Accept();
            CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Interaction);
        });
        Until(() =>
        {
            Assert.False(ayla.Shown("PopupTutorial"));
            return ayla.Do(() => CsOffers.Instance.Work) != null;
        });
    }

    [Theory, InlineData("Accelerate"), InlineData("GetOff")]
    public void A_hero_on_his_first_cart_learns_to_hurry_it_unless_he_gets_off(string button)
    {
        var drive = Data.mainQuests.First(quest => quest.type == (int)EnMainQuestType.Cart);
        var ayla = Play("Ayla", equip: hero =>
        {
            hero.Sheet.Level = drive.requiredHeroLevel;
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (drive.mainQuestNo - 1, true);
        });
        ayla.Do(() =>
        {
            CsConfiguration.Instance.TutorialMissed(EnTutorialType.Cart);
            CsMainQuestManager.Instance.StartAutoPlay();
        });
        Until(() =>
        {
            ayla.Do(AutoPlayTests.AnswerTalks);
            return ayla.Shown("PopupTutorialNoBack");
        }, seconds: 60);
        Steps(30); // the player has just clicked his way through a conversation, and at the same place
        ayla.Tap("PanelSkill/ButtonCart" + button); // the hint is in front of one of them
        Until(() => !ayla.Shown("PopupTutorialNoBack"), seconds: 3);
        Until(() => ayla.Do(() => CsCartManager.Instance.MyHeroAccelerate) == (button == "Accelerate"));
        Assert.Equal(button == "Accelerate", ayla.Do(() => CsMainQuestManager.Instance.Auto)); // the quest still drives the cart
        Assert.Empty(ayla.Errors);
    }

    [Fact]
    public void A_tutorial_waits_until_the_hero_is_not_being_attacked()
    {
        var ayla = Play("Ayla");
        var player = ayla.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>());
        ayla.Do(() =>
        {
            player.BattleMode = true;
            CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment);
        });
        Steps(60);
        Assert.False(ayla.Shown("PopupTutorial"));
        ayla.Do(() => player.BattleMode = false);
        Until(() => ayla.Shown("PopupTutorial"));
        Steps(2);
        ayla.App.Input.KeyDown(Key.Escape);
        Until(() => ayla.Shown("PanelModal/CommonModal")); // skip it?
    }

    /// <summary>After accepting, the hero is taken to the mill at once, and on his return an NPC is waiting to thank him.</summary>
    [Fact]
    public void A_tutorial_waits_until_a_main_quest_dungeon_is_left_and_its_quest_completed()
    {
        var delve = Data.mainQuests.First(quest => quest.targetDungeonId > 0);
        var (giver, door) = (
            Data.npcs.First(npc => npc.npcId == delve.startNpcId),
            Data.mainQuestDungeonSteps.First(step => step.dungeonId == delve.targetDungeonId)
        );
        var ayla = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.ContinentId, hero.Sheet.Position) = (
                10,
                giver.continentId,
                new(giver.xPosition, giver.yPosition, giver.zPosition)
            );
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (delve.mainQuestNo - 1, true);
        });
        var hero = Game.People.Hero(ayla.HeroId)!;
        (Lag, var story) = (5, ayla.Do(() => CsMainQuestManager.Instance));
        ayla.Do(() =>
        {
            story.Accept();
            CsGameEventUIToUI.Instance.OnEventReferenceTutorial(EnTutorialType.Attainment);
        });
        UntilWithoutLesson(() => hero.Place is { IsContinent: false } && ayla.Stands);
        UntilWithoutLesson(() =>
        {
            Game.Run(() =>
            {
                hero.Position = new(door.targetXPosition, door.targetYPosition, door.targetZPosition);
                Game.The<MainQuestDungeon>().Moved(hero);
                Array.ForEach(hero.Place!.Monsters.Values.ToArray(), boar => Game.The<Monsters>().Hurt(boar, hero, boar.Hp));
            });
            return story.IsExecuted;
        });
        ayla.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonExit());
        UntilWithoutLesson(() => hero.Place is { IsContinent: true } && ayla.Stands);
        var since = ayla.Do(() => Time.Now);
        UntilWithoutLesson(() => ayla.Do(() => Time.Now > since + 5));
        ayla.Do(story.SendMainQuestComplete);
        Until(() => ayla.Shown("PopupTutorial"));

        void UntilWithoutLesson(Func<bool> happened) => Until(() =>
        {
            Assert.False(ayla.Shown("PopupTutorial"));
            return happened();
        }, 90);
    }

    [Fact]
    public void Todays_missions_are_explained_when_they_are_unlocked()
    {
        var ayla = Arrive("Ayla");
        ayla.Do(() =>
        {
            foreach (var step in Data.menuContentTutorialSteps)
                CsGameData.Instance.GetMenuContent(step.contentId)!.MenuContentTutorialStepList.Add(new(step));
        });
        Game.Run(() => Game.The<Growth>().GainInBattle(Game.People.Hero(ayla.HeroId)!, Numbers.NextLevelExp(1) + Numbers.NextLevelExp(2)));
        foreach (var target in (string[])["MenuList/ButtonMenuTop0", "PopupMainMenu/ImageDim/ImageBackground/List/ButtonList5/Button23"])
        {
            Until(() => ayla.Shown("PopupTutorial/ImageFrmTuto"), 600);
            Steps(4);
            Views.UiTest.Picture(ayla.App, "lesson-" + Path.GetFileName(target));
            ThinkOfSkipping(ayla);
            ayla.Tap(target);
            Steps(2);
        }
        Until(() => !ayla.Shown("PopupTutorial"));
        Until(() => ayla.Shown("TodayMission") && ayla.Hero.TodayMissionTutorialStarted);
        Assert.Empty(ayla.Errors);
    }
}
