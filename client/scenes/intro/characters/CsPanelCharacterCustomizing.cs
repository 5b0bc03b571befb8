/*
 * Connects the back button to the intro and prepares the customizing popup for a job.
 */
namespace Mrvn;

/// <summary>Contains the page for choosing a new hero's appearance.</summary>
public class CsPanelCharacterCustomizing : CsIntroView
{
    const string KeyButtonBack = "ButtonBack";
    const string KeyPopupCustomizing = "PopupCustomizing";

    Button m_buttonBack;
    CsCustomizing m_csCustomizing;

    protected override void FindParts()
    {
        m_buttonBack = Part<Button>(KeyButtonBack);
        m_csCustomizing = Part<CsCustomizing>(KeyPopupCustomizing);
        SetText(m_buttonBack.Get<Label>("Text"), "PUBLIC_BTN_BACK");
    }

    /// <summary>
    /// FindParts must have run before. Returns the popup after its SetDisplay call, so that the
    /// caller can work with it directly.
    /// </summary>
    public CsCustomizing Show(int nJobId)
    {
        BindButton(m_buttonBack, m_intro.OnClickCustomizingBack);
        m_csCustomizing.SetDisplay(nJobId, true);
        return m_csCustomizing;
    }
}
