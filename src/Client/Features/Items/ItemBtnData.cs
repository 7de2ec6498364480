namespace Vela.Client;

/// <summary>What a player can do with items of a type, straight from their tip: "use", "sell", "dress" or a way elsewhere, separated by commas.</summary>
public sealed class ItemBtn : ITemplate<int>
{
    public int iItemType;
    [TemplateStrPool] public string BtnName = "";
    /// <summary>For a piece that could take the place of a worn one.</summary>
    [TemplateStrPool] public string BtnName2 = "";

    public int GetKey() => iItemType;
}

public sealed class ItemBtnData : TemplateDict<int, ItemBtn>;
