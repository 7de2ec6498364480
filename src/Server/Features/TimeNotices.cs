/*
 * Sends the client the server's time, both when it asks and from Tick about once a minute while
 * the player is ready. Both ways go through TellTime, which also sets when the next notice is due.
 */
using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // what its client knows of the server's time
{
    const double SecondsBetweenNotices = 60;

    double _nextNotice;

    // When timed effects end.
    [Schema]
    static void DeclareTimers(ServerSchema schema) => schema.AddRecord("event_timer_rec", OUTER_TYPE_DWORD, OUTER_TYPE_QWORD);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GET_SERVERTIME)]
    void OnAskedForTime(ValueList args) => TellTime();

    void TellTime()
    {
        // An answer to a request restarts the minute, too.
        _nextNotice = World.Time + SecondsBetweenNotices;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, World.Milliseconds / 1000, World.Milliseconds);
    }

    internal override void Tick(float seconds)
    {
        base.Tick(seconds);
        if (IsReady && World.Time >= _nextNotice)
            TellTime();
    }
}
