namespace Mrvn;

// The game servers and heroes of an account, as listed by the web services before any hero is logged in.

[Properties]
public partial class CsGameAssetBundle(int nBundleNo, string strFileName, int nAndroidVer, int nIosVer)
{
    readonly int m_nBundleNo = nBundleNo;
    readonly string m_strFileName = strFileName;
    readonly int m_nAndroidVer = nAndroidVer;
    readonly int m_nIosVer = nIosVer;
}

/// <summary>One hero of the account, on any server.</summary>
[Properties]
public partial class CsUserHero(int nVirtualGameServerId, string strHeroId, string strName, int nServerId)
{
    readonly int m_nVirtualGameServerId = nVirtualGameServerId;
    readonly string m_strHeroId = strHeroId;
    readonly string m_strName = strName;
    readonly int m_nServerId = nServerId;
    [As("GameServer")] CsGameServer? m_scGameServer;
}

static class ServerText
{
    public static string Of(string strKey, string strClass)
    {
        if (strKey != null && CsConfiguration.Instance.Dic.TryGetValue(strKey, out var strText))
            return strText;
        Log.Info($"{strClass}     CsConfiguration.Instance.Dic.ContainsKey(strNameKey) == null");
        return strKey ?? "";
    }
}
