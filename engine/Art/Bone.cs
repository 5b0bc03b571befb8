namespace Engine.Art;

/// <summary>
/// A joint. At rest no joint is turned, so every pose angle is relative to the model's own axes: x to its right, y up, z forward.
/// Scale stays with the joint unless it carries its children along (a bigger head has bigger eyes, a longer arm no bigger hand).
/// </summary>
public sealed class Bone
{
    public string Name = "";
    public int Index, Parent = -1;
    public Vector3 Offset, Rest, Tip;
    public bool Carry;
    /// <summary>Ends a leg: its shift in a clip is a place on the ground.</summary>
    public bool Foot;
    /// <summary>Loose parts (capes, tails, hair): degrees they trail behind at full speed, and degrees and seconds of their idle swing.</summary>
    public float Drag, Swing, Period = 2;
    /// <summary>Moves the part aside while contact shadows are painted, so that hanging arms leave no dark mark on the body.</summary>
    public float Apart;
}
