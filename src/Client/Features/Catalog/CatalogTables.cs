namespace Vela.Client;

/// <summary>Cards that belong together, and what they give.</summary>
public sealed class Catalog
{
    public int id;
    /// <summary>The key of its name.</summary>
    public string name = "";
    /// <summary>What it gives, and what its stars can add: rows of CatalogAttributePack.</summary>
    public int prop, maxProp1, maxProp2;
    /// <summary>From 1 to 6.</summary>
    public int color;
    /// <summary>Its cards, with commas in between.</summary>
    public string consumeCard = "";

    public IEnumerable<int> Cards => consumeCard.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static card => TemplateUtilTools.IntParse(card));
}

/// <summary>A chapter of the catalog.</summary>
public sealed class CatalogActiveTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Its picture.</summary>
    [TemplateStrPool] public string image = "";
    /// <summary>The role's level from which it is open.</summary>
    public int LimitLv;
    /// <summary>Its entries, as <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sChapterItems = "";

    public IReadOnlyList<Catalog> ChapterItems => field ??= TemplateRows.Inner<Catalog>(sChapterItems);

    public int GetKey() => ID;
}

public sealed class CatalogActiveData : TemplateDict<int, CatalogActiveTpl>
{
    readonly Dictionary<int, List<Catalog>> chapterItemDic = [];

    /// <summary>The chapter of an entry.</summary>
    public static CatalogActiveTpl? GetTplByCatalogId(int catalogId) =>
        TemplateManager.GetTemplateData<CatalogActiveData>()?.GetAll().FirstOrDefault(chapter => chapter.ChapterItems.Any(entry => entry.id == catalogId));

    /// <summary>The entries that have the number of one of their cards.</summary>
    public static List<Catalog> GetChapterItemsByCardId(int cardId) => TemplateManager.GetTemplateData<CatalogActiveData>()?.EntriesOf(cardId) ?? [];

    public Catalog? Find(int entry) => GetAll().SelectMany(static chapter => chapter.ChapterItems).FirstOrDefault(catalog => catalog.id == entry);

    List<Catalog> EntriesOf(int card)
    {
        if (chapterItemDic.Count == 0)
            foreach (var entry in GetAll().SelectMany(static chapter => chapter.ChapterItems))
                if (entry.consumeCard.Contains(entry.id.ToString(), StringComparison.Ordinal))
                {
                    if (!chapterItemDic.TryGetValue(entry.id, out var entries))
                        chapterItemDic[entry.id] = entries = [];
                    entries.Add(entry);
                }
        return chapterItemDic.GetValueOrDefault(card) ?? [];
    }

    public override void Init()
    {
        chapterItemDic.Clear();
        base.Init();
    }
}

public sealed class CatalogAttributePackData : TemplateDict<int, BasePropTpl>;

/// <summary>An entry that the role has activated.</summary>
public readonly record struct CatalogActiveRecordItem(RecordItem Values) : IRecordItem
{
    public int id => Values.GetInt32(column: 0, missing: 0);
    /// <summary>How often its stars were drawn.</summary>
    public int num => Values.GetInt32(column: 1, missing: 0);
    /// <summary>How much there is of what its stars can add, from 0 to 1.</summary>
    public float rate1 => Values.GetFloat(column: 2, missing: 0);
    /// <inheritdoc cref="rate1"/>
    public float rate2 => Values.GetFloat(column: 3, missing: 0);
}

public sealed class CatalogActiveRecordData() : RecordData<int, CatalogActiveRecordItem>(columns: 4, static values => new(values))
{
    public CatalogActiveRecordItem? GetItem(int id) => HasKey(id) ? GetValue(id) : null;
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.CatalogActiveRecordData)]
    public CatalogActiveRecordData CatalogActiveRecordData { get; } = new();
}
