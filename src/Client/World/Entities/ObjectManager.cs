namespace Vela.Client;

/// <summary>The entities of the scene.</summary>
public static partial class ObjectManager
{
    /// <summary>The player's own role; none outside the world.</summary>
    public static CRoleObject? mRole { get; set; }
}
