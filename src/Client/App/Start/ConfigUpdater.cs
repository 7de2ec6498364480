namespace Vela.Client;

/// <summary>Fetches the files that the version data point to: profile, servers and notices.</summary>
public sealed class ConfigUpdater : Script
{
    const int Found = 200;

    public IEnumerator LoadConfigFiles(Action callback)
    {
        yield return LoadConfigTextByWeb(Config.mstrProfileUrl, Config.SetProfileInfo);
        yield return LoadServerList(null);
        if (Config.mstrNoticeUrl.Contains(".json"))
            yield return LoadConfigTextByWeb(Config.mstrNoticeUrl, Config.SetServerNotice);
        Config.SetHttpInfo(PlatformUtils.GetStreamedConfig("Config/CustomInfo.json") ?? "");
        Config.SetProtocol(PlatformUtils.GetStreamedConfig("Config/Protocol.xml") ?? "");
        callback();
    }

    /// <summary>Also for the login screen, which looks at them again and again while the player types: nothing is asked there.</summary>
    public IEnumerator LoadServerList(Action? callback)
    {
        yield return LoadConfigTextByWeb(Config.mstrServersUrl, static text =>
        {
            Config.SetServerList(text);
            ServerStateManager.GetInstance().ReadLocalServerList();
        }, mayAsk: callback is null);
        callback?.Invoke();
    }

    /// <summary>
    /// Hands the text on. When there is none, the player may leave or have it tried once more; after that the start goes on
    /// without it, as not every file is needed to play.
    /// </summary>
    public IEnumerator LoadConfigTextByWeb(string url, Action<string> cb, bool mayAsk = true)
    {
        for (; ; mayAsk = false)
        {
            using var request = StartFile.Ask(url);
            LogHelper.Debug(request.Address);
            yield return request;
            var isGood = !request.IsError && request.Status is 0 or Found; // a local file has no status
            if (isGood)
            {
                cb(request.Text);
                yield break;
            }
            LogHelper.Error($"{url}: {(request.Error == "" ? request.Status : request.Error)}");
            if (!mayAsk)
                yield break;
            var choice = 1; // when nobody can be asked
            yield return SystemPrompt.WaitMessageBox(2, Config.GetUdpateLangage("GameDataAnomalies"),
                Config.GetUdpateLangage("ExitBtn"), Config.GetUdpateLangage("ReTryBtn"), chosen => choice = chosen);
            if (choice != 0)
                continue;
            OnErrorQuit();
            yield break;
        }
    }

    public static void OnErrorQuit() => GameWindow.Quit();

    /// <summary>The roles of the publisher's account on all servers, as the web service tells them.</summary>
    public IEnumerator LoadServerPersionList(Action<string> cb)
    {
        var account = PlatformUtils.currentSDKUser.uid;
        if (account == "" || !Uri.TryCreate(Config.mstrServersUrl, UriKind.Absolute, out var servers) || servers.IsFile)
            yield break;
        var address = $"{servers.GetLeftPart(UriPartial.Authority)}/admin/v1/qvo/role_info?accountId={Uri.EscapeDataString(account)}&gameId={Config.gameId}";
        LogHelper.DebugFormat("ServerPersionURL:{0}", address);
        using var request = WebRequest.Get(address).Send();
        yield return request;
        if (request.IsError)
            LogHelper.Error(request.Error);
        else
            cb(request.Text);
    }
}
