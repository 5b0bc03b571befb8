using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Engine.Window;

// Two libraries draw on one graphics context, and each leaves its own state behind. So each must be told when the other one has drawn.
public sealed partial class GameWindow
{
    const uint Rgba8 = 0x8058;

    /// <summary>Milliseconds. After a page is closed, its pictures leave the graphics card.</summary>
    const long KeptUnused = 20_000;

    SKSurface? _surface;
    Vector2 _surfaceSize;

    void Draw()
    {
        var size = _app.Screen.Pixels;
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, (int)size.X, (int)size.Y);
        Raylib.ClearBackground(new Raylib_cs.Color(11, 18, 22, 255));
        try { World?.Invoke((int)size.X, (int)size.Y); }
        catch (Exception e) { _app.Fail(e, "the picture of the world"); }
        Rlgl.DrawRenderBatchActive();
        _gpu.ResetContext();
        _pages.Paint(_app, Surface(size).Canvas);
        Overlay.Paint(_surface!.Canvas, _app);
        _surface.Flush(true, false);
        _gpu.PurgeUnusedResources(KeptUnused);
        TakeBack();
    }

    SKSurface Surface(Vector2 size)
    {
        if (_surface is not null && _surfaceSize == size) return _surface;
        _surface?.Dispose();
        (_surface, _surfaceSize) = (null, size); // even if no other one can be made
        using var window = new GRBackendRenderTarget((int)size.X, (int)size.Y, 0, 8, new GRGlFramebufferInfo(0, Rgba8));
        return _surface = SKSurface.Create(_gpu, window, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new InvalidOperationException("the pages cannot be drawn into the window");
    }

    static void TakeBack()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableScissorTest();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableColorBlend();
        Rlgl.ColorMask(true, true, true, true);
        Rlgl.DisableDepthTest();
    }

    /// <summary>A picture of the last frame. Call it from an end-of-frame routine or between two frames.</summary>
    public SKBitmap Picture()
    {
        var size = _app.Screen.Pixels;
        var picture = new SKBitmap(new SKImageInfo((int)size.X, (int)size.Y, SKColorType.Rgba8888, SKAlphaType.Opaque));
        _gpu.ResetContext();
        Surface(size).ReadPixels(picture.Info, picture.GetPixels(), picture.RowBytes, 0, 0);
        TakeBack();
        return picture;
    }

    /// <summary>Saves the last frame as a PNG file.</summary>
    public void SavePng(string file)
    {
        using var picture = Picture();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var stream = File.Create(file);
        picture.Encode(stream, SKEncodedImageFormat.Png, 100);
    }
}
