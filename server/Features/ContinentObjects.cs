/*
 * Fills each continent with its objects when the first hero arrives, and lets heroes work on them.
 * TimedWork runs the work and ends it through either Finish or BreakOff, both of which release the
 * object. A public object serves one hero at a time and disappears when the work is done. It then
 * waits in a queue until Regrow puts it back.
 */
using ClientCommon;

namespace Server;

/// <summary>Objects on the continents that heroes can work on: herbs, crates, beacons. The work takes a while.</summary>
sealed class ContinentObjects : Rules
{
    const float Tolerance = 3;

    /// <summary>
    /// Places that already have their objects. Without it, every arrival would add them all again.
    /// </summary>
    readonly HashSet<Place> _furnished = [];
    /// <summary>
    /// Ordered by the time when each object is due back.
    /// </summary>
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
        // A public object is held by one hero, who may start again. Others can be worked on by
        // several heroes at once.
        Require(!row.isPublic || thing.interactionHeroId == default || thing.interactionHeroId == hero.Id, 103);
        Require(hero.Sheet.Hp > 0, 104);
        The<TimedWork>().Begin(this, hero, row.interactionDuration, () => Finish(hero, thing, row), () => BreakOff(hero, thing));
        // Claimed only after Begin, so that a refusal there leaves the object free.
        thing.interactionHeroId = hero.Id;
        Tell(
            [hero, .. InView(hero)],
            new SEBHeroContinentObjectInteractionStartEventBody { heroId = hero.Id, continentObjectInstanceId = thing.instanceId }
        );
    }

    void ContinentObjectInteractionCancel(Hero hero) => The<TimedWork>().BreakOff(this, hero);

    void BreakOff(Hero hero, PDContinentObjectInstance thing)
    {
        thing.interactionHeroId = default;
        Tell(
            [hero, .. InView(hero)],
            new SEBHeroContinentObjectInteractionCancelEventBody { heroId = hero.Id, continentObjectInstanceId = thing.instanceId }
        );
    }

    void Finish(Hero hero, PDContinentObjectInstance thing, WebCommon.WPDContinentObject row)
    {
        thing.interactionHeroId = default;
        Tell(
            [hero, .. InView(hero)],
            new SEBHeroContinentObjectInteractionFinishedEventBody { heroId = hero.Id, continentObjectInstanceId = thing.instanceId }
        );
        // The hero still has a place here, because leaving one breaks off the work first. Remove
        // tells whether the object was still there, so it is queued only once. A regenTime of 0
        // counts as one second.
        if (row.isPublic && hero.Place!.Objects.Remove(thing.instanceId))
            _regrown.Enqueue((hero.Place, thing.arrangeNo), Now + TimeSpan.FromSeconds(Math.Max(1, row.regenTime)));
        foreach (var feature in Game.Features)
            feature.Interacted(hero, row.objectId);
    }

    [Every(1)]
    void Regrow()
    {
        // The earliest comes first, so the loop can stop at the first one that isn't due.
        while (_regrown.TryPeek(out var grown, out var due) && due <= Now)
        {
            _regrown.Dequeue();
            Add(grown.Place, grown.ArrangeNo);
        }
    }

    void Add(Place place, int arrangeNo)
    {
        // A regrown object gets a new id, so commands that name the old one no longer find
        // anything.
        var id = Game.NewId();
        place.Objects[id] = new() { instanceId = id, arrangeNo = arrangeNo };
    }

    /// <summary>
    /// Null if the arrangement or its object isn't in the data; starting work is then refused.
    /// </summary>
    WebCommon.WPDContinentObject? RowOf(Place place, PDContinentObjectInstance thing) =>
        Data.ObjectArrange(place.ContinentId, thing.arrangeNo) is { } arrange ? Data.Object(arrange.objectId) : null;
}
