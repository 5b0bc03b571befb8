/*
 * Turns deserialized responses into the records that the rest of the client uses. The methods are
 * stateless, and most copy the items one to one. The server list takes more work: its flat lists
 * of regions, groups and servers become a tree. Missing lists and unreadable times are replaced by
 * empty or default values instead of failing.
 */
using System.Globalization;
using Mrvn.Rest.Contracts;

namespace Mrvn.Rest;

/// <summary>Converts responses of the web services to the client's own records.</summary>
public static class RestVoMapper
{
    /// <summary>
    /// The arguments are matched by position, and many neighbours have the same type, so two
    /// swapped ones would still compile. Keep them in the order of the CsSystemSetting constructor.
    /// </summary>
    public static CsSystemSetting ToVo(SystemSettingResponse response) => new(
        response.AssetBundleUrl, response.TermsOfServiceUrl, response.PrivacyPolicyUrl, response.ClientVersion, response.ClientTextVersion,
        response.MetaDataVersion, response.IsMaintenance, response.RecommendGameServerId, response.MaintenanceInfoUrl, response.LoggingUrl,
        response.LoggingEnabled, response.StatusLoggingUrl, response.StatusLoggingInterval, response.GooglePublicKey,
        response.HelpshiftSdkEnabled, response.HelpshiftWebViewEnabled, response.HelpshiftUrl, response.AppStoreId, response.AuthUrl,
        response.CsUrl, response.HomepageUrl);

    /// <summary>The maintenance page for each language.</summary>
    public static Dictionary<int, string> ToLanguageMap(SupportedLanguagesResponse response)
    {
        var dic = new Dictionary<int, string>();
        // A missing list gives an empty map. If a language occurs twice, the later item wins, and
        // a language without a page is kept with an empty text.
        foreach (var item in response.SupportedLanguages ?? [])
            dic[item.LanguageId] = item.MaintenanceInfoUrl ?? "";
        return dic;
    }

    public static List<CsGameAssetBundle> ToVo(GameAssetBundlesResponse response) =>
        response.ConvertAll(item => new CsGameAssetBundle(item.BundleNo, item.FileName, item.AndroidVer, item.IosVer));

    /// <summary>The regions with their groups and servers. The client texts must be loaded first, because they contain the names.</summary>
    public static List<CsGameServerRegion> ToVo(GameServersResponse response)
    {
        // Parents are built before their children: a group needs its region, and a server needs
        // its group. ToList is needed because RegionOf may add to the list, and the groups must go
        // into the same region objects that are returned.
        var regions = (response.GameServerRegions ?? []).Select(item => new CsGameServerRegion(item.RegionId, item.NameKey)).ToList();
        // All groups regardless of region, so that a server can be matched by its group ID alone.
        var groups = new List<CsGameServerGroup>();
        foreach (var item in response.GameServerGroups ?? [])
        {
            var group = new CsGameServerGroup(item.GroupId, item.NameKey, item.RegionId, item.RecommendServerAuto,
                item.RecommendServerConditionType, item.IsAccessRestriction, item.AccessAllowed);
            RegionOf(regions, item.RegionId).GameServerGroupList.Add(group);
            groups.Add(group);
        }
        // A server whose group isn't in the response is left out. If two groups share an ID, the
        // first one gets the servers.
        foreach (var item in response.GameServers ?? [])
            groups.Find(group => group.GroupId == item.GroupId)?.GameServerList.Add(ToVo(item));
        return regions;
    }

    /// <summary>
    /// Finds a region or appends a substitute, so a group is kept even if its region wasn't listed.
    /// For region 7, the substitute has the name key SERVER_REGION_7 and comes after the regions
    /// known so far.
    /// </summary>
    static CsGameServerRegion RegionOf(List<CsGameServerRegion> regions, int nRegionId)
    {
        if (regions.Find(region => region.RegionId == nRegionId) is { } known)
            return known;
        regions.Add(new(nRegionId, $"SERVER_REGION_{nRegionId}"));
        return regions[^1];
    }

    static CsGameServer ToVo(GameServersResponse.GameServerItem item) => new(
        item.VirtualGameServerId, item.ServerId, item.Name, item.GroupId, item.ApiUrl, item.ProxyServer, item.ProxyServerPort,
        item.CurrentUserCount, item.Status, item.IsNew, item.IsMaintenance, item.IsRecommend, item.Recommendable, item.OpenTime);

    /// <summary>The account without its user ID, which the caller has just logged in with.</summary>
    public static User ToVo(LoginResponse response) =>
        new(response.UserType, response.AccessToken, response.LastVirtualGameServerId1, response.LastVirtualGameServerId2)
        {
            EventId = response.SharingEventReceive?.EventId ?? 0,
            Rewarded = response.SharingEventReceive?.Rewarded ?? false,
        };

    public static List<CsUserHero> ToVo(UserHerosResponse response) =>
        response.ConvertAll(item => new CsUserHero(item.VirtualGameServerId, item.HeroId, item.Name, item.ServerId));

    /// <summary>Only the title and the page are shown, so an announcement may lack everything else.</summary>
    public static List<CsAnnouncement> ToVo(AnnouncementsResponse response) =>
        response.ConvertAll(item => new CsAnnouncement(
            Guid.TryParse(item.AnnouncementId, out var id) ? id : default,
            item.Title,
            item.ContentUrl,
            TimeOf(item.StartTime),
            TimeOf(item.EndTime),
            item.SortNo
        ));

    /// <summary>
    /// A missing or unreadable time becomes the default, the earliest possible one. The invariant
    /// culture keeps the device's language from changing how a date is read; a text without an
    /// offset counts as local time.
    /// </summary>
    static DateTimeOffset TimeOf(string? strTime) =>
        DateTimeOffset.TryParse(strTime, CultureInfo.InvariantCulture, out var dtoTime) ? dtoTime : default;
}
