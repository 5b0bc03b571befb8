using ClientCommon;

namespace Server;

/// <summary>Heroes walk on their clients, and the others are told. A hero who runs without a break gets faster.</summary>
sealed class Movement : Rules
{
    /// <summary>Metres per second. No monster is faster.</summary>
    public const float Fastest = 15;

    /// <summary>
    /// How many reports a runner is ahead of the last one. They come eight times a second, and news from a distant player takes a while.
    /// </summary>
    const int Ahead = 3;

    /// <summary>
    /// Whoever has fallen behind goes on in steps of at least so many metres. Otherwise a client could make the server look for ways all the
    /// time.
    /// </summary>
    const float LeastStep = .5f;

    /// <summary>
    /// A hero who is put no farther away than this, in metres, may well walk back past its old place. A report from before does no harm
    /// there.
    /// </summary>
    const float Near = 3;

    /// <summary>How long reports from before a portal or a revival may be on their way.</summary>
    static readonly TimeSpan s_longestDelay = TimeSpan.FromSeconds(2);

    /// <summary>How long it takes a client to stage a scene, and the server to hear where the hero stands afterwards.</summary>
    static readonly TimeSpan s_longestScene = TimeSpan.FromSeconds(10);

    void Move(Hero hero, CEBMoveEventBody move)
    {
        if (move.heroId == hero.Id)
            The<Carts>().EndDrive(hero);
        Follow(hero, move);
    }

    /// <summary>Moves a hero, or a copy that it leads, to where its client shows it.</summary>
    public void Follow(Hero hero, CEBMoveEventBody move)
    {
        if (!Continents.IsHere(hero, move.placeInstanceId) || !move.position.IsFinite() || !float.IsFinite(move.rotationY))
            return;
        if (move.heroId == hero.Id)
            Go(move, hero);
        else if (hero.Place!.CopyLedBy(hero, move.heroId) is { } copy)
            (copy.Seen.position, copy.Seen.rotationY) = (move.position, move.rotationY);
    }

    /// <summary>
    /// Moves a hero to where its client shows it, or as far in that direction as it can have got by now. It runs the rest of the way later,
    /// so that client and server always agree again. One that has fallen stays where it is, but its cart rolls on until its client has
    /// shown the fatal hit.
    /// </summary>
    void Go(CEBMoveEventBody move, Hero hero)
    {
        if (hero.Peek<HeroSheet>().Hp <= 0 && !The<Carts>().IsDriving(hero))
            return;
        var gait = hero.Moment<Gait>();
        if (gait.Left is var (left, heardAt) && move.position.DistanceTo(left) < move.position.DistanceTo(hero.Position))
        {
            gait.Left = (left, heardAt ??= Now); // the line may have paused since then
            if (Now < heardAt + s_longestDelay)
                return;
        }
        gait.Left = null;
        gait.Late = move;
        var stride = hero.Moment<Stride>();
        var reach = stride.Reach(SpeedOf(hero), Now);
        if (reach < Math.Min(hero.Position.DistanceTo(move.position), LeastStep))
            return;
        var (to, length, isEnd) =
            (hero.Place!.Scene is { } scene ? Game.Ground?.Walk(hero.Position, move.position, scene, reach) : null)
            ?? Straight(hero.Position, move.position, reach);
        stride.Go(length);
        if (isEnd)
            gait.Late = null;
        (gait.Step, gait.SteppedAt) = ((to.x - hero.Position.x, to.z - hero.Position.z), Now);
        (hero.Position, hero.RotationY, gait.Told) = (to, move.rotationY, [.. Place.Watchers(hero)]);
        Tell(gait.Told, Seen(hero));
        LookAround(hero);
    }

    static (PDVector3 At, float Length, bool IsEnd) Straight(PDVector3 from, PDVector3 to, float metres)
    {
        var far = from.DistanceTo(to);
        var part = metres / far;
        return far <= metres
            ? (to, far, true)
            : (new(from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, from.z + (to.z - from.z) * part), metres, false);
    }

    /// <summary>The speed at which its client moves a hero who runs, in metres per second.</summary>
    public float SpeedOf(Hero hero)
    {
        var own = hero.Moment<Gait>().IsFast ? Data.Config.accelerationMoveSpeed : Data.Job(hero.Peek<HeroSheet>().JobId)?.moveSpeed ?? 0;
        // Its client may end its time as a slow monster early without telling, for example to get on a cart.
        var speed =
            The<Carts>().SpeedOf(hero) ?? The<Mounts>().SpeedOf(hero) ?? Math.Max(own, The<Transformations>().SpeedOf(hero) ?? 0);
        return speed / 100f * The<AbnormalStates>().SpeedOf(hero);
    }

    /// <summary>Whether the hero's client shows it farther on.</summary>
    public bool IsBehind(Hero hero) => hero.Moment<Gait>().Late != null;

    /// <summary>
    /// Puts a hero somewhere else in the same place. Reports of its last steps before that are still on their way, and no longer count.
    /// </summary>
    public void Put(Hero hero, PDVector3 at, float rotationY)
    {
        var gait = hero.Moment<Gait>();
        (gait.Left, gait.Late) = (hero.Position.DistanceTo(at) > Near ? (hero.Position, null) : null, null);
        (hero.Position, hero.RotationY) = (at, rotationY);
    }

    /// <summary>The hero's client is about to stage a scene, for which it may put the hero anywhere.</summary>
    public void Stage(Hero hero) => hero.Moment<Stride>().Free(Now + s_longestScene);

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

    [Every(0.25)]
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
        if (hero.Moment<Gait>().Told is not { } told)
            return;
        hero.Moment<Gait>().Told = null;
        Tell(InView(hero).Except(told), Seen(hero));
    }

    Body Seen(Hero hero) => The<Carts>().CartOf(hero) is { IsDriven: true } cart
        ? new SEBCartMoveEventBody { instanceId = cart.InstanceId, position = hero.Position, rotationY = hero.RotationY }
        : new SEBHeroMoveEventBody { heroId = hero.Id, position = hero.Position, rotationY = hero.RotationY };

    /// <summary>A hero stands still on arrival, even if it was running when it was called away.</summary>
    public override void Arrived(Hero hero, Place place)
    {
        var gait = hero.Moment<Gait>();
        (gait.Late, gait.Left, gait.RunsSince, gait.IsFast, gait.IsWalking, gait.Step) = (null, null, default, false, false, default);
        hero.Moment<Stride>().Begin(Now);
    }

    void MoveStart(Hero hero, CEBMoveStartEventBody move)
    {
        if (move.heroId != hero.Id)
            return;
        hero.Moment<Gait>().RunsSince = Now;
        SetWalking(hero, move.isWalking);
    }

    void MoveModeChanged(Hero hero, CEBMoveModeChangedEventBody move) => SetWalking(hero, move.isWalking);

    void MoveEnd(Hero hero, CEBMoveEndEventBody move)
    {
        if (move.heroId != hero.Id)
            return;
        (hero.Moment<Gait>().RunsSince, hero.Moment<Gait>().Step) = (default, default);
        hero.Moment<Stride>().Stop(Now);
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

        /// <summary>The latest position that the client has reported, while the hero can't have got there yet.</summary>
        public CEBMoveEventBody? Late;

        /// <summary>
        /// From where the hero was put somewhere else, until its client reports from there, and when it first reported from the old place.
        /// </summary>
        public (PDVector3 From, DateTimeOffset? HeardAt)? Left;

        /// <summary>Who has been told of its last step. Null once everybody who sees the hero has been.</summary>
        public Hero[]? Told;
    }
}
