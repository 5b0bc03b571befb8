using ClientCommon;

namespace Server;

/// <summary>Heroes walk on their clients; others are told. Who runs on without a stop gets faster.</summary>
sealed class Movement : Rules
{
    void Move(Hero hero, CEBMoveEventBody move)
    {
        if (!Continents.IsHere(hero, move.placeInstanceId) || !move.position.IsFinite() || !float.IsFinite(move.rotationY))
            return;
        (hero.Position, hero.RotationY) = (move.position, move.rotationY);
        Tell(InView(hero), new SEBHeroMoveEventBody { heroId = hero.Id, position = move.position, rotationY = move.rotationY });
        foreach (var feature in Game.Features)
            feature.Moved(hero);
    }

    void Start(Hero hero, CEBMoveStartEventBody move)
    {
        hero.Moment<Gait>().RunsSince = Now;
        SetWalking(hero, move.isWalking);
    }

    void ChangeMode(Hero hero, CEBMoveModeChangedEventBody move) => SetWalking(hero, move.isWalking);

    void End(Hero hero, CEBMoveEndEventBody move)
    {
        hero.Moment<Gait>().RunsSince = default;
        SlowDown(hero);
    }

    public override void Describe(Hero hero, PDHero record) =>
        (record.isWalking, record.accelerationMode) = (hero.Moment<Gait>().IsWalking, hero.Moment<Gait>().IsFast);

    [Every(0.25)]
    void SpeedUp(Hero hero)
    {
        var (gait, needed) = (hero.Moment<Gait>(), Data.Config.accelerationRequiredMoveDuration);
        if (gait.IsFast || gait.IsWalking || gait.RunsSince == default || needed <= 0 || Now - gait.RunsSince < TimeSpan.FromSeconds(needed) || !AllowsSpeed(hero.Place))
            return;
        gait.IsFast = true;
        Tell(hero, new SEBAccelerationStartedEventBody());
        Tell(InView(hero), new SEBHeroAccelerationStartedEventBody { heroId = hero.Id });
    }

    bool AllowsSpeed(Place? place) =>
        place != null && Data.Continent(place.ContinentId) is { } continent && Data.Location(continent.locationId) is { accelerationEnabled: true };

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
    }
}
