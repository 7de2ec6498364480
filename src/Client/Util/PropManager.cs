namespace Vela.Client;

/// <summary>Finds properties that tables name by an id.</summary>
public static class PropManager
{
    const int Steps = 100_000; // the last five digits of a packed id

    public static BasePropTpl? GetRankPropPack(int id) => TemplateManager.GetTemplateData<PeeragePropData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The property and amount of a packed id; without a name when the id means nothing.</summary>
    public static BasePackInfo GetBaseInfo(int packageID) =>
        TemplateManager.GetTemplateData<PropAnalysisData>()?.GetTemplate(packageID / Steps, allowNull: true) is { } row
            ? new() { ValueName = row.PropName, ValueNum = row.Step * (packageID % Steps) }
            : new();
}

/// <summary>The named arguments of a description, in the order in which its text takes them.</summary>
public sealed class PropPack
{
    bool _sorted;

    public Dictionary<string, object> mProps { get; private set; } = [];

    public PropPack() { }

    public PropPack(SkillDescPack pack)
    {
        SetPropValue("A", pack.strA);
        SetPropValue("B", pack.strB);
    }

    /// <summary>The first value of a key stays.</summary>
    public void SetPropValue(string strPropKey, object? oValue)
    {
        if (oValue is not null)
            mProps.TryAdd(strPropKey, oValue);
    }

    /// <summary>By key, once: what comes later stays behind.</summary>
    public void Sort()
    {
        if (!_sorted)
            mProps = mProps.OrderBy(p => p.Key, StringComparer.Ordinal).ToDictionary();
        _sorted = true;
    }
}

/// <summary>A line of a property list.</summary>
public sealed class PropParam
{
    public string Name = "", value = "";
}

/// <summary>A line that compares two values of a property.</summary>
public sealed class PropertyInfoParam
{
    public string Key = "";
    public float curNum, compareNum;
}
