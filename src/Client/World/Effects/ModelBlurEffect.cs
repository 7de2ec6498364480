namespace Vela.Client;

/// <summary>Images that figures leave behind: all of them are kept, faded and ended in one place.</summary>
public sealed class ModelBlurEffect : Script
{
    const float Strongest = .5f;

    static List<AfterImage>? afterImageList;
    static int maxSampleNum;

    SkinnedMeshRenderer[] skinnedMeshRenderers = [];
    Transform? followParent;
    float time, followRoleDis = .5f, scaleVal = 1;
    int sampleCount;
    bool followRole, immediatelySample, autoSample;

    public bool openEffect { get; set; } = true;
    public Color blurColor { get; set; } = Color.Black;
    /// <summary>Seconds that each stays.</summary>
    public float survivalTime { get; set; } = 1;
    public float initialAlpha { get; set; } = 1;
    /// <summary>Seconds between two.</summary>
    public float autoIntervalTime { get; set; } = .2f;
    public string useShader { get; set; } = BlurImage.UsualShader;

    /// <param name="bFollow">They go along at the figure's sides, at this distance.</param>
    public void Enable(CGameObject cObj, Color color, float time, bool bFollow, float followDistance, float scale)
    {
        skinnedMeshRenderers = cObj.SkinnedMeshRenderers;
        (blurColor, survivalTime, followRole, followRoleDis, openEffect) = (color, time, bFollow, followDistance, true);
        (followParent, sampleCount, scaleVal) = (cObj.mVisualTrans, 0, scale <= 0 ? 1 : scale);
    }

    public void Disable() => skinnedMeshRenderers = [];

    public void SampleImmediately() => (immediatelySample, autoSample) = (true, false);
    public void SampleAuto() => (immediatelySample, autoSample) = (false, true);

    protected override void Frame()
    {
        if (!openEffect || afterImageList is null)
            return;
        if (immediatelySample && !IsAboveMax())
            CreateSample();
        immediatelySample = false;
        if (!autoSample)
            return;
        if (time >= autoIntervalTime)
        {
            time = 0;
            if (!IsAboveMax())
                CreateSample();
        }
        time += Clock.Delta;
    }

    public void CreateSample()
    {
        foreach (var skin in skinnedMeshRenderers)
            if (BlurImage.Take(skin, useShader, blurColor, scaleVal, followRole ? followParent : null, followRoleDis, ref sampleCount) is { } image)
                afterImageList?.Add(new(image.Object, image.Mesh, image.Material, initialAlpha, Clock.Time, survivalTime));
    }

    protected override void Destroyed() => (followParent, skinnedMeshRenderers) = (null, []);

    // All of them

    public static void Init()
    {
        SystemSetting.imageQualityCallback.AppendCalls(UpdateMaxNum);
        UpdateMaxNum(null);
        afterImageList ??= [];
    }

    public static void Release()
    {
        SystemSetting.imageQualityCallback.RemoveCalls(UpdateMaxNum);
        foreach (var image in afterImageList ?? [])
            image.MineDestrpy();
        afterImageList = null;
    }

    public static void UpdateMaxNum(Args? args) => maxSampleNum = SystemSetting.modelBlurSampleMaxNum;
    public static bool IsAboveMax() => afterImageList?.Count > maxSampleNum;

    /// <summary>A frame: all fade.</summary>
    public static void MineUpdate()
    {
        if (afterImageList is not null)
            UpdateSample(afterImageList);
    }

    static void UpdateSample(List<AfterImage> images)
    {
        for (var i = images.Count - 1; i >= 0; i--)
        {
            var (image, elapsed) = (images[i], Clock.Time - images[i]._StartTime);
            if (elapsed > image._Duration)
            {
                images.RemoveAt(i);
                image.MineDestrpy();
            }
            else if (image._Material.Alive() is { } material)
                material.color = material.color with { A = Strongest * MathF.Sin((image._Duration - elapsed) / image._Duration * MathF.PI / 2) };
        }
    }
}

/// <summary>Has the images of all figures fade, as long as the game runs.</summary>
public sealed class AfterImages : Script
{
    protected override void Created()
    {
        ModelBlur.Init();
        ModelBlurEffect.Init();
    }

    protected override void Frame() => ModelBlurEffect.MineUpdate();

    protected override void Destroyed()
    {
        ModelBlur.Release();
        ModelBlurEffect.Release();
        FrozenPose.Clear();
    }
}
