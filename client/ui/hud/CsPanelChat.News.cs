/*
 * Turns system messages, event notices and guild or quest notices into text for the tickers and
 * the chat lists, and handles clicks on their links. InitializeNews has to run before anything
 * else here, since the tickers are created in it. AddLine and AddMiniLine take a message to the
 * lists, and there NoticeOf supplies the text and NoticeLinkOf the click action. Those two must
 * agree on which notices have a link. OnUpdate keeps the small chat as large as its content.
 */
namespace Mrvn;

// Announcements: great deeds of other players, events about to start, and calls from guilds and heroes with a link to join.
public partial class CsPanelChat
{
    CsTicker m_tickerWorld;
    CsTicker m_tickerSystem;

    /// <summary>The largest size of the small chat.</summary>
    Vector2 m_vtMiniChat;

    /// <summary>An event notice is on the ticker and must not be replaced by news about other players.</summary>
    bool m_bSendingScheduleNotice;

    /// <summary>The event notices on the ticker, and the frame in which they came.</summary>
    readonly List<string> m_listNotice = [];
    /// <summary>
    /// Compared with the current frame to tell whether a notice belongs with those already on the
    /// ticker.
    /// </summary>
    int m_nNoticeFrame;

    /// <summary>
    /// Needs m_trPopupMiniChat to be set. The Ended handlers bring the hint back when a ticker
    /// finishes, unless the board or the other ticker still takes its place.
    /// </summary>
    void InitializeNews()
    {
        m_tickerWorld = m_trPopupMiniChat.Get("ImageWorld").Add<CsTicker>();
        m_tickerSystem = m_trPopupMiniChat.Get("ImageSystemWorld").Add<CsTicker>();
        m_tickerWorld.Ended += DisplayHint;
        m_tickerSystem.Ended += DisplayHint;
    }

    void RunWorldMessage(string strText) => Run(m_tickerWorld, strText, Config.WorldChattingDisplayDuration);

    void Run(CsTicker ticker, string strText, int nSeconds)
    {
        ticker.Run(strText, nSeconds);
        DisplayHint();
    }

    /// <summary>The hint that invites the player to write is hidden while a ticker is running in its place.</summary>
    void DisplayHint() =>
        m_trPopupMiniChat.Get("TextHint").Active =
            !m_trPopupMiniChat.Get("ImageBoard").Active && !m_tickerWorld.IsRunning && !m_tickerSystem.IsRunning;

    /// <summary>The small chat isn't larger than what it shows: presses beside that mean the ground.</summary>
    public override void OnUpdate(float flTime)
    {
        var (chat, hint) = (m_trPopupMiniChat.Rect, m_trPopupMiniChat.Get("TextHint"));
        if (chat.Width == 0 || hint.Active && hint.Rect.Width == 0)
            return; // not laid out yet
        // Taken once, from the first valid layout and before the code below changes the size.
        // Later sizes are derived from this one, so taking it after shrinking would keep the chat
        // small for good.
        if (m_vtMiniChat == default)
            m_vtMiniChat = chat.Size;
        if (hint.Active)
        {
            chat.Size = hint.Rect.Size;
            return;
        }
        // The width differs after the chat was shrunk to the hint, so the full size is restored
        // before the height is fitted to the lines.
        if (chat.Width != m_vtMiniChat.X)
            chat.Size = m_vtMiniChat;
        var (lines, window) = (MiniList.Get<Node>(c_strContent).Rect, MiniList.Get<Node>("Viewport").Rect);
        // The frame is what the chat needs around its viewport. With a largest height of 200 and a
        // viewport of 180 it is 20, which leaves 180 for lines; if 160 of that is filled with
        // whole lines, the chat becomes 180 high.
        var flFrame = chat.Height - window.Height;
        chat.Height = flFrame + HeightOfWholeLines(lines, m_vtMiniChat.Y - flFrame);
    }

    /// <summary>Messages that don't fit as a whole aren't shown, and would leave an empty line.</summary>
    static float HeightOfWholeLines(Rect lines, float flRoom)
    {
        // Takes lines off from the top, where the oldest are, until the rest fits. Five lines of
        // 40 in a room of 180 give 200, which is too much, then 160, and the remaining lines are
        // left alone.
        var flHeight = lines.Height;
        foreach (var line in lines.Node.Children)
            if (flHeight > flRoom)
                flHeight -= line.Rect.Height;
        return Math.Min(flHeight, flRoom);
    }

    /// <summary>Events that begin at the same time are announced together, or only the last one would be seen.</summary>
    void OnEventScheduleNotice(string strText)
    {
        // A notice from an earlier frame is over, so the list starts again. Within one frame the
        // list grows, and each call restarts the ticker with the joined text and a longer time:
        // two notices run for twice the display duration.
        if (m_nNoticeFrame != Time.Frame)
            m_listNotice.Clear();
        m_listNotice.Add(strText);
        (m_nNoticeFrame, m_bSendingScheduleNotice) = (Time.Frame, true);
        Run(m_tickerSystem, string.Join("     ", m_listNotice), m_listNotice.Count * Config.NoticeBoardDisplayDuration);
        UI.AddChattingMessage(new(strText));
    }

