using Engine.Art;

namespace Engine.Window;

/// <summary>
/// Makes things to use translucent while they are between the camera and the hero, as <see cref="Veil"/> does with those that belong to the
/// place.
/// </summary>
sealed class Haze
{
    const float Seconds = .3f, Palest = .62f;

    float _time, _step;

    public void Begin(Picture picture)
    {
        _step = picture.Time - _time is >= 0 and < 1 and var passed ? passed / Seconds : 1;
        _time = picture.Time;
    }

    /// <summary>How transparent the figure is in front of the hero.</summary>
    public float Of(Figure figure, Stand stand, Picture picture)
    {
        if (picture.Alone) return 0;
        var wanted = IsThing(figure.Node) && figure.Model!.Shape is { } shape && Hides(shape, stand, picture.Camera) ? Palest : 0;
        return figure.Pale += Math.Clamp(wanted - figure.Pale, -_step, _step);
    }

    // Its light may be a figure of its own.
    static bool IsThing(Node node) => node.Tag == "InteractionObject" || node.Parent is { Tag: "InteractionObject" };

    static bool Hides(Mesh mesh, Stand stand, CameraView camera)
    {
        var eye = ToFigure(camera.Eye);
        return Standing.Hides(mesh.Low, mesh.High, eye, ToFigure(camera.Focus) - eye);

        Vector3 ToFigure(Vector3 at) => Vector3.Transform(at - stand.Position, Quaternion.Conjugate(stand.Turn)) / stand.Scale;
    }
}
