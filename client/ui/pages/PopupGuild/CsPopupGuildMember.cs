/*
 * Shows the guild's figures and its members, and drives the four windows whose methods are in the
 * other parts of the class. InitializeUI writes the fixed texts and binds the buttons once; Shown
 * then requests fresh data each time the page appears. The answer, like the other events listed at
 * Draw, redraws the page and its windows from what CsGuildManager holds. Events that change the
 * member list go to OnMembersChanged instead, which requests the list again, so the redraw follows
 * with the answer.
 */
namespace Mrvn;

/// <summary>The guild and its members. Applications, the notice, donations and gifts open in separate windows.</summary>
public partial class CsPopupGuildMember : CsPopupSub
{
    /// <summary>
    /// A day has 24 * 60 = 1440 minutes. Since relies on both limits being in minutes.
    /// </summary>
    const int c_nMaster = 1, c_nMinutesOfHour = 60, c_nMinutesOfDay = 1440;

    Template m_goGuildMemberItem;
    Template m_goGuildApplyItem;
    Template m_goGuildRewardItem;

    static CsGuildManager Manager => CsGuildManager.Instance;
    /// <summary>
    /// Without a grade the comparison is with null, so a player who has none doesn't count as
    /// master.
    /// </summary>
    static bool IsMaster => Manager.MyGuildMemberGrade?.MemberGrade == c_nMaster;

    protected override object[] Sources => [Hub, Manager, CsJobChangeManager.Instance];

    protected override void InitializeUI()
    {
        foreach (
            var (strInfo, strKey) in new[]
            {
                ("GuildMemberCount", "A58_TXT_00004"),
                ("GuildConstructionPoint", "A58_TXT_00005"),
                ("GuildFunds", "A58_TXT_00006"),
                ("GuildContributionPoint", "A58_TXT_00007"),
            }
        )
            GetLabel($"GuildInfoList/{strInfo}/Text").Text = Text(strKey);
        Bind("ButtonExit", "A58_BTN_00004", OnClickPopupExit);
        Bind("ButtonGuildManorEnter", "A58_BTN_00007", OnClickGuildManorEnter);
        InitializeApplications();
        InitializeNotice();
        InitializeDonation();
        InitializeRewards();
    }

    protected override void Shown()
    {
        base.Shown();
        // The members may have changed while the page was hidden. Until the answer comes, the page
        // can only show the list it already has.
        Manager.SendGuildMemberTabInfo();
    }

    protected override void Hidden()
    {
        base.Hidden();
        // An application list still under way can arrive after this; OnEventGuildApplicationList
        // therefore checks that the page is visible.
        foreach (var strWindow in s_astrWindow)
            Get<Node>(strWindow).Active = false;
    }

