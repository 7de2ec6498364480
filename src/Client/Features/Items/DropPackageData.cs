namespace Vela.Client;

/// <summary>One thing of a package.</summary>
public sealed class DropPackageTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The package.</summary>
    public int PackageName;
    [TemplateStrPool] public string sItemType = "", sDropCondition = "";
    public int ItemID, Amount, Weight;

    public int GetKey() => ID;
}

public sealed class DropPackageData : TemplateDict<int, DropPackageTpl>
{
    public static DropPackageTpl? GetTpl(int id) => TemplateManager.GetTemplateData<DropPackageData>()?.GetTemplate(id, allowNull: true);

    /// <summary>What a package holds, as items with their numbers: "1001:2,1003:4".</summary>
    public static string GetDropStr(string packageId) =>
        string.Join(',', from thing in TemplateManager.GetTemplateData<DropPackageData>()?.GetAll() ?? [] where thing.PackageName.ToString() == packageId select $"{thing.ItemID}:{thing.Amount}");
}
