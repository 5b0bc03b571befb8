/*
 * Shows two sections for one step of a constellation: the last cycle that is complete and the one
 * after it. Show stores what to display, Draw derives both cycle numbers from the step, and
 * DrawCycle fills a section or hides it when that cycle has no data.
 */
namespace Mrvn;

/// <summary>The bonus from the last completed cycle of a step, and that of the next one.</summary>
public class CsPopupConstellationBonus : Popup
{
    static readonly Color s_colorNow = Color.Of(255, 214, 80);

    Template m_goConstellationBonusAttr;
    CsConstellation m_csConstellation;
    CsHeroConstellationStep? m_csStep;

    protected override void InitializeUI()
    {
        GetLabel("ImagePopup/TextTitle").Text = Text("A163_TXT_00007");
        GetLabel("ImagePopup/TextDesc").Text = Text("A163_TXT_00015");
        Bind(Get<Button>("ImagePopup/ButtonEsc"), Close);
    }

    /// <summary>
    /// Only stores the values without redrawing, so they become visible with the next Draw.
    /// </summary>
    public void Show(CsConstellation constellation, CsHeroConstellationStep? step) => (m_csConstellation, m_csStep) = (constellation, step);

    protected override void Draw()
    {
        // An activated step has completed its current cycle, any other only the one before. Cycle
        // 3 gives sections 3 and 4 when activated, but 2 and 3 when not.
        var nFull = m_csStep == null ? 0 : m_csStep.Activated ? m_csStep.Cycle : m_csStep.Cycle - 1;
        DrawCycle(Get<Node>("ImagePopup/ActiveConstellation"), "A163_TXT_00016", nFull, s_colorNow);
        DrawCycle(Get<Node>("ImagePopup/InActiveConstellation"), "A163_TXT_00017", nFull + 1, UI.ColorGray);
    }

    void DrawCycle(Node section, string strKey, int nCycle, Color color)
    {
        // Without a step this is null for both sections, so the constellation's name isn't read
        // before Show has set it.
        var cycle = m_csStep?.ConstellationStep?.GetConstellationCycle(nCycle);
        section.Active = cycle != null;
        if (cycle == null)
            return;
        var title = GetLabel(section, "TextTitle");
        (title.Text, title.Color) = (Text(strKey, m_csConstellation.Name, nCycle), color);
        Rows.Fill(
            section.Get("AttrList"),
            m_goConstellationBonusAttr,
            cycle.ConstellationCycleBuffList.Where(buff => buff.AttrValue.Value > 0),
            (row, buff) =>
            (GetLabel(row, "TextName").Text, GetLabel(row, "TextDesc").Text) = (buff.Attr.Name, buff.AttrValue.Value.ToString("#,##0")));
    }
}
