/*
 * Decides whether and how the support desk opens. DisplayHelpshift checks the settings and the
 * once-per-run flag, then either asks the UI to open a web page or sends a HelpshiftNACommand to
 * the platform. Nobody waits for the command's response.
 */
namespace Mrvn;

public enum EnHelpshiftType
{
    /// <summary>A notice on entering the game, shown once per run of the client.</summary>
    FirstAccessNotice = 1,
    /// <summary>Customer service.</summary>
    CS = 2,
}

/// <summary>Opens the support desk, either as a web page or in the platform's own form.</summary>
[Properties]
public partial class CsHelpshiftManager
{
    /// <summary>
    /// Cleared by any display that passes the checks, including one of type CS. A call refused
    /// because the desk is disabled leaves it set.
    /// </summary>
    bool m_bDisplayNoticeFirstTime = true;

    public static CsHelpshiftManager Instance => CsSingleton<CsHelpshiftManager>.GetInstance();

    public void DisplayHelpshift(EnHelpshiftType enType)
    {
        if (CsConfiguration.Instance.SystemSetting is not { HelpshiftSdkEnabled: true } setting
            || enType == EnHelpshiftType.FirstAccessNotice && !m_bDisplayNoticeFirstTime)
            return;
        m_bDisplayNoticeFirstTime = false;
        if (setting.HelpshiftWebViewEnabled)
            RequestHelpshiftByWebView(enType);
        else
            RequestHelpshift(enType);
    }

    static void RequestHelpshiftByWebView(EnHelpshiftType enType)
    {
        var setting = CsConfiguration.Instance.SystemSetting!;
        // An unknown type, or an address that is null or empty, opens nothing.
        if (
            enType switch
            {
                EnHelpshiftType.CS => setting.CsUrl,
                EnHelpshiftType.FirstAccessNotice => setting.HelpshiftUrl,
                _ => null,
            } is
            { Length: > 0 } strUrl
        )
            CsGameEventUIToUI.Instance.OnEventOpenWebView(strUrl);
    }

    /// <summary>
    /// Needs a selected game server and a loaded hero; if either is null, this throws before
    /// anything is sent.
    /// </summary>
    static void RequestHelpshift(EnHelpshiftType enType) => new HelpshiftNACommand
    {
        VirtualGameServerId = CsConfiguration.Instance.GameServerSelected!.VirtualGameServerId.ToString(),
        HeroId = CsGameData.Instance.MyHeroInfo!.HeroId.ToString(),
        ProcessType = (int)enType,
    }.Run();
}
