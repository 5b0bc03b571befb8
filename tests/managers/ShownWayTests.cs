using Mrvn;
using SampleWorld;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A daily hunt in another land: automatic play shows the way, and the player lets the hero follow it.</summary>
public sealed class ShownWayTests : ErrandRoad
{
    const string Ring = "PanelJoystick/Joystick";

    static CsDailyQuestManager Daily => CsDailyQuestManager.Instance;

    void Hold()
    {
        _me.App.Input.IsMouse = true;
        var at = Ask(() => InputFeed.Middle(Scenes.GetNode(Ring)));
        _me.App.Input.Press(at.X, at.Y);
    }

    void LetGo() => _me.App.Input.Release(0, 0);

    [Fact]
    public void The_hero_follows_the_shown_way_through_a_gate_while_the_ring_is_held()
    {
        const int vultures = 3;
        Game.Data.Rows.dailyQuestMissions = [.. Data.dailyQuestMissions.Where(row => row.missionId == vultures)];
        BeginAmongTheDrowsy();
        var quest = Ask(() => Daily.HeroDailyQuestList[1].Id);
        _me.Do(() => Daily.SendDailyQuestAccept(quest));
        Until(() => _me.Shown(Board + "DailyQuest02"));
        _me.Tap(Board + "DailyQuest02");
        Steps(30);
        var (start, land) = (_me.Position, _me.Hero.LocationId);
        Steps(60);
        Assert.Equal((true, start), (Ask(() => Daily.Auto), _me.Position));

        Hold();
        Until(() => _me.Stands && _me.Hero.LocationId != land, seconds: 180);
        LetGo();
        Until(() => Ask(() => Player.IsAutoPlaying));
        Hold();
        Until(() => Ask(() => CsGameEventToIngame.Instance.OnEventCheckQuestAreaInHero()), seconds: 180);
        LetGo();
        Until(() => Ask(() => Daily.GetHeroDailyQuest(quest)!.ProgressCount > 0), seconds: 120);
        AssertNoErrors();
    }
}
