/*
 * Logs the finished layout of a lesson step and converts overlay coordinates to screen pixels for
 * it. LogLayout collects the canvas, target, highlight, click area and arrow in one text, with
 * each position in local units and, where it can be converted, on the screen. LogFallback covers
 * the case in which no target was found. The two rectangle conversions return false and zero
 * corners when there is nothing to convert.
 */
using System.Text;

namespace Mrvn;

// For authors of lessons: logs where everything ended up, in screen pixels.
public static partial class CsTutorialUtil
{
    static CsLogScope s_Log => CsLog.WithTag("UI");

    public static void LogFallback(string? strPath) =>
        s_Log.W($"[引导布局] 没找到目标，回退到表里的绝对坐标（偏移/增减不生效）：{(string.IsNullOrEmpty(strPath) ? "(路径为空)" : strPath)}");

    public static void LogLayout(
        Rect rtOverlay, string strPath, Node target, bool bIsView, Vector2 vt2Center, Vector2 vt2EffectPosition, Vector2 vt2EffectSize,
        Vector2 vt2ClickPosition, Vector2 vt2ClickSize, Vector2 vt2ArrowPosition, float flArrowRotation)
    {
        // Everything goes into one builder, so that the lines stay together as a single log entry.
        var text = new StringBuilder($"[Lesson] {strPath}{(bIsView ? " (of a view)" : "")}");
        // Without a canvas above the overlay this line is left out.
        if (rtOverlay.Node.FindAbove<Canvas>() is { } canvas)
            text.Append(
                $"\ncanvas {canvas.Node.Name} {canvas.Pixels} / {canvas.Scale} = {canvas.Units}, screen {App.Current.Screen.Pixels}"
            );
        text.Append($"\ntarget {target}, centre {vt2Center}");
        // A target that isn't part of the UI is logged with its centre only.
        if (target.IsUi && TryGetTargetScreenRect(target.Rect, out var targetMin, out var targetMax))
            text.Append($", on the screen {targetMin} - {targetMax}");
        text.Append($"\nhighlight {vt2EffectPosition} {vt2EffectSize}{OnScreen(rtOverlay, vt2EffectPosition, vt2EffectSize)}");
        text.Append($"\nclick {vt2ClickPosition} {vt2ClickSize}{OnScreen(rtOverlay, vt2ClickPosition, vt2ClickSize)}");
        text.Append(
            $"\narrow {vt2ArrowPosition}, on the screen {LocalPointToScreen(rtOverlay, vt2ArrowPosition)}, turned by {flArrowRotation}"
        );
        s_Log.I(text.ToString());
    }

    /// <summary>
    /// Empty if the size isn't positive in both directions; the log line then ends after the local
    /// values.
    /// </summary>
    static string OnScreen(Rect rtOverlay, Vector2 vt2Center, Vector2 vt2Size) =>
        LocalRectToScreen(rtOverlay, vt2Center, vt2Size, out var min, out var max) ? $", on the screen {min} - {max}" : "";

    public static bool TryGetTargetScreenRect(Rect? rtTarget, out Vector2 vt2Min, out Vector2 vt2Max)
    {
        (vt2Min, vt2Max) = rtTarget == null ? default : BoxOf(rtTarget, static pixel => pixel);
        return rtTarget != null;
    }

    /// <summary>
    /// Converts two opposite corners, each half the size away from the centre. A size of 200 x 100
    /// around (0, 0) is measured from (-100, -50) to (100, 50).
    /// </summary>
    public static bool LocalRectToScreen(Rect? rtOverlay, Vector2 vt2Center, Vector2 vt2Size, out Vector2 vt2Min, out Vector2 vt2Max)
    {
        vt2Min = vt2Max = default;
        if (rtOverlay == null || vt2Size.X <= 0 || vt2Size.Y <= 0)
            return false;
        (vt2Min, vt2Max) = (LocalPointToScreen(rtOverlay, vt2Center - vt2Size / 2), LocalPointToScreen(rtOverlay, vt2Center + vt2Size / 2));
        return true;
    }

    /// <summary>
    /// Unlike the rectangle conversions this doesn't check for null, so the overlay must exist.
    /// </summary>
    public static Vector2 LocalPointToScreen(Rect rtOverlay, Vector2 vt2Point) => rtOverlay.ToScreen(vt2Point);
}
