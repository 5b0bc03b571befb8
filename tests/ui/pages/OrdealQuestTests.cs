/*
 * An ordeal is taken from its first trial to its final reward, and then to the quest that follows
 * at a higher level. Do reports deeds straight to the server's game, while rewards are collected
 * by tapping the slots of the popup that Show opens. The third slot also needs a waiting time, so
 * the player leaves and returns as a new client, which the rest of the test uses in place of Me.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>The ordeal of a level: three trials with several steps each, completed by actions, possessions and waiting.</summary>
public sealed class OrdealQuestTests : PageTest
{
    const string Page = "PopupOrdealQuest/ImageBackground/", Slot = Page + "Content/Slot";

    protected override void Prepare(Hero hero) => hero.Sheet.Level = 15;

    static CsOrdealQuestManager Ordeal => CsOrdealQuestManager.Instance;

    /// <summary>
    /// The deed is credited on the server without any action by the client, so callers let some
    /// steps pass before they look at the screen again.
    /// </summary>
    void Do(Deed deed, int count) => Game.Run(() => Game.The<OrdealQuests>().Did(Game.People.Hero(Me.HeroId)!, deed, count));
    void Show() { Me.Do(() => Hub.OnEventOpenPopupOrdealQuest()); Steps(20); }

    [Fact]
    public void Three_trials_lead_to_the_reward_and_to_the_next_ordeal()
    {
        Do(Deed.Kill, 60);
        Show();
        Picture("ordeal");
        // Spaces are removed and put back around the slash, so the label may be written as 60/60
        // or 60 / 60.
        Assert.Equal("60 / 60", Read(Slot + "0/FrameNonCompleted/Content/Progress/Text").Replace(" ", "").Replace("/", " / "));
        Assert.Equal(
            (false, true),
            (Me.Shown(Slot + "1/FrameNonCompleted/ButtonReceive"), Me.Shown(Slot + "1/FrameNonCompleted/ButtonStart"))
        );
        var exp = Me.Hero.Exp;
        Tap(Slot + "0/FrameNonCompleted/ButtonReceive");
        Assert.True(Me.Hero.Exp > exp);
        // Slot 0 is collected a second time after these kills. Slot 1 takes one bounty for its
        // first reward and two more for its next, with a tap in between to move it on.
        Do(Deed.Kill, 300);
        Do(Deed.BountyHunter, 1);
        Steps(4);
        Tap(Slot + "0/FrameNonCompleted/ButtonReceive");
        Tap(Slot + "1/FrameNonCompleted/ButtonReceive");
        Do(Deed.BountyHunter, 2);
        Steps(4);
        Tap(Slot + "1/FrameNonCompleted/ButtonReceive");
        Assert.True(Me.Shown(Slot + "0/FrameCompleted") && Me.Shown(Slot + "1/FrameCompleted"));
        // Two completed slots out of three must not release the ordeal's own reward.
        Assert.False(IsReady(Page + "ButtonReceive"));

        // The last trial requires a better mount and then a waiting time, which continues while the player is offline.
        Game.Run(() => Game.The<Mounts>().Give(Game.People.Hero(Me.HeroId)!, Ids.Mount.Stag));
        // With a target of 0 the mount's level no longer matters. This has to be set before the
        // command below asks the server to complete the slot.
        Game.Run(() => Game.Data.Rows.ordealQuestMissions.First(row => row.type == OrdealQuestFacts.MountLevel).targetCount = 0);
        Me.Do(() => Ordeal.SendOrdealQuestSlotComplete(2));
        Until(() => Me.Shown(Slot + "2/FrameNonCompleted/Content/RemainingTime"));
        // Seven or eight hours may be left, depending on how much time has passed since the start.
        // The absence of 8 * 3600 seconds below covers both.
        Assert.Matches("^0[78]:..:..$", Read(Slot + "2/FrameNonCompleted/Content/RemainingTime/Text"));
        var me = Return(Me, 8 * 3600);
        me.Do(() => Hub.OnEventOpenPopupOrdealQuest());
        Until(() => me.Shown(Slot + "2/FrameCompleted")); // completes automatically
        exp = me.Hero.Exp;
        me.Tap(Page + "ButtonReceive");
        Until(() => !me.Shown("PopupOrdealQuest")); // there is no second ordeal at this level
        me.Do(() => Hub.OnEventOpenPopupOrdealQuest());
        Steps(20);
        Assert.True(me.Shown(Slot + "2/FrameCompleted") && !me.Do(() => Scenes.GetNode(Page + "ButtonReceive").Get<Button>().Interactable));
        Assert.Equal((true, 1), me.Do(() => (me.Hero.Exp > exp, Ordeal.CsHeroOrdealQuest!.OrdealQuest.QuestNo)));
        // Sums NextLevelExp for levels 15 to 23, nine values, to lift the hero well above the
        // level set in Prepare.
        Game.Run(() => Game.The<Growth>().Gain(Game.People.Hero(me.HeroId)!, Enumerable.Range(15, 9).Sum(Numbers.NextLevelExp)));
        Until(() => me.Do(() => Ordeal.CsHeroOrdealQuest!.OrdealQuest.QuestNo == 2));
        Assert.Empty(me.Errors);
    }
}
