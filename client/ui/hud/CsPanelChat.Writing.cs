using ClientCommon;

namespace Mrvn;

// The player's own messages, and gear linked in them.
public partial class CsPanelChat
{
    /// <summary>Keys that are shortcuts while nobody is typing.</summary>
    static readonly Key[] s_aenWriting =
    [
        .. Enum.GetValues<Key>().Where(key => key is Key.Tab or Key.Space or (>= Key.A and <= Key.Digit9)),
    ];

    TextField m_input;

    /// <summary>What takes back each message that the server hasn't answered yet, oldest first.</summary>
    readonly List<Action> m_listUnanswered = [];

    /// <summary>When the next message may be sent.</summary>
    float m_flTime;

    /// <summary>The gear linked in the message. Its name is part of the text.</summary>
    PDChattingLink? m_pDChattingLink;
    string m_strItemName = "";

    /// <summary>The player's earlier messages, oldest first, and the index of the one to recall next.</summary>
    readonly List<CsChattingMessage> m_listPreChatMessage = [];
    int m_nPreChat = -1;

    void InitializeWriting()
    {
        m_input = Part("InputChat/InputField").Get<TextField>();
        m_input.Limit = Config.ChattingMaxLength;
        m_input.Submitted.Set(OnEnter);
        Bind(Part("InputChat/ButtonSend").Get<Button>(), OnClickSendMessage);
        Bind(Part("InputChat/ButtonPreChat").Get<Button>(), OnClickPreMessage);
        Bind(Part("ButtonSpeaker").Get<Button>(), () => CsPopupItemInfo.Show(this, Data.GetItem(Config.WorldChattingItemId)!));
    }

    /// <summary>The key that has opened the chat also closes it, unless there is something to send.</summary>
    void OnEnter(string strText)
    {
        if (strText == "")
            OnClickChatClose();
        else
            OnClickSendMessage();
    }

    /// <summary>
    /// While the chat is open it keeps the keyboard, whatever else is clicked in it, so that letters don't trigger shortcuts.
    /// </summary>
    protected override void Update()
    {
        if (App.Input.Typing != null)
            return;
        if (Ui.CanBePressed(m_input.Node))
            Ui.Selected = m_input.Node;
        else if (Ui.CanBePressed(m_trPopupChat)) // in a list there is no text field
            Array.ForEach(s_aenWriting, key => Input.Take(key));
    }

    int SpeakerCount => MyHero.GetItemCount(Config.WorldChattingItemId);

    void DisplaySpeaker() => GetLabel(Part("ButtonSpeaker"), "Text").Text = SpeakerCount.ToString("#,##0");

    void OnEventChattingMessageSend()
    {
        if (m_listUnanswered.Count > 0)
            m_listUnanswered.RemoveAt(0);
        DisplaySpeaker();
    }

    /// <summary>The hero is back after a lost connection, over which the last messages were never answered.</summary>
    void OnEventHeroLogin() => m_listUnanswered.ToList().ForEach(takeBack => takeBack());

    void OnClickSendMessage()
    {
        if (WhyNotHere() is { } strTextKey)
            Toast(Text(strTextKey));
        else
            SendMessage();
    }

    string? WhyNotHere() => (EnChattingType)m_nChannel switch
    {
        EnChattingType.World when SpeakerCount < 1 => "A34_TXT_02002",
        EnChattingType.Party when MyHero.Party == null => "A34_TXT_02003",
        EnChattingType.Guild when CsGuildManager.Instance.Guild == null => "A34_TXT_02004",
        _ => null,
    };

    static void Toast(string strText) => Hub.OnEventToastMessage(EnToastType.Normal, strText);

    void SendMessage()
    {
        var strText = m_input.Text;
        if (Time.Now < m_flTime)
            Toast(Text("A34_TXT_02001", Config.ChattingMinInterval));
        else if (Data.BanWordList.Exists(word => !string.IsNullOrEmpty(word.Word) && strText.Contains(word.Word, StringComparison.Ordinal)))
        {
            m_input.Text = "";
            Toast(Text("A34_TXT_02006"));
        }
        else if (string.IsNullOrWhiteSpace(strText))
            Toast(Text("A34_TXT_02005"));
        else
        {
            // The link is sent only if the name of the gear is still in the text.
            var nName = m_pDChattingLink == null ? -1 : strText.IndexOf(m_strItemName, StringComparison.Ordinal);
            var link = nName < 0 ? null : m_pDChattingLink;
            var (nChannel, guidPartner) = (m_nChannel, m_guidTargetHeroId);
            m_listUnanswered.Add(TakeBack);
            CsCommandEventManager.Instance.SendChattingMessageSend(
                nChannel,
                nName < 0 ? [strText] : [strText[..nName], strText[(nName + m_strItemName.Length)..]],
                link,
                guidPartner,
                TakeBack
            );
            m_flTime = Time.Now + Config.ChattingMinInterval;
            (m_input.Text, m_pDChattingLink) = ("", null);
            if (m_bOpenedByKey)
                OnClickChatClose();

            void TakeBack()
            {
                m_listUnanswered.Remove(TakeBack);
                // not while the player is writing something else, or to somebody else
                if (m_input.Text != "" || IsOpenChat && (m_nChannel, m_guidTargetHeroId) != (nChannel, guidPartner))
                    return;
                ShowChannel(nChannel, guidPartner);
                SetInput(strText, link);
            }
        }
    }

