using System.Globalization;
using Vela.Client.Core;

namespace Vela.Client;

public static partial class MessageHandler // what is told to the player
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
}
