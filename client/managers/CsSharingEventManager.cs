/*
 * Asks the device's services for a Firebase dynamic link to the open sharing event, and for the
 * receive and reward steps that belong to it. Each Request method looks up the event, creates its
 * command and hands it to Run, which fills in the shared fields, attaches the matching Response
 * method and starts it. Problems with the link are shown to the player; those of the other two
 * steps only go to the log.
 */
namespace Mrvn;

/// <summary>
/// Rewards for inviting friends. The device's services handle the link and everything that follows; this class only asks for it.
/// </summary>
public class CsSharingEventManager
{
    /// <summary>
    /// The values of ContentType: Content is either the text itself or the key of a text to look
    /// up. For any other value the command gets null as its content.
    /// </summary>
    const int c_nPlainText = 1, c_nTextKey = 2;

    public static CsSharingEventManager Instance => CsSingleton<CsSharingEventManager>.GetInstance();

    static CsConfiguration Configuration => CsConfiguration.Instance;

    /// <summary>The event currently open to this hero; null if the device has no such services.</summary>
    static CsSharingEvent? Current =>
        Configuration.ConnectMode == CsConfiguration.EnConnectMode.WITH_SDK ? CsGameData.Instance.GetCurrentSharingEvent() : null;

    /// <summary>Friends on other computers can't reach the server, so a link to it would be no use to them.</summary>
    public static bool IsServerOnlyHere =>
        Uri.TryCreate(Configuration.SystemSetting?.AuthUrl, UriKind.Absolute, out var address) && address.IsLoopback;

    static void Alert(string strMessage) => CsGameEventUIToUI.Instance.OnEventAlert(strMessage);

    public void RequestFirebaseDynamicLink()
    {
        // Current is null in this case too, but then the player would be told that there is no
        // event. Without the device's services the request ends silently instead.
        if (Configuration.ConnectMode != CsConfiguration.EnConnectMode.WITH_SDK)
            return;
        if (Current is not { } sharing)
        {
            Alert(Configuration.GetString("A166_TXT_00006"));
            return;
        }
        var command = new FirebaseDynamicLinkNACommand
        {
            Content = sharing.ContentType switch
            {
                c_nPlainText => sharing.Content,
                c_nTextKey => Configuration.GetString(sharing.Content),
                _ => null,
            },
            AppStoreId = Configuration.SystemSetting?.AppStoreId,
        };
        Run(command, sharing, ResponseFirebaseDynamicLink);
    }

    public void RequestFirebaseDynamicLinkReceive()
    {
        if (Current is { } sharing)
            Run(new FirebaseDynamicLinkReceiveNACommand(), sharing, ResponseFirebaseDynamicLinkReceive);
    }

    public void RequestFirebaseDynamicLinkReward()
    {
        if (Current is { } sharing)
            Run(new FirebaseDynamicLinkRewardNACommand(), sharing, ResponseFirebaseDynamicLinkReward);
    }

    /// <summary>
    /// Fills in what the three commands have in common. The handler is attached before the start,
    /// so even a command that finishes at once is heard.
    /// </summary>
    static void Run<T>(DynamicLinkNACommand<T> command, CsSharingEvent sharing, EventHandler finished) where T : NativeApiResponse, new()
    {
        command.EventId = sharing.EventId;
        command.VirtualGameServerId = Configuration.GameServerSelected?.VirtualGameServerId ?? 0;
        // MyHeroInfo must be loaded by now; if it is null, this throws.
        command.HeroId = CsGameData.Instance.MyHeroInfo!.HeroId.ToString();
        command.AuthUrl = Configuration.SystemSetting?.AuthUrl;
        command.Finished += finished;
        command.Run();
    }

    public void ResponseFirebaseDynamicLink(object? sender, EventArgs e)
    {
        var command = (NativeApiCommand)sender!;
        // isOK is tested first: without it the command itself failed and its error is shown. With
        // isOK but not isAllOK the player sees a general text. Success shows nothing here.
        if (!command.isOK)
            Alert("FirebaseDynamicLinkNACommand Error : " + command.error?.Message);
        else if (!command.isAllOK)
            Alert(Configuration.GetString("A166_TXT_00007"));
    }

    public void ResponseFirebaseDynamicLinkReceive(object? sender, EventArgs e) =>
        Trace((NativeApiCommand)sender!, "FirebaseDynamicLinkReceive");
    public void ResponseFirebaseDynamicLinkReward(object? sender, EventArgs e) =>
        Trace((NativeApiCommand)sender!, "FirebaseDynamicLinkReward");

    static void Trace(NativeApiCommand command, string strName)
    {
        if (!command.isOK)
            Log.Info($"{strName}NACommand Error : {command.error?.Message}");
        else if (!command.isAllOK)
            Log.Info($"{strName}NAResponse Error : {command.response?.errorMessage}");
    }
}
