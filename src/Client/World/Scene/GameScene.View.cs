namespace Vela.Client;

public sealed partial class GameScene // what is shown around the eye, frame by frame
{
    /// <summary>From 0 to 1.</summary>
    public float loadProgress { get; private set; }
    public bool loadSceneComplate { get; private set; }

    /// <summary>A frame.</summary>
    /// <param name="eyePos">Where the role stands, or what a cutscene looks at.</param>
    public void UpdateView(Vector3 eyePos, Vector3 eyeForward) { }

    public void ResetLoad() => (loadSceneComplate, loadProgress) = (false, 0);

    public void UpdateVisibleStaticUnitPerFrameLimit(Args? args) { }
    public void UpdateCullingDis(Args? args) { }

    public void Destroy()
    {
        destroyed = true;
        if (mainScene == this)
            mainScene = null;
    }
}
