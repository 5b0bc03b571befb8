/*
 * Fetches from the web services what the boot flow needs. A typical step sends a request, stores
 * the response and calls CompleteBootStep, while failures mostly end in OnBootFlowFailed. The
 * system settings must arrive before texts and game data, because they hold the versions that
 * IsCurrent compares with the kept files; a file that is outdated or unreadable is downloaded
 * again. RequestGameData completes no boot step: it leads on to the server list, whose answer sets
 * m_bIsEndDataLoading.
 */
using Mrvn.Rest;
using Mrvn.Rest.Contracts;
using WebCommon;

namespace Mrvn;

// What the web services provide before the login: whether this client is accepted, and the settings, texts, game data and servers. Texts
// and data are cached on the device until their version changes.
public partial class CsSceneIntro
{
    /// <summary>
    /// Fixed, not read from the device. ResponseSupportedLanguages uses it to pick the first
    /// language.
    /// </summary>
    const string m_strSystemLanguage = "zh";

    /// <summary>Requests without whose response the player can't continue.</summary>
    int m_nAwaited;

    static CsConfiguration Configuration => CsConfiguration.Instance;

    /// <summary>
    /// Neither counted in m_nAwaited nor guarded by IfHere, so these callbacks may run after the
    /// scene has ended.
    /// </summary>
    static void Send<T>(RestRequestBase<T> request, Action<T> onResult, Action<RestError> onError) where T : IRestMessage, new() =>
        RestService.Instance.Send(request, onResult, onError);

    void Send<T>(RestRequestBase<T> request, Action<T> onResult, string sFlow) where T : IRestMessage, new() =>
        SendAndWait(request, onResult, error => OnBootFlowFailed(sFlow, error));

    void SendAndWait<T>(RestRequestBase<T> request, Action<T> onResult, Action<RestError> onError) where T : IRestMessage, new()
    {
        // Counted before sending, so that a callback which comes at once can't lower the count
        // first. IsWaiting stays true until one of the two callbacks has run.
        m_nAwaited++;
        Send(request, result => Then(() => onResult(result)), error => Then(() => onError(error)));

        void Then(Action action) => IfHere(() =>
        {
            // Lowered before the action, which may send the next request or throw. In a chain the
            // count goes from 1 to 0 and back to 1, and an exception doesn't leave it raised.
            m_nAwaited--;
            action();
        });
    }

    // The player may have left the scene by the time a response arrives.
    void IfHere(Action action)
    {
        // A destroyed scene compares equal to null although the callback still holds a reference
        // to it.
        if (this != null)
            action();
    }

    void RequestAuthServerInfo()
    {
        Log.Info("RequestAuthServerInfo()");
        RequestRiruzAvavVersion();
    }

    void RequestRiruzAvavVersion()
    {
        var configuration = Configuration;
        Log.Info($"RequestRiruzAvavVersion() {configuration.PlatformId} , {configuration.ClientVersion} , {configuration.BuildNo}");
        var request = new RiruzAvavVersionRequest
        {
            PlatformId = (int)configuration.PlatformId,
            VersionName = configuration.ClientVersion,
            BuildNo = configuration.BuildNo,
        };
        SendAndWait(request, ResponseRiruzAvavVersion, OnRiruzAvavVersionFailed);
    }

    void ResponseRiruzAvavVersion(RiruzAvavVersionResponse response)
    {
        (Configuration.FarmId, Configuration.ServerGroupName, Configuration.AuthServerApiUrl) = (
            response.FarmId,
            response.Name,
            response.ServerUrl
        );
        // Called last, because the next step may start inside this call and should find the new
        // values.
        CompleteBootStep();
    }

