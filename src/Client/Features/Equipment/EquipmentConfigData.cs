namespace Vela.Client;

/// <summary>Where a type of equipment is worn.</summary>
public sealed class EquipmentConfigTpl : ITemplate<string>
{
    /// <summary>What equipment calls its type.</summary>
    public string ID = "";
    /// <summary>Positions separated by commas, the usual one first.</summary>
    [TemplateStrPool] public string sPosition = "";

    /// <summary><see cref="sPosition"/>, taken apart.</summary>
    public int[] Positions => field ??= TemplateUtilTools.FormatIntDot(sPosition);

    public string GetKey() => ID;
}

public sealed class EquipmentConfigData : TemplateDict<string, EquipmentConfigTpl>
{
    public static EquipmentConfigTpl? GetTpl(string id) => TemplateManager.GetTemplateData<EquipmentConfigData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What equipment gives: its pack and a thousand for each colour level.</summary>
public sealed class EquipBasePackData : TemplateDict<int, BasePropTpl>;
