/*
 * Tells the player that the hour is reserved, shows the couple, and leads on to IvttPanel for the
 * guests. Whoever opens it passes the beginning as the third value. The partner's picture comes
 * later: OnOpen starts a player search, and OnFound takes the result from the role.
 */
namespace Vela.Client;

/// <summary>The hour is theirs. Now for the guests.</summary>
public sealed class RsvtsPanel : PanelLogic
{
    string appoinatmentTime = "";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Cancel"), HideSelf);
        BindButton(Child<Button>("btn_Guest"), () =>
        {
            UIManager.CreatePanel<IvttPanel>();
            HideSelf();
        });
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The pattern wants a long; an int in that place doesn't match, and the rest of the panel
        // stays unfilled.
        if (showParams is not [_, _, long begins, ..] || Role is not { } role)
            return;
        // Set before ShowNames, which puts it in the title, and kept in a field because ShowNames
        // runs again when a name changes.
        appoinatmentTime = UtilTools.ConvertLocSecsToMinute(begins);
        Follow(ShowNames, role.ChangesOf("Name"), role.ChangesOf(ObjPropDefine.PropMarryName), role.ChangesOf(ObjPropDefine.PropMarryWhishs));
        ShowNames();
        BindPhoto(Child<UIImage>("img_Head1"), role.Name, null, role.job, role.sex);
        Listeners.Add(role.searchInfoDelegate, OnFound);
        MessageHandler.OnLogicSearchPlayer(role.PartnerName, MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true);
        Child<ItemRow>("scroll_Rewards").Show(GameConfigManager.GetIntVal("InvitationGift"));
    }

    void ShowNames()
    {
        Write("txt_Name1", Role?.Name ?? "");
        Write("txt_Name2", Role?.PartnerName ?? "");
        Write("txt_Title", Local("Married1", Role?.PartnerName, appoinatmentTime));
    }

    void OnFound(Args? args)
    {
        // Looked up by the partner's name instead of read from the arguments; if the partner isn't
        // among those found, the picture stays as it is.
        if (Role is { } role && role.searchPlayerInfoDic.GetValueOrDefault(role.PartnerName) is { } partner)
            BindPhoto(Child<UIImage>("img_Head2"), partner.name, null, partner.job, partner.sex);
    }
}
