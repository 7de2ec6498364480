using Vela.Client;
using Vela.Server.Protocol;

namespace Vela.Server;

public partial class Player // hunts on while nobody plays it, as long as it has time for that
{
    const string LastPlayed = "LastPlayed";
    const int MinutesAtFirst = 8 * 60, HuntedAlone = 180202;
    const long Minute = 60 * 1000;

    bool _isBack;
    int _minutesAlone;

    [Schema]
    static void DeclareAbsence(ServerSchema schema) => schema.KeepProperty(LastPlayed);

    /// <summary>The role can hunt so many minutes longer without its player.</summary>
    void AddRest(int minutes) => Object.Set("OfflineTotalTime", Math.Min(Object.Int("OfflineTotalTime") + minutes, Constant("HangupTimeMax")));

    /// <summary>Before its player is told how much time is left.</summary>
    [Entering]
    void CountAbsence()
    {
        if (!Object.FindProp("OfflineTotalTime"))
            Object.Set("OfflineTotalTime", MinutesAtFirst);
        if (_isBack || !HasClient)
            return;
        _isBack = true;
        var left = Object.Int("OfflineTotalTime");
        _minutesAlone = IsOpen(CRoleObject.AFMFunction.AFM_OFFLINE_WORK) && Object.Long(LastPlayed) is > 0 and var last ? (int)Math.Clamp((World.Milliseconds - last) / Minute, 0, left) : 0;
        Object.Set("OfflineTotalTime", left - _minutesAlone);
    }

    [Ready]
    void BringHome()
    {
        if (_minutesAlone == 0 || World.Tables.Get<OfflineWorkAwardData>().GetTpl(Level) is not { } award)
            return;
        var learned = AddExp(_minutesAlone * award.ExpMin);
        Notify(HuntedAlone, $"{_minutesAlone / 60}:{_minutesAlone % 60:00}", learned);
        _minutesAlone = 0;
    }
}
