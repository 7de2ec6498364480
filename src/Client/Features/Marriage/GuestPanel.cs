using System.Globalization;

namespace Vela.Client;

/// <summary>Those who would like to come to the player's wedding.</summary>
public sealed class GuestPanel : PanelLogic
{
    readonly List<GuestParam> guests = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("btn_Close"), HideSelf);
        BindButton(uiComBind.Get<Button>("btn_Agree"), OnAgree);
        BindButton(uiComBind.Get<Button>("btn_Refuse"), OnRefuse);
        BindButton(uiComBind.Get<Button>("btn_AddGuest"), GuestItem.OfferInvitations);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.OnGuestListChange, OnGuestInfoChanged);
        Listeners.Add(role.OnGuestInfoChange, OnLeftTimesChanged);
        MessageHandler.OnLogicQueryMarriedInviation();
    }

    public void OnGuestInfoChanged(Args? args)
    {
        if (args is not [List<string> askers, ..])
            return;
        OnLeftTimesChanged(args);
        guests.Clear();
        guests.AddRange(askers.Select(static name => new GuestParam { guestState = GuestParam.Asks, guestName = name }));
        uiComBind!.Get<SceneObject>("Nobody")!.SetActive(guests.Count == 0);
        ShowRows<GuestItem>(uiComBind.Get<LoopList>("scroll_Guests"), uiComBind.Get<SceneObject>("Prefab_GuestItem"), guests.Count, (row, index) =>
        {
            if (index < guests.Count)
                row.Open([guests[index]]);
        });
        Role?.mPlayerMainPanel.Alive()?.ShowRedPoint(false);
    }

    public void OnLeftTimesChanged(Args? args)
    {
        if (args is [_, int left, ..])
            uiComBind!.Get<Text>("txt_LeftTimes")!.text = left.ToString(CultureInfo.InvariantCulture);
    }

    public void OnAgree() => MessageHandler.OnLogicAgreeAllMarriedInviation();
    public void OnRefuse() => MessageHandler.OnLogicRejectAllMarriedInviation();
    public void OnAddGuest() => MessageHandler.OnLogicBuyInviteNum();
}
