namespace Vela.Client;

/// <summary>Where a good of a shop stands, and who sees it. What it is and costs comes from the server.</summary>
public abstract class ShopRuleTpl : ITemplate<int>
{
    public int ID;
    public short Level;
    /// <summary>What the server sells there.</summary>
    [TemplateStrPool] public string sDropID = "";
    /// <summary>The number of the good in its shop.</summary>
    public int GridIndex;
    /// <summary>Its tab, and the tab below that one.</summary>
    public int SubType1, SubType2;
    /// <summary>Roles see it from this level on.</summary>
    public int LevelLimit;

    public int GetKey() => ID;
}

/// <summary>The goods of a shop, whichever it is.</summary>
public interface IShopRules
{
    IEnumerable<ShopRuleTpl> Rules { get; }
}

/// <summary>The goods of one shop.</summary>
public abstract class ShopRuleData<TTable, TRow> : TemplateDict<int, TRow>, IShopRules where TTable : ShopRuleData<TTable, TRow> where TRow : ShopRuleTpl, new()
{
    readonly Dictionary<int, TRow> data_index = [];

    public IEnumerable<ShopRuleTpl> Rules => GetData();

    public static TRow? GetTpl(int id) => TemplateManager.GetTemplateData<TTable>()?.GetTemplate(id, allowNull: true);

    /// <summary>By the number of the good.</summary>
    public static TRow? GetTplByIndex(int index)
    {
        if (TemplateManager.GetTemplateData<TTable>()?.data_index.GetValueOrDefault(index) is { } row)
            return row;
        LogHelper.WarningFormat("Can't find data with {0} at {1} template，<color=#FF00000>请相关策划注意！！！</color>", index, typeof(TTable).Name);
        return null;
    }

    protected override void OnRowFinished(TRow row) => data_index.TryAdd(row.GridIndex, row);
}

public sealed class GoldShopRuleTpl : ShopRuleTpl;
public sealed class GoldShopRuleData : ShopRuleData<GoldShopRuleData, GoldShopRuleTpl>;

public sealed class BindGoldShopRuleTpl : ShopRuleTpl;
public sealed class BindGoldShopRuleData : ShopRuleData<BindGoldShopRuleData, BindGoldShopRuleTpl>;

public sealed class ArenaShopRuleTpl : ShopRuleTpl;
public sealed class ArenaShopRuleData : ShopRuleData<ArenaShopRuleData, ArenaShopRuleTpl>;

public sealed class GenieShopRuleTpl : ShopRuleTpl;
public sealed class GenieShopRuleData : ShopRuleData<GenieShopRuleData, GenieShopRuleTpl>;

public sealed class CapitalCopperShopTpl : ShopRuleTpl;
public sealed class CapitalCopperShopRuleData : ShopRuleData<CapitalCopperShopRuleData, CapitalCopperShopTpl>;

public sealed class ChivalryShopTpl : ShopRuleTpl;
public sealed class ChivalryShopRuleData : ShopRuleData<ChivalryShopRuleData, ChivalryShopTpl>;

public sealed class TokenShopRuleTpl : ShopRuleTpl;
public sealed class TokenShopRuleData : ShopRuleData<TokenShopRuleData, TokenShopRuleTpl>;

public sealed class LuckyDrawShopRuleTpl : ShopRuleTpl;
public sealed class LuckyDrawShopRuleData : ShopRuleData<LuckyDrawShopRuleData, LuckyDrawShopRuleTpl>;

public sealed class WeddingShopRuleTpl : ShopRuleTpl;
public sealed class WeddingShopRuleData : ShopRuleData<WeddingShopRuleData, WeddingShopRuleTpl>;

public sealed class SpiritShopRuleTpl : ShopRuleTpl;
public sealed class SpiritShopRuleData : ShopRuleData<SpiritShopRuleData, SpiritShopRuleTpl>;

public sealed class SilverShopRuleTpl : ShopRuleTpl;
public sealed class SilverShopRuleData : ShopRuleData<SilverShopRuleData, SilverShopRuleTpl>;
