/*
 * Runs a daily quest of several missions, with the hero's progress kept in Watch. Accepting it
 * draws the first mission. Look then checks twice a second whether the hero has reached the
 * mission's field and releases a beast through Quarries, whose callback leads to End. A win goes
 * through Advance, which pays and draws the next mission, while a beast whose time ran out clears
 * the mission until the hero asks the farmer for another. Once Beasts reaches limitCount, the
 * quest can be completed beside the farmer.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The threat to the farm: once a day a farmer asks for help against the beasts from the forest. Each mission is a beast at a field, which
/// appears when the hero is there and leaves after a while. After that, or if the hero gives up, the farmer has the next mission.
/// </summary>
[StoredAs("FarmWatch")]
sealed class TreatOfFarm : Rules
{
    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 2;

    WPDTreatOfFarmQuest Rule => Data.Rows.treatOfFarmQuest;

    /// <summary>
    /// A running quest is sent whatever day it began; a finished one only on the day it was
    /// finished, so that the client knows today's is used up.
    /// </summary>
    public override void Login(Hero hero, HeroLoginResponseBody login) =>
        login.treatOfFarmQuest = hero.Peek<Watch>() is { IsOn: false } watch && watch.DoneOn != Today ? null : Seen(hero);

    TreatOfFarmQuestAcceptResponseBody TreatOfFarmQuestAccept(Hero hero)
    {
        // DoneOn holds the day of completion, not of acceptance. A quest accepted on Monday and
        // completed on Tuesday therefore blocks a new one until Wednesday.
        var watch = hero.State<Watch>();
        Require(
            Data.Npc(Rule.questNpcId) is { } npc
                && Transmissions.IsBeside(hero, npc)
                && hero.Sheet.Level >= Rule.requiredHeroLevel
                && !watch.IsOn
                && watch.DoneOn != Today,
            101
        );
        (watch.IsOn, watch.Beasts, watch.Mission) = (true, 0, NextMission(watch));
        return new() { date = Today, heroTreatOfFarmQuest = Seen(hero) };
    }

    /// <summary>
    /// Mission is 0 after giving up or failing, and only then is a new one drawn. A hero who
    /// already has a mission gets the same one back, so asking again can't be used to swap it.
    /// </summary>
    TreatOfFarmQuestMissionAcceptResponseBody TreatOfFarmQuestMissionAccept(Hero hero)
    {
        var watch = hero.State<Watch>();
        Require(watch.IsOn && watch.Beasts < Rule.limitCount, 101);
        Require(IsBesideGiver(hero), Refusal.NotAllowed);
        if (watch.Mission == 0)
            watch.Mission = NextMission(watch);
        return new() { heroTreatOfFarmQuestMission = Seen(hero).currentMission };
    }

    /// <summary>
    /// Only the current mission is lost. Beasts keeps its count, and the mission stays in the
    /// history that NextMission avoids.
    /// </summary>
    void TreatOfFarmQuestMissionAbandon(Hero hero)
    {
        Require(hero.State<Watch>().Mission > 0, Refusal.NotAllowed);
        The<Quarries>().CallBack(this, hero);
        hero.State<Watch>().Mission = 0;
    }

    TreatOfFarmQuestCompleteResponseBody TreatOfFarmQuestComplete(Hero hero)
    {
        // Clearing IsOn and setting DoneOn before the reward is handed out makes a second request
        // fail the check above. The reward row is that of the hero's level now, not at acceptance.
        var watch = hero.State<Watch>();
        Require(watch.IsOn && watch.Beasts >= Rule.limitCount && IsBesideGiver(hero), Refusal.NotAllowed);
        (watch.IsOn, watch.DoneOn) = (false, Today);
        return new() { changedInventorySlots = The<Mails>().Hand(hero, [RewardOf(hero)?.questCompletionItemRewardId ?? 0]) };
    }

    bool IsBesideGiver(Hero hero) => Data.Npc(Rule.questNpcId) is { } npc && Transmissions.IsBeside(hero, npc);

    // In the field

    [Every(.5)]
    void Look(Hero hero)
    {
        // A beast is released only for a living hero at the field of a current mission who has
        // none out already; without the Quarries check, each pass would release one more.
        if (
            MissionOf(hero.Peek<Watch>()) is not { } mission
            || The<Quarries>().Of(this, hero) != null
            || hero.Peek<HeroSheet>().Hp <= 0
            || !IsAt(hero, mission)
        )
            return;
        // Declared before the call because the callback captures it. The variable is filled only
        // when Release returns, so the callback must not run earlier than that.
        Quarry? beast = null;
        beast = The<Quarries>()
            .Release(
                this,
                hero,
                TreatOfFarmFacts.Of(hero.Peek<HeroSheet>().Level),
                new(mission.monsterSpawnXPosition, mission.monsterSpawnYPosition, mission.monsterSpawnZPosition),
            MonsterInstanceType.TreatOfFarmQuestMonster,
            Rule.monsterKillLimitTime,
            won => End(hero, won, beast!.GoneAt),
            TreatOfFarmFacts.Strength,
            offense: 1
        );
        Tell(
            hero,
            new SEBTreatOfFarmQuestMissionMonsterSpawnedEventBody
            {
                instanceId = beast.Monster.InstanceId,
                position = beast.Monster.Position,
                remainingLifetime = beast.LifetimeLeft(Now),
            }
        );
    }

    /// <summary>
    /// The hero's own height is used for the target, so only the horizontal distance counts: a
    /// radius of 10 accepts up to 12. The land must also be shown as the hero's own nation, and a
    /// hero without a place is never there.
    /// </summary>
    static bool IsAt(Hero hero, WPDTreatOfFarmQuestMission mission) =>
        hero.Place?.ContinentId == mission.targetContinentId && Continents.NationShownTo(hero) == hero.Peek<HeroSheet>().NationId
        && hero.Position.DistanceTo(new(mission.targetXPosition, hero.Position.y, mission.targetZPosition))
            <= mission.targetRadius + Tolerance;

    /// <summary>If the hero has only left the field, another beast appears when it returns.</summary>
    void End(Hero hero, bool won, DateTimeOffset goneAt)
    {
        // Without a win, goneAt tells the two endings apart. If it has passed, the mission has
        // failed; if it is still ahead, Mission stays set and Look can release another beast.
        if (won)
            Tell(hero, Advance(hero));
        else if (goneAt <= Now)
        {
            hero.State<Watch>().Mission = 0;
            Tell(hero, new SEBTreatOfFarmQuestMissionFailEventBody());
        }
    }

    SEBTreatOfFarmQuestMissionCompleteEventBody Advance(Hero hero)
    {
        // The reward row is looked up before Gain, so a hero who rises a level through this very
        // win is still paid for the level at which the beast fell.
        var (watch, sheet, reward) = (hero.State<Watch>(), hero.Sheet, RewardOf(hero));
        // With a limit of 10, the 9th win draws another mission, while the 10th sets 0, after
        // which only completion is left.
        watch.Mission = ++watch.Beasts < Rule.limitCount ? NextMission(watch) : 0;
        var slots = The<Mails>().Hand(hero, [reward?.missionCompletionItemRewardId ?? 0]);
        var gained = The<Growth>().Gain(hero, Data.ExpReward(reward?.missionCompletionExpRewardId ?? 0));
        Count(hero, Deed.TreatOfFarm);
        // Built last, so that level, experience and health already include what was just gained.
        return new()
        {
            completedMissionCount = watch.Beasts,
            nextMission = Seen(hero).currentMission,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            changedInventorySlots = slots,
        };
    }

    /// <summary>A mission at a different field than the last two, as the farmer speaks of three fields.</summary>
    int NextMission(Watch watch)
    {
        // The history then shifts by one: with 7 before 4 and a new pick of 2, it becomes 4 before
        // 2, and 7 may come up again. It isn't reset on acceptance, so it also works from one
        // quest to the next.
        var next = PickFresh(
            Data.Rows.treatOfFarmQuestMissions,
            mission => mission.missionId != watch.LastMission && mission.missionId != watch.MissionBefore
        );
        (watch.MissionBefore, watch.LastMission) = (watch.LastMission, next.missionId);
        return next.missionId;
    }

    WPDTreatOfFarmQuestMission? MissionOf(Watch watch) =>
        watch.Mission == 0 ? null : Data.One(Data.Rows.treatOfFarmQuestMissions, row => row.missionId, watch.Mission);
    WPDTreatOfFarmQuestReward? RewardOf(Hero hero) =>
        Data.One(Data.Rows.treatOfFarmQuestRewards, row => row.level, hero.Peek<HeroSheet>().Level);

    /// <summary>
    /// A Watch that was never used also reads as completed here, which is why Login sends null in
    /// that case instead of calling this.
    /// </summary>
    static PDHeroTreatOfFarmQuest Seen(Hero hero)
    {
        var watch = hero.Peek<Watch>();
        return new()
        {
            completed = !watch.IsOn,
            completedMissionCount = watch.Beasts,
            currentMission = watch.Mission == 0 ? null : new() { missionId = watch.Mission },
        };
    }

    internal sealed class Watch
    {
        public bool IsOn;
        /// <summary>
        /// Beasts counts the wins since acceptance, and Mission is 0 while there is none.
        /// </summary>
        public int Beasts, Mission, LastMission, MissionBefore;
        public DateTime DoneOn;
    }
}
