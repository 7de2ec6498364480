namespace Vela.Client;

public static partial class MessageHandler // downloads
{
    /// <summary>Asks for the thanks to those who have fetched all content; false when the question didn't get out.</summary>
    public static bool OnLogicGetDLCAward() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_DLC_MODULE, [(int)MessageDefine.CSDLCAward.DLC_GET_AWARD]);
}
