using System.Diagnostics;
using System.Globalization;
using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Vela.GameResource;

namespace Vela.Server;

/// <summary>
/// The content that clients download: whole packages, and single files out of them. So that bad lines can be tried, it can be slow,
/// break off and send wrong bytes.
/// </summary>
/// <param name="folder">Holds the packages; without one there are none.</param>
public sealed class Downloads(string? folder)
{
    const string Base = "bundle.pkg", List = "versions.xml", App = "assets/start/package.json";
    const int BlockSize = 1 << 15;
    const double MostCaughtUp = .1, LongestPause = 2; // seconds: the game's time moves in frames

    readonly Dictionary<(string Name, DateTime Written), (string Md5, uint Crc)> _digests = [];
    double _time;
    long _lastPass = Stopwatch.GetTimestamp();

    /// <summary>Bytes a second of the game for each download; 0 for as many as it can.</summary>
    public int Speed { get; set; }
    /// <summary>Each download breaks off after so many bytes; 0 for none.</summary>
    public long CutAfter { get; set; }
    /// <summary>Files whose names contain this come with a wrong byte.</summary>
    public string Damaged { get; set; } = "";

    /// <summary>A page stands in for all answers about content, as where guests must log in to a network first.</summary>
    public bool IsBehindPage { get; set; }

    /// <summary>All of it comes as it should.</summary>
    public void Mend() => (Speed, CutAfter, Damaged, IsBehindPage) = (0, 0, "", false);

    /// <summary>The game has lived so many seconds more.</summary>
    internal void Pass(float seconds) => (_time, _lastPass) = (Time + seconds, Stopwatch.GetTimestamp());

    /// <summary>
    /// Seconds of the game, so that slow downloads come as far on a busy machine. While it stands still for long it may wait for one
    /// of them: then they are those of the computer.
    /// </summary>
    double Time => Volatile.Read(ref _time) + Math.Max(0, Stopwatch.GetElapsedTime(Volatile.Read(ref _lastPass)).TotalSeconds - LongestPause);

    IEnumerable<FileInfo> Packages => folder is not null && Directory.Exists(folder) ? new DirectoryInfo(folder).EnumerateFiles("*.pkg") : [];

    IEnumerable<(FileInfo File, ABPkgInfo Patch)> Patches =>
        from file in Packages
        where file.Name.StartsWith("abp.", StringComparison.Ordinal)
        let patch = ABPkgInfo.ParseFromName(file.Name)
        where patch is not null
        select (file, patch.Value);

    [Web("/version/")]
    static Task TellVersions(WebCall call)
    {
        var (host, own) = (call.Server.WebAddress, call.Server.Downloads);
        if (own.ReadFile(App) is not { } app)
        {
            call.Refuse();
            return Task.CompletedTask;
        }
        call.Answer(new
        {
            appVersion = "0", lvlVersion = "0",
            patchVersion = own.Patches.Select(static p => p.Patch.patchTo).DefaultIfEmpty().Max().ToString(CultureInfo.InvariantCulture),
            baseDLC = JsonNode.Parse(app)!["dlc"]!.ToString(), // higher levels come while one plays
            resUrl = host, abQueryUrl = host + "/query",
            profileUrl = "Config/Profile.json", serversUrl = "Config/Server.json", noticeUrl = "Config/Notice.json", // the game's own files
            disableAssetRepair = "false", plugins = new[] { "LOCAL_STORE" }, s1 = false, r1 = false,
        });
        return Task.CompletedTask;
    }

    /// <summary>Clients report the steps of their start; nobody reads that here.</summary>
    [Web("/sa/1.gif")]
    static Task HearStep(WebCall call) => Task.CompletedTask;

