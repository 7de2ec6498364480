/*
 * Holds the words that figures and their animator share: names of actions, clips of the common
 * controller, and hashes of layers, parameters and states. AniSetData.GetValue turns an action
 * name into the clip of a model. AnimatorFSM plays AC_IDLE_FIGHT after an attack or skill, unless
 * another clip was set for that state.
 */
namespace Vela.Client;

/// <summary>Names of animations. What a model plays for them is up to its clip set.</summary>
public static class AnimDefine
{
    /// <summary>
    /// "greet" is not in AniSetData.avatarActionNames, so RefreshNames drops a line for it, and
    /// GetValue then answers "greet" itself.
    /// </summary>
    public const string AC_IDLE_NOR = "idle", AC_IDLE_SHOW = "idle1", AC_IDLE_MOUNT = "riding", AC_IDLE_FIGHT = "fidle", AC_IDLE_FLY = "fly",
        AC_IDLE_DOWN = "fly3", AC_IDLE_FREE = "idlefree", AC_IDLE_1_FREE = "idle1free", AC_IDLE_LAND = "fly2", AC_IDLE_JUMP = "fly4",
        AC_IDLE_TALK = "talk", AC_IDLE_GREET = "greet";

    /// <summary>
    /// AC_MOVE_NOR has its own rule in GetValue: if "walk" is listed with an empty clip, the clip
    /// of "run" is taken, and if that is empty too, "idle".
    /// </summary>
    public const string AC_MOVE_NOR = "walk", AC_MOVE_MOUNT = "riding", AC_MOVE_FIGHT = "walk1", AC_MOVE_FLY = "fly1", AC_MOVE_DOWN = "fly3", AC_MOVE_FLYFREE = "fly1free";

    /// <summary>
    /// Differs from the AC_MOVE names only for the normal and the fighting gait. The others are
    /// equal, so such a figure asks for the same clip at either pace.
    /// </summary>
    public const string AC_RUN_NOR = "run", AC_RUN_MOUNT = "riding", AC_RUN_FIGHT = "frun", AC_RUN_FLY = "fly1", AC_RUN_DOWN = "fly3", AC_RUN_FLYFREE = "fly1free";

    /// <summary>
    /// "action1" and "clap" are missing from avatarActionNames too, and go by their own names in
    /// the same way.
    /// </summary>
    public const string AC_ACTION_ONE = "action1", AC_ACTIONLOOP_PICKUP = "pickup", AC_ACTIONLOOP_CLAP = "clap", AC_ACTIONLOOP_CATCH = "catchloop", AC_ACTIONLOOP_DANCE = "danceloop",
        AC_ACTIONLOOP_HITBACK = "hurt1", AC_DIE_NOR = "die";

    /// <summary>The clips of the common controller, whose places those of a model take.</summary>
    public const string IdleDefClip = "idle_def", MoveDefClip = "move_def", ActionDefClip = "action_def", ActionLoopDefClip = "actionloop_def",
        ActionSpecDefClip = "actionspec_def", DieDefClip = "die_def", Attack1DefClip = "attack1", Attack2DefClip = "attack2", Attack3DefClip = "attack3",
        Skill1DefClip = "skill1", Skill2DefClip = "skill2", Skill3DefClip = "skill3", Skill4DefClip = "skill4", Skill5DefClip = "skill5",
        Skill6DefClip = "skill6", Skill7DefClip = "skill7", Skill8DefClip = "skill8";

    // Numbers of the controller's layers, parameters and states

    public static readonly int ACL_BASE = Animator.Hash("Base Layer"), ACL_HIT = Animator.Hash("Hit Layer");

    /// <summary>A hit shakes the figure.</summary>
    public static readonly int AP_HIT_NOR = Animator.Hash("HitNor");

    /// <summary>
    /// The hashes come from a call at run time, so they can't be constants or serve as case labels.
    /// </summary>
    public static readonly int AS_IDLE = Animator.Hash("Idle"), AS_TALK = Animator.Hash("Talk"), AS_MOVE = Animator.Hash("Move"),
        AS_ACTION = Animator.Hash("Action"), AS_ACTION_LOOP = Animator.Hash("ActionLoop"), AS_ACTION_SPEC = Animator.Hash("ActionSpec"), AS_DIE = Animator.Hash("Die"),
        AS_ATTACK_1 = Animator.Hash("Attack1"), AS_ATTACK_2 = Animator.Hash("Attack2"), AS_ATTACK_3 = Animator.Hash("Attack3"),
        AS_SKILL_1 = Animator.Hash("Skill1"), AS_SKILL_2 = Animator.Hash("Skill2"), AS_SKILL_3 = Animator.Hash("Skill3"), AS_SKILL_4 = Animator.Hash("Skill4"),
        AS_SKILL_5 = Animator.Hash("Skill5"), AS_SKILL_6 = Animator.Hash("Skill6"), AS_SKILL_7 = Animator.Hash("Skill7"), AS_SKILL_8 = Animator.Hash("Skill8");
}
