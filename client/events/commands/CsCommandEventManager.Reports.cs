/*
 * Posts error texts through RestService and named events through LogEventNACommand, both only
 * while ConnectMode is not ENGINE_ONLY, and writes the outcome of a failed report to the log.
 */
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn;

// Reports to the game's developers: errors and the players' progress.
public partial class CsCommandEventManager
{
    static bool IsConnectedToServices => CsConfiguration.Instance.ConnectMode != CsConfiguration.EnConnectMode.ENGINE_ONLY;

    public void SendErrorLogging(string strMessage)
    {
        // The property pattern also fails on a null SystemSetting, so nothing is sent without
        // settings.
        if (CsConfiguration.Instance.SystemSetting is { LoggingEnabled: true } && IsConnectedToServices)
            RestService.Instance.Send(new LoggingRequest { Content = strMessage }, null, OnErrorLoggingFailed);
    }

    void OnErrorLoggingFailed(RestError error) => s_Log.E($"[Logging] 上报失败：{error}");

    public void SendLogEvent(string strName, string strValue)
    {
        if (!IsConnectedToServices)
            return;
        var command = new LogEventNACommand { Name = strName, Value = strValue };
        // Subscribed before Run, so that a command that finishes at once still reaches the
        // handler.
        command.Finished += ResponseLogEvent;
        command.Run();
    }

    void ResponseLogEvent(object? sender, EventArgs args)
    {
        var command = (LogEventNACommand)sender!;
        // The command itself can fail, or it can succeed and bring a response that reports an
        // error, so both are checked.
        if (!command.isOK)
            Log.Info($"{command.error?.Message}\n{command.Trace()}");
        else if (command.response is { isOK: false } response)
            Log.Info($"{response.errorMessage}\n{response.Trace()}");
        else
            Log.Info("ResponseLogEvent OK");
    }
}
