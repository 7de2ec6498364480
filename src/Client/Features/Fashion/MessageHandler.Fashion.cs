namespace Vela.Client;

public static partial class MessageHandler // looks
{
    const string Fine = "573";

    /// <summary>Pays for a look with what unlocks it.</summary>
    public static bool OnLogicUnLockFashion(int id) => AskForLook(C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_UNLOCK, id);

    /// <summary>Puts on a look that the role has. For a mount that means to ride.</summary>
    public static bool OnLogicEquipFashion(int id) => AskForLook(C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_PUTON, id);
    public static bool OnLogicUnloadFashion(int id) => AskForLook(C2S_Fashion_SubMsg.C2S_FASHION_SUBMSG_TAKEOFF, id);

    static bool AskForLook(C2S_Fashion_SubMsg what, int id) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_FASHION, [(int)what, id]);

    /// <summary>The time of a look is over.</summary>
    [Reply(CallbackDefine.SERVER_COSTOMMSG_FACADE)]
    static void OnMsgFashionInfoCallBack(int nid, ValueList args, object? text)
    {
        if (ObjectManager.mRole is null || args.GetInt32(0, 0) != (int)S2C_Fashion_SubMsg.S2C_FASHION_SUBMSG_VALID_TIME_END)
            return;
        var news = Local("FashionPromptDesc", GetString(args.GetInt32(1, 0), StringType.FashionName));
        Notices.Ask(NoticeKind.Happened, () => SystemPrompt.ShowMsgBox(Local("FashionPromptTitle"), news, PromptType.Style.OK, sureText: Fine), name: news);
    }
}
