/*
 * Models the choice of game servers as a tree: a region keeps its groups, a group keeps its
 * servers, and both lists start empty, so whoever builds the tree has to fill them after
 * construction. Lookups go down one level at a time by id and give null when nothing matches.
 * Region and group names are resolved from text keys once, at construction, while a server's name
 * is stored as given.
 */
using System.Globalization;

namespace Mrvn;

[Properties]
public partial class CsGameServer(
    int nVirtualGameServerId, int nServerId, string strName, int nGroupId, string strApiUrl, string strProxyServer, int nProxyServerPort,
    int nCurrentUserCount, int nStatus, bool bIsNew, bool bIsMaintenance, bool bIsRecommend, bool bRecommendable, string? strOpenTime)
{
    /// <summary>The number by which accounts, heroes and the login refer to a server.</summary>
    readonly int m_nVirtualGameServerId = nVirtualGameServerId;
    readonly int m_nServerId = nServerId;
    readonly string m_strName = strName;
    readonly int m_nGroupId = nGroupId;
    readonly string m_strApiUrl = strApiUrl;
    readonly string m_strProxyServer = strProxyServer;
    readonly int m_nProxyServerPort = nProxyServerPort;
    readonly int m_nCurrentUserCount = nCurrentUserCount;
    readonly int m_nStatus = nStatus;
    readonly bool m_bIsNew = bIsNew;
    readonly bool m_bIsMaintenance = bIsMaintenance;
    /// <summary>
    /// Read by the group's Recommendable as Recommend. It counts on its own, whereas
    /// m_bRecommendable only counts in a group that recommends automatically.
    /// </summary>
    [As("Recommend")] readonly bool m_bIsRecommend = bIsRecommend;
    readonly bool m_bRecommendable = bRecommendable;
    /// <summary>In the server's local time.</summary>
    readonly DateTime? m_dtOpenTime = DateTimeOffset.TryParse(strOpenTime, CultureInfo.InvariantCulture, out var dtoOpenTime)
        ? dtoOpenTime.DateTime
        : null;

    /// <summary>
    /// Joins host and port with a colon: "host" and 4530 give "host:4530".
    /// </summary>
    public string ServerAddress => $"{ProxyServer}:{ProxyServerPort}";
}

[Properties]
public partial class CsGameServerGroup(
    int nGroupId, string strNameKey, int nRegionId, bool bRecommendServerAuto, int nRecommendServerConditionType,
    bool bIsAccessRestriction, bool bAccessAllowed)
{
    readonly int m_nGroupId = nGroupId;
    /// <summary>
    /// Needs the text table to be loaded first: a key that isn't in it is shown as it is, and a
    /// null key becomes an empty name.
    /// </summary>
    readonly string m_strName = ServerText.Of(strNameKey, nameof(CsGameServerGroup));
    readonly int m_nRegionId = nRegionId;
    readonly bool m_bRecommendServerAuto = bRecommendServerAuto;
    /// <summary>1 means all servers that can be recommended, 2 only those with an opening time.</summary>
    readonly int m_nRecommendServerConditionType = nRecommendServerConditionType;
    readonly bool m_bIsAccessRestriction = bIsAccessRestriction;
    readonly bool m_bAccessAllowed = bAccessAllowed;
    readonly List<CsGameServer> m_csGameServerList = [];

    /// <summary>
    /// With automatic recommendation off, a server that has only Recommendable set doesn't count;
    /// with it on, it does. A group without servers gives false.
    /// </summary>
    public bool Recommendable => GameServerList.Exists(server => server.Recommend || RecommendServerAuto && server.Recommendable);

    /// <summary>
    /// Compares the virtual id, not m_nServerId, and returns the first match.
    /// </summary>
    public CsGameServer? GetGameServer(int nVirtualGameServerId) =>
        GameServerList.Find(server => server.VirtualGameServerId == nVirtualGameServerId);
}

[Properties]
public partial class CsGameServerRegion(int nRegionId, string strNameKey)
{
    readonly int m_nRegionId = nRegionId;
    readonly string m_strName = ServerText.Of(strNameKey, nameof(CsGameServerRegion));
    readonly List<CsGameServerGroup> m_csGameServerGroupList = [];

    public CsGameServerGroup? GetGameServerGroup(int nGameServerGroupId) =>
        GameServerGroupList.Find(group => group.GroupId == nGameServerGroupId);
}
