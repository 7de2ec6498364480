/*
 * Lists the players who ask to come and lets them be accepted or refused all together, while each
 * row answers for one. OnOpen subscribes and then queries; the list arrives in OnGuestInfoChanged,
 * which draws the rows anew, and a change of the number alone goes to OnLeftTimesChanged.
 * Accepting or refusing only sends a message; the rows change when the next list comes.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Those who would like to come to the player's wedding.</summary>
public sealed class GuestPanel : PanelLogic
{
    readonly List<GuestParam> guests = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_Agree"), OnAgree);
        BindButton(Child<Button>("btn_Refuse"), OnRefuse);
        BindButton(Child<Button>("btn_AddGuest"), GuestItem.OfferInvitations);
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
        // Anything but a list of names leaves the rows as they are; an empty list does clear them
        // and shows Nobody.
        if (args is not [List<string> askers, ..])
            return;
        OnLeftTimesChanged(args);
        guests.Clear();
        guests.AddRange(askers.Select(static name => new GuestParam { guestState = GuestParam.Asks, guestName = name }));
        Show("Nobody", guests.Count == 0);
        Child<LoopList>("scroll_Guests").Show(guests, static (GuestItem row, GuestParam guest) => row.Open([guest]));
        Role?.mPlayerMainPanel.Alive()?.ShowRedPoint(false);
    }

    public void OnLeftTimesChanged(Args? args)
    {
        // The number is the second argument, and the first may be of any type, so both events can
        // use this.
        if (args is [_, int left, ..])
            Write("txt_LeftTimes", left.ToString(CultureInfo.InvariantCulture));
    }

    public void OnAgree() => MessageHandler.OnLogicAgreeAllMarriedInviation();
    public void OnRefuse() => MessageHandler.OnLogicRejectAllMarriedInviation();
    public void OnAddGuest() => MessageHandler.OnLogicBuyInviteNum();
}
