/*
 * Keeps the player's currency rows, keyed by the type in column 1, and tells listeners the new
 * amount when one is set. Reads go through Amount to the rows of the base class, so no balance is
 * stored a second time. Listeners register for one currency or for all; when a row comes or a cell
 * changes, the base class first runs its own record callbacks and then OnRowSet, which passes the
 * amount on through Tell.
 */
namespace Vela.Client;

/// <summary>What the role has of each currency.</summary>
public sealed class MoneyRecordData() : RecordData<int, MoneyRecordData.MoneyRecordItem>(columns: 3, values => new(values), keyColumn: 1, missingKey: -1)
{
    public enum CapitalType
    {
        /// <summary>
        /// Equals the missingKey given to the base class, so a row whose type can't be read is
        /// filed under no real currency.
        /// </summary>
        CAPITAL_MIN_TYPE = -1,
        /// <summary>
        /// Counting goes on from -1, so copper is 0, gold 1 and spirit 16. These numbers are the
        /// keys in the server's rows: a new entry in the middle would shift all that follow.
        /// </summary>
        CAPITAL_COPPER,
        CAPITAL_GOLD,
        CAPITAL_TSILVER,
        CAPITAL_BIND_GOLD,
        CAPITAL_SMELT,
        CAPITAL_AREAN,
        CAPITAL_GUILD_DONATE,
        CAPITAL_GENIE,
        CAPITAL_RUNE,
        CAPITAL_RUNE_CREAM,
        CAPITAL_Token,
        CAPITAL_LUCKY_DRAW,
        CAPTIAL_CATALOG,
        CAPTIAL_WEDDING,
        CAPTIAL_MUHON,
        CAPTIAL_PW_SCORE,
        CAPITAL_SPIRIT,
        /// <summary>
        /// An upper bound, now 17, and no currency: new ones go just before it to pass the range
        /// check.
        /// </summary>
        CAPITAL_MAX_TYPE,
    }

    public readonly record struct MoneyRecordItem(RecordItem Values) : IRecordItem
    {
        /// <summary>The <see cref="CapitalType"/>.</summary>
        public int m_flag => Values.GetInt32(column: 1, missing: -1);
        public long DataValue => Values.GetInt64(column: 2, missing: 0);
    }

    /// <summary>Gets the new amount.</summary>
    public delegate void DelegateFunction(long value);

    /// <summary>
    /// Lists by currency number, each made at the first registration for it.
    /// </summary>
    readonly Dictionary<int, CallList<DelegateFunction>> _byType = [];
    readonly CallList<DelegateFunction> _ofAll = new();

    public long MCopper => Amount(CapitalType.CAPITAL_COPPER);
    public long MGold => Amount(CapitalType.CAPITAL_GOLD);
    public long MTSilver => Amount(CapitalType.CAPITAL_TSILVER);
    public long MBindGold => Amount(CapitalType.CAPITAL_BIND_GOLD);
    public long MSmelt => Amount(CapitalType.CAPITAL_SMELT);
    public long MArean => Amount(CapitalType.CAPITAL_AREAN);
    public long MGuildContribute => Amount(CapitalType.CAPITAL_GUILD_DONATE);
    public long MGenie => Amount(CapitalType.CAPITAL_GENIE);
    public long MRune => Amount(CapitalType.CAPITAL_RUNE);
    public long MRuneCream => Amount(CapitalType.CAPITAL_RUNE_CREAM);
    public long Token => Amount(CapitalType.CAPITAL_Token);
    public long MLuckyDraw => Amount(CapitalType.CAPITAL_LUCKY_DRAW);
    public long MCatalog => Amount(CapitalType.CAPTIAL_CATALOG);
    public long MWedding => Amount(CapitalType.CAPTIAL_WEDDING);
    public long MMuhon => Amount(CapitalType.CAPTIAL_MUHON);
    public long PWScore => Amount(CapitalType.CAPTIAL_PW_SCORE);
    public long Spirit => Amount(CapitalType.CAPITAL_SPIRIT);

    // Currencies of which nobody has any yet.
    public long MArmyContrib => 0;
    public long battleSoul => 0;
    public long MHonor => 0;
    public long MChivalry => 0;
    public long MCampValue => 0;
    public long MWish => 0;

    /// <summary>
    /// Without a row, GetValue gives a default item whose handle has no cells, so DataValue falls
    /// back to 0. A currency never received thus reads as 0, not as an error.
    /// </summary>
    long Amount(CapitalType type) => GetValue((int)type).DataValue;

    public long GetMoneyValueByType(int capitalType)
    {
        // Both bounds are excluded: 0 to 16 pass, while -1 and 17 are logged and give 0.
        if (capitalType is > (int)CapitalType.CAPITAL_MIN_TYPE and < (int)CapitalType.CAPITAL_MAX_TYPE)
            return Amount((CapitalType)capitalType);
        LogHelper.ErrorFormat("Cannot find the capital type:{0}", capitalType);
        return 0;
    }

    /// <summary>By the name that reward texts use, such as "CapitalGold"; -1 for any other text.</summary>
    public long GetMoneyValueByItemId(string? itemId) =>
        itemId is not null && UtilsItem.CapitalNames.TryGetValue(itemId, out var type) ? Amount(type) : -1;

    /// <summary>By the item that stands for the currency. Copper, for an item that is no currency.</summary>
    public long GetMoneyValueByItemId(int id) => Amount(UtilsItem.GetCapitalTypeById(id));

    /// <param name="firstCall">Whether to call at once with the present amount, even if it was registered before.</param>
    public void RegistMoneyCallback(CapitalType type, DelegateFunction? callback, bool firstCall = false)
    {
        if (callback is null)
            return;
        if (!_byType.TryGetValue((int)type, out var calls))
            _byType[(int)type] = calls = new();
        calls.Add(callback);
        // Runs outside Tell, so an exception thrown here reaches whoever registers; by then the
        // callback is already in the list.
        if (firstCall)
            callback(GetMoneyValueByType((int)type));
    }

    public void UnRegistMoneyCallback(CapitalType type, DelegateFunction callback)
    {
        if (_byType.TryGetValue((int)type, out var calls))
            calls.Remove(callback);
    }

    /// <summary>For a change of any currency.</summary>
    public void RegistMoneyCallback(DelegateFunction? callback)
    {
        if (callback is not null)
            _ofAll.Add(callback);
    }

    public void UnRegistMoneyCallback(DelegateFunction callback) => _ofAll.Remove(callback);

    /// <summary>One currency as a thing that changes.</summary>
    public IChanging ChangesOf(CapitalType type) => new Changing<DelegateFunction>(call => RegistMoneyCallback(type, call), call => UnRegistMoneyCallback(type, call), static changed => _ => changed());

    protected override void OnRowSet(int type)
    {
        // Read back from the rows, not from the event: if a second row has the same key, the first
        // one's amount is told.
        var amount = GetValue(type).DataValue;
        if (_byType.TryGetValue(type, out var calls))
            Tell(calls, amount);
        // These listeners get only the amount, not which currency it belongs to.
        Tell(_ofAll, amount);
    }

    static void Tell(CallList<DelegateFunction> calls, long amount)
    {
        foreach (var call in calls)
        {
            // Caught for each call, so that one failing listener is logged and the others still
            // hear of the change.
            try
            {
                call(amount);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
        }
    }
}
