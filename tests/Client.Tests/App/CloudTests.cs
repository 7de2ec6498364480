/*
 * Exercises the uploads to cloud storage: signatures, photo uploads, the choice of the store and
 * the sending of old logs. Begin starts a web server on this machine that records each request and
 * answers with the status in _status. The two nested uploaders send their requests there, while
 * signing and the public address remain the work of their base classes. The uploader and the
 * plugin list are static, so End resets them before it disposes of the server and the stage.
 */
using System.Collections.Concurrent;
using System.IO.Compression;
using Vela.Engine.Tests;

namespace Vela.Client.Tests.App;

public class CloudTests
{
    const string Key = "BQYIM75p8x0iWVFSIgqEKwFprpRSVHlz", Time = "1557989151;1557996351";

    /// <summary>Buckets on this machine.</summary>
    sealed class Tencent(string address) : TencentCloudGameUploader
    {
        /// <summary>
        /// Only the target of the request changes; the address handed to the caller is still built
        /// from the uploader's parameters.
        /// </summary>
        internal override string GetUploadUrl(string key) => address + key;
    }

    sealed class Ali(string address) : AliCloudGameUploader
    {
        internal override string GetUploadUrl(string key) => address + key;
    }

    sealed record Received(string Method, string Path, string? Authorization, string? Date, string? Type, byte[] Body);

    /// <summary>
    /// The log test blocks its own thread while a request comes in, so entries have to be accepted
    /// from another thread.
    /// </summary>
    readonly ConcurrentQueue<Received> _received = [];
    StartStage _stage = null!;
    LocalWeb _web = null!;
    int _status;

    [SetUp]
    public void Begin()
    {
        // NUnit uses one instance of the fixture for all its tests by default, so requests of the
        // test before would still be here.
        _received.Clear();
        _status = 200;
        _stage = new();
        _web = new((request, body, response) =>
        {
            _received.Enqueue(new(request.HttpMethod, request.Url!.AbsolutePath, request.Headers["Authorization"], request.Headers["Date"], request.ContentType, body));
            // Read anew for each request, so a test can change the answer between two uploads.
            response.StatusCode = _status;
        });
    }

    [TearDown]
    public void End()
    {
        UploadUtils.uploader = new();
        Config.plugins = null;
        _web.Dispose();
        _stage.Dispose();
    }

    static readonly VelaGameUploader.UploaderParam Bucket = new()
    {
        appId = "125", bucket = "photos", region = "north", domain = "store.test", secretId = "id", secretKey = "key",
    };

    [Test]
    public void SignaturesAreThoseOfThePublishedExamples()
    {
        // The first step signs the time range with the secret key, and its result is the key for
        // the second step. Despite the method's name the results are hexadecimal, 40 digits for a
        // SHA-1 sum.
        var key = VelaGameUploader.ToBase64hmac(Time, Key);
        Assert.Multiple(() =>
        {
            Assert.That(key, Is.EqualTo("eb2519b498b02ac213cb1f3d1a3d27a3b3c9bc5f"));
            Assert.That(VelaGameUploader.ToBase64hmac($"sha1\n{Time}\n8b2751e77f43a0995d6e9eb9477f4b685cca4172\n", key), Is.EqualTo("3b8851a11a569213c17ba8fa7dcf2abec6935172"));
            Assert.That(TencentCloudGameUploader.GetSignature("1893456000;1893456600", "photos-125.cos.north.store.test", "/Photos/7_1", "key"),
                Is.EqualTo("e5906e9a9be2acd6d8bad3454842cbbc38dd9a9a"));
            Assert.That(AliCloudGameUploader.GetUploadHeader("photos/puppy.jpg", "awsexamplebucket1", "image/jpeg", "Tue, 27 Mar 2007 21:15:45 +0000", "ann",
                "wJalrXUtnFEMI/K7MDENG/bPxRfiCYEXAMPLEKEY"), Is.EqualTo("OSS ann:iqRzw+ileNPu1fhspnRs8nOjjIA="));
        });
    }

    /// <summary>
    /// Returns the address given to the callback, or null if the callback gets null or is not
    /// called at all.
    /// </summary>
    string? Upload()
    {
        var file = Path.Combine(AppPaths.Data, "portrait.png");
        File.WriteAllBytes(file, [1, 2, 3]);
        string? place = null;
        UploadCoroutine.StartCoroutineTask(UploadUtils.UploadFile(file, address => place = address));
        // The upload is a coroutine and moves on only while frames run.
        StartStage.Run(.1f);
        return place;
    }

