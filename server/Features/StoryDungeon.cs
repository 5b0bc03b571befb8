using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>An old tale: rooms to walk through and to win, a boss in the last one, and traps that strike by the clock.</summary>
sealed class StoryDungeon : Runs
{
    const int GoThere = 1, Boss = 3;
    const float Tolerance = 1;

    WPDStoryDungeon? Row => Data.Rows.storyDungeons?.FirstOrDefault();

    protected override int Stamina => Row!.requiredStamina;
    protected override int PlaysAllowed(Hero hero) => Row!.enterCount;

    WPDStoryDungeonDifficulty Difficulty(int dungeonNo, int difficulty) =>
        Data.One(Data.Rows.storyDungeonDifficulties, row => (row.dungeonNo, row.difficulty), (dungeonNo, difficulty)) ?? throw Refuse(101);

    WPDStoryDungeonStep? StepOf(Run run, int step) => Data.One(Data.Rows.storyDungeonSteps, row => (row.difficulty, row.step), (run.Difficulty, step));

    int Hardest(Hero hero) => RecordOf(hero).Cleared.Keys.DefaultIfEmpty(0).Max();

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        if (Row is { } row)
            (login.storyDungeonPlays, login.storyDungeonClears) = ([new() { dungeonNo = row.dungeonNo, count = PlaysOf(hero) }], [new() { dungeonNo = row.dungeonNo, clearMaxDifficulty = Hardest(hero) }]);
    }

    void ContinentExitForStoryDungeonEnter(Hero hero, ContinentExitForStoryDungeonEnterCommandBody command)
    {
        var difficulty = Difficulty(command.dungeonNo, command.difficulty).difficulty;
        Require(difficulty <= Hardest(hero) + 1, 106);
        Require(hero.Sheet.Level <= Row!.requiredHeroMaxLevel, 107);
        Admit(hero, new Condition { requiredHeroLevel = Row.requiredHeroMinLevel });
        Open(new Tale(new Place(Game), Row) { Difficulty = difficulty }, hero);
    }

    protected override void StartStep(Run run)
    {
        if (run.Step == 1)
            ((Tale)run).Traps = [.. Data.Rows.storyDungeonTraps.Where(row => row.difficulty == run.Difficulty).Select(row => new Trap(row) { CastsAt = Now.AddSeconds(row.startDelay) })];
        const int common = 1, boss = 2;
        var type = StepOf(run, run.Step)!.type == Boss ? boss : common;
        var monsters = Release(run, MonsterInstanceType.StoryDungeonMonster, hunts: false, detail: record => ((PDStoryDungeonMonsterInstance)record).monsterType = type);
        Tell(run.Place.Heroes, new SEBStoryDungeonStepStartEventBody { stepNo = run.Step, monsterInsts = [.. monsters.Select(monster => (PDStoryDungeonMonsterInstance)monster.Seen())] });
    }

    public override void Moved(Hero hero)
    {
        if (RunOf<Tale>(hero) is { IsOver: false } run && run.NextStepAt == default && StepOf(run, run.Step) is { type: GoThere } step
            && hero.Position.DistanceTo(new(step.targetXPosition, hero.Position.y, step.targetZPosition)) <= step.targetRadius + Tolerance)
            NextStep(run);
    }

    public override void Killed(Hero hero, Monster monster)
    {
        if (RunOf<Tale>(hero) is not { IsOver: false } run || monster.Place != run.Place || run.Place.Monsters.Count > 0)
            return;
        if (StepOf(run, run.Step + 1) != null)
            NextStep(run);
        else
            End(run, "Clear", winner => Reward(winner, run.Difficulty));
    }

    Prizes Reward(Hero hero, int difficulty)
    {
        var isFirst = !RecordOf(hero).Cleared.ContainsKey(difficulty);
        Remember(hero, difficulty);
        return Take(hero, difficulty, isFirst);
    }

    /// <summary>What doesn't fit into the bag is left behind.</summary>
    Prizes Take(Hero hero, int difficulty, bool isFirst)
    {
        Count(hero, Deed.StoryDungeon);
        var taken = StoryPrize.All.Where(prize => prize.Difficulty == difficulty && (isFirst || !prize.IsOnce) && The<Inventory>().HasRoom(hero, prize.ItemId, prize.Count, true)).ToArray();
        var slots = taken.SelectMany(prize => The<Inventory>().Give(hero, prize.ItemId, prize.Count, true, 102)).ToArray();
        return new()
        {
            booties = [.. taken.Select(prize => new PDItemBooty { id = prize.ItemId, count = prize.Count, owned = true })],
            changedInventorySlots = The<Inventory>().Current(hero, slots),
        };
    }

    StoryDungeonSweepResponseBody StoryDungeonSweep(Hero hero, StoryDungeonSweepCommandBody command)
    {
        var difficulty = Difficulty(command.dungeonNo, command.difficulty).difficulty;
        Require(hero.Sheet.Level <= Row!.requiredHeroMaxLevel, 102);
        var skip = SkipRun(hero, new Condition { requiredHeroLevel = Row.requiredHeroMinLevel }, difficulty);
        var answer = Take(hero, difficulty, isFirst: false).CopyTo(skip.CopyTo(new StoryDungeonSweepResponseBody()));
        if (skip.changedInventorySlot is { } notes)
            answer.changedInventorySlots = The<Inventory>().Current(hero, [notes, .. answer.changedInventorySlots]);
        return answer;
    }

    // Traps

    [Every(0.25)]
    void Spring(Hero hero)
    {
        if (RunOf<Tale>(hero) is { IsOver: false } run && hero.Place == run.Place)
            foreach (var trap in run.Traps)
                Spring(hero, trap);
    }

    void Spring(Hero hero, Trap trap)
    {
        var row = trap.Row;
        if (trap.CastsAt <= Now)
        {
            (trap.HitsAt, trap.HitsLeft) = (Now.AddSeconds(row.castingStartDelay), row.hitCount);
            trap.CastsAt = trap.HitsAt.AddSeconds(row.castingDuration + row.castingTerm);
            Tell(hero, new SEBStoryDungeonTrapCastEventBody { trapId = row.trapId });
        }
        if (trap.HitsLeft == 0 || trap.HitsAt > Now)
            return;
        trap.HitsLeft--;
        trap.HitsAt = trap.HitsAt.AddSeconds((double)row.castingDuration / row.hitCount);
        if (hero.Sheet.Hp > 1 && trap.Reaches(hero.Position))
            Hurt(hero, (int)(The<Growth>().MaxHpOf(hero) * row.damage));
    }

    /// <summary>Nobody dies of a trap alone.</summary>
    void Hurt(Hero hero, int damage)
    {
        var lost = Math.Min(damage, hero.Sheet.Hp - 1);
        hero.Sheet.Hp -= lost;
        Tell(hero, new SEBStoryDungeonTrapHitEventBody { hp = hero.Sheet.Hp, damage = damage, hpDamage = lost, changedAbnormalStateEffectDamageAbsorbShields = [], removedAbnormalStateEffects = [] });
    }

    sealed class Tale(Place place, WPDStoryDungeon row) : Run(place, row)
    {
        public Trap[] Traps = [];
    }

    sealed class Trap(WPDStoryDungeonTrap row)
    {
        public WPDStoryDungeonTrap Row => row;
        public DateTimeOffset CastsAt, HitsAt;
        public int HitsLeft;

        /// <summary>The field lies before the trap, turned as it is.</summary>
        public bool Reaches(PDVector3 position)
        {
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
