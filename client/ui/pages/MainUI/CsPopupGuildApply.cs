/*
 * Lists guilds that a hero can apply to, filters them by name, and sends applications or a request
 * to found a guild. InitializeUI asks the manager for the list; OnEventGuildList sorts and keeps
 * it, and Draw shows the part that matches the last successful search. "Apply to all" is a chain:
 * the click fills a queue, ApplyToNext sends one application, and OnEventGuildApply sends the next
 * or ends the series. The page doesn't close itself but raises EventCloseGuildApply for its
 * subscribers.
 */
using System.Text.RegularExpressions;

namespace Mrvn;

/// <summary>The guilds of the nation, for heroes without one: search, apply to one or all of them, or found a new guild.</summary>
public partial class CsPopupGuildApply : Page
{
    const int c_nMostShown = 30, c_nLongestName = 8, c_nLongestNotice = 20;

    Template m_goGuildApplyItem;
    /// <summary>
    /// Null until the manager has delivered the list, which is different from an empty list: only
    /// the latter shows the "no guild" text.
    /// </summary>
    List<CsSimpleGuild>? m_listSimpleGuild;
    string m_strSearchText = "";

    /// <summary>Guilds to which "apply to all" has yet to apply.</summary>
    readonly Queue<Guid> m_queueTotal = [];

    /// <summary>Guilds that "apply to all" has asked. Those that refused aren't asked again.</summary>
    readonly HashSet<Guid> m_setAsked = [];
    /// <summary>
    /// True while a series is running. It tells OnEventGuildApply whether an accepted application
    /// belongs to the series or to a single click.
    /// </summary>
    bool m_bApplyTotal;

    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    public event Delegate? EventCloseGuildApply;

    Node CreateWindow => Get<Node>("ImageCreateGuild");

    protected override void InitializeUI()
    {
        GetLabel("TextPopupName").Text = Text("MMENU_NAME_19");
        Bind(Get<Button>("ButtonClose"), OnEventCloseGuildApply);
        Bind("ButtonApplyAll", "A58_BTN_00002", OnClickApplyAll);
        Bind("ButtonCreateGuildPopup", "A58_BTN_00003", () => CreateWindow.Active = true);
        Bind(Get<Button>("ButtonSearch"), OnClickGuildSearch);
        GetLabel("InputFieldSearch/Placeholder").Text = Text("A58_TXT_00003");
        Get<TextField>("InputFieldSearch").Submitted.Set(_ => OnClickGuildSearch());
        EscapeKey.Closes(Node, OnEventCloseGuildApply);
        EscapeKey.Closes(CreateWindow, () => CreateWindow.Active = false);
        var window = CreateWindow.Get("ImageBackground");
        GetLabel(window, "TextName").Text = Text("A58_BTN_00003");
        GetLabel(window, "TextInput").Text = Text("A58_TXT_00031", c_nLongestName);
        GetLabel(window, "InputField/Placeholder").Text = Text("A58_TXT_00003");
        Bind(window.Get<Button>("ButtonCreateClose"), () => CreateWindow.Active = false);
        Bind("ImageCreateGuild/ImageBackground/ButtonCreateGuild", "A58_BTN_00003", OnClickCreateGuild);
        window.Get<TextField>("InputField").Submitted.Set(_ => window.Get<Button>("ButtonCreateGuild").Click());
        Manager.SendGuildList();
    }

    /// <summary>
    /// Only passes the wish to close on to the subscribers; without one, nothing happens. The close
    /// button, the escape key and the joining events all end here.
    /// </summary>
    [Hears("EventCloseAllPopup")]
    public void OnEventCloseGuildApply() => EventCloseGuildApply?.Invoke();

