using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>The hour is theirs. Now for the guests.</summary>
public sealed class RsvtsPanel : PanelLogic
{
    string appoinatmentTime = "";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
        BindButton(uiComBind.Get<Button>("btn_Cancel"), HideSelf);
        BindButton(uiComBind.Get<Button>("btn_Guest"), () =>
        {
            UIManager.CreatePanel<IvttPanel>();
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [_, _, long begins, ..] || Role is not { } role)
            return;
        appoinatmentTime = UtilTools.ConvertLocSecsToMinute(begins);
        Follow(ShowNames, role.ChangesOf("Name"), role.ChangesOf(ObjPropDefine.PropMarryName), role.ChangesOf(ObjPropDefine.PropMarryWhishs));
        ShowNames();
        BindPhoto(uiComBind!.Get<UIImage>("img_Head1"), role.Name, null, role.job, role.sex);
        Listeners.Add(role.searchInfoDelegate, OnFound);
        MessageHandler.OnLogicSearchPlayer(role.PartnerName, MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true);
        uiComBind.Get<ItemRow>("scroll_Rewards")!.Show(GameConfigManager.GetIntVal("InvitationGift"));
    }

    void ShowNames()
    {
        uiComBind!.Get<Text>("txt_Name1")!.text = Role?.Name ?? "";
        uiComBind.Get<Text>("txt_Name2")!.text = Role?.PartnerName ?? "";
        uiComBind.Get<Text>("txt_Title")!.text = GetString("Married1", StringType.CommonLocal, [Role?.PartnerName, appoinatmentTime]);
    }

    void OnFound(Args? args)
    {
        if (Role is { } role && role.searchPlayerInfoDic.GetValueOrDefault(role.PartnerName) is { } partner)
            BindPhoto(uiComBind!.Get<UIImage>("img_Head2"), partner.name, null, partner.job, partner.sex);
    }
}
