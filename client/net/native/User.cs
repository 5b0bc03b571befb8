namespace Mrvn;

/// <summary>The account that is logged in.</summary>
[Properties]
public partial class User(int nUserType, string sAccessToken, int nLastVirtualGameServer1, int nLastVirtualGameServer2)
{
    int m_nUserType = nUserType;
    string? m_sUserId;
    /// <summary>Used for the web services and for logging in to the game server.</summary>
    readonly string m_sAccessToken = sAccessToken;
    readonly int m_nLastVirtualGameServer1 = nLastVirtualGameServer1;
    readonly int m_nLastVirtualGameServer2 = nLastVirtualGameServer2;
    /// <summary>The sharing event that brought the account here, or 0.</summary>
    int m_nEventId;
    bool m_bRewarded;

    public int UserType => m_nUserType;

    public void SetUserType(int nValue) => m_nUserType = nValue;
}

/// <summary>What the client stores in order to log in again.</summary>
public class UserCredential
{
    string? m_sUserId;
    string? m_sUserSecret;

    public UserCredential() { } // filled from the stored values
    public UserCredential(string sUserId, string sUserSecret) => (m_sUserId, m_sUserSecret) = (sUserId, sUserSecret);

    public string? userId { get => m_sUserId; set => m_sUserId = value; }
    public string? userSecret { get => m_sUserSecret; set => m_sUserSecret = value; }
}
