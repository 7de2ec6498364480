/*
 * Shows the wedding held in the role's weddingPartyParam and lets the player ask for an invitation
 * or join the party. OnOpen reads the wedding anew, writes names and time, and searches for both
 * players; OnSetMarriageCallBack binds the photos when their data arrives. The ask button works on
 * the data kept at opening.
 */
namespace Vela.Client;

/// <summary>The card of a wedding: who marries, and the way there.</summary>
public sealed class InvitationPanel : PanelLogic
{
    const int HasAsked = 160046;

    CRoleObject.WeddingPartyParam? data;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Ask"), () =>
        {
            if (data is null)
                return;
            MessageHandler.OnLogicAskMarriedInviation(data.name1, data.name2);
            SystemText.ShowNoneSystemText(HasAsked, null);
            Show("btn_Ask", false); // once is enough
        });
        BindButton(Child<Button>("btn_Join"), static () =>
        {
            Role?.mPlayerMainPanel.Alive()?.ClosePush();
            MessageHandler.OnJoinWeddingParty();
        }, coolTime: 1);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        data = Role?.weddingPartyParam;
        // Neither of the couple can ask for an invitation to their own wedding.
        Show("btn_Ask", data is not null && Role?.Name != data.name1 && Role?.Name != data.name2);
        if (data is null || Role is not { } role)
            return;
        Write("txt_Name1", data.name1);
        Write("txt_Name2", data.name2);
        Write("txt_Title", Local("683", data.name1, data.name2, UtilTools.ConverLocSecsToTime(data.weddingStartTime)));
        // Subscribed before the search is sent, so that its answer finds a listener.
        Listeners.Add(role.searchInfoDelegate, OnSetMarriageCallBack);
        MessageHandler.OnLogicSearchPlayer([data.name1, data.name2], MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true);
    }

    public void OnSetMarriageCallBack(Args? args)
    {
        if (data is null)
            return;
        // A player whose data is not there yet is passed over, and a later answer goes through
        // both names again.
        foreach (var (head, name) in (ReadOnlySpan<(string, string)>)[("img_Head1", data.name1), ("img_Head2", data.name2)])
            if (Role?.searchPlayerInfoDic.GetValueOrDefault(name) is { } player)
                BindPhoto(Child<UIImage>(head), player.name, null, player.job, player.sex);
    }
}
