namespace Vela.Client;

public partial class CRoleObject // its wings
{
    public delegate void WingDataUpdataCallBack();

    const int WingsRose = 150004, WingsAreNew = 140023, StepFailed = 110003, HowToFly = 500011;
    const string Fine = "573";

    WingDataUpdataCallBack? wingDataUpdataCallBack;
    // What a new role object reads first is no news to the player.
    bool bWingInit = true, bWingLevelInit = true, bWingStepInit = true;

    /// <summary>The wings have a new level, or with an argument a new step.</summary>
    public UserDelegate wingUpgradeCallBack { get; } = new();

    static WingDataViewObjectItem Wings => WingDataViewObjectItem.curWing;

    public void RegistWingDataViewCallBack(WingDataUpdataCallBack callBack) => wingDataUpdataCallBack += callBack;
    public void UnRegistWingDataViewCallBack(WingDataUpdataCallBack callBack) => wingDataUpdataCallBack -= callBack;
    public IChanging WingChanges => new Changing<WingDataUpdataCallBack>(RegistWingDataViewCallBack, UnRegistWingDataViewCallBack, static changed => new(changed));

    // The model on its back follows by itself.
    partial void OnWingChange(string name)
    {
        var before = Wings.WingID;
        Wings.WingID = ReadInt("Wing");
        if (!bWingInit && before != 0 && before != Wings.WingID && before != immortalAvatar)
            SystemText.ShowNoneSystemText(LookChanged, null);
        bWingInit = false;
        wingDataUpdataCallBack?.Invoke();
    }

    partial void OnWingLevelChange(string name)
    {
        var before = Wings.WingLevel;
        Wings.WingLevel = ReadInt("WingLevel");
        wingDataUpdataCallBack?.Invoke();
        if (!bWingLevelInit && Wings.WingLevel > before)
        {
            SystemText.ShowNoneSystemText(WingsRose, null);
            wingUpgradeCallBack.ExecuteCalls([]);
        }
        bWingLevelInit = false;
    }

    partial void OnWingStepChange(string name)
    {
        var before = Wings.WingStep;
        Wings.WingStep = ReadInt("WingStep");
        if (!bWingStepInit && Wings.WingStep > before)
        {
            wingDataUpdataCallBack?.Invoke();
            SystemText.ShowNoneSystemText(WingsAreNew, null);
            if (Wings.GetCurStepSkin(Wings.WingStep) is not 0 and var look && AutoEquipAfterUnlock((short)look, FashionType.FASHION_TYPE_WING))
                MessageHandler.OnLogicEquipFashion(look);
            wingUpgradeCallBack.ExecuteCalls([1]);
        }
        bWingStepInit = false;
    }

    partial void OnWingBlessChange(string name)
    {
        Wings.WingStepBless = ReadInt("WingStepBless");
        wingDataUpdataCallBack?.Invoke();
    }

    public void OnMsgLevelUpResult(ValueList args, int index) { }

    /// <summary>A step may fail; then the next try is likelier to succeed.</summary>
    public void OnMsgStepUpResult(ValueList args, int index)
    {
        if (args.GetInt32(index, -1) == 0)
            SystemText.ShowNoneSystemText(StepFailed, [args.GetInt32(index + 1, 0)]);
        wingDataUpdataCallBack?.Invoke(); // whoever waits for the answer can try again
    }

    // The great moments

    /// <summary>Presents the pair that came with the present step.</summary>
    public void OpenWingCommonShow() => ShowWings(null);

    void ShowWings(Action? seen)
    {
        if (WingStepConfigData.GetTpl(Wings.WingStep) is not { } step)
            return;
        var pack = Wings.GetCurPack();
        CommonShowPanel.Show(new()
        {
            modelID = step.Fashion,
            resourcePath = UtilTools.GetResourceAssetPath(step.Fashion),
            modelAction = AnimDefine.AC_RUN_FLY,
            modelStage = WingPanel.Stage,
            strName = GetString(step.Fashion, StringType.ElementSkinName),
            strDesc = GetString(step.Fashion, StringType.FashionDec),
            strBtnName = Local(Fine),
            time = 10,
            fightValue = UtilsProp.GetBattleAbility(pack, 1),
            dicPorps = pack?.GetPropsListWithoutZero(),
            clickAction = seen,
        });
    }

    /// <summary>The role has learned to fly, and puts on its first pair.</summary>
    partial void FirstShowWing()
    {
        BindPropManager.BindProp(this, "Wing", OnAddWing, FirstCall: true);
        MessageHandler.OnLogicEquipFashion(Wings.GetCurStepSkin(1));
    }

    /// <summary>They are there: once, the player sees them from near.</summary>
    public void OnAddWing(IGameSceneObject? sceneObject)
    {
        if (ReadInt("Wing") == 0)
            return;
        BindPropManager.UnBindProp(this, "Wing", OnAddWing);
        ShowWings(static () => SystemText.ShowNoneSystemText(HowToFly, null));
    }
}
