/*
 * Runs the client's start from its launch file to the running game, against a small web server
 * inside the test. A test puts files into StartStage.Files and answers into Operators, calls
 * FirstScene.Create and then turns frames with StartStage.Until or Run, since the start moves on
 * only with them. Results are read from Config, the scene, the log and the requests the server has
 * noted. Some tests leave out the scene and call Config or PlatformUtils directly. Config is
 * static, so values that would disturb later tests are put back.
 */
using System.Net;
using System.Text;
using Vela.Engine.Tests;

namespace Vela.Client.Tests.App;

public class StartTests
{
    StartStage _stage = null!;

    [SetUp]
    public void Start() => _stage = new();

    [TearDown]
    public void End() => _stage.Dispose();

    /// <summary>The servers of a start: answers by path, and what was asked. What is missing gives a success without content.</summary>
    sealed class Operators : IDisposable
    {
        readonly LocalWeb _web;
        readonly List<Uri> _asked = [];

        public Dictionary<string, string> Answers { get; }
        public string Address => _web.Address;

        public Operators()
        {
            _web = new((request, _, response) =>
            {
                // The server may answer on another thread than the test's, so both sides take the
                // lock around the list.
                lock (_asked)
                    _asked.Add(request.Url!);
                if (Answers!.TryGetValue(request.Url!.AbsolutePath, out var text))
                    response.OutputStream.Write(Encoding.UTF8.GetBytes(text));
                else
                    response.StatusCode = (int)HttpStatusCode.NoContent;
            });
            // Filled after the server is made, because the texts contain its address. They can be
            // changed by a test later, as they are looked up anew for each request.
            Answers = new()
            {
                ["/sa/1.gif"] = "",
                ["/version/" + HostBridge.PackageName] = $$"""
                    {"appVersion":"0","patchVersion":"0","baseDLC":"100","s1":false,"r1":false,
                     "profileUrl":"{{Address}}profile","serversUrl":"{{Address}}servers?of=all","noticeUrl":"{{Address}}news.html"}
                    """,
                ["/profile"] = """{"chargeUrl":"http://127.0.0.1:1","group":"g","channel":"c","gameId":7}""",
                ["/servers"] = """
                    [{"group":"3","name":"West","servers":[
                      {"id":1,"name":"shown in the list","aliasName":"shown when chosen","ip":"127.0.0.1","port":"99","state":1,"recommend":true,"new":false,"charged":false},
                      {"id":2,"name":"for stores","ip":"127.0.0.1","state":1,"recommend":false,"new":false,"charged":false,"s1":true}]}]
                    """,
            };
        }

        /// <summary>
        /// Gives a copy, so the caller can go through it while requests still come in. Paths are
        /// compared without the query, so "servers?of=all" is found as "/servers".
        /// </summary>
        public Uri[] Asked(string path)
        {
            lock (_asked)
                return [.. _asked.Where(address => address.AbsolutePath == path)];
        }

        public void Dispose() => _web.Dispose();
    }

    /// <summary>
    /// A launch file that loads its configuration from the web. The client adds the package name to
    /// "bdm", which leads to the "/version/" answer above.
    /// </summary>
    static string WebLaunch(Operators web) => $$"""{"assetLoadFrom":"Bundle","configLoadFrom":"Web","bdm":"{{web.Address}}version"}""";

    [Test]
    public void TheStartAsksItsServersAndReportsEachStep()
    {
        using var web = new Operators();
        _stage.Files["platform.json"] = WebLaunch(web);
        FirstScene.Create();
        // Each step is reported by asking for a picture, with its code in the query as "event".
        string[] Steps() => [.. web.Asked("/sa/1.gif").Select(static step => System.Web.HttpUtility.ParseQueryString(step.Query)["event"]!)];
        // 3009 is the last step expected. If it doesn't come within the ten seconds, the log is
        // shown as the reason.
        Assert.That(StartStage.Until(() => Steps().Contains("3009")), string.Join('\n', _stage.Log.Take()));
        var question = System.Web.HttpUtility.ParseQueryString(web.Asked("/version/" + HostBridge.PackageName).Single().Query);
        // Single also shows that the second server, the one marked "s1", has been left out.
        var server = Config.mDictServerList.Single();
        Assert.Multiple(() =>
        {
            Assert.That(Steps(), Is.EqualTo(Enumerable.Range(3001, 9).Select(static code => code.ToString())));
            Assert.That((question["v"], question["game"], question["deviceId"]), Is.EqualTo(("1", "vela", PlatformUtils.GetDeviceID())));
            // The two names change places: "name" of the answer becomes AliasName and "aliasName"
            // becomes Name. The port and the group come as texts and are read as numbers.
            Assert.That((server.AliasName, server.Name, server.Port, server.AreaGroupId), Is.EqualTo(("shown in the list", "shown when chosen", 99, 3)));
            // The login address is the "chargeUrl" of the profile with a fixed path behind it.
            Assert.That((Config.gameId, Config.mDictUpdaterHttp["AccLoginUrl"]), Is.EqualTo((7L, "http://127.0.0.1:1/api/v1/account/login")));
            Assert.That(SceneObject.Find(Config.LaunchName), Is.Null);
        });
    }

