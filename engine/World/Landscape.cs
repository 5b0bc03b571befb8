using Engine.Art;

namespace Engine;

/// <summary>Ground, water, plants and houses of a map scene, from a file of places/. Its node stays at the origin.</summary>
public sealed class Landscape : WorldPart
{
    Place? _place;
    Task<Place>? _reading;
    bool _failed;

    public string Location { get; set; } = "";

    /// <summary>How far the waves of its water have moved, in metres.</summary>
    public Vector2 Flow { get; set; }

    /// <summary>The place. The first access waits up to a second for it. Null, with a line in the log, if its file is broken.</summary>
    public Place? Place
    {
        get
        {
            if (_place is not null || _failed) return _place;
            try { return _place = App.Library.Place(Location); }
            catch (Exception e)
            {
                _failed = true;
                App.Write(LogLevel.Error, $"{Node}: {e.Message}", this, e);
                return null;
            }
        }
    }

    /// <summary>The place if it has been read. If not, null, and another thread starts reading it.</summary>
    internal Place? PlaceIfReady
    {
        get
        {
            if (_place is not null || _failed) return _place;
            _reading ??= Read(App.Library, Location);
            return _reading.IsCompleted ? Place : null;
        }
    }

    Node? _effects, _weather;

    // The effects of the place, such as portals and fires, start as soon as it has been read. They are hidden while another scene's place
    // is drawn.
    protected internal override void Update()
    {
        if (_effects != null) _effects.Active = Parts.First<Landscape>() == this;
        if (_weather != null && Camera.Main is { } camera) _weather.Position = camera.View.Focus;
        if (_effects != null || _place is null && _reading is not { IsCompleted: true }) return;
        _effects = new("Effects", Node);
        foreach (var thing in Place?.Things ?? [])
            if (thing.Model.Effect != "") Effect.Play(thing.Model.Effect, thing.At, _effects, thing.Yaw).LocalScale = new(thing.Scale);
        if (Place is { Weather: not "" } place) _weather = Effect.Play(place.Weather, place.Start, _effects);
    }

    static Task<Place> Read(Library library, string location) => Task.Run(() => library.Place(location));

    private protected override void Join(WorldParts parts) => parts.All<Landscape>().Add(this);
    private protected override void Leave(WorldParts parts) => parts.All<Landscape>().Remove(this);
}
