using System.Runtime.InteropServices;

namespace Engine.Space;

public enum TriggerPhase { Enter, Stay, Exit }

public readonly record struct TriggerEvent(TriggerPhase Phase, Collider Volume, Collider Other);

public sealed partial class QueryWorld
{
    public const float StepSeconds = .02f;

    readonly List<Collider> _triggers = [];
    readonly List<(TriggerEvent Event, int VolumeLife, int OtherLife)> _events = [];
    bool _triggersChanged;
    float _due;

    /// <summary>
    /// Raised after each step, by volume and then by the other collider in the order in which they were made: enter first, then stay in every later step.
    /// Nothing is raised for a collider that was switched off or removed; switched on again inside, it enters anew.
    /// </summary>
    public event Action<TriggerEvent>? Triggered;

    /// <summary>Runs the steps that are due, at most 5 at once: a long frame must not make the next one longer.</summary>
    public void Advance(float seconds)
    {
        _due = MathF.Min(_due + seconds, 5 * StepSeconds + 1e-4f);
        // Sums of frame times fall a little short of whole steps.
        for (; _due >= StepSeconds - 1e-5f; _due -= StepSeconds) Step();
    }

    public void Step()
    {
        SortIn();
        if (_triggersChanged)
        {
            _triggersChanged = false;
            _triggers.Clear();
            foreach (var c in _all) if (c.IsTrigger && c.Enabled) _triggers.Add(c); else c.Inside = null;
        }
        _events.Clear();
        foreach (var volume in CollectionsMarshal.AsSpan(_triggers)) Compare(volume);
        foreach (var (e, volumeLife, otherLife) in CollectionsMarshal.AsSpan(_events))
            if (IsSame(e.Volume, volumeLife) && IsSame(e.Other, otherLife)) Triggered?.Invoke(e);
    }

    static bool IsSame(Collider c, int life) => c.Life == life && c.Enabled && !c.Removed;

    /// <summary>Both lists are in the order of making, so one walk through them finds who came, stayed and left.</summary>
    void Compare(Collider volume)
    {
        Overlap(volume.Solid, volume.Minds, _found);
        var inside = volume.Inside ??= [];
        if (volume.InsideLife != volume.Life) { inside.Clear(); volume.InsideLife = volume.Life; }
        if (inside.Count == 0 && _found.Count == 0) return;
        int old = 0;
        foreach (var other in CollectionsMarshal.AsSpan(_found))
        {
            if (other.Pose == volume.Pose || other.Ground != null) continue;
            while (old < inside.Count && inside[old].Other.Id < other.Id) Leave(volume, inside[old++]);
            bool stays = old < inside.Count && inside[old].Other == other && inside[old].Life == other.Life;
            if (old < inside.Count && inside[old].Other == other) old++;
            Raise(stays ? TriggerPhase.Stay : TriggerPhase.Enter, volume, other);
        }
        while (old < inside.Count) Leave(volume, inside[old++]);
        inside.Clear();
        foreach (var other in CollectionsMarshal.AsSpan(_found)) if (other.Pose != volume.Pose && other.Ground == null) inside.Add((other, other.Life));
    }

    void Leave(Collider volume, (Collider Other, int Life) who)
    {
        if (IsSame(who.Other, who.Life)) Raise(TriggerPhase.Exit, volume, who.Other);
    }

    void Raise(TriggerPhase phase, Collider volume, Collider other) => _events.Add((new(phase, volume, other), volume.Life, other.Life));
}