    void SetInput(string strText, PDChattingLink? link)
    {
        (m_pDChattingLink, m_strItemName) = (link, NameOf(link));
        (m_input.Text, m_input.Whole) = (strText, m_strItemName);
    }

    void ForgetWriting() => (m_input.Text, m_pDChattingLink, m_nPreChat) = ("", null, m_listPreChatMessage.Count - 1);

    // Recalling earlier messages, latest first

    void Remember(CsChattingMessage message)
    {
        if (m_listPreChatMessage.Count > 0 && m_listPreChatMessage.Count >= Config.ChattingSendHistoryMaxCount)
            m_listPreChatMessage.RemoveAt(0);
        m_listPreChatMessage.Add(message);
        m_nPreChat = m_listPreChatMessage.Count - 1;
    }

    void OnClickPreMessage()
    {
        if (m_listPreChatMessage.Count == 0)
            return;
        var message = m_listPreChatMessage[m_nPreChat];
        SetInput(
            string.Concat([.. message.Messages.Take(1), NameOf(message.ChattingLink), .. message.Messages.Skip(1)]),
            message.ChattingLink
        );
        m_nPreChat = m_nPreChat == 0 ? m_listPreChatMessage.Count - 1 : m_nPreChat - 1;
    }

    // Gear

    static string NameOf(PDChattingLink? link) => link switch
    {
        PDMainGearChattingLink main => Data.GetMainGear(main.gear.mainGearId)?.Name,
        PDSubGearChattingLink sub => Data.GetSubGear(sub.gear.subGearId)?.Name,
        PDMountGearChattingLink mount => Data.GetMountGear(mount.gear.mountGearId)?.Name,
        _ => null,
    } ?? "";

    /// <summary>Links a piece of gear: its name is put into the message, and the player can write text around it.</summary>
    void OnEventGearShare(CsHeroObject? gear)
    {
        if (gear == null)
            return;
        if (LinkTo(gear) is { } link)
            SetInput(NameOf(link), link);
        OnClickChatOpen();
    }

    static PDChattingLink? LinkTo(CsHeroObject gear) => gear switch
    {
        CsHeroMainGear main => new PDMainGearChattingLink
        {
            gear = new()
            {
                id = main.Id,
                mainGearId = main.MainGear.MainGearId,
                enchantLevel = main.EnchantLevel,
                owned = main.Owned,
                optionAttrs = [.. main.OptionAttrList.Select(attr => new PDHeroMainGearOptionAttr
                {
                    index = attr.Index,
                    grade = attr.MainGearOptionAttrGrade.AttrGrade,
                    attrId = attr.Attr.AttrId,
                    attrValueId = attr.AttrValueId,
                })],
            },
        },
        CsHeroSubGear sub => new PDSubGearChattingLink
        {
            gear = new()
            {
                subGearId = sub.SubGear.SubGearId,
                level = sub.Level,
                quality = sub.Quality,
                equippedSoulstoneSockets =
                [
                    .. sub.SoulstoneSocketList.Select(socket => new PDHeroSubGearSoulstoneSocket
                    {
                        index = socket.Index,
                        itemId = socket.Item.ItemId,
                    }),
                ],
                equippedRuneSockets =
                [
                    .. sub.RuneSocketList.Select(socket => new PDHeroSubGearRuneSocket
                    {
                        index = socket.Index,
                        itemId = socket.Item.ItemId,
                    }),
                ],
            },
        },
        CsHeroMountGear mount => new PDMountGearChattingLink
        {
            gear = new()
            {
                id = mount.Id,
                mountGearId = mount.MountGear.MountGearId,
                owned = mount.Owned,
                optionAttrs =
                [
                    .. mount
                        .HeroMountGearOptionAttrList.Take(Config.MountGearOptionAttrCount)
                        .Select(attr => new PDHeroMountGearOptionAttr
                {
                    index = attr.Index,
                    grade = attr.MountGearOptionAttrGrade.AttrGrade,
                    attrId = attr.Attr.AttrId,
                    attrValueId = attr.AttrValueInfo.AttrValueId,
                })],
            },
        },
        _ => null,
    };

    /// <summary>Shows the details of gear that somebody has linked.</summary>
    void OnClickItemInfo(PDChattingLink link)
    {
        if (link is PDMainGearChattingLink main)
            CsPopupItemInfo.Show(this, new CsHeroMainGear(main.gear));
        else if (link is PDSubGearChattingLink sub)
            CsPopupItemInfo.Show(this, new CsHeroSubGear(sub.gear));
        else if (link is PDMountGearChattingLink mount)
            CsPopupItemInfo.Show(this, new CsHeroMountGear(mount.gear));
    }
}
