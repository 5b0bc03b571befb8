/*
 * Offers one biography at a time on a small panel, either to open it or to complete it. Both
 * offers go through Offer, which shows just the matching button and binds it to that biography, so
 * a later offer replaces an earlier one. Opening hides the panel at once, while completing leaves
 * it up until the completion event for the remembered id arrives.
 */
namespace Mrvn;

/// <summary>Appears when a biography starts or can be completed, with a button to open or complete it.</summary>
public class CsPanelBiography : HudPanel
{
    /// <summary>
    /// Decides whether a completion event hides the panel. If 3 was offered and then 5, the event
    /// for 3 leaves the offer for 5 in place.
    /// </summary>
    int m_nLastCompletedBiogrpahyId;
    Node m_trImageBackground;

    protected override object[] Sources => [Hub, CsBiographyManager.Instance];

    protected override void InitializeUI()
    {
        m_trImageBackground = Get<Node>("ImageBackground");
        GetLabel(m_trImageBackground, "ButtonOpen/TextOpen").Text = Text("A122_BTN_00002");
        GetLabel(m_trImageBackground, "ButtonComplete/TextComplete").Text = Text("A122_BTN_00003");
    }

    public void SwitchButtonBiography(bool bShow) => m_trImageBackground.Active = bShow;

    void Offer(CsBiography csBiography, string strButton, Action action)
    {
        GetLabel(m_trImageBackground, "TextName").Text = csBiography.Name;
        foreach (var button in new[] { "ButtonOpen", "ButtonComplete" })
            m_trImageBackground.Get(button).Active = button == strButton;
        Bind(m_trImageBackground.Get<Button>(strButton), action);
        SwitchButtonBiography(true);
    }

    void OnEventBiographyStart(CsBiography csBiography) => Offer(csBiography, "ButtonOpen", () => Open(csBiography.BiographyId));

    void Open(int nBiographyId)
    {
        // A biography the hero doesn't have can't be opened, and the panel then stays as it is.
        if (CsBiographyManager.Instance.GetHeroBiography(nBiographyId) == null)
            return;
        Hub.OnEventPopupOpen(EnMainMenu.Collection, EnSubMenu.Biography, null);
        // Select runs on after the panel is hidden, because only the background node is switched
        // off, not the node of this component.
        Run(Select(nBiographyId));
        SwitchButtonBiography(false);
    }

    /// <summary>Waits until the page is open before telling it which biography to show.</summary>
    static IEnumerator<Wait> Select(int nBiographyId)
    {
        const float patience = 5;
        var (canvas, flEnd) = (Scenes.GetNode("Canvas2"), Time.Real + patience);
        // The wait ends after 5 seconds of real time even if the page hasn't appeared, so the
        // routine can't run forever. The event is sent in either case.
        yield return Wait.Until(() => canvas.FindAll<CsPopupSub>().Any(page => page.Node.Name == "PopupBiography") || Time.Real > flEnd);
        Hub.OnEventSelectToggleBiography(nBiographyId);
    }

    void OnEventOpenPanelBiographyComplete(int nBiographyId)
    {
        m_nLastCompletedBiogrpahyId = nBiographyId;
        if (Data.GetBiography(nBiographyId) is { } csBiography)
            Offer(csBiography, "ButtonComplete", () => Complete(nBiographyId));
    }

    void Complete(int nBiographyId)
    {
        m_nLastCompletedBiogrpahyId = nBiographyId;
        CsBiographyManager.Instance.SendBiographyComplete(nBiographyId);
    }

    void OnEventBiographyComplete(int nBiographyId)
    {
        if (nBiographyId == m_nLastCompletedBiogrpahyId)
            SwitchButtonBiography(false);
    }

    void OnEventClosePanelBiography() => SwitchButtonBiography(false);
}
