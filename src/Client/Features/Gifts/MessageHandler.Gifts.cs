namespace Vela.Client;

public static partial class MessageHandler // gifts
{
    /// <summary>Gives a friend flowers. What comes of it stands in the friend's row.</summary>
    public static void OnLogicSendGift(string name, int item, int amount) => SendFriend(FriendMsg.CS_FRIEND_SEND_GIFT, WideStr.Make(name), item, amount);
}