    /// <summary>
    /// EventGuildMemberTabInfo is the answer to the request made by Shown and OnMembersChanged.
    /// EventDateChanged belongs here because the windows show counts that are kept per day.
    /// </summary>
    [Hears(
        "EventGuildDonate",
        "EventGuildBuildingPointChanged",
        "EventGuildBuildingLevelUp",
        "EventGuildBuildingLevelUpEvent",
        "EventGuildSkillLevelUp",
        "EventGuildDailyRewardReceive",
        "EventGuildFoodWarehouseRewardReceive",
        "EventGuildFoodWarehouseCollected",
        "EventGuildAltarRewardReceive",
        "EventGuildHuntingDonationRewardReceive",
        "EventGuildHuntingDonationCountUpdated",
        "EventGuildMoralPointChanged",
        "EventGuildApplicationRefuse",
        "EventGuildNoticeChanged",
        "EventGuildMemberTabInfo",
        "EventBagChanged",
        "EventDateChanged"
    )]
    protected override void Draw()
    {
        // Has to stay first: an event can arrive when the player is no longer in a guild, and
        // DrawApplications uses Manager.Guild without a check.
        if (Manager.Guild == null)
            return;
        UI.SetImage(Get<Node>("ImageGuildLevel"), "GUI/PopupGuild/ico_guild_lv_" + Manager.Level);
        GetLabel("GuildInfoList/TextGuildName").Text = Text("INPUT_LEVEL_NAME", Manager.Level, Manager.GuildName);
        GetLabel("GuildInfoList/GuildMemberCount/TextValue").Text = Text(
            "INPUT_SLASH",
            Manager.GuildMemberList.Count,
            Data.GetGuildLevel(Manager.Level)?.MaxMemberCount
        );
        GetLabel("GuildInfoList/GuildConstructionPoint/TextValue").Text = $"{Manager.BuildingPoint:#,##0}";
        GetLabel("GuildInfoList/GuildFunds/TextValue").Text = $"{Manager.Fund:#,##0}";
        GetLabel("GuildInfoList/GuildContributionPoint/TextValue").Text = $"{Manager.GuildContributionPoint:#,##0}";
        // The button is hidden when there is no territory, or when its location is missing or 0.
        Get<Node>("ButtonGuildManorEnter").Active = Data.GuildTerritory?.LocationId is not (null or 0);
        // Members who are online come first, then the lower grade number, the higher level and the
        // name. A master of level 20 who is online stands above an online member of level 60, but
        // once offline he comes after everyone who is online.
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goGuildMemberItem,
            Manager
                .GuildMemberList.OrderByDescending(member => member.IsLoggedIn)
            .ThenBy(member => member.GuildMemberGrade?.MemberGrade)
            .ThenByDescending(member => member.Level)
            .ThenBy(member => member.Name, StringComparer.CurrentCulture),
        DrawMember
    );
        DrawApplications();
        DrawNotice();
        DrawDonation();
        DrawRewards();
    }

    void DrawMember(Node row, CsGuildMember member)
    {
        UI.SetImage(row.Get("ImageJob"), "GUI/Common/ico_small_emblem_off_" + member.Job.JobId);
        GetLabel(row, "TextHeroLevel").Text = Text("INPUT_LEVEL", member.Level);
        GetLabel(row, "TextHeroName").Text = member.Name;
        GetLabel(row, "TextGuildGrade").Text = Text("A58_TXT_00008");
        GetLabel(row, "TextGradeValue").Text = member.GuildMemberGrade?.Name ?? "";
        GetLabel(row, "TextGuildContribution").Text = Text("A58_TXT_00009");
        // The hero's own total is read from the manager, because a donation redraws the page
        // without requesting the member list again.
        GetLabel(row, "TextContributionPoint").Text =
            $"{(member.Id == MyHero.HeroId ? Manager.TotalGuildContributionPoint : member.TotalContributionPoint):#,##0}";
        var access = GetLabel(row, "TextAccess");
        (access.Text, access.Color) = (
            member.IsLoggedIn ? Text("A58_TXT_00010") : Since(member.LogoutElapsedTime),
            member.IsLoggedIn ? UI.ColorGreen : UI.ColorGray
        );
        row.Get("ImageOnline").Active = member.IsLoggedIn;
        row.Get("ImageOffline").Active = !member.IsLoggedIn;
        Bind(row.Get<Button>(), () => OnClickReference(member));
    }

    /// <summary>
    /// The arms are tried in order, so the second only sees 60 minutes or more. Fractions are
    /// dropped: 59 seconds give 0 minutes, 5400 seconds are 90 minutes and give 1 hour, and 200000
    /// seconds are 3333 minutes and give 2 days.
    /// </summary>
    static string Since(float flSeconds) => (int)(flSeconds / 60) switch
    {
        < c_nMinutesOfHour and var nMinutes => Text("A58_TXT_01004", nMinutes),
        < c_nMinutesOfDay and var nMinutes => Text("A58_TXT_01001", nMinutes / c_nMinutesOfHour),
        var nMinutes => Text("A58_TXT_01002", nMinutes / c_nMinutesOfDay),
    };

    static void OnClickReference(CsGuildMember member)
    {
        // A click on the player's own row does nothing.
        if (member.Id != MyHero.HeroId)
            Hub.OnEventOpenGuildMemberReference(member);
    }

    /// <summary>A master has to hand over the guild before leaving.</summary>
    static void OnClickPopupExit()
    {
        if (IsMaster)
            Toast("A58_TXT_02010");
        else
        {
            Hub.OnEventConfirm(Text("A58_TXT_00018"), Text("PUBLIC_BTN_YES"), Manager.SendGuildExit, Text("PUBLIC_BTN_NO"), null, true);
            // The question only makes sense while there is a guild to leave; the player may be
            // banished while it is open.
            CsPanelModal.AskOnlyWhile(() => Manager.Guild != null);
        }
    }

    static void OnClickGuildManorEnter()
    {
        // When the hero can't set off, nothing is sent and this method shows no message.
        if (!GoTo.CanSetOff())
            return;
        // On the island there is nowhere to go, so the player only gets a message. Otherwise the
        // request to leave the continent starts the move.
        if (CsGuildManager.IsOnIsland)
            Toast("A58_TXT_02018");
        else
            Manager.SendContinentExitForGuildTerritoryEnter();
    }

    static void Toast(string strKey) => Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey));

    // The list is the last one received from the server. Anything that changes it makes the page request it again, but only once for news
    // that comes together: while a request is under way, the player's presses are dropped.

    [Hears(
        "EventGuildApplicationAccept",
        "EventGuildMemberBanish",
        "EventGuildMemberEnter",
        "EventGuildMemberExit",
        "EventGuildAppoint",
        "EventGuildAppointed",
        "EventGuildMasterTransfer",
        "EventGuildMasterTransferred", "EventGuildFundChanged", "EventHeroJobChanged")]
    void OnMembersChanged()
    {
        // Drops the request that an earlier event of the same frame has scheduled, so three events
        // in one frame lead to one request. It cancels all timers that belong to this page, so any
        // other timer started with the page as owner would be lost too.
        CsTimer.CancelAll(this);
        CsTimer.NextFrame(Manager.SendGuildMemberTabInfo, this);
    }
}
