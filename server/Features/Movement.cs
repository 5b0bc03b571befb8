using ClientCommon;

namespace Server;

/// <summary>Heroes walk on their clients, and the others are told. A hero who runs without a break gets faster.</summary>
sealed class Movement : Rules
{
    /// <summary>Metres per second. No mount, flight or monster is faster.</summary>
    public const float Fastest = 15;

    /// <summary>
    /// How many reports a runner is ahead of the last one. They come eight times a second, and news from a distant player takes a while.
    /// </summary>
    const int Ahead = 3;

    /// <summary>How long reports from before a portal or a revival may be on their way.</summary>
    static readonly TimeSpan s_longestDelay = TimeSpan.FromSeconds(2);

    public void Move(Hero hero, CEBMoveEventBody move)
    {
        if (!Continents.IsHere(hero, move.placeInstanceId) || !move.position.IsFinite() || !float.IsFinite(move.rotationY))
            return;
        if (move.heroId == hero.Id)
            Go(move, hero);
        else if (hero.Place!.CopyLedBy(hero, move.heroId) is { } copy)
            (copy.Seen.position, copy.Seen.rotationY) = (move.position, move.rotationY);
    }

    /// <summary>Moves a hero, but no sooner than it can have got there, and not if it has fallen.</summary>
    void Go(CEBMoveEventBody move, Hero hero)
    {
        if (hero.Peek<HeroSheet>().Hp <= 0)
            return;
        var gait = hero.Moment<Gait>();
        if (
            gait.Left is var (left, at)
            && Now < at + s_longestDelay
            && move.position.DistanceTo(left) < move.position.DistanceTo(hero.Position)
        )
            return;
        gait.Left = null;
        gait.Late = hero.Moment<Way>().Pace.Allows(hero.Position.DistanceTo(move.position) / Fastest, Now) ? null : move;
        if (gait.Late != null)
            return;
        (gait.Step, gait.SteppedAt) = ((move.position.x - hero.Position.x, move.position.z - hero.Position.z), Now);
        (hero.Position, hero.RotationY, gait.IsNews) = (move.position, move.rotationY, true);
        Tell(InView(hero).Where(other => Place.IsClose(hero, other)), Seen(hero));
        LookAround(hero);
    }

    /// <summary>
    /// Puts a hero somewhere else in the same place. Reports of its last steps before that are still on their way, and no longer count.
    /// </summary>
    public void Put(Hero hero, PDVector3 at, float rotationY)
    {
        var gait = hero.Moment<Gait>();
        (gait.Left, gait.Late) = ((hero.Position, Now), null);
        (hero.Position, hero.RotationY) = (at, rotationY);
    }

    /// <summary>
    /// Where a runner probably is by now on its own screen. Not everybody who stops says so: carts don't, nor do heroes who are revived.
    /// </summary>
    public PDVector3 WayAhead(Hero hero)
    {
        var (at, gait) = (hero.Position, hero.Moment<Gait>());
        return (Now - gait.SteppedAt).TotalSeconds > .5 ? at : at with { x = at.x + Ahead * gait.Step.X, z = at.z + Ahead * gait.Step.Z };
    }

    /// <summary>Also while the hero stands still: it may already be at the goal when a quest or a step of a dungeon begins.</summary>
    [Every(1)]
    void LookAround(Hero hero)
    {
        if (hero.Place == null || hero.Peek<HeroSheet>().Hp <= 0)
            return;
        foreach (var feature in Game.Features)
            feature.Moved(hero);
    }

    [Every(0.5)]
    void CatchUp(Hero hero)
    {
        if (hero.Moment<Gait>().Late is { } move && Continents.IsHere(hero, move.placeInstanceId))
            Go(move, hero);
    }

    /// <summary>
    /// In a crowd, those farther away see the hero move in larger steps. Otherwise the traffic would grow with the square of the crowd.
    /// </summary>
    [Every(2)]
    void TellTheRest(Hero hero)
    {
        if (!hero.Moment<Gait>().IsNews)
            return;
        hero.Moment<Gait>().IsNews = false;
        Tell(InView(hero).Where(other => !Place.IsClose(hero, other)), Seen(hero));
    }

