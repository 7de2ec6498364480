/*
 * Shows the bonus to experience at the top left, with a picture for its size and the time it has
 * left. RegistLeftTopCallback binds the role's properties and its timer records; a change of the
 * rate or of its timer leads to OnItemKNExpRateChanged, which needs both and stores the end time.
 * RefreshExpRateTimeDown starts the count-down once the server's clock is known.
 * UnRegistLeftTopCallback releases the bindings and the timers.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // how much more the role learns, and for how long yet
{
    const string ExpRateTimer = "ItemKNExpRateTimer";
    const int ExpBonus = 1; // its row among the timed effects

    long _expEndTime;

    partial void RegistLeftTopCallback()
    {
        if (Role is not { } role)
            return;
        BindPropManager.BindProp(role, "ItemKNExpRate", OnItemKNExpRateChanged, FirstCall: true);
        BindPropManager.BindProp(role, "VipLevel", OnItemVipRateChanged, FirstCall: true);
        role.eventTimerRecordData.RegistCallback(OnAddExpRateTimeChanged);
    }

    partial void UnRegistLeftTopCallback()
    {
        if (Role is { } role)
        {
            BindPropManager.UnBindProp(role, "ItemKNExpRate", OnItemKNExpRateChanged);
            BindPropManager.UnBindProp(role, "VipLevel", OnItemVipRateChanged);
            role.eventTimerRecordData.UnRegistCallback(OnAddExpRateTimeChanged);
        }
        // Outside the test for a role, since a wait for the clock or a timer may be left over when
        // the role is gone.
        UtilTools.CorrectionTime.RemoveCalls(RefreshVipRateTimeDown);
        TimerManager.Destroy(VipRateTimer);
        UtilTools.CorrectionTime.RemoveCalls(RefreshExpRateTimeDown);
        TimerManager.Destroy(ExpRateTimer);
    }

    void OnAddExpRateTimeChanged(RecordMode mode, int id, EventTimerRecordItem? timer)
    {
        if (id == ExpBonus || timer is null)
            OnItemKNExpRateChanged(Role?.mDataObject);
        if (id == VipCard || timer is null)
            OnItemVipRateChanged(Role?.mDataObject);
    }

    void OnItemKNExpRateChanged(IGameSceneObject? role)
    {
        var rate = 0f;
        role?.QueryPropFloat("ItemKNExpRate", ref rate);
        var timer = Role?.eventTimerRecordData.GetItem(ExpBonus);
        uiLeftTop.Show("ExpRate", rate > 0 && timer is not null);
        // Comes before the way out below, or the old count-down would go on after the bonus has
        // ended.
        TimerManager.Destroy(ExpRateTimer);
        if (rate <= 0 || timer is null)
            return;
        // The property holds only the extra part: 0.5 becomes 1.5 and gets Icon_104100001. A rate
        // without a case, such as 0.7, leaves the picture as it was.
        if ((rate + 1) switch { 1.5f => "Icon_104100001", 2 => "Icon_104100002", 2.5f => "Icon_104100003", _ => null } is { } icon)
            BindIcon(uiLeftTop.Get<UIImage>("ExpRateImg"), icon);
        _expEndTime = timer.endTime;
        UtilTools.WhenTimeIsKnown(RefreshExpRateTimeDown);
    }

    void RefreshExpRateTimeDown(Args? args)
    {
        // Once is enough: left registered, it could be called again and start the count-down anew.
        UtilTools.CorrectionTime.RemoveCalls(RefreshExpRateTimeDown);
        var seconds = (int)Math.Max(UtilTools.GetRemainingTime(_expEndTime), 0);
        ShowExpRateTime(seconds);
        TimerManager.AddTimerCount(ExpRateTimer, seconds, (left, _) => ShowExpRateTime(left));
    }

    void ShowExpRateTime(int seconds) => uiLeftTop.Write("ExpRateTimer", UtilTools.ConvertSecsToHMS(seconds));
}
