namespace Mrvn;

// The button for interacting with what is nearby. It is separate from the skills, so a fight can continue.
public partial class CsPanelSkill
{
    Node m_buttonInteraction;

    static CsOffers Offers => CsOffers.Instance;

    void InitializeInteraction()
    {
        m_buttonInteraction = Get<Node>("ButtonNpcInteraction");
        m_buttonInteraction.Get<Button>().Clicked.Set(UI.PlayButtonSound, Offers.Accept);
        DisplayInteractionButton();
    }

    [Hears("EventOfferChanged")]
    void DisplayInteractionButton()
    {
        m_buttonInteraction.Active = Offers.Offer != null;
        if (m_trSkillEffect != null)
            m_trSkillEffect.Active = m_buttonInteraction.Active;
        if (Offers.Offer is { } offer)
            UI.SetImage(m_buttonInteraction.Get("ImageIcon"), offer.Icon);
    }
}
