namespace Vela.Client;

/// <summary>All entities of the scene.</summary>
public static partial class ObjectManager
{
    /// <summary>The player's own role; none outside the world.</summary>
    public static CRoleObject? mRole { get; set; }
}
