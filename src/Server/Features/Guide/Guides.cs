using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // the guides that show it the game, step by step
{
    const string GuideRecord = DataViewRecordNameDefine.GuideRecordId;
    const string GuidesBegun = "GuidesBegun";
    const int StepColumn = 1;
    const int FirstTask = 21001;
    const int FirstSkills = 2; // besides those that the attack is made of
    const int BesideDraughts = 2;

    /// <summary>What newcomers are shown once, and when.</summary>
    static readonly (int Guide, Func<Player, bool> IsDue)[] Guides =
    [
        (FirstTask, static _ => true), // walking, looking around, the first task
        (21002, static player => player.HasNewGear), // the bag
        (21003, static player => player.Skills.Items.Count(static skill => IsOnOwnButton(skill.Text("Config"))) >= FirstSkills), // aiming
    ];

    [Schema]
    static void DeclareGuides(ServerSchema schema)
    {
        schema.AddRecord(GuideRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);
        schema.KeepProperty(GuidesBegun);
    }

    [Entering]
    void PrepareGuides() => _ = Record(GuideRecord);

    /// <summary>Something to wear where it has nothing yet, in the slot at which the guide points.</summary>
    bool HasNewGear => Bag[BesideDraughts] is { } item && Enumerable.Range(1, Worn.Capacity).Any(position => Worn[position] is null && CanWear(item, position));

    /// <summary>The first three skills of a job are the parts of its attack.</summary>
    static bool IsOnOwnButton(string skill) => skill is [_, '2', ..];

    /// <summary>The next guide waits for the end of a fight, or of death.</summary>
    bool _guideWaits;

    /// <summary>One after the other, and none in a fight, with a beast that is about to leap, or over a fallen role.</summary>
    void BeginNextGuide()
    {
        const double patience = 2;
        if (!IsNewcomer || !IsReady || _guideWaits || Record(GuideRecord).GetRowCount() > 0)
            return;
        if (IsDead || Object.Int("FightState") == 1 || Room!.Actors.OfType<Npc>().Any(npc => npc.IsAfter(this)))
        {
            _guideWaits = true;
            World.After(patience, () =>
            {
                _guideWaits = false;
                BeginNextGuide();
            });
            return;
        }
        var begun = Object.Text(GuidesBegun).Split(',');
        foreach (var (guide, isDue) in Guides)
            if (!begun.Contains(guide.ToString()) && isDue(this))
            {
                Object.Set(GuidesBegun, string.Join(',', [.. begun, guide.ToString()]));
                GoToStep(guide, 1);
                return;
            }
    }

    [Ready]
    void GuideOnArrival()
    {
        if (!SeesFilmOfScene)
            BeginNextGuide();
    }

    [Deed]
    void GuideAfter(TaskDone task) => BeginNextGuide();

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUIDE)]
    void OnGuide(ValueList args)
    {
        var guide = args.GetInt32(1, 0);
        if (Record(GuideRecord).FindRow(guide) is not (>= 0 and var row))
            return;
        switch ((GuideMsg)args.GetInt32(0, -1))
        {
            case GuideMsg.GUIDE_NEXT:
                GoToStep(guide, Record(GuideRecord).GetRow(row)!.GetInt32(StepColumn, 0) + 1);
                break;
            case GuideMsg.GUIDE_RESET:
                GoToStep(guide, 0); // its client notices nothing when it is at the first step already
                GoToStep(guide, 1);
                break;
            case GuideMsg.GUIDE_SUCCESS:
                GoToStep(guide, 0);
                break;
        }
        if (guide != FirstTask) // whoever has just been sent on his way isn't held up
            BeginNextGuide();
    }

    /// <summary>How far the player is in the fight that a story may begin with. None does so far.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_STARTSCENE)]
    void OnStartScene(ValueList args) { }

    /// <summary>A guide begins, goes on, or ends where it has no such step.</summary>
    void GoToStep(int guide, int step)
    {
        var (guides, row) = (Record(GuideRecord), Record(GuideRecord).FindRow(guide));
        if (World.Tables.Get<GuideData>().Query(one => one.GuideID == guide && one.Index == step) is null)
        {
            if (row >= 0)
                guides.DeleteRow(row);
        }
        else if (row >= 0)
            guides.SetInt(row, StepColumn, step);
        else
            guides.AddRow(guide, step);
    }

    [Command("guide ID [STEP]")]
    void GuideByLine(int guide, int step = 1) => GoToStep(guide, step);
}
