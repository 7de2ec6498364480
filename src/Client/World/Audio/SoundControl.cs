namespace Vela.Client;

/// <summary>The sounds of the client.</summary>
public partial class SoundControl : Script
{
    /// <summary>A sound of the interface takes the place of the last one.</summary>
    public static void PlayUIAudio(int id) { }

    /// <summary>A sound that comes from an object of the world.</summary>
    public static bool PlayObjectAudio(SceneObject? go, string id, bool bCGAudio) => false;
}
