using Vela.Client;
using Vela.Client.Core;

namespace Vela.Server;

public partial class Player // what its client knows of the server's time
{
    const double SecondsBetweenNotices = 60;

    double _nextNotice;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GET_SERVERTIME)]
    void OnAskedForTime(ValueList args) => TellTime();

    void TellTime()
    {
        _nextNotice = World.Time + SecondsBetweenNotices;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, World.Milliseconds / 1000, World.Milliseconds);
    }

    [Command("clock SECONDS")]
    void SetClock(int ahead)
    {
        World.SecondsAhead = ahead;
        TellTime();
    }

    internal override void Tick(float seconds)
    {
        base.Tick(seconds);
        BeginDay();
        if (IsReady && World.Time >= _nextNotice)
            TellTime();
        if (IsReady && IsMoving)
        {
            ReachPlace();
            PassDoors();
        }
    }
}
