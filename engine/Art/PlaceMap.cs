/*
 * Renders a top-down picture in software with two pixel buffers in native memory: a colour, and
 * the greatest height seen so far. The static Paint runs the steps in an order that matters:
 * Ground fills both buffers completely, then Stamp turns each chosen thing into lit triangles, of
 * which Fill keeps the pixels that lie higher than what is already there. Shaded comes last,
 * because it compares the finished heights to darken pixels beside taller ones. The buffers are
 * freed when Paint ends, even after an error.
 */
using System.Runtime.InteropServices;

namespace Engine.Art;

/// <summary>
/// Draws a place as a map: from straight above, with north up, in morning light. Houses, trees and bridges look as they do in the place.
/// </summary>
public sealed unsafe class PlaceMap
{
    const float PixelsPerMetre = 4;

    /// <summary>Smaller things, such as grass and flowers, are left out unless they block the way.</summary>
    const float Large = 3;
    /// <summary>
    /// Points towards the light. Shaded searches the same way, to lower x and higher z, so change
    /// both together.
    /// </summary>
    static readonly Vector3 s_sun = Vector3.Normalize(new(-.55f, .75f, .45f));

    readonly Place _place;
    readonly int _size;

    // Ten megabytes, which the garbage collector would keep for a long time.
    readonly Vector3* _color;
    readonly float* _top;

    /// <summary>Takes about a second, so call it on another thread.</summary>
    public static Texture Paint(Place place)
    {
        var map = new PlaceMap(place);
        try
        {
            // Rows can run in parallel because each writes only its own pixels. Stamping stays
            // sequential, as Fill compares a height and then replaces it.
            Parallel.For(0, map._size, map.Ground);
            foreach (var thing in place.Things)
                if (thing.Model.Block > 0 || thing.Model.Mesh.Radius > Large) map.Stamp(thing);
            return map.Shaded();
        }
        finally
        {
            NativeMemory.Free(map._color);
            NativeMemory.Free(map._top);
        }
    }

    PlaceMap(Place place)
    {
        (_place, _size) = (place, (int)(place.Size * PixelsPerMetre));
        // Alloc doesn't clear the memory, so Ground must write every pixel before anything reads
        // it.
        _color = (Vector3*)NativeMemory.Alloc((nuint)(_size * _size), (nuint)sizeof(Vector3));
        _top = (float*)NativeMemory.Alloc((nuint)(_size * _size), sizeof(float));
    }

    // The same mixture as the ground has in the world, with a crisper border between its materials.
    void Ground(int row)
    {
        // The half pixel samples at pixel centres: in a place of size 100, row 0 is at z = .125 -
        // 50 = -49.875.
        float half = _place.Size / 2f, z = (row + .5f) / PixelsPerMetre - half;
        for (int column = 0; column < _size; column++)
        {
            float x = (column + .5f) / PixelsPerMetre - half, height = _place.At(x, z);
            float large = Maths.Cloudy(new Vector2(x, z) * .11f), small = Maths.Cloudy(new Vector2(x, z) * .55f + new Vector2(3.1f));
            var paint = Paint(x + half, z + half);
            var normal = _place.Normal(x, z);
            var color = Material(0, Maths.Step(.32f, .68f, large * .6f + small * .4f));
            // Each layer covers the ones before it. Noise makes the border ragged: at paint .5, a
            // small of 0 gives .25 and a small of 1 gives .75, either side of the blend range.
            for (int i = 0; i < 3; i++)
                color = Vector3.Lerp(
                    color,
                    Material(i + 1, Maths.Step(.3f, .7f, small)),
                    Maths.Step(.35f, .65f, paint[i] + (small - .5f) * .5f)
                );
            // Material 4 takes over on slopes between about 37 and 49 degrees. Light is applied
            // before water, so the bed's slope doesn't shade the water colour.
            color = Lit(Vector3.Lerp(color, Material(4, Maths.Step(.3f, .7f, small)), Maths.Step(.80f, .66f, normal.Y)), normal);
            // Water hides the bed completely from a depth of 1.25. Its surface becomes the pixel's
            // height, so Fill drops whatever lies beneath it.
            float depth = _place.WaterLevel - height;
            if (depth > 0)
                color =
                    Vector3.Lerp(color, _place.WaterColor, Maths.Clamp01(.5f + depth * .4f))
                    + new Vector3(.16f) * Maths.Step(.25f, 0, depth);
            (_color[row * _size + column], _top[row * _size + column]) = (color, MathF.Max(height, _place.WaterLevel));
        }
    }

    Vector3 Paint(float x, float z)
    {
        // Blends the four surrounding grid corners, with Size + 1 corners to a row. For size 100,
        // (2.25, 3.5) starts at corner 3 * 101 + 2 = 305 with weights .25 and .5.
        int left = (int)x, low = (int)z, corner = low * (_place.Size + 1) + left;
        return Vector3.Lerp(Vector3.Lerp(_place.Paint[corner], _place.Paint[corner + 1], x - left),
            Vector3.Lerp(_place.Paint[corner + _place.Size + 1], _place.Paint[corner + _place.Size + 2], x - left), z - low);
    }

