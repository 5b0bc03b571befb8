/*
 * Handles the windows for applications and for the notice, and provides BindWindow, which the
 * donation and gift windows use too. A press on the applications button only sets a flag and asks
 * for the list; the window opens when the list arrives. The notice window opens at once, but only
 * for the master. Both Draw methods close their window when the player's grade no longer allows
 * it, and they run after the page has checked that there is a guild.
 */
namespace Mrvn;

// Applications, and the master's notice.
public partial class CsPopupGuildMember
{
    /// <summary>
    /// Used when the configuration gives no positive length.
    /// </summary>
    const int c_nNoticeLength = 100;

    /// <summary>
    /// The page closes these windows when it is hidden. A window left out of this list would still
    /// be open when the page is shown again.
    /// </summary>
    static readonly string[] s_astrWindow = ["PopupGuildApply", "PopupGuildNotice", "PopupGuildDonate", "PopupGuildReward"];

    /// <summary>
    /// Set by the press and cleared by the next list, so that a list requested for another reason
    /// doesn't open the window.
    /// </summary>
    bool m_bApplicationsWanted;

    /// <summary>
    /// False also when the player has no grade.
    /// </summary>
    static bool MayAccept => Manager.MyGuildMemberGrade is { ApplicationAcceptanceEnabled: true };

    /// <summary>Windows with their own close button, which also close with Escape.</summary>
    Node BindWindow(string strWindow)
    {
        var window = Get<Node>(strWindow);
        Bind(window.Get<Button>("ImageBackground/ButtonClose"), () => window.Active = false);
        EscapeKey.Closes(window, () => window.Active = false);
        // Callers get the background, so their paths start below it, but opening and closing must
        // set Active on the window itself.
        return window.Get("ImageBackground");
    }

    void InitializeApplications()
    {
        GetLabel(BindWindow("PopupGuildApply"), "Text").Text = Text("A58_TXT_00017");
        Bind("ButtonApply", "A58_TXT_00017", () =>
        {
            m_bApplicationsWanted = true;
            Manager.SendGuildApplicationList();
        });
    }

    void DrawApplications()
    {
        Get<Node>("ButtonApply").Active = MayAccept;
        Get<Node>("ButtonApply/ImageNotice").Active = Manager.Guild!.ApplicationCount > 0;
        // The player may lose the right while the window is open.
        if (!MayAccept)
            Get<Node>("PopupGuildApply").Active = false;
        Rows.Fill(
            Get<Node>("PopupGuildApply/ImageBackground/Scroll View/Viewport/Content"),
            m_goGuildApplyItem,
            Manager.GuildApplicationList,
            DrawApplication
        );
        Get<Node>("PopupGuildApply/ImageBackground/TextNobody").Active = Manager.GuildApplicationList.Count == 0;
    }

    void DrawApplication(Node row, CsGuildApplication application)
    {
        UI.SetImage(row.Get("ImageJob"), "GUI/Common/ico_small_emblem_off_" + application.HeroJob.JobId);
        GetLabel(row, "TextHeroInfo").Text = Text("INPUT_LEVEL_NAME", application.HeroLevel, application.HeroName);
        GetLabel(row, "TextBattlePower").Text = Text("INPUT_CP", $"{application.HeroBattlePower:#,##0}");
        GetLabel(row, "ButtonAccept/Text").Text = Text("A58_BTN_00008");
        GetLabel(row, "ButtonRefuse/Text").Text = Text("A58_BTN_00009");
        // Neither answer removes the row here. An acceptance makes the page request the members
        // again, and a refusal redraws it.
        Bind(row.Get<Button>("ButtonAccept"), () => Manager.SendGuildApplicationAccept(application.Id));
        Bind(row.Get<Button>("ButtonRefuse"), () => Manager.SendGuildApplicationRefuse(application.Id));
    }

    void OnEventGuildApplicationList()
    {
        // The |= keeps a window open that is already open, so a refreshed list never closes it.
        Get<Node>("PopupGuildApply").Active |= m_bApplicationsWanted && Node.ActiveInTree; // the player may have moved on to another tab
        m_bApplicationsWanted = false;
    }

    /// <summary>
    /// Somebody else has applied or been accepted, for example by another officer. What the player has answered himself is already gone.
    /// </summary>
    void OnEventGuildApplicationCountUpdated()
    {
        // If 3 applications are listed and the guild reports 4, the list is requested again. A
        // closed window needs no request, since opening it makes one.
        if (Get<Node>("PopupGuildApply").Active && Manager.GuildApplicationList.Count != Manager.Guild?.ApplicationCount)
            Manager.SendGuildApplicationList();
    }

    // Notice

    TextField NoticeInput => Get<TextField>("PopupGuildNotice/ImageBackground/GuildNoticeItem/InputField");

    void InitializeNotice()
    {
        // A configured length of 60 gives 60, and 0 gives 100. The same number is shown to the
        // player and set as the field's limit.
        var (window, nMost) = (
            BindWindow("PopupGuildNotice"),
            Config.GuildNoticeMaxLength > 0 ? Config.GuildNoticeMaxLength : c_nNoticeLength
        );
        GetLabel(window, "Text").Text = Text("A58_TXT_00011");
        GetLabel(window, "GuildNoticeItem/InputField/Placeholder").Text = Text("A58_TXT_00020");
        GetLabel(window, "GuildNoticeItem/TextInputCount").Text = Text("A58_TXT_01005", nMost);
        NoticeInput.Limit = nMost;
        // The window stays open with the typed text until OnEventGuildNoticeSet closes it.
        Bind("PopupGuildNotice/ImageBackground/GuildNoticeItem/ButtonNoticeSet", "PUBLIC_BTN_YES", () =>
            Manager.SendGuildNoticeSet(NoticeInput.Text)
        );
        GetLabel("GuildNotice/TextNotice").Text = Text("A58_TXT_00011");
        Bind(Get<Button>("GuildNotice/ButtonNotice"), () =>
        {
            NoticeInput.Text = "";
            Get<Node>("PopupGuildNotice").Active = IsMaster;
        });
    }

    void DrawNotice()
    {
        Get<Node>("GuildNotice/ButtonNotice").Active = IsMaster;
        // Closes the window if the guild gets another master while it is open.
        if (!IsMaster)
            Get<Node>("PopupGuildNotice").Active = false;
        GetLabel("GuildNotice/TextScript").Text = Manager.Notice;
    }

    void OnEventGuildNoticeSet()
    {
        Toast("A58_TXT_02012");
        Get<Node>("PopupGuildNotice").Active = false;
    }
}
