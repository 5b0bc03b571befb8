using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>The programs that all pictures share.</summary>
/// <param name="plain">for weak machines: no shadows, and simpler surfaces</param>
sealed class Shaders(Library library, bool plain)
{
    public readonly bool Plain = plain;
    public readonly GpuProgram Skin = Make(library, plain, "lit.vs", "lit.fs", "SKIN"),
        Prop = Make(library, plain, "lit.vs", "lit.fs", "PROP"),
        CutProp = Make(library, plain, "lit.vs", "lit.fs", "PROP", "CUT"),
        Ground = Make(library, plain, "lit.vs", "lit.fs", "GROUND");
    public readonly GpuProgram Sky = Make(library, plain, "screen.vs", "sky.fs"), Grade = Make(library, plain, "screen.vs", "grade.fs");

    /// <summary>Made for the first place that has some.</summary>
    public GpuProgram Water => field ??= Make(library, Plain, "lit.vs", "water.fs", "GROUND", "WATER");

    // Plain pictures don't need these.
    public GpuProgram SkinDepth => field ??= new(library, "lit.vs", "depth.fs", "SKIN", "SHADOW");
    public GpuProgram PropDepth => field ??= new(library, "lit.vs", "depth.fs", "PROP", "SHADOW");
    public GpuProgram GroundDepth => field ??= new(library, "lit.vs", "depth.fs", "GROUND", "SHADOW");
    public GpuProgram Bright => field ??= new(library, "screen.vs", "bright.fs");

    /// <summary>Enlarges a finished picture.</summary>
    public GpuProgram Copy => field ??= new(library, "screen.vs", "copy.fs");

    static GpuProgram Make(Library library, bool plain, string vertex, string fragment, params string[] switches) =>
        new(library, vertex, fragment, plain ? [.. switches, "PLAIN"] : switches);
}

/// <summary>The programs for the quality that the player has chosen. Each kind is made when it is first needed.</summary>
sealed class ShaderChoice(Library library)
{
    Shaders? _plain, _full;

    public Shaders Now => Quality.Level == 0 ? _plain ??= new(library, plain: true) : _full ??= new(library, plain: false);
}
