/*
 * Asks the server for a new role name and handles its answer. The wanted name waits in a static
 * field between the two, since the answer brings just codes. On success the name panel is hidden
 * and TakeName passes the name to the login logic, Config and the platform SDK.
 */
using System.Text.Json;

namespace Vela.Client;

public static partial class MessageHandler // the role's name
{
    const int ChangeName = 2;

    /// <summary>The answer comes without it, and may find the role between two scenes.</summary>
    static string _wantedName = "";

    public static bool OnLogicChangeName(string name)
    {
        // Stored before sending, so it is in place whenever the answer comes.
        _wantedName = name;
        return GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, [ChangeName, WideStr.Make(name)]);
    }

    [Reply(CallbackDefine.SERVER_CUSTOMMSG_PHOTO_SIGN, order: 1)]
    static void OnNameAnswer(int id, ValueList args, object? context)
    {
        const int nameAnswer = 1, renamed = 1, taken = 21101, nameIsTaken = 100053;
        // Other answers under the same message id are passed over here.
        if (args.GetInt32(0, -1) != nameAnswer)
            return;
        switch (args.GetInt32(1, 0))
        {
            case renamed:
                UIManager.HidePanel(nameof(ChangeNamePanel));
                TakeName(_wantedName);
                break;
            case taken:
                SystemText.ShowNoneSystemText(nameIsTaken, null);
                break;
            // Any other code is shown only if it has a text of its own; without one nothing
            // appears, and the panel stays open.
            case var reason when HasString($"TipErrorCode_{reason}", StringType.CommonLocal):
                SystemText.ShowNoneSystemText($"TipErrorCode_{reason}", 2);
                break;
        }
    }

    /// <summary>The role is found by its name after a lost connection, and at the next start.</summary>
    static void TakeName(string name)
    {
        const int renamed = 5;
        Instance.Get<Game>()!.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!.SelectedRole = name;
        Config.SaveRoleName(name);
        PlatformUtils.EmitSDKEvnet(JsonSerializer.Serialize(new { roleName = name, serverName = Config.mCurServerInfo?.Name ?? "", method = renamed }));
    }
}
