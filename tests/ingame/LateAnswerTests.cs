/*
 * Starts some work that needs the server's answer (a return scroll, fishing, a theft from a dazed
 * monster, a mount) and gives the hero another order around the time the answer arrives. The
 * helpers bring him to the right place, Me and Player act on the client, and Game.Run reaches the
 * server. Me.Hear hands the client a server event directly, so a test chooses its moment and
 * content. At the end the tests look at the client's state and panels, and some also ask whether
 * the server still counts him as fishing.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// The player changes his mind before the server has answered. Its approval must neither hold the hero back nor call him back.
/// </summary>
public sealed class LateAnswerTests : BusyHero
{
    /// <summary>
    /// Leaves him idle at the water, so that a test can send the request to fish itself.
    /// </summary>
    void StandByWater()
    {
        Fish();
        Me.Do(() => Player.ChangeState(CsHero.EnState.Idle));
    }

    /// <summary>
    /// The monster's place is read anew at each check of the wait, since it may have moved after
    /// the walk began.
    /// </summary>
    void StandByDazedMonster()
    {
        var monster = Game.Run(() => MyHero.Place!.Monsters.Values.MinBy(monster => monster.Position.DistanceTo(MyHero.Position))!);
        Vector3 At() => new(monster.Position.x, monster.Position.y, monster.Position.z);
        Me.Walk(At());
        Until(() => Vector3.Distance(At(), Me.Position) < 3, seconds: 60);
        // The daze is written straight into the server's monster, so the client has to be told of
        // it separately by the event below. Both must name this hero.
        Game.Run(() => (monster.DazedBy, monster.DazedUntil) = (MyHero, Clock.GetUtcNow().AddSeconds(60)));
        Me.Hear(new SEBMonsterMentalHitEventBody { monsterInstanceId = monster.InstanceId, tamerId = Me.HeroId });
    }

    [Theory, InlineData("scroll"), InlineData("rod"), InlineData("theft")]
    public void A_hero_who_moves_on_before_the_server_answers_is_left_alone(string work)
    {
        Begin(level: 30, (Ids.Item.ReturnScroll, 1), (Ids.Item.Bait, 1));
        if (work == "rod")
            StandByWater();
        else if (work == "theft")
            StandByDazedMonster();
        Steps(30);
        // Two away, so a hero who is held back or called back misses the tolerance of .5 at the
        // end.
        var goal = Me.Position + new Vector3(-2, 0, 0);
        if (work == "scroll")
            Use(Ids.Item.ReturnScroll);
        else if (work == "rod")
            Me.Do(() => Player.NetEventFishingStart(null));
        else
            Me.Do(() => CsGameEventToIngame.Instance.OnEventGroggyMonsterItemStealStart());
        // The work must have begun on the client before he walks off; otherwise there would be
        // nothing to abandon.
        Assert.False(Ask(() => Player.IsStateIdle));
        Me.Walk(goal);
        Settle(60);
        Assert.InRange(Vector3.Distance(goal, Me.Position), 0, .5f);
        Assert.False(Me.Shown("PanelInteraction/InteractionSlider"));
        Assert.False(Game.Run(() => Game.The<Entrance>().Describe(MyHero).isFishing));
        AssertNoErrors();
    }

    [Theory, InlineData("scroll"), InlineData("rod")]
    public void A_hero_who_mounts_puts_down_the_work(string work)
    {
        Begin(level: 30, (Ids.Item.ReturnScroll, 1), (Ids.Item.Bait, 1));
        GetStag();
        if (work == "rod")
            StandByWater();
        Steps(30);
        if (work == "scroll")
            Use(Ids.Item.ReturnScroll);
        else
            Me.Do(() => Player.NetEventFishingStart(null));
        // Here the work gets time to be answered first, unlike in the test above, so mounting has
        // to end work that is under way.
        Settle();
        Me.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => Ask(() => Player.IsTransformationStateMount()));
        Settle();
        Assert.True(Ask(() => Player.IsStateIdle));
        Assert.False(Me.Shown("PanelInteraction/InteractionSlider"));
        Assert.False(Game.Run(() => Game.The<Entrance>().Describe(MyHero).isFishing));
        AssertNoErrors();
    }

    /// <summary>
    /// Give adds the mount on the server only. The client's list is filled by hand, and this must
    /// happen before it asks to equip the stag.
    /// </summary>
    void GetStag()
    {
        var stag = Game.Run(() => Game.The<Mounts>().Give(MyHero, Ids.Mount.Stag)!);
        Me.Do(() => Me.Hero.AddHeroMounts([stag], false));
        Me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Settle();
    }

    [Fact]
    public void A_hero_stays_on_foot_if_the_ride_is_called_off_before_it_begins()
    {
        Begin(level: 30);
        GetStag();
        // Both orders are given in one Do, so the second is out before the client can handle an
        // answer to the first.
        Me.Do(() =>
        {
            CsCommandEventManager.Instance.SendMountGetOn();
            CsGameEventToIngame.Instance.OnEventMountGetOff();
        });
        Settle();
        Assert.True(Ask(() => Player.IsTransformationStateNone()));
        Assert.False(Me.Hero.IsRiding);
        AssertNoErrors();
    }

    [Fact]
    public void A_catch_that_comes_after_the_hero_has_left_does_not_call_him_back()
    {
        Begin(level: 30, (Ids.Item.Bait, 2));
        StandByWater();
        Settle(5);
        // A count of 1 leaves castings to come, so the button stays and no slider may return. The
        // full castingCount below uses up the bait and brings up the list.
        Catch(1);
        Assert.Equal((true, false), (Me.Shown("Canvas/PanelFishing/ButtonRecycle"), Me.Shown("PanelInteraction/InteractionSlider")));
        Catch(Data.fishingQuest!.castingCount);
        Assert.True(Me.Shown("Canvas/PanelFishing/BaitItemList")); // the next bait is the player's choice
        AssertNoErrors();

        void Catch(int count)
        {
            Me.Hear(new SEBFishingCastingCompletedEventBody { castingCount = count, level = 30, maxHp = 1000, hp = 1000 });
            Settle(5);
        }
    }

    /// <summary>He takes the next bait by himself, and the answer comes when he is already leaving.</summary>
    [Theory, InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void A_hero_whom_the_player_leads_away_only_stops_for_bait_that_the_player_presses(bool isPressed, bool byClick)
    {
        Begin(level: 30, (Ids.Item.Bait, 3));
        Fish();
        Settle();
        if (isPressed)
            Me.Do(() => Player.ChangeState(CsHero.EnState.Idle)); // so he takes none by himself
        Settle();
        // The finished casting below is told to the client only, so the server's basket is emptied
        // by hand to match it.
        Game.Run(() => MyHero.State<Fishing.Basket>().BaitItemId = 0);
        (Lag, Burst) = (9, 1); // in a longer time he would get too far from the water
        var last = Data.fishingQuest!.castingCount;
        Me.Hear(new SEBFishingCastingCompletedEventBody { castingCount = last, level = 30, maxHp = 1000, hp = 1000 });
        if (byClick)
            Me.Do(() => Player.MoveByTouch(Player.Node.Position + new Vector3(-4, 0, 0), .3f, false));
        else
            Me.App.Input.KeyDown(Key.S);
        // He has to be on his way already when the bait is pressed.
        Steps(2);
        if (isPressed)
            Me.Tap("Canvas/PanelFishing/BaitItemList/BaitItem0/ButtonItem");
        // The bait's id shows that the answer has arrived. Without this wait the state could be
        // read too early, and the cases without a press would prove nothing.
        Until(() => Ask(() => CsFishingQuestManager.Instance.BaitItemId != 0));
        Steps(60);
        Assert.Equal(isPressed, Ask(() => Player.State == CsHero.EnState.Fishing));
    }

    [Fact]
    public void Answering_a_question_that_has_just_closed_by_itself_is_no_click_on_the_world_behind_it()
    {
        Begin(level: 30, (Ids.Item.Bait, 1));
        Fish();
        const string no = "Canvas/PanelFishing/PopupFishingParty/ImageBackground/Buttons/Button2";
        // The button's place must be taken while the question is still open, since the taps come
        // after it has closed.
        var at = Me.Do(() => InputFeed.Middle(Scenes.GetNode(no)));
        Until(() => !Me.Shown(no));
        var clicks = 0;
        Me.Do(() => CsTouchInfo.Instance.EventClickByTouch += (_, _, _) => clicks++);
        // The first tap, 20 steps after the closing, must not count as a click on the world. The
        // second, some 20 steps later at the same place, must count, which shows that taps there
        // do get through.
        foreach (var heard in (int[])[0, 1])
        {
            Steps(20);
            Me.App.Input.Tap(at.X, at.Y);
            Steps(1);
            Assert.Equal(heard, clicks);
        }
    }
}
