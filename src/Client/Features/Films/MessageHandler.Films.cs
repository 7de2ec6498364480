namespace Vela.Client;

public static partial class MessageHandler // films that the server plays
{
    /// <summary>The cutscene that the server plays.</summary>
    public static string curCGID = "";

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PLYA_CG)]
    static void OnCGMsgHandler(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is null || Instance.Get<SequenceControl>() is not { } films)
            return;
        var film = curCGID = args.GetString(0, "");
        if (CGData.GetTpl(UtilTools.IntParse(film)) is not { } row)
        {
            LogHelper.Warning($"[CG] there is no film {film}");
            return; // nobody has seen it
        }
        films.StartCG(SequenceControl.CGMode.Single, [row]);
        films.onCGCompleteCallbacks.AppendCalls(_ => OnTaskCGComplete(film)); // another one may be asked for meanwhile
    }

    static void OnTaskCGComplete(string film) => OnLogicCGComplete(film);

    public static bool OnLogicCGComplete(string film) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PLAY_CG_DONE, [film]);
}
