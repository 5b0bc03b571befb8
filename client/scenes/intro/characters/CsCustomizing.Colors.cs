/*
 * Runs the colour area of the appearance page with a single grid of toggles for four parts. PartOf
 * turns the open submenu into a part; DisplayColors then fills the grid from that part's palette
 * and marks the colour in use. A click goes through OnValueChangedColor to the manager, which
 * stores the index and recolours the model. Both palettes have 34 entries, so the grid needs
 * ToggleColor0 to ToggleColor33.
 */
using System.Globalization;

namespace Mrvn;

// The colours of the skin, the eyes, the eyebrows and lips, and the hair.
public partial class CsCustomizing
{
    Label TextColorIndex => m_trDisplayColor.Get<Label>("TextColorIndex");

    void InitializeColors()
    {
        SetText(m_trDisplayColor.Get<Label>("TextColor"), "A81_TXT_00038");
        SetText(TextColorIndex, "0");
        SetColorGridList(m_trDisplayColor.Get<Node>("ColorGrid"), Manager.listFaceColor, 0);
        SetButton(m_trDisplayColor.Get<Button>("ColorGrid/ButtonReset"), OnClickResetColor);
    }

    /// <summary>The part that a submenu colours; null after the fourth.</summary>
    static EnCustomColor? PartOf(int nSubIndex) => nSubIndex switch
    {
        0 => EnCustomColor.Skin,
        1 => EnCustomColor.Eyes,
        2 => EnCustomColor.EyeBrowAndLips,
        4 => EnCustomColor.Hair,
        _ => null,
    };

    void DisplayColors()
    {
        if (PartOf(m_nSubIndex) is not { } enPart)
            return;
        ShowColor(enPart, Manager.TempCustom.GetCustomColor(enPart));
        Display(m_trDisplayColor);
        EventFaceCamera?.Invoke(enPart == EnCustomColor.Skin ? EnCustomState.Zoom : EnCustomState.Far);
    }

    void ShowColor(EnCustomColor enPart, int nColor)
    {
        WriteColorIndex(nColor);
        SetColorGridList(
            m_trDisplayColor.Get<Node>("ColorGrid"),
            enPart == EnCustomColor.Skin ? Manager.listSkinColor : Manager.listFaceColor,
            nColor
        );
    }

    void WriteColorIndex(int nColor) => TextColorIndex.Text = nColor.ToString("#,##0", CultureInfo.CurrentCulture);

    void SetColorGridList(Node trGrid, List<Texel> listColor, int nChosen)
    {
        for (var i = 0; i < listColor.Count; i++)
        {
            // The handler needs its own copy of the index: the loop variable is shared, so after
            // the loop each handler would see the list's length.
            var (toggle, nColor) = (trGrid.Get<Toggle>("ToggleColor" + i), i);
            toggle.SetSilently(i == nChosen);
            toggle.Changed.Set(_ => OnValueChangedColor(toggle, nColor));
            toggle.Get<Image>("Background").Color = Color.Of(listColor[i].R, listColor[i].G, listColor[i].B, listColor[i].A);
        }
    }

    public void OnValueChangedColor(Toggle toggle, int nColor)
    {
        // A toggle also reports being switched off, and just the newly chosen colour counts.
        if (!toggle.On)
            return;
        WriteColorIndex(nColor);
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        if (PartOf(m_nSubIndex) is { } enPart)
            Manager.ChangeCustomColor(enPart, nColor);
    }

    public void OnClickResetColor()
    {
        if (PartOf(m_nSubIndex) is not { } enPart)
            return;
        // Takes back this part alone; the others keep their edited colours. For Gaia's hair this
        // is index 2.
        var nColor = Manager.DefaultCustom.GetCustomColor(enPart);
        Manager.ChangeCustomColor(enPart, nColor);
        ShowColor(enPart, nColor);
    }
}
