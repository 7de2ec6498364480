/*
 * Checks bundles that open over several frames: how their holders are counted, what comes when
 * data is damaged or gone, and how a bundle that no package holds is fetched from a web server.
 * The tests build packages with the class's helpers File, Text, Manifest and Package, and RunUntil
 * runs frames until a load ends. RepairFrom points the static fetch settings at a local server
 * while an action runs.
 */
using System.Text;
using Vela.Engine.Tests;
using Vela.GameResource;

namespace Vela.Client.Tests.Resources;

public partial class PackageTests // bundles that are opened in the coming frames
{
    static ulong Hash(string name) => ResourceHash.FNVHashForPath(name + ".txt");
    /// <summary>
    /// A bundle without data counts as 0 too, so a 0 doesn't tell a released bundle from one that
    /// was never opened.
    /// </summary>
    static ulong Holders(string name) => AssetBundleManager.Instance._GetAssetBundleData(ResourceMainfest.GetBundleID(File(name)))?.RefCount ?? 0;

    static void RunUntil(Func<bool> holds) => Assert.That(Frames.Until(holds));

    [Test]
    public void BundlesOpenWithAllThatTheyNeedAndNoHolderIsLost()
    {
        // A needs B and C, and B needs C.
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [1, 2]), ("b", [2]), ("c", [])),
            (File("a"), Text("a", "")), (File("b"), Text("b", "")), (File("c"), Text("c", ""))));
        ResourceMainfest.LoadMainfest();
        var manager = AssetBundleManager.Instance;

        var (first, second, givenUp) = (manager.LoadAsync(Hash("a"))!, manager.LoadAsync(Hash("a"))!, manager.LoadAsync(Hash("b"))!);
        var told = 0;
        first.callback = () => told++;
        // Clearing a load that is still under way must give back what it holds; b then keeps only
        // the holders that it has through a.
        givenUp.Clear();
        Assert.That(manager.Load(Hash("c")), Is.Not.Null, "who can't wait opens it at once");
        RunUntil(() => second.isDone);
        // Each load of a holds a and b once and c twice, directly and through b. Two loads make 2,
        // 2 and 4, and the Load of c makes that 5; the cleared load of b adds nothing.
        Assert.That((told, first.assetBundle, Holders("a"), Holders("b"), Holders("c")), Is.EqualTo((1, second.assetBundle, 2, 2, 5)));
        Assert.That(manager.LoadAsync(Hash("a"))!.isDone, "all is open");

        // The third load of a made the counts 3, 3 and 7. This takes c to 6, and the three unloads
        // of a take 3, 3 and 6 away.
        manager.Unload(Hash("c"));
        for (var i = 0; i < 3; i++)
            manager.Unload(Hash("a"));
        Assert.That((Holders("a"), Holders("b"), Holders("c")), Is.EqualTo((0, 0, 0)));
    }

    [Test]
    public void WhatWasDeletedWithItsPackageIsMissedAndHoldsUpNobody()
    {
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", []), ("b", [])), (File("b"), Text("b", "here"))));
        var deleted = Package("abp.1-2.pkg", (File("a"), Text("a", "there")));
        ResourceManager.AutoMount(deleted);
        System.IO.File.Delete(deleted);
        using var log = new LogLines();
        var came = new Dictionary<string, string?>();
        foreach (var name in new[] { "a", "b" })
            AssetManager.LoadAsync(name, AssetManager.TYPERES.ETE_CONFIG_TXT, args => came[name] = (args![0] as TextAsset)?.text);
        RunUntil(() => came.Count == 2);
        Assert.That((came["a"], came["b"]), Is.EqualTo(((string?)null, "here")));
    }

    [Test]
    public void ABundleComesWithoutWhatItNeedsAndThatIsAskedForAgain()
    {
        // Three bytes are no bundle, so b can't be opened, yet a must come. Nothing is given back
        // between the two calls of Open, so the second must try b again although a is already
        // open.
        ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", [1]), ("b", [])), (File("a"), Text("a", "here")), (File("b"), [1, 2, 3])));
        ResourceMainfest.LoadMainfest();
        Assert.That(Open(), Is.EqualTo((true, false)));
        ResourceManager.AutoMount(Package("abp.1-2.pkg", (File("b"), Text("b", ""))));
        Assert.That(Open(), Is.EqualTo((true, true)));

        static (bool Itself, bool Needed) Open()
        {
            var loading = AssetBundleManager.Instance.LoadAsync(Hash("a"))!;
            RunUntil(() => loading.isDone);
            return (loading.assetBundle is not null, AssetBundleManager.Instance._GetAssetBundleData(1)!.GetAssetBundle() is not null);
        }
    }

    [TestCase("whole", ExpectedResult = "fetched")]
    [TestCase("cut", ExpectedResult = null)]
    [TestCase("digest", ExpectedResult = null)]
    [TestCase("none", ExpectedResult = null)]
    public string? ABundleThatNoPackageHoldsIsFetched(string answer)
    {
        var asked = new List<string>();
        var bundle = Text("a", "fetched");
        using var web = new LocalWeb((request, _, response) =>
        {
            asked.Add(request.RawUrl!);
            response.StatusCode = answer == "none" ? 404 : 200;
            if (answer == "digest")
                response.Headers["Content-MD5"] = Convert.ToBase64String(new byte[16]);
            // Under 404 the whole bundle is sent too, so only the status can tell that it isn't to
            // be used.
            response.OutputStream.Write(answer == "cut" ? bundle[..^4] : bundle);
        });
        string? text = null;
        RepairFrom(web, () =>
        {
            ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", []))));
            for (var i = 0; i < 2; i++) // the second time without the web, if it came
            {
                var done = false;
                AssetManager.LoadAsync("a", AssetManager.TYPERES.ETE_CONFIG_TXT, args => (done, text) = (true, (args![0] as TextAsset)?.text));
                RunUntil(() => done);
                // Drops the loaded asset, so the second round has to find the bundle again. If the
                // first fetch was kept, one request is enough for both rounds; if it was refused,
                // each round asks, which makes two.
                ResourceManager.ClearAssets();
            }
        });
        Assert.That(asked, Has.Count.EqualTo(text is null ? 2 : 1).And.All.EndsWith($"/bundle/{File("a")}?repair=0"));
        return text;
    }

    sealed class Reader : DataAsset
    {
        [Authored] public TextAsset? Text { get; set; }
    }

    [Test]
    public void AFetchedBundleIsFoundThoughSomeoneCouldNotWaitForIt()
    {
        Classes.Register(typeof(Reader).Assembly);
        var bundle = Text("a", "fetched");
        using var web = new LocalWeb((_, _, response) =>
        {
            // Keeps the fetch under way long enough for Load to ask for the same bundle while the
            // first request still waits.
            Thread.Sleep(100);
            response.OutputStream.Write(bundle);
        });
        RepairFrom(web, () =>
        {
            ResourceManager.AutoMount(Package("bundle.pkg", Manifest(("a", []), ("b", [0])),
                (File("b"), Bundle.Write([(File("b")[..^3], nameof(Reader), Encoding.UTF8.GetBytes($$"""{"Text":"{{File("a")[..^3]}}"}"""))]))));
            ResourceManager.LoadAsync<TextAsset>("a.txt");
            Loop.Frame(.02f);
            Assert.That(Load("a"), Is.EqualTo("fetched"));
            var frames = 0;
            RunUntil(() => ++frames > 50); // the one who waits gets it too
            Assert.That(ResourceManager.Load<Reader>("b.txt")?.Text?.text, Is.EqualTo("fetched"));
        });
    }

    [Test]
    public void ABundleThatHasNoEndLeavesNothingOnTheDisk()
    {
        var sent = 0L;
        using var web = new LocalWeb((_, _, response) =>
        {
            response.SendChunked = true;
            for (var piece = new byte[1 << 20]; sent < 2L << 30; sent += piece.Length)
                response.OutputStream.Write(piece);
        });
        RepairFrom(web, () => Assert.That(DLCManager.TryResolveBundle(File("a"), out _), Is.False));
        // Less than 2 GiB sent means that the client broke off. GetFiles throws if the folder
        // isn't there, so it must exist by now and hold no file.
        Assert.That((sent < 2L << 30, Directory.GetFiles(Path.Combine(_folder, "local"), "*", SearchOption.AllDirectories)), Is.EqualTo((true, Array.Empty<string>())));
    }

    /// <summary>
    /// The settings are static, so they are put back even if act throws; otherwise later tests
    /// would ask a server that is closed.
    /// </summary>
    void RepairFrom(LocalWeb web, Action act)
    {
        var (root, url) = (ResourceConfig.localABRootPath, Config.mstrRemotedABRootUrl);
        (ResourceConfig.localABRootPath, Config.mstrRemotedABRootUrl) = (Path.Combine(_folder, "local"), web.Address.TrimEnd('/'));
        try
        {
            act();
        }
        finally
        {
            (ResourceConfig.localABRootPath, Config.mstrRemotedABRootUrl) = (root, url);
        }
    }
}
