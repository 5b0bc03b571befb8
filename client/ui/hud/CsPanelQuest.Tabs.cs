namespace Mrvn;

public enum EnLeftBoardTap { Quest = 1, Party }

// The board's two sides, quests and party, and the way to fold it away.
public partial class CsPanelQuest
{
    EnLeftBoardTap m_enLeftBoardTapNow = EnLeftBoardTap.Quest;
    bool m_bPanelHide;

    void InitializeTabs()
    {
        var list = Get<Node>("QuestPartyPanel/ToggleList");
        var quest = list.Get<Toggle>("ToggleQuest");
        quest.On = true;
        quest.Changed.Set(bOn => OnValueChangedPanel(EnLeftBoardTap.Quest, bOn));
        list.Get<Toggle>("ToggleParty").Changed.Set(bOn => OnValueChangedPanel(EnLeftBoardTap.Party, bOn));
        ShowPanels();
        Get<Button>("QuestPartyPanel/ButtonPanelHide").Clicked.Set(OnClickPanelHide, () => UI.PlayUISound(EnUISoundType.Toggle));
    }

    /// <summary>A tap on the side that is seen already opens its pages.</summary>
    void OnValueChangedPanel(EnLeftBoardTap enTap, bool bOn)
    {
        if (!bOn)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        if (m_enLeftBoardTapNow == enTap)
            OpenPages(enTap);
        m_enLeftBoardTapNow = enTap;
        ShowPanels();
    }

    static void OpenPages(EnLeftBoardTap enTap)
    {
        if (enTap == EnLeftBoardTap.Party)
            OnClickOpenParty();
        else if (Data.GetContinentByLocationId(MyHero.LocationId) != null)
            Hub.OnEventPopupOpen(EnMainMenu.QuestList, EnSubMenu.Receipt, null);
        else
            Log.Info("The quest list can't be opened in a dungeon");
    }

    void ShowPanels()
    {
        var board = Get<Node>("QuestPartyPanel");
        board.Get("Quest").Active = board.Get("ToggleList/ToggleQuest/ImageSelect").Active = !m_bPanelHide && m_enLeftBoardTapNow == EnLeftBoardTap.Quest;
        board.Get("Party").Active = board.Get("ToggleList/ToggleParty/ImageSelect").Active = !m_bPanelHide && m_enLeftBoardTapNow == EnLeftBoardTap.Party;
    }

    /// <summary>Only the tabs stay.</summary>
    void OnClickPanelHide()
    {
        m_bPanelHide = !m_bPanelHide;
        UI.SetImage(Get<Node>("QuestPartyPanel/ButtonPanelHide/Image"), m_bPanelHide ? "GUI/MainUI/ico_arrow08_right" : "GUI/MainUI/ico_arrow08_left");
        ShowPanels();
        DisplayMainQuestArrow();
    }
}
