/*
 * Connects a GameCore to a game server, answers each step of the login, takes the first role and
 * prints what happens in the scene for a few seconds. The static Run settles address, account and
 * password and, without arguments, starts a server in the same process; the other Run wires
 * network, core and listeners together before it connects, then drives them in a polling loop.
 * Come makes this object the data listener of each object that appears, which is how later changes
 * of properties and tables reach the console.
 */
using System.Globalization;
using Vela.Bench;
using Vela.Client.Core;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Drive;

/// <summary>
/// Logs in to a game server without the game around it and prints the world as it changes:
/// <c>./drive --watch [HOST:PORT] [ACCOUNT]</c>. Without an address it watches a small random world of its own.
/// </summary>
sealed class Watch : IGameObjectDataListener
{
    const int Seconds = 10;

    readonly GameCore _core = new();

    public static int Run(string[] args)
    {
        // Null when an address was given; disposed once the watch has returned.
        using var own = args.Length == 0 ? new RandomServer(Environment.TickCount) : null;
        // An address must hold host and port with a colon between them, as the second half is
        // parsed as a number.
        var address = args.Length == 0 ? ["127.0.0.1", own!.Port.ToString()] : args[0].Split(':');
        // The password is asked for only when an account was named; otherwise "ann" logs in with
        // an empty one.
        return new Watch().Run(address[0], int.Parse(address[1]), args.ElementAtOrDefault(1) ?? "ann", args.Length > 1 ? AskPassword() : "", own);
    }

    /// <summary>Not an argument: every program on the machine may read those.</summary>
    static string AskPassword()
    {
        Console.Error.Write("Password: ");
        return Console.ReadLine() ?? "";
    }

    int Run(string host, int port, string account, string password, RandomServer? own)
    {
        var network = new GameNetwork(128, 1024);
        network.SetProcesser(new NetDataProcesser(4096, new ServerMsgFactory()) { Dispatcher = _core });
        _core.SetMainNet(network);
        var requester = _core.GetMainRequester();
        // The login goes step by step, each answer of the server setting off the next request:
        // encoding, version, login, choice of the role. Nothing here sends the login before the
        // version has come.
        Events<SysEventServerSetEncode>.AddListener(_ => requester.OnRetEncode());
        Events<SysEventServerMsgVersion>.AddListener(_ => requester.OnLogin(account, password, "0", "watch", 0));
        Events<SysEventServerErrorCode>.AddListener(e => Say($"error {e.ErrorCode}"));
        Events<SysEventServerLoginSucceed>.AddListener(e =>
        {
            Say($"logged in, {e.RoleNum} roles");
            if (_core.GetRole(0) is { } role)
                requester.OnChooseRole(role.Name);
        });
        Events<SysEventServerEntryScene>.AddListener(e => Say($"entered a scene as {e.PlayerID}"));
        Events<SysEventServerAddObject>.AddListener(e => Come(_core.GetSceneObject(e.ObjID.ToString())!));
        Events<SysEventServerRemoveObjectBefore>.AddListener(e => Say($"{e.ObjID} goes"));
        Events<SysEventServerMoving>.AddListener(e =>
        {
            var moving = _core.GetSceneObject(e.ObjID.ToString())!;
            Say($"{e.ObjID} moves to {moving.GetDestX()} {moving.GetDestY()} {moving.GetDestZZ()}");
        });

        network.Connect(host, port, 0);
        var start = Clock.RealTime;
        var connected = false;
        // Not being connected ends the loop only after a connection has once stood, so a slow
        // connect may use the whole time, while a lost one stops at once.
        while (Clock.RealTime < start + Seconds && (!connected || network.IsConnected()))
        {
            // The own server runs on this very thread, so it must get its turn in each round, and
            // its world changes only once the player is in it.
            own?.Process();
            if (own != null && _core.GetCurrentPlayer() != null)
                own.World.Change();
            _core.Update();
            connected |= network.IsConnected();
            System.Threading.Thread.Sleep(100);
        }
        network.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: true);
        // The exit code is 0 if a player was in the world at the end, else 1.
        return _core.GetCurrentPlayer() != null ? 0 : 1;
    }

    void Come(IGameSceneObject obj)
    {
        Say($"{obj.GetIdent()} comes with {obj.GetPropCount()} properties at {obj.GetPosiX()} {obj.GetPosiY()} {obj.GetPosiZ()}");
        // Properties the object came with were just counted in one line; the listener is for what
        // follows.
        obj.SetDataListener(this);
    }

    public void OnPropAdd(IGameObject obj, string strName, Value value) => OnPropValueChanged(obj, strName, value);

    public void OnPropValueChanged(IGameObject obj, string strName, Value value) => Say($"{obj.GetIdent()} {strName} = {TextOf(value)}");

    /// <summary>
    /// The cast to object keeps each number in its own type instead of a common wider one, and the
    /// invariant culture prints a point in fractions on any machine. Types not named here are read
    /// as strings.
    /// </summary>
    public static string TextOf(Value value) => string.Create(CultureInfo.InvariantCulture, $"{value.ValueType switch
    {
        VarType.VT_INT32 => value.GetInt32(),
        VarType.VT_INT64 => value.GetInt64(),
        VarType.VT_F32 => value.GetFloat(),
        VarType.VT_F64 => value.GetDouble(),
        VarType.VT_OBJECT => value.GetObject(),
        _ => (object)value.GetString(),
    }}");

    public void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => Say($"{obj.GetIdent()} {table.GetName()} has a new row {nRow}");
    public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => Say($"{obj.GetIdent()} {table.GetName()} loses row {nRow}");

    static void Say(string what) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{Clock.RealTime,6:0.0}  {what}"));
}
