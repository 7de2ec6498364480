namespace Vela.Client;

/// <summary>What a task of a pupil brings: numbers of rewards, for the pupil and for the master.</summary>
public sealed class MasterarptcTaskTpl : ITemplate<string>
{
    public int ID;
    /// <summary>The task.</summary>
    [TemplateStrPool] public string AcceptTaskID = "";
    [TemplateStrPool] public string NeedItemID = "", ApprenticeAward = "", ApprenticeEAward = "", MasterAward = "", MasterEAward = "";

    public string GetKey() => AcceptTaskID;
}

public sealed class MasterarptcTaskData : TemplateDict<string, MasterarptcTaskTpl>
{
    public static MasterarptcTaskTpl? GetTpl(int task) => TemplateManager.GetTemplateData<MasterarptcTaskData>()?.GetTemplate(task.ToString());
}

/// <summary>What both get when a pupil has nothing more to learn.</summary>
public sealed class AprtcFinishPlane : ITemplate<int>
{
    public int id, ability, finishTaskTimes, secretTimes, intimacyOfferTimes;
    [TemplateStrPool] public string aprtcAward = "", masterAward = "";

    public int GetKey() => id;
}

public sealed class AprtcFinishPlanData : TemplateDict<int, AprtcFinishPlane>;

/// <summary>What it takes to teach more pupils.</summary>
public sealed class TopMasterUnlock : ITemplate<int>
{
    public int id, ability, acceptNum, finishAsMasterNum;
    [TemplateStrPool] public string award = "";
    public int aprtcNumMax;

    public int GetKey() => id;
}

public sealed class TopMasterUnlockData : TemplateDict<int, TopMasterUnlock>;
