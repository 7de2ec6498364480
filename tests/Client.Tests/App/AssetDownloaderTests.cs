/*
 * Drives the bundle downloader against a web server on this machine and judges it by the task's
 * error, its queues and the files left on disk. Start points the static root path at a temporary
 * folder and hangs the downloader on a scene object; End destroys that object before it restores
 * the settings and deletes the folder. Run queues the bundles, starts the task and steps the game
 * loop until the task reports its end. A test that expects an answer has to set the remote root
 * address before it calls Run.
 */
using System.Security.Cryptography;
using Vela.Engine.Tests;
using Vela.GameResource;

namespace Vela.Client.Tests.App;

public class AssetDownloaderTests
{
    const string Name = "assets/data/scenes/12/scene.bytes.ab";
    /// <summary>
    /// Filled once by the static constructor from a fixed seed, so size and checksum are the same
    /// in every run.
    /// </summary>
    static readonly byte[] Sound = new byte[200_000];

    string _folder = "", _root = "", _url = "";
    AssetDownloader _downloader = null!;

    static AssetDownloaderTests() => new Random(7).NextBytes(Sound);

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        (_root, _url) = (ResourceConfig.localABRootPath, Config.mstrRemotedABRootUrl);
        _folder = Directory.CreateTempSubdirectory("vela-bundles-").FullName;
        ResourceConfig.localABRootPath = Path.Combine(_folder, "abversion");
        _downloader = new SceneObject().Add<AssetDownloader>();
    }

    [TearDown]
    public void End()
    {
        EngineObject.DestroyNow(_downloader.sceneObject);
        (ResourceConfig.localABRootPath, Config.mstrRemotedABRootUrl) = (_root, _url);
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// Checksum and size are those of Sound whatever the server is going to send, so an answer that
    /// differs has to fail the check. Patch 1 shows up again as the ending ".1" of the local file
    /// and as "/1/" in the address.
    /// </summary>
    static BundleVersion Bundle(string name, int id = 0) => new(name, "", Convert.ToHexStringLower(MD5.HashData(Sound)), "", id, Sound.Length, patch: 1, dlc: 3);

    AssetDownloader.DownloadTask Run(AssetDownloader.DownloadTask task, params BundleVersion[] bundles)
    {
        var isOver = false;
        task.onFinish = () => isOver = true;
        foreach (var bundle in bundles)
            task.AddTask(bundle);
        _downloader.StartTask(task);
        // The task advances only with the frames. 500 frames of 0.02 seconds are ten seconds of
        // game time, after which a task that never ends fails the assertion instead of hanging the
        // run.
        for (var frame = 0; frame < 500 && !isOver; frame++)
            Loop.Frame(.02f);
        Assert.That(isOver);
        return task;
    }

    [TestCase("sound", true, ExpectedResult = DownloadErrorState.NoError)]
    [TestCase("sound", false, ExpectedResult = DownloadErrorState.NoError)]
    [TestCase("wrong", true, ExpectedResult = DownloadErrorState.IOException)]
    [TestCase("wrong", false, ExpectedResult = DownloadErrorState.IOException)]
    [TestCase("short", true, ExpectedResult = DownloadErrorState.IOException)]
    [TestCase("endless", true, ExpectedResult = DownloadErrorState.NetworkException)]
    [TestCase("none", true, ExpectedResult = DownloadErrorState.NetworkException)]
    public DownloadErrorState OnlyASoundFileTakesThePlaceOfTheOldOne(string answer, bool toFile)
    {
        var asked = "";
        using var web = new LocalWeb((request, _, response) =>
        {
            asked = request.RawUrl!;
            response.StatusCode = answer == "none" ? 404 : 200;
            // "wrong" keeps the right length of 200,000 bytes and changes only the first one, so
            // the checksum alone can tell. "short" lacks the last 9 bytes, and "endless" sends
            // 400,000 bytes, twice what the bundle announces.
            var sent = answer switch { "wrong" => [1, .. Sound[1..]], "short" => Sound[..^9], "endless" => [.. Sound, .. Sound], _ => Sound };
            response.OutputStream.Write(sent);
        });
        Config.mstrRemotedABRootUrl = web.Address.TrimEnd('/');
        var place = ResourceConfig.GetLocalABPath(Name + ".1");
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        // An older file already lies at the final path, so the test can see whether a failed
        // download touches it.
        File.WriteAllText(place, "old");
        _downloader.multiThread = toFile;
        var (lines, progress) = (0, 0f);
        void Count(string text, string stack, LogMessageKind kind) => lines += kind == LogMessageKind.Error ? 1 : 0;
        Log.Received += Count;
        var task = Run(new() { isRepairTask = true, onProcess = (done, all) => progress = done / all }, Bundle(Name));
        Log.Received -= Count;
        var isGood = answer == "sound";
        Assert.Multiple(() =>
        {
            Assert.That(asked, Is.EqualTo($"/abversion/bundle/1/{Name}?repair=0"));
            Assert.That(File.ReadAllBytes(place), Is.EqualTo(isGood ? Sound : "old"u8.ToArray()));
            Assert.That(Directory.GetFiles(Path.GetDirectoryName(place)!), Has.Length.EqualTo(1), "nothing half-done stays");
            // A failure counts as one error line and one failed bundle, and adds nothing to the
            // finished size, even if bytes did arrive.
            Assert.That((lines, task.failedQueue!.Count, task.finishedSize), Is.EqualTo(isGood ? (0, 0, Sound.Length) : (1, 1, 0)));
            Assert.That(progress, Is.InRange(0, 1));
        });
        return task.error;
    }

    [TestCase("../../outside")]
    [TestCase("/outside")]
    public void NothingIsWrittenOutsideTheFolder(string name)
    {
        using var web = new LocalWeb(static (_, _, response) => response.OutputStream.Write(Sound));
        Config.mstrRemotedABRootUrl = web.Address.TrimEnd('/');
        // A name with a leading slash becomes an absolute path inside the temporary folder, so a
        // file written there would show up in the count below.
        var task = Run(new(), Bundle(name.StartsWith('/') ? _folder + name : name));
        Assert.That((task.error, Directory.GetFiles(_folder, "*", SearchOption.AllDirectories).Length), Is.EqualTo((DownloadErrorState.IOException, 0)));
    }

    [Test]
    public void ASilentTaskUsesNoMobileDataAndAsksNobody()
    {
        Config.repairDLCLevels.Add(5); // then the network counts as the carrier's
        try
        {
            var task = Run(new() { priority = DownloadPriority.Silence }, Bundle("a"), Bundle("b", 1));
            Assert.That((task.error, task.failedQueue!.Count, SystemPrompt.Current), Is.EqualTo((DownloadErrorState.NoCellularAuthorization, 2, (PromptType?)null)));
            // Moves the failed bundles back into the queue of things to do, so both can be tried
            // again.
            task.TransforFailedsTodo();
            Assert.That(task.todoQueue, Has.Count.EqualTo(2));
        }
        finally
        {
            // The list is static; a level left in it would change what later tests see of the
            // network.
            Config.repairDLCLevels.Clear();
        }
    }
}
