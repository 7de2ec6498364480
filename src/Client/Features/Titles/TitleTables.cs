namespace Vela.Client;

public enum TitleGroup { Deeds = 1, Activities, Others }

public sealed class TitleItemTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The <see cref="TitleGroup"/>.</summary>
    public int Type;
    /// <summary>What it adds to a role, a row of <see cref="TitlePackData"/>.</summary>
    public int PropID;
    /// <summary>Its picture in panels, and the one over heads.</summary>
    [TemplateStrPool] public string sUIRes = "", sHudRes = "";

    public int GetKey() => ID;
}

public sealed class TitleItemData : TemplateDict<int, TitleItemTpl>
{
    readonly Dictionary<int, List<TitleItemTpl>> _byGroup = [];

    protected override void OnRowFinished(TitleItemTpl row)
    {
        if (!_byGroup.TryGetValue(row.Type, out var group))
            _byGroup[row.Type] = group = [];
        group.Add(row);
    }

    public static TitleItemTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TitleItemData>()?.GetTemplate(id, allowNull: true);
    public static List<TitleItemTpl>? GetTitleItemsByType(int type) => TemplateManager.GetTemplateData<TitleItemData>()?._byGroup.GetValueOrDefault(type);
    public static int GetTitleItemNumByType(int type) => GetTitleItemsByType(type)?.Count ?? 0;

    /// <summary>What a title adds to a role; nothing for an unknown one.</summary>
    public static BasePropTpl? GetPack(int id) =>
        GetTpl(id) is { } title ? TemplateManager.GetTemplateData<TitlePackData>()?.GetTemplate(title.PropID, allowNull: true) : null;
}
