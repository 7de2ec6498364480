namespace Vela.Client;

/// <summary>A rebirth. The first row of the table stands for those who weren't reborn yet.</summary>
public sealed class RebirthMainTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The gold for each task that the player leaves to others.</summary>
    public int ConsumCapital;
    /// <summary>Its tasks in their order, separated by commas.</summary>
    [TemplateStrPool] public string sTaskID = "";
    /// <summary>The wheel behind whoever was reborn.</summary>
    public int ShowID;
    /// <summary>The passive skills that come with it, for each job.</summary>
    [TemplateStrPool] public string sAddSkill1 = "", sAddSkill2 = "", sAddSkill3 = "", sAddSkill4 = "", sAddSkill5 = "";
    /// <summary>New looks: hair, clothes and weapon, separated by semicolons, and of each one for every job, separated by commas.</summary>
    [TemplateStrPool] public string sAddFashion = "";
    public int RewardID;
    [TemplateStrPool] public string sIcon1 = "", sIcon2 = "";
    /// <summary>Packs, one for each task; the last is what the rebirth gives for good.</summary>
    [TemplateStrPool] public string sPropPackage = "";
    /// <summary>The text that names the look.</summary>
    [TemplateStrPool] public string sSuit = "";

    public int[] Tasks => Numbers(sTaskID);
    public int[] Packs => Numbers(sPropPackage);
    public int FullPack => Packs.LastOrDefault();

    /// <param name="job">From 1 to 5; others get none.</param>
    public int[] SkillsFor(int job) => Numbers(job switch { 1 => sAddSkill1, 2 => sAddSkill2, 3 => sAddSkill3, 4 => sAddSkill4, 5 => sAddSkill5, _ => "" });

    /// <summary>What this job gets of each kind; 0 for nothing.</summary>
    public (ushort Hair, ushort Cloth, ushort Weapon) LooksFor(int job)
    {
        var groups = sAddFashion.Split(';');
        ushort Of(int group) => ushort.TryParse(groups.ElementAtOrDefault(group)?.Split(',').ElementAtOrDefault(job - 1), out var look) ? look : (ushort)0;
        return (Of(0), Of(1), Of(2));
    }

    static int[] Numbers(string list) => list.Length == 0 ? [] : [.. list.Split(',').Select(static text => TemplateUtilTools.IntParse(text))];

    public int GetKey() => ID;
}

/// <summary>Where a role is on its way to a rebirth.</summary>
/// <param name="Task">The one that it has or, before it began, the first.</param>
/// <param name="Step">From 0; -1 before it began.</param>
/// <param name="Left">Tasks still to do, this one included.</param>
public readonly record struct RebirthStep(int Task, int Step, int Left);

public sealed class RebirthMainData : TemplateDict<int, RebirthMainTpl>
{
    public static RebirthMainTpl? GetTpl(int id) => TemplateManager.GetTemplateData<RebirthMainData>()?.GetTemplate(id, allowNull: true);

    /// <summary>Panel and server ask the same.</summary>
    public static RebirthStep StepOf(RebirthMainTpl rebirth, Predicate<int> hasTask)
    {
        var tasks = rebirth.Tasks;
        var step = Array.FindIndex(tasks, hasTask);
        return step < 0 ? new(tasks.FirstOrDefault(), -1, 0) : new(tasks[step], step, tasks.Length - step);
    }
}
