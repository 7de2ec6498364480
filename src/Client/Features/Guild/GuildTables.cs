namespace Vela.Client;

/// <summary>What the bank of a guild gives at a level.</summary>
public sealed class GuildBankLvConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>A reward for signing in.</summary>
    public int SignInReward;
    /// <summary>The highest kind of donation that is open.</summary>
    public int DonateType;
    /// <summary>A reward that comes on top of each salary.</summary>
    public int SalaryReward;

    public int GetKey() => ID;
}

public sealed class GuildBankLvConfigData : TemplateDict<int, GuildBankLvConfigTpl>
{
    /// <summary>From which level of the bank on a kind of donation is open.</summary>
    public static int GetBankLevelByType(int donateType)
    {
        foreach (var row in TemplateManager.GetTemplateData<GuildBankLvConfigData>()?.GetData() ?? [])
            if (row.DonateType >= donateType)
                return row.ID;
        return 1;
    }
}

/// <summary>A boss that guilds can choose to fight.</summary>
public sealed class GuildBossTpl : ITemplate<int>
{
    /// <summary>The number of the NPC.</summary>
    public int ID;
    /// <summary>What it costs the guild.</summary>
    public int ConsumeCapital;
    public int MemberReward, Level, GuildReward;
    /// <summary>The reward that is shown.</summary>
    public int Preview;

    public int GetKey() => ID;
}

public sealed class GuildBossData : TemplateDict<int, GuildBossTpl>;

/// <summary>A building at a level, and what it takes to get there.</summary>
public sealed class GuildBuildingLevelUpConfigTpl : ITemplate<int>
{
    public int ID, Level;
    /// <summary>A <see cref="GuildBuildingType"/>.</summary>
    public int BuildingType;
    /// <summary>The level that the main house must have; 0 for any.</summary>
    public int CheckGuildJuYiTingBuildLv;
    public int CostCapital;
    [TemplateStrPool] public string BuildIcon = "";
    /// <summary>The number of its text.</summary>
    public int BuildDec;

    public int GetKey() => ID;
}

public sealed class GuildBuildingLevelUpConfigData : TemplateDict<int, GuildBuildingLevelUpConfigTpl>
{
    // Badges ask at each change of the funds.
    readonly Dictionary<(int Type, int Level), GuildBuildingLevelUpConfigTpl> _byLevel = [];

    public static GuildBuildingLevelUpConfigTpl? GetTpl(int buildingType, int level) => TemplateManager.GetTemplateData<GuildBuildingLevelUpConfigData>()?.Find(buildingType, level);
    public GuildBuildingLevelUpConfigTpl? Find(int buildingType, int level) => _byLevel.GetValueOrDefault((buildingType, level));

    protected override void OnRowFinished(GuildBuildingLevelUpConfigTpl row) => _byLevel.TryAdd((row.BuildingType, row.Level), row);
}

/// <summary>A way to give to the guild.</summary>
public sealed class GuildDonateTpl : ITemplate<int>
{
    public int ID;
    /// <summary>A <see cref="MoneyRecordData.CapitalType"/>, and how much of it.</summary>
    public int CapitalType, CapitalNumber;
    /// <summary>What the guild gets, and the member's merit.</summary>
    public int RewardGuild, RewardPlayerDonate;

    public int GetKey() => ID;
}

public sealed class GuildDonateConfigData : TemplateDict<int, GuildDonateTpl>;

/// <summary>What members do together, and when.</summary>
public sealed class GuildLocalActivityTpl : ITemplate<int>
{
    /// <summary>A <see cref="GuildActivityMode"/>.</summary>
    public int Type;
    public byte Star;
    public int Acceleratetime;
    /// <summary>The guild's level that opens it.</summary>
    public int OpenLv;
    /// <summary>The lowest <see cref="GuildPosition"/> that may come.</summary>
    public int EnterPosition;
    /// <summary>The reward that is shown.</summary>
    public int AwardID;
    /// <summary>Who waits for members in the hall.</summary>
    public int NpcID;
    [TemplateStrPool] public string Icon = "";
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    [TemplateStrPool] public string sUnits = "";

    public IReadOnlyList<WeekDayUnit> Units => field ??= TemplateRows.Inner<WeekDayUnit>(sUnits);
    public int GetKey() => Type;
}

