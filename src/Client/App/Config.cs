namespace Vela.Client;

/// <summary>Settings of the launch, and what the client remembers of it.</summary>
public static partial class Config
{
    /// <summary>The player came into the world through the role screens, not by taking up a lost connection.</summary>
    public static bool isNorLogin { get; set; }
}