    /// <summary>
    /// An unsupported version is not reported as a failed flow. The step stays incomplete, so the
    /// boot flow goes no further, and the player chooses between the download page and leaving.
    /// </summary>
    void OnRiruzAvavVersionFailed(RestError error)
    {
        if (!error.IsClientVersionUnsupported)
        {
            OnBootFlowFailed("RiruzAvavVersion", error);
            return;
        }
        s_NetLog.E("客户端版本过旧，需跳转商店：" + error.DownloadUrl);
        if (m_csPanelModal != null)
            m_csPanelModal.Choice("The new APK version download is required.\nDo you want to go to the Store?",
                () => OpenDownloadURL(error.DownloadUrl), "OK", ExitClient, "Cancel", true);
    }

    static void OpenDownloadURL(string? strUrl) => OpenPageAndExit(strUrl);

    void RequestSystemSetttings()
    {
        Log.Info("RequestSystemSetttings()");
        Send(new SystemSettingRequest(), ResponseSystemSetttings, "SystemSetting");
    }

    void ResponseSystemSetttings(SystemSettingResponse response)
    {
        Configuration.SystemSetting = RestVoMapper.ToVo(response);
        // The seed has to be in place before the step completes and later steps run.
        AssetCryptoConfig.SetRemoteSeed(response.AssetCryptoSeed);
        CompleteBootStep();
    }

    /// <summary>
    /// May run twice on a first start: without a stored language it asks for the supported ones,
    /// and ResponseSupportedLanguages stores a choice and calls it again.
    /// </summary>
    void RequestLanguageTexts()
    {
        var configuration = Configuration;
        if (!Settings.Has(configuration.PlayerPrefsLanguage))
        {
            RequestSupportedLanguages();
            return;
        }
        var strUrl = Settings.GetString(configuration.PlayerPrefsMaintenanceInfoUrl);
        CsUIData.Instance.Language = (EnServerLanguage)Settings.GetInt(configuration.PlayerPrefsLanguage);
        // The stored address can be empty, since ResponseSupportedLanguages stores "" for a
        // language missing from the list. Then the one from the system settings is used.
        CsUIData.Instance.MaintenanceInfoUrl = strUrl != "" ? strUrl : configuration.SystemSetting?.MaintenanceInfoUrl ?? "";
        RequestClientTexts();
    }

    void RequestSupportedLanguages()
    {
        Log.Info("RequestSupportedLanguages()");
        Send(new SupportedLanguagesRequest(), ResponseSupportedLanguages, "SupportedLanguages");
    }

    void ResponseSupportedLanguages(SupportedLanguagesResponse response)
    {
        var dicUrls = RestVoMapper.ToLanguageMap(response);
        var enWanted = CsUIData.Instance.ConvertToServerLanguage(m_strSystemLanguage);
        // If the list has languages 1 and 3 and the wanted one is 2, the service's default is
        // taken.
        var enLanguage = dicUrls.ContainsKey((int)enWanted) ? enWanted : (EnServerLanguage)response.DefaultLanguageId;
        Log.Info($"CsUIData.Instance.Language : {enLanguage}");
        // Must be stored before RequestLanguageTexts runs again, or that would find no language
        // and request the list once more, without end.
        Settings.Set(Configuration.PlayerPrefsLanguage, (int)enLanguage);
        // The default language may be missing from the list.
        Settings.Set(Configuration.PlayerPrefsMaintenanceInfoUrl, dicUrls.GetValueOrDefault((int)enLanguage, ""));
        Settings.Save();
        RequestLanguageTexts();
    }

    /// <summary>Whether the file cached on the device is up to date.</summary>
    static bool IsCurrent(string strVersionKey, int? nVersion, string strPath) =>
        Settings.GetInt(strVersionKey, -1) is var nKept && nKept != -1 && nKept == nVersion && File.Exists(strPath);

    /// <summary>
    /// Caches a download for the next start. If there is no space on the device, the game works anyway and downloads it again next time.
    /// </summary>
    static void Keep(string strPath, string strPacked, string strVersionKey, int nVersion)
    {
        // Only file errors are caught, as the data is already in use by now and just the copy is
        // lost.
        try
        {
            StringFile.Write(strPath, strPacked);
            // Store the version last, so that an interrupted write leaves one that doesn't match.
            Settings.Set(strVersionKey, nVersion);
            Settings.Save();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[MetaData] {strPath} cannot be kept: {e.Message}");
            // Removes a partly written file. IsCurrent then fails on the missing file, even if an
            // older version number is still stored.
            DeleteFile(strPath);
        }
    }

