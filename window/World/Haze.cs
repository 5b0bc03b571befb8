using Engine.Art;

namespace Engine.Window;

/// <summary>
/// Makes units translucent that come between the camera and the hero in a fight, so that a hulk can't hide him. They stay faintly visible
/// there, as they may be the enemy, and the parts of them that are beside the hero stay as they are. Things to use do so at any time, as
/// those do that belong to the place.
/// </summary>
sealed class Haze
{
    const float Seconds = .3f, Palest = .62f;

    /// <summary>The share of a body's length without head and tail.</summary>
    const float Trunk = .5f;

    /// <summary>A figure that is nearer to the hero than this may be his mount.</summary>
    const float OwnPlace = .5f;

    float _time, _step;

    /// <summary>
    /// How far a figure has faded, from 0 to 1. It doesn't flash when it is hit: that would fill the picture, and hide what is behind it.
    /// </summary>
    public static float Part(float pale) => MathF.Min(1, pale / Palest);

    public void Begin(Picture picture)
    {
        _step = picture.Time - _time is >= 0 and < 1 and var passed ? passed / Seconds : 1;
        _time = picture.Time;
    }

    /// <summary>How transparent the figure is in front of the hero.</summary>
    public float Of(Figure figure, Stand stand, Picture picture)
    {
        if (picture.Alone) return 0;
        var isThing = IsThing(figure.Node);
        var canFade = isThing || picture.Clearing > 0 && figure.Node.Tag != "Player";
        var wanted = canFade && figure.Model!.Shape is { } shape ? Wanted(shape, stand, picture.Camera, isThing) : 0;
        return figure.Pale += Math.Clamp(wanted - figure.Pale, -_step, _step);
    }

    // Its light may be a figure of its own.
    static bool IsThing(Node node) => node.Tag == "InteractionObject" || node.Parent is { Tag: "InteractionObject" };

    // Compares with a box around the trunk, because arms, wings and tails hide little. The hero may fight under the belly of a dragon.
    // Things are as wide as their box: a gate has its pillars at the sides.
    static float Wanted(Mesh mesh, Stand stand, CameraView camera, bool isThing)
    {
        var (eye, hero) = (ToFigure(camera.Eye), ToFigure(camera.Focus));
        if (new Vector2(hero.X, hero.Z).Length() * stand.Scale < OwnPlace) return 0;
        var trunk = MathF.Min(mesh.High.X, mesh.High.Y * .4f);
        var width = isThing ? mesh.High.X : trunk;
        var low = new Vector3(-width, 0, MathF.Min(-trunk, mesh.Low.Z * Trunk));
        var high = new Vector3(width, mesh.High.Y, MathF.Max(trunk, mesh.High.Z * Trunk));
        return Standing.Hides(low, high, eye, hero - eye) ? Palest : 0;

        Vector3 ToFigure(Vector3 at) => Vector3.Transform(at - stand.Position, Quaternion.Conjugate(stand.Turn)) / stand.Scale;
    }
}
