namespace Vela.Client;

/// <summary>
/// The scene that the player stands in: its settings, the ground and everything on it. What is near the eye is shown, and
/// the rest waits. The <see cref="GameSceneManager"/> makes one for each entry.
/// </summary>
public sealed partial class GameScene
{
    /// <summary>The one that is shown.</summary>
    public static GameScene? mainScene { get; private set; }

    public int sceneID { get; private set; }
    public TerrainConfig terrainConfig { get; private set; } = new();
    /// <summary>The player's own body.</summary>
    public DynamicUnit? mainUnit { get; set; }
    public bool destroyed { get; private set; }
    /// <summary>Those that stand somewhere are in the way of others. Whoever was is so no more when it ends.</summary>
    public bool enableDynamicGrid
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!value)
                foreach (var unit in dynamicUnits)
                    UpdateCollisionForDynamic(unit, false);
        }
    }

    public delegate void SceneLoadCompleBack();
    public delegate void SceneLoadingBack();

    /// <summary>Called once, when everything near the eye is there.</summary>
    public SceneLoadCompleBack? sceneLoadCompleListener { get; set; }
    /// <summary>A part of it can't be had: where that was there is nothing to stand on.</summary>
    public Action<string>? regionLostListener { get; set; }
    /// <summary>Called whenever loading gets on.</summary>
    public SceneLoadingBack? sceneLoadingListener { get; set; }

    public GameScene()
    {
        mainScene = this;
        sceneStack.Add(this);
        var row = SceneData.GetTpl(GameSceneManager.sceneID);
        TakePostEffectLists();
        (minHeight, maxHeight) = (row?.FlyMin ?? float.MinValue, row?.FlyMax ?? float.MaxValue);
    }

    /// <summary>Has the camera draw what lies on these layers, or not.</summary>
    public void SetCameraCullMask(bool set, int mask) => Instance.Get<FirstPersonCameraControl>()?.ShowLayers(mask, set);
}
