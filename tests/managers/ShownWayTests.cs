/*
 * Checks auto play that shows the way and leaves the walking to the player, who holds the
 * joystick's ring. AcceptHunt reduces the daily missions to a single hunt and accepts it, and a
 * tap on its board entry starts it. Hold and LetGo then form a pair around each stretch of the
 * way, since the pointer stays pressed in between.
 */
using Mrvn;
using SampleWorld;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A daily hunt in another land: automatic play shows the way, and the player lets the hero follow it.</summary>
public sealed class ShownWayTests : ErrandRoad
{
    const string Ring = "PanelJoystick/Joystick";

    static CsDailyQuestManager Daily => CsDailyQuestManager.Instance;

    /// <summary>
    /// Presses the middle of the ring and returns with the pointer still down. The position is
    /// asked for each time, as it depends on the current scene.
    /// </summary>
    void Hold()
    {
        _me.App.Input.IsMouse = true;
        var at = Ask(() => InputFeed.Middle(Scenes.GetNode(Ring)));
        _me.App.Input.Press(at.X, at.Y);
    }

    void LetGo() => _me.App.Input.Release(0, 0);

    /// <summary>A hunt beyond a gate.</summary>
    Guid AcceptHunt()
    {
        const int vultures = 3;
        // With one mission left, whichever daily quest is accepted has to be this hunt. It must
        // happen before the hero enters and gets his quests.
        Game.Data.Rows.dailyQuestMissions = [.. Data.dailyQuestMissions.Where(row => row.missionId == vultures)];
        BeginAmongTheDrowsy();
        // Index 1 is the second quest, which the board lists as DailyQuest02.
        var quest = Ask(() => Daily.HeroDailyQuestList[1].Id);
        _me.Do(() => Daily.SendDailyQuestAccept(quest));
        Until(() => _me.Shown(Board + "DailyQuest02"));
        return quest;
    }

    [Fact]
    public void The_ring_asks_to_be_held_only_by_a_hero_who_does_not_walk_by_himself()
    {
        AcceptHunt();
        _me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(
            EnQuestType.SubQuest,
            CsSubQuestManager.Instance.GetAcceptionSubQuestList().First().SubQuest.QuestId,
            false
        ));
        Steps(30);
        // A side quest makes the hero walk by himself: the ring is lit but doesn't ask to be held.
        Assert.Equal((true, false), (_me.Shown(Ring + "/JoystickEffect"), _me.Shown(Ring + "/JoystickEffect/TextHold")));
        _me.Tap(Board + "DailyQuest02");
        Steps(30);
        Assert.True(_me.Shown(Ring + "/JoystickEffect/TextHold"));
    }

    [Fact]
    public void The_hero_follows_the_shown_way_through_a_gate_while_the_ring_is_held()
    {
        var quest = AcceptHunt();
        _me.Tap(Board + "DailyQuest02");
        Steps(30);
        var (start, land) = (_me.Position, _me.Hero.LocationId);
        Steps(60);
        // Auto play is on, yet the hero hasn't moved during 60 steps, so the way is shown and not
        // walked.
        Assert.Equal((true, start), (Ask(() => Daily.Auto), _me.Position));

        Hold();
        Until(() => _me.Stands && _me.Hero.LocationId != land, seconds: 180);
        // The ring is released after the gate and pressed again once auto play has resumed in the
        // new land.
        LetGo();
        Until(() => Ask(() => Player.IsAutoPlaying));
        Hold();
        Until(() => Ask(() => CsGameEventToIngame.Instance.OnEventCheckQuestAreaInHero()), seconds: 180);
        // Inside the hunting area the hero fights by himself, so progress has to come with the
        // ring released.
        LetGo();
        Until(() => Ask(() => Daily.GetHeroDailyQuest(quest)!.ProgressCount > 0), seconds: 120);
        AssertNoErrors();
    }
}
