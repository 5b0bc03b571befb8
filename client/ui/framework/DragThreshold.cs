namespace Mrvn;

/// <summary>Makes drags start after the same physical distance on every screen.</summary>
public class DragThreshold : Component
{
    const float inchToCm = 2.54f;

    float dragThresholdCM = .5f;

    protected override void Created() => SetDragThreshold();

    public void SetDragThreshold() => Ui.DragThreshold = Pixels(dragThresholdCM);

    /// <summary>Converts centimetres to whole pixels.</summary>
    internal static int Pixels(float flCentimetres) => (int)(flCentimetres * App.Current.Screen.Dpi / inchToCm);
}
