/*
 * Gives each panel named in POLICIES a CsSafeAreaFitter with its own mode and edges. The public
 * Apply goes through the list below the given root; the private one finds a single panel, takes
 * the fitter found there or adds one, and calls its Setup, which fits the panel immediately. A
 * missing panel is logged and doesn't stop the others.
 */
namespace Mrvn;

/// <summary>Fits the panels of the main screen into the safe area.</summary>
public static class CsSafeAreaSetup
{
    public readonly record struct SafeAreaPolicy(string Name, CsSafeAreaFitter.EnApplyMode Mode, CsSafeAreaFitter.EnEdge Edges);

    /// <summary>
    /// The names must match those of the nodes below the root. PanelJoystick is moved instead of
    /// stretched and so keeps its size.
    /// </summary>
    public static IReadOnlyList<SafeAreaPolicy> POLICIES { get; } =
    [
        Stretched("PanelMenuTop", CsSafeAreaFitter.EnEdge.Left | CsSafeAreaFitter.EnEdge.Right | CsSafeAreaFitter.EnEdge.Top),
        Stretched("PanelMiniMap", CsSafeAreaFitter.EnEdge.Right | CsSafeAreaFitter.EnEdge.Top),
        Stretched("PanelBuff", CsSafeAreaFitter.EnEdge.Left | CsSafeAreaFitter.EnEdge.Top),
        Stretched("PanelQuest", CsSafeAreaFitter.EnEdge.Right | CsSafeAreaFitter.EnEdge.Top),
        Stretched("PanelSkill", CsSafeAreaFitter.EnEdge.Right | CsSafeAreaFitter.EnEdge.Bottom),
        Stretched("PanelChat", CsSafeAreaFitter.EnEdge.Left | CsSafeAreaFitter.EnEdge.Bottom),
        new(
            "PanelJoystick",
            CsSafeAreaFitter.EnApplyMode.OffsetAnchoredPosition,
            CsSafeAreaFitter.EnEdge.Left | CsSafeAreaFitter.EnEdge.Bottom
        ),
    ];

    static SafeAreaPolicy Stretched(string strName, CsSafeAreaFitter.EnEdge enEdges) =>
        new(strName, CsSafeAreaFitter.EnApplyMode.StretchAnchors, enEdges);

    /// <summary><c>trRoot</c> is the canvas that contains the panels.</summary>
    public static void Apply(Node? trRoot)
    {
        if (trRoot == null)
        {
            Log.Warning("[SafeArea] Canvas 根为空，跳过装配");
            return;
        }
        // Counting does the actual work: the predicate fits one panel for each policy. Without
        // this line no panel would be fitted.
        Log.Info($"[SafeArea] 装配完成 {POLICIES.Count(policy => Apply(trRoot, policy))}/{POLICIES.Count} 个 HUD 容器");
    }

    static bool Apply(Node trRoot, SafeAreaPolicy policy)
    {
        if (trRoot.Find(policy.Name) is not { } panel)
        {
            Log.Warning($"[SafeArea] 找不到 HUD 容器: {policy.Name}");
            // Lowers the first number in the summary, so 6/7 means that one panel wasn't found.
            return false;
        }
        (panel.Find<CsSafeAreaFitter>() ?? panel.Add<CsSafeAreaFitter>()).Setup(policy.Mode, policy.Edges);
        return true;
    }
}
