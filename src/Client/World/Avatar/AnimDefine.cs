namespace Vela.Client;

/// <summary>Names of animations. What a model plays for them is up to its clip set.</summary>
public static class AnimDefine
{
    public const string AC_IDLE_NOR = "idle", AC_IDLE_MOUNT = "riding", AC_IDLE_FIGHT = "fidle", AC_IDLE_FLY = "fly", AC_IDLE_DOWN = "fly3",
        AC_IDLE_FREE = "idlefree", AC_IDLE_LAND = "fly2", AC_IDLE_JUMP = "fly4";

    public const string AC_MOVE_NOR = "walk", AC_MOVE_MOUNT = "riding", AC_MOVE_FIGHT = "walk1", AC_MOVE_FLY = "fly1", AC_MOVE_DOWN = "fly3";

    public const string AC_RUN_NOR = "run", AC_RUN_MOUNT = "riding", AC_RUN_FIGHT = "frun", AC_RUN_FLY = "fly1", AC_RUN_DOWN = "fly3", AC_RUN_FLYFREE = "fly1free";

    public const string AC_DIE_NOR = "die", AC_ACTIONLOOP_HITBACK = "hurt1";

    /// <summary>Parameter: a hit shakes the figure.</summary>
    public const string AP_HIT_NOR = "HitNor";
}
