using Vela.Client;
using Vela.Server.Protocol;

namespace Vela.Server;

public partial class Player // hunts on while nobody plays it, as long as it has time for that
{
    internal const string LastPlayed = "LastPlayed";
    const string MinutesAlone = "MinutesAlone";
    const int MinutesAtFirst = 8 * 60, HuntedAlone = 180202;
    const long Minute = 60 * 1000;
    /// <summary>The name of the scene has gone by then.</summary>
    const double SecondsToArrive = 4;

    bool _isBack;

    [Schema]
    static void DeclareAbsence(ServerSchema schema)
    {
        schema.KeepProperty(LastPlayed);
        schema.KeepProperty(MinutesAlone);
    }

    /// <summary>The role can hunt so many minutes longer without its player.</summary>
    void AddRest(int minutes) => Object.Set("OfflineTotalTime", Math.Min(Object.Int("OfflineTotalTime") + minutes, Constant("HangupTimeMax")));

    /// <summary>Before its player is told how much time is left.</summary>
    [Entering]
    void CountAbsence()
    {
        if (Object.Long(LastPlayed) == 0 && !_isBack) // it is new
            Object.Set("OfflineTotalTime", MinutesAtFirst);
        if (_isBack || !HasClient)
            return;
        _isBack = true;
        if (!IsOpen(CRoleObject.AFMFunction.AFM_OFFLINE_WORK) || Object.Long(LastPlayed) is not (> 0 and var last))
            return;
        var left = Object.Int("OfflineTotalTime");
        var hunted = (int)Math.Clamp((World.Milliseconds - last) / Minute, 0, left);
        Object.Set("OfflineTotalTime", left - hunted);
        Object.Add(MinutesAlone, hunted);
    }

    [Ready]
    void ComeBack()
    {
        if (Object.Int(MinutesAlone) > 0)
            World.After(SecondsToArrive, BringHome);
    }

    void BringHome()
    {
        if (!IsReady || Object.Int(MinutesAlone) is not (> 0 and var minutes) || World.Tables.Get<OfflineWorkAwardData>().GetTpl(Level) is not { } award)
            return;
        Object.Set(MinutesAlone, 0);
        Notify(HuntedAlone, $"{minutes / 60}:{minutes % 60:00}", AddExp(minutes * award.ExpMin));
    }
}
