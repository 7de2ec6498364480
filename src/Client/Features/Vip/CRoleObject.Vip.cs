namespace Vela.Client;

public partial class CRoleObject // what it may do as a VIP
{
    internal const int VipTimer = 2;

    public delegate void OnShowVipPanel();

    public OnShowVipPanel? onShowVipCallBack { get; set; }
    public void OnShowVip() => onShowVipCallBack?.Invoke();

    /// <summary>It is one now.</summary>
    public bool CheckVip() => eventTimerRecordData.GetItem(VipTimer) is { } timer && (timer.endTime == 0 || UtilTools.GetRemainingTime(timer.endTime) > 0);
    /// <summary>And will be for ever.</summary>
    public bool IsVipPerpetual => eventTimerRecordData.GetItem(VipTimer) is { endTime: 0 };

    /// <summary>What a right is worth to a VIP; 0 for everybody else, while <see cref="VipRightData.GetVipRightTimes(VipRightType)"/> tells what all have.</summary>
    public float GetVipRightTimes(VipRightType type) => CheckVip() ? VipRightData.GetVipRightTimes(type) : 0;

    /// <summary>Whether it may use a right now.</summary>
    /// <param name="linkTo">If not, shows where to become a VIP.</param>
    /// <param name="bShowTip">Says why not; without it, the level alone counts.</param>
    public bool CheckVipLevel(VipRightType type, bool linkTo, bool bShowTip)
    {
        var right = VipRightData.GetTpl(type);
        var hasLevel = VipLevel >= right?.Level;
        if (hasLevel && (!bShowTip || CheckVip()))
            return true;
        if (bShowTip && right is not null)
            SystemText.ShowNoneSystemText(hasLevel ? Local("100030", 0) : Local("471", (int)right.Level), 2);
        if (linkTo)
            UIManager.CreatePanel<VipPanel>(true);
        return false;
    }

    // How often it joined, and how often it bought one more

    const int StarsPalace = 4, ChaosBattle = 907;

    /// <summary>All chances that were bought for a function today, for money or with an item.</summary>
    public int GetTotalBuyTimes(int aFMFunction) => (AFMFunction)aFMFunction switch
    {
        AFMFunction.AFM_EXP_COPY => teamInsChallengeRecordData.GetAllBuyTimesByInsType((int)TeamInstanceType.Team_Exp),
        AFMFunction.AFM_STARS_PALACE => singleCoppyChallengeRecordData.GetItem(StarsPalace)?.buyTimes ?? 0,
        AFMFunction.AFM_CHAOS_BATTLE => crossBattleRecordData.GetValue(ChaosBattle).buyTimes,
        _ => 0,
    };

    /// <summary>Those that its VIP level let it buy.</summary>
    public int GetVipRightBuyTimes(int aFMFunction) => (AFMFunction)aFMFunction switch
    {
        AFMFunction.AFM_EXP_COPY => teamInsChallengeRecordData.GetBuyTimesByInsType((int)TeamInstanceType.Team_Exp),
        AFMFunction.AFM_STARS_PALACE => GetTotalBuyTimes(aFMFunction),
        _ => 0,
    };

    /// <summary>How often it joined beyond the times that are free.</summary>
    public int GetVipRightUesdTimes(int aFMFunction, int freeTime) => Math.Max((AFMFunction)aFMFunction switch
    {
        AFMFunction.AFM_EXP_COPY => teamInsChallengeRecordData.GetTotalTimesByInsType((int)TeamInstanceType.Team_Exp),
        AFMFunction.AFM_STARS_PALACE => singleCoppyChallengeRecordData.GetItem(StarsPalace)?.usedTimes ?? 0,
        _ => 0,
    } - freeTime, 0);
}
