/*
 * Runs a party through numbered waves, with the state of each run held in its Night. StartStep
 * releases a wave's monsters and lays out its objects, and Watch ends the objects and calls help
 * for the leader when their time comes. Defeated scores each kill, and when no monster is left
 * Complete hands out clear points and starts the next wave or, after the last one, lets Win rank
 * the heroes and give the rewards. Using an object is timed work that ends in Transform, which
 * also takes the objects away from the others.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The memory of a war: waves in which each hero collects points. Every wave has objects that transform a hero, but only the first to use
/// one.
/// </summary>
sealed class WarMemory : PartyRuns
{
    /// <summary>
    /// ForLeader isn't a score: it is the value of targetType and monsterType that marks a leader.
    /// </summary>
    const int PointsForMonster = 10, PointsForLeader = 60, ForLeader = 2;
    const float Tolerance = 2;

    protected override WPDWarMemory Row => Data.Rows.warMemory;
    protected override int PlaysAllowed(Hero hero) => Row.freeEnterCount;
    protected override int TicketId => Row.enterRequiredItemId;
    protected override IEnumerable<(int Start, int End)> Hours => Data.Rows.warMemorySchedules.Select(row => (row.startTime, row.endTime));

    WPDWarMemoryWave? WaveOf(int wave) => Data.One(Data.Rows.warMemoryWaves, row => row.waveNo, wave);

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.dailyWarMemoryFreePlayCount = PlaysOf(hero);

    protected override Run Create(int difficulty)
    {
        var run = new Night(new Place(Game), Row);
        // The first row serves the whole party, so the table needs at least one. The values go
        // into run.Row, where GetsUpAt reads them for heroes who get up again.
        var start = Data.Rows.warMemoryStartPositions[0];
        (run.Row.startXPosition, run.Row.startYPosition, run.Row.startZPosition, run.Row.startRadius, run.Row.startYRotation) = (
            start.xPosition,
            start.yPosition,
            start.zPosition,
            start.radius,
            start.yRotation
        );
        return run;
    }

    protected override void Fill(Run run, Hero hero, Body body)
    {
        // Only the entering response carries these. They show the objects and points as they stand
        // at that moment.
        if (body is WarMemoryEnterResponseBody entry)
            (entry.freePlayCount, entry.objectInsts, entry.points) = (PlaysOf(hero), ((Night)run).Seen, PointsOf((Night)run));
    }

    protected override (PDVector3, float)? GetsUpAt(Run run) =>
        (
            Random.Near(new(run.Row.startXPosition, run.Row.startYPosition, run.Row.startZPosition), run.Row.startRadius),
            run.Row.startYRotation
        );

    // Waves

    protected override void StartStep(Run run)
    {
        var (night, wave) = ((Night)run, WaveOf(run.Step)!);
        // Each object gets a fresh instance id as its key, which the client sends back when a hero
        // starts to use it.
        night.Things = Data.Rows.warMemoryTransformationObjects.Where(row => row.waveNo == run.Step).ToDictionary(_ => Game.NewId());
        // All objects of the wave end together, after the longest lifetime: with 30 and 60 seconds
        // both last 60. DefaultIfEmpty gives 0 for a wave without objects, where Max would throw.
        night.ThingsEndAt = Now.AddSeconds(night.Things.Values.Select(row => row.objectLifetime).DefaultIfEmpty().Max());
        // The default value means that no help is due. Only a wave aimed at a leader sets a time,
        // 20 seconds ahead.
        night.HelpAt = wave.targetType == ForLeader ? Now.AddSeconds(20) : default;
        // The strongest hero sets the monsters' health: in a party of levels 40 and 55 the factor
        // of level 55 applies. A level without a row leaves health unchanged, with factor 1.
        var level = run.Heroes.Max(hero => hero.Peek<HeroSheet>().Level);
        var monsters = Release(
            run,
            MonsterInstanceType.WarMemoryMonster,
            Data.One(Data.Rows.warMemoryMonsterAttrFactors, row => row.level, level)?.maxHpFactor ?? 1,
            detail: record => ((PDWarMemoryMonsterInstance)record).monsterType = record.monsterId == WarMemoryFacts.Leader ? ForLeader : 1);
        Tell(
            run.Place.Heroes,
            new SEBWarMemoryWaveStartEventBody
            {
                waveNo = run.Step,
                monsterInsts = [.. monsters.Select(monster => (PDWarMemoryMonsterInstance)monster.Seen())],
                objectInsts = night.Seen,
            }
        );
    }

    /// <summary>
    /// Called for each hero, but only the first one in the place goes on, so events happen once per
    /// run and not once per member. If that hero leaves, the next in line takes over.
    /// </summary>
    [Every(0.5)]
    void Watch(Hero hero)
    {
        if (RunOf<Night>(hero) is not { IsOver: false, Step: > 0 } run || run.Place.Heroes.FirstOrDefault() != hero)
            return;
        if (run.Things.Count > 0 && run.ThingsEndAt <= Now)
        {
            // The messages go out before ClearThings, which drops the ids they need. The empty
            // dictionary then keeps this from running again.
            foreach (var id in run.Things.Keys)
                Tell(run.Place.Heroes, new SEBWarMemoryTransformationObjectLifetimeEndedEventBody { instanceId = id });
            ClearThings(run);
        }
        // A default time lies far in the past, so without the first test help would come at once
        // in every wave.
        if (run.HelpAt != default && run.HelpAt <= Now)
            CallForHelp(run);
    }

    /// <summary>A leader who hasn't fallen by then gets help.</summary>
    void CallForHelp(Night run)
    {
        // Cleared before the search, so a wave gets help at most once, even if its leader has
        // already fallen.
        run.HelpAt = default;
        if (run.Place.Monsters.Values.FirstOrDefault(monster => monster.Row.monsterId == WarMemoryFacts.Leader) is not { } leader)
            return;
        // ToArray runs the query here, so the three helpers are added around the leader once and
        // before the message that shows them.
        var helpers = Enumerable
            .Range(0, 3)
            .Select(_ =>
                Add(
                    run,
                    new(
                        Game.NewId(),
                        Data.Monster(WarMemoryFacts.Boar)!,
                        run.Place,
                        Random.Near(leader.Position, 4),
                        MonsterInstanceType.WarMemorySummonMonster
                    )
                    {
                        Hunts = true,
                    }
                )
            )
            .ToArray();
        Tell(
            run.Place.Heroes,
            new SEBWarMemoryMonsterSummonEventBody
            {
                monsterInsts = [.. helpers.Select(helper => (PDWarMemorySummonMonsterInstance)helper.Seen())],
            }
        );
    }

    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Night>(monster.Place) is not { IsOver: false } run)
            return;
        // Anything but the leader counts as an ordinary monster: a hero with 30 points goes to 40,
        // or to 90 for the leader.
        Score(run, by, monster.Row.monsterId == WarMemoryFacts.Leader ? PointsForLeader : PointsForMonster);
        // Read after Score, so both messages carry the new total and its time.
        var mine = run.Points[by];
        Tell(by, new SEBWarMemoryPointAcquisitionEventBody { point = mine.Count, pointUpdatedTimeTicks = mine.Since });
        Tell(
            run.Place.Heroes.Where(other => other != by),
            new SEBHeroWarMemoryPointAcquisitionEventBody
            {
                heroId = by.Id,
                point = mine.Count,
                pointUpdatedTimeTicks = mine.Since,
            }
        );
        // Relies on the fallen monster being out of Place.Monsters by now, or the last kill
        // wouldn't complete the wave.
        if (run.Place.Monsters.Count == 0)
            Complete(run);
    }

    /// <summary>
    /// A hero without an entry starts from 0. The time is renewed with each change, since Win uses
    /// it to order equal scores.
    /// </summary>
    void Score(Night run, Hero hero, int points) => run.Points[hero] = (run.Points.GetValueOrDefault(hero).Count + points, Now.UtcTicks);

    PDWarMemoryPoint[] PointsOf(Night run) =>
        [
            .. run.Points.Select(one => new PDWarMemoryPoint
            {
                heroId = one.Key.Id,
                name = one.Key.Peek<HeroSheet>().Name,
                point = one.Value.Count,
                pointUpdatedTimeTicks = one.Value.Since,
            }),
        ];

    void Complete(Night run)
    {
        // Clear points go to the heroes who are in the place now, whether or not they felled
        // anything.
        foreach (var hero in run.Place.Heroes)
            Score(run, hero, WaveOf(run.Step)!.clearPoint);
        // Takes away unused objects before the pause, so none can be used between two waves.
        ClearThings(run);
        Tell(run.Place.Heroes, new SEBWarMemoryWaveCompletedEventBody { points = PointsOf(run) });
        // The first missing wave number ends the run: with waves 1 to 3, wave 4 isn't found and
        // the party wins. Wave numbers must therefore have no gaps.
        if (WaveOf(run.Step + 1) is { } next)
            NextStep(run, next.startDelayTime);
        else
            Win(run);
    }

    void Win(Night run)
    {
        // Ranks only heroes who still belong to the run, by points and then by the earlier last
        // change. Ranks are never shared: equal scores get consecutive numbers.
        PDWarMemoryRanking[] rankings =
        [
            .. run
                .Points.Where(one => run.Heroes.Contains(one.Key))
                .OrderByDescending(one => one.Value.Count)
                .ThenBy(one => one.Value.Since)
                .Select(
                    (one, i) =>
                        new PDWarMemoryRanking
        {
            rank = i + 1,
            heroId = one.Key.Id,
            name = one.Key.Peek<HeroSheet>().Name,
            jobId = one.Key.Peek<HeroSheet>().JobId,
            point = one.Value.Count,
        })];
        End(run, "Clear", hero =>
        {
            Count(hero, Deed.WarMemory);
            // A hero without an entry gets the last rank given: with three heroes ranked, that is
            // 3.
            var rank = Array.Find(rankings, ranking => ranking.heroId == hero.Id)?.rank ?? rankings.Length;
            // highRanking is the smaller number, so a row from 2 to 3 rewards the second and the
            // third.
            var prizes = Data
                .Rows.warMemoryRankingRewards.Where(row => row.highRanking <= rank && rank <= row.lowRanking)
                .Select(row => row.itemRewardId)
                .ToArray();
            // Gained before the event is built, so the level, experience and health in it already
            // include the reward.
            var gained = The<Growth>()
                .Gain(hero, Data.ExpReward(Data.One(Data.Rows.warMemoryRewards, row => row.level, hero.Sheet.Level)?.expRewardId ?? 0));
            return new SEBWarMemoryClearEventBody
            {
                rankings = rankings,
                acquiredExp = gained,
                level = hero.Sheet.Level,
                exp = hero.Sheet.Exp,
                maxHp = The<Growth>().MaxHpOf(hero),
                hp = hero.Sheet.Hp,
                rankingBooties =
                [
                    .. prizes
                        .Select(Data.ItemReward)
                        .OfType<WPDItemReward>()
                        .Select(row => new PDItemBooty
                        {
                            id = row.itemId,
                            count = row.itemCount,
                            owned = row.itemOwned,
                        }),
                ],
                changedInventorySlots = The<Mails>().Hand(hero, prizes),
            };
        });
    }

    // Objects that turn heroes into monsters

    void WarMemoryTransformationObjectInteractionStart(Hero hero, WarMemoryTransformationObjectInteractionStartCommandBody command)
    {
        // Kept in a variable because the work finishes later and must then act on the run in which
        // it began.
        var run = RunOf<Night>(hero) is { IsOver: false } night ? night : throw Refuse(101);
        Require(run.Things.TryGetValue(command.instanceId, out var thing), 102);
        Require(hero.Sheet.Hp > 0 && !The<Transformations>().HasOne(hero), 103);
        Require(
            hero.Position.DistanceTo(new(thing!.xPosition, thing.yPosition, thing.zPosition))
                <= thing.objectInteractionMaxRange + Tolerance,
            104
        );
        // The first callback runs when the time is up, the second when the work is broken off.
        // Nothing but the messages happens before then, so several heroes can work on one object
        // at once.
        The<TimedWork>().Begin(this, hero, thing.objectInteractionDuration, () => Transform(run, hero, command.instanceId, thing), () =>
        {
            Tell(hero, new SEBWarMemoryTransformationObjectInteractionCancelEventBody());
            Tell(
                InView(hero),
                new SEBHeroWarMemoryTransformationObjectInteractionCancelEventBody
                {
                    heroId = hero.Id,
                    objectInstanceId = command.instanceId,
                }
            );
        });
        Tell(
            InView(hero),
            new SEBHeroWarMemoryTransformationObjectInteractionStartEventBody { heroId = hero.Id, objectInstanceId = command.instanceId }
        );
    }

    /// <summary>
    /// Uses the same BreakOff as ClearThings.
    /// </summary>
    void WarMemoryObjectInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    /// <summary>The first hero to use an object is transformed, and the other objects of the wave disappear.</summary>
    void Transform(Night run, Hero hero, long instanceId, WPDWarMemoryTransformationObject thing)
    {
        var monster = The<Transformations>().Turn(hero, thing.transformationMonsterId, thing.transformationLifetime, "WarMemory");
        // Transforming earns no points. The messages only repeat the current ones, or 0 for a hero
        // who has none yet.
        var points = run.Points.GetValueOrDefault(hero);
        Tell(
            hero,
            new SEBWarMemoryTransformationObjectInteractionFinishedEventBody
            {
                point = points.Count,
                pointUpdatedTimeTicks = points.Since,
                maxHp = monster.maxHp,
                hp = monster.maxHp,
            }
        );
        Tell(InView(hero), new SEBHeroWarMemoryTransformationObjectInteractionFinishedEventBody
        {
            heroId = hero.Id,
            objectInstanceId = instanceId,
            point = points.Count,
            pointUpdatedTimeTicks = points.Since,
            maxHp = monster.maxHp,
            hp = monster.maxHp,
        });
        // This makes the first hero the only one: the objects vanish and the others' unfinished
        // work is broken off.
        ClearThings(run);
    }

    void ClearThings(Night run)
    {
        // Emptied first, so that a command to start on an old object is refused from here on.
        run.Things = [];
        foreach (var hero in run.Place.Heroes)
            The<TimedWork>().BreakOff(this, hero);
    }

    sealed class Night(Place place, WPDWarMemory row) : Run(place, row)
    {
        /// <summary>Each hero's points, and when they last changed.</summary>
        public Dictionary<Hero, (int Count, long Since)> Points { get; } = [];

        /// <summary>
        /// Objects that can still be used, by instance id.
        /// </summary>
        public Dictionary<long, WPDWarMemoryTransformationObject> Things = [];
        public DateTimeOffset ThingsEndAt, HelpAt;

        public PDWarMemoryTransformationObjectInstance[] Seen =>
            [
                .. Things.Select(one => new PDWarMemoryTransformationObjectInstance
                {
                    instanceId = one.Key,
                    objectId = one.Value.transformationObjectId,
                    position = new(one.Value.xPosition, one.Value.yPosition, one.Value.zPosition),
                }),
            ];
    }
}
