namespace Vela.Client;

/// <summary>Something that never moves. It keeps its model while it is hidden, until the eye is far.</summary>
public abstract class StandingUnit(int createID) : GameObjectUnit(createID)
{
    /// <summary>Its model is on the way.</summary>
    protected bool isLoading { get; set; }
    /// <summary>Its model is there, or there is none to be had.</summary>
    public bool isLoaded { get; protected set; }

    protected void LoadAsset()
    {
        isLoading = true;
        var id = createID; // it may be another thing before the asset comes
        AssetManager.LoadAsync(prePath, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            if (createID == id)
                OnLoaded(args);
            else if (args is [SceneObject late])
                AssetManager.Unload(late);
        }, AssetManager.LoadingPriority.Low);
    }

    void OnLoaded(Args? args)
    {
        (isLoading, isLoaded) = (false, !willRemoved);
        if (args is not [SceneObject template])
        {
            if (!destroyed && !GameScene.isPlaying)
                InitData();
            return;
        }
        if (!destroyed && !willRemoved)
        {
            ins = shareID > 0 ? GameScene.GetShareIns(shareID) : null;
            if (ins == null)
                ins = Instantiate(template);
            InitData();
        }
        AssetManager.Unload(template);
    }

    protected virtual SceneObject? Instantiate(SceneObject template) => EngineObject.Copy(template);

    public override void Invisible()
    {
        if (visible)
            ins.Alive()?.SetActive(false);
        base.Invisible();
    }
}
