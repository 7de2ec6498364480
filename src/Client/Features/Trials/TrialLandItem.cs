namespace Vela.Client;

/// <summary>What a card of <see cref="TrialLandPanel"/> shows.</summary>
public sealed class TrialLandParam
{
    public delegate void ClickCallBack(TrialLandItem item);

    public int insID;
    public string insTitle = "", insName = "", insIcon = "", insBG = "";
    public int unLockLv;
    /// <summary>The role has passed it as well as one can.</summary>
    public bool isPerfact;
    public required TeamInstaceBossTpl tpl;
    public ClickCallBack? onClick;
}

/// <summary>A trial on its card.</summary>
public sealed class TrialLandItem : SubPanelLogic
{
    UICommonBind bind = null!;

    public TrialLandParam? data { get; private set; }

    static TeamInsPerfectRecordData? Passed => ObjectManager.mRole?.teamInsPerfectRecordData;

    public override void OnInit()
    {
        base.OnInit();
        bind = Get<UICommonBind>()!;
        foreach (var button in (ReadOnlySpan<string>)["btn_InsItem", "Enter"])
            BindButton(bind.Get<Button>(button), () => data?.onClick?.Invoke(this));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [TrialLandParam trial, ..])
            return;
        data = trial;
        bind.Get<Text>("txt_Title")!.text = trial.insTitle;
        bind.Get<Text>("txt_Name")!.text = trial.insName;
        bind.Get<Text>("txt_Level")!.text = trial.unLockLv.ToString();
        BindIcon(bind.Get<UIImage>("img_Icon"), trial.insIcon);
        BindRawImage(bind.Get<UIRawImage>("img_BG"), trial.insBG, bSetNativeSize: false);
        var isLocked = ObjectManager.mRole?.mLevel < trial.unLockLv;
        bind.Get<SceneObject>("mark_Lock")!.SetActive(isLocked);
        bind.Get<Button>("Enter")!.sceneObject.SetActive(!isLocked);
        bind.Get<SceneObject>("NotYet")!.SetActive(isLocked);
        bind.Get<Text>("NotYet")!.text = Local("ActivityOpenLevel", trial.unLockLv);
        bind.Get<SceneObject>("Level")!.SetActive(!isLocked); // it says so below
        bind.Get<ItemRow>("Prizes")!.Show(trial.tpl.RewardID);
        Passed?.TeamInsPerfectDelegate.AppendCalls(ShowPerfect);
        ShowPerfect(null);
    }

    void ShowPerfect(Args? args)
    {
        data!.isPerfact = Passed?.GetItem((int)TeamInstanceType.Team_Boss, data.insID) is not null;
        bind.Get<SceneObject>("mark_Perfect")!.SetActive(data.isPerfact);
    }

    public override void OnHide()
    {
        base.OnHide();
        Passed?.TeamInsPerfectDelegate.RemoveCalls(ShowPerfect);
    }

    public override void OnClose()
    {
        base.OnClose();
        Passed?.TeamInsPerfectDelegate.RemoveCalls(ShowPerfect);
    }
}