    [Test]
    public void TheSampleGameStartsWithoutAnError()
    {
        // The counter runs on over all tests, so only the difference counts.
        var errors = Log.ErrorCount;
        // No launch file is put into the stage here, so the start reads the usual one.
        FirstScene.Create();
        Assert.That(StartStage.Until(static () => Instance.Get<FrameDriver>() is not null), string.Join('\n', _stage.Log.Take()));
        StartStage.Run(seconds: 1);
        Assert.That(Log.ErrorCount, Is.EqualTo(errors), string.Join('\n', _stage.Log.Take()));
        Assert.That(SceneObject.Find(nameof(Updater)), Is.Null);

        // The game really runs by now, and the stage's Dispose doesn't release it or the tables.
        Instance.Get<Game>()!.Release();
        Instance.CleanLogic();
        TemplateManager.UnInit();
    }

    [Test]
    public void AMissingFileIsAskedForAgainWhenThePlayerWants()
    {
        using var web = new Operators();
        _stage.Files["platform.json"] = WebLaunch(web);
        // The text is kept for later; meanwhile the server answers this path with 204 and no
        // content.
        web.Answers.Remove("/servers", out var servers);
        FirstScene.Create();
        Assert.That(StartStage.Until(static () => StartStage.Question is not null), "without a list it is an error, whatever the status says");
        // The list is static and may hold servers of an earlier start, which would make the count
        // below mean nothing.
        Config.mDictServerList.Clear();
        web.Answers["/servers"] = servers!;
        StartStage.Answer("Try again");
        Assert.That(StartStage.Until(static () => Config.mDictServerList.Count == 1));
        Assert.That(StartStage.Question, Is.Null);
    }

    [Test]
    public void WhatOthersWriteALittleDifferentlyIsRead()
    {
        const string mark = "\uFEFF"; // as some editors put it there
        using var web = new Operators();
        _stage.Files["platform.json"] = WebLaunch(web);
        // Here a version is a number instead of a text, and several values are null. The start
        // must still get as far as the FrameDriver.
        web.Answers["/version/" + HostBridge.PackageName] = mark + $$"""
            {"appVersion":0,"patchVersion":"0","baseDLC":"100","s1":null,"r1":null,"plugins":null,"appUrl":null,
             "profileUrl":"{{web.Address}}profile","serversUrl":"{{web.Address}}servers","noticeUrl":null}
            """;
        web.Answers["/servers"] = mark + """
            [{"group":3,"name":"West","servers":[
              {"id":1,"name":"a","aliasName":null,"ip":"127.0.0.1","port":null,"state":1,"recommend":true,"new":false,"charged":false,"s1":null,"description":null},
              {"id":2,"name":"b","ip":"127.0.0.1","state":1,"recommend":true,"new":false,"charged":false}]}]
            """;
        FirstScene.Create();
        Assert.That(StartStage.Until(static () => Instance.Get<FrameDriver>() is not null), string.Join('\n', _stage.Log.Take()));
        // A port that is null or missing becomes 0, and Sremark is an empty text, not null.
        Assert.That(Config.mDictServerList.Select(static server => (server.AliasName, server.Port, server.Sremark)), Is.EqualTo(new[] { ("a", 0, ""), ("b", 0, "") }));
    }

    /// <summary>
    /// The first answer is broken JSON; the second can be parsed, but "none" is no number.
    /// </summary>
    [TestCase("{")]
    [TestCase("""{"appVersion":"0","patchVersion":"none","baseDLC":"100"}""")]
    public void AnAnswerWithoutSenseEndsTheStart(string version)
    {
        using var web = new Operators();
        _stage.Files["platform.json"] = WebLaunch(web);
        web.Answers["/version/" + HostBridge.PackageName] = version;
        FirstScene.Create();
        Assert.That(StartStage.Until(static () => StartStage.Question == Config.GetUdpateLangage("VersionError")));
        // One more second gives the start time to go on wrongly. The profile would be its next
        // request, so none may have been made.
        StartStage.Run(seconds: 1);
        Assert.That(web.Asked("/profile"), Is.Empty);
    }

    /// <summary>
    /// Null means that there is no file at all. The last two are valid JSON, and the log must name
    /// the entry that is wrong or missing: loading from the Web needs a "bdm".
    /// </summary>
    [TestCase(null, "no launch file")]
    [TestCase("not JSON", "can't be read")]
    [TestCase("[]", "can't be read")]
    [TestCase("""{"logLevel":"much"}""", "\"logLevel\"")]
    [TestCase("""{"configLoadFrom":"Web"}""", "\"bdm\"")]
    public void ABadLaunchFileStopsTheStartAndSaysWhy(string? file, string why)
    {
        if (file is not null)
            _stage.Files["bad.json"] = file;
        // The name is given without ".json", and before the first frame is turned.
        FirstScene.Create().platformConfig = "bad";
        StartStage.Run(seconds: 1);
        var log = _stage.Log.Take();
        Assert.Multiple(() =>
        {
            Assert.That(log, Has.Some.Contains(why));
            Assert.That(log, Has.Some.Contains("init config failed!"));
            // The start has to stop before the update screen is made.
            Assert.That(SceneObject.Find("UpdateUI"), Is.Null);
        });
    }

