using Engine.Art;
using SkiaSharp;

namespace Engine.Window;

/// <summary>Maps of places. Each is painted once, on another thread. Nodes that need it before it is ready are drawn again later.</summary>
sealed class Maps(Latecomers latecomers) : IDisposable
{
    readonly Dictionary<string, Task<SKImage?>> _maps = [];

    /// <summary>Null if it is not ready yet or its file is broken.</summary>
    public SKImage? Get(string place, Image shown, bool wait)
    {
        if (!_maps.TryGetValue(place, out var map))
        {
            var library = shown.Node.App.Library;
            _maps[place] = map = Task.Run(() => Paint(library, place));
        }
        if (wait || map.IsCompleted) return map.Result;
        latecomers.Add(map, shown.Rect);
        return null;
    }

    public void Dispose()
    {
        foreach (var map in _maps.Values)
            if (map.IsCompleted) map.Result?.Dispose();
    }

    static SKImage? Paint(Library library, string place)
    {
        try { return Textures.Read(PlaceMap.Paint(library.Place(place))); }
        catch (Exception e) when (e is IOException or FormatException) { return null; }
    }
}
