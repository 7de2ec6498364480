namespace Vela.Client;

/// <summary>Somebody who has carts of a colour, and what they bring.</summary>
public sealed class ConvoyAcceptTpl : ITemplate<int>
{
    public int ID, Color;
    /// <summary>Whom to see about it: also a row of <see cref="TargetPositionData"/>.</summary>
    public int AcceptNpc;
    /// <summary>Items, with commas between them.</summary>
    [TemplateStrPool] public string ShowReward = "";

    public int GetKey() => ID;
}

public sealed class ConvoyAcceptData : TemplateDict<int, ConvoyAcceptTpl>
{
    readonly Dictionary<int, List<ConvoyAcceptTpl>> colorConvoyDic = [];

    static List<ConvoyAcceptTpl> Of(int color) => TemplateManager.GetTemplateData<ConvoyAcceptData>()?.colorConvoyDic.GetValueOrDefault(color) ?? [];

    /// <summary>One of those who have carts of a colour, by chance; 0 for nobody.</summary>
    public static int GetNpcId(int color) => Of(color) is { Count: > 0 } keepers ? keepers[Chance.Range(0, keepers.Count)].AcceptNpc : 0;

    /// <summary>What a colour brings.</summary>
    public static List<ItemInfo> GetItemInfos(int color) => Of(color) is [var first, ..]
        ? [.. first.ShowReward.Split(',').Select(static item => UtilsItem.GetItemInfo(item, 0)).OfType<ItemInfo>()]
        : [];

    public override void Init()
    {
        colorConvoyDic.Clear();
        base.Init();
    }

    protected override void OnRowFinished(ConvoyAcceptTpl row)
    {
        if (!colorConvoyDic.TryGetValue(row.Color, out var keepers))
            colorConvoyDic[row.Color] = keepers = [];
        keepers.Add(row);
    }
}
