using System.Net;
using System.Text;
using Vela.Client.Core;
using Vela.Client.Core.Net;

namespace Vela.Server;

/// <summary>Tells clients which game server to use: one line from them, one line back.</summary>
sealed class ListServer : IDisposable
{
    const int Protocol = 4, LongestLine = 256;

    readonly SocketListener _listener;
    readonly string _answer;

    public ListServer(int port, int gamePort)
    {
        var values = ValueList.Get();
        values.AddString("svrlist");
        values.AddWideStr("Meadow");
        values.AddWideStr("127.0.0.1"); // as a text: bare, it would read as a number
        values.AddInt32(gamePort);
        values.AddInt32(0);
        TextProtocal.EncodeMessage(values, out _answer);
        values.Release();
        _listener = SocketNetwork.Current.Listen(IPAddress.Loopback, port, socket => socket.Callee = new Caller(this));
    }

    public int Port => _listener.Port;
    public void Dispose() => _listener.Dispose();

    string Answer(string request) => request == $"svrlist {Protocol}" ? _answer : "version_error";

    sealed class Caller(ListServer server) : IScocketCallee
    {
        readonly byte[] _line = new byte[LongestLine];
        int _length;

        public void OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data)
        {
            if (data.Length > _line.Length - _length)
            {
                sock.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF);
                return;
            }
            data.CopyTo(_line.AsSpan(_length));
            _length += data.Length;
            var end = _line.AsSpan(0, _length).IndexOf("\r\n"u8);
            if (end < 0)
                return;
            _length = 0;
            sock.Send(Encoding.ASCII.GetBytes(server.Answer(Encoding.ASCII.GetString(_line, 0, end)) + "\r\n"));
        }

        // Clients close the connection when they have their answer.
        public void OnSocketConnected(IGameSocket sock) { }
        public void OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) { }
        public void OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) { }
    }
}
