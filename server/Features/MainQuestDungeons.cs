/*
 * Takes a hero through a quest dungeon in a place of its own, with the progress kept in the hero's
 * Visit. Leaving the continent stores the dungeon there, MainQuestDungeonEnter creates the place
 * and starts the clock, and Watch then compares times to start steps, fail the visit or send the
 * hero back. Moved and Killed finish steps through Complete, which pays and schedules the next
 * step or ends the visit. Ending has two phases: End opens a delay for looking around, and
 * EndVisit returns the hero and clears the dungeon.
 */
using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>A main quest can lead one hero into a short dungeon of its own: steps of walking and fighting, one after the other.</summary>
sealed class MainQuestDungeons : Rules
{
    const int GoThere = 1;
    const float Tolerance = 1;

    void ContinentExitForMainQuestDungeonEnter(Hero hero)
    {
        var dungeon = The<MainQuests>().DungeonOf(hero) ?? throw Refuse(101);
        Require(hero.Sheet.Hp > 0, 102);
        The<Continents>().Leave(hero);
        // Remembered for MainQuestDungeonEnter, which refuses a hero without it.
        hero.Moment<Visit>().Dungeon = dungeon;
    }

    MainQuestDungeonEnterResponseBody MainQuestDungeonEnter(Hero hero)
    {
        var visit = hero.Moment<Visit>();
        var dungeon = visit.Dungeon ?? throw Refuse(101);
        // The hero lands at a random point near the start. Step 0 means that no step has begun;
        // Watch starts the first one after startDelayTime.
        var entrance = The<Continents>().Enter(hero, new Place(Game), Random.Near(StartOf(dungeon), dungeon.startRadius), dungeon.startYRotation);
        (visit.IsOver, visit.Step, visit.NextStepAt, visit.EndsAt) = (false, 0, Now + TimeSpan.FromSeconds(dungeon.startDelayTime), Now + TimeSpan.FromSeconds(dungeon.limitTime));
        return new()
        {
            placeInstanceId = entrance.placeInstanceId,
            position = entrance.position,
            rotationY = entrance.rotationY,
            hp = hero.Sheet.Hp,
            date = Now.DateTime,
            paidImmediateRevivalDailyCount = The<Revival>().PaidCountOf(hero),
        };
    }

    MainQuestDungeonExitResponseBody MainQuestDungeonExit(Hero hero)
    {
        // Leaving this way needs a finished visit; an unfinished one is left through
        // MainQuestDungeonAbandon.
        Require(hero.Moment<Visit>().IsOver, 101);
        return EndVisit(hero).CopyTo(new MainQuestDungeonExitResponseBody());
    }

    MainQuestDungeonAbandonResponseBody MainQuestDungeonAbandon(Hero hero)
    {
        Require(hero.Moment<Visit>().Dungeon != null, 101);
        return EndVisit(hero).CopyTo(new MainQuestDungeonAbandonResponseBody());
    }

    MainQuestDungeonSaftyReviveResponseBody MainQuestDungeonSaftyRevive(Hero hero)
    {
        Require(hero.Moment<Visit>().Dungeon != null, 101);
        Require(hero.Sheet.Hp <= 0, 102);
        // Revives inside the dungeon with full health, while EndVisit gives only half; the current
        // step goes on.
        hero.Sheet.Hp = The<Growth>().MaxHpOf(hero);
        return new() { hp = hero.Sheet.Hp, date = Now.DateTime, paidImmediateRevivalDailyCount = The<Revival>().PaidCountOf(hero) };
    }

    public override void Moved(Hero hero)
    {
        if (StepOf(hero) is { type: GoThere } step && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance)
            Complete(hero, step);
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Whatever the type of the step, the death of the last monster completes it.
        if (StepOf(hero) is { } step && hero.Place == monster.Place && monster.Place.Monsters.Count == 0)
            Complete(hero, step);
    }

    [Every(0.25)]
    void Watch(Hero hero)
    {
        var visit = hero.Moment<Visit>();
        // Dungeon is set as soon as the hero leaves the continent, but the times are set only on
        // entering, so the check on the place holds Watch back until then.
        if (visit.Dungeon == null || hero.Place is not { IsContinent: false })
            return;
        if (visit.NextStepAt != default && visit.NextStepAt <= Now)
            StartStep(hero, visit);
        else if (visit.EndsAt <= Now && visit.IsOver)
            Tell(hero, EndVisit(hero));
        else if (visit.EndsAt <= Now)
        {
            // Failing isn't yet leaving: End sets IsOver and a new EndsAt, so a later pass takes
            // the branch above. With a limit of 300 seconds and a delay of 10, the hero goes back
            // after about 310.
            Tell(hero, new SEBMainQuestDungeonFailEventBody());
            End(visit);
        }
    }

