/*
 * Tests the updater from the first query to the mounted package, with a small service on this
 * machine in place of the real one. Start sets up a stage whose app has only the lowest level, so
 * one further package and one patch are missing. StartUpdate runs the updater as a routine and
 * returns a function that tells whether it is over; frames have to run in between, by way of
 * StartStage. Settings and package state are static, so tests call DLCManager.LookAgain after
 * changing files behind its back, and End resets everything.
 */
using System.IO.Compression;
using System.Net;
using System.Text;
using Vela.Engine.Tests;
using Vela.GameResource;

namespace Vela.Client.Tests.App;

public class GameUpdaterTests
{
    const string Further = "dlc.1.1.100.0.pkg", Patch = "abp.0-1.pkg";

    StartStage _stage = null!;

    [SetUp]
    public void Start()
    {
        _stage = new();
        _stage.Files["package.json"] = """{"versionCode":1,"dlc":3,"dlcVersion":1,"dlcLevels":[3,100]}""";
        Config.SetWordsInfo(PlatformUtils.GetStreamedConfig("Local/Config/InitString.txt")!);
        Config.Init("platform");
        AssetManager.Init();
        Directory.CreateDirectory(Config.localABRootPath);
        (Config.remotedPatchVersion, Config.baseDLCLevel) = (1, 3);
        // What the manager found out about the packages is kept between calls, so it has to look
        // again after the settings and the folder have changed.
        DLCManager.LookAgain();
    }

    [TearDown]
    public void End()
    {
        (Config.remotedPatchVersion, Config.baseDLCLevel, Config.abQueryUrl, Config.mstrRemotedABRootUrl) = (0, 0, "", "");
        // The stage goes first; only then are the settings loaded again and the packages looked
        // up, so that nothing of the test's files remains in them.
        _stage.Dispose();
        Config.Init("platform");
        DLCManager.LookAgain();
    }

    static string Local(string name) => Path.Combine(Config.localABRootPath, name);

    static byte[] Zip(string content)
    {
        var bytes = new MemoryStream();
        // The archive writes its directory when it is disposed of, so this block has to end before
        // the bytes are taken; leaveOpen keeps the stream usable after that.
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
        {
            var entry = zip.CreateEntry("hello.txt");
            // A fixed time makes equal content give equal bytes. The service relies on this, as it
            // computes size and checksum from one archive and sends another.
            entry.LastWriteTime = new(2030, 1, 1, 0, 0, 0, default);
            using var stream = entry.Open();
            stream.Write(Encoding.UTF8.GetBytes(content));
        }
        return bytes.ToArray();
    }

    /// <summary>A service with one package of each kind; answers of the test come first.</summary>
    sealed class Service : IDisposable
    {
        readonly LocalWeb _web;

        public Dictionary<string, Func<byte[]>> Answers { get; } = [];
        public List<string> Asked { get; } = [];

        public Service(bool withPatch = true)
        {
            _web = new((request, _, response) =>
            {
                // Requests arrive on the server's side while the test runs, so entries are added
                // under a lock.
                lock (Asked)
                    Asked.Add(request.RawUrl!);
                // Looked up by the path alone, so the answer to the query does not depend on its
                // parameters; those are kept in Asked.
                if (Answers.TryGetValue(request.Url!.AbsolutePath, out var answer))
                    response.OutputStream.Write(answer());
                else
                    response.StatusCode = (int)HttpStatusCode.NotFound;
            });
            (Config.abQueryUrl, Config.mstrRemotedABRootUrl) = (_web.Address + "query", _web.Address.TrimEnd('/'));
            Answers["/abversion/dlc/" + Further] = static () => Zip("further");
            Answers["/abversion/patch/" + Patch] = static () => Zip("patch");
            Say($$"""{"dlc":[{{Item(Further, "further", "\"level\":100")}}],"patch":[{{(withPatch ? Item(Patch, "patch", "\"version\":1") : "")}}]}""");
        }

        /// <summary>
        /// Replaces the answer to the query, also while the service is running.
        /// </summary>
        public void Say(string text) => Answers["/query/" + HostBridge.PackageName] = () => Encoding.UTF8.GetBytes(text);

        static string Item(string name, string content, string more)
        {
            // Size and checksum are announced for this content. A test that puts other content
            // under the same name gets a package that fails the check.
            var (bytes, sum) = (Zip(content), new CRC32());
            sum.Update(bytes, bytes.Length);
            return $$"""{"name":"{{name}}","size":{{bytes.Length}},"crc":{{sum.Final()}},{{more}}}""";
        }

        public void Dispose() => _web.Dispose();
    }

    static Func<bool> StartUpdate()
    {
        var isOver = false;
        var updater = new SceneObject("GameeUpdater").Add<GameUpdater>();
        updater.StartRoutine(updater.StartUpdate(_ => isOver = true));
        return () => isOver;
    }

