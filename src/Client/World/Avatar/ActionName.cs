/*
 * Turns names of animator parameters and states into hashes once, when the class is first used,
 * and keeps a table that leads back from a hash to a name. Named fills the table while the static
 * fields are set up, and both GetClipName methods read it. AnimatorProxy takes its hashes from
 * here and puts clip names into its warnings. It compares the tags as plain text, except
 * ANIMTAG_MOVE, which it answers from the AC_MoveState parameter.
 */
namespace Vela.Client;

/// <summary>What animations outside the figures' own states know: names of parameters and states by their hash, and what to call them.</summary>
public static class ActionName
{
    /// <summary>Tags of states.</summary>
    public const string ANIMTAG_HURT = "HurtTag", ANIMTAG_QINGGONG = "QinggongTag", ANIMTAG_MOVE = "MoveTag";

    /// <summary>
    /// Both are one past the last variant: AC_IdleT takes 0 to 13 and AC_RunT 0 to 8. So AC_IdleT
    /// with 13 gives "IdleT13", and with 14 an empty text.
    /// </summary>
    const int IdleVariants = 14, RunVariants = 9;

    /// <summary>
    /// Has to stay above the hashes: static fields are set in the order in which they are written,
    /// and Named writes into this table. Below them it would still be null at the first call, and
    /// the class would fail to initialize.
    /// </summary>
    static readonly Dictionary<int, string> clipNames = [];

    /// <summary>
    /// An entry made with Animator.Hash instead of Named gets no line in clipNames, so GetClipName
    /// answers an empty text for it, as for AC_MOUNT_RUN or RunSpeed. BreakCollection is hashed by
    /// its full name but shown as "BreakCollect".
    /// </summary>
    public static readonly int
        AC_MoveState = Named("MoveState"), AC_IdleT = Named("IdleT"), AC_RunT = Named("RunT"), AC_Put = Named("Put"),
        AC_Action1 = Named("Animation_01"), AC_Action2 = Named("Animation_02"), AC_Action3 = Named("Animation_03"),
        AC_Action4 = Named("Animation_04"), AC_Action5 = Named("Animation_05"), AC_Action6 = Named("Animation_06"),
        AC_Action7 = Named("Animation_07"), AC_Action8 = Named("Animation_08"), AC_Action9 = Named("Animation_09"),
        AC_Action10 = Named("Animation_10"), AC_Action11 = Named("Animation_11"), AC_Attack1 = Named("attack1"), AC_Attack2 = Named("attack2"),
        AC_Attack3 = Named("attack3"), AC_Attack4 = Named("attack4"), AC_Attack5 = Named("attack5"), AC_RushAttack = Named("RushAttack"),
        AC_Skill1 = Named("skill1"), AC_Skill2 = Named("skill2"), AC_Skill3 = Named("skill3"), AC_Skill4 = Named("skill4"), AC_Rush = Named("Rush"),
        AC_Roll = Named("Roll"), AC_DAMAGE = Named("Hurt"), AC_Down = Named("Down"), AC_Hit_Right = Named("Hit_Right"),
        AC_Hit_Left = Named("Hit_Left"), AC_Fly = Named("Fly"), AC_ReadyRide = Animator.Hash("ReadyRide"), AC_ReadyRide1 = Named("ReadyRide1"),
        AC_ReadyRide2 = Named("ReadyRide2"), AC_Float = Named("Float"), AC_DIE = Named("Die"), AC_REVIVE = Named("Revive"),
        AC_QINGGONG_FIRSTUP = Named("Jump1"), AC_QINGGONG_SECONDUP = Named("Jump2"), AC_QINGGONG_THIRDUP = Named("Jump3"),
        AC_QINGGONG_FOURUP = Named("Jump4"), AC_QINGGONG_SPE_FIRSTUP = Named("SpeJump1"), AC_QINGGONG_SPE_SECONDUP = Named("SpeJump2"),
        AC_QINGGONG_SPE_THIRDUP = Named("SpeJump3"), AC_QINGGONG_SPE_FOURUP = Named("SpeJump4"), AC_QINGGONG_SPE_FIVEUP = Named("SpeJump5"),
        AC_QINGGONG_HEIGHT = Named("JumpHeight"), AC_QINGGONG_FLOWDOWN = Named("JumpDown"), AC_QINGGONG_ATTACKDOWN = Named("AttackDown"),
        AC_QINGGOGN_WALLUP = Named("JumpWall"), AC_QINGGONG_WALLUPEND = Named("JumpWallEnd"), AC_QINGGONG_JUMPATTACK = Named("JumpAttack"),
        AC_MultipleSkill1 = Named("MultipleSkills"), AC_MultipleSkill2 = Named("MultipleSkills2"), AC_MOUNT_RUN = Animator.Hash("running"),
        AC_MOUNT_FADE_IN = Animator.Hash("fadeIn"), AC_MOUNT_FADE_OUT = Animator.Hash("fadeOut"), COLLECTION = Named("Collection"),
        Throw = Named("Throw"), BreakCollection = Named("BreakCollection", "BreakCollect"), CompleteCollection = Animator.Hash("CompleteCollection"),
        Showstreets = Named("Showstreets"), Idle2 = Animator.Hash("Idle2"), Kneel = Named("kneel"), Release = Named("Release"),
        Splashing = Named("Splashing"), RunSpeed = Animator.Hash("RunSpeed"), AC_WIN = Named("Win"), ReaperShow = Named("Show_01"),
        AC_Defeat = Named("Defeat"), AC_SWIN = Named("Swin"), AC_SWIMING = Named("Swimming"), AC_SWIM = Named("Swim"),
        AC_INTERACTIVE = Named("Interactive");

    static int Named(string name, string? shown = null)
    {
        var hash = Animator.Hash(name);
        // Setting by index lets a repeated hash overwrite the earlier name. Add would throw here,
        // during the static setup, and make the whole class unusable.
        clipNames[hash] = shown ?? name;
        return hash;
    }

    /// <summary>Empty for one without a name.</summary>
    public static string GetClipName(int hash) => clipNames.GetValueOrDefault(hash, "");

    /// <summary>The name of one of the several ways to stand or run; empty for anything else.</summary>
    public static string GetClipName(int hash, int value) =>
        value >= 0 && (hash == AC_IdleT && value < IdleVariants || hash == AC_RunT && value < RunVariants) ? GetClipName(hash) + value : "";
}
