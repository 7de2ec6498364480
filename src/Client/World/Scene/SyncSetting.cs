namespace Vela.Client;

/// <summary>How the movement of the role and that of the server go together.</summary>
public static class SyncSetting
{
    /// <summary>How far ahead of the role the stick points.</summary>
    public static float joyStep { get; set; } = 1;

    // Units a second: as the client moves bodies, and as the server does.
    public static float clientMoveSpd { get; set; } = 6;
    public static float clientThirdMoveSpd { get; set; } = 4;
    public static float clientSkillMoveSpd { get; set; } = 2;
    public static float serverMoveSpd { get; set; } = 8;
    public static float normalizedRunSpd { get; set; } = 4;
    public static float normalizeddashSpeed { get; set; } = 20;

    public static float offest { get; set; } = .2f;
    public static float frameTime { get; set; } = .033f;
    /// <summary>Nearer than this, the two agree.</summary>
    public static float SyncDistance { get; set; } = .5f;
    public static float normalDistance { get; set; } = 4;
    public static float dashDistance { get; set; } = 8;
}

/// <summary>Keeps the body of a ballista on top of the one that carries it.</summary>
public sealed class SyncBallisterNpcPos : Script
{
    public DynamicUnit? followTarget { get; set; }
    public DynamicUnit? self { get; set; }

    public void SetDynamicSync(DynamicUnit follow, DynamicUnit own) => (followTarget, self) = (follow, own);

    protected override void Frame()
    {
        if (followTarget is not null && self is not null)
            self.position = followTarget.position;
    }
}
