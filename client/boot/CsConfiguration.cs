namespace Mrvn;

/// <summary>
/// Client-wide settings: the texts of the chosen language, the player's options, the names under which values are stored on the device, and
/// the facts about build, server and account that the intro fills in.
/// </summary>
[Properties]
public partial class CsConfiguration
{
    public enum EnServiceCode { CN = 1, EN }
    public enum EnServiceMode { None, Pelko }
    public enum EnServerType { Dev = 1, Stage, RealStage, BalancesStage, Release }
    public enum EnPlatformID { Android = 1, iOS }
    public enum EnConnectMode { ENGINE_ONLY = 1, WITH_SDK }
    public enum EnCharacter { Gaia = 1, Asura, Unknown1, Unknown2 }

    public static CsConfiguration Instance => CsSingleton<CsConfiguration>.GetInstance();

    const int c_nMoveDirectionCount = 16;
    const float c_flDirectionAngle = MathF.PI / 8;
    const float c_flDirectionAngleHalf = MathF.PI / 16;

    [As(null)]
    readonly Vector3[] m_avtMoveDirection =
        [
            .. Enumerable
                .Range(0, c_nMoveDirectionCount)
                .Select(i => Vector3.Normalize(new(MathF.Cos(i * c_flDirectionAngle), 0, MathF.Sin(i * c_flDirectionAngle)))),
        ];
    [As("Dic")] Dictionary<string, string> m_dic = [];
    readonly string m_strClientTextSavePath = Path.Combine(Device.DataFolder, "ClientTexts.json");
    readonly string m_strGameMetaDataSavePath = Path.Combine(Device.DataFolder, "GameData.json");

    // Names of stored values. Secrets are kept in the protected store.
    readonly string m_strPlayerPrefsKeyUserCredentialId = "UserCredentialId";
    readonly string m_strPlayerPrefsKeyUserCredentialSecret = "UserCredentialSecret";
    readonly string m_strPlayerPrefsKeyGuestUserCredentialId = "GuestUserCredentialId";
    readonly string m_strPlayerPrefsKeyGuestUserCredentialSecret = "GuestUserCredentialSecret";
    readonly string m_strPlayerPrefsKeyClientTextVersion = "ClientTextVersion";
    readonly string m_strPlayerPrefsKeyGameMetaDataVersion = "GameMetaDataVersion";
    readonly string m_strPlayerPrefsLanguage = "Language";
    readonly string m_strPlayerPrefsMaintenanceInfoUrl = "MaintenanceInfoUrl";
    readonly string m_strPlayerPrefsKeyInvitationAutoAccept = "InvitationAutoAccept";
    readonly string m_strPlayerPrefsKeyCallAutoAccept = "CallAutoAccept";
    readonly string m_strPlayerPrefsKeyChattingBubble = "ChattingBubble";
    readonly string m_strPlayerPrefsKeyFishingParty = "FishingParty";
    readonly string m_strPlayerPrefsKeyFishingPartyDate = "FishingPartyDate";
    readonly string m_strPlayerPrefsKeyFriendApplicationAutoAccept = "FriendApplicationAutoAccept";
    readonly string m_strPlayerPrefsKeyPartyDungeonTeamInvitation = "PartyDungeonTeamInvitation";
    readonly string m_strPlayerPrefsKeyFirstConnect = "FirstConnect";
    readonly string m_strPlayerPrefsKeyRecentHeroId = "RecentHeroId";

    string m_strServerGroupName = "";
    int m_nBuildNo = int.Parse(AuthSettings.BulidNumber);
    CsSystemSetting? m_csSystemSetting;
    int m_nFarmId;
    string m_strClientVersion = AuthSettings.Version;
    string m_strAuthServerApiUrl = "";
    [As("GameServerSelected")] CsGameServer? m_csGameServerSelected;
    [As("User")] User? m_user;
    EnServiceCode m_enServiceCode = (EnServiceCode)int.Parse(AuthSettings.ServiceCode);
    EnServiceMode m_enServiceMode = EnServiceMode.None;
    EnPlatformID m_enPlatformId = EnPlatformID.Android;
    readonly EnServerType m_enServerType = (EnServerType)int.Parse(AuthSettings.ServerType);

    public CsConfiguration()
    {
        foreach (var enKey in Enum.GetValues<EnPlayerPrefsKey>())
            GetSettingKey(enKey);
    }