    /// <summary>Which packages there are of those that a client misses: further content by name, patches from one version to another.</summary>
    [Web("/query/")]
    static Task TellPackages(WebCall call)
    {
        var own = call.Server.Downloads;
        if (own.IsBehindPage)
            return ShowPage(call);
        var asked = call.Query("dlc").Split(',');
        int[] versions = [.. call.Query("patch").Split(',').Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0)];
        call.Answer(new
        {
            dlc = from file in own.Packages
                  where asked.Contains(file.Name)
                  let about = DLCPkgInfo.ParseFromPath(file.Name)
                  where about is not null
                  let digest = own.DigestOf(file)
                  select new { name = file.Name, md5 = digest.Md5, crc = digest.Crc, size = file.Length, version = about.Value.patchVersionCode, level = about.Value.dlcLevel },
            patch = from one in own.Patches
                    where versions is [var has, var wants] && one.Patch.patchFrom >= has && one.Patch.patchTo <= wants
                    orderby one.Patch.patchFrom
                    select new { name = one.File.Name, size = one.File.Length, crc = own.DigestOf(one.File).Crc, version = one.Patch.patchTo },
        });
        return Task.CompletedTask;
    }

    (string Md5, uint Crc) DigestOf(FileInfo file)
    {
        lock (_digests)
        {
            if (_digests.TryGetValue((file.Name, file.LastWriteTimeUtc), out var known))
                return known;
            var crc = new CRC32();
            var block = new byte[1 << 17];
            using var stream = file.OpenRead();
            while (stream.Read(block) is > 0 and var count)
                crc.Update(block, count);
            return _digests[(file.Name, file.LastWriteTimeUtc)] = (FileUtils.GetFileMd5(file.FullName), crc.Final());
        }
    }

    [Web("/abversion/dlc/")]
    static Task GiveFurther(WebCall call) => call.Server.Downloads.GivePackage(call, "dlc.");

    [Web("/abversion/patch/")]
    static Task GivePatch(WebCall call) => call.Server.Downloads.GivePackage(call, "abp.");

    static Task ShowPage(WebCall call)
    {
        var page = "<html><body>Welcome! Please log in.</body></html>"u8.ToArray();
        (call.Response.ContentType, call.Response.ContentLength64) = ("text/html", page.Length);
        return call.Response.OutputStream.WriteAsync(page).AsTask();
    }

    async Task GivePackage(WebCall call, string kind)
    {
        if (IsBehindPage)
        {
            await ShowPage(call);
            return;
        }
        if (!call.Rest.StartsWith(kind, StringComparison.Ordinal) || Packages.FirstOrDefault(file => file.Name == call.Rest) is not { } package)
        {
            call.Refuse();
            return;
        }
        await using var stream = package.OpenRead();
        await Send(call, package.Name, stream);
    }

    /// <summary>A single file in its newest version, "NAME" or "PATCH/NAME"; or the list of all.</summary>
    [Web("/abversion/bundle/")]
    static async Task GiveBundle(WebCall call)
    {
        var own = call.Server.Downloads;
        if (own.IsBehindPage)
        {
            await ShowPage(call);
            return;
        }
        var name = Uri.UnescapeDataString(call.Rest);
        if (name.Split('/', 2) is [var patch, var rest] && patch.All(char.IsAsciiDigit))
            name = rest;
        if ((name == List ? own.ReadList() : own.ReadFile(name)) is not { } bytes)
        {
            call.Refuse();
            return;
        }
        call.Response.AddHeader("Content-MD5", Convert.ToBase64String(MD5.HashData(bytes)));
        await own.Send(call, name, new MemoryStream(bytes));
    }

    byte[]? ReadList() => folder is not null && File.Exists(Path.Combine(folder, List)) ? File.ReadAllBytes(Path.Combine(folder, List)) : null;

    byte[]? ReadFile(string name)
    {
        foreach (var package in Patches.OrderByDescending(static p => p.Patch.patchTo).Select(static p => p.File).Concat(Packages.OrderBy(static file => file.Name != Base)))
        {
            using var zip = ZipFile.OpenRead(package.FullName);
            if (zip.GetEntry(name) is not { } entry)
                continue;
            using var stream = entry.Open();
            var bytes = new byte[entry.Length];
            stream.ReadExactly(bytes);
            return bytes;
        }
        return null;
    }

    async Task Send(WebCall call, string name, Stream file)
    {
        var (response, from) = (call.Response, 0L);
        response.AddHeader("Accept-Ranges", "bytes");
        if (RangeHeaderValue.TryParse(call.Request.Headers["Range"], out var range) && range.Ranges.FirstOrDefault()?.From is { } start) // clients always ask for all of the rest
        {
            if (start >= file.Length)
            {
                response.AddHeader("Content-Range", $"bytes */{file.Length}");
                call.Refuse(HttpStatusCode.RequestedRangeNotSatisfiable);
                return;
            }
            from = start;
            response.StatusCode = (int)HttpStatusCode.PartialContent;
            response.AddHeader("Content-Range", $"bytes {from}-{file.Length - 1}/{file.Length}");
        }
        response.ContentType = "application/octet-stream";
        response.ContentLength64 = file.Length - from;
        file.Position = from;
        var wrong = Damaged != "" && name.Contains(Damaged, StringComparison.OrdinalIgnoreCase) ? file.Length / 2 : -1;
        var block = new byte[BlockSize];
        var due = 0.0;
        for (var at = from; await file.ReadAsync(block) is > 0 and var count; at += count)
        {
            if (wrong >= at && wrong < at + count)
                block[wrong - at] ^= 0xFF;
            if (CutAfter > 0 && at + count - from > CutAfter)
            {
                await response.OutputStream.WriteAsync(block.AsMemory(0, (int)Math.Max(CutAfter - (at - from), 0)));
                await response.OutputStream.FlushAsync();
                throw new IOException("the line is cut");
            }
            await response.OutputStream.WriteAsync(block.AsMemory(0, count));
            if (Speed > 0 && !Clock.Stepped) // there the game waits for its answers
                due = Math.Max(due, Time - MostCaughtUp) + (double)count / Speed;
            while (Speed > 0 && Time < due)
                await Task.Delay(5);
        }
    }
}
