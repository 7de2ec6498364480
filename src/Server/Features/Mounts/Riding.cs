/*
 * Moves a player between walking, riding and flying. The state lies in the properties RideAvatar
 * and WingMotionState, and SetPace derives the speed from them, so it has to run after each change
 * of either. Mount, Dismount, TakeOff and Land are the regular ways, while OnFighting, FallDown
 * and GoOnFoot end a ride or a flight for other reasons. Entering a scene begins on the ground,
 * whatever the state was before.
 */
namespace Vela.Server;

public partial class Player // its horse, and its wings
{
    const float RidingSpeed = 10, FlyingSpeed = 9;
    const int NoWings = 0, Wings = 3601;
    const int ThrownOff = 160058, NowhereToLand = 622001;

    public bool IsRiding => Object.Int("RideAvatar") != 0;
    /// <summary>A fox or a scarecrow goes on its own feet.</summary>
    public bool IsDisguised => Object.Text("TaskResource") != "";
    public bool IsFlying => Object.Int("WingMotionState") == (int)MotionState.Flight;

    /// <summary>Whoever learns to ride gets a horse.</summary>
    [Deed]
    void Saddle(Opening opening) => Saddle();

    void Saddle()
    {
        // A horse already chosen is kept. Those without a client get one even if riding isn't open
        // to them.
        if (Object.Int("SelectRide") == 0 && (!HasClient || IsOpen(CRoleObject.AFMFunction.AFM_RIDE)))
            Object.Set("SelectRide", Horse);
    }

    [Entering]
    void PrepareRiding()
    {
        Saddle();
        Object.Set("WingMotionState", (int)MotionState.Walk);
        Height = 0;
        SetPace();
    }

    /// <summary>
    /// Riding goes before flying: on a mount in the air both are true, and the pace is 10, not 9.
    /// </summary>
    void SetPace() => UsualSpeed = _extraSpeed + (IsRiding ? RidingSpeed : IsFlying ? FlyingSpeed : RunningSpeed);

    /// <summary>Some mounts go through the air.</summary>
    bool CarriesThroughAir(int mount) => World.Tables.Get<MountConfigData>().GetTemplate(mount, allowNull: true) is { CanFly: true };

    /// <summary>
    /// False if it can't be done, and then nothing has changed. In the air only a mount that can
    /// fly will do.
    /// </summary>
    public bool Mount()
    {
        // A fight is in the way only on maps whose kind forbids riding in one.
        var isFighting = Object.Int("FightState") == 1 && Room!.Kind.FightCantRide != 0;
        if (IsDead || IsDisguised || IsFlying && !CarriesThroughAir(Object.Int("SelectRide")) || isFighting || Room!.Kind.MountEnable == 0 || Object.Int("CantRide") == 1)
            return false;
        Object.Set("RideAvatar", Object.Int("SelectRide"));
        SetPace();
        return true;
    }

    public void Dismount()
    {
        Object.Set("RideAvatar", 0);
        SetPace();
    }

    /// <summary>It is dead: nothing carries it any more.</summary>
    void FallDown()
    {
        // Unlike Land it looks for no ground and can't be refused. Walk is set before Dismount,
        // whose SetPace would otherwise still find the player flying.
        Height = 0;
        Object.Set("WingMotionState", (int)MotionState.Walk);
        Dismount();
    }

    /// <summary>
    /// Throws the rider off where the map forbids riding in a fight; elsewhere the ride goes on.
    /// </summary>
    protected override void OnFighting()
    {
        if (!IsRiding || Room!.Kind.FightCantRide == 0)
            return;
        Dismount();
        Notify(ThrownOff);
    }

    /// <summary>Whoever is in the air needs room to stand before changing shape.</summary>
    bool MayChangeShape()
    {
        // On the ground the shape may change anywhere; in the air there must be standing room
        // right below.
        if (!IsFlying || Room!.Ground.CanStand(Place))
            return true;
        Notify(NowhereToLand);
        return false;
    }

    void GoOnFoot()
    {
        // The mount goes first, so that the pace Land sets is that of somebody on foot.
        Dismount();
        if (IsFlying)
            Land();
    }

    // Wings

    [Request(CustomHeader.CLIENT_CUSTOMMSG_WING, C2S_Wing_Sub_Msg.WING_C2S_MOTION_STATE)]
    void OnFly(ValueList args)
    {
        // Any state but Flight is taken as a wish to land. Of the reasons against taking off, only
        // the disguise is told to the player.
        if (args.GetInt32(1, 0) == (int)MotionState.Flight && IsDisguised)
            Notify(NotDisguised);
        else if (args.GetInt32(1, 0) == (int)MotionState.Flight)
            TakeOff();
        else if (!Land())
            Notify(NowhereToLand);
    }

    public bool TakeOff()
    {
        // The counterpart of Mount: somebody riding may take off only if the mount can fly. On
        // false nothing has changed.
        if (IsDead || IsDisguised || IsRiding && !CarriesThroughAir(Object.Int("RideAvatar")) || Object.Int("Wing") == NoWings || Room!.Kind.FlyEnable == 0 || Object.Int("CantMove") == 1)
            return false;
        Object.Set("WingMotionState", (int)MotionState.Flight);
        Object.Set("FlySpeed", 0f);
        SetPace();
        return true;
    }

    /// <summary>Where it can't stand, it comes down beside that. False over a lake.</summary>
    public bool Land()
    {
        // Looks for the nearest place to stand. If that is further away than Trust, it refuses
        // before changing anything, and the player stays in the air.
        var ground = Room!.Ground.Nearest(Place);
        if (DistanceTo(ground) > Trust)
            return false;
        // Moved only if the place itself can't be stood on, keeping the direction.
        if (ground != Place)
            Put(ground, Object.GetOrient());
        Height = 0;
        Object.Set("WingMotionState", (int)MotionState.Walk);
        SetPace();
        SeeWhereItIs();
        return true;
    }
}
