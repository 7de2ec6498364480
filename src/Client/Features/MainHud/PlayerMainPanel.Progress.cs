namespace Vela.Client;

public partial class PlayerMainPanel // the bar that fills while the role gathers something or waits to be taken elsewhere
{
    /// <summary>What it is about: also the names of its pictures.</summary>
    public const string NpcBtnKey_IslandKey = "common_catch_btn", NpcBtnKey_AsuraBattleKey = "common_battlefield_flag", NpcBtnKey_SceneBosKey = "Icon_Btn_caiji_01",
        NpcBtnKey_CrossBoss = "Icon_collect", TransferKey = "Icon_Btn_chuansong_01";

    const int IslandBroken = 130002, BattleBroken = 130011, GatheringBroken = 101018;

    /// <summary>What is to be told when it is broken off.</summary>
    Action? _broken;

    /// <summary>The picture of what the bar runs for.</summary>
    string _progress = "";

    /// <summary>The bar runs.</summary>
    public bool bInCatch { get; private set; }

    /// <summary>The player has sent the role elsewhere: nothing that begins by itself keeps it here.</summary>
    internal bool IsAboutToLeave => bInCatch && _progress == TransferKey;

    /// <summary>Fills the bar, and does something when it is full. The role must stand still.</summary>
    /// <param name="name">Its picture; some mean more than that.</param>
    /// <param name="time">In seconds.</param>
    public bool StartSlider(string name, float time, UserDelegate.OnCallBack? action, Args? objs)
    {
        if (name != _progress)
            CancelSlider(); // whoever waited for the other thing hears of it
        _progress = name;
        var bar = uiMiddleBottom.Get<UISlider>("TransferSlider")!;
        ShowInteractive(false);
        bar.sceneObject.SetActive(true);
        BindIcon(uiMiddleBottom.Get<UIImage>("ImageSlider"), GetNpcBtnName(name, objs));
        bar.InitValue(0);
        (bInCatch, _broken) = (true, WhenBroken(name, objs));
        CRoleObject.Distract(Distraction.Gathering, objs is ["Gather", ..]);
        bar.smoothDuration = time;
        bar.OnSmoothMoveComplete.ClearCalls();
        bar.OnSmoothMoveComplete.AppendCalls(_ =>
        {
            _broken = null;
            CancelSlider();
            action?.Invoke(objs);
        });
        bar.OnsmoothMoveUpdate.ClearCalls();
        bar.OnsmoothMoveUpdate.AppendCalls(_ =>
        {
            if (Role is { mDynamicUnit.moving: true } role)
                role.BreakCaiJi(true);
        });
        bar.value = 1;
        if (bInCatch)
            PlayAction(name);
        return true;
    }

    static Action? WhenBroken(string name, Args? objs) => name switch
    {
        NpcBtnKey_IslandKey => static () => SystemText.ShowNoneSystemText(IslandBroken, null),
        NpcBtnKey_AsuraBattleKey => static () => SystemText.ShowNoneSystemText(BattleBroken, null),
        NpcBtnKey_SceneBosKey when objs is not ["Gather", ..] => static () => SystemText.ShowNoneSystemText(GatheringBroken, null),
        NpcBtnKey_CrossBoss => static () => MessageHandler.OnLogicCancelCrossCollect(),
        TransferKey => FindRoadTool.ForgetTransfers,
        NpcBtnKey_HerdCattle when Role is { } role => () => role.drivesBull = false,
        _ => null,
    };

    /// <summary>Breaks it off, whatever it was for.</summary>
    public void CancelSlider()
    {
        if (!bInCatch)
            return;
        var broken = _broken;
        (bInCatch, _broken) = (false, null);
        CRoleObject.Distract(Distraction.Gathering, false);
        broken?.Invoke();
        var bar = uiMiddleBottom.Get<UISlider>("TransferSlider")!;
        bar.StopMove();
        bar.sceneObject.SetActive(false);
        ShowInteractive(true);
        if (Role is { } role)
            role.MoveState(role.mDynamicUnit is { moving: true }, force: true); // else who stood before would go on kneeling
        StopAction();
    }
}

public partial class CRoleObject
{
    partial void CancelProgress() => mPlayerMainPanel.Alive()?.CancelSlider();
}
