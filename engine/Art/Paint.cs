namespace Engine.Art;

/// <summary>Colour and surface of a spot. Slots 1-7 take their colour from the instance, slot 15 from the rock of the place; <see cref="Rgb"/> is then only a shade of it.</summary>
public record struct Paint(Vector3 Rgb, byte Slot = 0, byte Gloss = 0, byte Glow = 0)
{
    public readonly Paint Shade(float k) => this with { Rgb = Rgb * k };
    public static Paint Mix(Paint a, Paint b, float t)
    {
        if (a.Slot != b.Slot) return t < .5f ? a : b; // two slots cannot blend: the seam stays sharp
        return new(Vector3.Lerp(a.Rgb, b.Rgb, t), a.Slot, (byte)Maths.Lerp(a.Gloss, b.Gloss, t), (byte)Maths.Lerp(a.Glow, b.Glow, t));
    }
}
