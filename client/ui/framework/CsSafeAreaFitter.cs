/*
 * Keeps a node's rectangle inside the insets published by CsSafeAreaManager, by stretching or by
 * moving it. Created and Setup both call Initialize, which captures the rectangle and its position
 * and subscribes to the manager's change event; whichever comes second finds the work done. Apply
 * then runs at start, after each Setup and on each change event, and branches on the mode.
 * Destroyed ends the subscription, as the static event would otherwise keep calling this
 * component.
 */
namespace Mrvn;

/// <summary>Keeps the node's rectangle clear of notches and rounded corners on the selected edges.</summary>
public class CsSafeAreaFitter : Component
{
    /// <summary>Stretch the rectangle over the safe area, or move it without resizing.</summary>
    public enum EnApplyMode { StretchAnchors, OffsetAnchoredPosition }

    [Flags]
    public enum EnEdge { None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8, All = 15 }

    EnApplyMode m_enMode = EnApplyMode.StretchAnchors;
    EnEdge m_enEdges = EnEdge.All;
    Rect m_rtfSelf;
    /// <summary>
    /// ApplyOffset starts from this rather than from the current position, so repeated calls don't
    /// add up.
    /// </summary>
    Vector2 m_vt2BaseAnchoredPosition;
    bool m_bInitialized;
    bool m_bBlocked;

    protected override void Created() => Initialize();
    protected override void Started() => Apply();
    protected override void Destroyed() => CsSafeAreaManager.EventChanged -= OnEventSafeAreaChanged;

    /// <summary>Remembers the original position.</summary>
    public void Initialize()
    {
        if (m_bInitialized)
            return;
        m_bInitialized = true;
        m_rtfSelf = Node.Rect;
        m_vt2BaseAnchoredPosition = m_rtfSelf.Position;
        CsSafeAreaManager.EventChanged += OnEventSafeAreaChanged;
        // A parent already applies the insets; don't apply them twice.
        m_bBlocked = Node.Parent != null && Node.Parent.FindAbove<CsSafeAreaFitter>() is not null;
        if (m_bBlocked)
            Log.Warning($"[SafeArea] {Node.Name} 的祖先已挂 CsSafeAreaFitter，跳过以避免重复内缩");
    }

    public void Setup(EnApplyMode enMode, EnEdge enEdges)
    {
        (m_enMode, m_enEdges) = (enMode, enEdges);
        Initialize();
        Apply();
    }

    void OnEventSafeAreaChanged() => Apply();

    public void Apply()
    {
        // The rectangle is null until Initialize has run.
        if (m_rtfSelf == null || m_bBlocked)
            return;
        if (m_enMode == EnApplyMode.OffsetAnchoredPosition)
            ApplyOffset();
        else
            ApplyStretch();
    }

    void ApplyStretch()
    {
        var (min, max) = (CsSafeAreaManager.AnchorMin, CsSafeAreaManager.AnchorMax);
        // An edge that isn't selected keeps the full extent, 0 or 1. With only Left selected, an
        // inset of 100 on a screen 2000 pixels wide gives anchors from 0.05 to 1 across.
        m_rtfSelf.AnchorMin = new(HasEdge(EnEdge.Left) ? min.X : 0, HasEdge(EnEdge.Bottom) ? min.Y : 0);
        m_rtfSelf.AnchorMax = new(HasEdge(EnEdge.Right) ? max.X : 1, HasEdge(EnEdge.Top) ? max.Y : 1);
        // Without offsets the edges lie exactly on the anchors; earlier margins are lost.
        m_rtfSelf.OffsetMin = m_rtfSelf.OffsetMax = Vector2.Zero;
    }

    void ApplyOffset()
    {
        var insets = CsSafeAreaManager.Insets;
        // Left and bottom push in the positive direction, right and top in the negative. If
        // opposite edges are selected, only the difference counts: left 90 and right 30 move it by
        // 60 pixels.
        var way = new Vector2(
            Minded(EnEdge.Left, insets.Left) - Minded(EnEdge.Right, insets.Right),
            Minded(EnEdge.Bottom, insets.Bottom) - Minded(EnEdge.Top, insets.Top));
        m_rtfSelf.Position = m_vt2BaseAnchoredPosition + way / CsSafeAreaManager.CanvasScaleFactor;
    }

    int Minded(EnEdge enEdge, int nInset) => HasEdge(enEdge) ? nInset : 0;

    /// <summary>
    /// True if at least one of the given edges is selected; always false for None.
    /// </summary>
    public bool HasEdge(EnEdge enEdge) => (m_enEdges & enEdge) != 0;
}
