namespace Vela.Client;

public static partial class MessageHandler // gear of the source god, by its own ids
{
    /// <summary>Of spirit equipment that was upgraded, and that was recast.</summary>
    public static readonly UserDelegate orderCallBack = new(), recastCallBack = new();

    static bool SendSpirit(C2SpiritSubMsg what, params Args args) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SPIRIT, [(int)what, .. args]);

    public static bool WearYuanGodEquip(string uniqueID) => SendSpirit(C2SpiritSubMsg.C2S_SPIRIT_PUT_ON, uniqueID);
    public static bool UnloadYuanGodEquip(string uniqueID) => SendSpirit(C2SpiritSubMsg.C2S_SPIRIT_TAKE_OFF, uniqueID);

    /// <summary>Puts three pieces together.</summary>
    /// <param name="num">Stones that go in.</param>
    /// <param name="list">The pieces. The caller gives it back.</param>
    public static bool OrderYuanGodEquip(int num, ValueList list) => SendSpirit(C2SpiritSubMsg.C2S_SPIRIT_UP_GRADE, num, list);

    public static bool RecastEquip(string uniqueID) => SendSpirit(C2SpiritSubMsg.C2S_SPIRIT_RECAST, uniqueID);

    /// <inheritdoc cref="OrderYuanGodEquip"/>
    public static bool OneKeyDecompositionEquip(ValueList list) => SendSpirit(C2SpiritSubMsg.C2S_SPIRIT_DECOMPOSE, list);

    /// <summary>Takes apart what the god has outgrown: all of the bag that is of a lesser colour than what it wears in the same slot.</summary>
    public static bool OneKeySellYuanGodEquip() => SendSpirit(C2SpiritSubMsg.C2S_SPIRIT_AUTO_SELL);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SPIRIT)]
    static void OnMsgOrderSuccessCallBack(int id, ValueList args, object? context)
    {
        switch ((S2CSpiritSubMsg)args.GetInt32(0, -1))
        {
            case S2CSpiritSubMsg.S2C_SPIRIT_UP_GRADE:
                orderCallBack.ExecuteCalls([args.GetString(1, "")]);
                break;
            case S2CSpiritSubMsg.S2C_SPIRIT_RECAST:
                recastCallBack.ExecuteCalls([]);
                break;
        }
    }
}
