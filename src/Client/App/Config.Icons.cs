namespace Vela.Client;

public static partial class Config
{
    /// <summary>Faces by their address, for the whole run.</summary>
    public static Dictionary<string, Sprite> cacheIconDic { get; } = [];
    /// <summary>Pictures of events by their address, for the whole run.</summary>
    public static Dictionary<string, Texture> cacheTextureDic { get; } = [];

    /// <summary>Where the face of each player was seen last, by name.</summary>
    public static Dictionary<string, string> GetIcon() => JsonUtil.JsonParamsToDictionary(Preferences.GetText(IconKey, "{}"));
    public static void SaveIcon(Dictionary<string, string> icons) => Preferences.SetText(IconKey, JsonUtil.DictionaryToJsonParams(icons!));

    static string IconKey
    {
        get
        {
            var uid = "";
            ObjectManager.mRole?.mDataObject?.QueryPropString(ObjPropDefine.PropUid, ref uid);
            return "KeyIcon" + uid;
        }
    }
}
