using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>A recipe: what one piece of an item is made of.</summary>
public sealed class ItemCompose : ITemplate<int>
{
    /// <summary>The item that it makes.</summary>
    public int ID;
    /// <summary>Items with their numbers, and currencies with theirs: "200011:3,200012:1".</summary>
    [TemplateStrPool] public string ConsumeItem = "", ConsumeCapital = "";
    public int Level;
    /// <summary>In percent.</summary>
    public float ComposeRate;
    /// <summary>The group below which it is listed.</summary>
    public int Maintype;
    /// <summary>0 for none.</summary>
    public int TrainStateLevel;
    /// <summary>From this level of the role on it is listed.</summary>
    public int VisibleLevel;

    /// <summary>The costs as they are reckoned with, which happens at each change of the bag.</summary>
    public (string Id, int Count)[] Items => field ??= [.. TemplateUtilTools.FormatKeyNumber(ConsumeItem, [','], [':']).Select(static cost => (cost.Key, cost.Value))];
    /// <inheritdoc cref="Items"/>
    public (CapitalType Type, int Count)[] Money =>
        field ??= [.. TemplateUtilTools.FormatKeyNumber(ConsumeCapital, [','], [':']).Select(static cost => ((CapitalType)TemplateUtilTools.IntParse(cost.Key), cost.Value))];

    public int GetKey() => ID;
}

public sealed class ItemComposeData : TemplateDict<int, ItemCompose>
{
    public static ItemCompose? GetTpl(int id) => TemplateManager.GetTemplateData<ItemComposeData>()?.GetTemplate(id, allowNull: true);
}
