namespace Vela.Skill;

/// <summary>Whom a skill goes at.</summary>
public enum SkillTargetType { Oneself, Friend, Enemy, DeadFriend }

/// <summary>What the player sees on the ground while aiming.</summary>
public enum SkillAreaType { OuterCircle, OuterCircle_InnerCube, OuterCircle_InnerCircle, OuterCircle_InnerSector_60, OuterCircle_InnerSector_90, OuterCircle_InnerSector_120 }

/// <summary>How a skill plays: its times, whom it goes at, and what happens when. "Configs/SkillData/" has one for each skill.</summary>
public sealed class DSkillData : DataAsset
{
    public string skillID = "";
    /// <summary>Who shows it in tools.</summary>
    public int avatarId;
    /// <summary>All times are in seconds.</summary>
    public float skillLifeTime;
    /// <summary>So long its caster does nothing else.</summary>
    public float publicCoolDown;
    /// <summary>So long there are no normal attacks.</summary>
    public float delTime;
    /// <summary>The kind of cool-down that the server keeps for it.</summary>
    public int coolDownCategory;
    public SkillTargetType targetType = SkillTargetType.Enemy;
    /// <summary>Effect and sound on everyone it hits.</summary>
    public int hurtEffect, hurtAudio;

    public SkillAreaType searchRangeType;
    public float searchRangeRadius, searchRangeParams;

    public DAnimatorControl.CustomState animState;
    public float animLengh;
    /// <summary>Of the timeline on which the skill was made.</summary>
    public int fps = 30;
    public float animationSpeed = 1;

    public EffectFrameEvent[] effectEvents = [];
    public AudioFrameEvent[] audioEvents = [];
    public CameraZoomFrameEvent[] cameraZoomEvents = [];
    public CameraShakeFrameEvent[] cameraShakeEvents = [];
    public MoveFrameEvent[] moveEvents = [];
    public EntityFrameEvent[] entityEvents = [];

    /// <summary>It is cast at a place, not in a direction.</summary>
    public bool IsCastAtPoint => searchRangeType == SkillAreaType.OuterCircle_InnerCircle;

    /// <summary>It touches nobody, as a gesture.</summary>
    public bool IsPeaceful => targetType == SkillTargetType.Oneself && entityEvents.Length == 0;

    public float GetFrameTime(int frame) => animationSpeed * frame / fps;
    public int GetFrameIndex(float time) => (int)MathF.Ceiling(fps * time / animationSpeed);

    /// <summary>How those react that it hits.</summary>
    public SkillEntityHitType GetHitType() => entityEvents.Length > 0 ? entityEvents[0].hitType : SkillEntityHitType.Normal;
}
