/*
 * Shows three lists in three tabs, of which only the chosen one is filled. Draw switches the
 * frames and passes the tab's list to Fill, and it runs again when one of the events listed there
 * arrives. The buttons in the rows send commands through the blessing and present managers.
 * Because the answer comes later, the sender's name or the present concerned is kept in a field
 * until the matching OnEvent method uses it.
 */
namespace Mrvn;

/// <summary>Blessings and presents: blessings the hero has received, heroes he can bless, and presents to say thank you for.</summary>
public class CsPopupBless : Popup
{
    /// <summary>
    /// The names are also parts of node paths, such as ToggleBlessing and FrameRightBlessing, so
    /// renaming a value here breaks the lookup in the layout.
    /// </summary>
    enum EnPopupBless { Blessing, BlessingQuest, Present }

    /// <summary>
    /// The first two are numbers of blessings in the game data, whereas c_nDia is a type of money.
    /// That c_nDiaBlessing and c_nDia are both 2 doesn't make them interchangeable.
    /// </summary>
    const int c_nGoldBlessing = 1, c_nDiaBlessing = 2, c_nDia = 2, c_nMaxPresents = 99;

    Template m_goItemSlot64;
    Template m_goItemBlessing;
    Template m_goItemBlessingQuest;
    Template m_goItemPresent;
    EnPopupBless m_enTab;
    /// <summary>
    /// Whose blessing was accepted last, for the message shown when the reward arrives.
    /// </summary>
    string m_strSender = "";

    /// <summary>The present that was answered last.</summary>
    CsHeroReceivedPresent? m_csHeroReceivedPresent;

    static CsBlessingQuestManager Blessings => CsBlessingQuestManager.Instance;
    static CsPresentManager Presents => CsPresentManager.Instance;

    protected override object[] Sources => [Hub, Blessings, Presents];

