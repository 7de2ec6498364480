namespace Vela.RedPoint;

/// <summary>A mail wasn't read, or still holds something.</summary>
public sealed class MailTogRPNode : RedPointNode
{
    CRoleObject? _role;

    static IEnumerable<UserDelegate> NewsOf(CRoleObject? role) => role is null ? []
        : [role.updateMail, role.delectMailCallBack, role.acceptMailAttachCallBack, role.acceptAllMailAttachCallBack, role.readMailCallBack];

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        MessageHandler.OnLogicGetMailData();
        foreach (var news in NewsOf(_role))
            news.AppendCalls(OnMail);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        foreach (var news in NewsOf(_role))
            news.RemoveCalls(OnMail);
        _role = null;
    }

    void OnMail(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _role?.mMailsListData.Exists(static mail => mail.isRead == 0 || mail.HoldsThings) == true;
    }
}
