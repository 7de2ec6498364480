namespace Vela.Client;

public static partial class MessageHandler // runes
{
    static bool SendRune(C2SRuneSubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_RUNE, [(int)what, .. args]);

    /// <summary>Puts a rune of the bag into a place, from 1; one that is there comes back.</summary>
    public static void OnLogicDressPattern(int itemIdx, int patternIdx) =>
        OnLogicMoveItem(DataViewRecordNameDefine.VIEWPORT_RUNE_BOX, itemIdx, DataViewRecordNameDefine.VIEWPORT_RUNE, patternIdx);

    public static void OnLogicUpPattern(int pos) => SendRune(C2SRuneSubMsg.C2S_RUNE_SUB_MSG_LEVEL_UP, pos);

    /// <summary>Takes runes apart.</summary>
    /// <param name="varList">How many, and their places in the bag. The caller gives it back.</param>
    public static void OnLogicUseSelectedItem(ValueList varList) => SendRune(C2SRuneSubMsg.C2S_RUNE_SUB_MSG_DECOMPOSE, varList);

    /// <summary>Merges two runes of the bag.</summary>
    /// <param name="configId">The recipe.</param>
    public static void OnLogicComposepattern(int configId, int firstIdx, int secondIdx) => SendRune(C2SRuneSubMsg.C2S_RUNE_SUB_MSG_COMPOSE, configId, firstIdx, secondIdx);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_RUNE)]
    static void OnMsgPattern(int id, ValueList args, object? context)
    {
        switch ((S2CRuneSubMsg)args.GetInt32(0, -1))
        {
            case S2CRuneSubMsg.S2C_RUNE_SUB_MSG_DECOMPOS_SUC:
                ObjectManager.mRole?.OnBattlePatternResult(args, 1);
                break;
            case S2CRuneSubMsg.S2C_RUNE_SUB_MSG_SKIP_DECOMPOS:
                ObjectManager.mRole?.OnBattlePatternGotoDecompose(args, 1);
                break;
        }
    }
}
