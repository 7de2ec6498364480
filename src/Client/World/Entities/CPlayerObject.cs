/*
 * Keeps another player's body in step with the role's team, camp and nation. on_add_object sets up
 * the body and listens to the role's team, and OnRemoveObjectBefore takes the same two callbacks
 * off. Property changes decide whether the player bars the way, and a team change shows a sneaking
 * one anew. Until RegistPropsChange sets _isKnown, a revival brings neither light nor a new
 * barrier.
 */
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
        // They walk where the server says: their own client has tried the way.
        body.dontComputeCollision = true;
        body.moveListener = MoveState;
        body.isPlayer = true;
        body.isTeammate = IsTeammate;
        BarWayToEnemies();
        if (Team is { } team)
        {
            team.RegistMemberChangeDelegateCallBack(OnMemberChangeCallBack);
            team.RegistMemberAdd_RemoveCallBack(OnTeamChange);
        }
    }

    protected override void OnPropNameChange(string name)
    {
        // Read before the base call, which may change Name, so that FollowName gets the old one.
        var before = Name;
        base.OnPropNameChange(name);
        ObjectManager.FollowName(this, before);
    }

    public override void OnRemoveObjectBefore(bool bImmediatelyDelete)
    {
        base.OnRemoveObjectBefore(bImmediatelyDelete);
        if (Team is not { } team)
            return;
        team.UnRegistMemberChangeDelegateCallBack(OnMemberChangeCallBack);
        team.UnMemberAdd_RemoveCallBack(OnTeamChange);
    }

    static TeamMemberRecord? Team => ObjectManager.mRole?.teamMemberRecordData;

    bool IsTeammate => CampManager.bInSameTeam(ObjectManager.mRole, this);

    void OnMemberChangeCallBack(Args? args)
    {
        // Members are matched by name, and the mark is only turned on here. Null or empty
        // arguments fail the pattern and change nothing.
        if (args is [TeamMemeberRecordItem member, ..] && member.memName == Name && mDynamicUnit is { } body)
            body.isTeammate = true;
    }

    void OnTeamChange(Args? args)
    {
        // Joining the role's team turns a hidden sneaker into a shade and leaving it does the
        // reverse, though sneakState stays the same.
        if (sneakState == Sneaks)
            ShowSneaking();
    }

    /// <summary>Players walk through each other, but not through enemies in a battle of camps.</summary>
    internal override void BarWayToEnemies()
    {
        // True only for a living player of another camp while the role exists, so a dead enemy
        // gives false. In other scenes the barrier is left as it is.
        if (CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_CAMP)
            BarWay(!IsDead && ObjectManager.mRole is { } role && role.mCamp != mCamp);
    }

    protected override void OnPropCampChange(string name)
    {
        base.OnPropCampChange(name);
        BarWayToEnemies();
    }

    protected override void OnPropDeadChange(string name)
    {
        base.OnPropDeadChange(name);
        if (IsDead || !_isKnown)
            return;
        if (CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_CAMP)
            BarWayToEnemies();
        else
            BarWay(ObjectManager.mRole is { } role && role.Nation != Nation);
    }

    protected override void ReviveAction()
    {
        const int light = 32463;
        if (_isKnown && mFBX.Alive() is { } model)
            Effects.CreateEffect(light, model, Vector3.Zero, hasWeight: true, null);
    }

    protected override void AddBoxCollider() => MakeTouchable();

    protected override void InitYMoveControl()
    {
        base.InitYMoveControl();
        // The enum member's name is passed on, 3 giving Role_JOB_ARCHER, so renaming a member
        // changes the argument. A number without a member becomes its digits.
        mDynamicUnit?.InitYMoveControl(((RoleJobEnum)job).ToString());
    }

    /// <summary>What happens to it from now on happens before the player's eyes.</summary>
    bool _isKnown;

    /// <summary>Some come riding with somebody behind them.</summary>
    protected override void RegistPropsChange()
    {
        base.RegistPropsChange();
        OnPropServantAvatarChange("");
        // Set last, so that handlers run by the calls above still find it false.
        _isKnown = true;
    }

    protected override void OnPropHorseBattleAbilityChange(string name) => Read("HorseBattleAbility", ref horseBattleAbility);

    void OnPropServantAvatarChange(string name) => SeatServant();

    protected override void OnPropChangeCallBack(string name)
    {
        base.OnPropChangeCallBack(name);
        if (name == "ServantAvatar")
            OnPropServantAvatarChange(name);
    }
}
