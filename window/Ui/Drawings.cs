using System.Collections.Concurrent;
using SkiaSharp;
using Svg.Skia;

namespace Engine.Window;

/// <summary>
/// Reads the drawings of a folder. A name may ask for more than its file, so that a few drawings give many pictures: "item-cloak:blue"
/// shows the red tones of the file in blue, "disc:violet+sign-hand" adds a sign, and "ring+dungeon-ship" shows a landscape as if through a
/// round window.
/// </summary>
/// <param name="tones">Three tones for each colour, the lightest first. Files are drawn in those of "red".</param>
sealed class Drawings(string folder, IReadOnlyDictionary<string, string[]> tones)
{
    /// <summary>The size of a sign, and that of another drawing, relative to the drawing below it.</summary>
    const float SignPart = .56f, Part = .74f;

    /// <summary>Larger drawings are landscapes.</summary>
    const float Landscape = 200;

    static readonly SKColor s_ink = new(0xFF, 0xF7, 0xE6), s_shade = new(0, 0, 0, 90);

    readonly HashSet<string> _files = [.. Directory.GetFiles(folder, "*.svg").Select(f => Path.GetFileNameWithoutExtension(f))];
    readonly ConcurrentDictionary<string, SKPicture?> _read = [];
    readonly ConcurrentDictionary<string, SKSize?> _sizes = [];

    public IReadOnlyCollection<string> Files => _files;

    public bool Has(string name)
    {
        var (file, tone, sign) = Split(name);
        return _files.Contains(file) && (tone is null || tones.ContainsKey(tone)) && (sign is null || Has(sign));
    }

    /// <summary>Null if it is missing or damaged. The data check reports damaged files.</summary>
    public SKPicture? this[string name] => _read.GetOrAdd(name, _ =>
    {
        try { return Has(name) ? Make(name) : null; }
        catch (Exception e) when (e is IOException or FormatException or System.Xml.XmlException) { return null; }
    });

    /// <summary>The size of a drawing. Other colours and a sign on it don't change it, so only the file itself has to be read.</summary>
    public SKSize? SizeOf(string name) =>
        _sizes.TryGetValue(name, out var known) ? known : _sizes[name] = Has(name) ? this[Split(name).File]?.CullRect.Size : null;

    static (string File, string? Tone, string? Sign) Split(string name)
    {
        var parts = name.Split('+', 2);
        var file = parts[0].Split(':', 2);
        return (file[0], file.ElementAtOrDefault(1), parts.ElementAtOrDefault(1));
    }

    SKPicture? Make(string name)
    {
        var (file, tone, sign) = Split(name);
        var text = File.ReadAllText(Path.Combine(folder, file + ".svg"));
        if (tone is not null)
            foreach (var (red, other) in tones["red"].Zip(tones[tone])) text = text.Replace(red, other);
        var drawing = new SKSvg().FromSvg(text);
        return drawing is null || sign is null || this[sign] is not { } upper ? drawing : Join(drawing, upper, sign.StartsWith("sign-"));
    }

    static SKPicture Join(SKPicture drawing, SKPicture upper, bool isSign)
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(drawing.CullRect);
        if (upper.CullRect.Width > Landscape) Behind(canvas, drawing.CullRect, upper);
        canvas.DrawPicture(drawing);
        if (upper.CullRect.Width <= Landscape) Upon(canvas, drawing.CullRect, upper, isSign);
        return recorder.EndRecording();
    }

    // Draws the middle of the landscape, cut to a circle.
    static void Behind(SKCanvas canvas, SKRect room, SKPicture land)
    {
        var scale = room.Width / (.8f * Math.Min(land.CullRect.Width, land.CullRect.Height));
        using var window = Surfaces.Shape(SKRect.Inflate(room, -2, -2), "pill", 0);
        canvas.Save();
        canvas.ClipPath(window, SKClipOperation.Intersect, true);
        canvas.Translate(room.MidX - land.CullRect.MidX * scale, room.MidY - (land.CullRect.Top + .45f * land.CullRect.Height) * scale);
        canvas.Scale(scale);
        canvas.DrawPicture(land);
        canvas.Restore();
    }

    // Signs have one colour and a soft shadow.
    static void Upon(SKCanvas canvas, SKRect room, SKPicture upper, bool isSign)
    {
        var own = upper.CullRect;
        var scale = (isSign ? SignPart : Part) * Math.Min(room.Width / own.Width, room.Height / own.Height);
        canvas.Translate(room.MidX - own.MidX * scale, room.MidY - own.MidY * scale);
        canvas.Scale(scale);
        if (isSign) Put(s_shade, room.Height / 40 / scale);
        Put(isSign ? s_ink : null, 0);

        void Put(SKColor? color, float drop)
        {
            using var filter = color is { } c ? SKColorFilter.CreateBlendMode(c, SKBlendMode.SrcIn) : null;
            using var paint = new SKPaint { ColorFilter = filter };
            canvas.Save();
            canvas.Translate(0, drop);
            canvas.DrawPicture(upper, paint);
            canvas.Restore();
        }
    }

    /// <summary>Takes about 2 ms per drawing.</summary>
    public void ReadAll() =>
        Parallel.ForEach(_files, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, name =>
            _ = this[name]
        );
}
