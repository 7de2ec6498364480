using System.Net.Sockets;
using System.Text;

namespace Vela.Server.Tests;

public class AccountTests
{
    [Test]
    public async Task WhoeverDawdlesAtTheLoginKeepsNobodyWaiting()
    {
        ThreadPool.GetMaxThreads(out var usualThreads, out var others);
        var mostThreads = Environment.ProcessorCount + 20;
        Assert.That(ThreadPool.SetMaxThreads(mostThreads, others));
        using var server = new GameServer(new() { ListPort = 0, AccountPort = GameServer.AnyPort, LongestRequest = TimeSpan.FromHours(1) });
        var port = new Uri(server.LoginAddress).Port;
        var slow = Enumerable.Range(0, 2 * mostThreads).Select(_ => new TcpClient("127.0.0.1", port)).ToArray();
        foreach (var client in slow)
            client.GetStream().Write(Encoding.ASCII.GetBytes("POST /api/v1/account/login HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Length: 50\r\n\r\n"));
        await Task.Delay(300);
        using var web = new HttpClient { Timeout = TimeSpan.FromMinutes(1) };
        var answer = await web.PostAsync(server.LoginAddress, new FormUrlEncodedContent([new("username", "ann"), new("password", "pw")]));
        Assert.That(await answer.Content.ReadAsStringAsync(), Does.Contain("token"));
        foreach (var client in slow)
            client.Dispose();
        ThreadPool.SetMaxThreads(usualThreads, others);
    }
}
