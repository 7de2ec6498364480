namespace Vela.Client;

/// <summary>A card that makes its holder a VIP for a while.</summary>
public sealed class VipCardTpl : ITemplate<byte>
{
    /// <summary>From 1 on.</summary>
    public byte ID;
    public int ItemId;
    /// <summary>The level that one has at least with it.</summary>
    public byte VipLevel;
    /// <summary>The picture of the card.</summary>
    [TemplateStrPool] public string sName = "";
    public byte CardType;
    public int TitleId;
    /// <summary>Its sign in lists.</summary>
    [TemplateStrPool] public string sVipCardImg = "";

    public byte GetKey() => ID;
}

public sealed class VipCardData : TemplateDict<byte, VipCardTpl>
{
    public static VipCardTpl? GetTpl(byte id) => TemplateManager.GetTemplateData<VipCardData>()?.GetTemplate(id, allowNull: true);
    public static VipCardTpl[] All => TemplateManager.GetTemplateData<VipCardData>()?.GetAll() ?? [];
}

/// <summary>What a VIP level means.</summary>
public sealed class VipRuleTpl : ITemplate<byte>
{
    /// <summary>The level, from 1 on.</summary>
    public byte ID;
    /// <summary>Experience that leads to the next one.</summary>
    public int NeedExp;
    public int TitleId;
    /// <summary>Seconds between two lines to the world.</summary>
    public int WorldChatCD;

    public byte GetKey() => ID;
}

public sealed class VipRuleData : TemplateDict<byte, VipRuleTpl>
{
    const byte LastChatLevel = 9;

    public static VipRuleTpl? GetTpl(byte id) => TemplateManager.GetTemplateData<VipRuleData>()?.GetTemplate(id, allowNull: true);
    public static VipRuleTpl[] All => TemplateManager.GetTemplateData<VipRuleData>()?.GetAll() ?? [];
    /// <summary>The highest level: each has its row.</summary>
    public static int GetMaxLv() => All.Length;
    public static int GetCDTime(byte vipLevel) => GetTpl(Math.Min(vipLevel, LastChatLevel))?.WorldChatCD ?? 0;
}
