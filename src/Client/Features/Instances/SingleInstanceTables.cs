namespace Vela.Client;

/// <summary>A place that one player has alone for a while.</summary>
public abstract class SingleZoneDataBase : ITemplate<int>
{
    public int ID;
    /// <summary>Texts that tell how it goes there; 0 for none.</summary>
    public byte Tips1, Tips2;
    public float Ratio;
    /// <summary>From this level on the reward can be had without the way.</summary>
    public int SweepLv;
    /// <summary>What that costs, "id:count".</summary>
    [TemplateStrPool] public string Icon = "", SweepItem = "";
    /// <summary>Who has to be beaten, "npc:count,npc:count".</summary>
    [TemplateStrPool] public string sNpcCount = "";
    /// <summary>Seconds.</summary>
    public int FightTime;

    public int GetKey() => ID;
}

public abstract class SingleZoneTpl : SingleZoneDataBase
{
    public int OpenLv;
    /// <summary>How often a day it costs nothing.</summary>
    public int FreeChance;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    [TemplateStrPool] public string sScenePic = "";
    /// <summary>Where the role goes at first, a row of <see cref="TargetPositionData"/>.</summary>
    public int NpcPos;
    public int TeramType, RewardID;
    /// <summary>Its row in the list of the day.</summary>
    public int EventEntranceID;
    /// <summary>What it takes to go in, "id:count,id:count".</summary>
    [TemplateStrPool] public string sConsumItem = "";
}

public sealed class GoldCoppyConfigTpl : SingleZoneTpl
{
    public int NpcNum;
}

public sealed class BeautyCoppyConfigTpl : SingleZoneTpl
{
    public int NpcNum;
}

public sealed class StarsCoppyConfigTpl : SingleZoneTpl;

/// <summary>What the game's first vaults had in common; the later ones have tables of their own.</summary>
public sealed class SingleCoppyConfigTpl : ITemplate<int>
{
    public int ID, OpenLevel, FreeChance;
    [TemplateStrPool] public string sScenePic = "";
    public int SceneID, NpcPos;
    [TemplateStrPool] public string sBorn = "", sCreatorID = "";
    public int NpcNum, FightTime;
    [TemplateStrPool] public string sInitCaptial = "", sDesc = "", sEventName = "";
    public int EventRule, TeramType, RewardID, EventEntranceID;

    public int GetKey() => ID;
}

public sealed class SingleCoppyConfigData : TemplateDict<int, SingleCoppyConfigTpl>
{
    public static SingleCoppyConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SingleCoppyConfigData>()?.GetTemplate(id, allowNull: true);
}

public sealed class GoldCoppyConfigData : TemplateDict<int, GoldCoppyConfigTpl>
{
    public static GoldCoppyConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<GoldCoppyConfigData>()?.GetTemplate(id, allowNull: true);
}

public sealed class BeautyCoppyConfigData : TemplateDict<int, BeautyCoppyConfigTpl>
{
    public static BeautyCoppyConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<BeautyCoppyConfigData>()?.GetTemplate(id, allowNull: true);
}

public sealed class StarsCoppyConfigData : TemplateDict<int, StarsCoppyConfigTpl>
{
    public static StarsCoppyConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<StarsCoppyConfigData>()?.GetTemplate(id, allowNull: true);
}

public sealed class SingleCopyBuyChallengeData : TemplateDict<int, TeamInsBuyChallengeTpl>
{
    /// <inheritdoc cref="TeamInsBuyChallengeTpl.GetCost"/>
    public static int GetCost(int type, int time) => TemplateManager.GetTemplateData<SingleCopyBuyChallengeData>()?.GetTemplate(type, allowNull: true)?.GetCost(time) ?? 0;
}

/// <summary>Activities of the day by which pages name adventures.</summary>
public enum DailyActivityType { ExpTeamZone = 29, GodTeamZone = 33, CoupleTeamZone = 35, BaptiseZone = 37 }
