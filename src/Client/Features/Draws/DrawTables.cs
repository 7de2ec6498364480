namespace Vela.Client;

/// <summary>What draws of a category cost, and the money that comes along with them.</summary>
public sealed class LuckyDrawConfigTpl : ITemplate<int>
{
    /// <summary>A <see cref="LuckyDrawCategory"/>.</summary>
    public int ID;
    public int OneGold, TenGold;
    /// <summary>For one draw, and for ten: "CapitalLuckyDraw:1", several with ";" between them.</summary>
    [TemplateStrPool] public string sScoreOne = "", sScoreTen = "";

    public int GetKey() => ID;
}

public sealed class LuckyDrawConfigData : TemplateDict<int, LuckyDrawConfigTpl>
{
    public static LuckyDrawConfigTpl? GetTpl(LuckyDrawCategory category) => TemplateManager.GetTemplateData<LuckyDrawConfigData>()?.GetTemplate((int)category, allowNull: true);
}

/// <summary>What can be drawn, from some threshold on.</summary>
public sealed class LuckyDrawClientConfigTpl : ITemplate<int>
{
    public const int Step = 1000;

    /// <summary>The category times 1000, and the threshold.</summary>
    public int ID;
    public int Category;
    /// <summary>The prizes in the order of their places, as <see cref="CRoleObject.LuckyDrawItemInfo"/> reads them.</summary>
    [TemplateStrPool] public string sItemList = "";
    /// <summary>Runes that stand for all of their colour.</summary>
    [TemplateStrPool] public string sRandomRune = "";

    public int GetKey() => ID;
}

public sealed class LuckyDrawClientConfigData : TemplateDict<int, LuckyDrawClientConfigTpl>
{
    /// <summary>The last pool whose threshold is reached.</summary>
    public LuckyDrawClientConfigTpl? PoolAt(int reached, LuckyDrawCategory category) =>
        QueryAll(pool => pool.Category == (int)category && pool.ID <= reached + (int)category * LuckyDrawClientConfigTpl.Step).MaxBy(static pool => pool.ID);

    public static LuckyDrawClientConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<LuckyDrawClientConfigData>()?.GetTemplate(id, allowNull: true);
    /// <inheritdoc cref="PoolAt"/>
    public static LuckyDrawClientConfigTpl? GetTpl(int id, LuckyDrawCategory category) => TemplateManager.GetTemplateData<LuckyDrawClientConfigData>()?.PoolAt(id, category);
}

/// <summary>How it stands with the draws of a category.</summary>
public sealed record LuckyDrawRecordItem(RecordItem Values) : IRecordItem
{
    public int category => Values.GetInt32(column: 0, missing: 0);
    /// <summary>Single draws that cost nothing.</summary>
    public int freeTimes => Values.GetInt32(column: 1, missing: 0);
    /// <summary>It grows with each draw until the best prize comes.</summary>
    public int luckyValue => Values.GetInt32(column: 2, missing: 0);
}

public sealed class LuckyDrawRecordData() : RecordData<int, LuckyDrawRecordItem>(columns: 3, static values => new(values))
{
    public UserDelegate luckyDrawChangeCallback { get; } = new();

    public LuckyDrawRecordItem? GetItem(int id) => GetValue(id);
    public int GetFreeTimes(LuckyDrawCategory category) => GetItem((int)category)?.freeTimes ?? 0;
    public int GetLuckyValue(LuckyDrawCategory category) => GetItem((int)category)?.luckyValue ?? 0;

    protected override void OnRowSet(int key) => luckyDrawChangeCallback.ExecuteCalls([GetItem(key)]);
}
