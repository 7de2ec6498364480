using static Vela.Client.MessageDefine;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class CRoleObject // its master or its pupils
{
    [RoleTable(DataViewRecordNameDefine.MasterRecordId)]
    public MasterRecordData masterRecord { get; } = new();

    [RoleTable(DataViewRecordNameDefine.ApprenticeRecordId)]
    public ApprenticRecordData apprenticRecord { get; } = new();

    [RoleTable(DataViewRecordNameDefine.MARecommdRecordId)]
    public MARecommdRecordData maRecommdRecord { get; } = new();

    [RoleTable(DataViewRecordNameDefine.MATaskRecordId)]
    public MATaskRecordData maTaskRecord { get; } = new();

    [RoleTable(DataViewRecordNameDefine.MAApplyRecordId)]
    public MAApplyRecordData maApplyRecord { get; } = new();

    public TopTeacherRecordData onTopTeacherRecordData { get; } = new();

    partial void OnRoleReadyMasters()
    {
        foreach (var asked in maApplyRecord.GetData().Values.ToArray())
            AnswerAboutLessons(asked);
        maApplyRecord.RegistCallback(static (mode, _, asked) =>
        {
            if (mode == RecordMode.ADD)
                AnswerAboutLessons(asked);
        });
    }

    /// <summary>Somebody wants lessons, or to give some. Who doesn't answer now is asked again in the next scene.</summary>
    static void AnswerAboutLessons(MAApplyItem asked)
    {
        var (name, type) = (asked.name, asked.Type);
        var question = GetString(type == MasterAprtcApplyType.MSATERAPRTC_APPLY_TYPE_BEMASTER ? "MasterWanted" : "PupilWanted", StringType.CommonLocal, [name, asked.Level]);
        SystemPrompt.ShowMsgBox("", question, PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicAgreeMA(name, type), null, _ => MessageHandler.OnLogicIgnoreMA(name, type), bSpaceCancel: false);
    }
}
