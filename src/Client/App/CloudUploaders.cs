/*
 * Puts a local file into a cloud bucket with one signed PUT request. UploadFile reads the file,
 * makes a key, lets the subclass's Put build the request, sends it and passes it to Finish with
 * the download address. The subclasses differ in the host and in how they compute the
 * authorization header from uploaderParam. What is signed has to match what is sent, so key, host,
 * type and date must be the same in both.
 */
using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

/// <summary>Uploads to a bucket in the cloud, whose owner signs each request. Their settings name the bucket, the keys and the service's domain.</summary>
public abstract class CloudGameUploader : VelaGameUploader
{
    const float TimeOut = 30;

    /// <summary>Where a file with this key is put.</summary>
    internal virtual string GetUploadUrl(string key) => $"https://{GetUploadHost()}/{key}";

    /// <summary>A signed request that puts a file into the bucket.</summary>
    internal abstract WebRequest Put(string filePath, string key, byte[] file);

    public override IEnumerator UploadFile(string filePath, Action<string>? done)
    {
        // This way out and the one for an unreadable file end without calling done.
        if (uploaderParam.domain == "")
        {
            LogHelper.Error($"[Upload] {GetType().Name} has no domain to go to");
            yield break;
        }
        if (Read(filePath) is not { } file)
            yield break;
        // Made once, because the upload address, the signature and the download address must agree
        // on it. Without a role the first part is empty, as in Photos/_1000.
        var key = $"Photos/{ObjectManager.mRole?.mstrUid}_{UtilTools.GetUtcSconds()}";
        using var request = Put(filePath, key, file);
        request.TimeOut = TimeOut;
        yield return request.Send();
        Finish(request, _ => GetDownloadUrl(key), done);
    }
}

/// <summary>The Tencent Cloud Object Storage service.</summary>
public class TencentCloudGameUploader : CloudGameUploader
{
    const int SecondsToSend = 600;

    public override string GetUploadHost() => $"{uploaderParam.bucket}-{uploaderParam.appId}.cos.{uploaderParam.region}.{uploaderParam.domain}";

    internal override WebRequest Put(string filePath, string key, byte[] file) =>
        WebRequest.Put(GetUploadUrl(key), file, contentType: "").Header("Authorization", GetUploadHeader(filePath, key, GetUploadHost(), uploaderParam.secretId, uploaderParam.secretKey));

    public static string GetUploadHeader(string filePath, string key, string host, string secretId, string secretKey)
    {
        var now = UtilTools.GetUtcSconds();
        // One string for both time fields and the signature, which covers it. Signed at 1000, it
        // reads 1000;1600.
        var time = $"{now};{now + SecondsToSend}";
        return $"q-sign-algorithm=sha1&q-ak={secretId}&q-sign-time={time}&q-key-time={time}&q-header-list=host&q-url-param-list=" +
            $"&q-signature={GetSignature(time, host, "/" + key, secretKey)}";
    }

    /// <summary>
    /// The time span signed with secretKey becomes the key for the second signature, over the hash
    /// of the request. The empty line after the path stands for no URL parameters, in step with the
    /// empty q-url-param-list, and host is the one header listed.
    /// </summary>
    public static string GetSignature(string signTime, string host, string path, string secretKey) =>
        ToBase64hmac($"sha1\n{signTime}\n{Sha1Signature($"put\n{path}\n\nhost={host}\n")}\n", ToBase64hmac(signTime, secretKey));
}

/// <summary>The Alibaba Cloud Object Storage Service.</summary>
public class AliCloudGameUploader : CloudGameUploader
{
    public override string GetUploadHost() => $"{uploaderParam.bucket}.{uploaderParam.region}.{uploaderParam.domain}";

    internal override WebRequest Put(string filePath, string key, byte[] file)
    {
        // Type and date are taken once for headers and signature, as a second reading of the clock
        // could differ.
        var (type, date) = (UploadUtils.GetMimeType(CustomCloudGameUploader.GetSuffix(filePath)), UtilTools.GetGMTTime());
        return WebRequest.Put(GetUploadUrl(key), file, type).Header("date", date)
            .Header("authorization", GetUploadHeader(key, uploaderParam.bucket, type, date, uploaderParam.secretId, uploaderParam.secretKey));
    }

    public static string GetUploadHeader(string key, string bucket, string contentType, string date, string secretId, string secretKey)
    {
        // The order of the lines is fixed. The empty second one is the place of a Content-MD5
        // header, which isn't set here.
        var signature = HMACSHA1.HashData(Encoding.UTF8.GetBytes(secretKey), Encoding.UTF8.GetBytes($"PUT\n\n{contentType}\n{date}\n/{bucket}/{key}"));
        return $"OSS {secretId}:{Convert.ToBase64String(signature)}";
    }
}
