namespace Vela.Client;

public partial class CRoleObject // life, death and level
{
    const int Revived = 372;

    /// <summary>What the most health was before it changed last.</summary>
    public long lastHP { get; private set; }
    /// <summary>Experience for kills, since the main screen has read it.</summary>
    public long deltaExp { get; set; }
    /// <summary>Gets the way of treating others, a <see cref="PkT"/>.</summary>
    public UserDelegate pkModeSwitchCallback { get; } = new();
    public UserDelegate campPropDelegate { get; } = new();

    protected override void OnPropHPChange(string name)
    {
        base.OnPropHPChange(name);
        if (IsRoleReady)
            WarnOfLowHealth();
    }

    partial void WarnOfLowHealth();

    protected override void OnPropMaxHPChange(string name)
    {
        lastHP = mMaxHP;
        base.OnPropMaxHPChange(name);
        var before = mRoleInfo.PropMaxHP;
        Read("MaxHP", ref mRoleInfo.PropMaxHP);
        if (before != mRoleInfo.PropMaxHP)
            SystemText.ShowRoleProp("MaxHP", before, mRoleInfo.PropMaxHP);
    }

    protected override void OnPropLevelChange(string name)
    {
        var level = ReadInt("Level");
        if (mLevel < level)
        {
            FindFuncTipsByLv(level);
            if (mLevel != 0)
            {
                SubmitLevel();
                OnLevelChangeTask();
                SystemText.ShowLvUpEffect();
                CheckStoreLv(level);
            }
        }
        base.OnPropLevelChange(name);
    }

    partial void FindFuncTipsByLv(int level);
    partial void SubmitLevel();
    partial void OnLevelChangeTask();
    partial void CheckStoreLv(int level);

    protected override void OnPropDeadChange(string name)
    {
        base.OnPropDeadChange(name);
        if (IsDead)
        {
            BreakCaiJi(true);
            Instance.Get<LockTargetControl>()!.ClearLockTarget();
            _diedHunting = HangUp;
            UnInitAIBehavior();
            return;
        }
        mDynamicUnit?.AsMainUint();
        InitAIBehavior(() =>
        {
            if (!Config.bRevived || !_diedHunting || !autoHangupValue || !UseHangUp(HangUpType.Play))
                AIIdle();
            Config.bRevived = false;
        });
    }

    protected override void ReviveAction()
    {
        const string deadPrompt = "DeadPromptPanel";
        const int reviveEffect = 32463;
        if (mFBX != null)
            Instance.Get<DEffectControl>()!.CreateEffect(reviveEffect, mFBX, Vector3.Zero, hasWeight: true, null);
        if (UIManager.GetPanelScript(deadPrompt) is not { isShowing: true })
            return;
        UIManager.HidePanel(deadPrompt);
        SystemText.ShowNoneSystemText(Revived.ToString(), 2);
    }

    protected override void OnPropCampChange(string name)
    {
        Read("Camp", ref mCamp);
        campPropDelegate.ExecuteCalls(null);
        ObjectManager.RefreshName(); // all names have the colours of friend and enemy
    }

    protected override void OnPKModelUpdate(string name)
    {
        base.OnPKModelUpdate(name);
        pkModeSwitchCallback.ExecuteCalls([(PkT)pkModel]);
        mPlayerHeadPanel.Alive()?.RefreshSlider();
    }
}
