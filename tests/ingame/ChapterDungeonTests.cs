/*
 * Sends a hero into the dungeons of the main quests and out again, comparing the server's view
 * (Hero.Place) with what the client shows and does. SetOutForChapter puts him on his way, and
 * BeginChapter also waits until he has arrived. Place is null while he is between two places, a
 * continent outside and something else inside, and the tests use these states to act at a chosen
 * moment. Server data is changed through Game.Run, while the player's wishes go through the
 * client's managers in Me.Do.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>The dungeons of the main quests: entering, turning back, leaving.</summary>
public sealed class ChapterDungeonTests : DungeonTest
{
    void BeginChapter(int no = 1, bool playsStory = false)
    {
        SetOutForChapter(no, playsStory);
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 40);
    }

    /// <summary>
    /// Chapters count from 1 and include only quests that have a dungeon: no = 2 takes the second
    /// such row, whatever its quest number. ElementAt throws for 0 or a number beyond the last one.
    /// </summary>
    WebCommon.WPDMainQuest ChapterQuest(int no) => Game.Data.Rows.mainQuests.Where(quest => quest.targetDungeonId > 0).ElementAt(no - 1);

    void SetOutForChapter(int no = 1, bool playsStory = false)
    {
        Me = Play("Ayla");
        Game.Run(() => Hero.State<MainQuests.Story>().No = ChapterQuest(no).mainQuestNo);
        // The story was changed only on the server. Logging in again makes the client learn of it.
        Me = LogInAnew(Me);
        Until(() => Me.Stands);
        if (playsStory)
            Me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        // Asks to leave twice, 20 steps apart, as an impatient player would. The second request
        // must not disturb the departure already begun.
        for (var i = 0; i < 2; i++)
        {
            Me.Do(() => CsMainQuestDungeonManager.Instance.ContinentExit());
            Steps(20);
        }
    }

    [Theory, InlineData(1), InlineData(30)]
    public void Turning_back_before_a_main_quest_dungeon_has_loaded_keeps_the_hero_outside(int lag)
    {
        SetOutForChapter();
        // He has left the continent but not yet entered the dungeon. Turning back has to work from
        // exactly this state.
        Assert.Null(Hero.Place);
        // The client already counts itself as being in the dungeon before the server has let the
        // hero in. Abandoning any earlier would test something else.
        Until(() => Me.Do(() => CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.MainQuest));
        Lag = lag;
        Me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        // Long enough for late answers and scenes to arrive, even with the larger lag. A wait for
        // the continent could end before they do damage.
        Steps(600);
        Assert.DoesNotContain(Log, line => line.Contains(" refused with "));
        Assert.True(Hero.Place is { IsContinent: true } && Me.Stands);
        Assert.Empty(Me.Errors);
    }

    /// <summary>The continent's scene must not ask the server to enter while the hero is still logging in.</summary>
    [Fact]
    public void A_connection_lost_while_leaving_a_main_quest_dungeon_can_be_restored()
    {
        BeginChapter();
        Me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        // The dungeon has been left and the continent not yet entered. The connection has to break
        // in this gap, one step later.
        Until(() => Hero.Place == null);
        Steps(1);
        // A wish uttered just before the connection breaks. It must be forgotten afterwards, which
        // the checks of the fishing quest and the cancel button show.
        Me.Do(() => CsGameEventUIToUI.Instance.OnEventAutoQuestStart(EnAutoStateType.Fishing, 0));
        Me.Pull();
        Until(() => Me.Shown("PanelModal/CommonModal/Buttons/Button1"));
        // Slows the new login down, so that the scene can be ready before the hero is.
        Lag = 10;
        Me.Tap("PanelModal/CommonModal/Buttons/Button1");
        Steps(90);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 40);
        Assert.False(Me.Shown("PanelModal/CommonModal"));
        Steps(9);
        Assert.False(Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.Fishing).Auto));
        Assert.False(Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"), "there is nothing to stop");
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_board_lists_the_quests_again_after_a_connection_lost_in_a_main_quest_dungeon()
    {
        BeginChapter();
        Reconnect(Me);
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Assert.True(Me.Shown("Canvas/PanelQuest/QuestPartyPanel/Quest"));
    }

    /// <summary>The second chapter's dungeon is on another continent.</summary>
    [Theory, InlineData(1, false), InlineData(2, true)]
    public void Leaving_a_main_quest_dungeon_stops_its_auto_play(int chapter, bool isWon)
    {
        BeginChapter(chapter);
        const string quests = "Canvas/PanelQuest/QuestPartyPanel/Quest";
        // Inside, the dungeon's own entry takes the place of the quest list. The list has to come
        // back outside, as checked below.
        Assert.Equal((true, false), (Me.Shown("Canvas/PanelDungeonQuest/ToggleDungeonQuest"), Me.Shown(quests)));
        Me.Do(() => CsMainQuestDungeonManager.Instance.StartAutoPlay());
        Assert.True(
            Me.Do(() => CsMainQuestDungeonManager.Instance.Auto && CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying)
        );
        // After a victory nothing here asks to leave, so the hero has to be brought out by the
        // game itself. The monsters are killed anew on each try because more may appear with the
        // next step. Without a victory, the player gives up.
        if (isWon)
            Until(() =>
            {
                KillAll();
                return Me.Do(() => CsMainQuestDungeonManager.Instance.MainQuestDungeonClear);
            }, seconds: 60);
        else
            Me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Assert.False(Me.Do(() => CsMainQuestDungeonManager.Instance.Auto || CsDungeonManager.Instance.Auto));
        Assert.True(Me.Shown(quests));
        Assert.Empty(Me.Errors);
    }

    /// <summary>Inside, the hero only fights if the player says so, and the button to stop him must not stop the story.</summary>
    [Fact]
    public void Auto_play_of_the_story_rests_during_its_dungeon()
    {
        const string stop = "Canvas/PanelQuest/ButtonAutoCancel";
        BeginChapter(playsStory: true);
        Steps(30);
        Assert.False(Me.Shown(stop), "nothing goes on");
        // The toggle is tapped only once the dungeon has a step, so that there is something to
        // fight for.
        Until(() => Me.Do(() => CsMainQuestDungeonManager.Instance.MainQuestDungeonStep != null));
        Me.Tap("PanelDungeonQuest/ToggleDungeonQuest");
        Until(() => Me.Shown(stop));
        Me.Tap(stop);
        Steps(9);
        // The button is gone and the dungeon's auto play is off, while that of the story is still
        // on. It must have survived, for the button is expected again once the hero is outside.
        Assert.Equal(
            (false, false, true),
            (Me.Shown(stop), Me.Do(() => CsMainQuestDungeonManager.Instance.Auto), Me.Do(() => CsMainQuestManager.Instance.Auto))
        );
        Me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => Hero.Place is { IsContinent: true } && Me.Shown(stop), seconds: 60);
        Assert.Empty(Me.Errors);
    }

    /// <summary>The player can already act while the screen fades. What he asks for last counts.</summary>
    [Theory, InlineData(false, false), InlineData(true, false), InlineData(false, true), InlineData(true, true)]
    public void Whoever_asks_for_a_way_while_leaving_a_main_quest_dungeon_sets_out_once_outside(bool isStopped, bool playsStory)
    {
        BeginChapter();
        var told = new List<string>();
        // Listens from before the departure, so that no message about a refused wish escapes. The
        // list must still be empty at the end.
        Me.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        Me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        // The client has finished with the dungeon, but the hero hasn't arrived outside. Wishes
        // are uttered in this gap.
        Until(() => Me.Do(() => CsDungeonManager.Instance.DungeonPlay == EnDungeonPlay.None));
        if (playsStory)
            Me.Do(() => CsGameEventUIToUI.Instance.OnEventAutoQuestStart(EnAutoStateType.MainQuest, 0));
        // Comes after the story on purpose: fishing must replace it, so the story's auto play is
        // expected to be off in all four cases.
        Me.Do(() => CsGameEventUIToUI.Instance.OnEventAutoQuestStart(EnAutoStateType.Fishing, 0));
        if (isStopped)
            Me.Tap("Canvas/PanelQuest/ButtonAutoCancel");
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        // Measured only after the arrival, since the way from the dungeon to the continent would
        // otherwise count as movement. More than 2 from here means that he has set out; if he was
        // stopped, he gets time to prove that he stays.
        var start = Me.Position;
        if (isStopped)
            Settle(60);
        else
            Until(() => Vector3.Distance(start, Me.Position) > 2);
        Assert.Equal(!isStopped, Vector3.Distance(start, Me.Position) > 2);
        Assert.Equal(!isStopped, Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"));
        Assert.Equal(!isStopped, Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.Fishing).Auto));
        Assert.False(Me.Do(() => CsMainQuestManager.Instance.Auto));
        Assert.Empty(told);
    }

    [Fact]
    public void A_hero_who_gave_up_a_main_quest_dungeon_can_enter_the_next_one_and_waits_there_for_the_first_step()
    {
        BeginChapter(1);
        // The first dungeon must have reached a step, so that the client holds something that
        // could wrongly be carried over into the next one.
        Until(() => Me.Do(() => CsMainQuestDungeonManager.Instance.MainQuestDungeonStep != null));
        // Changed only now, so the first dungeon isn't held up. In the next one the delay leaves
        // time in which no step has begun.
        foreach (var dungeon in Data.mainQuestDungeons)
            dungeon.startDelayTime = 20;
        Me.Do(() => CsMainQuestDungeonManager.Instance.SendMainQuestDungeonAbandon());
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        var next = ChapterQuest(2).mainQuestNo;
        Game.Run(() => Hero.State<MainQuests.Story>().No = next);
        Me.Do(() =>
        {
            // This time there is no new login, so the client is given the next quest by hand. It
            // has to know it before it asks to leave, and its number must match the server's.
            CsMainQuestManager.Instance.Init(new() { no = next });
            CsMainQuestDungeonManager.Instance.ContinentExit();
        });
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 60);
        Me.Do(() => CsMainQuestDungeonManager.Instance.StartAutoPlay());
        var start = Me.Position;
        Steps(60);
        // Auto play is on, yet after 60 steps the hero stands on exactly the same spot. A step
        // left over from the first dungeon would have sent him walking.
        Assert.Equal((true, start), (Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying), Me.Position));
    }
}
