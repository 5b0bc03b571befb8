namespace Mrvn;

/// <summary>
/// One step of a tutorial. Positions are offsets from the middle of the page or from the target, for a 1280 x 720 page; sizes are added to
/// the target's size.
/// </summary>
public interface ICsTutorialStep
{
    int Step { get; }
    string Text { get; }
    float TextXPosition { get; }
    float TextYPosition { get; }
    float ArrowXPosition { get; }
    float ArrowYPosition { get; }
    float ArrowAngle { get; }
    float ClickXPosition { get; }
    float ClickYPosition { get; }
    int ClickWidth { get; }
    int ClickHeight { get; }
    string EffectName { get; }
    float EffectXPosition { get; }
    float EffectYPosition { get; }
    int EffectWidth { get; }
    int EffectHeight { get; }
    string TargetTransformPath { get; }
}

public partial class CsMenuContentTutorialStep : ICsTutorialStep
{
    public float ArrowAngle => m_flArrowZRotation;
}

public partial class CsClientTutorialStep : ICsTutorialStep
{
    public float ArrowAngle => m_flArrowYRotation;
}

/// <summary>Where the parts of a step appear on an overlay, relative to its centre, y upwards.</summary>
readonly record struct TutorialPlaces(
    Vector2 Text,
    Vector2 Arrow,
    Vector2 Effect,
    Vector2 EffectSize,
    Vector2 Click,
    Vector2 ClickSize,
    bool HasTarget
)
{
    /// <summary>Places the parts around the target or, if it can't be found, at the positions given in the step.</summary>
    public static TutorialPlaces Of(ICsTutorialStep step, Rect overlay)
    {
        var scale = CsTutorialUtil.GetCoordinateScale(overlay.Node.FindAbove<Canvas>());
        var bFound = TryMeasure(overlay, CsTutorialUtil.FindTarget(step.TargetTransformPath), out var center, out var size);
        var effectSize = size + new Vector2(step.EffectWidth, step.EffectHeight);
        var arrow = scale * new Vector2(step.ArrowXPosition, step.ArrowYPosition);
        return new(
            scale * new Vector2(step.TextXPosition, step.TextYPosition),
            bFound ? CsTutorialUtil.GetArrowPosition(center, effectSize, arrow, step.ArrowAngle) : arrow,
            center + scale * new Vector2(step.EffectXPosition, step.EffectYPosition), effectSize,
            center + scale * new Vector2(step.ClickXPosition, step.ClickYPosition), size + new Vector2(step.ClickWidth, step.ClickHeight),
            bFound);
    }

    static bool TryMeasure(Rect overlay, Node? target, out Vector2 center, out Vector2 size)
    {
        size = default;
        if (target == null || !target.IsUi)
            return CsTutorialUtil.TryGetTargetLocalPoint(overlay, target, out center);
        if (!CsTutorialUtil.TryGetTargetLocalRect(overlay, target.Rect, out center, out size))
            return false;
        size += new Vector2(2 * CsTutorialUtil.TARGET_PADDING);
        return true;
    }

    /// <summary>Whether a point is inside the area to press.</summary>
    public bool IsClick(Vector2 vt2Point)
    {
        var (min, max) = (Click - ClickSize / 2, Click + ClickSize / 2);
        return vt2Point.X >= min.X && vt2Point.X < max.X && vt2Point.Y >= min.Y && vt2Point.Y < max.Y;
    }
}
