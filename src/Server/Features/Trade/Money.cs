/*
 * Keeps what a player has of each currency in one record, where the row number is the currency's
 * CapitalType and the third cell the amount. PrepareMoney adds the rows on entering, and payments,
 * gifts and the console command all change amounts through AddMoney, which refuses to go below 0.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // what it has of each currency
{
    const string MoneyRecord = "capital_rec";
    const int MoneyAmount = 2;

    [Schema]
    static void DeclareMoney(ServerSchema schema) => schema.AddRecord(MoneyRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD);

    [Entering]
    void PrepareMoney()
    {
        var money = Record(MoneyRecord);
        // Begins at the number of rows there are, so amounts already kept stay as they are and
        // only currencies without a row get their starting amount.
        for (var type = money.GetRowCount(); type < (int)MoneyRecordData.CapitalType.CAPITAL_MAX_TYPE; type++)
            money.AddRow(0, type, (MoneyRecordData.CapitalType)type switch
            {
                MoneyRecordData.CapitalType.CAPITAL_COPPER => 1000L,
                MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD => 50L,
                _ => 0L,
            });
    }

    public long Money(MoneyRecordData.CapitalType type)
    {
        var amount = 0L;
        Record(MoneyRecord).GetInt64((int)type, MoneyAmount, ref amount);
        return amount;
    }

    /// <summary>Gives or, below 0, takes money. False when there isn't enough, and then nothing happens.</summary>
    public bool AddMoney(MoneyRecordData.CapitalType type, long amount)
    {
        if (Money(type) + amount < 0)
            return false;
        if (type == MoneyRecordData.CapitalType.CAPITAL_GUILD_DONATE && amount > 0)
            CountMerit(amount);
        if (amount < 0)
            Did(new Spending(type, -amount));
        // The amount is read anew, so that a change made meanwhile by CountMerit or Did isn't
        // overwritten.
        return amount == 0 || Record(MoneyRecord).SetInt64((int)type, MoneyAmount, Money(type) + amount);
    }

    /// <summary>Pays with bound gold, or else with gold.</summary>
    /// <returns>What was paid, to give it back; nothing when there is too little of either.</returns>
    internal string? PayGold(long price)
    {
        // One currency pays the whole price: with 50 bound gold and 100 gold, a price of 60 takes
        // 60 gold and leaves the bound gold alone.
        foreach (var money in (ReadOnlySpan<MoneyRecordData.CapitalType>)[MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD, MoneyRecordData.CapitalType.CAPITAL_GOLD])
            if (AddMoney(money, -price))
                return $"{UtilsItem.GetCapitalStrId(money)}:{price}";
        return null;
    }

    [Command("money KIND N")]
    void GiveMoney(int kind, long amount)
    {
        if (kind is < 0 or >= (int)MoneyRecordData.CapitalType.CAPITAL_MAX_TYPE)
            throw new ArgumentException($"there is no money of kind {kind}");
        // Taking more than there is empties the currency: with 30 left, -100 becomes -30.
        AddMoney((MoneyRecordData.CapitalType)kind, Math.Max(amount, -Money((MoneyRecordData.CapitalType)kind)));
    }

    /// <summary>Pays with money and things, as "0:60,105070001:2". All of it, or nothing.</summary>
    internal bool Pay(string costs)
    {
        var parts = TemplateUtilTools.FormatKeyNumber(costs, [','], [':']);
        static MoneyRecordData.CapitalType? Kind(string id) => int.Parse(id) is < (int)MoneyRecordData.CapitalType.CAPITAL_MAX_TYPE and var kind ? (MoneyRecordData.CapitalType)kind : null;
        // Everything is checked before anything is taken. A key below CAPITAL_MAX_TYPE is a
        // currency, a higher one an item counted in the bag.
        if (parts.Any(part => (Kind(part.Key) is { } money ? Money(money) : CountInBag(part.Key)) < part.Value))
            return false;
        foreach (var (id, count) in parts)
            _ = Kind(id) is { } money ? AddMoney(money, -count) : Take(id, count);
        return true;
    }
}
