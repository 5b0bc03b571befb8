using Engine.Art;

namespace Morvane.Demo;

/// <summary>
/// The shader "MorvaneDemo/Terrain": raises a flat mesh to the heights of its textures and decides which ground goes where. Brush strokes,
/// light and mist are the same as everywhere else.
/// </summary>
static class DemoTerrainShader
{
    public const string Name = "MorvaneDemo/Terrain";

    const int Side = DemoField.CoreSegments + 1;

    /// <summary>What views 1 to 3 show: ground cover, slope, and chunk borders. View 0 is the land as the traveller sees it.</summary>
    const int Cover = 1, Steepness = 2, Borders = 3;

    public static Mesh Place(DemoMesh mesh, DemoMaterial material)
    {
        DemoTexture heights = material.GetTexture("_HeightTex"),
            plants = material.GetTexture("_VegetationTex"),
            rocks = material.GetTexture("_RockTex"),
            slopes = material.GetTexture("_SlopeTex");
        var origin = new Vector3(material.GetFloat("_OriginX"), 0, material.GetFloat("_OriginZ"));
        var view = (int)material.GetFloat("_VisualMode");
        var vertices = new MeshVertex[Side * Side];
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (int r = 0, i = 0; r < Side; r++)
            for (var c = 0; c < Side; c++, i++)
            {
                int column = c + DemoField.Halo, row = r + DemoField.Halo;
                var at = origin + mesh.Vertices[row * DemoField.DataSide + column] with { Y = heights[column, row] };
                float Rise(int x, int z) => heights[column + x, row + z] - heights[column - x, row - z];
                var around = (heights[column - 2, row] + heights[column + 2, row] + heights[column, row - 2] + heights[column, row + 2]) / 4;
                var spot = new Spot(at, plants[column, row], rocks[column, row], slopes[column, row]);
                var color = view == 0 ? Paint(spot) : Show(view, spot, c, r);
                vertices[i] = new()
                {
                    Position = at,
                    Normal = MeshVertex.PackNormal(Vector3.Normalize(new(-Rise(1, 0), 2 * DemoField.SampleSpacing, -Rise(0, 1)))),
                    R = Byte(color.X),
                    G = Byte(color.Y),
                    B = Byte(color.Z),
                    // Hollows get less light from the sky, and so does the ground below plants.
                    Shade = Byte(Math.Clamp(1 - (around - at.Y) * .22f, .62f, 1) * (1 - .14f * spot.Plants)),
                };
                (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
            }
        return new(vertices, Fold(vertices)) { Low = low, High = high };
    }

    readonly record struct Spot(Vector3 At, float Plants, float Rock, float Slope);

    // Shares of earth, dry grass and stones; the rest is meadow.
    static Vector3 Paint(Spot s)
    {
        var river = MathF.Abs(s.At.X - DemoField.RiverCenter(s.At.Z));
        var earth = 1 - DemoField.Smooth01((DemoField.TrailDistance(s.At.X, s.At.Z) - .9f) / 2.2f);
        var stones = MathF.Max(1 - DemoField.Smooth01((river - 4.2f) / 3.4f), DemoField.Smooth01((s.Rock * (.6f + s.Slope) - .3f) / .3f));
        // High up and where little grows, but not where plants are only missing because of the trail.
        var bare = .8f * (1 - DemoField.Smooth01(s.Plants / .3f)) * DemoField.TrailClearance(s.At.X, s.At.Z);
        var dry = MathF.Max(DemoField.Smooth01((s.At.Y - 12) / 5), bare);
        return new(earth, dry * (1 - earth) * (1 - stones), stones * (1 - earth));
    }

    static Vector3 Show(int view, Spot s, int c, int r) => view switch
    {
        Cover => new(.25f + .6f * s.Rock, .25f + .6f * s.Plants, .25f),
        Steepness => Vector3.Lerp(new(.2f, .55f, .85f), new(.95f, .35f, .15f), s.Slope),
        Borders when c is 0 or Side - 1 || r is 0 or Side - 1 => new(0, .9f, .9f),
        _ => Vector3.Lerp(new(.25f, .4f, .3f), new(.9f, .86f, .75f), Math.Clamp((s.At.Y + 4) / 24, 0, 1)),
    };

    static byte Byte(float share) => (byte)Math.Clamp(share * 255, 0, 255);

    /// <summary>Splits each square along its flatter diagonal, like the collision mesh.</summary>
    static ushort[] Fold(MeshVertex[] v)
    {
        var indices = new ushort[DemoField.CoreSegments * DemoField.CoreSegments * 6];
        var next = 0;
        for (var r = 0; r < Side - 1; r++)
            for (var c = 0; c < Side - 1; c++)
            {
                int a = r * Side + c, b = a + 1, d = a + Side, e = d + 1;
                var folds = MathF.Abs(v[a].Position.Y - v[e].Position.Y) < MathF.Abs(v[b].Position.Y - v[d].Position.Y);
                foreach (var k in folds ? (ReadOnlySpan<int>)[a, d, e, a, e, b] : [a, d, b, b, d, e]) indices[next++] = (ushort)k;
            }
        return indices;
    }
}
