namespace Morvane.Demo;

/// <summary>Numbers on a square grid, as the terrain shader reads them.</summary>
public sealed class DemoTexture(int side)
{
    public string Name = "";
    public readonly int Side = side;
    public readonly float[] Values = new float[side * side];

    public float this[int column, int row] => Values[row * Side + column];

    public void Upload(float[] values) => values.CopyTo(Values, 0);
}
