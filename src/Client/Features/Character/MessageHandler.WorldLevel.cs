/*
 * Asks the server for the world level and hands the answer to the listeners of
 * OnWorldLevelChanged.
 */
namespace Vela.Client;

public static partial class MessageHandler
{
    public static readonly UserDelegate OnWorldLevelChanged = new();

    /// <summary>Asks how far the world has come; <see cref="OnWorldLevelChanged"/> gets the answer.</summary>
    public static void OnRequestWorldLevel() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_WORLD_LEVEL, [(int)C2S_SUBMSG_WORLD_LEVEL.C2S_SUBMSG_WORLD_LEVEL_QUERY]);

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_WORLD_LEVEL)]
    static void OnMsgWorldLevel(int id, ValueList args, object? context)
    {
        // The first argument tells the kind of reply; just a result passes on its second argument,
        // as the one int listeners get.
        if ((S2C_SUBMSG_WORLD_LEVEL)args.GetInt32(0, 0) == S2C_SUBMSG_WORLD_LEVEL.S2C_SUBMSG_WORLD_LEVEL_RESULT)
            OnWorldLevelChanged.ExecuteCalls([args.GetInt32(1, 0)]);
    }
}
