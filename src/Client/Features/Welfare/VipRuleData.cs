namespace Vela.Client;

/// <summary>What a VIP level means.</summary>
public sealed class VipRuleTpl : ITemplate<byte>
{
    /// <summary>The level.</summary>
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
    const byte HighestLevel = 9;

    public static VipRuleTpl? GetTpl(byte id) => TemplateManager.GetTemplateData<VipRuleData>()?.GetTemplate(id, allowNull: true);
    public static int GetCDTime(byte vipLevel) => GetTpl(Math.Min(vipLevel, HighestLevel))?.WorldChatCD ?? 0;
}
