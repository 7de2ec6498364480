/*
 * Draws one guest row and turns its two buttons into messages to the server. OnOpen keeps the
 * GuestParam it is given, and the clicks read the state from there, so one row class serves
 * friends, invited guests and askers. Accepting, inviting and refusing carry only the guest's
 * name.
 */
namespace Vela.Client;

/// <summary>A line in a list of guests.</summary>
public sealed class GuestParam
{
    public const int Friend = 0, Invited = 1, Asks = 2;

    /// <summary>One of the three above.</summary>
    public int guestState;
    public string guestName = "";
    /// <summary>No invitation is left for a friend.</summary>
    public bool hasToWait;
}

/// <summary>Somebody who can be invited, is invited, or would like to be.</summary>
public sealed class GuestItem : SubPanelLogic
{
    public GuestParam? data { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Apply"), OnApply);
        // Rows without a refuse button are allowed, so this one is looked up with ChildIfAny here
        // and in OnOpen.
        BindButton(ChildIfAny<Button>("btn_Refuse"), OnRefuse);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Without a GuestParam the row keeps its former guest and texts.
        if (args is not [GuestParam guest, ..])
            return;
        data = guest;
        Write("txt_Name", guest.guestName);
        Show("btn_Apply", guest.guestState != GuestParam.Invited);
        Child<Button>("btn_Apply").ShowReady(!guest.hasToWait);
        ChildIfAny<Button>("btn_Refuse").Alive()?.sceneObject.SetActive(guest.guestState == GuestParam.Asks);
    }

    public void OnApply()
    {
        if (data is not { } guest)
            return;
        // The same button answers an asker but invites anybody else; for an Invited guest OnOpen
        // hides it.
        if (guest.guestState == GuestParam.Asks)
            MessageHandler.OnLogicAgreeMarriedInviation(guest.guestName);
        else
            MessageHandler.OnLogicInviteMarriedGuest(guest.guestName);
    }

    public void OnRefuse()
    {
        if (data is { guestState: GuestParam.Asks } guest)
            MessageHandler.OnLogicRejectMarriedInviation(guest.guestName);
    }

    /// <summary>Offers more invitations, wherever guests are listed.</summary>
    internal static void OfferInvitations() =>
        SystemPrompt.ShowMsgBox("", Local("676", MarriageRules.InvitationsPrice), PromptType.Style.CANCEL_OK, static _ =>
        {
            // With no Role the result is null rather than true, so nothing is bought.
            if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, MarriageRules.InvitationsPrice, jumpTo: true, completeCallBack: null, showTip: true) == true)
                MessageHandler.OnLogicBuyInviteNum();
        });
}
