namespace Vela.Client;

/// <summary>What the server hears of a guide. It answers by changing the role's record.</summary>
public enum GuideMsg
{
    /// <summary>It counts as finished.</summary>
    GUIDE_SUCCESS,
    /// <summary>The player has done the present step.</summary>
    GUIDE_NEXT,
    /// <summary>It begins anew.</summary>
    GUIDE_RESET,
}

public static partial class MessageHandler
{
    public static void OnLogicGuide(GuideMsg what, int guide) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUIDE, [(int)what, guide]);
}
