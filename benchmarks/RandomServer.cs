/*
 * Serves a RandomWorld over a loopback socket. Accept wraps a new socket in a ClientLink and keeps
 * it as Link, to which the world's changes are sent. Answer replies to a login, the choice of a
 * role and heartbeats. The owner calls Process again and again to let the link work.
 */
using System.Net;
using Vela.Client.Core;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Bench;

/// <summary>A game server in a <see cref="RandomWorld"/>. It lets anybody in, one client at a time.</summary>
sealed class RandomServer : IDisposable
{
    readonly SocketListener _listener;
    IGameSocket? _socket;

    public RandomServer(int seed)
    {
        // Link is looked up at each message. It is still null while the world is being built, so
        // its first objects are said to nobody, and a client hears of them through Enter.
        World = new RandomWorld(seed, message => Link?.Send(message));
        // With port 0 the system picks a free one, which Port then tells.
        _listener = SocketNetwork.Current.Listen(IPAddress.Loopback, 0, Accept);
    }

    public int Port => _listener.Port;
    public RandomWorld World { get; }
    public ClientLink? Link { get; private set; }
    /// <summary>Leaves heartbeats without an answer.</summary>
    public bool IsMute { get; set; }
    public event Action<ClientMessage>? Received;

    public void Process() => Link?.Process();

    /// <summary>The line breaks in the middle of a message.</summary>
    public void Cut()
    {
        // These bytes go past the link straight to the socket. A client has to be connected, for
        // Link is null without one.
        _socket!.Send([(int)GlobalServerMsg.SERVER_REMOVE_OBJECT, 1, 0, 0, 0, Const.MESSAGE_END_SUFFIX]);
        Link!.Close();
    }

    public void Dispose()
    {
        Link?.Close();
        _listener.Dispose();
    }

    void Accept(IGameSocket socket)
    {
        _socket = socket;
        var link = new ClientLink(socket);
        link.Opened += () =>
        {
            link.Send(new MessageServerSetEncode());
            link.Send(new MessageServerMsgVersion { BeatInterval = 10, CheckInterval = 60, BeatType = 1 });
        };
        link.Received += message =>
        {
            Received?.Invoke(message);
            Answer(link, message);
        };
        link.Closed += () => Link = null;
        Link = link;
    }

    void Answer(ClientLink link, ClientMessage message)
    {
        switch (message)
        {
            case MessageClientLogin login:
                // The schema goes out only if the client's two hashes are not those of this world,
                // and then ahead of the login's success.
                if (!World.Schema.IsKnownTo([login.PropMD5, login.TableMd5]))
                    link.SendBatch(World.Schema.Messages);
                link.Send(new MessageServerLoginSucceed { Roles = [new RoleData { Name = "Ann", Para = "Sex,1;Job,1" }] });
                break;
            case MessageClientChooseRole:
                link.SendBatch(World.Enter());
                break;
            case MessageClientHeartbeat when !IsMute:
                link.Send(new MessageServerIdle());
                break;
        }
    }
}
