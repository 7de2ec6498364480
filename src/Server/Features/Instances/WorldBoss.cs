using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine.CS_WORLD_BOSS_MSG;

namespace Vela.Server;

public partial class Player // where the world's boss lives
{
    /// <summary>Back to the scene that shares its ground.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_WORLD_BOSS_ACTIVE, CS_WORLD_BOSS_ACTIVE_BACK_TO_LAST_SCENE)]
    void LeaveWorldBoss(ValueList args)
    {
        if (Room!.Kind is { sSceneMode: "WorldBossScene" } here)
            TravelTo(here.Resource);
    }
}