    // Colours of a place are linear, those of a picture aren't.
    Vector3 Material(int number, float mix)
    {
        var c = Vector4.Lerp(_place.Paints[number * 2], _place.Paints[number * 2 + 1], mix);
        return new(MathF.Pow(c.X, 1 / 2.2f), MathF.Pow(c.Y, 1 / 2.2f), MathF.Pow(c.Z, 1 / 2.2f));
    }

    /// <summary>
    /// Flat ground gets about .99 and so nearly keeps its colour; faces turned to the sun reach
    /// 1.12.
    /// </summary>
    static Vector3 Lit(Vector3 color, Vector3 normal) => color * (.66f + .46f * MathF.Max(0, Vector3.Dot(normal, s_sun)));

    void Stamp((Model Model, Vector3 At, float Yaw, float Scale, float Stretch, Vector3 Tint) thing)
    {
        var (mesh, turn) = (thing.Model.Mesh, Engine.Pose.Yaw(thing.Yaw));
        var points = mesh
            .Vertices.Select(v => thing.At + Vector3.Transform(v.Position * thing.Scale * new Vector3(1, thing.Stretch, 1), turn))
            .ToArray();
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            var first = mesh.Vertices[mesh.Indices[i]];
            var (a, b, c) = (points[mesh.Indices[i]], points[mesh.Indices[i + 1]], points[mesh.Indices[i + 2]]);
            var normal = Vector3.Cross(b - a, c - a);
            // A triangle without area has no direction to normalize.
            if (normal.LengthSquared() < 1e-9f) continue;
            var color = new Vector3(first.R, first.G, first.B) / 255 * 4 * thing.Tint;
            if ((first.Slot & 15) == 15) color *= Material(4, .5f);
            // Normals are turned upwards, so the winding of a triangle doesn't affect its light.
            Fill(a, b, c, Lit(color, Vector3.Normalize(normal.Y < 0 ? -normal : normal)));
        }
    }

    void Fill(Vector3 a, Vector3 b, Vector3 c, Vector3 color)
    {
        // Inverse of the mapping in Ground: whole numbers are pixel centres, and Y stays a height.
        Vector3 Seen(Vector3 p) =>
            new((p.X + _place.Size / 2f) * PixelsPerMetre - .5f, p.Y, (p.Z + _place.Size / 2f) * PixelsPerMetre - .5f);
        (a, b, c) = (Seen(a), Seen(b), Seen(c));
        // Twice the signed area. Its sign cancels in the weights below, so both windings work;
        // upright triangles have almost none and are skipped.
        float area = (b.X - a.X) * (c.Z - a.Z) - (b.Z - a.Z) * (c.X - a.X);
        if (MathF.Abs(area) < 1e-4f) return;
        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (int z = Math.Max(0, (int)MathF.Ceiling(low.Z)); z <= MathF.Min(_size - 1, high.Z); z++)
            for (int x = Math.Max(0, (int)MathF.Ceiling(low.X)); x <= MathF.Min(_size - 1, high.X); x++)
            {
                float u = ((b.X - x) * (c.Z - z) - (b.Z - z) * (c.X - x)) / area,
                    v = ((c.X - x) * (a.Z - z) - (c.Z - z) * (a.X - x)) / area,
                    w = 1 - u - v;
                float height = a.Y * u + b.Y * v + c.Y * w;
                // The weights are all non-negative only inside the triangle. At equal height the
                // earlier colour stays.
                if (u < 0 || v < 0 || w < 0 || height <= _top[z * _size + x]) continue;
                (_top[z * _size + x], _color[z * _size + x]) = (height, color);
            }
    }

    // High things cast a short shadow to the south-east.
    Texture Shaded()
    {
        var picture = new Texture(_size, _size, _place.Name);
        for (int z = 0, i = 0; z < _size; z++)
            for (int x = 0; x < _size; x++, i++)
            {
                float shade = 0;
                // Each step goes one column left and one row up in z. Something 2 higher gives
                // full shade at step 3 (8 / 3 - .9, clamped to 1) but none at step 9 (8 / 9 - .9).
                for (int step = 1; step <= 9 && x >= step && z + step < _size; step += 2)
                    shade = MathF.Max(shade, Maths.Clamp01((_top[i + step * (_size - 1)] - _top[i]) * PixelsPerMetre / step - .9f));
                var color = _color[i] * (1 - .36f * shade);
                picture.Texels[i] = new(Byte(color.X), Byte(color.Y), Byte(color.Z));
            }
        return picture;
    }

    /// <summary>
    /// Light can push a part above 1, which would wrap around without the clamp.
    /// </summary>
    static byte Byte(float part) => (byte)Math.Clamp(part * 255, 0, 255);
}
