/*
 * Shows on the left the friends who can still be invited and on the right those who already are.
 * OnOpen subscribes and asks for the guests; each answer runs OnGuestInfoChanged, which rebuilds
 * both lists from the names received and the friend list. An invitation sent from a row therefore
 * shows only when the next answer comes.
 */
namespace Vela.Client;

/// <summary>Whom the two invite: friends on the left, guests on the right.</summary>
public sealed class IvttPanel : PanelLogic
{
    readonly List<GuestParam> leftGuests = [], rightGuests = [];
    /// <summary>How many invitations there are in all.</summary>
    int leftTimes;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(Child<Button>("btn_AddGuest"), GuestItem.OfferInvitations);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (Role is not { } role)
            return;
        Listeners.Add(role.OnGuestInfoChange, OnGuestInfoChanged);
        MessageHandler.OnLogicMarriedGuestInfo();
    }

    public void OnGuestInfoChanged(Args? args)
    {
        if (args is not [List<string> guests, ..] || Role is not { } role)
            return;
        // leftTimes keeps its value when the number is missing, and has to be set before the title
        // and hasToWait are worked out from it.
        if (args is [_, int number, ..])
            leftTimes = number;
        // With 20 invitations and 5 guests the text gets 20, 15 and 20.
        Write("txt_Title", Local("Married2", leftTimes, leftTimes - guests.Count, leftTimes));
        if (args is [_, _, long begins, ..])
            Write("Time", UtilTools.ConverLocSecsToTime(begins));
        leftGuests.Clear();
        // A friend has to wait once the guests use up the total: 20 guests of 20 set hasToWait, 19
        // do not.
        leftGuests.AddRange(role.friendRecord.GetAllFriendList().Where(friend => !guests.Contains(friend.name) && MayInvite(role, friend)).Select(friend => new GuestParam { guestName = friend.name, hasToWait = guests.Count >= leftTimes }));
        rightGuests.Clear();
        rightGuests.AddRange(guests.Select(static name => new GuestParam { guestState = GuestParam.Invited, guestName = name }));
        Show("scroll_Left", leftGuests);
        Show("scroll_Right", rightGuests);
    }

    /// <summary>Neither the two themselves, nor anybody who is too young for weddings.</summary>
    static bool MayInvite(CRoleObject role, FriendRecordItem friend) =>
        friend.name != role.Name && friend.name != role.PartnerName && PlayerMainPanel.IsOldForWeddings(friend.level);

    void Show(string list, List<GuestParam> guests)
    {
        // The list's name gives that of its empty notice: scroll_Left has scroll_LeftNone.
        Show($"{list}None", guests.Count == 0);
        Child<LoopList>(list).Show(guests, static (GuestItem row, GuestParam guest) => row.Open([guest]));
    }
}
