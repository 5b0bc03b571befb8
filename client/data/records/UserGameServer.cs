namespace Mrvn;

/// <summary>How many heroes the account has on a server.</summary>
[Properties]
public partial class CsUserGameServer(int nServerId, int nHeroCount, int nVirtualGameServerId)
{
    readonly int m_nServerId = nServerId;
    readonly int m_nHeroCount = nHeroCount;
    readonly int m_nVirtualGameServerId = nVirtualGameServerId;
    [As("GameServer")] CsGameServer? m_scGameServer;
}
