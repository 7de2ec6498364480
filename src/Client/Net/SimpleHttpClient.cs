namespace Vela.Client.Core.Net;

/// <summary>
/// Web requests for where no main thread runs: answers arrive on a thread of the system.
/// The status is the server's own, or 400 for every failure.
/// </summary>
public sealed class SimpleHttpClient : WebClient
{
    protected override (int Code, string Message) Explain(Exception failure, string url) => (400, failure.Message);

    protected override void CompleteAfter(Task fetch, HttpAsyncResult result) => fetch.ContinueWith(_ => result.Complete());
}
