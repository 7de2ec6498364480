using System.Globalization;
using Vela.Client.Core;

namespace Vela.Client;

public static partial class MessageHandler // what the server and other players say
{
    /// <summary>A message of the game by its number, with what its text leaves open.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO)]
    internal static void OnMsgChatSystemCallBack(int id, ValueList args, object? context) =>
        SystemText.ShowNoneSystemText(args.GetInt32(0, 0), [.. Enumerable.Range(1, Math.Max(args.GetCount() - 1, 0)).Select(i => TextOf(args.GetValue(i)!))]);

    static string TextOf(Value value) => value.ValueType switch
    {
        VarType.VT_BOOL => value.GetBool() ? "true" : "false",
        VarType.VT_INT32 => value.GetInt32().ToString(),
        VarType.VT_INT64 => value.GetInt64().ToString(),
        VarType.VT_F32 => value.GetFloat().ToString(CultureInfo.InvariantCulture),
        VarType.VT_F64 => value.GetDouble().ToString(CultureInfo.InvariantCulture),
        VarType.VT_STRING => value.GetString(),
        VarType.VT_WIDESTR => value.GetWideStr(),
        VarType.VT_OBJECT => value.GetObject().ToString()!,
        _ => "null",
    };

    /// <summary>A player says something.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SPEECH)]
    internal static void OnMsgChatPlayerCallBack(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role)
            return;
        // A recorded voice has its address and its length before the text.
        var (channel, at) = ((ChatType)args.GetInt32(0, 0), args.GetInt32(1, 0) == 0 ? 2 : 4);
        var (text, name, time) = (args.GetWideStr(at, ""), args.GetWideStr(at + 1, ""), args.GetInt64(at + 9, 0));
        if (channel == ChatType.Speaker)
            SystemText.ShowSpeakerInfo($"{name}:{text}");
        else if (name == role.Name // shown when it was sent
            || channel == ChatType.Scene && GameSceneManager.GetSceneMode() != SceneMode.ChaosBattleScene && args.GetInt32(at + 10, 0) != role.mCamp)
            return;
        ChatModule.AddSpeechInfos(new() { type = channel, name = name, text = text, time = time });
    }
}
