namespace Vela.Client;

/// <summary>A skill that is cast with a key, or a normal attack.</summary>
public sealed class SkillMainTpl : ITemplate<string>
{
    public const int AttackKey = 1;

    public string ID = "";
    /// <summary>1 for normal attacks, 2 to 7 for skills, 8 to sprint, 9 for the jade.</summary>
    public byte KeyCode;
    [TemplateStrPool] public string sName = "", sDesc = "", sIcon = "";
    public int ConsumeMP;
    /// <summary>0 for every job.</summary>
    public byte Job;
    public float CoolDownTime;
    [TemplateStrPool] public string sSkillFormula = "";
    public byte SkillType;
    /// <summary>The highest comes first among a job's skills.</summary>
    public int Prior;
    [TemplateStrPool] public string sPassiveSkill = "";

    public string GetKey() => ID;
}

public sealed class SkillMainData : TemplateDict<string, SkillMainTpl>
{
    readonly Dictionary<int, LinkedList<string>> skillIdMap = [], attackIdMap = [];

    public static SkillMainTpl? GetTpl(string id) => TemplateManager.GetTemplateData<SkillMainData>()?.GetTemplate(id, allowNull: true);

    /// <summary>Skills of exactly this job, those of every job stand under 0.</summary>
    public LinkedList<string>? GetSkillIdListByJob(int job) => skillIdMap.GetValueOrDefault(job);
    /// <inheritdoc cref="GetSkillIdListByJob"/>
    public LinkedList<string>? GetAttackListByJob(int job) => attackIdMap.GetValueOrDefault(job);

    public override void Init()
    {
        skillIdMap.Clear();
        attackIdMap.Clear();
        base.Init();
    }

    protected override void OnRowFinished(SkillMainTpl template)
    {
        var byJob = template.KeyCode == SkillMainTpl.AttackKey ? attackIdMap : skillIdMap;
        if (!byJob.TryGetValue(template.Job, out var ids))
            byJob[template.Job] = ids = new();
        var next = ids.First;
        while (next is not null && GetTemplate(next.Value)!.Prior >= template.Prior)
            next = next.Next;
        if (next is null)
            ids.AddLast(template.ID);
        else
            ids.AddBefore(next, template.ID);
    }
}
