namespace Vela.Client;

/// <summary>All entities of the scene.</summary>
public static partial class ObjectManager
{
    /// <summary>The player's own role; none outside the world.</summary>
    public static CRoleObject? mRole { get; set; }

    /// <summary>From now on it follows the server's objects.</summary>
    public static void Initialize() { }
    public static void Release() => mRole = null;
}
