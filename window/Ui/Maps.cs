using Engine.Art;
using SkiaSharp;

namespace Engine.Window;

/// <summary>Maps of places, painted on another thread. Nodes that need one before it is ready are drawn again later.</summary>
sealed class Maps(Latecomers latecomers) : IDisposable
{
    /// <summary>
    /// More than the world map shows at once, or each redraw would drop one that is still shown. A map takes 3 MB, and a second to paint.
    /// </summary>
    const int Kept = 7;

    sealed record Map(Task<SKImage?> Painting) : IDisposable
    {
        public void Dispose() =>
            Painting.ContinueWith(static painted => painted.Result?.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
    }

    readonly Cache<string, Map> _maps = new(Kept);

    /// <summary>Null if it is not ready yet or its file is broken.</summary>
    public SKImage? Get(string place, Image shown, bool wait)
    {
        var library = shown.Node.App.Library;
        var painting = (_maps[place] ?? _maps.Add(place, new(Task.Run(() => Paint(library, place))))).Painting;
        if (wait || painting.IsCompleted) return painting.Result;
        latecomers.Add(painting, shown.Rect);
        return null;
    }

    public void Dispose() => _maps.Dispose();

    static SKImage? Paint(Library library, string place)
    {
        try { return Textures.Read(PlaceMap.Paint(library.Place(place))); }
        catch (Exception e) when (e is IOException or FormatException) { return null; }
    }
}