    static void DeleteFile(string strPath)
    {
        try { File.Delete(strPath); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // an incomplete file is detected when it is read
    }

    /// <summary>
    /// Downloads only if needed. With version 12 stored and 12 in the settings, the texts in memory
    /// are used, or else the kept file. With 13 in the settings, or no settings at all, IsCurrent
    /// is false and the texts are requested.
    /// </summary>
    void RequestClientTexts()
    {
        Log.Info("RequestClientTexts()");
        var configuration = Configuration;
        if (
            IsCurrent(
                configuration.PlayerPrefsKeyClientTextVersion,
                configuration.SystemSetting?.ClientTextVersion,
                configuration.ClientTextSavePath
            ) && (configuration.Dic.Count > 0 || ReadKeptTexts())
        )
            CompleteBootStep();
        else
            SendAndWait(
                new ClientTextMetaDatasRequest { LanguageId = (int)CsUIData.Instance.Language },
                ResponseClientTexts,
                OnClientTextsFailed
            );
    }

    // The service may have dropped the language since, and refuse it with a web page. The next attempt asks which ones there are.
    void OnClientTextsFailed(RestError error)
    {
        // Other kinds of error keep the chosen language. Texts that arrive but can't be unpacked
        // don't come here; ResponseClientTexts reports those itself.
        if (error.Kind is RestErrorKind.Http or RestErrorKind.Network)
        {
            Settings.Remove(Configuration.PlayerPrefsLanguage);
            Settings.Save();
        }
        OnBootFlowFailed("ClientTextMetaDatas", error);
    }

    /// <summary>
    /// False sends the caller to the download, so a damaged file costs time but doesn't stop the
    /// start.
    /// </summary>
    static bool ReadKeptTexts()
    {
        try
        {
            FillTexts(StringFile.Read(Configuration.ClientTextSavePath));
            return true;
        }
        catch (Exception e)
        {
            Log.Error("[MetaData] 本地缓存不可用，改为重新下载: " + e);
            return false;
        }
    }

    /// <summary>
    /// For a name " A " with the value " x ", both " A " and "A" lead to "x", unless "A" has an
    /// entry of its own, which TryAdd leaves alone. The second loop runs over a copy because it
    /// adds to the dictionary.
    /// </summary>
    static void FillTexts(string strPacked)
    {
        var texts = new WPDClientTexts();
        texts.DeserializeFromBase64String(strPacked);
        var dic = Configuration.Dic;
        // Cleared only after unpacking has worked, so unreadable data leaves the previous texts in
        // place.
        dic.Clear();
        foreach (var text in texts.clientTexts ?? [])
            dic[text.name ?? ""] = text.value?.Trim() ?? "";
        // Some keys are looked up with the spaces around their names, others without.
        foreach (var (strName, strValue) in dic.ToArray())
            dic.TryAdd(strName.Trim(), strValue);
    }

    internal static void TakeTexts(RestRawResponse response, int nVersion)
    {
        var strPacked = Util.UnZipFromBase64(response.Content);
        // Filled before it is kept: if the download can't be read, this throws and nothing is
        // written. The unzipped form is what gets kept, so ReadKeptTexts needs no unzipping.
        FillTexts(strPacked);
        Keep(Configuration.ClientTextSavePath, strPacked, Configuration.PlayerPrefsKeyClientTextVersion, nVersion);
    }

    void ResponseClientTexts(RestRawResponse response)
    {
        try
        {
            // The version comes from the system settings, not from the response. Missing settings
            // would throw here and be reported as a failed download.
            TakeTexts(response, Configuration.SystemSetting!.ClientTextVersion);
        }
        catch (Exception e)
        {
            OnBootFlowFailed("ClientTextMetaDatas", RestError.Deserialize(e.Message, e));
            return;
        }
        CompleteBootStep();
    }

    /// <summary>
    /// Also called by BeginShortCut. Unlike the texts, the data is parsed again on each call, even
    /// if it was loaded before.
    /// </summary>
    internal void RequestGameData()
    {
        Log.Info("RequestGameData()");
        var configuration = Configuration;
        if (
            IsCurrent(
                configuration.PlayerPrefsKeyGameMetaDataVersion,
                configuration.SystemSetting?.MetaDataVersion,
                configuration.GameMetaDataSavePath
            ) && ReadKeptGameData()
        )
            RequestGameServers();
        else
            Send(new GameMetaDatasRequest(), ResponseGameData, "GameMetaDatas");
    }

    static bool ReadKeptGameData()
    {
        try
        {
            var strPacked = StringFile.Read(Configuration.GameMetaDataSavePath);
            // An empty file counts as damaged; the exception is caught below and leads to a
            // download.
            if (string.IsNullOrEmpty(strPacked))
                throw new InvalidDataException("empty gameData cache");
            FillGameData(strPacked);
            return true;
        }
        catch (Exception e)
        {
            Log.Error("[MetaData] 本地缓存不可用，改为重新下载: " + e);
            return false;
        }
    }

    static void FillGameData(string strPacked) => CsGameDataLoader.ParseGameMetaData(Unpack(strPacked));

    static WPDGameDatas Unpack(string strPacked)
    {
        var datas = new WPDGameDatas();
        datas.DeserializeFromBase64String(strPacked);
        return datas;
    }

    internal static void TakeGameData(RestRawResponse response, int nVersion)
    {
        var strPacked = Util.UnZipFromBase64(response.Content);
        // Parsed before it is kept, so that data which can't be parsed never replaces the kept
        // file.
        FillGameData(strPacked);
        Keep(Configuration.GameMetaDataSavePath, strPacked, Configuration.PlayerPrefsKeyGameMetaDataVersion, nVersion);
    }

    void ResponseGameData(RestRawResponse response)
    {
        try
        {
            TakeGameData(response, Configuration.SystemSetting!.MetaDataVersion);
        }
        catch (Exception e)
        {
            Log.Error("[MetaData] ParseGameMetaData failed: " + e);
            ForgetGameData();
            // Without any game data no heroes could be created. The next start downloads it again.
            ShowFatal("GameMetaDatas : " + e.Message);
        }
        // Reached after a failure too. The answer to this request, good or bad, sets
        // m_bIsEndDataLoading, without which LoadForShortCut would keep waiting.
        RequestGameServers();
    }

    /// <summary>
    /// Removing the version matters even if the file can't be deleted: IsCurrent then reads -1 and
    /// rejects the file.
    /// </summary>
    static void ForgetGameData()
    {
        DeleteFile(Configuration.GameMetaDataSavePath);
        Settings.Remove(Configuration.PlayerPrefsKeyGameMetaDataVersion);
        Settings.Save();
    }

    void RequestGameServers()
    {
        Log.Info("RequestGameServers()");
        SendAndWait(new GameServersRequest(), ResponseGameServers, OnGameServersFailed);
    }

    void ResponseGameServers(GameServersResponse response)
    {
        // Stored before the flag is set, because the flag tells waiting code that the list can be
        // used.
        m_listCsGameServerRegion = RestVoMapper.ToVo(response);
        m_bIsEndDataLoading = true;
    }

    /// <summary>
    /// Leaves m_listCsGameServerRegion as it was, which is null if no list has arrived before.
    /// </summary>
    void OnGameServersFailed(RestError error)
    {
        OnBootFlowFailed("GameServers", error);
        // Loading doesn't need to wait behind the message.
        m_bIsEndDataLoading = true;
    }
}
