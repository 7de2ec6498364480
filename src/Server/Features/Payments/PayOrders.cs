using System.Text.Json;

namespace Vela.Server;

/// <param name="Account">Who may pay it.</param>
/// <param name="Role">For whom it is, by its id.</param>
/// <param name="Placed">In seconds.</param>
public sealed record PayOrder(string Id, string Account, string Role, string Product, float Price, long Placed, bool IsPaid = false);

/// <summary>
/// What players have ordered for money. The account service says what is paid, on its own threads; the role books it when it is there, and
/// remembers which orders it has booked.
/// </summary>
public sealed class PayOrders
{
    internal const string Kind = "PayOrders";

    readonly Store _store;
    readonly Lock _lock = new();
    readonly OrderedDictionary<string, PayOrder> _orders = [];

    internal PayOrders(Store store)
    {
        _store = store;
        foreach (var (id, text) in store.ReadAll(Kind))
            try
            {
                _orders[id] = JsonSerializer.Deserialize<PayOrder>(text)!;
            }
            catch (JsonException e)
            {
                LogHelper.Error($"[Server] the order {id} makes no sense and is left out: {e.Message}");
            }
    }

    /// <summary>Whoever orders once more what isn't paid yet goes on with that order: nobody pays twice for what there is once, or fills the list.</summary>
    public PayOrder Add(PayOrder order)
    {
        lock (_lock)
        {
            if (_orders.Values.FirstOrDefault(one => !one.IsPaid && one.Role == order.Role && one.Product == order.Product) is { } open)
                order = order with { Id = open.Id };
            Keep(order);
            return order;
        }
    }

    /// <summary>The role is no more: nobody can pay for it.</summary>
    internal void Forget(string role)
    {
        lock (_lock)
            foreach (var order in Of(role).Where(static order => !order.IsPaid))
            {
                _orders.Remove(order.Id);
                _store.PutAlone(Kind, order.Id, null);
            }
    }

    /// <summary>False for an order that there isn't, or of somebody else. Paying twice changes nothing.</summary>
    public bool Pay(string id, string? account)
    {
        lock (_lock)
        {
            if (!_orders.TryGetValue(id, out var order) || order.Account != account)
                return false;
            Keep(order with { IsPaid = true });
        }
        _store.Flush(); // whoever hears that it is paid must find it so, whatever happens
        return true;
    }

    void Keep(PayOrder order)
    {
        _orders[order.Id] = order;
        _store.PutAlone(Kind, order.Id, JsonSerializer.SerializeToUtf8Bytes(order));
    }

    /// <summary>The orders of a role.</summary>
    public PayOrder[] Of(string role)
    {
        lock (_lock)
            return [.. _orders.Values.Where(order => order.Role == role)];
    }
}

public sealed partial class World
{
    public PayOrders PayOrders => LazyInitializer.EnsureInitialized(ref field, () => new(Store)); // any thread may be the first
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
