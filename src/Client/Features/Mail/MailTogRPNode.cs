/*
 * Judges the mail's red point by going through the role's whole list, and on start asks the server
 * about unread mail, whose answer makes MessageHandler request that list.
 */
namespace Vela.RedPoint;

/// <summary>A mail wasn't read, or still holds something.</summary>
public sealed class MailTogRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [role.updateMail, role.delectMailCallBack, role.acceptMailAttachCallBack, role.acceptAllMailAttachCallBack, role.readMailCallBack];

    protected override bool IsRed(CRoleObject role) => role.mMailsListData.Exists(static mail => mail.isRead == 0 || mail.HoldsThings);

    public override void OnInit()
    {
        base.OnInit();
        MessageHandler.OnLogicGetMailData();
    }
}
