using SkiaSharp;

namespace Engine.Window;

/// <summary>Paints triangles made by code: shapes of their own, or colours laid over a text or picture.</summary>
static class MeshPainter
{
    public static void Draw(SKCanvas canvas, Rect rect, UiMesh mesh, SKBlendMode mode = SKBlendMode.SrcOver)
    {
        var (area, pivot) = (rect.Area, rect.Pivot);
        var (x, y) = (area.Left + area.Width * pivot.X, area.Bottom - area.Height * pivot.Y);
        var (points, colors) = (new SKPoint[mesh.Vertices.Count], new SKColor[mesh.Vertices.Count]);
        for (var i = 0; i < points.Length; i++)
        {
            var v = mesh.Vertices[i];
            (points[i], colors[i]) = (new(x + v.Position.X, y - v.Position.Y), Theme.Of(v.Color));
        }
        using var vertices = SKVertices.CreateCopy(
            SKVertexMode.Triangles,
            points,
            null,
            colors,
            mesh.Triangles.ConvertAll(i => (ushort)i).ToArray()
        );
        using var paint = new SKPaint { BlendMode = mode };
        canvas.DrawVertices(vertices, SKBlendMode.Dst, paint);
    }

    /// <summary>Runs <paramref name="draw"/> and lays the colours of the mesh over the result.</summary>
    public static void DrawUnder(SKCanvas canvas, Rect rect, UiMesh mesh, Action draw)
    {
        canvas.SaveLayer();
        draw();
        Draw(canvas, rect, mesh, SKBlendMode.Modulate);
        canvas.Restore();
    }
}
