using System.Text.Json;
using Vela.Client;

namespace Vela.Server;

/// <param name="Account">Who may pay it.</param>
/// <param name="Role">For whom it is, by its id.</param>
/// <param name="Placed">In seconds.</param>
public sealed record PayOrder(string Id, string Account, string Role, string Product, float Price, long Placed, bool IsPaid = false);

/// <summary>
/// What players have ordered for money. The account service says what is paid, on its own threads; the role books it when it is there, and
/// remembers which orders it has booked.
/// </summary>
/// <param name="folder">Without one they last as long as the server.</param>
public sealed class PayOrders(string? folder)
{
    const int MostUnpaid = 500;

    readonly Lock _lock = new();
    readonly string? _file = folder is null ? null : Path.Combine(folder, "orders.json");
    List<PayOrder>? _orders;

    List<PayOrder> Orders => _orders ??= Read(_file) ?? Read(_file + SafeFile.Copy) ?? [];

    static List<PayOrder>? Read(string? file)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            return JsonSerializer.Deserialize<List<PayOrder>>(File.ReadAllBytes(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            LogHelper.Error($"[Server] the orders in {file} can't be read: {e.Message}");
            SafeFile.PutAside(file);
            return null;
        }
    }

    public void Add(PayOrder order)
    {
        lock (_lock)
        {
            Orders.Add(order);
            if (Orders.Count(static one => !one.IsPaid) > MostUnpaid)
                Orders.Remove(Orders.Find(static one => !one.IsPaid)!);
            Save();
        }
    }

    /// <summary>False for an order that there isn't, or of somebody else. Paying twice changes nothing.</summary>
    public bool Pay(string id, string? account)
    {
        lock (_lock)
        {
            var at = Orders.FindIndex(order => order.Id == id && order.Account == account);
            if (at < 0)
                return false;
            Orders[at] = Orders[at] with { IsPaid = true };
            Save();
            return true;
        }
    }

    /// <summary>The orders of a role.</summary>
    public PayOrder[] Of(string role)
    {
        lock (_lock)
            return [.. Orders.Where(order => order.Role == role)];
    }

    void Save()
    {
        if (_file is null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_file)!);
            SafeFile.Write(_file, JsonSerializer.SerializeToUtf8Bytes(Orders));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            LogHelper.Error($"[Server] the orders can't be stored: {e.Message}");
        }
    }
}

public sealed partial class World
{
    public PayOrders PayOrders => field ??= new(_settings.Folder);
}

static class PayService
{
    const int LongestForm = 4096, Good = 10000, Refused = 100101;

    /// <summary>The publisher tells that an order is paid. Only whoever placed it can have paid it.</summary>
    [Web("/api/v1/pay/paid", LongestForm)]
    static Task TakePayment(WebCall call)
    {
        var form = call.Form;
        var isGood = call.Server.World.PayOrders.Pay(form["orderId"] ?? "", call.Server.Accounts.OwnerOf(form["token"] ?? ""));
        call.Answer(new { code = isGood ? Good : Refused });
        return Task.CompletedTask;
    }
}
