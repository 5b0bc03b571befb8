/*
 * Presses buttons that would send the hero elsewhere, once from inside a dungeon and once in a
 * world without portals, and collects the toast messages that follow. Both tests take their
 * buttons from one list of names and actions. Each press must give exactly one expected sentence
 * and must not start an automatic walk.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// Most pages can be opened in a dungeon. A button there that leads somewhere else must not close the page and leave the hero standing.
/// </summary>
public sealed class NoWayOutTests : BusyHero
{
    protected override void Prepare(Hero hero)
    {
        base.Prepare(hero);
        hero.Sheet.OwnDia = 1000;
    }

    [Fact]
    public void In_a_dungeon_whoever_wants_to_go_elsewhere_is_told_to_finish_it_first()
    {
        Begin(level: 30);
        // The button for guild work is among those pressed, so the hero founds a guild before he
        // goes underground.
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Settle(5);
        GoUnderground();
        // The hero must not be playing the dungeon by himself, or the button that cancels this
        // would be shown and mistaken for a walk begun by a press.
        Me.Do(() => CsDungeonManager.Instance.StopAutoPlay(this));
        var told = new List<string>();
        Me.Do(() => Hub.EventToastMessage += (_, text) => told.Add(text));
        foreach (var (button, press) in Buttons())
        {
            told.Clear();
            Me.Do(press);
            Settle(5);
            // The button's name is part of both tuples, so a failure tells which one was pressed.
            // Joining the messages also catches a second toast.
            Assert.Equal((button, "Finish the dungeon first."), (button, string.Join(" ", told)));
            Assert.False(Me.Shown("Canvas/PanelQuest/ButtonAutoCancel") || Me.Shown("PanelModal/CommonModal"), button);
        }
    }

    [Fact]
    public void Where_no_path_leads_the_hero_stays_and_the_player_is_told()
    {
        Begin(level: 30);
        var told = new List<string>();
        Me.Do(() =>
        {
            // Without portals no route between two lands can be found, while walking within a land
            // still works.
            CsGameData.Instance.PortalList.Clear();
            Hub.EventToastMessage += (_, text) => told.Add(text);
        });
        (string, Action) story = ("story", () => CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false));
        // Only buttons that lead to another land are of use here. The story gets its own entry,
        // because the one in the list also asserts that the call returns false.
        foreach (var (button, press) in Buttons().Where(way => way.Button is "new quest" or "trial").Append(story))
        {
            told.Clear();
            Me.Do(press);
            Settle(5);
            Assert.Equal((button, "No path leads there."), (button, string.Join(" ", told)));
            Assert.False(Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"), button);
        }
    }

    /// <summary>
    /// The first three actions check for themselves that the start was turned down; the last two
    /// raise events that return nothing, so only the toast and the screen tell the result.
    /// </summary>
    static IEnumerable<(string Button, Action Press)> Buttons()
    {
        yield return ("quest", () => Assert.False(CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.MainQuest, 0, false)));
        yield return ("new quest", () => Assert.False(CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, Offer, true)));
        yield return ("work for the guild", () => Assert.False(GoTo.Go(EnTodayTaskType.GuildAltar)));
        yield return ("trial", () => Hub.OnEventStartOrdealQuestMission(new(new() { type = (int)EnOrdealQuestMissionType.HolyWar })));
        yield return ("bait", () => Hub.OnEventAutoMoveFishingZone());
    }

    /// <summary>A quest in another land.</summary>
    static int Offer =>
        CsGameData.Instance.SubQuestList.First(quest => quest.StartNpc is { ContinentId: not Ids.Continent.Brookhollow }).QuestId;
}
