namespace Vela.Client;

/// <summary>Settings of the follow camera, one number each. "TargetOffset" has one for each job.</summary>
public sealed class CameraConfigData : TemplateDict<string, CameraConfigTpl>
{
    public static CameraConfigTpl? GetTpl(string id) => TemplateManager.GetTemplateData<CameraConfigData>()?.GetTemplate(id, allowNull: true);
}

public sealed class CameraConfigTpl : ITemplate<string>
{
    public string ID = "";
    [TemplateStrPool] public string sValue = "";

    public string GetKey() => ID;
}
