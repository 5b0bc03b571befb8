using System.Runtime.InteropServices;

namespace Engine.Space;

enum TriggerPhase { Enter, Stay, Exit }

readonly record struct TriggerEvent(TriggerPhase Phase, Collider Volume, Collider Other);

// Events are raised after each step, ordered by volume and then by the other collider, in the order in which they were made: enter first,
// then stay in every later step. A collider that was switched off or removed raises no event; if it is switched on again inside, it enters
// anew.
sealed partial class BodyWorld
{
    readonly List<Collider> _triggers = [];
    readonly List<(TriggerEvent Event, int VolumeLife, int OtherLife)> _events = [];
    bool _triggersChanged;

    void Step()
    {
        SortIn();
        if (_triggersChanged)
        {
            _triggersChanged = false;
            _triggers.Clear();
            foreach (var c in _all) if (c.IsTrigger && c.IsOn) _triggers.Add(c); else c.Inside = null;
        }
        _events.Clear();
        foreach (var volume in CollectionsMarshal.AsSpan(_triggers)) Compare(volume);
        foreach (var (e, volumeLife, otherLife) in CollectionsMarshal.AsSpan(_events))
            if (IsSame(e.Volume, volumeLife) && IsSame(e.Other, otherLife)) Tell(e);
    }

    static bool IsSame(Collider c, int life) => c.Life == life && c.IsOn && !c.Removed;

    /// <summary>
    /// Both lists are in the order in which colliders were made, so one pass through them finds which came, stayed and left.
    /// </summary>
    void Compare(Collider volume)
    {
        Overlap(volume.Solid, volume.Minds, _found);
        var inside = volume.Inside ??= [];
        if (volume.InsideLife != volume.Life) { inside.Clear(); volume.InsideLife = volume.Life; }
        if (inside.Count == 0 && _found.Count == 0) return;
        int old = 0;
        foreach (var other in CollectionsMarshal.AsSpan(_found))
        {
            if (!Counts(volume, other)) continue;
            while (old < inside.Count && inside[old].Other.Id < other.Id) Leave(volume, inside[old++]);
            bool stays = old < inside.Count && inside[old].Other == other && inside[old].Life == other.Life;
            if (old < inside.Count && inside[old].Other == other) old++;
            Raise(stays ? TriggerPhase.Stay : TriggerPhase.Enter, volume, other);
        }
        while (old < inside.Count) Leave(volume, inside[old++]);
        inside.Clear();
        foreach (var other in CollectionsMarshal.AsSpan(_found)) if (Counts(volume, other)) inside.Add((other, other.Life));
    }

    static bool Counts(Collider volume, Collider other) => !ReferenceEquals(other.Node, volume.Node) && other is not GroundCollider;

    static void Tell(in TriggerEvent e)
    {
        foreach (var c in e.Volume.Node.Components)
            try
            {
                if (c.Gone) continue;
                if (e.Phase == TriggerPhase.Enter) (c as ITriggerEnter)?.TriggerEnter(e.Other);
                else if (e.Phase == TriggerPhase.Stay) (c as ITriggerStay)?.TriggerStay(e.Other);
                else (c as ITriggerExit)?.TriggerExit(e.Other);
            }
            catch (Exception failure) { Log.Failure(failure, c); }
    }

    void Leave(Collider volume, (Collider Other, int Life) who)
    {
        if (IsSame(who.Other, who.Life)) Raise(TriggerPhase.Exit, volume, who.Other);
    }

    void Raise(TriggerPhase phase, Collider volume, Collider other) => _events.Add((new(phase, volume, other), volume.Life, other.Life));
}
