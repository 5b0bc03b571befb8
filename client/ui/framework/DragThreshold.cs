namespace Mrvn;

/// <summary>Makes drags start after the same distance for the finger on every screen.</summary>
public class DragThreshold : Component
{
    const float inchToCm = 2.54f;

    float dragThresholdCM = .5f;

    protected override void Created() => SetDragThreshold();

    public void SetDragThreshold() => Ui.DragThreshold = Pixels(dragThresholdCM);

    /// <summary>Whole pixels of a length in centimetres.</summary>
    internal static int Pixels(float flCentimetres) => (int)(flCentimetres * App.Current.Screen.Dpi / inchToCm);
}
