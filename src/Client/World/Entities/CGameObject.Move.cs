/*
 * Turns the places and ways that the server sends into calls on the body, and picks the animation
 * to match. OnLocation and OnMoving read the server object, keep the target in mDestPos and pass
 * it to mDynamicUnit. MoveState notes whether it moves; SelectedMoveAnim then asks ChooseMove for
 * the kind and plays it through PlayMoveAnim, mostly only if it differs from lastMSType or is
 * forced. Landing and jumping come back from the body through the listeners that InitYMoveControl
 * sets, which must run once the body is there.
 */
using static Vela.Client.DAnimatorControl;

namespace Vela.Client;

public partial class CGameObject // the ways that the server sends it, and the animation that goes with them
{
    /// <summary>How it moves or stands; it decides on the animation.</summary>
    public enum MSType
    {
        /// <summary>
        /// The Run kinds stand in the same order as the Move kinds, since ChooseMove gets from one
        /// to the other by adding a fixed distance. A kind added to one row needs its partner at
        /// the same place in the other.
        /// </summary>
        None, Idle_Normal, Idle_Fly, Idle_Mount, Idle_Fight, Idle_Fly_Down, Idle_Mount_Free, Idle_Normal_Free, Idle_Jump,
        Move_Normal, Move_Fly, Move_Mount, Move_Fight, Move_Fly_Down, Move_Fly_Free, Move_Fly_Jump,
        Run_Normal, Run_Fly, Run_Mount, Run_Fight, Run_Fly_Down, Run_Fly_Free, Run_Fly_Jump,
    }

    /// <summary>
    /// ChooseMove doesn't look at this or at FlyState: it goes by mIsOnMount and by motionState.
    /// </summary>
    public enum MountState { Off, Pre, On }
    public enum FlyState { Off, Pre, On }

    /// <summary>
    /// SamePlace is how near a new target may lie to the old one and still count as the same.
    /// RunsFrom is compared with mfMoveSpeed, and a speed of exactly 6 already runs.
    /// </summary>
    const float SamePlace = .1f, SameAngle = .01f, RunsFrom = 6;
    const int StraightAhead = 257; // the mode of a push: it ignores the ground's cells and doesn't turn

    /// <summary>It last moved, or was told to stand.</summary>
    public bool mMoveState { get; protected set; } = true;
    /// <summary>
    /// The kind chosen last, which need not have been played: SelectedMoveAnim stores it before it
    /// decides. StopMoveForSkill sets None, which ChooseMove never returns, so that the next choice
    /// after a skill counts as a change.
    /// </summary>
    protected MSType lastMSType { get; set; }
    public MountState mMountState { get; set; }
    public FlyState mFlyState { get; set; }
    public bool mIsOnMount { get; protected set; }

    /// <summary>Until when skills keep their animation, in real seconds.</summary>
    public float skillPublicCd { get; protected set; }

    public bool IsOnMount => mIsOnMount;
    public bool IsPreMount => mMountState == MountState.Pre;
    public bool IsPreFly => mFlyState == FlyState.Pre;
    public bool IsInFly => motionState == 1;
    public bool InJumpStage => Stage == YMoveStage.Jump;
    public bool InDownStage => Stage == YMoveStage.Dwon;
    public bool InFlyStage => Stage == YMoveStage.Fly;
    public bool InGroundStage => Stage == YMoveStage.Normal;
    /// <summary>
    /// With skillPublicCd at 12.5 this holds while the clock shows 12, and no longer at 12.5.
    /// </summary>
    public bool IsPlaySkill => skillPublicCd > 0 && skillPublicCd > Clock.RealTime;

    /// <summary>
    /// Null without a body or its yMoveControl. Then all four stage properties are false, and
    /// ChooseMove takes it for one on the ground.
    /// </summary>
    YMoveStage? Stage => mDynamicUnit?.yMoveControl?.GetYMoveStage();

    /// <summary>The player's stick moves it.</summary>
    public bool JoyControl
    {
        get;
        set
        {
            // Each false stops the move animation, even if it was false before; true starts
            // nothing. The initial value goes straight to the field and doesn't run this.
            field = value;
            if (!value)
                StopMove();
        }
    } = true;