    Body Seen(Hero hero) => The<Carts>().CartOf(hero) is { IsDriven: true } cart
        ? new SEBCartMoveEventBody { instanceId = cart.InstanceId, position = hero.Position, rotationY = hero.RotationY }
        : new SEBHeroMoveEventBody { heroId = hero.Id, position = hero.Position, rotationY = hero.RotationY };

    /// <summary>
    /// A hero stands still on arrival, even if it was running when it was called away. Its speed is measured from the new position, which
    /// gives it no head start.
    /// </summary>
    public override void Arrived(Hero hero, Place place)
    {
        var gait = hero.Moment<Gait>();
        (gait.Late, gait.Left, gait.RunsSince, gait.IsFast, gait.IsWalking, gait.Step) = (null, null, default, false, false, default);
        hero.Moment<Way>().Pace.Allows(0, Now);
    }

    void MoveStart(Hero hero, CEBMoveStartEventBody move)
    {
        if (move.heroId != hero.Id)
            return;
        hero.Moment<Gait>().RunsSince = Now;
        if (move.isManualMoving)
            The<MainQuests>().SetsOut(hero);
        SetWalking(hero, move.isWalking);
    }

    void MoveModeChanged(Hero hero, CEBMoveModeChangedEventBody move) => SetWalking(hero, move.isWalking);

    void MoveEnd(Hero hero, CEBMoveEndEventBody move)
    {
        if (move.heroId != hero.Id)
            return;
        (hero.Moment<Gait>().RunsSince, hero.Moment<Gait>().Step) = (default, default);
        SlowDown(hero);
    }

    public override void Describe(Hero hero, PDHero record) =>
        (record.isWalking, record.accelerationMode) = (hero.Moment<Gait>().IsWalking, hero.Moment<Gait>().IsFast);

    [Every(0.25)]
    void SpeedUp(Hero hero)
    {
        var (gait, needed) = (hero.Moment<Gait>(), Data.Config.accelerationRequiredMoveDuration);
        if (
            gait.IsFast
            || gait.IsWalking
            || gait.RunsSince == default
            || needed <= 0
            || Now - gait.RunsSince < TimeSpan.FromSeconds(needed)
            || !AllowsSpeed(hero.Place)
        )
            return;
        gait.IsFast = true;
        Tell(hero, new SEBAccelerationStartedEventBody());
        Tell(InView(hero), new SEBHeroAccelerationStartedEventBody { heroId = hero.Id });
    }

    bool AllowsSpeed(Place? place) =>
        place != null
        && Data.Location(Data.Continent(place.ContinentId)?.locationId ?? place.LocationId) is { accelerationEnabled: true };

    void SlowDown(Hero hero)
    {
        if (!hero.Moment<Gait>().IsFast)
            return;
        hero.Moment<Gait>().IsFast = false;
        Tell(InView(hero), new SEBHeroAccelerationEndedEventBody { heroId = hero.Id });
    }

    void SetWalking(Hero hero, bool isWalking)
    {
        if (hero.Moment<Gait>().IsWalking == isWalking)
            return;
        (hero.Moment<Gait>().IsWalking, hero.Moment<Gait>().RunsSince) = (isWalking, Now);
        SlowDown(hero);
        Tell(InView(hero), new SEBHeroMoveModeChangedEventBody { heroId = hero.Id, isWalking = isWalking });
    }

    sealed class Gait
    {
        public bool IsWalking, IsFast;
        public DateTimeOffset RunsSince;

        /// <summary>The way between its last two reports, or none if it stands still.</summary>
        public (float X, float Z) Step;
        public DateTimeOffset SteppedAt;

        /// <summary>The latest position that the client has reported, while it can't be true yet.</summary>
        public CEBMoveEventBody? Late;

        /// <summary>From where and when the hero was put somewhere else, until its client reports from there.</summary>
        public (PDVector3 From, DateTimeOffset At)? Left;

        /// <summary>The hero has moved, and not everybody who sees it has been told.</summary>
        public bool IsNews;
    }

    sealed class Way : ILasting
    {
        public readonly Pace Pace = new();
    }
}
