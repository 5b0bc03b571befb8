/*
 * Lets a hero finish a main quest that Bram both gives and ends, and checks what is on the screen
 * when the next quest is due. The story is set to a finished quest, the talk is clicked through
 * with Space, and the test then waits for the event that continues with the next quest. With no
 * page open the talk must come back by itself; with one open, the page must stay and the talk must
 * not cover it.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>Bram thanks the hero, who learns a new skill by that, and has another quest for him.</summary>
public sealed class NextQuestTests : SceneTest
{
    const string Talk = "PanelDialog/Frame";

    [Theory, InlineData(false), InlineData(true)]
    public void An_NPC_goes_on_talking_unless_the_player_has_opened_a_page(bool hasPage)
    {
        var bram = Data.npcs.First(npc => npc.npcId == Ids.Npc.Bram);
        var quest = Data.mainQuests.First(quest => quest.startNpcId == bram.npcId && quest.completionNpcId == bram.npcId);
        var me = Play("Ayla", equip: hero =>
        {
            // Progress equal to the target count means that only the talk with Bram is left to do.
            var story = hero.State<MainQuests.Story>();
            (hero.Sheet.Level, story.No, story.Progress) = (6, quest.mainQuestNo, quest.targetCount);
            (hero.Sheet.ContinentId, hero.Sheet.Position) = (bram.continentId, new(bram.xPosition + 1, bram.yPosition, bram.zPosition + 1));
        });
        Steps(5);
        me.Do(() => CsGameEventUIToUI.Instance.OnEventMainQuestNpcDialog());
        Until(() => me.Shown(Talk));
        Until(() =>
        {
            // Press and release each get a frame of their own, so that every round counts as a new
            // key press.
            me.App.Input.KeyDown(Key.Space);
            Steps(1);
            me.App.Input.KeyUp(Key.Space);
            Steps(1);
            return !me.Shown(Talk);
        });
        var isOver = false;
        me.Do(() => CsGameEventUIToUI.Instance.EventContinueNextQuest += () => isOver = true);
        Until(() =>
        {
            if (hasPage && !me.Do(() => EscapeKey.HasPage)) // a new level has closed it
                me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Character, EnSubMenu.Inventory, null));
            return isOver;
        }, seconds: 60);
        // The talk would open only after the event, so its absence proves something only once some
        // frames have passed.
        Steps(30);
        Assert.Equal((!hasPage, hasPage), (me.Shown(Talk), me.Do(() => EscapeKey.HasPage)));
        Assert.Empty(me.Errors);
    }
}