    public virtual bool CanMove() => mCantMove == 0;

    /// <summary>The server has put it somewhere.</summary>
    public virtual void OnLocation()
    {
        // Without server data nothing is touched, not even the animation. Without a body the
        // direction and animation are still brought up to date, but mDestPos stays.
        if (mDataObject is not { } data)
        {
            LogHelper.Warning($"{(Name.Length == 0 ? "CGameObject" : Name)} Recive OnLocation, but mDataObject is NUll!");
            return;
        }
        orient = data.GetOrient();
        MoveState(mMoveState, force: false);
        if (mDynamicUnit is { } body)
        {
            // OnMoving takes a target near mDestPos for a mere turn. Say it walks to x = 10, is
            // put back to x = 4 and is sent to 10 again: measured from 4 that is a new way,
            // measured from the old 10 it would be dropped.
            mDestPos = new(data.GetPosiX(), data.GetPosiY(), data.GetPosiZ()); // it may be sent back to where it was going
            body.Stop(useSkill: false);
            body.OnLocation(mDestPos, orient);
        }
        else
            LogHelper.Warning($"{(Name.Length == 0 ? "CGameObject" : Name)} Recive OnLocation, but mDynamicUnit is NUll!");
    }

    // Scenes that count places in a grid tell them here.
    public virtual void on_location_grid() { }
    public virtual void on_moving_grid() { }

    /// <summary>The server has sent it on its way.</summary>
    public virtual void OnMoving()
    {
        if (IsDead || mDataObject is not { } data)
            return;
        var target = new Vector3(data.GetDestX(), data.GetDestY(), data.GetDestZZ());
        // The same target again means only a turn. mDestPos stays as it was, so small shifts add
        // up: after 5, a target at 5.05 only turns it, but 5.12 is more than .1 from 5 and makes
        // it move.
        if (MathUtils.Distance2DLessEqual(target, mDestPos, SamePlace))
        {
            orient = data.GetDestOrient();
            if (mDynamicUnit is { } standing && !MathUtils.FloatEquals(standing.Yaw, orient, SameAngle))
                standing.RotaionY(orient, immediately: true);
            return;
        }
        // A speed of 0 means that none was sent, so its own is taken. mfMoveSpeed isn't changed by
        // a speed that was sent, and walking or running still goes by mfMoveSpeed.
        var speed = data.GetMoveSpeed();
        if (speed == 0)
            speed = mfMoveSpeed;
        // Kept even without a body, so the same message sent again only turns it.
        mDestPos = target;
        if (data.GetMode() == StraightAhead)
            mDynamicUnit?.BePushed(target, speed);
        else
            mDynamicUnit?.Move(target, speed, bPlayMove: true, bRot: true);
    }

    /// <summary>
    /// For when something other than moving has changed, such as a fight or the mount: the kind is
    /// chosen anew with the same flag.
    /// </summary>
    public void MoveState() => MoveState(mMoveState, force: false);

    /// <summary>It moves or stands from now on.</summary>
    /// <param name="force">The animation begins anew even if it is the same.</param>
    public virtual void MoveState(bool flag, bool force)
    {
        // The flag isn't stored either in these cases. A model that comes late gets it from the
        // body's own state in ShowAsItIs.
        if (mFBX == null || IsDead || IsPlaySkill) // a skill's own animation is not cut
            return;
        mMoveState = flag;
        SelectedMoveAnim(force);
    }

    void SelectedMoveAnim(bool force)
    {
        var kind = ChooseMove();
        if (kind != lastMSType)
        {
            // Stored before the early return below. Who stands and already shows an Idle state
            // keeps its clip when only the kind of standing changes, say from Idle_Normal to
            // Idle_Fight; a caller who wants the new clip at once passes force.
            lastMSType = kind;
            if (!mMoveState && !force && Animators.GetAnimAgentState(mFBX) == CustomState.Idle)
                return;
        }
        else if (!force)
            return;
        // Must come before PlayMoveAnim, which may start the next free action itself.
        StopFreeAction();
        PlayMoveAnim(kind);
    }

