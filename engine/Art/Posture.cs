namespace Engine.Art;

/// <summary>
/// Angles (degrees), shifts and sizes of all joints at one moment. For limbs that stand on the ground, Move of the end joint is its target.
/// </summary>
public sealed class Posture(int bones)
{
    public readonly Vector3[] Turn = new Vector3[bones], Move = new Vector3[bones], Size = new Vector3[bones];
    /// <summary>1: legs reach for the ground. 0: legs are turned like everything else (riding, lying, flying).</summary>
    public float Planted;
    /// <summary>1: the off hand holds the weapon at <see cref="GripAt"/>.</summary>
    public float Grip;
    public Vector3 GripAt;

    public void Clear() { Array.Clear(Turn); Array.Clear(Move); Array.Fill(Size, Vector3.One); Planted = 1; Grip = 0; }

    public void Blend(Posture other, float t)
    {
        for (int i = 0; i < Turn.Length; i++)
        {
            Turn[i] = Vector3.Lerp(Turn[i], other.Turn[i], t);
            Move[i] = Vector3.Lerp(Move[i], other.Move[i], t);
            Size[i] = Vector3.Lerp(Size[i], other.Size[i], t);
        }
        GripAt = Grip == 0 ? other.GripAt : other.Grip == 0 ? GripAt : Vector3.Lerp(GripAt, other.GripAt, t);
        Planted = Maths.Lerp(Planted, other.Planted, t); Grip = Maths.Lerp(Grip, other.Grip, t);
    }
}
