namespace Vela.Client;

/// <summary>Another player's call for help.</summary>
public sealed class HelperData
{
    public string name = "";

    /// <summary>Seconds since the start when it came.</summary>
    public float time;
    public long uid;
    public int sceneId, type, job, sex, level;
}