    void OnEventSystemMessage(CsSystemMessage csSystemMessage)
    {
        var strText = GetSystemMessageString(csSystemMessage);
        if (string.IsNullOrEmpty(strText))
        {
            CsLog.WithTag("Net").W("[SystemMessage] 文案为空，跳过显示；检查 r_SystemMessage / s_ClientText");
            return;
        }
        // While an event notice is running, news skips the ticker but still goes to the chat
        // below. The flag isn't cleared when the ticker ends; it only counts together with
        // IsRunning and is reset by the next news.
        if (!m_bSendingScheduleNotice || !m_tickerSystem.IsRunning)
        {
            m_bSendingScheduleNotice = false;
            Run(m_tickerSystem, strText, Config.NoticeBoardDisplayDuration);
        }
        var message = new CsChattingMessage(strText);
        UI.AddChattingMessage(message);
        AddLine(message);
        AddMiniLine(message);
    }

    /// <summary>
    /// The order of the values in each case has to match the placeholders of that message's format
    /// text. A case applies only if its gear, card, creature or costume is present; otherwise, or
    /// without SystemMessageInfo, the result is null and the caller shows nothing.
    /// </summary>
    static string? GetSystemMessageString(CsSystemMessage message)
    {
        var (nation, hero) = (message.Nation?.Name, message.HeroName);
        object?[]? values = message switch
        {
            CsSystemMessageMainGearAcquirement { MainGear: { } gear } => [nation, hero, gear.MainGearGrade.ColorCode, gear.Name],
            CsSystemMessageMainGearEnchantment { MainGear: { } gear } enchanted =>
            [
                nation,
                hero,
                gear.MainGearGrade.ColorCode,
                gear.Name,
                enchanted.EnchantLevel,
            ],
            CsSystemMessageCreatureCardAcquirement { CreatureCard: { } card } =>
            [
                nation,
                hero,
                card.CreatureCardGrade.ColorCode,
                card.Name,
            ],
            CsSystemMessageCreatureAcquirement { Creature: { } creature } =>
            [
                nation,
                hero,
                creature.CreatureGrade.ColorCode,
                creature.CreatureCharacter.Name,
            ],
            CsSystemMessageCreatureInjection { Creature: { } creature } injected =>
            [
                nation,
                hero,
                creature.CreatureGrade.ColorCode,
                injected.InjectionLevel,
            ],
            CsSystemMessageCostumeEnchantment { Costume: { } costume } enchanted => [nation, hero, costume.Name, enchanted.EnchantLevel],
            _ => null,
        };
        return values == null || message.SystemMessageInfo is not { } info ? null : string.Format(info.Message, values);
    }

    /// <summary>
    /// Borrows the template for other players' messages, without the emblem and with the name not
    /// clickable. The node name doesn't start with "Message", so a hero's change of job never takes
    /// this line for one of his.
    /// </summary>
    void CreateSystemChattingMessage(Node content, CsChattingMessage message)
    {
        var line = m_goMessageItem.Create(content, "SystemMessage");
        line.Get(c_strBack + "Emblem").Active = false;
        line.Get<Button>(c_strBack + "Chat/ButtonName").Enabled = false;
        GetLabel(line, c_strBack + "Chat/ButtonName/TextInfo").Text = Text("PUBLIC_CHAT_SYSTEM", Hour(message), Minute(message));
        Write(line, c_strBack + "Chat/TextArea", message.ChattingMessage, null);
    }

    // Notices with a link

    [Hears(
        "EventGuildSpiritAnnounced",
        "EventGuildDailyObjectiveNoticeEvent",
        "EventGuildBlessingBuffStarted",
        "EventGuildBlessingBuffEnded",
        "EventTrueHeroQuestTaunted"
    )]
    void OnNotice(CsChattingMessage message)
    {
        AddLine(message);
        AddMiniLine(message);
    }

