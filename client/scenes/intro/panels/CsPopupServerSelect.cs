/*
 * Drives a chain of columns in which switching on a toggle fills the next one. Show calls
 * SetRegionList, which switches on a region; its event runs OnValueChangedRegion and SetGroupList,
 * which switches on a group or "my servers", and OnValueChangedGroup then shows the matching list.
 * The chosen region and group ids are kept in the intro, where the later steps read them, so each
 * handler stores its id before it fills anything. FillRows builds the lists, and SwitchOn starts
 * each link of the chain.
 */
namespace Mrvn;

/// <summary>
/// Selects a game server: regions, the groups of a region, and the servers of a group or those on which the player has heroes. Each choice
/// fills the next column.
/// </summary>
public partial class CsPopupServerSelect : CsIntroView
{
    const string KeyTextWelcome = "TextWelcome";
    const string KeyButtonClose = "ButtonClose";
    const string KeyTextState1 = "TextState1";
    const string KeyTextState2 = "TextState2";
    const string KeyTextState3 = "TextState3";
    const string KeyTextState4 = "TextState4";
    const string KeyTextName = "TextName";
    const string KeyTextPreparing = "TextPreparing";
    const string KeyImageIconPreparing = "ImageIconPreparing";
    const string KeyLeftToggles = "LeftToggles";
    const string KeyRightDisplay = "RightDisplay";
    const string KeyRegionContent = "RegionContent";
    const string KeyGroupContent = "GroupContent";
    const string KeyToggleMyServer = "ToggleMyServer";
    const string KeyTextMyServerName = "TextMyServerName";
    const string KeyImageMyServerLabel = "ImageMyServerLabel";
    const string KeyDisplay0 = "Display0";
    const string KeyDisplay1 = "Display1";
    const string KeyTextNotServer1 = "TextNotServer1";
    const string KeyTextNotServer2 = "TextNotServer2";
    const string KeyButtonRecentServer = "ButtonRecentServer";
    const string KeyTextRecentServerName = "TextRecentServerName";
    const string KeyImageRecentServerState = "ImageRecentServerState";
    const string KeyRecentServerCharacters = "RecentServerCharacters";
    const string KeyMyServerListContent = "MyServerListContent";
    const string KeyServerListContent = "ServerListContent";
    const string KeyTextRecentServer = "TextRecentServer";
    const string KeyTextRetentionServer = "TextRetentionServer";

    /// <summary>The "my servers" entry in the list of groups.</summary>
    const int c_nMyServers = -1;

    Label m_textWelcome;
    Button m_buttonClose;
    Label m_textState1;
    Label m_textState2;
    Label m_textState3;
    Label m_textState4;
    Label m_textName;
    Label m_textPreparing;
    Node m_goPreparing;
    Node m_goLeftToggles;
    Node m_goRightDisplay;
    Node m_trRegionContent;
    Node m_trGroupContent;
    Toggle m_toggleMyServer;
    Label m_textMyServerName;
    Node m_goMyServerLabel;
    Node m_goDisplay0;
    Node m_goDisplay1;
    Label m_textNotServer1;
    Label m_textNotServer2;
    Button m_buttonRecentServer;
    Label m_textRecentServerName;
    Image m_imageRecentServerState;
    Node m_trRecentServerCharacters;
    Node m_trMyServerListContent;
    Node m_trServerListContent;
    Label m_textRecentServer;
    Label m_textRetentionServer;

    protected override string Label => "PopupServer";

    protected override Button? Away => m_buttonClose;

    protected override void FindParts()
    {
        (m_textWelcome, m_textName, m_buttonClose) = (Part<Label>(KeyTextWelcome), Part<Label>(KeyTextName), Part<Button>(KeyButtonClose));
        (m_textState1, m_textState2) = (Part<Label>(KeyTextState1), Part<Label>(KeyTextState2));
        (m_textState3, m_textState4) = (Part<Label>(KeyTextState3), Part<Label>(KeyTextState4));
        (m_textPreparing, m_goPreparing) = (Part<Label>(KeyTextPreparing), Part(KeyImageIconPreparing));
        (m_goLeftToggles, m_goRightDisplay) = (Part(KeyLeftToggles), Part(KeyRightDisplay));
        (m_trRegionContent, m_trGroupContent) = (Part(KeyRegionContent), Part(KeyGroupContent));
        m_toggleMyServer = Part<Toggle>(KeyToggleMyServer);
        (m_textMyServerName, m_goMyServerLabel) = (Part<Label>(KeyTextMyServerName), Part(KeyImageMyServerLabel));
        (m_goDisplay0, m_goDisplay1) = (Part(KeyDisplay0), Part(KeyDisplay1));
        (m_textNotServer1, m_textNotServer2) = (Part<Label>(KeyTextNotServer1), Part<Label>(KeyTextNotServer2));
        (m_buttonRecentServer, m_textRecentServerName) = (Part<Button>(KeyButtonRecentServer), Part<Label>(KeyTextRecentServerName));
        (m_imageRecentServerState, m_trRecentServerCharacters) = (Part<Image>(KeyImageRecentServerState), Part(KeyRecentServerCharacters));
        (m_trMyServerListContent, m_trServerListContent) = (Part(KeyMyServerListContent), Part(KeyServerListContent));
        (m_textRecentServer, m_textRetentionServer) = (Part<Label>(KeyTextRecentServer), Part<Label>(KeyTextRetentionServer));
        // Comes last, because it writes to labels assigned above.
        SetFixedTexts();
    }

