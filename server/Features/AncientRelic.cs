/*
 * Runs the relic room by room, where a step is a room and a wave is a group of monsters within it.
 * StartStep opens a room and calls StepOver for its first wave. Defeated adds points and, once the
 * room is empty, either sets the time for the next wave or calls Complete, which gives the prizes
 * and leads to the next room or the end. Meanwhile Tend switches the traps on and off through
 * Turn, and DamageAt reads which are on. Points and traps are kept in the Maze, the run's actual
 * type.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The ancient relic: rooms that open one after another, with waves of monsters in each. Later rooms have traps that strike at fixed
/// intervals.
/// </summary>
sealed class AncientRelic : TrapRuns
{
    /// <summary>Per fallen monster.</summary>
    const int Points = 10;

    const int BossRoom = 3;

    protected override WPDAncientRelic Row => Data.Rows.ancientRelic;
    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).ancientRelicEnterCount;

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.ancientRelicDailyPlayCount = PlaysOf(hero);

    WPDAncientRelicStepRoute RouteOf(int step) => Data.One(Data.Rows.ancientRelicStepRoutes, row => row.step, step)!;

    /// <summary>
    /// This decides whether the run goes on after a room. A further step in the data therefore also
    /// needs a route, as RouteOf expects one, and an entry in Prizes.AncientRelic.
    /// </summary>
    bool HasStep(int step) => Data.Rows.ancientRelicSteps.Any(row => row.step == step);

    protected override void Fill(Run run, Hero hero, Body body)
    {
        if (body is not AncientRelicEnterResponseBody entry)
            return;
        (entry.trapEffectHeroes, entry.removedObstacleIds) = (
            SlowIn(run),
            [.. Data.Rows.ancientRelicStepRoutes.Where(row => row.step <= run.Step).Select(row => row.removeObstacleId)]
        );
        // The entry response is given no points here, so whoever enters is told them in a message
        // of their own.
        Tell(hero, new SEBAncientRelicPointUpdatedEventBody { point = ((Maze)run).Points });
    }

    /// <summary>
    /// Points start again at zero in each room. The wave is zero only until StepOver raises it to
    /// 1, so the clients hear of the room before its first wave.
    /// </summary>
    protected override void StartStep(Run run)
    {
        var route = RouteOf(run.Step);
        (run.Wave, ((Maze)run).Points) = (0, 0);
        Tell(run.Place.Heroes, new SEBAncientRelicStepStartEventBody
        {
            stepNo = run.Step,
            targetPosition = new(route.targetXPosition, route.targetYPosition, route.targetZPosition),
            targetRadius = route.targetRadius,
            removeObstacleId = route.removeObstacleId,
        });
        StepOver(run);
    }

    /// <summary>Starts the room's next wave.</summary>
    protected override void StepOver(Run run)
    {
        run.Wave++;
        // The first wave of a room doesn't hunt; those from the second on do.
        var monsters = Release(
            run,
            run.Step == BossRoom ? MonsterInstanceType.AncientRelicBossMonster : MonsterInstanceType.AncientRelicNormalMonster,
            hunts: run.Wave > 1
        );
        Tell(
            run.Place.Heroes,
            new SEBAncientRelicWaveStartEventBody
            {
                waveNo = run.Wave,
                monsterInsts = [.. monsters.Select(monster => (PDAncientRelicMonsterInstance)monster.Seen())],
            }
        );
    }

    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Maze>(monster.Place) is not { IsOver: false } run)
            return;
        run.Points += Points;
        Tell(run.Place.Heroes, new SEBAncientRelicPointUpdatedEventBody { point = run.Points });
        // This relies on the fallen monster having left the place already, or the last one would
        // never leave it empty.
        if (run.Place.Monsters.Count > 0)
            return;
        // In a room with three waves, the end of wave 2 finds a row for wave 3 and sets a pause;
        // the end of wave 3 finds none and completes the room.
        if (Data.Rows.ancientRelicStepWaves.Any(row => (row.step, row.waveNo) == (run.Step, run.Wave + 1)))
            run.StepEndsAt = Now.AddSeconds(Row.waveIntervalTime);
        else
            Complete(run);
    }

    void Complete(Run run)
    {
        // Prizes are due for each room, not just at the end. The list counts from zero, so room 1
        // takes entry 0.
        foreach (var hero in run.Place.Heroes)
            HandForStep(run, hero, Prizes.AncientRelic[run.Step - 1]);
        if (HasStep(run.Step + 1))
        {
            NextStep(run, Row.waveIntervalTime);
            return;
        }
        // The deed counts once for the run, after the last room, and only for heroes who are still
        // there.
        foreach (var hero in run.Place.Heroes)
            Count(hero, Deed.AncientRelic);
        End(run, "Clear");
    }

    // Traps

    protected override int SlowFor => Row.trapPenaltyDuration;

    protected override void Tend(Run run)
    {
        if (run.Step >= Row.trapActivateStartStep)
            foreach (var row in Data.Rows.ancientRelicTraps)
                Turn((Maze)run, row);
        base.Tend(run);
    }

    void Turn(Maze run, WPDAncientRelicTrap row)
    {
        // TryAdd succeeds just once per trap. That first call sets the starting delay, which
        // therefore runs from the first tending in a room with traps, not from the start of the
        // run.
        if (run.TrapsChangeAt.TryAdd(row.trapId, Now.AddSeconds(row.startDelayTime)) || run.TrapsChangeAt[row.trapId] > Now)
            return;
        // Add returns false if the trap was on already, which means that it is time to switch it
        // off. With a delay of 5, a duration of 2 and an interval of 3, it goes on at about 5, off
        // at 7 and on again at 10.
        var goesOn = run.TrapsOn.Add(row.trapId);
        run.TrapsChangeAt[row.trapId] = Now.AddSeconds(goesOn ? row.duration : row.regenInterval);
        if (goesOn)
            Tell(run.Place.Heroes, new SEBAncientRelicTrapActivatedEventBody { id = row.trapId });
        else
            run.TrapsOn.Remove(row.trapId);
    }

    /// <summary>
    /// Width lies along x and height along z, both centred on the trap: a width of 4 at x = 10
    /// covers 8 to 12, edges included. Standing in two traps gives the damage once, and null means
    /// no hit.
    /// </summary>
    protected override int? DamageAt(Run run, PDVector3 position) =>
        Data.Rows.ancientRelicTraps.Any(row =>
            ((Maze)run).TrapsOn.Contains(row.trapId)
            && MathF.Abs(position.x - row.xPosition) <= row.width / 2
            && MathF.Abs(position.z - row.zPosition) <= row.height / 2
        )
            ? Row.trapDamage : null;

    protected override void TellHit(Run run, TrapHit hit) => Tell(run.Place.Heroes, hit.CopyTo(new SEBAncientRelicTrapHitEventBody()));
    protected override void TellOver(Run run, Hero hero) =>
        Tell(run.Place.Heroes, new SEBAncientRelicTrapEffectFinishedEventBody { heroId = hero.Id });
}
