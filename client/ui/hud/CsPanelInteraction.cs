using System.Globalization;

namespace Mrvn;

/// <summary>How far the hero's work is. What it can do and what it is at stands in <see cref="CsOffers"/>.</summary>
public partial class CsPanelInteraction : HudPanel
{
    Node m_trInteraction;
    Image m_ImageSlider;
    Label m_TextPercent;
    Label m_TextState;

    /// <summary>What is written there: texts are made only when they change.</summary>
    int m_nPercent = -1;

    protected override object[] Sources => [Hub, CsSecretLetterQuestManager.Instance];

    protected override void InitializeUI()
    {
        m_trInteraction = Get<Node>("InteractionSlider");
        m_ImageSlider = m_trInteraction.Get<Image>("ImageGuage");
        (m_TextPercent, m_TextState) = (GetLabel(m_trInteraction, "TextPercent"), GetLabel(m_trInteraction, "TextState"));
        m_trInteraction.Active = false;
    }

    protected override void Update()
    {
        var work = CsOffers.Instance.Work;
        if (m_trInteraction.Active != (work != null))
            m_trInteraction.Active = work != null;
        if (work == null)
            return;
        m_ImageSlider.Fill = work.Progress;
        m_TextState.Text = work.Text;
        var nPercent = (int)MathF.Round(work.Progress * 100);
        if (nPercent != m_nPercent)
            m_TextPercent.Text = Text("A02_TXT_01006", (m_nPercent = nPercent).ToString(CultureInfo.CurrentCulture));
    }
}
