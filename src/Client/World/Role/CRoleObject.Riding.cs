namespace Vela.Client;

public partial class CRoleObject // its mount, and who comes along
{
    /// <summary>What changed about mounts.</summary>
    public enum MountDataChangeType { All, Mount, Skin }
    public delegate void MountUpdateCallBack(MountDataChangeType type);

    const int CantNow = 100010, NoFlyingMount = 100042, NotHere = 140002, NowhereToLand = 622001, NoMountsHere = 140014, NotInFight = 160058, LookChanged = 176970, NotWithCart = 614013;
    const int PlainToSee = 0;

    /// <summary>Seconds until the server's silence counts as a no.</summary>
    const float Patience = 5;

    readonly List<MountUpdateCallBack> mountUpdateCallBack = [];

    /// <summary>The mount that it rides when it rides; 0 for none.</summary>
    public int selectRideId { get; private set; }
    public int servantAvatar { get; private set; }
    public int immortalAvatar { get; private set; }

    /// <summary>It goes where the convoy goes that it escorts, or has heard where that is: then it stays on its feet.</summary>
    public bool followConvoy { get; set; }
    /// <inheritdoc cref="followConvoy"/>
    public bool haveReceiveconvoyLocation { get; set; }

    public bool StiffState => stiffState == 1;
    /// <summary>The side whose flag it carries; 0 for none.</summary>
    public int FlagCamp => ReadInt("FlagCamp");
    public bool HasMount => selectRideId != 0;

    /// <summary>Some scenes have no riding in a fight.</summary>
    public bool IsCanMountInFight => !IsInFight || SceneData.GetTpl(GameSceneManager.sceneID) is null or { FightCantRide: 0 };

    /// <summary>It looks like a fox, a scarecrow or whoever, who go on their own feet.</summary>
    bool IsDisguised => mstrTaskResource.Length > 0;

    public void BreakFollowConvoy() => followConvoy = false;

    public void OnRideBtnClick()
    {
        if (ReadInt("RideAvatar") != 0 && IsOnMount)
            DownMount(null);
        else if (haveReceiveconvoyLocation)
            Refuse(NotWithCart);
        else
            UpMount(null);
    }

    /// <summary>Whether it may mount now. The player is told why not, unless that is plain to see.</summary>
    public bool CanMount() => WhyNoMount is not { } reason || reason != PlainToSee && Refuse(reason);

    /// <summary>The message that says why it may not mount now; none when it may.</summary>
    int? WhyNoMount =>
        mDynamicUnit is null || IsDead ? PlainToSee
        : CantMove ? CantNow
        : IsPreFly || FlagCamp > 0 || IsPlaySkill || StiffState ? PlainToSee
        : !IsCanMountScene ? NoMountsHere
        : !IsCanMountInFight ? NotInFight
        : CantRide ? NotHere
        : followConvoy || haveReceiveconvoyLocation ? PlainToSee : null;

    static bool Refuse(int text)
    {
        SystemText.ShowNoneSystemText(text, null);
        return false;
    }

    /// <summary>In the air only a mount with wings comes. Whoever goes by itself asks for none that it may not have: the player would be told so all the way.</summary>
    bool CanMountHere => !IsDisguised && WhyNoMount is null && (!IsInFly || MountConfigData.GetTpl(selectRideId) is { CanFly: true });

    /// <summary>Mounts, if it can. Calls back when it rides.</summary>
    public bool UpMount(Action? callback)
    {
        if (!HasMount || !CanMount())
            return false;
        BreakCaiJi(false);
        if (IsInFly)
        {
            if (MountConfigData.GetTpl(selectRideId) is not { } mount)
                return false;
            if (!mount.CanFly)
            {
                SystemText.ShowNoneSystemText(NoFlyingMount, null);
                return true;
            }
        }
        CoroutineBehavior.StartCoroutineTask(UpMountCoroutine(callback));
        return true;
    }

