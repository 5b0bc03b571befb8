/*
 * Runs a fight of one hero against one creature. The opponent is kept in Pick, which outlasts the
 * fight: it is replaced at the scheduled times, by ProofOfValorRefresh, and after a win or a loss.
 * Entering builds a Trial with the sleeping creature, StartStep wakes it, and Killed, TimeOver or
 * Fallen end the run through Win or Lose, which both book their rewards in Gains. Meanwhile Boxes
 * is called several times a second to offer and remove boxes and to end the buff that one of them
 * gave.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The proof of valour. A strong creature is picked for each hero, who may exchange it for another. It sleeps until the start. Now and then
/// boxes appear, one of which may be taken. The faster the creature falls, the better the grade.
/// </summary>
sealed class ProofOfValor : Runs
{
    WPDProofOfValor Row => Data.Rows.proofOfValor;

    protected override int StaminaFor(Hero hero) => Row.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => VipOf(hero).proofOfValorEnterCount;
    protected override bool EndsWithDeath => true;

    /// <summary>
    /// Needs a pick that exists in the game data. Login provides one, as a Boss of 0 counts as
    /// stale.
    /// </summary>
    WPDProofOfValorBossMonsterArrange BossOf(Hero hero) =>
        Data.One(Data.Rows.proofOfValorBossMonsterArranges, row => row.proofOfValorBossMonsterArrangeId, hero.Peek<Pick>().Boss)!;

    // Picking the creature

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        // Without creatures in the game data there is nothing to pick, and the login fields stay
        // as they are.
        if (Data.Rows.proofOfValorBossMonsterArranges is not { Length: > 0 })
            return;
        // Comes before the fields are filled, so that the player sees the new opponent straight
        // away.
        if (IsStale(hero))
            PickAfresh(hero);
        var pick = hero.Peek<Pick>();
        (login.dailyProofOfValorPlayCount, login.proofOfValorCleared, login.heroProofOfValorInstance) = (
            PlaysOf(hero),
            RecordOf(hero).Cleared.Count > 0,
            Seen(hero)
        );
        (login.dailyProofOfValorFreeRefreshCount, login.dailyProofOfValorPaidRefreshCount, login.poofOfValorPaidRefreshCount) = (
            pick.Free.On(Today),
            pick.Paid.On(Today),
            pick.PaidChanges
        );
    }

    static PDHeroProofOfValorInstance Seen(Hero hero) =>
        new() { bossMonsterArrangeId = hero.Peek<Pick>().Boss, creatureCardId = hero.Peek<Pick>().Card };

    /// <summary>At certain times of day everybody gets a new opponent.</summary>
    bool IsStale(Hero hero) =>
        hero.Peek<Pick>() is var pick
        && (pick.Boss == 0 || pick.At < LastOf((Data.Rows.proofOfValorRefreshSchedules ?? []).Select(row => row.refreshTime)));

    /// <summary>
    /// Starts the prices from the beginning again, unlike PickAnother, which ProofOfValorRefresh
    /// uses so that they keep rising.
    /// </summary>
    void PickAfresh(Hero hero)
    {
        PickAnother(hero);
        hero.State<Pick>().PaidChanges = 0;
    }

    [Every(1)]
    void Change(Hero hero)
    {
        // No change during a run, because the reward of Win depends on the pick. A stale pick is
        // replaced once the run is gone. If the last scheduled time was 18:00, a pick from 17:59
        // is stale and one from 18:01 isn't.
        if (Data.Rows.proofOfValorBossMonsterArranges is not { Length: > 0 } || RunOf<Trial>(hero) != null || !IsStale(hero))
            return;
        PickAfresh(hero);
        Tell(hero, new SEBProofOfValorRefreshedEventBody { heroProofOfValorInst = Seen(hero) });
    }

    void PickAnother(Hero hero)
    {
        // The right side is evaluated in full before anything is assigned, so the condition
        // compares with the old creature and the hero gets a different one.
        var pick = hero.State<Pick>();
        (pick.Boss, pick.Card, pick.At) = (
            PickFresh(Data.Rows.proofOfValorBossMonsterArranges, row => row.proofOfValorBossMonsterArrangeId != pick.Boss)
                .proofOfValorBossMonsterArrangeId,
            The<CreatureCards>().Draw(),
            Now.DateTime
        );
    }

    ProofOfValorRefreshResponseBody ProofOfValorRefresh(Hero hero)
    {
        Require(RunOf<Trial>(hero) == null, Refusal.NotAllowed);
        var pick = hero.State<Pick>();
        // Free changes are used up first. They don't raise the price of the paid ones.
        if (pick.Free.On(Today) < Row.dailyFreeRefreshCount)
            pick.Free.Add(Today);
        else
        {
            Require(pick.Paid.On(Today) < Row.dailyPaidRefreshCount, 101);
            const int dearest = 4; // the page shows no higher price
            var prices = Data.Rows.proofOfValorPaidRefreshs;
            // Picks the price row by its refreshCount, which therefore has to run from 1 without
            // gaps. The first paid change uses row 1. After six of them, with ten rows, the
            // smallest of 7, 4 and 10 is 4; with only three rows it would be 3.
            var next = new[] { pick.PaidChanges + 1, dearest, prices.Length }.Min();
            hero.Sheet.PayDia(Data.One(prices, row => row.refreshCount, next)!.requiredDia, 102);
            // Two counts with different ends: Paid limits the changes of a day, while PaidChanges
            // sets the price and returns to 0 with PickAfresh. So the price can drop during the
            // day without allowing more changes.
            pick.Paid.Add(Today);
            pick.PaidChanges++;
        }
        PickAnother(hero);
        return new()
        {
            heroProofOfValorInst = Seen(hero),
            date = Now.DateTime,
            dailyProofOfValorFreeRefreshCount = pick.Free.On(Today),
            dailyProofOfValorPaidRefreshCount = pick.Paid.On(Today),
            proofOfValorPaidRefreshCount = pick.PaidChanges,
            ownDia = hero.Sheet.OwnDia,
            unOwnDia = hero.Sheet.UnOwnDia,
        };
    }

    // The fight

    void ContinentExitForProofOfValorEnter(Hero hero)
    {
        Admit(hero, Row);
        // The creature belongs to this hero alone, as Detail tells the clients, and sleeps until
        // StartStep.
        var (run, boss) = (new Trial(new Place(Game), Row), BossOf(hero));
        Add(
            run,
            new(
                Game.NewId(),
                Data.Arranged(boss.monsterArrangeId)!,
                run.Place,
                new(0, Row.startYPosition, 8),
                MonsterInstanceType.ProofOfValorBossMonster
            )
            {
                OffenseFactor = ProofOfValorFacts.BlowsOf(boss.starGrade),
                HomeRotationY = 180,
                Hunts = true,
                Sleeps = true,
                Owner = hero,
                OwnerType = MonsterOwnerType.Controller,
                Detail = record => (record.isExclusive, record.exclusiveHeroId, record.exclusiveHeroName) = (true, hero.Id, hero.Sheet.Name),
            });
        // Follows the adding of the creature, so that it is in the place when Fill lists the
        // monsters.
        Open(run, hero);
    }

    protected override void Fill(Run run, Hero hero, Body body)
    {
        // The type of the answer shows the occasion. Giving up a fight that has begun counts as a
        // loss, with its small reward and a new opponent. Before that, Gains with zeros only
        // reports the hero's current numbers and keeps the pick.
        if (body is ProofOfValorEnterResponseBody entry)
            entry.monsters = [.. run.Place.Monsters.Values.Select(monster => monster.Seen())];
        else if (body is ProofOfValorAbandonResponseBody left)
            (HasBegun(run, hero) ? Lose(hero) : Gains(hero, 0, 0)).CopyTo(left);
    }

    protected override bool GivesBack => false;

    protected override void GaveUp(Run run, Hero hero) => Lose(hero);

    protected override void StartStep(Run run)
    {
        // The clock for the first boxes starts here too, so time spent waiting for the start
        // doesn't count.
        foreach (var monster in run.Place.Monsters.Values)
            monster.Sleeps = false;
        ((Trial)run).BoxesAt = Now.AddSeconds(Row.buffBoxCreationTime);
        Tell(run.Place.Heroes, new SEBProofOfValorStartEventBody());
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Other kills of the hero don't count, nor does one after the run is over. The grade comes
        // from the seconds that were left.
        if (RunOf<Trial>(hero) is { IsOver: false } run && monster.Place == run.Place)
            End(run, "Clear", winner => Win(winner, GradeOf((run.EndsAt - Now).TotalSeconds)));
    }

    protected override void TimeOver(Run run) => End(run, "Fail", Lose);

    public override void Fallen(Place place, Guid heroId, PDAttacker by)
    {
        if (RunIn<Trial>(place) is { IsOver: false } run)
            End(run, "Fail", Lose);
    }

    /// <summary>
    /// Takes the highest grade whose minimum is met. If grade 3 needs 120 seconds, grade 2 needs 60
    /// and grade 1 needs 0, then 75 seconds left give grade 2. If no row fits, the grade is 1.
    /// </summary>
    int GradeOf(double secondsLeft) =>
        Data
            .Rows.proofOfValorClearGrades.Where(row => row.minRemainTime <= secondsLeft)
            .Select(row => row.clearGrade)
            .DefaultIfEmpty(1)
            .Max();

    Outcome Win(Hero hero, int grade)
    {
        Remember(hero, 1);
        Count(hero, SampleWorld.Deed.ProofOfValor);
        // Must be read before Gains, which picks the next creature and would otherwise change the
        // reward.
        var (boss, card) = (BossOf(hero), hero.Peek<Pick>().Card);
        var outcome = Gains(
            hero,
            RewardOf(hero)?.successExpRewardId ?? 0,
            boss.rewardSoulPowder + boss.specialRewardSoulPowder,
            isNew: true
        );
        outcome.clearGrade = grade;
        // A card of 0 means that there is none to give.
        if (card > 0)
            outcome.changedCreatureCard = The<CreatureCards>().Give(hero, card);
        return outcome;
    }

    Outcome Lose(Hero hero) => Gains(hero, RewardOf(hero)?.failureExpRewardId ?? 0, Row.failureRewardSoulPowder, isNew: true);

    /// <summary>
    /// Null if the level has no row. The callers then use 0 as the id of the reward.
    /// </summary>
    WPDProofOfValorReward? RewardOf(Hero hero) => Data.One(Data.Rows.proofOfValorRewards, row => row.heroLevel, hero.Sheet.Level);

    /// <param name="isNew">whether to pick the next creature</param>
    Outcome Gains(Hero hero, long expRewardId, int soulPowder, bool isNew = false)
    {
        var gained = The<Growth>().Gain(hero, Data.ExpReward(expRewardId));
        hero.Sheet.SoulPowder += soulPowder;
        if (isNew)
            PickAfresh(hero);
        // Read only now, so that the answer includes a level just gained, the new maximum health
        // and the next opponent.
        return new()
        {
            acquiredExp = gained,
            level = hero.Sheet.Level,
            exp = hero.Sheet.Exp,
            maxHP = The<Growth>().MaxHpOf(hero),
            hp = hero.Sheet.Hp,
            soulPowder = hero.Sheet.SoulPowder,
            heroProofOfValorInst = Seen(hero),
            proofOfValorPaidRefreshCount = hero.Peek<Pick>().PaidChanges,
        };
    }

    ProofOfValorSweepResponseBody ProofOfValorSweep(Hero hero)
    {
        // A sweep replaces the pick through Win, which would change the opponent of a fight still
        // going on.
        Require(RunOf<Trial>(hero) == null, Refusal.NotAllowed);
        var skip = SkipRun(hero, Row);
        // A sweep has no time to measure, so it gets grade 1, the same as GradeOf gives when no
        // row fits.
        return Win(hero, 1).CopyTo(skip.CopyTo(new ProofOfValorSweepResponseBody()));
    }

    // The boxes

    [Every(0.25)]
    void Boxes(Hero hero)
    {
        // Nothing happens before the start or while the hero is somewhere else.
        if (RunOf<Trial>(hero) is not { IsOver: false, Step: > 0 } run || hero.Place != run.Place)
            return;
        // Old boxes go before new ones are offered, so the client hears of both in the right order
        // even if both are due in the same call.
        if (run.Boxes.Length > 0 && run.BoxesEndAt <= Now)
        {
            run.Boxes = [];
            Tell(hero, new SEBProofOfValorBuffBoxLifetimeEndedEventBody());
        }
        if (run.BoxesAt <= Now)
            Offer(hero, run);
        if (run.Buff != null && run.BuffEndsAt <= Now)
        {
            // Cleared before the refresh, since StrengthenBesides reads it and would otherwise
            // still add the buff.
            run.Buff = null;
            Tell(hero, new SEBProofOfValorBuffFinishedEventBody());
            The<Growth>().RefreshAndTell(hero);
        }
    }

    void Offer(Hero hero, Trial run)
    {
        // Every arranged box appears at once, each with a new id. With a lifetime of 10 seconds
        // and an interval of 20, they vanish after 10 and the next ones come after 30, whether or
        // not one is taken.
        run.Boxes = [.. Data.Rows.proofOfValorBuffBoxArranges.Select(row => new PDProofOfValorBuffBoxInstance
        {
            instanceId = Game.NewId(),
            arrangeId = row.arrangeId,
            position = new(row.xPosition, row.yPosition, row.zPosition),
            rotationY = row.yRotation,
        })];
        (run.BoxesEndAt, run.BoxesAt) = (
            Now.AddSeconds(Row.buffBoxLifetime),
            Now.AddSeconds(Row.buffBoxLifetime + Row.buffBoxCreationInterval)
        );
        Tell(hero, new SEBProofOfValorBuffBoxCreatedEventBody { buffBoxInsts = run.Boxes });
    }

    ProofOfValorBuffBoxAcquireResponseBody ProofOfValorBuffBoxAcquire(Hero hero, ProofOfValorBuffBoxAcquireCommandBody command)
    {
        // Once the run is over, boxes can't be taken any more even if they are still listed.
        var run = RunOf<Trial>(hero) is { IsOver: false } running ? running : throw Refuse(101);
        var box = Array.Find(run.Boxes, box => box.instanceId == command.buffBoxInstanceId) ?? throw Refuse(102);
        var spot = Data.One(Data.Rows.proofOfValorBuffBoxArranges, row => row.arrangeId, box.arrangeId)!;
        // Measured from the box, with the range of its own row. Emptying the list afterwards
        // removes the other boxes too, so one offer gives one buff. It replaces a buff still
        // running and its time starts afresh.
        Require(IsAt(box.position, hero, spot.acquisitionRange), 103);
        (run.Boxes, run.Buff, run.BuffEndsAt) = (
            [],
            Data.One(Data.Rows.proofOfValorBuffBoxs, row => row.buffBoxId, spot.buffBoxId),
            Now.AddSeconds(Row.buffDuration)
        );
        var max = The<Growth>().MaxHpOf(hero);
        // The box heals by a share of the maximum, rounded down: with a maximum of 8,000, a factor
        // of 0.25 and 7,000 left, the sum of 9,000 is cut to 8,000.
        hero.Sheet.Hp = Math.Min(max, hero.Sheet.Hp + (int)(max * run.Buff!.hpRecoveryFactor));
        return new() { hp = hero.Sheet.Hp };
    }

    /// <summary>
    /// One offense factor serves both kinds of attack, but only physical defense is changed.
    /// Without a run or a buff the attributes stay untouched.
    /// </summary>
    public override void StrengthenBesides(Hero hero, Attrs attrs)
    {
        if (RunOf<Trial>(hero)?.Buff is not { } buff)
            return;
        foreach (
            var (attr, factor) in new[]
            {
                (Attr.PhysicalOffense, buff.offenseFactor),
                (Attr.MagicalOffense, buff.offenseFactor),
                (Attr.PhysicalDefense, buff.physicalDefenseFactor),
            }
        )
            attrs.Affect(attr, factor);
    }

    sealed class Trial(Place place, WPDProofOfValor row) : Run(place, row)
    {
        /// <summary>
        /// Empty while nothing is on offer, never null.
        /// </summary>
        public PDProofOfValorBuffBoxInstance[] Boxes = [];
        /// <summary>
        /// BoxesAt would count as due until StartStep sets it, which is why Boxes waits for the
        /// first step.
        /// </summary>
        public DateTimeOffset BoxesAt, BoxesEndAt, BuffEndsAt;

        /// <summary>From the box that was taken last.</summary>
        public WPDProofOfValorBuffBox? Buff;
    }

    /// <summary>The creature that waits for the hero, its card, and how often it was exchanged.</summary>
    sealed class Pick
    {
        /// <summary>
        /// A Boss of 0 means that nothing was picked yet.
        /// </summary>
        public int Boss, Card, PaidChanges;
        /// <summary>
        /// When the creature was picked, for comparison with the scheduled times.
        /// </summary>
        public DateTime At;
        public DailyCount Free = new(), Paid = new();
    }

    /// <summary>
    /// Holds the result of a fight until CopyTo carries it into the answer for giving up or for a
    /// sweep.
    /// </summary>
    sealed class Outcome
    {
        public int clearGrade, level, maxHP, hp, soulPowder, proofOfValorPaidRefreshCount;
        public long acquiredExp, exp;
        public PDHeroProofOfValorInstance? heroProofOfValorInst;
        public PDHeroCreatureCard? changedCreatureCard;
    }
}
