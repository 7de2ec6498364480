namespace Vela.Client;

/// <summary>
/// Images that a figure leaves behind: each fades by itself, with <see cref="FadeIn"/>. To the eye it does what <see cref="ModelBlurEffect"/> does;
/// both are wanted, as templates may have the one on them, and skills use the other.
/// </summary>
public sealed class ModelBlur : Script
{
    /// <summary>How many there are, and may be.</summary>
    static int sampleNum, maxSampleNum;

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
    public static void AddSampleNum() => sampleNum++;
    public static void DelSampleNum() => sampleNum = Math.Max(sampleNum - 1, 0);
}
