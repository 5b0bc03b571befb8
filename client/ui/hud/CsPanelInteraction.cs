using System.Globalization;

namespace Mrvn;

/// <summary>
/// The progress bar of the hero's current interaction. <see cref="CsOffers"/> knows what he is doing and what he could do.
/// </summary>
public partial class CsPanelInteraction : HudPanel
{
    Node m_trInteraction;
    Image m_ImageSlider;
    Label m_TextPercent;
    Label m_TextState;

    /// <summary>The percentage shown. The text is only rebuilt when it changes.</summary>
    int m_nPercent = -1;

    protected override object[] Sources => [Hub, ToUI, CsSecretLetterQuestManager.Instance];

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
