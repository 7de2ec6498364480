namespace Vela.Client;

public partial class PlayerMainPanel // the VIP card, and its last half hour
{
    const string VipRateTimer = "ItemVipRateTimer", HasCard = "604", HadCard = "843", NeverHadCard = "603", RemainingTime = "RemainingTime";
    const int VipCard = 2; // its row among the timed effects
    const int SoonOver = 1800;

    int _vipLevel;

    void OnItemVipRateChanged(IGameSceneObject? role)
    {
        role?.QueryPropInt("VipLevel", ref _vipLevel);
        UtilTools.WhenTimeIsKnown(RefreshVipRateTimeDown);
    }

    void RefreshVipRateTimeDown(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(RefreshVipRateTimeDown);
        if (uiLeftTop == null)
            return; // the time came after the world was left
        var card = Role?.eventTimerRecordData.GetItem(VipCard);
        var left = card is null ? 0 : UtilTools.GetRemainingTime(card.endTime);
        var isEndless = card is { endTime: 0 };
        uiLeftTop.Write("VipLv", _vipLevel.ToString());
        uiLeftTop.Show("img_Vip", isEndless || left > 0);
        OnVipLevelChanged(null);
        if (TimerManager.IsHaveTimer(VipRateTimer) && !isEndless && left <= 0)
            OfferVip(); // it was taken away before its time
        ShowVipTime(isEndless ? int.MaxValue : (int)left);
        TimerManager.CountDown(VipRateTimer, left, CountVipDown);
    }

    void CountVipDown(int seconds)
    {
        if (uiLeftTop == null)
            return;
        ShowVipTime(seconds);
        if (seconds > 0)
            return;
        uiLeftTop.Show("img_Vip", false);
        OnVipLevelChanged(null);
        OfferVip();
    }

    void ShowVipTime(int seconds)
    {
        uiLeftTop.Write("VipRateTimer", Local(seconds > 0 ? HasCard : Role?.vipMaxLevel > 0 ? HadCard : NeverHadCard));
        uiLeftTop.Write("VipRateTimer2", seconds is <= 0 or >= SoonOver ? ""
            : Local(RemainingTime, UtilTools.ConvertSecs(seconds)));
    }

    /// <summary>In scenes of their own kind there is no time to read much. By its turn the role may have a card again.</summary>
    static void OfferVip()
    {
        if (GameSceneManager.GetSceneMode() == SceneMode.Normal)
            Notices.Show<VipexperiencePanel>(NoticeKind.ForSale, static () => Role?.CheckVip() != false ? null
                : [new VipExperienceParam(VipTipType.VipRenew, Math.Max(Role.vipMaxLevel, 1), static () => UIManager.CreatePanel<VipPanel>(true))]);
        else
            Notices.Show<FastBuyPanel>(NoticeKind.ForSale, static () => Role?.CheckVip() != false ? null : [FastNoticeKind.Vip]);
    }
}
