using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine.Window;

/// <summary>Converts pictures that code paints at run time for Skia, once per upload.</summary>
sealed class Textures : IDisposable
{
    sealed class Copy
    {
        public int Version = -1;
        public SKImage? Image;
    }

    // A texture knows the page that shows it, so neither must stay in memory because of its copy.
    readonly ConditionalWeakTable<Texture, Copy> _copies = [];

    public void Dispose()
    {
        foreach (var (_, copy) in _copies) copy.Image?.Dispose();
    }

    public SKImage Get(Texture texture)
    {
        var copy = _copies.GetOrCreateValue(texture);
        if (copy.Image is { } known && copy.Version == texture.Version) return known;
        copy.Image?.Dispose();
        copy.Version = texture.Version;
        return copy.Image = Read(texture);
    }

    // Our textures begin with the lowest row.
    public static SKImage Read(Texture texture)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        var texels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Texel>(bitmap.GetPixelSpan());
        for (var y = 0; y < texture.Height; y++)
            texture.Texels.Slice(y * texture.Width, texture.Width).CopyTo(texels[((texture.Height - 1 - y) * texture.Width)..]);
        bitmap.SetImmutable(); // the image shares the pixels instead of copying them
        return SKImage.FromBitmap(bitmap);
    }

    /// <summary>Stretched over the whole rectangle.</summary>
    public void Draw(SKCanvas canvas, Texture texture, SKRect rect, SKPaint? tint) =>
        canvas.DrawImage(Get(texture), rect, new SKSamplingOptions(SKFilterMode.Linear), tint);

    /// <summary>The texels of something drawn, for code that reads them.</summary>
    public static Texture Write(string name, int width, int height, Action<SKCanvas> draw)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using (var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul)))
        {
            draw(surface.Canvas);
            surface.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        }
        var texture = new Texture(width, height, name);
        var texels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, Texel>(bitmap.GetPixelSpan());
        for (var y = 0; y < height; y++) texels.Slice((height - 1 - y) * width, width).CopyTo(texture.Texels[(y * width)..]);
        return texture;
    }
}
