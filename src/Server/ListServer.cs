using System.Net;
using System.Text;
using Vela.Client.Core.Net;

namespace Vela.Server;

/// <summary>Tells clients which game server to use. It lives on the threads of its sockets.</summary>
sealed class ListServer : IDisposable
{
    /// <summary>Of the client's protocol.</summary>
    const string Request = "svrlist 4";

    readonly SocketListener _listener;

    /// <param name="member">The game server's name, address and port.</param>
    public ListServer(IPAddress address, int port, (string Name, string Address, int Port) member)
    {
        // The marks keep an address from being read as a number.
        var answer = $"svrlist #{member.Name} #{member.Address} {member.Port} 0";
        _listener = SocketNetwork.Current.Listen(address, port, socket => socket.Callee = new Asker(answer));
    }

    public int Port => _listener.Port;
    public void Dispose() => _listener.Dispose();

    sealed class Asker(string answer) : IScocketCallee
    {
        const int LongestLine = 64;

        readonly StringBuilder _line = new();

        public void OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data)
        {
            _line.Append(Encoding.ASCII.GetString(data[..Math.Min(data.Length, LongestLine)]));
            var line = _line.ToString();
            if (line.EndsWith("\r\n", StringComparison.Ordinal))
            {
                _line.Clear();
                sock.Send(Encoding.ASCII.GetBytes((line.TrimEnd() == Request ? answer : "version_error") + "\r\n"));
            }
            else if (_line.Length >= LongestLine)
            {
                LogHelper.Warning($"[Server] {sock.Host}:{sock.Port} asked the list server for no list and is cut off");
                sock.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF);
            }
        }

        public void OnSocketConnected(IGameSocket sock) { }
        public void OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) { }
        public void OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) { }
    }
}
