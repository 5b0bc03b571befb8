using SkiaSharp;

namespace Engine.Window;

/// <summary>
/// A picture of the whole screen. While an open page covers it, a frame only draws this picture, and the panels are put together again only
/// where something has changed.
/// </summary>
sealed class Whole(GRRecordingContext? gpu) : IDisposable
{
    /// <summary>Soft edges reach a little further.</summary>
    const float Margin = 2;

    /// <summary>Each part has to be checked against every panel.</summary>
    const int MostParts = 8;

    readonly List<(object Panel, SKMatrix Place, float Alpha, SKRect Shown)> _panels = [];
    readonly List<SKRect> _dirty = [];
    SKSurface? _surface;
    SKImage? _image;
    SKSizeI _size;
    int _count;

    public void Begin(Vector2 pixels)
    {
        var size = new SKSizeI((int)pixels.X, (int)pixels.Y);
        if (size != _size) Dispose();
        (_size, _count) = (size, 0);
        if (_surface is null) Spoil(SKRect.Create(size));
    }

    /// <summary>Registers the panels, starting with the lowest. The visible and the changed area are relative to the panel.</summary>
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

    // Keeps distant areas separate, so that two moving things in opposite corners don't cause everything between them to be drawn.
    void Spoil(SKRect part)
    {
        if (part.Width <= 0) return;
        part.Inflate(Margin, Margin);
        var near = _dirty.FindIndex(part.IntersectsWith);
        if (near < 0 && _dirty.Count < MostParts) _dirty.Add(part);
        else _dirty[Math.Max(near, 0)] = SKRect.Union(_dirty[Math.Max(near, 0)], part);
    }

    public void Draw(SKCanvas canvas, Action<SKCanvas> panels)
    {
        for (; _panels.Count > _count; _panels.RemoveAt(_panels.Count - 1)) Spoil(_panels[^1].Shown);
        if (_dirty.Count > 0)
        {
            // A picture that is still in use would have to be copied first.
            _image?.Dispose();
            _surface ??= Layers.NewSurface(gpu, _size.Width, _size.Height);
            foreach (var part in _dirty) Renew(_surface.Canvas, SKRectI.Ceiling(part, true), panels);
            _dirty.Clear();
            _image = _surface.Snapshot();
        }
        canvas.DrawImage(_image, 0, 0, new SKSamplingOptions(SKFilterMode.Nearest));
    }

    static void Renew(SKCanvas canvas, SKRectI part, Action<SKCanvas> panels)
    {
        canvas.Save();
        canvas.ClipRect(part);
        canvas.Clear();
        panels(canvas);
        canvas.Restore();
    }

    public void Dispose()
    {
        _image?.Dispose();
        _surface?.Dispose();
        (_image, _surface) = (null, null);
        _panels.Clear();
        _dirty.Clear();
    }
}
