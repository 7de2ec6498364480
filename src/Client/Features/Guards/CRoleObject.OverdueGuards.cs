namespace Vela.Client;

public partial class CRoleObject // guards whose time is over: a sign on the main screen says so
{
    /// <summary>By their pictures, which the signs bear.</summary>
    readonly Dictionary<string, List<PackDataViewBaseItem>> overdueGuardMap = [];

    /// <summary>The server has told whose time is over; from then on changes of guards are followed.</summary>
    public bool bInitGuard { get; private set; }

    /// <summary>Rings when the next guard in the bag has had its time.</summary>
    Alarm GuardTime => field ??= new(LookForOverdueGuards);

    void FollowGuards()
    {
        Instance.Get<GuardBoxDataView>()!.RegistGuardUpdateCallback(OnFollowerChanged);
        UtilTools.WhenTimeIsKnown(QueryOutDataGuard);
    }

    void ForgetGuards()
    {
        Instance.Get<GuardBoxDataView>()!.UnRegistGuardUpdateCallback(OnFollowerChanged);
        UtilTools.CorrectionTime.RemoveCalls(QueryOutDataGuard);
        GuardTime.Stop();
        foreach (var picture in overdueGuardMap.Keys)
            mPlayerMainPanel.Alive()?.HideFuncBtn(picture, bDestroy: true);
        overdueGuardMap.Clear();
        bInitGuard = false;
    }

    /// <summary>Once: only now can the client tell what time is left.</summary>
    public void QueryOutDataGuard(Args? args)
    {
        UtilTools.CorrectionTime.RemoveCalls(QueryOutDataGuard);
        MessageHandler.QueryOutDataGuard();
    }

    /// <param name="ids">Of the pieces, separated by semicolons.</param>
    public void OnQueryOutDataGuard(string ids)
    {
        bInitGuard = true;
        foreach (var id in UtilTools.FormatStringDot1(ids))
            if (GetItemByUID(id) is { } guard)
                RefreshGuards(guard, force: false);
        AwaitGuardTime();
    }

    IEnumerable<PackDataViewBaseItem> GuardsInBag => GetPackageItemData().mPackItems.Values.Where(static item => item.itemInfo is { IsGuard: true });

    /// <summary>Nobody tells when a guard's time ends in the bag.</summary>
    void AwaitGuardTime()
    {
        var left = GuardsInBag.Select(static guard => UtilTools.GetRemainingTime(guard.endTime)).Where(static seconds => seconds > 0).DefaultIfEmpty().Min();
        if (left > 0)
            GuardTime.Start(left + 1);
        else
            GuardTime.Stop();
    }

    /// <summary>Those in the bag that are of its kind need a sign, or none any more.</summary>
    void OnFollowerChanged(UpdataType type, string place)
    {
        if (bInitGuard)
            LookForOverdueGuards();
    }

    void LookForOverdueGuards()
    {
        foreach (var guard in GuardsInBag.ToArray())
            RefreshGuards(guard, force: false);
        AwaitGuardTime();
    }

    /// <summary>A guard in the bag came, changed or is about to go. One that is over needs no sign while another of its kind follows the role.</summary>
    /// <param name="force">It is gone, whatever its time says.</param>
    public void RefreshGuards(PackDataViewBaseItem? item, bool force)
    {
        if (item?.itemInfo is not { IsGuard: true } info)
            return;
        if (!force)
            AwaitGuardTime();
        var isSettled = UtilTools.GetRemainingTime(item.endTime) > 0 || Instance.Get<GuardBoxDataView>()!.BeEquipped(info);
        if (!overdueGuardMap.TryGetValue(info.strPhoto, out var guards))
        {
            if (force || isSettled)
                return;
            overdueGuardMap[info.strPhoto] = guards = [];
        }
        if (force || isSettled)
            guards.Remove(item);
        else if (!guards.Contains(item))
            guards.Add(item);
        foreach (var (picture, waiting) in overdueGuardMap)
            if (waiting is [var first, ..])
                mPlayerMainPanel.Alive()?.ShowFuncTip(picture, static guard => UIManager.CreatePanel<GuardChoosePanel>(true, [GuardChoosePanel.ChooseType.Renew, guard![0]]), [first]);
            else
                mPlayerMainPanel.Alive()?.HideFuncBtn(picture, bDestroy: true);
    }
}
