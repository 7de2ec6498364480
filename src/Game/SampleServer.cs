using System.Net.Sockets;
using Vela.Client;
using Vela.Engine;
using Vela.Server;

namespace Vela.Desktop;

/// <summary>The sample server inside the game: after each of the game's frames it does what was asked of it.</summary>
[RunOrder(1000)]
sealed class SampleServer : Script
{
    GameServer? _server;

    public static void Start()
    {
        try
        {
            var server = new GameServer(new ServerSettings { Folder = Path.Combine(AppPaths.Data, "server"), ScriptedPlayers = 5, AccountPort = 7080, ClosedServer = "4" });
            var host = new SceneObject(nameof(SampleServer));
            host.KeepAcrossScenes();
            host.Add<SampleServer>()._server = server;
            Precompiler.Start([], typeof(GameServer).Assembly); // it works within the game's frames
        }
        catch (SocketException e) when (e.SocketErrorCode == SocketError.AddressAlreadyInUse)
        {
            LogHelper.Info("Another game on this machine has the sample server: this one joins it.");
        }
    }

    protected override void Frame() => _server?.Step();
    protected override void Quit() => _server?.Dispose();
}
