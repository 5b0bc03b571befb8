using Mrvn;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>Bram thanks the hero, who learns a new skill by that, and has another quest for him.</summary>
public sealed class NextQuestTests : SceneTest
{
    const string Talk = "PanelDialog/Frame", News = "SkillOpenToast";

    public enum Deed { None, StepAside, Strike, LookAtParty, OpenPage }

    [Theory, InlineData(Deed.None), InlineData(Deed.StepAside), InlineData(Deed.Strike), InlineData(Deed.LookAtParty),
        InlineData(Deed.OpenPage)]
    public void An_NPC_has_more_to_say_only_while_the_player_does_nothing_else(Deed deed)
    {
        var bram = Data.npcs.First(npc => npc.npcId == Ids.Npc.Bram);
        var quest = Data.mainQuests.First(quest => quest.startNpcId == bram.npcId && quest.completionNpcId == bram.npcId);
        var me = Play("Ayla", equip: hero =>
        {
            var story = hero.State<MainQuests.Story>();
            (hero.Sheet.Level, story.No, story.Progress) = (6, quest.mainQuestNo, quest.targetCount);
            (hero.Sheet.ContinentId, hero.Sheet.Position) = (bram.continentId, new(bram.xPosition + 1, bram.yPosition, bram.zPosition + 1));
        });
        Steps(5);
        me.Do(() => CsGameEventUIToUI.Instance.OnEventMainQuestNpcDialog());
        Until(() => me.Shown(Talk));
        Until(() =>
        {
            Hit(Key.Space);
            return !me.Shown(Talk);
        });
        Until(() => me.Shown(News));
        switch (deed)
        {
            case Deed.StepAside: Hit(Key.S, frames: 4); break;
            case Deed.Strike: Hit(Key.Digit2); break;
            case Deed.LookAtParty: me.Tap("QuestPartyPanel/ToggleList/ToggleParty"); break;
            case Deed.OpenPage:
                Hit(Key.I);
                Until(() => me.Do(() => EscapeKey.HasPage));
                Steps(20);
                Hit(Key.Escape);
                Until(() => me.Do(() => !EscapeKey.HasPage));
                break;
        }
        var isOver = false;
        me.Do(() => CsGameEventUIToUI.Instance.EventContinueNextQuest += () => isOver = true);
        Until(() => isOver, seconds: 60);
        Steps(30);
        Assert.Equal(deed == Deed.None, me.Shown(Talk));
        Assert.Empty(me.Errors);

        void Hit(Key key, int frames = 1)
        {
            me.App.Input.KeyDown(key);
            Steps(frames);
            me.App.Input.KeyUp(key);
            Steps(1);
        }
    }

    /// <summary>A question would cover the next talk, and that would hold back a hero who follows the call.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void An_NPC_has_more_to_say_once_the_player_has_answered_a_call(bool follows)
    {
        const string question = "PanelModal/CommonModal";
        var marn = Data.npcs.First(npc => npc.npcId == Ids.Npc.Marn);
        var me = Play("Ayla", equip: hero =>
        {
            hero.State<MainQuests.Story>().No = 1;
            (hero.Sheet.ContinentId, hero.Sheet.Position) = (marn.continentId, new(marn.xPosition + 1, marn.yPosition, marn.zPosition + 1));
        });
        Steps(5);
        me.Do(() => CsGameEventUIToUI.Instance.OnEventMainQuestNpcDialog());
        Until(() => me.Shown(Talk));
        me.Do(() =>
        {
            me.Hero.Party = new(new() { id = Guid.NewGuid() });
            CsGameEventUIToUI.Instance.OnEventPartyCalled(marn.continentId, me.Hero.Nation!.NationId, me.Position + new Vector3(30, 0, 30));
        });
        Until(() =>
        {
            me.Do(AutoPlayTests.AnswerTalks);
            return me.Shown(question);
        });
        Steps(90);
        Assert.False(me.Shown(Talk));
        me.Tap(question + "/Buttons/Button" + (follows ? 1 : 2));
        Settle(130);
        Assert.Equal(!follows, me.Shown(Talk));
        Assert.Empty(me.Errors);
    }
}
