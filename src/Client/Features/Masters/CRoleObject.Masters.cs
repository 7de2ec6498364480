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
        _asksSoon = false;
        AskSoonAboutLessons();
        maApplyRecord.RegistCallback((_, _, _) => AskSoonAboutLessons());
    }

    static bool _asksSoon;

    void AskSoonAboutLessons()
    {
        if (_asksSoon || maApplyRecord.GetData().Count == 0)
            return;
        _asksSoon = true;
        Notices.Ask(NoticeKind.Asked, static () =>
        {
            _asksSoon = false;
            ObjectManager.mRole?.AskAboutLessons();
        });
    }

    /// <summary>
    /// Somebody wants lessons, or to give some. One is asked about at a time, and another box that comes between answers nobody: then
    /// the question comes again with the next request, or in the next scene.
    /// </summary>
    void AskAboutLessons()
    {
        const string isAboutLessons = "Lessons";
        if (maApplyRecord.GetData().Values.FirstOrDefault() is not { Values.m_pValues: not null } asked || SystemPrompt.Current is { okParam: isAboutLessons })
            return;
        var (name, type) = (asked.name, asked.Type);
        var question = Local(type == MasterAprtcApplyType.MSATERAPRTC_APPLY_TYPE_BEMASTER ? "MasterWanted" : "PupilWanted", name, asked.Level);
        SystemPrompt.ShowMsgBox("LessonsTitle", question, PromptType.Style.NONE, _ => MessageHandler.OnLogicAgreeMA(name, type), isAboutLessons, _ => MessageHandler.OnLogicIgnoreMA(name, type), bSpaceCancel: false);
    }
}
