/*
 * Lists the hero's friends and lets him whisper to them, invite them or delete several at once.
 * Showing the page requests the list, and the events Draw hears rebuild the rows. Two fields shape
 * those rows: m_bDelete decides whether a row acts as a button or as a toggle, and the set of ids
 * remembers the selection while rows are refilled. OnEventSelectFriendDelete sends that set to the
 * manager. FriendRow draws the part of a row that isn't specific to this page.
 */
namespace Mrvn;

/// <summary>The friends list. Clicking a friend opens his options, or selects him while friends are being deleted.</summary>
public class CsPopupFriend : CsPopupSub
{
    Template m_goToggleFriendItem;
    bool m_bDelete;
    /// <summary>
    /// Holds ids rather than rows or friends, so a selection outlives both a refill of the rows and
    /// a newly received list.
    /// </summary>
    readonly HashSet<Guid> m_setSelectDeleteFriendId = [];

    static CsFriendManager Friends => CsFriendManager.Instance;

    protected override object[] Sources => [Hub, Friends, CsJobChangeManager.Instance];

    protected override void InitializeUI() => GetLabel("NoFriend/TextNoFriend").Text = Text("A108_TXT_00025");

    /// <summary>The server doesn't report who comes online, so request the list each time it is shown.</summary>
    protected override void Shown()
    {
        base.Shown();
        Friends.SendFriendList();
    }

    [Hears(
        "EventFriendList",
        "EventFriendDelete",
        "EventFriendApplicationAccept",
        "EventFriendApplicationAccepted",
        "EventBlacklistEntryAdd",
        "EventHeroJobChanged"
    )]
    protected override void Draw()
    {
        // Drops selected ids that are no longer friends before the rows are drawn; otherwise they
        // would still count as a selection and be sent with the next deletion.
        m_setSelectDeleteFriendId.RemoveWhere(guidId => Friends.GetFriend(guidId) == null);
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goToggleFriendItem, Friends.FriendList, DrawFriend);
        Get<Node>("NoFriend").Active = Friends.FriendList.Count == 0;
    }

    void DrawFriend(Node row, CsFriend friend)
    {
        FriendRow.Draw(row, friend.Job, friend.Level, friend.Name, friend.BattlePower, friend.Nation);
        row.Get("ImageLogin").Active = true;
        UI.SetImage(row.Get("ImageLogin"), friend.IsLoggedIn ? "GUI/PopupFriend/ico_online" : "GUI/PopupFriend/ico_offline");
        GetLabel(row, "ImageLogin/Text").Text = Text(friend.IsLoggedIn ? "A108_TXT_01006" : "A108_TXT_01028");
        BindDeed(row, "ButtonWhisper", "A108_BTN_00013", CsUIData.HasChat, () => Hub.OnEventOpenOneToOneChat(friend.Id));
        BindDeed(row, "ButtonParty", "A108_BTN_00014", true, () => CsCommandEventManager.Instance.Invite(friend.Id));
        // The button stays visible for a friend of another nation but can't be used. A hero
        // without a nation matches nobody.
        UI.DisplayButtonInteractable(row.Get<Button>("ButtonParty"), friend.Nation.NationId == MyHero.Nation?.NationId);
        var background = row.Get<Button>("Background");
        Bind(background, () => Hub.OnEventOpenFriendRefernce(friend));
        // Button and toggle cover the same row, so exactly one of them reacts: the button in
        // normal mode, the toggle in delete mode.
        background.Interactable = background.Enabled = !m_bDelete;
        var toggle = row.Get<Toggle>();
        // Restores the tick from the set without reporting a change, since this is a redraw and
        // not the player's choice.
        toggle.SetSilently(m_setSelectDeleteFriendId.Contains(friend.Id));
        toggle.Interactable = m_bDelete;
        toggle.Changed.Set(bOn => OnValueChangedFriendItem(bOn, friend));
    }

    static void BindDeed(Node row, string strButton, string strTextKey, bool bShow, Action deed)
    {
        row.Get(strButton).Active = bShow;
        GetLabel(row, strButton + "/Text").Text = Text(strTextKey);
        Bind(row.Get<Button>(strButton), deed);
    }

    void OnValueChangedFriendItem(bool bOn, CsFriend friend)
    {
        // Add returns false for an id already in the set, so the sound plays only when a friend is
        // newly selected.
        if (!bOn)
            m_setSelectDeleteFriendId.Remove(friend.Id);
        else if (m_setSelectDeleteFriendId.Add(friend.Id))
            UI.PlayUISound(EnUISoundType.ToggleGroup);
    }

    /// <summary>The bar beside the page has switched between normal and delete mode. Both start without a selection.</summary>
    void OnEventFriendAdd(bool bAdd)
    {
        // The argument is true for normal mode, hence the negation.
        m_bDelete = !bAdd;
        m_setSelectDeleteFriendId.Clear();
    }

    void OnEventSelectFriendDelete()
    {
        // An empty selection sends nothing. The set isn't cleared here; ids leave it in Draw, once
        // the manager no longer knows them as friends.
        if (m_setSelectDeleteFriendId.Count > 0)
            Friends.SendFriendDelete([.. m_setSelectDeleteFriendId]);
    }
}

/// <summary>A row for a hero, shared by the lists of friends and of recent companions.</summary>
static class FriendRow
{
    static CsUIData UI => CsUIData.Instance;

    public static void Draw(Node row, CsJob csJob, int nLevel, string strName, long lBattlePower, CsNation csNation)
    {
        UI.SetImage(row.Get("ImageJobIcon"), $"GUI/Common/ico_small_emblem_off_{csJob.JobId}");
        UI.SetText(row.Get("TextLevelName"), CsConfiguration.Instance.GetString("A108_TXT_01004", nLevel, strName), false);
        UI.SetText(
            row.Get("TextBattlePower"),
            CsConfiguration.Instance.GetString("A108_TXT_01027", lBattlePower.ToString("#,##0")),
            false
        );
        UI.SetImage(row.Get("ImageNation"), $"GUI/Common/ico_nation{csNation.NationId}");
        UI.SetText(row.Get("ImageNation/TextNation"), csNation.Name, false);
        // The row template also carries these two buttons, which are turned off here for whoever
        // draws the row.
        foreach (var strRest in (string[])["ButtonTeam", "ButtonFriendApply"])
            row.Get(strRest).Active = false;
    }
}
