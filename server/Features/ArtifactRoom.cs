/*
 * Takes heroes up the tower in two ways that share one Tower record. In a fight, a run holds a
 * single floor: StartStep releases its monsters, Killed ends it when none is left, Win moves the
 * hero on, and Climb opens the next floor. In a sweep, only the starting time is stored, and
 * Progress and EndOf work out the rest from the floors' durations. TellProgress reports how it
 * goes, and Take pays out when the hero stops, completes or accelerates it. A hero who is sweeping
 * can't enter a fight, start again at the bottom or begin another sweep.
 */
using ClientCommon;
using SampleWorld;
using WebCommon;

namespace Server;

/// <summary>
/// The tower of artifacts. Winning a floor gives a reward and leads to the next one, and once a day a hero may start again at the bottom.
/// Floors won before can be climbed without fighting. That takes time, but continues while the hero is offline.
/// </summary>
sealed class ArtifactRoom : Runs
{
    const int InUse = 104, SeenAll = 105;

    WPDArtifactRoom Row => Data.Rows.artifactRoom;

    WPDArtifactRoomFloor? FloorOf(int floor) => Data.One(Data.Rows.artifactRoomFloors, row => row.floor, floor);

    protected override bool EndsWithDeath => true;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var tower = hero.Peek<Tower>();
        (login.artifactRoomBestFloor, login.artifactRoomCurrentFloor, login.artifactRoomDailyInitCount) = (
            tower.Best,
            tower.Current,
            tower.Resets.On(Today)
        );
        // A sweep may have run out while the hero was away, so the remaining time is kept from
        // going below zero.
        if (tower.IsClimbing)
            (login.artifactRoomSweepProgressFloor, login.artifactRoomSweepRemainingTime) = (
                Progress(tower).Floor,
                Math.Max(0, (float)(EndOf(tower) - Now).TotalSeconds)
            );
    }

    // Fighting

    void ContinentExitForArtifactRoomEnter(Hero hero)
    {
        var tower = hero.Peek<Tower>();
        Require(!tower.IsClimbing, InUse);
        // After the top floor is won, Current is one above it. With ten floors that is 11, which
        // has no row and is refused as SeenAll.
        var floor = FloorOf(tower.Current) ?? throw Refuse(SeenAll);
        Admit(hero, Row);
        Require(hero.Sheet.Level >= floor.requiredHeroLevel, 103);
        Open(NewRun(floor.floor), hero);
    }

    /// <summary>
    /// Difficulty carries the floor number, which StartStep, Killed and Banish read back.
    /// </summary>
    Run NewRun(int floor) => new(new Place(Game), Row) { Difficulty = floor };

    protected override void StartStep(Run run)
    {
        // The list counts from zero, so floor 1 takes entry 0. It needs an entry for each floor
        // that can be opened.
        var monsters = Release(run, MonsterInstanceType.ArtifactRoomMonster, Numbers.GradeOf(Dungeons.Floors[run.Difficulty - 1].Grade));
        Tell(
            run.Place.Heroes,
            new SEBArtifactRoomStartEventBody
            {
                monsterInsts = [.. monsters.Select(monster => (PDArtifactRoomMonsterInstance)monster.Seen())],
            }
        );
    }

    public override void Killed(Hero hero, Monster monster)
    {
        // A kill counts only in the hero's own running room, and IsOver keeps a floor from being
        // won twice.
        if (RunOf<Run>(hero) is { IsOver: false } run && monster.Place == run.Place && run.Place.Monsters.Count == 0)
            End(run, "Clear", winner => Win(winner, run.Difficulty));
    }

    Find Win(Hero hero, int floor)
    {
        var tower = hero.State<Tower>();
        // After a return to the bottom, Best stays ahead: with Best at 8, winning floor 3 gives
        // Current 4 and Best 8, while winning floor 8 makes both 9.
        tower.Current = floor + 1;
        tower.Best = Math.Max(tower.Best, tower.Current);
        var (booties, slots) = Give(hero, floor, floor);
        return new() { booty = booties.FirstOrDefault(), changedInventorySlots = slots };
    }

    /// <summary>Gives the rewards of these floors.</summary>
    (PDItemBooty[], PDInventorySlot[]) Give(Hero hero, int from, int to)
    {
        // Equal items from several floors become one booty if their ownership matches too: three
        // floors with 2 each show as 6. Floors without an item reward drop out. A range that ends
        // before it starts gives nothing, as when a sweep is stopped on its first floor.
        PDItemBooty[] booties =
        [
            .. Enumerable.Range(from, Math.Max(0, to - from + 1)).Select(floor => Data.ItemReward(FloorOf(floor)!.itemRewardId))
            .OfType<WPDItemReward>().GroupBy(reward => (reward.itemId, reward.itemOwned))
                .Select(group => new PDItemBooty
                {
                    id = group.Key.itemId,
                    count = group.Sum(reward => reward.itemCount),
                    owned = group.Key.itemOwned,
                }),
        ];
        return (booties, The<Mails>().Hand(hero, booties.Select(booty => (booty.id, booty.count, booty.owned))));
    }

    // On to the next floor: at once, or when the time to look around is over.

    void ArtifactRoomNextFloorChallenge(Hero hero)
    {
        Require(RunOf<Run>(hero) is { IsOver: true }, 101);
        Require(CanClimb(hero), 102);
        Climb(hero);
    }

    /// <summary>
    /// Both ways to the next floor ask this, the hero's request and Banish. A dead hero, one above
    /// the top floor and one of too low a level can't go on.
    /// </summary>
    bool CanClimb(Hero hero) =>
        hero.Sheet.Hp > 0 && FloorOf(hero.Peek<Tower>().Current) is { } floor && hero.Sheet.Level >= floor.requiredHeroLevel;

    void Climb(Hero hero)
    {
        // The finished run has to be let go before another opens for the same hero. Callers make
        // sure that he has one. Unlike entering from the continent, this doesn't call Admit again.
        Forget(hero, RunOf<Run>(hero)!);
        Open(NewRun(hero.Peek<Tower>().Current), hero);
    }

    protected override void Banish(Run run)
    {
        // Winning floor 5 sets Current to 6, so the comparison picks winners and leaves out those
        // who failed. The array keeps the loop apart from changes that Climb makes to the run's
        // heroes. Whoever can't climb is left to the base method.
        foreach (var hero in run.Heroes.Where(hero => run.Difficulty < hero.Peek<Tower>().Current && CanClimb(hero)).ToArray())
        {
            Climb(hero);
            Tell(hero, new SEBArtifactRoomBanishedForNextFloorChallengeEventBody());
        }
        base.Banish(run);
    }

    ArtifactRoomInitResponseBody ArtifactRoomInit(Hero hero)
    {
        var tower = hero.State<Tower>();
        // At floor 1 there is nothing to go back from, so the request is refused before it uses up
        // one of the day's resets.
        Require(!tower.IsClimbing && tower.Current > 1, 101);
        Require(tower.Resets.On(Today) < VipOf(hero).artifactRoomInitMaxCount, 102);
        tower.Resets.Add(Today);
        // Best is left alone. The gap between the two is what a sweep can cover.
        tower.Current = 1;
        return new() { date = Now.DateTime, currentFloor = tower.Current, dailyInitCount = tower.Resets.On(Today) };
    }

    // Climbing without a fight

    ArtifactRoomSweepResponseBody ArtifactRoomSweep(Hero hero)
    {
        var tower = hero.State<Tower>();
        Require(!tower.IsClimbing && hero.Place is { IsContinent: true }, 101);
        // At least one floor below Best must lie ahead, which the sums in Progress and EndOf
        // depend on.
        Require(tower.Current < tower.Best, 102);
        (tower.ClimbsSince, tower.Told) = (Now, tower.Current);
        return new() { remainingTime = (float)(EndOf(tower) - Now).TotalSeconds };
    }

    /// <summary>Where the climb has got to, and whether it is finished. The highest floor still has to be won.</summary>
    (int Floor, bool IsDone) Progress(Tower tower)
    {
        var (floor, ends) = (tower.Current, tower.ClimbsSince);
        // Call this only during a sweep. With Current 1, Best 4 and 60 seconds a floor, 130
        // seconds pass the ends at 60 and 120, giving floor 3, not done. At 180 the floor would
        // reach 4, so the answer is 3, done. The number thus means the floor under way, or the
        // last finished one when done.
        while ((ends = ends.AddSeconds(FloorOf(floor)!.sweepDuration)) <= Now)
            if (++floor >= tower.Best)
                return (tower.Best - 1, true);
        return (floor, false);
    }

    /// <summary>
    /// Best itself is left out, in line with Progress: from 1 to a Best of 4, the durations of
    /// floors 1, 2 and 3 are added.
    /// </summary>
    DateTimeOffset EndOf(Tower tower) =>
        tower.ClimbsSince.AddSeconds(
            Enumerable.Range(tower.Current, tower.Best - tower.Current).Sum(floor => FloorOf(floor)!.sweepDuration)
        );

    [Every(1)]
    void TellProgress(Hero hero)
    {
        if (!hero.Peek<Tower>().IsClimbing || hero.State<Tower>() is not { } tower)
            return;
        var (floor, isDone) = Progress(tower);
        // Told begins as the starting floor, which the client knows already. If several floors
        // have passed since the last look, only the latest is reported.
        if (floor > tower.Told)
            Tell(hero, new SEBArtifactRoomSweepNextFloorStartEventBody { progressFloor = tower.Told = floor });
        if (!isDone || tower.IsToldDone)
            return;
        // The flag keeps the message from coming every second, as the sweep stays open until the
        // hero collects the rewards.
        tower.IsToldDone = true;
        Tell(hero, new SEBArtifactRoomSweepCompletedEventBody());
    }

    ArtifactRoomSweepStopResponseBody ArtifactRoomSweepStop(Hero hero)
    {
        var tower = Climbing(hero, 101);
        var (floor, isDone) = Progress(tower);
        // A floor still under way earns nothing: stopping on floor 3 pays up to 2. When all is
        // done, Progress already names the last finished floor.
        return Take(hero, tower, isDone ? floor : floor - 1).CopyTo(new ArtifactRoomSweepStopResponseBody());
    }

    ArtifactRoomSweepCompleteResponseBody ArtifactRoomSweepComplete(Hero hero)
    {
        var tower = Climbing(hero, 101);
        Require(Progress(tower).IsDone, 102);
        return Take(hero, tower, tower.Best - 1).CopyTo(new ArtifactRoomSweepCompleteResponseBody());
    }

    ArtifactRoomSweepAccelerateResponseBody ArtifactRoomSweepAccelerate(Hero hero)
    {
        var tower = Climbing(hero, 101);
        var (floor, isDone) = Progress(tower);
        // The floor under way is charged in full: on floor 3 with Best at 6, the price covers 3, 4
        // and 5. A finished sweep needs its own case, because Progress then names Best - 1, which
        // would otherwise be charged. Payment comes before Take, which ends the sweep.
        hero.Sheet.PayDia(isDone ? 0 : Enumerable.Range(floor, tower.Best - floor).Sum(left => FloorOf(left)!.sweepDia), 102);
        var answer = Take(hero, tower, tower.Best - 1).CopyTo(new ArtifactRoomSweepAccelerateResponseBody());
        (answer.ownDia, answer.unOwnDia) = (hero.Sheet.OwnDia, hero.Sheet.UnOwnDia);
        return answer;
    }

    Tower Climbing(Hero hero, int codeWhenNot) => hero.Peek<Tower>().IsClimbing ? hero.State<Tower>() : throw Refuse(codeWhenNot);

    Haul Take(Hero hero, Tower tower, int last)
    {
        // The rewards must be worked out before Current moves, since it marks where the sweep
        // began. Clearing ClimbsSince is what ends the sweep.
        var (booties, slots) = Give(hero, tower.Current, last);
        (tower.Current, tower.ClimbsSince, tower.IsToldDone) = (last + 1, default, false);
        return new() { currentFloor = tower.Current, booties = booties, changedInventorySlots = slots };
    }

    /// <summary>
    /// During a sweep Current stays where it began, below Best, and only Take moves it on.
    /// </summary>
    internal sealed class Tower
    {
        /// <summary>
        /// The floor to win next, and the highest one reached so far. Both are one above the top for a hero who has won them all.
        /// </summary>
        public int Current = 1, Best = 1;
        public DailyCount Resets = new();

        /// <summary>When the hero began to climb without fighting, from the current floor on.</summary>
        public DateTimeOffset ClimbsSince;

        /// <summary>The progress that the client has been told about.</summary>
        public int Told;
        public bool IsToldDone;

        /// <summary>
        /// This follows from ClimbsSince, so it is kept out of the JSON.
        /// </summary>
        [System.Text.Json.Serialization.JsonIgnore]
        public bool IsClimbing => ClimbsSince != default;
    }

    sealed class Find
    {
        public PDItemBooty? booty;
        public PDInventorySlot[] changedInventorySlots = [];
    }

    /// <summary>
    /// What the three ways to end a sweep have in common. Take fills it, and each caller copies it
    /// into its own response.
    /// </summary>
    sealed class Haul
    {
        public int currentFloor;
        public PDItemBooty[] booties = [];
        public PDInventorySlot[] changedInventorySlots = [];
    }
}
