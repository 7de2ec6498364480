namespace Vela.Client;

/// <summary>What the client sends to the operators of the game, and through them to other players.</summary>
public static class UploadUtils
{
    public static VelaGameUploader uploader { get; set; } = new();
    static VelaGameUploader? remoteLogUploader;

    static readonly Dictionary<string, string> _mappings = new(StringComparer.OrdinalIgnoreCase)
    {
        [".gz"] = "application/x-gzip", [".png"] = "image/png", [".jpg"] = "image/jpeg", [".jpeg"] = "image/jpeg", [".bmp"] = "image/bmp", [".gif"] = "image/gif",
        [".txt"] = "text/plain", [".xml"] = "text/xml", [".zip"] = "application/x-zip-compressed", [".7z"] = "application/x-7z-compressed",
        [".tgz"] = "application/x-compressed",
    };

    /// <summary>Chooses where files go: of the stores that the game's version names, the last one that the client knows.</summary>
    public static void SetUploaderParam()
    {
        foreach (var store in Config.plugins ?? [])
            if (MakeUploader(store) is { } made)
            {
                uploader = made;
                uploader.uploaderParam = new() { secretId = Ask("secret_id"), secretKey = Ask("secret_key") };
                if (made is CloudGameUploader)
                    (made.uploaderParam.appId, made.uploaderParam.bucket, made.uploaderParam.region, made.uploaderParam.domain, made.uploaderParam.cdn) =
                        (made is TencentCloudGameUploader ? Ask("app_id") : "", Ask("bucket"), Ask("region"), Ask("domain"), Ask("cdn"));

                string Ask(string key) => PlatformUtils.QueryPluginConfig(store, key);
            }
    }

    static VelaGameUploader? MakeUploader(string store) => store switch
    {
        "TENCENT_COS" => new TencentCloudGameUploader(),
        "ALIYUN_COS" => new AliCloudGameUploader(),
        "LOCAL_STORE" => new CustomCloudGameUploader(),
        _ => null,
    };

    /// <summary>What a file is by the end of its name, with or without the dot.</summary>
    public static string GetMimeType(string? extension) => extension is null ? ""
        : _mappings.GetValueOrDefault(extension.StartsWith('.') ? extension : "." + extension, "application/octet-stream");

    /// <summary>Uploads a file; a routine of whoever wants it done.</summary>
    /// <param name="done">Gets the address at which others find it; not called when that fails.</param>
    public static IEnumerator UploadFile(string filePath, Action<string>? done) => uploader.UploadFile(filePath, done);

    /// <summary>Whether an address is one of players' files. Others choose it: the client goes to no other host for them.</summary>
    public static bool IsUploaded(string address) =>
        HostOf(address) is { } host && (host == HostOf(Config.GetStringHttpVal("PhotoUrl")) || host == HostOf(CustomCloudGameUploader.GetUploadUrl()) || host == HostOf(uploader.GetDownloadUrl("")));

    /// <summary>The beginning of a web address, such as "https://game.test"; nothing for other texts.</summary>
    internal static string? HostOf(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp) ? uri.GetLeftPart(UriPartial.Authority) : null;

    /// <summary>Passwords and tokens travel encrypted, or not at all beyond this machine.</summary>
    public static bool IsSafe(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback);

    /// <summary>Tells how far a player has come, so that it is known where players give up.</summary>
    public static void PostRemoteLog(RemoteLogUploader.LogCode code)
    {
        if (Config.bEventAnalysis)
            PlatformUtils.EventAnalysis((int)code, code.ToString());
        else if (Config.saUrl != "")
            UploadCoroutine.StartCoroutineTask((remoteLogUploader ??= new RemoteLogUploader()).Upload(code));
    }
}

/// <summary>Reports steps of the start and login to a web address.</summary>
public sealed class RemoteLogUploader : VelaGameUploader
{
    public enum LogCode
    {
        LAUNCH_ENGINE = 3001, VERSION_START, VERSION_END, APP_UPDATE_START, APP_UPDATE_END, CONFIG_UPDATE_START, CONFIG_UPDATE_END,
        AB_UPDATE_START, AB_UPDATE_END, LOGIN_ACCOUNT, CHOOSE_ROLE, CREATE_ROLE, START_GAME, DLC_DOWNLOAD_START, DLC_DOWNLOAD_END,
    }

    /// <summary>The same for all steps of a run.</summary>
    readonly long _launchId = Clock.Now.Ticks;

    public override string GetUploadHost() => Config.saUrl;

    /// <param name="args">The step's <see cref="LogCode"/>.</param>
    public override IEnumerator Upload(params Args args)
    {
        if (args is not [LogCode code, ..])
            yield break;
        var app = Config.GetPackageName();
        var version = Config.usePlatformObject ? Config.simVersionCode : Config.packageInfo.versionCode;
        using var request = WebRequest.Get($"{GetUploadHost()}?app={app}&launchId={_launchId}&v={version}&deviceId={PlatformUtils.GetDeviceID()}" +
            $"&event={(int)code}&params={code}&time={Clock.Now.Ticks / TimeSpan.TicksPerSecond}").Send();
        yield return request;
        if (request.IsError)
            LogHelper.ErrorFormat("remote log Upload is error, e : {0}", request.Error);
    }
}
