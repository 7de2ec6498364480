namespace Vela.Client;

public partial class ModelBlur // takes them
{
    static int maxSampleNum;

    SkinnedMeshRenderer[] skinnedMeshRenderers = [];
    Transform? followParent;
    float lastCombinedTime, followDistance = .5f, scaleVal = 1;
    bool bFollowRole;
    int sampleCount;

    [Authored] public Color color { get; set; } = Color.White.WithAlpha(.25f);
    /// <summary>Seconds that each stays.</summary>
    [Authored] public float lifeCycle { get; set; } = 2;
    [Authored] public bool autoSample { get; set; }
    /// <summary>Seconds between two.</summary>
    [Authored] public float interval { get; set; }
    [Authored] public string shader { get; set; } = BlurImage.UsualShader;
    /// <summary>One comes with the next frame.</summary>
    public bool immediatelySample { get; set; }

    /// <param name="bFollow">They go along at the figure's sides, at this distance.</param>
    public void Enable(CGameObject cObj, Color color, float time, bool bFollow, float followDistance, float scale)
    {
        skinnedMeshRenderers = cObj.SkinnedMeshRenderers;
        enabled = true;
        (this.color, lifeCycle, bFollowRole, this.followDistance) = (color, time, bFollow, followDistance);
        (followParent, sampleCount, scaleVal) = (cObj.mVisualTrans, 0, scale == 0 ? 1 : scale);
    }

    public void Disable()
    {
        skinnedMeshRenderers = [];
        enabled = false;
    }

    protected override void Enabled() => immediatelySample = false;
    protected override void Disabled() => immediatelySample = false;

    protected override void Frame()
    {
        if (immediatelySample && !IsAboveMax())
            Sample();
        immediatelySample = false;
        if (!autoSample || Clock.Time - lastCombinedTime <= interval)
            return;
        lastCombinedTime = Clock.Time;
        if (!IsAboveMax())
            Sample();
    }

    public void Sample()
    {
        foreach (var skin in skinnedMeshRenderers)
            if (BlurImage.Take(skin, shader, color, scaleVal, bFollowRole ? followParent : null, followDistance, ref sampleCount) is { } image)
                InitFadeInObj(image.Object, image.Object.transform.position, image.Object.transform.rotation, lifeCycle);
    }

    public static void InitFadeInObj(SceneObject go, Vector3 position, Quaternion rotation, float lifeCycle)
    {
        (go.transform.position, go.transform.rotation) = (position, rotation);
        go.Add<FadeIn>().lifeCycle = lifeCycle;
    }

    // Only so many at once, by the quality

    public static void Init()
    {
        SystemSetting.imageQualityCallback.AppendCalls(UpdateMaxNum);
        UpdateMaxNum(null);
        sampleNum = 0;
    }

    public static void Release() => SystemSetting.imageQualityCallback.RemoveCalls(UpdateMaxNum);
    public static void UpdateMaxNum(Args? args) => maxSampleNum = SystemSetting.modelBlurSampleMaxNum;
    public static bool IsAboveMax() => sampleNum > maxSampleNum;
}

/// <summary>A still image of a skin in one colour.</summary>
static class BlurImage
{
    public const string UsualShader = "Legacy Shaders/Transparent/Diffuse";

    /// <param name="beside">It goes along with this, at one side and the other by turns, ever farther.</param>
    public static (SceneObject Object, Mesh Mesh, Material Material)? Take(SkinnedMeshRenderer? skin, string shader, Color color, float scale, Transform? beside, float distance, ref int count)
    {
        if (skin == null || !skin.IsActive || FrozenPose.Bake(skin) is not { } mesh)
            return null;
        var o = new SceneObject("ModelBlurEffect") { layer = GameLayer.Layer_Player };
        var material = new Material(shader) { color = color };
        var renderer = o.Add<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial, renderer.castsShadows, renderer.receivesShadows) = (mesh, material, false, false);
        var place = skin.transform.position;
        if (beside != null)
        {
            count++;
            place += beside.right * (distance * (count % 2 == 1 ? count : 1 - count));
            o.transform.SetParent(beside);
        }
        o.transform.localScale = new(scale * skin.transform.lossyScale.X);
        (o.transform.position, o.transform.rotation) = (place, skin.transform.rotation);
        return (o, mesh, material);
    }
}
