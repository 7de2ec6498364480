namespace Vela.Client;

/// <summary>The sounds of the client.</summary>
public partial class SoundControl : Script
{
    /// <summary>A sound of the interface takes the place of the last one.</summary>
    public static void PlayUIAudio(int id) { }
}
