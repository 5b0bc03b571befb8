namespace Mrvn;

/// <summary>The settings received from the service at startup. Omitted values are null, 0 or false.</summary>
[Properties]
public partial class CsSystemSetting(
    string? strAssetBundleUrl, string? strTermsOfServiceUrl, string? strPrivacyPolicyUrl,
    string? strClientVersion, int nClientTextVersion, int nMetaDataVersion,
    bool bIsMaintenance, int nRecommendGameServerId, string? strMaintenanceInfoUrl,
    string? strLoggingUrl, bool bLoggingEnabled, string? strStatusLoggingUrl,
    int nStatusLoggingInterval, string? strGooglePublicKey, bool bHelpshiftSdkEnabled,
    bool bHelpshiftWebViewEnabled, string? strHelpshiftUrl, string? strAppStoreId,
    string? strAuthUrl, string? strCsUrl, string? strHomepageUrl)
{
    readonly string? m_strAssetBundleUrl = strAssetBundleUrl;
    readonly string? m_strTermsOfServiceUrl = strTermsOfServiceUrl;
    readonly string? m_strPrivacyPolicyUrl = strPrivacyPolicyUrl;
    readonly string? m_strClientVersion = strClientVersion;
    /// <summary>The cached texts are valid as long as this stays the same.</summary>
    readonly int m_nClientTextVersion = nClientTextVersion;
    /// <summary>The cached game data is valid as long as this stays the same.</summary>
    readonly int m_nMetaDataVersion = nMetaDataVersion;
    readonly bool m_bIsMaintenance = bIsMaintenance;
    readonly int m_nRecommendGameServerId = nRecommendGameServerId;
    readonly string? m_strMaintenanceInfoUrl = strMaintenanceInfoUrl;
    readonly string? m_strLoggingUrl = strLoggingUrl;
    readonly bool m_bLoggingEnabled = bLoggingEnabled;
    readonly string? m_strStatusLoggingUrl = strStatusLoggingUrl;
    /// <summary>Seconds between two status samples; a value below 1 turns them off.</summary>
    readonly int m_nStatusLoggingInterval = nStatusLoggingInterval;
    readonly string? m_strGooglePublicKey = strGooglePublicKey;
    readonly bool m_bHelpshiftSdkEnabled = bHelpshiftSdkEnabled;
    readonly bool m_bHelpshiftWebViewEnabled = bHelpshiftWebViewEnabled;
    readonly string? m_strHelpshiftUrl = strHelpshiftUrl;
    readonly string? m_strAppStoreId = strAppStoreId;
    readonly string? m_strAuthUrl = strAuthUrl;
    readonly string? m_strCsUrl = strCsUrl;
    readonly string? m_strHomepageUrl = strHomepageUrl;

    /// <summary>Called once a second with the number of that second.</summary>
    public bool IsStatusSampleDue(int nSecond) => m_nStatusLoggingInterval >= 1 && nSecond % m_nStatusLoggingInterval == 0;
}
