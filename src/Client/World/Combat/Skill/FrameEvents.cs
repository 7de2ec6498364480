namespace Vela.Skill;

/// <summary>Something that happens in the course of a skill. Shared by all who play the skill: never changed.</summary>
public abstract class FrameEvent
{
    /// <summary>Seconds from the beginning, and how long it goes on.</summary>
    public float frameTime, lifeTime;
}

/// <summary>An effect shows.</summary>
public sealed class EffectFrameEvent : FrameEvent
{
    public int effectID;
    /// <summary>The entity of this skill that it follows.</summary>
    public string entityName = "";
}

public sealed class AudioFrameEvent : FrameEvent
{
    public string audioID = "";
    /// <summary>Only the player hears it, of the own role.</summary>
    public bool oneself;
}

/// <summary>The camera shakes as the named effect of its own says.</summary>
public sealed class CameraShakeFrameEvent : FrameEvent
{
    public string effectNodeId = "";
}

/// <summary>The player's view widens or narrows, and comes back.</summary>
public sealed class CameraZoomFrameEvent : FrameEvent
{
    public float zoomInTime, zoomWaitTime, zoomOutTime, zoomDist, zoomAngle;
}

/// <summary>The caster dashes ahead, or back with a negative speed.</summary>
public sealed class MoveFrameEvent : FrameEvent
{
    public float moveTime, moveSpeed;
}

public enum AttackRangeType { Cube, Sector, Circle }
public enum SkillEntityHitType { None, Normal, HitBack, HitFly }
public enum SkillEntityMotionType { NoMotion, LinearMotion, CurvilinearMotion, BoomerangMotion }

/// <summary>Something unseen flies off, or stays, and hits whom it meets.</summary>
public sealed class EntityFrameEvent : FrameEvent
{
    /// <summary>Effects follow it by this name.</summary>
    public string enityName = "";

    public SkillEntityMotionType motionType;
    public float moveTime, moveDist;
    public Ease easeType;
    /// <summary>Where a standing one hits, seen from the caster.</summary>
    public Vector3 startPointOffset;
    /// <summary>Degrees by which a curved way bends aside.</summary>
    public Vector3 startRangeAngle;

    public AttackRangeType searchRangeType;
    /// <summary>Of a box the length.</summary>
    public float searchRangeRadius;
    /// <summary>Degrees of a sector, width of a box.</summary>
    public float searchRangeParam;
    public SkillTargetType targetType;
    /// <summary>At once.</summary>
    public int maxTargetNum;
    public SkillEntityHitType hitType = SkillEntityHitType.Normal;
    /// <summary>How often it hits.</summary>
    public int attackNum = 1;
    /// <summary>Seconds until it may hit the same one again.</summary>
    public float intervalTime;

    /// <summary>How often it can hit the same one.</summary>
    public int MostHitsOnOne => intervalTime <= 0 ? attackNum : Math.Min(attackNum, 1 + (int)(lifeTime / intervalTime));
}