    /// <summary>
    /// The first match wins: mount, then flight, then coming down, then fight. A rider in the air
    /// therefore gets the mount kind. The Free kinds are never chosen here.
    /// </summary>
    MSType ChooseMove()
    {
        var stage = Stage;
        if (!mMoveState)
            return mIsOnMount ? MSType.Idle_Mount
                : IsInFly ? stage == YMoveStage.Jump ? MSType.Idle_Jump : MSType.Idle_Fly
                : stage == YMoveStage.Dwon ? MSType.Idle_Fly_Down
                : IsInFight ? MSType.Idle_Fight : MSType.Idle_Normal;
        var walk = mIsOnMount ? MSType.Move_Mount
            : IsInFly ? stage == YMoveStage.Jump ? MSType.Move_Fly_Jump : MSType.Move_Fly
            : stage == YMoveStage.Dwon ? MSType.Move_Fly_Down
            : IsInFight ? MSType.Move_Fight : MSType.Move_Normal;
        // The distance between the rows is 7: Move_Mount is 11, so at speed 6 it becomes 18, which
        // is Run_Mount.
        return mfMoveSpeed >= RunsFrom ? walk + (MSType.Run_Normal - MSType.Move_Normal) : walk;
    }

    protected void PlayMoveAnim(MSType kind)
    {
        // The rider's clip is the one configured for this mount and skeleton, else the common one.
        // It serves standing and moving alike, as only the mount's own clip changes.
        var riding = mIsOnMount && MountConfigData.GetSpecAni(mountId, boneId) is { } own ? own : AnimDefine.AC_IDLE_MOUNT;
        switch (kind)
        {
            case MSType.Idle_Normal:
                Play(CustomState.Idle, AnimDefine.AC_IDLE_NOR, AnimDefine.AC_IDLE_NOR);
                IdleNorFreeAction(true);
                break;
            case MSType.Idle_Fly or MSType.Idle_Jump:
                Play(CustomState.Idle, AnimDefine.AC_IDLE_FLY, AnimDefine.AC_IDLE_FLY);
                break;
            case MSType.Idle_Mount:
                Play(CustomState.Idle, riding, AnimDefine.AC_IDLE_NOR, IsInFly ? AnimDefine.AC_MOVE_NOR : AnimDefine.AC_IDLE_NOR); // in the air it treads on nothing
                MountIdleNorFreeAction(!IsInFly);
                break;
            case MSType.Idle_Fight:
                Play(CustomState.Idle, AnimDefine.AC_IDLE_FIGHT, AnimDefine.AC_IDLE_NOR);
                break;
            case MSType.Idle_Fly_Down:
                Play(CustomState.Idle, AnimDefine.AC_IDLE_DOWN, AnimDefine.AC_IDLE_FLY);
                break;
            // Only the mount gets the free clip, with its standing clip to follow; the rider goes
            // on sitting.
            case MSType.Idle_Mount_Free:
                Animators.PlayAgent(mMount, CustomState.Action, AnimDefine.AC_IDLE_FREE, AnimDefine.AC_IDLE_NOR);
                Play(CustomState.Idle, riding, AnimDefine.AC_IDLE_NOR);
                break;
            case MSType.Idle_Normal_Free:
                Animators.PlayAgent(mFBX, CustomState.Action, AnimDefine.AC_IDLE_FREE, AnimDefine.AC_IDLE_NOR);
                Animators.PlayAgent(mWing, CustomState.Idle, AnimDefine.AC_IDLE_NOR);
                break;
            case MSType.Move_Normal:
                Play(CustomState.Move, AnimDefine.AC_MOVE_NOR, AnimDefine.AC_MOVE_NOR);
                break;
            case MSType.Move_Mount:
                Play(CustomState.Move, riding, AnimDefine.AC_MOVE_NOR, AnimDefine.AC_MOVE_NOR);
                break;
            case MSType.Move_Fight:
                Play(CustomState.Move, AnimDefine.AC_MOVE_FIGHT, AnimDefine.AC_MOVE_NOR);
                break;
            case MSType.Run_Normal:
                Play(CustomState.Move, AnimDefine.AC_RUN_NOR, AnimDefine.AC_RUN_NOR);
                break;
            case MSType.Run_Mount:
                Play(CustomState.Move, riding, AnimDefine.AC_RUN_NOR, AnimDefine.AC_RUN_NOR);
                break;
            case MSType.Run_Fight:
                Play(CustomState.Move, AnimDefine.AC_RUN_FIGHT, AnimDefine.AC_RUN_NOR);
                break;
            case MSType.Move_Fly_Down or MSType.Run_Fly_Down:
                Play(CustomState.Move, AnimDefine.AC_MOVE_DOWN, AnimDefine.AC_MOVE_FLY);
                break;
            case MSType.Move_Fly_Free or MSType.Run_Fly_Free:
                Animators.PlayAgent(mFBX, CustomState.ActionSpec, AnimDefine.AC_RUN_FLYFREE, AnimDefine.AC_RUN_FLY);
                Animators.PlayAgent(mWing, CustomState.ActionSpec, AnimDefine.AC_RUN_FLYFREE, AnimDefine.AC_RUN_FLY);
                break;
            case MSType.Move_Fly or MSType.Run_Fly or MSType.Move_Fly_Jump or MSType.Run_Fly_Jump:
                Play(CustomState.Move, AnimDefine.AC_MOVE_FLY, AnimDefine.AC_MOVE_FLY);
                // The jump kinds share the flight clip but must not start the free action of level
                // flight.
                if (kind is MSType.Move_Fly or MSType.Run_Fly)
                    MoveFlyFreeAction(true);
                break;
        }
    }

