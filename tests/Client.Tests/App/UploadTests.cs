/*
 * Exercises file uploads end to end: a login token and an address from Config go in, and the
 * address of the stored file, or null, comes out through a callback. Upload starts the coroutine
 * and runs a single frame, after which the tests compare the result, the log and the server's
 * store. Config and UploadUtils are static, so End must put back what Begin or a test has changed.
 */
using Vela.Client.Tests.UI;

namespace Vela.Client.Tests.App;

public class UploadTests
{
    readonly string _bdm = Config.bdmConfig, _token = Config.loginToken;
    LogLines _log = null!;

    [SetUp]
    public void Begin()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        _log = new();
        UploadUtils.uploader = new CustomCloudGameUploader();
        File.WriteAllBytes(Path.Combine(AppPaths.Data, "voice.ogg"), [1, 2, 13, 10, 13, 10, 45, 45, 3]);
    }

    [TearDown]
    public void End()
    {
        _log.Dispose();
        (Config.bdmConfig, Config.loginToken, UploadUtils.uploader) = (_bdm, _token, new());
        Config.mDictUpdaterHttp.Remove("PhotoUrl");
    }

    static string? Upload(string file)
    {
        // Stays null both when the callback is handed null and when it has not run within the one
        // frame.
        string? place = null;
        CoroutineBehavior.StartCoroutineTask(UploadUtils.UploadFile(Path.Combine(AppPaths.Data, file), address => place = address));
        PanelStage.Frame();
        return place;
    }

    [Test]
    public void OthersGetWhatAPlayerUploads()
    {
        using var server = new GameServer(new() { ListPort = 0, AccountPort = GameServer.AnyPort });
        // A bare file name yields no upload address, as the last case below shows, which leaves
        // PhotoUrl to name the server.
        Config.bdmConfig = "version.json";
        Config.mDictUpdaterHttp["PhotoUrl"] = server.WebAddress + "/api/v1/role/face_upload";
        Config.loginToken = server.Accounts.GiveTicket(server.Accounts.Login("ann", "pw")!);
        var place = Upload("voice.ogg")!;
        Assert.That(UploadUtils.IsUploaded(place) && server.World.Uploads.Has(place), place);
        using var request = WebRequest.Get(place).Send();
        Assert.That(request.Bytes, Is.EqualTo(File.ReadAllBytes(Path.Combine(AppPaths.Data, "voice.ogg"))));

        Config.loginToken = "somebody else's";
        Assert.That(Upload("voice.ogg"), Is.Null);
        Assert.That(Upload("missing.ogg"), Is.Null);
        // The log must name the file that failed but must not leak the token, which the refused
        // upload just before had in use.
        Assert.That(string.Join('\n', _log.Take()), Does.Contain("missing.ogg").And.Not.Contain("somebody"));
    }

    /// <summary>
    /// Scheme and host are kept and the whole path is replaced, so /v/version leaves no trace; an
    /// address without a lower-case scheme gives an empty string.
    /// </summary>
    [TestCase("https://game.test/v/version", "https://game.test/api/v1/upload")]
    [TestCase("HTTP://game.test:81/version", "", Description = "only the small letters of a launch file")]
    [TestCase("http://game.test", "http://game.test/api/v1/upload")]
    [TestCase("version.json", "")]
    public void FilesGoToTheHostOfTheVersions(string versions, string expected)
    {
        Config.bdmConfig = versions;
        Assert.That(CustomCloudGameUploader.GetUploadUrl(), Is.EqualTo(expected));
    }

    [Test]
    public void TokensGoToNoPlainAddressElsewhere()
    {
        Config.bdmConfig = "http://game.test/version";
        Assert.That(Upload("voice.ogg"), Is.Null);
        Assert.That(_log.Take(), Has.One.Contains("https"));
    }
}
