namespace Mrvn.MapFog;

/// <summary>Draws the fog over the picture of the displayed place: a small texture, black where the hero hasn't been.</summary>
public sealed class CsMapFogOverlay
{
    const string c_strName = "MapFogOverlay";
    const float MinRefreshInterval = .1f;
    const int c_nSize = 128;

    readonly RawImage m_image;
    readonly Rect?[] m_keepAbove;
    bool m_dirty = true;
    float m_lastRefresh = -1;

    CsMapFogOverlay(RawImage image, Rect?[] keepAbove) => (m_image, m_keepAbove) = (image, keepAbove);

    /// <param name="keepAbove">parts of the page that the fog must not cover, topmost last</param>
    public static CsMapFogOverlay? Attach(Rect? imageMap, params Rect?[] keepAbove)
    {
        if (imageMap == null)
            return null;
        var node = imageMap.Node.Find(c_strName) ?? new Node(c_strName, imageMap.Node);
        var image = node.Find<RawImage>() ?? node.Add<RawImage>();
        image.TakesInput = false;
        if (image.Texture is not { Width: c_nSize, Height: c_nSize })
            image.Texture = new(c_nSize, c_nSize, "MapFogMask");
        var overlay = new CsMapFogOverlay(image, keepAbove);
        overlay.Resize(imageMap);
        return overlay;
    }

    /// <summary>Call this when the size of the picture or the elements on it have changed.</summary>
    public void Resize(Rect? imageMap)
    {
        if (imageMap == null || m_image == null)
            return;
        m_image.Rect.Stretch(-1, -1, -1, -1); // or a thin line of the picture would show along its edge
        ApplyOrder();
        MarkDirty();
    }

    void ApplyOrder()
    {
        m_image.Node.ToFront();
        foreach (var rect in m_keepAbove)
            if (rect != null)
                rect.Node.ToFront();
    }

    public void MarkDirty() => m_dirty = true;

    /// <summary>Call this every frame. It repaints only after a change, and at most ten times a second.</summary>
    public void RefreshIfNeeded()
    {
        if (!m_dirty || m_lastRefresh >= 0 && Time.Real - m_lastRefresh < MinRefreshInterval)
            return;
        var manager = CsMapFogManager.Instance;
        m_image.Node.Active = manager.IsFogEnabled;
        if (manager.IsFogEnabled && !Paint(manager.CurrentFog))
            return;
        (m_dirty, m_lastRefresh) = (false, Time.Real);
    }

    bool Paint(byte[]? cells)
    {
        var texture = m_image.Texture!;
        if (cells?.Length != texture.Texels.Length)
            return false;
        for (var i = 0; i < cells.Length; i++)
            texture.Texels[i] = new(0, 0, 0, cells[i]);
        texture.Upload();
        return true;
    }

    public void Dispose()
    {
        if (m_image != null)
            m_image.Node.DestroyNow();
    }
}