    [Test]
    public void WhatIsMissingIsAskedForAndMounted()
    {
        using var service = new Service();
        // The question to the player needs this panel; tests that expect no question go without
        // it.
        new SceneObject("UpdateUI").Add<GuideUI>().CreateBackPanel();
        var isOver = StartUpdate();
        Assert.That(StartStage.Until(static () => StartStage.Question is { Length: > 0 }), string.Join('\n', _stage.Log.Take()));
        Assert.That(StartStage.Question, Does.Match(@"\d+\.\d\d B "), "it says how much will come");
        // Nothing may be fetched before the player has agreed.
        Assert.That(File.Exists(Local(Patch)), Is.False);
        StartStage.Answer("OK");
        Assert.That(StartStage.Until(isOver), string.Join('\n', _stage.Log.Take()));
        StartStage.Run(seconds: 1);
        Assert.Multiple(() =>
        {
            // The query names the further package that is missing and the range of patches from 0,
            // which the device has, to 1, which is wanted.
            Assert.That(service.Asked[0], Does.EndWith($"?v=1&dlc={Further}&patch=0,1"));
            Assert.That(PhysFS.GetSearchPath(), Does.Contain(Local(Patch)).And.Contain(Local(Further)));
            // Level 50 lies above the app's own level 3 and is covered only by the further
            // package.
            Assert.That(DLCManager.CanRoleContinueGame(50));
            Assert.That(SceneObject.Find("GameeUpdater"), Is.Null);
        });
        // Starts a second update on the same files: with both packages in place it must end
        // without even the query.
        service.Asked.Clear();
        Assert.That(StartStage.Until(StartUpdate()));
        Assert.That(service.Asked, Is.Empty, "nothing is missing any more");
    }

    [Test]
    public void APackageThatIsWrongOnTheServerIsNeverMountedAndAskedForMoreAndMoreSeldom()
    {
        using var service = new Service(withPatch: false);
        // Same name and same number of letters, but not the announced checksum.
        service.Answers["/abversion/dlc/" + Further] = static () => Zip("FURTHER");
        // The start ends although the package is not there; the tries go on in the background.
        Assert.That(StartStage.Until(StartUpdate()));
        // The pauses double: 2, 4, 8 and 16 seconds lead to 30, and the next one of 32 would end
        // at 62. So 61 seconds see five requests and stop just before the sixth.
        StartStage.Run(seconds: 61);
        Assert.That(service.Asked.Count(static address => address.Contains("/dlc/")), Is.EqualTo(5), "after 0, 2, 6, 14 and 30 seconds");
        Assert.That((Directory.GetFiles(Config.localABRootPath), DLCManager.CanRoleContinueGame(50)), Is.EqualTo((Array.Empty<string>(), false)));
        service.Answers["/abversion/dlc/" + Further] = static () => Zip("further");
        // Brings the time past 62, when the next request falls due and finds the right package.
        StartStage.Run(seconds: 2);
        Assert.That(StartStage.Until(static () => DLCManager.IsClientDLCCompleted));
    }

    // What comes now and later, and what the player hears of it; nobody wants to be told of what costs nothing and keeps nobody waiting.
    [TestCase(1, 2, true, "1.00 B of new")]
    [TestCase(0, 2, true, null)]
    [TestCase(1, 2, false, "1.00 B will be downloaded now and 2.00 B while")]
    [TestCase(1, 0, false, "1.00 B will be downloaded now.")]
    [TestCase(0, 2, false, "2.00 B will be downloaded while")]
    public void WhoPaysByTheByteHearsOfAllOfIt(long now, long later, bool isFree, string? notice) =>
        Assert.That(GameUpdater.NoticeOf(now, later, isFree), notice is null ? Is.Null : Does.StartWith(notice));

    /// <summary>
    /// Broken JSON, no text at all and a negative size are treated alike: the player is asked
    /// whether to try again.
    /// </summary>
    [TestCase("{")]
    [TestCase("")]
    [TestCase("""{"dlc":[{"name":"x","size":-1}]}""")]
    public void AnAnswerWithoutSenseIsAskedForAgainWhenThePlayerWants(string answer)
    {
        using var service = new Service();
        var good = service.Answers["/query/" + HostBridge.PackageName];
        service.Say(answer);
        new SceneObject("UpdateUI").Add<GuideUI>().CreateBackPanel();
        var isOver = StartUpdate();
        Assert.That(StartStage.Until(static () => StartStage.Question == Config.GetUdpateLangage("QueryFailed")));
        // The good answer has to be back before the player's choice sends the next query.
        service.Answers["/query/" + HostBridge.PackageName] = good;
        StartStage.Answer("Try again");
        // Gives the new query time to be answered, so that OK meets the question about the
        // download and not the one before.
        StartStage.Run(seconds: .1f);
        StartStage.Answer("OK");
        Assert.That(StartStage.Until(isOver));
    }

    [TestCase("../dlc.1.1.100.0.pkg")]
    [TestCase("/tmp/dlc.1.1.100.0.pkg")]
    [TestCase("dlc.1.1.100.pkg")]
    [TestCase("abp.0-1.pkg/../../x.pkg")]
    [TestCase("notes.txt")]
    public void NamesThatAreNoneOfPackagesAreNotFetched(string name)
    {
        // The same name stands in both lists, beside an entry that is null and one whose name is
        // null. All of them are dropped, and the lists come back empty and not as null.
        var answer = GameUpdater.Read($$"""{"dlc":[{"name":"{{name}}"}, null, {"name":null}],"patch":[{"name":"{{name}}"}]}""")!;
        Assert.That((answer.dlc, answer.patch), Is.EqualTo((Array.Empty<GameUpdater.DLCPackageItem>(), Array.Empty<GameUpdater.PatchPackageItem>())));
    }