public sealed class GuildLocalActivityData : TemplateDict<int, GuildLocalActivityTpl>
{
    static IEnumerable<GuildLocalActivityTpl> Rows => TemplateManager.GetTemplateData<GuildLocalActivityData>()?.GetData() ?? [];

    public static GuildLocalActivityTpl? GetActivityUnit(int type) => Rows.Any() ? TemplateManager.GetTemplateData<GuildLocalActivityData>()?.GetTemplate(type) : null;

    /// <summary>The plan for the week, by its days; none for an unknown activity.</summary>
    public static Dictionary<int, WeekDayUnit>? GetActivitys(int type) =>
        TemplateManager.GetTemplateData<GuildLocalActivityData>()?.GetTemplate(type, allowNull: true)?.Units.ToDictionary(static day => day.Week);

    public static List<GuildLocalActivityTpl> GetAccelerateActivitys() => [.. Rows.Where(static row => row.Acceleratetime > 0)];

    /// <summary>The activity that an NPC leads, a <see cref="GuildActivityMode"/>.</summary>
    public static int GetModeByNpcID(int npc) => Rows.FirstOrDefault(row => row.NpcID == npc)?.Type ?? (int)GuildActivityMode.NULL;

    public static int GetTotalActivityCount() => Rows.Select(static row => row.Type).DefaultIfEmpty(0).Max();
}

/// <summary>How much of something a guild can have.</summary>
public sealed class GuildNumUpperLimitTpl : ITemplate<int>
{
    public int ID, GuildBuildingLevel;
    /// <summary>A <see cref="GuildBuildingType"/>, and the <see cref="Client.GuildNumType"/> that it limits.</summary>
    public int GuildBuildType, GuildNumType;
    public int UpperLimit;

    public int GetKey() => ID;
}

public sealed class GuildNumUpperLimitData : TemplateDict<int, GuildNumUpperLimitTpl>
{
    public static int GetNumLimitByLevel(int buildingLevel, int buildingType) =>
        TemplateManager.GetTemplateData<GuildNumUpperLimitData>()?.GetData()
            .FirstOrDefault(row => row.GuildBuildingLevel == buildingLevel && row.GuildBuildType == buildingType)?.UpperLimit ?? 0;
}

/// <summary>What the office of a guild gives at a level.</summary>
public sealed class GuildOfficeConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>By this all rewards for tasks of the guild are multiplied.</summary>
    public float TaskRewardRate;

    public int GetKey() => ID;
}

public sealed class GuildOfficeConfigData : TemplateDict<int, GuildOfficeConfigTpl>;

/// <summary>What a position may do: 1 in the column of a right.</summary>
public sealed class GuildPositionConfigTpl : ITemplate<int>
{
    /// <summary>A <see cref="GuildPosition"/>.</summary>
    public int ID;
    public int p1, p2, p3, p4, p5, p6, p7, p8, p9, p10, p11, p12;

    public bool Has(GuildPriv right) => 1 == (int)right switch
    {
        1 => p1, 2 => p2, 3 => p3, 4 => p4, 5 => p5, 6 => p6, 7 => p7, 8 => p8, 9 => p9, 10 => p10, 11 => p11, 12 => p12, _ => 0,
    };

    public int GetKey() => ID;
}

public sealed class GuildPositionConfigData : TemplateDict<int, GuildPositionConfigTpl>
{
    /// <param name="position">Below 0 for somebody without a guild, who has no rights.</param>
    public static bool GetRight(int position, GuildPriv right) =>
        position >= 0 && TemplateManager.GetTemplateData<GuildPositionConfigData>()?.GetTemplate(position)?.Has(right) == true;

    public static bool GetRight(GuildPosition position, GuildPriv right) => GetRight((int)position, right);
}

/// <summary>What gear of a step is worth to the guild's warehouse.</summary>
public sealed class GuildRepertoryItemScoreTpl : ITemplate<int>
{
    public int Step;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    [TemplateStrPool] public string sUnits = "";

    public IReadOnlyList<GuildRepertoryItem> Units => field ??= TemplateRows.Inner<GuildRepertoryItem>(sUnits);
    public int GetKey() => Step;
}

public sealed class GuildRepertoryItem
{
    public int ColorLevel, Score;
}

