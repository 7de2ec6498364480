namespace Vela.Client;

/// <summary>Reads the bill that the store leaves of a purchase: lines of "label = value", the receipt last and over many lines.</summary>
public static class FillOrderUtils
{
    public record struct AppBillInfo(string account, string playerName, string serverId, string productId, string orderId, string serial);

    /// <summary>The lines of the last bill, without its title.</summary>
    public static List<string> mStringList { get; } = [];

    /// <summary>False when there is no such file.</summary>
    public static bool Init(string filePath)
    {
        mStringList.Clear();
        if (FileUtils.ReadAllLine(filePath) is not { } lines)
            return false;
        mStringList.AddRange(lines.Skip(1));
        return true;
    }

    /// <summary>What the bill doesn't say is empty.</summary>
    public static AppBillInfo GetAppBillInfo()
    {
        const int Receipt = 5;
        var receipt = Value(Receipt) + string.Concat(mStringList.Skip(Receipt + 1).Select(static line => line.Trim('\t')));
        return new(Value(0), Value(1), Value(2), Value(3), Value(4), receipt.Replace(" ", ""));
    }

    static string Value(int line) => line < mStringList.Count && mStringList[line].Split('=') is [_, var value, ..] ? value.Trim() : "";
}