    /// <summary>Whether there is anything to show.</summary>
    public static bool HasAny =>
        Blessings.HeroBlessingReceivedList.Count + Blessings.HeroBlessingQuestList.Count + Presents.CsHeroReceivedPresentList.Count > 0;

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A108_NAME_00007");
        // Opens the first tab that has something in it, or the blessings if all are empty. This
        // must be settled before the tabs are bound, because BindTab compares each tab with it to
        // decide which toggle starts switched on.
        m_enTab =
            Blessings.HeroBlessingReceivedList.Count > 0 ? EnPopupBless.Blessing
            : Blessings.HeroBlessingQuestList.Count > 0 ? EnPopupBless.BlessingQuest
            : Presents.CsHeroReceivedPresentList.Count > 0 ? EnPopupBless.Present : EnPopupBless.Blessing;
        BindTab(EnPopupBless.Blessing, "A108_BTN_00035", Blessings.SendBlessingDeleteAll);
        BindTab(EnPopupBless.BlessingQuest, "A108_BTN_00036", Blessings.SendBlessingQuestDeleteAll);
        BindTab(EnPopupBless.Present, "A108_BTN_00045", DeleteAllPresents);
    }

    void BindTab(EnPopupBless enTab, string strKey, Action deleteAll)
    {
        var toggle = Get<Toggle>("ImageBackground/FrameLeft/Toggle" + enTab);
        GetLabel(toggle.Node, "Text").Text = Text(strKey);
        Rows.Offer(toggle, enTab, enTab == m_enTab, chosen =>
        {
            m_enTab = chosen;
            Redraw();
        });
        var frame = FrameOf(enTab);
        GetLabel(frame, "Scroll View/Viewport/FrameEmpty/TextEmpty").Text = Text("A108_TXT_00023");
        GetLabel(frame, "ButtonDeleteAll/TextDeleteAll").Text = Text("A108_BTN_00038");
        Bind(frame.Get<Button>("ButtonDeleteAll"), deleteAll);
    }

    Node FrameOf(EnPopupBless enTab) => Get<Node>("ImageBackground/FrameRight" + enTab);

    [Hears(
        "EventBlessingDeleteAll",
        "EventBlessingQuestBlessingSend",
        "EventBlessingQuestDeleteAll",
        "EventBlessingQuestStarted",
        "EventBlessingReceived",
        "EventPresentReceived"
    )]
    protected override void Draw()
    {
        // Exactly one frame stays active, and Fill then works on that one.
        foreach (var enTab in Enum.GetValues<EnPopupBless>())
            FrameOf(enTab).Active = enTab == m_enTab;
        switch (m_enTab)
        {
            case EnPopupBless.Blessing:
                Fill(m_goItemBlessing, Blessings.HeroBlessingReceivedList, Config.BlessingListMaxCount, DrawBlessing);
                break;
            case EnPopupBless.BlessingQuest:
                Fill(m_goItemBlessingQuest, Blessings.HeroBlessingQuestList, Config.BlessingQuestListMaxCount, DrawQuest);
                break;
            case EnPopupBless.Present: Fill(m_goItemPresent, Presents.CsHeroReceivedPresentList, c_nMaxPresents, DrawPresent); break;
        }
    }

    /// <summary>
    /// Writes into the frame of the current tab, so the list and the template must belong to
    /// m_enTab. The maximum is only displayed next to the count; a longer list isn't cut.
    /// </summary>
    void Fill<T>(Template template, List<T> list, int nMax, Action<Node, T> draw)
    {
        var frame = FrameOf(m_enTab);
        Rows.Fill(frame.Get("Scroll View/Viewport/Content"), template, list, draw);
        frame.Get("Scroll View/Viewport/FrameEmpty").Active = list.Count == 0;
        GetLabel(frame, "TextCount").Text = Text("A108_TXT_01033", list.Count, nMax);
        var clear = frame.Get<Button>("ButtonDeleteAll");
        clear.Interactable = list.Count > 0;
        clear.Meaning = list.Count; // the player hasn't seen what has just arrived
    }

    // Received blessings

    void DrawBlessing(Node row, CsHeroBlessing blessing)
    {
        GetLabel(row, "TextDescription").Text = Text("A108_TXT_00022");
        GetLabel(row, "ButtonReward/TextReward").Text = Text("A108_BTN_00037");
        GetLabel(row, "TextContent").Text = Text(
            "A108_TXT_01032",
            blessing.SenderName,
            (blessing.Blessing.ReceiverGoldReward?.Value ?? 0).ToString("#,##0")
        );
        Bind(row.Get<Button>("ButtonReward"), () =>
        {
            // The name is kept only if the command was really sent. A refused press therefore
            // can't replace the name that belongs to an answer still on its way.
            if (Blessings.SendBlessingRewardReceive(blessing.InstanceId))
                m_strSender = blessing.SenderName;
        });
    }

    void OnEventBlessingRewardReceive()
    {
        Hub.OnEventToastMessage(EnToastType.Normal, Text("A108_TXT_02003", m_strSender));
        Redraw();
    }

    // Heroes to bless

    void DrawQuest(Node row, CsHeroBlessingQuest quest)
    {
        var level = quest.BlessingTargetLevel;
        GetLabel(row, "TextRewardGoldBlessing").Text = GetLabel(row, "TextRewardDiaBlessing").Text = Text("A108_TXT_00019");
        GetLabel(row, "TextTitleDiaBlessing").Text = Text("A108_TXT_00020");
        GetLabel(row, "TextAdditionalReward").Text = Text("A108_TXT_00021");
        GetLabel(row, "TextContentGoldBlessing").Text = Text("A108_TXT_01034", quest.TargetName, level.TargetHeroLevel);
        GetLabel(row, "TextContentDiaBlessing").Text = Text("A108_TXT_01035", level.ProspectQuestObjectiveLevel);
        DrawOffer(row, "Gold", Data.GetBlessing(c_nGoldBlessing), quest.Id, "A108_BTN_00039");
        // Gems also start a quest for the target, which is why only this offer is followed by an
        // additional reward for its owner.
        DrawOffer(row, "Dia", Data.GetBlessing(c_nDiaBlessing), quest.Id, "A108_BTN_00040");
        // There is room for only one.
        Rows.Fill(row.Get("FrameAdditionalReward"), m_goItemSlot64, level.ProspectQuestOwnerRewardList.TakeLast(1), (slot, reward) =>
            DrawItem(slot, reward.ItemReward)
        );
    }

    /// <summary>A blessing may give nothing back.</summary>
    static void DrawItem(Node slot, CsItemReward? reward)
    {
        // Without an item the slot is hidden, and the call below gets harmless defaults: no item,
        // not owned, a count of 0.
        slot.Active = reward?.Item != null;
        UI.DisplaySmallItemSlot(slot, reward?.Item, reward?.ItemOwned == true, reward?.ItemCount ?? 0);
    }

    static void DrawOffer(Node row, string strKind, CsBlessing? blessing, long lQuestId, string strKey)
    {
        if (blessing == null)
            return;
        DrawItem(row.Get($"ItemSlot{strKind}Blessing"), blessing.SenderItemReward);
        // The caption follows the slot, so DrawItem must have run first: if the blessing gives
        // nothing back, both disappear.
        row.Get($"TextReward{strKind}Blessing").Active = row.Get($"ItemSlot{strKind}Blessing").Active;
        GetLabel(row, $"Button{strKind}Blessing/Text{strKind}Blessing").Text = Text(strKey);
        GetLabel(row, $"Button{strKind}Blessing/Text{strKind}Value").Text = blessing.MoneyAmount.ToString("#,##0");
        Bind(row.Get<Button>($"Button{strKind}Blessing"), () => OnClickButtonBlessing(lQuestId, blessing));
    }

    static void OnClickButtonBlessing(long lQuestId, CsBlessing blessing)
    {
        var bDia = blessing.MoneyType == c_nDia;
        // Finds the key of the message that explains a refusal, or null if the blessing can be
        // sent. With gems, the price is checked first and then whether there is room for another
        // prospect quest: at a maximum of 5, a hero who owns 5 is refused however many gems he
        // has. With gold, only the price counts.
        var strWhyNot = bDia
            ? MyHero.Dia < blessing.MoneyAmount
                ? "A107_TXT_03002"
                : Blessings.HeroProspectQuestOwnerList.Count >= Config.OwnerProspectQuestListMaxCount
                    ? "A108_TXT_00024"
                    : null
            : MyHero.Gold < blessing.MoneyAmount ? "A107_TXT_03001" : null;
        if (strWhyNot == null)
            Blessings.SendBlessingQuestBlessingSend(lQuestId, blessing.BlessingId);
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text(strWhyNot));
    }

    // Presents

    void DrawPresent(Node row, CsHeroReceivedPresent present)
    {
        GetLabel(row, "TextNewPresent").Text = Text("A108_TXT_NEW_PRESENT");
        GetLabel(row, "TextDescription").Text = Text("A108_TXT_01038", present.SenderName, present.Present?.Name);
        GetLabel(row, "ButtonReply/Text").Text = Text("A108_BTN_00046");
        GetLabel(row, "ButtonPresent/Text").Text = Text("A108_BTN_00047");
        Bind(row.Get<Button>("ButtonReply"), () =>
        {
            // Remembered only if the reply was sent, since the answer removes exactly this present
            // from the list.
            if (Presents.SendPresentReply(present.SenderId))
                m_csHeroReceivedPresent = present;
        });
        Bind(row.Get<Button>("ButtonPresent"), () =>
        {
            if (Presents.WaitResponse)
                return; // the response will remove the present answered before
            // Nothing is sent yet. The present is remembered now because the window opened next
            // knows only the sender, and the present is removed once the gift has gone out.
            m_csHeroReceivedPresent = present;
            Hub.OnEventOpenPopupPresent(present.SenderId);
        });
    }

    void DeleteAllPresents()
    {
        Presents.DeleteAllHeroReceivedPresentList();
        // Called directly, because the list is emptied here and no answer event is awaited, unlike
        // with the two lists of blessings.
        AfterPresent();
    }

    /// <summary>The thank-you present has been sent, so close the window for choosing one.</summary>
    void OnEventPresentSend()
    {
        // The window is closed only if a present from this list is being answered. If none is
        // remembered, it is left alone.
        if (m_csHeroReceivedPresent != null && CsUIManager.Instance.Get<CsPopupPresent>() is var popup && popup != null)
            popup.Close();
        OnEventPresentReply();
    }

    void OnEventPresentReply()
    {
        Presents.RemoveHeroReceivedPresentList(m_csHeroReceivedPresent);
        // Forgotten once it is removed, so that a present sent later for another reason isn't
        // taken for an answer to this one.
        m_csHeroReceivedPresent = null;
        AfterPresent();
    }

    void AfterPresent()
    {
        // The button that leads to the presents lies outside this popup and has to be told that
        // the list has changed.
        Hub.OnEventCheckPresentButtonDisplay();
        Redraw();
    }
}
