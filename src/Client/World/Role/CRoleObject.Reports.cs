namespace Vela.Client;

public partial class CRoleObject // who plays, for those who read reports
{
    partial void SubmitRoleInfo() => Config.SetCrashReportUserInfo(Name);
}
