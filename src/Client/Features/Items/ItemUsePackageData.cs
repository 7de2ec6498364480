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

/// <summary>What an entry of a package is: it decides how panels show it.</summary>
public enum PackItemType { ITEM, PET, GIFT }

/// <summary>What a package gives, or one of several that a package lets the player choose.</summary>
public sealed class PackageItemBase
{
    public string packageID = "";
    /// <summary>The item, pet or drop package; none for what has no item.</summary>
    public string? id;
    /// <summary>Of the package in the bag.</summary>
    public string uID = "";
    public int num;
    public PackItemType type;
}

public sealed class ItemUsePackageData : TemplateDict<string, ItemUsePackageTpl>
{
    Dictionary<string, ItemUsePackageTpl>? dic_packageID;

    /// <summary>The rows by what items call them; the last one counts.</summary>
    void InitDic()
    {
        dic_packageID = [];
        Visit(row => dic_packageID[row.sPackage] = row);
    }

    /// <summary>What items call so gives this; none for an unknown package.</summary>
    public static PackageItemBase? GetItemsByPackageID(string id)
    {
        if (TemplateManager.GetTemplateData<ItemUsePackageData>() is not { } table)
            return null;
        if (table.dic_packageID is null)
            table.InitDic();
        if (!table.dic_packageID!.TryGetValue(id, out var row))
            return null;
        int Count() => int.Parse(row.ExtParam01);
        var (type, item, num) = row.sEffectType switch
        {
            "Exp" => (PackItemType.ITEM, ItemDefine.EXPSTRID.ToString(), Count()),
            "Capital" => (PackItemType.ITEM, CurrencyOf(row.sEffectValue), Count()),
            "AddItem" => (PackItemType.ITEM, row.sEffectValue, Count()),
            "AddPet" => (PackItemType.PET, row.sEffectValue, 1),
            "Gift" => (PackItemType.GIFT, row.sEffectValue, 1),
            _ => (PackItemType.ITEM, null, 0),
        };
        return new() { packageID = id, id = item, num = num, type = type };
    }

    static string? CurrencyOf(string name) => name switch
    {
        "CapitalCopper" => "100000001",
        "CapitalSilver" => "100010001",
        "CapitalSmelt" => "100040001",
        _ => null,
    };

    public static ItemUsePackageTpl? GetTpl(string id) => TemplateManager.GetTemplateData<ItemUsePackageData>()?.GetTemplate(id, allowNull: true);
}
