using System.Security.Cryptography;
using System.Text;

namespace Vela.Client;

public static partial class UtilTools // what goes to the server and comes from it
{
    /// <summary>The key that the account service has, too: 32 characters, or none.</summary>
    public static string AesStr => Config.deviceTokenKey;

    /// <summary>Encrypted, as Base64; nothing for an empty text or without a key.</summary>
    public static string? AesEncrypt(string? str, string key)
    {
        if (string.IsNullOrEmpty(str) || key == "")
            return null;
        using var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return Convert.ToBase64String(aes.EncryptEcb(Encoding.UTF8.GetBytes(str), PaddingMode.PKCS7));
    }

    /// <summary>A value of a message as text; "null" for bytes and for one that isn't there.</summary>
    public static string GetVarList(ValueList args, int index) => TextOf(args, index) ?? "null";

    static string? TextOf(ValueList args, int index) => args.GetType(index) switch
    {
        VarType.VT_BOOL => args.GetBool(index, false) ? "true" : "false",
        VarType.VT_INT32 => args.GetInt32(index, 0).ToString(),
        VarType.VT_INT64 => args.GetInt64(index, 0).ToString(),
        VarType.VT_F32 => args.GetFloat(index, 0).ToString(),
        VarType.VT_F64 => args.GetDouble(index, 0).ToString(),
        VarType.VT_STRING => args.GetString(index, ""),
        VarType.VT_WIDESTR => args.GetWideStr(index, ""),
        VarType.VT_OBJECT => args.GetObject(index, default).ToString(),
        _ => null,
    };

    /// <summary>Logs all values of a message, if <paramref name="flag"/> says so.</summary>
    public static void PrintVarlist(string strTitle, ValueList args, bool flag)
    {
        if (!flag)
            return;
        var line = new StringBuilder($"[{strTitle} {Clock.Now:T}]");
        for (var i = 0; i < args.GetCount(); i++)
            line.Append(TextOf(args, i) ?? "unknown").Append(" | ");
        LogHelper.Warning(line.ToString());
    }

    /// <summary>Adds up to <paramref name="count"/> values to another list, each of its kind. Bytes are left out.</summary>
    public static void CopyVarList(ValueList args, ValueList newList, int start, int count)
    {
        var end = Math.Min(args.GetCount(), (long)start + count);
        for (var i = start; i < end; i++)
            if (args.GetType(i) != VarType.VT_DATA)
                newList.Copy(args, i, 1);
    }

    /// <summary>Asks the server to look again at a purchase that the store has confirmed, from the bill that it left.</summary>
    public static void CheckAppBill(string filePath)
    {
        if (!FillOrderUtils.Init(filePath))
        {
            SystemText.ShowNoneSystemText("sys_path_error", 2);
            return;
        }
        var bill = FillOrderUtils.GetAppBillInfo();
        string[] fields = [bill.playerName, bill.account, bill.serverId, bill.productId, bill.orderId, bill.serial];
        // The server takes the line apart at its blanks: a field with one could say something else.
        if (fields.Any(static field => field == "" || field.Any(static c => char.IsWhiteSpace(c) || char.IsControl(c))))
            LogHelper.Warning($"[Bill] {filePath} has a field that is empty or holds blanks: not sent");
        else
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GM_MULTIBYTE, ["apple_charge_resend " + string.Join(' ', fields)]);
    }

    /// <summary>The game can't be entered.</summary>
    public static void GameInitFailed() => Config.bGameInitFailed = true;

    public static void QuitGame() => GameWindow.Quit();
}
