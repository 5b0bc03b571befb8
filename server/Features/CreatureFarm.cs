/*
 * Runs the quest as a small state machine held in Shift: accepting sets a new Id and mission 1,
 * Finish moves on to the next mission, and completing clears the Id once no mission row is left.
 * Each kind of target reaches Finish in its own way: a walk through the client's command, a touch
 * through ErrandsOf and Progress, a fight through Look, which releases a beast whose defeat calls
 * Progress. Finish gives part of the experience for each mission, and completing gives the items
 * and the full amount.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The creature farm: once a day, a few missions in a row. The client reports arrivals; interactions and kills are counted here.
/// </summary>
sealed class CreatureFarm : Errands<WPDCreatureFarmQuestMission>
{
    /// <summary>
    /// Compared with targetType in the mission table, so these numbers must match the data.
    /// </summary>
    const int Walk = 1, Touch = 2, Fight = 3;

    /// <summary>Clients report their position only a few times a second, so it may differ by this much.</summary>
    const float Tolerance = 2;

    /// <summary>How long a beast stays, in seconds. Then another one appears.</summary>
    const int Lifetime = 180;

    /// <summary>A mission gives this fraction of the whole quest's experience.</summary>
    const int PartOfMission = 8;

    WPDCreatureFarmQuest Rule => Data.Rows.creatureFarmQuest;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var shift = hero.Peek<Shift>();
        (login.dailyCreatureFarmQuestAcceptionCount, login.creatureFarmQuest) = (
            shift.Accepted.On(Today),
            shift.Id == default ? null : Seen(shift)
        );
    }

    CreatureFarmQuestAcceptResponseBody CreatureFarmQuestAccept(Hero hero)
    {
        var shift = hero.State<Shift>();
        Require(hero.Sheet.Level >= Rule.requiredHeroLevel, 101);
        // The day's allowance is used up by accepting, not by completing.
        Require(shift.Accepted.On(Today) < Rule.limitCount, 102);
        Require(Data.Npc(Rule.startNpcId) is { } npc && Transmissions.IsBeside(hero, npc), 103);
        // Only one quest can run at a time. The Id stays set until the quest is completed, even
        // when all missions are done.
        Require(shift.Id == default, 104);
        shift.Accepted.Add(Today);
        (shift.Id, shift.Mission, shift.Progress) = (Guid.NewGuid(), 1, 0);
        return new() { heroCreatureFarmQuest = Seen(shift) };
    }

    CreatureFarmQuestMissionMoveObjectiveCompleteResponseBody CreatureFarmQuestMissionMoveObjectiveComplete(
        Hero hero,
        CreatureFarmQuestMissionMoveObjectiveCompleteCommandBody command
    )
    {
        var shift = hero.State<Shift>();
        // The mission number must match too, so that a repeated or late report can't finish the
        // mission after it. The position is checked against the server's own knowledge of the
        // hero.
        Require(
            shift.Id != default
                && shift.Id == command.instanceId
                && shift.Mission == command.missionNo
                && MissionOf(shift) is { targetType: Walk } mission
                && IsAt(hero, mission),
            101
        );
        // Finish builds the event that the other kinds of mission send. Here the client waits for
        // a reply, so the same values are copied into that.
        return Finish(hero).CopyTo(new CreatureFarmQuestMissionMoveObjectiveCompleteResponseBody());
    }

    CreatureFarmQuestCompleteResponseBody CreatureFarmQuestComplete(Hero hero, CreatureFarmQuestCompleteCommandBody command)
    {
        var (shift, sheet) = (hero.State<Shift>(), hero.Sheet);
        Require(shift.Id != default && shift.Id == command.instanceId, 101);
        // No mission row means that all are done: with 3 missions, the last Finish sets the number
        // to 4, which the table doesn't have.
        Require(MissionOf(shift) == null, 102);
        Require(Data.Npc(Rule.completionNpcId) is { } npc && Transmissions.IsBeside(hero, npc), 103);
        // Clearing the Id ends the quest, so a second request with the same id fails the first
        // check and gets no second reward.
        shift.Id = default;
        var slots = The<Mails>().Hand(hero, (Data.Rows.creatureFarmQuestItemRewards ?? []).Select(reward => reward.itemRewardId));
        var gained = The<Growth>().Gain(hero, ExpOf(hero));
        Count(hero, Deed.CreatureFarm);
        return new()
        {
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            changedInventorySlots = slots,
        };
    }

    /// <summary>
    /// Walks and fights yield no errand, because the move command and Look take care of them.
    /// </summary>
    protected override IEnumerable<(WPDCreatureFarmQuestMission, Errand)> ErrandsOf(Hero hero) =>
        MissionOf(hero.Peek<Shift>()) is { targetType: Touch } mission ? [(mission, Errand.Touch(mission.targetContinentObjectId))] : [];

    /// <summary>
    /// Counts one touch or one kill. With a targetCount of 3, the first two calls report 1 and 2,
    /// and the third goes to Finish, which sets the count back to 0 and sends the completion
    /// instead.
    /// </summary>
    protected override void Progress(Hero hero, WPDCreatureFarmQuestMission mission)
    {
        var shift = hero.State<Shift>();
        if (++shift.Progress < mission.targetCount)
            Tell(
                hero,
                new SEBCreatureFarmQuestMissionProgressCountUpdatedEventBody { missionNo = shift.Mission, progressCount = shift.Progress }
            );
        else
            Tell(hero, Finish(hero));
    }

    SEBCreatureFarmQuestMissionCompletedEventBody Finish(Hero hero)
    {
        // Moved on before the reply is built, so nextMissionNo is the new number. After the last
        // mission it has no row, and the quest is ready to be completed.
        var (shift, sheet) = (hero.State<Shift>(), hero.Sheet);
        (shift.Mission, shift.Progress) = (shift.Mission + 1, 0);
        // A whole-number division: a reward of 8,004 gives 1,000 per mission. It follows the
        // hero's level at this moment, so later missions may give more.
        var gained = The<Growth>().Gain(hero, ExpOf(hero) / PartOfMission);
        return new()
        {
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            nextMissionNo = shift.Mission,
        };
    }

    /// <summary>Releases the beast of a mission once the hero is there, and again if it got away.</summary>
    [Every(.5)]
    void Look(Hero hero)
    {
        // Keeps to one beast per hero, and releases none for a dead or distant hero. As this runs
        // repeatedly, the next beast needs no trigger of its own: it comes once Quarries has none
        // for this hero.
        if (
            MissionOf(hero.Peek<Shift>()) is not { targetType: Fight } mission
            || The<Quarries>().Of(this, hero) != null
            || hero.Peek<HeroSheet>().Hp <= 0
            || !IsAt(hero, mission)
        )
            return;
        var beast = The<Quarries>()
            .Release(
                this,
                hero,
                TreatOfFarmFacts.Of(hero.Peek<HeroSheet>().Level),
                new(mission.targetXPosition, mission.targetYPosition, mission.targetZPosition),
            MonsterInstanceType.CreatureFarmQuestMissionMonster,
            Lifetime,
            won =>
            {
                // A beast that got away adds no progress, and the mission stays as it is until
                // Look releases another.
                if (won)
                    Progress(hero, mission);
            },
            TreatOfFarmFacts.Strength,
            offense: 1
        );
        Tell(
            hero,
            new SEBCreatureFarmQuestMissionMonsterSpawnedEventBody
            {
                instanceId = beast.Monster.InstanceId,
                position = beast.Monster.Position,
                remainingLifetime = beast.LifetimeLeft(Now),
            }
        );
    }

    /// <summary>
    /// The hero's own height is used for the target, so the distance is measured on the ground
    /// only. A radius of 5 accepts up to 7. A hero without a place fails the first comparison.
    /// </summary>
    static bool IsAt(Hero hero, WPDCreatureFarmQuestMission mission) =>
        hero.Place?.ContinentId == mission.targetContinentId && Continents.NationShownTo(hero) == hero.Peek<HeroSheet>().NationId
        && hero.Position.DistanceTo(new(mission.targetXPosition, hero.Position.y, mission.targetZPosition))
            <= mission.targetRadius + Tolerance;

    long ExpOf(Hero hero) =>
        Data.ExpReward(Data.One(Data.Rows.creatureFarmQuestExpRewards, row => row.level, hero.Peek<HeroSheet>().Level)?.expRewardId ?? 0);

    /// <summary>
    /// Null has two meanings, no quest or all missions done. Where the difference matters, check
    /// the Id first, as completing does.
    /// </summary>
    WPDCreatureFarmQuestMission? MissionOf(Shift shift) =>
        shift.Id == default ? null : Data.One(Data.Rows.creatureFarmQuestMissions, row => row.missionNo, shift.Mission);

    static PDHeroCreatureFarmQuest Seen(Shift shift) =>
        new()
        {
            instanceId = shift.Id,
            missionNo = shift.Mission,
            progressCount = shift.Progress,
        };

    internal sealed class Shift
    {
        /// <summary>
        /// The default value means that no quest is running. Mission and Progress have no meaning
        /// then.
        /// </summary>
        public Guid Id;
        public int Mission, Progress;
        /// <summary>
        /// Kept apart from the running quest, because the daily limit must outlast its completion.
        /// </summary>
        public DailyCount Accepted = new();
    }
}
