namespace Vela.Client;

/// <summary>An adventure for a team.</summary>
public class TeamInstaceTpl : ITemplate<int>
{
    public int ID;
    public int OpenLevel;
    /// <summary>The target that a team for it has.</summary>
    public int TeamType;
    /// <summary>How often a day it costs nothing.</summary>
    public int FreeTime;
    public int RewardID;

    public int GetKey() => ID;
}

/// <summary>One that goes from stage to stage.</summary>
public class TeamInstaceStagesTpl : TeamInstaceTpl
{
    /// <summary>So many of one kind have to be beaten.</summary>
    public sealed class Stage
    {
        public int Monser, MonsterNum;
        public string LevelTime = "";
    }

    public sealed class Stages(IReadOnlyList<Stage> stages)
    {
        public IReadOnlyList<Stage> StageInfos => stages;
        Dictionary<int, Stage> StageDictionary => field ??= stages.ToDictionary(static stage => stage.Monser);

        public Stage? GetStageByID(int id) => StageDictionary.GetValueOrDefault(id);
    }

    [TemplateReference(typeof(SceneData))] public int SceneID;
    public int MaxState;
    /// <summary>Seconds until it is over.</summary>
    public int FightTime;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sStageInfos = "";

    /// <summary>Only the first list counts.</summary>
    public IReadOnlyList<Stages> StageInfos => field ??= [new(TemplateRows.Inner<Stage>(sStageInfos))];

    public int MaxStage => GetStages().Count;
    public IReadOnlyList<Stage> GetStages() => StageInfos[0].StageInfos;

    /// <summary>By what has to be beaten there.</summary>
    public Stage? GetStageByID(int id) => StageInfos[0].GetStageByID(id);
}

public sealed class TeamInstaceBossTpl : TeamInstaceStagesTpl
{
    public int NpcID;
    [TemplateStrPool] public string sLevelReward = "", sScenePic = "", Icon = "";
}

public sealed class TeamInstaceDemonTpl : TeamInstaceStagesTpl
{
    public int NpcID;
    [TemplateStrPool] public string sScenePic = "";
}

public sealed class TeamInstaceKnowledgeTpl : TeamInstaceStagesTpl
{
    [TemplateStrPool] public string sLevelReward = "";
}

public class TeamInstaceExpTpl : TeamInstaceTpl
{
    public int Reward, ActivityID, Power;
    [TemplateStrPool] public string Icon = "";
}

public sealed class TeamInstaceCoupleTpl : TeamInstaceExpTpl
{
    /// <summary>How many the two are to beat.</summary>
    public int KillNum;
}

public sealed class TeamInstaceBossData : TemplateDict<int, TeamInstaceBossTpl>
{
    /// <summary>A trial, or a secret place.</summary>
    public static TeamInstaceBossTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TeamInstaceBossData>()?.GetTemplate(id, allowNull: true) ?? TeamSecretData.GetTpl(id);
}

public sealed class TeamInstaceDemonData : TemplateDict<int, TeamInstaceDemonTpl>
{
    public static TeamInstaceDemonTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TeamInstaceDemonData>()?.GetTemplate(id, allowNull: true);
}

public sealed class TeamInstaceKnowledgeData : TemplateDict<int, TeamInstaceKnowledgeTpl>
{
    public static TeamInstaceKnowledgeTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TeamInstaceKnowledgeData>()?.GetTemplate(id, allowNull: true);
}

public sealed class TeamInstaceExpData : TemplateDict<int, TeamInstaceExpTpl>;
public sealed class TeamInstaceGodData : TemplateDict<int, TeamInstaceBossTpl>;
public sealed class TeamInstaceCoupleData : TemplateDict<int, TeamInstaceCoupleTpl>;

/// <summary>Where the role finds what a stage asks for.</summary>
public sealed class TeamInstanceStageTpl : ITemplate<int>
{
    public int ID;
    [TemplateStrPool] public string sTargetPosPath = "", sStageNum = "";

    public int GetKey() => ID;
}

public sealed class TeamInstanceStageData : TemplateDict<int, TeamInstanceStageTpl>
{
    public static TeamInstanceStageTpl? GetTpl(int id) => TemplateManager.GetTemplateData<TeamInstanceStageData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What it costs to go once more on the same day.</summary>
public sealed class TeamInsBuyChallengeTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The kind of adventure: a <see cref="TeamInstanceType"/>, or a <see cref="SingleCoppyType"/> in the table for those.</summary>
    public int Type;
    /// <summary>Gold for the first time, the second and so on: "10,20,50".</summary>
    [TemplateStrPool] public string sGold = "";

    public int GetKey() => Type;

    /// <param name="time">From 1.</param>
    /// <returns>0 for a time that isn't for sale.</returns>
    public int GetCost(int time) => UtilTools.IntParse(sGold.Split(',').ElementAtOrDefault(time - 1));
}

public sealed class TeamInsBuyChallengeData : TemplateDict<int, TeamInsBuyChallengeTpl>
{
    /// <inheritdoc cref="TeamInsBuyChallengeTpl.GetCost"/>
    public static int GetCost(int type, int time) => TemplateManager.GetTemplateData<TeamInsBuyChallengeData>()?.GetTemplate(type, allowNull: true)?.GetCost(time) ?? 0;
}

/// <summary>What it costs to be encouraged, and how often one can be.</summary>
public sealed class TeamInsBuyEncourageTpl : ITemplate<int>
{
    public int ID;
    /// <summary>A <see cref="TeamInstanceType"/>.</summary>
    public int Type;
    public int MaxBuyNum, UseCopperNum, CopperPrice, GoldPrice;
    [TemplateStrPool] public string sEncourageBuff = "";

    public int GetKey() => Type;
}

public sealed class TeamInsBuyEncourageData : TemplateDict<int, TeamInsBuyEncourageTpl>;
