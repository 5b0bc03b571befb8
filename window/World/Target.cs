/*
 * Wraps an OpenGL frame buffer with an optional colour texture and an optional depth texture. The
 * constructor creates and checks them, Begin directs drawing into them, and Free releases them.
 * After Begin, the caller has to switch back to the window and its viewport, as nothing here does.
 */
using Raylib_cs;

namespace Engine.Window;

/// <summary>A picture that can be drawn into.</summary>
public sealed unsafe class Target
{
    // OpenGL's numbers
    const int MagFilter = 0x2800, MinFilter = 0x2801, Linear = 0x2601, WrapS = 0x2802, WrapT = 0x2803, ClampToEdge = 0x812F;

    public readonly int Width, Height;
    /// <summary>
    /// Color and Depth stay 0 if they weren't asked for; Free relies on that for Color.
    /// </summary>
    public readonly uint Id, Color, Depth;

    public Target(int width, int height, bool color, bool depth, bool bytes = false)
    {
        (Width, Height) = (width, height);
        Id = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(Id);
        if (color)
        {
            Color = Rlgl.LoadTexture(
                null,
                width,
                height,
                bytes ? PixelFormat.UncompressedR8G8B8A8 : PixelFormat.UncompressedR16G16B16A16,
                1
            );
            // The texture has a single mip level, so both filters must be ones that need no
            // mipmaps.
            foreach (var filter in (ReadOnlySpan<int>)[MagFilter, MinFilter]) Rlgl.TextureParameters(Color, filter, Linear);
            foreach (var wrap in (ReadOnlySpan<int>)[WrapS, WrapT]) Rlgl.TextureParameters(Color, wrap, ClampToEdge);
            Rlgl.FramebufferAttach(Id, Color, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
        if (depth)
        {
            // False asks for a texture instead of a render buffer, so that shaders can read the
            // depth.
            Depth = Rlgl.LoadTextureDepth(width, height, false);
            Rlgl.FramebufferAttach(Id, Depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        }
        if (!Rlgl.FramebufferComplete(Id))
            throw new InvalidOperationException("this graphics card cannot draw into a picture of the needed kind");
        Rlgl.DisableFramebuffer();
    }

    public void Begin() { Rlgl.EnableFramebuffer(Id); Rlgl.Viewport(0, 0, Width, Height); }

    // The depth texture is freed with the frame buffer.
    public void Free()
    {
        if (Color != 0) Rlgl.UnloadTexture(Color);
        Rlgl.UnloadFramebuffer(Id);
    }
}
