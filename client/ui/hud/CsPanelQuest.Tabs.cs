namespace Mrvn;

public enum EnLeftBoardTap { Quest = 1, Party }

// The two tabs of the board, quests and party, and the button that folds it away.
public partial class CsPanelQuest
{
    const string c_strDungeonBoard = "Canvas/PanelDungeonQuest";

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

    /// <summary>Tapping the current tab again opens its page.</summary>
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
            Log.Info("无法在副本中使用");
    }

    /// <summary>Back from a dungeon, the player sees the quests from the top, beginning with the story.</summary>
    void OnEventPrevContinentEnter()
    {
        ShowPanels();
        QuestView.ToStart();
    }

    /// <summary>In a dungeon, its own board replaces the quests, and the matched heroes replace the party.</summary>
    [Hears("EventDungeonChanged")]
    void ShowPanels()
    {
        var (board, dungeon) = (Get<Node>("QuestPartyPanel"), CsDungeonKind.Now);
        var (bQuest, bParty) = (m_enLeftBoardTapNow == EnLeftBoardTap.Quest, m_enLeftBoardTapNow == EnLeftBoardTap.Party);
        (board.Get("ToggleList/ToggleQuest/ImageSelect").Active, board.Get("ToggleList/ToggleParty/ImageSelect").Active) = (bQuest, bParty);
        board.Get("Quest").Active = bQuest && dungeon == null;
        board.Get("Party").Active = bParty && dungeon is not { IsForSeveral: true };
        board.Get("Matching").Active = bParty && dungeon is { IsForSeveral: true };
        UpdateMatchingDIsplay();
        // Scaled to nothing instead of being deactivated, so that it keeps running.
        if (Scenes.FindNode(c_strDungeonBoard) is { } dungeonBoard)
            dungeonBoard.LocalScale = bQuest ? Vector3.One : default;
    }

    /// <summary>Slides the board off the screen, except for this button.</summary>
    void OnClickPanelHide()
    {
        m_bPanelHide = !m_bPanelHide;
        UI.SetImage(
            Get<Node>("QuestPartyPanel/ButtonPanelHide/Image"),
            m_bPanelHide ? "GUI/MainUI/ico_arrow08_right" : "GUI/MainUI/ico_arrow08_left"
        );
        Slide(Get<Node>("QuestPartyPanel"));
        if (Scenes.FindNode(c_strDungeonBoard) is { } dungeonBoard)
            Slide(dungeonBoard);
        DisplayMainQuestArrow();
    }

    void Slide(Node board)
    {
        var animation = board.Get<CsUiAnimation>();
        animation.UIType = m_bPanelHide ? EnUIAnimationType.MoveOff : EnUIAnimationType.MoveOn;
        animation.StartAinmation();
    }
}