    /// <summary>
    /// A refusal redraws because the rows read the manager's application list through HasApplied,
    /// which decides between the button and the "applied" text.
    /// </summary>
    [Hears("EventGuildApplicationRefused", "EventBagChanged")]
    protected override void Draw()
    {
        // Comes before the null check because the founding window doesn't depend on the guild
        // list.
        DrawCosts();
        if (m_listSimpleGuild == null)
            return;
        GetLabel("TextNoGuild").Text = Text("A58_TXT_00019");
        Get<Node>("TextNoGuild").Active = m_listSimpleGuild.Count == 0;
        // With no search text only the first c_nMostShown guilds get a row, so 45 guilds give 30
        // rows. A search shows every match.
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goGuildApplyItem,
            Found(m_strSearchText).Take(m_strSearchText == "" ? c_nMostShown : int.MaxValue),
            DrawGuild
        );
    }

    void DrawGuild(Node row, CsSimpleGuild guild)
    {
        UI.SetImage(row.Get("Image"), "GUI/PopupGuild/ico_guild_lv_" + guild.Level);
        GetLabel(row, "TextGuildName").Text = guild.Name;
        var strNotice = guild.Notice ?? "";
        // A notice of 20 characters stays whole; one of 25 is cut to its first 20 and gets the
        // dots.
        GetLabel(row, "TextGuildNotice").Text = strNotice.Length > c_nLongestNotice ? strNotice[..c_nLongestNotice] + "...." : strNotice;
        GetLabel(row, "TextGuildMaster").Text = Text("A58_TXT_00001");
        GetLabel(row, "TextMasterName").Text = guild.MasterName;
        GetLabel(row, "TextGuildMember").Text = Text("A58_TXT_00002");
        GetLabel(row, "TextMemberCount").Text = Text("INPUT_SLASH", guild.MemberCount, MostIn(guild));
        GetLabel(row, "TextApply").Text = Text("A58_TXT_APPLIED");
        GetLabel(row, "ButtonApply/Text").Text = Text("A58_BTN_00001");
        row.Get("ButtonApply").Active = !HasApplied(guild);
        row.Get("TextApply").Active = HasApplied(guild);
        Bind(row.Get<Button>("ButtonApply"), () => OnClickApply(guild.Id));
    }

    /// <summary>
    /// A guild level without data counts as 0 places, so IsFull is true for such a guild: it sorts
    /// to the end and "apply to all" skips it.
    /// </summary>
    static int MostIn(CsSimpleGuild guild) => Data.GetGuildLevel(guild.Level)?.MaxMemberCount ?? 0;
    static bool IsFull(CsSimpleGuild guild) => guild.MemberCount >= MostIn(guild);
    static bool HasApplied(CsSimpleGuild guild) => Manager.HeroGuildApplicationList.Exists(application => application.GuildId == guild.Id);

    /// <summary>
    /// The comparison is exact and case-sensitive. Every name contains the empty string, so no
    /// search text means all guilds. Callers must have checked that the list has arrived.
    /// </summary>
    List<CsSimpleGuild> Found(string strText) =>
        m_listSimpleGuild!.FindAll(guild => guild.Name.Contains(strText, StringComparison.Ordinal));

    /// <summary>Guilds with free places first, then the highest level and the most members.</summary>
    void OnEventGuildList(List<CsSimpleGuild> list) =>
        m_listSimpleGuild = [
            .. list.OrderBy(IsFull)
                .ThenByDescending(guild => guild.Level)
                .ThenByDescending(guild => guild.MemberCount)
                .ThenBy(guild => guild.Name, StringComparer.CurrentCulture),
        ];

    /// <summary>
    /// The filter changes only if the new text finds something; otherwise a message appears and the
    /// rows keep the previous filter. Submitting an empty text brings back the full list.
    /// </summary>
    void OnClickGuildSearch()
    {
        var strText = Get<TextField>("InputFieldSearch").Text;
        if (m_listSimpleGuild is not { Count: > 0 })
            return;
        if (Found(strText).Count == 0)
            Toast(Text("A58_TXT_02007"));
        else
            m_strSearchText = strText;
        Redraw();
    }

    static void Toast(string strText) => Hub.OnEventToastMessage(EnToastType.Normal, strText);

    // Applying

    static bool MayApply()
    {
        // Ends without a message, unlike the two checks below, which tell the player why he can't
        // apply.
        if (Manager.Guild != null || MyHero.Level < Config.GuildRequiredHeroLevel)
            return false;
        if (Manager.DailyGuildApplicationCount >= Config.GuildDailyApplicationMaxCount)
            Toast(Text("A58_TXT_02001"));
        else if (Manager.MustWaitToJoin(out var nMinutes))
            Toast(Text("A58_TXT_02002", nMinutes + 1));
        else
            return true;
        return false;
    }

    void OnClickApply(Guid guidGuildId)
    {
        if (!MayApply() || Manager.WaitResponse)
            return;
        m_bApplyTotal = false; // a series that an error has ended must not go on
        Manager.SendGuildApply(guidGuildId);
    }

    /// <summary>
    /// Each application is sent after the previous one has been accepted. An error ends the series, and the player can go on with the rest.
    /// </summary>
    void OnClickApplyAll()
    {
        if (!MayApply() || Manager.WaitResponse || m_listSimpleGuild == null)
            return;
        m_queueTotal.Clear();
        // Takes all matches, also those beyond the rows shown. Of five matches with one full, one
        // already applied to and one asked before, two are queued.
        foreach (var guild in Found(m_strSearchText).Where(guild => !IsFull(guild) && !HasApplied(guild) && !m_setAsked.Contains(guild.Id)))
            m_queueTotal.Enqueue(guild.Id);
        // With nothing to queue the flag stays false, so ApplyToNext never meets an empty queue
        // here.
        m_bApplyTotal = m_queueTotal.Count > 0;
        if (m_bApplyTotal)
            ApplyToNext();
        else
            Toast(Text("A58_TXT_02006"));
    }

    void ApplyToNext()
    {
        // Dequeue throws on an empty queue, so both callers check the count first. The id is noted
        // before the answer is known; that is how a guild that refuses is left out of the next
        // series.
        var guidNext = m_queueTotal.Dequeue();
        m_setAsked.Add(guidNext);
        Manager.SendGuildApply(guidNext);
    }

    void OnEventGuildApply()
    {
        // The daily count is read again at each step, so the series ends as soon as the limit is
        // reached, even with guilds still queued. Those were never noted as asked, and the next
        // click can queue them again.
        if (
            m_bApplyTotal
            && Manager.DailyGuildApplicationCount < Config.GuildDailyApplicationMaxCount
            && m_queueTotal.Count > 0
        )
        {
            ApplyToNext();
            return;
        }
        // The flag picks the message for a series or a single application, so it must be cleared
        // only afterwards.
        Toast(Text(m_bApplyTotal ? "A58_TXT_02005" : "A58_TXT_02004"));
        m_bApplyTotal = false;
    }

    // Founding

    void DrawCosts()
    {
        var window = CreateWindow.Get("ImageBackground");
        // A hero without a VIP level fails the first test, because comparing null with a number
        // gives false.
        var (bVip, bDia) = (
            MyHero.VipLevel?.VipLevel >= Config.GuildCreationRequiredVipLevel,
            MyHero.Dia >= Config.GuildCreationRequiredDia
        );
        var (vip, dia) = (GetLabel(window, "ImageVip/Text"), GetLabel(window, "ButtonCreateGuild/ImageDia/Text"));
        (vip.Text, vip.Color) = (Text("A58_TXT_01011", Config.GuildCreationRequiredVipLevel), bVip ? UI.ColorWhite : UI.ColorRed);
        (dia.Text, dia.Color) = (Config.GuildCreationRequiredDia.ToString(), bDia ? Color.White : UI.ColorGray);
        UI.DisplayButtonInteractable(window.Get<Button>("ButtonCreateGuild"), bVip && bDia);
    }

    void OnClickCreateGuild()
    {
        // An empty name is ignored silently. After that the first failing check shows its message
        // and nothing is sent. The length limit includes its end: 8 characters pass, 9 don't.
        var strName = CreateWindow.Get<TextField>("ImageBackground/InputField").Text;
        if (strName == "")
            return;
        if (MyHero.VipLevel?.VipLevel < Config.GuildCreationRequiredVipLevel)
            Toast(Text("A58_TXT_02013", Config.GuildCreationRequiredVipLevel));
        else if (MyHero.Dia < Config.GuildCreationRequiredDia)
            Toast(Text("A58_TXT_02014"));
        else if (strName.Length > c_nLongestName)
            Toast(Text("A58_TXT_02015", c_nLongestName));
        else if (strName.AsSpan().ContainsAny(' ', '\u3000'))
            Toast(Text("A58_TXT_02024"));
        else if (Foreign().IsMatch(strName))
            Toast(Text("A58_TXT_02023"));
        else if (Manager.MustWaitToJoin(out var nMinutes))
            Toast(Text("A58_TXT_02002", Math.Max(nMinutes, 1)));
        else
            Manager.SendGuildCreate(strName);
    }

    /// <summary>
    /// Matches a single character that is not a digit, an unaccented Latin letter, a Hangul
    /// syllable or a common CJK ideograph; one is enough to refuse the name. "Wolf7" passes,
    /// "Wolf_7" doesn't. Spaces would match too, but are caught earlier with a message of their
    /// own.
    /// </summary>
    [GeneratedRegex("[^0-9a-zA-Z가-힣一-鿿]")]
    private static partial Regex Foreign();

    void OnEventGuildCreate()
    {
        Manager.AskForMenu();
        OnEventCloseGuildApply();
    }

    [Hears("EventGuildApplicationAccepted", "EventGuildInvitationAccept")]
    void OnJoined() => OnEventCloseGuildApply();
}
