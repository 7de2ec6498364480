namespace Vela.Client;

public partial class CRoleObject // the guide takes a new player by the hand, step by step
{
    [RoleTable(DataViewRecordNameDefine.GuideRecordId)]
    public GuideRecordData guideRecordData { get; } = new();

    /// <summary>The steps that run, by guide and step: "7_2".</summary>
    public DictionaryEx<string, GuideStepContainer> doingGuides { get; } = new();

    public static string BuildGuideKey(GuideRecordItem row) => BuildGuideKey(row.guideID, row.guideStep);
    public static string BuildGuideKey(GuideStepTpl step) => BuildGuideKey(step.GuideID, step.Index);
    static string BuildGuideKey(int guide, int step) => $"{guide}_{step}";

    partial void RegistGuideEvents()
    {
        guideRecordData.RegistCallback(OnGuideDataAdd);
        guideRecordData.RegistCallback(OnGuideDataRemove);
        guideRecordData.onGuideRecordDataClear.AppendCalls(OnGuideDataClear);
    }

    partial void UnRegistGuideEvents()
    {
        guideRecordData.UnRegistCallback(OnGuideDataAdd);
        guideRecordData.UnRegistCallback(OnGuideDataRemove);
        guideRecordData.onGuideRecordDataClear.RemoveCalls(OnGuideDataClear);
    }

    /// <summary>A guide begins, or goes on to another step.</summary>
    void OnGuideDataAdd(RecordMode mode, int key, GuideRecordItem item)
    {
        if (mode == RecordMode.UPDATE)
            EndStepOf(item.guideID);
        else if (mode != RecordMode.ADD || item.guideStep != 1)
            return; // broken off some time: see CheckGuideStep
        BeginStep(item);
    }

    void BeginStep(GuideRecordItem item)
    {
        var name = BuildGuideKey(item);
        if (!doingGuides.ContainsKey(name) && GuideData.GetStep(item.guideID, item.guideStep) is { } step)
            doingGuides[name] = new(step, () => MessageHandler.OnLogicGuide(GuideMsg.GUIDE_NEXT, step.GuideID));
    }

    /// <summary>A death or the end of another guide has closed the panel: what that broke off is told and framed again.</summary>
    void GoOnWithGuides()
    {
        foreach (var item in guideRecordData.GetData().Values.ToArray())
            if (doingGuides.ContainsKey(BuildGuideKey(item)))
            {
                EndStep(BuildGuideKey(item));
                BeginStep(item);
            }
    }

    void EndStepOf(int guide)
    {
        if (doingGuides.mList.Find(key => GuideOf(key) == guide) is { } running)
            EndStep(running);
    }

    static int GuideOf(string key) => int.Parse(key.Split('_')[0]);

    void EndStep(string key)
    {
        if (!doingGuides.TryGetValue(key, out var step))
            return;
        doingGuides.Remove(key);
        step.OnRemove();
    }

    void OnGuideDataRemove(RecordMode mode, int key, GuideRecordItem item)
    {
        if (mode == RecordMode.REMOVE)
            EndSteps(running => running == BuildGuideKey(item));
    }

    void OnGuideDataClear(Args? args) => EndSteps(running => !guideRecordData.HasKey(GuideOf(running)));

    void EndSteps(Predicate<string> which)
    {
        var over = doingGuides.mList.FindAll(which);
        over.ForEach(EndStep);
        if (over.Count > 0)
            GoOnWithGuides();
    }

    /// <summary>Guides that were broken off begin anew, or are over.</summary>
    partial void CheckGuideStep()
    {
        foreach (var item in guideRecordData.GetData().Values.ToArray())
            if (item.guideStep != 1 && GuideData.GetStep(item.guideID, item.guideStep) is { } step)
                MessageHandler.OnLogicGuide(step.DontReset == 1 ? GuideMsg.GUIDE_RESET : GuideMsg.GUIDE_SUCCESS, item.guideID);
    }

    partial void FindGuideStep(ref bool isGuided) => isGuided = doingGuides.Count > 0;
}
