/*
 * Names the kinds of private chat: Normal is 0, Friend 1.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum PrivateChatType { Normal, Friend }
}
