namespace Vela.Client;

public sealed class AchieveItemTpl : ITemplate<int>
{
    public int ID;
    /// <summary>An <see cref="EAchieveMainType"/>.</summary>
    public int MainType;
    public int SubType, TargetType;
    /// <summary>A row of <see cref="AchieveAwardData"/>.</summary>
    public int RewardID;

    public int GetKey() => ID;
}

public sealed class AchieveItemData : TemplateDict<int, AchieveItemTpl>
{
    readonly OrderedDictionary<int, List<AchieveItemTpl>> achievementItemMap = [];

    protected override void OnRowFinished(AchieveItemTpl row)
    {
        if (!achievementItemMap.TryGetValue(row.MainType, out var rows))
            achievementItemMap[row.MainType] = rows = [];
        rows.Add(row);
    }

    public static AchieveItemTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AchieveItemData>()?.GetTemplate(id, allowNull: true);
    /// <summary>In the order of the table, to be read only.</summary>
    public static List<AchieveItemTpl>? GetAchieveItemsByMainType(int type) => TemplateManager.GetTemplateData<AchieveItemData>()?.achievementItemMap.GetValueOrDefault(type);

    /// <summary>The kinds that stand in the panel: those of "Welfare" have a page of their own.</summary>
    public static List<int>? GetMainTypeList() => TemplateManager.GetTemplateData<AchieveItemData>() is not { achievementItemMap: { Count: > 0 } map } ? null
        : [.. map.Keys.Where(static type => type != (int)EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI)];
}

public sealed class AchieveAwardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Points for the role's sum.</summary>
    public short Point;
    /// <summary>A row of <see cref="RewardData"/>.</summary>
    public int PackageID;

    public int GetKey() => ID;
}

public sealed class AchieveAwardData : TemplateDict<int, AchieveAwardTpl>
{
    public static AchieveAwardTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AchieveAwardData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A step that so many points reach.</summary>
public sealed class AchievePointAwardTpl : ITemplate<int>
{
    public int ID;
    /// <inheritdoc cref="AchieveAwardTpl.PackageID"/>
    public short PackageID;
    public int LimitPoint;

    public int GetKey() => ID;
}

public sealed class AchievePointAwardData : TemplateDict<int, AchievePointAwardTpl>
{
    public static AchievePointAwardTpl? GetTpl(int id) => TemplateManager.GetTemplateData<AchievePointAwardData>()?.GetTemplate(id, allowNull: true);
    public static List<AchievePointAwardTpl>? GetPointAwardList() => TemplateManager.GetTemplateData<AchievePointAwardData>()?.GetAll() is { } rows ? [.. rows] : null;
}
