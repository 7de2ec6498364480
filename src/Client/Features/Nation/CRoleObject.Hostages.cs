namespace Vela.Client;

public partial class CRoleObject // takes hostages, or is one
{
    const string KidnapTimer = "KidnapSpeedUpCD";

    /// <summary>It walks with somebody of the other camp, as the one who is led or as the one who leads.</summary>
    internal bool IsOnKidnap => ReadInt("HostageLevel") != 0;

    internal void OnKidnapWindowUpdate(ValueList args, int index)
    {
        var may = args.GetInt32(index + 1, 0) != 0;
        var about = Local("KidnapPanel_Dec");
        Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("KidnapPanel_Title", may ? about : $"{about}\n\n{LabelTool.RedString(Local("KidnapPanel_NotNow"))}", may ? PromptType.Style.CANCEL_OK : PromptType.Style.OK,
            may ? static _ => MessageHandler.RequestKidnap() : null, sureText: "573"));
    }

    internal void OnKidnapSpeedUp(ValueList args, int index) => TimerManager.AddTimerCount(KidnapTimer, args.GetInt32(index, 0), OnKidnapTick);

    void OnKidnapTick(int left, Args? args)
    {
        mPlayerMainPanel.Alive()?.SetKidnapSpeedUpBtnCD([left]);
        if (left < 1)
            TimerManager.Destroy(KidnapTimer);
    }

    protected override void OnPropKidnapResChange(string name)
    {
        OnKidnapCallback(ReadInt("HostageLevel"));
        mPlayerMainPanel.Alive()?.ShowKidnapBtnState(); // also for the one who leads
    }

    void OnKidnapCallback(int level)
    {
        var isHostage = level >= 1;
        if (!isHostage && !bKidnap)
            return;
        bKidnap = isHostage;
        if (UIManager.GetPanelScript<PlayerMainPanel>() is { isShowing: true } main)
        {
            main.SetBtnStateForKidnap([isHostage]);
            main.CanShowRideBtn();
        }
        else if (isHostage)
            UIManager.CallPanelFunc(nameof(PlayerMainPanel), nameof(PlayerMainPanel.ShowKidnapBtnState), null, null);
    }

    public List<PackDataViewBaseItem> GetCurrentKidnapAward()
    {
        const int award = 0; // the same for all
        _ = ReadInt("HostageLevel");
        return UtilsItem.ConvertToList(award, 1, 1, 1, 1);
    }
}

public partial class PlayerMainPanel // a walk with a hostage
{
    const string HurryButton = "nation_hurry";

    /// <summary>The role of before may have been on one.</summary>
    partial void DrawWalk()
    {
        ShowKidnapBtnState();
        CanShowRideBtn();
    }

    /// <summary>Both may run for a while, and then not for another.</summary>
    [Operation]
    public void ShowKidnapBtnState()
    {
        if (Role is { IsOnKidnap: true })
            ShowInteractiveBtn(HurryButton, false, static _ => MessageHandler.RequestKidnapSpeedUp(), null);
        else
            HideBtn(HurryButton, false);
    }

    /// <param name="args">The seconds until it can be used again.</param>
    public void SetKidnapSpeedUpBtnCD(Args args)
    {
        if (args is not [int left] || !dicInteractiveBtns.TryGetValue(HurryButton, out var button) || button.Get<UICommonBind>() is not { } parts)
            return;
        parts.Write("Caption", left > 0 ? left.ToString() : CaptionOf(HurryButton));
        parts.Get<Button>("Btn")!.ShowReady(left < 1);
    }

    public void SetBtnStateForKidnap(Args args) => ShowKidnapBtnState();

    /// <summary>Hostages go on foot.</summary>
    public void CanShowRideBtn() => uiRightBottom.Get<Button>("BtnRide").Alive()?.ShowReady(Role is not { bKidnap: true });
}
