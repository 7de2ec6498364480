namespace Vela.Client;

/// <summary>What players fight as. A job's number may carry more behind its last digit.</summary>
public enum RoleJobEnum { Role_JOB_WARRIOR = 1, Role_JOB_STABBER = 2, Role_JOB_ARCHER = 3, Role_JOB_MAGES = 4, Role_JOB_DOCTOR = 5 }

/// <summary>Another player.</summary>
public partial class CPlayerObject : CGameObject
{
    public static CPlayerObject? CObjAsCPlayer(CGameObject? o) => o as CPlayerObject;

    /// <summary>It leads the escort that the role takes part in.</summary>
    public static bool IsEscortLeaderForRole(CGameObject? o) => o is CPlayerObject { IsEscortLeader: true };
    public static bool IsEscortMemberForRole(CGameObject? o) => o is CPlayerObject { IsEscortMumber: true };

    public override void on_add_object()
    {
        base.on_add_object();
        if (mDynamicUnit is not { } body)
            return;
        // Players walk through each other, and where the server says: their own client has tried the way.
        body.isCollider = false;
        body.dontComputeCollision = true;
        body.moveListener = MoveState;
        body.isPlayer = true;
    }

    protected override void AddBoxCollider() => MakeTouchable();

    protected override void InitYMoveControl()
    {
        base.InitYMoveControl();
        mDynamicUnit?.InitYMoveControl(((RoleJobEnum)job).ToString());
    }

    public override void OnMoving()
    {
        base.OnMoving();
        HearHeight();
    }

    protected override void OnPropMotionStateChange(string name)
    {
        base.OnPropMotionStateChange(name);
        HearHeight();
    }

    /// <summary>In the air it is as high as its own client has told the server.</summary>
    void HearHeight()
    {
        if (mDynamicUnit is { } body)
            body.toldHeight = IsInFly && mDataObject?.GetDestY() is > 0 and var height ? height : null;
    }

    void OnPropServantAvatarChange(string name)
    {
        if (!IsOnMount)
            return;
        if (ReadInt("ServantAvatar") == 0)
            Assembler.UnloadServantModel(this);
        else if (MountConfigData.GetTpl(mountId) is { CarriesTwo: true })
            Assembler.LoadServantModel(mMount, this, mDataObject);
    }

    protected override void OnPropChangeCallBack(string name)
    {
        base.OnPropChangeCallBack(name);
        if (name == "ServantAvatar")
            OnPropServantAvatarChange(name);
    }
}
