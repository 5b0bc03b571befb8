namespace Mrvn;

/// <summary>
/// A scratch card: the player rubs the cover away to reveal what is below. Each time it is shown the cover is whole again, with a different
/// picture. The rectangle has the size of the picture.
/// </summary>
public class CsScratchImage : Component, IPointerDown, IPointerUp, IDrag
{
    const string c_strPictures = "GUI/PopupRookieGift/frm_scratch_";
    const int c_nPictures = 8, c_nRadius = 80;
    const float c_flSampled = .2f, c_flFinished = 99.7f;

    int m_nDefaultDragThreshold;
    Texture? m_texture2dNew;
    Rect rectTransform;
    bool m_bScratchable = true;
    bool m_bTouched;

    /// <summary>Raised when nearly everything has been rubbed away or the time is up. May be raised more than once.</summary>
    public event Delegate? EventScratchFinish;

    public bool Scratchable { get => m_bScratchable; set => m_bScratchable = value; }

    protected override void Created()
    {
        rectTransform = Node.Rect;
        m_nDefaultDragThreshold = (int)Ui.DragThreshold;
    }

    protected override void Shown() => Reset();

    public void Reset()
    {
        if (CsUIData.Instance.LoadAsset<Sprite>(c_strPictures + Rand.Range(1, c_nPictures + 1)) is not { Texture: var picture })
            return;
        m_texture2dNew = new(picture.Width, picture.Height);
        picture.Texels.CopyTo(m_texture2dNew.Texels);
        m_texture2dNew.Upload();
        Get<Image>().Sprite = new(m_texture2dNew);
    }

    // While the player is scratching, even the smallest movement counts.
    void IPointerDown.PointerDown(Pointer pointer)
    {
        if (!m_bScratchable)
            return;
        (m_bTouched, Ui.DragThreshold) = (true, 0);
        RemoveImage(pointer, pointer.Position);
    }

    void IDrag.Drag(Pointer pointer)
    {
        if (m_bScratchable)
            RemoveImage(pointer, pointer.Position - pointer.Delta);
    }

    void IPointerUp.PointerUp(Pointer pointer) => LetGo();

    // The card may be hidden before the finger is lifted.
    protected override void Hidden() => LetGo();

    void LetGo()
    {
        if (m_bTouched)
            Ui.DragThreshold = m_nDefaultDragThreshold;
        m_bTouched = false;
    }

    // A fast finger covers a long distance between two frames, so clear the whole path.
    void RemoveImage(Pointer pointer, Vector2 vt2From)
    {
        if (m_texture2dNew is null)
            return;
        var at = rectTransform.FromScreen(pointer.Position) - rectTransform.Local.Min;
        var back = rectTransform.FromScreen(vt2From) - rectTransform.Local.Min - at;
        for (var i = (int)Math.Min(back.X, 0) - c_nRadius; i <= Math.Max(back.X, 0) + c_nRadius; i++)
            for (var j = (int)Math.Min(back.Y, 0) - c_nRadius; j <= Math.Max(back.Y, 0) + c_nRadius; j++)
                if (DistanceSquared(new(i, j), back) <= c_nRadius * c_nRadius)
                    RemovePixel(at.X + i, at.Y + j);
        m_texture2dNew.Upload();
        if (GetPercent() > c_flFinished)
            EventScratchFinish?.Invoke();
    }

    /// <summary>Squared distance from a point to the segment between the origin and <c>end</c>.</summary>
    static float DistanceSquared(Vector2 point, Vector2 end) =>
        Vector2.DistanceSquared(point, end * Math.Clamp(Vector2.Dot(point, end) / Math.Max(end.LengthSquared(), float.Epsilon), 0, 1));

    void RemovePixel(float x, float y)
    {
        if (x < 0 || y < 0 || x >= m_texture2dNew!.Width || y >= m_texture2dNew.Height)
            return;
        m_texture2dNew[(int)x, (int)y] = m_texture2dNew[(int)x, (int)y] with { A = 0 };
    }

    /// <summary>The cleared share, from 0 to 100. Sampling every fifth column and row is accurate enough.</summary>
    public float GetPercent()
    {
        if (m_texture2dNew is null)
            return 0;
        var (nColumns, nRows) = ((int)(m_texture2dNew.Width * c_flSampled), (int)(m_texture2dNew.Height * c_flSampled));
        var nCleared = 0;
        for (var c = 0; c < nColumns; c++)
            for (var r = 0; r < nRows; r++)
                if (m_texture2dNew[(int)(c / c_flSampled), (int)(r / c_flSampled)].A < byte.MaxValue)
                    nCleared++;
        return nColumns * nRows == 0 ? 0 : nCleared * 100f / (nColumns * nRows);
    }

    /// <summary>To be run by the owner: the card counts as finished after this time at the latest.</summary>
    public IEnumerator<Wait> AutoScratch(int nSeconds)
    {
        yield return Wait.Seconds(nSeconds);
        EventScratchFinish?.Invoke();
    }
}