    // Files on the device, the app's own patch, and what is missing then.
    [TestCase("", 0, "dlc.1.1.100.0.pkg", 0)]
    [TestCase("dlc.1.1.100.0.pkg", 0, "", 0)]
    [TestCase("dlc.2.1.100.0.pkg", 0, "dlc.1.1.100.0.pkg", 0)]
    [TestCase("dlc.1.100.100.5.pkg dlc.1.105.100.3.pkg", 9, "", 3)]
    [TestCase("dlc.1.1.100.2.pkg abp.3-7.pkg abp.0-3.pkg", 2, "", 7)]
    public void WhatIsMissingFollowsFromTheNamesOfPackages(string files, int patch, string missing, int basePatch)
    {
        // The files are empty, since only their names count here.
        foreach (var file in files.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            File.WriteAllText(Local(file), "");
        DLCManager.LookAgain();
        Config.packageInfo.patchVersion = patch;
        Config.remotedPatchVersion = 7;
        // The base patch starts from the lowest of the app and its further packages: 9, 5 and 3
        // give 3. Patches then lead on from there, in whatever order they are listed: from 2,
        // abp.0-3 reaches 3 and abp.3-7 reaches 7, so nothing is missing. Any base below the
        // wanted 7 makes the result true, even without a missing package.
        var isAny = GameUpdater.CheckUpdateList(out var packages, out var from);
        Assert.That((isAny, string.Join(' ', packages), from), Is.EqualTo((missing != "" || basePatch < 7, missing, basePatch)));
    }

    [Test]
    public void ADamagedPackageOnTheDeviceIsFetchedAnew()
    {
        using var service = new Service(withPatch: false);
        // A ZIP archive has its closing record at the end, so without the last 30 bytes it cannot
        // be opened.
        File.WriteAllBytes(Local(Further), Zip("further")[..^30]);
        Assert.That(StartStage.Until(StartUpdate()));
        // The package may be mounted only after the start is over, so this waits for it
        // separately.
        Assert.That(StartStage.Until(static () => PhysFS.GetSearchPath().Contains(Local(Further))), "it was cut short");

        // The next one can be mounted, but something in it turns out to be broken.
        PhysFS.RemoveFromSearchPath(Local(Further));
        File.WriteAllBytes(Local(Further), Zip("FURTHER"));
        DLCManager.MarkBroken(Local(Further));
        // Turns "dlc.1.1.100.0.pkg" into "dlc.1.0.100.0.pkg".
        var ofOldVersion = Local(Further.Replace("1.1", "1.0")); // which nobody offers any more
        File.WriteAllBytes(ofOldVersion, Zip("old"));
        DLCManager.MarkBroken(ofOldVersion);
        Assert.That(StartStage.Until(StartUpdate()));
        Assert.That(StartStage.Until(static () => PhysFS.GetSearchPath().Contains(Local(Further))));
        // Comparing whole files works because of the fixed time in Zip; being mounted alone would
        // not show which content won.
        Assert.That(File.ReadAllBytes(Local(Further)), Is.EqualTo(Zip("further")));

        // A sound one was taken for broken while the game used it: it stays, and the next start only checks it.
        DLCManager.MarkBroken(Local(Further));
        GameUpdater.MountAllDownloadedPKG();
        Assert.That((File.Exists(Local(Further)), DLCManager.IsClientDLCCompleted), Is.EqualTo((true, true)));
        // Unmounting and looking again puts the manager where a new start of the game would find
        // it.
        PhysFS.RemoveFromSearchPath(Local(Further));
        DLCManager.LookAgain();
        service.Asked.Clear();
        Assert.That(StartStage.Until(StartUpdate()));
        Assert.That(StartStage.Until(static () => PhysFS.GetSearchPath().Contains(Local(Further))));
        // The query may still be sent, but the file on the device passes the check, so no package
        // is fetched.
        Assert.That(service.Asked.Count(static address => address.Contains("/dlc/")), Is.Zero);
        // Only the sound package is left, so the file of the old version is gone as well.
        Assert.That(Directory.GetFiles(Config.localABRootPath), Has.Length.EqualTo(1));

        // One file that took the place of a broken one is broken itself.
        var single = Local("assets/data/lamp.ab.1");
        Directory.CreateDirectory(Path.GetDirectoryName(single)!);
        File.WriteAllText(single, "");
        DLCManager.MarkBroken(single);
        Assert.That(File.Exists(single), "it has only just come, and would come the same again");
        // The age of the file decides: the same call that spared it a moment ago deletes it once
        // it is a day old.
        File.SetLastWriteTimeUtc(single, DateTime.UtcNow.AddDays(-1));
        DLCManager.MarkBroken(single);
        Assert.That(File.Exists(single), Is.False);
    }
}
