using Engine.Art;
using Raylib_cs;

namespace Engine.Window;

/// <summary>The programs that all pictures share.</summary>
sealed class Shaders(Library library)
{
    public readonly GpuProgram Skin = new(library, "lit.vs", "lit.fs", "SKIN"),
        Prop = new(library, "lit.vs", "lit.fs", "PROP"),
        Ground = new(library, "lit.vs", "lit.fs", "GROUND");
    public readonly GpuProgram SkinDepth = new(library, "lit.vs", "depth.fs", "SKIN", "SHADOW"),
        PropDepth = new(library, "lit.vs", "depth.fs", "PROP"),
        GroundDepth = new(library, "lit.vs", "depth.fs", "GROUND");
    public readonly GpuProgram Sky = new(library, "screen.vs", "sky.fs"),
        Bright = new(library, "screen.vs", "bright.fs"),
        Grade = new(library, "screen.vs", "grade.fs");

    /// <summary>Made for the first place that has some.</summary>
    public GpuProgram Water => field ??= new(library, "lit.vs", "water.fs", "GROUND", "WATER");
}
