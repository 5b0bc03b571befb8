/*
 * Adds up opposite sides: Left 3 and Right 5 give Width 8.
 */
namespace Engine;

public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public float Width => Left + Right;
    public float Height => Top + Bottom;
}
