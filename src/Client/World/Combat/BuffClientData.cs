namespace Vela.Client;

/// <summary>How a buff looks. What it does only the server knows.</summary>
public sealed class BuffClientTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>The main panel shows it.</summary>
    public byte IfShowOnUI;
    [TemplateStrPool] public string sIcon = "";
    /// <summary>0 for a buff, anything else for a debuff.</summary>
    public byte BufAddType;
    /// <summary>Effects on whoever has it, separated by commas.</summary>
    [TemplateStrPool] public string sEffectId = "";
    public int EffectEndId;
    /// <summary>The lower is shown first.</summary>
    public byte Priority;
    public byte IfForever;
    [TemplateStrPool] public string sActionId = "";

    int[]? _effects;

    /// <summary>None when it has no effects.</summary>
    public int[]? Effects => sEffectId == "" ? null : _effects ??= [.. sEffectId.Split(',').Select(int.Parse)];

    public string GetKey() => ID;
}

public sealed class BuffClientData : TemplateDict<string, BuffClientTpl>
{
    public static BuffClientTpl? GetTpl(string id) => TemplateManager.GetTemplateData<BuffClientData>()?.GetTemplate(id, allowNull: true);
    public static int[]? GetEffects(string id) => GetTpl(id)?.Effects;
}
