/*
 * Plays bounty, daily, weekly and fishing quests on a client connected to a game server, using the
 * helpers of ErrandRoad. A typical test narrows the data tables to one mission, begins with a
 * prepared hero, accepts the quest, lets Play run until a condition holds, and calls Return
 * partway to check that progress is kept. Changes to the tables come before Begin, so that the
 * hero starts with them. The result of Return must be stored in _me, because the helpers work on
 * that client.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>
/// Daily quests from the offer to the reward. The player only accepts and taps the quest board, and halfway through the game crashes.
/// </summary>
public sealed class ErrandRoadTests : ErrandRoad
{
    static CsDailyQuestManager Daily => CsDailyQuestManager.Instance;
    static CsWeeklyQuestManager Weekly => CsWeeklyQuestManager.Instance;
    static CsBountyHunterQuestManager Bounty => CsBountyHunterQuestManager.Instance;
    static CsFishingQuestManager Fish => CsFishingQuestManager.Instance;

    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    public void A_bounty_quest_is_played_to_the_end(int bounty)
    {
        Begin(bag: (Ids.Item.BountyNotice, 1));
        _me.Do(() => CsCommandEventManager.Instance.SendItemUse(_me.Hero.GetInventorySlotByItemId(Ids.Item.BountyNotice)!.Index, 1));
        Until(() => Ask(() => Bounty.BountyHunterQuest != null));
        // Deliberately not the nearest one.
        Game.Run(() => Game.People.Hero(_me.HeroId)!.State<BountyHunterQuests.Board>().Quest!.questId = bounty);
        _me = Return(_me);
        Play("BountyHunter", EnQuestType.BountyHunter, () => Bounty.ProgressCount >= 3);
        _me = Return(_me);
        var exp = _me.Hero.Exp;
        var level = _me.Hero.Level;
        // Progress of at least 3 must have survived the return, and the quest must still be open
        // so that its end can be observed below.
        Assert.InRange(Ask(() => Bounty.ProgressCount), 3, 11);
        Play("BountyHunter", EnQuestType.BountyHunter, () => Bounty.BountyHunterQuest == null);
        Steps(2);
        // Experience alone isn't enough to check, because it can be lower after a level-up than it
        // was before.
        Assert.True(_me.Hero.Exp > exp || _me.Hero.Level > level);
        Assert.Equal((false, 1), Ask(() => (Bounty.Auto, Bounty.BountyHunterQuestDailyStartCount)));
        Assert.False(_me.Shown(Board + "BountyHunter"));
        Assert.Equal((EnBattleMode.Auto, false), Ask(() => (CsIngameData.Instance.AutoBattleMode, Player.IsAutoPlaying))); // he hunts on
        AssertNoErrors();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(8)]
    public void A_daily_quest_is_accepted_done_and_rewarded(int mission)
    {
        // With a single mission left in the table, whichever offer is accepted is the mission
        // under test.
        Game.Data.Rows.dailyQuestMissions = [.. Data.dailyQuestMissions.Where(row => row.missionId == mission)];
        BeginAmongTheDrowsy();
        // Index 1 is the second offer, which is why the board entry and the quest kind both end in
        // 02.
        var quest = Ask(() => Daily.HeroDailyQuestList[1].Id);
        _me.Do(() => Daily.SendDailyQuestAccept(quest));
        Until(() => _me.Shown(Board + "DailyQuest02"));
        Play("DailyQuest02", EnQuestType.DailyQuest02, () => Daily.GetHeroDailyQuest(quest)!.ProgressCount >= 2);
        _me = Return(_me);
        // Completed only means that the goal is reached. The quest stays in the manager until its
        // reward is claimed, after which GetHeroDailyQuest returns null.
        Play("DailyQuest02", EnQuestType.DailyQuest02, () => Daily.GetHeroDailyQuest(quest)!.Completed);
        Steps(10);
        Assert.False(Ask(() => Daily.Auto));

        _me.Tap(Board + "DailyQuest02"); // only the reward is left to claim
        Until(() => _me.Shown("Canvas2/MainPopupSubMenu/SubMenu1/DailyQuest"));
        _me.Do(() => Daily.SendDailyQuestComplete(quest));
        Until(() => Ask(() => Daily.GetHeroDailyQuest(quest) == null));
        Steps(2);
        Assert.True(_me.Hero.VipPoint > 0 && _me.Hero.GetItemCount(Ids.Item.GoldPouch) > 0);
        Assert.False(_me.Shown(Board + "DailyQuest02"));
        AssertNoErrors();
    }

    /// <summary>A hunt for vultures, where scarabs attack the hero from far away.</summary>
    Guid AcceptHuntAmongScarabs()
    {
        const int vultures = 3;
        Game.Data.Rows.dailyQuestMissions = [.. Data.dailyQuestMissions.Where(row => row.missionId == vultures)];
        // The scarabs' ranges are widened before the hero arrives, so that they attack him
        // although the quest is about another monster.
        var scarab = Game.Data.Monster(Ids.Monster.RubyScarab)!;
        (scarab.visibilityRange, scarab.activeAreaRadius) = (80, 80);
        Begin();
        var quest = Ask(() => Daily.HeroDailyQuestList[1].Id);
        _me.Do(() => Daily.SendDailyQuestAccept(quest));
        return quest;
    }

    [Fact]
    public void A_hero_attacked_during_a_hunt_strikes_back_first()
    {
        var quest = AcceptHuntAmongScarabs();
        // ActiveScene is tested first because Player needs the hero's transform, which may be
        // missing while a scene loads. The other conditions wait until the hero is targeting a
        // scarab that has attacked him.
        Play("DailyQuest02", EnQuestType.DailyQuest02, () =>
            CsIngameData.Instance.ActiveScene
            && CsMyPlayer.IsAttacker(Player.TargetEnemy)
            && CsMonster.IsMonster(Ids.Monster.RubyScarab, Player.TargetEnemy)
        );
        Assert.True(Ask(() =>
        {
            var attacker = Player.TargetEnemy;
            // This is the order the quest would give, to fight vultures. The current attacker must
            // remain the target all the same.
            Player.PlayBattle(Ids.Monster.Vulture, Player.Node.Position, 100, -1);
            return Player.TargetEnemy == attacker;
        }));
        Play("DailyQuest02", EnQuestType.DailyQuest02, () => Daily.GetHeroDailyQuest(quest)!.Completed, seconds: 300);
        AssertNoErrors();
    }

    /// <summary>It would be bitten while the player reads about the reward. Players who stop the quest themselves mean the fight, too.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_hero_whose_hunt_is_over_deals_with_its_attackers(bool isOver)
    {
        var quest = AcceptHuntAmongScarabs();
        Play("DailyQuest02", EnQuestType.DailyQuest02, () => CsIngameData.Instance.ActiveScene && CsMyPlayer.IsAttacker(Player.TargetEnemy));
        // Abandoning ends the quest itself, while Stop only ends automatic play and leaves the
        // quest accepted.
        if (isOver)
            _me.Do(() => Daily.SendDailyQuestAbandon(quest));
        else
            _me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.DailyQuest02).Stop(this));
        Until(() => !Ask(() => Player.IsAutoPlaying));
        Steps(3);
        // After an abandoned quest the hero goes on fighting in Auto mode until his attackers are
        // dealt with. After a stop the mode is None at once, so the next wait passes immediately.
        Assert.Equal(isOver ? EnBattleMode.Auto : EnBattleMode.None, Ask(() => CsIngameData.Instance.AutoBattleMode));
        Until(() => Ask(() => CsIngameData.Instance.AutoBattleMode == EnBattleMode.None), seconds: 60);
        // The two cases end differently: no attacker is left within 10 after the quest is over,
        // but one is still there after a stop.
        Assert.Equal(isOver, Ask(() => Player.FindAttacker(10) == null));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(8)]
    public void A_round_of_the_weekly_quest_leads_to_the_next(int mission)
    {
        Game.Data.Rows.weeklyQuestMissions = [.. Data.weeklyQuestMissions.Where(row => row.missionId == mission)];
        BeginAmongTheDrowsy();
        _me.Do(() => Weekly.SendWeeklyQuestRoundAccept());
        Until(() => _me.Shown(Board + "WeeklyQuest"));
        // The target count comes from the table, since it differs between missions, and the gold
        // is noted before the reward can change it.
        var (count, gold) = (Data.weeklyQuestMissions.First(row => row.missionId == mission).targetCount, _me.Hero.Gold);
        // Requiring IsAutoPlaying makes the interruption happen while the hero is busy, at half
        // the count or later. The division is in integers, so a count of 5 gives 2.
        Play("WeeklyQuest", EnQuestType.WeeklyQuest, () => Weekly.HeroWeeklyQuest!.RoundProgressCount >= count / 2 && Player.IsAutoPlaying);
        _me = Return(_me);
        // Round 2 appears as soon as round 1 is finished, but it isn't accepted by itself, as the
        // next check shows.
        Play("WeeklyQuest", EnQuestType.WeeklyQuest, () => Weekly.HeroWeeklyQuest!.RoundNo == 2);
        Steps(2);
        Assert.Equal((false, false), Ask(() => (Weekly.Auto, Weekly.HeroWeeklyQuest!.IsRoundAccepted)));
        Assert.True(_me.Hero.Gold > gold);
        AssertNoErrors();
    }

    [Fact]
    public void Using_bait_leads_the_hero_to_the_water_and_starts_fishing()
    {
        // Two baits allow two fishing sessions: the first is started by hand, the second has to
        // follow without a tap.
        Begin(level: 10, (Ids.Item.Bait, 2));
        _me.Do(() => CsCommandEventManager.Instance.SendItemUse(_me.Hero.GetInventorySlotByItemId(Ids.Item.Bait)!.Index, 1));
        Until(() => Ask(() => CsPanelModal.IsAsking));
        _me.Tap("PanelModal/CommonModal/Buttons/Button1");
        Until(() => Ask(() => Fish.CastingCount == 2), seconds: 120);
        _me = Return(_me);
        // The bait in use and the casts made survive the return, but fishing itself is interrupted
        // and has to be resumed with the button.
        Assert.Equal((false, Ids.Item.Bait, true), Ask(() => (Fish.Fishing, Fish.BaitItemId, Fish.CastingCount >= 2)));
        Until(() => _me.Shown("Canvas/PanelFishing/ButtonRecycle"));
        _me.Tap("Canvas/PanelFishing/ButtonRecycle");
        // The second one starts automatically.
        Until(() => Ask(() => Fish.FishingQuestDailyStartCount == 2 && Fish.Fishing), seconds: 60);
        Until(() => _me.Shown("Canvas/PanelFishing/BaitItemList"), seconds: 80);
        // Both baits are used up, so none is selected and there is no best bait to offer.
        Assert.Equal((false, 0, 0), Ask(() => (Fish.Fishing, Fish.BaitItemId, Fish.BestBait)));
        AssertNoErrors();
    }
}
