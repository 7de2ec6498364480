using Vela.Client.Core.Thread;

namespace Vela.Client.Core.Net;

/// <summary>
/// The client's own way to the web: answers arrive on the main thread, in <see cref="ThreadPoolHelper.Process"/>.
/// Status 200 is any success, 417 an error answer or no connection, 408 none in time, 400 a request that cannot be sent.
/// </summary>
public sealed class EngineHttpClient : WebClient
{
    const int NotSent = 400;

    protected override int Success(int answered) => 200;

    protected override (int Code, string Message) Explain(Exception failure, string url)
    {
        switch (failure)
        {
            case OperationCanceledException:
                return (408, "http request timeout");
            case HttpRequestException or IOException:
                return (417, failure.Message);
            default:
                LogHelper.Error($"RequestAsync : Exception : URL {url.Split('?')[0]} {failure}"); // the rest may hold a login
                return (NotSent, failure.Message);
        }
    }

    protected override void CompleteAfter(Task fetch, HttpAsyncResult result)
    {
        if (Clock.Stepped)
            fetch.Wait(); // frames would pass by the hundred before the answer is there
        if (fetch.IsCompleted && result.HttpRetCode == NotSent)
            result.Complete();
        else
            ThreadPoolHelper.GetInstance().RunInMainThread(() =>
            {
                if (!fetch.IsCompleted)
                    return false;
                result.Complete();
                return true;
            });
    }
}
