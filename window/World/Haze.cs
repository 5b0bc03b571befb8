using Engine.Art;

namespace Engine.Window;

/// <summary>
/// Makes units translucent that come between the camera and the hero in a fight, so that a hulk can't hide him. They stay faintly visible,
/// as they may be the enemy.
/// </summary>
sealed class Haze
{
    const float Seconds = .3f, Palest = .62f;

    /// <summary>A figure that is nearer to the hero than this may be his mount.</summary>
    const float OwnPlace = .5f;

    float _time, _step;

    public void Begin(Picture picture)
    {
        _step = picture.Time - _time is >= 0 and < 1 and var passed ? passed / Seconds : 1;
        _time = picture.Time;
    }

    /// <summary>How transparent the figure is in this picture.</summary>
    public float Of(Figure figure, Stand stand, Picture picture)
    {
        if (picture.Alone) return 0;
        var step =
            picture.Clearing > 0 && figure.Node.Tag != "Player" && IsBetween(figure.Model!.Mesh, stand, picture.Camera) ? _step : -_step;
        return figure.Pale = Math.Clamp(figure.Pale + step * Palest, 0, Palest);
    }

    // Compares with a pillar as wide as the body, because arms and wings hide little.
    static bool IsBetween(Mesh mesh, Stand stand, CameraView camera)
    {
        var (eye, way, at) = (camera.Eye, camera.Focus - camera.Eye, stand.Position - camera.Eye);
        var (width, height) = (MathF.Min(mesh.High.X, mesh.High.Y * .4f) * stand.Scale, mesh.High.Y * stand.Scale);
        var (level, length) = (new Vector2(way.X, way.Z), new Vector2(way.X, way.Z).Length());
        if (length < .1f) return false;
        var along = Vector2.Dot(new(at.X, at.Z), level) / length;
        var aside = MathF.Abs(at.X * level.Y - at.Z * level.X) / length;
        return along > -width
            && along < length - OwnPlace
            && aside < width
            && eye.Y + way.Y * Math.Clamp(along / length, 0, 1) < stand.Position.Y + height;
    }
}