    /// <summary>
    /// Builds the text and, if there is something to click, appends the link words in their own
    /// colour. The key must be null in the same cases in which NoticeLinkOf returns null: the
    /// hero's own taunt and a blessing that has ended. Otherwise words that look like a link would
    /// do nothing.
    /// </summary>
    static string NoticeOf(CsChattingMessage message)
    {
        var (strText, strLinkKey) = message.NoticeType switch
        {
            EnNoticeType.GuildApply => (
                Text("A71_TXT_01001", message.GuildName, message.HeroName, Data.GetContinent(message.ContinentId)?.Name),
                "A71_TXT_01002"
            ),
            EnNoticeType.GuildEvent => (Text("A60_TXT_01003", Data.GetGuildContent(message.ContentId)?.Name), "A60_TXT_01004"),
            EnNoticeType.Taunting => (
                string.Format(
                    CsTrueHeroQuestManager.Instance.TrueHeroQuest?.ChattingMessage ?? "",
                    Data.GetNation(message.NationId)?.Name,
                    message.HeroName
                ),
                message.HeroId == MyHero.HeroId ? null : "A111_TXT_00001"),
            EnNoticeType.GuildBlessingBuff => message.IsBlessingBuffRunning
                ? (Text("A131_TXT_00001"), "A131_TXT_00002")
                : (Text("A131_TXT_00003"), null),
            _ => ("", null),
        };
        return Text(
            "PUBLIC_SYSTEM_MS",
            message.ChatType?.ColorCode,
            message.ChatType?.Name,
            strLinkKey == null ? strText : $"{strText} <color={c_strLinkColor}>{Text(strLinkKey)}</color>"
        );
    }

    /// <summary>
    /// OnClickMiniLine recognises a link by a colour other than the channel's, so this must differ
    /// from the ColorCode of the chat types that notices use.
    /// </summary>
    const string c_strLinkColor = "E6C37A";

    Action? NoticeLinkOf(CsChattingMessage message) => message.NoticeType switch
    {
        EnNoticeType.GuildApply => () => OnClickGuildApply(message.GuildId),
        EnNoticeType.GuildEvent => () => OnClickGuildContent(message.ContentId),
        EnNoticeType.Taunting when message.HeroId != MyHero.HeroId => () =>
            OnClickTrueHeroQuestTaunted(message.ContinentId, message.TrueHeroPosition),
        EnNoticeType.GuildBlessingBuff when message.IsBlessingBuffRunning => OnClickGuildBlessingBuff,
        _ => null,
    };

    static void OnClickGuildApply(Guid guidGuildId)
    {
        var manager = CsGuildManager.Instance;
        // GuildRejoinRemainingTime is an end time on the Time.Real clock. The wait is shown in
        // minutes, one more than the whole minutes left, so 90 seconds are shown as 2 and the last
        // seconds as 1, never 0.
        var flWait = manager.GuildRejoinRemainingTime - Time.Real;
        if (MyHero.Level < Config.GuildRequiredHeroLevel)
            Toast(Text("A58_ERROR_00305"));
        else if (manager.Guild != null)
            Toast(Text("A58_ERROR_00303"));
        else if (manager.DailyGuildApplicationCount >= Config.GuildDailyApplicationMaxCount)
            Toast(Text("A58_TXT_02001"));
        else if (flWait >= 0)
            Toast(Text("A58_TXT_02002", (int)(flWait / 60) + 1));
        else
            manager.SendGuildApply(guidGuildId);
    }

    static void OnClickGuildContent(int nContentId)
    {
        if (Data.GetGuildContent(nContentId) is not { } content || Data.GetTodayTask(content.TaskId) is not { } task)
            return;
        // The three guild tasks named below are refused while the hero is on the guild island. For
        // other tasks, popups close only if GoTo.Go reports success, so a refusal leaves the
        // player where he was.
        var enTask = (EnTodayTaskType)task.TaskId;
        task.Init(); // without it, the maximum is 0 until a page has listed the tasks
        if (MyHero.GetHeroTodayTask(task.TaskId) is { } done && done.ProgressCount >= task.MaxCount)
            Toast(Text("A60_TXT_01005"));
        else if (
            CsGuildManager.IsOnIsland
            && enTask is EnTodayTaskType.GuildMissionQuest or EnTodayTaskType.GuildSupply or EnTodayTaskType.GuildHunting
        )
            Toast(Text("A60_TXT_03001"));
        else if (GoTo.Go(enTask))
            Hub.OnEventCloseAllPopup();
    }

    static void OnClickGuildBlessingBuff()
    {
        // The notice can stay in the chat for long, so membership is checked at the click. Without
        // a guild or inside a dungeon the click does nothing.
        if (CsGuildManager.Instance.Guild != null && UI.DungeonInNow == EnDungeon.None)
            GoTo.GuildIsland(EnAutoStateType.GuildFishing);
    }

    static void OnClickTrueHeroQuestTaunted(int nContinentId, Vector3 vtPosition)
    {
        // Both checks come before the automatic move starts, and HasSetOut is called only after it
        // has been requested. A hero without a nation passes 0 as the nation id.
        if (!GoTo.CanSetOff() || !GoTo.MayEnter(nContinentId))
            return;
        CsTrueHeroQuestManager.Instance.OnEventTrueHeroQuestAutoMove(nContinentId, MyHero.Nation?.NationId ?? 0, vtPosition);
        GoTo.HasSetOut(EnAutoStateType.TrueHeroTaunted);
    }
}
