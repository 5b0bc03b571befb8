/*
 * Runs a dungeon for one hero as a chain of steps read from storyDungeonSteps. Choose fixes the
 * tale, the enter command opens a Tale, and StartStep releases and announces the monsters of each
 * step. A step is finished by reaching a spot (Moved), by killing the last monster (Killed), by
 * mounting the offered monster (StoryDungeonMonsterTame) or through StepOver. After the last step
 * Killed ends the run with prizes, and a sweep gives the repeat prizes without a run. Meanwhile
 * Spring drives the traps, whose timers live in the Tale.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>Old tales: rooms to walk through and to clear, a boss in the last one, and traps that strike at fixed intervals.</summary>
sealed class StoryDungeon : Runs
{
    /// <summary>
    /// Values of a step's type in the data. They differ from the monster types sent to clients,
    /// which StartStep derives from them.
    /// </summary>
    const int GoThere = 1, Boss = 3, Ride = 4;
    /// <summary>
    /// Slack added to the distances checked here, since a hero's position may lag a little behind
    /// what the player sees.
    /// </summary>
    const float Tolerance = 1;

    /// <summary>How many seconds a ride waits. After that the hero goes on foot.</summary>
    const int RideWaits = 30;

    /// <summary>A monster attacks slowly, so its hits must be worth it.</summary>
    const float RideStrength = 4;

    WPDStoryDungeon[] Rows => Data.Rows.storyDungeons ?? [];

    /// <summary>The tale that the hero asked for last.</summary>
    WPDStoryDungeon RowFor(Hero hero) => hero.Moment<Choice>().Row ?? Rows[0];

    /// <summary>
    /// This and the next two answer for the row in Choice, so Choose must run before anything asks
    /// for them on behalf of a new tale.
    /// </summary>
    protected override string NameFor(Hero hero) => StoryDungeonFacts.NameOf(RowFor(hero).dungeonNo);
    protected override int StaminaFor(Hero hero) => RowFor(hero).requiredStamina;
    protected override int PlaysAllowed(Hero hero) => RowFor(hero).enterCount;

    /// <summary>Chooses a tale. From now on every question about the hero refers to it.</summary>
    WPDStoryDungeon Choose(Hero hero, int dungeonNo, int difficulty)
    {
        // The choice must not change during a run: Take picks the prizes by RowFor, so another
        // choice would pay out another tale's prizes.
        Require(RunOf<Tale>(hero) == null, 101);
        var (choice, before) = (hero.Moment<Choice>(), hero.Moment<Choice>().Row);
        // The former row is read before the assignment below, so that the callback can put it
        // back.
        Game.Store.OrElse(() => choice.Row = before);
        // Both the pair of dungeon and difficulty and the dungeon itself must exist; otherwise the
        // request is refused with 101.
        var row =
            Data.One(Data.Rows.storyDungeonDifficulties, row => (row.dungeonNo, row.difficulty), (dungeonNo, difficulty)) == null
                ? null
                : Rows.FirstOrDefault(row => row.dungeonNo == dungeonNo);
        return choice.Row = row ?? throw Refuse(101);
    }

    WPDStoryDungeonStep? StepOf(Run run, int step) =>
        Data.One(
            Data.Rows.storyDungeonSteps,
            row => (row.dungeonNo, row.difficulty, row.step),
            (((Tale)run).Story.dungeonNo, run.Difficulty, step)
        );

    /// <summary>
    /// A hero without a record or without any clear gets 0, which leaves difficulty 1 as the
    /// hardest one that can be entered.
    /// </summary>
    static int Hardest(Hero hero, string name) => KnownOf(hero, name)?.Cleared.Keys.DefaultIfEmpty(0).Max() ?? 0;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        login.storyDungeonPlays =
        [
            .. Rows.Select(row => new PDStoryDungeonPlay
            {
                dungeonNo = row.dungeonNo,
                count = PlaysOf(hero, StoryDungeonFacts.NameOf(row.dungeonNo)),
            }),
        ];
        login.storyDungeonClears =
        [
            .. Rows.Select(row => new PDStoryDungeonClear
            {
                dungeonNo = row.dungeonNo,
                clearMaxDifficulty = Hardest(hero, StoryDungeonFacts.NameOf(row.dungeonNo)),
            }),
        ];
    }

    void ContinentExitForStoryDungeonEnter(Hero hero, ContinentExitForStoryDungeonEnterCommandBody command)
    {
        var row = Choose(hero, command.dungeonNo, command.difficulty);
        // Difficulties open one after another: whoever has cleared 2 may enter 3 but not 4.
        Require(command.difficulty <= Hardest(hero, NameFor(hero)) + 1, 106);
        Require(hero.Sheet.Level <= row.requiredHeroMaxLevel, 107);
        Admit(hero, new Condition { requiredHeroLevel = row.requiredHeroMinLevel });
        Open(new Tale(new Place(Game), row) { Difficulty = command.difficulty }, hero);
    }

    protected override void StartStep(Run run)
    {
        var tale = (Tale)run;
        // Traps are made once, at the first step, and keep their timers through all later steps.
        if (run.Step == 1)
            tale.Traps =
            [
                .. Data
                    .Rows.storyDungeonTraps.Where(row => row.dungeonNo == tale.Story.dungeonNo && row.difficulty == run.Difficulty)
                    .Select(row => new Trap(row) { CastsAt = Now.AddSeconds(row.startDelay) }),
            ];
        const int common = 1, boss = 2, ride = 3;
        // Looks at the step just finished: its row decides whether the ride ends before the new
        // step begins.
        if (StepOf(run, run.Step - 1) is { isCompletionRemoveTaming: true })
            tale.Riding = null;
        // Translates the step's type into the monster type for clients: 3 becomes 2, 4 becomes 3,
        // and the rest become 1.
        var type = StepOf(run, run.Step)!.type switch { Boss => boss, Ride => ride, _ => common };
        var monsters = Release(
            run,
            MonsterInstanceType.StoryDungeonMonster,
            Numbers.GradeOf(run.Difficulty),
            hunts: false,
            detail: record => ((PDStoryDungeonMonsterInstance)record).monsterType = type
        );
        Tell(
            run.Place.Heroes,
            new SEBStoryDungeonStepStartEventBody
            {
                stepNo = run.Step,
                monsterInsts = [.. monsters.Select(monster => (PDStoryDungeonMonsterInstance)monster.Seen())],
            }
        );
        if (type == ride)
            Offer(tale, monsters[0]);
        else if (type == boss)
            run.Place.Heroes.ForEach(The<Movement>().Stage);
    }

    // A monster to ride: it sits there dazed, whoever comes near

    void Offer(Tale run, Monster monster)
    {
        // StoryDungeonMonsterTame lets a hero mount only a monster whose DazedBy is that hero. The
        // daze has no end of its own, so the wait is bounded by StepEndsAt instead.
        var hero = run.Heroes[0];
        (monster.MentalStrength, monster.DazedBy, monster.DazedUntil) = (0, hero, DateTimeOffset.MaxValue);
        run.StepEndsAt = Now.AddSeconds(RideWaits);
        Tell(
            run.Place.Heroes,
            new SEBMonsterMentalHitEventBody
            {
                monsterInstanceId = monster.InstanceId,
                attackerId = hero.Id,
                tamerId = hero.Id,
            }
        );
    }

    /// <summary>
    /// Clears the place before moving on, because Killed finishes a step only when no monster is
    /// left: an ignored ride would block the steps after it. The loop runs over a copy, since
    /// removing monsters changes the collection.
    /// </summary>
    protected override void StepOver(Run run)
    {
        foreach (var monster in run.Place.Monsters.Values.ToArray())
            The<Monsters>().Remove(monster);
        NextStep(run);
    }

    StoryDungeonMonsterTameResponseBody StoryDungeonMonsterTame(Hero hero, StoryDungeonMonsterTameCommandBody command)
    {
        const int gettingOn = 6;
        // A NextStepAt other than default means that the next step is already scheduled, so a
        // second request during the wait is refused.
        var run = RunOf<Tale>(hero) is { IsOver: false, NextStepAt: var next } running && next == default ? running : throw Refuse(101);
        var monster =
            StepOf(run, run.Step)?.type == Ride
            && run.Place.Monsters.GetValueOrDefault(command.monsterInstanceId) is { } found
            && found.DazedBy == hero
                ? found
                : throw Refuse(102);
        // Mounting gets three times the usual slack: a stealRadius of 2 allows a distance of 5.
        Require(hero.Sheet.Hp > 0 && hero.Position.DistanceTo(monster.Position) <= monster.Row.stealRadius + 3 * Tolerance, 103);
        run.Place.Forget(monster); // its rider's client keeps it
        run.Riding = monster.Row;
        // The next step starts after a delay of 6 seconds, which leaves time for mounting.
        NextStep(run, gettingOn);
        // Clients measure this angle in the opposite direction.
        return new() { position = monster.Position, rotationY = -monster.RotationY };
    }

    void TamingMonsterSkillCast(Hero hero, CEBTamingMonsterSkillCastEventBody cast)
    {
        // Remembers the cast if the hero is riding, may fight, names a skill of the ridden monster
        // and keeps to the pace. TamingMonsterSkillHit accepts a hit only for a remembered cast.
        if (RunOf<Tale>(hero) is { Riding: { } monster } run && Battle.CanFight(hero, cast.placeInstanceId)
            && Data.SkillsOf(monster).FirstOrDefault(skill => skill.skillId == cast.skillId) is { } skill && run.Pace.Allows(1, Now))
            run.Casts = skill;
    }

    /// <summary>Each cast hits once.</summary>
    void TamingMonsterSkillHit(Hero hero, CEBTamingMonsterSkillHitEventBody hit)
    {
        if (
            RunOf<Tale>(hero) is not { Casts: { } skill } run
            || !Battle.CanFight(hero, hit.placeInstanceId)
            || skill.skillId != hit.skillId
        )
            return;
        // Cleared before the strike, so a repeated hit message for the same cast finds nothing and
        // is ignored.
        run.Casts = null;
        // One message stands for all the hits of the skill, so their factors are added up: 0.5 and
        // 0.7 make 1.2, which RideStrength turns into 4.8.
        The<Battle>().StrikeMonsters(hero, new() { heroId = hero.Id, skillId = hit.skillId, hitId = hit.hitId, targets = hit.targets },
            RideStrength * Data.HitsOf(skill).Sum(row => row.damageFactor), skill.castRange);
    }

    public override void Moved(Hero hero)
    {
        // The target takes the hero's own height, so only the horizontal distance counts. With a
        // targetRadius of 3, a hero 4 away has arrived. While a next step is pending, further
        // movement must not schedule it again.
        if (RunOf<Tale>(hero) is { IsOver: false } run && run.NextStepAt == default && StepOf(run, run.Step) is { type: GoThere } step
            && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance)
            NextStep(run);
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // Kills elsewhere and kills that leave other monsters standing don't finish the step.
        if (RunOf<Tale>(hero) is not { IsOver: false } run || monster.Place != run.Place || run.Place.Monsters.Count > 0)
            return;
        if (StepOf(run, run.Step + 1) != null)
            NextStep(run);
        else
            End(run, "Clear", winner => Reward(winner, run.Difficulty));
    }

    Prizes Reward(Hero hero, int difficulty)
    {
        // Looked up before Remember is called, so that it tells whether the difficulty had been
        // cleared before this run.
        var isFirst = !RecordOf(hero).Cleared.ContainsKey(difficulty);
        Remember(hero, difficulty);
        return Take(hero, difficulty, isFirst);
    }

    /// <summary>
    /// Hands out the prizes for a clear or a sweep and counts the deed for both. Prizes marked
    /// IsOnce are left out unless this is the first clear; a sweep always passes false.
    /// </summary>
    Prizes Take(Hero hero, int difficulty, bool isFirst)
    {
        Count(hero, Deed.StoryDungeon);
        var prizes = StoryDungeonFacts.PrizesOf(RowFor(hero).dungeonNo, difficulty).Where(prize => isFirst || !prize.IsOnce).ToArray();
        return new()
        {
            booties = [.. prizes.Select(prize => new PDItemBooty { id = prize.ItemId, count = prize.Count, owned = true })],
            changedInventorySlots = The<Mails>().Hand(hero, prizes.Select(prize => (prize.ItemId, prize.Count, true))),
        };
    }

    StoryDungeonSweepResponseBody StoryDungeonSweep(Hero hero, StoryDungeonSweepCommandBody command)
    {
        var row = Choose(hero, command.dungeonNo, command.difficulty);
        Require(hero.Sheet.Level <= row.requiredHeroMaxLevel, 102);
        var skip = SkipRun(hero, new Condition { requiredHeroLevel = row.requiredHeroMinLevel }, command.difficulty);
        var answer = Take(hero, command.difficulty, isFirst: false).CopyTo(skip.CopyTo(new StoryDungeonSweepResponseBody()));
        // The sweep itself may have changed a slot as well as the prizes. Current gets both, so
        // that the answer covers them together.
        if (skip.changedInventorySlot is { } notes)
            answer.changedInventorySlots = The<Inventory>().Current(hero, [notes, .. answer.changedInventorySlots]);
        return answer;
    }

    // Traps

    [Every(0.25)]
    void Spring(Hero hero)
    {
        // Traps act only while the hero is in the run's own place, not before arriving or after
        // leaving.
        if (RunOf<Tale>(hero) is { IsOver: false } run && hero.Place == run.Place)
            foreach (var trap in run.Traps)
                Spring(hero, trap);
    }

    /// <summary>
    /// Advances one trap, by at most one hit per call. Example: a cast at second 10 with
    /// castingStartDelay 1, castingDuration 3, castingTerm 5 and hitCount 3 hits at 11, 12 and 13,
    /// and the next cast is due at 19.
    /// </summary>
    void Spring(Hero hero, Trap trap)
    {
        var row = trap.Row;
        if (trap.CastsAt <= Now)
        {
            (trap.HitsAt, trap.HitsLeft) = (Now.AddSeconds(row.castingStartDelay), row.hitCount);
            trap.CastsAt = trap.HitsAt.AddSeconds(row.castingDuration + row.castingTerm);
            Tell(hero, new SEBStoryDungeonTrapCastEventBody { trapId = row.trapId });
        }
        // A trap with a hitCount of 0 always returns here, before the division by hitCount below.
        if (trap.HitsLeft == 0 || trap.HitsAt > Now)
            return;
        // The hit is used up even if the hero stands outside the area or can't be hurt.
        trap.HitsLeft--;
        // Counted from the planned time and not from Now, so the delay between calls doesn't add
        // up over the hits.
        trap.HitsAt = trap.HitsAt.AddSeconds((double)row.castingDuration / row.hitCount);
        if (The<Traps>().CanHurt(hero) && trap.Reaches(hero.Position))
        {
            // The row's damage is a share of the hero's maximum HP: 0.1 of 5000 takes 500.
            // Fractions are cut off.
            var hit = The<Traps>().Hurt(hero, (int)(The<Growth>().MaxHpOf(hero) * row.damage));
            Tell(hero, hit.CopyTo(new SEBStoryDungeonTrapHitEventBody()));
        }
    }

    sealed class Choice
    {
        /// <summary>
        /// Null until the hero first chooses; RowFor then falls back to the first tale.
        /// </summary>
        public WPDStoryDungeon? Row;
    }

    sealed class Tale(Place place, WPDStoryDungeon row) : Run(place, row)
    {
        public WPDStoryDungeon Story => row;
        public Trap[] Traps = [];

        /// <summary>The monster that the hero is riding, and the skill that it is using.</summary>
        public WPDMonster? Riding;
        /// <summary>
        /// Null unless a cast is waiting for its hit.
        /// </summary>
        public WPDMonsterSkill? Casts;
        public readonly Pace Pace = new();
    }

    sealed class Trap(WPDStoryDungeonTrap row)
    {
        public WPDStoryDungeonTrap Row => row;
        /// <summary>
        /// When the next cast begins, and when the next hit of the current cast is due. HitsAt has
        /// no meaning while HitsLeft is 0.
        /// </summary>
        public DateTimeOffset CastsAt, HitsAt;
        public int HitsLeft;

        /// <summary>Whether the trap hits this position. The area lies in front of the trap and turns with it.</summary>
        public bool Reaches(PDVector3 position)
        {
            // Turns the offset from the trap into its own axes, sideways first and then forward.
            // At yRotation 90 forward is +x: width 4, height 6 and hitAreaOffset 3 cover x from 0
            // to 6 and z from -2 to 2, relative to the trap.
            var (sin, cos) = MathF.SinCos(row.yRotation * MathF.PI / 180);
            var (x, z) = (position.x - row.xPosition, position.z - row.zPosition);
            return MathF.Abs(x * cos - z * sin) <= row.width / 2 && MathF.Abs(x * sin + z * cos - row.hitAreaOffset) <= row.height / 2;
        }
    }

    sealed class Prizes
    {
        public PDItemBooty[] booties = [];
        public PDInventorySlot[] changedInventorySlots = [];
    }
}
