namespace Vela.Client;

/// <summary>What a guild can sell to its members.</summary>
public sealed class GuildShopConfigTpl : ITemplate<string>
{
    public int ID;
    public string ItemID = "";
    /// <summary>How many a member can buy, and the level that unlocks it.</summary>
    public int MemberLimit, UnlockLevel;
    /// <summary>A type of currency, a colon and an amount.</summary>
    [TemplateStrPool] public string DecCapital = "";

    public string GetKey() => ItemID;
}

public sealed class GuildShopConfigData : TemplateDict<string, GuildShopConfigTpl>
{
    public static string[] GetItemIDArr() => [.. (TemplateManager.GetTemplateData<GuildShopConfigData>()?.GetData() ?? []).Select(static row => row.ItemID)];
}

/// <summary>A good of the guild's shop.</summary>
public sealed class GuildShopUnit
{
    /// <summary>-1 while it is locked.</summary>
    public int index;
    public string itemID = "";
    /// <summary>How many the player can still buy, and how many at first.</summary>
    public int num, maxNum;
    public bool bLock = true;

    public GuildShopConfigTpl? GeTpl() => TemplateManager.GetTemplateData<GuildShopConfigData>()?.GetTemplate(itemID, allowNull: true);
}
