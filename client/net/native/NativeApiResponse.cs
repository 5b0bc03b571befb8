/*
 * Turns the text of a response into a result, an error message and the subclass's own members.
 * Handle stores the parsed content first because HandleBody reads from it through Text and Number.
 * Exceptions are left to NativeApiCommand.OnResponse, which records them as the command's error.
 */
using System.Text.Json.Nodes;

namespace Mrvn;

/// <summary>The platform's response. Its own members are only set if the result is 0.</summary>
public abstract class NativeApiResponse
{
    public const int kResult_OK = 0;
    public const int kResult_Error = 1;

    JsonNode? m_joContent;
    /// <summary>
    /// Still 0 if Handle throws before reading it, so isOK means something only together with the
    /// command's own result.
    /// </summary>
    int m_nResult;
    string? m_sErrorMessage;

    public virtual JsonNode? content => m_joContent;
    public virtual int result => m_nResult;
    public virtual string? errorMessage => m_sErrorMessage;
    public virtual bool isOK => result == kResult_OK;
    protected virtual bool bodyHandlingRequired => isOK;

    public virtual void Handle(string sContent)
    {
        m_joContent = JsonNode.Parse(sContent);
        m_nResult = JsonUtil.GetIntProperty(m_joContent, "result");
        // Unlike result, errMsg may be missing; the message is then null.
        JsonUtil.TryGetStringProperty(m_joContent, "errMsg", out m_sErrorMessage);
        if (bodyHandlingRequired)
            HandleBody();
    }

    protected virtual void HandleBody() { }

    protected string? Text(string sName) => JsonUtil.GetStringProperty(content, sName);
    protected int Number(string sName) => JsonUtil.GetIntProperty(content, sName);

    public virtual string Trace() => string.Join(Environment.NewLine,
        $"[{GetType().Name}]",
        $"# Response.result: {result}",
        $"# Response.errorMessage: {errorMessage ?? "null"}",
        $"# Response.content : {JsonUtil.ToShownJson(content)}");
}
