namespace Vela.Client;

/// <summary>What the client sends to the operators of the game.</summary>
public static class UploadUtils
{
    static RemoteLogUploader? remoteLogUploader;

    /// <summary>Tells how far a player has come, so that it is known where players give up.</summary>
    public static void PostRemoteLog(RemoteLogUploader.LogCode code)
    {
        if (Config.bEventAnalysis)
            PlatformUtils.EventAnalysis((int)code, code.ToString());
        else if (Config.saUrl != "")
            CoroutineBehavior.StartCoroutineTask((remoteLogUploader ??= new()).Upload(code));
    }
}

/// <summary>Reports steps of the start and login to a web address.</summary>
public sealed class RemoteLogUploader
{
    public enum LogCode
    {
        LAUNCH_ENGINE = 3001, VERSION_START, VERSION_END, APP_UPDATE_START, APP_UPDATE_END, CONFIG_UPDATE_START, CONFIG_UPDATE_END,
        AB_UPDATE_START, AB_UPDATE_END, LOGIN_ACCOUNT, CHOOSE_ROLE, CREATE_ROLE, START_GAME, DLC_DOWNLOAD_START, DLC_DOWNLOAD_END,
    }

    /// <summary>The same for all steps of a run.</summary>
    readonly long _launchId = Clock.Now.Ticks;

    public IEnumerator Upload(LogCode code)
    {
        var app = Config.usePlatformObject ? Config.simPackageName : HostBridge.PackageName;
        var version = Config.usePlatformObject ? Config.simVersionCode : Config.packageInfo.versionCode;
        using var request = WebRequest.Get($"{Config.saUrl}?app={app}&launchId={_launchId}&v={version}&deviceId={PlatformUtils.GetDeviceID()}" +
            $"&event={(int)code}&params={code}&time={Clock.Now.Ticks / TimeSpan.TicksPerSecond}").Send();
        yield return request;
        if (request.IsError)
            LogHelper.ErrorFormat("remote log Upload is error, e : {0}", request.Error);
    }
}
