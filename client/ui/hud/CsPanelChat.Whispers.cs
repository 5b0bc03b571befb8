namespace Mrvn;

// Private conversations with one hero.
public partial class CsPanelChat
{
    const int c_nPreview = 20;

    Template m_goButtonOneToOne;

    static CsFriendManager Friends => CsFriendManager.Instance;

    Node WhisperList => Part("TextOneToOneChattingList");

    /// <summary>The player may write to somebody whose page he has just looked at, and who has never been nearby.</summary>
    CsHeroInfo? m_csSeen;

    /// <summary>
    /// The name comes from earlier messages, heroes nearby, the party or the friends list, as a new conversation has no messages yet.
    /// Often it begins with what somebody far away has said in another channel.
    /// </summary>
    string? PartnerName => m_guidTargetHeroId == default ? null
        : UI.OneToOneList.Find(message => message.Sender!.HeroId == m_guidTargetHeroId)?.Sender!.Name
            ?? Data.ListHeroObjectInfo.Where(hero => hero.GetHeroId() == m_guidTargetHeroId)
                .Select(hero => hero.GetHeroBase().Name)
                .FirstOrDefault()
            ?? MyHero.Party?.GetMember(m_guidTargetHeroId)?.Name
            ?? Friends.GetFriend(m_guidTargetHeroId)?.Name
            ?? UI.ChattingMessageList.Find(message => message.Sender?.HeroId == m_guidTargetHeroId)?.Sender!.Name
            ?? (m_csSeen?.HeroId == m_guidTargetHeroId ? m_csSeen.Name : null);

    void OnEventHeroInfo(CsHeroInfo csHeroInfo) => m_csSeen = csHeroInfo;

    /// <summary>Called from other pages. Opens the chat window with this conversation, even if it is still empty.</summary>
    void OnEventOpenOneToOneChat(Guid guidHeroId)
    {
        (m_trPopupChat.Active, m_trPopupMiniChat.Active, m_bOpenedByKey) = (true, false, false);
        ShowChannel(c_nWhispers, guidHeroId);
    }

    void DisplayOneToOne()
    {
        if (!IsOpenChat || !IsListOfWhispers)
            return;
        WhisperList.Get("TextNoOneToOneChatting").Active = UI.OneToOneList.Count == 0;
        Rows.Fill(WhisperList.Get("Scroll View/" + c_strContent), m_goButtonOneToOne, UI.OneToOneList, UpdateOneToOne);
    }

    void UpdateOneToOne(Node row, CsChattingMessage message)
    {
        var partner = message.Sender!;
        UI.SetImage(row.Get("ImageEmblem"), "GUI/Common/ico_small_emblem_off_" + partner.JobId);
        GetLabel(row, "TextName").Text = partner.Name;
        var strText = message.ChattingMessage;
        GetLabel(row, "TextChat").Text = strText.Length > c_nPreview ? strText[..c_nPreview] + "...." : strText;
        Bind(row.Get<Button>(), () => ShowChannel(c_nWhispers, partner.HeroId));
    }

    // Friends to start a conversation with

    void OnClickFriendList()
    {
        ShowParts("TextFriendList", "ButtonChattingList");
        DisplayFriends();
        Friends.SendFriendList();
    }

    [Hears("EventFriendList")]
    void DisplayFriends()
    {
        var list = Part("TextFriendList");
        if (!list.ActiveInTree)
            return;
        list.Get("TextNoFriend").Active = Friends.FriendList.Count == 0;
        Rows.Fill(list.Get("Scroll View/" + c_strContent), m_goButtonOneToOne, Friends.FriendList, (row, friend) =>
        {
            UI.SetImage(row.Get("ImageEmblem"), "GUI/Common/ico_small_emblem_off_" + friend.Job.JobId);
            GetLabel(row, "TextName").Text = friend.Name;
            GetLabel(row, "TextChat").Text = Text(friend.IsLoggedIn ? "A108_TXT_01006" : "A108_TXT_01028");
            Bind(row.Get<Button>(), () => ShowChannel(c_nWhispers, friend.Id));
        });
    }
}
