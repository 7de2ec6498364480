using System.Globalization;
using Vela.Client.Core;

namespace Vela.Client;

public static partial class MessageHandler // what the server and other players say
{
    /// <summary>One of the data's messages, with what its text leaves open.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO)]
    static void OnMsgChatSystemCallBack(int id, ValueList args, object? context)
    {
        var message = args.GetInt32(0, 0);
        var values = new object?[Math.Max(args.GetCount() - 1, 0)];
        for (var i = 0; i < values.Length; i++)
            values[i] = TextOf(args, i + 1);
        try
        {
            SystemText.ShowNoneSystemText(message, values);
        }
        catch (Exception e)
        {
            LogHelper.Error($"SystmInfo:{message} is error: {e}");
        }
    }

    static string TextOf(ValueList args, int index) => args.GetType(index) switch
    {
        VarType.VT_BOOL => args.GetBool(index, false) ? "true" : "false",
        VarType.VT_INT32 => args.GetInt32(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_INT64 => args.GetInt64(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_F32 => args.GetFloat(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_F64 => args.GetDouble(index, 0).ToString(CultureInfo.InvariantCulture),
        VarType.VT_STRING or VarType.VT_WIDESTR => args.GetString(index, ""),
        VarType.VT_OBJECT => args.GetObject(index, ObjectID.zero).ToString(),
        _ => "null",
    };

    /// <summary>A player says something.</summary>
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_SPEECH)]
    static void OnMsgChatPlayerCallBack(int id, ValueList args, object? context)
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
