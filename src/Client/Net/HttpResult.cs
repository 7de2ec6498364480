namespace Vela.Client.Core.Net;

public class HttpResult
{
    volatile bool m_bException;
    string m_strExceptionMsg = "";

    /// <summary>The answer's status, or what <see cref="IHttpClient"/> says of a failure.</summary>
    public int HttpRetCode { get; set; }
    public string HttpContent { get; set; } = "";
    public Dictionary<string, string> Headers { get; } = new(StringComparer.OrdinalIgnoreCase);

    public virtual bool IsAsync() => false;
    public bool IsException() => m_bException;
    public string GetErrMsg() => m_strExceptionMsg;

    public void ErrorMsg(string strMsg)
    {
        m_strExceptionMsg = strMsg;
        m_bException = true;
    }
}

/// <summary>Fills up later: once it is completed, all of it is there, on every thread.</summary>
public sealed class HttpAsyncResult(HttpAsyncCallback? cb) : HttpResult
{
    volatile bool m_bCanceled, m_bCompleted;

    public override bool IsAsync() => true;
    public bool IsCompleted() => m_bCompleted;
    public bool IsCanceled() => m_bCanceled;

    /// <summary>Only marks the result: the request goes on and completes.</summary>
    public void Cancel() => m_bCanceled = true;

    public void Complete()
    {
        m_bCompleted = true;
        cb?.Invoke(this);
    }
}
