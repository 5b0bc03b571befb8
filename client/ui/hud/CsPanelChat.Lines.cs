namespace Mrvn;

// Messages in the chat window and in the small chat. Each is a single text that wraps. If it has a link, clicking it anywhere follows the
// link.
public partial class CsPanelChat
{
    /// <summary>More would slow down opening the chat, and nobody reads that far back.</summary>
    const int c_nLines = 100;

    const string c_strContent = "Viewport/Content";

    // Set by the template.
    Template m_goMessageItem;
    Template m_goMessageItemMy;
    Template m_goMessageItemSimple;
    Template m_goMessageItemMiniSimple;

    ScrollView MessageList => Part("ScrollViewChat").Get<ScrollView>();
    ScrollView MiniList => m_trPopupMiniChat.Get<ScrollView>("Scroll View");

    void OnEventChattingMessageReceived(CsChattingMessage message)
    {
        AddLine(message);
        AddMiniLine(message);
        if (message.Sender!.HeroId == MyHero.HeroId)
            Remember(message);
        DisplayOneToOne();
    }

    /// <summary>
    /// Whether the open channel shows the message. For whispers only the current partner's, otherwise a reply could go to the wrong hero.
    /// </summary>
    bool IsListed(CsChattingMessage message) =>
        m_nChannel == c_nAll ? message.NoticeType != EnNoticeType.Party
        : m_nChannel == c_nWhispers ? message.Partner?.HeroId == m_guidTargetHeroId
        : message.ChattingType == m_nChannel;

    void DisplayChannelMessage()
    {
        if (IsListOfWhispers)
            return;
        foreach (var message in UI.ChattingMessageList.Where(IsListed).TakeLast(c_nLines).ToArray())
            CreateLine(message);
        ScrollToEnd(MessageList);
    }

    /// <summary>Adds a new message. A player who has scrolled up stays there, unless the message is his own.</summary>
    void AddLine(CsChattingMessage message)
    {
        if (!IsOpenChat || IsListOfWhispers || !IsListed(message))
            return;
        var list = MessageList;
        var bFollow = IsAtEnd(list) || message.Sender?.HeroId == MyHero.HeroId;
        CreateLine(message);
        RemoveOldest(list, c_nLines);
        if (bFollow)
            ScrollToEnd(list);
    }

    static bool IsAtEnd(ScrollView list) =>
        list.Vertical < .01f || list.Get<Node>("Viewport").Rect.Height >= .9f * list.Get<Node>(c_strContent).Rect.Height;

    static void RemoveOldest(ScrollView list, int nLines)
    {
        var lines = list.Get<Node>(c_strContent).Children;
        foreach (var line in lines.Take(lines.Length - nLines))
            line.DestroyNow();
    }

    void RemoveAllChatMessage() => MessageList.Get<Node>(c_strContent).ClearNow();

    /// <summary>Scrolls once the new messages have been laid out.</summary>
    void ScrollToEnd(ScrollView list) => Run(FixVerticalScrollPositionRoutine(list));

    static IEnumerator<Wait> FixVerticalScrollPositionRoutine(ScrollView list)
    {
        yield return Wait.EndOfFrame;
        list.Vertical = 0;
        yield return Wait.EndOfFrame; // the scrollbar has taken some room, so a line may be longer now
        list.Vertical = 0;
    }

    void CreateLine(CsChattingMessage message)
    {
        var content = MessageList.Get<Node>(c_strContent);
        if (message.NoticeType == EnNoticeType.SystemMessage)
            CreateSystemChattingMessage(content, message);
        else if (message.NoticeType != EnNoticeType.None)
            Write(m_goMessageItemSimple.Create(content), "TextArea", NoticeOf(message), LinkOf(message));
        else if (message.Sender!.HeroId == MyHero.HeroId)
            CreateMyMessage(content, message);
        else
            CreateOthersMessage(content, message, message.Sender);
    }

    static string Hour(CsChattingMessage message) => message.DateTime.Hour.ToString("00");
    static string Minute(CsChattingMessage message) => message.DateTime.Minute.ToString("00");

    void CreateMyMessage(Node content, CsChattingMessage message)
    {
        var line = m_goMessageItemMy.Create(content);
        GetLabel(line, c_strBack + "Chat/TextInfo").Text = Text(
            "A34_TXT_01002",
            Hour(message),
            Minute(message),
            message.Sender!.Name,
            message.ChatType?.ColorCode,
            message.ChatType?.Name
        );
        Write(line, c_strBack + "Chat/TextArea", message.ChattingMessage, LinkOf(message));
    }

