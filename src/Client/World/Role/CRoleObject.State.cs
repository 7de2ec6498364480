/*
 * Reacts when the role's health, level, death, sneaking, fight, camp or way of treating others
 * changes, and adds to the base handling what the player sees and hears. Where old and new are
 * compared, the old value is taken before the base handler runs. Death and revival belong
 * together: dying stores whether the role was hunting and stops its AI, and coming back to life
 * starts the AI and uses what was stored to choose between idling and hunting.
 */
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
    /// <summary>
    /// True until the first fight state has come in, so that this first one is not announced as a
    /// fight that begins or ends.
    /// </summary>
    bool bFirstFightState = true;

    protected override void OnPropMaxHPChange(string name)
    {
        // Has to come before the base handler, after which mMaxHP may already hold the new value.
        lastHP = mMaxHP;
        base.OnPropMaxHPChange(name);
        var before = mRoleInfo.PropMaxHP;
        Read("MaxHP", ref mRoleInfo.PropMaxHP);
        if (IsRoleReady) // until then it is that of the role as it comes
            SystemText.ShowRoleProp("MaxHP", before, mRoleInfo.PropMaxHP);
    }

    protected override void OnPropLevelChange(string name)
    {
        // Both are kept because the base handler runs between the two comparisons. Going from 30
        // to 31 celebrates and then offers gear from 30 on; from 0 to 30, the first level to
        // arrive, only looks for tips; from 31 to 30 does neither.
        var (before, level) = (mLevel, ReadInt("Level"));
        if (mLevel < level)
        {
            FindFuncTipsByLv(level);
            if (mLevel != 0)
            {
                SubmitLevel();
                OnLevelChangeTask();
                SystemText.ShowLvUpEffect();
                SoundControl.PlaySpecAudio(SoundControl.SoundKind.RoleLvUp, null);
                CheckStoreLv(level);
            }
        }
        base.OnPropLevelChange(name);
        if (before != 0 && before < level)
            OfferGearFrom(before);
    }

    protected override void Upgrade()
    {
        const int levelSound = 129;
        base.Upgrade();
        SoundControl.PlayUIAudio(levelSound);
    }

    /// <summary>
    /// A partial void method without a body drops out together with its calls, so each of these
    /// hooks is optional. Those with a parameter get the new level.
    /// </summary>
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
            (_diedHunting, _diedAlone, _fellAt) = (HangUp, HuntsAlone, Position);
            // Comes only after the hunt has been stored above, since the revival has to know what
            // the role was doing before its AI stopped.
            UnInitAIBehavior();
            return;
        }
        mDynamicUnit?.AsMainUint();
        InitAIBehavior(() =>
        {
            // With bRevived set, a role that died hunting with autoHangupValue on takes up the
            // hunt right here, and idles only if UseHangUp refuses. In every other case it idles
            // first.
            if (!Config.bRevived || !_diedHunting || !autoHangupValue || !UseHangUp(HangUpType.Play))
                AIIdle();
            // Without bRevived the same role has just been set to idle and is now sent back to its
            // hunt. The flag is cleared afterwards, so it counts for one revival only.
            if (!Config.bRevived && _diedHunting && autoHangupValue)
                ReturnToHunt();
            Config.bRevived = false;
        });
    }

    protected override void DeadAction()
    {
        base.DeadAction();
        SoundControl.PlaySpecAudio(SoundControl.SoundKind.RoleDeath, null);
    }

    protected override void ReviveAction()
    {
        const string deadPrompt = "DeadPromptPanel";
        const int reviveEffect = 32463;
        if (mFBX != null)
        {
            Instance.Get<DEffectControl>()!.CreateEffect(reviveEffect, mFBX, Vector3.Zero, hasWeight: true, null);
            ShowBuffs(); // those that have outlasted its death
        }
        // Asked before the panel is hidden, because the message is only for a player who had the
        // prompt in view.
        var showed = UIManager.GetPanelScript(deadPrompt) is { isShowing: true };
        UIManager.HidePanel(deadPrompt); // also when it is still on its way
        if (showed)
            SystemText.ShowNoneSystemText(Revived.ToString(), 2);
        GoOnWithGuides();
    }

    protected override void OnPropHorseBattleAbilityChange(string name) => Read("HorseBattleAbility", ref horseBattleAbility);

    protected override void OnPropSneakStateChange(string name)
    {
        const int seenAgain = 31207;
        base.OnPropSneakStateChange(name);
        // Without a living model there is nothing to show, but the base handler has already taken
        // in the new state.
        if (mFBX.Alive() is not { } model)
            return;
        if (sneakState != 1)
            Instance.Get<DEffectControl>()!.CreateEffect(seenAgain, model, Vector3.Zero, hasWeight: true, null);
        ShowSneaking(model, sneakState == 1);
    }

    /// <summary>How the model looks from now on.</summary>
    partial void ShowSneaking(SceneObject model, bool sneaks);

    /// <summary>In some battles the player hears when a fight begins and ends.</summary>
    protected override void OnPropFightStateChange(string name)
    {
        const int begins = 501, ends = 502;
        base.OnPropFightStateChange(name);
        if (!bFirstFightState && GameSceneManager.GetSceneMode() is SceneMode.PlunderBattle or SceneMode.GenieBattle or SceneMode.BeastSoulScene)
            SystemText.ShowNoneSystemText(fightState == 1 ? begins : ends, null);
        bFirstFightState = false;
    }

    partial void OnPropCurBranchNoChange(string name) => CheckPosManager.LeaveAll();

    protected override void OnPropCampChange(string name)
    {
        // Read first, so that listeners and RefreshSides find the new camp.
        Read("Camp", ref mCamp);
        campPropDelegate.ExecuteCalls(null);
        ObjectManager.RefreshSides();
    }

    protected override void OnPKModelUpdate(string name)
    {
        base.OnPKModelUpdate(name);
        // Runs after the base handler and hands listeners the mode as the single argument, cast to
        // PkT.
        pkModeSwitchCallback.ExecuteCalls([(PkT)pkModel]);
        mPlayerHeadPanel.Alive()?.RefreshSlider();
    }
}
