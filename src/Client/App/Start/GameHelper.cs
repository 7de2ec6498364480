using Vela.Client.Core.Net;
using Vela.Client.Core.Thread;

namespace Vela.Client;

/// <summary>For the whole run: web requests and the worker threads, whose results it brings to the main thread.</summary>
public sealed class GameHelper : Script
{
    const int Workers = 2;

    protected override void Created()
    {
        sceneObject.KeepAcrossScenes();
        HttpClient.InitilizeWithHeader(new EngineHttpClient(), "application/json", "application/x-www-form-urlencoded;charset=utf-8");
        ThreadPoolHelper.GetInstance().Initialize(Workers);
    }

    protected override void Frame() => ThreadPoolHelper.GetInstance().Process();
    protected override void Destroyed() => ThreadPoolHelper.GetInstance().Release(false);
}
