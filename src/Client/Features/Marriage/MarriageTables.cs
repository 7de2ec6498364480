namespace Vela.Client;

/// <summary>What a proposal can cost, and what it brings to both.</summary>
public sealed class MarryBrideTpl : ITemplate<int>
{
    /// <summary>1 to 3 have a picture of their own.</summary>
    public int ID;
    [TemplateReference(typeof(RewardData))] public int RewardId;
    /// <summary>A <see cref="MoneyRecordData.CapitalType"/> and how much of it: "0:3000".</summary>
    [TemplateStrPool] public string CapitalCost = "";
    /// <summary>Above 0 for one with fireworks.</summary>
    public int WeddingTimes;
    /// <summary>What the post brings to both when they have been married for so long: rewards.</summary>
    public int SevenDaysAward, FifteenDaysAward, MonthlyDaysAward;
    /// <summary>The key of its text.</summary>
    [TemplateStrPool] public string Title = "";

    public int GetKey() => ID;

    public (MoneyRecordData.CapitalType Money, long Amount) Price =>
        CapitalCost.Split(':') is [var money, var amount] ? ((MoneyRecordData.CapitalType)TemplateUtilTools.IntParse(money), TemplateUtilTools.IntParse(amount)) : default;
}

public sealed class MarryBrideData : TemplateDict<int, MarryBrideTpl>;

/// <summary>An hour of the day in which a wedding can begin.</summary>
public sealed class MarryAppointmentTpl : ITemplate<string>
{
    /// <summary>A number.</summary>
    public string ID = "";
    /// <summary>"20:15".</summary>
    [TemplateStrPool] public string sTime = "";

    public string GetKey() => ID;
}

public sealed class MarryAppointmentData : TemplateDict<string, MarryAppointmentTpl>
{
    public static MarryAppointmentTpl? GetTpl(string id) => TemplateManager.GetTemplateData<MarryAppointmentData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What the server goes by. What parting alone and more invitations cost stands elsewhere.</summary>
public sealed class MarryConfigTpl : ITemplate<string>
{
    public string ID = "";
    public int ForceBreakCost, CostGold;
    /// <summary>Invitations that a couple has from the start.</summary>
    public int DefaultGuesterCnt;

    public string GetKey() => ID;
}

public sealed class MarryConfigData : TemplateDict<string, MarryConfigTpl>
{
    public static MarryConfigTpl? GetTpl(string id) => TemplateManager.GetTemplateData<MarryConfigData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Fireworks for weddings: the small one first, then the big one.</summary>
public sealed class PartyFireworkTpl : ITemplate<byte>
{
    public byte ID;
    public int ItemID;

    public byte GetKey() => ID;
}

public sealed class PartyFireworkData : TemplateDict<byte, PartyFireworkTpl>
{
    public static PartyFireworkTpl? GetTpl(byte id) => TemplateManager.GetTemplateData<PartyFireworkData>()?.GetTemplate(id, allowNull: true);
}
