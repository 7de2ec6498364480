using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine;

namespace Vela.Server;

public partial class Player // hunts against the clock: whoever comes to the place of such a task begins one
{
    const string HuntsToday = "HuntsToday";
    const int HuntSeconds = 180, MostHunts = 5, HuntReward = 0;
    const int HuntOver = 3;

    /// <summary>The task that is hunted for, since when; 0 for none.</summary>
    int _hunt;
    double _huntBegan;

    [Schema]
    static void DeclareHunts(Protocol.ServerSchema schema) => schema.KeepProperty(HuntsToday);

    [NewDay]
    void RenewHunts() => Object.Set(HuntsToday, 0);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, C2S_Task_SubMsg.C2S_TASK_SUBMSG_SWITCH_GROUP)]
    void OnHunt(ValueList args)
    {
        var id = args.GetInt32(1, 0);
        if (_hunt != 0 || Doing(id) is not { IsGroup: not 0 })
            return;
        var began = (_hunt, _huntBegan) = (id, World.Time);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntIsNear, HuntSeconds * 1000);
        World.After(HuntSeconds, () =>
        {
            if ((_hunt, _huntBegan) == began)
                EndHunt(won: false);
        });
    }

    /// <summary>Its last beast has fallen, or its time is up.</summary>
    void EndHunt(bool won)
    {
        var seconds = _hunt == 0 ? 0 : (int)(World.Time - _huntBegan);
        _hunt = 0;
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntBegins);
        if (won)
        {
            if (Object.Int(HuntsToday) >= MostHunts)
                return; // the result would show a reward that nobody pays
            Object.Add(HuntsToday, 1);
            GiveReward(HuntReward, isShown: false);
        }
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAMOFFER, HuntOver, won ? 1 : 0, Object.Int(HuntsToday), MostHunts, seconds, 0L, 1f);
    }

    [Command("teamhunt [WON]")]
    void EndHuntByLine(int won = 1) => EndHunt(won == 1);
}
