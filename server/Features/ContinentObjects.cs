using ClientCommon;

namespace Server;

/// <summary>Things that stand about on a continent: herbs, crates, beacons. Working on one takes a while.</summary>
sealed class ContinentObjects : Rules
{
    const float Tolerance = 3;

    readonly HashSet<Place> _furnished = [];
    readonly PriorityQueue<(Place Place, int ArrangeNo), DateTimeOffset> _regrown = new();

    public override void Arrived(Hero hero, Place place)
    {
        if (!place.IsContinent || !_furnished.Add(place))
            return;
        foreach (var row in (Data.Rows.continentObjectArranges ?? []).Where(row => row.continentId == place.ContinentId))
            Add(place, row.arrangeNo);
    }

    void ContinentObjectInteractionStart(Hero hero, ContinentObjectInteractionStartCommandBody command)
    {
        var thing = hero.Place?.Objects.GetValueOrDefault(command.instanceId) ?? throw Refuse(101);
        var row = RowOf(hero.Place, thing) ?? throw Refuse(101);
        Require(hero.Position.DistanceTo(hero.Place.PositionOf(thing)) <= row.interactionMaxRange + Tolerance, 102);
        Require(!row.isPublic || thing.interactionHeroId == default || thing.interactionHeroId == hero.Id, 103);
        Require(hero.Sheet.Hp > 0, 104);
        thing.interactionHeroId = hero.Id;
        (hero.Moment<Work>().On, hero.Moment<Work>().Done) = (thing, Now + TimeSpan.FromSeconds(row.interactionDuration));
        Tell([hero, .. InView(hero)], new SEBHeroContinentObjectInteractionStartEventBody { heroId = hero.Id, continentObjectInstanceId = thing.instanceId });
    }

    void Cancel(Hero hero, CEBContinentObjectInteractionCancelEventBody cancel)
    {
        if (Stop(hero))
            Tell(InView(hero), new SEBHeroContinentObjectInteractionCancelEventBody { heroId = hero.Id });
    }

    public override void Logout(Hero hero) => Stop(hero);

    [Every(0.1)]
    void Finish(Hero hero)
    {
        if (hero.Moment<Work>() is not { On: { } thing } work || work.Done > Now)
            return;
        Stop(hero);
        if (hero.Place is not { } place || RowOf(place, thing) is not { } row)
            return;
        Tell([hero, .. InView(hero)], new SEBHeroContinentObjectInteractionFinishedEventBody { heroId = hero.Id, continentObjectInstanceId = thing.instanceId });
        if (row.isPublic && place.Objects.Remove(thing.instanceId))
            _regrown.Enqueue((place, thing.arrangeNo), Now + TimeSpan.FromSeconds(Math.Max(1, row.regenTime)));
        foreach (var feature in Game.Features)
            feature.Interacted(hero, row.objectId);
    }

    [Every(1)]
    void Regrow()
    {
        while (_regrown.TryPeek(out var grown, out var due) && due <= Now)
        {
            _regrown.Dequeue();
            Add(grown.Place, grown.ArrangeNo);
        }
    }

    void Add(Place place, int arrangeNo)
    {
        var id = Game.NewId();
        place.Objects[id] = new() { instanceId = id, arrangeNo = arrangeNo };
    }

    static bool Stop(Hero hero)
    {
        var work = hero.Moment<Work>();
        if (work.On == null)
            return false;
        work.On.interactionHeroId = default;
        work.On = null;
        return true;
    }

    WebCommon.WPDContinentObject? RowOf(Place place, PDContinentObjectInstance thing) =>
        Data.ObjectArrange(place.ContinentId, thing.arrangeNo) is { } arrange ? Data.Object(arrange.objectId) : null;

    sealed class Work
    {
        public PDContinentObjectInstance? On;
        public DateTimeOffset Done;
    }
}
