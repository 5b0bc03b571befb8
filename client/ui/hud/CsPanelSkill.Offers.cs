namespace Mrvn;

// The button for interacting with what is nearby. It is separate from the skills, so a fight can continue.
public partial class CsPanelSkill
{
    /// <summary>How long a press of its key that came too early waits for a player who is still steering the hero.</summary>
    const float c_flTooEarly = 1.5f;

    Node m_buttonInteraction;
    float m_flCalled = -c_flTooEarly;

    static CsOffers Offers => CsOffers.Instance;

    void InitializeInteraction()
    {
        m_buttonInteraction = Get<Node>("ButtonNpcInteraction");
        m_buttonInteraction.Get<Button>().Clicked.Set(UI.PlayButtonSound, Offers.Accept);
        m_buttonInteraction.Get<Shortcut>().Uncover = CsPopupTutorial.MakeWay;
        DisplayInteractionButton();
    }

    /// <summary>
    /// The key works a few steps before the button appears. The hero then goes there by himself, unless the player leads him there.
    /// </summary>
    void HearEarlyKey()
    {
        if (Input.WasHit(m_buttonInteraction.Get<Shortcut>().Key) && !App.Input.IsWriting && Offers is { Offer: null, Work: null })
            m_flCalled = Time.Now;
        if (Time.Now - m_flCalled >= c_flTooEarly)
            return;
        // The player may have opened a page since, or an enemy may have attacked the hero.
        var bFree = m_buttonSkiil0 != null && Ui.CanBePressed(m_buttonSkiil0.Node) && CsPanelToast.IsPlayerFree;
        if (bFree && Offers.Offer == null && Data.JoystickDragging)
            return;
        m_flCalled = -c_flTooEarly;
        if (!bFree)
            return;
        if (Offers.Offer != null)
            Offers.Accept();
        else if (Data.MyHeroTransform is var hero && hero != null)
            hero.Find<CsMyPlayer>()?.GoUp();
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
