/*
 * Plays with altered game data to see that talks and hunts still work when a world lacks quests or
 * leaves out hunting areas. Both tests use the road's hero from Begin, one changing the client's
 * data after he has entered and the other the server's rows before.
 */
using Mrvn;
using SampleWorld;

namespace Tests.Managers;

/// <summary>Quests with game data that other publishers may have.</summary>
public sealed class OtherWorldTests : QuestRoad
{
    [Fact]
    public void People_talk_in_a_world_that_lacks_some_quests()
    {
        Begin();
        var talks = 0;
        Me.Do(() =>
        {
            var data = CsGameData.Instance;
            (data.HolyWarQuest, data.ThreatOfFarmQuest, data.MysteryBoxQuest, data.SecretLetterQuest, data.DimensionRaidQuest) =
                (null, null, null, null, null);
            // Standing right at the NPC makes the touch event possible; the handler counts how
            // often the request below raises it.
            Player.Node.Get<Agent>().Warp(data.GetNpcInfo(Ids.Npc.Marn)!.Position);
            CsGameEventToUI.Instance.EventArrivalNpcByTouch += _ => talks++;
        });
        Steps(2);
        Me.Do(() => CsGameEventToIngame.Instance.OnEventRequestNpcDialog());
        Assert.Equal(1, talks);
        AssertNoErrors();
    }

    [Fact]
    public void Monsters_without_an_area_of_their_own_are_hunted_in_the_quests()
    {
        // The radius is cleared before Begin, so the client meets these rows from the start.
        foreach (var monster in Game.Data.Rows.monsters)
            monster.questAreaRadius = 0;
        Begin(level: 20);
        Steps(30);
        // Quests without a target monster are passed over, as they would never show whether the
        // hunt finds its prey.
        var hunt = Ask(() => CsSubQuestManager.Instance.GetAcceptionSubQuestList().First(held => held.SubQuest.TargetMonster != null));
        Me.Do(() => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, hunt.SubQuest.QuestId, false));
        Until(() => Ask(() => hunt.ProgressCount) > 0, seconds: 60);
    }
}
