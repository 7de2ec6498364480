namespace Vela.Client;

/// <summary>How the movement of the role and that of the server go together.</summary>
public static partial class SyncSetting
{
    /// <summary>How far ahead of the role the stick points.</summary>
    public static float joyStep { get; set; } = 1;
}
