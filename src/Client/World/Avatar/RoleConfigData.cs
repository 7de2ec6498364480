namespace Vela.Client;

/// <summary>What belongs to a sex and a job.</summary>
public sealed class RoleConfigTpl : ITemplate<byte>
{
    public byte Resource, Sex, Job;
    [TemplateStrPool] public string sName = "";
    public short Avatar;
    /// <summary>Its body is worn where a figure is put together without an avatar of its own.</summary>
    public short Avatar2;
    [TemplateStrPool] public string sIcon = "", sPropExplain = "", sMainProp = "";
    public int AiRule;
    /// <summary>The figure on the screen that creates roles, and the seconds until it comes.</summary>
    [TemplateStrPool] public string sPrefabName = "";
    public float PlayTime;

    public byte GetKey() => Resource;
}

public sealed class RoleConfigData : TemplateDict<byte, RoleConfigTpl>
{
    public static RoleConfigTpl? GetTemplate(int sex, int job) =>
        TemplateManager.GetTemplateData<RoleConfigData>()?.GetTemplate((byte)(job % 10 + sex * 10));

    /// <summary>The sexes that a job has.</summary>
    public static List<int> GetSexByJob(int job) =>
        [.. TemplateManager.GetTemplateData<RoleConfigData>()?.GetAll().Where(row => row.Job == job).Select(static row => (int)row.Sex) ?? []];
}
