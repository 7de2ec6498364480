namespace Vela.Client;

/// <summary>Follows the server's scene.</summary>
public static partial class GameSceneManager
{
    /// <summary>-1 before the first scene.</summary>
    public static int sceneID { get; set; } = -1;
    /// <summary>The scene that was left last.</summary>
    public static int lastSceneId { get; set; }
}
