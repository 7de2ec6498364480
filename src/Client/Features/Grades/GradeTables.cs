namespace Vela.Client;

/// <summary>A task of a grade.</summary>
public sealed class TaskList
{
    public int TaskId;
    /// <summary>What it counts towards the grade's reward.</summary>
    public int Score;
    /// <summary>Other than 0: nothing leads there.</summary>
    public int LinkEnable;
}

/// <summary>A grade on the way up to the Keeper's chair.</summary>
public sealed class ImmortalGradeMainTpl : ITemplate<int>
{
    public int ID;
    public int RewardId;
    /// <summary>What its tasks must have counted for the reward.</summary>
    public int RewardScore;
    /// <summary>The levels from which it can open.</summary>
    public int ActiveLevel, ActiveVipLevel;
    /// <summary>Its tasks, as <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sTaskLists = "";

    public IReadOnlyList<TaskList> TaskLists => field ??= TemplateRows.Inner<TaskList>(sTaskLists);

    public int GetKey() => ID;
}

public sealed class ImmortalGradeMainData : TemplateDict<int, ImmortalGradeMainTpl>
{
    public static ImmortalGradeMainTpl? GetTpl(int id) => TemplateManager.GetTemplateData<ImmortalGradeMainData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What the Keeper must have, or could.</summary>
public sealed class GodRoadCoditionTpl : ITemplate<int>
{
    public int ID;
    /// <summary>1 a level, 2 a state of training, 3 a place among the strongest.</summary>
    public int Type;
    [TemplateStrPool] public string sValue = "", sDec = "";
    /// <summary>Where that can be reached; 0 for nowhere.</summary>
    public int FuncResID;

    public int GetKey() => ID;
}

public sealed class GodRoadCoditionData : TemplateDict<int, GodRoadCoditionTpl>;