    [TestCase(true, "", "https://photos-125.cos.north.store.test/Photos/")]
    [TestCase(true, "https://near.test", "https://near.test/Photos/")]
    [TestCase(false, "", "https://photos.north.store.test/Photos/")]
    public void AnUploadedPhotoHasItsAddress(bool isTencent, string cdn, string expected)
    {
        UploadUtils.uploader = isTencent ? new Tencent(_web.Address) : new Ali(_web.Address);
        // An address in cdn replaces the host of the bucket in the result, while the path stays
        // the same.
        UploadUtils.uploader.uploaderParam = new() { appId = "125", bucket = "photos", region = "north", domain = "store.test", secretId = "id", secretKey = "hushed", cdn = cdn };
        var place = Upload()!;
        var put = _received.Single();
        Assert.Multiple(() =>
        {
            // The recorded path begins with a slash; without it, it has to be the end of the
            // address, which ties the returned place to what was really sent.
            Assert.That(place, Does.StartWith(expected).And.EndWith(put.Path[1..]));
            Assert.That(UploadUtils.IsUploaded(place), "so others may load it");
            Assert.That((put.Method, put.Body), Is.EqualTo(("PUT", new byte[] { 1, 2, 3 })));
            // The Tencent request carries neither a date nor a content type. The Ali request
            // carries both, and they are part of what it signs.
            Assert.That((put.Date, put.Type), Is.EqualTo(isTencent ? ((string?)null, (string?)null) : (UtilTools.GetGMTTime(), "image/png")));
            Assert.That(put.Authorization, Does.StartWith(isTencent ? "q-sign-algorithm=sha1&q-ak=id&" : "OSS id:"));
        });
        _status = 204;
        Assert.That(Upload(), Is.Null, "a success of another kind is none");
        _status = 403;
        Assert.That(Upload(), Is.Null);
        // The failed upload has to leave its status in the log, but the log must not contain the
        // secret key "hushed".
        Assert.That(_stage.Log.Take(), Has.Some.Contains("403").And.None.Contains("hushed"));
    }

    [Test]
    public void TheLastKnownStoreCounts()
    {
        const string method = "queryPluginConfig";
        // Exchange puts in a new handler and returns the one before, which is put back below. The
        // handler answers with its own two arguments, so a value such as "TENCENT_COS cdn" shows
        // which plugin and which setting were asked for.
        var usual = HostBridge.Exchange(HostBridge.AppUtils, method, static args => $"{args[0]} {args[1]}");
        // Two known stores are followed by a plugin that is no store. The second store has to win,
        // and the third entry must not undo that.
        Config.plugins = ["ALIYUN_COS", "TENCENT_COS", "SPhotoer"];
        UploadUtils.SetUploaderParam();
        HostBridge.Exchange(HostBridge.AppUtils, method, usual);
        Assert.That(UploadUtils.uploader, Is.TypeOf<TencentCloudGameUploader>());
        Assert.That((UploadUtils.uploader.uploaderParam.appId, UploadUtils.uploader.uploaderParam.cdn), Is.EqualTo(("TENCENT_COS app_id", "TENCENT_COS cdn")));
    }

    /// <summary>
    /// Letter case and a leading dot make no difference. An unknown extension gives the general
    /// binary type, and null gives an empty string.
    /// </summary>
    [TestCase("GZ", "application/x-gzip")]
    [TestCase(".jpeg", "image/jpeg")]
    [TestCase("log", "application/octet-stream")]
    [TestCase(null, "")]
    public void FilesHaveTheirMediaTypes(string? extension, string type) => Assert.That(UploadUtils.GetMimeType(extension), Is.EqualTo(type));

    [TestCase(200)]
    [TestCase(500)]
    public void LogsOfEarlierRunsGoToTheCloudWithTheirLastPart(int status)
    {
        _status = status;
        var folder = Directory.CreateDirectory(Path.Combine(AppPaths.Data, "logs")).FullName;
        var (old, current) = (Path.Combine(folder, "game.1.log"), Path.Combine(folder, "game.2.log"));
        var text = new byte[LogHelper.MaxLogBytesToUpload + 3];
        // The file is three bytes longer than the limit. One mark sits on the last byte cut off,
        // index 2, and one on the last byte of all, so a cut that is off by one at either end
        // changes the result.
        text[^1] = text[2] = 7;
        File.WriteAllBytes(old, text);
        File.WriteAllText(current, "now");
        // The log of the running game is known by this name and must not be sent.
        LogAgent.currentLogName = "game.2.log";
        var others = Path.Combine(folder, "game.3.log");
        using var another = new FileStream(others, FileMode.Create, FileAccess.Write, FileShare.ReadWrite); // as a second game writes it
        LogAgent.UploadLog();
        Assert.That(File.Exists(old), "without a bucket it stays");

        UploadUtils.uploader = new Ali(_web.Address) { uploaderParam = Bucket };
        LogAgent.UploadLog();
        // Single below fails if this second call sends the same log again.
        LogAgent.UploadLog(); // it is on its way already
        // The upload runs in the background without frames. Three files become two once the old
        // log is deleted, which also happens after the answer 500, so a refusing server does not
        // make logs pile up.
        SpinWait.SpinUntil(() => Directory.GetFiles(folder).Length == 2, TimeSpan.FromMinutes(2));
        var put = _received.Single();
        using var unpacked = new MemoryStream();
        new GZipStream(new MemoryStream(put.Body), CompressionMode.Decompress).CopyTo(unpacked);
        Assert.Multiple(() =>
        {
            Assert.That(Directory.GetFiles(folder), Is.EquivalentTo(new[] { current, others }));
            Assert.That((put.Path, put.Type), Is.EqualTo(($"/Logs/{PlatformUtils.GetDeviceID()}/game.1.log.gz", "application/x-gzip")));
            Assert.That(unpacked.ToArray(), Is.EqualTo(text[3..]));
        });
    }
}