    /// <summary>
    /// Model, wings and mount get the same state, each with its own clip. An empty mount clip
    /// leaves the mount as it is.
    /// </summary>
    void Play(CustomState state, string rider, string wing, string mount = "")
    {
        Animators.PlayAgent(mFBX, state, rider);
        Animators.PlayAgent(mWing, state, wing);
        if (mount.Length > 0)
            Animators.PlayAgent(mMount, state, mount);
    }

    /// <summary>
    /// Only the flag and the animation change; the body isn't told to stop.
    /// </summary>
    public virtual void StopMove() => MoveState(false, force: false);

    /// <summary>The animation of a skill takes over.</summary>
    public virtual void StopMoveForSkill() => (mMoveState, lastMSType) = (false, MSType.None);

    /// <summary>
    /// The listeners belong to one body, so a new body needs this again. They call the overrides of
    /// the kinds, as the methods are virtual.
    /// </summary>
    protected virtual void InitYMoveControl()
    {
        if (mDynamicUnit is not { } body)
            return;
        body.landListener = LandEndState;
        body.JumpListener = JumpEndState;
    }

    protected virtual void LandStartState() { }
    protected virtual void LandEndState()
    {
        const int dust = 32451;
        PlayOnGround(AnimDefine.AC_IDLE_LAND, AnimDefine.AC_IDLE_NOR);
        Animators.PlayAgent(mWing, CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        Instance.Get<DEffectControl>()!.CreateEffect(dust, mFBX, Vector3.Zero, hasWeight: true, null);
    }

    /// <summary>
    /// The images that start here end in JumpEndState, or in DeleteObjModel if the model goes
    /// first.
    /// </summary>
    protected virtual void JumpStartState()
    {
        PlayOnGround(AnimDefine.AC_IDLE_JUMP, AnimDefine.AC_IDLE_FLY);
        Animators.PlayAgent(mWing, CustomState.Idle, AnimDefine.AC_IDLE_FLY);
        LeaveImages(true);
    }

    protected virtual void JumpEndState()
    {
        const int gust = 32450;
        LeaveImages(false);
        Instance.Get<DEffectControl>()!.CreateEffect(gust, mFBX, Vector3.Zero, hasWeight: true, null);
    }

    /// <summary>
    /// Serves the landing and the start of a jump. Only one who stands on its own feet plays the
    /// clip, followed by next; a rider or walker goes on with its move animation.
    /// </summary>
    void PlayOnGround(string clip, string next)
    {
        if (IsDead)
            return; // who falls out of the air stays on the ground
        if (mIsOnMount || Animators.GetAnimAgentState(mFBX) == CustomState.Move)
        {
            // Force is needed: the kind is often the same as before, and SelectedMoveAnim would
            // then play nothing.
            MoveState(mMoveState, force: true);
            return;
        }
        StopFreeAction();
        Animators.PlayAgent(mFBX, CustomState.Action, clip, next);
    }
}
