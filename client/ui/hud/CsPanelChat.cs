namespace Mrvn;

/// <summary>
/// The chat of the main screen: a small chat with the latest messages that is always visible, and a window with channels that opens when it
/// is clicked. <see cref="CsUIData.AddChattingMessage"/> keeps all messages; the window rebuilds its list from there each time.
/// </summary>
public partial class CsPanelChat : HudPanel
{
    /// <summary>The channel that shows all messages. It can't be written to.</summary>
    const int c_nAll = 0;

    const int c_nWhispers = (int)EnChattingType.OneToOne;
    const string c_strBack = "ImageBackGround/";

    /// <summary>Everything that can appear beside the list of channels; each channel shows some of it.</summary>
    static readonly string[] s_astrPart =
    [
        "ScrollViewChat",
        "TextFriendList",
        "TextOneToOneChattingList",
        "TextNoSend",
        "InputChat",
        "ButtonSpeaker",
        "ButtonChattingList",
        "ButtonFriendList",
        "ButtonSmallFriendList",
    ];

    Node m_trPopupChat;
    Node m_trPopupMiniChat;
    int m_nChannel;

    /// <summary>The partner of the open private conversation, if any.</summary>
    Guid m_guidTargetHeroId;

    /// <summary>The player only wants to say something, and steers the hero again with the next key.</summary>
    bool m_bOpenedByKey;

    /// <summary>The chat window is open.</summary>
    public static bool IsWindowOpen => CsUIManager.Instance.Get<CsPanelChat>() is var panel && panel != null && panel.IsOpenChat;

    protected override object[] Sources =>
        [Hub, CsTrueHeroQuestManager.Instance, CsGuildManager.Instance, CsFriendManager.Instance, CsJobChangeManager.Instance];

    bool IsOpenChat => m_trPopupChat.Active;
    bool IsListOfWhispers => m_nChannel == c_nWhispers && m_guidTargetHeroId == default;

    protected override void InitializeUI()
    {
        (m_trPopupChat, m_trPopupMiniChat) = (Get<Node>("PopupChat"), Get<Node>("PopupMiniChat"));
        Bind(m_trPopupMiniChat.Get<Button>(), OnClickChatOpen);
        Bind(m_trPopupChat.Get<Button>("ButtonCancel"), OnClickChatClose);
        Bind(m_trPopupChat.Get<Button>(c_strBack + "ImageTop/ButtonExit"), OnClickChatClose);
        EscapeKey.ClosesAside(m_trPopupChat, OnClickChatClose);
        GetLabel(m_trPopupMiniChat, "TextHint").Text = Text("A34_TXT_CHAT");
        InitializeTexts();
        InitializeBubbles();
        InitializeWriting();
        InitializeNews();
        for (var i = c_nAll; i <= c_nWhispers; i++)
            InitializeChannel(i);
        Bind(Part("ButtonChattingList").Get<Button>(), () => ShowChannel(c_nWhispers));
        Bind(Part("ButtonFriendList").Get<Button>(), OnClickFriendList);
        Bind(Part("ButtonSmallFriendList").Get<Button>(), OnClickFriendList);
        ShowChannel(c_nAll);
    }

    Node Part(string strName) => m_trPopupChat.Get(c_strBack + strName);

    void InitializeTexts()
    {
        foreach (var (strLabel, strTextKey) in (ReadOnlySpan<(string, string)>)
        [
            ("ImageTop/TextBubble", "A34_TXT_00009"), ("TextFriendList", "A34_TXT_00005"),
            ("TextFriendList/TextNoFriend", "A34_TXT_00006"),
            ("TextOneToOneChattingList", "A34_TXT_00010"),
            ("TextOneToOneChattingList/TextNoOneToOneChatting", "A34_TXT_00004"), ("TextNoSend", "A34_TXT_00001"),
            ("InputChat/InputField/Placeholder", "A34_TXT_00002"),
            ("ButtonChattingList/Text", "A34_BTN_00003"),
            ("ButtonFriendList/Text", "A34_BTN_00002"),
        ])
            GetLabel(m_trPopupChat, c_strBack + strLabel).Text = Text(strTextKey);
    }

    // Opening and closing

