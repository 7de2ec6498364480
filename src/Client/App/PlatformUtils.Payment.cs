using System.Globalization;

namespace Vela.Client;

public sealed partial class PlatformUtils // what a purchase is paid with
{
    /// <summary>Has the publisher take the player through the payment. What was bought comes from the game's server.</summary>
    /// <param name="orderid">Without one, a new one is made of the time.</param>
    /// <param name="dictOrderKeys">More to tell the publisher; it takes the place of what has the same key here.</param>
    /// <param name="dictOrderValues">The same, and the last to count.</param>
    public static void PayOrder(string? orderid, string productid, string productName, float price, int count, string roleId, string roleName, string serverid, string serverName,
        string gameid, float payPrice, Dictionary<string, object?>? dictOrderKeys, Dictionary<string, object?>? dictOrderValues)
    {
        const int orders = 10_000;
        var order = new OrderedDictionary<string, string?>
        {
            ["orderId"] = string.IsNullOrWhiteSpace(orderid) ? $"{Clock.Now:yyyyMMddHHmmss}{Chance.Range(0, orders):0000}" : orderid,
            ["amount"] = Text(price * count),
            ["productId"] = productid,
            ["productName"] = productName,
            ["productPrice"] = Text(price),
            ["productCount"] = Text(count),
            ["sdkUid"] = currentSDKUser.uid,
            ["sRemark"] = Text(dictOrderKeys?.GetValueOrDefault("sRemark")),
            ["roleId"] = roleId,
            ["roleName"] = roleName,
            ["gameId"] = gameid,
            ["serverId"] = serverid,
            ["serverName"] = serverName,
            ["spayAmount"] = Text(payPrice),
        };
        foreach (var (key, value) in (dictOrderKeys ?? []).Concat(dictOrderValues ?? []))
            order[key] = Text(value);
        PayForProduct(JsonUtil.DictionaryToJsonParams(order));

        static string Text(object? value) => value is float number ? number.ToString("G7", CultureInfo.InvariantCulture) : Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
    }
}