    void SetFixedTexts()
    {
        SetText(m_textWelcome, "A01_TXT_00045");
        SetText(m_textState1, "A01_TXT_00002");
        SetText(m_textState2, "A01_TXT_00003");
        SetText(m_textState3, "A01_TXT_00004");
        SetText(m_textState4, "A01_TXT_00042");
        SetText(m_textName, "A01_NAME_00004");
        SetText(m_textPreparing, "A01_TXT_00056");
        SetText(m_textMyServerName, "A01_BTN_00007");
        SetText(m_textRecentServer, "A01_TXT_00005");
        SetText(m_textRetentionServer, "A01_TXT_00006");
    }

    public void Show()
    {
        if (!HasIntro())
            return;
        BindButton(m_buttonClose, m_intro.OnClickClosePopupSelectServer);
        SetRegionList();
    }

    /// <summary>
    /// Fills one child per record, named after its id. Existing children are reused and surplus ones hidden; those before nFrom are left
    /// alone.
    /// </summary>
    static void FillRows<T>(
        Node trList,
        string strTemplate,
        IEnumerable<T> records,
        Func<T, string> nameOf,
        Action<Node, T> fill,
        int nFrom = 0
    )
    {
        // The template may be null: existing children are still filled, and the loop ends only
        // when a new row would be needed.
        var template = CsRes.Load<Template>(strTemplate);
        var nRow = nFrom;
        foreach (var record in records)
        {
            // With nFrom 1 and three records, children 1 to 3 are filled, missing ones are created
            // from the template, and child 0 stays as it is.
            var row = nRow < trList.Children.Length ? trList.Children[nRow] : template?.Create(trList);
            if (row == null)
                return;
            row.Name = nameOf(record);
            row.Active = true;
            fill(row, record);
            nRow++;
        }
        // Clearing the name matters as much as hiding the row: RowOf looks rows up by name and
        // would otherwise find one left from another region.
        for (; nRow < trList.Children.Length; nRow++)
            (trList.Children[nRow].Name, trList.Children[nRow].Active) = ("", false);
    }

    void SetRegionList()
    {
        var regions = m_intro.m_listCsGameServerRegion;
        // A null list and an empty one both count as "preparing", and the popup then stops before
        // any row is looked up.
        DisplayPreparingMessage(regions is not { Count: > 0 });
        if (regions is not { Count: > 0 })
            return;
        FillRows(m_trRegionContent, "GUI/Intro/ServerRegionToggle", regions, region => $"{region.RegionId}", SetRegion);
        // FindIndex gives -1 if there is no last server or its region is not listed, and Max turns
        // that into 0, the first region.
        var nRegion = Math.Max(0, regions.FindIndex(region => region.RegionId == LastGroup?.RegionId));
        SwitchOn(m_trRegionContent, m_trRegionContent.Children[nRegion].Get<Toggle>());
    }

    /// <summary>
    /// Looked up anew on each access, so it follows the intro's current data. Callers must expect
    /// null, which also makes LastGroup null.
    /// </summary>
    CsGameServer? LastServer => m_intro.GetGameServer(m_intro.LastVirtualGameServerId);
    CsGameServerGroup? LastGroup => LastServer is { } server ? m_intro.GetGameServerGroup(server.GroupId) : null;

    // Raises the event even if the toggle was already on, because the next column must be filled.
    static void SwitchOn(Node trList, Toggle toggle)
    {
        // The others go off without events, so their handlers neither run nor play sounds. The
        // chosen toggle goes off too, which makes the assignment below a change even if it was on.
        foreach (var other in trList.FindAll<Toggle>())
            other.SetSilently(false);
        toggle.On = true;
        ScrollTo(trList, toggle.Node);
    }

