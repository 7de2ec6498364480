using Vela.Client.Core.Net;
using Vela.Client.Core.Util;

namespace Vela.Client;

/// <summary>A stage that waits for one answer from the web.</summary>
public abstract class HttpStage : LoginBaseStage
{
    const int TimeoutMs = 30000;
    /// <summary>An answer took long enough to be noted, in ticks.</summary>
    const long SlowTicks = 2010000;

    readonly PerformanceCounter m_counter = new();
    HttpAsyncResult? m_httpResult;

    public string Url { get; set; } = "";

    public abstract void OnHttpFinish(HttpAsyncResult result, string data);
    /// <summary>There is no answer, or none that can be used.</summary>
    public abstract void OnHttpException(HttpAsyncResult result, string msg);

    /// <summary>False while an earlier request waits.</summary>
    public bool HttpRequest(string url, Dictionary<string, string>? argsList, string method, Dictionary<string, string>? header = null)
    {
        if (m_httpResult != null)
            return false;
        m_httpResult = HttpClient.RequestAsync(url, argsList, null, method, header, TimeoutMs, TimeoutMs);
        m_counter.Reset();
        m_counter.Start();
        return true;
    }

    public override void Update(int nTick)
    {
        if (m_httpResult is not { } result || !result.IsCanceled() && !result.IsCompleted())
            return;
        m_httpResult = null;
        if (result.IsCanceled())
            return;
        var ticks = m_counter.Reset();
        if (ticks >= SlowTicks)
            Trace(EmLogType.EM_LOG_WARNING, "request url '{0}' consume ticks: {1}({2}ms)", Url, ticks, ticks / TimeSpan.TicksPerMillisecond);
        try
        {
            if (!result.IsException())
            {
                OnHttpFinish(result, result.HttpContent);
                return;
            }
            LogHelper.Error("Http State got Exception :" + result.GetErrMsg());
            OnHttpException(result, result.GetErrMsg());
        }
        catch (Exception e) when (e is KeyNotFoundException or FormatException or OverflowException or InvalidOperationException or System.Text.Json.JsonException)
        {
            OnHttpException(result, e.Message); // an answer without what it should hold
        }
    }

    /// <summary>Nobody waits for the answer any more.</summary>
    public override void Exit()
    {
        m_httpResult?.Cancel();
        m_httpResult = null;
        m_counter.Reset();
    }

    protected void Trace(EmLogType type, string format, params Args args) => GetLogic().GetAppGame().TraceLog(type, format, args);
}
