namespace Vela.Client;

public partial class CRoleObject
{
    const int VipTimer = 2;

    /// <summary>Whether its VIP time runs.</summary>
    public bool CheckVip() => eventTimerRecordData.GetItem(VipTimer) is { } row && (row.endTime == 0 || UtilTools.GetRemainingTime(row.endTime) > 0);

    /// <summary>Whether its VIP time never ends.</summary>
    public bool IsVipPerpetual => eventTimerRecordData.GetItem(VipTimer) is { endTime: 0 };
}
