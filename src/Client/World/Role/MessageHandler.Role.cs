namespace Vela.Client;

public static partial class MessageHandler // the role's way through the world
{
    /// <summary>The server ends the visit; the player only has to take note.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_RETURN_LOGIN)]
    static void OnMsgReturnLogin(int id, ValueList args, object? context) =>
        Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox("", Local("ReturnLogin"), PromptType.Style.OK, static _ => Instance.Get<Game>()!.TerminateGame()));

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_KILL_MONSTER_EXP)]
    static void OnMsgKillExp(int id, ValueList args, object? context)
    {
        const int gotExperience = 7030;
        var exp = args.GetInt64(0, 0);
        SystemText.ShowNoneSystemText(gotExperience, [exp, args.GetInt32(1, 0)]);
        if (ObjectManager.mRole is { } role)
            role.deltaExp += exp;
    }
}