public sealed class GuildRepertoryItemScoreData : TemplateDict<int, GuildRepertoryItemScoreTpl>
{
    public static int GetScore(int step, int colorLevel) =>
        TemplateManager.GetTemplateData<GuildRepertoryItemScoreData>()?.GetTemplate(step, allowNull: true)?.Units.FirstOrDefault(unit => unit.ColorLevel == colorLevel)?.Score ?? 0;
}

/// <summary>The salary for what a member gave to the guild last week.</summary>
public sealed class GuildSalaryConfigTpl : ITemplate<int>
{
    public int ID, MinDonate, MaxDonate;
    public int SalaryReward;

    public int GetKey() => ID;
}

public sealed class GuildSalaryConfigData : TemplateDict<int, GuildSalaryConfigTpl>
{
    /// <inheritdoc cref="TierOf"/>
    public static GuildSalaryConfigTpl? GetTier(int donated) => TemplateManager.GetTemplateData<GuildSalaryConfigData>()?.TierOf(donated);

    /// <summary>What a week's gifts have earned; none when they were too few. Who gave more than the last tier names has that one.</summary>
    public GuildSalaryConfigTpl? TierOf(int donated) =>
        GetData().FirstOrDefault(row => row.MinDonate <= donated && donated <= row.MaxDonate) ?? (GetData().LastOrDefault() is { } last && donated >= last.MaxDonate ? last : null);
}

/// <summary>How far the college lets members learn a skill.</summary>
public sealed class GuildSkillConfigTpl : ITemplate<int>
{
    /// <summary>The highest level of the skill.</summary>
    public int Level;
    public int ID, CollegeLevel, SkillID;

    public int GetKey() => ID;
}

public sealed class GuildSkillConfigData : TemplateDict<int, GuildSkillConfigTpl>
{
    /// <summary>The row that allows the skill at this level; none when the college isn't high enough.</summary>
    public static GuildSkillConfigTpl? GetTpl(int skill, int collegeLevel, int skillLevel) =>
        TemplateManager.GetTemplateData<GuildSkillConfigData>()?.GetData().FirstOrDefault(row => row.SkillID == skill && row.CollegeLevel <= collegeLevel && row.Level >= skillLevel);

    /// <summary>The highest level of a skill that a college teaches.</summary>
    public int HighestLevel(int skill, int collegeLevel) =>
        GetData().Where(row => row.SkillID == skill && row.CollegeLevel <= collegeLevel).Select(static row => row.Level).DefaultIfEmpty(0).Max();
}

public sealed class GuildSkillInfoTpl : ITemplate<int>
{
    public int SkillID;
    [TemplateStrPool] public string sIcon = "";

    public int GetKey() => SkillID;
}

public sealed class GuildSkillInfoData : TemplateDict<int, GuildSkillInfoTpl>
{
    public static GuildSkillInfoTpl? GetTpl(int skill) => TemplateManager.GetTemplateData<GuildSkillInfoData>()?.GetTemplate(skill, allowNull: true);
}

/// <summary>What it costs to raise a skill to a level.</summary>
public sealed class GuildSkillLevelUpCostTpl : ITemplate<int>
{
    public int ID, SkillID, Level;
    /// <summary>A type of currency, a colon and an amount. See <see cref="GuildPrice"/>.</summary>
    [TemplateStrPool] public string CostCapital = "";

    public int GetKey() => ID;
}

public sealed class GuildSkillLevelUpCostData : TemplateDict<int, GuildSkillLevelUpCostTpl>
{
    readonly Dictionary<(int Skill, int Level), GuildSkillLevelUpCostTpl> _byLevel = [];

    public static GuildSkillLevelUpCostTpl? GetTpl(int skill, int level) => TemplateManager.GetTemplateData<GuildSkillLevelUpCostData>()?.Find(skill, level);
    public GuildSkillLevelUpCostTpl? Find(int skill, int level) => _byLevel.GetValueOrDefault((skill, level));

    protected override void OnRowFinished(GuildSkillLevelUpCostTpl row) => _byLevel.TryAdd((row.SkillID, row.Level), row);
}

/// <summary>Prices in the tables of guilds.</summary>
public static class GuildPrice
{
    /// <summary>How much merit "6:300" asks for: it is always merit.</summary>
    public static int Amount(string price) => price.Split(':') is [_, var amount] ? TemplateUtilTools.IntParse(amount) : 0;
}