    /// <summary>Where the game learns all other addresses of its server, and the server's key if the address names one.</summary>
    public string GateServerApiUrl
    {
        get;
        set => App.Single<ServerKey>().ReadFrom(field = value);
    } = AuthSettings.GateApiUrl;

    /// <summary>Why the program couldn't start its own server, as a text for the player.</summary>
    public string? ServerTrouble { get; set; }

    public EnConnectMode ConnectMode => EnConnectMode.WITH_SDK;
    public bool EnableMockPurchase => false; // purchases always go through the store

    /// <summary>The server environment's folder among the asset bundles.</summary>
    public string AssetBundleVersion => m_enServerType switch
    {
        EnServerType.Dev => "dev/",
        EnServerType.Stage => "stage/",
        EnServerType.Release => "release/",
        _ => m_enServiceCode is EnServiceCode.CN or EnServiceCode.EN ? "" : "dev/",
    };

    /// <summary>
    /// The text for a key in the current language, or the client's own text if the publisher has none. A key without any text is returned
    /// as it is.
    /// </summary>
    public string GetString(string? strKey) =>
        string.IsNullOrEmpty(strKey) ? "" : m_dic.GetValueOrDefault(strKey) ?? OwnTexts.Find(strKey) ?? strKey;

    /// <summary>
    /// The same with values filled in. A text with faulty placeholders is returned as it is: whoever wants to show it may be in the middle
    /// of a change.
    /// </summary>
    public string GetString(string? strKey, params ReadOnlySpan<object?> arguments)
    {
        var strText = GetString(strKey);
        try { return string.Format(GroupedNumbers.Instance, strText, arguments); }
        catch (FormatException e)
        {
            Log.Error($"The text {strKey} can't be filled in: {e.Message}");
            return strText;
        }
    }

    /// <summary>One of the player's options. The first call stores its default.</summary>
    public int GetSettingKey(EnPlayerPrefsKey enKey)
    {
        var strKey = enKey.ToString();
        if (!Settings.Has(strKey))
            Settings.Set(strKey, DefaultOf(enKey));
        return Settings.GetInt(strKey);
    }

    static int DefaultOf(EnPlayerPrefsKey enKey) => enKey switch
    {
        EnPlayerPrefsKey.CombatRange or EnPlayerPrefsKey.UserViewLimit or EnPlayerPrefsKey.UserViewFilter or EnPlayerPrefsKey.Effect => 2,
        EnPlayerPrefsKey.AutoSkill5
        or EnPlayerPrefsKey.BlockFriendInvitations
        or EnPlayerPrefsKey.BlockPartyInvitations
        or EnPlayerPrefsKey.PushMessage => 0,
        _ => 1,
    };

    public void SetPlayerPrefsKey(EnPlayerPrefsKey enKey, int nValue)
    {
        Settings.Set(enKey.ToString(), nValue);
        CsGameEventToIngame.Instance.OnEventPlayerPrefsKeySet(enKey, nValue);
    }

    static string TutorialKey(EnTutorialType enType) => $"{CsGameData.Instance.MyHeroInfo!.HeroId}{enType}";

    /// <summary>Whether the current hero has yet to see this tutorial on this device.</summary>
    public bool GetTutorialKey(EnTutorialType enType)
    {
        var strKey = TutorialKey(enType);
        if (!Settings.Has(strKey))
            Settings.Set(strKey, 1);
        return Settings.GetInt(strKey) == 1;
    }

    public void TutorialComplete(EnTutorialType enType) => Settings.Set(TutorialKey(enType), 0);

    public Vector3 GetMoveDirection(int nIndex) => m_avtMoveDirection[nIndex];
    public Vector3 GetMoveDirection(float flRadians) => m_avtMoveDirection[GetMoveDirectionIndex(flRadians)];

    /// <summary>The nearest of the 16 directions: 0 along +x, 4 along +z.</summary>
    public static int GetMoveDirectionIndex(float flRadians)
    {
        if (flRadians < 0)
            flRadians = flRadians % MathF.Tau + MathF.Tau;
        // Just below a full turn the quotient may be rounded up to 16.
        return (int)((flRadians + c_flDirectionAngleHalf) % MathF.Tau / c_flDirectionAngle) % c_nMoveDirectionCount;
    }

    public string GetCharacterName(int nCharacter) => ((EnCharacter)nCharacter).ToString();

    public void SendFirebaseLogEvent(string strEvent, string strParameter = "") =>
        CsCommandEventManager.Instance.SendLogEvent(strEvent, strParameter);
}
