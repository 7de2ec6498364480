/*
 * Tests the downloader of single packages: going on with a partial file, trying again, checking
 * size and checksum, and timing out. Serve plays servers of different manners, and the tests
 * compare the ranges asked for, the error and the files left behind. A download collects its bytes
 * in the file ending in "tmp", and only a checked package appears under the name ending in "pkg".
 * Most of the tests run on a stepped clock, but the timeout needs real time.
 */
using System.Net;
using Vela.Engine.Tests;
using Vela.ResMan;

namespace Vela.Client.Tests.App;

public class DownloaderTests
{
    static readonly byte[] Package = new byte[300_000];

    string _folder = "";
    /// <summary>
    /// This method hides the framework's class of the same name inside the fixture, hence the full
    /// System.IO.File further down.
    /// </summary>
    string File(string end) => Path.Combine(_folder, "abp.0-1." + end);

    static DownloaderTests() => new Random(5).NextBytes(Package);

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        _folder = Directory.CreateTempSubdirectory("vela-download-").FullName;
    }

    [TearDown]
    public void End() => Directory.Delete(_folder, recursive: true);

    sealed record Item(string Path, string Address, long Size, uint Crc) : IDownloadItem
    {
        public string getName() => "a package";
        public uint getCrc() => Crc;
        public long getSize() => Size;
        public string getStoragePath() => Path;
        public string getURL() => Address;
    }

    static uint CrcOf(byte[] bytes)
    {
        var sum = new CRC32();
        sum.Update(bytes, bytes.Length);
        return sum.Final();
    }

    [Test]
    public void TheChecksumIsThatOfZipFiles() => Assert.That(CrcOf("123456789"u8.ToArray()), Is.EqualTo(0xCBF43926));

    /// <summary>Serves a file from the place that is asked for, as the named server does.</summary>
    static void Serve(string server, HttpListenerRequest request, HttpListenerResponse response)
    {
        // Cuts "bytes=" and the final dash from the header, so "bytes=100000-" gives 100000.
        var from = int.Parse(request.Headers["Range"]!["bytes=".Length..^1]);
        response.StatusCode = server is "without ranges" or "without ranges, short" ? 200 : 206;
        // A server without ranges answers 200 with the file from its beginning, so the client must
        // not append this to the part it has.
        if (response.StatusCode == 200)
            from = 0;
        if (server == "gone")
        {
            response.StatusCode = 404;
            return;
        }
        if (server == "page")
        {
            // Stands for a page that comes in place of the file: a success with five bytes. It
            // must not replace the part already there.
            response.StatusCode = 200;
            response.ContentLength64 = 5;
            response.OutputStream.Write("login"u8);
            return;
        }
        // "ends early" gives at most 100,000 bytes a request, so the package takes three. The
        // short ones stop at 299,990 each time, so trying again brings nothing new.
        var end = server switch
        {
            "ends early" => Math.Min(from + 100_000, Package.Length),
            "short" or "without ranges, short" => Package.Length - 10,
            _ => Package.Length,
        };
        // When the client asks for 299,990 and the data ends there, the slice is empty; the
        // smaller of both values keeps its start from passing its end.
        var body = Package[Math.Min(from, end)..end];
        if (server == "long")
            body = [.. body, 1];
        // The length stays right, so only the checksum can find this.
        if (server == "damaged")
            body[^1]++;
        response.OutputStream.Write(body);
    }

    // Left: the whole file, the part of it that the next try goes on with, or nothing.
    [TestCase("good", 0, "None", "whole", "0-")]
    [TestCase("good", 100_000, "None", "whole", "100000-")]
    [TestCase("good", 300_000, "None", "whole", "")]
    [TestCase("good", 300_001, "None", "whole", "0-")]
    [TestCase("ends early", 0, "None", "whole", "0- 100000- 200000-")]
    [TestCase("without ranges", 100_000, "None", "whole", "100000-")]
    [TestCase("short", 0, "NetworkError", "part", "0- 299990- 299990- 299990-")]
    [TestCase("without ranges, short", 0, "NetworkError", "part", "0- 299990- 299990- 299990-")]
    [TestCase("page", 100_000, "NetworkError", "part", "100000-")]
    [TestCase("gone", 100_000, "HttpError", "part", "100000-")]
    [TestCase("long", 0, "FileRecvSizeError", "nothing", "0-")]
    [TestCase("damaged", 0, "FileCrcError", "nothing", "0-")]
    public void WhatComesIsCheckedAndTheRestAskedFor(string server, int had, string error, string left, string asked)
    {
        var ranges = new List<string>();
        using var web = new LocalWeb((request, _, response) =>
        {
            ranges.Add(request.Headers["Range"]!["bytes=".Length..]);
            Serve(server, request, response);
        });
        // Prepares what an earlier try has left. With 300,001 the package is followed by one zero
        // byte, which is too long to be a part, so the download starts again from 0. With exactly
        // 300,000 the file is complete and no request is expected.
        if (had > 0)
            System.IO.File.WriteAllBytes(File("tmp"), [.. Package.Take(had), .. new byte[Math.Max(had - Package.Length, 0)]]);
        using var download = new Downloader(new Item(File("pkg"), web.Address, Package.Length, CrcOf(Package)));
        // Nothing but isDone is called here, and the limit of 20 turns a download that never ends
        // into a failed assertion.
        for (var frames = 0; frames < 20 && !download.isDone; frames++) ;
        Assert.Multiple(() =>
        {
            Assert.That(download.isDone);
            Assert.That(download.errType.ToString(), Is.EqualTo(error), download.error);
            // The order and number of requests count too: after the first answer of a short server
            // come three more tries from the same place, then the download gives up.
            Assert.That(string.Join(' ', ranges), Is.EqualTo(asked));
            Assert.That(Directory.GetFiles(_folder), Is.EqualTo(left switch { "whole" => new[] { File("pkg") }, "part" => [File("tmp")], _ => [] }));
            if (server == "page")
                Assert.That(new FileInfo(File("tmp")).Length, Is.EqualTo(had));
            if (left == "whole")
                Assert.That(System.IO.File.ReadAllBytes(File("pkg")), Is.EqualTo(Package));
        });
    }

    [TestCase(true, "None")]
    [TestCase(false, "FileCrcError")]
    public void AFileThatIsThereIsOnlyChecked(bool isSound, string error)
    {
        // The unsound file has the right length and only zeros, so it passes a check of the size
        // and has to fail that of the content; it is then deleted.
        System.IO.File.WriteAllBytes(File("pkg"), isSound ? Package : new byte[Package.Length]);
        using var download = new Downloader(new Item(File("pkg"), "http://127.0.0.1:1/", Package.Length, CrcOf(Package)));
        // Done at the first look, without any server to answer.
        Assert.That(download.isDone);
        Assert.That((download.errType.ToString(), System.IO.File.Exists(File("pkg"))), Is.EqualTo((error, isSound)));
    }

    [Test]
    public void AServerThatOnlyTricklesIsGivenUpAndWhatCameStays()
    {
        Clock.UseRealTime();
        using var silence = new ManualResetEventSlim();
        using var web = new LocalWeb((request, _, response) =>
        {
            response.StatusCode = 206;
            response.ContentLength64 = Package.Length;
            response.OutputStream.Write(Package, 0, 1000);
            response.OutputStream.Flush();
            // One byte about every 100 milliseconds keeps the connection from falling silent, but
            // adds only some hundred bytes in ten seconds, so a timeout that merely waits for
            // silence would not strike.
            while (!silence.Wait(100))
            {
                response.OutputStream.WriteByte(Package[0]);
                response.OutputStream.Flush();
            }
        });
        // The inner block disposes of the download before the length of its partial file is read.
        using (var download = new Downloader(new Item(File("pkg"), web.Address, Package.Length, CrcOf(Package)), timeoutSeconds: 10))
        {
            while (!download.isDone)
                Thread.Sleep(10);
            Assert.That(download.errType, Is.EqualTo(Downloader.ErrorType.DownloadTimeout));
        }
        // Ends the server's loop before the server itself is disposed of.
        silence.Set();
        Assert.That(new FileInfo(File("tmp")).Length, Is.AtLeast(1000));
    }
}
