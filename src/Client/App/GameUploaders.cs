using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

/// <summary>Puts a player's file, such as a photo, where others can get it. This one has no place to put it.</summary>
public class VelaGameUploader : VelaUploader
{
    public sealed class UploaderParam
    {
        /// <summary>They let the game upload: they must never reach a log.</summary>
        public string secretId = "", secretKey = "";
        /// <summary>A bucket in the cloud, and the domain of the service that keeps it.</summary>
        public string appId = "", bucket = "", region = "", domain = "";
        /// <summary>Where files are fetched from, such as "https://files.game.test"; empty for the bucket itself.</summary>
        public string cdn = "";
    }

    public UploaderParam uploaderParam { get; set; } = new();

    /// <param name="done">Gets the address of the file. After a failure, which is logged, it isn't called.</param>
    public virtual IEnumerator UploadFile(string filePath, Action<string>? done)
    {
        yield return null;
    }

    /// <summary>Sends something else than a file.</summary>
    public virtual IEnumerator Upload(params Args args)
    {
        yield return null;
    }

    public virtual string GetUploadHost() => "";
    public virtual string GetDownloadUrl(string key) => uploaderParam.cdn == "" ? $"https://{GetUploadHost()}/{key}" : $"{uploaderParam.cdn}/{key}";

    /// <summary>Small hexadecimal digits, whatever the name says: the signatures are made of them.</summary>
    public static string ToBase64hmac(string text, string key) => Convert.ToHexStringLower(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(text)));
    public static string Sha1Signature(string text) => Convert.ToHexStringLower(SHA1.HashData(Encoding.UTF8.GetBytes(text)));

    protected static byte[]? Read(string filePath)
    {
        var file = FileUtils.ReadBinary(filePath);
        if (file is null)
            LogHelper.Error($"[Upload] {filePath} can't be read");
        return file;
    }

    /// <param name="find">Finds the file's address by the answer's text.</param>
    protected void Finish(WebRequest request, Func<string, string> find, Action<string>? done)
    {
        const int good = 200;
        if (request.IsError)
            LogHelper.Error($"[Upload] {request.Error}");
        else if (request.Status != good || find(request.Text) is not { Length: > 0 } place)
            LogHelper.Error($"[Upload] {request.Status}: {request.Text}");
        else if (done is null)
            LogHelper.Error($"{GetType().Name} callback is null");
        else
            done(place);
    }
}

/// <summary>Uploads to the operator's own web service.</summary>
public sealed class CustomCloudGameUploader : VelaGameUploader
{
    const float TimeOut = 30;

    /// <summary>
    /// It lies beside the versions of the game. A game whose versions come with it, as the sample game's do, asks the service of accounts.
    /// </summary>
    public static string GetUploadUrl() =>
        UploadUtils.HostOf(Config.bdmConfig.StartsWith("http", StringComparison.Ordinal) ? Config.bdmConfig : Config.GetStringHttpVal("PhotoUrl")) is { } host ? host + "/api/v1/upload" : "";

    /// <param name="key">The service's answer.</param>
    public override string GetDownloadUrl(string key) => JsonUtil.ReadParams(key)?.GetValueOrDefault("obj") ?? "";

    /// <summary>What follows the last dot.</summary>
    public static string GetSuffix(string filePath) => filePath[(filePath.LastIndexOf('.') + 1)..];

    public override IEnumerator UploadFile(string filePath, Action<string>? done)
    {
        var address = GetUploadUrl();
        if (!UploadUtils.IsSafe(address))
        {
            LogHelper.Error($"[Upload] nothing is sent to \"{address}\": the address must begin with https");
            yield break;
        }
        if (Read(filePath) is not { } file)
            yield break;
        using var request = WebRequest.Post(address, MakeForm(filePath, file));
        request.TimeOut = TimeOut;
        yield return request.Send();
        Finish(request, GetDownloadUrl, done);
    }

    WebPart[] MakeForm(string filePath, byte[] file)
    {
        var device = PlatformUtils.QueryPublisherSdkParams().device_imei;
        var isPng = file.AsSpan().StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10]);
        return
        [
            Field("Content-Type", "multipart/form-data"), Field("deviceId", device.Length > 0 ? device : PlatformUtils.GetDeviceID()), Field("token", Config.loginToken),
            Field("secretId", uploaderParam.secretId), Field("secretKey", uploaderParam.secretKey), Field("upload_key", $"photo.{GetSuffix(filePath)}"),
            isPng ? new("file", file, "file.png", "image/png") : new("file", file, "file.dat", "application/octet-stream"),
        ];
    }

    static WebPart Field(string name, string value) => new(name, Encoding.UTF8.GetBytes(value), ContentType: "text/plain; charset=utf-8");
}
