/*
 * Writes a single snapshot of the intro's models, cameras and lights to the log.
 * DumpIntroRenderState checks a shared flag and starts a delayed task, which lets DumpModels,
 * DumpCameras and DumpLights append to one list and then logs it line by line under a common
 * prefix. Nodes that don't exist are written as <null>, so one missing part doesn't stop the
 * others.
 */
using System.Globalization;

namespace Mrvn;

// Describes the scene in the log when the first hero is shown.
public partial class CsSceneIntro
{
    /// <summary>
    /// These limit the detail lines, not the totals: a model with 12 figures logs renderers=12,
    /// followed by 8 descriptions.
    /// </summary>
    const int c_nFiguresShown = 8, c_nLightsShown = 6;

    /// <summary>
    /// Obtained through App.Single instead of being a field of the scene, so that the new
    /// controller after a reload finds the flag already set.
    /// </summary>
    sealed class RenderDiag
    {
        public bool Done;
    }

    void DumpIntroRenderState(string strTag)
    {
        var diag = App.Single<RenderDiag>();
        if (diag.Done)
            return;
        // Set before the delay, so that a second call during the wait doesn't start another dump.
        diag.Done = true;
        StartTrackedTask(token => DumpIntroRenderStateDelayedAsync(strTag, token));
    }

    static async Task DumpIntroRenderStateDelayedAsync(string strTag, CancellationToken token)
    {
        await CsTimer.Delay(.6f, token: token);
        var pixels = App.Current.Screen.Pixels;
        List<string> lines = [$"tag={strTag} screen={pixels.X:0}x{pixels.Y:0}"];
        DumpModels(lines);
        DumpCameras(lines);
        DumpLights(lines);
        lines.ForEach(strLine => Log.Info("[RenderDiag] " + strLine));
    }

    static void DumpModels(List<string> lines)
    {
        if (Scenes.FindNode("CharacterList") is not { } list)
        {
            lines.Add("CharacterList=<null>");
            return;
        }
        lines.Add($"CharacterList active={list.ActiveInTree} children={list.Children.Length}");
        for (var i = 0; i < list.Children.Length; i++)
            DumpModel(lines, i, list.Children[i]);
    }

    static void DumpModel(List<string> lines, int nIndex, Node child)
    {
        // "self" is the node's own switch, "hier" also takes its parents into account. self=True
        // with hier=False means that a parent hides the model.
        lines.Add(
            $"child[{nIndex}] {child.Name} self={child.Active} hier={child.ActiveInTree} layer={child.Layer}({LayerName(child.Layer)}) pos={Vector(child.Position, "F2")} scale={Vector(child.Scale, "F3")}"
        );
        var figures = child.FindAll<Figure>();
        lines.Add($"  renderers={figures.Count}");
        foreach (var figure in figures.Take(c_nFiguresShown))
            lines.Add(Describe(figure));
        lines.Add(child.Find("Character") is { } body
            ? $"  equipRoot 'Character' self={body.Active} hier={body.ActiveInTree} childCount={body.Children.Length}"
            : "  equipRoot 'Character' = <null>");
        // Anything that isn't playing is written as Paused, even a timeline that was never
        // started.
        lines.Add(child.Find<Timeline>() is { } director
            ? $"  director state={(director.IsPlaying ? "Playing" : "Paused")} time={Number(director.Time, "F3")} asset={(director.Film == null ? "<null>" : "Film")}"
            : "  director = <null>");
    }

    // A body is about half as wide as it is tall.
    static string Describe(Figure figure)
    {
        // The size is estimated from the height, not measured. A height of 1.8 gives (0.9, 1.8,
        // 0.9), and the centre is placed 0.9 above the node's position, which is taken as the
        // feet.
        var (node, vtSize) = (figure.Node, new Vector3(.5f, 1, .5f) * figure.Height);
        return $"  - Figure:{node.Name} enabled={figure.Enabled} goActive={node.ActiveInTree} layer={node.Layer} shader={figure.Material.Shader} "
            + $"boundsPos={Vector(node.Position + Vector3.UnitY * vtSize.Y / 2, "F2")} boundsSize={Vector(vtSize, "F3")}";
    }

    static void DumpCameras(List<string> lines)
    {
        var (cameras, main) = (Scenes.FindAll<Camera>(), Camera.Main);
        lines.Add($"cameras={cameras.Count} main={(main == null ? "<null>" : main.Node.Name)}");
        // The depth is derived, not read: a camera with an empty Picture gets 0.0, one with a
        // Picture gets -1.0.
        foreach (var camera in cameras)
            lines.Add(
                $"  cam {camera.Node.Name} enabled={camera.Enabled} hier={camera.Node.ActiveInTree} depth={(camera.Picture == "" ? "0.0" : "-1.0")} mask=0x{camera.Mask:X8} pos={Vector(camera.Node.Position, "F2")}"
            );
    }

    static void DumpLights(List<string> lines)
    {
        var lights = Scenes.FindAll<Sun>();
        // The "on" count covers all lights and needs both the light enabled and its node active in
        // the tree, while the lines below stop at the limit.
        lines.Add($"lights={lights.Count} on={lights.Count(light => light.Enabled && light.Node.ActiveInTree)}");
        foreach (var light in lights.Take(c_nLightsShown))
            lines.Add($"  light {light.Node.Name} type=Directional enabled={light.Enabled} intensity={Number(light.Intensity, "F2")}");
        if (Scenes.FindNode("LightList") is not { } list)
        {
            lines.Add("LightList=<null>");
            return;
        }
        var rigs = list.Find("Light");
        lines.Add($"LightList/Light active={rigs != null && rigs.ActiveInTree}");
        if (rigs == null)
            return;
        // Other children are skipped, so the log shows just which light setting is switched on.
        foreach (var rig in rigs.Children)
            if (rig.Name.EndsWith("_LightSetting", StringComparison.Ordinal))
                lines.Add($"  setting {rig.Name} active={rig.Active}");
    }

    /// <summary>
    /// An index outside the configured layers gives an empty name instead of an exception.
    /// </summary>
    static string LayerName(int nLayer) => App.Current.Options.Layers.ElementAtOrDefault(nLayer) ?? "";
    /// <summary>
    /// The invariant culture keeps the decimal point the same on every system: 1.5 with F2 is
    /// always 1.50.
    /// </summary>
    static string Number(float flValue, string strFormat) => flValue.ToString(strFormat, CultureInfo.InvariantCulture);
    static string Vector(Vector3 vt, string strFormat) =>
        $"({Number(vt.X, strFormat)}, {Number(vt.Y, strFormat)}, {Number(vt.Z, strFormat)})";
}
