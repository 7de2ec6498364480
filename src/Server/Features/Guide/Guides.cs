using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // the guides that show it the game, step by step
{
    const string GuideRecord = DataViewRecordNameDefine.GuideRecordId;
    const int StepColumn = 1;

    [Schema]
    static void DeclareGuides(ServerSchema schema) => schema.AddRecord(GuideRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PrepareGuides() => _ = Record(GuideRecord);

    [Request(CustomHeader.CLIENT_CUSTOMMSG_GUIDE)]
    void OnGuide(ValueList args)
    {
        var guide = args.GetInt32(1, 0);
        if (FindRow(Record(GuideRecord), guide) is not (>= 0 and var row))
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
    }

    /// <summary>A guide begins, goes on, or ends where it has no such step.</summary>
    void GoToStep(int guide, int step)
    {
        var (guides, row) = (Record(GuideRecord), FindRow(Record(GuideRecord), guide));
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