    void DisplayPreparingMessage(bool bPreparing)
    {
        (m_goLeftToggles.Active, m_goRightDisplay.Active) = (!bPreparing, !bPreparing);
        m_goPreparing.Active = bPreparing;
    }

    void SetRegion(Node row, CsGameServerRegion region)
    {
        var label = row.Get<Label>("TextRegionName");
        Write(label, region.Name);
        // Grey is set here because SwitchOn turns the other toggles off silently, so their
        // handlers don't reset the colour of a reused row.
        label.Color = UI.ColorGray;
        row.Get<Toggle>().Changed.Set(bOn => OnValueChangedRegion(bOn, region, label));
    }

    public void OnValueChangedRegion(bool bOn, CsGameServerRegion region, Label label)
    {
        label.Color = bOn ? Color.White : UI.ColorGray;
        // A region being switched off only loses its highlight; the one switched on fills the next
        // column.
        if (!bOn)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        // Stored before the groups are filled, because that can lead straight to SetMyList, which
        // reads it.
        m_intro.m_nSelectedServerRegionId = region.RegionId;
        SetGroupList(region);
    }

    void SetGroupList(CsGameServerRegion region)
    {
        var groups = region.GameServerGroupList;
        // The other regions must remain selectable.
        m_goPreparing.Active = groups.Count == 0;
        // Only the groups and the right-hand side are hidden for an empty region; the rest of the
        // left side stays.
        m_goRightDisplay.Active = m_trGroupContent.Active = groups.Count > 0;
        if (groups.Count == 0)
            return;
        SetText(m_textMyServerName, "A01_BTN_00007");
        m_goMyServerLabel.Active = false;
        m_toggleMyServer.Changed.Set(_ => OnValueChangedGroup(m_toggleMyServer, c_nMyServers));
        // Starts at child 1, so that child 0 is not overwritten by a group.
        FillRows(m_trGroupContent, "GUI/Intro/ServerPopupLeftToggles", groups, group => $"{group.GroupId}", SetGroup, nFrom: 1);
        // Needs the rows filled above, because FirstChoice finds them by group id.
        SwitchOn(m_trGroupContent, FirstChoice(region));
    }

    void SetGroup(Node row, CsGameServerGroup group)
    {
        Write(row.Get<Label>("TextServerName"), group.Name);
        row.Get<Node>("ImageLabel").Active = group.Recommendable;
        SetText(row.Get<Label>("ImageLabel/Text"), "A01_TXT_00057");
        var toggle = row.Get<Toggle>();
        // The event's value is ignored, since OnValueChangedGroup reads the toggle itself; "my
        // servers" can therefore share that handler.
        toggle.Changed.Set(_ => OnValueChangedGroup(toggle, group.GroupId));
    }

    /// <summary>
    /// The initial choice in a region: the last server's group or "my servers", otherwise a recommended group, otherwise the first one.
    /// </summary>
    Toggle FirstChoice(CsGameServerRegion region)
    {
        // Before a server is selected, the last group's row wins if this region has one. Once a
        // server is selected, "my servers" wins, but only in the last server's region. For
        // example, if the last group is 12 in region 1 and region 2 has no such group, opening
        // region 2 falls through to the recommended group.
        if (LastGroup is { } last)
            if (m_intro.m_csGameServerSelected == null && RowOf(last) is var row && row != null)
                return row;
            else if (m_intro.m_csGameServerSelected != null && last.RegionId == region.RegionId)
                return m_toggleMyServer;
        // Index 0 is valid because SetGroupList returns early for a region without groups.
        var recommended = region.GameServerGroupList.Find(group => group.Recommendable) ?? region.GameServerGroupList[0];
        return m_trGroupContent.Get<Toggle>($"{recommended.GroupId}");
    }

    Toggle? RowOf(CsGameServerGroup group) => m_trGroupContent.Find<Toggle>($"{group.GroupId}");

    public void OnValueChangedGroup(Toggle toggle, int nGroupId)
    {
        // Switching to another group also raises the event of the one going off, which must not
        // replace the stored id.
        if (!toggle.On)
            return;
        // SetServerList reads this id, so it must be stored before the display is filled.
        m_intro.m_nSelectedServerGroupId = nGroupId;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        // c_nMyServers is -1, so the sign alone tells the player's own list from a real group.
        ShowRightDisplay(nGroupId >= 0);
    }

    void ShowRightDisplay(bool bGroup)
    {
        (m_goDisplay0.Active, m_goDisplay1.Active) = (!bGroup, bGroup);
        if (bGroup)
            SetServerList();
        else
            SetMyList();
        // Comes after filling, so that the scrolling applies to the new rows.
        ScrollTo(bGroup ? m_trServerListContent : m_trMyServerListContent);
    }
}
