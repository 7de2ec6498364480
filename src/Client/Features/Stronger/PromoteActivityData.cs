namespace Vela.Client;

/// <summary>Something that makes a role stronger, and where the guide leads for it.</summary>
public sealed class PAItem
{
    /// <summary>A <see cref="StrongerPanel.ActivityType"/>; also the last part of its texts' keys.</summary>
    public int Type;
    /// <summary>The higher, the further up it stands. Without progress to show, also its stars: 1 to 5.</summary>
    public int Recommend;
    public int Level;
    /// <summary>A row of <see cref="FuncRecData"/>.</summary>
    public int FuncRec;
    public string SpriteName = "";
}

/// <summary>An entry of the guide: what there is to do about one thing.</summary>
public sealed class PromoteActivityTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its group.</summary>
    public int fid;
    /// <summary>Its number in the group and its place there: 0, 1, 2 in the table's order.</summary>
    public int sid;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string units = "";

    public int FID => fid;
    public int SID => sid;
    public IReadOnlyList<PAItem> Units => field ??= TemplateRows.Inner<PAItem>(units);

    public int GetKey() => ID;
}

public sealed class PromoteActivityData : TemplateDict<int, PromoteActivityTpl>
{
    /// <summary>The groups, in the order of their first rows.</summary>
    public List<int> GetTotalType() => [.. GetData().Select(static row => row.fid).Distinct()];
    public List<PromoteActivityTpl> GetSubType(int fid) => [.. GetData().Where(row => row.fid == fid)];
    /// <summary>What an entry holds, to be read only; nothing for one that isn't there.</summary>
    public IReadOnlyList<PAItem> GetSubTypeItems(int fid, int sid) => GetData().FirstOrDefault(row => row.fid == fid && row.sid == sid)?.Units ?? [];
}

/// <summary>How far a kind of growth should be at a level.</summary>
public sealed class PromotePower : ITemplate<string>
{
    public int Type, Level, Power;

    public string GetKey() => $"{Type}_{Level}";
}

public sealed class PromotePowerData : TemplateDict<string, PromotePower>
{
    public static int GetPowerByLevel(int level, int type) => TemplateManager.GetTemplateData<PromotePowerData>()?.GetTemplate($"{type}_{level}", allowNull: true)?.Power ?? 0;
}

/// <summary>How strong a role should be at a level.</summary>
public sealed class LevelFightPower : ITemplate<int>
{
    public int Level, Power;

    public int GetKey() => Level;
}

public sealed class LevelFightPowerData : TemplateDict<int, LevelFightPower>;
