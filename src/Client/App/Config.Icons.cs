namespace Vela.Client;

public static partial class Config
{
    /// <summary>Faces by their address, for the whole run.</summary>
    public static Dictionary<string, Sprite> cacheIconDic { get; } = [];
    /// <summary>Pictures of events by their address, for the whole run.</summary>
    public static Dictionary<string, Texture> cacheTextureDic { get; } = [];
}
