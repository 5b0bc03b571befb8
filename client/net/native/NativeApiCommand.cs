using System.Text.Json.Nodes;

namespace Mrvn;

/// <summary>
/// One request to the platform. <c>Run</c> sends it once; <c>Finished</c> is raised in a later frame, when the response has arrived.
/// Without a native client there is no response.
/// </summary>
public abstract class NativeApiCommand(string sCommand)
{
    public const int kStatus_None = 0;
    public const int kStatus_Running = 1;
    public const int kStatus_Finished = 2;

    /// <summary>The response could be processed, whatever it says.</summary>
    public const int kResult_OK = 0;
    public const int kResult_Error = 1;

    readonly string m_sCommand = sCommand;
    int m_nStatus;
    int m_nResult;
    NativeApiResponse? m_response;
    Exception? m_error;

    public event EventHandler? Finished;

    public virtual string command => m_sCommand;
    public virtual int status => m_nStatus;
    public virtual bool running => status == kStatus_Running;
    public virtual bool finished => status == kStatus_Finished;
    public virtual int result => m_nResult;
    public virtual NativeApiResponse? response => m_response;
    public virtual Exception? error => m_error;
    /// <summary>For the caller's own use.</summary>
    public virtual object? stateData { get; set; }
    public virtual bool isOK => result == kResult_OK;
    /// <summary>Nothing has gone wrong so far.</summary>
    public virtual bool isAllOK => !finished || isOK && response is { isOK: true };

    protected abstract NativeApiResponse CreateResponse();

    protected virtual JsonObject MakeRequestContent()
    {
        var jo = new JsonObject { ["cmd"] = m_sCommand };
        AddMembers(jo);
        return jo;
    }

    /// <summary>The command's members besides its name, in wire order.</summary>
    protected virtual void AddMembers(JsonObject jo) { }

    public virtual void Run()
    {
        if (status != kStatus_None)
            throw new InvalidOperationException("已执行过。");
        NSApiClient.instance.Request(JsonUtil.ToJson(MakeRequestContent())!, OnResponse);
        m_nStatus = kStatus_Running;
    }

    protected virtual void OnResponse(string sContent)
    {
        NativeApiResponse? made = null;
        Exception? failure = null;
        try
        {
            made = CreateResponse();
            made.Handle(sContent);
        }
        catch (Exception exception)
        {
            failure = exception;
        }
        Finish(failure == null ? kResult_OK : kResult_Error, made, failure);
    }

    protected virtual void Finish(int nResult, NativeApiResponse? answer, Exception? failure)
    {
        if (!running)
            return;
        (m_nResult, m_response, m_error, m_nStatus) = (nResult, answer, failure, kStatus_Finished);
        Finished?.Invoke(this, EventArgs.Empty);
    }

    public virtual string Trace() => string.Join(Environment.NewLine,
        $"[{GetType().Name}]",
        $"# Request Content: {TraceRequestContent()}",
        $"# Command.result: {result}",
        $"# Command.error: {TraceError() ?? "null"}",
        $"# Response: {response?.Trace() ?? "null"}");

    public virtual string? TraceError() => NSUtil.ToString(error);

    public virtual string? TraceRequestContent() => JsonUtil.ToShownJson(MakeRequestContent());
}

/// <summary>A command with its response class.</summary>
public abstract class NativeApiCommand<TResponse>(string sCommand) : NativeApiCommand(sCommand) where TResponse : NativeApiResponse, new()
{
    protected override NativeApiResponse CreateResponse() => new TResponse();
}
