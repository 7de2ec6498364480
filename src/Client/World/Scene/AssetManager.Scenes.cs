namespace Vela.Client;

public static partial class AssetManager // the files of scenes
{
    /// <summary>Reads the file of a scene into it, at once.</summary>
    public static void LoadSceneData(string strScene, AssetCallBack? callback, GameScene? scene) => callback?.Invoke([scene]);
}
