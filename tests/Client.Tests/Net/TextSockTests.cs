/*
 * Tests TextSock, which sends text lines and turns received lines into lists of numbers, over a
 * network held in memory. Connect sets up a listener and keeps both ends: tests send from _server
 * and read what _sock reported in _lines and _failures. Results are checked right after a call, so
 * the memory network has to deliver before the call returns.
 */
using System.Net;
using Vela.Client.Core.Net;

namespace Vela.Client.Tests;

public class TextSockTests
{
    SocketNetwork _before = null!;
    IGameSocket _server = null!;
    TextSock _sock = null!;
    int _failures;
    readonly List<string> _lines = [];

    /// <summary>
    /// The fixture object is reused between tests, so lines and failures are cleared here. A line
    /// of numbers is noted as "&lt;1 2&gt;", an empty one as "&lt;&gt;".
    /// </summary>
    [SetUp]
    public void Connect()
    {
        _before = SocketNetwork.Current;
        SocketNetwork.Current = new MemoryNetwork();
        SocketNetwork.Current.Listen(IPAddress.Loopback, 1000, socket => _server = socket);
        _lines.Clear();
        _failures = 0;
        _sock = new TextSock(null, _ => _failures++, (_, args) => _lines.Add($"<{string.Join(' ', Enumerable.Range(0, args.GetCount()).Select(i => args.GetInt32(i, 0)))}>"));
        Assert.That(_sock.Connect("127.0.0.1", 1000));
    }

    /// <summary>
    /// The current network is static; left in place, the memory network would also serve later test
    /// classes.
    /// </summary>
    [TearDown]
    public void Restore() => SocketNetwork.Current = _before;

    // "|" parts what is received.
    [TestCase("1 2\r\n", "<1 2>")]
    [TestCase("1 |2\r|\n|3\r\n", "<1 2><3>")]
    [TestCase("\r\n", "<>")]
    [TestCase("1\r\n2\r\n|3\r\n", "<1><3>")] // one line a piece, the rest of it is dropped
    [TestCase("1x\r\n|2\r\n", "<2>")]
    public void LinesAreCutAtTheirEnd(string received, string lines)
    {
        // Each part is sent on its own, so a line, and even its \r\n, can be spread over several
        // receives.
        foreach (var piece in received.Split('|'))
            Receive(piece);
        Assert.That(string.Concat(_lines), Is.EqualTo(lines));
    }

    [Test]
    public void APieceThatDoesNotFitIsDropped()
    {
        Receive(new string(' ', 65_000));
        Receive(new string(' ', 1_000));
        // Without the second piece the sum is 65,000 + 533 = 65,533 bytes, so this one still fits
        // and ends the line. The spaces take up room but add no numbers.
        Receive(new string(' ', 530) + "7\r\n");
        Assert.That(_lines, Is.EqualTo(new[] { "<7>" }));
    }

    [Test]
    public void ALineIsSentWithItsEnd()
    {
        var server = new Listening();
        _server.Callee = server;
        Assert.That($"{_sock.GetRemoteAddr()}:{_sock.GetRemotePort()}", Is.EqualTo("127.0.0.1:1000"));
        Assert.That(_sock.Send("ab"));
        Assert.That(server.Text, Is.EqualTo("ab\r\n"));
    }

    [Test]
    public void AClosedSocketIsUsedUpAFailedOneIsNot()
    {
        Assert.That(_sock.Connect("127.0.0.1", 1000), Is.False, "connected");
        _sock.Disconnect();
        Assert.That((_sock.GetRemoteAddr(), _sock.GetRemotePort()), Is.EqualTo(("", 0)));
        // Both calls must return false: if Send gives false, Connect is tried as well.
        Assert.That(_sock.Send("a") || _sock.Connect("127.0.0.1", 1000), Is.False);

        var other = new TextSock(null, _ => _failures++, null);
        other.Connect("127.0.0.1", 5);
        // The count of 1 also shows that disconnecting _sock was not reported as a failure, since
        // both sockets share the counter.
        Assert.That((_failures, other.GetSockState()), Is.EqualTo((1, SockState.SOCKET_FAILED)));
        // An empty address means the earlier destination, port included: the 1000 is ignored and
        // port 5 is tried again. Connect returns true although the attempt fails and raises the
        // count to 2.
        Assert.That(other.Connect("", 1000), "to the same place again");
        Assert.That((_failures, other.GetDestPort()), Is.EqualTo((2, 5)));
    }

    void Receive(string text) => _server.Send(System.Text.Encoding.ASCII.GetBytes(text));

    sealed class Listening : IScocketCallee
    {
        public string Text = "";
        public void OnSocketConnected(IGameSocket sock) { }
        public void OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) { }
        public void OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data) => Text += System.Text.Encoding.ASCII.GetString(data);
        public void OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) { }
    }
}