    /// <summary>
    /// The channel stays as it was. But the key is for saying something, so it leads from the list of all channels to the only one in which
    /// every hero can always write. Whom a whisper is meant for, only the player knows.
    /// </summary>
    void OnClickChatOpen()
    {
        m_bOpenedByKey = m_trPopupMiniChat.Get<Shortcut>().IsPressing;
        (m_trPopupChat.Active, m_trPopupMiniChat.Active) = (true, false);
        if (m_bOpenedByKey && m_nChannel == c_nAll)
            ShowChannel((int)EnChattingType.Nation);
        else
            ChannelSetting();
    }

    /// <summary>A whisper ends here too. Somebody else may whisper next, and the answer mustn't go to the last partner.</summary>
    void OnClickChatClose()
    {
        (m_trPopupChat.Active, m_trPopupMiniChat.Active) = (false, true);
        RemoveAllChatMessage();
        ScrollToEnd(MiniList);
        ForgetWriting();
        m_guidTargetHeroId = default;
    }

    void OnEventCloseAllPopup()
    {
        if (IsOpenChat)
            OnClickChatClose();
    }

    // Channels

    Toggle ChannelToggle(int nChannel) => m_trPopupChat.Get<Toggle>($"{c_strBack}ChatChannel/Toggle{nChannel}");

    void InitializeChannel(int nChannel)
    {
        var toggle = ChannelToggle(nChannel);
        GetLabel(toggle.Node, "Label").Text =
            nChannel == c_nAll ? Text("A34_BTN_00001") : Data.GetChattingType((EnChattingType)nChannel)?.Name ?? "";
        toggle.Changed.Set(bOn =>
        {
            // Clicking the whisper channel again returns to the list of conversations.
            if (!bOn || nChannel == m_nChannel && nChannel != c_nWhispers)
                return;
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            ShowChannel(nChannel);
        });
    }

    void ShowChannel(int nChannel, Guid guidPartner = default)
    {
        if (m_guidTargetHeroId != default && m_guidTargetHeroId != guidPartner)
            ForgetWriting(); // nobody else must read what was meant for one hero
        (m_nChannel, m_guidTargetHeroId) = (nChannel, guidPartner);
        for (var i = c_nAll; i <= c_nWhispers; i++)
            ChannelToggle(i).SetSilently(i == nChannel);
        ChannelSetting();
    }

    void ChannelSetting()
    {
        RemoveAllChatMessage();
        ShowParts(m_nChannel switch
        {
            c_nAll => ["ScrollViewChat", "TextNoSend"],
            (int)EnChattingType.World => ["ScrollViewChat", "InputChat", "ButtonSpeaker"],
            c_nWhispers when IsListOfWhispers => ["TextOneToOneChattingList", "ButtonFriendList"],
            c_nWhispers => ["ScrollViewChat", "InputChat", "ButtonChattingList", "ButtonSmallFriendList"],
            _ => ["ScrollViewChat", "InputChat"],
        });
        GetLabel(m_trPopupChat, c_strBack + "ImageTop/TextName").Text = PartnerName ?? Text("A34_TXT_CHAT");
        if (!IsOpenChat)
            return;
        DisplaySpeaker();
        DisplayChannelMessage();
        DisplayOneToOne();
    }

    void ShowParts(params string[] parts)
    {
        foreach (var strPart in s_astrPart)
            Part(strPart).Active = parts.Contains(strPart) && (!strPart.EndsWith("FriendList") || MenuButtons.Exists(EnMenuId.Friend));
    }

    // Speech bubbles above heroes: the name plates read this setting

    static string BubbleKey => CsConfiguration.Instance.PlayerPrefsKeyChattingBubble;

    void InitializeBubbles()
    {
        if (!Settings.Has(BubbleKey))
            Settings.Set(BubbleKey, 1);
        InitializeBubble("ToggleBubbleOn", "PUBLIC_BTN_ON", true);
        InitializeBubble("ToggleBubbleOff", "PUBLIC_BTN_OFF", false);
    }

    void InitializeBubble(string strToggle, string strTextKey, bool bShow)
    {
        var toggle = m_trPopupChat.Get<Toggle>($"{c_strBack}ImageTop/TextBubble/{strToggle}");
        GetLabel(toggle.Node, "Label").Text = Text(strTextKey);
        toggle.SetSilently(Settings.GetInt(BubbleKey) == 1 == bShow);
        toggle.Changed.Set(bOn =>
        {
            if (!bOn)
                return;
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            Settings.Set(BubbleKey, bShow ? 1 : 0);
        });
    }
}