    void CreateOthersMessage(Node content, CsChattingMessage message, CsSimpleHero sender)
    {
        var line = m_goMessageItem.Create(content, "Message" + sender.HeroId);
        var emblem = line.Get(c_strBack + "Emblem/ImageEmblem");
        ShowEmblem(line, sender.JobId);
        ShowImage(emblem.Get("ImageNation"), sender.Nation == null ? null : "GUI/Common/ico_mini_nation" + sender.Nation.NationId);
        emblem.Get("ImageEmperor").Active = sender.NoblesseId == 1;
        Bind(emblem.Get<Button>(), () => Hub.OnEventOpenUserReference(sender));
        Bind(line.Get<Button>(c_strBack + "Chat/ButtonName"), () => Hub.OnEventOpenUserReference(sender));
        GetLabel(line, c_strBack + "Chat/ButtonName/TextInfo").Text =
            Text("A34_TXT_01001", message.ChatType?.ColorCode, message.ChatType?.Name, sender.Name, Hour(message), Minute(message));
        Write(line, c_strBack + "Chat/TextArea", message.ChattingMessage, LinkOf(message));
    }

    /// <summary>Without a link, clicks go to whatever is behind the text.</summary>
    static void Write(Node line, string strArea, string strText, Action? link)
    {
        var area = line.Get<Button>(strArea);
        GetLabel(area.Node, "Text").Text = strText;
        area.Enabled = link != null;
        if (link != null)
            Bind(area, link);
    }

    Action? LinkOf(CsChattingMessage message) => message.ChattingLink is { } link ? () => OnClickItemInfo(link) : NoticeLinkOf(message);

    // The small chat

    /// <summary>Messages to the whole world are shown once in a bar of their own.</summary>
    static bool RunsThrough(CsChattingMessage message) =>
        message is { NoticeType: EnNoticeType.None, ChattingType: (int)EnChattingType.World };

    void AddMiniLine(CsChattingMessage message)
    {
        if (RunsThrough(message))
        {
            RunWorldMessage(MiniTextOf(message));
            return;
        }
        var (line, link) = (m_goMessageItemMiniSimple.Create(MiniList.Get<Node>(c_strContent)), LinkOf(message));
        Write(
            line,
            "TextArea",
            MiniTextOf(message),
            link == null ? null : () => OnClickMiniLine(GetLabel(line, "TextArea/Text"), message, link)
        );
        m_trPopupMiniChat.Get("ImageBoard").Active = true;
        DisplayHint();
        RemoveOldest(MiniList, c_nLines);
        ScrollToEnd(MiniList);
    }

    /// <summary>Only the coloured words follow the link; a click elsewhere opens the chat.</summary>
    void OnClickMiniLine(Label label, CsChattingMessage message, Action link)
    {
        if (
            label.ColorAt(Input.Position) is { } strColor
            && !strColor.Equals(message.ChatType?.ColorCode, StringComparison.OrdinalIgnoreCase)
        )
            link();
        else
            OnClickChatOpen();
    }

    string MiniTextOf(CsChattingMessage message) => message.NoticeType switch
    {
        EnNoticeType.None => Text("A34_TXT_01003", message.ChatType?.ColorCode, message.ChatType?.Name,
            message.Sender!.Name,
            message.ChattingMessage
        ),
        EnNoticeType.SystemMessage => message.ChattingMessage,
        _ => NoticeOf(message),
    };

    /// <summary>Messages already on display get the new emblem too. The player may be reading them, so they stay where they are.</summary>
    void OnEventHeroJobChanged(Guid guidHeroId, int nJobId)
    {
        foreach (var message in UI.ChattingMessageList.Concat(UI.OneToOneList).Where(message => message.Sender?.HeroId == guidHeroId))
            message.Sender!.JobId = nJobId;
        foreach (var line in MessageList.Get<Node>(c_strContent).Children.Where(line => line.Name == "Message" + guidHeroId))
            ShowEmblem(line, nJobId);
        DisplayOneToOne();
    }

    static void ShowEmblem(Node line, int nJobId) =>
        UI.SetImage(line.Get(c_strBack + "Emblem/ImageEmblem/Image"), "GUI/Common/ico_small_emblem_off_" + nJobId);
}