    /// <summary>Gets off. False when it doesn't ride.</summary>
    public bool DownMount(Action? callback)
    {
        if (!IsOnMount)
            return false;
        CoroutineBehavior.StartCoroutineTask(DownMountCoroutine(callback));
        return true;
    }

    public IEnumerator UpMountCoroutine(Action? upCallback)
    {
        MessageHandler.OnLogicEquipFashion(selectRideId);
        mMountState = MountState.Pre;
        yield return Answer(() => IsOnMount);
        mMountState = IsOnMount ? MountState.On : MountState.Off;
        if (IsOnMount)
            upCallback?.Invoke();
    }

    public IEnumerator DownMountCoroutine(Action? downCallback)
    {
        int mount;
        do
        {
            mount = selectRideId;
            MessageHandler.OnLogicUnloadFashion(mount);
            mMountState = MountState.Pre;
            yield return Answer(() => !IsOnMount || selectRideId != mount);
        } while (IsOnMount && selectRideId != mount); // it was just changing its mount
        mMountState = IsOnMount ? MountState.On : MountState.Off;
        if (!IsOnMount)
            downCallback?.Invoke();
    }

    /// <summary>Waits for what the server makes of a request.</summary>
    static IEnumerator Answer(Func<bool> hasCome)
    {
        var latest = Clock.RealTime + Patience;
        while (!hasCome() && Clock.RealTime < latest)
            yield return null;
    }

    protected override void OnPropRideChange(string name)
    {
        var rode = IsOnMount;
        base.OnPropRideChange(name);
        if (rode && !IsOnMount)
            Instance.Get<FirstPersonCameraControl>()?.SetCameraLookAt(init: true, Vector3.Zero); // also when it was thrown off
    }

    public override void OnMountReady(SceneObject mount)
    {
        base.OnMountReady(mount);
        if (MountConfigData.GetTpl(mountId) is { } row)
            Instance.Get<FirstPersonCameraControl>()?.SetCameraLookAt(init: false, UtilTools.ParseVector3(row.sOffsetVec));
    }

    partial void OnPropSelectRideChange(string name)
    {
        if (selectRideId != 0)
            SystemText.ShowNoneSystemText(LookChanged, null);
        selectRideId = ReadInt("SelectRide");
    }

    // Listeners

    static ElementDataView Elements => Instance.Get<ElementDataView>()!;

    partial void InitMount() => Elements.MountDataDelegate.AppendCalls(OnMountUpdateCallBack);

    partial void UnInitMount()
    {
        Elements.MountDataDelegate.RemoveCalls(OnMountUpdateCallBack);
        mountUpdateCallBack.Clear();
    }

    public void AddMountUpdateCallBack(MountUpdateCallBack callBack)
    {
        if (!mountUpdateCallBack.Contains(callBack))
            mountUpdateCallBack.Add(callBack);
    }

    public void RemoveMountUpdateCallBack(MountUpdateCallBack callBack) => mountUpdateCallBack.Remove(callBack);

    public void OnMountUpdateCallBack(Args? args)
    {
        foreach (var listener in mountUpdateCallBack.ToArray())
            listener(MountDataChangeType.Mount);
    }

    // Who comes along

    public override void OnServantReady(SceneObject servant)
    {
        base.OnServantReady(servant);
        EffectGroup.EffectReset(servant, restart: true, GameQuality.HIGH);
    }

    partial void OnServantAvatarChanged(string name)
    {
        var servant = ReadInt("ServantAvatar");
        SeatServant();
        if (servant == servantAvatar || servant == 0 && IsOnMount)
            return;
        if (servantAvatar != 0)
            SystemText.ShowNoneSystemText(LookChanged, null);
        servantAvatar = servant;
    }

    partial void OnImmortalAvatarChanged(string name)
    {
        if (immortalAvatar != 0)
            SystemText.ShowNoneSystemText(LookChanged, null);
        immortalAvatar = ReadInt("ImmortalAvatar");
    }
}
