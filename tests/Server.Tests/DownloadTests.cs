/*
 * Asks a GameServer over HTTP for all that a client downloads: versions, lists of missing
 * packages, packages whole or in part, and single files out of them. Before each test three small
 * zips and a file that nobody may have are written to a temporary folder, and a server is started
 * on it. The tests compare the answers with those files on disk. Faults of the line are switched
 * on through the server's Downloads and end with that server.
 */
using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Vela.Server.Tests;

/// <summary>The web service with three small packages.</summary>
public class DownloadTests
{
    /// <summary>
    /// The names carry data: 100 comes back as the level of the package, and 0-1 leads from version
    /// 0 to version 1. Scene lies in both the bundle and the patch.
    /// </summary>
    const string Further = "dlc.1.1.100.0.pkg", Patch = "abp.0-1.pkg", Scene = "assets/data/scenes/11/scene.bytes.ab";

    string _folder = null!;
    GameServer _server = null!;
    HttpClient _web = null!;

    [SetUp]
    public void Begin()
    {
        _folder = Directory.CreateTempSubdirectory("vela-downloads-").FullName;
        // The 3 in package.json is what the server later reports as baseDLC.
        Pack("bundle.pkg", ("assets/start/package.json", """{"dlc":3}"""), (Scene, "dark"), ("assets/data/a.ab", "a"));
        Pack(Patch, (Scene, "with lanterns"));
        Pack(Further, ("assets/data/b.ab", new string('b', 100_000)));
        // Lies right beside the packages, so that a path leading out of what is offered would find
        // something.
        File.WriteAllText(Path.Combine(_folder, "secret.txt"), "secret");
        _server = new(new() { ListPort = 0, AccountPort = GameServer.AnyPort, Packages = _folder });
        _web = new() { BaseAddress = new(_server.WebAddress) };
    }

    void Pack(string name, params (string Name, string Text)[] files)
    {
        using var zip = ZipFile.Open(Path.Combine(_folder, name), ZipArchiveMode.Create);
        // Each entry is closed before the next is made, since a zip being created allows only one
        // open entry. Without compression the 100,000 letters stay that long, which the tests of
        // ranges and of the cut line need.
        foreach (var (file, text) in files)
            using (var entry = zip.CreateEntry(file, CompressionLevel.NoCompression).Open())
                entry.Write(Encoding.UTF8.GetBytes(text));
    }

    [TearDown]
    public void End()
    {
        _web.Dispose();
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// GetStringAsync throws on a status of failure, so an error page never gets as far as the
    /// parser.
    /// </summary>
    async Task<JsonNode> Ask(string address) => JsonNode.Parse(await _web.GetStringAsync(address))!;

    [Test]
    public async Task AClientLearnsWhatItMisses()
    {
        var versions = await Ask("/version/com.vela.client?v=1");
        Assert.That(((string)versions["patchVersion"]!, (string)versions["baseDLC"]!, (string)versions["resUrl"]!), Is.EqualTo(("1", "3", _server.WebAddress)));
        // Follows the address just received, as a client would. Of the three names one exists, one
        // doesn't and one leads out of the folder; Single demands that only the first is listed.
        var all = await Ask($"{versions["abQueryUrl"]}/com.vela.client?v=1&dlc={Further},dlc.1.1.7.0.pkg,../secret.txt&patch=0,1");
        var (further, patch) = (all["dlc"]!.AsArray().Single()!, all["patch"]!.AsArray().Single()!);
        var file = await _web.GetByteArrayAsync($"{versions["resUrl"]}/abversion/dlc/{further["name"]}");
        Assert.Multiple(() =>
        {
            Assert.That(((string)further["name"]!, (int)further["level"]!, (int)further["size"]!), Is.EqualTo((Further, 100, file.Length)));
            // The sum is compared with the bytes that came over the line, in small letters.
            Assert.That((string)further["md5"]!, Is.EqualTo(Convert.ToHexStringLower(MD5.HashData(file))));
            Assert.That(((string)patch["name"]!, (int)patch["version"]!), Is.EqualTo((Patch, 1)));
        });
        // A client already at version 1 misses nothing, and gets empty lists rather than an error.
        Assert.That((await Ask("/query/com.vela.client?v=1&dlc=&patch=1,1")).ToJsonString(), Is.EqualTo("""{"dlc":[],"patch":[]}"""));
    }

    /// <summary>
    /// All must be 404, even a patch asked for among the dlc. Uri resolves a plain /../ before
    /// sending, so only the form with %2F brings the dots to the server.
    /// </summary>
    [TestCase("/abversion/dlc/secret.txt")]
    [TestCase("/abversion/dlc/" + Patch)]
    [TestCase("/abversion/dlc/dlc.%2F..%2Fsecret.txt")]
    [TestCase("/abversion/bundle/../secret.txt")]
    [TestCase("/abversion/bundle/assets/data/none.ab")]
    [TestCase("/abversion")]
    public async Task NothingElseIsGiven(string address) =>
        Assert.That((await _web.GetAsync(address)).StatusCode, Is.EqualTo(HttpStatusCode.NotFound));

    /// <summary>
    /// A range from 0 is still a part and gives 206. 1 &lt;&lt; 20 lies beyond the end of the
    /// package, which gives 416, and then no content is compared.
    /// </summary>
    [TestCase(0, ExpectedResult = 206)]
    [TestCase(5000, ExpectedResult = 206)]
    [TestCase(1 << 20, ExpectedResult = 416)]
    public async Task<int> ADownloadGoesOnWhereItWas(int from)
    {
        var whole = File.ReadAllBytes(Path.Combine(_folder, Further));
        using var question = new HttpRequestMessage(HttpMethod.Get, "/abversion/dlc/" + Further) { Headers = { Range = new RangeHeaderValue(from, null) } };
        using var answer = await _web.SendAsync(question);
        if (answer.IsSuccessStatusCode)
            Assert.That(await answer.Content.ReadAsByteArrayAsync(), Is.EqualTo(whole[from..]));
        return (int)answer.StatusCode;
    }

    [Test]
    public async Task ASingleFileComesInItsNewestVersion()
    {
        // The scene is "dark" in the bundle and "with lanterns" in the patch: the patch wins, and
        // the query changes nothing. Below, a number before the path is accepted too.
        Assert.That(await _web.GetStringAsync($"/abversion/bundle/{Scene}?repair=5"), Is.EqualTo("with lanterns"));
        Assert.That(await _web.GetStringAsync("/abversion/bundle/1/assets/data/a.ab"), Is.EqualTo("a"));
    }

    [Test]
    public async Task TheLineCanBeBad()
    {
        var whole = File.ReadAllBytes(Path.Combine(_folder, Further));
        _server.Downloads.Damaged = "dlc.";
        var damaged = await _web.GetByteArrayAsync("/abversion/dlc/" + Further);
        // The length stays right and only the content is wrong, so a client can't notice it by the
        // size.
        Assert.That((damaged.Length, damaged.AsSpan().SequenceEqual(whole)), Is.EqualTo((whole.Length, false)));
        _server.Downloads.Mend();
        _server.Downloads.CutAfter = 40_000;
        // Returns after the headers. Otherwise GetAsync would read the body itself and throw, and
        // nobody could count what had come.
        using var answer = await _web.GetAsync("/abversion/dlc/" + Further, HttpCompletionOption.ResponseHeadersRead);
        var came = new MemoryStream();
        Assert.That(async () => await (await answer.Content.ReadAsStreamAsync()).CopyToAsync(came), Throws.InstanceOf<IOException>());
        Assert.That(came.Length, Is.EqualTo(40_000));
    }
}
