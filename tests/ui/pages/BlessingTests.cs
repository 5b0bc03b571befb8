/*
 * Plays the blessing popup and the friends' wish lists with Me and a second player, Bo, in one
 * game. Three tests raise Bo's level with Grow, wait until Me's client holds a blessing quest, and
 * then compare purses, items and wish lists; the fourth hands blessings straight to Me's client as
 * events. Bo has to be in play before Grow, which finds his hero by the client's HeroId. Expected
 * amounts are counted from the purse that Prepare fills.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>
/// A hero who levels up is blessed, can say thank you, and both players are rewarded when he reaches the level they wished for.
/// </summary>
public sealed class BlessingTests : PageTest
{
    const string Popup = "PopupBless/ImageBackground/",
        Offer = Popup + "FrameRightBlessingQuest/Scroll View/Viewport/Content/ItemBlessingQuest0/",
        Left = "FriendBless/FrameLeft/",
        Right = "FriendBless/FrameRight/";

    /// <summary>
    /// With 100 dia and 1000 gold at the start, a dia blessing leaves 100 - 15 = 85 dia and a gold
    /// blessing leaves 1000 - 500 = 500 gold.
    /// </summary>
    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (9, 1000, 100);

    /// <summary>
    /// Looked up anew on each use. The tests read it inside Me.Do or bo.Do to see the state of that
    /// client.
    /// </summary>
    static CsBlessingQuestManager Blessings => CsBlessingQuestManager.Instance;

    void Grow(SceneClient who, int to) => Game.Run(() =>
    {
        var hero = Game.People.Hero(who.HeroId)!;
        // Adds up the experience of each level still to climb and subtracts what the hero already
        // has. From 10 to 14 that is the sum for levels 10, 11, 12 and 13. A target below the
        // present level makes Enumerable.Range throw.
        Game.The<Growth>().Gain(hero, Enumerable.Range(hero.Sheet.Level, to - hero.Sheet.Level).Sum(Numbers.NextLevelExp) - hero.Sheet.Exp);
    });

    void ShowWishes(SceneClient who)
    {
        who.Do(() => Hub.OnEventCloseAllPopup());
        Steps(2);
        who.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Friend, EnSubMenu.FriendBlessing, null));
        Steps(8);
    }

    [Fact]
    public void A_level_blessing_rewards_both_players()
    {
        var bo = Play("Bo");
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.AccountId = Game.People.Hero(Me.HeroId)!.Sheet.AccountId); // works on one account too
        // Must hold before Bo grows, or the wait below would prove nothing.
        Assert.False(Me.Shown("ButtonBless"));
        Grow(bo, 10);
        Until(() => Me.Shown("PanelMenuTop/ButtonBless") || Me.Do(() => Blessings.HeroBlessingQuestList.Count == 1));
        Steps(4);
        Me.Do(() =>
            CsUIData.Instance.LoadAsset<Template>("GUI/MainUI/PopupBless")!.Create(Scenes.GetNode("Canvas2/PopupList"), "PopupBless")
        );
        Steps(4);
        Picture("bless");
        Tap(Offer + "ButtonDiaBlessing");
        // The dia is paid, the quest has turned into a wish that Me now owns, and a gold pouch has
        // arrived as the reward.
        Assert.Equal(
            (85, 0, 1, 1),
            Me.Do(() =>
                (
                    Me.Hero.Dia,
                    Blessings.HeroBlessingQuestList.Count,
                    Blessings.HeroProspectQuestOwnerList.Count,
                    Me.Hero.GetItemCount(Ids.Item.GoldPouch)
                )
            )
        );
        Assert.True(Me.Shown(Popup + "FrameRightBlessingQuest/Scroll View/Viewport/FrameEmpty"));

        // The other player logs in later and finds the blessing.
        bo = Return(bo);
        Until(() => bo.Do(() => Blessings.HeroBlessingReceivedList.Count == 1));
        bo.Do(() =>
            CsUIData.Instance.LoadAsset<Template>("GUI/MainUI/PopupBless")!.Create(Scenes.GetNode("Canvas2/PopupList"), "PopupBless")
        );
        Steps(4);
        // Taken before the tap, so that the wait measures just the 2000 gold of this reward.
        var gold = bo.Hero.Gold;
        bo.Tap(Popup + "FrameRightBlessing/Scroll View/Viewport/Content/ItemBlessing0/ButtonReward");
        Until(() => bo.Hero.Gold == gold + 2000);

        Grow(bo, 14);
        // Each client learns of the fulfilled wish by itself, so both are awaited before either
        // collects.
        Until(() => Me.Do(() => Blessings.CheckProspectQuest()) && bo.Do(() => Blessings.CheckProspectQuest()));
        ShowWishes(Me);
        Picture("wishes");
        Tap(Left + "FrameBottom/ButtonReceive");
        Tap("PopupFriendBlessReward/ImageBackground/ButtonReceiveAll");
        Assert.Equal((2, 0), Me.Do(() => (Me.Hero.GetItemCount(Ids.Item.DiaPouch), Blessings.HeroProspectQuestOwnerList.Count)));
        ShowWishes(bo);
        bo.Tap(Right + "FrameList/Viewport/Content/ProspectQuestItem0/FrameTargetProspect/ButtonReceive");
        Until(() => bo.Hero.GetItemCount(Ids.Item.ExpPotion) == 1);
        Assert.True(Me.Shown(Left + "FrameList/Viewport/TextNoUser"));
        Assert.Empty(Me.Errors.Concat(bo.Errors));
    }

    [Fact]
    public void A_blessing_that_has_just_arrived_is_not_cleared_with_the_others()
    {
        const string clear = Popup + "FrameRightBlessing/ButtonDeleteAll";
        Hear(1);
        Tap("PanelMenuTop/ButtonBless");
        // The second blessing arrives while the popup is open. The hasty tap must leave both in
        // the list; the ordinary tap afterwards clears them.
        Hear(2);
        TapTooSoon(clear);
        Assert.Equal(2, Me.Do(() => Blessings.HeroBlessingReceivedList.Count));
        Tap(clear);
        Assert.Empty(Me.Do(() => Blessings.HeroBlessingReceivedList));
        Assert.Empty(Me.Errors);

        void Hear(long id)
        {
            Me.Hear(new SEBBlessingReceivedEventBody { blessing = new() { instanceId = id, blessingId = 2, blessingTargetLevelId = 1 } });
            Steps(3);
        }
    }

    [Fact]
    public void A_wish_for_a_level_that_has_been_reached_costs_nothing()
    {
        var bo = Play("Bo");
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.AccountId = Game.People.Hero(Me.HeroId)!.Sheet.AccountId);
        Grow(bo, 10);
        Until(() => Me.Do(() => Blessings.HeroBlessingQuestList.Count == 1));
        // Bo climbs past the wished level while Me's quest is still open. The dia blessing then
        // only raises a question, and declining it keeps the 100 dia and the quest; the gold
        // blessing goes through for 500.
        Grow(bo, 14);
        Settle(3);
        Tap("PanelMenuTop/ButtonBless");
        Tap(Offer + "ButtonDiaBlessing");
        Assert.StartsWith("They have already reached the level you wish for.", Read("PanelModal/CommonModal/TextMessage"));
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Assert.Equal((100, 1), Me.Do(() => (Me.Hero.Dia, Blessings.HeroBlessingQuestList.Count)));
        Tap(Offer + "ButtonGoldBlessing");
        Assert.Equal((500, 0), Me.Do(() => ((int)Me.Hero.Gold, Blessings.HeroBlessingQuestList.Count)));
    }

    [Fact]
    public void A_wish_that_does_not_come_true_in_time_disappears_from_both_lists()
    {
        // Shortened before the wish is made, so that it runs out while the test waits.
        Data.blessingTargetLevels[0].prospectQuestObjectiveLimitTime = 10;
        var bo = Play("Bo");
        Game.Run(() => Game.People.Hero(bo.HeroId)!.Sheet.AccountId = Game.People.Hero(Me.HeroId)!.Sheet.AccountId);
        Grow(bo, 10);
        Until(() => Me.Do(() => Blessings.HeroBlessingQuestList.Count == 1));
        Me.Do(() => Blessings.SendBlessingQuestBlessingSend(Blessings.HeroBlessingQuestList[0].Id, 2));
        ShowWishes(Me);
        ShowWishes(bo);
        Answer(Left + "FrameList/Viewport/Content/ProspectQuestItem0/FrameOwnerProspect/ButtonBless");
        const string his = Right + "FrameList/Viewport/Content/ProspectQuestItem0";
        // The wish must be seen first; otherwise its disappearance would also be reported if it
        // had never been listed.
        Assert.True(bo.Shown(his));
        Until(() => !bo.Shown(his));
        Assert.True(Me.Shown(Left + "FrameList/Viewport/TextNoUser"));
        Assert.Empty(Me.Errors.Concat(bo.Errors));
    }
}
