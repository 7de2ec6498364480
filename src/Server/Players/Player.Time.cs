/*
 * Tells a ready client the server's time, again 60 seconds after the last telling, and also on
 * request or when the clock is set. Tick drives this, the features marked for each second and the
 * steps of a moving role.
 */
namespace Vela.Server;

public partial class Player // what its client knows of the server's time
{
    const double SecondsBetweenNotices = 60;

    static readonly Action<Player>[] EachSecond = [.. Marks.Calls<EachSecondAttribute, Action<Player>>().Select(static marked => marked.Call)];

    double _nextNotice, _nextLook;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GET_SERVERTIME)]
    void OnAskedForTime(ValueList args) => TellTime();

    void TellTime()
    {
        _nextNotice = World.Time + SecondsBetweenNotices;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SERVER_TIME, World.Milliseconds / 1000, World.Milliseconds);
    }

    [Command("clock SECONDS")]
    static void SetClock(World world, int ahead)
    {
        world.SecondsAhead = ahead;
        foreach (var player in world.Players)
            player.TellTime();
    }

    internal override void Tick(float seconds)
    {
        base.Tick(seconds);
        BeginDay();
        if (IsReady && World.Time >= _nextNotice)
            TellTime();
        if (IsReady && HasClient && World.Time >= _nextLook)
        {
            // Set before the features run and counted from now, so a pause of five seconds brings
            // one call afterwards, not five.
            _nextLook = World.Time + 1;
            foreach (var feature in EachSecond)
                World.Safely(() => feature(this));
        }
        if (IsReady && IsMoving)
        {
            ReachPlace();
            PassDoors();
        }
    }
}
