/*
 * Drives a raid through its steps, each of which is a walk to a target, a set of chests or a fight
 * in waves. StartStep sets a step up; Moved, the last chest or Defeated notices that its goal is
 * met and calls Complete, which hands out the step's prizes and goes on to the next step or to
 * Win. In a fight, Defeated schedules the next wave and StepOver starts it. Everything that
 * depends on time, such as the curse, the lord's helpers and recovery, the cures and the traps, is
 * checked by Haunt against times stored in the Raid, where a default time means that nothing is
 * scheduled.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The ruins: through a portal to the chests, and from there room by room. In the last rooms the middle is cursed: heroes who stand there
/// turn into helpless monsters, until time is up or they find what frees them. At the end three heroes get special rewards.
/// </summary>
sealed partial class RuinsReclaim : PartyRuns
{
    /// <summary>
    /// GoThere, OpenChests and Fight are values of a step's type, Leader is a monster type sent to
    /// clients, and HelpersAfter is in seconds.
    /// </summary>
    const int GoThere = 1, OpenChests = 2, Fight = 3, Leader = 2, HelpersAfter = 20;
    /// <summary>
    /// Extra distance granted when a hero uses an object or portal or reaches a target: with a
    /// radius of 3, a hero 5 away still counts. Traps and the curse use their bare radius.
    /// </summary>
    const float Tolerance = 2;

    protected override WPDRuinsReclaim Row => Data.Rows.ruinsReclaim;
    protected override int PlaysAllowed(Hero hero) => Row.freeEnterCount;
    protected override int TicketId => Row.enterRequiredItemId;
    protected override IEnumerable<(int Start, int End)> Hours =>
        Data.Rows.ruinsReclaimOpenSchedules.Select(row => (row.startTime, row.endTime));

    /// <summary>
    /// Null for a number without a row, which is how Complete notices that the last step is done.
    /// </summary>
    WPDRuinsReclaimStep? StepOf(int step) => Data.One(Data.Rows.ruinsReclaimSteps, row => row.stepNo, step);
    /// <summary>
    /// Null in waves without a curse; StartWave then leaves the curse timer off.
    /// </summary>
    WPDRuinsReclaimStepWaveSkill? CurseOf(Run run) =>
        Data.One(Data.Rows.ruinsReclaimStepWaveSkills, row => (row.stepNo, row.waveNo), (run.Step, run.Wave));

    public override void Login(Hero hero, HeroLoginResponseBody login) => login.dailyRuinsReclaimFreePlayCount = PlaysOf(hero);

    protected override Run Create(int difficulty) => new Raid(new Place(Game), Row);

    /// <summary>
    /// Gives an entering hero the present state of the run: the chests and cures still there and
    /// the heroes who are monsters right now. Other bodies are left as they are.
    /// </summary>
    protected override void Fill(Run run, Hero hero, Body body)
    {
        var raid = (Raid)run;
        if (body is RuinsReclaimEnterResponseBody entry)
            (
                entry.freePlayCount,
                entry.rewardObjectInsts,
                entry.monsterTransformationCancelObjectInsts,
                entry.monsterTransformationHeroes
            ) = (PlaysOf(hero), raid.SeenChests, raid.SeenCures, [.. raid.Cursed.Keys.Select(cursed => cursed.Id)]);
    }

    /// <summary>
    /// Before the first step, when Step is 0, the revival point of step 1 is used. The hero gets up
    /// at a random spot within the point's radius.
    /// </summary>
    protected override (PDVector3, float)? GetsUpAt(Run run) =>
        Data.One(Data.Rows.ruinsReclaimRevivalPoints, row => row.revivalPointId, StepOf(Math.Max(1, run.Step))!.revivalPointId) is { } point
            ? (Random.Near(new(point.xPosition, point.yPosition, point.zPosition), point.radius), point.yRotation)
            : null;

    // Steps

    protected override void StartStep(Run run)
    {
        var (raid, step) = ((Raid)run, StepOf(run.Step)!);
        // StartWave counts up before it uses the number, so the first wave of each fight is 1.
        run.Wave = 0;
        // Each chest gets a new instance id, by which clients name it later. Other kinds of step
        // replace the chests with an empty set.
        raid.Chests =
            step.type != OpenChests
                ? []
                : Data.Rows.ruinsReclaimObjectArranges.Where(row => row.stepNo == run.Step).ToDictionary(_ => Game.NewId());
        Tell(run.Place.Heroes, new SEBRuinsReclaimStepStartEventBody { stepNo = run.Step, objectInsts = raid.SeenChests });
        if (step.type == Fight)
            StartWave(raid);
    }

    void StartWave(Raid run)
    {
        run.Wave++;
        // The first curse falls one full interval after the wave starts, not at once.
        run.CurseAt = CurseOf(run) is { } curse ? Now.AddSeconds(curse.castingInterval) : default;
        // The strongest hero decides: with levels 40, 52 and 47, the health factor for 52 applies
        // to the monsters, or 1 if the table has no row for it.
        var level = run.Heroes.Max(hero => hero.Peek<HeroSheet>().Level);
        var monsters = Release(
            run,
            MonsterInstanceType.RuinsReclaimMonster,
            Data.One(Data.Rows.ruinsReclaimMonsterAttrFactors, row => row.level, level)?.maxHpFactor ?? 1,
            detail: record => ((PDRuinsReclaimMonsterInstance)record).monsterType = record.monsterId == RuinsReclaimFacts.Lord ? Leader : 1
        );
        // Only a wave that contains the lord gets helpers; any other wave switches the timer off.
        run.HelpAt = Array.Exists(monsters, monster => monster.Row.monsterId == RuinsReclaimFacts.Lord)
            ? Now.AddSeconds(HelpersAfter)
            : default;
        Tell(
            run.Place.Heroes,
            new SEBRuinsReclaimWaveStartEventBody
            {
                waveNo = run.Wave,
                monsterInsts = [.. monsters.Select(monster => (PDRuinsReclaimMonsterInstance)monster.Seen())],
            }
        );
    }

    /// <summary>
    /// Completes a walking step as soon as one hero is near the target. The check of NextStepAt
    /// keeps further moves from completing the step again while the next one is scheduled.
    /// </summary>
    public override void Moved(Hero hero)
    {
        if (RunOf<Raid>(hero) is { IsOver: false } run && run.NextStepAt == default && StepOf(run.Step) is { type: GoThere } step
            && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance)
            Complete(run);
    }

    /// <summary>
    /// Credits the kill and, once the place holds no more monsters, ends the wave. This relies on
    /// the fallen monster having been taken out of the place's Monsters before the call.
    /// </summary>
    public override void Defeated(Monster monster, Hero by)
    {
        if (RunIn<Raid>(monster.Place) is not { IsOver: false } run)
            return;
        run.Kills[by] = run.Kills.GetValueOrDefault(by) + 1;
        if (run.Place.Monsters.Count > 0)
            return;
        // Overwritten at the end of each wave, so in the end it names the hero who finished the
        // last one.
        run.LastBlow = by;
        // Must be cleared before the step changes, since Haunt would otherwise cast a curse that
        // belongs to the finished wave.
        run.CurseAt = run.HelpAt = default;
        FreeAll(run);
        run.Cures = [];
        Tell(run.Place.Heroes, new SEBRuinsReclaimWaveCompletedEventBody());
        // If the step has another wave, it follows after a pause of two seconds; Wave keeps the
        // finished number until StartWave raises it.
        if (Data.Rows.ruinsReclaimStepWaves.Any(row => (row.stepNo, row.waveNo) == (run.Step, run.Wave + 1)))
            run.StepEndsAt = Now.AddSeconds(2);
        else
            Complete(run);
    }

    protected override void StepOver(Run run) => StartWave((Raid)run);

    protected override void TimeOver(Run run)
    {
        // The heroes are turned back before the base class ends the run, while the run can still
        // tell them about it.
        FreeAll((Raid)run);
        base.TimeOver(run);
    }

    /// <summary>
    /// Ends the current step: every hero in the place gets the same prizes, then the next step is
    /// scheduled or, after the last one, the run is won. Reward rows whose item reward doesn't
    /// exist are dropped.
    /// </summary>
    void Complete(Raid run)
    {
        (int, int, bool)[] prizes =
        [
            .. Data
                .Rows.ruinsReclaimStepRewards.Where(row => row.stepNo == run.Step)
                .Select(row => Data.ItemReward(row.itemRewardId))
                .OfType<WPDItemReward>()
                .Select(row => (row.itemId, row.itemCount, row.itemOwned)),
        ];
        ForgetDebts(run);
        foreach (var hero in run.Place.Heroes)
            Tell(
                hero,
                new SEBRuinsReclaimStepCompletedEventBody
                {
                    booties = [.. prizes.Select(Booty)],
                    changedInventorySlots = The<Mails>().Hand(hero, prizes),
                }
            );
        // The step's prizes are handed out before this, so the last step gives its own as well as
        // those of Win.
        if (StepOf(run.Step + 1) != null)
            NextStep(run);
        else
            Win(run);
    }

    static PDItemBooty Booty((int ItemId, int Count, bool Owned) thing) =>
        new()
        {
            id = thing.ItemId,
            count = thing.Count,
            owned = thing.Owned,
        };

    /// <summary>
    /// Special rewards go to the hero with the most kills, to the one who struck the last blow, and to the one who opened and freed the
    /// most.
    /// </summary>
    void Win(Raid run)
    {
        // The special rewards go only to heroes still in the run. If the one who struck the last
        // blow has left, or there is none, the first hero takes that place.
        var (terminator, king, volunteer) = (
            Best(run, run.Kills),
            run.LastBlow is { } last && run.Heroes.Contains(last) ? last : run.Heroes[0],
            Best(run, run.Help)
        );
        // The callback builds the event for one hero and hands over that hero's prizes while doing
        // so, so it must run just once for each.
        End(run, "Clear", hero =>
        {
            Count(hero, Deed.RuinsReclaim);
            var pool = Data.Rows.ruinsReclaimRandomRewardPoolEntries;
            // Drawn inside the callback, so each hero gets a separate draw.
            var random = Thing(Data.ItemReward(pool[Random.Next(pool.Length)].itemRewardId)!);
            (int, int, bool)[] prizes = [.. Prizes.RuinsReclaim.Select(prize => (prize.ItemId, prize.Count, true))];
            // One gift for each honour: a hero who is both terminator and volunteer gets two, a
            // hero without an honour gets none.
            var thanks = Enumerable
                .Repeat(Prizes.Thanks, new[] { terminator, king, volunteer }.Count(honoured => honoured == hero))
                .Select(prize => (prize.ItemId, prize.Count, true));
            return new SEBRuinsReclaimClearEventBody
            {
                booties = [.. prizes.Select(Booty)],
                randomBooty = Booty(random),
                changedInventorySlots = The<Mails>().Hand(hero, [.. prizes, random, .. thanks]),
                monsterTerminatorHeroId = terminator.Id,
                monsterTerminatorHeroName = terminator.Peek<HeroSheet>().Name,
                ultimateAttackKingHeroId = king.Id,
                ultimateAttackKingHeroName = king.Peek<HeroSheet>().Name,
                partyVolunteerHeroId = volunteer.Id,
                partyVolunteerHeroName = volunteer.Peek<HeroSheet>().Name,
                monsterTerminatorBooty = Thanks,
                ultimateAttackKingBooty = Thanks,
                partyVolunteerBooty = Thanks,
            };
        });
    }

    static PDItemBooty Thanks => new() { id = Prizes.Thanks.ItemId, count = Prizes.Thanks.Count, owned = true };
    static (int ItemId, int Count, bool Owned) Thing(WPDItemReward row) => (row.itemId, row.itemCount, row.itemOwned);
    /// <summary>
    /// Heroes without an entry count as 0, and the first hero in the list wins a tie. With kills of
    /// 4, 7 and 7, the second hero is chosen; if nobody has any, it's the first.
    /// </summary>
    static Hero Best(Raid run, Dictionary<Hero, int> deeds) => run.Heroes.MaxBy(hero => deeds.GetValueOrDefault(hero))!;

    // The curse, the traps, and the area that weakens heroes

    [Every(0.5)]
    void Haunt(Hero hero)
    {
        // Runs for each hero separately. Heroes whose run hasn't reached its first step, or who
        // aren't in its place at the moment, are skipped.
        if (RunOf<Raid>(hero) is not { IsOver: false, Step: > 0 } run || hero.Place != run.Place)
            return;
        Weaken(hero, run);
        Trap(hero, run);
        // Falling ends the curse early, so a dead hero doesn't stay a monster until the time is
        // up.
        if (run.Cursed.TryGetValue(hero, out var until) && (until <= Now || hero.Peek<HeroSheet>().Hp <= 0))
            Free(run, hero);
        // What follows concerns the whole run. Letting only the first hero in the place go on
        // makes it happen once per round instead of once per hero.
        if (run.Place.Heroes[0] != hero)
            return;
        // Heroes who have left the place are dropped without events. The copy allows removing from
        // the dictionary during the loop.
        foreach (var gone in run.Cursed.Keys.Where(cursed => cursed.Place != run.Place).ToArray())
            run.Cursed.Remove(gone);
        // CurseAt is set only when the wave has a curse row and is cleared when the wave ends, so
        // CurseOf finds a row here.
        if (run.CurseAt != default && run.CurseAt <= Now)
            Curse(run, CurseOf(run)!);
        if (run.HelpAt != default && run.HelpAt <= Now)
            CallForHelp(run);
        if (run.LordRecoversAt != default && run.LordRecoversAt <= Now)
            Strengthen(run);
        // Also copied, since expired cures are removed in the loop. Each cure has its own end, so
        // those of different castings may be present together.
        foreach (var (id, _) in run.Cures.Where(cure => cure.Value.Until <= Now).ToArray())
        {
            run.Cures.Remove(id);
            Tell(run.Place.Heroes, new SEBRuinsReclaimMonsterTransformationCancelObjectLifetimeEndedEventBody { instanceId = id });
        }
    }

    /// <summary>
    /// Casts the curse and schedules the next one. Two cures appear first, then the living heroes
    /// within the radius who aren't cursed already become monsters; those who are keep their
    /// earlier end time.
    /// </summary>
    void Curse(Raid run, WPDRuinsReclaimStepWaveSkill curse)
    {
        run.CurseAt = Now.AddSeconds(curse.castingInterval);
        var middle = new PDVector3(curse.xPosition, curse.yPosition, curse.zPosition);
        // The cures lie on both sides of the middle along x, 3 beyond the cursed circle. With the
        // middle at x 100 and a radius of 10, they are at 87 and 113.
        Raid.Cure[] cures =
        [
            .. new[] { -1, 1 }.Select(side => new Raid.Cure(
                new(middle.x + side * (curse.radius + 3), middle.y, middle.z),
                Now.AddSeconds(curse.objectLifetime)
            )),
        ];
        // Kept apart from run.Cures so that the event lists only the new objects, not those left
        // from an earlier casting.
        var created = cures.ToDictionary(_ => Game.NewId());
        foreach (var (id, cure) in created)
            run.Cures[id] = cure;
        Tell(
            run.Place.Heroes,
            new SEBRuinsReclaimStepWaveSkillCastEventBody { targetPosition = middle, createdObjectInsts = Raid.Show(created) }
        );
        foreach (
            var hero in run
                .Place.Heroes.Where(hero =>
                    hero.Peek<HeroSheet>().Hp > 0 && !run.Cursed.ContainsKey(hero) && hero.Position.DistanceTo(middle) <= curse.radius
                )
                .ToArray()
        )
        {
            run.Cursed[hero] = Now.AddSeconds(curse.transformationLifetime);
            Tell(hero, new SEBRuinsReclaimMonsterTransformationStartEventBody { transformationMonsterId = curse.transformationMonsterId });
            Tell(
                InView(hero),
                new SEBHeroRuinsReclaimMonsterTransformationStartEventBody
                {
                    heroId = hero.Id,
                    transformationMonsterId = curse.transformationMonsterId,
                }
            );
        }
    }

    /// <summary>
    /// False for a hero who isn't in a raid, as there is no run to ask.
    /// </summary>
    public bool IsCursed(Hero hero) => RunOf<Raid>(hero)?.Cursed.ContainsKey(hero) == true;

    void FreeAll(Raid run)
    {
        // Free removes from Cursed, so the loop needs its own copy of the keys.
        foreach (var hero in run.Cursed.Keys.ToArray())
            Free(run, hero);
    }

    void Free(Raid run, Hero hero)
    {
        // Only a hero who was still cursed causes events, so a second call does nothing.
        if (!run.Cursed.Remove(hero))
            return;
        Tell(hero, new SEBRuinsReclaimMonsterTransformationFinishedEventBody());
        Tell(InView(hero), new SEBHeroRuinsReclaimMonsterTransformationFinishedEventBody { heroId = hero.Id });
    }

    void RuinsReclaimMonsterTransformationCancelObjectInteractionStart(
        Hero hero,
        RuinsReclaimMonsterTransformationCancelObjectInteractionStartCommandBody command
    )
    {
        var run = RunOf<Raid>(hero) is { IsOver: false } raid ? raid : throw Refuse(101);
        // The curse row supplies the range and duration of the work, so a cure can't be used in a
        // wave without one.
        Require(run.Cures.TryGetValue(command.instanceId, out var cure) && CurseOf(run) != null, 102);
        // Chests and cures share Taken; their ids both come from Game.NewId, so one check covers
        // either kind.
        Require(!run.Taken.ContainsValue(command.instanceId), 103);
        Require(run.Cursed.ContainsKey(hero), 106);
        var curse = CurseOf(run)!;
        Work(
            run,
            hero,
            command.instanceId,
            "MonsterTransformationCancelObject",
            cure!.At,
            curse.objectInteractionMaxRange,
            curse.objectInteractionDuration,
            () =>
        {
            run.Cures.Remove(command.instanceId);
            // Free isn't used here, because it would send the events for a curse that ran out. The
            // hero gets a different one below, and the others have been told by Work.
            run.Cursed.Remove(hero);
            Tell(hero, new SEBRuinsReclaimMonsterTransformationCancelObjectInteractionFinishedEventBody());
        });
    }

    /// <summary>
    /// Null once the lord has fallen or in a wave without him; the callers then stop.
    /// </summary>
    static Monster? LordIn(Raid run) =>
        run.Place.Monsters.Values.FirstOrDefault(monster => monster.Row.monsterId == RuinsReclaimFacts.Lord);

    /// <summary>The lord recovers a little at fixed intervals, until the last of his helpers has fallen.</summary>
    void Strengthen(Raid run)
    {
        // Switched off first and set again only if the lord is alive and not alone. A count of 1
        // means that he is the only monster left, which ends the recovery for good.
        run.LordRecoversAt = default;
        if (LordIn(run) is not { } lord || run.Place.Monsters.Count == 1)
            return;
        run.LordRecoversAt = Now.AddSeconds(Row.summonMonsterHpRecoveryInterval);
        // The gain is a fixed share of the full health, rounded down, and never lifts him above
        // MaxHp.
        lord.Hp = Math.Min(lord.MaxHp, lord.Hp + (int)(lord.MaxHp * RuinsReclaimFacts.Recovery));
        Tell(run.Place.Heroes, new SEBMonsterHpRestoredEventBody { monsterInstanceId = lord.InstanceId, hp = lord.Hp });
    }

    /// <summary>
    /// Happens once in a wave, since the timer is cleared and only StartWave sets it. The recovery
    /// starts here too, with its first gain one interval later.
    /// </summary>
    void CallForHelp(Raid run)
    {
        run.HelpAt = default;
        if (LordIn(run) is not { } lord)
            return;
        run.LordRecoversAt = Now.AddSeconds(Row.summonMonsterHpRecoveryInterval);
        // Three helpers appear within 4 of the lord. They count as monsters of the place, so the
        // wave doesn't end before they have fallen too.
        var helpers = Enumerable
            .Range(0, 3)
            .Select(_ =>
                Add(
                    run,
                    new(
                        Game.NewId(),
                        Data.Monster(RuinsReclaimFacts.Idol)!,
                        run.Place,
                        Random.Near(lord.Position, 4),
                        MonsterInstanceType.RuinsReclaimSummonMonster
                    )
                    {
                        Hunts = true,
                    }
                )
            )
            .ToArray();
        Tell(
            run.Place.Heroes,
            new SEBRuinsReclaimMonsterSummonEventBody
            {
                monsterInst = [.. helpers.Select(helper => (PDRuinsReclaimSummonMonsterInstance)helper.Seen())],
            }
        );
    }

    void Trap(Hero hero, Raid run)
    {
        // A hero without an entry in SafeUntil gets the default time, which is long past, and can
        // be hurt at once. Where traps overlap, only the first in the table strikes.
        if (!The<Traps>().CanHurt(hero) || run.SafeUntil.GetValueOrDefault(hero) > Now
            || Data.Rows.ruinsReclaimTraps.FirstOrDefault(trap =>
                hero.Position.DistanceTo(new(trap.xPosition, trap.yPosition, trap.zPosition)) <= trap.radius
            )
                is not { } trap
        )
            return;
        // Without this pause, a hero standing in a trap would be hurt again in every round of
        // Haunt.
        run.SafeUntil[hero] = Now.AddSeconds(2);
        Tell(run.Place.Heroes, The<Traps>().Hurt(hero, trap.damage).CopyTo(new SEBRuinsReclaimTrapHitEventBody()));
    }

    void Weaken(Hero hero, Raid run)
    {
        // The area is active from the activation step up to, but not including, the deactivation
        // step. Its position is the centre: at x 100 with a width of 30, it reaches from 85 to
        // 115. Height is measured along z.
        var isWeak = run.Step >= Row.debuffAreaActivationStepNo && run.Step < Row.debuffAreaDeactivationStepNo
            && Math.Abs(hero.Position.x - Row.debuffAreaXPosition) <= Row.debuffAreaWidth / 2f
            && Math.Abs(hero.Position.z - Row.debuffAreaZPosition) <= Row.debuffAreaHeight / 2f;
        // Only a change goes further, so the client hears once when the effect starts and once
        // when it stops.
        if (isWeak == run.Weak.Contains(hero))
            return;
        if (isWeak)
            run.Weak.Add(hero);
        else
            run.Weak.Remove(hero);
        Tell(hero, isWeak ? new SEBRuinsReclaimDebuffEffectStartEventBody() : new SEBRuinsReclaimDebuffEffectStopEventBody());
    }

    /// <summary>
    /// Lowers nothing by itself: it applies the area's factor to both kinds of offence in the given
    /// attributes, and only for heroes whom Weaken has marked.
    /// </summary>
    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        if (RunOf<Raid>(hero)?.Weak.Contains(hero) != true)
            return;
        foreach (var attr in new[] { Attr.PhysicalOffense, Attr.MagicalOffense })
            attrs.Affect(attr, Row.debuffAreaOffenseFactor);
    }

    /// <summary>
    /// Carries the values for the events that Work picks by name at run time.
    /// </summary>
    sealed class Deeds
    {
        public Guid heroId;
        public long objectInstanceId;
    }

    /// <summary>
    /// The state of one run. Haunt, the commands and the fight share it, and entries are kept by
    /// hero, so whoever removes a hero from Cursed must think of the events that Free sends.
    /// </summary>
    sealed class Raid(Place place, WPDRuinsReclaim row) : Run(place, row)
    {
        public sealed record Cure(PDVector3 At, DateTimeOffset Until);

        /// <summary>
        /// By instance id; empty except in a step with chests, and shrinking as they are opened.
        /// </summary>
        public Dictionary<long, WPDRuinsReclaimObjectArrange> Chests = [];
        public Dictionary<long, Cure> Cures = [];

        /// <summary>The object that each hero is using.</summary>
        public Dictionary<Hero, long> Taken { get; } = [];

        /// <summary>Until when each cursed hero is a monster.</summary>
        public Dictionary<Hero, DateTimeOffset> Cursed { get; } = [];
        /// <summary>
        /// Until when traps spare each hero; past entries may stay, as they have no effect.
        /// </summary>
        public Dictionary<Hero, DateTimeOffset> SafeUntil { get; } = [];
        public HashSet<Hero> Weak { get; } = [];
        /// <summary>
        /// Haunt acts on each of these once it's reached. Default means off, so a timer that has
        /// done its work must be cleared or moved on.
        /// </summary>
        public DateTimeOffset CurseAt, HelpAt, LordRecoversAt;

        // These decide who gets the special rewards at the end.
        public Dictionary<Hero, int> Kills { get; } = [];
        /// <summary>
        /// Finished uses of chests and cures together; cancelled ones don't count.
        /// </summary>
        public Dictionary<Hero, int> Help { get; } = [];
        /// <summary>
        /// Null until the first wave has been cleared.
        /// </summary>
        public Hero? LastBlow;

        public PDRuinsReclaimRewardObjectInstance[] SeenChests =>
            [
                .. Chests.Select(one => new PDRuinsReclaimRewardObjectInstance
                {
                    instanceId = one.Key,
                    arrangeNo = one.Value.arrangeNo,
                    position = new(one.Value.xPosition, one.Value.yPosition, one.Value.zPosition),
                }),
            ];

        public PDRuinsReclaimMonsterTransformationCancelObjectInstance[] SeenCures => Show(Cures);

        /// <summary>
        /// Takes the cures as a parameter because it serves both an entering hero, who needs all of
        /// them, and a casting, which shows only the new ones.
        /// </summary>
        public static PDRuinsReclaimMonsterTransformationCancelObjectInstance[] Show(Dictionary<long, Cure> cures) =>
            [
                .. cures.Select(one => new PDRuinsReclaimMonsterTransformationCancelObjectInstance
                {
                    instanceId = one.Key,
                    position = one.Value.At,
                }),
            ];
    }
}