    /// <summary>
    /// Clearing NextStepAt is what makes StepOf return the step, so moves and kills count from here
    /// on.
    /// </summary>
    void StartStep(Hero hero, Visit visit)
    {
        (visit.Step, visit.NextStepAt) = (visit.Step + 1, default);
        var (place, monsters) = (hero.Place!, new List<PDMainQuestDungeonMonsterInstance>());
        // The waves of a step appear together, since their No isn't looked at.
        foreach (var wave in Game.Wild.Waves.Where(wave => wave.DungeonId == visit.Dungeon!.dungeonId && wave.Step == visit.Step))
            foreach (var spot in wave.Spots)
            {
                var monster = new Monster(Game.NewId(), Data.Monster(wave.MonsterId)!, place, new(spot.X, spot.Y, spot.Z), MonsterInstanceType.MainQuestDungeonMonster) { RotationY = spot.Yaw };
                place.Monsters[monster.InstanceId] = monster;
                place.Notice(monster);
                monsters.Add((PDMainQuestDungeonMonsterInstance)monster.Seen());
            }
        Tell(hero, new SEBMainQuestDungeonStepStartEventBody { stepNo = visit.Step, monsterInsts = monsters.ToArray(), heroPosition = hero.Position, heroRotationY = hero.RotationY });
    }

    void Complete(Hero hero, WPDMainQuestDungeonStep step)
    {
        var (visit, sheet) = (hero.Moment<Visit>(), hero.Sheet);
        sheet.Gold += Data.GoldReward(step.goldRewardId);
        var gained = The<Growth>().Gain(hero, Data.ExpReward(step.expRewardId));
        Tell(hero, new SEBMainQuestDungeonStepCompletedEventBody
        {
            stepNo = step.step,
            acquiredExp = gained,
            level = sheet.Level,
            exp = sheet.Exp,
            maxHp = The<Growth>().MaxHpOf(hero),
            hp = sheet.Hp,
            gold = sheet.Gold,
            maxGold = sheet.MaxGold,
        });
        if (Data.DungeonStep(visit.Dungeon!.dungeonId, step.step + 1) != null)
        {
            // While this time is set StepOf returns null, so another move can't complete and pay
            // the same step again.
            visit.NextStepAt = Now + TimeSpan.FromSeconds(1);
            return;
        }
        Tell(hero, new SEBMainQuestDungeonClearEventBody());
        The<MainQuests>().Cleared(hero, visit.Dungeon.dungeonId);
        End(visit);
    }

    /// <summary>The step that the hero has to do now; none between two steps.</summary>
    WPDMainQuestDungeonStep? StepOf(Hero hero) =>
        hero.Moment<Visit>() is { Dungeon: { } dungeon, IsOver: false, NextStepAt: var next } visit && next == default ? Data.DungeonStep(dungeon.dungeonId, visit.Step) : null;

    /// <summary>Cleared or failed: there is a little time left to look around.</summary>
    void End(Visit visit) => (visit.IsOver, visit.EndsAt) = (true, Now + TimeSpan.FromSeconds(visit.Dungeon!.exitDelayTime));

    /// <summary>Sends the hero back to where it came from; the dead come back to life there.</summary>
    SEBMainQuestDungeonBanishedEventBody EndVisit(Hero hero)
    {
        The<Continents>().Leave(hero);
        (hero.Moment<Visit>().Dungeon, hero.Moment<Visit>().IsOver) = (null, false);
        // The fallen return with half health: a maximum of 900 gives 450.
        if (hero.Sheet.Hp <= 0)
            hero.Sheet.Hp = The<Growth>().MaxHpOf(hero) / 2;
        return new() { previousContinentId = hero.Sheet.ContinentId, previousNationId = Continents.NationShownTo(hero), hp = hero.Sheet.Hp };
    }

    static PDVector3 StartOf(WPDMainQuestDungeon dungeon) => new(dungeon.startXPosition, dungeon.startYPosition, dungeon.startZPosition);

    sealed class Visit
    {
        public WPDMainQuestDungeon? Dungeon;
        public int Step;
        /// <summary>
        /// The default NextStepAt means that no step is waiting. EndsAt is first the time limit
        /// and, after End, the moment when the hero is sent back.
        /// </summary>
        public DateTimeOffset NextStepAt, EndsAt;
        public bool IsOver;
    }
}
