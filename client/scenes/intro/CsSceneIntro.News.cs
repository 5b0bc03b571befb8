/*
 * Requests the announcements over REST and shows them in a popup, and reports ping, frame rate and
 * error messages to the service. A click and the opening of the lobby share the path through
 * SendAnnouncementList; the response refills m_listCsAnnouncement, from which the popup is then
 * filled. IsFreeForNews is checked when an answer arrives, because the player may have started to
 * enter the game while the request was running.
 */
using System.Globalization;
using Mrvn.Net;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// Announcements for the player, and connection statistics for the service.
public partial class CsSceneIntro
{
    List<CsAnnouncement> m_listCsAnnouncement = [];

    /// <summary>The player asked for the announcements and gets a response in any case.</summary>
    bool m_bAnnounceClick;

    /// <summary>A player who is already on the way into the game isn't held up by late news.</summary>
    bool IsFreeForNews => !m_bIsTouched && !CsMrvnSession.Instance.HasPeer && CsUIManager.Instance.IsOpen<CsPanelLobby>();

    internal void OnClickOpenPopupNotice()
    {
        if (m_bIsTouched)
            return;
        m_bAnnounceClick = true;
        SendAnnouncementList();
    }

    void SendAnnouncementList() =>
        Send(
            new AnnouncementsRequest { LanguageId = (int)CsUIData.Instance.Language },
            response => IfHere(() => ResponseAnnouncementList(response)),
            OnAnnouncementListFailed
        );

    void ResponseAnnouncementList(AnnouncementsResponse response)
    {
        // An empty list is reported to a player who clicked, but passes silently after the
        // automatic request of the lobby. The list has to be replaced first, since OpenPopupNotice
        // reads the field.
        m_listCsAnnouncement = RestVoMapper.ToVo(response);
        if (m_listCsAnnouncement.Count > 0)
            OpenPopupNotice();
        else if (m_bAnnounceClick && IsFreeForNews && m_csPanelModal != null)
            m_csPanelModal.Choice(Text("A93_TXT_00002"), Text("PUBLIC_BTN_YES"));
        m_bAnnounceClick = false;
    }

    void OnAnnouncementListFailed(RestError error)
    {
        s_NetLog.E("[Announcements] 拉取失败：" + error);
        // The scene can end during the request, and then this compares equal to null. The log
        // entry above doesn't depend on the scene.
        if (this != null && IsFreeForNews)
            Mention($"Announcements : {MeaningOf(error)}");
    }

    void OpenPopupNotice() => OpenPopupNoticeAsync().Forget();

    async Task OpenPopupNoticeAsync()
    {
        if (m_listCsAnnouncement.Count == 0 || !IsFreeForNews)
            return;
        var popup = await OpenPopupAsync<CsPopupNotice>(s_LocPopupNotice);
        if (popup != null)
            popup.Show(m_listCsAnnouncement);
    }

    internal void OnClickClosePopupNotice()
    {
        var popup = CsUIManager.Instance.Get<CsPopupNotice>();
        if (popup != null)
            popup.Hide();
        CsUIManager.Instance.Close<CsPopupNotice>();
    }

    /// <summary>Before the first login there is no user or hero to report.</summary>
    static void SendStatusLogging(int nPing, float flFrameRate)
    {
        if (Configuration.ConnectMode == CsConfiguration.EnConnectMode.ENGINE_ONLY)
            return;
        // The invariant culture keeps the decimal point on a device with other number formats:
        // 59.5 is sent as "59.5", not "59,5".
        Send(new StatusLoggingRequest
        {
            Ping = nPing.ToString(CultureInfo.InvariantCulture),
            FrameRate = flFrameRate.ToString(CultureInfo.InvariantCulture),
            UserId = Configuration.User?.UserId ?? "",
            HeroId = CsGameData.Instance.MyHeroInfo?.HeroId.ToString() ?? "",
        }, _ => { }, OnStatusLoggingFailed);
    }

    static void OnStatusLoggingFailed(RestError error) => s_NetLog.E("[StatusLogging] 上报失败：" + error);

    internal static void SendErrorLogging(string strMessage) => CsCommandEventManager.Instance.SendErrorLogging(strMessage);
}
