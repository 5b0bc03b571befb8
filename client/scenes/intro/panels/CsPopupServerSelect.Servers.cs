/*
 * Fills the server lists of the selection popup from the region and group ids stored in the intro.
 * SetServerList shows one group, while SetMyList shows the last server and those in the region
 * that hold heroes of the player. Both build their rows with FillRows and pass a clicked server to
 * the intro's OnClickSelectServer. The ids must be stored before either method runs, because
 * neither takes them as arguments.
 */
namespace Mrvn;

// The right-hand side: the servers of a group, or those on which the player has heroes.
public partial class CsPopupServerSelect
{
    void SetServerList()
    {
        if (m_intro.GetGameServerGroup(m_intro.m_nSelectedServerGroupId) is not { } group)
            return;
        FillRows(m_trServerListContent, "GUI/Intro/ButtonServerPopupRight", group.GameServerList, NameOf, (row, server) =>
        {
            SetServer(row, server);
            // The intro plays the click sound.
            row.Get<Button>().Clicked.Set(() => m_intro.OnClickSelectServer(server));
            // Set either way, since a reused row may still show the label of another server.
            row.Get<Node>("ImageLabel").Active = IsRecommended(group, server);
            SetText(row.Get<Label>("ImageLabel/TextNew"), "A01_BTN_00008");
        });
    }

    static string NameOf(CsGameServer server) => $"{server.VirtualGameServerId}";

    static void SetServer(Node row, CsGameServer server)
    {
        Write(row.Get<Label>("TextServerName"), server.Name);
        SetStatus(server.Status, row.Get<Image>("ImageState"));
    }

    /// <summary>Recommended by the list itself, or by the group's own rule if the list recommends none of its servers.</summary>
    static bool IsRecommended(CsGameServerGroup group, CsGameServer server) =>
        server.Recommend || group.RecommendServerAuto && server.Recommendable && !group.GameServerList.Exists(s => s.Recommend)
        && group.RecommendServerConditionType switch { 1 => true, 2 => server.OpenTime != null, _ => false };

    void SetMyList()
    {
        SetText(m_textNotServer1, "A01_TXT_00040");
        SetText(m_textNotServer2, "A01_TXT_00041");
        // The last server appears only if a server is already selected and its group lies in the
        // region on show; otherwise the first "no server" text takes its place.
        var last = m_intro.m_csGameServerSelected != null && LastGroup?.RegionId == m_intro.m_nSelectedServerRegionId ? LastServer : null;
        m_buttonRecentServer.Node.Active = last != null;
        m_textNotServer1.Node.Active = last == null;
        if (last != null)
            SetRecentServer(last);
        // The list can't be null here, because SetRegionList stops before binding any toggle if
        // there are no regions.
        var region = m_intro.m_listCsGameServerRegion!.Find(region => region.RegionId == m_intro.m_nSelectedServerRegionId);
        var servers =
            region == null
                ? []
                : region.GameServerGroupList.SelectMany(group => group.GameServerList).Where(server => HeroesOn(server).Any()).ToList();
        FillRows(m_trMyServerListContent, "GUI/Intro/ButtonRetentionServer", servers, NameOf, (row, server) =>
        {
            SetServer(row, server);
            BindServer(row.Get<Button>(), server);
            FillCharacters(row.Get<Node>("ImageFrame"), server);
        });
        m_textNotServer2.Node.Active = servers.Count == 0;
    }

    void SetRecentServer(CsGameServer server)
    {
        BindServer(m_buttonRecentServer, server);
        Write(m_textRecentServerName, server.Name);
        SetStatus(server.Status, m_imageRecentServerState);
        FillCharacters(m_trRecentServerCharacters, server);
    }

    void BindServer(Button button, CsGameServer server) => BindButton(button, () => m_intro.OnClickSelectServer(server));

    /// <summary>
    /// A null hero list counts as empty, so the server is left out of the player's list.
    /// </summary>
    IEnumerable<CsUserHero> HeroesOn(CsGameServer server) =>
        (m_intro.m_listCsCsUserHero ?? []).Where(hero => hero.VirtualGameServerId == server.VirtualGameServerId);

    /// <summary>
    /// Fills a list inside a server's row, so these tags are reused along with the row that holds
    /// them.
    /// </summary>
    void FillCharacters(Node trParent, CsGameServer server) =>
        FillRows(
            trParent,
            "GUI/Intro/ServerCharacter",
            HeroesOn(server),
            hero => hero.HeroId,
            (tag, hero) => Write(tag.Get<Label>("Text"), hero.Name ?? "")
        );

    /// <summary>1 to 4: quiet, busy, full, offline.</summary>
    public static void SetStatus(int nStatus, Image? imageStatus)
    {
        // Status 3 loads "GUI/Intro/ico_server_3"; a status outside the range keeps the current
        // picture.
        if (imageStatus != null && nStatus is >= 1 and <= 4)
            imageStatus.Sprite = UI.LoadAsset<Sprite>("GUI/Intro/ico_server_" + nStatus);
    }
}
