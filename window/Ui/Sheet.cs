using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// One large picture that holds many small ones, so that two hundred name plates are one draw call. Places come in few sizes and are
/// reused.
/// </summary>
sealed class Sheet(GRRecordingContext? gpu) : IDisposable
{
    const int Width = 2048, Height = 2048, StepX = 32, StepY = 16;

    readonly Dictionary<SKSizeI, Stack<SKPointI>> _free = [];
    readonly List<(int Top, int Height, int Used)> _shelves = [];
    SKSurface? _surface;
    SKImage? _image;

    /// <summary>Larger pictures are better off on their own surface.</summary>
    public static bool Suits(int width, int height) => width <= 400 && height <= 160;

    /// <summary>A place of at least this size; null if there is no room left.</summary>
    public SKRectI? Take(int width, int height)
    {
        var size = new SKSizeI((width + StepX) / StepX * StepX, (height + StepY) / StepY * StepY);
        if (_free.TryGetValue(size, out var free) && free.TryPop(out var place)) return SKRectI.Create(place, size);
        var index = _shelves.FindIndex(s => s.Height == size.Height && s.Used + size.Width <= Width);
        if (index < 0)
        {
            var top = _shelves.Count == 0 ? 0 : _shelves[^1].Top + _shelves[^1].Height;
            if (top + size.Height > Height) return null;
            index = _shelves.Count;
            _shelves.Add((top, size.Height, 0));
        }
        var shelf = _shelves[index];
        _shelves[index] = shelf with { Used = shelf.Used + size.Width };
        return SKRectI.Create(shelf.Used, shelf.Top, size.Width, size.Height);
    }

    public void GiveBack(SKRectI place)
    {
        if (!_free.TryGetValue(place.Size, out var free)) _free[place.Size] = free = new();
        free.Push(place.Location);
    }

    /// <summary>The canvas of a place, empty and with its corner at zero, until the caller restores it.</summary>
    public SKCanvas Begin(SKRectI place)
    {
        // A picture that is still in use would have to be copied first.
        _image?.Dispose();
        _image = null;
        _surface ??= Layers.NewSurface(gpu, Width, Height);
        var canvas = _surface.Canvas;
        canvas.Save();
        canvas.ClipRect(place);
        canvas.Clear();
        canvas.Translate(place.Left, place.Top);
        return canvas;
    }

    public SKCanvas Again(SKRectI place, SKRectI part)
    {
        _image?.Dispose();
        _image = null;
        var canvas = _surface!.Canvas;
        canvas.Save();
        part.Offset(place.Location);
        canvas.ClipRect(SKRectI.Intersect(place, part));
        canvas.Clear();
        canvas.Translate(place.Left, place.Top);
        return canvas;
    }

    public SKImage Image => _image ??= _surface!.Snapshot();

    public void Dispose()
    {
        _image?.Dispose();
        _surface?.Dispose();
        (_image, _surface) = (null, null);
    }
}
