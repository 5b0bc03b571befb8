/*
 * Plays through the story quests in the order of the data rows with one hero. For each quest the
 * test raises him to the required level, then polls until the story has moved past it; each poll
 * calls Leads, which does whatever a player would have to do at that moment. Both sides take part:
 * levels are granted on the server, while No and Leads look at the client.
 */
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>The entire story in one go, played automatically. The player only accepts, and returns stronger when told to.</summary>
public sealed class StoryRoadTests(Xunit.Abstractions.ITestOutputHelper output) : ErrandRoad
{
    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    /// <summary>
    /// A completed story counts as the highest possible number, so that "further than this quest"
    /// also comes true for the last one.
    /// </summary>
    int No => Ask(() => Story.MainQuestState == EnMainQuestState.Completed ? int.MaxValue : Story.MainQuest!.GetMainQuestNo());

    void RiseTo(int level) => Game.Run(() =>
    {
        var hero = Game.People.Hero(_me.HeroId)!;
        // Grants the whole experience of the current level each time, so the level rises with
        // every round until the required one is reached. A hero who is already there gets nothing.
        while (hero.Sheet.Level < level)
            Game.The<Growth>().GainInBattle(hero, Game.Data.Level(hero.Sheet.Level)!.nextLevelUpExp);
    });

    [Fact]
    public void The_story_is_played_from_the_gate_to_the_fifth_light()
    {
        Drowse();
        _me = Play("Ayla");
        foreach (var quest in Data.mainQuests)
        {
            RiseTo(quest.requiredHeroLevel);
            // At quests 9, 18, 27 and so on the hero leaves and comes back, and the test goes on
            // with the new client. Progress has to survive that.
            if (quest.mainQuestNo % 9 == 0)
                _me = Return(_me);
            // Leads stands first so that it acts on every poll. It always returns true, which
            // leaves the decision to the number.
            output.WriteLine($"{quest.mainQuestNo}: {Until(() => Leads() && No > quest.mainQuestNo, seconds: 600):0} s");
        }
        Assert.Equal(int.MaxValue, No);
        // The hero has seen every view on his way, though nobody has told him to stop.
        Assert.Equal(Data.sceneryQuests.Length, Ask(() => CsIllustratedBookManager.Instance.CompletedSceneryQuestList.Count));
        AssertNoErrors();
    }

    /// <summary>
    /// Performs at most one action per poll after answering talks. The order matters: a dead hero
    /// must be revived before anything else, and an open question or a dungeon takes precedence
    /// over the quest board.
    /// </summary>
    bool Leads() => Ask(() =>
    {
        AutoPlayTests.AnswerTalks();
        // While a scene loads there is no hero to act for, so this poll does nothing.
        if (!CsIngameData.Instance.ActiveScene || CsGameData.Instance.MyHeroTransform == null)
            return true;
        if (Player.Dead)
            CsCommandEventManager.Instance.SendImmediateRevive();
        else if (CsPanelModal.IsAsking)
            App.Current.Input.Tap(Scenes.GetNode("PanelModal/CommonModal/Buttons/Button1"));
        else if (CsUIData.Instance.DungeonInNow != EnDungeon.None)
            AutoPlayTests.FightOn();
        else if (
            Scenes.FindNode("Canvas2/PanelDialog") is { } panel
            && !panel.Get<CsPanelDialog>().IsDialogShowing
            && !Story.Auto
            && Scenes.FindNode(Board + "MainQuest") is { } entry
        )
            App.Current.Input.Tap(entry);
        return true;
    });
}
