namespace Vela.Client;

/// <summary>When the team arena opens: the row "1".</summary>
public sealed class MultiArenaInfoTpl : ITemplate<string>
{
    public string _ID = "";
    /// <summary>Hours and minutes, with a colon between them.</summary>
    [TemplateStrPool] public string _BeginApplyTime = "";

    public string sBeginApplyTime => _BeginApplyTime;
    public string GetKey() => _ID;
}

public sealed class MultiArenaInfoData : TemplateDict<string, MultiArenaInfoTpl>
{
    public static MultiArenaInfoTpl? GetTpl(string id) => TemplateManager.GetTemplateData<MultiArenaInfoData>()?.GetTemplate(id, allowNull: true);
}