    [Test]
    public void ALaunchFileGivesThePathsAndSettings()
    {
        // The levels come unsorted and are expected as 2, 5, 9. "1" as the log level means
        // Warning, and the blank before LocalNotification must not hide the plugin. "web" is not
        // "Web", so the configuration is loaded locally.
        _stage.Files["own.json"] = """{"assetLoadFrom":"Bundle","configLoadFrom":"web","repairDLCLevels":"5,2,9","logLevel":"1","plugins":"SPhotoer, LocalNotification"}""";
        _stage.Files["package.json"] = """{"versionCode":12,"versionName":"1.2"}""";
        Assert.That(Config.Init("own"));
        Assert.Multiple(() =>
        {
            Assert.That(Config.configLoadFrom, Is.EqualTo(ConfigLoadFrom.Local), "names are taken exactly");
            Assert.That(File.Exists(Config.bdmConfig), Config.bdmConfig);
            Assert.That(Config.localABRootPath, Is.EqualTo(Path.Combine(AppPaths.Data, "abversion")));
            Assert.That(Config.repairDLCLevels, Is.EqualTo(new[] { 2, 5, 9 }));
            Assert.That((Config.packageInfo.versionCode, Config.packageInfo.versionName), Is.EqualTo((12, "1.2")));
            Assert.That(LogHelper.logLevel, Is.EqualTo(LogLevel.Warning));
            Assert.That(PlatformUtils.CheckPluginEnable("LocalNotification"));
        });
        // Put back by hand, because the stage doesn't reset Config.
        Config.repairDLCLevels.Clear();
        Config.strRepairDLCLevels = "";
    }

    [Test]
    public void ThePhoneReadsTheStartsFilesOutOfAPackage()
    {
        var content = AppPaths.Content;
        var package = Path.Combine(AppPaths.Data, "bundle.pkg");
        // The block ends before the package is read, since the archive is completed only when it
        // is closed. The second entry has a name that leads out of its folder.
        using (var zip = System.IO.Compression.ZipFile.Open(package, System.IO.Compression.ZipArchiveMode.Create))
            foreach (var name in new[] { "assets/start/Config/Inside.json", "assets/start/../../outside.json" })
                using (var entry = zip.CreateEntry(name).Open())
                    entry.Write("{}"u8);
        // Content now names a file instead of a folder, which makes the client look for
        // "assets/start/" inside it.
        AppPaths.Content = package;
        var found = (PlatformUtils.GetStreamedConfig("Config/Inside.json"), PlatformUtils.dataPath);
        AppPaths.Content = content;
        Assert.That(found, Is.EqualTo(("{}", package)));
        // Searched through the whole data folder: reading the package must not write the second
        // entry there.
        Assert.That(Directory.GetFiles(AppPaths.Data, "outside.json", SearchOption.AllDirectories), Is.Empty);
    }

    /// <summary>
    /// With version 0x20000 more than 160 MiB must be free, with 0x30001 more than 100. Exactly the
    /// limit is not enough.
    /// </summary>
    [TestCase(0x20000, 160f, false)]
    [TestCase(0x20000, 160.5f, true)]
    [TestCase(0x30001, 100f, false)]
    [TestCase(0x30001, 101f, true)]
    public void ASmallDeviceMustHaveMemoryLeftBeforeTheLogin(int gles, float megabytes, bool isEnough)
    {
        Config.bLimitMemory = true;
        // Puts in the test's answers and keeps the former ones in the same step, in bytes: 160.5
        // gives 168,296,448. ToArray is needed here, as without it the query would run only in the
        // loop below, after the check.
        var before = new[] { ("getTotalMemory", 1400f), ("getAvailMemory", megabytes), ("getAppMemory", 0) }
            .Select(static m => (m.Item1, HostBridge.Exchange(HostBridge.AppUtils, m.Item1, _ => (long)(m.Item2 * (1 << 20)))))
            .Append(("getGLESVersion", HostBridge.Exchange(HostBridge.AppUtils, "getGLESVersion", _ => gles))).ToArray();
        var goesOn = false;
        // No frame is turned afterwards, so the callback must come during this call or it counts
        // as refused.
        PlatformUtils.CheckEnoughMemory(bBeforeUpdate: false, () => goesOn = true);
        foreach (var (method, answer) in before)
            HostBridge.Exchange(HostBridge.AppUtils, method, answer);
        Config.bLimitMemory = false;
        Assert.That(goesOn, Is.EqualTo(isEnough));
    }
}
