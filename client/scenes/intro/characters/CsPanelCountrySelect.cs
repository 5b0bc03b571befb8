/*
 * Shows a card for each nation that has one in the layout and writes the picked nation into
 * m_intro.m_csLobbyHeroNew. Show resets the cards and then passes the recommended nation to
 * OnClickSelectNation, the same method the cards call. The create button appears only after that
 * method has found the nation, so the new hero has a nation by the time it can be clicked.
 */
namespace Mrvn;

/// <summary>The last step of creating a hero: choosing a nation.</summary>
public class CsPanelCountrySelect : CsIntroView
{
    const string KeyTextCountrySelect = "TextCountrySelect";
    const string KeyTextNationDesc = "TextNationDesc";
    const string KeyButtonList = "ButtonList";
    const string KeyButtonClose = "ButtonClose";
    const string KeyButtonCreateCharacter = "ButtonCreateCharacter";

    /// <summary>
    /// Opacity of a card that isn't picked, about .29.
    /// </summary>
    const float c_flDim = 75 / 255f;

    Label m_textCountrySelect;
    Label m_textNationDesc;
    Node m_trButtonList;
    Button m_buttonClose;
    Button m_buttonCreateCharacter;

    protected override void FindParts()
    {
        (m_textCountrySelect, m_textNationDesc) = (Part<Label>(KeyTextCountrySelect), Part<Label>(KeyTextNationDesc));
        m_trButtonList = Part(KeyButtonList);
        (m_buttonClose, m_buttonCreateCharacter) = (Part<Button>(KeyButtonClose), Part<Button>(KeyButtonCreateCharacter));
        SetText(m_buttonClose.Get<Label>("Text"), "A01_NAME_00006");
        SetText(m_buttonCreateCharacter.Get<Label>("Text"), "A01_BTN_00011");
    }

    /// <summary>Preselects the nation recommended by the server; 0 if there is none.</summary>
    public void Show(int nDefaultNationId)
    {
        SetText(m_textCountrySelect, "A01_NAME_00007");
        Write(m_textNationDesc, "");
        // Hides leftovers first: a card whose nation isn't in the list must not stay visible.
        foreach (var card in m_trButtonList.Children)
            card.Active = false;
        foreach (var nation in CsGameData.Instance.NationList)
        {
            var button = ButtonOf(nation);
            if (button == null)
                continue;
            button.Node.Active = true;
            // Each pass of foreach has its own nation variable, so the handler keeps the right id.
            BindButton(button, () => OnClickSelectNation(nation.NationId));
            Write(button.Get<Label>("TextName"), nation.Name);
            button.Get<Node>("ImageRecommend").Active = nation.NationId == nDefaultNationId;
            Paint(button, false);
        }
        BindButton(m_buttonClose, m_intro.OnClickBackCustomizing);
        BindButton(m_buttonCreateCharacter, m_intro.OnClickCreateCharacter);
        // Must come before the selection below, which shows the button again if the recommended
        // nation exists.
        m_buttonCreateCharacter.Node.Active = false;
        OnClickSelectNation(nDefaultNationId);
    }

    // The layout may be older than the world and lack a nation's card.
    Button? ButtonOf(CsNation nation) => m_trButtonList.Find<Button>("ButtonNation" + nation.NationId);

    public void OnClickSelectNation(int nNationId)
    {
        // The new hero must exist before Show is called, since Show already selects a nation.
        var hero = m_intro.m_csLobbyHeroNew!;
        // Nothing is recommended and nothing was picked before: the state set up by Show, with
        // dimmed cards and no create button, is already right.
        if (hero.NationId == 0 && nNationId == 0)
            return;
        foreach (var nation in CsGameData.Instance.NationList)
        {
            // Painted before the test, so that the card picked earlier is dimmed again. A nation
            // without a card can still be selected, because Paint accepts null.
            Paint(ButtonOf(nation), nation.NationId == nNationId);
            if (nation.NationId != nNationId)
                continue;
            m_buttonCreateCharacter.Node.Active = true;
            hero.NationId = nNationId;
            Write(m_textCountrySelect, nation.Name);
            Write(m_textNationDesc, nation.Description);
        }
    }

    static void Paint(Button? button, bool bPicked)
    {
        if (button == null)
            return;
        // Only the opacity tells the cards apart: 1 for the picked one, 75 / 255 for the others.
        var flAlpha = bPicked ? 1 : c_flDim;
        button.Get<Image>().Color = button.Get<Image>("ImageRecommend").Color = Color.White with { A = flAlpha };
        button.Get<Label>("TextName").Color = UI.ColorWhite with { A = flAlpha };
    }
}
