namespace Vela.Client;

/// <summary>A thing that a package gives.</summary>
public sealed class ItemUsePackageTpl : ITemplate<string>
{
    public string ID = "";
    /// <summary>What items call the package in their use text.</summary>
    [TemplateStrPool] public string sPackage = "";
    /// <summary>"Exp", "Capital", "AddItem", "AddPet" or "Gift".</summary>
    [TemplateStrPool] public string sEffectType = "";
    /// <summary>The currency, item, pet or drop package.</summary>
    [TemplateStrPool] public string sEffectValue = "";
    /// <summary>How much of it; for a locked package what it costs in gold.</summary>
    [TemplateStrPool] public string ExtParam01 = "";
    [TemplateStrPool] public string ExtParam02 = "";

    public string GetKey() => ID;
}

public sealed class ItemUsePackageData : TemplateDict<string, ItemUsePackageTpl>
{
    public static ItemUsePackageTpl? GetTpl(string id) => TemplateManager.GetTemplateData<ItemUsePackageData>()?.GetTemplate(id, allowNull: true);
}
