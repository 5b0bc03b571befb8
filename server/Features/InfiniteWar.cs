/*
 * Plays a match as a Fray, which holds its points, champions, boxes and buffs and is shared by the
 * match hooks. StartStep sets the first deadlines and calls the champions; StepOver then sends
 * herd after herd, while Tend leads the champions and ages boxes and buffs. Fallen and Defeated
 * pass kills to Score, which keeps the totals and tells the players. A box taken by command
 * becomes a buff that StrengthenBesides applies until Tend removes it. TimeOver ranks the fighters
 * still present and hands out the rewards.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>The infinite war: everybody against everybody, with monsters and buff boxes in between, until time is up.</summary>
sealed partial class InfiniteWar : PartyRuns
{
    /// <summary>
    /// Points for a defeated monster, whatever its level or herd. What a fallen fighter is worth
    /// comes from the row instead.
    /// </summary>
    const int MonsterPoint = 10;

    protected override WPDInfiniteWar Row => Data.Rows.infiniteWar;
    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => Row.enterCount;
    protected override IEnumerable<(int Start, int End)> Hours =>
        Data.Rows.infiniteWarOpenSchedules.Select(row => (row.startTime, row.endTime));

    protected override string Invitation => "MatchingStatusChanged";

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.dailyInfiniteWarPlayCount = PlaysOf(hero);

    protected override Run Create(int difficulty)
    {
        // The run's start point and radius are set to the box area, the same values from which
        // Tend scatters the boxes.
        var run = new Fray(new Place(Game), Row);
        (run.Row.startXPosition, run.Row.startYPosition, run.Row.startZPosition, run.Row.startRadius) = (
            Row.buffBoxXPosition,
            Row.buffBoxYPosition,
            Row.buffBoxZPosition,
            Row.buffBoxRadius
        );
        return run;
    }

    protected override void Fill(Run run, Hero hero, Body body)
    {
        var fray = (Fray)run;
        // Champions are appended to the heroes already listed in the answer. Fighters who haven't
        // scored have no entry in Points and are filtered out first, so the indexer can't fail on
        // them.
        if (body is InfiniteWarEnterResponseBody entry)
            (entry.buffBoxInsts, entry.heroes, entry.points) = (
                [.. fray.Boxes],
                [.. entry.heroes ?? [], .. fray.Champions.Select(champion => The<AbnormalStates>().Seen(champion.Copy))],
                [
                    .. fray
                        .Fighters.Where(fighter => fray.Points.ContainsKey(fighter.Id))
                        .Select(fighter => new PDInfiniteWarPoint
                        {
                            heroId = fighter.Id,
                            name = fighter.Name,
                            point = fray.Points[fighter.Id].Points,
                            pointUpdatedTimeTicks = fray.Points[fighter.Id].Ticks,
                        }),
                ]
            );
        // A newcomer has no entry in Points yet, so this sends something only for a hero who
        // scored earlier in the same match.
        if (body is InfiniteWarEnterResponseBody or InfiniteWarReviveResponseBody)
            TellPoints(fray, hero.Id);
    }

    /// <summary>A hero has revived on the spot.</summary>
    public void RevivedAtOnce(Hero hero)
    {
        if (RunOf<Fray>(hero) is { } run)
            TellPoints(run, hero.Id);
    }

    protected override void StartStep(Run run)
    {
        (run.StepEndsAt, ((Fray)run).BoxesAt) = (Now.AddSeconds(Row.monsterSpawnDelayTime), Now.AddSeconds(Row.buffBoxCreationInterval));
        Tell(run.Place.Heroes, new SEBInfiniteWarStartEventBody());
        CallChampions((Fray)run);
    }

    /// <summary>Sends the next herd as soon as the last one has fallen.</summary>
    protected override void StepOver(Run run)
    {
        // A herd with survivors holds back the next one; only the deadline at the end is moved
        // then.
        if (run.Place.Monsters.Count == 0)
        {
            // Counts from 1 up to the number of herds and starts over: with three herds, 0, 1, 2,
            // 3 become 1, 2, 3, 1.
            run.Wave = run.Wave % Dungeons.WarHerds + 1;
            // The highest level among the heroes sets the strength of the herd for everybody.
            // Without a row for that level, health and offense keep the factor 1.
            var level = run.Heroes.Max(hero => hero.Peek<HeroSheet>().Level);
            var factors = Data.One(Data.Rows.infiniteWarMonsterAttrFactors, row => row.level, level);
            var monsters = Release(
                run,
                MonsterInstanceType.InfiniteWarMonster,
                (factors?.maxHpFactor ?? 1, factors?.offenseFactor ?? 1)
            );
            Tell(
                run.Place.Heroes,
                new SEBInfiniteWarMonsterSpawnEventBody
                {
                    monsterInsts = [.. monsters.Select(monster => (PDInfiniteWarMonsterInstance)monster.Seen())],
                }
            );
        }
        // The step never ends for good, it only comes up again three seconds later. A herd that
        // falls in between is therefore replaced after a short delay, not in the same moment.
        run.StepEndsAt = Now.AddSeconds(3);
    }

    // Points

    public override bool AreFoes(Hero hero, Hero other) =>
        RunOf<Fray>(hero) is { IsOver: false, Step: > 0 } run && run == RunOf<Fray>(other);

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        // Deaths in other places, or after the match is over, neither score nor start a champion's
        // rest.
        if (RunIn<Fray>(place) is not { IsOver: false } run)
            return;
        // A champion who falls is only marked with the time at which the rest ends. Players have
        // no entry in Champions and are skipped.
        if (run.Champions.Find(champion => champion.Copy.Seen.id == heroId) is { } fallen)
            fallen.UpAt = Now + s_restsFor;
        // The killer may be a player or a champion, as Fighters holds both. Someone who has
        // already left the place is not among them and gets nothing, and neither does anyone when
        // a monster did it.
        if (by is PDHeroAttacker killer && run.Fighters.Any(fighter => fighter.Id == killer.heroId))
            Score(run, killer.heroId, Row.heroKillPoint);
    }

    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Fray>(monster.Place) is { IsOver: false } run)
            Score(run, by.Id, MonsterPoint);
    }

    void Score(Fray run, Guid heroId, int points)
    {
        // A first score starts from the default entry with 0 points. After one monster the total
        // is 10, after a second one 20, and the ticks move along each time because they break ties
        // in TimeOver.
        var (total, ticks) = (run.Points.GetValueOrDefault(heroId).Points + points, Now.Ticks);
        run.Points[heroId] = (total, ticks);
        // The scorer and the others get different events. When a champion scores, no hero has that
        // id, so only the second event goes out.
        Tell(
            run.Place.Heroes.Where(hero => hero.Id == heroId),
            new SEBInfiniteWarPointAcquisitionEventBody { point = total, pointUpdatedTimeTicks = ticks }
        );
        TellPoints(run, heroId);
    }

    /// <summary>Clients show a hero who has revived or come back as a new one without points, so the others are told again.</summary>
    void TellPoints(Fray run, Guid heroId)
    {
        if (run.Points.TryGetValue(heroId, out var has))
            Tell(
                run.Place.Heroes.Where(hero => hero.Id != heroId),
                new SEBHeroInfiniteWarPointAcquisitionEventBody
                {
                    heroId = heroId,
                    point = has.Points,
                    pointUpdatedTimeTicks = has.Ticks,
                }
            );
    }

    /// <summary>Nobody loses here. The first three get an extra reward.</summary>
    protected override void TimeOver(Run run)
    {
        // Fighters without an entry count as 0 points. Example: two players reach 120 points at
        // ticks 500 and 700, a champion reached 120 at tick 300. The ranking is 500, 700,
        // champion, since being a player weighs more than being early.
        var points = ((Fray)run).Points;
        // With equal points, players rank before champions, and then whoever reached them first.
        var order = ((Fray)run)
            .Fighters.OrderByDescending(one => points.GetValueOrDefault(one.Id).Points)
            .ThenBy(one => !one.IsPlayed)
            .ThenBy(one => points.GetValueOrDefault(one.Id).Ticks)
            .ToArray();
        // Built once before the match ends, so that all heroes receive the same list.
        PDInfiniteWarRanking[] rankings =
        [
            .. order.Select(
                (one, i) =>
                    new PDInfiniteWarRanking
                    {
                        rank = i + 1,
                        heroId = one.Id,
                        name = one.Name,
                        jobId = one.JobId,
                        point = points.GetValueOrDefault(one.Id).Points,
                    }
            ),
        ];
        End(run, "Clear", hero =>
        {
            Count(hero, Deed.InfiniteWar);
            // The index in the order is the place counted from 0. Heroes beyond the rewarded
            // places, or not found at all (index -1), get null from ElementAtOrDefault and thus an
            // empty reward.
            var (loot, place) = (
                Hand(hero, Prizes.InfiniteWar),
                Hand(hero, Prizes.InfiniteWarPlaces.ElementAtOrDefault(Array.FindIndex(order, one => one.Id == hero.Id)) ?? [])
            );
            // Both rewards may land in the same slot. Current merges them so that the slot is sent
            // once, in its final state.
            return new Outcome
            {
                rankings = rankings,
                booties = loot.booties,
                rankingBooties = place.booties,
                changedInventorySlots = The<Inventory>().Current(hero, [.. loot.changedInventorySlots, .. place.changedInventorySlots]),
            };
        });
    }

    // Boxes

    protected override void Tend(Run run)
    {
        var fray = (Fray)run;
        foreach (var champion in fray.Champions)
            Lead(fray, champion);
        // The next deadline is set before the boxes are made, so one batch appears per interval.
        // Each box draws its kind at random, and the same kind can come up several times.
        if (fray.BoxesAt <= Now)
        {
            fray.BoxesAt = Now.AddSeconds(Row.buffBoxCreationInterval);
            fray.Boxes = [.. Enumerable.Range(0, Row.buffBoxCreationCount).Select(_ => new PDInfiniteWarBuffBoxInstance
            {
                instanceId = Game.NewId(), id = Data.Rows.infiniteWarBuffBoxs[Random.Next(Data.Rows.infiniteWarBuffBoxs.Length)].buffBoxId,
                position = Random.Near(new(Row.buffBoxXPosition, Row.buffBoxYPosition, Row.buffBoxZPosition), Row.buffBoxRadius),
            })];
            fray.BoxesEndAt = Now.AddSeconds(Row.buffBoxLifetime);
            Tell(run.Place.Heroes, new SEBInfiniteWarBuffBoxCreatedEventBody { buffBoxInsts = [.. fray.Boxes] });
        }
        // Runs over a copy, because removing from the list while enumerating it would throw. Once
        // the batch is gone, later passes find an empty list and tell nobody.
        if (fray.BoxesEndAt <= Now)
            foreach (var box in fray.Boxes.ToArray())
            {
                fray.Boxes.Remove(box);
                Tell(run.Place.Heroes, new SEBInfiniteWarBuffBoxLifetimeEndedEventBody { instanceId = box.instanceId });
            }
        // A hero who has left loses the buff silently. One whose time is up or who has died is
        // told as well, and the attributes are refreshed only after the removal, since
        // StrengthenBesides would otherwise still find the buff.
        foreach (var (hero, buff) in fray.Buffs.ToArray())
            if (hero.Place != run.Place)
                fray.Buffs.Remove(hero);
            else if (buff.EndsAt <= Now || hero.Peek<HeroSheet>().Hp <= 0)
            {
                fray.Buffs.Remove(hero);
                Tell(hero, new SEBInfiniteWarBuffFinishedEventBody());
                The<Growth>().RefreshAndTell(hero);
            }
    }

    InfiniteWarBuffBoxAcquireResponseBody InfiniteWarBuffBoxAcquire(Hero hero, InfiniteWarBuffBoxAcquireCommandBody command)
    {
        var run = RunOf<Fray>(hero) is { IsOver: false } running ? running : throw Refuse(101);
        // The first to ask gets the box: it is removed below, so a second hero asking for the same
        // one is refused with 102.
        var box = run.Boxes.Find(box => box.instanceId == command.instanceId) ?? throw Refuse(102);
        Require(IsAt(box.position, hero, Row.buffBoxAcquisitionRange), 103);
        run.Boxes.Remove(box);
        var row = Data.One(Data.Rows.infiniteWarBuffBoxs, row => row.buffBoxId, box.id)!;
        // A hero has one buff at a time. Another box replaces the running buff and its end time
        // instead of adding to them.
        run.Buffs[hero] = (row, Now.AddSeconds(Row.buffDuration));
        var max = The<Growth>().MaxHpOf(hero);
        // Heals by a share of the maximum, but not beyond it. With a maximum of 1000, a factor of
        // 0.2 and 900 health, the sum of 1100 is cut to 1000.
        hero.Sheet.Hp = Math.Min(max, hero.Sheet.Hp + (int)(max * row.hpRecoveryFactor));
        Tell(
            run.Place.Heroes.Where(other => other != hero),
            new SEBHeroInfiniteWarBuffBoxAcquisitionEventBody
            {
                heroId = hero.Id,
                hp = hero.Sheet.Hp,
                instanceId = box.instanceId,
            }
        );
        return new() { hp = hero.Sheet.Hp };
    }

    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        // Without a run the lookup yields null, without a buff false; both leave the attributes as
        // they are.
        if (RunOf<Fray>(hero)?.Buffs.TryGetValue(hero, out var buff) != true)
            return;
        // Offense and defense each have one factor in the row, used for the physical and the
        // magical attribute alike.
        foreach (var (attr, factor) in new[]
        {
            (Attr.PhysicalOffense, buff.Row.offenseFactor),
            (Attr.MagicalOffense, buff.Row.offenseFactor),
            (Attr.PhysicalDefense, buff.Row.defenseFactor),
            (Attr.MagicalDefense, buff.Row.defenseFactor),
        })
            attrs.Affect(attr, factor);
    }

    /// <summary>
    /// What a single hero gets at the end. The rankings are the same for all, the rest is the
    /// hero's own.
    /// </summary>
    sealed class Outcome
    {
        public PDInfiniteWarRanking[] rankings = [];
        public PDItemBooty[] booties = [], rankingBooties = [];
        public PDInventorySlot[] changedInventorySlots = [];
    }

    /// <summary>
    /// The state of one match. Points are kept by id, so a hero who leaves and returns still has
    /// them.
    /// </summary>
    sealed class Fray(Place place, WPDInfiniteWar row) : Run(place, row)
    {
        /// <summary>Each fighter's points, and when they last changed.</summary>
        public Dictionary<Guid, (int Points, long Ticks)> Points { get; } = [];

        public List<Contender> Champions { get; } = [];

        /// <summary>
        /// A fresh snapshot at each call: the heroes in the place at that moment, then the
        /// champions. Heroes who have left are missing, even if they have points.
        /// </summary>
        public IEnumerable<(Guid Id, string Name, int JobId, bool IsPlayed)> Fighters =>
        [
            .. Place.Heroes.Select(hero => (hero.Id, hero.Peek<HeroSheet>().Name!, hero.Peek<HeroSheet>().JobId, true)),
            .. Champions.Select(champion => (champion.Copy.Seen.id, champion.Copy.Seen.name, champion.Copy.Seen.jobId, false)),
        ];

        public List<PDInfiniteWarBuffBoxInstance> Boxes = [];
        /// <summary>
        /// When the next batch of boxes is due, and when the current one vanishes.
        /// </summary>
        public DateTimeOffset BoxesAt, BoxesEndAt;
        public Dictionary<Hero, (WPDInfiniteWarBuffBox Row, DateTimeOffset EndsAt)> Buffs { get; } = [];
    }
}
