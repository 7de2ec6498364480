namespace Vela.Client;

/// <summary>The spring bones of a figure: A swings on the own role at best pictures alone, C on everybody.</summary>
public sealed class DynamicBoneGroup : Script
{
    [Authored] public SpringBone[] groupA { get; set; } = [];
    [Authored] public SpringBone[] groupB { get; set; } = [];
    [Authored] public SpringBone[] groupC { get; set; } = [];

    public int lodLevel { get; private set; }

    // Until the figure tells which of them its clothes need
    protected override void Enabled() => UpdateGroup(-1, null);
    protected override void Disabled() => UpdateGroup(-1, null);

    /// <param name="boneIds">Those that are needed; null for all.</param>
    public void UpdateGroup(int lodLevel, List<int>? boneIds)
    {
        this.lodLevel = lodLevel;
        SetGroupByQuality(SystemSetting.ImageQuality, boneIds);
    }

    public void SetGroupByQuality(GameQuality quality, List<int>? boneIds)
    {
        SetGroup(true, groupC, boneIds);
        SetGroup(quality >= GameQuality.MIDDLE && lodLevel < 2, groupB, boneIds);
        SetGroup(quality >= GameQuality.HIGH && lodLevel < 1, groupA, boneIds);
    }

    public static void SetGroup(bool enable, SpringBone[] group, List<int>? boneIds)
    {
        foreach (var bone in group)
            if (bone != null)
                bone.enabled = enable && boneIds?.Contains(bone.id) != false;
    }
}
