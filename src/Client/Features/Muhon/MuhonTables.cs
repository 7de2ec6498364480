namespace Vela.Client;

/// <summary>What players call an echo: one of the core has its own place, those of the soul have all others.</summary>
public enum MuhonCategory { MUHON_CATEGORY_CORE = 1, MUHON_CATEGORY_SOUL }

/// <summary>How muhon of a kind are raised.</summary>
public sealed class MuhonUpLevelTpl : ITemplate<int>
{
    public sealed class Level
    {
        public int level;
        /// <summary>What it brings to take one of this level apart.</summary>
        public int DecGet;
        /// <summary>What it costs to reach the next one.</summary>
        public int UpCost;
    }

    /// <summary>The kind: see <see cref="MuhonItemInfo.upType"/>.</summary>
    public int ID;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them, from level 1 to the last.</summary>
    public string sItems = "";

    IReadOnlyList<Level> Items => field ??= TemplateRows.Inner<Level>(sItems);

    public int GetKey() => ID;

    public IReadOnlyList<Level> GetItems() => Items;
    public Level? GetUpInfoByLevel(int level) => Items.FirstOrDefault(info => info.level == level);
}

public sealed class MuhonUpLevelData : TemplateDict<int, MuhonUpLevelTpl>
{
    public static MuhonUpLevelTpl? GetTpl(int upType) => TemplateManager.GetTemplateData<MuhonUpLevelData>()?.GetTemplate(upType, allowNull: true);
}

/// <summary>A recipe.</summary>
public sealed class MuhonComposeTpl : ITemplate<int>
{
    /// <summary>What it makes.</summary>
    [TemplateReference(typeof(MuhonData))] public int ID;
    /// <summary>The muhon that go into it, two at most: "230211,230212".</summary>
    [TemplateStrPool] public string CostItems = "";
    /// <summary>In percent. Muhon outlast a failure, the thing doesn't.</summary>
    public int Ratio;
    /// <summary>The role's level.</summary>
    public float OpenLv;
    /// <summary>What else it takes: "230101:3".</summary>
    [TemplateStrPool] public string CostSoulBall = "";
    /// <summary>Texts of its group, of its tab within, and on the button.</summary>
    [TemplateStrPool] public string Maintype = "", Subtype = "", Desc = "";

    public string[] Materials => CostItems.Split(',', StringSplitOptions.RemoveEmptyEntries);

    public int GetKey() => ID;
}

public sealed class MuhonComposeData : TemplateDict<int, MuhonComposeTpl>
{
    readonly OrderedDictionary<string, OrderedDictionary<string, List<MuhonComposeTpl>>> ComposeList = [];

    public override void Init()
    {
        ComposeList.Clear();
        base.Init();
    }

    protected override void OnRowFinished(MuhonComposeTpl template)
    {
        if (!ComposeList.TryGetValue(template.Maintype, out var group))
            ComposeList.Add(template.Maintype, group = []);
        if (!group.TryGetValue(template.Subtype, out var tab))
            group.Add(template.Subtype, tab = []);
        tab.Add(template);
    }

    /// <summary>The first recipe that takes a muhon.</summary>
    public MuhonComposeTpl? For(PackDataViewMuhonItem muhon) =>
        ComposeList.Values.SelectMany(static group => group.Values).Select(static tab => tab[0]).FirstOrDefault(recipe => recipe.Materials.Contains(muhon.itemInfo!.strID));

    /// <summary>By group and tab, in the table's order.</summary>
    public OrderedDictionary<string, OrderedDictionary<string, List<MuhonComposeTpl>>> GetComposeList() => ComposeList;
}

/// <summary>A place where muhon are worn, from 1.</summary>
public sealed class MuhonPosConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The <see cref="MuhonCategory"/> that fits, as a number.</summary>
    public string FitType = "";
    /// <summary>The role's level from which it is there.</summary>
    public int OpenLevel;

    public int Category => TemplateUtilTools.IntParse(FitType);

    public int GetKey() => ID;
}

public sealed class MuhonPosConfigData : TemplateDict<int, MuhonPosConfigTpl>
{
    public static MuhonPosConfigTpl? GetTpl(int place) => TemplateManager.GetTemplateData<MuhonPosConfigData>()?.GetTemplate(place, allowNull: true);
}

/// <summary>Muhon that can't be worn beside each other.</summary>
public sealed class MuhonMutexTpl : ITemplate<int>
{
    /// <summary>A <see cref="MuhonItemInfo.subType"/>.</summary>
    public int ID;
    /// <summary>Those that it shuts out, separated by commas.</summary>
    [TemplateStrPool] public string MutexType = "";

    public IReadOnlyList<int> MutexTypes => field ??= TemplateUtilTools.FormatIntDot(MutexType);

    public int GetKey() => ID;
}

public sealed class MuhonMutexData : TemplateDict<int, MuhonMutexTpl>
{
    public IReadOnlyList<int> ExcludedBy(int subType) => GetTemplate(subType, allowNull: true)?.MutexTypes ?? [];
}
