namespace Mrvn;

/// <summary>The kinds of account.</summary>
public enum EnUserType
{
    /// <summary>Made for this device, without a sign-in.</summary>
    Guest = 1,
    /// <summary>With a name and a password of the game's own.</summary>
    Official = 2,
    Facebook = 101,
    Google = 102,
    /// <summary>The publisher's account service.</summary>
    Solvarine = 201,
}

public static class UserType
{
    public const int kType_Guest = 1;
    public const int kType_Facebook = 101;
    public const int kType_Google = 102;

    public static bool IsDefined(int nValue) => nValue is kType_Guest or kType_Facebook or kType_Google;
}

/// <summary>The account that is logged in.</summary>
[Properties]
public partial class User(int nUserType, string sAccessToken, int nLastVirtualGameServer1, int nLastVirtualGameServer2)
{
    int m_nUserType = nUserType;
    string? m_sUserId;
    /// <summary>For the web services and for the login at the game server.</summary>
    readonly string m_sAccessToken = sAccessToken;
    readonly int m_nLastVirtualGameServer1 = nLastVirtualGameServer1;
    readonly int m_nLastVirtualGameServer2 = nLastVirtualGameServer2;
    /// <summary>The sharing event that brought the account here, or 0.</summary>
    int m_nEventId;
    bool m_bRewarded;

    public int UserType => m_nUserType;

    public void SetUserType(int nValue) => m_nUserType = nValue;
}

/// <summary>What the client keeps in order to log in again.</summary>
public class UserCredential
{
    string? m_sUserId;
    string? m_sUserSecret;

    public UserCredential() { }     // to be filled with what was kept
    public UserCredential(string sUserId, string sUserSecret) => (m_sUserId, m_sUserSecret) = (sUserId, sUserSecret);

    public string? userId { get => m_sUserId; set => m_sUserId = value; }
    public string? userSecret { get => m_sUserSecret; set => m_sUserSecret = value; }
}

/// <summary>The identity of this build.</summary>
public static class AuthSettings
{
    public const string ServerType = "4";
    public const string ServiceCode = "1";
    public const string BulidNumber = "3";
    public const string Version = "1.0.0";
    public const string VersionName = "1.0.0";
    public const string BundleIdentifier = "org.morvane.client";
    public const string GateApiUrl = "https://gate.morvane.example/gate";
}
