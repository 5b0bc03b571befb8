/*
 * Lists all biographies and shows the selected one with its rewards and the next possible step.
 * The selection lives in m_csBiography and changes through SelectBiography, which also redraws.
 * What the hero has reached comes from Manager.GetHeroBiography, where null means that the hero
 * does not have the biography yet. Starting leads the hero to a quest or an NPC, and finishing
 * sends a request whose completion event selects that biography again.
 */
namespace Mrvn;

/// <summary>Biographies: a list of all of them, and the page of the selected one. Its text is unlocked by completing its quests.</summary>
public class CsPopupBiography : CsPopupSub
{
    Template m_goBiographyItem;
    Template m_goItemSlot;
    /// <summary>
    /// Null only when the game data has no biographies; Draw then hides the working area.
    /// </summary>
    CsBiography m_csBiography;

    static CsBiographyManager Manager => CsBiographyManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        GetLabel("FrameInfo/TextAcquisitionRoute").Text = Text("A122_TXT_00004");
        GetLabel("FrameInfo/TextReward").Text = Text("A122_TXT_00005");
        Bind("FrameInfo/ButtonStart", "A122_BTN_00001", OnClickBiographyStart);
        // The field is read on the click, so the button completes whichever biography is selected
        // at that moment.
        Bind("FrameInfo/ButtonFinish", "A122_BTN_00004", () => Manager.SendBiographyComplete(m_csBiography.BiographyId));
        m_csBiography = Data.BiographyList.FirstOrDefault()!;
    }

    void OnEventSelectToggleBiography(int nBiographyId) => SelectBiography(Data.GetBiography(nBiographyId));
    /// <summary>
    /// Completing jumps to the finished biography, even if another was selected meanwhile, and
    /// redraws it with its text unlocked.
    /// </summary>
    void OnEventBiographyComplete(int nBiographyId) => SelectBiography(Data.GetBiography(nBiographyId));

    void SelectBiography(CsBiography? csBiography)
    {
        // An id without data keeps the current selection instead of clearing it.
        m_csBiography = csBiography ?? m_csBiography;
        Redraw();
    }

    [Hears("EventBiographyStart", "EventBiographyQuestAccept", "EventBiographyQuestComplete")]
    protected override void Draw()
    {
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goBiographyItem,
            Data.BiographyList,
            DrawItem,
            m_csBiography,
            SelectBiography
        );
        if (ShowWork(m_csBiography != null))
            UpdateBiographyInfo(Get<Node>("FrameInfo"));
    }

    static void DrawItem(Node row, CsBiography csBiography)
    {
        var held = Manager.GetHeroBiography(csBiography.BiographyId);
        UI.DisplayItem(row.Get("ItemSlot"), csBiography.RequiredItem, false, 0);
        GetLabel(row, "TextTitle").Text = Text("A122_TXT_00001", csBiography.BiographyId);
        GetLabel(row, "TextName").Text = csBiography.Name;
        // The lock in the list means that the hero does not have the biography. The lock on the
        // page stays until it is completed.
        row.Get("ImageLock").Active = held == null;
        row.Get("ImageNotice").Active = held != null && CsBiographyManager.CheckBiographyNotice(held);
    }

    void UpdateBiographyInfo(Node info)
    {
        var held = Manager.GetHeroBiography(m_csBiography.BiographyId);
        // False both for a biography the hero does not have and for one still in progress.
        var bCompleted = held?.Completed == true;
        UI.DisplayItem(info.Get("ImageFrame/ItemSlot"), m_csBiography.RequiredItem, false, 0);
        GetLabel(info, "TextTitle").Text = Text("A122_TXT_00002", m_csBiography.BiographyId, m_csBiography.Name);
        info.Get("IconLock").Active = info.Get("TextLock").Active = !bCompleted;
        GetLabel(info, "TextLock").Text = Text("A122_TXT_00003");
        info.Get("TextContent").Active = bCompleted;
        GetLabel(info, "TextContent").Text = m_csBiography.Description;
        StartAnew(info, m_csBiography);
        GetLabel(info, "TextValueAcquisitionRoute").Text = m_csBiography.OpenConditionText;
        Rows.Fill(info.Get("FrameReward"), m_goItemSlot, m_csBiography.BiographyRewardList, (slot, reward) =>
        {
            UI.DisplayItem(slot, reward.ItemReward);
            slot.Get("ImageDim").Active = bCompleted;
        });

        // True when the last quest is done but the biography is not yet completed. With quests 1
        // to 3, a completed quest 3 qualifies, while a completed quest 2 or an unfinished quest 3
        // does not.
        var bWritten =
            held is { Completed: false, HeroBiograhyQuest: { Completed: true } last }
            && last.QuestNo >= m_csBiography.BiographyQuestList.Max(quest => quest.QuestNo);
        info.Get("ButtonFinish").Active = bWritten;
        // Start and Finish are never visible together, and a completed biography shows neither.
        // Start also appears for a biography the hero does not have, but is disabled there.
        info.Get("ButtonStart").Active = !bCompleted && !bWritten;
        UI.DisplayButtonInteractable(info.Get<Button>("ButtonStart"), held != null);
    }

    /// <summary>Shows the way to the current quest, or goes to the NPC who gives the first one.</summary>
    void OnClickBiographyStart()
    {
        var nId = m_csBiography.BiographyId;
        // Stops for a biography that the hero does not have or has already completed.
        if (Manager.GetHeroBiography(nId) is not { Completed: false } held)
            return;
        if (!GoTo.CanPlay(CsQuestKinds.Instance.Get(EnQuestType.Biography)))
            return;
        // Popups close only after both checks have passed, so a refused start leaves the page
        // open.
        Hub.OnEventCloseAllPopup();
        // Once a quest has been accepted, auto play finds the way. Before that there is no quest
        // to follow, so the hero walks to the NPC who starts quest 1.
        if (held.HeroBiograhyQuest != null)
            CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.Biography, nId, false);
        else if (m_csBiography.GetBiographyQuest(1)?.StartNpc is { } npc)
        {
            CsGameEventToIngame.Instance.OnEventNpcAutoMove(MyHero.Nation!.NationId, npc);
            GoTo.HasSetOut(EnAutoStateType.FindingPath);
            // The panel on the main screen that offered this biography is no longer needed. If it offers something else by now, leave it.
            if (nId == Manager.OpenedBiographyId)
                Hub.OnEventClosePanelBiography();
        }
    }
}
