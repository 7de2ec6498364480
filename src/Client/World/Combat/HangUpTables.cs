namespace Vela.Client;

/// <summary>Which kinds of skills a role may use while it fights by itself, by how well it is.</summary>
public sealed class NpcSkilUseLogicTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The rows of a rule belong together; a <see cref="RoleConfigTpl.AiRule"/> names it.</summary>
    public int RuleID;
    /// <summary>Shares of the health, from 0 to 1, both included.</summary>
    public float MinHPercent, MaxHPPercent = 1;
    /// <summary>Kinds of skills, separated by ",". Their order doesn't matter: the job's skills have one.</summary>
    [TemplateStrPool] public string sPriorOrder = "";

    /// <summary><see cref="sPriorOrder"/>, taken apart.</summary>
    public byte[] SkillTypes => field ??= [.. sPriorOrder.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static kind => (byte)TemplateUtilTools.IntParse(kind))];

    public int GetKey() => ID;
}

public sealed class NpcSkilUseLogicData : TemplateDict<int, NpcSkilUseLogicTpl>
{
    readonly Dictionary<int, List<NpcSkilUseLogicTpl>> logicMap = [];

    public static NpcSkilUseLogicTpl? GetTpl(int id) => TemplateManager.GetTemplateData<NpcSkilUseLogicData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The rows of a rule, in their order.</summary>
    public static List<NpcSkilUseLogicTpl>? GetLogicMap(int ruleId) => TemplateManager.GetTemplateData<NpcSkilUseLogicData>()?.logicMap.GetValueOrDefault(ruleId);

    public override void Init()
    {
        logicMap.Clear();
        base.Init();
    }

    protected override void OnRowFinished(NpcSkilUseLogicTpl row)
    {
        if (!logicMap.TryGetValue(row.RuleID, out var rule))
            logicMap[row.RuleID] = rule = [];
        rule.Add(row);
    }
}

/// <summary>A place where a role does well to fight.</summary>
public sealed class HangUpPointTpl : ITemplate<int>
{
    public int ID;
    [TemplateReference(typeof(SceneData))] public int SceneID;
    /// <summary>"x,y,z"</summary>
    public string Position = "";

    public Vector3 PositionVec => TemplateUtilTools.ParseVector3(Position);

    public int GetKey() => ID;
}

public sealed class HangUpPointData : TemplateDict<int, HangUpPointTpl>
{
    public static List<HangUpPointTpl> GetPointsByScene(int sceneID) =>
        [.. TemplateManager.GetTemplateData<HangUpPointData>()?.GetAll().Where(point => point.SceneID == sceneID) ?? []];
}

/// <summary>How a job fights by itself.</summary>
public sealed class HangUpSkillSetting : ITemplate<int>
{
    /// <summary>The job.</summary>
    public int ID;
    public float FindingDis, AttackDis;
    /// <summary>A dash reaches so much farther than an attack.</summary>
    public float SprintDis;
    /// <summary>Seconds that its phases last.</summary>
    public float Idle_Timer, Move_Timer, Finding_Timer, Fight_Timer, Sleep_Timer;
    /// <summary>Skills as "id:kind:priority:delay:reach:dash", separated by ";".</summary>
    public string sHangUpList = "";

    public float MaxAttack => AttackDis + SprintDis;
    public IReadOnlyList<HangUpSkillInfo> hangUpList => field ??= [.. sHangUpList.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(HangUpSkillInfo.Parse)];

    public int GetKey() => ID;
}

public sealed record HangUpSkillInfo(string id, int skillT, int priority, float combo_delay, float iUseDist, float sprintDis)
{
    public float MaxAttackDis => iUseDist + sprintDis;
    public bool Cast(float distance) => distance <= MaxAttackDis;

    internal static HangUpSkillInfo Parse(string text)
    {
        var parts = text.Split(':');
        float Number(int i) => TemplateUtilTools.FloatParse(parts.ElementAtOrDefault(i));
        return new(parts[0], (int)Number(1), (int)Number(2), Number(3), Number(4), Number(5));
    }
}

public sealed class HangUpSkillSettingData : TemplateDict<int, HangUpSkillSetting>;
