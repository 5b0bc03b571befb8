namespace Engine.Art;

/// <summary>
/// A joint. No joint is turned at rest, so every pose angle is relative to the model's own axes: x to its right, y up, z forward. A joint's
/// scale only applies to its children if <see cref="Carry"/> is set (a bigger head has bigger eyes, but a longer arm has no bigger hand).
/// </summary>
public sealed class Bone
{
    public string Name = "";
    public int Index, Parent = -1;
    public Vector3 Offset, Rest, Tip;
    public bool Carry;
    /// <summary>The end of a leg: its shift in a clip is a position on the ground.</summary>
    public bool Foot;
    /// <summary>
    /// For loose parts (capes, tails, hair): the degrees by which they trail behind at full speed, and the amplitude in degrees and period
    /// in seconds of their idle swing.
    /// </summary>
    public float Drag, Swing, Period = 2;
    /// <summary>Moves the part aside while contact shadows are painted, so that hanging arms leave no dark mark on the body.</summary>
    public float Apart;
}
