using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// The screen as its panels made it. While an open page covers it, a frame shows this one picture, and only where something has
/// changed are the panels put together again.
/// </summary>
sealed class Whole(GRRecordingContext? gpu) : IDisposable
{
    /// <summary>Soft edges reach a little further.</summary>
    const float Margin = 2;

    readonly List<(object Panel, SKMatrix Place, float Alpha, SKRect Shown)> _panels = [];
    SKSurface? _surface;
    SKImage? _image;
    SKSizeI _size;
    SKRect _dirty;
    int _count;

    public void Begin(Vector2 pixels)
    {
        var size = new SKSizeI((int)pixels.X, (int)pixels.Y);
        if (size != _size) Dispose();
        (_size, _count, _dirty) = (size, 0, _surface is null ? SKRect.Create(size) : SKRect.Empty);
    }

    /// <summary>Tells of the panels from the lowest up. What is shown and what is fresh are given on the panel.</summary>
    public void Add(object panel, SKMatrix place, float alpha, SKRect shown, SKRect fresh)
    {
        var (now, before) = ((panel, place, alpha, Shown: place.MapRect(shown)), _count < _panels.Count ? _panels[_count] : default);
        if (before.Panel == panel && before.Place == place && before.Alpha == alpha) Spoil(place.MapRect(fresh));
        else
        {
            Spoil(before.Shown);
            Spoil(now.Shown);
        }
        if (_count == _panels.Count) _panels.Add(now);
        else _panels[_count] = now;
        _count++;
    }

    void Spoil(SKRect part)
    {
        if (part.Width > 0) _dirty = _dirty.IsEmpty ? part : SKRect.Union(_dirty, part);
    }

    public void Draw(SKCanvas canvas, Action<SKCanvas> panels)
    {
        for (; _panels.Count > _count; _panels.RemoveAt(_panels.Count - 1)) Spoil(_panels[^1].Shown);
        if (!_dirty.IsEmpty)
        {
            // A picture that is still in use would have to be copied first.
            _image?.Dispose();
            _surface ??= Layers.NewSurface(gpu, _size.Width, _size.Height);
            _surface.Canvas.Save();
            _surface.Canvas.ClipRect(SKRectI.Ceiling(SKRect.Inflate(_dirty, Margin, Margin), true));
            _surface.Canvas.Clear();
            panels(_surface.Canvas);
            _surface.Canvas.Restore();
            _image = _surface.Snapshot();
        }
        canvas.DrawImage(_image, 0, 0, new SKSamplingOptions(SKFilterMode.Nearest));
    }

    public void Dispose()
    {
        _image?.Dispose();
        _surface?.Dispose();
        (_image, _surface) = (null, null);
        _panels.Clear();
    }
}
