using System.Text;

namespace Mrvn;

// For whoever writes the steps of a lesson: where everything has landed, in pixels of the screen.
public static partial class CsTutorialUtil
{
    public static void LogFallback(string? strPath) =>
        CsLog.W("UI", $"[引导布局] 没找到目标，回退到表里的绝对坐标（偏移/增减不生效）：{(string.IsNullOrEmpty(strPath) ? "(路径为空)" : strPath)}");

    public static void LogLayout(
        Rect rtOverlay, string strPath, Node target, bool bIsView, Vector2 vt2Center, Vector2 vt2EffectPosition, Vector2 vt2EffectSize,
        Vector2 vt2ClickPosition, Vector2 vt2ClickSize, Vector2 vt2ArrowPosition, float flArrowRotation)
    {
        var text = new StringBuilder($"[引导布局] {strPath}{(bIsView ? "（界面路径）" : "")}");
        if (rtOverlay.Node.FindAbove<Canvas>() is { } canvas)
            text.Append($"\n画布 {canvas.Node.Name} {canvas.Pixels} / {canvas.Scale} = {canvas.Units}，屏幕 {App.Current.Screen.Pixels}");
        text.Append($"\n目标 {target} 中心 {vt2Center}");
        if (target.IsUi && TryGetTargetScreenRect(target.Rect, out var targetMin, out var targetMax))
            text.Append($" 屏幕 {targetMin} - {targetMax}");
        text.Append($"\n高亮 {vt2EffectPosition} {vt2EffectSize}{OnScreen(rtOverlay, vt2EffectPosition, vt2EffectSize)}");
        text.Append($"\n点击 {vt2ClickPosition} {vt2ClickSize}{OnScreen(rtOverlay, vt2ClickPosition, vt2ClickSize)}");
        text.Append($"\n箭头 {vt2ArrowPosition} 屏幕 {LocalPointToScreen(rtOverlay, vt2ArrowPosition)} 旋转 {flArrowRotation}");
        CsLog.I("UI", text.ToString());
    }

    static string OnScreen(Rect rtOverlay, Vector2 vt2Center, Vector2 vt2Size) =>
        LocalRectToScreen(rtOverlay, vt2Center, vt2Size, out var min, out var max) ? $" 屏幕 {min} - {max}" : "";

    public static bool TryGetTargetScreenRect(Rect? rtTarget, out Vector2 vt2Min, out Vector2 vt2Max)
    {
        (vt2Min, vt2Max) = rtTarget == null ? default : BoxOf(rtTarget, static pixel => pixel);
        return rtTarget != null;
    }

    public static bool LocalRectToScreen(Rect? rtOverlay, Vector2 vt2Center, Vector2 vt2Size, out Vector2 vt2Min, out Vector2 vt2Max)
    {
        vt2Min = vt2Max = default;
        if (rtOverlay == null || vt2Size.X <= 0 || vt2Size.Y <= 0)
            return false;
        (vt2Min, vt2Max) = (LocalPointToScreen(rtOverlay, vt2Center - vt2Size / 2), LocalPointToScreen(rtOverlay, vt2Center + vt2Size / 2));
        return true;
    }

    public static Vector2 LocalPointToScreen(Rect rtOverlay, Vector2 vt2Point) => rtOverlay.ToScreen(vt2Point);
}
