/*
 * Tries logins, uploads and the login page with more than honest users would send, partly on
 * Accounts and Uploads alone and partly over sockets against a GameServer. Each test gets a
 * temporary folder, deleted afterwards, and the clock is set to real time at the end. Two tests
 * deal with what the whole process shares, its allocated bytes and the limit of its thread pool,
 * so other work running beside them counts too.
 */
using System.Net.Sockets;
using System.Text;

namespace Vela.Server.Tests;

public class AccountTests
{
    string _folder = null!;

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("vela-accounts-").FullName;

    [TearDown]
    public void End()
    {
        Clock.UseRealTime();
        Directory.Delete(_folder, recursive: true);
    }

    [Test]
    public void NobodyCanTryThousandsOfPasswords()
    {
        var accounts = new Accounts(new());
        // The first login with a new name makes the account, and "right" becomes its password.
        accounts.Login("ann", "right");
        // Five wrong passwords cost no wait; the sixth, below, brings 15 seconds. The right one is
        // taken even during the wait and sets it back to 0.
        for (var i = 0; i < 5; i++)
            Assert.That((accounts.Login("ann", "wrong"), accounts.SecondsToRefuse("ann")), Is.EqualTo(((Account?)null, 0)));
        Assert.That((accounts.Login("ann", "wrong"), accounts.SecondsToRefuse("ann")), Is.EqualTo(((Account?)null, 15)), "whoever guesses waits");
        Assert.That((accounts.Login("ann", "right")?.Name, accounts.SecondsToRefuse("ann")), Is.EqualTo(("ann", 0)), "the owner doesn't");
    }

    [Test]
    public void WhoeverIsFirstWithANameHasIt()
    {
        var accounts = new Accounts(new());
        var passwords = Enumerable.Range(0, 8).Select(static i => $"pw{i}").ToArray();
        // Up to eight threads try to be first with the same name. Asked again one after another,
        // only the winner's password may still open the account.
        var owners = passwords.AsParallel().WithDegreeOfParallelism(passwords.Length).Where(password => accounts.Login("ann", password) is not null).ToArray();
        Assert.That(owners, Has.Length.EqualTo(1));
        Assert.That(passwords.Where(password => accounts.Login("ann", password) is not null), Is.EqualTo(owners));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void NobodyDrivesOutTheFilesOfOthers(bool isStored)
    {
        var uploads = new Uploads(isStored ? _folder : null) { Host = "http://here" };
        var (photo, first) = (uploads.Keep([1], "ben"), uploads.Keep([2], "ann"));
        // With these, Ann has kept 21 files and her first is gone, while Ben's, older still,
        // remains: the room is reckoned for each owner. The bytes 1 and 2 come a second time here,
        // and that saves neither file nor harms Ben's.
        for (byte i = 0; i < 20; i++)
            uploads.Keep([i], "ann");
        Assert.That((uploads.Has(photo), uploads.Has(first)), Is.EqualTo((true, false)));
    }

    [Test]
    public async Task AFormTakesNoMoreThanItself()
    {
        using var server = new GameServer(new() { ListPort = 0, AccountPort = GameServer.AnyPort });
        using var web = new HttpClient();
        // 200 lines that look like headers of a part, then 2 MiB of content. Copying the rest once
        // for each line would take about 400 MiB; the limit below is 40.
        var body = string.Concat(Enumerable.Range(0, 200).Select(static i => $"Content-Disposition: form-data; name=\"n{i}\"\r\n")) + "\r\n" + new string('x', 2 << 20);
        var form = new ByteArrayContent(Encoding.ASCII.GetBytes("--b\r\n" + body + "\r\n--b--"));
        form.Headers.TryAddWithoutValidation("Content-Type", "multipart/form-data; boundary=b");
        var before = GC.GetTotalAllocatedBytes();
        var answer = await web.PostAsync(server.WebAddress + "/api/v1/upload", form);
        Assert.That(await answer.Content.ReadAsStringAsync(), Does.Contain("100101"));
        // The subtraction comes before the shift, so the difference is compared in MiB. It
        // includes what the client in this process allocates.
        Assert.That(GC.GetTotalAllocatedBytes() - before >> 20, Is.LessThan(40));
    }

    [Test]
    public async Task WhoeverDawdlesAtTheLoginKeepsNobodyWaiting()
    {
        ThreadPool.GetMaxThreads(out var usualThreads, out var others);
        // With 8 cores these are 28 threads for 56 slow clients: if each client held a thread,
        // none would be left for the honest login.
        var mostThreads = Environment.ProcessorCount + 20;
        Assert.That(ThreadPool.SetMaxThreads(mostThreads, others));
        using var server = new GameServer(new() { ListPort = 0, AccountPort = GameServer.AnyPort, LongestRequest = TimeSpan.FromHours(1) });
        var port = new Uri(server.LoginAddress).Port;
        var slow = Enumerable.Range(0, 2 * mostThreads).Select(_ => new TcpClient("127.0.0.1", port)).ToArray();
        // 50 bytes are promised and none sent, so the server keeps waiting for the body.
        // LongestRequest is an hour, so that no time limit frees it meanwhile.
        foreach (var client in slow)
            client.GetStream().Write(Encoding.ASCII.GetBytes("POST /api/v1/account/login HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 50\r\n\r\n"));
        // Gives the server time to take up the slow requests before the honest one comes.
        await Task.Delay(300);
        using var web = new HttpClient { Timeout = TimeSpan.FromMinutes(1) };
        var answer = await web.PostAsync(server.LoginAddress, new FormUrlEncodedContent([new("username", "ann"), new("password", "pw")]));
        Assert.That(await answer.Content.ReadAsStringAsync(), Does.Contain("token"));
        foreach (var client in slow)
            client.Dispose();
        // The limit holds for the whole process, so later tests need the usual one back.
        ThreadPool.SetMaxThreads(usualThreads, others);
    }
}
